#pragma once
// Rules for the construction of a wall: the values that a form may offer for a side, and the effects of a choice on
// other values. The design chooses values that are 0.
#include <optional>
#include <vector>

#include "building/walls/WallConstruction.h"

struct LayoutDesignSettings;

// Returns the possible directions of the sheathing. Panels are horizontal or
// vertical, boards of lumber may also be diagonal.
std::vector<SheathingOrientation> GetOrientationsFor(const ISheathing& sheathing);
// Returns the numbers of plies that plywood of this thickness can have, each reduced by 2; none for other panels.
std::vector<int> GetPliesFor(const ISheathing& sheathing);
// Canada: returns the OSB marks that can be chosen, as positions in GetPanelMarks(): all marks for walls, and the
// present mark if it is one for floors. Position 0 means that the mark is unknown.
std::vector<int> GetPanelMarksFor(const ISheathing& sheathing);
// US: returns the span ratings of panels with this thickness, as positions in GetSpanRatings().
std::vector<int> GetSpanRatingsFor(const ISheathing& sheathing);
// Returns the thicknesses in which this kind of panel is made. For OSB, these are the thicknesses of all marks.
std::vector<float> GetThicknessesFor(SheathingSide side);
// Returns the listed fastener sizes that suit the sheathing, whether or not the user has typed a length or diameter.
std::vector<int> GetFastenerSizesFor(const SheathingSide& side);
// Returns the diameters of the available nails, or of those with the typed length. Nails that
// are too thick for the panel are left out.
std::vector<float> GetDiametersFor(const SheathingSide& side, int o86Edition);
// Canada, since O86 of 2014: true if the panel is thick enough for the nail.
bool MayHold(const ISheathing& sheathing, float nailDiameter, int o86Edition);
// Returns the spacings that are offered for fasteners in the field of the sheathing, away from the panel edges. In
// Canada there is only one for gypsum board.
std::vector<float> GetFieldSpacingsFor(const SheathingSide& side, float studSpacing);
// US: true for panels that may be OSB, and for lath that may be staggered.
bool HasVariant(const ISheathing& sheathing);
bool MayHaveRingShank(const INailing& nailing);     // true for US nails with penny sizes
bool MayBeOverGypsum(const ISheathing& sheathing);  // true for wood panels
// Returns whether panel edges are blocked, or nothing if the user can choose. A height of 0 means that it isn't known.
std::optional<bool> GetFixedBlocking(const SheathingSide& side, float wallHeight);

enum class WallChoice {
  Other,
  Material,
  Thickness,
  PanelMark,  // mark of OSB, or number of plies of plywood
  Orientation,
  Fastener,
  FastenerSize,  // size or diameter of the fasteners
  EdgeSpacing,
  FieldSpacing,
  Lumber,  // material, species or grade of the studs
};

// How MakeConsistent adjusts a construction after a choice. It keeps values that are still
// possible, and leaves the others to the design.
struct WallConsistency {
  const LayoutDesignSettings& settings;
  bool escalatesHolddowns = false;  // true: closely spaced or thick nails require hold-downs on all segments
  float wallHeight = 0;
};
void MakeConsistent(WallConstruction& construction, WallChoice chosen, const WallConsistency& rules);
