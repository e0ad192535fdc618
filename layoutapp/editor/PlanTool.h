#pragma once
// What the mouse does in the plan: one tool for each thing that is edited. A tool knows no window. It changes nothing
// before the button is released; until then it shows what the release would make.
#include <optional>
#include <string>
#include <vector>

#include "common/geometry/WPoint.h"

class LayoutEditor;

struct PlanMouse {
  WPoint position;      // lengths of the model
  float tolerance = 0;  // what still counts as the same place: some pixels
  bool shift = false, ctrl = false;
};

struct PlanDrag {
  PlanMouse from, to;
  bool HasMoved() const { return (to.position - from.position).GetPlanLength() > from.tolerance; }
};

// Drawn over the plan while the button is down.
struct PlanPreview {
  std::vector<std::vector<WPoint>> outlines;
  std::string text;  // its lengths
  WPoint textAt;
  bool allowed = true;
};

// What a press would do.
enum class PlanCursor { Arrow, Draw, Pick, MoveAlongX, MoveAlongY, MoveAnywhere, ResizeRising, ResizeFalling };

// Openings and loads leave the walls where they are.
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
  virtual void Finish(const PlanDrag&) {}  // the button was released
  virtual void Abort() {}
  // What is drawn with several presses: shown between them too, until it is complete or given up.
  virtual PlanPreview GetUnfinished() const { return {}; }
  virtual bool GiveUp() { return false; }  // false when nothing had been begun
  virtual PlanCursor GetCursor(const PlanMouse&, bool /*pressed*/) const { return PlanCursor::Arrow; }

  // Why the last gesture made nothing, where that is no matter for a message.
  const std::string& GetRemark() const { return remark_; }

  virtual bool CanDelete() const { return false; }
  virtual void Delete() {}
  virtual bool CanSelectAll() const { return false; }
  virtual void SelectAll() {}

 protected:
  LayoutEditor& editor_;
  std::string remark_;
};
