// Evaluates how much of each braced wall band is braced, and how much must be.
#include <algorithm>
#include <cmath>

#include "building/bracing/BandSteps.h"
#include "building/bracing/BracingNeeds.h"
#include "building/bracing/PanelRating.h"
#include "building/site/SiteWind.h"
#include "building/structure/BuildingQueries.h"
#include "common/settings/layout/LayoutParts.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

void PanelSum::Add(float start, float end) {
  const float added = end - std::max(start, lastEnd_);
  if (added <= 0) return;
  total_ += added;
  lastEnd_ = end;
}

namespace {

using Bands = BracedBandResults::Bands;

float ToMetres(float stored) {
  return FromInternalLength(stored, Metric, Scale::Metre);
}

// How the panels of a band are measured: by the normal rule, or by the rule for low openings.
struct ShareRules {
  bool byOpenings = false;  // true: shorter panels count too, down to `leastPanel`
  float leastPanel = 0;
};

float GetLeastPanel(const WShearWall& wall) {
  return GetBandSheathing(wall) == BandSheathing::GypsumOnOneSide ? Metres(2.4f) : Metres(1.2f);
}

std::optional<float> MeasurePanels(const BracingRun& run, int line, int level, size_t band, const ShareRules& rules) {
  const WBracedWallBand& measured = run.At(line, level)[band];
  const BandLimits& limits = measured.limits;
  const std::optional<BandSegment> found = FindSegment(GetBandSegments(run, line, level, limits).segments, measured);
  if (!found) return {};
  BandSegment segment = *found;
  // By the rule for low openings short panels count too, so that the segment may be longer.
  if (rules.byOpenings) {
    const std::vector<BandSegment> longer = GetBandSegments(run, line, level, limits, true).segments;
    const auto own = std::ranges::find_if(
        longer, [&](const BandSegment& each) { return each.Contains(segment.start.along, segment.end.along); });
    if (own != longer.end()) segment = *own;
  }
  PanelSum sum;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (!run.Braces(wall) || (!rules.byOpenings && run.IsExcluded(wall))) continue;
    const float least = rules.byOpenings ? rules.leastPanel : GetLeastPanel(wall);
    for (const WallPiece& piece : GetPieces(wall)) {
      const bool longEnough = piece.length >= least || AreEqual(piece.length, least);
      if (longEnough && segment.Contains(piece.start, piece.end)) sum.Add(piece.start, piece.end);
    }
  }
  return sum.GetTotal();
}

struct WallHeights {
  float wall = 0, opening = 0;
};
WallHeights GetGreatestHeights(const BracingRun& run, int line, int level) {
  WallHeights heights;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    heights.wall = std::max(heights.wall, wall.GetHeight(WHeightOf::Lower));
    for (const WOpening& opening : wall.openings)
      heights.opening = std::max(heights.opening, opening.GetHeight(WHeightOf::Lower));
  }
  return heights;
}

// Returns the walls of a line whose panels brace it.
std::vector<int> GetPanelWalls(const BracingRun& run, int line, int level) {
  std::vector<int> walls = run.GetWalls(line, level);
  std::erase_if(walls, [&](int index) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    return IsSpecialWall(wall) || !run.Braces(wall);
  });
  return walls;
}

void EvaluateShare(BracingRun& run, int line, int level, size_t index) {
  WBracedWallBand& band = run.At(line, level)[index];
  const float length = band.GetLength() - 1.5f * run.thickness;
  const StoreyBracing storey = DescribeStorey(run.structure, run.settings, level);
  // True if a wall has gypsum board on one side as its only bracing. Then the
  // rule for low openings can't help the band.
  bool byGypsum = false;
  band.requiredRatio = 0;
  // If the walls of the band have different sheathing, the one that requires the greatest braced share governs.
  for (const int wall : GetPanelWalls(run, line, level)) {
    const BandSheathing sheathing = GetBandSheathing(*run.structure.walls.GetAt(wall));
    byGypsum |= sheathing == BandSheathing::GypsumOnOneSide;
    const std::optional<float> ratio = GetRequiredBandRatio(storey, sheathing);
    band.requiredRatio = ratio && band.requiredRatio ? std::max(ratio, band.requiredRatio) : std::nullopt;
  }
  const std::optional<float> braced = MeasurePanels(run, line, level, index, {});
  if (!braced || length <= 0) return;
  band.panelLength = *braced;
  band.panelRatio = *braced / length;
  if (!band.requiredRatio || *band.panelRatio >= *band.requiredRatio || byGypsum) return;
  // A band that is braced too little may still pass by the rule for low openings. By this rule shorter panels count
  // too, and the required share of the band's length depends on the height of the openings.
  const WallHeights heights = GetGreatestHeights(run, line, level);
  if (heights.wall <= 0) return;
  const std::optional<float> required = GetRatioByOpenings(storey, heights.opening / heights.wall);
  const std::optional<float> total =
      MeasurePanels(run, line, level, index, {.byOpenings = true, .leastPanel = heights.wall / 3.5f});
  if (!required || !total || *total < *required * length) return;
  band.exempt = true;
  band.panelLength = *total;
  band.panelRatio = *total / length;
  band.requiredRatio = required;
}

}  // namespace

void EvaluateBandPercentages(BracingRun& run) {
  for (int level = 1; level <= run.levels; ++level)
    for (int line = 0; line < run.GetLineCount(); ++line)
      for (size_t band = 0; band < run.At(line, level).size(); ++band) EvaluateShare(run, line, level, band);
}

namespace {

// Computes how long the panels of each band must be in total, for the bands of one line and level.
class RequiredLengths {
 public:
  RequiredLengths(const BracingRun& run, int line, int level)
      : run_(run), line_(line), level_(level), direction_(GetDirection()) {
    storeysAbove_ = run.structure.GetLevelCount() - level;
    construction_ = DescribeStorey(run.structure, run.settings, level,
                                   run.structure.site.general.veneer[static_cast<size_t>(direction_)])
                        .construction;
    for (const int wall : GetPanelWalls(run, line, level)) {
      const int code = run.results.walls[wall].designation;
      if (code != NoDesignation) weakest_ = weakest_ == NoDesignation ? code : std::min(weakest_, code);
    }
  }

  // Returns the length of panels that a band needs against wind or earthquakes. Returns nothing if no wall of the line
  // has a panel with a designation, or if the rules don't cover the storey or the site.
  std::optional<float> Get(BracingForce force) const {
    if (weakest_ == NoDesignation || !construction_ || storeysAbove_ > 2) return {};
    if (force == BracingForce::Wind && run_.structure.site.wind.pressure <= 0) return {};
    const WBracingFactors factors = GetFactors(force);
    return Metres(force == BracingForce::Wind ? GetWindBracedLength(factors) : GetSeismicBracedLength(factors));
  }

 private:
  int GetDirection() const {
    return run_.structure.lines[line_].GetOrientation() == WLineOrientation::ConstantY ? 1 : 0;
  }

  WBracingFactors GetFactors(BracingForce force) const {
    const WBuildingSite& site = run_.structure.site;
    // The factors for mass depend on the length of the building. Its longer side is used in both
    // directions, which is on the safe side: the longer a line, the more mass it carries. `spacing` already
    // takes account of the distance between lines.
    const float dimension =
        ToMetres(std::max(GetFaceDistance(run_.structure, level_, 0), GetFaceDistance(run_.structure, level_, 1)));
    WBracingFactors factors;
    factors.storeyBase = GetStoreyBase(force, storeysAbove_);
    factors.continuity = GetContinuityFactor(HasContinuousSide());
    factors.spacing = GetBandSpacingFactor(force, ToMetres(GetMeanBandSpacing()));
    factors.bandCount = GetBandCountFactor(force, CountBands());
    factors.panelType = GetPanelDesignationFactor(force, weakest_);
    factors.unblocked = GetUnblockedFactor();
    factors.halve = weakest_ <= 4 && IsGypsumThroughout();
    // Factors that only the panel length against wind depends on.
    const float height = run_.structure.blocks.GetHighestRoof(WRoofHeight::Ridge);
    factors.terrain = GetTerrainFactor(IsOpenTerrain(site.wind, height), run_.structure.GetLevelCount());
    factors.velocityPressure = site.wind.pressure;
    factors.roofHeight = GetRoofHeightFactor(ToMetres(GetRoofHeight()), storeysAbove_);
    // Factors that only the panel length against earthquakes depends on. The spectral acceleration
    // Sa(0.2) of the site counts with at least 0.5 g.
    factors.seismicValue = std::max(0.5f, site.seismic.acceleration[0]);
    factors.weight = GetWeightFactor(dimension, *construction_, storeysAbove_, GetConstructionLoads(run_.settings));
    factors.dimensionA = GetSeismicDimensionFactorA(dimension);
    factors.dimensionB = GetSeismicDimensionFactorB(dimension);
    factors.areaLoad = InKilopascals(run_.settings.buildingDefaults.gravity.snow);
    return factors;
  }

  // Returns the greatest height from eave to ridge of all blocks, since the highest roof may cover a low wing.
  float GetRoofHeight() const {
    float height = 0;
    for (const WBlock* block : run_.structure.blocks)
      height = std::max(height, block->GetRoofHeight(WRoofHeight::Ridge) - block->GetRoofHeight(WRoofHeight::Eave));
    return height;
  }

  int CountBands() const {
    int count = 0;
    for (int line : run_.GetLines(run_.structure.lines[line_].GetOrientation()))
      count += static_cast<int>(std::ranges::count(run_.At(line, level_), true, &WBracedWallBand::failureCounts));
    return count;
  }

  bool HasContinuousSide() const {
    const std::vector<int> walls = run_.GetWalls(line_, level_);
    const auto isCovered = [&](size_t side) {
      return std::ranges::all_of(walls, [&](int index) {
        const WShearWall& wall = *run_.structure.walls.GetAt(index);
        return wall.IsShearWall() && wall.sides[side].HasSheathing();
      });
    };
    return isCovered(0) || isCovered(1);
  }

  // True if all walls that brace the line have gypsum board on both sides.
  bool IsGypsumThroughout() const {
    const std::vector<int> walls = run_.GetWalls(line_, level_);
    const auto braces = [&](int index) { return run_.structure.walls.GetAt(index)->IsShearWall(); };
    const auto isOther = [&](int index) {
      return braces(index) && GetBandSheathing(*run_.structure.walls.GetAt(index)) != BandSheathing::Gypsum;
    };
    return std::any_of(walls.begin(), walls.end(), braces) && std::none_of(walls.begin(), walls.end(), isOther);
  }

  float GetUnblockedFactor() const {
    float factor = 1;
    for (int index : run_.GetWalls(line_, level_)) {
      const WShearWall& wall = *run_.structure.walls.GetAt(index);
      const auto isGypsum = [](const SheathingSide& side) {
        return side.sheathing.GetDesignClass() == SheathingClass::Gypsum;
      };
      if (!wall.IsShearWall() || std::ranges::any_of(wall.sides, isGypsum)) continue;
      const bool unblocked = std::any_of(wall.sides.begin(), wall.sides.end(), [](const SheathingSide& side) {
        return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel && !side.fastening.blocked;
      });
      factor = std::max(factor, unblocked ? 1.4f : 1.2f);
    }
    return factor;
  }

  // Returns the mean distance to the nearest lines on both sides that have bands opposite the bands of this line.
  float GetMeanBandSpacing() const {
    const std::vector<int> lines = run_.GetLines(run_.structure.lines[line_].GetOrientation());
    const auto own = std::find(lines.begin(), lines.end(), line_);
    std::vector<int> found;
    Look(std::vector<int>(own + 1, lines.end()), found);
    Look(std::vector<int>(std::make_reverse_iterator(own), lines.rend()), found);
    if (found.empty()) return GetFaceDistance(run_.structure, level_, direction_);  // no other line has bands opposite
    const auto getPlace = [&](int line) {
      return (run_.structure.lines[line].GetConstant() + run_.structure.lines[line].farCoordinate) / 2;
    };
    float sum = 0;
    for (int line : found) sum += std::abs(getPlace(line) - getPlace(line_));
    return sum / static_cast<float>(found.size());
  }

  void Look(const std::vector<int>& lines, std::vector<int>& found) const {
    std::vector<BandStretch> open;
    for (const WBracedWallBand& band : run_.At(line_, level_))
      if (band.failureCounts) open.push_back({band.start.along, band.end.along});
    const float slack = 2 * run_.thickness;
    for (int line : lines) {
      bool covers = false;
      for (const WBracedWallBand& band : run_.At(line, level_)) {
        if (!band.failureCounts) continue;
        std::vector<BandStretch> left;
        for (const BandStretch& stretch : open) {
          if (stretch.start >= band.end.along - slack || stretch.end <= band.start.along + slack) {
            left.push_back(stretch);
            continue;
          }
          covers = true;
          if (stretch.start < band.start.along - 0.001f) left.push_back({stretch.start, band.start.along});
          if (stretch.end > band.end.along + 0.001f) left.push_back({band.end.along, stretch.end});
        }
        open = std::move(left);
      }
      if (covers) found.push_back(line);
      if (open.empty()) return;
    }
  }

  const BracingRun& run_;
  const int line_, level_, direction_;
  int storeysAbove_ = 0, weakest_ = NoDesignation;
  std::optional<int> construction_;
};

struct CountedPanels {
  float length = 0;
  std::vector<int> walls;
};
CountedPanels CountPanels(const BracingRun& run, int line, int level, size_t band) {
  const WBracedWallBand& measured = run.At(line, level)[band];
  const std::optional<BandSegment> segment =
      FindSegment(GetBandSegments(run, line, level, measured.limits).segments, measured);
  CountedPanels counted;
  if (!segment) return counted;
  PanelSum sum;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    const bool isPanel = run.results.walls[index].designation != NoDesignation;
    if (run.IsExcluded(wall) || (!isPanel && !IsSpecialWall(wall))) continue;
    for (const WallPiece& piece : GetPieces(wall)) {
      if (run.IsPieceExcluded(wall, piece) || !segment->Contains(piece.start, piece.end)) continue;
      sum.Add(piece.start, piece.end);
      if (counted.walls.empty() || counted.walls.back() != index) counted.walls.push_back(index);
    }
  }
  counted.length = sum.GetTotal();
  return counted;
}

void EvaluateLengths(BracingRun& run, int line, int level) {
  const RequiredLengths required(run, line, level);
  Bands& bands = run.At(line, level);
  for (size_t index = 0; index < bands.size(); ++index) {
    WBracedWallBand& band = bands[index];
    if (!band.failureCounts) continue;
    band.panelLength = CountPanels(run, line, level, index).length;
    band.windLength = required.Get(BracingForce::Wind);
    band.seismicLength = required.Get(BracingForce::Seismic);
    band.requiredLength.reset();
    if (band.windLength && band.seismicLength) band.requiredLength = std::max(*band.windLength, *band.seismicLength);
    const bool isFoundation = std::ranges::all_of(
        run.GetWalls(line, level), [&](int wall) { return IsSpecialWall(*run.structure.walls.GetAt(wall)); });
    // A foundation braces without panels.
    band.insufficient = !isFoundation && (!band.requiredLength || band.panelLength < *band.requiredLength);
  }
}

template <class Visit>
void ForEachBand(const BracingRun& run, Visit visit) {
  for (int level = 1; level <= run.levels; ++level)
    for (int line = 0; line < run.GetLineCount(); ++line)
      for (size_t band = 0; band < run.At(line, level).size(); ++band) visit(line, level, band);
}

}  // namespace

// Evaluates how long the panels of each band must be. A band that is braced too little and isn't needed doesn't relieve
// its neighbours, so these are evaluated again without it.
void EvaluateBandLengths(BracingRun& run) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall)
    run.results.walls[wall] = RateByDesignation(*run.structure.walls.GetAt(wall));
  const auto countNeeded = [&] {
    int needed = 0;
    ForEachBand(run, [&](int line, int level, size_t band) { needed += run.At(line, level)[band].failureCounts; });
    return needed;
  };
  for (int needed = -1; needed != countNeeded();) {
    needed = countNeeded();
    for (int level = 1; level <= run.levels; ++level)
      for (int line = 0; line < run.GetLineCount(); ++line) EvaluateLengths(run, line, level);
    CheckBandSpacing(run, LeaveOut::Failing);
  }
  ForEachBand(run, [&](int line, int level, size_t band) {
    if (!run.At(line, level)[band].insufficient) return;
    for (const int wall : CountPanels(run, line, level, band).walls) run.results.walls[wall].isShort = true;
  });
}
