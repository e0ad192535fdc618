#pragma once
#include "building/structure/SupportSearch.h"
#include "layoutapp/editor/PlanTool.h"

struct LayoutSelection;

// Selects parts for their loads. A click selects a wall, and in programs with framing also a column, a beam or a joist
// area; with Ctrl several. In programs with framing, a drag along a beam or wall moves the selected load to this place,
// or adds a new load there if none is selected.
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
  // The list of the selected parts of one kind.
  using List = std::vector<int> LayoutSelection::*;
  // Returns the part under the pointer: the selection list for parts of its kind, and the index of the part
  // in the building; -1 if there is no part.
  std::pair<List, int> FindAt(const PlanMouse& pointer) const;

  struct Stretch {
    FramingPart on;
    PlanSegment line;  // the beam or wall from end to end
    float start = 0, end = 0;
  };
  std::optional<Stretch> FindStretch(const PlanDrag& drag, const FramingPart& on, const PlanSegment& line) const;
  // Returns the sections of a beam or of walls along which the pointer was
  // dragged. There are several if walls are in line.
  std::vector<Stretch> FindStretches(const PlanDrag& drag) const;
  void PlaceLoads(std::vector<Stretch> stretches);
};
