#pragma once
// The base class of tools for the mouse in the plan: there is one for each kind of part. A tool doesn't know any
// window. It changes nothing until the button is released; before that it only shows the result.
#include <optional>
#include <string>
#include <vector>

#include "common/geometry/WPoint.h"

class LayoutEditor;

struct PlanMouse {
  WPoint position;      // position of the mouse in the model
  float tolerance = 0;  // distance within which places count as the same: a few pixels
  bool shift = false, ctrl = false;
};

struct PlanDrag {
  PlanMouse from, to;
  bool HasMoved() const { return (to.position - from.position).GetPlanLength() > from.tolerance; }
};

// Shown over the plan while the button is pressed.
struct PlanPreview {
  std::vector<std::vector<WPoint>> outlines;
  std::string text;  // lengths of the part that is being drawn
  WPoint textAt;
  bool allowed = true;
};

// Shows what a press of the button would do.
enum class PlanCursor { Arrow, Draw, Pick, MoveAlongX, MoveAlongY, MoveAnywhere, ResizeRising, ResizeFalling };

// The answer if the user tries to move a wall while editing openings or loads.
inline constexpr const char* ChooseWallsFirst =
    "You must press the Walls Action button before attempting to move or resize a wall";

class PlanTool {
 public:
  explicit PlanTool(LayoutEditor& editor) : editor_(editor) {}
  virtual ~PlanTool() = default;
  PlanTool(const PlanTool&) = delete;
  PlanTool& operator=(const PlanTool&) = delete;

  virtual void Press(const PlanMouse&) {}
  virtual PlanPreview GetPreview(const PlanDrag&) const { return {}; }
  virtual void Finish(const PlanDrag&) {}  // called when the button is released
  virtual void Abort() {}
  // For parts that are drawn with several clicks: the unfinished part is also shown between the clicks.
  virtual PlanPreview GetUnfinished() const { return {}; }
  virtual bool GiveUp() { return false; }  // deletes an unfinished part; false if there is none
  virtual PlanCursor GetCursor(const PlanMouse&, bool /*pressed*/) const { return PlanCursor::Arrow; }

  // Explains why the last gesture had no effect, if that isn't important enough for a message.
  const std::string& GetRemark() const { return remark_; }

  virtual bool CanDelete() const { return false; }
  virtual void Delete() {}
  virtual bool CanSelectAll() const { return false; }
  virtual void SelectAll() {}

 protected:
  LayoutEditor& editor_;
  std::string remark_;
};
