#pragma once
#include <functional>
#include <optional>

#include "building/structure/WallMoves.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTool.h"

// If an exterior wall is about to move to `coordinate`, finds the exterior walls above it and asks the user whether
// they should move too. Returns these walls, or none if they stay.
std::vector<int> AskForWallsAbove(const LayoutContent& content, int wall, float coordinate);
// Call this before one end of `wall` moves to `coordinate`. The walls that meet this end move with it. Asks the user
// whether the exterior walls on the levels above should also move. Returns these upper walls, or none if they stay.
std::vector<int> AskForWallsAbove(const LayoutContent& content, int wall, WallEnd end, float coordinate);

// Moves a wall perpendicular to its line, as a part of an edit. Reports removed openings, and joist areas that were
// removed with their floor. `above`: walls on upper levels that move too.
Refusal MoveWallAcross(LayoutEditor& editor, LayoutContent& content, int wall, float coordinate,
                       std::optional<WPoint> to = {}, const std::vector<int>& above = {});
// Moves one end along the line of the wall, together with exterior walls that meet there.
Refusal MoveWallEnd(LayoutEditor& editor, LayoutContent& content, int wall, WallEnd end, float coordinate,
                    const std::vector<int>& above = {});
// Calls `move`, which moves or joins walls. Refuses if this would make a force-transfer wall invalid.
Refusal KeepForceTransfer(LayoutContent& content, const std::function<Refusal()>& move);

// Edits walls. A click selects a wall, with Ctrl several; a drag draws a new one. With Shift a drag moves
// a wall perpendicular to its line, or one end along the line, together with all walls that meet there.
// After Select All it moves the whole building.
class WallTool : public PlanTool {
 public:
  using PlanTool::PlanTool;

  void Press(const PlanMouse& pointer) override;
  PlanPreview GetPreview(const PlanDrag& drag) const override;
  void Finish(const PlanDrag& drag) override;
  void Abort() override { grip_ = Grip::Nothing; }
  PlanCursor GetCursor(const PlanMouse& pointer, bool pressed) const override;

  bool CanDelete() const override;
  void Delete() override;
  bool CanSelectAll() const override { return true; }
  void SelectAll() override;
  bool CanJoin() const;
  void Join();

 private:
  enum class Grip { Nothing, NewWall, Wall, End, Building };
  Grip FindGrip(const PlanMouse& pointer) const;
  void Click(const PlanMouse& pointer);
  void SelectWall(int wall);
  void DrawNewWall(const PlanDrag& drag);
  void MoveWall(const PlanMouse& to);
  void MoveWallEnd(const PlanDrag& drag);
  void MoveBuilding(const WPoint& offset);

  Grip grip_ = Grip::Nothing;
  bool movesAll_ = false;  // true after Select All, for as long as all walls stay selected
};
