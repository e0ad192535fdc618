#include "member/checks/shared/ListedSizes.h"

#include <cmath>

#include "common/materials/WLMaterialData.h"
#include "common/units/UnitConversion.h"

const GradeEntry* FindCatalogueGrade(const WLMaterialData* catalogue, const Candidate& candidate) {
  const auto* materials = catalogue ? catalogue->GetMaterials(candidate.material.databaseType) : nullptr;
  if (materials == nullptr) return nullptr;
  const auto material = materials->find(candidate.material.name);
  if (material == materials->end()) return nullptr;
  const SpeciesEntry* species = material->second->FindSpecies(candidate.species.name);
  return species ? species->FindGrade(candidate.grade.name) : nullptr;
}

float FindDepthExponent(const WLMaterialData* catalogue, const Candidate& candidate) {
  if (const GradeEntry* grade = FindCatalogueGrade(catalogue, candidate))
    for (const WidthEntry& width : grade->GetWidths())
      for (const SectionEntry& section : width.sections) {
        const float inches = FromInternalLength(section.d, Imperial, Scale::Inch);
        if (std::fabs(inches - 12) > 0.1f && inches > 0 && section.CFb > 0)
          return std::log(section.CFb) / std::log(12 / inches);
      }
  return 1.0f / 9;
}
