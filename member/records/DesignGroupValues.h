#pragma once
// What follows from the records of the concept plan.
#include <functional>

#include "common/geometry/WPoint.h"
#include "member/records/DesignGroupRecord.h"

struct MaterialEntry;
struct WGravityDesignSettings;

inline bool IsFramingGroup(Usage kind) {
  return kind == Usage::WallStud || kind == Usage::FloorJoist || kind == Usage::RoofJoist;
}
inline bool IsUprightGroup(Usage kind) {
  return kind == Usage::Column || kind == Usage::WallStud || kind == Usage::WallPanel;
}
inline bool IsPanelGroup(Usage kind) {
  return kind == Usage::FloorPanel || kind == Usage::RoofPanel || kind == Usage::WallPanel;
}

const MaterialEntry* FindGroupMaterial(const DesignGroupRecord& group);  // null where the catalogue lacks it

bool CanHaveFireDesign(const DesignGroupRecord& group);  // not of plies, joists or studs
bool UsesFireDesign(const DesignGroupRecord& group, const WGravityDesignSettings& settings);
inline float GetFireExposureHours(const DesignGroupRecord& group) {
  return group.fireDuration / 60;
}

// The width of floor or wall that one member of the group carries: the spacing of joists and studs, the strip of
// cross-laminated panels, one piece of a glulam deck.
float GetRecordSectionDepth(const DesignGroupRecord& group);

// From the first support to the last.
float ConceptMemberPlanLength(const BEAM& member, const std::function<WPoint(const GRIDPOINT&)>& locate);
