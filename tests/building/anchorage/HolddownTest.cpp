#include <gtest/gtest.h>

#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/site/WBuildingSite.h"
#include "common/units/RegionScope.h"
#include "platform/core/Archive.h"

namespace {

TEST(Holddown, HasTheCapacityOfTheNearestPostSize) {
  RegionScope canada(REGION::Canada);
  WHolddown holddown;
  for (const auto& [depth, width] : {std::pair(89.0f, 38.0f), {89, 64}, {140, 38}})
    holddown.displacements.push_back({.studWidth = width, .studDepth = depth, .capacity = depth + width, .note = ""});
  const auto find = [&](float depth, float width) {
    return holddown.FindDisplacement(depth, width, DisplacementKind::Allowable, false);
  };
  EXPECT_EQ(find(90, 50).row, &holddown.displacements[0]);
  EXPECT_EQ(find(140, 38).row, &holddown.displacements[2]);
  EXPECT_FALSE(find(90, 50).deeperPost);
  EXPECT_EQ(find(80, 38).row, &holddown.displacements[0]);  // a post of 80 mm gets the row of the next deeper post
  EXPECT_TRUE(find(80, 38).deeperPost);
  EXPECT_EQ(find(90, 30).row, nullptr);
  for (WHolddownDisplacement& row : holddown.displacements) row.studWidth = 76.2f;  // a post that is 3 in wide
  EXPECT_NE(find(89, 76).row, nullptr);
}

TEST(Holddown, RemarksNameThePostThatTheyAreFor) {
  const WHolddownDisplacement post{.studWidth = 38, .studDepth = 89, .note = "Block the post."};
  RegionScope canada(REGION::Canada);
  EXPECT_EQ(DescribePostNote("H1", post), "Hold-down H1 on a post 89 mm deep and 38 mm wide: Block the post.");
  RegionScope us(REGION::USA);
  EXPECT_EQ(DescribePostNote("H1", {.studDepth = 3.5f, .note = "Block it."}),
            "Hold-down H1 on a post 3.5\" deep: Block it.");
}

template <class T>
std::vector<uint8_t> Store(T& object) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  object.Serialize(archive);
  return bytes;
}

// Reads an object from a file of an older version, which has only the first fields.
template <class T>
T Read(const std::vector<uint8_t>& bytes, const char* name, int schema) {
  CArchive archive{std::span<const uint8_t>(bytes)};
  archive.context.schemas[name] = schema;
  T object;
  object.Serialize(archive);
  return object;
}

TEST(Holddown, CapacitiesOfOlderFilesAreRead) {
  RegionScope us(REGION::USA);
  WHolddownDisplacement row{.studWidth = 3, .studDepth = 5.5f, .capacity = 4000, .displacementAtStrength = 0.125f};
  row.displacement = 0.09f;
  row.capacitySPF = 3500;
  std::vector<uint8_t> bytes = Store(row);
  EXPECT_EQ(Store(row), [&] {
    WHolddownDisplacement same = Read<WHolddownDisplacement>(bytes, "WHolddownDisplacement", 3);
    return Store(same);
  }());
  bytes.erase(bytes.begin() + 16, bytes.begin() + 20);  // version 2 stores one displacement instead of two
  const auto old = Read<WHolddownDisplacement>(bytes, "WHolddownDisplacement", 2);
  EXPECT_FLOAT_EQ(old.displacement, 0.125f);
  EXPECT_FLOAT_EQ(old.capacitySPF, 3500);  // version 2 already has a capacity for light lumber
  bytes.resize(bytes.size() - 4);          // version 1 has one capacity for all lumber
  EXPECT_FLOAT_EQ(Read<WHolddownDisplacement>(bytes, "WHolddownDisplacement", 1).capacitySPF, 4000);
}

TEST(Tiedown, StandardRodsHaveNutsAndWashersOfTheirDiameter) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    RegionScope scope(region);
    const float inch = region == REGION::USA ? 1 : 25.4f;
    EXPECT_NEAR(GetRodHardware(0.628f * inch).nutWidth, 1.227 * inch, 0.001 * inch);
    EXPECT_EQ(GetRodHardware(0.6f * inch).washerWidth, 0);
  }
}

TEST(BuildingSite, KeepsTheFieldsOfBothCountries) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    RegionScope scope(region);
    WBuildingSite site;
    site.general.importance = Importance::PostDisaster;
    site.wind.topography = Topography::Hill;
    site.wind.eccentricityRatio = {0.1f, 0.2f};
    site.seismic.R = {4, 5};
    site.seismic.acceleration = {0.9f, 0.5f, 0.6f, 0.2f, 0};
    site.seismic.Ie = 1.5f;
    site.seismic.irregularities = {4, 8};
    const std::vector<uint8_t> bytes = Store(site);
    WBuildingSite read;
    CArchive archive{std::span<const uint8_t>(bytes)};
    read.Serialize(archive);
    EXPECT_EQ(archive.GetRemaining(), 0u);
    EXPECT_EQ(Store(read), bytes);
    if (region == REGION::USA) site.seismic.Ie = 1;  // only Canadian files store the importance factor Ie
    if (region == REGION::Canada) site.wind.eccentricityRatio = {0.15f, 0.15f}, site.seismic.irregularities = {};
    EXPECT_TRUE(read == site);
  }
}

TEST(BuildingSite, ReadsSeismicDataOfOlderFiles) {
  RegionScope us(REGION::USA);
  std::vector<uint8_t> bytes;
  CArchive writing(bytes);
  int sourceType = 1, zone = 5, system = 1, siteClass = 2, reserved = 0, byProgram = 1;
  float distance = 0, S1 = 0.3f, Ss = 0.6f, period = 0.25f, redundancy = 1.3f, R = 5.5f;
  writing& sourceType& distance& zone& system& siteClass& S1& Ss& reserved& period& byProgram& redundancy& R;
  const auto read = Read<WSeismicData>(bytes, "WSeismicData", 0);
  EXPECT_EQ(read.siteClass, SiteClass::C);
  EXPECT_FLOAT_EQ(read.acceleration[0], 0.6f);
  EXPECT_EQ(read.redundancy, (std::array<float, 2>{1.3f, 1.3f}));
  EXPECT_EQ(read.R, (std::array<float, 2>{5.5f, 2}));
  EXPECT_EQ(read.Cd, (std::array<float, 2>{4.5f, 2.5f}));  // older files lack Cd, so it follows from R and the system
}

}  // namespace
