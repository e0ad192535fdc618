#pragma once
// Places the texts of a drawing so that they don't overlap.
#include <span>
#include <string>
#include <vector>

#include "platform/ui/DC.h"

class LabelMap {
 public:
  LabelMap(CDC& dc, const CRect& visible);  // uses the font of the context

  // Draws a text at the first of these places where it covers no other text. If there is no such place, the text is
  // left out, unless it is `needed`. A place is the direction from the anchor to the text: -1 is left or above, 0
  // centred, 1 right or below. A value that is greater by 2 moves the text further by its own width or height. Returns
  // false if a text in the visible area was left out.
  bool DrawLabel(const std::vector<std::string>& lines, CPoint anchor, std::span<const CSize> places, Color colour,
                 bool needed = false);
  // Reserves an area. Returns false without reserving anything if a part of the area is
  // reserved already, or outside the visible area.
  bool Reserve(const CRect& area) { return Reserve(std::span(&area, 1)); }
  bool Reserve(std::span<const CRect> areas);  // reserves all of these areas or none; the areas may overlap one another

 private:
  struct Cells {
    int left, top, right, bottom;
  };
  Cells FindCells(const CRect& area) const;
  bool IsFree(const Cells& cells) const;

  CDC& dc_;
  const CRect visible_;
  const double lineHeight_;
  int columns_, rows_;
  std::vector<bool> taken_;
};

namespace LabelPlaces {
inline const CSize Corner[] = {{1, -1}, {-1, -1}, {1, 1}, {-1, 1}}, Above[] = {{0, -1}, {0, 1}},
                   Below[] = {{0, 1}, {0, -1}}, Beside[] = {{1, 0}, {-1, 0}},
                   LowerCorner[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}}, Centre[] = {{0, 0}};
}
