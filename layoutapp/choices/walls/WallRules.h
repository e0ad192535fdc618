#pragma once
// What goes with what in the construction of a wall: what a form may offer for a side, and what follows from a choice.
// Values that are left open (0) are chosen by the design.
#include <optional>
#include <vector>

#include "building/walls/WallConstruction.h"

struct LayoutDesignSettings;

// Panels run along or up the wall, boards of lumber also across it.
std::vector<SheathingOrientation> GetOrientationsFor(const ISheathing& sheathing);
// Rows of the numbers of plies that plywood of this thickness has; none for other panels.
std::vector<int> GetPliesFor(const ISheathing& sheathing);
// Canada: rows of the marks of OSB for walls, and that of a thicker board; 0 for unknown.
std::vector<int> GetPanelMarksFor(const ISheathing& sheathing);
// US: rows of the ratings that panels of this thickness come in.
std::vector<int> GetSpanRatingsFor(const ISheathing& sheathing);
// Another thickness brings the mark of OSB that is usual for it.
std::vector<float> GetThicknessesFor(SheathingSide side);
// Rows of lengths, whatever the diameter.
std::vector<int> GetFastenerSizesFor(const SheathingSide& side);
// The diameters that nails of each length have, or of the length that was typed; none that is too thick for the panel.
std::vector<float> GetDiametersFor(const SheathingSide& side, int o86Edition);
// Canada, since O86 of 2014: whether the panel is thick enough for the nail.
bool MayHold(const ISheathing& sheathing, float nailDiameter, int o86Edition);
// Canada: gypsum board has one spacing between its edges.
std::vector<float> GetFieldSpacingsFor(const SheathingSide& side, float studSpacing);
bool HasVariant(const ISheathing& sheathing);       // US: OSB, staggered lath
bool MayHaveRingShank(const INailing& nailing);     // US: nails by penny weight
bool MayBeOverGypsum(const ISheathing& sheathing);  // a wood panel
// Whether panel edges are blocked where the user has no choice. A height of 0 is not known.
std::optional<bool> GetFixedBlocking(const SheathingSide& side, float wallHeight);

enum class WallChoice {
  Other,
  Material,
  Thickness,
  PanelMark,  // or plies
  Orientation,
  Fastener,
  FastenerSize,  // or diameter
  EdgeSpacing,
  FieldSpacing,
  Lumber,  // material, species or grade of the studs
};

// After one of these was chosen. Values that the rest still allows stay; others are left open again.
struct WallConsistency {
  const LayoutDesignSettings& settings;
  bool escalatesHolddowns = false;  // the country's design needs hold-downs on all pieces for strong sheathing
  float wallHeight = 0;
};
void MakeConsistent(WallConstruction& construction, WallChoice chosen, const WallConsistency& rules);
