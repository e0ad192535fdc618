#pragma once
// The library's standard beams, columns and joist areas: what new ones are built like, and what selected ones can be
// built like. It is edited in a copy that is taken back or saved as a whole.
#include <functional>

#include "building/structure/FramingEdits.h"
#include "building/structure/SupportSearch.h"
#include "building/walls/StandardWalls.h"
#include "layoutapp/choices/LayoutInput.h"

namespace StandardForm {
enum : int {
  Group = 48740,
  List = 21076,
  InGroup = 21850,  // a change goes to all that are built as the same standard, and to the standard
  EditLibrary = 21070,
  Name = 48741,
  New = 21017,
  Copy = 21830,
  Delete = 21071,
  Save = 21015,
  Cancel = 21016,
};
}  // namespace StandardForm

// No walls: those have a form of their own.
int CountStandards(const StandardWalls& library, FramingKind kind);
std::string GetStandardName(const StandardWalls& library, FramingKind kind, int index);
WMember& GetStandardMember(StandardWalls& library, FramingKind kind, int index);  // of an area its joist

// As long as the form is open.
struct FramingChoices {
  StandardWalls* library = nullptr;  // none: no standards are offered
  int* current = nullptr;            // the standard of new ones
  DrawnAngle* drawnAngle =
      nullptr;  // of new beams and joist areas; the end of a beam that gets another x or y keeps it
  std::function<void()> saveLibrary;  // for the next start of the program
  bool inGroup = false;
  std::function<void(const std::string& text)> tellGroup;  // that a change has gone to a group and its standard

  struct Draft {
    StandardWalls library;
    int chosen = 0;
    std::vector<int> former;  // by position now; -1 for new ones
  };
  std::optional<Draft> draft;  // while the library is edited
};

FieldStates DescribeStandards(const LayoutInput& input, FramingKind kind, const FramingChoices& choices);
Refusal ApplyStandards(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry);

// Changes the selected ones, and with `inGroup` those that are built as the same standard, and that as well.
Refusal ChangeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices,
                      const std::function<Refusal(LayoutContent& content, int position)>& change);

// With them those that are built as one of them is.
std::vector<int> FindAlike(const WStructure& structure, FramingKind kind, std::vector<int> positions);
