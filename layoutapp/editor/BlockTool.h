#pragma once
#include "layoutapp/editor/PlanTool.h"

class WBlock;

// The outline of the selected block, which is moved by its inside and resized by its handles. A drag elsewhere draws a
// new block. Also for the blocks' roofs.
class BlockTool : public PlanTool {
 public:
  using PlanTool::PlanTool;

  // The handles stand outside, so many tolerances from the outline: at its corners a wing may begin.
  static constexpr float HandleDistance = 2;

  void Press(const PlanMouse& pointer) override;
  PlanPreview GetPreview(const PlanDrag& drag) const override;
  void Finish(const PlanDrag& drag) override;
  void Abort() override { grip_.reset(); }
  PlanCursor GetCursor(const PlanMouse& pointer, bool pressed) const override;

  bool CanDelete() const override;
  void Delete() override;

 private:
  // What of the selected block is held: -1 the side of low coordinates, 1 that of high ones, 0 neither; all sides move
  // together in the middle.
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
  bool selectedByPress_ = false;  // such a press moves nothing
  int newLevels_ = 0;             // of a block that is drawn now; 0: all levels of the building
};
