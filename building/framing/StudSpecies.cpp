#include "building/framing/StudSpecies.h"

#include <algorithm>

#include "common/connections/DowelGroups.h"
#include "common/materials/DerivedValues.h"
#include "common/units/Units.h"
#include "member/model/WProduct.h"

int GetSpeciesGroup(const IProduct& stud) {
  const SpeciesEntry* species = stud.GetSpecies();
  if (!species || !stud.GetMaterial()) return -1;
  return GetSpeciesGroupByGravity(*species, species->name, stud.GetMaterial()->materialType, stud.GetGrade());
}

float GetFramingGravity(const IProduct& stud) {
  const SpeciesEntry* species = stud.GetSpecies();
  if (!species || !stud.GetMaterial()) return 0;
  constexpr float mostOfComposites = 0.5f;  // the highest gravity that makers publish for fasteners in composites
  const MaterialType type = stud.GetMaterial()->materialType;
  const float own = type == MaterialType::SCL ? std::min(species->G, mostOfComposites) : species->G;
  if (IsUSA()) {
    const bool fromGrade = type == MaterialType::Glulam || type == MaterialType::MSR;
    if (!fromGrade) return own;
    return stud.GetGrade() ? stud.GetGrade()->SGSide : 0;
  }
  const int group = GetSpeciesGroup(stud), kind = static_cast<int>(type);
  const float E = stud.GetGrade() ? stud.GetGrade()->E : 0;
  const float tabulated = GetSpecificGravity(kind, group, GetMSRGravityClass(group, kind, E));
  if (!(tabulated > 0)) return own;
  // A species that the user has added gets the first group if no other is chosen.
  // Its wood may be lighter than that group.
  return type == MaterialType::Sawn && own > 0 ? std::min(tabulated, own) : tabulated;
}

float GetPlateStrength(const IProduct& stud) {
  const GradeEntry* grade = stud.GetGrade();
  if (!grade) return 0;
  const bool composite = stud.GetMaterial() && stud.GetMaterial()->materialType == MaterialType::SCL;
  return composite && grade->Fcpy > 0 ? std::min(grade->Fcpy, grade->Fcp) : grade->Fcp;
}
