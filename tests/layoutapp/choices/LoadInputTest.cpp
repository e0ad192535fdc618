// Tests how the user filters, enters and changes the loads of a building, without opening a window.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <random>
#include <set>

#include "building/generation/LoadSources.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/structure/StoreyEdits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/QuantityText.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/choices/loads/LoadPlaces.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LevelFields.h"
#include "tests/building/House.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"
#include "tests/common/text/OwnFields.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

class LoadInput : public testing::TestWithParam<REGION> {
 protected:
  LoadInput() {
    content_.structure = MakeHouse();
    content_.action = LayoutAction::Loads;
    content_.structure.loads = {};
    AddFaceLoads();
  }
  // Adds one wind load on each side of each level.
  void AddFaceLoads() {
    for (int level : {1, 2})
      for (int face = 0; face < 4; ++face) {
        WLoad& load = *content_.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated));
        const WFace& side = content_.structure.GetStorey(level).faces[face];
        load.SetLevel(level);
        load.PlaceOnLine(side, static_cast<WFaceIndex>(face), true);
        load.SetMagnitudes(1);
      }
  }
  const WLoadArray& Loads() const { return content_.structure.loads; }
  int FindWall(WFaceIndex face) const {
    for (int i = 0; i < content_.structure.walls.GetSize(); ++i)
      if (content_.structure.walls[i]->GetStoreyWallIndex() == face) return i;
    return -1;
  }

  const TolvaneTexts texts_;
  const Country country_{GetParam()};
  LayoutContent content_;
  LayoutSettings settings_;
  LayoutEditor editor_{content_};
  LayoutInput input_{editor_, settings_, GetLayoutFeatures()};
  LoadListView view_;
};
INSTANTIATE_TEST_SUITE_P(Countries, LoadInput, testing::Values(REGION::USA, REGION::Canada));

TEST_P(LoadInput, TheListFollowsLevelsKindsAndSelectedWalls) {
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 8u);
  EXPECT_EQ(DescribeShownLoads(input_, view_), "All Loads.");
  ApplyLoadList(input_, view_, {.control = LoadListForm::LastLevel, .index = 0});
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 4u);
  editor_.Select({.walls = {FindWall(WFaceIndex::East)}});
  const std::vector<int> east = GetShownLoads(input_, view_);
  ASSERT_EQ(east.size(), 1u);
  EXPECT_EQ(Loads()[east.front()]->GetFace(), WFaceIndex::East);
  EXPECT_NE(DescribeShownLoads(input_, view_).find("on East Building Face"), std::string::npos);
  ApplyLoadList(input_, view_, {.control = LoadListForm::Kinds[0].control, .checked = false});
  EXPECT_TRUE(GetShownLoads(input_, view_).empty());
  ApplyLoadList(input_, view_, {.control = LoadListForm::ShowAll});
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 1u);
}

// Programs that only generate loads also list the masses of the building. The user can hide masses by their source,
// such as roofs or walls. All other loads stay in the list.
TEST_P(LoadInput, MassesCanBeHiddenBySource) {
  input_.features.filtersLoads = false;
  input_.features.masses = true;
  // The sources of mass that the controls in LoadListForm::Masses hide, in the same order.
  constexpr WLoadSource Sources[] = {WLoadSource::None, WLoadSource::RoofDead, WLoadSource::CeilingDead,
                                     WLoadSource::WallSelfWeight};
  for (int i = 0; i < 4; ++i) {
    Loads()[i]->SetLoadType(WLoadType::BuildingMass);
    Loads()[i]->SetSourceKind(Sources[i]);
  }
  for (int i = 0; i < 4; ++i) {
    const auto& mass = LoadListForm::Masses[i];
    ApplyLoadList(input_, view_, {.control = mass.control, .checked = false});
    const std::vector<int> shown = GetShownLoads(input_, view_);
    EXPECT_EQ(shown.size(), 7u);
    EXPECT_EQ(std::ranges::count(shown, i), 0) << mass.name;
    EXPECT_EQ(DescribeShownLoads(input_, view_), std::string("All Loads but ") + mass.name + " Masses.");
    EXPECT_FALSE(FindField(DescribeLoadList(input_, view_), mass.control)->checked.value());
    ApplyLoadList(input_, view_, {.control = LoadListForm::ShowAll});
    EXPECT_EQ(GetShownLoads(input_, view_).size(), 8u);
  }
}

// If a wall outside all shear lines is selected, the list still shows all loads. An empty list
// would suggest that the building has no loads.
TEST_P(LoadInput, AWallOutsideAllShearLinesHidesNoLoad) {
  WShearWall& wall = *content_.structure.walls.AddCopy(*content_.structure.walls[0]);
  wall.faceIndex = WFaceIndex::None;
  editor_.Select({.walls = {content_.structure.walls.GetSize() - 1}});
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 8u);
  EXPECT_EQ(DescribeShownLoads(input_, view_), "All Loads.");
}

// If the user deletes all loads, the live loads that some programs add for P-delta effects go too: otherwise
// invisible loads would count in the design.
TEST_P(LoadInput, NoLoadIsLeftWhenAllAreDeleted) {
  content_.structure.loads[0]->SetLoadType(WLoadType::Live);
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 8u);
  EXPECT_NE(GetLoadRow(*Loads()[0], GetLoadListing(content_)).front(), "");
  ApplyLoadList(input_, view_, {.control = LoadListForm::DeleteAll});
  EXPECT_TRUE(Loads().IsEmpty());
}

// The load list shows the loads of a range of levels. This range changes with the number of levels in the building.
TEST_P(LoadInput, TheListFollowsTheLevelsOfTheBuilding) {
  const auto read = [&](int control) { return FindField(DescribeLoadList(input_, view_), control)->GetText(); };
  ApplyLoadList(input_, view_, {.control = LoadListForm::FirstLevel, .index = 1});
  ApplyLoadList(input_, view_, {.control = LoadListForm::LastLevel, .index = 0});
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 4u);
  SetLevelCount(content_.structure, 0, 3, {});
  EXPECT_EQ(read(LoadListForm::LastLevel), "3");
  SetLevelCount(content_.structure, 0, 1, {});
  EXPECT_EQ(read(LoadListForm::FirstLevel), "1");
  EXPECT_EQ(GetShownLoads(input_, view_).size(), 4u);
}

// The buttons of the load list don't affect selected loads that the list hides.
TEST_P(LoadInput, HiddenLoadsAreNotDeleted) {
  editor_.Select({.loads = {2, 3}});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Kinds[0].control, .checked = false});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Delete});
  ApplyLoadList(input_, view_, {.control = LoadListForm::DeleteAll});
  EXPECT_FALSE(FindField(DescribeLoadList(input_, view_), LoadListForm::DeleteAll)->enabled);
  EXPECT_EQ(Loads().GetSize(), 8);
  ASSERT_NE(FindField(DescribeLoadList(input_, view_), LoadListForm::ShowAll), nullptr);
  ApplyLoadList(input_, view_, {.control = LoadListForm::ShowAll});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Delete});
  EXPECT_EQ(Loads().GetSize(), 6);
}

TEST_P(LoadInput, AnEntryChangesTheSelectedLoadAndCanBeUndone) {
  editor_.Select({.loads = {2}});
  const float end = Loads()[2]->GetEnd();
  const Refusal refusal = ApplyLoadList(input_, view_, {.control = LoadForm::End, .text = "-100000"});
  ASSERT_TRUE(refusal);
  EXPECT_NE(refusal->find(GetParam() == REGION::USA ? "0'" : "0 m"), std::string::npos) << *refusal;
  EXPECT_EQ(Loads()[2]->GetEnd(), end);
  EXPECT_FALSE(editor_.CanUndo());

  EXPECT_FALSE(ApplyLoadList(input_, view_, {.control = LoadForm::StartMagnitude, .text = "25"}));
  EXPECT_EQ(Loads()[2]->GetMagnitude(WLoadEnd::Start), Loads()[2]->GetMagnitude(WLoadEnd::End));
  EXPECT_EQ(Loads()[2]->GetOrigin(), WLoadOrigin::Generated);
  ApplyLoadList(input_, view_, {.control = LoadListForm::Copy});
  // A load that the user copies counts as entered by him: if loads are generated again, this copy stays.
  EXPECT_EQ(Loads()[8]->GetOrigin(), WLoadOrigin::Entered);
  editor_.Undo();
  editor_.Undo();
  EXPECT_EQ(Loads().GetSize(), 8);
  EXPECT_EQ(Loads()[2]->GetMagnitude(WLoadEnd::Start), 1);
}

// An entered start value of a uniform load also applies to its end. A triangular load keeps its end value,
// however often its start value is corrected.
TEST_P(LoadInput, OnlyUniformLoadsHaveTheSameValueAtBothEnds) {
  editor_.Select({.loads = {2}});
  const auto enter = [&](int control, const char* text) {
    EXPECT_FALSE(ApplyLoadList(input_, view_, {.control = control, .text = text}));
    return Loads()[2]->GetMagnitude(WLoadEnd::End) / Loads()[2]->GetMagnitude(WLoadEnd::Start);
  };
  EXPECT_FLOAT_EQ(enter(LoadForm::StartMagnitude, "10"), 1);
  EXPECT_FLOAT_EQ(enter(LoadForm::EndMagnitude, "99"), 9.9f);
  EXPECT_FLOAT_EQ(enter(LoadForm::StartMagnitude, "5"), 99.0f / 5);
  EXPECT_FLOAT_EQ(enter(LoadForm::StartMagnitude, "99"), 1);
  EXPECT_FLOAT_EQ(enter(LoadForm::StartMagnitude, "20"), 1);
}

// The same value typed in another way is no change: otherwise results would become outdated,
// and the next undo would seem to do nothing.
TEST_P(LoadInput, TheSameValueInAnotherFormatIsNoChange) {
  editor_.SetRoofChoices({.matchOverhangs = false, .sameSlopes = false, .sameOppositeSlopes = false});
  editor_.Select({.loads = {2}});
  const auto repeat = [&](const FieldStates& fields, const std::function<Refusal(const FieldEntry&)>& apply) {
    int tried = 0;
    for (const FieldState& field : fields) {
      const bool isNumber = field.IsOffered() && field.text && !field.choices && !field.text->empty() &&
                            field.text->find_first_not_of("0123456789.-'\" /") == std::string::npos;
      if (!isNumber || !IsInput({"tolvane/forms/loads", "tolvane/forms/structure"}, field)) continue;
      const int state = editor_.GetDrawingState();
      EXPECT_FALSE(apply(MakeEntry(field, " " + *field.text + " "))) << field.control << *field.text;
      EXPECT_EQ(editor_.GetDrawingState(), state) << field.control << " " << *field.text;
      ++tried;
    }
    EXPECT_GT(tried, 2);
  };
  repeat(DescribeLoadList(input_, view_), [&](const FieldEntry& entry) { return ApplyLoadList(input_, view_, entry); });
  editor_.Select({.block = 0});
  for (const LayoutSubject* subject : {&BlockInput, &LevelInput, &RoofInput})
    repeat(subject->describe(input_), [&](const FieldEntry& entry) { return subject->apply(input_, entry); });

  // A name with a capital letter instead of a small one is a new name, and the form accepts it.
  const std::string name = content_.structure.blocks[0]->name;
  EXPECT_FALSE(
      BlockInput.apply(input_, MakeEntry(*FindField(BlockInput.describe(input_), BlockForm::Name), "b" + name)));
  EXPECT_FALSE(
      BlockInput.apply(input_, MakeEntry(*FindField(BlockInput.describe(input_), BlockForm::Name), "B" + name)));
  EXPECT_EQ(content_.structure.blocks[0]->name, "B" + name);
  EXPECT_FALSE(RoofInput.apply(input_, {.control = RoofForm::Overhang[0], .text = "-2"}));
  EXPECT_GT(content_.structure.blocks[0]->panels[0].overhang, 0);
}

// Enters random values in random controls for random loads: undo has to take back each of these changes. The
// environment variable SUITE_SEED=2 makes the test try other values.
TEST_P(LoadInput, EveryChangeOfLoadsCanBeUndone) {
  std::mt19937 random(getenv("SUITE_SEED") ? static_cast<unsigned>(atoi(getenv("SUITE_SEED"))) : 29);
  const auto pick = [&](size_t count) { return static_cast<int>(random() % std::max(count, size_t{1})); };
  int changes = 0;
  for (int i = 0; i < 1000; ++i) {
    if (Loads().GetSize() < 4) AddFaceLoads();
    LayoutSelection chosen;
    for (int count = pick(4); count >= 0; --count) chosen.loads.push_back(pick(static_cast<size_t>(Loads().GetSize())));
    std::ranges::sort(chosen.loads);
    chosen.loads.erase(std::ranges::unique(chosen.loads).begin(), chosen.loads.end());
    editor_.Select(chosen);
    const FieldStates fields = DescribeLoadList(input_, view_);
    const FieldState& field = fields[static_cast<size_t>(pick(fields.size()))];
    // The window of the form handles "Rename" itself, since it asks for the name.
    if (!field.IsOffered() || !IsInput({"tolvane/forms/loads"}, field) || field.control == LoadListForm::Rename)
      continue;
    const FieldEntry entry{.control = field.control,
                           .text = std::to_string(pick(60) - 5),
                           .index = field.choices ? pick(field.choices->texts.size()) : 0,
                           .checked = pick(4) != 0};
    const WLoadArray before = Loads();
    const int state = editor_.GetDrawingState();
    const Refusal refusal = ApplyLoadList(input_, view_, entry);
    SCOPED_TRACE(testing::Message() << i << " control " << entry.control << " text " << entry.text);
    if (refusal || editor_.GetDrawingState() == state) {
      ASSERT_TRUE(Loads() == before);
      continue;
    }
    const WLoadArray after = Loads();
    ASSERT_TRUE(editor_.CanUndo());
    editor_.Undo();
    ASSERT_TRUE(Loads() == before);
    editor_.Redo();
    ASSERT_TRUE(Loads() == after);
    ++changes;
  }
  EXPECT_GT(changes, 50);
}

TEST_P(LoadInput, ANewLoadIsAddedToEachLevelOrEachSelectedWall) {
  NewLoad load(input_, nullptr);
  EXPECT_TRUE(load.Add(input_)) << "a load of nothing";
  load.Apply(input_, {.control = NewLoadForm::Type[4]});  // a dead load
  load.Apply(input_, {.control = NewLoadForm::FirstLevel, .index = 1});
  load.Apply(input_, {.control = NewLoadForm::LastLevel, .index = 0});
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  ASSERT_EQ(Loads().GetSize(), 10);
  EXPECT_EQ(Loads()[8]->GetLevel(), 1);
  EXPECT_EQ(Loads()[9]->GetLevel(), 2);

  editor_.Select({.walls = {FindWall(WFaceIndex::South), FindWall(WFaceIndex::North)}});
  NewLoad onWalls(input_, Loads()[8]);
  onWalls.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(onWalls.Add(input_));
  ASSERT_EQ(Loads().GetSize(), 12);
  EXPECT_NE(Loads()[10]->GetConstant(), Loads()[11]->GetConstant());
}

// With selected walls, the list only has the loads on their sides and shear lines. A load that is added elsewhere has
// to be in the list too, so its walls become selected.
TEST_P(LoadInput, ANewLoadOnAnotherSideSelectsItsWalls) {
  const int east = FindWall(WFaceIndex::East), north = FindWall(WFaceIndex::North);
  const auto add = [&](std::initializer_list<FieldEntry> entries) {
    const std::vector<int>& selected = editor_.GetSelection().loads;
    NewLoad load(input_, selected.empty() ? nullptr : Loads()[selected.front()]);
    for (const FieldEntry& entry : entries) load.Apply(input_, entry);
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
    EXPECT_FALSE(load.Add(input_));
    const int added = Loads().GetSize() - 1;
    EXPECT_EQ(editor_.GetSelection().loads, std::vector{added});
    EXPECT_EQ(std::ranges::count(GetShownLoads(input_, view_), added), 1);
    return Loads()[added];
  };
  const FieldEntry onFace{.control = NewLoadForm::Source, .index = 2};
  const auto side = [](WFaceIndex face) {
    return FieldEntry{.control = NewLoadForm::SourceItem, .index = static_cast<int>(face)};
  };
  const auto getSides = [&] {
    std::set<WFaceIndex> sides;
    for (const int wall : editor_.GetSelection().walls) {
      EXPECT_EQ(content_.structure.walls[wall]->level, content_.level);
      sides.insert(content_.structure.walls[wall]->GetStoreyWallIndex());
    }
    return sides;
  };
  using Sides = std::set<WFaceIndex>;

  editor_.Select({.walls = {east}});
  add({onFace, side(WFaceIndex::East)});
  EXPECT_EQ(editor_.GetSelection().walls, std::vector{east});
  add({onFace, side(WFaceIndex::South)});
  EXPECT_EQ(getSides(), Sides{WFaceIndex::South});
  EXPECT_GT(editor_.GetSelection().walls.size(), 1u);  // the wing has a south wall of its own
  // The program has selected these walls, not the user. So the next load can act on another side.
  EXPECT_EQ(add({side(WFaceIndex::North)})->GetFace(), WFaceIndex::North);
  EXPECT_EQ(getSides(), Sides{WFaceIndex::North});
  editor_.Undo();
  EXPECT_EQ(getSides(), Sides{WFaceIndex::South});

  // A dead load acts on a shear line.
  const int line = FindLineOfWall(content_.structure.lines, north);
  add({{.control = NewLoadForm::Type[4]},
       {.control = NewLoadForm::Source, .index = 0},
       {.control = NewLoadForm::SourceItem, .index = line}});
  for (const int wall : editor_.GetSelection().walls) EXPECT_EQ(FindLineOfWall(content_.structure.lines, wall), line);
  EXPECT_FALSE(editor_.GetSelection().walls.empty());
}

// If the list shows other levels than those of the new load, it also shows the levels of the new load.
TEST_P(LoadInput, TheListShowsTheLevelsOfANewLoad) {
  view_.firstLevel = view_.lastLevel = 1;
  const auto show = [&](std::vector<int> loads) {
    ShowLevelsOfSelected(content_.structure, {.loads = std::move(loads)}, view_);
    const ShownLevels shown = GetShownLevels(content_.structure, view_);
    return std::pair(shown.first, shown.last);
  };
  EXPECT_EQ(show({}), std::pair(1, 1));
  EXPECT_EQ(show({0, 4}), std::pair(1, 1));  // the first of these loads is on level 1, the other one on level 2
  EXPECT_EQ(show({4}), std::pair(1, 2));
  view_.firstLevel = 2;
  EXPECT_EQ(show({0}), std::pair(1, 2));
}

TEST_P(LoadInput, ANewLoadBeginsWithTheLevelsOfTheList) {
  const auto getLevels = [&](const NewLoad& load) {
    const FieldStates fields = load.Describe(input_);
    return std::pair(FindField(fields, NewLoadForm::FirstLevel)->choices->selected + 1,
                     FindField(fields, NewLoadForm::LastLevel)->choices->selected + 1);
  };
  EXPECT_EQ(getLevels(NewLoad(input_, nullptr, GetShownLevels(content_.structure, view_))), std::pair(1, 2));
  view_.firstLevel = view_.lastLevel = 2;
  NewLoad load(input_, nullptr, GetShownLevels(content_.structure, view_));
  EXPECT_EQ(getLevels(load), std::pair(2, 2));
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  EXPECT_EQ(Loads()[8]->GetLevel(), 2);
}

// The design takes uplift and dead loads down to the walls below. A second load there would count twice, so these loads
// begin with one level. Levels that the user has chosen stay.
TEST_P(LoadInput, UpliftAndDeadLoadsBeginWithOneLevel) {
  const auto getLevels = [&](const NewLoad& load) {
    const FieldStates fields = load.Describe(input_);
    return std::pair(FindField(fields, NewLoadForm::FirstLevel)->choices->selected + 1,
                     FindField(fields, NewLoadForm::LastLevel)->choices->selected + 1);
  };
  constexpr int Wind = NewLoadForm::Type[1], Uplift = NewLoadForm::Type[3], Dead = NewLoadForm::Type[4];
  const std::vector<WShearLine>& lines = content_.structure.lines;
  std::array<int, 2> chosen{-1, -1};  // a line with walls on level 1 only, and a line with walls on both levels
  for (int line = 0; line < std::ssize(lines); ++line) {
    const bool isHigh =
        std::ranges::any_of(lines[line].walls, [&](int wall) { return content_.structure.walls[wall]->level == 2; });
    chosen.at(isHigh ? 1 : 0) = line;
  }
  const auto [ofWing, ofHouse] = chosen;
  ASSERT_TRUE(ofWing >= 0 && ofHouse >= 0);
  const auto findWall = [&](int line, int level) {
    const std::vector<int>& walls = lines[line].walls;
    return *std::ranges::find(walls, level, [&](int wall) { return content_.structure.walls[wall]->level; });
  };
  struct Case {
    int plan;      // level of the plan
    int selected;  // level of the selected wall on the line of the house; 0: no wall is selected
    int type, line, expected;
  };
  for (const Case& each : {Case{1, 0, Uplift, ofWing, 1}, Case{1, 0, Uplift, ofHouse, 2}, Case{2, 0, Uplift, ofWing, 1},
                           Case{1, 0, Dead, ofHouse, 1}, Case{2, 0, Dead, ofHouse, 2}, Case{2, 0, Dead, ofWing, 1},
                           Case{1, 1, Uplift, ofHouse, 1}, Case{1, 1, Dead, ofHouse, 1}, Case{2, 2, Uplift, ofHouse, 2},
                           Case{2, 2, Dead, ofHouse, 2}, Case{2, 2, Dead, ofWing, 1}}) {
    SCOPED_TRACE(testing::Message() << "plan " << each.plan << ", selected " << each.selected << ", type " << each.type
                                    << ", line " << each.line);
    content_.level = each.plan;
    editor_.Select(each.selected ? LayoutSelection{.walls = {findWall(ofHouse, each.selected)}} : LayoutSelection());
    NewLoad load(input_, nullptr, ShownLevels{1, 2});
    load.Apply(input_, {.control = each.type});
    load.Apply(input_, {.control = NewLoadForm::Source, .index = 0});
    load.Apply(input_, {.control = NewLoadForm::SourceItem, .index = each.line});
    EXPECT_EQ(getLevels(load), std::pair(each.expected, each.expected));
    load.Apply(input_, {.control = Wind});
    EXPECT_EQ(getLevels(load), std::pair(1, 2));
    load.Apply(input_, {.control = NewLoadForm::FirstLevel, .index = 1});
    load.Apply(input_, {.control = each.type});
    EXPECT_EQ(getLevels(load), std::pair(2, 2));
  }
}

// Files can't store loads along a skew line. So a load on a skew wall is placed along x, halfway between the ends of
// the wall, and doesn't move when the file is saved. The weight of the wall is placed in the same way.
TEST_P(LoadInput, ALoadOnASkewWallStaysWhereItIs) {
  const int wall = AddWall(content_.structure, {24, 60}, {240, 84});
  WLoad load(WLoadOrigin::Entered);
  PlaceOnWall(content_.structure, load, wall);
  EXPECT_EQ(load.GetLineOrientation(), WLineOrientation::ConstantY);
  EXPECT_FLOAT_EQ(load.GetConstant(), 72);
  EXPECT_FLOAT_EQ(load.GetStart(), 24);
  EXPECT_FLOAT_EQ(load.GetEnd(), 240);
}

// The wall of each storey gets the wind over its own length, unless the user enters where the wind acts.
TEST_P(LoadInput, ANewLoadIsAsLongAsTheFaceOfItsLevel) {
  const auto getEnd = [&](int level) {
    return content_.structure.GetStorey(level).faces[static_cast<size_t>(WFaceIndex::South)].GetEnd();
  };
  ASSERT_NE(getEnd(1), getEnd(2));  // the wing has one storey, so the south face ends elsewhere on level 2
  for (const bool typed : {false, true}) {
    NewLoad load(input_, nullptr);
    load.Apply(input_, {.control = NewLoadForm::Source, .index = 2});
    load.Apply(input_, {.control = NewLoadForm::SourceItem, .index = static_cast<int>(WFaceIndex::South)});
    load.Apply(input_, {.control = NewLoadForm::Distribution[1]});
    load.Apply(input_, {.control = NewLoadForm::LastLevel, .index = 1});
    if (typed) load.Apply(input_, {.control = LoadForm::End, .text = "4"});
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
    const int before = Loads().GetSize();
    ASSERT_FALSE(load.Add(input_));
    const WLoad &first = *Loads()[before], &last = *Loads()[Loads().GetSize() - 1];
    EXPECT_EQ(last.GetLevel(), 2);
    EXPECT_FLOAT_EQ(last.GetEnd(), typed ? first.GetEnd() : getEnd(2));
    if (!typed) EXPECT_FLOAT_EQ(first.GetEnd(), getEnd(1));
  }
}

// The south wall of a house continues along its garage, so it is longer on level 1 than on level 2. If
// the user enters a weight at the garage for both levels, it acts on level 1 only: a load on level 2
// would hold down the garage a second time.
TEST_P(LoadInput, AWeightOnSeveralLevelsActsOnTheWallsOfEach) {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  WStructure& house = content_.structure = WStructure();
  const StoreyDefaults storey{inches(96), inches(10), inches(13.75f)};
  ResetStoreys(house, storey);
  house.blocks.AddNewBlock({0, 0}, {inches(480), inches(360)}, house.storeys, 1, {});
  house.blocks.AddNewBlock({inches(480), 0}, {inches(720), inches(360)}, house.storeys, 1, {});
  SetLevelCount(house, 0, 2, storey);
  SetUpLevel(house, 1, {});
  CopyLevelUp(house, 1, 2, {});
  UpdateShearLines(house, {});
  editor_.Select({.walls = {FindWall(WFaceIndex::South)}});
  struct Case {
    int distribution;
    float start, end;
    float length;  // length of the load on level 2; negative: no load there
  };
  constexpr int Point = 0, Line = 1;
  for (const Case& each : {Case{Line, 120, 720, 360}, {Line, 600, 720, -1}, {Point, 600, 0, -1}, {Point, 120, 0, 0}}) {
    SCOPED_TRACE(each.start);
    NewLoad load(input_, nullptr);
    const auto enter = [&](int control, float length) {
      load.Apply(input_, {.control = control, .text = FormatLength(inches(length), {})});
    };
    load.Apply(input_, {.control = NewLoadForm::Type[4]});  // a dead load
    load.Apply(input_, {.control = NewLoadForm::Distribution[each.distribution]});
    enter(LoadForm::Start, each.start);
    if (each.distribution == Line) enter(LoadForm::End, each.end);
    load.Apply(input_, {.control = NewLoadForm::LastLevel, .index = 1});
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
    const int before = Loads().GetSize();
    ASSERT_FALSE(load.Add(input_));
    ASSERT_EQ(Loads().GetSize() - before, each.length < 0 ? 1 : 2);
    if (each.length < 0) continue;
    EXPECT_NEAR(Loads()[before + 1]->GetStart(), inches(each.start), inches(0.1f));
    if (each.distribution == Line) EXPECT_NEAR(Loads()[before + 1]->GetLength(), inches(each.length), inches(0.1f));
  }
}

// If the user changes a wind load, its load for partial wind changes in proportion, unless that was entered separately.
TEST_P(LoadInput, ThePartialWindLoadFollowsTheFullWindLoad) {
  if (IsUSA()) return;  // in the US, buildings of two levels have no partial wind loads
  content_.settings.design.nbcEdition = 2020;
  content_.settings.design.windMethod = WWindMethod::General;
  NewLoad load(input_, nullptr);
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  ASSERT_EQ(Loads().GetSize(), 10);
  const float share = content_.structure.site.wind.case2Share;
  const auto read = [&](int index) { return Loads()[index]->GetMagnitude(WLoadEnd::End); };
  editor_.Select({.loads = {8}});
  ApplyLoadList(input_, view_, {.control = LoadForm::StartMagnitude, .text = "20"});
  EXPECT_FLOAT_EQ(read(9), share * read(8));
  EXPECT_EQ(Loads()[9]->GetCaseSlot(), WLateralCase::Partial);
  ChangePartialShare(content_, 0.5f);
  EXPECT_FLOAT_EQ(read(9), read(8) / 2);
  editor_.Select({.loads = {9}});
  ApplyLoadList(input_, view_, {.control = LoadForm::StartMagnitude, .text = "11"});
  const float own = read(9);
  editor_.Select({.loads = {8}});
  ApplyLoadList(input_, view_, {.control = LoadForm::StartMagnitude, .text = "30"});
  EXPECT_EQ(read(9), own);
}

TEST_P(LoadInput, WindIsCopiedAndDeletedWithItsPartialLoad) {
  if (IsUSA()) return;
  content_.settings.design.nbcEdition = 2020;
  content_.settings.design.windMethod = WWindMethod::General;
  NewLoad load(input_, nullptr);
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  const auto count = [&] {
    const auto isPartial = [](const WLoad* each) { return each->GetCaseSlot() == WLateralCase::Partial; };
    return std::pair(Loads().GetSize() - 8, std::ranges::count_if(Loads(), isPartial));
  };
  editor_.Select({.loads = {8}});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Copy});
  EXPECT_EQ(count(), std::pair(4, 2L));
  // Selects a wind load and its load for partial wind.
  editor_.Select({.loads = {8, 9}});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Delete});
  EXPECT_EQ(count(), std::pair(2, 1L));
  editor_.Select({.loads = {8}});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Delete});
  EXPECT_EQ(count(), std::pair(0, 0L));
}

// An entered wind load acts on the height of its storey, unless the user enters another height. The load for partial
// wind is added in the US when the building gets a third storey, and in Canada under NBC 2020.
TEST_P(LoadInput, EnteredWindFollowsTheHeightOfItsStorey) {
  LayoutDesignSettings& design = content_.settings.design;
  design.nbcEdition = 2015;
  design.windMethod = IsUSA() ? WWindMethod::AsceGeneral : WWindMethod::General;
  for (const char* height : {"", "5"}) {
    NewLoad load(input_, nullptr);
    load.Apply(input_, {.control = NewLoadForm::Distribution[2]});
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
    load.Apply(input_, {.control = NewLoadForm::LastLevel, .index = 1});
    if (*height) load.Apply(input_, {.control = LoadForm::TributaryWidth, .text = height});
    ASSERT_FALSE(load.Add(input_));
  }
  ASSERT_EQ(Loads().GetSize(), 12);
  const auto getHeights = [&] {
    std::array<float, 4> heights{};
    for (int i = 0; i < 4; ++i) heights[static_cast<size_t>(i)] = Loads()[8 + i]->GetTributaryWidth();
    return heights;
  };
  const auto before = getHeights();
  const float added = IsMetric() ? 600 : 24, height = content_.structure.GetStorey(1).height + added;
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SetWallHeight(content.structure, 1, height);
    return {};
  }));
  const auto now = getHeights();
  EXPECT_NEAR(now[0], before[0] + added / 2, 0.01f);
  EXPECT_EQ(now[1], before[1]);
  EXPECT_EQ(now[2], before[2]);

  ASSERT_EQ(Loads().GetSize(), 12);
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    content.settings.design.nbcEdition = 2020;
    SetLevelCount(content.structure, 0, 3,
                  GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    return {};
  }));
  ASSERT_EQ(Loads().GetSize(), 16);
  EXPECT_GT(getHeights()[1], before[1]);  // the tributary height of this load includes half of the new storey
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(Loads()[12 + i]->GetCaseSlot(), WLateralCase::Partial);
    EXPECT_FLOAT_EQ(Loads()[12 + i]->GetTotal(), content_.structure.site.wind.case2Share * Loads()[8 + i]->GetTotal());
  }
  ASSERT_FALSE(editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SetLevelCount(content.structure, 0, 1, StoreyDefaults());
    return {};
  }));
  EXPECT_NEAR(Loads()[4]->GetTributaryWidth(), height / 2, 0.01f);  // the first load that this test has added
}

// An area load on a shear line needs a tributary width. The program knows it for wind,
// but for a weight the user has to enter it.
TEST_P(LoadInput, AWeightOnAnAreaNeedsItsWidth) {
  for (const bool wind : {true, false}) {
    NewLoad load(input_, nullptr);
    load.Apply(input_, {.control = NewLoadForm::Type[wind ? 1 : 4]});
    load.Apply(input_, {.control = NewLoadForm::Distribution[2]});
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
    EXPECT_EQ(!load.Check(input_), wind);
    load.Apply(input_, {.control = LoadForm::TributaryWidth, .text = "5"});
    load.Apply(input_, {.control = NewLoadForm::LastLevel, .index = 1});
    EXPECT_FALSE(load.Check(input_));
  }
}

// Wind on both sides pushes the building in the same direction: suction entered as a negative value would relieve it.
TEST_P(LoadInput, LeewardWindIsNotNegative) {
  enum : int { Leeward, Windward };
  NewLoad load(input_, nullptr);
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "-10"});
  load.Apply(input_, {.control = LoadForm::Side, .index = Leeward});
  EXPECT_TRUE(load.Add(input_));
  load.Apply(input_, {.control = LoadForm::Side, .index = Windward});  // on the windward side, low roofs have suction
  ASSERT_FALSE(load.Add(input_));
  const float entered = Loads()[8]->GetMagnitude(WLoadEnd::Start);
  EXPECT_LT(entered, 0);
  EXPECT_TRUE(ApplyLoadList(input_, view_, {.control = LoadForm::Side, .index = Leeward}));
  EXPECT_EQ(Loads()[8]->GetWindSide(), WWindSide::Side1);
}

// Uplift and seismic forces are refused if they are entered with a minus sign, as lists of trusses write uplift.
TEST_P(LoadInput, UpliftAndEarthquakesAreNotNegative) {
  enum : int { Seismic = 0, Uplift = 3 };
  for (const int type : {Uplift, Seismic}) {
    NewLoad load(input_, nullptr);
    load.Apply(input_, {.control = NewLoadForm::Type[type]});
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "-10"});
    EXPECT_TRUE(load.Check(input_)) << type;
    load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
    EXPECT_FALSE(load.Check(input_)) << type << load.Check(input_).value_or("");
  }
}

// Typed values are not replaced by those that the program would suggest.
TEST_P(LoadInput, ANewLoadKeepsWhatWasTyped) {
  NewLoad load(input_, nullptr);
  const auto read = [&](int control) { return FindField(load.Describe(input_), control)->GetText(); };
  load.Apply(input_, {.control = NewLoadForm::Distribution[2]});
  const std::string suggested = read(LoadForm::TributaryWidth);
  load.Apply(input_, {.control = LoadForm::TributaryWidth, .text = "5"});
  const std::string typed = read(LoadForm::TributaryWidth);
  EXPECT_NE(typed, suggested);
  load.Apply(input_, {.control = NewLoadForm::SourceItem, .index = 1});
  EXPECT_EQ(read(LoadForm::TributaryWidth), typed);
  load.Apply(input_, {.control = LoadForm::End, .text = "4"});
  const std::string end = read(LoadForm::End);
  load.Apply(input_, {.control = NewLoadForm::FirstLevel, .index = 1});
  load.Apply(input_, {.control = NewLoadForm::LastLevel, .index = 1});
  EXPECT_EQ(read(LoadForm::End), end);
  EXPECT_EQ(read(LoadForm::TributaryWidth), typed);
  load.Apply(input_, {.control = NewLoadForm::Source, .index = 0});
  EXPECT_EQ(read(LoadForm::End), end);
  load.Apply(input_, {.control = NewLoadForm::Source, .index = 2});
  load.Apply(input_, {.control = NewLoadForm::SourceItem, .index = 1});
  const auto onFace = [&] { return FindField(load.Describe(input_), NewLoadForm::SourceItem)->choices; };
  const auto east = onFace();
  for (const int type : {4, 2, 1}) load.Apply(input_, {.control = NewLoadForm::Type[type]});
  EXPECT_EQ(read(LoadForm::End), end);
  EXPECT_EQ(onFace()->texts, east->texts);
  EXPECT_EQ(onFace()->selected, 1);
  load.Apply(input_, {.control = NewLoadForm::Distribution[1]});
  EXPECT_EQ(read(LoadForm::End), end);
  load.Apply(input_, {.control = NewLoadForm::Distribution[2]});
  EXPECT_NE(read(LoadForm::TributaryWidth), typed);  // the program suggests a width again, instead of the typed one

  // A new wind load is on the same side as the last one, even if the user has chosen another type of load in between.
  load.Apply(input_, {.control = LoadForm::Side, .index = 0});
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  NewLoad next(input_, nullptr);
  next.Apply(input_, {.control = NewLoadForm::Type[4]});
  next.Apply(input_, {.control = NewLoadForm::Type[1]});
  EXPECT_EQ(FindField(next.Describe(input_), LoadForm::Side)->choices->selected, 0);
}

// In programs that only generate loads, an entered uplift acts on the roof of a block. The user also enters where the
// value comes from, such as a wind tunnel.
TEST_P(LoadInput, UpliftActsOnTheRoofOfABlock) {
  input_.features.upliftByBlock = input_.features.masses = true;
  NewLoad load(input_, nullptr);
  load.Apply(input_, {.control = NewLoadForm::Type[3]});
  load.Apply(input_, {.control = NewLoadForm::SourceItem, .index = 1});
  load.Apply(input_, {.control = NewLoadForm::SourceText, .text = "Wind tunnel"});
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  const WLoad& made = *Loads()[8];
  const WBlock& block = *content_.structure.blocks[0];
  EXPECT_EQ(made.GetExtentKind(), WExtentKind::RoofPanel);
  EXPECT_EQ(made.GetBlockIndex(), 0);
  EXPECT_EQ(made.GetFace(), WFaceIndex::East);
  EXPECT_EQ(made.GetConstant(), block.GetSideCoordinate(Side::East));
  EXPECT_EQ(made.GetLength(), block.GetSideLength(Side::East));
  EXPECT_EQ(made.GetSourceText(), "Wind tunnel");
  load.Apply(input_, {.control = NewLoadForm::Type[1]});
  load.Apply(input_, {.control = LoadForm::StartMagnitude, .text = "10"});
  ASSERT_FALSE(load.Add(input_));
  EXPECT_EQ(Loads()[9]->GetBlockIndex(), -1);
  EXPECT_NE(Loads()[9]->GetExtentKind(), WExtentKind::RoofPanel);
}

// In programs that only generate loads, the user can enter several equal levels in one row of the form, as a group.
TEST_P(LoadInput, EqualLevelsCanBeEnteredInOneRow) {
  content_.structure = Build({.levels = 2});
  const auto show = [&](int control) { return *FindField(LevelInput.describe(input_), control); };
  const auto enter = [&](int control, const std::string& text) {
    return LevelInput.apply(input_, MakeEntry(show(control), text));
  };
  EXPECT_FALSE(show(BlockForm::LastOfGroup[0]).shown);
  input_.features.levelsPerBlock = true;
  const WStoreyArray& storeys = content_.structure.storeys;
  EXPECT_TRUE(show(BlockForm::WallHeight[1]).shown);
  EXPECT_FALSE(enter(BlockForm::WallHeight[0], "7.5"));
  EXPECT_NE(storeys[0].height, storeys[1].height);
  EXPECT_FALSE(enter(BlockForm::LastOfGroup[0], "2"));
  EXPECT_FALSE(show(BlockForm::WallHeight[1]).shown);
  EXPECT_FLOAT_EQ(storeys[0].height, storeys[1].height);
  EXPECT_FALSE(enter(BlockForm::WallHeight[0], "7"));
  EXPECT_FLOAT_EQ(storeys[0].height, storeys[1].height);
  EXPECT_FALSE(enter(BlockForm::LastOfGroup[0], "1"));
  EXPECT_FALSE(enter(BlockForm::WallHeight[1], "6.5"));
  EXPECT_GT(storeys[0].height, storeys[1].height);

  // In Pavrel, the program for loads, each block can have groups of equal levels. The list of levels above the plan
  // shows a group of the selected block as one entry. If the user selects a block without groups, the list shows each
  // level, but a wall height that is typed for one level still applies to the whole group in the first block.
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  const auto offered = [&] { return DescribeLevels(editor_, LayoutView())[0].choices->texts; };
  EXPECT_EQ(offered(), (std::vector<std::string>{"1", "2"}));
  EXPECT_FALSE(enter(BlockForm::LastOfGroup[0], "2"));
  EXPECT_EQ(offered(), std::vector<std::string>{"1 to 2"});
  editor_.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    const WBlock& first = *structure.blocks[0];
    const float west = first.GetSideCoordinate(Side::West), east = first.GetSideCoordinate(Side::East),
                south = first.GetSideCoordinate(Side::South);
    EXPECT_TRUE(structure.blocks.AddNewBlock({west, south - (east - west)}, {east, south}, structure.storeys, 2, {}));
    return {};
  });
  editor_.Select({.block = 1});
  EXPECT_EQ(offered().size(), 2u);
  EXPECT_FALSE(enter(BlockForm::WallHeight[1], "7"));
  EXPECT_FLOAT_EQ(storeys[0].height, storeys[1].height);
}

TEST_P(LoadInput, LoadsAreGeneratedUpToTheRoofOfANewStorey) {
  const auto setLevels = [&](int count) {
    editor_.Select({.block = 0});
    EXPECT_FALSE(LevelInput.apply(input_, {.control = BlockForm::Levels, .index = count - 1}));
    const WLoadGenerationPreferences& chosen = content_.generationPreferences;
    return std::pair(chosen.GetFirstLevel(), chosen.GetLastLevel());
  };
  content_.generationPreferences.levels = {2, 2};
  EXPECT_EQ(setLevels(3), std::pair(2, 3));
  content_.generationPreferences.levels = {1, 1};
  // The building now has 4 levels, but the user has chosen to generate loads for level 1 only.
  EXPECT_EQ(setLevels(4), std::pair(1, 1));
}

// The form offers separate wind zones for hips only if the wind method has them: in the US, with the
// envelope procedure, on a roof with hips.
TEST_P(LoadInput, HipsMayHaveZonesOfTheirOwn) {
  GenerationChoices choices;
  const auto isOffered = [&] {
    const FieldStates fields = DescribeGeneration(input_);
    const FieldState* field = FindField(fields, GenerationForm::HipsWithZones);
    return field->shown && field->enabled;
  };
  settings_.design.windMethod = IsUSA() ? WWindMethod::AsceLowRise : WWindMethod::LowRise;
  for (WRoofPanel& panel : content_.structure.blocks[0]->panels) panel.type = WRoofPanelType::Gable;
  EXPECT_FALSE(isOffered());
  content_.structure.blocks[0]->panels[0].type = WRoofPanelType::Hip;
  EXPECT_EQ(isOffered(), IsUSA());
  ApplyGeneration(input_, choices, {.control = GenerationForm::HipsWithZones, .checked = true});
  EXPECT_TRUE(content_.generationPreferences.hipEndsModelled);
  ApplyGeneration(input_, choices, {.control = GenerationForm::HipsAsSides, .checked = true});
  EXPECT_FALSE(content_.generationPreferences.hipEndsModelled);
}

// If the user leaves out the weight of walls from the generated loads, the check boxes for dead loads on walls are
// cleared. They are checked again when he includes the weight again: without dead loads, walls fail in uplift, or pass
// although their ends are too weak in compression.
TEST_P(LoadInput, WallsRegainTheirDeadLoadsWithTheirWeight) {
  GenerationChoices choices;
  const auto isOn = [&] {
    const FieldStates fields = DescribeGeneration(input_);
    return FindField(fields, GenerationForm::OnWalls)->checked == true &&
           FindField(fields, GenerationForm::EnteredOnWalls)->checked == true;
  };
  EXPECT_TRUE(isOn());
  for (const bool weighed : {false, true}) {
    for (const GravityKind kind : {GravityKind::ExteriorWall, GravityKind::InteriorWall})
      ApplyGeneration(input_, choices,
                      {.control = GenerationForm::Weight[static_cast<size_t>(kind)], .checked = weighed});
    EXPECT_EQ(isOn(), weighed);
  }
}

// If the user enters another weight of floors or walls, the loads that were generated with the former weight are
// outdated. Too small a weight gives too small earthquake loads, and too large a weight holds the walls down too much.
TEST_P(LoadInput, LoadsGeneratedWithOtherWeightsAreOutdated) {
  content_.generationPreferences = WLoadGenerationPreferences(settings_.buildingDefaults.gravity);
  content_.progress.loadsGenerated = true;
  for (const WLoadType kind : {WLoadType::Seismic, WLoadType::Dead})
    content_.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(kind);
  ApplyLoadList(input_, view_, {.control = LoadListForm::DeleteAll});
  editor_.Undo();
  GenerationChoices choices;
  const auto enter = [&](GravityKind kind, const char* weight) {
    const int control = GenerationForm::WeightLoad[static_cast<size_t>(kind)];
    EXPECT_FALSE(ApplyGeneration(input_, choices, {.control = control, .text = weight}));
    return NameLoadsOfOlderRules(content_.structure);
  };
  EXPECT_EQ(enter(GravityKind::Floor, IsUSA() ? "10" : "0.5"), "");  // unchanged, so no loads are outdated
  EXPECT_EQ(enter(GravityKind::Ceiling, "9"), "");  // no loads are generated for ceilings, so this changes nothing
  EXPECT_EQ(enter(GravityKind::Floor, "12"), "seismic loads");
  editor_.Redo();
  editor_.Undo();
  EXPECT_EQ(NameLoadsOfOlderRules(content_.structure), "seismic loads");
  EXPECT_EQ(enter(GravityKind::ExteriorWall, "8"), "seismic loads, dead loads of walls");
}

// Loads are outdated if the user changes an option with which they were generated, such as whether wind acts on covered
// roofs, or whether walls carry their own weight.
TEST_P(LoadInput, LoadsGeneratedWithOtherOptionsAreOutdated) {
  content_.generationPreferences = WLoadGenerationPreferences(settings_.buildingDefaults.gravity);
  content_.progress.loadsGenerated = true;
  WStructure& structure = content_.structure;
  structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Generated))->SetLoadType(WLoadType::WindShear);
  structure.blocks.AddCopy(*structure.blocks[0]);  // a second block, which may cover the roof of the first
  structure.blocks[0]->panels[1].type = WRoofPanelType::Hip;
  content_.settings.design.windMethod = IsUSA() ? WWindMethod::AsceLowRise : WWindMethod::LowRise;
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::Dead})
    RecordLoadSources(structure, kind, content_.settings, content_.generationPreferences);
  GenerationChoices choices;
  for (const auto& [control, doubted] :
       {std::pair(GenerationForm::UncoveredRoofs, "wind loads"),
        std::pair(GenerationForm::HipsWithZones, IsUSA() ? "wind loads" : ""),
        std::pair(GenerationForm::OnWalls, "dead loads of walls"), std::pair(GenerationForm::AreaLoads, "")}) {
    const bool before = FindField(DescribeGeneration(input_), control)->checked.value();
    ApplyGeneration(input_, choices, {.control = control, .checked = !before});
    EXPECT_EQ(NameLoadsOfOlderRules(content_.structure), doubted);
    const bool isRadio = control == GenerationForm::HipsWithZones;
    ApplyGeneration(input_, choices, {.control = isRadio ? +GenerationForm::HipsAsSides : control, .checked = before});
    EXPECT_EQ(NameLoadsOfOlderRules(content_.structure), "");
  }
}

// The form rounds the ridge height, so typing the former height again changes the roof
// slightly. The loads still count as up to date.
TEST_P(LoadInput, ARestoredRidgeHeightKeepsTheLoadsUpToDate) {
  WStructure& structure = content_.structure;
  structure.blocks[0]->panels[0].slope = structure.blocks[0]->panels[2].slope = 18.43f;
  structure.blocks[0]->PlaceRidgeBySlopes(Side::North);
  structure.generation.shape = GetLoadShape(structure);
  structure.generation.roofs = GetRoofMeasures(structure);
  editor_.Select({.block = 0});
  const std::string shown = FindField(RoofInput.describe(input_), RoofForm::RidgeElevation)->GetText();
  for (const std::string& typed : {std::string("30"), shown}) {
    EXPECT_FALSE(RoofInput.apply(input_, {.control = RoofForm::RidgeElevation, .text = typed}));
    EXPECT_EQ(HasShapeChanged(structure), typed != shown) << typed;
  }
}

// A roof that is made flat and then sloped again, or the reverse, keeps its overhang. Flat roofs may
// have eaves too, whose weight and snow count.
TEST_P(LoadInput, ARoofMadeFlatAndSlopedAgainKeepsItsOverhang) {
  constexpr float overhang = 12;
  const WStructure& structure = content_.structure;
  for (const WRoofStyle style : {WRoofStyle::Gable, WRoofStyle::Flat}) {
    WBlock& block = *content_.structure.blocks[0];
    block.SetUp(block.GetVertex(3), block.GetVertex(1), WStoreyArray(block.storeys), block.GetTopStoreyIndex(),
                {.style = style, .overhang = overhang});
    editor_.Select({.block = 0});
    const bool isFlat = block.IsFlatRoof();
    for (const bool flat : {!isFlat, isFlat, isFlat})
      EXPECT_FALSE(RoofInput.apply(input_, {.control = RoofForm::Flat, .checked = flat}));
    for (const WRoofPanel& panel : structure.blocks[0]->panels) EXPECT_EQ(panel.overhang, overhang);
  }
}

// If the user deletes or reduces one of the generated loads, the program reports this, since nobody would notice it
// among the remaining loads. If all loads of a kind are deleted, another message says so.
TEST_P(LoadInput, ADeletedGeneratedLoadIsReported) {
  for (WLoad* load : content_.structure.loads) load->SetLoadType(WLoadType::WindShear);
  const auto find = [&] {
    for (const RunFinding& each : CheckGeneratedLoads(content_.structure, content_.settings.design))
      if (each.code == FindingCode::LoadsDeleted) return each.subject;
    return std::string();
  };
  EXPECT_EQ(find(), "");
  editor_.Select({.loads = {3}});
  ApplyLoadList(input_, view_, {.control = LoadListForm::Delete});
  EXPECT_EQ(find(), "wind loads");
  editor_.Undo();
  EXPECT_EQ(find(), "");
  editor_.Select({.loads = {3}});
  ApplyLoadList(input_, view_, {.control = LoadForm::StartMagnitude, .text = "0.5"});
  EXPECT_EQ(find(), "wind loads");
  editor_.Undo();
  ApplyLoadList(input_, view_, {.control = LoadListForm::DeleteAll});
  EXPECT_EQ(find(), "");
}

// Pavrel shows one of the two cases of ASCE 7 27.3.5, chosen by the user.
TEST_P(LoadInput, PavrelListsTheChosenWindCase) {
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::Pavrel);
  content_.settings.design.windMethod = WWindMethod::AsceGeneral;
  const WLoad load(WLoadOrigin::Entered);
  const auto getCase = [&](int windCase) {
    content_.settings.design.windCase = windCase;
    return load.GetColumnText(WLoadColumn::Pattern, GetLoadListing(content_));
  };
  EXPECT_EQ(getCase(0), IsUSA() ? "1" : "Full");
  EXPECT_EQ(getCase(1), IsUSA() ? "2" : "Part");
}

// If one side is chosen, only the loads of that side are replaced, and generating twice has the same result as once.
TEST_P(LoadInput, GenerationForSelectedSidesReplacesOnlyTheirLoads) {
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::WindCladding})
    for (int direction = 0; direction <= 4; ++direction)
      for (int faces = 0; faces <= 2; ++faces) {
        WLoadGenerationPreferences chosen;
        chosen.directionSelector = direction;
        chosen.axisSelector = faces;
        const WLoadGenerationHistory made(chosen);
        for (int face = 0; face < 4; ++face)
          for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1})
            EXPECT_EQ(chosen.IsSelected(kind, 1, face, side), made.IsSelected(kind, 1, face, side))
                << static_cast<int>(kind) << direction << faces << face << static_cast<int>(side);
      }
}

}  // namespace
