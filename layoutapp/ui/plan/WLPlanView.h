#pragma once
#include <memory>

#include "common/settings/layout/LayoutViewSettings.h"
#include "common/ui/RuledView.h"
#include "layoutapp/document/WLLevelPicture.h"
#include "layoutapp/drawing/ShownShapes.h"
#include "layoutapp/editor/PlanTools.h"

class WLDocument;

// The plan of one level. It hands the mouse to the document's tools and draws what they would make over the plan. The
// wheel zooms, a drag with the right button moves the plan.
class WLPlanView : public RuledView {
 public:
  WLPlanView();
  static WLPlanView* Find(const WLDocument& document);
  PlanTools& GetTools() { return *tools_; }
  // In the middle of what is in sight.
  WLLevelPicture PlaceInSight(const std::string& fileName, float aspect) const;
  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  ModelArea GetFittedArea() const override;
  ModelArea GetScrollArea() const override;
  void WithFormats(const std::function<void(const WFormatSettings&)>& action) const override;
  bool DrawContent(CDC& dc, const ModelWindow& window) override;
  void ShowPosition(const WPoint& position) const override;
  PageHeader MakePrintHeader() const override;
  ModelArea GetPrintedArea(CDC& dc, CSize page) const override;

  void OnCreate() override;
  void OnInitialUpdate() override;
  void OnLButtonDown(const MousePress& mouse) override;
  void OnLButtonUp(const MousePress& mouse) override;
  void OnRButtonDown(const MousePress& mouse) override;
  void OnRButtonUp(const MousePress& mouse) override;
  void OnMouseMove(const MousePress& mouse) override;
  bool OnMouseWheel(const MousePress& mouse, double steps) override;
  void OnMouseLeave() override;
  bool OnKeyDown(const KeyPress& press) override;
  void OnContextMenu(CPoint screenPoint) override;

 private:
  WLDocument& GetDoc() const;
  PlanMouse MakePointer(const MousePress& mouse) const;
  void AddToolCommand(int command, void (PlanTools::*action)(), bool (PlanTools::*enabled)() const);
  void ShowCursor(const MousePress& mouse);
  void ShowRemark() const;
  void ChangeArea(const std::function<void(LayoutViewSettings&)>& change);
  void KeepArea();  // in the document
  void ShowArea();
  void ToggleGrid();
  void DrawBackground(CDC& dc, const ModelWindow& window) const;

  std::unique_ptr<PlanTools> tools_;
  ShownPicture picture_;              // of the building as it is
  CPicture background_;               // that of the level
  LayoutViewSettings area_;           // what the window shows; the document keeps it
  std::optional<MousePress> panned_;  // while the right button is down, where the mouse was last
  bool hasPanned_ = false;
  int hiddenGrid_ = 0;  // its interval
};
