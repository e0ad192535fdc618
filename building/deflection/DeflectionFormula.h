#pragma once
// The deflection of a full-height piece under shear: 2 v h³ / (3 E A b) + v h / G + k h en + h da / b, where US books
// write 8 v h³ / (E A b) and 0.75 h en, with feet. Or v h / Ga in place of the second and third term. Stored units.
#include "building/deflection/SideStiffness.h"

struct DeflectionCase {
  const BySide<SideBehaviour>& sides;
  BySide<bool> counts{true, true};  // the sides in this piece, which may be too slender for one of them
  float unitShear = 0;
  float height = 0;                  // of panels and hold-downs
  float bendingHeight = 0;           // of the end studs; other than that beside openings around which forces flow
  float length = 0;                  // b
  float modulus = 0, chordArea = 0;  // E, A
  float bendingStiffness = 0;        // E I where it isn't E A b² / 2
  float upperMoment = 0;             // of the storeys above, at the top of the piece
  bool fourTerm = false;
  bool sidesAdd = false;  // three terms: the stiffness of both sides counts in any case
};

// Every term but that of the hold-down. `noPublishedValue` where a stiffness or a slip isn't known.
DeflectionSteps GetShearDeflection(const DeflectionCase& which);

// Adds the hold-down's term and the total. Slender fibreboard gives way more.
void AddHolddownTerm(DeflectionSteps& steps, const EndDisplacement& displacement, float lever, bool fibreboard);
