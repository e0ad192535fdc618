#pragma once
// The dialog for floor and roof levels, independent of its window. It edits a copy
// of the plan, so Cancel undoes everything.
#include "common/text/FieldState.h"
#include "memberapp/concept/ConceptPlan.h"

namespace LevelsForm {
enum : int { Form = 8, Elevation = 5379, List = 13313, Add = 13314, Modify = 13315, Delete = 13316, Copy = 1431 };
}

class LevelsDraft {
 public:
  LevelsDraft(ConceptPlan plan, int level);

  // False while a text such as "12 1/2" is only typed in part.
  static bool IsElevation(const std::string& typed);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  bool HasNewElevation() const;  // true if the entered elevation differs from that of the selected level

  ConceptPlan plan;
  int selected = 0;
  bool changed = false;

 private:
  void Select(int level);
  // Returns the entered elevation, rounded as in the list of levels. Returns 0 if the text isn't a length.
  float ReadElevation() const;
  // True if the entered elevation lies directly above or below the selected level. Only then can the new level get
  // copies of the members of the selected one.
  bool CanCopy() const;
  Refusal Add();
  Refusal Modify();
  Refusal Delete();

  std::string typed_;
  bool copy_ = true;
};
