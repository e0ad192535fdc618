// Draws houses from given blocks and prints the wind loads and weights that are generated for them, to
// compare with another calculation. Usage: block_loads us|canada < HOUSES > LOADS. `block_loads`
// without arguments explains both formats.
#include <sstream>

#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/WWindLoad.h"
#include "tests/houses/HouseDrawing.h"

namespace {
constexpr char Explanation[] =
    R"(A house is a line: METHOD EXPOSURE WIND ; BLOCK ; BLOCK ...
  METHOD    directional or lowrise
  EXPOSURE  US: B or C. Canada: Rough or Open
  WIND      US: basic speed in mph. Canada: velocity pressure in kPa
  BLOCK     X Y WIDTH DEPTH LEVELS RIDGE SLOPE SLOPE END END OVERHANG
            X, Y: its south-western corner; lengths in ft, in Canada in units of 0.3 m
            RIDGE: x, y or flat; SLOPE: in degrees, of the northern or eastern plane, then of the other one; 90: a shed
            END: gable, hip or joined (runs on over the neighbour), at the eastern or northern end, then at the other one
Each block but the first touches or crosses one of those before it. Loads are printed in lb and ft, or N and m:
  HOUSE wind  LEVEL BLOCK FACE windward|leeward CASE SURFACE START END AT_START AT_END TOTAL
  HOUSE mass  LEVEL BLOCK FACE -                -    SURFACE START END AT_START AT_END TOTAL
  CASE: - full, partial or minimum; of low-rise winds the corner that they come from: SW, NE, SE or NW
)";

struct Block {
  int x = 0, y = 0, width = 0, depth = 0, levels = 1;
  std::string ridge;
  double slopes[2]{};
  std::string ends[2];
  double overhang = 0;
};

std::istream& operator>>(std::istream& in, Block& block) {
  return in >> block.x >> block.y >> block.width >> block.depth >> block.levels >> block.ridge >> block.slopes[0] >>
         block.slopes[1] >> block.ends[0] >> block.ends[1] >> block.overhang;
}

class GivenHouse : public HouseDrawing {
 public:
  explicit GivenHouse(HouseDriver& driver) : HouseDrawing(driver, 0) {}

  bool Draw(const std::string& line) {
    std::istringstream parts(line);
    std::string part, method, exposure;
    std::getline(parts, part, ';');
    double wind = 0;
    if (!(std::istringstream(part) >> method >> exposure >> wind)) return false;
    std::vector<Block> blocks;
    while (std::getline(parts, part, ';'))
      if (!(std::istringstream(part) >> blocks.emplace_back())) return false;
    driver_.Begin();
    int levels = 0;
    for (const Block& block : blocks) {
      AddBlock(block.x, block.y, block.width, block.depth, block.levels);
      levels = std::max(levels, block.levels);
    }
    if (driver_.GetStructure().blocks.GetSize() != int(blocks.size())) return false;
    SetRoofs(blocks);
    driver_.GetEditor().SetAction(LayoutAction::Walls);
    for (int level = 1; level < levels; ++level) driver_.GetEditor().CopyLevelUp();
    const HouseDriver::Form site = HouseDriver::GetSite(GetWindRows);
    Set(site, SiteForm::Exposure, IsUSA() ? "Exposure " + exposure : exposure);
    Set(site, IsUSA() ? SiteForm::Speed : SiteForm::Pressure, wind);
    const bool lowRise = method == "lowrise";
    return !driver_.GetEditor().Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.settings.design.windMethod = IsUSA() ? (lowRise ? WWindMethod::AsceLowRise : WWindMethod::AsceGeneral)
                                                   : (lowRise ? WWindMethod::LowRise : WWindMethod::General);
      return {};
    });
  }

 private:
  void SetRoofs(const std::vector<Block>& blocks) {
    const HouseDriver::Form form{RoofInput.describe, RoofInput.apply};
    driver_.GetEditor().SetAction(LayoutAction::Roofs);
    for (const int choice : {RoofForm::MatchOverhangs, RoofForm::SameSlopes, RoofForm::SameOppositeSlopes})
      driver_.Set(form, choice, "", false);
    for (int i = 0; i < int(blocks.size()); ++i) {
      const Block& block = blocks[size_t(i)];
      driver_.GetEditor().Select({.block = i});
      if (block.ridge == "flat") {
        Set(form, RoofForm::Flat, "");
        continue;
      }
      const bool alongX = block.ridge == "x";
      driver_.Set(form, alongX ? RoofForm::AlongX : RoofForm::AlongY);  // refused if the ridge already runs this way
      const int planes[] = {alongX ? 0 : 1, alongX ? 2 : 3};
      const auto getType = [](const std::string& end) { return end == "gable" ? 0 : end == "hip" ? 1 : 2; };
      driver_.Set(form, RoofForm::FirstEndType[getType(block.ends[0])]);
      driver_.Set(form, RoofForm::SecondEndType[getType(block.ends[1])]);
      for (const int plane : {0, 1}) Set(form, RoofForm::Slope[planes[plane]], block.slopes[plane]);
      for (const int side : {0, 1, 2, 3})
        if (block.overhang > 0) Set(form, RoofForm::Overhang[side], block.overhang * GetGrid());
    }
  }
};

void Print(int house, const WStructure& structure) {
  const double length = HouseDriver::GetUnit();
  for (const WLoad* load : structure.loads) {
    const bool wind = load->GetLoadType() == WLoadType::WindShear;
    if (load->GetOrigin() != WLoadOrigin::Generated || (!wind && load->GetLoadType() != WLoadType::BuildingMass))
      continue;
    std::string windCase = "-";
    if (load->GetPattern() == WLoadPattern::B1) continue;  // skips suction on the sides under wind along the ridge
    if (wind && load->GetCaseSlot() == WLateralCase::Minimum)
      windCase = "minimum";
    else if (wind && load->GetCaseSlot() == WLateralCase::Partial)
      windCase = "partial";
    else if (wind && load->GetPattern() != WLoadPattern::None)
      windCase = std::array{"SW", "NE", "SE", "NW"}.at(size_t(load->GetWindCorner()));
    const bool windward = load->GetWindSide() == WWindSide::Side1;
    const int block = load->GetBlockIndex();
    std::string surface = load->GetName();
    std::ranges::replace(surface, ' ', '_');
    const double width = load->GetDistribution() == WDistribution::Area ? load->GetTributaryWidth() : 1;
    std::cout << Format("%d %s %d %d %c %s %s %s %.3f %.3f %.3f %.3f %.2f\n", house, wind ? "wind" : "mass",
                        load->GetLevel(), block + 1,
                        "NESW-"[load->GetFace() == WFaceIndex::None ? 4 : int(load->GetFace())],
                        !wind      ? "-"
                        : windward ? "windward"
                                   : "leeward",
                        windCase.c_str(), surface.c_str(), load->GetStart() / length, load->GetEnd() / length,
                        load->GetMagnitude(WLoadEnd::Start) * width * length,
                        load->GetMagnitude(WLoadEnd::End) * width * length, load->GetTotal());
  }
}
}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return std::cerr << "block_loads us|canada < HOUSES > LOADS\n" << Explanation, 2;
  HouseDriver driver(arguments[1] == std::string("us") ? REGION::USA : REGION::Canada);
  std::string line;
  bool allDrawn = true;
  for (int house = 1; std::getline(std::cin, line); ++house) {
    GivenHouse drawing(driver);
    const bool drawn = drawing.Draw(line) && driver.GenerateLoads();
    if (drawn)
      Print(house, driver.GetStructure());
    else
      std::cerr << house << " can't be drawn or has no loads: " << line << '\n';
    allDrawn &= drawn;
  }
  return allDrawn ? 0 : 1;
}
