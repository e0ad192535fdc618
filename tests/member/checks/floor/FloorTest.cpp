#include <algorithm>
#include <cmath>
#include <fstream>

#include "common/edition/CustomerOptions.h"
#include "member/model/joist/FloorLibrary.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "tests/member/Country.h"
#include "tests/platform/core/TestFolder.h"

namespace {

// Returns I-joists 302 mm deep and 400 mm apart, with flanges of 38 x 64 mm.
FloorJoists TestJoists() {
  FloorJoists joists;
  joists.span = 5000;
  joists.spacing = 400;
  joists.depth = 302;
  joists.EI = 9e11f;
  joists.EA = 50e6f;
  joists.area = 4864;
  joists.codeEdition = 2019;
  return joists;
}

TEST(Floor, SubfloorOfAnotherThicknessCountsAsTheNextThinnerOne) {
  const Country canada(REGION::Canada);
  using enum SubfloorKind;
  const struct {
    SubfloorKind kind;
    float thickness;
    int index;
  } cases[] = {{CSPlywood, 15.5f, 1}, {CSPlywood, 15.875f, 1}, {CSPlywood, 28.5f, 6}, {OSB, 28.5f, 7},
               {OSB, 15, 1},          {OSB, 12, -1},           {DFPlywood, 40, 6}};
  for (const auto& each : cases)
    EXPECT_EQ((WSubfloor{each.kind, each.thickness}.GetThicknessIndex()), each.index) << each.thickness;
  EXPECT_FLOAT_EQ((WSubfloor{CSPlywood, 12.5f}.GetStiffness().EIAcross), 1298200);
  EXPECT_FLOAT_EQ((WSubfloor{OSB, 12}.GetStiffness().EIAlong), 0);
}

// Panels of 23/32 and 1 in are sold as 18.5 and 25.5 mm. A panel that was chosen in inches has to be found in the
// list when sizes are shown in millimetres.
TEST(Floor, APanelIsTheSameInBothUnitSystems) {
  const Country canada(REGION::Canada);
  for (const UNIT_SYSTEM system : {Imperial, Metric}) {
    const SetRevert display(DisplayUnitSystem, system);
    EXPECT_EQ((WSubfloor{SubfloorKind::CSPlywood, 25.4f * 0.71875f}.GetThicknessIndex()), 2) << system;
    EXPECT_EQ((WSubfloor{SubfloorKind::DFPlywood, 25.4f}.GetThicknessIndex()), 5) << system;
    EXPECT_EQ((WSubfloor{SubfloorKind::OSB, 15.5f}.GetThicknessIndex()), 2) << system;
    EXPECT_EQ((WSubfloor{SubfloorKind::CSPlywood, 18}.GetThicknessIndex()), 1) << system;
  }
}

// The part of a point load that the loaded joist carries depends on its part of the floor's stiffness, 8 / 581.3. The
// joist has a stiffness of 8 N/mm, and the panel 206.0 N/mm. The two 2x4 strongbacks are 2464 and 1936 mm from the
// nearer support, and have a stiffness of 226.5 (0.9755 + 0.6459) = 367.3 N/mm.
TEST(Floor, StrongbacksSpreadTheLoad) {
  const Country canada(REGION::Canada);
  GetCustomer().strongbacks = 1;
  FloorJoists joists = TestJoists();
  joists.opening = {.position = 2300, .uprightWidth = 64, .uprightSpacing = 600};
  WFloor floor;
  floor.subfloor = {SubfloorKind::OSB, 18.5f};
  floor.bracing.type = BracingType::None;
  floor.strapping.strongbackRows = 2;
  EXPECT_NEAR(floor.GetLoadFraction(joists, 1e12f), 0.2611f, 0.0002f);
}

TEST(Floor, EditionsMayIgnoreTheToppingOrCountStrapsAtTheBracing) {
  const Country canada(REGION::Canada);
  const FloorJoists joists = TestJoists();
  WFloor plain, floor;
  floor.topping = {20, 38};
  floor.bracing.strapping = true;
  GetCustomer().noTopping = 1;
  EXPECT_EQ(floor.GetSystemEI(joists), plain.GetSystemEI(joists));
  EXPECT_EQ(floor.GetLoadFraction(joists, 1e12f), plain.GetLoadFraction(joists, 1e12f));
  GetCustomer().strappingAtBracing = 1;
  EXPECT_LT(floor.GetLoadFraction(joists, 1e12f), plain.GetLoadFraction(joists, 1e12f));
}

TEST(Floor, JoistAndPanelActTogether) {
  const Country canada(REGION::Canada);
  const FloorJoists joists = TestJoists();
  WFloor floor;
  floor.subfloor = {SubfloorKind::OSB, 18.5f, PanelAttachment::NailedAndGlued};
  // Bending stiffness of a joist and its strip of panel, calculated by hand. The strip is 400 mm wide, with
  // an axial stiffness of 79 990 N per mm of width. Slip in the joints between panels of 1220 mm reduces
  // this stiffness; the slip modulus is 344.7.
  const double panel = 400 * 79990.0 / (1 + 10 * 400 * 79990.0 / (344.7 * 1220 * 1220));
  const double arm = 151 + 18.5 / 2, axis = panel * arm / (50e6 + panel);
  const double together = 9e11 + 400 * 1811150.0 + panel * arm * arm - (50e6 + panel) * axis * axis;
  EXPECT_NEAR(floor.GetSystemEI(joists), together, together * 1e-5);

  FloorJoists continuous = joists;
  continuous.spanCount = 2;
  EXPECT_NEAR(floor.GetSystemEI(continuous), 1.2 * together, together * 1e-5);

  WFloor nailed = floor, topped = floor, ceiled = floor;
  nailed.subfloor.fastening = PanelAttachment::Nailed;
  topped.topping = {20, 38};
  ceiled.ceiling = {12.7f};
  EXPECT_LT(nailed.GetSystemEI(joists), floor.GetSystemEI(joists));
  EXPECT_GT(topped.GetSystemEI(joists), floor.GetSystemEI(joists));
  EXPECT_GT(ceiled.GetSystemEI(joists), floor.GetSystemEI(joists));
}

TEST(Floor, NeighbouringJoistsCarryAShareOfALoad) {
  const Country canada(REGION::Canada);
  const FloorJoists joists = TestJoists();
  WFloor floor;
  floor.subfloor = {SubfloorKind::OSB, 18.5f, PanelAttachment::NailedAndGlued};
  floor.bracing.type = BracingType::None;
  const float EI = floor.GetSystemEI(joists);
  const double across = 0.585 * 4508090.0 * 5000 / std::pow(400.0, 3), joist = EI / std::pow(5000.0, 3);
  const double k = joist / (joist + across);
  const double expected = 0.0294 + 0.536 * std::pow(k, 0.25) + 0.516 * std::sqrt(k) - 0.31 * std::pow(k, 0.75);
  const float alone = floor.GetLoadFraction(joists, EI);
  EXPECT_NEAR(alone, expected, 1e-4);

  const auto fraction = [&](const auto& change) {
    WFloor changed = floor;
    change(changed);
    return changed.GetLoadFraction(joists, EI);
  };
  const float blocked = fraction([](WFloor& f) { f.bracing.type = BracingType::Blocking; });
  EXPECT_LT(blocked, alone);
  EXPECT_LT(fraction([](WFloor& f) { f.bracing = {BracingType::Blocking, 3, 0, false, false}; }), blocked);
  EXPECT_LT(fraction([](WFloor& f) { f.bracing.type = BracingType::Blocking, f.strapping.present = true; }), blocked);
  EXPECT_FLOAT_EQ(fraction([](WFloor& f) { f.strapping.present = true, f.strapping.spacing = 0; }), alone);

  // Straps of 19 x 89 mm with E 9500 MPa lie at each metre from the first support on: two rows are 1 m
  // from a support, and two are 2 m from one.
  const SetRevert fromSupport(GetCustomer().strapsFromFirstSupport, true);
  const double rows = 2 * (std::pow(0.4, 1.71) + std::pow(0.8, 1.71));
  const double straps = 9500 * 89 * std::pow(19.0, 3) / 12 * rows / std::pow(400.0, 3);
  const double less = joist / (joist + across + straps);
  EXPECT_NEAR(fraction([](WFloor& f) { f.strapping.present = true, f.strapping.spacing = 1000; }),
              0.0294 + 0.536 * std::pow(less, 0.25) + 0.516 * std::sqrt(less) - 0.31 * std::pow(less, 0.75), 1e-4);
}

TEST(Floor, ATextDescribesAllPartsOfAFloor) {
  const Country canada(REGION::Canada);
  WFloor floor;
  floor.subfloor = {SubfloorKind::OSB, 15.5f, PanelAttachment::NailedAndGlued};
  floor.ceiling = {12.7f};
  floor.strapping.present = true;
  floor.strapping.spacing = 600;
  EXPECT_EQ(
      floor.Describe(302, false),
      " Vibration: 15.5 mm nailed and glued OSB subfloor with 1 row of blocking; 19x89 strapping spaced at 600 mm "
      "and 12.7 mm gypsum ceiling");
}

class FloorFile : public testing::Test {
 protected:
  Country canada{REGION::Canada};
  const TestFolder folder;
  const std::string path = folder / "Floors.qss";
};

TEST_F(FloorFile, HoldsTheLibrary) {
  FloorLibrary library(path);
  WFloorArray floors;
  library.Load(floors);
  ASSERT_EQ(floors.size(), 1u);
  floors.AddDefaultFloor().name = "Kitchen";
  floors[1].topping = {25, 38};
  floors[0].bracing.type = static_cast<BracingType>(7);
  library.Save(floors);

  WFloorArray read;
  FloorLibrary(path).Load(read);
  ASSERT_EQ(read.size(), 2u);
  EXPECT_EQ(read[0].bracing.type, BracingType::None) << "there is no such bracing";
  EXPECT_TRUE(read[1].IsEqual(floors[1]));
  EXPECT_FALSE(read[1].IsEqual(floors[0]));
}

// A file is refused if a floor has an impossible value, such as a spacing of nearly 0.
TEST_F(FloorFile, IsRefusedWithImpossibleFloors) {
  const std::function<void(WFloor&)> damages[] = {
      [](WFloor& floor) { floor.bracing.rows = INT_MAX; },
      [](WFloor& floor) { floor.strapping.spacing = 1e-9f; },
      [](WFloor& floor) { floor.topping.thickness = 1e9f; },
      [](WFloor& floor) { floor.factor = NAN; },
  };
  for (const auto& damage : damages) {
    WFloorArray floors(1), read;
    damage(floors[0]);
    FloorLibrary(path).Save(floors);
    EXPECT_THROW(FloorLibrary(path).Load(read), ArchiveError) << &damage - damages;
  }
}

// The oldest format of the file has no header, and fewer values for each floor.
TEST_F(FloorFile, TheOldestFormatIsRead) {
  std::vector<uint8_t> content;
  CArchive archive(content);
  archive.Count(1);
  std::string name = "Old floor", empty;
  int32_t kind = 1, glued = 1, blocking = 1, rows = 2, no = 0;
  float thickness = 18.5f, offset = 0, strength = 20, topping = 38, nominal = 1, spacing = 600, ceiling = 12.7f;
  archive& name& kind& thickness& glued& blocking& offset& rows& no& strength& topping;
  archive& empty& empty& empty& nominal& nominal& no& no& no& spacing& ceiling;
  SaveFile(path, content);

  WFloorArray floors;
  FloorLibrary(path).Load(floors);
  ASSERT_EQ(floors.size(), 1u);
  EXPECT_EQ(floors[0].name, "Old floor");
  EXPECT_EQ(floors[0].bracing.rows, 2);
  EXPECT_FLOAT_EQ(floors[0].topping.thickness, 38);
  EXPECT_FLOAT_EQ(floors[0].ceiling.thickness, 12.7f);
  EXPECT_FLOAT_EQ(floors[0].factor, 1);
}

TEST_F(FloorFile, IsNotReplacedWhenItCannotBeRead) {
  SaveTextFile(path, "not a library of floors");
  const auto before = ReadFile(path);
  FloorLibrary library(path);
  WFloorArray floors;
  EXPECT_THROW(library.Load(floors), SuiteError);
  EXPECT_EQ(floors.size(), 1u);
  library.Save(floors);
  EXPECT_EQ(ReadFile(path), before);
}

TEST_F(FloorFile, KeepsWhatAnotherWindowChanged) {
  const auto find = [](WFloorArray& floors, const char* name) {
    return std::ranges::find(floors, name, &WFloor::name);
  };
  WFloorArray floors(3), others, read;
  floors[0].name = "Hall", floors[1].name = "Attic", floors[2].name = "Old";
  FloorLibrary first(path), second(path);
  first.Save(floors);
  second.Load(others);
  floors.emplace_back().name = "Kitchen";
  find(floors, "Hall")->liveLoad = 50;
  first.Save(floors);
  second.Save(others);  // nothing was changed in the second window
  others.emplace_back().name = "Bath";
  find(others, "Attic")->factor = 0.9f;
  others.erase(find(others, "Old"));
  second.Save(others);
  first.Save(floors);  // the first window closes

  FloorLibrary(path).Load(read);
  std::vector<std::string> names;
  for (const WFloor& floor : read) names.push_back(floor.name);
  EXPECT_EQ(names, (std::vector<std::string>{"Hall", "Attic", "Kitchen", "Bath"}));
  EXPECT_EQ(read[0].liveLoad, 50);
  EXPECT_EQ(read[1].factor, 0.9f);
}

TEST_F(FloorFile, FloorsOfDocumentsJoinTheLibrary) {
  WFloorArray library;
  library.AddDefaultFloor();
  WFloor other;
  EXPECT_EQ(&AddFloorAssembly(library, other, true, false), &library[0]);
  other.ceiling = {12.7f};
  EXPECT_EQ(AddFloorAssembly(library, other, true, false).name, "Unnamed");
  other.ceiling = {15.9f};
  EXPECT_EQ(AddFloorAssembly(library, other, true, false).name, "Unnamed1");
  // If the document is opened again, its floor isn't added a second time.
  EXPECT_EQ(AddFloorAssembly(library, other, true, false).name, "Unnamed1");
  AddFloorAssembly(library, other, false, false);
  ASSERT_EQ(library.size(), 3u);
  EXPECT_FLOAT_EQ(library.Find("default floor")->ceiling.thickness, 15.9f);
}

}  // namespace
