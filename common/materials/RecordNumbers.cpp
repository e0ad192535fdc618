#include "common/materials/RecordNumbers.h"

#include "common/edition/EditionRules.h"
#include "common/units/Units.h"

namespace {

constexpr int notFound = -1;

template <class Entry>
const Entry* At(const std::vector<Entry>& entries, int position) {
  return position >= 0 && position < std::ssize(entries) ? &entries[static_cast<size_t>(position)] : nullptr;
}

bool IsListed(const MaterialEntry& material, const GradeEntry& grade, Layup layup) {
  return layup == Layup::Any || material.materialType != MaterialType::Glulam || grade.GetLayup() == layup;
}

// True if the number is that of the grade or of one of its alternates.
bool HasNumber(const GradeEntry& grade, int number) {
  for (const GradeEntry* record = &grade; record; record = record->alternate.get())
    if (record->number == number) return true;
  return false;
}

}  // namespace

int GetSpeciesNumber(const MaterialEntry& material, int position) {
  if (position == FirstRecord) return position;
  const SpeciesEntry* species = GetSpeciesRecord(material, position);
  return species ? species->number : notFound;
}

int FindRecordPosition(const MaterialEntry& material, int speciesNumber) {
  if (speciesNumber == FirstRecord) return speciesNumber;
  for (const SpeciesEntry& species : material.GetSpecies())
    if (species.number == speciesNumber) return species.index;
  return notFound;
}

int GetGradeNumber(const MaterialEntry& material, int speciesPosition, int gradePosition, Layup layup) {
  if (gradePosition == FirstRecord) return gradePosition;
  const SpeciesEntry* species = GetSpeciesRecord(material, speciesPosition);
  if (!species) return notFound;
  for (const GradeEntry& grade : species->grades)
    if (IsListed(material, grade, layup) && gradePosition-- == 0) return grade.number;
  return notFound;
}

int GetGradePosition(const MaterialEntry& material, int speciesNumber, int gradeNumber, Layup layup) {
  if (gradeNumber == FirstRecord) return gradeNumber;
  const SpeciesEntry* species = GetSpeciesRecord(material, FindRecordPosition(material, speciesNumber));
  if (!species) return notFound;
  int position = 0;
  for (const GradeEntry& grade : species->grades) {
    if (!IsListed(material, grade, layup)) continue;
    if (HasNumber(grade, gradeNumber)) return position;
    ++position;
  }
  return notFound;
}

const SpeciesEntry* GetSpeciesRecord(const MaterialEntry& material, int position) {
  return At(material.GetSpecies(), position == FirstRecord ? 0 : position);
}

const GradeEntry* GetGradeRecord(const MaterialEntry& material, int speciesPosition, int gradePosition, int kind) {
  const SpeciesEntry* species = GetSpeciesRecord(material, speciesPosition);
  const GradeEntry* grade = species ? At(species->grades, gradePosition == FirstRecord ? 0 : gradePosition) : nullptr;
  while (grade && kind != -1 && grade->gradeKind != kind && grade->alternate) grade = grade->alternate.get();
  return grade;
}

const SectionEntry* GetSectionRecord(const MaterialEntry& material, int speciesPosition, int gradePosition,
                                     int sectionPosition) {
  const GradeEntry* grade = GetGradeRecord(material, speciesPosition, gradePosition);
  if (!grade || sectionPosition < 0) return nullptr;
  if (sectionPosition == FirstRecord) sectionPosition = 0;
  for (const WidthEntry& width : grade->GetWidths()) {
    if (sectionPosition < std::ssize(width.sections)) return At(width.sections, sectionPosition);
    sectionPosition -= static_cast<int>(width.sections.size());
  }
  return nullptr;
}

bool IsSelectionCompatible(const DBGrade* grade, const DBMaterial* material, Layup layup) {
  return !grade || !material || material->materialType != MaterialType::Glulam || IsCanada() || layup == Layup::Any ||
         HasEditionProductFlag(material, false) || grade->GetLayup() == layup;
}
