// Tests that walls that belong together keep the same construction, whatever the user does in the wall form: those of a
// design group, and, if a setting asks for it, those of a shear line.
#include <gtest/gtest.h>

#include <random>

#include "building/structure/LineMaterials.h"
#include "building/walls/WallConstruction.h"
#include "building/walls/WallQueries.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/walls/WallChanges.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/document/ApplySettings.h"
#include "platform/core/AskUser.h"
#include "tests/building/House.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

class AgreeingUser : public UserPort {
 public:
  Answer Ask(const UserQuestion&) override { return Answer::Yes; }

 private:
  UserPortScope scope_{*this};
};

class WallGroupsTest : public testing::TestWithParam<REGION> {
 protected:
  WallGroupsTest() { start.structure = MakeHouseOfPlainWalls(); }

  struct Drawing {
    explicit Drawing(const LayoutContent& start) : content(start) { choices.library = &library; }

    void SetSameMaterials(bool same) {
      LayoutSavedSettings saved = content.settings;
      saved.design.sameMaterials = settings.design.sameMaterials = same;
      editor.Change(LayoutHint::SettingsChanged, [&](LayoutContent& changed) -> Refusal {
        ApplySettings(changed, saved, [](const std::string&) {});
        return {};
      });
    }
    std::string FindFault() const {
      if (settings.design.sameMaterials && HasMixedLines(content.structure)) return "the walls of a line differ";
      for (const WShearWall* wall : content.structure.walls) {
        if (wall->standardWall == -1) continue;
        const int standard = library.Find(wall->standardWallName);
        if (standard != wall->standardWall) return "a design group has two numbers";
        if (!IsSameDesign(GetConstruction(*wall), GetConstruction(*library.walls[standard]), IgnoreInDesign::EndStuds))
          return wall->name + " differs from its design group";
      }
      return "";
    }

    LayoutContent content;
    LayoutEditor editor{content};
    LayoutSettings settings;
    LayoutInput input{editor, settings, GetLayoutFeatures()};
    StandardWalls library = StandardWalls::MakeBuiltIn(2019);
    WallFormChoices choices;
  };

  TolvaneTexts texts;
  AgreeingUser user;
  Country country{GetParam()};
  LayoutContent start;
};
INSTANTIATE_TEST_SUITE_P(Countries, WallGroupsTest, testing::Values(REGION::USA, REGION::Canada));

TEST_P(WallGroupsTest, KeepTheSameConstructionAfterAnyEntry) {
  constexpr int controls[] = {WallForm::StandardWall, WallForm::InGroup,     WallForm::Type,     WallForm::Material,
                              WallForm::EdgeSpacing,  WallForm::StudSpacing, WallForm::Blocked,  WallForm::Side,
                              WallForm::Fastener,     WallForm::Place,       WallForm::StudDepth};
  for (unsigned seed = 0; seed < 40; ++seed) {
    std::mt19937 random(seed);
    const auto draw = [&](size_t count) { return static_cast<int>(random() % count); };
    Drawing drawing(start);
    std::string history;
    for (int step = 0; step < 25; ++step) {
      const WWallArray& walls = drawing.content.structure.walls;
      drawing.editor.Select({.walls = {draw(walls.GetSize())}});
      if (draw(10) == 0) {
        drawing.SetSameMaterials(!drawing.settings.design.sameMaterials);
        history += " same materials;";
      } else {
        const FieldState field =
            *FindField(DescribeWalls(drawing.input, drawing.choices), controls[draw(std::size(controls))]);
        if (!field.enabled) continue;
        FieldEntry entry{.control = field.control, .checked = draw(2) == 1};
        if (field.choices && !field.choices->texts.empty()) {
          entry.index = draw(field.choices->texts.size());
          entry.text = field.choices->texts[entry.index];
        } else if (field.control == WallForm::Place) {  // moves the wall to the line of another one
          const float place = walls[draw(walls.GetSize())]->GetPlaneCoordinate();
          entry.text =
              Format("%g", FromInternalLength(place, DisplayUnitSystem, IsMetric() ? Scale::Metre : Scale::Foot));
        }
        ApplyWalls(drawing.input, drawing.choices, entry);
        history += Format(" %d %s;", entry.control, entry.text);
      }
      ASSERT_EQ(drawing.FindFault(), "") << seed << history;
    }
  }
}

// US: all walls of a shear line have the same kind of material. If one of them gets another, the others get it too, and
// so do the other walls of their design groups.
TEST_P(WallGroupsTest, HaveTheMaterialOfTheirShearLine) {
  if (GetParam() == REGION::Canada) return;
  Drawing drawing(start);
  const auto build = [&](int wall, const std::string& standard) {
    drawing.editor.Select({.walls = {wall}});
    return ApplyWalls(drawing.input, drawing.choices,
                      {.control = WallForm::StandardWall, .index = drawing.library.Find(standard)});
  };
  const std::vector<WShearLine>& lines = drawing.content.structure.lines;
  const auto line = std::ranges::find_if(lines, [&](const WShearLine& each) {
    const auto& walls = drawing.content.structure.walls;
    return each.walls.size() > 1 && walls[each.walls[0]]->level == walls[each.walls[1]]->level;
  });
  ASSERT_NE(line, lines.end());
  const int first = line->walls[0], second = line->walls[1];
  EXPECT_EQ(build(first, "Exterior segmented, design group"), std::nullopt);
  EXPECT_EQ(build(second, "Interior perforated"), std::nullopt);
  const WShearWall& wall = *drawing.content.structure.walls[first];
  EXPECT_EQ(wall.sides[1].sheathing.GetDesignClass(), SheathingClass::WoodPanel);
  EXPECT_EQ(drawing.FindFault(), "");
}

// A wall may differ from the standard wall of its group, for example after an accepted design. Saving the library keeps
// this difference unless the construction of the standard wall was changed.
TEST_P(WallGroupsTest, ChangeOnlyWithTheirStandardWall) {
  Drawing drawing(start);
  const auto enter = [&](int control, int index, const std::string& text) {
    return ApplyWalls(drawing.input, drawing.choices, {.control = control, .text = text, .index = index});
  };
  const auto group =
      drawing.library.walls.MatchIndices([](const WShearWall& standard) { return standard.standardWall != -1; });
  drawing.editor.Select({.walls = {0}});
  enter(WallForm::StandardWall, group[0], "");
  WShearWall& wall = *drawing.content.structure.walls.GetAt(0);
  wall.sides[0].sheathing.thickness = ToInternalLength(0.5f, Imperial, Scale::Inch);
  enter(WallForm::EditLibrary, -1, "");
  enter(WallForm::Name, -1, "Another name");
  enter(WallForm::Save, -1, "");
  EXPECT_EQ(wall.standardWallName, "Another name");
  EXPECT_GT(wall.sides[0].sheathing.thickness, 0);
}

// After undo, the standard walls in the library follow their groups. Saving the copy of the library that is being
// edited must not bring back what was undone.
TEST_P(WallGroupsTest, KeepTheSameConstructionAfterUndoWhileTheLibraryIsEdited) {
  Drawing drawing(start);
  const auto enter = [&](int control, int index) {
    return ApplyWalls(drawing.input, drawing.choices, {.control = control, .index = index});
  };
  const auto group =
      drawing.library.walls.MatchIndices([](const WShearWall& standard) { return standard.standardWall != -1; });
  drawing.editor.Select({.walls = {0}});
  enter(WallForm::StandardWall, group[0]);
  enter(WallForm::StudSpacing, 1);
  enter(WallForm::EditLibrary, -1);
  const auto alike = FindGroupsInUse(drawing.library, drawing.content.structure.walls);
  drawing.editor.Undo();
  ASSERT_TRUE(FollowDesignGroups(drawing.library, drawing.content.structure.walls, alike));
  enter(WallForm::Copy, -1);
  enter(WallForm::Save, -1);
  EXPECT_EQ(drawing.FindFault(), "");
}

// Upper walls can be anchored through the floor, and lower walls in the foundation. An entry for one level doesn't
// change the walls of the same group on the other level.
TEST_P(WallGroupsTest, HaveSeparateTiesThroughTheFloorOnEachLevel) {
  Drawing drawing(start);
  const WWallArray& walls = drawing.content.structure.walls;
  const int group =
      drawing.library.walls.MatchIndices([](const WShearWall& standard) { return standard.standardWall != -1; })[0];
  const int lower = walls.MatchIndices(WallWhere::OnLevel(1))[0], upper = walls.MatchIndices(WallWhere::OnLevel(2))[0];
  const auto enter = [&](std::vector<int> selected, const FieldEntry& entry) {
    drawing.editor.Select({.walls = std::move(selected)});
    ApplyWalls(drawing.input, drawing.choices, entry);
  };
  enter({lower, upper}, {.control = WallForm::StandardWall, .index = group});
  for (const bool through : {true, false}) {
    enter({upper}, {.control = WallForm::ThroughFloor[0], .checked = true});
    enter({lower}, {.control = WallForm::ThroughFloor[0], .checked = through});
    EXPECT_EQ(walls[lower]->ends[0].attachmentCode, through ? 2 : 1);
    EXPECT_EQ(walls[upper]->ends[0].attachmentCode, 2);
  }
}

// Undo may return a wall to a group whose standard wall has another
// construction by now. The wall then leaves the group.
TEST_P(WallGroupsTest, LoseWallsWhenUndoFindsAnotherStandardWallOfTheSameName) {
  Drawing drawing(start);
  const auto group =
      drawing.library.walls.MatchIndices([](const WShearWall& standard) { return standard.standardWall != -1; });
  const auto choose = [&](int standard) {
    ApplyWalls(drawing.input, drawing.choices, {.control = WallForm::StandardWall, .index = standard});
  };
  drawing.editor.Select({.walls = {0}});
  choose(group[0]);
  choose(0);
  drawing.library.walls[group[0]]->spacing *= 2;
  const auto before = FindGroupsInUse(drawing.library, drawing.content.structure.walls);
  drawing.editor.Undo();
  EXPECT_EQ(drawing.content.structure.walls[0]->standardWall, group[0]);
  EXPECT_FALSE(FollowDesignGroups(drawing.library, drawing.content.structure.walls, before));
  EXPECT_EQ(drawing.content.structure.walls[0]->standardWall, -1);
  EXPECT_EQ(drawing.FindFault(), "");
}

}  // namespace
