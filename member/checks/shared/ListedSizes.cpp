#include "member/checks/shared/ListedSizes.h"

#include <algorithm>
#include <cmath>

#include "common/materials/WLMaterialData.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"

static constexpr int SouthernPine = 1;  // species group in the US

const GradeEntry* FindCatalogueGrade(const WLMaterialData* catalogue, const Candidate& candidate) {
  const auto* materials = catalogue ? catalogue->GetMaterials(candidate.material.databaseType) : nullptr;
  if (materials == nullptr) return nullptr;
  const auto material = materials->find(candidate.material.name);
  if (material == materials->end()) return nullptr;
  const SpeciesEntry* species = material->second->FindSpecies(candidate.species.name);
  return species ? species->FindGrade(candidate.grade.name) : nullptr;
}

static float GetWidth(const DBSection& section) {
  return std::max(section.b, section.d);
}

const DBSection* FindNextWidth(const GradeEntry* grade, float typed) {
  const float tolerance = Millimetres(0.6f);  // sizes are typed to the whole millimetre
  const DBSection* next = nullptr;
  if (grade == nullptr) return nullptr;
  for (const WidthEntry& width : grade->GetWidths())
    for (const SectionEntry& section : width.sections)
      if (GetWidth(section) > typed - tolerance && (!next || GetWidth(section) < GetWidth(*next))) next = &section;
  return next;
}

// Returns the thickness of a lamination. For a typed depth this is the usual one.
static float GetLaminationThickness(const DBSection& section, const DBSpecies& species) {
  if (!section.custom && section.laminationThickness > 0) return section.laminationThickness;
  return species.speciesGroup == SouthernPine ? 1.375f : 1.5f;
}

// US: true if only the depth is a whole number of laminations. The section then stands upright, although its depth may
// also be a usual width: seven laminations are 10.5 in.
static bool HasOnlyDepthOfLaminations(const DBSection& ply, const DBSpecies& species) {
  const float thickness = GetLaminationThickness(ply, species);
  const auto isWhole = [&](float size) {
    return std::fabs(size - thickness * std::round(size / thickness)) < Millimetres(0.6f);
  };
  return IsUSA() && isWhole(ply.d) && !isWhole(ply.b);
}

bool IsGlulamOnItsSide(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade,
                       const DBSection& ply) {
  const bool panel = material.databaseType == DatabaseType::Slab || material.databaseType == DatabaseType::WallSlab;
  if (material.materialType != MaterialType::Glulam || panel || !ply.custom || !grade) return false;
  // A typed width may be that much more or less than a usual one.
  const float rounding = Millimetres(0.6f), planed = Millimetres(7.6f);
  const auto isUsual = [&](float typed) {
    return std::ranges::any_of(grade->GetWidths(), [&](const WidthEntry& width) {
      return typed < width.actual + rounding && typed > width.actual - planed;
    });
  };
  return isUsual(ply.d) && (ply.b > ply.d + planed || !isUsual(ply.b)) && !HasOnlyDepthOfLaminations(ply, species);
}

bool IsGlulamOnItsSide(const WLMaterialData* catalogue, const Candidate& candidate) {
  DBSection ply = candidate.section;
  ply.b = candidate.PlyWidth();
  return IsGlulamOnItsSide(candidate.material, candidate.species, FindCatalogueGrade(catalogue, candidate), ply);
}

bool IsFlatGlulam(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade, const DBSection& ply) {
  return ply.b > ply.d && IsGlulamOnItsSide(material, species, grade, ply);
}

bool HasFewLaminations(const WLMaterialData* catalogue, const Candidate& candidate) {
  constexpr float most = 3.05f;  // a depth above three laminations was planed down from four
  if (!IsUSA() || !candidate.Is(MaterialType::Glulam) || candidate.material.glulamTable != GlulamTable::TableBOrD)
    return false;
  const float limit = most * GetLaminationThickness(candidate.section, candidate.species);
  return candidate.section.d < limit || (candidate.PlyWidth() < limit && IsGlulamOnItsSide(catalogue, candidate));
}

const DBSection* FindThreeLaminations(const WLMaterialData* catalogue, const Candidate& candidate) {
  const float depth = 3 * GetLaminationThickness(candidate.section, candidate.species), near = 0.1f;
  if (const GradeEntry* grade = FindCatalogueGrade(catalogue, candidate))
    for (const WidthEntry& width : grade->GetWidths())
      for (const SectionEntry& section : width.sections)
        if (std::fabs(section.d - depth) < near) return &section;
  return nullptr;
}

const DBSection* FindListedSize(const WLMaterialData* catalogue, const Candidate& candidate) {
  const DBSection& typed = candidate.section;
  if (!typed.custom || candidate.HasProductResistance()) return &typed;
  if (HasFewLaminations(catalogue, candidate)) return FindThreeLaminations(catalogue, candidate);
  const GradeEntry* grade = FindCatalogueGrade(catalogue, candidate);
  if (grade == nullptr) return nullptr;
  // The values of glulam depend on its depth, and those of lumber on its width. For Southern Pine this is the nominal
  // width (TQR table 4B), and for all other lumber the greater side of one ply.
  const bool glulam = candidate.Is(MaterialType::Glulam);
  const bool nominal = IsUSA() && candidate.IsLumber() && candidate.species.speciesGroup == SouthernPine;
  const auto sizeOf = [&](const DBSection& section) {
    return glulam ? section.d : nominal ? std::max(section.nominalB, section.nominalD) : GetWidth(section);
  };
  const float size = glulam    ? typed.d
                     : nominal ? std::max(GetNominalLumberSize(typed.nominalB), GetNominalLumberSize(typed.nominalD))
                               : std::max(candidate.PlyWidth(), typed.d);
  const float tolerance = Millimetres(0.6f);  // sizes are typed to the whole millimetre
  const DBSection *next = nullptr, *greatest = nullptr;
  for (const WidthEntry& width : grade->GetWidths())
    for (const SectionEntry& section : width.sections) {
      if (sizeOf(section) > size - tolerance && (!next || sizeOf(section) < sizeOf(*next))) next = &section;
      if (!greatest || sizeOf(section) > sizeOf(*greatest)) greatest = &section;
    }
  return next ? next : greatest;
}

bool IsFlatCompositeLumber(const DBMaterial& material, const DBSection& section, int plies) {
  return material.materialType == MaterialType::SCL &&
         section.b / static_cast<float>(plies) > section.d + Millimetres(1);
}

float FindDepthExponent(const WLMaterialData* catalogue, const Candidate& candidate, float depth) {
  constexpr float reference = 12, near = 0.1f;  // in; depth with a size factor of 1, and its tolerance
  constexpr float usual = 1.0f / 9;
  const auto inches = [](float size) { return FromInternalLength(size, Imperial, Scale::Inch); };
  const auto exponentOf = [&](const DBSection& section) {
    return std::log(section.CFb) / std::log(reference / inches(section.d));
  };
  const DBSection *first = nullptr, *deepest = nullptr;
  if (const GradeEntry* grade = FindCatalogueGrade(catalogue, candidate))
    for (const WidthEntry& width : grade->GetWidths())
      for (const SectionEntry& section : width.sections) {
        if (!(std::fabs(inches(section.d) - reference) > near && section.d > 0 && section.CFb > 0)) continue;
        if (!first) first = &section;
        if (!deepest || section.d > deepest->d) deepest = &section;
      }
  if (!first) return usual;
  // For a deep section the greater exponent counts, as it gives the lower strength. The exponent from a shallow
  // listed section may be too small for it, or 0.
  if (inches(depth) <= reference) return exponentOf(*first);
  const float greater = std::max(exponentOf(*first), exponentOf(*deepest));
  // In a user's own list, all factors may still be 1, as Tabwright sets them.
  return candidate.material.custom && !(greater > 0) ? usual : greater;
}
