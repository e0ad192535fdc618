#pragma once
// Paints the drawings that layoutapp/drawing describes, in plan or elevation, on the screen or on paper.
#include "common/ui/LabelMap.h"
#include "common/ui/ModelWindow.h"
#include "layoutapp/drawing/ShownShapes.h"
#include "layoutapp/editor/PlanTool.h"

class PicturePainter {
 public:
  PicturePainter(CDC& dc, const ModelWindow& window);  // uses the font of the context

  void DrawGrid(float step);  // draws lines at this distance; 0: draws none
  void DrawPicture(const ShownPicture& picture);
  void DrawPreview(const PlanPreview& preview);  // draws the preview of an edit on top of the picture
  // Draws handles around an object. `distance`: pixels between the object and its handles.
  void DrawHandles(const WPoint& low, const WPoint& high, double distance);
  bool IsComplete() const { return isComplete_; }  // true if each visible load and force has its text

 private:
  std::vector<CPoint> ToPixels(const std::vector<WPoint>& points) const;
  CPoint ToPixel(const WPoint& point, ShownOffset offset) const;
  bool IsInSight(const std::vector<CPoint>& points) const;
  double GetSymbolBase(SymbolSize size) const;
  void DrawShape(const ShownShape& shape);
  void DrawArrow(const ShownArrow& arrow);
  void DrawArrowHead(CPoint tip, CPoint from, ArrowHead head, SymbolSize size);
  void DrawMarker(const ShownMarker& marker);
  void DrawDimension(const ShownDimension& dimension);
  bool DrawDimension(const ShownDimension& dimension, double rows);
  void DrawText(const ShownText& text);
  bool IsBesideOwnWall(const ShownText& text, const CRect& area) const;
  CSize MeasureLines(const std::string& text) const;
  void WriteText(const ShownText& text, CFont font, const CRect& area, const CRect& ink);

  CDC& dc_;
  const ModelWindow& window_;
  LabelMap labels_;
  std::vector<std::pair<int, CRect>> walls_;  // index and place of each wall of a plan
  const CFont font_;
  const double line_;  // height of a line of text
  bool isComplete_ = true;
};
