#pragma once
// Names, marks and sizes of the sheathing materials of the country, and which fasteners fit them.
#include <span>
#include <string>
#include <vector>

#include "building/framing/Sheathing.h"

struct SheathingNames {
  const char *name, *inText, *brief;
};
SheathingNames GetSheathingNames(const ISheathing& sheathing);  // all three names are empty without a material
// Returns the number of sheathing materials in the country, including `OsbType1`, which only older files have.
int GetSheathingMaterialCount();
// US: returns the same number for materials of one family; 0 if the material is unknown.
int GetMaterialGroup(SheathingMaterial material);

// Canada: a grade mark of OSB. Marks are numbered from 1; 0 is the unknown mark.
struct PanelMark {
  const char *text, *brief;
  std::vector<float> thicknesses;
};
const std::vector<PanelMark>& GetPanelMarks();

// US: the span ratings, and the indices of those in which panels of a thickness are made, the usual one first.
std::span<const char* const> GetSpanRatings();
std::span<const int> GetSpanRatingsOfThickness(int thicknessRow);
// Returns the index of the panel's span rating: the chosen one or, if none was chosen, the usual one for
// the thickness. Returns -1 if there is none.
int GetSpanRating(const ISheathing& sheathing);

std::span<const char* const> GetSheathingOrientations();

// Returns the kinds of fasteners that fit the sheathing, in the order in which forms offer them.
std::vector<FastenerKind> GetFastenerKindsFor(const ISheathing& sheathing, int o86Edition);
// If the fasteners don't fit the sheathing, replaces them by a kind that does, whose size the design chooses. Returns
// true if that changed fasteners which had been chosen before.
bool FitFastenerKind(SheathingSide& side, int o86Edition);
bool TakesTypedSpacings(int o86Edition);  // true if any nail spacing may be entered: Canada, since O86 of 2014
// Canada: replaces fasteners that this edition of O86 doesn't have, and leaves spacings that it doesn't list to
// the design. True if anything was replaced.
bool FollowEdition(SheathingSide& side, int o86Edition);

// Canada: returns the listed thickness that is meant, even if it was entered in rounded inches.
float GetListedThickness(const ISheathing& sheathing);
std::string FormatSheathingThickness(float thickness, bool label,
                                     SheathingMaterial material = SheathingMaterial::Unset);

// Returns the length of the fastener within the framing.
float GetPenetration(const SheathingSide& side);
