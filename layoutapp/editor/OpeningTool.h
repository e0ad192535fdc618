#pragma once
#include "layoutapp/editor/PlanTool.h"

// Adds openings. A drag along a wall adds one with the heights in the settings; a click selects
// the wall and the opening under the pointer.
class OpeningTool : public PlanTool {
 public:
  using PlanTool::PlanTool;

  void Press(const PlanMouse& pointer) override;
  PlanPreview GetPreview(const PlanDrag& drag) const override;
  void Finish(const PlanDrag& drag) override;
  void Abort() override { wall_ = -1; }
  PlanCursor GetCursor(const PlanMouse& pointer, bool pressed) const override;
  bool CanDelete() const override;
  void Delete() override;

 private:
  struct Place {
    WPoint from, to;  // both ends of the opening in plan, on the line of the wall
  };
  // Returns where the dragged opening begins and ends on the wall; nothing if it isn't within the wall.
  std::optional<Place> FindPlace(const PlanDrag& drag) const;

  int wall_ = -1;  // the wall on which the drag started
};
