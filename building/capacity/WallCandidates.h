#pragma once
// Lists the values from which a sheathed side can be composed, such as panel thicknesses and nail sizes, from light to
// heavy. The design tries them, and forms offer them. The lists contain what is sold or tabulated for the material,
// whether or not it is strong enough for the wall.
#include <vector>

#include "building/walls/WShearWall.h"

struct LayoutDesignSettings;

std::vector<float> GetThicknessCandidates(const SheathingSide& side);
// Returns fastener sizes for the thickness of the side, or for all thicknesses if that is left to the design.
std::vector<int> GetFastenerCandidates(const SheathingSide& side);
std::vector<float> GetEdgeSpacingCandidates(const SheathingSide& side);
std::vector<float> GetFieldSpacingCandidates(const SheathingSide& side, float studSpacing);
// Returns stud spacings from wide to narrow that the sheathing of both sides may span.
std::vector<float> GetStudSpacingCandidates(const std::array<SheathingSide, 2>& sides);
// Canada: if the number of plies of plywood or the mark of OSB is open, sets it by the panel's thickness. Plywood gets
// the first number of plies that the table of stiffnesses lists for this thickness. OSB gets the strongest mark for
// walls that is made in this thickness, or a mark for floors if there is none.
void ChoosePanel(ISheathing& sheathing);

// Canada: true if a wall has segments without hold-downs, and the settings restrict the sheathing of such walls.
bool IsPartialHolddownArrangement(const WShearWall& wall, const LayoutDesignSettings& settings);
// Returns the materials that a form offers for one side of this wall.
std::vector<SheathingMaterial> GetMaterialCandidates(const WShearWall& wall, int side,
                                                     const LayoutDesignSettings& settings);

// The values of a sheathed side that the user left open, so that the design chooses them.
struct OpenValues {
  bool thickness = false, fastener = false, edgeSpacing = false, fieldSpacing = false;
  explicit OpenValues(const SheathingSide& side);
  bool Any() const { return thickness || fastener || edgeSpacing || fieldSpacing; }
};
