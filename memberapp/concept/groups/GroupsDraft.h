#pragma once
// The dialog for design groups, independent of its window. It edits the groups of one kind in a copy of the plan.
#include <map>
#include <memory>

#include "common/settings/WSSettings.h"
#include "common/text/FieldState.h"
#include "member/records/DesignGroupValues.h"
#include "memberapp/concept/ConceptPlan.h"

struct WIJoist;
class WMember;

// Controls for material, sizes, spacing, load sharing and panel orientation have the numbers of ProductForm.
namespace GroupsForm {
enum : int {
  Form = 9061,
  Type = 1116,
  RoofOrStud = 1117,
  FloorOrWallPanel = 1118,
  Joists = 1119,
  Panels = 1120,
  Listed = 1115,
  Name = 13325,
  List = 13313,
  Add = 13314,
  Rename = 13315,
  Delete = 13316,
  Designed = 6401,
  FirstSupported = 6402,
  SecondSupported = 6403,
  DryService = 8975,
  LoadTransfer = 8985,
  Deflection = 5388,
  LiveLimit = 5384,
  TotalLimit = 5385,
  Creep = 1478,
  Fire = 1111,
  FireSides = 1105,
  FireDuration = 1103,
  FireProtection = 1108,
  Vibration = 8986,
  Sheathing = 11265,
  Bracing = 11266,
  Connection = 11267,
  Details = 1183,
};
}

// Refuses a name that is too long for concept files. This may be the name of a
// material, of its database file or of a floor.
Refusal CheckNameFitsFile(const std::string& name);
// True if members of this material usually have a fire rating.
bool IsUsuallyRated(const DesignGroupRecord& group);

class GroupsDraft {
 public:
  GroupsDraft(ConceptPlan plan, WSSettings settings, int group);

  DesignGroupRecord& GetGroup() { return plan.groups[selected_]; }
  const DesignGroupRecord& GetGroup() const { return plan.groups[selected_]; }
  std::string GetTitle() const;
  bool HasNewName() const { return typedName_ != GetGroup().name; }  // true if the typed name isn't in the list yet
  void GroupChanged();  // called after each change: the section that was designed for the group no longer counts

  // Makes a sample member with the values of the selected group. The functions that list choices and check entries for
  // a single member can then be used for the group too.
  std::unique_ptr<WMember> MakeMember() const;
  void TakeFloor(const WMember& member);  // takes what the user changed in the details dialog
  // Take what the user changed in the dialogs for I-joists and floor assemblies.
  Refusal TakeIJoist(const WIJoist& joist);
  // Replaces the names of floor assemblies in all groups. `newNames`: the new name of each floor, by its old name.
  void RenameFloors(const std::map<std::string, std::string>& newNames);

  FieldStates DescribeList() const;
  Refusal ApplyList(const FieldEntry& entry);
  FieldStates DescribeProduct() const;  // defined in GroupProduct.cpp
  Refusal ApplyProduct(const FieldEntry& entry);
  FieldStates DescribeCriteria() const;  // defined in GroupCriteria.cpp
  Refusal ApplyCriteria(const FieldEntry& entry);

  ConceptPlan plan;
  WSSettings settings;
  bool changed = false;

 private:
  void Select(int group);
  std::vector<int> ListGroups(Usage kind) const;
  Usage GetKindOfButton(int control) const;
  Refusal ValidateGroupName(std::string& name, int ownGroup) const;
  Refusal Add();
  Refusal Rename();
  Refusal Delete();
  bool OffersFireDesign(const WMember& member) const;
  void FollowMaterialWithFire(bool wasRated);
  Refusal ChooseProduct(const FieldEntry& entry);
  FieldStates DescribeFire(const WMember& member) const;
  FieldStates DescribeFloor(const WMember& member) const;

  int selected_ = NoSlot;
  std::string typedName_;
  std::optional<DesignGroupRecord> unedited_;  // the selected group before it was edited
  bool edited_ = false;
};
