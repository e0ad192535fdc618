#pragma once
#include <memory>
#include <optional>

#include "layoutapp/document/WLLevelPicture.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/ui/drawing/LayoutDrawingView.h"

// The plan of one level. It passes mouse actions to the document's tools, and draws a preview of their result.
class WLPlanView : public LayoutDrawingView {
 public:
  WLPlanView();
  static WLPlanView* Find(const WLDocument& document);
  PlanTools& GetTools() { return *tools_; }
  // Returns a picture in the middle of the visible area.
  WLLevelPicture PlaceInSight(const std::string& fileName, float aspect) const;
  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  ShownDrawing Describe(const DrawingInput& input) const override;
  bool ShowsForces() const override;
  bool ShowsGrid() const override;
  void DrawBehind(CDC& dc, const ModelWindow& window) const override;
  void DrawEdited(PicturePainter& painter) const override;
  void ShowPosition(const WPoint& position) const override;
  PageHeader MakePrintHeader() const override;

  void OnCreate() override;
  void OnLButtonDown(const MousePress& mouse) override;
  void OnLButtonUp(const MousePress& mouse) override;
  void OnRButtonDown(const MousePress& mouse) override;
  void OnMouseMove(const MousePress& mouse) override;
  bool OnKeyDown(const KeyPress& press) override;
  int GetContextMenu() const override;
  void ShowCursor(const MousePress& mouse) override;

 private:
  PlanMouse MakePointer(const MousePress& mouse) const;
  void AddToolCommand(int command, void (PlanTools::*action)(), bool (PlanTools::*enabled)() const);
  void Press(const PlanMouse& pointer);
  void ShowRemark() const;
  bool PointByKey(const KeyPress& press);
  float GetKeyStep() const;
  bool GoToForm();

  std::unique_ptr<PlanTools> tools_;
  std::optional<PlanMouse> keyPointer_;  // the pointer that arrow keys move; empty: it is hidden
  bool isKeyPressed_ = false;
  std::optional<LayoutAction> action_;  // the input that the plan was last shown for
  CPicture background_;                 // the picture below the plan of this level
};
