// Makes the braced wall bands. A band extends along its line to the perpendicular bands at its ends, so all bands
// are made again until none of them changes.
#include <algorithm>
#include <cmath>

#include "building/bracing/BandSteps.h"
#include "common/units/Tolerances.h"

namespace {

constexpr int MostPasses = 6;
constexpr float EndTolerance = 2.4f;  // greatest distance in m from the last panel to the end of the band

// What bounds a band at one end: the coordinate along the band, and the perpendicular line; -1: no line.
struct Bound {
  float along = 0;
  int line = -1;
};
struct Bounds {
  Bound low{-BandLimits::None}, high{BandLimits::None};
};

class BandMaker {
 public:
  BandMaker(BracingRun& run, int line, int level, int pass) : run_(run), line_(line), level_(level), pass_(pass) {}

  bool Run() {
    const BandSegments all = GetBandSegments(run_, line_, level_);
    segments_ = all.segments;
    gap_ = all.gap;
    for (size_t segment = 0; segment < segments_.size();) segment = Take(segment);
    return changed_;
  }

 private:
  BracedBandResults::Bands& Bands() { return run_.At(line_, level_); }
  WLineOrientation Orientation() const { return run_.structure.lines[line_].GetOrientation(); }

  // Makes the band of one segment. Returns the index of the next segment: the following one, or 0 to begin again.
  size_t Take(size_t index) {
    BandSegment own = segments_[index];
    if (pass_ == 0) {
      const BandSegment extent = GetPanelExtent(run_, line_, level_);
      own.start.along = extent.start.along;
      own.end.along = extent.end.along;
    }
    const Bounds bounds = FindBounds(own);
    bool endGap = false;
    if (pass_ > 0) {
      const bool lowGap = std::abs(own.start.along - bounds.low.along) > Metres(EndTolerance);
      const bool highGap = std::abs(bounds.high.along - own.end.along) > Metres(EndTolerance);
      if (run_.byLength) {
        endGap = lowGap || highGap;
      } else if (lowGap || highGap) {
        return gap_ ? Remove(index) : Narrow(index, own, lowGap);
      }
    }
    WBracedWallBand band;
    band.start = {bounds.low.along, own.start.across};
    band.end = {bounds.high.along, own.end.across};
    band.width = GetBandWidth(run_, line_, level_, index, limits_);
    band.limits = limits_;
    band.endGap = endGap;
    ReachCorners(own, index, band);
    Store(band, index);
    return index + 1;
  }

  // An interior wall may end the band of an exterior wall before the corner. Extends the band to the
  // corner if the last panel is near enough to it.
  void ReachCorners(const BandSegment& panels, size_t index, WBracedWallBand& band) {
    const auto isFree = [&](float from, float to) {
      for (size_t other = 0; other < Bands().size(); ++other)
        if (other != index && Bands()[other].start.along < to && from < Bands()[other].end.along) return false;
      return true;
    };
    for (const int each : run_.GetWalls(line_, level_)) {
      const WShearWall& wall = *run_.structure.walls.GetAt(each);
      if (wall.IsInterior() || !band.Meets(wall)) continue;
      const float low = wall.GetStart() - run_.thickness / 2, high = wall.GetEnd() + run_.thickness / 2;
      if (low < band.start.along && panels.start.along - wall.GetStart() <= Metres(EndTolerance) &&
          isFree(low, band.start.along))
        band.start.along = low;
      if (high > band.end.along && wall.GetEnd() - panels.end.along <= Metres(EndTolerance) &&
          isFree(band.end.along, high))
        band.end.along = high;
    }
  }

  Bounds FindBounds(const BandSegment& own) const {
    Bounds bounds;
    for (int other = 0; other < run_.GetLineCount(); ++other) {
      if (run_.structure.lines[other].GetOrientation() == Orientation()) continue;
      pass_ == 0 ? BoundByLine(own, other, bounds) : BoundByBands(own, other, bounds);
    }
    if (bounds.high.line < 0) bounds.high.along = own.end.along + run_.thickness;
    if (bounds.low.line < 0) bounds.low.along = own.start.along - run_.thickness;
    return bounds;
  }

  void BoundByLine(const BandSegment& own, int other, Bounds& bounds) const {
    const std::vector<int> walls = run_.GetWalls(other, level_);
    if (walls.empty()) return;
    BandSegment theirs = GetPanelExtent(run_, other, level_);
    for (int wall : walls) {
      const float plane = run_.structure.walls.GetAt(wall)->GetPlaneCoordinate();
      theirs.start.across = std::max(theirs.start.across, plane);
      theirs.end.across = std::min(theirs.end.across, plane);
    }
    if (!Crosses(own, theirs, run_.thickness)) return;
    const float low = theirs.start.across - run_.thickness, high = theirs.end.across + run_.thickness;
    if (own.start.along >= low && low > bounds.low.along) bounds.low = {low, other};
    if (high >= own.end.along && bounds.high.along > high) bounds.high = {high, other};
  }

  void BoundByBands(const BandSegment& own, int other, Bounds& bounds) const {
    const BracedBandResults::Bands& bands = run_.At(other, level_);
    for (size_t index = 0; index < bands.size(); ++index) {
      const WBracedWallBand& band = bands[index];
      const float width = GetBandWidth(run_, other, level_, index, {band.start.along, band.end.along});
      const std::optional<BandCentreLine> centre = GetBandCentreLine(run_, other, level_, index);
      if (!centre || !Crosses(own, {band.start, band.end}, width)) continue;
      const float across = centre->line.start.across;
      // A short wall within the width of the perpendicular band is bounded by it at both ends.
      if (own.start.along >= across - width && across - width / 2 > bounds.low.along)
        bounds.low = {across - width / 2, other};
      if (across + width >= own.end.along && bounds.high.along > across + width / 2)
        bounds.high = {across + width / 2, other};
    }
  }

  // True if `other`, which is perpendicular to `own`, reaches `own`.
  static bool Crosses(const BandSegment& own, const BandSegment& other, float slack) {
    return own.start.across <= other.end.along + slack && other.start.along - slack <= own.start.across;
  }

  size_t Remove(size_t index) {
    if (index < Bands().size())
      Bands().erase(Bands().begin() + static_cast<ptrdiff_t>(index));
    else if (!Bands().empty())
      Bands().clear();
    else
      return index + 1;
    changed_ = true;
    return index + 1;
  }

  // Divides the line where a segment ends too far from the perpendicular band, once at each place. Returns the index of
  // the next segment to take, or 0 to begin again.
  size_t Narrow(size_t index, const BandSegment& own, bool lowEnd) {
    const float place = lowEnd ? own.start.along : own.end.along;
    const bool keeps = level_ == 1 && run_.basement;
    if (std::find(divided_.begin(), divided_.end(), place) != divided_.end()) return index + 1;
    divided_.push_back(place);
    if (!keeps) {
      const BandLimits beyond = lowEnd ? BandLimits{.lower = place} : BandLimits{.upper = place};
      const BandSegments more = GetBandSegments(run_, line_, level_, beyond);
      segments_.insert(segments_.end(), more.segments.begin(), more.segments.end());
    }
    const bool alreadyLimited = lowEnd ? limits_.upper != BandLimits::None : limits_.lower != -BandLimits::None;
    if (alreadyLimited) return index + 1;
    (lowEnd ? limits_.lower : limits_.upper) = place;
    changed_ = true;
    if (index < Bands().size()) Remove(FindAt(own.start.across).value_or(index));
    return keeps ? index + 1 : 0;
  }

  // Returns the index of the band at a coordinate perpendicular to the line;
  // nothing if there is none, or more than one.
  std::optional<size_t> FindAt(float across) {
    std::optional<size_t> found;
    for (size_t band = 0; band < Bands().size(); ++band) {
      if (std::abs(Bands()[band].start.across - across) > Bands()[band].width / 2) continue;
      if (found) return {};
      found = band;
    }
    return found;
  }

  void Store(const WBracedWallBand& band, size_t index) {
    const auto isSame = [&](const WBracedWallBand& each) {
      return each.start == band.start && each.end == band.end && each.width == band.width && each.endGap == band.endGap;
    };
    if (pass_ > 0 && std::any_of(Bands().begin(), Bands().end(), isSame)) return;
    if (pass_ == 0 || index >= Bands().size())
      Bands().push_back(band);
    else
      Bands()[index] = band;
    changed_ = true;
  }

  BracingRun& run_;
  const int line_, level_, pass_;
  std::vector<BandSegment> segments_;
  std::vector<float> divided_;
  BandLimits limits_;
  bool gap_ = false, changed_ = false;
};

}  // namespace

void MakeBands(BracingRun& run) {
  bool changed = true;
  for (int pass = 0; pass < MostPasses && changed; ++pass) {
    changed = false;
    for (int level = 1; level <= run.levels; ++level)
      for (const WLineOrientation orientation : {WLineOrientation::ConstantY, WLineOrientation::ConstantX})
        for (int line = 0; line < run.GetLineCount(); ++line)
          if (run.structure.lines[line].GetOrientation() == orientation)
            changed |= BandMaker(run, line, level, pass).Run();
  }
}

void FinishBandEnds(BracingRun& run) {
  for (int level = 1; level <= run.levels; ++level) {
    for (int line = 0; line < run.GetLineCount(); ++line) {
      BracedBandResults::Bands& bands = run.At(line, level);
      for (size_t band = 0; band < bands.size(); ++band) {
        const std::optional<BandCentreLine> centre = GetBandCentreLine(run, line, level, band);
        if (!centre) continue;
        bands[band].panelGap = centre->panelGap;
        bands[band].start = {centre->line.start.along - run.thickness / 2, centre->line.start.across};
        bands[band].end = {centre->line.end.along + run.thickness / 2, centre->line.end.across};
      }
    }
  }
}
