#include <gtest/gtest.h>

#include "building/framing/SheathingTables.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "tests/building/House.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

class WallFormTest : public testing::TestWithParam<REGION> {
 protected:
  WallFormTest() {
    content.structure = MakeHouse();
    editor.Reset();
    editor.Select({.walls = {0, 1}});
    choices.library = &library;
  }
  FieldStates Describe() { return DescribeWalls(input, choices); }
  std::string Read(int control) { return FindField(Describe(), control)->GetText(); }
  // Chooses an entry of a list, types a text, or ticks a box.
  Refusal Enter(int control, const std::string& text) {
    return ApplyWalls(input, choices, MakeEntry(*FindField(Describe(), control), text));
  }
  const WShearWall& Wall(int wall) { return *content.structure.walls[wall]; }

  TolvaneTexts texts;
  Country country{GetParam()};
  LayoutContent content;
  LayoutEditor editor{content};
  LayoutSettings settings;
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  WallFormChoices choices;
};
INSTANTIATE_TEST_SUITE_P(Countries, WallFormTest, testing::Values(REGION::USA, REGION::Canada));

TEST_P(WallFormTest, WhatWallsShareIsShownAndSet) {
  const bool us = GetParam() == REGION::USA;
  Enter(WallForm::Type, us ? "Segmented" : "Where required only");
  EXPECT_EQ(Read(WallForm::Type), us ? "Segmented" : "Where required only");
  EXPECT_EQ(Wall(1).type, WallType::Segmented);
  Enter(WallForm::Material, us ? "Fiberboard" : "OSB");
  const SheathingSide& side = Wall(1).sides[0];
  EXPECT_EQ(side.sheathing.material, us ? SheathingMaterial::Fibreboard : SheathingMaterial::Osb);
  const auto kinds = GetFastenerKindsFor(side.sheathing, settings.design.o86Edition);
  EXPECT_TRUE(std::ranges::count(kinds, side.fastening.kind));

  editor.Select({.walls = {1}});
  Enter(WallForm::EndStuds[0], "4");
  Enter(WallForm::Holddown[1], "HD7");
  editor.Select({.walls = {0, 1}});
  EXPECT_EQ(Read(WallForm::EndStuds[0]), "");  // they differ
  Enter(WallForm::EndStuds[1], "3");
  EXPECT_EQ(Wall(1).ends[0].endStuds, 4);
  EXPECT_EQ(Wall(1).ends[1].holddown, 7);
  EXPECT_EQ(Wall(0).ends[1].endStuds, 3);
  editor.Undo();
  EXPECT_EQ(content.structure.walls[0]->ends[1].endStuds, 2);
}

TEST_P(WallFormTest, EachEntryOfEachListIsTaken) {
  for (const WallSideShown side : {WallSideShown::Exterior, WallSideShown::Interior, WallSideShown::Both}) {
    choices.side = side;
    for (const FieldState& field : Describe()) {
      if (!field.choices || !field.IsOffered() || field.control == WallForm::Side) continue;
      for (const std::string& text : field.choices->texts) {
        const FieldStates now = Describe();
        const FieldState* offered = FindField(now, field.control);
        const auto entry = std::ranges::find(offered->choices->texts, text);
        if (entry == offered->choices->texts.end() || !offered->IsOffered()) continue;
        EXPECT_FALSE(
            ApplyWalls(input, choices,
                       {.control = field.control, .index = static_cast<int>(entry - offered->choices->texts.begin())}));
        const bool hasTwins = field.control == WallForm::Type || field.control == WallForm::StandardWall;
        if (!hasTwins) EXPECT_EQ(Read(field.control), text) << field.control;
      }
    }
  }
}

TEST_P(WallFormTest, WallsThatAreNotOfWood) {
  EXPECT_FALSE(FindField(Describe(), WallForm::Capacity[0])->shown);
  Enter(WallForm::Type, "Non-wood/Proprietary");
  EXPECT_FALSE(Enter(WallForm::Capacity[1], "1200"));
  EXPECT_TRUE(Enter(WallForm::Capacity[1], "-5"));
  EXPECT_GT(Wall(1).proprietary.capacity[1], 0);
  EXPECT_EQ(Wall(1).proprietary.capacity[0], 0);
  ApplyWalls(input, choices, {.control = WallForm::NotDesigned, .checked = true});
  EXPECT_TRUE(Wall(0).proprietary.notDesigned);
  EXPECT_FALSE(FindField(Describe(), WallForm::Capacity[0])->enabled);
  EXPECT_FALSE(FindField(Describe(), WallForm::Material)->enabled);
}

TEST_P(WallFormTest, AWallIsBuiltAsAStandardWall) {
  library.walls[0]->sides[0].fastening.edgeSpacing = GetParam() == REGION::USA ? 3 : 75;
  editor.Select({.walls = {0}});
  const int line = FindLineOfWall(content.structure.lines, 0);
  const int onLine = static_cast<int>(std::ranges::count_if(content.structure.lines[line].walls, [&](int wall) {
    return Wall(wall).level == Wall(0).level && Wall(wall).IsShearWall();
  }));
  for (const bool alike : {false, true}) {
    settings.design.sameMaterials = alike;
    Enter(WallForm::StandardWall, library.walls[0]->name);
    const auto isBuiltSo = [&](const WShearWall& wall) {
      return wall.sides[0].fastening == library.walls[0]->sides[0].fastening;
    };
    EXPECT_EQ(content.structure.walls.MatchIndices(isBuiltSo).size(), static_cast<size_t>(alike ? onLine : 1));
  }
}

TEST_P(WallFormTest, OneWallIsMovedByItsPlace) {
  editor.Select({.walls = {0}});
  const float before = Wall(0).GetPlaneCoordinate();
  EXPECT_FALSE(Enter(WallForm::Place, FindField(Describe(), WallForm::Place)->GetText()));
  EXPECT_EQ(Wall(0).GetPlaneCoordinate(), before);
  const float place = before + ToInternalLength(24, Imperial, Scale::Inch);
  EXPECT_FALSE(Enter(WallForm::Place, QuantityField{.kind = Quantity::Length}.Write(place)));
  EXPECT_NEAR(Wall(0).GetPlaneCoordinate(), place, ToInternalLength(5, Metric, Scale::Millimetre));
  editor.Select({});
  EXPECT_FALSE(FindField(Describe(), WallForm::Type)->enabled);
}

}  // namespace
