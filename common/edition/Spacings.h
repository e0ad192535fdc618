#pragma once
// Standard spacings of joists and studs, and the fire ratings that forms offer.
#include <span>

#include "common/materials/MaterialCodes.h"
#include "common/text/ChoiceList.h"

// Inches or millimetres; five entries.
int GetSpacingTableEntry(int position, UNIT_SYSTEM system, REGION region = Region);
int GetStandardSpacingCount();  // 3, or 5 in some editions

// Stored length.
float GetDefaultSpacing(Usage usage, MaterialType type);

// Canada: a standard spacing of the other unit system becomes that of `system`, 406.4 mm (16 in) 400 mm and back. Any
// other stays.
float SnapSpacing(float spacing, UNIT_SYSTEM system);

// The standard spacings in display units, with the edition's own among them. `fewer`: so many less.
ChoiceList SpacingChoices(MaterialType type, int fewer = 0);

struct FireRating {
  float minutes;
  const char* text;
};
std::span<const FireRating> GetFireRatings();
int FindFireRatingIndex(float minutes);                           // one hour where it is not listed
ChoiceList FireRatingChoices(float minutes, bool brief = false);  // the brief list has three lines

// Numbers of exposed sides that a form offers, in its order.
std::span<const int> GetFireExposureChoices(Usage usage, MaterialType type, ProductCode product, int fireMethod);
