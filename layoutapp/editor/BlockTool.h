#pragma once
#include "layoutapp/editor/PlanTool.h"

class WBlock;

// Draws, moves and resizes blocks. The selected block is moved by dragging its inside, and resized by its handles. A
// drag elsewhere draws a new block. Roofs are edited with the same tool.
class BlockTool : public PlanTool {
 public:
  using PlanTool::PlanTool;

  // Distance of the handles from the outline, in mouse tolerances. They are outside because a
  // wing may begin at a corner of the block.
  static constexpr float HandleDistance = 2;

  void Press(const PlanMouse& pointer) override;
  PlanPreview GetPreview(const PlanDrag& drag) const override;
  void Finish(const PlanDrag& drag) override;
  void Abort() override { grip_.reset(); }
  PlanCursor GetCursor(const PlanMouse& pointer, bool pressed) const override;

  bool CanDelete() const override;
  void Delete() override;

 private:
  // The sides of the selected block that the mouse holds: -1 the one with the lower coordinate, 1 the one with the
  // higher, 0 neither. In the middle of the block all sides move together.
  struct Grip {
    int x = 0, y = 0;
    bool IsMiddle() const { return x == 0 && y == 0; }
  };
  struct Rectangle {
    WPoint low, high;
    bool IsEmpty() const;
  };
  std::optional<Grip> FindGrip(const PlanMouse& pointer) const;
  Rectangle GetRectangle(const PlanDrag& drag) const;
  void Resize(const Rectangle& rectangle);
  void Draw(const Rectangle& rectangle);
  bool AreBlocksFixed() const;

  std::optional<Grip> grip_;
  bool selectedByPress_ = false;  // true: this press has selected a block, so the drag moves nothing
  int newLevels_ = 0;             // levels of a new block; 0: all levels of the building
};
