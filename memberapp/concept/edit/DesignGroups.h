#pragma once
// The design groups of a plan: members of one group share material, criteria and section.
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

// "Beam1" with the first material of its kind; nothing where the kind has no material.
std::optional<DesignGroupRecord> MakeDefaultDesignGroup(Usage kind, const WSSettings& settings,
                                                        const WDefaultMembers& defaults);
// For the kinds that have no group yet.
bool CreateDefaultDesignGroups(ConceptPlan& plan, const WSSettings& settings, const WDefaultMembers& defaults);

// Gives the group the material, and the plies, load sharing and deflection limits with which that starts.
void StartGroupMaterial(DesignGroupRecord& group, const MaterialEntry& material, const WSSettings& settings);
// Whether it has plies, I-joist data and a floor follows from its material; files do not always say so.
void FitGroupToMaterial(DesignGroupRecord& group, const WSSavedSettings& settings);
// Standard spacings become those of the other unit system.
void SnapGroupSpacings(ConceptPlan& plan, UNIT_SYSTEM system);
// A building has one factor for all groups, that of dry wood; wet wood and CLT creep more.
float GetGroupCreepFactor(const WMember& member, const WSSettings& settings);

int FindDesignGroup(const ConceptPlan& plan, std::string_view name, PlanItemKind family);  // or NoSlot
std::vector<PlanItem> GetGroupMembers(const ConceptPlan& plan, int group);
PlanEdit DeleteDesignGroup(ConceptPlan& plan, int group);  // refused while it has members

// The message that names the groups whose material the catalogue lacks; empty when all are there.
std::string CheckGroupMaterials(const ConceptPlan& plan);
// The message about what the catalogue lacks of the group's material, species and grade; empty when it has all.
std::string FindMissingProduct(const DesignGroupRecord& group);

struct GroupWood {
  std::string species, grade;
};
GroupWood GetGroupWood(const DesignGroupRecord& group);

// Groups hold species and grade by their numbers, which others take when a user changes his database. So those of
// users' databases are stored by name too.
struct NamedWood {
  int32_t group = 0;
  GroupWood wood;
  void Serialize(CArchive& archive);
};
std::vector<NamedWood> NameOwnWood(const ConceptPlan& plan);
// Gives the groups the numbers that their species and grades have now. The message names those whose wood is gone.
std::string KeepOwnWood(ConceptPlan& plan, const std::vector<NamedWood>& named);

// Whether a group of I-joists names that floor assembly.
bool HasGroupOnFloor(const ConceptPlan& plan, const std::string& floorName);
// The floor assemblies that Canadian I-joists name: a file holds them too.
WFloorArray GetFloorsInUse(const ConceptPlan& plan);
// Canadian I-joist floors keep those of their file. Where the library lacks one it gets the first there is. False: the
// user would rather not.
bool CheckVibrationFloors(ConceptPlan& plan, const WFloorArray& cameWithFile);
