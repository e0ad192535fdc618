#include "building/structure/BuildingEdits.h"

#include <algorithm>

#include "building/blocks/BlockEdits.h"
#include "building/lines/LineQueries.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/UpdateShearLines.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
bool IsSamePlace(float a, float b) {
  return AreEqual(a, b, GetPlanResolution());
}

constexpr float NotTyped = -1;  // the user has typed no position for this end of the load
}  // namespace

std::string FitBlocksToWalls(WStructure& structure, bool areRoofsShaped) {
  const RoofFraming roofs(structure);
  // By block: the sides that stood apart from their walls before the edit.
  std::vector<std::vector<Side>> ownSides;
  for (const WBlock* block : structure.blocks) {
    std::vector<Side>& own = ownSides.emplace_back();
    if (!areRoofsShaped) continue;
    for (const Side side : Sides) {
      const auto wallLine = block->storeys.GetOutermostWallLine(side);
      if (!wallLine || !IsSamePlace(*wallLine, block->GetSideCoordinate(side))) own.push_back(side);
    }
  }
  UpdateFaces(structure);
  const bool linked = structure.blocks.AreAllLinked();
  for (int i = 0; i < structure.blocks.GetSize(); ++i) {
    WBlock& block = *structure.blocks.GetAt(i);
    const WBlock before = block;
    structure.blocks.UpdateGeometry(block, true);
    for (const Side side : ownSides[i]) block.MoveSideTo(side, before.GetSideCoordinate(side));
    const bool isBlock = block.GetWidthX() > 0 && block.GetDepthY() > 0;
    if (!isBlock || (linked && !structure.blocks.AreAllLinked())) block = before;
  }
  FitAllRoofs(structure.blocks, /*matchEaves=*/false);
  return roofs.Follow(structure);
}

void GiveWallsToBlocks(WStructure& structure) {
  const float near = ToInternalLength(1, Imperial, Scale::Inch);
  for (WShearWall* wall : structure.walls) {
    const Side side = wall->GetStoreyWallIndex();
    if (wall->IsInterior() || side == Side::None || wall->GetOrientation() == WLineOrientation::Skew) continue;
    float longest = near;
    for (int i = 0; i < structure.blocks.GetSize(); ++i) {
      const WBlock& block = *structure.blocks.GetAt(i);
      if (block.GetTopStoreyIndex() < wall->level ||
          !AreEqual(block.GetSideCoordinate(side), wall->GetPlaneCoordinate(), near))
        continue;
      const int axis = wall->GetAlongAxis();
      const float beside =
          std::min(wall->GetEnd(), block.GetHigh()[axis]) - std::max(wall->GetStart(), block.GetLow()[axis]);
      if (beside <= longest) continue;
      longest = beside;
      wall->blockIndex = i;
    }
  }
}

namespace {

void MoveLine(WLine& line, const WPoint& offset) {
  if (line.GetSharedPoints()) return;
  if (line.HasEndPoints()) {
    line.SetPoint1(line.GetPoint1() + offset);
    line.SetPoint2(line.GetPoint2() + offset);
    return;
  }
  const WLineOrientation orientation = line.GetOrientation();
  if (orientation != WLineOrientation::ConstantX && orientation != WLineOrientation::ConstantY) return;
  const bool alongX = orientation == WLineOrientation::ConstantY;
  const float along = alongX ? offset.x : offset.y, across = alongX ? offset.y : offset.x;
  line.Set(orientation, line.GetConstant() + across, line.GetStart() + along, line.GetEnd() + along);
}

void MoveOwnPoints(WPolygon& polygon, const WPoint& offset) {
  if (polygon.IsShared()) return;
  for (int i = 0; i < polygon.GetVertexCount(); ++i) *polygon.GetPoint(i) += offset;
}

}  // namespace

void MoveBuilding(WStructure& structure, const WPoint& offset) {
  const WPoint inPlan = offset.InPlan();
  for (WPoint& point : structure.points) point += inPlan;
  MoveOwnPoints(structure.outline, inPlan);
  for (WBlock* block : structure.blocks) {
    MoveOwnPoints(*block, inPlan);
    for (WRoofPanel& panel : block->panels) MoveOwnPoints(panel, inPlan);
  }
  for (WDiaphragm* area : structure.joistAreas) MoveOwnPoints(*area, inPlan);
  for (WMemberArray* members : {&structure.beams, &structure.columns})
    for (WMember* member : *members) MoveLine(*member, inPlan);
  for (WLoad* load : structure.loads) {
    MoveOwnPoints(*load, inPlan);
    MoveLine(load->GetLine(), inPlan);
    const float along = load->GetLineOrientation() == WLineOrientation::ConstantY ? inPlan.x : inPlan.y;
    if (load->GetInitialStart() != NotTyped) load->SetInitialStart(load->GetInitialStart() + along);
    if (load->GetInitialEnd() != NotTyped) load->SetInitialEnd(load->GetInitialEnd() + along);
  }
  for (WShearWall* wall : structure.walls)
    if (wall->pinnedLine && wall->GetPoint(3))
      *wall->pinnedLine += wall->GetOrientation() == WLineOrientation::ConstantX ? inPlan.x : inPlan.y;
}

namespace {

struct Moved {
  WLine before, now;
  float GetShift() const { return now.GetConstant() - before.GetConstant(); }
};

const WShearLine* FindLineUnder(const WStructure& structure, const WLoad& load) {
  const int line = FindLineOfPlane(structure.lines, structure.walls, load.GetLineOrientation(), load.GetConstant());
  const WShearLine* found = line == -1 ? nullptr : &structure.lines[static_cast<size_t>(line)];
  return found && GetDistance(*found, load.GetConstant()) <= DefaultTolerance ? found : nullptr;
}

// Renames a load that still has its default name, which contains the name of its shear line: the lines
// are numbered anew whenever walls change.
void FollowLineName(const WStructure& before, const WLoad& former, const WStructure& structure, WLoad& load) {
  const WShearLine *was = FindLineUnder(before, former), *now = FindLineUnder(structure, load);
  if (!was || !now || was->name == now->name) return;
  WLoad named = former;
  named.SetDefaultName(was->name);
  if (load.GetName() == named.GetName()) load.SetDefaultName(now->name);
}

// Adjusts the height of an area load from wind to that of its storey, unless the user has typed another height.
void FollowHeight(const WStructure& before, const WStructure& structure, WLoad& load) {
  if (load.GetLoadType() != WLoadType::WindShear || load.GetDistribution() != WDistribution::Area) return;
  if (IsSamePlace(load.GetTributaryWidth(), GetHeightInWind(before, load.GetLevel())))
    load.SetTributaryWidth(GetHeightInWind(structure, load.GetLevel()));
}

// True if a load and a wall overlap. A load that only touches the end of a wall doesn't lie on it.
bool LiesOn(const WLoad& load, const WLine& wall) {
  const float common = std::min(wall.GetEnd(), load.GetEnd()) - std::max(wall.GetStart(), load.GetStart());
  return common > (load.GetLength() > GetPlanResolution() ? GetPlanResolution() : -GetPlanResolution());
}

// Returns what a load stands on, before and after the edit: the face of its level for lateral loads,
// and the walls of a shear line for others.
std::vector<Moved> FindSupports(const WLoad& load, const WStructure& before, const WStructure& structure,
                                const std::function<const WShearWall*(int)>& findWall) {
  const int level = load.GetLevel();
  if (level < 1 || level > std::min(before.GetLevelCount(), structure.GetLevelCount())) return {};
  const bool lateral = load.GetLoadType() == WLoadType::WindShear || load.GetLoadType() == WLoadType::Seismic;
  if (lateral && load.GetForceKind() == WForceKind::Intensity && load.GetFace() != WFaceIndex::None) {
    const auto face = static_cast<size_t>(load.GetFace());
    return {{before.GetStorey(level).faces[face], structure.GetStorey(level).faces[face]}};
  }
  std::vector<Moved> supports;
  const WShearLine* line = FindLineUnder(before, load);
  for (const int wall : line ? line->walls : std::vector<int>()) {
    const WLine place = before.walls.GetAt(wall)->GetBaseLine();
    const WShearWall* now = before.walls.GetAt(wall)->level == level && LiesOn(load, place) ? findWall(wall) : nullptr;
    if (now) supports.push_back({place, now->GetBaseLine()});
  }
  return supports;
}

// True if an edit has moved the end of a wall from `from` to `to`. False if the wall was cut in two or joined with
// another one: then another wall stands between these places before or after the edit.
bool HasEndMoved(const WStructure& before, const WStructure& structure, int level, const Moved& wall, float from,
                 float to) {
  if (IsSamePlace(from, to) || before.walls.GetSize() == structure.walls.GetSize()) return true;
  const float middle = (from + to) / 2;
  const auto isOn = [&](const WLine& line) { return line.GetStart() < middle && middle < line.GetEnd(); };
  const WStructure& others = isOn(wall.before) ? structure : before;
  return !others.walls.FindMatch([&](const WShearWall& other) {
    const WLine line = other.GetBaseLine();
    return other.level == level && line.GetOrientation() == wall.now.GetOrientation() &&
           IsSamePlace(line.GetConstant(), wall.now.GetConstant()) && isOn(line);
  });
}

// Moves the start and the end of a load along with the end of the wall or face at which they lie. A place that the user
// has typed stays, even if the end of a wall comes to the same place and then moves on.
void FollowEnds(const WStructure& before, const WStructure& structure, const std::vector<Moved>& supports,
                WLoad& load) {
  const float start = load.GetStart(), end = load.GetEnd();
  const bool ownStart = load.GetInitialStart() != NotTyped, ownEnd = load.GetInitialEnd() != NotTyped;
  float newStart = ownStart ? load.GetInitialStart() : start, newEnd = ownEnd ? load.GetInitialEnd() : end;
  for (const Moved& support : supports) {
    const WLine &was = support.before, &now = support.now;
    const auto follows = [&](float place, float from, float to) {
      return IsSamePlace(place, from) && HasEndMoved(before, structure, load.GetLevel(), support, from, to);
    };
    if (!ownStart && follows(start, was.GetStart(), now.GetStart()))
      newStart = now.GetStart();
    else if (!ownStart && follows(start, now.GetStart(), was.GetStart()))
      load.SetInitialStart(start);
    if (!ownEnd && follows(end, was.GetEnd(), now.GetEnd()))
      newEnd = now.GetEnd();
    else if (!ownEnd && follows(end, now.GetEnd(), was.GetEnd()))
      load.SetInitialEnd(end);
  }
  // The end of a load must not come before its start, or the load would change its sign. So the end
  // that has moved takes the other one along.
  if (start < end && newEnd <= newStart) {
    if (ownStart || (!ownEnd && !IsSamePlace(newEnd, end))) {
      load.SetInitialStart(newStart);
      newStart = newEnd - (end - start);
    } else {
      load.SetInitialEnd(newEnd);
      newEnd = newStart + (end - start);
    }
  }
  if (!IsSamePlace(newStart, start)) load.SetStart(newStart);
  if (!IsSamePlace(newEnd, end)) load.SetEnd(newEnd);
}

}  // namespace

void CarryEnteredLoads(const WStructure& before, WStructure& structure,
                       const std::function<const WShearWall*(int)>& findWall) {
  std::vector<const WLoad*> formerLoads(before.loads.begin(), before.loads.end());
  if (const int levels = structure.GetLevelCount(); levels < before.GetLevelCount())  // drop loads of deleted levels
    std::erase_if(formerLoads, [&](const WLoad* load) { return load->GetLevel() > levels; });
  if (std::ssize(formerLoads) != structure.loads.GetSize()) return;  // the user has added or deleted loads
  for (int i = 0; i < structure.loads.GetSize(); ++i) {
    WLoad& load = *structure.loads.GetAt(i);
    const WLoad& former = *formerLoads[static_cast<size_t>(i)];
    if (load.GetOrigin() != WLoadOrigin::Entered) continue;
    if (load.GetLine() != former.GetLine()) {  // the user has moved the load
      load.SetInitialStart(NotTyped);
      load.SetInitialEnd(NotTyped);
      continue;
    }
    const std::vector<Moved> supports = FindSupports(load, before, structure, findWall);
    // True if the face or all walls below the load have moved by the same distance: only then does the load follow.
    const bool together = !supports.empty() && std::ranges::all_of(supports, [&](const Moved& support) {
      return IsSamePlace(support.GetShift(), supports.front().GetShift());
    });
    if (together) {
      load.SetConstant(load.GetConstant() + supports.front().GetShift());
      FollowEnds(before, structure, supports, load);
    }
    FollowHeight(before, structure, load);
    FollowLineName(before, former, structure, load);
  }
}

void CarryChosenLines(const WStructure& before, WStructure& structure,
                      const std::function<const WShearWall*(int)>& findWall, float near) {
  for (int i = 0; i < before.walls.GetSize(); ++i) {
    const WShearWall& former = *before.walls.GetAt(i);
    WShearWall* wall = former.pinnedLine ? structure.walls[structure.walls.IndexOf(findWall(i))] : nullptr;
    if (!wall || wall->pinnedLine != former.pinnedLine) continue;
    const float plane = wall->GetPlaneCoordinate();
    const auto getDistance = [&](float line) { return std::abs(plane - line); };
    // The plane of the chosen line after the edit: that of the nearest wall that stood on this line before.
    std::optional<float> line;
    for (int other = 0; other < before.walls.GetSize(); ++other) {
      const WShearWall& beside = *before.walls.GetAt(other);
      if (other == i || beside.GetOrientation() != former.GetOrientation() ||
          !IsSamePlace(beside.GetPlaneCoordinate(), *former.pinnedLine))
        continue;
      const WShearWall* now = findWall(other);
      if (now && (!line || getDistance(now->GetPlaneCoordinate()) < getDistance(*line)))
        line = now->GetPlaneCoordinate();
    }
    const float reach = std::max(near, std::abs(former.GetPlaneCoordinate() - *former.pinnedLine));
    wall->pinnedLine = line.value_or(*former.pinnedLine);
    if (getDistance(*wall->pinnedLine) > reach + GetPlanResolution()) wall->pinnedLine.reset();
  }
}
