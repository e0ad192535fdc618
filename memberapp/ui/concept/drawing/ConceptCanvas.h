#pragma once
// Draws the gridlines and their names, in the plan of a building as well as in its cross-section.
#include "common/ui/Drawing.h"
#include "common/ui/LabelMap.h"
#include "common/ui/ModelWindow.h"
#include "memberapp/concept/ConceptContent.h"

class ConceptCanvas {
 public:
  ConceptCanvas(CDC& dc, const ModelWindow& window);

  CDC& dc;
  const ModelWindow& window;
  const TextMetrics metrics;

  std::vector<CPoint> ToPixels(const std::vector<WPoint>& points) const;
  void DrawLine(CPoint from, CPoint to, const CPen& pen);
  void DrawGridline(const GRIDLINE& line, const CPen& pen);
  // Draws the name of a gridline in a bubble at the edge of the window, or in a second row if there is no room. On
  // paper the position is added. The name is left out if the second row has no room either.
  void DrawGridlineName(const GRIDLINE& line, GridAxis drawnAs, Color colour);

  bool DrawLabel(const std::vector<std::string>& lines, CPoint anchor, std::span<const CSize> places, Color colour,
                 bool needed = false) {
    return labels_.DrawLabel(lines, anchor, places, colour, needed);
  }
  bool Reserve(const CRect& area) { return labels_.Reserve(area); }

 private:
  LabelMap labels_;
};

inline CRect SquareAround(CPoint centre, double half) {
  return {centre.x - half, centre.y - half, centre.x + half, centre.y + half};
}
CPoint GetMeanPoint(const std::vector<CPoint>& points);
// Returns a label such as "b3::Beam1". The view options say whether it has the member's
// name, the group's name, both or neither.
std::string GetMemberLabel(const ConceptPlan& plan, PlanItem member, const ConceptViewOptions& options);
