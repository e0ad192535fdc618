#pragma once
// The standard spacings of joists and studs, and the fire ratings that forms offer.
#include <span>

#include "common/materials/MaterialCodes.h"
#include "common/text/ChoiceList.h"

// Returns one of the five standard spacings, in inches or millimetres.
int GetSpacingTableEntry(int position, UNIT_SYSTEM system, REGION region = Region);
int GetStandardSpacingCount();  // returns 3, or 5 in some editions

// Returns the initial spacing for a member type, in stored units.
float GetDefaultSpacing(Usage usage, MaterialType type);

// In Canada, replaces a standard spacing of the other unit system with that of `system`: 406.4 mm (16 in) becomes 400
// mm, and the reverse. Other spacings stay.
float SnapSpacing(float spacing, UNIT_SYSTEM system);

// Returns the standard spacings in display units, and the additional spacing of the edition. `fewer`: the number of
// greatest spacings to leave out, if the edition has five.
ChoiceList SpacingChoices(MaterialType type, int fewer = 0);

struct FireRating {
  float minutes;
  const char* text;
};
std::span<const FireRating> GetFireRatings();
int FindFireRatingIndex(float minutes);  // returns the index of 1 h if the rating isn't listed
// Returns the fire ratings for a form, and selects the one of `minutes`. `brief`: lists only the first three ratings.
ChoiceList FireRatingChoices(float minutes, bool brief = false);

// Returns the numbers of exposed sides that a form offers, in the order of its list.
std::span<const int> GetFireExposureChoices(Usage usage, MaterialType type, ProductCode product, int fireMethod);
