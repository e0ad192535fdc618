#pragma once
// What the floor dialog edits until OK: a copy of the library of floor
// assemblies, or the joist's own floor if it has one.
#include <functional>
#include <map>

#include "memberapp/choices/floors/FloorRules.h"

class FloorDraft {
 public:
  FloorDraft(const WFloorArray& library, const WIJoist& joist, const IJoistOwner& owner);

  // True if other joists use the floor with this name. It can't be deleted then.
  std::function<bool(const std::string& name)> isInUse;

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  // Has to be called before the dialog closes with OK. Returns a refusal if two floors have the same name. If the user
  // has renamed floors, asks whether to keep the new names, and returns a refusal without a text if the answer is no.
  Refusal CheckFloorNames() const;

  const WFloor& GetCurrentFloor() const { return floors_[current_].floor; }
  // Returns the library as the user has changed it. The first floor is the default for new files.
  WFloorArray GetLibrary() const;
  // Returns the new names of the floors that were renamed, by their old names.
  std::map<std::string, std::string> GetNewNames() const;

 private:
  struct DraftFloor {
    WFloor floor;
    std::string oldName = {};  // empty: the user has added this floor in the dialog
  };

  FieldStates DescribeLibrary() const;
  Refusal Enter(const FieldEntry& entry);
  bool Has(bool predefined) const;
  const DraftFloor* Find(const std::string& name) const;
  void ShowKind(bool predefined);
  Refusal OnFloorName(const FieldEntry& entry);
  void OnAddFloor();
  Refusal OnDeleteFloor();

  IJoistOwner owner_;
  std::vector<DraftFloor> floors_;
  size_t current_ = 0, default_ = 0;
  bool addAsCopy_ = false;
};
