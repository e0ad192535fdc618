#pragma once
// Paints what layoutapp/drawing has described, in plan or elevation, on the screen or on paper.
#include "common/ui/LabelMap.h"
#include "common/ui/ModelWindow.h"
#include "layoutapp/drawing/ShownShapes.h"
#include "layoutapp/editor/PlanTool.h"

class PicturePainter {
 public:
  PicturePainter(CDC& dc, const ModelWindow& window);

  void DrawGrid(float step);  // nothing for 0
  void DrawPicture(const ShownPicture& picture);
  void DrawPreview(const PlanPreview& preview);  // over the picture
  void DrawHandles(const WPoint& low, const WPoint& high);
  LabelMap& GetLabels() { return labels_; }

 private:
  std::vector<CPoint> ToPixels(const std::vector<WPoint>& points) const;
  bool IsInSight(const std::vector<CPoint>& points) const;
  double GetSymbolBase(SymbolSize size) const;
  void DrawShape(const ShownShape& shape);
  void DrawArrow(const ShownArrow& arrow);
  void DrawArrowHead(CPoint tip, CPoint from, ArrowHead head, SymbolSize size);
  void DrawMarker(const ShownMarker& marker);
  void DrawText(const ShownText& text);

  CDC& dc_;
  const ModelWindow& window_;
  LabelMap labels_;
  const CFont font_;
};
