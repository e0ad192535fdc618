// Checks how far apart bands stand, and marks the bands and walls that don't brace as the rules require.
#include <algorithm>
#include <cmath>

#include "building/bracing/BandSteps.h"
#include "building/bracing/BracingNeeds.h"
#include "building/bracing/PanelRating.h"
#include "common/units/Tolerances.h"

namespace {

using Bands = BracedBandResults::Bands;

struct PlacedBand {
  int line = -1;
  BandPoint start, end;
  float width = 0;
};

// Checks the distances between the bands of one level.
class SpacingCheck {
 public:
  SpacingCheck(BracingRun& run, int level, LeaveOut which)
      : run_(run),
        level_(level),
        which_(which),
        found_((which == LeaveOut::Failing ? run.results.spacing : run.results.spacingByType)[level - 1]) {
    const WBuildingSite& site = run.structure.site;
    limit_ = GetMaxBandSpacing(level, run.basement, run.byLength, site.seismic.acceleration[0], site.wind.pressure);
    run.results.greatestSpacing[level - 1] = limit_;
    found_ = {};
  }

  void Run() {
    if (which_ == LeaveOut::Failing)
      for (int line = 0; line < run_.GetLineCount(); ++line)
        for (size_t band = 0; band < run_.At(line, level_).size(); ++band)
          run_.At(line, level_)[band].failureCounts = !Fails(run_.At(line, level_)[band]) || IsOfOuterWall(line, band);
    for (const WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY})
      CheckDirection(orientation);
  }

 private:
  void CheckDirection(WLineOrientation orientation) {
    std::vector<int> lines = run_.GetLines(orientation);
    std::erase_if(lines, [&](int line) { return GetBands(line, Role::Across).empty(); });
    for (size_t index = 0; index + 1 < lines.size(); ++index)
      for (const PlacedBand& low : GetBands(lines[index], Role::Beside))
        for (const PlacedBand& high : GetBands(lines[index + 1], Role::Beside)) CheckBetween(low, high, orientation);
  }

  bool Fails(const WBracedWallBand& band) const {
    return which_ == LeaveOut::Failing ? band.insufficient || band.panelGap || band.endGap : band.lacksPanels;
  }
  // True for a line of exterior walls without bands. The line still bounds the building, so it is checked like a band.
  bool IsUnbracedFace(int line) const {
    return run_.At(line, level_).empty() && run_.HasExteriorWall(line) && !run_.GetWalls(line, level_).empty();
  }
  // True if the band belongs to exterior walls. Such a band bounds the building even if it is braced too
  // little: that is reported for the band itself.
  bool IsOfOuterWall(int line, size_t band) const {
    const WBracedWallBand& own = run_.At(line, level_)[band];
    const auto panels = FindSegment(GetBandSegments(run_, line, level_, own.limits).segments, own);
    return panels ? run_.IsFace(line, level_, panels->start.along, panels->end.along)
                  : run_.IsFace(line, level_, -BandLimits::None, BandLimits::None);
  }

  enum class Role { Beside, Across };
  std::vector<PlacedBand> GetBands(int line, Role role) const {
    std::vector<PlacedBand> used;
    for (const WBracedWallBand& band : run_.At(line, level_)) {
      const bool stays = which_ == LeaveOut::Failing
                             ? band.failureCounts
                             : !Fails(band) || role == Role::Beside || run_.HasExteriorWall(line);
      if (stays) used.push_back({line, band.start, band.end, band.width});
    }
    if (IsUnbracedFace(line)) {
      const WShearLine& own = run_.structure.lines[line];
      used.push_back({line, {own.GetStart(), own.GetConstant()}, {own.GetEnd(), own.GetConstant()}, run_.thickness});
    }
    return used;
  }

  // Checks the perpendicular bands that cross the space between two bands: they must not stand too far apart.
  void CheckBetween(const PlacedBand& low, const PlacedBand& high, WLineOrientation orientation) {
    const float across = (low.start.across + high.start.across) / 2;
    std::vector<PlacedBand> crossing;
    const WLineOrientation other =
        orientation == WLineOrientation::ConstantX ? WLineOrientation::ConstantY : WLineOrientation::ConstantX;
    for (int line : run_.GetLines(other)) {
      for (const PlacedBand& band : GetBands(line, Role::Across)) {
        if (band.start.along > across || across > band.end.along) continue;
        crossing.push_back(band);
        break;
      }
    }
    for (size_t index = 0; index + 1 < crossing.size(); ++index)
      CheckPair(crossing[index], crossing[index + 1], across, orientation);
  }

  void CheckPair(const PlacedBand& a, const PlacedBand& b, float across, WLineOrientation orientation) {
    const float distance = std::abs(b.start.across - a.start.across);
    if (distance <= limit_ || AreEqual(distance, limit_)) return;
    const float from = std::min(a.start.across, b.start.across), to = std::max(a.start.across, b.start.across);
    if (LiesOutside((from + to) / 2, across, orientation)) return;
    found_.holds = false;
    const float bottom = std::max(a.start.along, b.start.along), top = std::min(a.end.along, b.end.along);
    const bool alongX = orientation == WLineOrientation::ConstantY;
    const WPoint corner = alongX ? WPoint(from, bottom) : WPoint(bottom, from);
    const WPoint opposite = alongX ? WPoint(to, top) : WPoint(top, to);
    found_.wideAreas.emplace_back(corner, opposite);
  }

  // True for a place between two wings of the building: no exterior wall stands on one side of it.
  bool LiesOutside(float along, float across, WLineOrientation orientation) const {
    bool below = false, above = false;
    for (const int line : run_.GetLines(orientation))
      for (const int index : run_.GetWalls(line, level_)) {
        const WShearWall& wall = *run_.structure.walls.GetAt(index);
        if (wall.IsInterior() || along < wall.GetStart() || wall.GetEnd() < along) continue;
        (wall.GetPlaneCoordinate() < across ? below : above) = true;
      }
    return !below || !above;
  }

  BracingRun& run_;
  const int level_;
  const LeaveOut which_;
  float limit_ = 0;
  BracedBandResults::Spacing& found_;
};

}  // namespace

void CheckBandSpacing(BracingRun& run, LeaveOut which) {
  for (int level = 1; level <= run.levels; ++level) SpacingCheck(run, level, which).Run();
}

namespace {

constexpr float InteriorSpacing = 15;  // m; greatest distance between the braced lines of a basement

bool IsStrong(const WShearWall& wall) {
  return GetBandSheathing(wall) == BandSheathing::Panels || HasTightEdgeNailing(wall);
}

// Returns the index of the band that contains the wall, among the bands of its line and level.
std::optional<size_t> FindBand(const BracingRun& run, int line, int level, int wall) {
  const Bands& bands = run.At(line, level);
  const WBracedWallBand* found = FindBracedWallBand(bands, *run.structure.walls.GetAt(wall));
  return found ? std::optional(static_cast<size_t>(found - bands.data())) : std::nullopt;
}

// True if all panels of the band are strong: with wood panels on both sides, or on
// one side with edge nails at 75 mm or less.
bool IsStrong(const BracingRun& run, int line, int level, const WBracedWallBand& band) {
  bool found = false;
  for (const int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (IsSpecialWall(wall) || !run.Braces(wall) || !band.Meets(wall, run.thickness)) continue;
    if (!IsStrong(wall)) return false;
    found = true;
  }
  return found;
}

// A band inside a basement, and the bands above it on each storey.
struct InnerBand {
  int line = -1;
  size_t band = 0;
  std::vector<WBracedWallBand*> weak;  // bands that aren't strong, from the basement up
  bool goesOn = true;                  // true: every storey above has a band over this one
  bool IsComplete() const { return weak.empty() && goesOn; }
};
InnerBand FollowUpwards(BracingRun& run, int line, size_t index) {
  InnerBand inner{line, index, {}, true};
  const WBracedWallBand own = run.At(line, 1)[index];
  for (int level = 1; level <= run.levels; ++level) {
    Bands& bands = run.At(line, level);
    const auto above =
        std::ranges::find_if(bands, [&](const WBracedWallBand& each) { return each.Covers(own, run.thickness); });
    if (above == bands.end())
      inner.goesOn = false;
    else if (!IsStrong(run, line, level, *above))
      inner.weak.push_back(&*above);
  }
  return inner;
}

// An exterior wall, or another inner band of the basement. If two of them stand too far apart,
// an inner band has to stand between them.
struct Support {
  int line = -1;
  float place = 0, start = 0, end = 0;
  bool inner = false;
};

bool DividesTooWideStretch(const BracingRun& run, const InnerBand& inner, const std::vector<Support>& supports) {
  const WBracedWallBand& band = run.At(inner.line, 1)[inner.band];
  const WLineOrientation orientation = run.structure.lines[inner.line].GetOrientation();
  std::array<float, 2> toOuter{}, toInner{BandLimits::None, BandLimits::None};
  for (const Support& each : supports) {
    if (each.line == inner.line || run.structure.lines[each.line].GetOrientation() != orientation) continue;
    if (band.start.along >= each.end - run.thickness || band.end.along <= each.start + run.thickness) continue;
    const float distance = std::abs(each.place - band.start.across);
    const size_t side = each.place > band.start.across ? 1 : 0;
    if (each.inner)
      toInner[side] = std::min(toInner[side], distance);
    else
      toOuter[side] = std::max(toOuter[side], distance);
  }
  const auto get = [&](size_t side) { return toInner[side] < BandLimits::None ? toInner[side] : toOuter[side]; };
  const float limit = Metres(InteriorSpacing), low = get(0), high = get(1);
  return low > 0 && high > 0 && low < limit && high < limit && low + high >= limit;
}

}  // namespace

// If the exterior walls of a basement stand too far apart, a band between them has to be strong and to continue on each
// storey above. Marks the bands that are too weak or missing.
void MarkInteriorBands(BracingRun& run) {
  if (!run.basement || run.GetLineCount() < 5) return;
  std::vector<Support> supports;
  std::vector<InnerBand> inner;
  for (int line = 0; line < run.GetLineCount(); ++line) {
    for (const int index : run.GetWalls(line, 1)) {
      const WShearWall& wall = *run.structure.walls.GetAt(index);
      if (!wall.IsInterior()) supports.push_back({line, wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd()});
    }
    for (size_t band = 0; band < run.At(line, 1).size(); ++band) {
      const auto isInside = [&](int index) {
        const WShearWall& wall = *run.structure.walls.GetAt(index);
        return wall.IsInterior() && run.At(line, 1)[band].Meets(wall, run.thickness);
      };
      if (std::ranges::any_of(run.GetWalls(line, 1), isInside)) inner.push_back(FollowUpwards(run, line, band));
    }
  }
  std::erase_if(inner, [&](const InnerBand& each) { return !DividesTooWideStretch(run, each, supports); });
  for (const InnerBand& each : inner) {
    if (!each.IsComplete()) continue;
    WBracedWallBand& band = run.At(each.line, 1)[each.band];
    band.endWall = true;
    supports.push_back({each.line, band.start.across, band.start.along, band.end.along, true});
  }
  for (const InnerBand& each : inner) {
    if (each.IsComplete() || !DividesTooWideStretch(run, each, supports)) continue;
    for (WBracedWallBand* weak : each.weak) weak->interior = true;
    if (!each.goesOn) run.results.lackingAbove.emplace_back(each.line, run.At(each.line, 1)[each.band]);
  }
}

namespace {

// Returns the band that contains the wall, or else the bands into which the wall reaches.
std::vector<size_t> FindBands(const BracingRun& run, int line, int level, int index) {
  if (const std::optional<size_t> whole = FindBand(run, line, level, index)) return {*whole};
  const WShearWall& wall = *run.structure.walls.GetAt(index);
  const Bands& bands = run.At(line, level);
  std::vector<size_t> found;
  for (size_t band = 0; band < bands.size(); ++band)
    if (bands[band].Meets(wall, run.thickness)) found.push_back(band);
  return found;
}

void MarkWall(BracingRun& run, int line, int level, int index, bool spacingHolds) {
  const WShearWall& wall = *run.structure.walls.GetAt(index);
  WallBracingRating& rating = run.results.walls[index];
  if (IsSpecialWall(wall)) {  // a foundation braces without panels
    rating = {};
    return;
  }
  const std::vector<size_t> found = FindBands(run, line, level, index);
  const auto isMarked = [&](bool WBracedWallBand::*mark) {
    return std::ranges::any_of(found, [&](size_t band) { return run.At(line, level)[band].*mark; });
  };
  if (!run.byLength) {
    const StoreyBracing storey = DescribeStorey(run.structure, run.settings, level);
    rating = RateByGrade(wall, {.required = GetRequiredPanelGrade(storey),
                                .enforced = spacingHolds,
                                .outerSideOnly = !found.empty() && run.HasExteriorWall(line),
                                .weakerSide = isMarked(&WBracedWallBand::endWall)});
  }
  if (found.empty()) return;
  const SheathingClass outer = wall.sides[0].sheathing.GetDesignClass();
  const bool unfit = run.HasExteriorWall(line) && outer != SheathingClass::Gypsum && outer != SheathingClass::WoodPanel;
  if (unfit || (run.basement && isMarked(&WBracedWallBand::interior))) rating.counts = false;
  for (const size_t each : found) {
    WBracedWallBand& band = run.At(line, level)[each];
    if (IsUnfit(wall, rating)) band.lacksPanels = true;
    if (run.byLength || band.exempt) continue;
    if (!band.panelRatio || !band.requiredRatio || *band.panelRatio < *band.requiredRatio)
      rating.isShort = band.insufficient = true;
  }
}

// True if bands cover the wall from end to end, as each exterior wall needs.
bool LiesInBands(Bands bands, const WShearWall& wall, float slack) {
  std::ranges::sort(bands, {}, [](const WBracedWallBand& band) { return band.start.along; });
  float covered = wall.GetStart();
  for (const WBracedWallBand& band : bands)
    if (band.start.along <= covered + slack) covered = std::max(covered, band.end.along);
  return !bands.empty() && covered >= wall.GetEnd() - slack;
}

}  // namespace

void MarkBands(BracingRun& run) {
  for (int level = 1; level <= run.levels; ++level)
    for (int line = 0; line < run.GetLineCount(); ++line) {
      bool unbraced = false;
      for (const int index : run.GetWalls(line, level)) {
        MarkWall(run, line, level, index, run.results.spacing[level - 1].holds);
        const WShearWall& wall = *run.structure.walls.GetAt(index);
        if (wall.IsInterior() || IsSpecialWall(wall) || !run.IsFace(line, level, wall.GetStart(), wall.GetEnd()) ||
            LiesInBands(run.At(line, level), wall, 2 * run.thickness))
          continue;
        run.results.walls[index].isShort = unbraced = true;
      }
      if (unbraced) run.results.unbracedLines[level - 1].push_back(line);
    }
}
