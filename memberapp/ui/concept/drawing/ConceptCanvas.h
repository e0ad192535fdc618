#pragma once
// What the drawings of plan and section share: where a point lies on the window, gridlines with their names, and texts
// that keep clear of one another. Pixels, or 1/96 in on paper.
#include "common/ui/ConceptScale.h"
#include "common/ui/Drawing.h"
#include "memberapp/concept/ConceptContent.h"

struct ConceptWindow {
  // Around what is fitted in; the names of the gridlines stand at the left and below.
  static constexpr double LeftMargin = 58, BottomMargin = 58, TopMargin = 40, RightMargin = 48;

  ConceptScale scale;
  CRect visible;

  // Stored lengths in a pixel, with which 0 to `extent` fits between the margins.
  static double FitScale(const WPoint& extent, CSize room);
  static CSize GetSize(const WPoint& extent, double scale);  // with the margins
  static ConceptWindow Place(double scale, const CRect& whole, const CRect& visible);

  CPoint ToPixel(const WPoint& point) const;
  WPoint ToPlan(CPoint pixel) const;
};

class ConceptCanvas {
 public:
  ConceptCanvas(CDC& dc, const ConceptWindow& window);

  CDC& dc;
  const ConceptWindow& window;
  const TextMetrics metrics;

  std::vector<CPoint> ToPixels(const std::vector<WPoint>& points) const;
  void DrawLine(CPoint from, CPoint to, const CPen& pen);
  void DrawGridline(const GRIDLINE& line, const CPen& pen);
  // In a bubble at the edge of the window, or in a second row; on paper with its position. Left out where it has no
  // room.
  void DrawGridlineName(const GRIDLINE& line, GridAxis drawnAs, Color colour);

  // At the first of the places where it covers no other text; without one it is left out, unless it is `needed`.
  // A place is the side of the anchor on which the text stands: -1, 0 or 1 in x and in y; 2 more are a row further.
  // False: it belongs to what is in sight and was left out.
  bool DrawLabel(const std::vector<std::string>& lines, CPoint anchor, std::span<const CSize> places, Color colour,
                 bool needed = false);
  bool Reserve(const CRect& area);  // false, and nothing is reserved, where a part of it is taken or out of sight

 private:
  int columns_, rows_;
  std::vector<bool> taken_;
};

inline CRect SquareAround(CPoint centre, double half) {
  return {centre.x - half, centre.y - half, centre.x + half, centre.y + half};
}
CPoint GetMeanPoint(const std::vector<CPoint>& points);
// "b3::Beam1", as the view options ask; empty when they ask for neither.
std::string GetMemberLabel(const ConceptPlan& plan, PlanItem member, const ConceptViewOptions& options);

namespace LabelPlaces {
inline const CSize Corner[] = {{1, -1}, {-1, -1}, {1, 1}, {-1, 1}}, Above[] = {{0, -1}, {0, 1}},
                   Below[] = {{0, 1}, {0, -1}}, Beside[] = {{1, 0}, {-1, 0}},
                   LowerCorner[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}}, Centre[] = {{0, 0}};
}
