#pragma once
// What may be chosen for a sheathed side, from light to heavy: for a design, and for forms, which put "by design"
// before it. Only what is sold or tabulated for the material; whether it suffices is another question.
#include <vector>

#include "building/walls/WShearWall.h"

struct LayoutDesignSettings;

std::vector<float> GetThicknessCandidates(const SheathingSide& side);
// Sizes for the thickness of the side, or for any while that is open.
std::vector<int> GetFastenerCandidates(const SheathingSide& side);
std::vector<float> GetEdgeSpacingCandidates(const SheathingSide& side);
std::vector<float> GetFieldSpacingCandidates(const SheathingSide& side, float studSpacing);
// From wide to narrow, where the sheathing of both sides may span them.
std::vector<float> GetStudSpacingCandidates(const std::array<SheathingSide, 2>& sides);
// Canada: the panel that usually has this thickness, where plies or mark are open.
void ChoosePanel(ISheathing& sheathing);

// True in Canada for a wall without hold-downs at some of its segments, where the settings restrict what such walls are
// sheathed with.
bool IsPartialHolddownArrangement(const WShearWall& wall, const LayoutDesignSettings& settings);
// Materials that a form offers for a side of an exterior or interior wall.
std::vector<SheathingMaterial> GetMaterialCandidates(const WShearWall& wall, int side,
                                                     const LayoutDesignSettings& settings);

// What of a side is left to the design.
struct OpenValues {
  bool thickness = false, fastener = false, edgeSpacing = false, fieldSpacing = false;
  explicit OpenValues(const SheathingSide& side);
  bool Any() const { return thickness || fastener || edgeSpacing || fieldSpacing; }
};
