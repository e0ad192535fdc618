#pragma once
// Finds which members of a plan support others. This depends only on their positions and on the load-transfer
// numbers of beams: if two beams cross, the one with the higher number bears on the other. The order in which the
// user entered the members doesn't matter.
#include <optional>

#include "memberapp/concept/PlanIndex.h"

// Updates the supports of beams and joist areas, the heights of columns and walls, and the outlines of area loads,
// which may cross after a gridline has moved. Functions that edit the plan call this. Call it yourself after changing
// the load-transfer number of a design group: beams only rest on beams whose group has a lower number.
void UpdatePlanSupports(ConceptPlan& plan, int fromLevel = 0);

// A member or load that isn't properly supported.
struct PlanFault {
  PlanItem item;
  std::string reason;  // why it isn't properly supported; empty if `item` says enough
  // Returns the message about this fault. `pattern`: a text with places for the kind and the
  // name, such as ConceptText::NotSupported.
  std::string Describe(const ConceptPlan& plan, int pattern) const;
};
std::optional<PlanFault> ValidateConceptPlan(const ConceptPlan& plan);

// A beam with the gridpoints at which it is supported now, and its free ends. `refusal`: says why the
// beam can't be supported; empty if it can.
struct SupportedBeam {
  BEAM beam;
  std::string refusal;
};
SupportedBeam FindBeamSupports(const PlanIndex& index, const BEAM& beam, int ownSlot);
// Returns the column or beam below one of the beam's points, or nothing at a free end.
std::optional<PlanItem> FindBeamSupport(const PlanIndex& index, int beam, int point);

// True if the beam meets a wall at a place without a column. Only columns and other beams support a beam, so it brings
// no load onto the wall there.
bool PassesWall(const PlanIndex& index, int beam);

// True if the beam crosses another beam at the same height, or one of them ends at the side of the other, although
// neither supports the other and no column stands there.
bool PassesBeam(const PlanIndex& index, int beam);

// True if another beam or wall of the level lies on this line. `own`: the member to ignore.
bool OverlapsMember(const PlanIndex& index, const PlanSegment& segment, int level, PlanItem own);

struct VerticalSupport {
  // The member on a level below that carries the column or wall. Empty: the column or wall stands on the ground.
  std::optional<PlanItem> carrier;
  std::optional<PlanItem> obstruction;  // a member below the wall, if it can't carry the wall
  int carryingEdge = 0;                 // if a joist area is the carrier: index of its side below the start of the wall
  float startHeight = 0, endHeight = 0;
};
VerticalSupport FindVerticalSupport(const PlanIndex& index, const BEAM& columnOrWall);
