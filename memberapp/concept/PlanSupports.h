#pragma once
// What carries what in a plan. Found from the geometry alone, so neither zoom nor the order of entry counts.
#include <optional>

#include "memberapp/concept/PlanIndex.h"

// Brings the records up to date: the supports of beams and joist areas, the heights of columns and walls, the outlines
// of area loads, which a moved gridline may cross. The editing operations do it themselves; call it after changing a
// design group (its load-transfer number).
void UpdatePlanSupports(ConceptPlan& plan, int fromLevel = 0);

// The first member or load that is not properly supported.
struct PlanFault {
  PlanItem item;
  std::string reason;  // may be empty
  // `pattern` takes the kind and the name: ConceptText::NotSupported, ConceptText::GridlineMoveInvalid.
  std::string Describe(const ConceptPlan& plan, int pattern) const;
};
std::optional<PlanFault> ValidateConceptPlan(const ConceptPlan& plan);

// The beam with the points and free ends that its supports give it now; else why it cannot stand.
struct SupportedBeam {
  BEAM beam;
  std::string refusal;
};
SupportedBeam FindBeamSupports(const PlanIndex& index, const BEAM& beam, int ownSlot);
// The column or beam under one of its points; nothing under a free end.
std::optional<PlanItem> FindBeamSupport(const PlanIndex& index, int beam, int point);

// Whether it meets a wall without a column there: it hands nothing on to the wall.
bool PassesWall(const PlanIndex& index, int beam);

// Whether a beam or wall of the level, other than `own`, lies in that line.
bool OverlapsMember(const PlanIndex& index, const PlanSegment& segment, int level, PlanItem own);

struct VerticalSupport {
  std::optional<PlanItem> carrier;      // on a level below; nothing: it stands on the ground
  std::optional<PlanItem> obstruction;  // lies under a wall and cannot carry it
  int carryingEdge = 0;                 // of a joist area
  float startHeight = 0, endHeight = 0;
};
VerticalSupport FindVerticalSupport(const PlanIndex& index, const BEAM& columnOrWall);
