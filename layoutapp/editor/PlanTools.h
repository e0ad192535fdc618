#pragma once
// Passes mouse events and commands of the plan view to the tool for the current action, and keeps track of the drag.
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
  void Move(const PlanMouse& pointer);  // call this when the mouse moves, with or without a pressed button
  void Release(const PlanMouse& pointer);
  bool Abort();          // cancels a drag or an unfinished part; false if there is none
  bool SelectNothing();  // clears the selection; false if nothing was selected

  PlanPreview GetPreview() const;
  PlanCursor GetCursor(const PlanMouse& pointer) const;
  std::string GetRemark() const;

  bool CanDelete() const;
  void Delete();
  bool CanJoinWalls() const;
  void JoinWalls();
  bool CanSelectAll() const;
  void SelectAll();

  PictureImport& GetPictureImport();  // the import of pictures, whose steps the form next to the plan shows

 private:
  PlanTool* GetTool() const;  // null if the mouse edits nothing in this action

  LayoutEditor& editor_;
  std::map<LayoutAction, std::unique_ptr<PlanTool>> tools_;
  std::optional<PlanDrag> drag_;
  PlanTool* dragging_ = nullptr;
};
