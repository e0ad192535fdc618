#pragma once
// The wood of studs, as what is fastened to them needs it.

class IProduct;

int GetSpeciesGroup(const IProduct& stud);  // -1: not known
// Specific gravity; 0 where the species is not known. That of machine-graded lumber is its grade's.
float GetFramingGravity(const IProduct& stud);
// The strength across the grain of a plate of the same lumber, which lies flat. 0 where the grade is not known.
float GetPlateStrength(const IProduct& stud);
