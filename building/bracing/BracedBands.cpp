#include "building/bracing/BracedBands.h"

#include <algorithm>

#include "building/bracing/BandSteps.h"
#include "building/bracing/PanelRating.h"

bool BracedBandResults::HasBands() const {
  return std::any_of(lines.begin(), lines.end(), [](const auto& levels) {
    return std::any_of(levels.begin(), levels.end(), [](const Bands& bands) { return !bands.empty(); });
  });
}

BracedBandResults CheckBracedBands(const WStructure& structure, const LayoutParts& settings) {
  BracingRun run(structure, settings);
  run.results.tooManyLevels = structure.GetLevelCount() > BracedBandResults::MostLevels;
  if (run.results.tooManyLevels) return std::move(run.results);
  MakeBands(run);
  FinishBandEnds(run);
  run.byLength ? EvaluateBandLengths(run) : EvaluateBandPercentages(run);
  CheckBandSpacing(run, LeaveOut::Failing);
  MarkInteriorBands(run);
  MarkBands(run);
  CheckBandSpacing(run, LeaveOut::Failing);
  CheckBandSpacing(run, LeaveOut::LackingPanels);
  return std::move(run.results);
}

const WBracedWallBand* FindBracedWallBand(const BracedBandResults::Bands& bands, const WShearWall& wall) {
  const auto band = std::find_if(bands.begin(), bands.end(), [&](const WBracedWallBand& each) {
    return each.Contains(wall.GetStart(), wall.GetEnd());
  });
  return band == bands.end() ? nullptr : &*band;
}

namespace {

BandVerdict JudgeByLength(const BracedBandResults& results, int level, const WBracedWallBand& band) {
  struct Fault {
    bool present, counts;
    const char* name;
  };
  const bool amountMatters = !results.spacing[level - 1].holds || band.interior;
  const Fault faults[] = {{band.insufficient, amountMatters, "Req'd Length"},
                          {band.lacksPanels, !results.spacingByType[level - 1].holds, "Framing Type"},
                          {band.endGap, false, "Corner gap"},
                          {band.panelGap, false, "Panel gap"}};
  BandVerdict verdict;
  for (const Fault& fault : faults) {
    if (!fault.present) continue;
    verdict.criteria += (verdict.criteria.empty() ? "" : " / ") + std::string(fault.name);
    if (verdict.result == BandResult::Pass) verdict.result = BandResult::NotRequired;
    if (fault.counts || band.failureCounts) verdict.result = BandResult::Fail;
  }
  return verdict;
}

BandVerdict JudgeByShare(const BracedBandResults& results, const WBracedWallBand& band, int level, bool outer,
                         bool unfit, bool innerPanel) {
  BandVerdict verdict;
  if (unfit) {
    verdict.result = !results.spacingByType[level - 1].holds || outer ? BandResult::Fail : BandResult::NotRequired;
    verdict.criteria = band.interior ? "No. of Sides" : !outer || innerPanel ? "Framing Type" : "Perimeter Int.";
  }
  if (band.insufficient) {
    const bool counts = !results.spacing[level - 1].holds || band.interior || band.failureCounts;
    // A band that fails by the kind of its panels stays failed, whether or not their length matters.
    if (verdict.result != BandResult::Fail) verdict.result = counts ? BandResult::Fail : BandResult::NotRequired;
    verdict.criteria = unfit ? "Type / %" : "Panel %";
  }
  return verdict;
}

}  // namespace

BandVerdict JudgeBand(const BracedBandResults& results, const WStructure& structure, int line, int level,
                      const WBracedWallBand& band, int index) {
  const WShearWall& wall = *structure.walls.GetAt(index);
  if (structure.site.general.bracedByLength) return JudgeByLength(results, level, band);
  const std::vector<int>& walls = structure.lines[line].walls;
  // If bands are judged by their braced share, all panels count. So each wall in the band must be fit as bracing.
  const bool unfit = std::any_of(walls.begin(), walls.end(), [&](int each) {
    const WShearWall& own = *structure.walls.GetAt(each);
    return own.level == level && band.Meets(own) && IsUnfit(own, results.walls[each]);
  });
  const bool outer =
      std::any_of(walls.begin(), walls.end(), [&](int each) { return !structure.walls.GetAt(each)->IsInterior(); });
  const bool innerPanel = wall.sides[1].sheathing.GetDesignClass() == SheathingClass::WoodPanel;
  return JudgeByShare(results, band, level, outer, unfit, innerPanel);
}
