// Finds the irregularities of the designed structure: NBC table 4.1.8.6.
#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/IrregularityRules.h"
#include "building/deflection/SoftStoreys.h"
#include "building/deflection/TorsionRules.h"
#include "building/deflection/WallDeflection.h"
#include "building/lateral/SheathedLength.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/PlanShape.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
using Place = FoundIrregularity::Place;

// True if the value of a storey exceeds that of the storey above or below. The lowest storey has index 0.
bool IsUneven(const std::vector<float>& values, size_t storey, const auto& exceeds) {
  return (storey + 1 < values.size() && exceeds(values[storey], values[storey + 1])) ||
         (storey > 0 && exceeds(values[storey], values[storey - 1]));
}

class Finder {
 public:
  Finder(const LateralRun& run, WDiaphragmMode diaphragm)
      : run_(run), diaphragm_(diaphragm), levels_(static_cast<size_t>(run.GetLevelCount())) {}

  FoundIrregularity Find(IrregularityKind kind) {
    found_ = {};
    found_.kind = kind;
    found_.diaphragm = diaphragm_;
    places_.assign(levels_, {});
    switch (kind) {
      case IrregularityKind::VerticalStiffness: FindStiffness(); break;
      case IrregularityKind::Weight: FindWeight(); break;
      case IrregularityKind::VerticalGeometry: FindGeometry(); break;
      case IrregularityKind::InPlaneOffset: FindInPlaneOffsets(); break;
      case IrregularityKind::InPlaneStiffness: FindInPlaneStiffness(); break;
      case IrregularityKind::OutOfPlaneOffset: FindOutOfPlaneOffsets(); break;
      case IrregularityKind::WeakStorey: FindWeakStoreys(); break;
      case IrregularityKind::Torsion: FindTorsion(); break;
      default: found_.found = IrregularityStatus::NotApplicable;
    }
    for (size_t storey = 0; storey < levels_; ++storey) {
      Place& place = places_[storey];
      const bool found = place.found[0] || place.found[1];
      if (!found && !IsSofterThanAbove(place)) continue;
      place.level = static_cast<int>(storey) + 1;
      found_.places.push_back(std::move(place));
      if (found) found_.found = IrregularityStatus::PerLevel;
    }
    return std::move(found_);
  }

 private:
  const StoreyResults& Storey(size_t storey) const { return run_.results.storeys[storey]; }
  void AddLine(size_t storey, int line) {
    std::vector<int>& lines = places_[storey].lines;
    if (std::find(lines.begin(), lines.end(), line) == lines.end()) lines.push_back(line);
    places_[storey].found[static_cast<size_t>(GetDirection(run_.structure.lines[line].GetOrientation()))] = true;
  }

  void FindStiffness() {
    if (levels_ < 2) return;  // no other storey to compare with
    if (!run_.Settings().calculateDeflection) {
      found_.found = IrregularityStatus::MustCheck;
      return;
    }
    for (int direction : {0, 1})
      for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
        const std::vector<StiffnessBeside> tested = CompareStoreys(run_, direction, row, diaphragm_);
        for (size_t storey = 0; storey < levels_; ++storey) {
          Place::Stiffness& known = places_[storey].stiffness[static_cast<size_t>(direction)];
          known.above |= tested[storey].above;
          known.below |= tested[storey].below;
          known.average |= tested[storey].average;
          known.stifferAbove |= tested[storey].stifferAbove;
          places_[storey].found[static_cast<size_t>(direction)] |= tested[storey].above || tested[storey].below;
        }
      }
  }

  // Finds storeys with more than 150 % of the weight of the next storey. A roof that is lighter than the floor below it
  // doesn't count.
  void FindWeight() {
    const std::vector<StoreySeismicForces>& storeys = run_.results.seismic.storeys;
    constexpr float heavier = 1.5f;
    if (levels_ < 2) return;
    // If the user entered the loads, the weights of the storeys aren't known.
    if (storeys.size() < levels_) found_.found = IrregularityStatus::MustCheck;
    for (size_t low = 0; low + 1 < std::min(levels_, storeys.size()); ++low) {
      const float below = storeys[low].weight, above = storeys[low + 1].weight;
      const auto exceeds = [&](float a, float b) { return a > heavier * b && !RelativeEqual(a, heavier * b); };
      if (below <= 0 && above <= 0) continue;
      const bool isRoof = low + 2 == levels_;
      if (exceeds(above, below))
        places_[low].heavierLevel = static_cast<int>(low) + 2;
      else if (exceeds(below, above) && !isRoof)
        places_[low].heavierLevel = static_cast<int>(low) + 1;
      if (places_[low].heavierLevel > 0) places_[low].found = {true, true};
    }
  }

  void FindGeometry() {
    for (int direction : {0, 1}) {
      std::vector<float> lengths;
      for (size_t storey = 0; storey < levels_; ++storey)
        lengths.push_back(Storey(storey).systemLength[static_cast<size_t>(direction)]);
      for (size_t storey = 0; storey < levels_; ++storey)
        places_[storey].found[static_cast<size_t>(direction)] = IsUneven(lengths, storey, [](float own, float other) {
          const float most = 1.3f * other;
          return own > most && !AreEqual(own, most);
        });
    }
  }

  struct Extent {
    int wall = -1, segment = -1;
    float start = 0, end = 0;
  };
  // False for example if the sheathing is gypsum board, and gypsum board may not resist earthquakes on this level.
  bool ResistsEarthquakes(int wall) const {
    return std::ranges::any_of(run_.results.walls[static_cast<size_t>(wall)].segments, [&](const SegmentResults& each) {
      return each.cases(DesignRow::SeismicSide1, diaphragm_).counts;
    });
  }
  std::vector<Extent> GetPiecesThatCount(int line, size_t storey) const {
    std::vector<Extent> extents;
    const PieceRules rules = run_.GetPieceRules(line, static_cast<int>(storey) + 1);
    for (int wall : run_.GetShearWalls(line, static_cast<int>(storey) + 1)) {
      const WShearWall& own = *run_.structure.walls.GetAt(wall);
      if (!ResistsEarthquakes(wall)) continue;
      const std::vector<WallPiece> pieces = GetPieces(own);
      for (size_t i = 0; i < pieces.size(); ++i)
        if (GetBuiltLength(own, pieces[i], WForceGroup::Seismic, rules) > 0)
          extents.push_back({wall, static_cast<int>(i), pieces[i].start, pieces[i].end});
    }
    return extents;
  }
  static bool StandsOn(const Extent& upper, const Extent& lower) {
    const float tolerance = ToInternalLength(3, Imperial, Scale::Inch);
    return std::abs(upper.start - lower.start) <= tolerance && std::abs(upper.end - lower.end) <= tolerance;
  }

  // Finds segments that don't stand on a segment of the same extent. The storey below is reported.
  void FindInPlaneOffsets() {
    for (int line = 0; line < static_cast<int>(run_.structure.lines.size()); ++line)
      for (size_t storey = 0; storey + 1 < levels_; ++storey) {
        const std::vector<Extent> lower = GetPiecesThatCount(line, storey);
        // A line without walls on the lower storey is reported as an out-of-plane offset instead.
        if (run_.GetWalls(line, static_cast<int>(storey) + 1).empty()) continue;
        for (const Extent& upper : GetPiecesThatCount(line, storey + 1))
          if (std::none_of(lower.begin(), lower.end(), [&](const Extent& each) { return StandsOn(upper, each); }))
            AddLine(storey, line);
      }
  }

  // Finds segments that deflect further than the segment standing on them, under the same shear.
  void FindInPlaneStiffness() {
    if (levels_ < 2) return;
    if (!run_.Settings().calculateDeflection) {
      found_.found = IrregularityStatus::MustCheck;
      return;
    }
    for (int line = 0; line < static_cast<int>(run_.structure.lines.size()); ++line)
      for (size_t storey = 0; storey + 1 < levels_; ++storey)
        for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
          if (IsSofterBelow(line, static_cast<int>(storey) + 1, row)) AddLine(storey, line);
  }
  bool IsSofterBelow(int line, int level, DesignRow row) const {
    for (int upper : run_.GetShearWalls(line, level + 1))
      for (int lower : run_.GetShearWalls(line, level))
        for (const SegmentResults& high : run_.results.walls[upper].segments)
          for (const SegmentResults& low : run_.results.walls[lower].segments)
            if (IsLoadedAndStands(high, low, row) && IsSofter({lower, low.index}, {upper, high.index}, row))
              return true;
    return false;
  }
  bool IsLoadedAndStands(const SegmentResults& high, const SegmentResults& low, DesignRow row) const {
    const SegmentCase& loaded = high.cases(row, diaphragm_);
    return loaded.counts && low.cases(row, diaphragm_).counts && std::abs(loaded.deflectionShear) > 0 &&
           StandsOn({0, 0, high.start, high.end}, {0, 0, low.start, low.end});
  }
  // True if the lower segment is softer than the upper one, after correction for their different lengths.
  bool IsSofter(std::pair<int, int> lower, std::pair<int, int> upper, DesignRow row) const {
    const auto get = [&](std::pair<int, int> piece) -> const SegmentResults& {
      return run_.results.walls[piece.first].segments[static_cast<size_t>(piece.second)];
    };
    const float shear = std::abs(get(upper).cases(row, diaphragm_).deflectionShear);
    const float timesAsLong = get(upper).GetLength() / get(lower).GetLength();
    const float below =
        WallDeflection(run_, lower.first, row, diaphragm_).GetOwnMovement(lower.second, shear, timesAsLong);
    const float above = WallDeflection(run_, upper.first, row, diaphragm_).GetOwnMovement(upper.second, shear);
    return below > above + ToInternalLength(0.001f, Imperial, Scale::Inch);
  }

  std::vector<const WShearWall*> GetResistingWalls(int line, int level) const {
    std::vector<const WShearWall*> walls;
    for (const int wall : run_.GetShearWalls(line, level))
      if (ResistsEarthquakes(wall)) walls.push_back(run_.structure.walls.GetAt(wall));
    return walls;
  }

  // Finds lines that resist earthquakes on the level above but not on this one, so that other lines take over their
  // force. Also finds lines whose upper walls are far beside those of this level.
  void FindOutOfPlaneOffsets() {
    for (int line = 0; line < static_cast<int>(run_.structure.lines.size()); ++line)
      for (size_t storey = 0; storey + 1 < levels_; ++storey) {
        const int level = static_cast<int>(storey) + 1;
        const std::vector<const WShearWall*> below = GetResistingWalls(line, level);
        for (const WShearWall* wall : GetResistingWalls(line, level + 1))
          if (below.empty() || IsFarBeside(run_.structure, *wall, GetOffsetFromBelow(*wall, below)))
            AddLine(storey, line);
      }
  }

  // Finds storeys that are weaker than the next one above, under forces from either side. The strength depends on the
  // side if dead load helps to hold walls down.
  void FindWeakStoreys() {
    for (size_t direction : {0u, 1u})
      for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
        for (size_t storey = 0; storey + 1 < levels_; ++storey) {
          const auto getStrength = [&](size_t of) { return Storey(of).capacity(row, diaphragm_)[direction]; };
          places_[storey].found[direction] |= getStrength(storey) < getStrength(storey + 1) - DefaultTolerance;
        }
  }

  void FindTorsion() {
    if (diaphragm_ == WDiaphragmMode::Flexible) {
      found_.found = IrregularityStatus::NotApplicable;
      return;
    }
    const float limit = run_.canada ? TorsionallySensitive : TorsionallyIrregular;
    for (size_t storey = 0; storey < levels_; ++storey)
      for (size_t direction : {0u, 1u}) {
        const StoreyResults::Torsion& torsion = Storey(storey).torsion[direction];
        if (!torsion.checked) found_.found = IrregularityStatus::MustCheck;
        places_[storey].found[direction] = torsion.checked && torsion.found > limit + DefaultTolerance;
      }
  }

  const LateralRun& run_;
  const WDiaphragmMode diaphragm_;
  const size_t levels_;
  FoundIrregularity found_;
  std::vector<Place> places_;
};
}  // namespace

void CheckIrregularities(LateralRun& run) {
  run.results.irregularities.clear();
  run.results.irregularitySummaries = {};
  if (run.input.seismicRun == SeismicRun::Frequent) return;
  const LayoutDesignSettings& settings = run.Settings();
  for (WDiaphragmMode diaphragm : Diaphragms) {
    if (!run.IsAnalysed(WForceGroup::Seismic, diaphragm)) continue;
    Finder finder(run, diaphragm);
    IrregularitySummary& summary = run.results.irregularitySummaries[diaphragm == WDiaphragmMode::Rigid ? 1 : 0];
    // Several kinds of irregularity may need the same note, which the report lists with the last of these kinds. So the
    // kinds are examined from the last to the first, and all lists are reversed afterwards.
    std::vector<FoundIrregularity> all;
    for (int index = static_cast<int>(IrregularityKind::SlopedColumn); index >= 0; --index) {
      const auto kind = static_cast<IrregularityKind>(index);
      if ((kind == IrregularityKind::GravityInduced && !settings.IsNbcAtLeast(2015)) ||
          (kind == IrregularityKind::SlopedColumn && !settings.IsNbcAtLeast(2020)) ||
          (!run.canada && kind != IrregularityKind::Torsion))
        continue;
      FoundIrregularity& found = all.emplace_back(finder.Find(kind));
      if (run.canada) ApplyRestrictions(run, found, summary);
      std::reverse(found.notes.begin(), found.notes.end());
    }
    std::reverse(summary.notes.begin(), summary.notes.end());
    run.results.irregularities.insert(run.results.irregularities.end(), all.rbegin(), all.rend());
  }
  if (run.now.lastCycle && run.canada) TellForbidden(run);
}
