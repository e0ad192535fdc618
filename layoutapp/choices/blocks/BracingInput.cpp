// The part of the block form that only the program for braced walls shows: basement, cladding and weights.
#include <algorithm>

#include "building/bracing/BracingNeeds.h"
#include "building/structure/StoreyEdits.h"
#include "common/edition/Program.h"
#include "common/text/TextLists.h"
#include "common/text/UnknownControl.h"
#include "common/units/FieldLimits.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/choices/blocks/BlockInput.h"

namespace {

using Gravity = BuildingDefaults::Gravity;
constexpr struct {
  int control;
  float Gravity::*load;
} Loads[] = {{BlockForm::FloorLoad, &Gravity::floor},
             {BlockForm::RoofLoad, &Gravity::roof},
             {BlockForm::WallLoad, &Gravity::exteriorWall},
             {BlockForm::PartitionLoad, &Gravity::interiorWall}};

// Returns the numbers of the claddings that the form offers: those that permit the number of storeys, and the chosen
// one in any case. The numbers are the positions in GetCladdings().
std::vector<int> GetOfferedVeneers(const WStructure& structure, size_t direction) {
  std::vector<int> offered;
  for (int veneer = 1; veneer < std::ssize(GetCladdings()); ++veneer)
    if (GetCladdings()[veneer].leastStoreys <= structure.GetLevelCount() ||
        veneer == structure.site.general.veneer[direction])
      offered.push_back(veneer);
  return offered;
}

ChoiceList ListVeneers(const WStructure& structure, size_t direction) {
  ChoiceList list;
  for (const int veneer : GetOfferedVeneers(structure, direction)) {
    if (veneer == std::max(structure.site.general.veneer[direction], 1))
      list.selected = static_cast<int>(list.texts.size());
    list.texts.emplace_back(GetCladdings()[veneer].text);
  }
  return list;
}

FieldStates DescribeBracing(const LayoutInput& input) {
  const WStructure& structure = input.GetStructure();
  const std::optional<int> construction = GetBuildingConstruction(structure, input.GetContent().settings);
  const char* names[] = {"Normal weight construction", "Heavy weight construction", "Veneer clad construction"};
  FieldStates fields{ShowControl(BlockForm::Bracing),
                     ShowCheck(BlockForm::Basement, structure.bracingOption != 0)
                         .EnabledIf(!input.GetContent().progress.allLevelsSetUp),
                     ShowChoices(BlockForm::Veneer[0], ListVeneers(structure, 0)),
                     ShowChoices(BlockForm::Veneer[1], ListVeneers(structure, 1)),
                     ShowText(BlockForm::Construction, construction ? names[std::min(*construction, 2)]
                                                                    : "Too heavy for the rules on braced walls")};
  for (const auto& [control, load] : Loads)
    fields.push_back(
        ShowQuantity(control, LimitedField::Weight(), input.GetContent().settings.buildingDefaults.gravity.*load));
  if (!IsForBracedWalls())
    for (FieldState& field : fields) field.shown = false;
  return fields;
}

// Adds or removes the basement. If it is added, every block gets at least two
// levels: the basement and a storey above it.
Refusal ApplyBasement(LayoutInput& input, bool basement) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    structure.bracingOption = basement;
    const StoreyDefaults defaults = GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns);
    for (int block = 0; basement && block < structure.blocks.GetSize(); ++block)
      if (structure.blocks.GetAt(block)->GetTopStoreyIndex() < 2) SetLevelCount(structure, block, 2, defaults);
    return {};
  });
}

Refusal ApplyBracing(LayoutInput& input, const FieldEntry& entry) {
  if (entry.control == BlockForm::Basement) return ApplyBasement(input, entry.checked);
  for (const size_t direction : {0u, 1u}) {
    if (entry.control != BlockForm::Veneer[direction]) continue;
    if (entry.index < 0) return {};
    const int veneer = GetOfferedVeneers(input.GetStructure(), direction).at(static_cast<size_t>(entry.index));
    return input.Change([&](LayoutContent& content) -> Refusal {
      content.structure.site.general.veneer[direction] = veneer;
      return {};
    });
  }
  for (const auto& [control, load] : Loads) {
    if (entry.control != control) continue;
    float value = input.GetContent().settings.buildingDefaults.gravity.*load;
    if (const auto done = TakeChange(entry, LimitedField::Weight(), value)) return *done;
    return input.Change([&](LayoutContent& content) -> Refusal {
      content.settings.buildingDefaults.gravity.*load = value;
      return {};
    });
  }
  return ReportUnknownControl(entry.control);
}

}  // namespace

const LayoutSubject BracingInput{DescribeBracing, ApplyBracing};
