#pragma once
// What the floor dialog edits until OK: a copy of the library of floor
// assemblies, or the joist's own floor if it has one.
#include <functional>
#include <map>

#include "memberapp/choices/floors/FloorRules.h"

class FloorDraft {
 public:
  FloorDraft(const WFloorArray& library, const WIJoist& joist, const IJoistOwner& owner);

  std::function<bool(const std::string& name)> isInUse;  // by other joists; such a floor can't be deleted

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  // Checks the names before OK, and may ask the user. An empty refusal means that the user has said no.
  Refusal CheckFloorNames() const;

  const WFloor& GetCurrentFloor() const { return floors_[current_].floor; }
  // Returns the floors. The default for new files comes first.
  WFloorArray GetLibrary() const;
  std::map<std::string, std::string> GetNewNames() const;  // of renamed floors, by their old names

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
