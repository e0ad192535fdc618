#include "layoutapp/editor/PictureTool.h"

#include "layoutapp/editor/LayoutEditor.h"

void PictureTool::Finish(const PlanDrag& drag) {
  if (!import.IsPicking()) return;
  import.Pick(drag.to.position);
  editor_.ChangeBeside(LayoutHint::PictureChanged, [](LayoutContent&) { return Refusal(); });
}
