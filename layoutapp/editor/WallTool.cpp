#include "layoutapp/editor/WallTool.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

#include "building/lateral/GeneratedLoads.h"
#include "building/structure/BuildingEdits.h"
#include "building/structure/LostOpenings.h"
#include "building/structure/NewWalls.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/structure/UpdateShearLines.h"
#include "building/structure/WallMoves.h"
#include "building/walls/ForceTransfer.h"
#include "building/walls/WallBand.h"
#include "building/walls/WallConstruction.h"
#include "common/text/FieldState.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/editor/PlanPicking.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

enum WallText : int { ShortWall = 20471 };

float GetThickness(const LayoutContent& content) {
  return content.settings.buildingDefaults.wallThickness;
}

int FindWall(const LayoutContent& content, const PlanMouse& at) {
  return FindWallAt(content.structure, content.level, at.position, at.tolerance + GetThickness(content) / 2);
}

// Returns why no wall can be drawn here, as text for the status bar.
std::string Explain(NoWallReason reason) {
  switch (reason) {
    case NoWallReason::SkewNotAllowed: return "A wall must run from north to south or from west to east.";
    case NoWallReason::MeetsWalls: return "A wall cannot cross or overlap another one.";
    case NoWallReason::Outside: return "An interior wall must begin and end inside the exterior walls.";
    case NoWallReason::InOpening: return "A wall cannot begin or end in an opening.";
    default: return {};
  }
}

bool RunsAlongX(const WShearWall& wall) {
  const WPoint direction = wall.GetBaseDirection();
  return std::abs(direction.x) >= std::abs(direction.y);
}

}  // namespace

WallTool::Grip WallTool::FindGrip(const PlanMouse& pointer) const {
  if (!pointer.shift) return Grip::NewWall;
  const LayoutContent& content = editor_.GetContent();
  if (movesAll_ && editor_.GetSelection() == SelectLevel(content)) return Grip::Building;
  if (!FindWallsEndingAt(content.structure, content.level, pointer.position, pointer.tolerance).empty())
    return Grip::End;
  return FindWall(content, pointer) == -1 ? Grip::Nothing : Grip::Wall;
}

void WallTool::Press(const PlanMouse& pointer) {
  const LayoutContent& content = editor_.GetContent();
  remark_.clear();
  if (!pointer.shift) movesAll_ = false;
  grip_ = FindGrip(pointer);
  if (!pointer.shift || grip_ == Grip::Building) return;
  LayoutSelection selection;
  if (grip_ == Grip::End)
    selection.walls = FindWallsEndingAt(content.structure, content.level, pointer.position, pointer.tolerance);
  if (grip_ == Grip::Wall) selection.walls = {FindWall(content, pointer)};
  editor_.Select(selection);
}

// --- the preview while the mouse is dragged ---

namespace {

struct EndMove {
  int wall = -1;
  WallEnd end = WallEnd::Start;
  float to = 0;
};

// Of the walls that meet where the drag began, chooses the one in the direction of the drag.
EndMove FindEndMove(const LayoutContent& content, const std::vector<int>& walls, const PlanDrag& drag) {
  const WPoint offset = drag.to.position - drag.from.position,
               to = SnapToGrid(content, drag.to.position, drag.to.tolerance),
               onWalls = SnapToWalls(content, drag.to.position, drag.to.tolerance);
  const bool alongX = std::abs(offset.x) >= std::abs(offset.y);
  for (const int each : walls) {
    const WShearWall* wall = content.structure.walls[each];
    if (!wall || RunsAlongX(*wall) != alongX) continue;
    const float low = (wall->GetLowEnd() - drag.from.position).GetPlanLength(),
                high = (wall->GetHighEnd() - drag.from.position).GetPlanLength();
    const WallEnd end = low < high ? WallEnd::Start : WallEnd::End;
    const int axis = wall->GetAlongAxis();
    const float now = end == WallEnd::Start ? wall->GetStart() : wall->GetEnd();
    // The end snaps to other walls. If it is already in line with one of them, it moves to the next grid point
    // instead, so that short moves are possible.
    return {each, end, AreEqual(onWalls[axis], now) ? to[axis] : onWalls[axis]};
  }
  return {};
}

std::vector<WPoint> MoveBand(std::vector<WPoint> band, const WPoint& offset) {
  for (WPoint& point : band) point += offset;
  return band;
}

}  // namespace

PlanPreview WallTool::GetPreview(const PlanDrag& drag) const {
  const LayoutContent& content = editor_.GetContent();
  const std::vector<int>& selected = editor_.GetSelection().walls;
  const float thickness = GetThickness(content);
  if (!drag.HasMoved()) return {};
  PlanPreview preview{.textAt = drag.to.position};
  const auto show = [&](const WPoint& from, const WPoint& to) {
    if (from.IsEqualInPlan(to)) return;
    preview.outlines.push_back(GetWallBand(WQuadrilateral(from, to + WPoint(0, 0, 100)), thickness));
    preview.text = FormatLength((to - from).GetPlanLength(), {.label = true});
    preview.textAt = (from + to) / 2;
  };
  switch (grip_) {
    case Grip::NewWall: {
      NewWallPlace place;
      const WPoint from = SnapToWalls(content, drag.from.position, drag.to.tolerance),
                   to = SnapToWalls(content, drag.to.position, drag.to.tolerance);
      preview.allowed =
          FindPlaceForWall(content.structure, content.level, from, to, thickness, place) == NoWallReason::None;
      if (!place.skew) show(place.from, place.to);
      break;
    }
    case Grip::Wall: {
      const WShearWall* wall = selected.empty() ? nullptr : content.structure.walls[selected.front()];
      if (!wall) return {};
      const int across = 1 - wall->GetAlongAxis();
      const float to = SnapToGrid(content, drag.to.position, drag.to.tolerance)[across],
                  moved = to - wall->GetPlaneCoordinate();
      WPoint offset;
      offset[across] = moved;
      preview.outlines = {MoveBand(GetWallBand(*wall, thickness), offset)};
      preview.text = FormatLength(std::abs(moved), {.label = true});
      preview.allowed =
          !CanMoveAcross(content.structure, selected.front(), to, GetWallMoveRules(content.settings.design));
      break;
    }
    case Grip::End: {
      const EndMove move = FindEndMove(content, selected, drag);
      const WShearWall* wall = content.structure.walls[move.wall];
      if (!wall) return {};
      WPoint low = wall->GetLowEnd().InPlan(), high = wall->GetHighEnd().InPlan();
      (move.end == WallEnd::Start ? low : high)[wall->GetAlongAxis()] = move.to;
      show(low, high);
      preview.allowed =
          !CanMoveEnd(content.structure, move.wall, move.end, move.to, GetWallMoveRules(content.settings.design));
      break;
    }
    case Grip::Building: {
      const WPoint offset = SnapToGrid(content, drag.to.position - drag.from.position, drag.to.tolerance);
      for (const WBlock* block : content.structure.blocks)
        preview.outlines.push_back(MoveBand(block->GetPoints(), offset));
      break;
    }
    case Grip::Nothing: break;
  }
  return preview;
}

// --- what happens when the button is released ---

void WallTool::Finish(const PlanDrag& drag) {
  const Grip grip = std::exchange(grip_, Grip::Nothing);
  if (!drag.HasMoved()) {
    if (grip == Grip::NewWall) Click(drag.to);
    return;
  }
  switch (grip) {
    case Grip::NewWall: return DrawNewWall(drag);
    case Grip::Wall: return MoveWall(drag.to);
    case Grip::End: return MoveWallEnd(drag);
    case Grip::Building:
      return MoveBuilding(SnapToGrid(editor_.GetContent(), drag.to.position - drag.from.position, drag.to.tolerance));
    case Grip::Nothing: return;
  }
}

void WallTool::Click(const PlanMouse& pointer) {
  const int wall = FindWall(editor_.GetContent(), pointer);
  LayoutSelection selection;
  if (pointer.ctrl) {
    selection.walls = editor_.GetSelection().walls;
    if (wall != -1 && std::erase(selection.walls, wall) == 0) selection.walls.push_back(wall);
  } else if (wall != -1) {
    selection.walls = {wall};
    // A click on a wall that is already selected selects one of its studs.
    const WShearWall& clicked = *editor_.GetStructure().walls.GetAt(wall);
    if (selection.walls == editor_.GetSelection().walls)
      selection.framed =
          FindFramedAt(clicked, pointer.position, pointer.tolerance + GetThickness(editor_.GetContent()) / 2);
    remark_ = DescribePicked(clicked, selection.framed);
  }
  if (selection != editor_.GetSelection()) editor_.Select(selection);
}

void WallTool::SelectWall(int wall) {
  LayoutSelection selection;
  selection.walls = {wall};
  editor_.Select(selection);
}

static void TellLostOpenings(LayoutEditor& editor, const std::string& lost) {
  if (!lost.empty())
    editor.Tell(Format(
        "The walls no longer have room for these openings, so they were deleted: %s. Undo restores them.", lost));
}

void WallTool::DrawNewWall(const PlanDrag& drag) {
  const LayoutContent& now = editor_.GetContent();
  NewWallPlace place;
  const NoWallReason reason =
      FindPlaceForWall(now.structure, now.level, SnapToWalls(now, drag.from.position, drag.to.tolerance),
                       SnapToWalls(now, drag.to.position, drag.to.tolerance), GetThickness(now), place);
  if (reason != NoWallReason::None) {
    remark_ = Explain(reason);
    return;
  }
  const float length = (place.to - place.from).GetPlanLength(), foot = IsMetricBasis() ? 304.8f : 12;
  if (length < foot && AskUser({Format(LoadText(ShortWall), FormatLength(length, {.label = true})), Severity::Question,
                                Buttons::YesNo}) != Answer::Yes)
    return;
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    const WallModels models = editor_.getWallModels ? editor_.getWallModels() : WallModels();
    const OpeningsBefore openings(content.structure);
    const int made = DrawWall(content.structure, content.level, place, place.skew ? models.skew : models.interior);
    if (made == -1) return "";
    if (place.partOf != -1 && content.settings.buildingDefaults.wallsFromStandard && editor_.getWallModels) {
      WShearWall& wall = *content.structure.walls.GetAt(made);
      BuildLike(wall, wall.IsInterior() ? models.interior : models.exterior);
    }
    TellLostOpenings(editor_, openings.ListLost(content.structure));
    SelectWall(made);
    return {};
  });
}

Refusal KeepForceTransfer(LayoutContent& content, const std::function<Refusal()>& move) {
  const LayoutDesignSettings& settings = content.settings.design;
  const PieceRules rules{.settings = settings, .seismicCategory = GetWallCategory(content.structure.site, settings)};
  const auto listFaulty = [&] {
    return content.structure.walls.MatchIndices(
        [&](const WShearWall& wall) { return !!CheckForceTransfer(wall, rules); });
  };
  using Place = std::tuple<int, float, float, float>;
  const auto getPlace = [&](int index) -> Place {
    const WShearWall& wall = *content.structure.walls.GetAt(index);
    return {wall.level, wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd()};
  };
  std::set<Place> before;
  for (const int wall : listFaulty()) before.insert(getPlace(wall));
  if (Refusal reason = move()) return reason;
  const std::vector<int> now = listFaulty();
  if (now.size() <= before.size()) return {};
  const auto isNew = [&](int wall) { return !before.contains(getPlace(wall)); };
  const auto found = std::ranges::find_if(now, isNew);
  const WShearWall& wall = *content.structure.walls.GetAt(found == now.end() ? now.front() : *found);
  return DescribeForceTransferFault(*CheckForceTransfer(wall, rules), wall, ForceTransferEdit::Wall, false,
                                    settings.o86Edition);
}

static void TellRemovedAreas(LayoutEditor& editor, const std::vector<std::string>& removed) {
  for (const std::string& area : removed)
    editor.Tell(Format("Joist area %s was deleted, because no part of it remained.", area));
}

// --- walls above a moved wall ---

static std::vector<int> FindOuterWallsAbove(const WStructure& structure, int below) {
  const WShearWall* wall = structure.walls[below];
  if (!wall || wall->IsInterior() || wall->GetOrientation() == WLineOrientation::Skew) return {};
  const float near = GetPlanResolution();
  return structure.walls.MatchIndices([&](const WShearWall& above) {
    return above.level > wall->level && !above.IsInterior() && above.GetOrientation() == wall->GetOrientation() &&
           AreEqual(above.GetPlaneCoordinate(), wall->GetPlaneCoordinate(), near) &&
           std::min(above.GetEnd(), wall->GetEnd()) - std::max(above.GetStart(), wall->GetStart()) > near;
  });
}

static std::vector<int> AskToTakeAlong(const WStructure& structure, std::vector<int> above) {
  constexpr int WallsStayAbove = 62182;
  if (above.empty()) return above;
  std::set<int> levels;
  for (const int wall : above) levels.insert(structure.walls.GetAt(wall)->level);
  std::vector<std::string> names;
  for (const int level : levels) names.push_back(std::to_string(level));
  const std::string question = Format(LoadText(WallsStayAbove), JoinInSentence(names));
  if (AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) above.clear();
  return above;
}

std::vector<int> AskForWallsAbove(const LayoutContent& content, int wall, float coordinate) {
  const WStructure& structure = content.structure;
  if (CanMoveAcross(structure, wall, coordinate, GetWallMoveRules(content.settings.design))) return {};
  return AskToTakeAlong(structure, FindOuterWallsAbove(structure, wall));
}

std::vector<int> AskForWallsAbove(const LayoutContent& content, int wall, WallEnd end, float coordinate) {
  const WStructure& structure = content.structure;
  const WShearWall* moved = structure.walls[wall];
  if (!moved || CanMoveEnd(structure, wall, end, coordinate, GetWallMoveRules(content.settings.design))) return {};
  const WPoint corner = (end == WallEnd::Start ? moved->GetLowEnd() : moved->GetHighEnd()).InPlan();
  std::vector<int> above;
  for (const int there : structure.walls.MatchIndices([&](const WShearWall& other) {
         return other.level == moved->level && other.GetOrientation() != moved->GetOrientation() &&
                other.IsPointOn(corner, 0);
       }))
    for (const int each : FindOuterWallsAbove(structure, there)) above.push_back(each);
  return AskToTakeAlong(structure, std::move(above));
}

// Moves the lower wall, and adds the names of the joist areas of which nothing remains to `removed`.
using MoveLowerWall = std::function<Refusal(std::vector<std::string>& removed)>;

// Moves the lower wall first, and then the walls above it. Moving the lower wall may delete some of these walls. If one
// of the walls above can't move, a message says why.
static Refusal MoveWithThoseAbove(LayoutEditor& editor, LayoutContent& content, const std::vector<int>& above,
                                  float coordinate, std::vector<std::string>& removed, const MoveLowerWall& move) {
  std::vector<const WShearWall*> upper;
  for (const int wall : above) upper.push_back(content.structure.walls[wall]);
  if (Refusal reason = move(removed)) return reason;
  for (const WShearWall* wall : upper) {
    const int now = content.structure.walls.IndexOf(wall);
    if (now == -1 || AreEqual(wall->GetPlaneCoordinate(), coordinate)) continue;
    if (const Refusal reason =
            MoveWithFloors(content.structure, now, coordinate, GetWallMoveRules(content.settings.design), {}, removed))
      editor.Tell(Format("The wall on level %d does not move: %s", wall->level, *reason));
  }
  return {};
}

// Moves the walls, fits the blocks to them, and tells the user which openings and which framing are gone.
static Refusal MoveAndTell(LayoutEditor& editor, LayoutContent& content, const std::vector<int>& above,
                           float coordinate, const MoveLowerWall& move) {
  std::vector<std::string> removed;
  const OpeningsBefore openings(content.structure);
  if (Refusal reason = KeepForceTransfer(
          content, [&] { return MoveWithThoseAbove(editor, content, above, coordinate, removed, move); }))
    return reason;
  editor.TellGoneFraming(FitBlocksToWalls(content.structure, content.progress.roofsSetUp));
  TellLostOpenings(editor, openings.ListLost(content.structure));
  TellRemovedAreas(editor, removed);
  return {};
}

Refusal MoveWallEnd(LayoutEditor& editor, LayoutContent& content, int wall, WallEnd end, float coordinate,
                    const std::vector<int>& above) {
  const WallMoveRules rules = GetWallMoveRules(content.settings.design);
  return MoveAndTell(editor, content, above, coordinate, [&](std::vector<std::string>& removed) {
    return MoveEndWithFloors(content.structure, wall, end, coordinate, rules, removed);
  });
}

Refusal MoveWallAcross(LayoutEditor& editor, LayoutContent& content, int wall, float coordinate,
                       std::optional<WPoint> to, const std::vector<int>& above) {
  WallMoveRules rules = GetWallMoveRules(content.settings.design);
  const bool fromStandard = content.settings.buildingDefaults.wallsFromStandard && editor.getWallModels;
  const WallModels models = fromStandard ? editor.getWallModels() : WallModels();
  if (fromStandard) rules.standard = &models.exterior;
  return MoveAndTell(editor, content, above, coordinate, [&](std::vector<std::string>& removed) {
    return MoveWithFloors(content.structure, wall, coordinate, rules, to, removed);
  });
}

void WallTool::MoveWall(const PlanMouse& to) {
  const std::vector<int> selected = editor_.GetSelection().walls;
  const LayoutContent& before = editor_.GetContent();
  const WShearWall* wall = selected.empty() ? nullptr : before.structure.walls[selected.front()];
  if (!wall) return;
  const float coordinate = SnapToGrid(before, to.position, to.tolerance)[1 - wall->GetAlongAxis()];
  if (AreEqual(coordinate, wall->GetPlaneCoordinate())) return;
  const std::vector<int> above = AskForWallsAbove(before, selected.front(), coordinate);
  const Refusal refusal = editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    return MoveWallAcross(editor_, content, selected.front(), coordinate, to.position, above);
  });
  remark_ = refusal.value_or("");
}

void WallTool::MoveWallEnd(const PlanDrag& drag) {
  const EndMove move = FindEndMove(editor_.GetContent(), editor_.GetSelection().walls, drag);
  if (move.wall == -1) return;
  const std::vector<int> above = AskForWallsAbove(editor_.GetContent(), move.wall, move.end, move.to);
  const Refusal refusal = editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    return ::MoveWallEnd(editor_, content, move.wall, move.end, move.to, above);
  });
  remark_ = refusal.value_or("");
}

void WallTool::MoveBuilding(const WPoint& offset) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    if (offset.GetPlanLength() <= 0) return "";
    WStructure& structure = content.structure;
    const bool hasLoads = structure.generation.shape != 0 && !HasShapeChanged(structure);
    ::MoveBuilding(structure, offset);
    editor_.TellMoved(offset);
    // The generated loads have moved with the building, so they stay up to date.
    if (hasLoads) structure.generation.shape = GetLoadShape(structure);
    return {};
  });
}

// --- commands that delete, select and join walls ---

bool WallTool::CanDelete() const {
  return !editor_.GetSelection().walls.empty();
}

void WallTool::Delete() {
  std::vector<int> selected = editor_.GetSelection().walls;
  std::ranges::sort(selected, std::greater());
  remark_.clear();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    bool deleted = false;
    for (const int wall : selected) {
      const bool outer = !content.structure.walls.GetAt(wall)->IsInterior();
      const OpeningsBefore openings(content.structure);
      if (DeleteWall(content.structure, wall)) {
        deleted = true;
        if (outer) TellLostOpenings(editor_, openings.ListLost(content.structure));
        if (outer)
          remark_ =
              "The adjacent exterior wall was extended to replace the deleted wall. If the real building has no wall "
              "at this place, undo the deletion, and make the wall a non-shearwall with an opening over its full "
              "length.";
      } else
        remark_ =
            "You can delete an exterior wall only if another exterior wall continues in the same line. You can delete "
            "an interior wall only if no exterior wall ends on it.";
    }
    if (!deleted) return "";
    editor_.Select({});
    return {};
  });
}

void WallTool::SelectAll() {
  const LayoutContent& content = editor_.GetContent();
  editor_.Select(SelectLevel(content));
  movesAll_ = content.action == LayoutAction::Walls;
}

bool WallTool::CanJoin() const {
  return editor_.GetSelection().walls.size() > 1;
}

void WallTool::Join() {
  const std::vector<int> selected = editor_.GetSelection().walls;
  remark_.clear();
  const Refusal refusal = editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    const auto isInterior = [&](int wall) { return content.structure.walls.GetAt(wall)->IsInterior(); };
    const auto interior = std::ranges::count_if(selected, isInterior);
    if (interior != 0 && interior != std::ssize(selected)) return "Cannot merge an interior wall with an exterior one";
    return KeepForceTransfer(content, [&]() -> Refusal {
      const WWallArray& walls = content.structure.walls;
      const WallConstruction first = GetConstruction(*walls.GetAt(selected.front()));
      const float lineLoad = walls.GetAt(selected.front())->lineLoad;
      const bool alike = std::ranges::all_of(selected, [&](int wall) {
        return IsSameDesign(GetConstruction(*walls.GetAt(wall)), first, IgnoreInDesign::EndStuds) &&
               AreEqual(walls.GetAt(wall)->lineLoad, lineLoad);
      });
      const std::string name = walls.GetAt(selected.front())->GetBaseName();
      const OpeningsBefore openings(content.structure);
      const int joined = JoinWalls(content.structure, selected);
      TellLostOpenings(editor_, openings.ListLost(content.structure));
      if (joined == -1) {
        remark_ = "None of the other selected walls is in line with " + name + ".";
        return "";
      }
      if (!alike) remark_ = "The joined wall has the materials and dead load of " + name + ": others had their own.";
      SelectWall(joined);
      return {};
    });
  });
  if (!refusal) return;
  remark_.clear();
  TellUser(*refusal);
}

PlanCursor WallTool::GetCursor(const PlanMouse& pointer, bool pressed) const {
  const LayoutContent& content = editor_.GetContent();
  switch (pressed ? grip_ : FindGrip(pointer)) {
    case Grip::NewWall: return PlanCursor::Draw;
    case Grip::Building: return PlanCursor::MoveAnywhere;
    case Grip::Nothing: return PlanCursor::Arrow;
    default: break;
  }
  const auto ending = FindWallsEndingAt(content.structure, content.level, pointer.position, pointer.tolerance);
  const int wall = ending.empty() ? FindWall(content, pointer) : ending.front();
  if (wall == -1) return PlanCursor::MoveAnywhere;
  const auto runsAlongX = [&](int each) { return RunsAlongX(*content.structure.walls.GetAt(each)); };
  const bool mixed = std::ranges::any_of(ending, [&](int each) { return runsAlongX(each) != runsAlongX(wall); });
  if (mixed) return PlanCursor::MoveAnywhere;
  return runsAlongX(wall) == !ending.empty() ? PlanCursor::MoveAlongX : PlanCursor::MoveAlongY;
}
