#include "layoutapp/editor/PictureTool.h"

#include "layoutapp/editor/LayoutEditor.h"

void PictureTool::Finish(const PlanDrag& drag) {
  if (!import.IsPicking()) return;
  import.Pick(drag.to.position);
  mark_ = 2 * drag.to.tolerance;
  editor_.ChangeBeside(LayoutHint::PictureChanged, [](LayoutContent&) { return Refusal(); });
}

// Shows the clicked points, and the line whose length the user has to enter.
PlanPreview PictureTool::GetUnfinished() const {
  using enum PictureImport::Step;
  PlanPreview preview;
  if (import.level == 0 || import.step == FirstPoint) return preview;
  const size_t count = import.step == Distance ? 2 : 1;
  for (size_t i = 0; i < count; ++i)
    for (const WPoint& arm : {WPoint(mark_, mark_), WPoint(mark_, -mark_)})
      preview.outlines.push_back({import.points[i] - arm, import.points[i] + arm});
  if (count == 2) preview.outlines.push_back({import.points[0], import.points[1]});
  return preview;
}
