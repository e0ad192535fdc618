#pragma once
// Properties of the wood of studs on which the strength of fasteners and plates depends.

class IProduct;

int GetSpeciesGroup(const IProduct& stud);  // returns -1 if the group is unknown
// Returns the specific gravity of the studs, or 0 if it is unknown. For machine-graded lumber it depends on the grade.
float GetFramingGravity(const IProduct& stud);
// Returns the strength in compression perpendicular to grain of a plate of the same lumber,
// which lies flat; 0 if the grade is unknown.
float GetPlateStrength(const IProduct& stud);
