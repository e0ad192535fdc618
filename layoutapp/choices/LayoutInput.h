#pragma once
// What the subjects of a building's input forms work on. An entry is one gesture of the editor.
#include "common/edition/LayoutFeatures.h"
#include "common/text/FormSubject.h"
#include "layoutapp/editor/LayoutEditor.h"

struct LayoutInput {
  LayoutEditor& editor;
  const LayoutSettings& settings;  // as they hold for this building
  LayoutFeatures features;

  const LayoutContent& GetContent() const { return editor.GetContent(); }
  const WStructure& GetStructure() const { return editor.GetStructure(); }
  Refusal Change(const LayoutEditor::Edit& edit) const { return editor.Change(LayoutHint::ModelChanged, edit); }
};
using LayoutSubject = FormSubject<LayoutInput>;
