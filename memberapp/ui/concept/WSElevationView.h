#pragma once
#include "memberapp/concept/editor/PlanSection.h"
#include "memberapp/ui/concept/ConceptDrawingView.h"

// The section of the building along a gridline, which was last selected in the plan or with the commands of this view.
class WSElevationView : public ConceptDrawingView {
 public:
  WSElevationView();

  int GetCurrentGridline() const { return gridline_; }  // NoSlot: the gridline was deleted
  GridAxis GetAxis() const { return axis_; }
  WPoint GetViewingArea() const override;
  // Sets the size of the shown area, measured from the origin of the plan. Sections along the other axis have another
  // length, so this size is given up when the view shows a gridline of the other axis.
  void SetViewingArea(const WPoint& area);

  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  WPoint GetExtent() const override;
  bool DrawContent(CDC& dc, const ModelWindow& window) override;
  std::string GetPrintTitle() const override;
  void OnRButtonDown(const MousePress& mouse) override;

 private:
  const ConceptPlan& GetPlan() const;
  void AddStepCommand(int command, std::function<int()> findGridline);
  void SelectGridline(int gridline);

  int gridline_ = NoSlot;
  GridAxis axis_ = GridAxis::EastWest;
  std::optional<WPoint> viewingArea_;
  std::vector<SectionShape> shapes_;
};
