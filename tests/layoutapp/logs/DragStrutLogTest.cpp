// Checks the drag strut forces of perforated walls in the log, by calculating
// them again from the numbers printed there.
#include <gtest/gtest.h>

#include "layoutapp/logs/DragStrutLog.h"
#include "platform/core/Text.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

double ReadAfter(const std::string& text, const std::string& name) {
  const size_t at = text.find(name);
  EXPECT_NE(at, std::string::npos) << name;
  return at == std::string::npos ? 0 : std::stod(text.substr(at + name.size()));
}

// Returns the numbers of a line after its first `skip` characters.
std::vector<double> ReadLine(const std::string& text, const std::string& start, size_t skip) {
  const size_t at = text.find("\n" + start);
  if (at == std::string::npos) return {};
  std::istringstream line(text.substr(at + 1 + skip, text.find('\n', at + 1) - at - 1 - skip));
  std::vector<double> numbers;
  for (double number; line >> number;) numbers.push_back(number);
  return numbers;
}

// The window is between segments of 10 and 16 ft. At 10 ft, the force in the strut is what the first segment resists,
// less the force that the diaphragm has brought up to there.
TEST(DragStrutLog, ForcesFollowFromThePrintedNumbers) {
  const Country country(REGION::USA);
  DesignedHouse house;
  constexpr int East = 1;
  house.structure.walls[East]->type = WallType::Perforated;
  house.AddOpening(East, 120, 168, 24, 72);
  LayoutResults results;
  static_cast<LayoutParts&>(results.settings) = house.input.settings;
  const auto write = [&](WLoadType type) {
    results.design = std::make_shared<BuildingDesignResults>(house.Design(100, type));
    return WriteDragStrutTrials({results, *results.design->structure, results.settings});
  };
  for (const WLoadType type : {WLoadType::WindShear, WLoadType::Seismic}) {
    const std::string text = write(type);
    const bool wind = type == WLoadType::WindShear;
    const size_t start = text.find(wind ? "W->E and S->N wind design, flexible diaphragm"
                                        : "W->E and S->N seismic design, flexible diaphragm");
    ASSERT_NE(start, std::string::npos) << text;
    const std::string table = text.substr(start, text.find("\n\n", start) - start);
    const double vmax = ReadAfter(table, "vmax = "), flow = ReadAfter(table, "V/L = "),
                 FHS = ReadAfter(table, "FHS = "), Co = ReadAfter(table, "Co = "),
                 sum = ReadAfter(table, "sum (bi) = ");
    EXPECT_NEAR(vmax, flow * 30 / Co / sum, 0.1);
    EXPECT_EQ(FHS, 26);
    const std::vector<double> places = ReadLine(table, "vmax   Length", 21), first = ReadLine(table, " 1 ", 3),
                              second = ReadLine(table, " 2 ", 3), critical = ReadLine(table, "Critical force:", 15);
    ASSERT_EQ(places, (std::vector<double>{10, 14})) << table;
    ASSERT_EQ(first.size(), 4u);
    ASSERT_EQ(second.size(), 4u);
    ASSERT_EQ(critical.size(), 2u);
    EXPECT_EQ(first[0], 10);
    EXPECT_NEAR(first[1], (flow * 30 - vmax * 10) / 16, 0.2);
    EXPECT_NEAR(first[2], (vmax - flow) * 10, 2);
    EXPECT_NEAR(first[3], vmax * 10 - flow * 14, 2);
    EXPECT_NEAR(second[2], (second[1] - flow) * 10, 2);
    for (const size_t place : {0u, 1u})
      EXPECT_EQ(critical[place],
                std::abs(first[place + 2]) > std::abs(second[place + 2]) ? first[place + 2] : second[place + 2]);
  }
  house.structure.walls[East]->type = WallType::Segmented;
  EXPECT_EQ(write(WLoadType::WindShear), "");
}

}  // namespace
