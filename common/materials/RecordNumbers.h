#pragma once
// Species, grades and sections of a material as the records of a building name them: by number, the place in the file,
// or by position, the place among those in use. FirstRecord passes through every translation; -1: not found.
#include "common/materials/WLMaterialData.h"

int GetSpeciesNumber(const MaterialEntry& material, int position);
int FindRecordPosition(const MaterialEntry& material, int speciesNumber);

// With a lay-up the grades of glulam are counted as a list shows them that offers only this one.
int GetGradeNumber(const MaterialEntry& material, int speciesPosition, int gradePosition, Layup layup = Layup::Any);
int GetGradePosition(const MaterialEntry& material, int speciesNumber, int gradeNumber, Layup layup = Layup::Any);

const SpeciesEntry* GetSpeciesRecord(const MaterialEntry& material, int position);
// The alternate of this kind; -1 or none such: the first record, or the last.
const GradeEntry* GetGradeRecord(const MaterialEntry& material, int speciesPosition, int gradePosition, int kind = -1);
const SectionEntry* GetSectionRecord(const MaterialEntry& material, int speciesPosition, int gradePosition,
                                     int sectionPosition);

// Whether a grade may be offered to a member that wants this lay-up.
bool IsSelectionCompatible(const DBGrade* grade, const DBMaterial* material, Layup layup);
