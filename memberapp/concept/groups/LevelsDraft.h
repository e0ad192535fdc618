#pragma once
// The dialog "Floor and Roof Levels" without its window. It works on a copy of the plan, so Cancel undoes all of it.
#include "common/text/FieldState.h"
#include "memberapp/concept/ConceptPlan.h"

namespace LevelsForm {
enum : int { Form = 8, Elevation = 5379, List = 13313, Add = 13314, Modify = 13315, Delete = 13316, Copy = 1431 };
}

class LevelsDraft {
 public:
  LevelsDraft(ConceptPlan plan, int level);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  bool HasNewElevation() const;  // typed, and not that of the selected level

  ConceptPlan plan;
  int selected = 0;
  bool changed = false;

 private:
  void Select(int level);
  float ReadElevation() const;  // as the list will show it; 0 where it is no length
  bool CanCopy() const;         // the typed elevation lies next to the selected level
  Refusal Add();
  Refusal Modify();
  Refusal Delete();

  std::string typed_;
  bool copy_ = true;
};
