// Warns of upper shear walls that have no shear walls below them on their line, and of shear walls that resist nothing.
#include <algorithm>
#include <cmath>
#include <set>

#include "building/forces/LineForces.h"
#include "building/lateral/FindingCode.h"
#include "building/review/ReviewSteps.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"

namespace {

// Without a group: true if the line resists forces of any group.
bool Resists(const LateralRun& run, int line, int level, std::optional<WForceGroup> group = {}) {
  const std::array<float, 2>& lengths = run.results.At(line, level).sheathedLength;
  return (group ? lengths[static_cast<size_t>(*group)] : std::ranges::max(lengths)) > DefaultTolerance;
}

float FindGreatestForce(const LateralRun& run, int line, int level, WForceGroup group) {
  float greatest = 0;
  for (const DesignRow row : DesignRows)
    for (const WDiaphragmMode diaphragm : Diaphragms)
      if (GetGroup(row) == group)
        greatest = std::max(greatest, std::abs(run.results.At(line, level).force(row, diaphragm)));
  return greatest;
}

// Returns the nearest line on each side of a place that resists forces on this level, of one group or of any.
std::vector<int> FindTakingLines(const LateralRun& run, int ended, int level, float place,
                                 std::optional<WForceGroup> group = {}) {
  int low = -1, high = -1;
  for (const int line : run.GetLines(GetDirection(run.structure.lines[static_cast<size_t>(ended)].GetOrientation()))) {
    if (!Resists(run, line, level, group)) continue;
    const float location = run.GetLocation(line, level);
    int& next = location < place ? low : high;
    if (next < 0 || std::abs(location - place) < std::abs(run.GetLocation(next, level) - place)) next = line;
  }
  std::vector<int> lines{low, high};
  std::erase(lines, -1);
  return lines;
}

float FindGreatestStrut(const LateralRun& run, const std::vector<int>& lines, int level) {
  float greatest = 0;
  for (const DragStrutResult& strut : run.results.dragStruts)
    if (strut.level == level && std::ranges::count(lines, strut.line) > 0)
      for (const float force : strut.force) greatest = std::max(greatest, std::abs(force));
  return greatest;
}

std::string NameLines(const LateralRun& run, const std::vector<int>& lines) {
  std::vector<std::string> names;
  for (const int line : lines) names.push_back(run.structure.lines[static_cast<size_t>(line)].name);
  return JoinInSentence(names);
}

// Returns why no segment of the wall counts. `None`: all are too short.
FindingDetail FindReasonLeftOut(const LateralRun& run, int wall) {
  return IsLongEnough(run, wall) ? FindingDetail::NotCounted : FindingDetail::None;
}

// Warns if a wall resists nothing, and drag struts carry a large force past it to the other walls of its line. Takes
// the nearest strut on each side of the wall.
void TellOfStruts(LateralRun& run, int wall, int line) {
  const float little = ToInternalForce(500, Imperial, Scale::Pound);  // ordinary nailing resists a force up to this
  const WShearWall& own = *run.structure.walls.GetAt(wall);
  const float middle = (own.GetStart() + own.GetEnd()) / 2;
  std::array<const DragStrutResult*, 2> nearest{};
  const auto getPlace = [&](const DragStrutResult& strut) { return WPoint(strut.x, strut.y)[own.GetAlongAxis()]; };
  for (const DragStrutResult& strut : run.results.dragStruts) {
    if (strut.level != own.level || strut.line != line || strut.edge == WEndSide::Unset) continue;
    const DragStrutResult*& known = nearest[getPlace(strut) > middle];
    if (!known || std::abs(getPlace(strut) - middle) < std::abs(getPlace(*known) - middle)) known = &strut;
  }
  std::set<std::string> names;
  float greatest = 0;
  for (const DragStrutResult& strut : run.results.dragStruts)
    for (const DragStrutResult* next : nearest) {
      if (!next || strut.line != line || strut.level != own.level || !AreEqual(getPlace(strut), getPlace(*next)))
        continue;
      names.insert(run.structure.walls.GetAt(strut.wall)->GetBaseName());
      for (const float force : strut.force) greatest = std::max(greatest, std::abs(force));
    }
  if (greatest > little)
    run.Warn({.code = FindingCode::WallLeftOut,
              .level = own.level,
              .wall = wall,
              .values = {greatest},
              .detail = FindReasonLeftOut(run, wall),
              .subject = (names.size() > 1 ? "walls " : "wall ") + JoinInSentence({names.begin(), names.end()})});
}

// Warns of shear walls that resist nothing, as beside a garage door where too little is left of the wall.
void TellOfWallsLeftOut(LateralRun& run) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall) {
    const WShearWall& own = *run.structure.walls.GetAt(wall);
    const int line = run.GetLineOf(wall);
    if (line < 0 || !own.IsShearWall() || run.results.walls[static_cast<size_t>(wall)].HasCountedSegment()) continue;
    if (Resists(run, line, own.level)) {
      TellOfStruts(run, wall, line);
      continue;
    }
    const bool isTold = std::ranges::any_of(run.results.findings, [&](const RunFinding& finding) {
      return finding.code == FindingCode::LineWithoutWalls && finding.line == line && finding.level == own.level;
    });
    const std::vector<int> taking = FindTakingLines(run, line, own.level, own.GetPlaneCoordinate());
    if (!isTold && !taking.empty())
      run.Warn({.code = FindingCode::LineLeftOut,
                .level = own.level,
                .wall = wall,
                .detail = FindReasonLeftOut(run, wall),
                .subject = (taking.size() > 1 ? "lines " : "line ") + NameLines(run, taking)});
  }
}

// True if the line has shear walls on this level whose sheathing may not resist forces of this group, as gypsum board
// in some buildings.
bool HasSheathingThatDoesNotCount(const LateralRun& run, int line, int level, WForceGroup group) {
  const PieceRules rules = run.GetPieceRules(line, level);
  return std::ranges::any_of(run.GetShearWalls(line, level), [&](int wall) {
    return AreBothSidesExcluded(*run.structure.walls.GetAt(wall), group, rules);
  });
}

// Warns if a line resists forces of a group on the next level above, but not on this one. If it is so for wind and
// earthquakes, the larger force is reported.
void TellOfEnd(LateralRun& run, int line, int level) {
  float greatest = ToInternalForce(1, Imperial, Scale::Pound);  // smaller forces are negligible
  std::optional<RunFinding> worst;
  for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
    if (Resists(run, line, level, group) || !Resists(run, line, level + 1, group)) continue;
    const float force = FindGreatestForce(run, line, level + 1, group);
    const std::vector<int> taking = FindTakingLines(run, line, level, run.GetLocation(line, level + 1), group);
    if (force < greatest || taking.empty()) continue;
    greatest = force;
    worst = {.code = FindingCode::LineWithoutWalls,
             .level = level,
             .line = line,
             .values = {force, FindGreatestStrut(run, taking, level)},
             .detail = HasSheathingThatDoesNotCount(run, line, level, group) ? FindingDetail::NotCounted
                                                                             : FindingDetail::None,
             .subject = NameLines(run, taking)};
  }
  if (worst) run.Warn(*worst);
}

}  // namespace

// Warns of lines that have shear walls on an upper level but none below, as above a glass front. All walls pass, since
// other lines resist the force, but the builder has to lead the force to these lines.
void TellOfEndingLines(LateralRun& run) {
  for (int level = run.GetLevelCount() - 1; level >= 1; --level)
    for (int line = 0; line < std::ssize(run.structure.lines); ++line) TellOfEnd(run, line, level);
  TellOfWallsLeftOut(run);
}
