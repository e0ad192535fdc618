#pragma once
// The design groups of a plan. Members of a group have the same material, criteria and section.
#include <optional>
#include <string_view>

#include "common/units/Units.h"
#include "member/model/joist/WFloor.h"
#include "member/records/DesignGroupValues.h"
#include "memberapp/concept/ConceptPlan.h"
#include "memberapp/concept/edit/PlanEdit.h"

class CArchive;
class WDefaultMembers;
class WMember;
struct WSSavedSettings;
struct WSSettings;

// Makes a group with the first material for this kind of member, or returns nothing if there is none.
std::optional<DesignGroupRecord> MakeDefaultDesignGroup(Usage kind, const WSSettings& settings,
                                                        const WDefaultMembers& defaults);
// Makes a default group for each kind that has none yet.
bool CreateDefaultDesignGroups(ConceptPlan& plan, const WSSettings& settings, const WDefaultMembers& defaults);

// Sets the material, and the default plies, load sharing and deflection limits for it.
void StartGroupMaterial(DesignGroupRecord& group, const MaterialEntry& material, const WSSettings& settings);
// Makes sure that the group has plies, I-joist data and a floor only if its
// material needs them. Files may be inconsistent.
void FitGroupToMaterial(DesignGroupRecord& group, const WSSavedSettings& settings);
// Replaces standard spacings by those of the other unit system, such as 16 in by 400 mm.
void SnapGroupSpacings(ConceptPlan& plan, UNIT_SYSTEM system);
// Returns the creep factor for the deflections of a group. Usually this is the factor in the settings, which is the
// same for all groups. But wet wood and CLT creep more than that, and get their own greater factor.
float GetGroupCreepFactor(const WMember& member, const WSSettings& settings);

// Returns the slot of the group with this name for this kind of item, or NoSlot.
int FindDesignGroup(const ConceptPlan& plan, std::string_view name, PlanItemKind family);
std::vector<PlanItem> GetGroupMembers(const ConceptPlan& plan, int group);
PlanEdit DeleteDesignGroup(ConceptPlan& plan, int group);  // refused while the group has members

// Returns a message with the groups whose material the catalogue lacks, or an empty text.
std::string CheckGroupMaterials(const ConceptPlan& plan);
// Returns a message if the catalogue lacks the material, species or grade of a group, or an empty text.
std::string FindMissingProduct(const DesignGroupRecord& group);

struct GroupWood {
  std::string species, grade;
};
GroupWood GetGroupWood(const DesignGroupRecord& group);

// The species and grade of a group by name. Groups only store numbers. After a change of the database these may stand
// for another species or grade, so files also store the names of wood from the user's own databases.
struct NamedWood {
  int32_t group = 0;
  GroupWood wood;
  void Serialize(CArchive& archive);
};
std::vector<NamedWood> NameOwnWood(const ConceptPlan& plan);
// Looks up the stored names of species and grades in the database, and gives the groups the numbers that these have
// there now. Returns a message with the groups whose wood no longer exists.
std::string KeepOwnWood(ConceptPlan& plan, const std::vector<NamedWood>& named);

// True if a group of I-joists uses this floor assembly.
bool HasGroupOnFloor(const ConceptPlan& plan, const std::string& floorName);
// Returns the floor assemblies that Canadian I-joists use. Files store them too, since the library of another user may
// not have them.
WFloorArray GetFloorsInUse(const ConceptPlan& plan);
// Adds the floor assemblies that came with a file to the library. Groups of Canadian I-joists whose assembly is still
// missing get the first one of the library if the user agrees. Returns false if the user doesn't.
bool CheckVibrationFloors(ConceptPlan& plan, const WFloorArray& cameWithFile);
