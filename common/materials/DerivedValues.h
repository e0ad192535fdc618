#pragma once
// Values that the catalogue computes from the stored ones of species and sections, in the stored units of the program.
#include <string_view>

#include "common/materials/MaterialRecords.h"

// Computes moment of inertia, section modulus, stiffness and resistances. `grade` may be null.
void ComputeSectionProperties(DBSection& section, const DBGrade* grade, MaterialType type);

// Interpolates between two sections: x = 0 is the first, 1 the second.
DBSection InterpolateSection(const DBSection& first, const DBSection& second, float x);

// Computes unit weight and oven-dry specific gravity from the stored value.
void ComputeDensity(DBSpecies& species, MaterialType type);
// Returns the unit weight at 12 % moisture content of wood with this oven-dry gravity. Used for
// US glulam, whose grades have the gravity.
float GetUnitWeightByGravity(float gravity);
// Returns the unit weight of a member: by its grade if that has a gravity, otherwise by its species.
float GetUnitWeight(const DBSpecies& species, const DBGrade* grade, MaterialType type);

// Returns the species group: D.Fir-L 0, Hem-Fir 1, Spruce-Pine-Fir 2, Northern 3; -1 if a grade is needed
// but not given. If `name` is empty, the name in `species` is used. If a Canadian file has 0 as the
// group, the first letter of the name decides.
int GetSpeciesGroupByGravity(const DBSpecies& species, std::string_view name, MaterialType type, const DBGrade* grade);
constexpr int ChosenDouglasFir = 4;  // species group of D.Fir-L in files that give it another name
