#pragma once
// The library's standard beams, columns and joist areas: what new ones are built like, and what selected ones can be
// built like. It is edited in a copy that is taken back or saved as a whole.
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

// As long as the form is open.
struct FramingChoices {
  StandardWalls* library = nullptr;  // none: no standards are offered
  int* current = nullptr;            // the standard of new ones
  DrawnAngle* drawnAngle =
      nullptr;  // of new beams and joist areas; the end of a beam that gets another x or y keeps it
  std::function<void()> saveLibrary;                       // for the next start of the program
  std::function<void(const std::string& text)> tellGroup;  // that a change has gone to a group and its standard

  // What an earlier choice still decides for a part, by its group or else its position: who has switched load sharing
  // off keeps that, also after a material that shares no load.
  std::map<std::pair<std::string, int>, InputSelection> remembered;

  struct Draft {
    StandardWalls library;
    int chosen = 0;
    std::vector<int> former;  // by position now; -1 for new ones
  };
  std::optional<Draft> draft;  // while the library is edited
};

FieldStates DescribeStandards(const LayoutInput& input, FramingKind kind, const FramingChoices& choices);
Refusal ApplyStandards(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);

// Changes the selected ones with their groups.
Refusal ChangeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices,
                      const std::function<Refusal(LayoutContent& content, int position)>& change);
