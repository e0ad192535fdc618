// Finds the lengths of shear lines on a level, the segments of their walls, and the wind pressure on these.
#include <algorithm>
#include <cmath>

#include "building/forces/ForceSteps.h"
#include "building/lateral/PieceEnds.h"
#include "building/lateral/SheathedLength.h"
#include "building/lines/LineQueries.h"

void UpdateLengths(LateralRun& run, int level) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    LineLevelResults& results = run.At(line, level);
    results.start = results.length = results.wallLength = 0;
    results.sheathedLength = results.effectiveLength = {};
    const PieceRules rules = run.GetPieceRules(line, level);
    for (int index : run.GetWalls(line, level)) {
      const WShearWall& wall = *run.structure.walls.GetAt(index);
      if (!wall.IsShearWall()) continue;
      results.wallLength += wall.GetLength();
      for (WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
        results.sheathedLength[static_cast<size_t>(group)] += GetBuiltLength(wall, group, rules);
        results.effectiveLength[static_cast<size_t>(group)] += GetEffectiveLength(wall, group, rules);
      }
    }
    const WShearLine& own = run.structure.lines[static_cast<size_t>(line)];
    const LineExtent ofWalls = GetWallExtent(own, run.structure.walls, level, false);
    if (ofWalls.GetLength() <= 0) continue;
    const LineExtent whole = GetExtentOnLevel(own, run.structure.walls, level);
    results.start = std::min(whole.start, ofWalls.start);
    results.length = std::max(whole.end, ofWalls.end) - results.start;
  }
}

void UpdateWindValues(LateralRun& run, int level) {
  for (size_t line = 0; line < run.loads.lines.size(); ++line) {
    auto& pressures = run.At(static_cast<int>(line), level).claddingPressure;
    pressures = {};
    for (const WLoad* load : run.loads.lines[line].forces) {
      if (load->GetLoadType() != WLoadType::WindCladding || load->GetLevel() != level) continue;
      for (WLoadEnd end : {WLoadEnd::End, WLoadEnd::Start}) {
        const float entered = load->GetMagnitude(end) * run.Settings().windLoadFactor, pressure = std::abs(entered);
        const bool pulls = entered < 0 || load->GetWindSide() != WWindSide::Side1;
        const auto raise = [&](float& largest) { largest = std::max(largest, pressure); };
        raise(pressures[1][static_cast<size_t>(end)]);
        if (pulls) raise(pressures[0][static_cast<size_t>(end)]);
      }
    }
  }
}

// Returns how much lower the gable above each opening is than the gable's mean height; 0 if it isn't lower. The design
// assumes that forces act on the wall at the mean height. Near the ends of the wall the gable is low and resists less
// of the force that passes around an opening, so the wall there has to resist more than V h / L.
static std::vector<float> FindRises(const LateralRun& run, const WShearWall& wall) {
  const auto getHeight = [&](float start, float end) {
    return std::max(run.GetGableHeight(wall, start, end, false), run.GetGableHeight(wall, start, end, true));
  };
  WOpeningArray openings = wall.openings;
  openings.SortByStart();
  std::vector<float> rises;
  const float whole = getHeight(wall.GetStart(), wall.GetEnd());
  for (const WOpening& opening : openings)
    rises.push_back(std::max(whole - getHeight(opening.GetStart(), opening.GetEnd()), 0.0f));
  return rises;
}

void BuildSegments(LateralRun& run) {
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    WallResults& results = run.results.walls[index];
    results.segments.clear();
    if (!wall.IsShearWall()) continue;
    const PieceRules rules = run.GetPieceRules(run.GetLineOf(index), wall.level);
    if (wall.type == WallType::ForceTransfer) {
      const auto factor = [&](float width, float height, int side) {
        return GetSlendernessFactor(wall.sides[side], width, height, run.Settings());
      };
      results.piers = WWallPiers(wall, wall.openings, run.Settings().fullLengthStraps, factor);
      results.piers.SetRises(FindRises(run, wall));
    }
    std::vector<WallPiece> pieces = GetPieces(wall);
    // Forces pass around the openings of perforated and force-transfer walls, so
    // such a wall is one segment from end to end.
    const bool whole = wall.type == WallType::Perforated || wall.type == WallType::ForceTransfer;
    if (whole) {
      pieces.front().end = pieces.back().end;
      pieces.front().openingAfter = -1;
      pieces.resize(1);
    }
    for (const WallPiece& piece : pieces) {
      SegmentResults& segment = results.segments.emplace_back();
      segment.index = static_cast<int>(results.segments.size()) - 1;
      segment.start = piece.start;
      segment.end = piece.end;
      segment.height = GetResistingHeight(wall, piece, rules);
      segment.endStuds = {
          CountEndStuds(piece.IsAtWallStart() ? wall.ends[0] : wall.openings[piece.openingBefore].sides[1]),
          CountEndStuds(piece.IsAtWallEnd() ? wall.ends[1] : wall.openings[piece.openingAfter].sides[0])};
      for (DesignRow row : DesignRows) {
        const float counted =
            whole ? GetEffectiveLength(wall, GetGroup(row), rules) : GetBuiltLength(wall, piece, GetGroup(row), rules);
        for (WDiaphragmMode diaphragm : Diaphragms) {
          SegmentCase& each = segment.cases(row, diaphragm);
          each.counts = counted > 0 && !AreBothSidesExcluded(wall, GetGroup(row), rules);
          each.length = whole && counted > 0 ? counted : segment.GetLength();
          each.aspectRatio = segment.GetLength() > 0 ? segment.height / segment.GetLength() : 0;
        }
      }
    }
  }
}
