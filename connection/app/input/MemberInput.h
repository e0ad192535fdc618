#pragma once
// The input of a connection's members, one member at a time and without any window. It says what is offered, enabled
// and refused. Entries go straight into the worksheet, which always uses millimetres and kilonewtons.
#include <map>
#include <optional>

#include "common/materials/MaterialDatabase.h"
#include "connection/app/document/ConnectionDesign.h"
#include "connection/app/input/MemberSizes.h"

// The first value that the user still has to enter before the connection can be designed.
struct MissingInput {
  int member = 0;
  int control = 0;     // control in which the user has to enter the missing value
  int statusText = 0;  // text for the status bar; 0: none
};

// Returns the texts with these numbers as a list. No text is selected if `selected` is outside the list.
ChoiceList ListTexts(std::initializer_list<int> texts, int selected);

class JointMemberInput {
 public:
  // Edits the members of `design`, which must have a connector. New members get default values.
  explicit JointMemberInput(ConnectionDesign& design);

  int GetSelectedMember() const { return selectedMember_; }
  void SelectMember(int member);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  int GetPrompt(int control) const;  // number of the text for the status bar; 0: none
  // Updates the texts of all member sizes in the worksheet to the current units, and tells
  // the design whether the input is complete.
  void SaveInput();
  std::optional<MissingInput> FindMissingInput() const;

 private:
  // References to all data of one member in the worksheet.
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
    int label1 = 0, label2 = 0;  // numbers of the texts that label the forces
  };
  bool HasMember() const;
  Joined GetJoined(int member) const;
  Joined GetSelected() const { return GetJoined(selectedMember_); }
  const MemberLayout& GetLayout() const { return design_.GetLayout(); }
  const MemberInputFormat& GetFormat() const { return design_.GetSettings().inputFormat; }
  void SetDefaults(const Joined& joined);
  void CopyToSecondaryMembers();
  std::optional<MissingInput> ValidateInput(int member) const;

  // Functions for the material and the sizes, in MemberInputMaterial.cpp.
  std::vector<DatabaseListEntry> ListMaterials(const Joined& joined) const;
  const MaterialDatabase* GetDatabase(const CMaterial& material) const;  // null: no database, or it can't be read
  void ForgetChangedDatabases() const;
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

  // Functions for the position and the service conditions, in MemberInputConditions.cpp.
  enum class EndType { Unknown, Overhang, Inset, Extended, Overlap };
  std::vector<EndType> ListEndTypes() const;
  EndType GetEndType() const;
  FieldStates DescribePosition() const;
  FieldStates DescribeConditions() const;
  Refusal ApplyPosition(const FieldEntry& entry);
  Refusal ApplyConditions(const FieldEntry& entry);
  static void RenewServiceCode(CMaterial& material);

  // Functions for the forces and their durations, in MemberInputLoads.cpp.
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
  // true: the user chose an inset, which is stored as a negative offset. An offset of 0
  // has no sign that could show this choice.
  bool insetChosen_ = false;
  struct OpenedDatabase {
    std::string path;
    FileStamp state;                           // of the file when it was read
    std::optional<MaterialDatabase> database;  // empty: the file can't be read
  };
  mutable std::map<std::string, OpenedDatabase> databases_;  // by file name
};
