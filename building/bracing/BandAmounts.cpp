// How much of each band is braced, and how much must be.
#include <algorithm>
#include <cmath>

#include "building/bracing/BandSteps.h"
#include "building/bracing/BracingNeeds.h"
#include "building/bracing/PanelRating.h"
#include "building/site/SiteWind.h"
#include "building/structure/BuildingQueries.h"
#include "common/settings/layout/LayoutSettings.h"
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

const WShearWall& GetFirstWall(const BracingRun& run, int line, int level) {
  return *run.structure.walls[run.GetWalls(line, level).front()];
}

// What the two measurements of a band by its share differ in.
struct ShareRules {
  bool byOpenings = false;  // short panels count, and the wall's height says how short
  float leastPanel = 0;
};

float GetLeastPanel(const WShearWall& wall) {
  return GetBandSheathing(wall) == BandSheathing::GypsumOnOneSide ? Metres(2.4f) : Metres(1.2f);
}

std::optional<float> MeasurePanels(const BracingRun& run, int line, int level, size_t band, const ShareRules& rules) {
  const WBracedWallBand& own = run.At(line, level)[band];
  const BandSegments all = GetBandSegments(run, line, level, own.limits, rules.byOpenings);
  if (band >= all.segments.size()) return {};
  PanelSum sum;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls[index];
    if (!rules.byOpenings && run.IsExcluded(wall)) continue;
    if (!wall.IsShearWall() && !IsSpecialWall(wall)) continue;
    const float least = rules.byOpenings ? rules.leastPanel : GetLeastPanel(wall);
    for (const WallPiece& piece : GetPieces(wall)) {
      const bool longEnough = piece.length >= least || AreEqual(piece.length, least);
      if (longEnough && all.segments[band].Contains(piece.start, piece.end)) sum.Add(piece.start, piece.end);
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
    const WShearWall& wall = *run.structure.walls[index];
    heights.wall = std::max(heights.wall, wall.GetHeight(WHeightOf::Lower));
    for (const WOpening& opening : wall.openings)
      heights.opening = std::max(heights.opening, opening.GetHeight(WHeightOf::Lower));
  }
  return heights;
}

void EvaluateShare(BracingRun& run, int line, int level, size_t index) {
  WBracedWallBand& band = run.At(line, level)[index];
  const float length = band.GetLength() - 1.5f * run.thickness;
  band.sheathing = GetBandSheathing(GetFirstWall(run, line, level));
  const StoreyBracing storey = DescribeStorey(run.structure, run.settings, level);
  band.requiredRatio = GetRequiredBandRatio(storey, band.sheathing);
  const std::optional<float> braced = MeasurePanels(run, line, level, index, {});
  if (!braced || length <= 0) return;
  band.panelLength = *braced;
  band.panelRatio = *braced / length;
  const bool enough = band.requiredRatio && *band.panelRatio >= *band.requiredRatio;
  if (enough || band.sheathing == BandSheathing::GypsumOnOneSide) return;
  // With low openings less does.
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

// The lengths that the bands of one line and level need.
class RequiredLengths {
 public:
  RequiredLengths(const BracingRun& run, int line, int level)
      : run_(run), line_(line), level_(level), direction_(GetDirection()) {
    const std::vector<int> walls = run.GetWalls(line, level);
    storeysAbove_ = run.structure.GetLevelCount() - level;
    construction_ = DescribeStorey(run.structure, run.settings, level,
                                   run.structure.site.general.veneer[static_cast<size_t>(direction_)])
                        .construction;
    ForEachPiece([&](int wall) {
      const int code = run.results.walls[wall].designation;
      if (code != NoDesignation) weakest_ = weakest_ == NoDesignation ? code : std::min(weakest_, code);
    });
  }

  // None where no panel is one by the rules, or the storey is beyond them.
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

  // Of every wall with one in a segment that a band stands for.
  template <class Visit>
  void ForEachPiece(Visit visit) const {
    const Bands& bands = run_.At(line_, level_);
    for (size_t band = 0; band < bands.size(); ++band) {
      const BandSegments all = GetBandSegments(run_, line_, level_, bands[band].limits, true);
      if (band >= all.segments.size()) return;
      for (int index : run_.GetWalls(line_, level_))
        for (const WallPiece& piece : GetPieces(*run_.structure.walls[index]))
          if (all.segments[band].Contains(piece.start, piece.end)) visit(index);
    }
  }

  WBracingFactors GetFactors(BracingForce force) const {
    const WBuildingSite& site = run_.structure.site;
    // A line holds the more mass the longer it is; how far the next one stands has a factor of its own. The longer side
    // of the plan is on the safe side for both directions.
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
    // Wind.
    const float height = run_.structure.blocks.GetHighestRoof(WRoofHeight::Ridge);
    factors.terrain = GetTerrainFactor(IsOpenTerrain(site.wind, height), run_.structure.GetLevelCount());
    factors.velocityPressure = site.wind.pressure;
    factors.roofHeight = GetRoofHeightFactor(ToMetres(GetRoofHeight()), storeysAbove_);
    // Earthquakes: the rules' own value, where the site isn't worse.
    factors.seismicValue = std::max(0.5f, site.seismic.acceleration[0]);
    factors.veneer = GetVeneerFactor(dimension, *construction_, storeysAbove_);
    factors.dimensionA = GetSeismicDimensionFactorA(dimension);
    factors.dimensionB = GetSeismicDimensionFactorB(dimension);
    factors.areaLoad =
        FromInternalAreaLoad(run_.settings.buildingDefaults.gravity.snow, Metric, Scale::Kilonewton, Scale::Metre);
    return factors;
  }

  float GetRoofHeight() const {
    const WBlockArray& blocks = run_.structure.blocks;
    return std::max(0.0f, blocks.GetHighestRoof(WRoofHeight::Ridge) - blocks.GetHighestRoof(WRoofHeight::Eave));
  }

  int CountBands() const {
    int count = 0;
    for (int line : run_.GetLines(run_.structure.lines[line_].GetOrientation()))
      count += static_cast<int>(run_.At(line, level_).size());
    return count;
  }

  bool HasContinuousSide() const {
    std::array<bool, 2> covered{true, true};
    ForEachPiece([&](int index) {
      const WShearWall& wall = *run_.structure.walls[index];
      for (int side : {0, 1}) covered[side] = covered[side] && wall.IsShearWall() && wall.sides[side].HasSheathing();
    });
    return covered[0] || covered[1];
  }

  // On both sides of every wall that braces.
  bool IsGypsumThroughout() const {
    const std::vector<int> walls = run_.GetWalls(line_, level_);
    const auto braces = [&](int index) { return run_.structure.walls[index]->IsShearWall(); };
    const auto isOther = [&](int index) {
      return braces(index) && GetBandSheathing(*run_.structure.walls[index]) != BandSheathing::Gypsum;
    };
    return std::any_of(walls.begin(), walls.end(), braces) && std::none_of(walls.begin(), walls.end(), isOther);
  }

  float GetUnblockedFactor() const {
    float factor = 1;
    for (int index : run_.GetWalls(line_, level_)) {
      const WShearWall& wall = *run_.structure.walls[index];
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

  // To the nearest lines on both sides whose bands stand beside these.
  float GetMeanBandSpacing() const {
    const std::vector<int> lines = run_.GetLines(run_.structure.lines[line_].GetOrientation());
    const auto own = std::find(lines.begin(), lines.end(), line_);
    std::vector<int> found;
    Look(std::vector<int>(own + 1, lines.end()), found);
    Look(std::vector<int>(std::make_reverse_iterator(own), lines.rend()), found);
    if (found.empty()) return 0;
    float sum = 0;
    for (int line : found)
      sum += std::abs(run_.structure.lines[line].GetConstant() - run_.structure.lines[line_].GetConstant());
    return sum / static_cast<float>(found.size());
  }

  void Look(const std::vector<int>& lines, std::vector<int>& found) const {
    std::vector<BandStretch> open;
    for (const WBracedWallBand& band : run_.At(line_, level_)) open.push_back({band.start.along, band.end.along});
    const float slack = 2 * run_.thickness;
    for (int line : lines) {
      bool covers = false;
      for (const WBracedWallBand& band : run_.At(line, level_)) {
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
  const BandSegments all = GetBandSegments(run, line, level, run.At(line, level)[band].limits);
  CountedPanels counted;
  if (band >= all.segments.size()) return counted;
  PanelSum sum;
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls[index];
    const bool braces = run.results.walls[index].designation != NoDesignation && wall.IsShearWall();
    if (run.IsExcluded(wall) || (!braces && !IsSpecialWall(wall))) continue;
    for (const WallPiece& piece : GetPieces(wall)) {
      if (run.IsPieceExcluded(wall, piece) || !all.segments[band].Contains(piece.start, piece.end)) continue;
      sum.Add(piece.start, piece.end);
      if (counted.walls.empty() || counted.walls.back() != index) counted.walls.push_back(index);
    }
  }
  counted.length = sum.GetTotal();
  return counted;
}

}  // namespace

void EvaluateBandLengths(BracingRun& run) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall)
    run.results.walls[wall] = RateByDesignation(*run.structure.walls[wall]);
  for (int level = 1; level <= run.levels; ++level) {
    for (int line = 0; line < run.GetLineCount(); ++line) {
      Bands& bands = run.At(line, level);
      if (bands.empty()) continue;
      const RequiredLengths required(run, line, level);
      for (size_t index = 0; index < bands.size(); ++index) {
        WBracedWallBand& band = bands[index];
        const CountedPanels counted = CountPanels(run, line, level, index);
        band.panelLength = counted.length;
        band.windLength = required.Get(BracingForce::Wind);
        band.seismicLength = required.Get(BracingForce::Seismic);
        if (band.windLength && band.seismicLength)
          band.requiredLength = std::max(*band.windLength, *band.seismicLength);
        const bool isFoundation = std::ranges::all_of(
            run.GetWalls(line, level), [&](int wall) { return IsSpecialWall(*run.structure.walls[wall]); });
        if (isFoundation) continue;  // it braces without panels
        band.insufficient = !band.requiredLength || band.panelLength < *band.requiredLength;
        if (band.insufficient)
          for (int wall : counted.walls) run.results.walls[wall].isShort = true;
      }
    }
  }
}
