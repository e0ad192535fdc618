#pragma once
#include "layoutapp/ui/drawing/LayoutDrawingView.h"

// Shows a shear line, or the selected walls, from the side.
class WLElevationView : public LayoutDrawingView {
 public:
  WLElevationView() : LayoutDrawingView(&LayoutParts::elevation) {}

 protected:
  ShownDrawing Describe(const DrawingInput& input) const override;
  bool ShowsForces() const override { return true; }
  bool FollowsSelection() const override { return true; }
  void ShowPosition(const WPoint& position) const override;
  PageHeader MakePrintHeader() const override;
  // Small texts, since the forces of narrow segments are written next to one another.
  double GetPrintedLines() const override { return 80; }
  int GetContextMenu() const override { return 20103; }
};
