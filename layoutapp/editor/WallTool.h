#pragma once
#include <functional>
#include <optional>

#include "building/structure/WallMoves.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTool.h"

// The outer walls of upper levels that stand over an outer one, which is about to move to `coordinate`: the user is
// asked whether they go along. None: he would rather not move it.
std::vector<int> AskForWallsAbove(const LayoutContent& content, int wall, float coordinate);
// The same for an end that takes the wall at the corner along.
std::vector<int> AskForWallsAbove(const LayoutContent& content, int wall, WallEnd end, float coordinate);

// Across its line, as one gesture's edit; tells which openings are gone, and joist areas with their floor. `above`:
// walls that go along.
Refusal MoveWallAcross(LayoutEditor& editor, LayoutContent& content, int wall, float coordinate,
                       std::optional<WPoint> to = {}, const std::vector<int>& above = {});
// One end along its line, with the outer walls that meet there.
Refusal MoveWallEnd(LayoutEditor& editor, LayoutContent& content, int wall, WallEnd end, float coordinate,
                    const std::vector<int>& above = {});
// Any move or join of walls, refused where one of them then no longer transfers forces around its openings.
Refusal KeepForceTransfer(LayoutContent& content, const std::function<Refusal()>& move);

// A click selects walls, with Ctrl several; a drag draws a new one. With Shift a drag moves a wall across its line, or
// one end along it, with all walls that meet there; after Select All the whole building.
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
  bool movesAll_ = false;  // since Select All, as long as all stay selected
};
