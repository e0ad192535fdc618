#pragma once
#include "layoutapp/editor/PictureImport.h"
#include "layoutapp/editor/PlanTool.h"

// Lets the user click the points of a picture by which it is placed.
class PictureTool : public PlanTool {
 public:
  using PlanTool::PlanTool;
  PictureImport import;

  void Finish(const PlanDrag& drag) override;
  PlanPreview GetUnfinished() const override;
  PlanCursor GetCursor(const PlanMouse&, bool) const override {
    return import.IsPicking() ? PlanCursor::Pick : PlanCursor::Arrow;
  }

 private:
  float mark_ = 0;  // size of the mark at a point, as a length in the model
};
