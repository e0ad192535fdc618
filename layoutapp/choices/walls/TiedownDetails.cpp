#include "layoutapp/choices/walls/TiedownDetails.h"

#include <algorithm>

#include "building/anchorage/ProductLimits.h"
#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "platform/core/Text.h"

using namespace TiedownDetailsForm;

namespace {

QuantityField LengthField(float atLeast, float atMost) {
  return {.kind = Quantity::ShortLength, .atLeast = atLeast, .atMost = atMost};
}

using Configuration = WTiedownConfiguration;

struct ChoiceRow {
  int control;
  std::optional<Configuration::FloorOption> floors;
  std::optional<Configuration::AdjustOption> rod;
};
constexpr ChoiceRow choices[] = {{CopyToFloors, Configuration::FloorOption::CopyToFloors, {}},
                                 {AlignFloors, Configuration::FloorOption::AlignFloors, {}},
                                 {LeaveFloors, Configuration::FloorOption::None, {}},
                                 {Adjust, {}, Configuration::AdjustOption::Adjust},
                                 {CheckOnly, {}, Configuration::AdjustOption::CheckOnly},
                                 {LeaveRod, {}, Configuration::AdjustOption::None}};

}  // namespace

std::optional<TiedownEdit> FindTiedown(const WStructure& structure, const WOpeningSide& side, int level) {
  const auto run = std::ranges::find(structure.tiedownRuns, side.tiedown.system, &WTiedownSystem::id);
  if (side.restraint != EndRestraint::Tiedown || run == structure.tiedownRuns.end()) return {};
  return TiedownEdit{static_cast<int>(run - structure.tiedownRuns.begin()), level, side.tiedown};
}

TiedownDetails::TiedownDetails(const WStructure& structure, const TiedownEdit& edit)
    : run_(structure.tiedownRuns.at(edit.run)),
      wallHeight_(structure.walls.GetAt(run_.FindFloor(edit.level)->wall)->GetHeight(WHeightOf::Lower)),
      edit_(edit) {
  // When the form opens, entries change only this floor, even if the user chose to change other floors the last time.
  edit_.configuration.floorOption = Configuration::FloorOption::None;
  edit_.configuration.adjustOption = Configuration::AdjustOption::None;
}

FieldStates TiedownDetails::Describe() const {
  const Configuration& held = edit_.configuration;
  const auto length = [](int control, float value) { return ShowQuantity(control, LengthField(-1e6f, 1e6f), value); };
  FieldStates fields{ShowText(EndStuds, std::to_string(held.endStudCount)),
                     ShowText(FarStuds, std::to_string(held.farStudCount)),
                     length(Offset, held.offset),
                     length(BayWidth, held.bayWidth),
                     length(RodShift, held.rodShift),
                     length(TopTermination, held.topTermination).ShownIf(edit_.level == run_.topFloor),
                     length(BottomExtension, held.bottomExtension).ShownIf(edit_.level == run_.bottomFloor)};
  const bool alone = run_.bottomFloor == run_.topFloor;
  for (const ChoiceRow& row : choices)
    fields.push_back(ShowCheck(row.control, row.floors ? held.floorOption == row.floors : held.adjustOption == row.rod)
                         .EnabledIf(!alone || !row.floors));
  return fields;
}

Refusal TiedownDetails::Apply(const FieldEntry& entry) {
  Configuration& held = edit_.configuration;
  switch (entry.control) {
    case EndStuds: return TakeQuantity(entry, TiedownLimits::Studs(), held.endStudCount);
    case FarStuds: return TakeQuantity(entry, TiedownLimits::Studs(), held.farStudCount);
    case Offset: return TakeQuantity(entry, TiedownLimits::Offset(), held.offset);
    case BayWidth: {
      const Refusal refusal = TakeQuantity(entry, TiedownLimits::BayWidth(), held.bayWidth);
      if (!refusal && edit_.level == run_.topFloor) held.topBayWidth = held.bayWidth;
      return refusal;
    }
    case RodShift: return TakeQuantity(entry, TiedownLimits::RodShift(), held.rodShift);
    // The rod has to end at least 1 ft above the bottom of the highest wall.
    case TopTermination: return TakeQuantity(entry, LengthField(0, wallHeight_ - Inches(12)), held.topTermination);
    case BottomExtension: return TakeQuantity(entry, TiedownLimits::BottomExtension(), held.bottomExtension);
    default: break;
  }
  const auto* row = std::ranges::find(choices, entry.control, &ChoiceRow::control);
  if (row == std::end(choices)) return ReportUnknownControl(entry.control);
  if (row->floors) held.floorOption = *row->floors;
  if (row->rod) held.adjustOption = *row->rod;
  return {};
}
