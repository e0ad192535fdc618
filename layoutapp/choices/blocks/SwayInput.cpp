// The part of the block form for the deflection of each storey in an earthquake. Only the Canadian loads-only program
// shows it: that program can't calculate deflections, but needs them for P-delta, which raises the seismic forces.
#include "common/text/UnknownControl.h"
#include "common/units/FieldLimits.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/HideFields.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "platform/core/Text.h"

namespace {

const QuantityField Deflection{.kind = Quantity::ShortLength, .atLeast = 0};

bool IsOffered(const LayoutInput& input) {
  return IsCanada() && !input.features.design && input.settings.design.pDelta;
}

FieldStates DescribeSway(const LayoutInput& input) {
  const WStructure& structure = input.GetStructure();
  const bool offered = IsOffered(input);
  FieldStates fields{ShowControl(BlockForm::Sway).ShownIf(offered),
                     ShowText(BlockForm::SwayUnit, Deflection.GetUnit()).ShownIf(offered),
                     ShowCheck(BlockForm::ElasticSway, structure.program7Value != 0).ShownIf(offered)};
  for (int row = 0; row + 1 < BlockForm::MostRows; ++row) {
    const bool exists = offered && row < structure.GetLevelCount();
    fields.push_back(ShowText(BlockForm::SwayCaption[row], Format("Level %d", row + 1)).ShownIf(exists));
    for (const int direction : {0, 1}) {
      const float sway = exists ? structure.GetStorey(row + 1).directionValue.at(direction) : 0;
      fields.push_back(
          ShowText(BlockForm::SwayOfLevel[direction][row], exists ? Deflection.Write(sway) : "").ShownIf(exists));
    }
  }
  return fields;
}

Refusal ChangeSway(LayoutInput& input, const std::function<void(WStructure&)>& edit) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    edit(content.structure);
    return {};
  });
}

// Sets the deflection in the storey of the building and in the copy of it that each block has.
void SetSway(WStructure& structure, int level, int direction, float deflection) {
  const auto set = [&](WStoreyArray& storeys) {
    if (level > std::ssize(storeys)) return;
    storeys[level - 1].directionValue.at(direction) = deflection;
    storeys[level - 1].directionSwitch.at(direction) = true;  // the user has entered this deflection
  };
  set(structure.storeys);
  for (WBlock* block : structure.blocks) set(block->storeys);
}

Refusal ApplySway(LayoutInput& input, const FieldEntry& entry) {
  if (entry.control == BlockForm::ElasticSway)
    return ChangeSway(input, [&](WStructure& structure) { structure.program7Value = entry.checked; });
  for (const int direction : {0, 1})
    for (int row = 0; row < input.GetStructure().GetLevelCount(); ++row) {
      if (BlockForm::SwayOfLevel[direction][row] != entry.control) continue;
      const WStorey& storey = input.GetStructure().GetStorey(row + 1);
      float sway = storey.directionValue.at(direction);
      if (Refusal refusal = TakeQuantity(entry, LimitedField::Movement(), sway)) return refusal;
      if (storey.directionSwitch.at(direction) && AreEqual(sway, storey.directionValue.at(direction))) return {};
      return ChangeSway(input, [&](WStructure& structure) { SetSway(structure, row + 1, direction, sway); });
    }
  return ReportUnknownControl(entry.control);
}

}  // namespace

const LayoutSubject SwayInput{DescribeSway, ApplySway};
