// How far bands may stand apart, and the marks that follow.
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

// The bands of a level that take part in the check of its spacing.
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
    for (const WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY})
      CheckDirection(orientation);
  }

 private:
  void CheckDirection(WLineOrientation orientation) {
    std::vector<int> lines = run_.GetLines(orientation);
    std::erase_if(lines, [&](int line) { return run_.At(line, level_).empty() && !IsUnbracedFace(line); });
    for (size_t first = 0; first + 1 < lines.size();) {
      size_t second = first + 1;
      while (second + 1 < lines.size() && AllLeftOut(lines[second])) ++second;
      for (const PlacedBand& low : GetBands(lines[first], Role::Beside))
        for (const PlacedBand& high : GetBands(lines[second], Role::Beside)) CheckBetween(low, high, orientation);
      first = second;
    }
  }

  bool Fails(const WBracedWallBand& band) const {
    return which_ == LeaveOut::Failing ? band.insufficient || band.panelGap || band.endGap : band.lacksPanels;
  }
  // An outer wall that braces nothing still ends the building.
  bool IsUnbracedFace(int line) const {
    return run_.At(line, level_).empty() && run_.HasExteriorWall(line) && !run_.GetWalls(line, level_).empty();
  }
  bool AllLeftOut(int line) const {
    const Bands& bands = run_.At(line, level_);
    return !bands.empty() && std::all_of(bands.begin(), bands.end(), [&](const auto& band) { return Fails(band); });
  }

  // An outer wall bounds the building whether or not it is braced enough: that is told of the band itself.
  enum class Role { Beside, Across };
  std::vector<PlacedBand> GetBands(int line, Role role) const {
    Bands& bands = run_.At(line, level_);
    const bool outer = run_.HasExteriorWall(line);
    std::vector<PlacedBand> used;
    for (WBracedWallBand& band : bands) {
      const bool byPanels = which_ == LeaveOut::LackingPanels;
      const bool stays = !Fails(band) || (byPanels ? outer || role == Role::Beside : bands.size() == 1 && outer);
      if (!byPanels && role == Role::Beside) band.failureCounts = stays;
      if (stays) used.push_back({line, band.start, band.end, band.width});
    }
    if (IsUnbracedFace(line)) {
      const WShearLine& own = run_.structure.lines[line];
      used.push_back({line, {own.GetStart(), own.GetConstant()}, {own.GetEnd(), own.GetConstant()}, run_.thickness});
    }
    return used;
  }

  // Where the two bands face each other, those across them must not stand too far apart.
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
      CheckPair(crossing[index], crossing[index + 1], low, high, orientation);
  }

  void CheckPair(const PlacedBand& a, const PlacedBand& b, const PlacedBand& low, const PlacedBand& high,
                 WLineOrientation orientation) {
    const float distance = std::abs(b.start.across - a.start.across);
    if (distance <= limit_ || AreEqual(distance, limit_)) return;
    found_.holds = false;
    // Beside a wing it lies outside the building: there is nothing to show.
    const float from = std::min(a.start.across, b.start.across), to = std::max(a.start.across, b.start.across);
    const bool bounded = run_.HasExteriorWall(low.line) && run_.HasExteriorWall(high.line);
    if (bounded && (LiesBeside(low, from, to) || LiesBeside(high, from, to))) return;
    const float bottom = std::max(a.start.along, b.start.along), top = std::min(a.end.along, b.end.along);
    const bool alongX = orientation == WLineOrientation::ConstantY;
    const WPoint corner = alongX ? WPoint(from, bottom) : WPoint(bottom, from);
    const WPoint opposite = alongX ? WPoint(to, top) : WPoint(top, to);
    found_.wideAreas.emplace_back(corner, opposite);
  }

  // One of several bands of an outer line stands wholly beside the stretch.
  bool LiesBeside(const PlacedBand& band, float from, float to) const {
    const Bands& all = run_.At(band.line, level_);
    return all.size() > 1 && std::any_of(all.begin(), all.end(), [&](const WBracedWallBand& each) {
             return each.start.along + 2 * each.width > to || each.end.along - 2 * each.width < from;
           });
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

constexpr float InteriorSpacing = 15;  // m

bool IsStrong(const WShearWall& wall) {
  return GetBandSheathing(wall) == BandSheathing::Panels || HasTightEdgeNailing(wall);
}

// Position in the level's bands of the wall's line.
std::optional<size_t> FindBand(const BracingRun& run, int line, int level, int wall) {
  const Bands& bands = run.At(line, level);
  const WBracedWallBand* found = FindBracedWallBand(bands, *run.structure.walls[wall]);
  return found ? std::optional(static_cast<size_t>(found - bands.data())) : std::nullopt;
}

struct Reference {
  int line = -1, wall = -1;
  std::optional<size_t> strongBand;
};
std::vector<Reference> GetReferenceWalls(const BracingRun& run) {
  std::vector<Reference> references;
  for (int line = 0; line < run.GetLineCount(); ++line) {
    for (int index : run.GetWalls(line, 1)) {
      const WShearWall& wall = *run.structure.walls[index];
      const std::optional<size_t> band = IsStrong(wall) ? FindBand(run, line, 1, index) : std::nullopt;
      if (!wall.IsInterior() || band) references.push_back({line, index, band});
    }
  }
  return references;
}

// The distances to the outer walls on both sides, or to stronger inner ones between.
void MarkBetween(BracingRun& run, int line, size_t index, const std::vector<Reference>& references) {
  WBracedWallBand& band = run.At(line, 1)[index];
  struct Side {
    float distance = -BandLimits::None;
    bool fixed = false;
  };
  std::array<Side, 2> sides;
  for (const Reference& reference : references) {
    if (run.structure.lines[reference.line].GetOrientation() != run.structure.lines[line].GetOrientation()) continue;
    const WShearWall& wall = *run.structure.walls[reference.wall];
    const bool overlaps =
        band.start.along < wall.GetEnd() - run.thickness && band.end.along > wall.GetStart() + run.thickness;
    const float offset = wall.GetPlaneCoordinate() - band.start.across;
    if (!overlaps || offset == 0) continue;
    Side& side = sides[offset > 0 ? 1 : 0];
    if (reference.strongBand) {
      side = {std::abs(offset), true};
      run.At(reference.line, 1)[*reference.strongBand].interior = true;
    } else if (!side.fixed) {
      side.distance = std::max(side.distance, std::abs(offset));
    }
  }
  const float limit = Metres(InteriorSpacing), low = sides[0].distance, high = sides[1].distance;
  if (limit <= low + high && limit > low && limit > high) band.interior = true;
}

// An inner band of the basement is needed on every storey above it, too.
bool ContinuesUpwards(BracingRun& run, int line, const WBracedWallBand& band) {
  for (int level = 1; level <= run.levels; ++level) {
    Bands& bands = run.At(line, level);
    if (bands.empty()) return false;
    for (WBracedWallBand& above : bands) {
      if (!above.Contains(band.start.along, band.end.along)) continue;
      const std::vector<int> walls = run.GetWalls(line, level);
      const auto wall = std::find_if(walls.begin(), walls.end(), [&](int each) {
        return FindBracedWallBand(bands, *run.structure.walls[each]) == &above;
      });
      if (wall == walls.end() || IsStrong(*run.structure.walls[*wall])) continue;
      above.interior = true;
      break;
    }
  }
  return true;
}

}  // namespace

void MarkInteriorBands(BracingRun& run) {
  if (!run.basement || run.GetLineCount() < 5) return;
  const std::vector<Reference> references = GetReferenceWalls(run);
  for (int line = 0; line < run.GetLineCount(); ++line)
    for (size_t band = 0; band < run.At(line, 1).size(); ++band) MarkBetween(run, line, band, references);
  bool accepted = false;
  for (int line = 0; line < run.GetLineCount(); ++line) {
    for (WBracedWallBand& band : run.At(line, 1)) {
      if (!band.interior) continue;
      if (accepted) {
        band.interior = false;
        break;
      }
      band.endWall = IsStrong(*run.structure.walls[run.GetWalls(line, 1).front()]);
      if (band.endWall) band.interior = false;
      const WBracedWallBand own = band;
      if (!ContinuesUpwards(run, line, own))
        run.results.lackingAbove.emplace_back(line, own);
      else if (own.endWall)
        accepted = true;
    }
  }
}

namespace {

// The band that holds the wall, or those into which it reaches.
std::vector<size_t> FindBands(const BracingRun& run, int line, int level, int index) {
  if (const std::optional<size_t> whole = FindBand(run, line, level, index)) return {*whole};
  const WShearWall& wall = *run.structure.walls[index];
  const Bands& bands = run.At(line, level);
  std::vector<size_t> found;
  for (size_t band = 0; band < bands.size(); ++band)
    if (wall.GetStart() < bands[band].end.along - run.thickness &&
        wall.GetEnd() > bands[band].start.along + run.thickness)
      found.push_back(band);
  return found;
}

void MarkWall(BracingRun& run, int line, int level, int index, bool spacingHolds) {
  const WShearWall& wall = *run.structure.walls[index];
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

}  // namespace

void MarkBands(BracingRun& run) {
  for (int level = 1; level <= run.levels; ++level)
    for (int line = 0; line < run.GetLineCount(); ++line)
      for (int wall : run.GetWalls(line, level)) MarkWall(run, line, level, wall, run.results.spacing[level - 1].holds);
}
