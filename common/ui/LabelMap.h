#pragma once
// Texts of a drawing that keep clear of one another.
#include <span>
#include <string>
#include <vector>

#include "platform/ui/DC.h"

class LabelMap {
 public:
  LabelMap(CDC& dc, const CRect& visible);  // with the font of the context

  // At the first of the places where it covers no other text; without one it is left out, unless it is `needed`.
  // A place is the side of the anchor on which the text stands: -1, 0 or 1 in x and in y; 2 more are a row further.
  // False: it belongs to what is in sight and was left out.
  bool DrawLabel(const std::vector<std::string>& lines, CPoint anchor, std::span<const CSize> places, Color colour,
                 bool needed = false);
  bool Reserve(const CRect& area);  // false, and nothing is reserved, where a part of it is taken or out of sight

 private:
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
