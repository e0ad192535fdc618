// Tests which segments and sides of a wall count, and how walls are compared and stored.
#include <gtest/gtest.h>

#include "building/walls/ForceTransfer.h"
#include "building/walls/StandardWalls.h"
#include "building/walls/WallConstruction.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"
#include "tests/member/Country.h"

namespace {

const auto noBolts = [](int) { return false; };

// Returns a wall along x that begins at the origin.
WShearWall MakeWall(float length, float height, int kind = 0, int o86Edition = -1) {
  WShearWall wall(kind, o86Edition);
  wall.SetFromCorners({0, 0, 0}, {length, 0, height});
  return wall;
}

void AddOpening(WShearWall& wall, float start, float width, float bottom, float top) {
  ASSERT_TRUE(wall.AddOpening({start, 0, top}, {start + width, 0, bottom}, wall.GetNewOpeningSides(noBolts)));
}

TEST(WallSegments, AreThePartsNextToAnOpening) {
  RegionScope us(REGION::USA);
  WShearWall wall = MakeWall(120, 96);
  AddOpening(wall, 48, 36, 0, 80);
  const std::vector<WallPiece> pieces = GetPieces(wall);
  ASSERT_EQ(pieces.size(), 2u);
  EXPECT_EQ(pieces[0].length, 48);
  EXPECT_EQ(pieces[1].length, 36);
  EXPECT_EQ(pieces[1].startPoint.x, 84);
  EXPECT_TRUE(pieces[0].IsAtWallStart() && pieces[1].IsAtWallEnd());
  EXPECT_EQ(pieces[0].openingAfter, 0);
}

// Tests how high a segment of a wall may be in relation to its length. `ratio`:
// the greatest height / length that counts.
TEST(SegmentLimits, DependOnMaterialAndSettings) {
  using enum SheathingMaterial;
  struct Case {
    const char* about;
    REGION region;
    SheathingMaterial material;
    bool blocked, allowNarrow;
    WForceGroup group;
    float ratio;
  };
  constexpr WForceGroup wind = WForceGroup::Wind, seismic = WForceGroup::Seismic;
  const Case cases[] = {
      {"narrow panels are allowed", REGION::USA, StructuralI, true, true, wind, 3.5f},
      {"they are not", REGION::USA, StructuralI, true, false, wind, 2},
      {"unblocked panels", REGION::USA, StructuralI, false, true, seismic, 2},
      {"gypsum", REGION::USA, GypsumWallboard, true, true, seismic, 2},
      {"unblocked gypsum", REGION::USA, GypsumWallboard, false, true, wind, 1.5f},
      {"fibreboard", REGION::USA, Fibreboard, true, false, wind, 1},
      {"Canada", REGION::Canada, Osb, true, false, wind, 3.5f},
      {"Canada, unblocked", REGION::Canada, Osb, false, false, wind, 2},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.about);
    RegionScope region(c.region);
    LayoutDesignSettings settings;
    settings.allowNarrow = c.allowNarrow;
    settings.ignoreBesideNarrow = false;
    WShearWall wall = MakeWall(100, 96);
    wall.sides[1].sheathing.material = NoSheathing;
    wall.sides[0].sheathing.material = c.material;
    wall.sides[0].fastening.blocked = c.blocked;
    const PieceRules rules{settings};
    EXPECT_FALSE(IsSegmentExcluded(wall, 96 / c.ratio + 0.1f, c.group, rules));
    EXPECT_TRUE(IsSegmentExcluded(wall, 96 / c.ratio - 0.1f, c.group, rules));
    EXPECT_TRUE(IsSegmentExcluded(wall, 0, c.group, rules));
    wall.type = WallType::Proprietary;
    EXPECT_FALSE(IsSegmentExcluded(wall, 1, c.group, rules));
  }
}

TEST(SegmentLimits, ApplyAtEveryPosition) {
  const RegionScope us(REGION::USA);
  LayoutDesignSettings settings;
  const PieceRules rules{settings};
  for (float place = 0.1f; place < 3000; place += 13.7f) {
    SCOPED_TRACE(place);
    WShearWall wall(0, -1);
    wall.sides[0].fastening.blocked = false;  // unblocked panels count on segments up to twice as high as long
    wall.sides[1].sheathing.material = SheathingMaterial::NoSheathing;
    wall.SetFromCorners({place, 0, 0}, {place + 48, 0, 96});
    EXPECT_FALSE(IsSegmentExcluded(wall, wall.GetLength(), WForceGroup::Wind, rules));
    EXPECT_FALSE(HasNarrowPiece(wall, rules));
    WShearWall around(0, -1);
    around.type = WallType::ForceTransfer;
    around.SetFromCorners({place, 0, place}, {place + 96, 0, place + 96});
    // Adds the largest opening that the rules allow: 1 ft of wall is left above and
    // below it, and the least width next to it.
    ASSERT_TRUE(around.AddOpening({place + 24, 0, place + 84}, {place + 72, 0, place + 12},
                                  around.GetNewOpeningSides(noBolts)));
    EXPECT_NE(CheckForceTransfer(around, rules), ForceTransferFault::NearEdge);
    EXPECT_NE(CheckForceTransfer(around, rules), ForceTransferFault::PierTooNarrow);
  }
}

TEST(SegmentLimits, ExcludeSidesThatAreTooSlender) {
  using enum SheathingMaterial;
  constexpr WForceGroup wind = WForceGroup::Wind, seismic = WForceGroup::Seismic;
  {
    RegionScope us(REGION::USA);
    LayoutDesignSettings settings;
    WShearWall wall = MakeWall(240, 96);
    const PieceRules inD{settings, 3}, inE{settings, 4};
    EXPECT_FALSE(IsSideExcluded(wall, 0, seismic, AllPieces, inE));
    EXPECT_FALSE(IsSideExcluded(wall, 1, seismic, AllPieces, inD));
    EXPECT_EQ(IsSideExcluded(wall, 1, seismic, AllPieces, inE), SideExclusion::SeismicCategory);
    settings.woodOnlySeismic = true;
    EXPECT_EQ(IsSideExcluded(wall, 1, seismic, AllPieces, inD), SideExclusion::MaterialNotCounted);
    EXPECT_FALSE(IsSideExcluded(wall, 1, wind, AllPieces, inD));
    wall.sides[1].sheathing.material = NoSheathing;
    EXPECT_EQ(IsSideExcluded(wall, 1, wind, AllPieces, inD), SideExclusion::NotGiven);
    EXPECT_FALSE(AreBothSidesExcluded(wall, wind, inD));
  }
  RegionScope canada(REGION::Canada);
  const LayoutDesignSettings settings;
  WShearWall high = MakeWall(6000, 3700);
  for (SheathingSide& side : high.sides) side.sheathing.material = GypsumBoardTypeX;
  EXPECT_EQ(IsSideExcluded(high, 0, wind, AllPieces, {settings}), SideExclusion::GypsumTooHigh);
  high.sides[1].sheathing.material = Osb;
  EXPECT_EQ(IsSideExcluded(high, 0, wind, AllPieces, {settings}), SideExclusion::GypsumTooHigh);
  EXPECT_FALSE(IsSideExcluded(high, 1, wind, AllPieces, {settings}));
}

// O86 11.8.8: gypsum board counts up to a wall height of 3.6 m, on any level.
TEST(SegmentLimits, GypsumBoardCountsUpTo3600Millimetres) {
  const RegionScope canada(REGION::Canada);
  const LayoutDesignSettings settings;
  const PieceRules rules{settings};
  for (const float ground : {0.0f, 863.6f, 4713.2f}) {
    for (const auto& [height, counts] : {std::pair(3600.0f, true), std::pair(3610.0f, false)}) {
      WShearWall wall(0, 2019);
      wall.SetFromCorners({0, 0, ground}, {6000, 0, ground + height});
      wall.sides[0].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
      for (const auto other : {SheathingMaterial::GypsumBoardTypeX, SheathingMaterial::Osb}) {
        wall.sides[1].sheathing.material = other;
        EXPECT_EQ(IsSideExcluded(wall, 0, WForceGroup::Wind, AnyPiece, rules) == SideExclusion::GypsumTooHigh, !counts);
      }
    }
  }
}

TEST(ForceTransfer, NeedsWallAroundEachOpening) {
  RegionScope us(REGION::USA);
  const LayoutDesignSettings settings;
  struct Case {
    float start, width, bottom, top;
    std::optional<ForceTransferFault> fault;
  };
  using enum ForceTransferFault;
  const Case cases[] = {
      {60, 40, 30, 84, {}},           {60, 40, 30, 85, NearEdge},      {60, 40, 11, 80, NearEdge},
      {0, 40, 30, 80, PierTooNarrow}, {17, 40, 30, 80, PierTooNarrow}, {10, 40, 20, 80, PierTooSlender}};
  for (const Case& c : cases) {
    WShearWall wall = MakeWall(160, 96, 6);
    AddOpening(wall, c.start, c.width, c.bottom, c.top);
    EXPECT_EQ(CheckForceTransfer(wall, {settings}), c.fault) << c.start << " " << c.top;
    wall.type = WallType::Segmented;
    EXPECT_FALSE(CheckForceTransfer(wall, {settings}));
  }
  // The whole wall may be at most 3.5 times as high as long, too.
  for (const auto& [height, fault] : {std::pair(208.0f, std::optional<ForceTransferFault>()), {216, PierTooSlender}}) {
    WShearWall wall = MakeWall(60, height, 6);
    AddOpening(wall, 20, 20, 100, 140);
    EXPECT_EQ(CheckForceTransfer(wall, {settings}), fault) << height;
  }
  // In older files, openings may overlap. Then there is no wall between them.
  for (const float end : {100.0f, 130.0f}) {
    WShearWall wall = MakeWall(160, 96, 6), other = wall;
    AddOpening(wall, 40, 70, 30, 80);
    AddOpening(other, 70, end - 70, 40, 60);
    wall.openings.push_back(other.openings[0]);
    EXPECT_EQ(CheckForceTransfer(wall, {settings}), PierTooNarrow) << end;
  }
  WShearWall wall = MakeWall(160, 96, 6);
  EXPECT_NE(DescribeForceTransferFault(PierTooNarrow, wall, ForceTransferEdit::Opening, false, -1).find("18\""),
            std::string::npos);
}

TEST(WallConstruction, ComparesWhatWasEntered) {
  RegionScope us(REGION::USA);
  const WShearWall wall = MakeWall(120, 96);
  WShearWall other = wall;
  EXPECT_TRUE(IsSameDesign(GetConstruction(wall), GetConstruction(other)));
  other.sides[0].fastening.size = 10;
  other.sides[0].fastening.edgeSpacing = 2;
  EXPECT_FALSE(IsSameDesign(GetConstruction(wall), GetConstruction(other)));
  EXPECT_FALSE(wall.IsEqual(other));
  SetConstruction(other, GetConstruction(wall));
  EXPECT_TRUE(wall.IsEqual(other));
  other.ends[1].endStuds = 3;
  EXPECT_FALSE(IsSameDesign(GetConstruction(wall), GetConstruction(other)));
  EXPECT_TRUE(IsSameDesign(GetConstruction(wall), GetConstruction(other), IgnoreInDesign::EndStuds));

  // If a side has no sheathing, its nails don't count.
  WallConstruction bare = GetConstruction(wall), before = bare;
  for (WallConstruction* each : {&bare, &before}) each->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
  bare.sides[1].fastening.edgeSpacing = 2;
  EXPECT_TRUE(IsSameDesign(bare, before));
}

// A proprietary wall has no hold-downs. If the wall gets another type, it needs
// them, or a design would find its ends free.
TEST(WallConstruction, AProprietaryWallThatGetsAnotherTypeGetsHolddowns) {
  RegionScope us(REGION::USA);
  WShearWall wall = MakeWall(120, 96);
  AddOpening(wall, 48, 36, 0, 80);
  WallConstruction construction = GetConstruction(wall);
  construction.type = WallType::Proprietary;
  SetConstruction(wall, construction);
  EXPECT_EQ(wall.ends[0].holddown, NoRestraint);
  construction.type = WallType::Segmented;
  SetConstruction(wall, construction);
  EXPECT_EQ(wall.ends[1].holddown, DefaultRestraint);
  EXPECT_EQ(wall.openings[0].sides[0].holddown, DefaultRestraint);
  wall.ends[1].holddown = NoRestraint;  // the user wants no hold-down here
  for (const WallType type : {WallType::Segmented, WallType::NotShearWall, WallType::Perforated}) {
    construction.type = type;
    SetConstruction(wall, construction);
    EXPECT_EQ(wall.ends[1].holddown, NoRestraint);
  }
}

TEST(WallConstruction, OpeningsGetTheEndStudsOfTheirWall) {
  RegionScope us(REGION::USA);
  WShearWall wall = MakeWall(200, 96);
  for (const float start : {30.f, 120.f}) AddOpening(wall, start, 36, 0, 80);
  wall.openings[1].sides[0].endStuds = 4;  // the user entered four studs for this opening only
  WallConstruction construction = GetConstruction(wall);
  for (const int studs : {5, 2}) {
    construction.endStuds = {studs, studs};
    SetConstruction(wall, construction);
    for (const size_t side : {0u, 1u}) EXPECT_EQ(wall.openings[0].sides[side].endStuds, studs);
    EXPECT_EQ(wall.openings[1].sides[0].endStuds, 4);
  }

  // An opening that was drawn while the ends of the wall differed follows them, too.
  WShearWall uneven = MakeWall(200, 96);
  uneven.ends[0].endStuds = 3;
  AddOpening(uneven, 30, 36, 0, 80);
  construction.endStuds = {4, 4};
  SetConstruction(uneven, construction);
  for (const WOpeningSide& side : uneven.openings[0].sides) EXPECT_EQ(side.endStuds, 4);
}

TEST(StandardWalls, BuiltInWallsAreStoredAndFound) {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    Country country(region);
    StandardWalls library = StandardWalls::MakeBuiltIn(2019);
    EXPECT_EQ(library.walls.GetSize(), region == REGION::USA ? 10 : 7);
    EXPECT_EQ(library.Find(library.walls[2]->name), 2);
    EXPECT_EQ(library.Find("no such wall"), -1);
    library.walls[1]->sides[0].sheathing.thickness = 1;
    if (IsUSA()) {  // fibreboard with a thickness that the user entered
      library.walls[2]->sides[0].sheathing.material = SheathingMaterial::Fibreboard;
      library.walls[2]->sides[0].sheathing.thickness = 0.6f;
    }
    WallConstruction bought = GetConstruction(*library.walls[3]);
    bought.type = WallType::Proprietary;
    for (const int wall : {3, 4}) SetConstruction(*library.walls[wall], bought);
    // Changes the proprietary wall 4 into a partition, so it has the default hold-downs again.
    bought.type = WallType::NotShearWall;
    SetConstruction(*library.walls[4], bought);
    const std::vector<uint8_t> bytes = library.Write();
    EXPECT_EQ(bytes[0] + 256 * bytes[1], 1011);
    const StandardWalls read = StandardWalls::Read(bytes);
    EXPECT_EQ(read, library);
    EXPECT_EQ(read.walls[1]->sides[0].sheathing.thickness, 1);
    EXPECT_EQ(read.walls[1]->ends[0].holddown, DefaultRestraint);
    EXPECT_EQ(read.walls[3]->ends[0].holddown, NoRestraint);
    EXPECT_EQ(read.walls[4]->ends[0].holddown, library.walls[4]->ends[0].holddown);
    EXPECT_EQ(read.walls[1]->studModel.GetDepthValue(), library.walls[1]->studModel.GetDepthValue());
    for (size_t length : {size_t{3}, bytes.size() / 2, bytes.size() - 1})
      EXPECT_THROW(StandardWalls::Read({bytes.data(), length}), ArchiveError);
    library.walls[1]->sides[0].fastening.edgeSpacing = 0.1f;  // nails that are this close split the wood
    EXPECT_THROW(StandardWalls::Read(library.Write()), ArchiveError);
  }
}

TEST(WallArchive, EveryFieldIsKept) {
  Country us(REGION::USA);
  WShearWall wall = MakeWall(120, 96);
  wall.level = 2, wall.blockIndex = 1, wall.faceIndex = WFaceIndex::South;
  wall.rigidityFactor = 0.5f, wall.lineLoad = 3, wall.standardWall = 4, wall.standardWallName = "Mine";
  wall.ends[0].holddown = 7, wall.ends[1].restraint = EndRestraint::Tiedown, wall.ends[1].tiedown.offset = 2;
  wall.openingsFollowHolddowns = false;
  AddOpening(wall, 40, 30, 0, 80);
  wall.loads.AddNew()->SetName("Sign");
  const auto store = [](WShearWall& each) {
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    each.Serialize(out);
    return bytes;
  };
  const std::vector<uint8_t> bytes = store(wall);
  CArchive in{std::span<const uint8_t>(bytes)};
  WShearWall read;
  read.Serialize(in);
  EXPECT_EQ(in.GetRemaining(), 0u);
  EXPECT_EQ(store(read), bytes);
  EXPECT_EQ(read.standardWallName, "Mine");
  EXPECT_EQ(read.loads[0]->GetSecondOwner(), &read);
  EXPECT_EQ(read.ends[1].tiedown.offset, 2);

  // If a proprietary wall isn't designed, its capacity doesn't count.
  wall.type = WallType::Proprietary;
  wall.proprietary = {true, {100, 200}, {1, 2}};
  const std::vector<uint8_t> proprietary = store(wall);
  EXPECT_EQ(wall.proprietary.capacity[0], 100);
  CArchive again{std::span<const uint8_t>(proprietary)};
  read.Serialize(again);
  EXPECT_EQ(read.proprietary.capacity[0], 0);
  EXPECT_EQ(read.proprietary.deflection[1], 2);

  // A segmented wall that was proprietary before is stored without the rigidity that the user entered. Files have one
  // field for rigidity and deflection, so the rigidity would be read as a deflection.
  wall.type = WallType::Segmented;
  const std::vector<uint8_t> segmented = store(wall);
  CArchive last{std::span<const uint8_t>(segmented)};
  read.Serialize(last);
  EXPECT_FALSE(read.proprietary.notDesigned);
  EXPECT_EQ(read.proprietary.deflection[1], 0);
}

TEST(WallArchive, FibreboardOfOlderFilesGetsValidNails) {
  RegionScope us(REGION::USA);
  for (int schema : {11, 12}) {
    WShearWall wall = MakeWall(120, 96);
    SheathingSide& side = wall.sides[0];
    side.sheathing.material = SheathingMaterial::Fibreboard;
    side.sheathing.thickness = 0.625f;
    side.fastening.edgeSpacing = 6;
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    wall.Serialize(out);
    CArchive in{std::span<const uint8_t>(bytes)};
    in.context.schemas["WShearWall"] = schema;
    WShearWall read;
    read.Serialize(in);
    EXPECT_EQ(read.sides[0].fastening.edgeSpacing, schema == 11 ? 4 : 6);
    EXPECT_EQ(read.sides[0].sheathing.thickness, schema == 11 ? 0.78125f : 0.625f);
    EXPECT_EQ(read.sides[0].fastening.kind, schema == 11 ? FastenerKind::RoofingNail : FastenerKind::CommonNail);
  }
}

TEST(WallArchive, TiedownRodsOfOlderFilesExtendToTheFoundation) {
  RegionScope us(REGION::USA);
  for (int level : {1, 2}) {
    WShearWall wall = MakeWall(120, 96);
    wall.level = level;
    std::vector<uint8_t> bytes;
    CArchive out(bytes);
    wall.Serialize(out);
    CArchive in{std::span<const uint8_t>(bytes)};
    in.context.schemas["WShearWall"] = 11;
    WShearWall read;
    read.Serialize(in);
    for (const WOpeningSide& end : read.ends) EXPECT_EQ(end.tiedown.bottomExtension, level == 1 ? 18 : 10);
  }
}

TEST(WallArchive, StudsOfAnUnknownGradeGetTheLeastStiffGrade) {
  const Country us(REGION::USA);
  const StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  WShearWall wall = *library.walls[0];
  const std::string grade = wall.studModel.data.product.GetGradeName();
  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  wall.Serialize(out);
  const auto stored = std::ranges::search(bytes, grade);
  ASSERT_FALSE(grade.empty() || stored.empty());
  std::ranges::fill(stored, 'x');
  CArchive in{std::span<const uint8_t>(bytes)};
  ConversionNotes notes;
  in.context.Lend(notes);
  WShearWall read;
  read.Serialize(in);
  const IProduct& stud = read.studModel.data.product;
  ASSERT_TRUE(stud.GetGrade());
  for (const GradeEntry& other : stud.GetSpecies()->grades) EXPECT_LE(stud.GetGrade()->E, other.E) << other.name;
  ASSERT_EQ(notes.texts.size(), 1u);
  EXPECT_NE(notes.texts[0].find(stud.GetGradeName()), std::string::npos);
}

}  // namespace
