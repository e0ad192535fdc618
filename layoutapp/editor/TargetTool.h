#pragma once
#include "layoutapp/editor/PlanTool.h"

struct LayoutSelection;

// While loads are worked on a click picks what they stand on: a wall, in a program that frames buildings also a column,
// a beam or a joist area. With Ctrl several.
class TargetTool : public PlanTool {
 public:
  using PlanTool::PlanTool;

  void Press(const PlanMouse& pointer) override;
  void Finish(const PlanDrag& drag) override;
  PlanCursor GetCursor(const PlanMouse&, bool) const override { return PlanCursor::Pick; }
  bool CanSelectAll() const override { return true; }
  void SelectAll() override;

 private:
  // Of which list, and its position there; -1 where nothing lies.
  using List = std::vector<int> LayoutSelection::*;
  std::pair<List, int> FindAt(const PlanMouse& pointer) const;
};
