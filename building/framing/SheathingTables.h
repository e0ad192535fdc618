#pragma once
// What sheathing is made of: names, marks and sizes of the country's materials, and what fastens them.
#include <span>
#include <string>
#include <vector>

#include "building/framing/Sheathing.h"

struct SheathingNames {
  const char *name, *inText, *brief;
};
SheathingNames GetSheathingNames(const ISheathing& sheathing);  // empty ones without a material
int GetSheathingMaterialCount();                                // of the country; `OsbType1` is only in older files
// US: of one family; 0 for other numbers.
int GetMaterialGroup(SheathingMaterial material);

// Canada: grade marks of OSB, from 1; 0 is unknown.
struct PanelMark {
  const char *text, *brief;
  std::vector<float> thicknesses;
};
const std::vector<PanelMark>& GetPanelMarks();

// US: span ratings, and those that come in a thickness; the first is the usual one.
std::span<const char* const> GetSpanRatings();
std::span<const int> GetSpanRatingsOfThickness(int thicknessRow);
int GetSpanRating(const ISheathing& sheathing);  // where none is chosen the usual one; -1 when there is none

std::span<const char* const> GetSheathingOrientations();

// In the order in which a form offers them.
std::vector<FastenerKind> GetFastenerKindsFor(const ISheathing& sheathing, int o86Edition);
// Fasteners that don't go with the panel give way to others, whose size the design chooses. Whether it had any.
bool FitFastenerKind(SheathingSide& side, int o86Edition);
bool TakesTypedSpacings(int o86Edition);  // of nails: Canada, since O86 of 2014
// Canada: so do nails that the edition doesn't know, and spacings.
bool FollowEdition(SheathingSide& side, int o86Edition);

// Canada: the listed thickness that this one stands for, also where it was typed in inches.
float GetListedThickness(const ISheathing& sheathing);
std::string FormatSheathingThickness(float thickness, bool label,
                                     SheathingMaterial material = SheathingMaterial::Unset);

// What of the fastener is in the framing.
float GetPenetration(const SheathingSide& side);
