// Checks that rafters, ridge beams and purlins follow their roof.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/StoreyEdits.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/WallTool.h"
#include "layoutapp/run/FramingDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"
#include "tests/building/House.h"
#include "tests/layoutapp/run/FramedHouse.h"

// A gable roof over 40 x 24 ft. Its rafters go from the eaves, 1 ft beyond the
// walls, to a ridge beam that the user draws.
TEST_P(FramedHouse, RaftersComeFromTheRoofAndStandOnWallsAndRidge) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WBlock& block = *content.structure.blocks[0];
    for (WRoofPanel& panel : block.panels) panel.overhang = Foot();
    block.BuildRoofPanels();
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  const WStructure& structure = editor_.GetStructure();
  const WBlock& block = *structure.blocks[0];
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  EXPECT_FALSE(HasRoofToFrame(structure));
  EXPECT_EQ(FindUnsupportedParts(structure).size(), 2u) << "nothing is below the ridge";

  const bool alongX = block.ridge == WRidge::AlongX;
  const WPoint from = alongX ? At(0, 12) : At(20, 0), to = alongX ? At(40, 12) : At(20, 24);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    AddBeam(content.structure, 1, from, to, FramingModels().beam, 0);
    WMember& ridge = *content.structure.beams[0];
    const float elevation = GetCeilingElevation(content.structure, 1) + block.rise;
    ridge.SetPoint1({from.x, from.y, elevation});
    ridge.SetPoint2({to.x, to.y, elevation});
    return {};
  });
  for (const UnsupportedPart& part : FindUnsupportedParts(structure))
    EXPECT_EQ(part.part.kind, FramingKind::Beam) << DescribePart(structure, part.part);
  const float run = (alongX ? 12 : 20) * Foot(), slope = std::hypot(run, block.rise) / run;
  const WMember& rafter = *structure.joistAreas[0]->members[3];
  EXPECT_NEAR(rafter.GetLength(), (run + Foot()) * slope, 0.01f * run);

  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    for (const WPoint& end : {from, to}) {
      WMember& post = *content.structure.columns[AddColumn(content.structure, 1, end, FramingModels().column)];
      post.SetPoint2({end.x, end.y, GetCeilingElevation(content.structure, 1) + block.rise});
    }
    AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Snow);
    return {};
  });
  const float inch = ToInternalLength(1, Imperial, Scale::Inch);
  const FramingDesign design = DesignNotchedJoists(inch / 4, 6 * inch);
  ASSERT_TRUE(!design.members.empty() && design.members.front().results.member) << design.Describe();
  const std::vector<WNotch>& notches = design.members.front().results.member->beam->notches;
  ASSERT_FALSE(notches.empty());
  for (const WNotch& notch : notches)
    EXPECT_GE(notch.depth, 0.99f * notch.length * block.rise / run) << "the seat of a rafter is level";
  EXPECT_EQ(design.members.front().results.member->data.usage, Usage::RoofJoist) << "it has no subfloor";
}

// Rafters rise with their roof: otherwise they would stay on the walls of the lower storey, and the
// walls of a new storey would carry no roof.
TEST_P(FramedHouse, RaftersRiseWithTheirRoof) {
  const auto setLevels = [&](int count) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      SetLevelCount(content.structure, 0, count,
                    GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
      return {};
    });
  };
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  const WStructure& structure = editor_.GetStructure();
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  const auto getRidge = [&](int area) {
    const WPointArray corners = structure.joistAreas[area]->GetCorners();
    return std::ranges::max(corners, {}, &WPoint::z).z;
  };
  for (const int levels : {1, 2, 3, 1}) {
    setLevels(levels);
    ASSERT_EQ(structure.joistAreas.GetSize(), 2) << levels;
    for (const int area : {0, 1}) {
      EXPECT_EQ(structure.joistAreas[area]->level, levels + 1);
      EXPECT_NEAR(getRidge(area), GetCeilingElevation(structure, levels) + structure.blocks[0]->rise, 0.001f * Foot());
    }
  }
  // If the walls become higher, the whole roof rises and keeps its slope, though
  // its eaves hang below the top of the walls.
  const WPoint slope = structure.joistAreas[0]->GetNormal(true);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SetWallHeight(content.structure, 1, 9.5f * Foot());
    SetFloorDepth(content.structure, 2, Foot());
    return {};
  });
  EXPECT_NEAR(getRidge(0), GetCeilingElevation(structure, 1) + structure.blocks[0]->rise, 0.001f * Foot());
  EXPECT_NEAR(structure.joistAreas[0]->GetNormal(true).z, slope.z, 1e-4f);
}

// Ridge beams and their posts follow their roof, as rafters do. After each edit,
// everything lies as if it were drawn anew.
TEST_P(FramedHouse, RoofFramingFollowsItsRoof) {
  const WStructure& structure = editor_.GetStructure();
  const auto change = [&](const LayoutEditor::Edit& edit) { return editor_.Change(LayoutHint::ModelChanged, edit); };
  const auto getRidge = [&] {
    const WBlock& block = *structure.blocks[0];
    const float elevation = GetCeilingElevation(structure, block.GetTopStoreyIndex()) + block.rise,
                place = block.GetRidgeCoordinate();
    const WPoint low = block.GetVertex(3), high = block.GetVertex(1);
    return block.ridge == WRidge::AlongX ? std::pair(WPoint(low.x, place, elevation), WPoint(high.x, place, elevation))
                                         : std::pair(WPoint(place, low.y, elevation), WPoint(place, high.y, elevation));
  };
  change([&](LayoutContent& content) -> Refusal {
    const auto [from, to] = getRidge();
    WMember& ridge = *content.structure.beams[AddBeam(content.structure, 1, from, to, FramingModels().beam, 0)];
    ridge.SetPoint1(from), ridge.SetPoint2(to);
    for (const WPoint& end : {from, to})
      content.structure.columns[AddColumn(content.structure, 1, end, FramingModels().column)]->SetPoint2(end);
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const auto setRoof = [&](const FieldEntry& entry) {
    editor_.Select({.block = 0});
    return RoofInput.apply(input, entry);
  };
  const std::pair<const char*, std::function<Refusal()>> edits[] = {
      {"two storeys more",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           SetLevelCount(content.structure, 0, 3, GetStoreyDefaults(content.settings.buildingDefaults, {}));
           CopyLevelUp(content.structure, 1, 3, WallModels());
           return {};
         });
       }},
      {"higher walls",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           SetWallHeight(content.structure, 3, 11 * Foot());
           return {};
         });
       }},
      {"the north walls move out",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           for (const int wall : structure.walls.MatchIndices(
                    [](const WShearWall& each) { return each.GetStoreyWallIndex() == WFaceIndex::North; }))
             if (Refusal refusal = MoveWallAcross(editor_, content, wall, 30 * Foot())) return refusal;
           return {};
         });
       }},
      {"steeper", [&] { return setRoof({.control = RoofForm::Slope[0], .text = "40"}); }},
      {"a hip", [&] { return setRoof({.control = RoofForm::FirstEndType[1], .checked = true}); }},
      {"a gable again", [&] { return setRoof({.control = RoofForm::FirstEndType[0], .checked = true}); }},
      {"turned", [&] { return setRoof({.control = RoofForm::AlongY, .checked = true}); }},
      {"one storey",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           SetLevelCount(content.structure, 0, 1, {});
           return {};
         });
       }},
  };
  const auto listCorners = [](const WStructure& of) {
    std::vector<std::array<long, 3>> corners;
    for (const WDiaphragm* area : of.joistAreas)
      for (const WPoint& at : area->GetCorners())
        corners.push_back({std::lround(at.x), std::lround(at.y), std::lround(at.z)});
    std::ranges::sort(corners);
    return corners;
  };
  for (const auto& [name, edit] : edits) {
    ASSERT_FALSE(edit()) << name;
    WStructure fresh = structure;
    fresh.joistAreas.RemoveAll();
    ASSERT_FALSE(AddJoistAreasFromRoofs(fresh, WDiaphragm(RoofArea)));
    EXPECT_EQ(listCorners(structure), listCorners(fresh)) << name;
    if (structure.blocks[0]->HasHip()) continue;  // nothing supports the hips
    const auto [from, to] = getRidge();
    const WMember& ridge = *structure.beams[structure.beams.GetSize() - 1];
    EXPECT_LT(Distance(ridge.GetPoint1(), from) + Distance(ridge.GetPoint2(), to), 0.01f * Foot()) << name;
    EXPECT_EQ(ridge.data.level, structure.GetLevelCount()) << name;
    const auto lost = FindUnsupportedParts(structure);
    EXPECT_TRUE(lost.empty()) << name << ": " << DescribePart(structure, lost.front().part);
  }
}

// Two gable roofs cover 20 x 24 ft each. Their ridges meet above the wall between them, on one post.
TEST_P(FramedHouse, RidgeBeamsAndPostsFollowTwoRoofsThatMeet) {
  const WStructure& structure = editor_.GetStructure();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    const WRoofDefaults gable{.style = WRoofStyle::Gable, .slope = 30, .overhang = 0};
    house.blocks.RemoveAll();
    for (const float x : {0.0f, 20.0f}) {
      WBlock* block = house.blocks.AddNewBlock(At(x, 0), At(x + 20, 24), house.storeys, 1, gable);
      block->SetRidge(WRidge::AlongX);
      block->PlaceRidgeBySlopes(Side::North);
      block->BuildRoofPanels();
    }
    const WPoint up(0, 0, GetCeilingElevation(house, 1) + house.blocks[0]->rise);
    for (const float x : {0.0f, 20.0f}) {
      AddBeam(house, 1, At(x, 12), At(x + 20, 12), FramingModels().beam, 0);
      WMember& ridge = *house.beams[house.beams.GetSize() - 1];
      ridge.SetPoint1(At(x, 12) + up), ridge.SetPoint2(At(x + 20, 12) + up);
    }
    for (const float x : {0.0f, 20.0f, 40.0f})
      house.columns[AddColumn(house, 1, At(x, 12), FramingModels().column)]->SetPoint2(At(x, 12) + up);
    return AddJoistAreasFromRoofs(house, WDiaphragm(RoofArea));
  });
  ASSERT_EQ(structure.joistAreas.GetSize(), 4);
  const auto listLost = [&] {
    std::string lost;
    for (const UnsupportedPart& part : FindUnsupportedParts(structure))
      lost += DescribePart(structure, part.part) + " ";
    return lost;
  };
  ASSERT_EQ(listLost(), "");
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  for (const bool flat : {true, false}) {
    for (const int block : {0, 1}) {
      SCOPED_TRACE(Format("%s %d", flat ? "flat" : "deleted", block));
      notices_.clear();
      editor_.Select({.block = block});
      if (flat)
        ASSERT_FALSE(RoofInput.apply(input, {.control = RoofForm::Flat, .checked = true}));
      else
        tools_.Delete();
      EXPECT_EQ(structure.joistAreas.GetSize(), 2);
      ASSERT_EQ(structure.beams.GetSize(), 1);
      EXPECT_FLOAT_EQ(structure.beams[0]->GetMidPoint().x, (block == 0 ? 30 : 10) * Foot());
      EXPECT_EQ(structure.columns.GetSize(), 2);
      EXPECT_EQ(listLost(), "");
      ASSERT_EQ(notices_.size(), 1u);
      EXPECT_TRUE(notices_[0].ends_with(block == 0 ? "beam b1, column c1." : "beam b2, column c3.")) << notices_[0];
      editor_.Undo();
      EXPECT_EQ(structure.beams.GetSize(), 2);
    }
  }
  // Where the ridges meet, each now has its own post. If one roof becomes steeper, only its post becomes longer.
  for (const int block : {0, 1}) {
    SCOPED_TRACE(block);
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      const WMember post = *content.structure.columns[1];
      content.structure.columns.AddCopy(post);
      return {};
    });
    editor_.Select({.block = block});
    ASSERT_FALSE(RoofInput.apply(input, {.control = RoofForm::Slope[0], .text = "40"}));
    EXPECT_EQ(listLost(), "");
    editor_.Undo();
    editor_.Undo();
  }
}

// Members that an edit adds without support are named, like those that lose it. While
// the user is still drawing, they are not.
TEST_P(FramedHouse, NamesNewMembersWithoutSupport) {
  const WStructure& structure = editor_.GetStructure();
  const auto change = [&](const LayoutEditor::Edit& edit) { editor_.Change(LayoutHint::ModelChanged, edit); };
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  change([&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    house.optionA = 0;
    SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, {}));
    WBlock& block = *house.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30, .overhang = 0});
    block.SetRidge(WRidge::AlongX);
    block.PlaceRidgeBySlopes(Side::North);
    block.BuildRoofPanels();
    return {};
  });
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(4, 8), At(36, 8));  // the columns below this beam are drawn next
  EXPECT_TRUE(notices_.empty());
  editor_.SetAction(LayoutAction::Columns);
  for (const float x : {4.0f, 36.0f}) {
    Click(At(x, 8));
    editor_.Select({});
  }
  ASSERT_TRUE(FindUnsupportedParts(structure).empty());
  EXPECT_TRUE(notices_.empty());

  editor_.SetAction(LayoutAction::Walls);
  editor_.CopyLevelUp();  // copies the beam, but not its columns
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_EQ(notices_[0], "This change leaves without sufficient support: beam b2.");
  change([&](LayoutContent& content) -> Refusal {
    RemoveParts(content.structure, {{FramingKind::Beam, 1}});
    const WPoint top(0, 0, GetCeilingElevation(content.structure, 2) + structure.blocks[0]->rise);
    AddBeam(content.structure, 2, At(0, 12), At(40, 12), FramingModels().beam, 0);
    WMember& ridge = *content.structure.beams[1];
    ridge.SetPoint1(At(0, 12) + top), ridge.SetPoint2(At(40, 12) + top);
    for (const float x : {0.0f, 40.0f})
      content.structure.columns[AddColumn(content.structure, 2, At(x, 12), FramingModels().column)]->SetPoint2(
          At(x, 12) + top);
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  ASSERT_TRUE(FindUnsupportedParts(structure).empty());

  editor_.SetAction(LayoutAction::Roofs);
  const auto setRoof = [&](const FieldEntry& entry) {
    notices_.clear();
    editor_.Select({.block = 0});
    EXPECT_FALSE(RoofInput.apply(input, entry));
  };
  setRoof({.control = RoofForm::FirstEndType[1], .checked = true});  // rafters of a hip need beams below its edges
  ASSERT_EQ(notices_.size(), 2u);
  EXPECT_TRUE(notices_[0].ends_with("joist area UD1, joist area UD2 and joist area UD3.")) << notices_[0];
  EXPECT_TRUE(notices_[1].starts_with("These columns no longer have a support"))
      << notices_[1];  // a post of the ridge beam no longer stands on a wall
  editor_.Undo();

  // A roof that was flat for a while gets the same framing as before, if the user asks for it.
  const auto isOffered = [&] { return FindField(RoofInput.describe(input), RoofForm::ToJoistAreas)->IsOffered(); };
  EXPECT_FALSE(isOffered());
  setRoof({.control = RoofForm::Flat, .checked = true});
  EXPECT_EQ(structure.joistAreas.GetSize(), 0);
  change([&](LayoutContent& content) { return AddJoistAreasFromWalls(content.structure, 1, WDiaphragm(FloorArea)); });
  setRoof({.control = RoofForm::Flat, .checked = false});
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("has no rafters yet"), std::string::npos) << notices_[0];
  EXPECT_TRUE(isOffered());
  ScriptedUser user{Answer::Yes};
  setRoof({.control = RoofForm::ToJoistAreas});
  EXPECT_EQ(structure.joistAreas.GetSize(), 3);
  EXPECT_FALSE(isOffered());
}

// A low block stands next to a block of two storeys. Its rafters end at the higher block: there is no room for eaves,
// since the floor of the second storey lies there.
TEST_P(FramedHouse, RaftersEndAtAHigherBlock) {
  const WStructure& structure = editor_.GetStructure();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    const WRoofDefaults gable{.style = WRoofStyle::Gable, .slope = 30, .overhang = Foot()};
    WBlock* low = house.blocks.AddNewBlock(At(40, 0), At(60, 24), house.storeys, 1, gable);
    low->SetRidge(WRidge::AlongY);
    low->PlaceRidgeBySlopes(Side::East);
    low->BuildRoofPanels();
    house.walls.RemoveAll();
    SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, {}));
    SetUpLevel(house, 1, WallModels());
    CopyLevelUp(house, 1, 2, WallModels());
    return {};
  });
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    AddJoistArea(content.structure, 2, {At(0, 0), At(40, 0), At(40, 24), At(0, 24)}, WDiaphragm(FloorArea));
    const Refusal refusal = AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
    EXPECT_FALSE(refusal) << *refusal;
    return refusal;
  });
  const auto listCorners = [&] {
    std::multiset<long> places;
    for (const WDiaphragm* area : structure.joistAreas)
      if (area->IsSloped() && area->level == 2)
        for (const WPoint& corner : area->GetCorners()) places.insert(std::lround(corner.x / Foot()));
    return places;
  };
  const std::multiset<long> expected{40, 40, 50, 50, 50, 50, 61, 61};
  EXPECT_EQ(listCorners(), expected);

  // The wall above the lower roof moves, but the rafters below it don't.
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    const std::vector<int> walls = structure.walls.MatchIndices([&](const WShearWall& wall) {
      return wall.level == 2 && wall.GetOrientation() == WLineOrientation::ConstantX &&
             AreEqual(wall.GetPlaneCoordinate(), 40 * Foot());
    });
    EXPECT_EQ(walls.size(), 1u);
    return MoveWallAcross(editor_, content, walls.at(0), 38 * Foot());
  });
  EXPECT_EQ(listCorners(), expected);
}

// Over a square, all hips meet at one point: one post is left, and the ridge beam is removed. If the
// ridge is turned, each end keeps its post.
TEST_P(FramedHouse, RidgeBeamsFollowTheRidgeOfAHipRoof) {
  const WStructure& structure = editor_.GetStructure();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    WBlock& block = *house.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Hip, .slope = 30, .overhang = 0});
    block.SetRidge(WRidge::AlongX);
    block.PlaceRidgeBySlopes(Side::North);
    block.BuildRoofPanels();
    for (const RafterField& field : FindRafterFields(house)) {
      if (field.corners.size() != 4 || house.columns.GetSize() == 2) continue;
      const WPoint from = field.corners[1] - WPoint(0, 0, field.depth),
                   to = field.corners[2] - WPoint(0, 0, field.depth);
      WMember& ridge = *house.beams[AddBeam(house, 1, from, to, FramingModels().beam, 0)];
      ridge.SetPoint1(from), ridge.SetPoint2(to);
      for (const WPoint& end : {from, to})
        house.columns[AddColumn(house, 1, end, FramingModels().column)]->SetPoint2(end);
    }
    return AddJoistAreasFromRoofs(house, WDiaphragm(RoofArea));
  });
  ASSERT_EQ(structure.columns.GetSize(), 2);
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  editor_.SetAction(LayoutAction::Roofs);
  editor_.Select({.block = 0});
  notices_.clear();
  const QuantityField length{.kind = Quantity::Length};
  ASSERT_FALSE(RoofInput.apply(input, {.control = BlockForm::WidthX, .text = length.Write(24 * Foot())}));
  EXPECT_EQ(structure.beams.GetSize(), 0);
  ASSERT_EQ(structure.columns.GetSize(), 1);
  EXPECT_LT(PlanDistance(structure.columns[0]->GetPoint2(), At(12, 12)), 0.01f * Foot());
  ASSERT_FALSE(notices_.empty());
  EXPECT_TRUE(notices_[0].ends_with("beam b1, column c2.")) << notices_[0];
  editor_.Undo();
  for (const int control : {RoofForm::AlongY, RoofForm::AlongX}) {
    editor_.Select({.block = 0});
    ASSERT_FALSE(RoofInput.apply(input, {.control = control, .checked = true}));
    const WMember& ridge = *structure.beams[0];
    ASSERT_EQ(structure.columns.GetSize(), 2);
    for (const WMember* post : structure.columns)
      EXPECT_LT(
          std::min(Distance(post->GetPoint2(), ridge.GetPoint1()), Distance(post->GetPoint2(), ridge.GetPoint2())),
          0.01f * Foot());
    EXPECT_GT(PlanDistance(structure.columns[0]->GetPoint2(), structure.columns[1]->GetPoint2()), Foot());
  }
}

// Purlins lie between rafters every 10 ft. Wind bends them perpendicular to the roof, and weight bends them in both
// directions. Under uplift, only the part of the weight perpendicular to the roof holds them down.
TEST_P(FramedHouse, PurlinsAreDesignedForBendingInTwoDirectionsAndUplift) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    WBlock& block = *structure.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30, .overhang = 0});
    block.BuildRoofPanels();
    EXPECT_FALSE(AddJoistAreasFromRoofs(structure, WDiaphragm(RoofArea)));
    for (WDiaphragm* area : structure.joistAreas) area->layout = WJoistLayout::Parallel;
    const float low = GetCeilingElevation(structure, 1), top = low + block.rise;
    for (float x = 0; x <= 40; x += 10) {
      const WPoint ridge = At(x, 12) + WPoint(0, 0, top);
      for (const float y : {0.0f, 24.0f}) {
        AddBeam(structure, 1, At(x, y), At(x, 12), FramingModels().beam, 0);
        WMember& rafter = *structure.beams[structure.beams.GetSize() - 1];
        rafter.SetPoint1(At(x, y) + WPoint(0, 0, low));
        rafter.SetPoint2(ridge);
      }
      structure.columns[AddColumn(structure, 1, At(x, 12), FramingModels().column)]->SetPoint2(ridge);
    }
    AddUsualLoad(structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Dead);
    WLoad& suction = AddUsualLoad(structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Wind);
    suction.SetMagnitudes(-2 * suction.GetMagnitude(WLoadEnd::Start));
    return {};
  });
  const WBlock& block = *content_.structure.blocks[0];
  const double angle = std::atan(block.rise / (12 * Foot()));
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}});
  ASSERT_FALSE(design.members.empty()) << design.Describe();
  const auto getLoad = [&](const char* state, WMemberLoadType type) {
    const auto found =
        std::ranges::find_if(design.members, [&](const FramingMemberDesign& one) { return one.name.ends_with(state); });
    EXPECT_TRUE(found != design.members.end() && found->results.member) << state << design.Describe();
    double sum = 0;
    if (found != design.members.end() && found->results.member) {
      const bool leans = std::string(state).find("leaning") != std::string::npos;
      EXPECT_NEAR(found->results.member->data.orientationAngle, leans ? angle * 180 / std::numbers::pi : 0, 0.01);
      for (const WLoad* load : found->results.member->data.loads)
        if (load->GetMemberLoadType() == type) sum += load->GetMagnitude(WLoadEnd::Start);
    }
    return sum;
  };
  const std::string plain = design.members.at(0).name;
  const double dead = getLoad(plain.c_str(), WMemberLoadType::Dead);
  EXPECT_GT(dead, 0);
  EXPECT_NEAR(getLoad(", lifted by wind", WMemberLoadType::Dead), dead * std::cos(angle), 0.001 * dead);
  EXPECT_NEAR(getLoad(", leaning without wind", WMemberLoadType::Dead), dead, 0.001 * dead);
  EXPECT_LT(getLoad(", lifted by wind", WMemberLoadType::Wind), 0);
  EXPECT_EQ(getLoad(", leaning without wind", WMemberLoadType::Wind), 0);
  for (const FramingMemberDesign& one : design.members) {
    const WMember& purlin = *one.results.member;
    const bool lifted = one.name.ends_with(", lifted by wind");
    const double own = purlin.results.analysisSelfWeight * (lifted ? std::cos(angle) : 1);
    double entered = 0;
    for (const WLoad* load : purlin.data.loads)
      if (load->GetMemberLoadType() == WMemberLoadType::Dead) entered += load->GetMagnitude(WLoadEnd::Start);
    const double reaction = (entered + own) * purlin.GetLength() / 2;
    EXPECT_GT(own, 0);
    if (purlin.GetSpanCount() == 1) {
      EXPECT_NEAR(purlin.GetCurrentAnalysis()->supports[0].byLoadType[0].maximum, reaction, 0.001 * reaction)
          << one.name;
    }
  }
}

// The rafters cover each hipped roof up to the walls. They don't reach the eaves, since
// nothing would support them there at the hips.
TEST_P(FramedHouse, RaftersCoverAHippedRoof) {
  WStructure house = MakeHouse();
  house.joistAreas.RemoveAll();
  const WRoofDefaults hip{.style = WRoofStyle::Hip, .slope = 30, .overhang = Foot()};
  float area = 0;
  for (WBlock* block : house.blocks) {
    block->ApplyDefaultRoof(hip);
    block->BuildRoofPanels();
    area += block->GetPlanArea();
  }
  const Refusal refusal = AddJoistAreasFromRoofs(house, WDiaphragm(RoofArea));
  ASSERT_FALSE(refusal) << *refusal;
  EXPECT_EQ(house.joistAreas.GetSize(), 4 * house.blocks.GetSize());
  double covered = 0;
  for (const WDiaphragm* each : house.joistAreas) {
    const WPointArray corners = each->GetCorners();
    WPoint sum;
    for (size_t i = 2; i < corners.size(); ++i)
      sum += (corners[i - 1] - corners[0]).InPlan().Cross((corners[i] - corners[0]).InPlan());
    covered += std::abs(sum.z) / 2;
  }
  EXPECT_NEAR(covered / area, 1, 0.001);
}
