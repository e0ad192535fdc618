#pragma once
#include "building/structure/SupportSearch.h"
#include "layoutapp/editor/PlanTool.h"

struct LayoutSelection;

// While loads are worked on a click picks what they stand on: a wall, in a program that frames buildings also a column,
// a beam or a joist area. With Ctrl several. There a drag along a beam or a wall also says where on it the picked load
// lies; without one a new load begins there.
class TargetTool : public PlanTool {
 public:
  using PlanTool::PlanTool;

  void Press(const PlanMouse& pointer) override;
  void Finish(const PlanDrag& drag) override;
  PlanPreview GetPreview(const PlanDrag& drag) const override;
  PlanCursor GetCursor(const PlanMouse&, bool) const override { return PlanCursor::Pick; }
  bool CanSelectAll() const override { return true; }
  void SelectAll() override;

 private:
  // The list in which it stands, and its position there; -1 where nothing lies.
  using List = std::vector<int> LayoutSelection::*;
  std::pair<List, int> FindAt(const PlanMouse& pointer) const;

  struct Stretch {
    FramingPart on;
    PlanSegment line;  // the whole of it
    float start = 0, end = 0;
  };
  std::optional<Stretch> FindStretch(const PlanDrag& drag, const FramingPart& on, const PlanSegment& line) const;
  std::vector<Stretch> FindStretches(const PlanDrag& drag) const;  // several on walls in line
  void PlaceLoads(std::vector<Stretch> stretches);
};
