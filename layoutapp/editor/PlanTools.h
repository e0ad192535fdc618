#pragma once
// The mouse and the commands of the plan view. Each action has its tool; this hands over to the one of the present
// action and keeps the drag.
#include <map>
#include <memory>

#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/editor/PlanTool.h"

struct PictureImport;

class PlanTools {
 public:
  explicit PlanTools(LayoutEditor& editor);
  ~PlanTools();

  void Press(const PlanMouse& pointer);
  void Move(const PlanMouse& pointer);  // with the button down or not
  void Release(const PlanMouse& pointer);
  bool Abort();          // false when nothing was under way
  bool SelectNothing();  // false when nothing was selected

  PlanPreview GetPreview() const;
  PlanCursor GetCursor(const PlanMouse& pointer) const;
  std::string GetRemark() const;

  bool CanDelete() const;
  void Delete();
  bool CanJoinWalls() const;
  void JoinWalls();
  bool CanSelectAll() const;
  void SelectAll();

  PictureImport& GetPictureImport();  // the form beside the plan leads through it

 private:
  PlanTool* GetTool() const;  // null where the mouse edits nothing

  LayoutEditor& editor_;
  std::map<LayoutAction, std::unique_ptr<PlanTool>> tools_;
  std::optional<PlanDrag> drag_;
  PlanTool* dragging_ = nullptr;
};
