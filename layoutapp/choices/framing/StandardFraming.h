#pragma once
// The standard beams, columns and joist areas of the library. New members are built like a standard, and the user can
// choose a standard for selected members. The user edits a copy of the library, which is saved or discarded as a whole.
#include <functional>
#include <map>

#include "building/structure/FramingEdits.h"
#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/choices/framing/FramingGroups.h"
#include "memberapp/choices/MemberInput.h"

namespace StandardForm {
enum : int {
  Group = 48740,
  List = 21076,
  InGroup = 21850,
  EditLibrary = 21070,
  Name = 48741,
  New = 21017,
  Copy = 21830,
  Delete = 21071,
  Save = 21015,
  Cancel = 21016,
};
}  // namespace StandardForm

inline const std::vector<int>& GetSelected(const LayoutInput& input, FramingKind kind) {
  return input.editor.GetSelection().*GetFramingList(kind);
}

std::string GetStandardName(const StandardWalls& library, FramingKind kind, int index);

// What the framing forms remember while they are open.
struct FramingChoices {
  StandardWalls* library = nullptr;  // null: no standards are offered
  int* current = nullptr;            // the standard for new members
  // The angle of new beams and joist areas. If `kept` is set, a beam also keeps its angle when the user moves one end.
  DrawnAngle* drawnAngle = nullptr;
  std::function<void()> saveLibrary;                       // writes the library to its file
  std::function<void(const std::string& text)> tellGroup;  // reports that a whole group and its standard have changed

  // What the user chose earlier for a part, by its group or, without a group, by its position. For example, load
  // sharing that was switched off stays off, even if a material without load sharing was chosen in between.
  std::map<std::pair<std::string, int>, InputSelection> remembered;

  struct Draft {
    StandardWalls library;
    int chosen = 0;
    std::vector<int> former;  // position of each standard before editing; -1 for new ones
  };
  std::optional<Draft> draft;  // exists while the library is edited
};

FieldStates DescribeStandards(const LayoutInput& input, FramingKind kind, const FramingChoices& choices);
Refusal ApplyStandards(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);

// Changes the selected members, all other members of their groups, and the standards of these groups.
Refusal ChangeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices,
                      const std::function<Refusal(LayoutContent& content, int position)>& change);
