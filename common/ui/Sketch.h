#pragma once
// A picture that is first arranged and then painted. It consists of shapes, and of labels that don't overlap.
// Coordinates are logical units of the context, measured from the lower left corner of the area, with y upwards in any
// mapping. Symbols are sized by the height of a text line, so the same arrangement works on any screen and paper.
#include <array>
#include <initializer_list>

#include "common/ui/DiagramFonts.h"

struct SketchBox {
  double left = 0, bottom = 0, right = 0, top = 0;
  double Width() const { return right - left; }
  double Height() const { return top - bottom; }
};

// The position of a label relative to its anchor.
enum class LabelSide { Centre, Above, Below, Left, Right, AboveLeft, AboveRight, BelowLeft, BelowRight };

struct LabelStyle {
  Color colour = 0;
  FontKind font = FontKind::Diagram;
  double scale = 1;
  bool bold = false, italic = false;
  bool backed = false;  // with a white background that hides earlier shapes
  double rotation = 0;  // degrees counter-clockwise, about the anchor
};

inline CSize operator*(CSize size, double factor) {
  return {size.cx * factor, size.cy * factor};
}
Color BlendColours(Color from, Color to, double share);

class Sketch {
 public:
  // `dc`: measures the texts, so it has to exist as long as labels are added. `leastLines`: the size that the area
  // should have, in heights of a text line. If the area is smaller, the font is reduced.
  Sketch(CDC& dc, const CRect& area, double points, CSize leastLines = {});

  double Line() const { return line_; }  // height of a text line
  bool IsPrinting() const { return dc_->IsPrinting(); }
  SketchBox GetPage() const { return {0, 0, area_.Width(), area_.Height()}; }
  // Returns a pen that draws lines with a width of `pixels`, in 1/96 in.
  CPen Pen(Color colour = 0, double pixels = 1, PenStyle style = PenStyle::Solid) const;

  void AddLine(std::vector<CPoint> points, const CPen& pen);
  void AddPolygon(std::vector<CPoint> corners, const CPen& pen, const CBrush& brush = {});
  void AddBox(const SketchBox& box, const CPen& pen, const CBrush& brush = {});
  void AddEllipse(CPoint centre, CSize radii, const CPen& pen, const CBrush& brush = {});
  void AddDot(CPoint centre, double radius, Color colour);
  void FillArrowHead(CPoint from, CPoint tip, Color colour, double size = 1);
  void AddArrow(CPoint tail, CPoint tip, Color colour, double pixels = 1);
  // Adds a dimension line at a distance of `offset` from the two points. A text that is
  // longer than the line is placed next to it.
  void AddDimension(CPoint first, CPoint second, CSize offset, const std::string& text);

  // Places a label on the first of these sides where it doesn't overlap another label. If it extends beyond the bounds,
  // it is moved sideways. Returns false without writing anything if there is no such side.
  bool PlaceLabel(CPoint anchor, const std::string& text, std::initializer_list<LabelSide> sides,
                  const LabelStyle& style = {});
  // Keeps all further labels within these bounds. At first, the bounds are those of the page.
  void SetBounds(const SketchBox& bounds) { bounds_ = bounds; }
  CSize Measure(std::string_view text, const LabelStyle& style = {}) const;
  std::vector<std::string> Wrap(const std::string& text, double width, const LabelStyle& style = {}) const;

  // Paints the shapes and then the labels.
  void Paint(CDC& dc) const;

 private:
  using Outline = std::array<CPoint, 4>;  // clockwise from the upper left corner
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
