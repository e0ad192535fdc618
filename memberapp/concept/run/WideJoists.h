#pragma once
// Joists that are far apart brace a beam only at the places where they stand. They also press on single places of the
// beam or wall below, although members are designed for joist loads that are spread evenly along them. These functions
// return the bracing, and the loads for single places.
#include "memberapp/concept/run/LoadPath.h"

// Increases the load of joists or studs that are farther apart than the studs or joists below them, since one of these
// may carry a whole member above. `spacing`: the distance of the lower ones. Returns false if the load stays as it is.
bool GatherOnOne(CarriedLoad& load, double spacing);

// A joist on a beam whose place may govern the design of this beam.
struct SingleJoistPlace {
  double at;
  PlanRange span;  // the span or cantilever of the beam on which the joist lies
  // True if the joist lies almost on a support. Then only its effect on shear counts: a beam of a section that has to
  // resist all loads near its supports has the greatest shear there.
  bool besideSupport = false;
};
// Returns places near the middle of each span, the free ends of the beam, and the places next to its supports. `depth`:
// that of the beam's section. Leaves out spans that have no joists far apart.
std::vector<SingleJoistPlace> ListJoistPlaces(const MemberTask& beam, double depth);
// A part of a beam on which joists stand at this spacing. 0: a panel or a wall lies on the whole part.
struct BracedPart {
  PlanRange range;
  double spacing = 0;
};
// Returns the greatest distance of the joists that brace the top edge of a beam, or 0 if they are so close everywhere
// that they brace the whole edge. The distance is horizontal, but on a sloped beam, joists are only close if they are
// along its slope. Where nothing stands on the beam, the plan doesn't tell how the edge is braced: these
// parts don't count.
float GetTopSupportSpacing(const std::vector<BracedPart>& parts, double slopeCosine);
// Returns the loads of the beam if one joist lies at this place, and the others at their spacing from it.
CarriedLoads PlaceJoists(const CarriedLoads& loads, const BEAM& beam, const SingleJoistPlace& place);
