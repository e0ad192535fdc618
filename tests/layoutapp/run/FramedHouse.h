#pragma once
// A house of one storey in the program that frames buildings, and functions that draw its floor.
#include <gtest/gtest.h>

#include "building/blocks/BlockEdits.h"
#include "building/structure/StoreyEdits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/run/FramingDesign.h"
#include "memberapp/choices/InputControls.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

class FramedHouse : public testing::TestWithParam<REGION> {
 protected:
  // Makes a house of one storey, 40 x 24 ft.
  void SetUp() override {
    SetProgramStrings("tolvane", "membrix");
    ASSERT_TRUE(GetMaterialData().LoadInstalled());
    editor_.onNotice = [this](const std::string& text) { notices_.push_back(text); };
    const StoreyDefaults storeys = GetStoreyDefaults(content_.settings.buildingDefaults, content_.settings.holddowns);
    ResetStoreys(content_.structure, storeys);
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.blocks.AddNewBlock(At(0, 0), At(40, 24), content.structure.storeys, 1,
                                           GetRoofDefaults(content.settings.buildingDefaults));
      return {};
    });
    editor_.SetAction(LayoutAction::Walls);
  }
  void TearDown() override {
    SetProgramStrings("membrix");
    GetMaterialData().Clear();
  }

  // Designs the joists of the first area with a notch at their bottom.
  FramingDesign DesignNotchedJoists(float depth, float length) {
    editor_.Select({.joistAreas = {0}});
    LayoutSettings settings;
    const LayoutInput input{editor_, settings, GetLayoutFeatures()};
    FramingChoices choices;
    const QuantityField size{.kind = Quantity::ShortLength};
    for (const FieldEntry& entry :
         {FieldEntry{.control = NotchForm::Kind, .index = static_cast<int>(NotchKind::Bottom)},
          {.control = NotchForm::Length, .text = size.Write(length)},
          {.control = NotchForm::Depth, .text = size.Write(depth)}})
      EXPECT_FALSE(ApplyToMembers(input, FramingKind::JoistArea, choices, entry)) << entry.control;
    return DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}});
  }

  // Gives the member this width and depth, in inches.
  static void Build(WMember& member, float wide, float deep) {
    const float b = ToInternalLength(wide, Imperial, Scale::Inch), d = ToInternalLength(deep, Imperial, Scale::Inch);
    member.SetWidth(b, SizeForm::Actual);
    member.SetDepth(d, SizeForm::Actual);
    member.data.width = {b, b};
    member.data.depth = {d, d};
  }

  float Foot() const { return IsMetric() ? 300 : 12; }
  WPoint At(float x, float y) const { return {x * Foot(), y * Foot()}; }

  void Drag(const WPoint& from, const WPoint& to, bool shift = false) {
    tools_.Press({.position = from, .tolerance = Foot() / 4, .shift = shift});
    tools_.Move({.position = to, .tolerance = Foot() / 4, .shift = shift});
    tools_.Release({.position = to, .tolerance = Foot() / 4, .shift = shift});
  }
  void Click(const WPoint& at) { Drag(at, at); }

  // Draws a girder on three columns along the middle, and joists on both sides of it.
  void DrawFloor() {
    editor_.SetAction(LayoutAction::Beams);
    Drag(At(0, 12), At(20, 12));
    Drag(At(20, 12), At(40, 12));
    editor_.SetAction(LayoutAction::Columns);
    for (const float x : {0.0f, 20.0f, 40.0f}) {
      Click(At(x, 12));
      editor_.Select({});
    }
    editor_.SetAction(LayoutAction::JoistAreas);
    Drag(At(0, 0), At(40, 12));
    Click(At(20, 6));  // selects the area, and draws nothing
    editor_.Select({});
    for (const WPoint& corner : {At(0, 12), At(40, 12), At(40, 24), At(0, 24)}) Click(corner);
  }

  const RegionScope region_{GetParam()};
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::ShearWalls};
  LayoutContent content_;
  LayoutEditor editor_{content_};
  PlanTools tools_{editor_};
  std::vector<std::string> notices_;
};
