#include "layoutapp/report/sections/StudNotes.h"

#include <set>

#include "building/capacity/SideStrength.h"
#include "common/materials/WLMaterialData.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

bool HasLightStuds(const WallDesign& design) {
  constexpr float OfSlipTable = 0.5f;
  const float gravity = GetFramingGravity(design.construction.stud);
  return IsUSA() && gravity > 0 && gravity < OfSlipTable - 0.001f;
}

bool LiftsBottomPlate(const HolddownResult& end) {
  return IsCanada() && !end.held && !end.lintel && !end.ofPost && end.total > DefaultTolerance;
}

void AddHolddownSpeciesNote(const BuildingReportInput& input, DocumentSection& section) {
  // Specific gravities of studs. Makers publish one capacity of a hold-down for dense studs (D.Fir-L) and one for S-P-F
  // (0.42). The latter also applies to species between `Lightest` and `Heaviest`.
  constexpr float Dense = 0.489f, Lightest = 0.405f, Heaviest = 0.445f;
  std::set<std::string> others;
  bool lighter = false;
  for (const HolddownResult& end : input.design->holddowns) {
    if (!input.IsShown(end.level) || end.wall < 0 || !end.held || end.lintel || end.tension.capacity <= 0) continue;
    const SpeciesEntry* species = input.structure.walls.GetAt(end.wall)->studModel.data.product.GetSpecies();
    if (!species || species->G >= Dense || (species->G > Lightest && species->G < Heaviest)) continue;
    others.insert(species->name);
    lighter |= species->G <= Lightest;
  }
  if (others.empty()) return;
  std::string names;
  for (const std::string& name : others) AppendToList(names, name);
  section.AddText("Capacities of hold-downs are published for studs of " +
                  std::string(IsCanada() ? "D.Fir-L and S-P-F" : "D.Fir-L or Southern Pine and S-P-F or Hem-Fir") +
                  ". For " + names + " those for S-P-F were used" +
                  (lighter ? ", reduced for lighter wood in proportion to its specific gravity." : "."));
}
