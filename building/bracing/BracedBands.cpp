#include "building/bracing/BracedBands.h"

#include <algorithm>

#include "building/bracing/BandSteps.h"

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
  for (int level = 1; level <= run.levels; ++level) run.results.spacingHolds[level - 1] = CheckBandSpacing(run, level);
  MarkInteriorBands(run);
  MarkBands(run);
  return std::move(run.results);
}

const WBracedWallBand* FindBracedWallBand(const BracedBandResults::Bands& bands, const WShearWall& wall) {
  const auto band = std::find_if(bands.begin(), bands.end(), [&](const WBracedWallBand& each) {
    return each.Contains(wall.GetStart(), wall.GetEnd());
  });
  return band == bands.end() ? nullptr : &*band;
}

std::optional<float> GetOpeningOffset(const WBracedWallBand& band, float openingStart, float openingEnd) {
  if (openingStart > band.start.along && openingStart < band.end.along)
    return openingEnd <= band.end.along ? 0 : band.end.along - openingEnd;
  if (openingStart < band.start.along && openingEnd > band.start.along && openingEnd < band.end.along)
    return band.start.along - openingStart;
  return {};
}
