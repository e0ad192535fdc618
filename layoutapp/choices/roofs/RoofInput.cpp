#include "layoutapp/choices/roofs/RoofInput.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "building/blocks/BlockEdits.h"
#include "building/structure/BuildingLimits.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/RoofFraming.h"
#include "common/text/TypedSlope.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/editor/LevelFields.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum RoofText : int {
  WouldChangeNeighbours = 20852,
  RidgeBelowEaves = 21289,
  NoVerticalSlope = 21290,
  FrameRoofs = 62074,
  RidgeLimited = 62151
};
constexpr const char* HipTooFlat =
    "The slope of the hip you have specified is not possible given the side panel slopes and the ridge height. Modify "
    "these parameters first. ";
constexpr const char* EavesBelowGround = "With this overhang, the eaves would be below the ground.";
constexpr const char* LevelOnOneSide =
    "A roof must slope on both sides of its ridge, or on neither. To change both sides, tick \"One slope for opposite "
    "sides\".";

const QuantityField Slope = BuildingLimits::Slope(), Place{.kind = Quantity::Length},
                    Overhang{.kind = Quantity::Length};

constexpr WRoofPanelType EndTypes[] = {WRoofPanelType::Gable, WRoofPanelType::Hip, WRoofPanelType::Joined};

// Returns the sides of the block at the ends of its ridge: east and west, or north and south.
std::array<Side, 2> GetEnds(const WBlock& block) {
  const Side end = block.ridge == WRidge::AlongX ? Side::East : Side::North;
  return {end, Opposite(end)};
}
std::array<Side, 2> GetSidesBeside(Side side) {
  return {Previous(side), Next(side)};
}

bool TakesSlope(const WRoofPanel& panel) {
  return panel.type == WRoofPanelType::Hip || panel.type == WRoofPanelType::Plane;
}
void SetSlopeIfEditable(WBlock& block, Side side, float slope) {
  if (TakesSlope(block.panels[side])) block.panels[side].slope = slope;
}

void DescribeEnd(const LayoutInput& input, const WBlock* block, int which, FieldStates& fields) {
  const auto& controls = which == 0 ? RoofForm::FirstEndType : RoofForm::SecondEndType;
  const bool sloped = block && !block->IsFlatRoof();
  const Side side = block ? GetEnds(*block)[which] : Sides[which];
  static constexpr const char* Names[] = {"North end", "East end", "South end", "West end"};
  fields.push_back(
      ShowControl(which == 0 ? RoofForm::FirstEnd : RoofForm::SecondEnd).WithCaption(Names[static_cast<int>(side)]));
  for (int i = 0; i < 3; ++i) {
    const bool chosen = block && block->panels[side].type == EndTypes[i];
    const bool canJoin = i < 2 || chosen || (block && input.GetStructure().blocks.CanJoinEnd(*block, side));
    fields.push_back(ShowCheck(controls[i], chosen).EnabledIf(sloped && canJoin));
  }
}

}  // namespace

namespace {

bool CanFrameRoofs(const LayoutInput& input) {
  return input.features.framing && FramesBuilding(input.GetStructure()) && HasRoofToFrame(input.GetStructure());
}

// Turns all roofs into joist areas. This can be done only once: the rafters are then edited like any other joist area.
Refusal FrameAllRoofs(const LayoutInput& input) {
  if (AskUser({LoadText(FrameRoofs), Severity::Question, Buttons::YesNo}) != Answer::Yes) return "";
  const WDiaphragm model = input.editor.getFramingModels ? input.editor.getFramingModels().joistArea : WDiaphragm();
  const Refusal refusal =
      input.Change([&](LayoutContent& content) -> Refusal { return AddJoistAreasFromRoofs(content.structure, model); });
  if (refusal) return refusal;
  if (const Refusal stays = input.editor.SetAction(LayoutAction::JoistAreas)) return stays;
  input.editor.SetLevel(GetHighestShownLevel(input.GetContent()));
  return {};
}

FieldStates DescribeRoof(const LayoutInput& input) {
  const RoofChoices& choices = input.editor.GetRoofChoices();
  const int position = GetInputBlock(input);
  const WBlock* block = input.GetStructure().blocks[position];
  const bool sloped = block && !block->IsFlatRoof();
  FieldStates fields = DescribeOutline(input, position, true);
  const auto add = [&](FieldState field) { fields.push_back(std::move(field)); };
  const auto show = [&](int control, const QuantityField& field, float value, bool enabled) {
    add(ShowQuantity(control, field, value).EnabledIf(enabled));
    if (!block) fields.back().text = "";
  };
  add(ShowChoices(RoofForm::Block, ListBlocks(input, position)).EnabledIf(block));
  add(ShowText(RoofForm::Levels, block ? Format("%d", block->GetTopStoreyIndex()) : ""));
  add(ShowCheck(RoofForm::CoversOpenGround, block && block->coversOpenGround).EnabledIf(block));
  add(ShowCheck(RoofForm::Flat, block && block->IsFlatRoof()).EnabledIf(block));
  add(ShowCheck(RoofForm::AlongY, block && block->ridge == WRidge::AlongY).EnabledIf(sloped));
  add(ShowCheck(RoofForm::AlongX, block && block->ridge == WRidge::AlongX).EnabledIf(sloped));
  show(RoofForm::RidgeLocation, Place, block ? block->GetRidgeCoordinate() : 0, sloped);
  show(RoofForm::RidgeElevation, Place, block ? block->GetRidgeElevation() : 0, sloped);
  add(ShowCheck(RoofForm::MatchOverhangs, choices.matchOverhangs).EnabledIf(sloped));
  add(ShowCheck(RoofForm::SameSlopes, choices.sameSlopes).EnabledIf(sloped));
  add(ShowCheck(RoofForm::SameOppositeSlopes, choices.sameOppositeSlopes).EnabledIf(sloped && !choices.sameSlopes));
  for (int side = 0; side < 4; ++side) {
    const WRoofPanel panel = block ? block->panels[side] : WRoofPanel();
    show(RoofForm::Slope[side], Slope, panel.slope, sloped && TakesSlope(panel));
    // A joined roof has no slope of its own on this side: it continues over the next block.
    if (panel.type == WRoofPanelType::Joined) fields.back().text = "";
    show(RoofForm::Overhang[side], Overhang, panel.overhang, sloped);
  }
  for (int end : {0, 1}) DescribeEnd(input, block, end, fields);
  add(ShowControl(RoofForm::ToJoistAreas).ShownIf(CanFrameRoofs(input)));
  return fields;
}

// --- taking what the user enters in the form ---

// Changes the roof of the shown block. Roofs of other blocks that are joined to it are adapted.
Refusal ChangeRoof(const LayoutInput& input, bool matchOverhangs,
                   const std::function<Refusal(WBlockArray&, WBlock&)>& change) {
  const int position = GetInputBlock(input);
  return input.Change([&](LayoutContent& content) -> Refusal {
    WBlockArray& blocks = content.structure.blocks;
    WBlock& block = *blocks.GetAt(position);
    const RoofFraming framing(content.structure);
    if (Refusal refusal = change(blocks, block)) return refusal;
    FitRoof(block, matchOverhangs && !block.IsFlatRoof());
    const float rise = block.rise;
    FitAllRoofs(blocks, input.editor.GetRoofChoices().matchOverhangs);
    input.editor.TellGoneFraming(framing.Follow(content.structure));
    if (block.rise < rise - GetPlanResolution()) input.editor.Tell(LoadText(RidgeLimited));
    return {};
  });
}

bool CanBeVertical(const WBlock& block, Side side, const RoofChoices& choices) {
  if (choices.sameSlopes) return false;
  if (choices.sameOppositeSlopes) return !block.IsPlaneSide(side);
  return !AreEqual(block.panels[Opposite(side)].slope, WRoofPanel::Vertical);
}

float FindLeastHipSlope(const WBlock& block, Side side, float slope, const RoofChoices& choices) {
  if (!choices.sameSlopes) return block.GetMinHipSlope(side, choices.sameOppositeSlopes);
  WBlock trial = block;
  const auto beside = GetSidesBeside(side);
  for (const Side each : beside) SetSlopeIfEditable(trial, each, slope);
  trial.PlaceRidgeBySlopes(beside[0]);
  return trial.GetMinHipSlope(side, true);
}

Refusal SetSlope(WBlock& block, Side side, float slope, const RoofChoices& choices) {
  const WRoofPanel& panel = block.panels[side];
  if (AreEqual(slope, WRoofPanel::Vertical) && !CanBeVertical(block, side, choices)) return LoadText(NoVerticalSlope);
  const float least = panel.type == WRoofPanelType::Hip ? FindLeastHipSlope(block, side, slope, choices) : 0;
  if (least > slope && !AreEqual(least, slope)) return HipTooFlat;
  const Side opposite = Opposite(side);
  const auto beside = GetSidesBeside(side);
  const bool alone = !choices.sameSlopes && !choices.sameOppositeSlopes && block.IsPlaneSide(side);
  if (alone && IsNearZero(slope) != IsNearZero(block.panels[opposite].slope)) return LevelOnOneSide;
  block.panels[side].slope = slope;
  if (choices.sameSlopes || choices.sameOppositeSlopes) SetSlopeIfEditable(block, opposite, slope);
  if (choices.sameSlopes)
    for (const Side each : beside) SetSlopeIfEditable(block, each, slope);
  const bool isPlane = block.IsPlaneSide(side);
  if (isPlane || choices.sameSlopes) block.PlaceRidgeBySlopes(isPlane ? side : beside[0]);
  if (isPlane && !choices.sameSlopes)
    for (const Side each : beside) block.AdjustHipSlope(each, false);
  return {};
}

Refusal SetRidgeElevation(WBlock& block, float elevation) {
  if (elevation < block.GetEaveElevation()) return LoadText(RidgeBelowEaves);
  block.rise = elevation - block.GetEaveElevation();
  block.RecomputePlaneSlopes();
  return {};
}

void TurnRidge(WBlockArray& blocks, WBlock& block, WRidge ridge, const BuildingDefaults& defaults) {
  block.SetRidge(ridge);
  for (const Side side : {Side::North, Side::East}) block.PlaceRidgeBySlopes(side);
  for (const Side side : Sides) {
    WRoofPanel& panel = block.panels[side];
    if (panel.type != WRoofPanelType::Joined) continue;
    const WRoofPanel& opposite = block.panels[Opposite(side)];
    const bool hip = defaults.roof == BuildingDefaults::Roof::Hip;
    const bool follows = opposite.type != WRoofPanelType::Joined;
    blocks.ChangePanelType(block, side,
                           follows ? opposite.type
                           : hip   ? WRoofPanelType::Hip
                                   : WRoofPanelType::Gable,
                           false);
    if (follows) panel.slope = opposite.slope;
  }
}

void SetFlat(WBlock& block, bool flat) {
  block.SetFlatRoof(flat);
  // A roof has one overhang while it is flat and another while it is sloped, so that switching back restores the former
  // one. A roof that was drawn sloped has no overhang when it becomes flat.
  for (WRoofPanel& panel : block.panels) {
    const float before = panel.overhang;
    panel.overhang = flat ? panel.rememberedOverhang : std::max(before, panel.rememberedOverhang);
    panel.rememberedOverhang = before;
  }
  if (flat)
    block.rise = 0;
  else
    block.PlaceRidgeBySlopes(block.GetFirstPlane());
}

Refusal ApplyOverhang(const LayoutInput& input, const RoofChoices& choices, Side side, const FieldEntry& entry) {
  const float before = input.GetStructure().blocks.GetAt(GetInputBlock(input))->panels[side].overhang;
  float overhang = before;
  if (Refusal refusal = TakeTyped(entry, Overhang, overhang)) return refusal;
  overhang = std::abs(overhang);  // the overhang is always outwards, even if the user types -1
  if (overhang == before) return {};
  return ChangeRoof(input, false, [&](WBlockArray&, WBlock& block) -> Refusal {
    WRoofPanel& panel = block.panels[side];
    panel.overhang = overhang;
    const float ground = block.storeys.front().elevation - block.storeys.front().floorDepth;
    const bool isLonger = overhang > before;
    if (isLonger && block.GetEaveElevation() - panel.GetOverhangDrop() < ground) return EavesBelowGround;
    if (choices.matchOverhangs) block.MatchHipEaves(side);
    return {};
  });
}

Refusal ApplyEnd(const LayoutInput& input, const RoofChoices& choices, int end, WRoofPanelType type) {
  return ChangeRoof(input, choices.matchOverhangs, [&](WBlockArray& blocks, WBlock& block) -> Refusal {
    const Side side = GetEnds(block)[end];
    if (block.panels[side].type == type) return "";
    if (type != WRoofPanelType::Joined)
      return blocks.ChangePanelType(block, side, type, false) ? Refusal() : Refusal("");
    const auto neighbours = blocks.GetSideNeighbours(block, side);
    const bool linked = blocks.AreAllLinked();
    if (neighbours.empty() || !blocks.JoinRoofTo(block, *neighbours.front(), true, choices.matchOverhangs)) return "";
    // Joining the roofs may shorten the block. This is refused if the blocks of the
    // building would no longer all be connected.
    return linked && !blocks.AreAllLinked() ? LoadText(WouldChangeNeighbours) : Refusal();
  });
}

bool RoofChoices::*FindChoice(int control) {
  switch (control) {
    case RoofForm::MatchOverhangs: return &RoofChoices::matchOverhangs;
    case RoofForm::SameSlopes: return &RoofChoices::sameSlopes;
    case RoofForm::SameOppositeSlopes: return &RoofChoices::sameOppositeSlopes;
    default: return nullptr;
  }
}

Refusal ApplyRoof(LayoutInput& input, const FieldEntry& entry) {
  const int position = GetInputBlock(input);
  const WBlock* block = input.GetStructure().blocks[position];
  RoofChoices choices = input.editor.GetRoofChoices();
  if (const auto choice = FindChoice(entry.control)) {
    choices.*choice = entry.checked;
    input.editor.SetRoofChoices(choices);
    return {};
  }
  switch (entry.control) {
    case RoofForm::Levels: return {};  // can't be changed in this form
    case RoofForm::ToJoistAreas: return FrameAllRoofs(input);
    case RoofForm::Block: {
      LayoutSelection selection;
      selection.block = entry.index;
      input.editor.Select(selection);
      return {};
    }
    default: break;
  }
  if (!block) return {};
  if (const int slopeOf = FindControl(RoofForm::Slope, entry.control); slopeOf != -1) {
    const Side side = Sides[slopeOf];
    float slope = block->panels[side].slope;
    const float before = slope;
    if (Refusal refusal = TakeTyped(InDegrees(entry), Slope, slope)) return refusal;
    const auto differs = [&](Side other) {
      const WRoofPanel& panel = block->panels[other];
      return TakesSlope(panel) && !AreEqual(panel.slope, slope);
    };
    const bool othersFollow = (choices.sameSlopes && std::ranges::any_of(Sides, differs)) ||
                              (choices.sameOppositeSlopes && differs(Opposite(side)));
    if (slope == before && !othersFollow) return {};
    return ChangeRoof(input, choices.matchOverhangs,
                      [&](WBlockArray&, WBlock& changed) { return SetSlope(changed, side, slope, choices); });
  }
  if (const int side = FindControl(RoofForm::Overhang, entry.control); side != -1)
    return ApplyOverhang(input, choices, Sides[side], entry);
  if (const int type = FindControl(RoofForm::FirstEndType, entry.control); type != -1)
    return ApplyEnd(input, choices, 0, EndTypes[type]);
  if (const int type = FindControl(RoofForm::SecondEndType, entry.control); type != -1)
    return ApplyEnd(input, choices, 1, EndTypes[type]);

  switch (entry.control) {
    case RoofForm::CoversOpenGround:
      return input.Change([&](LayoutContent& content) -> Refusal {
        bool& covers = content.structure.blocks.GetAt(position)->coversOpenGround;
        return std::exchange(covers, entry.checked) == entry.checked ? Refusal("") : Refusal();
      });
    case RoofForm::Flat:
      return ChangeRoof(input, false, [&](WBlockArray&, WBlock& changed) -> Refusal {
        if (changed.IsFlatRoof() == entry.checked) return "";
        SetFlat(changed, entry.checked);
        return {};
      });
    case RoofForm::AlongX:
    case RoofForm::AlongY:
      return ChangeRoof(input, choices.matchOverhangs, [&](WBlockArray& blocks, WBlock& changed) -> Refusal {
        const WRidge ridge = entry.control == RoofForm::AlongX ? WRidge::AlongX : WRidge::AlongY;
        if (changed.ridge == ridge) return "";
        TurnRidge(blocks, changed, ridge, input.GetContent().settings.buildingDefaults);
        return {};
      });
    case RoofForm::RidgeLocation:
    case RoofForm::RidgeElevation: {
      const bool location = entry.control == RoofForm::RidgeLocation;
      float value = location ? block->GetRidgeCoordinate() : block->GetRidgeElevation();
      QuantityField field = Place;
      if (location) {  // the ridge has to lie over the block
        const Side side = block->GetFirstPlane();
        const auto [low, high] =
            std::minmax({block->GetSideCoordinate(side), block->GetSideCoordinate(Opposite(side))});
        field.atLeast = low, field.atMost = high;
      }
      if (const auto done = TakeChange(entry, field, value)) return *done;
      return ChangeRoof(input, choices.matchOverhangs, [&](WBlockArray&, WBlock& changed) -> Refusal {
        if (!location) return SetRidgeElevation(changed, value);
        changed.SetRidgeCoordinate(value);
        changed.RecomputePlaneSlopes();
        return {};
      });
    }
    default: return ApplyOutline(input, position, entry);
  }
}

}  // namespace

const LayoutSubject RoofInput{DescribeRoof, ApplyRoof};
