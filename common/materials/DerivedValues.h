#pragma once
// What the catalogue computes from the stored values of species and sections, in the stored units of the program.
#include <string_view>

#include "common/materials/MaterialRecords.h"

// Moment of inertia, section modulus, stiffness and resistances. `grade` may be null.
void ComputeSectionProperties(DBSection& section, const DBGrade* grade, MaterialType type);

// Between two sections: x = 0 the first, 1 the second.
DBSection InterpolateSection(const DBSection& first, const DBSection& second, float x);

// Unit weight and oven-dry gravity from the stored value.
void ComputeDensity(DBSpecies& species, MaterialType type);
// Unit weight of wood of this oven-dry gravity at 12 % moisture content: US glulam, whose grades hold the gravity.
float GetUnitWeightByGravity(float gravity);
// Unit weight of a member: of its grade, where that holds a gravity, else of its species.
float GetUnitWeight(const DBSpecies& species, const DBGrade* grade, MaterialType type);

// D.Fir-L 0, Hem-Fir 1, Spruce-Pine-Fir 2, Northern 3; -1 when a grade is needed and not given. An empty name stands
// for the species' own: in Canadian files a stored 0 leaves the group to its first letter.
int GetSpeciesGroupByGravity(const DBSpecies& species, std::string_view name, MaterialType type, const DBGrade* grade);
constexpr int ChosenDouglasFir = 4;  // is stored for D.Fir-L under any other name
