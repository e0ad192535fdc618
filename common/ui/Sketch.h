#pragma once
// A picture that is laid out first and painted afterwards: shapes, and labels that keep clear of each other.
// Its coordinates are logical units of the context, from the lower left corner of its area, with y upwards whatever the
// mapping. Sizes of symbols follow the height of a line of text, so that one layout serves every screen and paper.
#include <array>
#include <initializer_list>

#include "common/ui/DiagramFonts.h"

struct SketchBox {
  double left = 0, bottom = 0, right = 0, top = 0;
  double Width() const { return right - left; }
  double Height() const { return top - bottom; }
};

// Where a label lies, seen from its anchor.
enum class LabelSide { Centre, Above, Below, Left, Right, AboveLeft, AboveRight, BelowLeft, BelowRight };

struct LabelStyle {
  Color colour = 0;
  FontKind font = FontKind::Diagram;
  double scale = 1;
  bool bold = false, italic = false;
  bool backed = false;  // on white, which hides the shapes that were added before
  double rotation = 0;  // degrees to the left, about the anchor
};

inline CSize operator*(CSize size, double factor) {
  return {size.cx * factor, size.cy * factor};
}
Color BlendColours(Color from, Color to, double share);

class Sketch {
 public:
  // The context measures the texts, and must live while labels are added. The font shrinks where the area is smaller
  // than `leastLines`, counted in heights of a line.
  Sketch(CDC& dc, const CRect& area, double points, CSize leastLines = {});

  double Line() const { return line_; }  // height of a line of text
  bool IsPrinting() const { return dc_->IsPrinting(); }
  SketchBox GetPage() const { return {0, 0, area_.Width(), area_.Height()}; }
  CPen Pen(Color colour = 0, double pixels = 1, PenStyle style = PenStyle::Solid) const;  // pixels of 1/96 inch

  void AddLine(std::vector<CPoint> points, const CPen& pen);
  void AddPolygon(std::vector<CPoint> corners, const CPen& pen, const CBrush& brush = {});
  void AddBox(const SketchBox& box, const CPen& pen, const CBrush& brush = {});
  void AddEllipse(CPoint centre, CSize radii, const CPen& pen, const CBrush& brush = {});
  void AddDot(CPoint centre, double radius, Color colour);
  void FillArrowHead(CPoint from, CPoint tip, Color colour, double size = 1);
  void AddArrow(CPoint tail, CPoint tip, Color colour, double pixels = 1);
  // The line lies `offset` away from the two points. A text that is longer than the line stands beside it.
  void AddDimension(CPoint first, CPoint second, CSize offset, const std::string& text);

  // On the first of the sides where it lies on no other label, moved sideways into the bounds where it would stick out.
  // False, and nothing is written, where there is none.
  bool PlaceLabel(CPoint anchor, const std::string& text, std::initializer_list<LabelSide> sides,
                  const LabelStyle& style = {});
  void SetBounds(const SketchBox& bounds) { bounds_ = bounds; }  // of the labels that follow; the page at first
  CSize Measure(std::string_view text, const LabelStyle& style = {}) const;
  std::vector<std::string> Wrap(const std::string& text, double width, const LabelStyle& style = {}) const;

  // Labels last, each from its upper left corner.
  void Paint(CDC& dc) const;

 private:
  using Outline = std::array<CPoint, 4>;  // from the upper left corner, clockwise
  CFont FontOf(const LabelStyle& style) const;
  bool MoveIntoBounds(Outline& outline) const;

  CDC* dc_;
  CRect area_;
  bool yDown_;
  double points_, line_ = 0, pixel_;
  SketchBox bounds_;
  Drawing shapes_, labels_;
  std::vector<Outline> taken_;
};
