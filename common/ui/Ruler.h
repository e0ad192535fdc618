#pragma once
#include <optional>
#include <vector>

#include "platform/ui/DC.h"
#include "platform/ui/Wnd.h"

// The scale of a ruler. Labels start at `start` and follow every `step`. The largest subdivision is equal to one step.
// There is a tick at every multiple of the smallest subdivision, and ticks at larger subdivisions are longer.
struct RulerScale {
  double start = 0, end = 10, step = 1;  // `start` may be greater than `end`
  std::vector<int> subdivisions{1, 5, 10};
};

// A ruler at the edge of a drawing. A line on it follows the mouse.
class MRuler : public CWnd {
 public:
  enum class Kind { Horizontal, Vertical };
  // Position of the drawing. After: below a horizontal ruler or to the right of a
  // vertical one. Before: on the opposite side.
  enum class View { After, Before };
  explicit MRuler(Kind kind, View view = View::After)
      : vertical_(kind == Kind::Vertical), viewAfter_(view == View::After) {}

  // Spreads a scale over the length of the ruler. Returns false without any change if the range is empty, or if
  // the subdivisions aren't in ascending order.
  bool SetScale(RulerScale scale);
  // Shows inches in their real size, with 0 at `origin` pixels from the start of the ruler.
  void SetInches(double origin = 0);
  void Scroll(double pixels);  // moves the scale; only for rulers that show inches

  struct Colours {
    Color background = Rgb(0xc0, 0xc0, 0xc0), text = 0, ticks = Rgb(0x60, 0x60, 0x60), marker = Rgb(0, 0, 255);
  };
  void SetColours(const Colours& colours);
  void SetFont(const CFont& font);

  // Moves the marker to a point of the screen. Returns true if the point is within the drawing next to the ruler.
  bool MoveMarker(CPoint screenPoint);

  void Draw(CDC& dc, CSize size) const;

 protected:
  void OnPaint(CDC& dc) override { Draw(dc, GetClientRect().Size()); }

 private:
  struct Unit {
    double perInch;  // labels per inch
    std::vector<int> subdivisions;
  };
  void SetUnit(Unit unit, double origin);
  RulerScale CurrentScale(double length, double dpi) const;
  void DrawTicks(CDC& dc, const RulerScale& scale, double length, double breadth) const;

  const bool vertical_, viewAfter_;
  RulerScale scale_;
  std::optional<Unit> unit_;
  double origin_ = 0;
  std::optional<double> marker_;
  Colours colours_;
  CFont font_{.points = 8};
};
