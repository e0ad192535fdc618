#pragma once
// Computes the deflection of a full-height segment under shear, in stored units:
// 2 v h³ / (3 E A b) + v h / G + k h en + h da / b, or with v h / Ga in place of the second and third term.
// US books write the first term as 8 v h³ / (E A b) and the third as 0.75 h en, with lengths in feet.
#include "building/capacity/SideStiffness.h"

struct DeflectionCase {
  const BySide<SideBehaviour>& sides;
  BySide<bool> counts{true, true};  // false: the segment is too slender for this side to count
  float unitShear = 0;
  float height = 0;                  // h: height of the segment in all terms but bending
  float bendingHeight = 0;           // height in the bending term, which differs in force-transfer walls; 0: `height`
  float length = 0;                  // b: length of the segment
  float modulus = 0, chordArea = 0;  // E and A of the end studs
  float bendingStiffness = 0;        // E I; 0: E A b² / 2
  float upperMoment = 0;             // moment from the storeys above, at the top of the segment
  bool fourTerm = false;
  bool sidesAdd = false;  // three-term equation: adds the stiffness of both sides, even if they are built differently
};

// Returns the deflection of a segment term by term, without the term of the hold-down. Sets `noPublishedValue`
// if a stiffness or a nail slip isn't known.
DeflectionSteps GetShearDeflection(const DeflectionCase& which);

// Adds the term of the hold-down, and the total. Fibreboard segments that are higher than long deflect more.
void AddHolddownTerm(DeflectionSteps& steps, const EndDisplacement& displacement, float lever, bool fibreboard);
