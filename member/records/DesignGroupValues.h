#pragma once
// Derives values, such as the material of a group or the length of a member, from the records of a concept mode plan.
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

const MaterialEntry* FindGroupMaterial(const DesignGroupRecord& group);  // null if the catalogue doesn't have it

bool CanHaveFireDesign(const DesignGroupRecord& group);  // false for built-up members, joists and studs
bool UsesFireDesign(const DesignGroupRecord& group, const WGravityDesignSettings& settings);
inline float GetFireExposureHours(const DesignGroupRecord& group) {
  return group.fireDuration / 60;
}

// Returns a width, not a depth: that of the floor or wall that one member of the group carries. This is the spacing of
// joists and studs, the strip width of cross-laminated panels, or the width of one piece of a glulam deck.
float GetRecordSectionDepth(const DesignGroupRecord& group);

// Returns the length in plan from the first support to the last.
float ConceptMemberPlanLength(const BEAM& member, const std::function<WPoint(const GRIDPOINT&)>& locate);
