#pragma once
// The design groups of a plan: members of one group share material, criteria and section.
#include <optional>
#include <string_view>

#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

class WDefaultMembers;
struct MaterialEntry;
struct WSSettings;

// "Beam1" with the first material of its kind; nothing where the kind has no material.
std::optional<DesignGroupRecord> MakeDefaultDesignGroup(Usage kind, const WSSettings& settings,
                                                        const WDefaultMembers& defaults);
// For the kinds that have no group yet.
void CreateDefaultDesignGroups(ConceptPlan& plan, const WSSettings& settings, const WDefaultMembers& defaults);

int FindDesignGroup(const ConceptPlan& plan, std::string_view name, PlanItemKind family);  // or NoSlot
std::vector<PlanItem> GetGroupMembers(const ConceptPlan& plan, int group);
PlanEdit DeleteDesignGroup(ConceptPlan& plan, int group);  // refused while it has members

const MaterialEntry* FindGroupMaterial(const DesignGroupRecord& group);  // null where the catalogue lacks it
// The message that names the groups whose material the catalogue lacks; empty when all are there.
std::string CheckGroupMaterials(const ConceptPlan& plan);
// Canadian I-joist floors whose assembly the library lacks get its first one. False: the user would rather not.
bool CheckVibrationFloors(ConceptPlan& plan);
