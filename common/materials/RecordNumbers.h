#pragma once
// Finds species, grades and sections for the records of a building. Such a record names them by
// number, which is the place in the file, or by position among the entries in use. FirstRecord stays
// the same in every conversion; -1: not found.
#include "common/materials/WLMaterialData.h"

int GetSpeciesNumber(const MaterialEntry& material, int position);
int FindRecordPosition(const MaterialEntry& material, int speciesNumber);

// Convert the position of a grade to its number, and back. If a lay-up is given, positions count
// only the glulam grades with this lay-up.
int GetGradeNumber(const MaterialEntry& material, int speciesPosition, int gradePosition, Layup layup = Layup::Any);
int GetGradePosition(const MaterialEntry& material, int speciesNumber, int gradeNumber, Layup layup = Layup::Any);

const SpeciesEntry* GetSpeciesRecord(const MaterialEntry& material, int position);
// Returns a grade, or its alternate of this `kind`: the last alternate if none is of this kind. -1: the grade itself.
const GradeEntry* GetGradeRecord(const MaterialEntry& material, int speciesPosition, int gradePosition, int kind = -1);
const SectionEntry* GetSectionRecord(const MaterialEntry& material, int speciesPosition, int gradePosition,
                                     int sectionPosition);

// True if a grade may be offered to a member that needs this lay-up.
bool IsSelectionCompatible(const DBGrade* grade, const DBMaterial* material, Layup layup);
