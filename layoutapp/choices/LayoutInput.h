#pragma once
// What every input form of a building gets: the editor with the building, the settings, and the features of the
// program. An entry in a form changes the building in one step, which the user can undo.
#include <algorithm>

#include "common/edition/LayoutFeatures.h"
#include "common/text/FormSubject.h"
#include "layoutapp/editor/LayoutEditor.h"

struct LayoutInput {
  LayoutEditor& editor;
  const LayoutSettings& settings;  // the settings of this building
  LayoutFeatures features;

  const LayoutContent& GetContent() const { return editor.GetContent(); }
  const WStructure& GetStructure() const { return editor.GetStructure(); }
  Refusal Change(const LayoutEditor::Edit& edit) const { return editor.Change(LayoutHint::ModelChanged, edit); }
};
using LayoutSubject = FormSubject<LayoutInput>;

// Returns the position of `control` in a list of controls; -1 if the list doesn't contain it.
template <size_t Size>
int FindControl(const int (&controls)[Size], int control) {
  const auto found = std::ranges::find(controls, control);
  return found == std::end(controls) ? -1 : static_cast<int>(found - controls);
}
