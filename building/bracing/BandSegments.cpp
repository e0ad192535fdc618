#include "building/bracing/BandSegments.h"

#include <algorithm>
#include <cmath>

#include "building/bracing/BracingNeeds.h"
#include "building/bracing/PanelRating.h"
#include "building/lines/LineQueries.h"
#include "building/walls/PieceLimits.h"
#include "common/settings/layout/LayoutParts.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

float Metres(float length) {
  return ToInternalLength(length, Metric, Scale::Metre);
}

namespace {

constexpr float GapLimit = 6.4f;  // greatest gap between panels of a segment, m
constexpr float LeastOrdinaryPanel = 0.75f, CornerPanel = 0.6f;

bool IsAtLeast(float length, float least) {
  return length >= Metres(least) || AreEqual(length, Metres(least));
}

bool IsExterior(const WShearWall& wall) {
  return !wall.IsInterior();
}
BandPoint GetLowPoint(const WShearWall& wall) {
  const WPoint end = wall.GetLowEnd();
  return {end[wall.GetAlongAxis()], end[1 - wall.GetAlongAxis()]};
}
BandPoint GetHighPoint(const WShearWall& wall) {
  const WPoint end = wall.GetHighEnd();
  return {end[wall.GetAlongAxis()], end[1 - wall.GetAlongAxis()]};
}

}  // namespace

BracingRun::BracingRun(const WStructure& from, const LayoutParts& parts)
    : structure(from),
      settings(parts),
      levels(std::min(from.GetLevelCount(), BracedBandResults::MostLevels)),
      thickness(parts.buildingDefaults.wallThickness),
      basement(from.bracingOption != 0),
      byLength(from.site.general.bracedByLength),
      walls_(from.lines.size()) {
  results.lines.resize(structure.lines.size());
  results.walls.resize(structure.walls.GetSize());
  for (int line = 0; line < GetLineCount(); ++line) {
    for (int wall : structure.lines[line].walls) {
      const int level = structure.walls.GetAt(wall)->level;
      if (level >= 1 && level <= levels) walls_[line][level - 1].push_back(wall);
    }
    for (std::vector<int>& walls : walls_[line])
      std::stable_sort(walls.begin(), walls.end(), [&](int a, int b) {
        return structure.walls.GetAt(a)->GetStart() < structure.walls.GetAt(b)->GetStart();
      });
  }
  FindCornerPieces();
}

std::vector<int> BracingRun::GetWalls(int line, int level) const {
  return walls_[line][level - 1];
}

std::vector<int> BracingRun::GetLines(WLineOrientation orientation) const {
  std::vector<int> lines;
  for (int line = 0; line < GetLineCount(); ++line)
    if (structure.lines[line].GetOrientation() == orientation) lines.push_back(line);
  std::stable_sort(lines.begin(), lines.end(),
                   [&](int a, int b) { return structure.lines[a].GetConstant() < structure.lines[b].GetConstant(); });
  return lines;
}

bool BracingRun::HasExteriorWall(int line) const {
  const std::vector<int>& walls = structure.lines[line].walls;
  return std::any_of(walls.begin(), walls.end(), [&](int wall) { return IsExterior(*structure.walls.GetAt(wall)); });
}

bool BracingRun::IsFace(int line, int level, float from, float to) const {
  float length = 0;
  for (const int index : GetWalls(line, level)) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    if (IsExterior(wall) && wall.GetStart() <= to && from <= wall.GetEnd()) length += wall.GetLength();
  }
  return length > settings.design.lineTolerance;
}

bool BracingRun::Braces(const WShearWall& wall) const {
  return IsSpecialWall(wall) || (wall.IsShearWall() && !IsRestrictedGypsum(wall));
}

bool BracingRun::IsPieceExcluded(const WShearWall& wall, const WallPiece& piece) const {
  const bool longEnough = IsAtLeast(piece.length, LeastOrdinaryPanel) || cornerPieces_.contains({&wall, piece.start}) ||
                          wall.IsProprietary();
  return !Braces(wall) || !longEnough || IsTooShort(wall, piece.length);
}

void BracingRun::FindCornerPieces() {
  for (WShearWall* wall : structure.walls) {
    wall->bracing.state = 0;
    for (const WallPiece& piece : GetPieces(*wall)) {
      if (!IsCornerPiece(*wall, piece)) continue;
      cornerPieces_.emplace(wall, piece.start);
      wall->bracing.state = 1;
    }
  }
}

// True for a segment shorter than 0.75 m that counts because it stands at a corner: it must be at least 0.6 m long, and
// so must the segment with which the perpendicular wall begins there.
bool BracingRun::IsCornerPiece(const WShearWall& wall, const WallPiece& piece) const {
  if (IsSpecialWall(wall) || IsAtLeast(piece.length, LeastOrdinaryPanel) || !IsAtLeast(piece.length, CornerPanel))
    return false;
  const float reach = 2 * thickness;
  const auto isNear = [&](float a, float b) { return std::abs(a - b) <= reach; };
  const auto isCorner = [&](float place) {
    bool meets = false;
    for (const WShearWall* other : structure.walls) {
      if (other == &wall || other->level != wall.level) continue;
      if (other->GetAlongAxis() == wall.GetAlongAxis()) {
        const bool goesOn = isNear(other->GetPlaneCoordinate(), wall.GetPlaneCoordinate()) &&
                            (isNear(other->GetStart(), place) || isNear(other->GetEnd(), place));
        if (goesOn) return false;
      } else if (isNear(other->GetPlaneCoordinate(), place) && Braces(*other)) {
        meets |= std::ranges::any_of(GetPieces(*other), [&](const WallPiece& across) {
          return across.start <= wall.GetPlaneCoordinate() && wall.GetPlaneCoordinate() <= across.end &&
                 IsAtLeast(across.length, CornerPanel);
        });
      }
    }
    return meets;
  };
  return (piece.IsAtWallStart() && isCorner(piece.start)) || (piece.IsAtWallEnd() && isCorner(piece.end));
}

bool BracingRun::IsTooShort(const WShearWall& wall, float length) const {
  const PieceRules rules{.settings = settings.design,
                         .storeyHeight = structure.GetStorey(wall.level).height,
                         .bracingOption = byLength ? 1 : 0};
  return IsSegmentExcluded(wall, length, WForceGroup::Both, rules, wall.GetHeight(WHeightOf::Lower));
}

// True if the wall has only gypsum board, which can't brace basements, nor high or heavy buildings.
bool BracingRun::IsRestrictedGypsum(const WShearWall& wall) const {
  if (!HasGypsumOnly(wall)) return false;
  if (basement && wall.level == 1) return true;
  const std::optional<int> construction =
      ClassifyConstructionCase(0, byLength, wall.level, GetConstructionLoads(settings));
  return construction && structure.GetLevelCount() >= 4 - *construction;
}

BracedPanels GetBracedPanels(const BracingRun& run, const WShearWall& wall, JoinPanels join, bool includeExcluded) {
  const std::vector<WallPiece> pieces = GetPieces(wall);
  if (pieces.size() == 1) return {{{wall.GetStart(), wall.GetEnd()}}};
  BracedPanels result;
  for (const WallPiece& piece : pieces) {
    if (!includeExcluded && run.IsPieceExcluded(wall, piece)) continue;
    const bool first = result.panels.empty();
    const bool wide = !first && piece.start - result.panels.back().end > Metres(GapLimit);
    result.gap |= wide;
    if (first || wide || join == JoinPanels::Never)
      result.panels.push_back({piece.start, piece.end});
    else
      result.panels.back().end = piece.end;
  }
  return result;
}

BandSegment GetPanelExtent(const BracingRun& run, int line, int level) {
  BandSegment extent{{run.structure.lines[line].GetStart()}, {run.structure.lines[line].GetEnd()}};
  bool found = false;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    const bool excluded = run.IsExcluded(wall);
    if (!excluded) {
      extent.start.across = GetLowPoint(wall).across;
      extent.end.across = GetLowPoint(wall).across;
    }
    if (excluded && (!run.Braces(wall) || wall.GetLength() >= Metres(LeastOrdinaryPanel))) continue;
    for (const BandStretch& panel : GetBracedPanels(run, wall, JoinPanels::Never).panels) {
      extent.start.along = found ? std::min(extent.start.along, panel.start) : panel.start;
      extent.end.along = found ? std::max(extent.end.along, panel.end) : panel.end;
      found = true;
    }
  }
  return extent;
}

namespace {

// Joins the panels of a line into segments, wall by wall.
class SegmentMaker {
 public:
  SegmentMaker(const BracingRun& run, const std::vector<int>& walls, const BandLimits& limits)
      : run_(run), walls_(walls), limits_(limits) {}

  void Take(size_t position, bool includeExcluded) {
    const WShearWall& wall = At(position);
    if (!run_.Braces(wall)) return;
    if (!includeExcluded && (run_.IsExcluded(wall) || wall.GetLength() < Metres(LeastOrdinaryPanel))) return;
    breaks_ = position > 0 && IsExterior(wall) && IsExterior(At(position - 1)) &&
              !AreEqual(At(position - 1).GetEnd(), wall.GetStart());
    const BracedPanels panels = GetBracedPanels(run_, wall, JoinPanels::Never, includeExcluded);
    result.gap |= panels.gap;
    BandSegment own{GetLowPoint(wall), GetHighPoint(wall)};
    if (IsSpecialWall(wall)) return TakePanel(position, own);  // the whole wall is one panel, even with openings
    for (const BandStretch& panel : panels.panels) {
      if (!wall.openings.empty()) own.start.along = panel.start, own.end.along = panel.end;
      TakePanel(position, own);
    }
  }
  void Finish() {
    if (!fresh_) Emit();
  }

  BandSegments result;

 private:
  const WShearWall& At(size_t position) const { return *run_.structure.walls.GetAt(walls_[position]); }
  void Emit() { result.segments.push_back(now_); }
  void Restart(const BandSegment& own) {
    Emit();
    now_ = own;
  }

  void TakePanel(size_t position, const BandSegment& own) {
    if (fresh_) {
      if (limits_.lower >= own.start.along || own.end.along >= limits_.upper) return;
      now_ = own;
      fresh_ = breaks_ = false;  // the segment begins here, so a gap before this wall has no effect
    }
    if (IsSpecialWall(At(position))) {
      // A wall that the user excluded, or whose strength was entered, ends the segment of the walls before it. Several
      // such walls in a row form a segment of their own.
      const bool afterOthers = position > 0 && !IsSpecialWall(At(position - 1));
      const bool beforeOthers = position + 1 == walls_.size() || !IsSpecialWall(At(position + 1));
      if (afterOthers || beforeOthers) {
        Restart(own);
        fresh_ = true;
        return;
      }
    }
    const auto isNear = [](float a, float b) { return std::abs(a - b) <= Metres(GapLimit); };
    if (own.start.along < now_.start.along) {
      const bool near = isNear(now_.start.along, own.end.along) || isNear(now_.end.along, own.end.along);
      Extend(own, near, limits_.lower >= own.start.along, &BandSegment::start);
    }
    if (own.end.along > now_.end.along) {
      const bool near = isNear(own.start.along, now_.end.along) || isNear(own.start.along, now_.start.along);
      Extend(own, near, own.end.along >= limits_.upper, &BandSegment::end);
    }
  }

  void Extend(const BandSegment& own, bool near, bool beyondLimit, BandPoint BandSegment::*side) {
    if (near && !breaks_) {
      if (beyondLimit) Restart(own);
      (now_.*side).along = (own.*side).along;
    } else {
      Restart(own);
      breaks_ = false;
    }
  }

  const BracingRun& run_;
  const std::vector<int>& walls_;
  const BandLimits& limits_;
  BandSegment now_;
  bool fresh_ = true, breaks_ = false;
};

}  // namespace

BandSegments GetBandSegments(const BracingRun& run, int line, int level, const BandLimits& limits,
                             bool includeExcluded) {
  const std::vector<int> walls = run.GetWalls(line, level);
  SegmentMaker maker(run, walls, limits);
  for (size_t position = 0; position < walls.size(); ++position) maker.Take(position, includeExcluded);
  maker.Finish();
  return std::move(maker.result);
}

std::optional<BandSegment> FindSegment(const std::vector<BandSegment>& segments, const WBracedWallBand& band) {
  std::optional<BandSegment> found;
  float most = 0;
  for (const BandSegment& segment : segments) {
    const float shared = std::min(segment.end.along, band.end.along) - std::max(segment.start.along, band.start.along);
    if (shared > most) most = shared, found = segment;
  }
  return found;
}

float GetBandWidth(const BracingRun& run, int line, int level, size_t segment, const BandLimits& limits) {
  const BandSegments all = GetBandSegments(run, line, level, limits);
  const std::vector<int> walls = run.GetWalls(line, level);
  if (segment >= all.segments.size()) return run.thickness;
  if (segment == 0 && IsSpecialWall(*run.structure.walls.GetAt(walls[0]))) return run.thickness;
  const BandSegment& own = all.segments[segment];
  float low = BandLimits::None, high = -BandLimits::None;
  for (int index : walls) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (run.IsExcluded(wall) || IsSpecialWall(wall)) continue;
    const std::vector<BandStretch> panels = GetBracedPanels(run, wall, JoinPanels::Never).panels;
    if (std::none_of(panels.begin(), panels.end(),
                     [&](const BandStretch& panel) { return own.Contains(panel.start, panel.end); }))
      continue;
    low = std::min(low, GetLowPoint(wall).across - run.thickness / 2);
    high = std::max(high, GetHighPoint(wall).across + run.thickness / 2);
  }
  return high > low ? high - low : run.thickness;
}

std::optional<BandCentreLine> GetBandCentreLine(const BracingRun& run, int line, int level, size_t band) {
  const WBracedWallBand& own = run.At(line, level)[band];
  const BandSegments all = GetBandSegments(run, line, level, own.limits);
  const std::optional<BandSegment> found = FindSegment(all.segments, own);
  if (!found) return {};
  const BandSegment& segment = *found;
  // The centre line lies midway between the outermost planes of the band's walls.
  float low = BandLimits::None, high = -BandLimits::None;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (run.IsExcluded(wall) || IsSpecialWall(wall)) continue;
    const float plane = GetLowPoint(wall).across;
    if (std::abs(plane - segment.start.across) > std::max(own.width, run.thickness)) continue;
    for (const BandStretch& panel : GetBracedPanels(run, wall, JoinPanels::Never).panels)
      if (segment.Contains(panel.start, panel.end)) low = std::min(low, plane), high = std::max(high, plane);
  }
  const float across = high < low ? (segment.start.across + segment.end.across) / 2 : (low + high) / 2;
  return BandCentreLine{{{own.start.along, across}, {own.end.along, across}}, all.gap};
}
