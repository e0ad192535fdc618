#include "layoutapp/drawing/ShownElevation.h"

#include <algorithm>
#include <cmath>

#include "building/lines/LineQueries.h"
#include "common/edition/Program.h"
#include "common/units/Tolerances.h"

namespace {

constexpr float Touching = 0.01f;  // largest gap between walls that count as touching, in stored units

// A part of a line that selected walls cover without a gap.
struct Run {
  float start = 0, end = 0;
};

std::vector<Run> JoinTouching(const WWallArray& walls, const std::vector<int>& picked) {
  std::vector<Run> runs;
  for (const int wall : picked) runs.push_back({walls.GetAt(wall)->GetStart(), walls.GetAt(wall)->GetEnd()});
  std::ranges::sort(runs, {}, &Run::start);
  std::vector<Run> joined;
  for (const Run& run : runs) {
    if (!joined.empty() && run.start <= joined.back().end + Touching)
      joined.back().end = std::max(joined.back().end, run.end);
    else
      joined.push_back(run);
  }
  return joined;
}

std::vector<int> FindPickedWalls(const WStructure& structure, const std::vector<int>& picked, int line) {
  if (line < 0) return picked;
  std::vector<int> onLine, shown;
  for (const int wall : picked)
    if (FindLineOfWall(structure.lines, wall) == line) onLine.push_back(wall);
  const std::vector<Run> runs = JoinTouching(structure.walls, onLine);
  std::ranges::copy_if(structure.lines[line].walls, std::back_inserter(shown), [&](int index) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    return std::ranges::any_of(runs, [&](const Run& run) {
      return wall.GetStart() >= run.start - Touching && wall.GetEnd() <= run.end + Touching;
    });
  });
  return shown;
}

// Returns the line of the selected wall. If no wall is selected, returns the line
// that was shown before, or the first one.
int FindShownLine(const DrawingInput& input) {
  const WStructure& structure = input.content.structure;
  if (const int wall = input.selection.GetReferenceWall(); wall >= 0) return FindLineOfWall(structure.lines, wall);
  if (structure.lines.empty()) return -1;
  return std::clamp(input.view.line, 0, static_cast<int>(structure.lines.size()) - 1);
}

WDiaphragmMode FindDiaphragm(WDiaphragmMode chosen, const LineLevelResults* results, DesignRow row) {
  if (chosen == WDiaphragmMode::Flexible || chosen == WDiaphragmMode::Rigid || !results)
    return chosen == WDiaphragmMode::Rigid ? chosen : WDiaphragmMode::Flexible;
  const auto force = [&](WDiaphragmMode diaphragm) { return std::abs(results->force(row, diaphragm)); };
  return force(WDiaphragmMode::Rigid) > force(WDiaphragmMode::Flexible) ? WDiaphragmMode::Rigid
                                                                        : WDiaphragmMode::Flexible;
}

}  // namespace

Side FindSideOnLine(const WBlock& block, const WShearLine& line) {
  const Side first = line.GetOrientation() == WLineOrientation::ConstantX ? Side::East : Side::North;
  for (const Side side : {first, Opposite(first)}) {
    const float at = block.GetSideCoordinate(side);
    if (at >= line.GetConstant() - DefaultTolerance && at <= line.farCoordinate + DefaultTolerance) return side;
  }
  return Side::None;
}

ShownElevation FindElevation(const DrawingInput& input) {
  const WStructure& structure = input.content.structure;
  const int count = structure.GetLevelCount();
  ShownElevation shown{.line = FindShownLine(input), .ofPicked = input.view.pickedWalls};
  shown.lastLevel = std::clamp(input.view.elevationLevels.last, 1, std::max(count, 1));
  shown.firstLevel = std::clamp(input.view.elevationLevels.first, 1, shown.lastLevel);
  const std::vector<int>& picked = input.selection.walls;
  if (shown.ofPicked || shown.line < 0)
    shown.walls = picked.empty() ? std::vector<int>() : FindPickedWalls(structure, picked, shown.line);
  else
    shown.walls = structure.lines[shown.line].walls;
  std::erase_if(shown.walls, [&](int wall) {
    const int level = structure.walls.GetAt(wall)->level;
    return level < shown.firstLevel || level > shown.lastLevel;
  });
  std::ranges::stable_sort(shown.walls, {}, [&](int wall) {
    return std::pair(structure.walls.GetAt(wall)->level, structure.walls.GetAt(wall)->GetStart());
  });
  if (!shown.walls.empty()) shown.orientation = structure.walls.GetAt(shown.walls.front())->GetOrientation();
  return shown;
}

ShownCase FindShownCase(const DrawingInput& input, LoadDisplay::Group group, int line, int level) {
  // Braced walls have one design, which doesn't depend on forces.
  if (IsForBracedWalls()) return {DesignRow::SeismicSide1, WDiaphragmMode::Flexible};
  const LoadFilter filter = input.MakeFilter(group);
  const bool known = input.results && line >= 0 && level >= 1;
  const LineLevelResults* results = known ? &input.results->At(line, level) : nullptr;
  const WLineOrientation orientation =
      line >= 0 ? input.content.structure.lines[line].GetOrientation() : WLineOrientation::ConstantY;
  const WDiaphragmMode chosen = filter.GetDiaphragm();
  const WLateralCase lateral = filter.GetLateralCase(orientation);
  const auto with = [&](DesignRow row) { return ShownCase{row, FindDiaphragm(chosen, results, row)}; };
  const bool critical = group == LoadDisplay::Plan && input.ShowsCriticalOnly();
  if (const CaseSides sides = GetSides(lateral, GetDirection(orientation)); sides.count > 0 && !critical)
    return with(GetRow(IsSeismic(lateral) ? WForceGroup::Seismic : WForceGroup::Wind, sides.sides[0]));
  const WLateralCase question = lateral == WLateralCase::Governing ? lateral
                                : IsSeismic(lateral)               ? WLateralCase::GoverningSeismic
                                                                   : WLateralCase::GoverningWind;
  if (!results) return with(DesignRow::WindSide1);
  const WDiaphragmMode diaphragm = chosen == WDiaphragmMode::Rigid ? chosen : WDiaphragmMode::Flexible;
  return with(FindGoverningRow(*results, question, diaphragm, input.GetDesignSettings().windToSeismic).row);
}

const WallDesign* FindDesign(const BuildingDesignResults& results, int wall, ShownCase shown) {
  const WallDesign& own = results.walls.at(wall).designs(shown.row, shown.diaphragm);
  if (own.made) return &own;
  const int line = FindLineOfWall(results.structure->lines, wall);
  if (line < 0) return nullptr;
  const LineLevelResults& level = results.At(line, results.structure->walls.GetAt(wall)->level);
  if (!level.design) return nullptr;
  const WallDesign& ofLine = (*level.design)(shown.row, shown.diaphragm);
  return ofLine.made ? &ofLine : nullptr;
}

int FindMostUsedWall(const BuildingDesignResults& results, const ShownElevation& elevation, ShownCase shown) {
  int found = -1;
  float largest = -1;
  for (const int wall : elevation.walls) {
    const WallDesign* design = FindDesign(results, wall, shown);
    if (!design || !results.structure->walls.GetAt(wall)->IsShearWall() || design->ratio <= largest) continue;
    found = wall;
    largest = design->ratio;
  }
  return found;
}
