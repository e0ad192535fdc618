#pragma once
// The input of a connection's members, one at a time and without windows: what is offered, enabled and refused. Entries
// go straight into the worksheet, which keeps millimetres and kilonewtons whatever is on display.
#include <map>
#include <optional>

#include "common/materials/MaterialDatabase.h"
#include "connection/app/document/ConnectionDesign.h"
#include "connection/app/input/MemberSizes.h"

// What a member's input still lacks.
struct MissingInput {
  int member = 0;
  int control = 0;     // in which it is to be entered
  int statusText = 0;  // 0 none
};

// The texts of these numbers; none is chosen where `selected` lies outside them.
ChoiceList ListTexts(std::initializer_list<int> texts, int selected);

class JointMemberInput {
 public:
  // The design has a connector. New members get their defaults.
  explicit JointMemberInput(ConnectionDesign& design);

  int GetSelectedMember() const { return selectedMember_; }
  void SelectMember(int member);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  int GetPrompt(int control) const;  // number of the text for the status bar, 0 none
  // Writes the size texts in the units on display, and tells the design whether the input is complete.
  void SaveInput();
  std::optional<MissingInput> FindMissingInput() const;

 private:
  // One member with all that belongs to it.
  struct Joined {
    int index;
    JoinedKind kind;
    CMember& member;
    CMaterial& material;
    CPointLoad& load;
    ConnectionItem& item;
    bool IsWood() const { return kind != JoinedKind::SteelSide && kind != JoinedKind::Concrete; }
  };
  struct LoadRules {
    bool takesForce1 = false, takesForce2 = false;
    int label1 = 0, label2 = 0;  // texts
  };
  bool HasMember() const;
  Joined GetJoined(int member) const;
  Joined GetSelected() const { return GetJoined(selectedMember_); }
  const MemberLayout& GetLayout() const { return design_.GetLayout(); }
  const MemberInputFormat& GetFormat() const { return design_.GetSettings().inputFormat; }
  void SetDefaults(const Joined& joined);
  void CopyToSecondaryMembers();
  std::optional<MissingInput> ValidateInput(int member) const;

  // MemberInputMaterial.cpp
  std::vector<DatabaseListEntry> ListMaterials(const Joined& joined) const;
  const MaterialDatabase* GetDatabase(const CMaterial& material) const;  // null: none, or unreadable
  const DatabaseSpecies* GetSpecies(const CMaterial& material) const;
  const DatabaseGrade* GetGrade(const CMaterial& material) const;
  bool HasPlyOption(const CMaterial& material) const;
  OfferedSizes GetBreadths(const Joined& joined) const;
  OfferedSizes GetDepths(const Joined& joined) const;
  void ChooseMaterial(CMaterial& material, const DatabaseListEntry& entry);
  void ChooseSpecies(CMaterial& material, int index);
  void ChooseGrade(CMaterial& material, int index);
  void UpdateSizeTexts(const Joined& joined);
  FieldStates DescribeMaterial() const;
  FieldStates DescribeSizes() const;
  Refusal ApplyMaterial(const FieldEntry& entry);

  // MemberInputConditions.cpp
  enum class EndType { Unknown, Overhang, Inset, Extended, Overlap };
  std::vector<EndType> ListEndTypes() const;
  EndType GetEndType() const;
  FieldStates DescribePosition() const;
  FieldStates DescribeConditions() const;
  Refusal ApplyPosition(const FieldEntry& entry);
  Refusal ApplyConditions(const FieldEntry& entry);
  static void RenewServiceCode(CMaterial& material);

  // MemberInputLoads.cpp
  LoadRules GetLoadRules(const Joined& joined) const;
  bool ExcludesWithdrawal() const;
  void RemoveWithdrawal();
  void SetDefaultDurations(const Joined& joined);
  bool HasValidLoad(const Joined& joined) const;
  FieldStates DescribeLoads() const;
  Refusal ApplyLoads(const FieldEntry& entry);
  int GetForcePrompt(int control) const;

  ConnectionDesign& design_;
  int selectedMember_ = 0;
  bool insetChosen_ = false;  // an offset of 0 has no sign that would say so
  mutable std::map<std::string, std::optional<MaterialDatabase>> databases_;  // by file, read when first needed
};
