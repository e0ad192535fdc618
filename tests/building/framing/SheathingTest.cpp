#include <gtest/gtest.h>

#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "common/units/RegionScope.h"
#include "platform/core/Archive.h"

namespace {

using enum FastenerKind;

INailing MakeNailing(FastenerKind kind, int size) {
  INailing nailing;
  nailing.kind = kind;
  nailing.size = size;
  return nailing;
}

TEST(Fasteners, HaveTheirSizesAndTexts) {
  struct Case {
    REGION region;
    FastenerKind kind;
    int size;
    float length, diameter;
    const char *brief, *full;
  };
  const Case cases[] = {
      {REGION::USA, CommonNail, 8, 2.5f, 0.131f, "8d", "8d (0.131\" x 2-1/2\")"},
      {REGION::USA, CommonNail, 16, 3.25f, 0.148f, "16d", "16d"},
      {REGION::USA, BoxNail, 10, 3, 0.128f, "10d", "10d (0.128\" x 3\")"},
      {REGION::USA, RoofingNail, 2, 1.75f, 0, "11ga", "11ga (0.120\" x 1-3/4\")"},
      {REGION::USA, CoolerNail, 5, 0, 0, "5d", "5d (0.086\" x 1-5/8\")"},
      {REGION::USA, DrywallScrew, 6, 2, 0, "No. 6", "No. 6, 1-1/4\""},
      {REGION::USA, CommonNail, 0, 0, 0, "(unknown)", "(unknown)"},
      {REGION::Canada, CommonNail, 13, 76.2f, 3.76f, "3\"", "3\""},
      {REGION::Canada, CommonNail, 7, 53.975f, 0, "2-1/8\"", "2-1/8\""},
      {REGION::Canada, RingNail, 10, 63.5f, 3.4f, "2-1/2\"", "2-1/2\""},
  };
  for (const Case& c : cases) {
    RegionScope region(c.region);
    const INailing nailing = MakeNailing(c.kind, c.size);
    SCOPED_TRACE(c.full);
    EXPECT_FLOAT_EQ(GetFastenerLength(nailing), c.length);
    EXPECT_FLOAT_EQ(GetFastenerDiameter(nailing), c.diameter);
    EXPECT_EQ(DescribeFastener(nailing, c.size, FastenerText::Short), c.brief);
    EXPECT_EQ(DescribeFastener(nailing, c.size, FastenerText::Long), c.full);
  }
}

TEST(Fasteners, BetweenTwoTabulatedSpacingsUseTheWiderOne) {
  RegionScope canada(REGION::Canada);
  const auto find = [](float spacing) {
    const SpacingRow found = FindSpacingRow(GetEdgeSpacings(), spacing);
    return std::pair(found.row, found.tabulated);
  };
  EXPECT_EQ(find(100), std::pair(2, true));
  EXPECT_EQ(find(140), std::pair(0, false));
  EXPECT_EQ(find(200), std::pair(-1, false));
  EXPECT_EQ(find(0), std::pair(-1, false));
}

TEST(Sheathing, HasItsNailPenetrationAndKindsOfFasteners) {
  RegionScope us(REGION::USA);
  SheathingSide side;
  side.sheathing.thickness = 0.5f;
  side.sheathing.underlayThickness = 0.625f;
  side.fastening = MakeNailing(CommonNail, 8);
  EXPECT_FLOAT_EQ(GetPenetration(side), 1.375f);
  side.sheathing.thickness = 2;
  EXPECT_EQ(GetPenetration(side), 0);
  side.sheathing.material = SheathingMaterial::GypsumSheathing4x8;
  side.sheathing.thickness = 0.5f;
  EXPECT_EQ(GetFastenerKindsFor(side.sheathing, -1), std::vector{GalvanisedNail});
  side.sheathing.thickness = 0.625f;
  EXPECT_EQ(GetFastenerKindsFor(side.sheathing, -1), (std::vector{GalvanisedNail, CoolerNail, WallboardNail}));
}

TEST(Sheathing, ThicknessTypedInInchesIsTheListedOne) {
  RegionScope canada(REGION::Canada);
  ISheathing sheathing;
  sheathing.material = SheathingMaterial::Osb;
  sheathing.thickness = 9.525f;
  EXPECT_EQ(GetListedThickness(sheathing), 9.5f);
  sheathing.thickness = 10.2f;
  EXPECT_EQ(GetListedThickness(sheathing), 10.2f);
}

// Panels of another grade make a different construction: they share neither a design nor a line of the report.
TEST(Sheathing, PanelsOfAnotherGradeDiffer) {
  struct Case {
    REGION region;
    SheathingMaterial material;
    int ISheathing::*property;
    int one, other;
    bool same;
  };
  using enum SheathingMaterial;
  const Case cases[] = {{REGION::Canada, Osb, &ISheathing::panelMark, 1, 3, false},
                        {REGION::Canada, Osb, &ISheathing::panelMark, -1, 0, true},
                        {REGION::Canada, Osb, &ISheathing::plies, 0, 2, true},
                        {REGION::Canada, DouglasFirPlywood, &ISheathing::plies, 1, 2, false},
                        {REGION::Canada, GypsumBoardTypeX, &ISheathing::plies, 0, 1, true},
                        {REGION::USA, StructuralI, &ISheathing::spanRating, 1, 2, false},
                        {REGION::USA, StructuralI, &ISheathing::spanRating, -1, 2, true},  // no rating counts as 32/16
                        {REGION::USA, StructuralI, &ISheathing::spanRating, 77, 2, true},  // an invalid rating: 32/16
                        {REGION::USA, GypsumWallboard, &ISheathing::spanRating, -1, 2, true}};
  for (const Case& c : cases) {
    RegionScope region(c.region);
    ISheathing one, other;
    one.material = other.material = c.material;
    one.thickness = other.thickness = 0.5f;
    one.*c.property = c.one, other.*c.property = c.other;
    EXPECT_EQ(one == other, c.same) << &c - cases;
  }
}

// The cases list the numbers in older documents and what they are converted to.
TEST(Sheathing, ReadsOlderFiles) {
  struct Case {
    REGION region;
    int schema;
    std::vector<float> stored;  // all but the thicknesses are integers
    SheathingMaterial material;
    float thickness;
    int panelMark, plies;
    bool variant = false;
  };
  const Case cases[] = {
      {REGION::Canada, 5, {2, 12.5f, 0, 2, 0, -1, -1, 0, 0}, SheathingMaterial::Osb, 12.5f, 3, 0},
      {REGION::Canada, 5, {2, 9.5f, 0, 2, 0, -1, -1, 0, 0}, SheathingMaterial::Osb, 11, 3, 0},
      {REGION::Canada, 5, {2, 12.5f, 0, -1, 0, -1, -1, 0, 0}, SheathingMaterial::Osb, 12.5f, 0, 0},  // no panel mark
      {REGION::Canada, 5, {2, 0, 0, 0, 0, -1, -1, 0, 0}, SheathingMaterial::Osb, 0, 1, 0},  // 0 mm: left to the design
      {REGION::Canada, 5, {3, 12.5f, 0, -1, 0, 4, -1, 0, 0}, SheathingMaterial::Osb, 12.5f, 5, 0},
      {REGION::USA, 5, {0, 0.5f, 0, -1, 7, -1, -1, 0, 0}, SheathingMaterial::StructuralI, 0.5f, -1, 1},
      // Structural I of OSB.
      {REGION::USA, 5, {0, 0.5f, 0, -1, 1, -1, -1, 0, 1}, SheathingMaterial::StructuralI, 0.5f, -1, 1, true},
      // Gypsum wallboard in a file that still contains the OSB mark of the former panel.
      {REGION::USA, 5, {9, 0.5f, 0, -1, 1, -1, -1, 0, 1}, SheathingMaterial::GypsumWallboard, 0.5f, -1, 1},
      {REGION::USA, 1, {0, 0.5f, 9, 9, 0, 9, -1, 2, -1}, SheathingMaterial::StructuralI, 0.5f, -1, 2},
      {REGION::USA, 3, {0, 0.5f, 0, 9, -1, 2, -1, 3}, SheathingMaterial::StructuralI, 0.5f, -1, 2},
  };
  for (const Case& c : cases) {
    RegionScope region(c.region);
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    for (size_t i = 0; i < c.stored.size(); ++i) {
      const bool isLength = i == 1 || (c.schema >= 4 && i == 7);
      float length = c.stored[i];
      int32_t number = static_cast<int32_t>(length);
      if (isLength)
        out& length;
      else
        out& number;
    }
    CArchive in{std::span<const uint8_t>(bytes)};
    in.context.schemas["ISheathing"] = c.schema;
    ISheathing read;
    read.Serialize(in);
    EXPECT_EQ(in.GetRemaining(), 0u) << c.schema;
    EXPECT_EQ(read.material, c.material);
    EXPECT_EQ(read.thickness, c.thickness);
    EXPECT_EQ(read.panelMark, c.panelMark);
    EXPECT_EQ(read.plies, c.plies) << c.schema;
    EXPECT_EQ(read.variant, c.variant) << c.schema;
  }
}

// An invalid nail spacing would lead to arbitrary nail slips in the report.
TEST(Sheathing, IsRefusedWithAnInvalidNailSpacing) {
  const RegionScope canada(REGION::Canada);
  for (const float spacing : {150.0f, 1e20f, std::numeric_limits<float>::quiet_NaN()}) {
    INailing nailing = MakeNailing(CommonNail, 10);
    nailing.edgeSpacing = spacing;
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    nailing.Serialize(out);
    CArchive in{std::span<const uint8_t>(bytes)};
    in.context.schemas["INailing"] = 3;
    if (spacing == 150)
      EXPECT_NO_THROW(nailing.Serialize(in));
    else
      EXPECT_THROW(nailing.Serialize(in), ArchiveError) << spacing;
  }
}

TEST(Sheathing, ReadsLongNailsOfOlderFiles) {
  struct Case {
    REGION region;
    int schema, library, size;
  };
  for (const Case& c : {Case{REGION::USA, 2, 0, 12},
                        {REGION::Canada, 2, 0, 16},
                        {REGION::USA, 3, 0, 16},
                        {REGION::USA, 0, 1010, 12},
                        {REGION::Canada, 0, 1011, 16}}) {
    RegionScope region(c.region);
    INailing nailing = MakeNailing(CommonNail, 16);
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    out.context.libraryForm = c.library != 0;
    nailing.Serialize(out);
    CArchive in{std::span<const uint8_t>(bytes)};
    in.context.schemas["INailing"] = c.schema;
    in.context.libraryForm = c.library != 0;
    in.context.libraryVersion = c.library;
    INailing read;
    read.Serialize(in);
    EXPECT_EQ(in.GetRemaining(), 0u);
    EXPECT_EQ(read.size, c.size) << c.schema << " " << c.library;
  }
}

}  // namespace
