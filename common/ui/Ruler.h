#pragma once
#include <optional>
#include <vector>

#include "platform/ui/DC.h"
#include "platform/ui/Wnd.h"

// What a ruler shows: labels every `step` from `start`, with ticks between them. The largest of the subdivisions is one
// step; ticks stand at every multiple of the smallest and are the longer, the larger the subdivision that they fall on.
struct RulerScale {
  double start = 0, end = 10, step = 1;  // `start` may be the greater one
  std::vector<int> subdivisions{1, 5, 10};
};

// A strip beside a drawing. A line on it follows the mouse over the drawing.
class MRuler : public CWnd {
 public:
  enum class Kind { Horizontal, Vertical };
  enum class View { After, Before };  // below a horizontal ruler or right of a vertical one, or on the other side
  explicit MRuler(Kind kind, View view = View::After)
      : vertical_(kind == Kind::Vertical), viewAfter_(view == View::After) {}

  // Fills the length of the ruler. False, and nothing changes, for an empty range or subdivisions that do not grow.
  bool SetScale(RulerScale scale);
  // True to size, with 0 at `origin` pixels from the ruler's start.
  void SetInches(double origin = 0);
  void Scroll(double pixels);  // rulers that are true to size

  struct Colours {
    Color background = Rgb(0xc0, 0xc0, 0xc0), text = 0, ticks = Rgb(0x60, 0x60, 0x60), marker = Rgb(0, 0, 255);
  };
  void SetColours(const Colours& colours);
  void SetFont(const CFont& font);

  // The mouse moved to this point of the screen; true while it is beside the ruler.
  bool MoveMarker(CPoint screenPoint);

  void Draw(CDC& dc, CSize size) const;

 protected:
  void OnPaint(CDC& dc) override { Draw(dc, GetClientRect().Size()); }

 private:
  struct Unit {
    double perInch;  // labelled units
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
