// Checks the drift of each storey against the limits of the codes: ASCE 7 12.8.6 and 12.12, NBC 4.1.8.13 and 4.1.3.5.
#include "building/deflection/StoreyDrifts.h"

#include <algorithm>
#include <cmath>

#include "building/deflection/DeflectionSteps.h"
#include "building/deflection/RigidFloor.h"
#include "building/deflection/TorsionRules.h"
#include "building/deflection/WallDeflection.h"
#include "building/forces/LineForces.h"
#include "building/forces/LoadCases.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
float GetStoreyHeightForDrift(const LateralRun& run, int level) {
  return GetStoreyHeight(run.structure, level) + GetFloorDepthAbove(run.structure, level);
}

// Returns the limit of seismic drift over storey height: ASCE 7 table 12.12-1, NBC 4.1.8.13.(3). The US limits for up
// to four storeys hold for interior walls that can follow the drift.
float GetSeismicDriftRatio(const LateralRun& run) {
  const auto category = static_cast<size_t>(run.structure.site.general.importance);
  if (run.canada) {
    constexpr std::array ratios{0.025f, 0.025f, 0.02f, 0.01f, 0.02f};
    return run.input.seismicRun == SeismicRun::Frequent ? 0.005f : ratios.at(category);
  }
  constexpr std::array low{0.025f, 0.025f, 0.02f, 0.015f, 0.015f}, high{0.02f, 0.02f, 0.015f, 0.01f, 0.01f};
  return (run.GetLevelCount() > 4 ? high : low).at(category);
}

float GetDriftLimit(const LateralRun& run, int level, WForceGroup group) {
  const float height = GetStoreyHeightForDrift(run, level);
  if (group == WForceGroup::Seismic) return height * GetSeismicDriftRatio(run);
  return height / (run.canada ? 500 : static_cast<float>(std::max(run.Settings().windDriftLimit, 1)));
}

// The weight above a storey isn't considered up to this stability coefficient.
constexpr float NegligibleForWeight = 0.1f;

struct LineDrift {
  int line = -1, wall = -1, segment = -1;
  float location = 0;
  float constantPart = 0, elastic = 0, amplified = 0;
  int unknownWall = -1;  // a wall of unknown deflection; -1: none
  float onceLifted = 0;  // largest drift if the ends that dead load only just holds down did lift
  float rise = 0;        // height of the wall above its storey, up to a shed roof
};

class StoreyDrifts {
 public:
  StoreyDrifts(LateralRun& run, int level)
      : run_(run), level_(level), site_(run.structure.site, run.Settings(), run.input.seismicRun) {}

  // Finds how far the rigid floor moves in earthquakes.
  void MoveFloor() {
    std::array<float, 2> factors{};
    for (const int direction : {0, 1}) {
      const StoreyDrift drift = Start(direction, DesignRow::SeismicSide1, WDiaphragmMode::Rigid);
      factors[static_cast<size_t>(direction)] = std::max(drift.amplification / drift.importance, 1.0f);
    }
    GetRigidFloor(run_, level_).FindSeismicMovements(factors);
  }

  void Run() {
    std::vector<StoreyDrift>& drifts = run_.results.storeys[static_cast<size_t>(level_ - 1)].drifts;
    drifts.clear();
    for (WDiaphragmMode diaphragm : Diaphragms)
      for (DesignRow row : DesignRows)
        for (int direction : {0, 1}) {
          if (!IsAsked(row, diaphragm)) continue;
          StoreyDrift drift = Start(direction, row, diaphragm);
          const std::vector<LineDrift> lines = GetLines(drift, row, false);
          if (!lines.empty()) drifts.push_back(Judge(drift, lines));
          if (!lines.empty() && drifts.back().passed && run_.now.lastCycle) WarnOfEndsThatNearlyLift(drift, lines);
          if (!IsSeismic(row) || !LimitsGypsum()) continue;
          drift.ofGypsum = true;
          drift.limit = 0.01f * GetStoreyHeightForDrift(run_, level_);
          const std::vector<LineDrift> gypsum = GetLines(drift, row, true);
          if (!gypsum.empty()) drifts.push_back(Judge(drift, gypsum));
        }
    if (!run_.now.lastCycle) return;
    Tell(drifts);
    TellOfTiltedWalls(drifts);
    TellOfWeightThatLeans(drifts);
  }

 private:
  // True if the equilibrium of a rigid floor gives the drift. Forces that are shared by capacity leave no floor in
  // equilibrium, so each line then deflects by itself.
  bool IsOnFloor(WDiaphragmMode diaphragm) const {
    return diaphragm == WDiaphragmMode::Rigid && GetRigidFloor(run_, level_).RestsOnWalls();
  }

  bool IsAsked(DesignRow row, WDiaphragmMode diaphragm) const {
    if (!run_.canada && !IsSeismic(row) && !run_.Settings().checkWindDrift) return false;
    return run_.IsAnalysed(GetGroup(row), diaphragm);
  }

  // True if the drift of walls with gypsum board has to be checked: by O86 11.8
  // gypsum board counts only up to a drift of 1 %.
  bool LimitsGypsum() const {
    return run_.canada && run_.Settings().IsO86AtLeast(2014) && run_.input.seismicRun == SeismicRun::Design &&
           !run_.Settings().woodOnlySeismic;
  }

  StoreyDrift Start(int direction, DesignRow row, WDiaphragmMode diaphragm) const {
    StoreyDrift drift;
    drift.force = {.lateral = static_cast<WLateralCase>(row),
                   .direction = direction,
                   .side = GetSide(row),
                   .diaphragm = diaphragm,
                   .level = WForceLevel::Deflection};
    drift.limit = GetDriftLimit(run_, level_, GetGroup(row));
    if (!IsSeismic(row)) return drift;
    drift.importance = std::max(site_.GetImportanceFactorByCode(), DefaultTolerance);
    drift.amplification = run_.canada ? site_.GetRd(direction) * site_.GetRo(direction)
                                      : run_.structure.site.seismic.Cd[static_cast<size_t>(direction)];
    return drift;
  }

  // True if gypsum board on this wall resists forces of `row`.
  bool CountsOnGypsum(int wall, DesignRow row, WDiaphragmMode diaphragm) const {
    const WallDesign& design = run_.results.walls[static_cast<size_t>(wall)].designs(row, diaphragm);
    return !run_.structure.walls.GetAt(wall)->IsProprietary() && std::ranges::any_of(std::array{0, 1}, [&](int side) {
      return design.construction.sides.at(side).sheathing.GetDesignClass() == SheathingClass::Gypsum &&
             !design.sides.at(side).excluded;
    });
  }

  struct Movement {
    float constantPart = 0, elastic = 0, amplified = 0;
  };
  static Movement GetMovement(const DeflectionSteps& steps, const StoreyDrift& drift) {
    return {IsSeismic(drift.force.GetRow()) ? GetConstantPart(steps) : 0, steps.total, GetStoreyMovement(steps, drift)};
  }
  // Returns the movement of a rigid floor at a place. The constant part is what gaps below hold-downs add.
  Movement FindMovementOfFloor(const StoreyDrift& drift, float place) const {
    const RigidFloor::Drift found =
        GetRigidFloor(run_, level_).GetDrift(drift.force.direction, drift.force.GetRow(), place);
    const float constant = IsSeismic(drift.force.GetRow()) ? std::max(found.moved - found.withoutGaps, 0.0f) : 0;
    const float factor = drift.amplification / drift.importance;
    return {constant, factor > 0 ? constant + (found.moved - constant) / factor : 0, found.moved};
  }

  // Returns how much less the storey would drift without gaps below its hold-downs. Under a rigid floor, this is less
  // than the gap adds to the worst wall: without the gap, this wall would resist more force.
  float GetPartOfGaps(const StoreyDrift& drift, const DeflectionSteps& ofWall) const {
    if (!IsOnFloor(drift.force.diaphragm)) return GetConstantPart(ofWall);
    const float place = drift.atCentre ? drift.centreOfMass : run_.GetLocation(drift.line, level_);
    return GetRigidFloor(run_, level_).GetPartOfGaps(drift.force.direction, drift.force.GetRow(), place) *
           (drift.atCentre ? 1 : drift.timesFurther);
  }

  // Returns the largest deflection of each shear line on which a force acts, sorted by location. `below`: whether the
  // deflection includes the tilt of the walls that stand on others.
  enum class WallsBelow { AreFixed, Tilt };
  std::vector<LineDrift> GetLines(const StoreyDrift& drift, DesignRow row, bool gypsum,
                                  WallsBelow below = WallsBelow::AreFixed) const {
    std::vector<LineDrift> found;
    for (int line : run_.GetLines(drift.force.direction)) {
      LineDrift own;
      own.location = run_.GetLocation(line, level_);
      std::optional<Movement> ofFloor;
      if (IsOnFloor(drift.force.diaphragm)) ofFloor = FindMovementOfFloor(drift, own.location);
      float deflection = 0;  // of the segment by itself
      for (int wall : run_.GetShearWalls(line, level_)) {
        if (gypsum && !CountsOnGypsum(wall, row, drift.force.diaphragm)) continue;
        for (const SegmentResults& segment : run_.results.walls[wall].segments) {
          const SegmentCase& each = segment.cases(row, drift.force.diaphragm);
          const DeflectionSteps& steps = each.deflection[static_cast<size_t>(DeflectionUse::Drift)];
          if (!each.counts || steps.unitShear <= 0) continue;
          if (steps.noPublishedValue) own.unknownWall = wall;
          const Movement ofWall = GetMovement(steps, drift);
          Movement moved = ofFloor.value_or(ofWall);
          const float rise = segment.height - run_.structure.walls.GetAt(wall)->GetHeight(WHeightOf::Lower);
          const float lifted = GetStoreyMovement(steps.onceLifted, steps.constantOnceLifted, drift);
          own.onceLifted = std::max(own.onceLifted, moved.amplified + lifted - ofWall.amplified);
          if (below == WallsBelow::Tilt)
            moved.amplified += GetTilt(line, segment, drift) * (GetStoreyHeightForDrift(run_, level_) + rise);
          const auto getRank = [&](float amplified, float height, float deflects) {
            return std::pair(GetForHeight(amplified, height), deflects);
          };
          if (own.wall >= 0 &&
              getRank(moved.amplified, rise, ofWall.amplified) <= getRank(own.amplified, own.rise, deflection))
            continue;
          deflection = ofWall.amplified;
          own.line = line;
          own.wall = wall;
          own.segment = segment.index;
          own.constantPart = moved.constantPart;
          own.elastic = moved.elastic;
          own.amplified = moved.amplified;
          own.rise = rise;
        }
      }
      if (own.line >= 0) found.push_back(own);
    }
    std::stable_sort(found.begin(), found.end(),
                     [](const LineDrift& a, const LineDrift& b) { return a.location < b.location; });
    return found;
  }

  // Converts the drift of a wall that is higher than the storey by `rise` into that of a wall as high as the storey.
  float GetForHeight(float movement, float rise) const {
    const float height = GetStoreyHeightForDrift(run_, level_);
    return movement * height / (height + rise);
  }

  StoreyDrift Judge(StoreyDrift drift, const std::vector<LineDrift>& lines) const {
    const LineDrift* worst = &lines.front();
    const LineDrift* unknown = nullptr;
    for (const LineDrift& line : lines) {
      if (line.unknownWall >= 0) unknown = &line;
      if (GetForHeight(line.amplified, line.rise) > GetForHeight(worst->amplified, worst->rise)) worst = &line;
    }
    drift.line = worst->line;
    drift.wall = worst->wall;
    drift.segment = worst->segment;
    drift.constantPart = worst->constantPart;
    drift.elastic = worst->elastic;
    drift.amplified = worst->amplified;
    drift.rise = worst->rise;
    if (!run_.canada && drift.force.GetGroup() == WForceGroup::Seismic) {
      const bool found = FindCentre(drift, lines);
      drift.atCentre =
          found && drift.force.diaphragm == WDiaphragmMode::Rigid && !JudgesDriftAtEdges(run_, drift.force.diaphragm);
      if (drift.atCentre) drift.rise = drift.riseAtCentre;
    }
    drift.limit /= GetForHeight(1, drift.rise);
    if (drift.force.diaphragm == WDiaphragmMode::Rigid && !drift.ofGypsum)
      drift.timesFurther = GetTimesFurther(drift.force);
    const float judged = drift.GetJudged();
    drift.passed = !unknown && judged >= 0 && judged <= drift.limit * (1 + DefaultTolerance);
    if (unknown && judged <= drift.limit) {
      drift.line = unknown->line;
      drift.wall = unknown->unknownWall;
    }
    return drift;
  }

  // Returns how many times further the ends of the building move than its outermost lines, at least 1. Forces
  // perpendicular to `force` count too, since they rotate the building.
  float GetTimesFurther(const ForceCase& force) const {
    const std::vector<int> lines = FindResistingLines(run_, force.direction, level_, force.GetGroup());
    if (lines.empty()) return 1;
    const RigidFloor& floor = GetRigidFloor(run_, level_);
    const auto getLargest = [&](const std::array<float, 2>& places) {
      const auto get = [&](float place) { return floor.GetDrift(force.direction, force.GetRow(), place).moved; };
      return std::max(get(places[0]), get(places[1]));
    };
    const float ofLines = getLargest({run_.GetLocation(lines.front(), level_), run_.GetLocation(lines.back(), level_)});
    const float ofEnds = getLargest(FindEnds(run_, level_, force.direction, lines));
    return ofLines > 0 ? std::max(ofEnds / ofLines, 1.0f) : 1;
  }

  void WarnOfEndsThatNearlyLift(const StoreyDrift& drift, const std::vector<LineDrift>& lines) const {
    for (const LineDrift& line : lines)
      if (GetForHeight(line.amplified, line.rise) <= GetForHeight(drift.limit, drift.rise) &&
          GetForHeight(line.onceLifted, line.rise) > GetForHeight(drift.limit, drift.rise) * (1 + DefaultTolerance))
        run_.Warn({.code = FindingCode::DriftNearlyFails,
                   .level = level_,
                   .line = line.line,
                   .values = {line.onceLifted, drift.limit * GetForHeight(1, drift.rise) / GetForHeight(1, line.rise)},
                   .cases = {drift.force.GetGroup(), drift.force.diaphragm}});
  }

  // Returns the angle by which the walls below this storey tilt a segment that stands on them. They lift at one end.
  // `drift`: gives the load case, and the amplification of elastic deflections.
  float GetTilt(int line, const SegmentResults& upper, const StoreyDrift& drift) const {
    float sum = 0;
    for (int level = 1; level < level_; ++level) {
      float most = 0;
      for (const int wall : run_.GetShearWalls(line, level))
        for (const SegmentResults& lower : run_.results.walls[wall].segments) {
          const SegmentCase& own = lower.cases(drift.force.GetRow(), drift.force.diaphragm);
          const DeflectionSteps& steps = own.deflection[static_cast<size_t>(DeflectionUse::Drift)];
          const auto [shorter, longer] = std::minmax({lower.GetLength(), upper.GetLength()});
          const float common = std::min(lower.end, upper.end) - std::max(lower.start, upper.start);
          if (!own.counts || steps.height <= 0 || common < shorter / 2) continue;
          // If the upper segment is longer, the same lift tilts it less.
          const float angle = GetStoreyMovement(steps.holddown, GetConstantPart(steps), drift) / steps.height;
          most = std::max(most, angle * lower.GetLength() / longer);
        }
      sum += most;
    }
    return sum;
  }

  // True if a storey below exceeds its limit under the same force. Its finding leads to the same remedy as that of
  // tilted walls.
  bool ExceedsBelow(const StoreyDrift& drift) const {
    const auto exceeds = [&](const StoreyDrift& each) { return !each.passed && each.force == drift.force; };
    const auto top = run_.results.storeys.begin() + (level_ - 1);
    return std::any_of(run_.results.storeys.begin(), top,
                       [&](const StoreyResults& storey) { return std::ranges::any_of(storey.drifts, exceeds); });
  }

  // Warns if a storey passes by itself, but exceeds its limit once the tilt of its walls is added. The drift of a
  // storey is the difference between the movements of its top and bottom (ASCE 7 12.8.6, O86 A.11.7.1).
  void TellOfTiltedWalls(const std::vector<StoreyDrift>& drifts) const {
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
      if (!run_.canada && group == WForceGroup::Wind) continue;  // ASCE 7 CC.2.2 only recommends a limit
      RunFinding worst{.code = FindingCode::DriftOfTiltedWalls, .level = level_, .values = {0, 0}};
      for (const StoreyDrift& drift : drifts) {
        if (!drift.passed || drift.ofGypsum || drift.force.GetGroup() != group || ExceedsBelow(drift)) continue;
        const DesignRow row = drift.force.GetRow();
        const StoreyDrift tilted = Judge(Start(drift.force.direction, row, drift.force.diaphragm),
                                         GetLines(drift, row, false, WallsBelow::Tilt));
        if (tilted.passed) continue;
        worst.cases.Add({group, drift.force.diaphragm});
        if (tilted.GetJudged() <= worst.values[0]) continue;
        worst.values = {tilted.GetJudged(), tilted.limit};
        worst.line = tilted.line;
      }
      if (worst.line >= 0) run_.Warn(worst);
    }
  }

  // Returns how much higher than the storey the walls are at a place: a mean of the lines on either side of it.
  static float GetRise(const std::vector<LineDrift>& lines, float place) {
    const auto high = std::ranges::lower_bound(lines, place, {}, &LineDrift::location);
    if (high == lines.begin()) return lines.front().rise;
    if (high == lines.end()) return lines.back().rise;
    const LineDrift& low = *(high - 1);
    return std::lerp(low.rise, high->rise, (place - low.location) / (high->location - low.location));
  }

  // Computes the drift at the centre of mass. If lines deflect by themselves, it lies between those on either side of
  // the centre. Returns false if there are no such lines.
  bool FindCentre(StoreyDrift& drift, const std::vector<LineDrift>& lines) const {
    const LoadCentre* loads = nullptr;
    for (const LoadCentre& each : run_.results.storeys[static_cast<size_t>(level_ - 1)].loadCentres)
      if (each.force.direction == drift.force.direction && each.force.GetRow() == drift.force.GetRow()) loads = &each;
    if (!loads || IsNearZero(loads->total)) return false;
    drift.centreOfMass = IsNearZero(loads->ownForce) ? loads->centre : loads->ownCentre;
    if (IsOnFloor(drift.force.diaphragm)) {
      const Movement moved = FindMovementOfFloor(drift, drift.centreOfMass);
      drift.constantAtCentre = moved.constantPart;
      drift.elasticAtCentre = moved.elastic;
      drift.amplifiedAtCentre = moved.amplified;
      drift.riseAtCentre = GetRise(lines, drift.centreOfMass);
      return true;
    }
    for (size_t i = 1; i < lines.size(); ++i) {
      const LineDrift &low = lines[i - 1], &high = lines[i];
      const float centre = drift.centreOfMass, apart = high.location - low.location;
      if (centre < low.location - DefaultTolerance || centre > high.location + DefaultTolerance || apart <= 0) continue;
      const float share = (centre - low.location) / apart;
      drift.constantAtCentre = low.constantPart + share * (high.constantPart - low.constantPart);
      drift.elasticAtCentre = low.elastic + share * (high.elastic - low.elastic);
      drift.amplifiedAtCentre = low.amplified + share * (high.amplified - low.amplified);
      drift.riseAtCentre = low.rise + share * (high.rise - low.rise);
      return true;
    }
    return false;
  }

  // Reports the worst drift of each direction and kind of force.
  void Tell(const std::vector<StoreyDrift>& drifts) const {
    const StoreyDrift* worst[2][3] = {};
    FindingCases cases[2][3];
    const auto getRatio = [](const StoreyDrift& drift) {
      return drift.atCentre ? drift.GetRatioAtCentre() : drift.GetRatio();
    };
    for (const StoreyDrift& drift : drifts) {
      if (drift.passed) continue;
      const size_t kind = drift.ofGypsum ? 2 : static_cast<size_t>(drift.force.GetGroup());
      const StoreyDrift*& known = worst[drift.force.direction][kind];
      if (!known || getRatio(drift) > getRatio(*known)) known = &drift;
      cases[drift.force.direction][kind].Add({drift.force.GetGroup(), drift.force.diaphragm});
    }
    for (const size_t direction : {0u, 1u})
      for (const size_t kind : {0u, 1u, 2u}) {
        const StoreyDrift* drift = worst[direction][kind];
        if (!drift) continue;
        const float judged = drift->GetJudged();
        if (judged <= drift->limit)
          run_.Fail({.code = FindingCode::DriftUnchecked,
                     .level = level_,
                     .line = drift->line,
                     .wall = drift->wall,
                     .cases = cases[direction][kind]});
        else
          Tell(*drift, judged, cases[direction][kind]);
      }
  }

  void Tell(const StoreyDrift& drift, float judged, const FindingCases& cases) const {
    const DesignRow row = drift.force.GetRow();
    const auto& segments = run_.results.walls[drift.wall].segments;
    const auto getSteps = [&](const SegmentResults& segment) -> const DeflectionSteps& {
      return segment.cases(row, drift.force.diaphragm).deflection[static_cast<size_t>(DeflectionUse::Drift)];
    };
    const float loose = GetPartOfGaps(drift, getSteps(segments[static_cast<size_t>(drift.segment)]));
    bool ofFewStuds = false, ofLightWood = false;
    for (const SegmentResults& segment : segments) {
      const EndDisplacement& end = getSteps(segment).endDisplacement;
      if (end.device <= 0 || end.capacity > 0 || end.product.empty()) continue;
      const PieceEnd held = GetPieceEnd(run_, drift.wall, segment.index, GetTensionEnd(row), GetGroup(row));
      (held.capacity.row ? ofLightWood : ofFewStuds) = true;
    }
    constexpr float muchFurther = 1.05f;
    const bool ofOpenEnd = !drift.atCentre && drift.timesFurther > muchFurther;
    const bool recommended = !run_.canada && !IsSeismic(row);  // ASCE 7 CC.2.2 only recommends a limit
    const bool isTightened = !IsSeismic(row) && !run_.results.untilTightened.empty();
    AddFinding(run_.results.findings,
               {.code = FindingCode::DriftFailed,
                .severity = recommended ? RunFinding::Severity::Warning : RunFinding::Severity::Failure,
                .level = level_,
                .line = drift.line,
                .wall = drift.wall,
                .values = {judged, drift.limit, loose},
                .detail = ofOpenEnd                       ? FindingDetail::OpenEnd
                          : ofFewStuds                    ? FindingDetail::FewStuds
                          : ofLightWood                   ? FindingDetail::LightWood
                          : isTightened                   ? FindingDetail::OnceTightened
                          : judged - loose <= drift.limit ? FindingDetail::OfHolddowns
                                                          : FindingDetail::None,
                .cases = cases});
  }

  // True if the storey passes under `times` the force: its drift, its walls, and all wall ends on which
  // that force acts, here and on lower levels. `stiffer`: how many times as stiff it then is.
  bool Bears(const StoreyDrift& drift, float times, float stiffer = 1) const {
    const DesignRow row = drift.force.GetRow();
    const WDiaphragmMode diaphragm = drift.force.diaphragm;
    const auto exceeds = [](float value, float most) { return value > most * (1 + DefaultTolerance); };
    if (exceeds(times * drift.GetJudged() / stiffer, drift.limit) && !MayDriftFreely(run_)) return false;
    const std::vector<int> lines = run_.GetLines(drift.force.direction);
    for (const int line : lines)
      for (const int wall : run_.GetShearWalls(line, level_))
        if (exceeds(times * run_.results.walls[wall].designs(row, diaphragm).ratio, 1)) return false;
    return std::ranges::none_of(run_.results.holddowns, [&](const HolddownResult& end) {
      if (end.level > level_ || end.row != row || end.diaphragm != diaphragm || !std::ranges::count(lines, end.line))
        return false;
      const float force = end.total + (times - 1) * (end.shear + end.carried);
      const float capacity = (force > 0 ? end.tension : end.compression).capacity;
      return capacity > 0 && exceeds(std::abs(force), capacity);
    });
  }

  // Returns how many times as stiff the storey has to become so that it bears the weight above. `coefficient`: the
  // present stability coefficient, which falls with the drift. `most`: the greatest permitted coefficient.
  float GetLackingForWeight(const StoreyDrift& drift, float coefficient, float most) const {
    constexpr float step = 1.02f;
    float stiffer = std::max(coefficient / most, step);
    while (coefficient / stiffer > NegligibleForWeight && !Bears(drift, GetIncrease(coefficient / stiffer), stiffer))
      stiffer *= step;
    return stiffer;
  }

  // Reports a storey whose drift is so large that the weight above increases drift and forces too much: ASCE 7 12.8.7,
  // NBC commentary J. With earthquakes half of the live load counts, which is taken as that of dwellings.
  void TellOfWeightThatLeans(std::vector<StoreyDrift>& drifts) const {
    const std::vector<StoreySeismicForces>& storeys = run_.results.seismic.storeys;
    constexpr int CategoryA = 0;
    const bool isWeak = !run_.canada && site_.GetDesignCategory() == CategoryA;
    if (run_.Settings().designCode == LateralCode::UBC || isWeak || run_.input.seismicRun == SeismicRun::Frequent)
      return;
    if (storeys.empty()) return TellOfUnknownWeight();
    float weight = 0;
    std::array<float, 2> shear{};
    for (int level = level_; level <= std::ssize(storeys); ++level) {
      const StoreySeismicForces& storey = storeys[static_cast<size_t>(level - 1)];
      weight += storey.weight;
      if (level > level_) weight += Psf(40.0f / 2) * run_.outlines[static_cast<size_t>(level - 1)].GetArea();
      for (const size_t direction : {0u, 1u}) shear[direction] += storey.directions[direction].force;
    }
    const StoreyResults& storey = run_.results.storeys[static_cast<size_t>(level_ - 1)];
    const float greatest = run_.canada ? 0.4f : 0.25f;
    float worst = 0, limit = greatest;
    bool permitted = true;
    FindingCases cases;
    for (StoreyDrift& drift : drifts) {
      const auto direction = static_cast<size_t>(drift.force.direction);
      const DesignRow row = drift.force.GetRow();
      const float capacity = storey.capacity(row, drift.force.diaphragm)[direction];
      if (!IsSeismic(row) || (!drift.passed && !MayDriftFreely(run_)) || shear.at(direction) <= 0 ||
          drift.amplification <= 0 || capacity <= 0)
        continue;
      const float elastic = run_.canada ? site_.GetRo(drift.force.direction) : drift.amplification / drift.importance;
      const float force = GetForceOfDrift(drift, shear.at(direction));
      const float coefficient = weight * GetForHeight(drift.GetJudged(), drift.rise) /
                                (force * GetStoreyHeightForDrift(run_, level_) * elastic);
      if (coefficient <= NegligibleForWeight) continue;
      const float used = std::min(storey.shear(row, drift.force.diaphragm)[direction] / capacity, 1.0f);
      const float own = run_.canada ? greatest : std::min(greatest, 0.5f / (used * drift.amplification));
      const bool stands = coefficient <= own;
      if (stands && Bears(drift, GetIncrease(coefficient))) continue;
      drift.lackingForWeight = GetLackingForWeight(drift, coefficient, own);
      if (permitted && !stands) {
        permitted = false;
        worst = 0;
        cases = {};
      }
      if (stands != permitted) continue;
      cases.Add({WForceGroup::Seismic, drift.force.diaphragm});
      if (coefficient <= worst) continue;
      worst = coefficient;
      limit = own;
    }
    if (worst <= 0) return;
    run_.Fail({.code = permitted ? FindingCode::StoreyLeans : FindingCode::StoreyTopples,
               .level = level_,
               .values = {worst, permitted ? GetIncrease(worst) : limit},
               .detail = run_.canada ? FindingDetail::ByNbc : FindingDetail::None,
               .cases = cases});
  }

  // Returns the force that causes a drift: the loads on this storey and those above. If the user entered the loads of
  // one direction, or changed generated ones, they may be less than the force `calculated` from the weight. If they are
  // more, `calculated` counts, since the added loads may come from a weight that isn't known here.
  float GetForceOfDrift(const StoreyDrift& drift, float calculated) const {
    double loads = 0;
    for (const WLoad* load : run_.structure.loads)
      if (load->GetLevel() >= level_ && ActsIn(*load, drift.force))
        loads += load->GetForceKind() == WForceKind::LineForce  // such a force includes the load factor
                     ? load->GetMagnitude(WLoadEnd::Start) / run_.Settings().seismicLoadFactor
                     : GetResultant(*load).force;
    const auto force = static_cast<float>(std::abs(loads));
    return force > 0 ? std::min(force, calculated) : calculated;
  }

  // Warns that nobody has checked P-delta if the user entered the seismic loads: they don't show the weight above.
  void TellOfUnknownWeight() const {
    if (run_.structure.loads.HasLoadType(WLoadType::Seismic) && !HasGenerated(run_.structure, WLoadType::Seismic))
      run_.Warn(
          {.code = FindingCode::LeaningUnchecked, .detail = run_.canada ? FindingDetail::ByNbc : FindingDetail::None});
  }

  float GetIncrease(float coefficient) const { return run_.canada ? 1 + coefficient : 1 / (1 - coefficient); }

  LateralRun& run_;
  const int level_;
  const WSeismicSite site_;
};
}  // namespace

bool MayDriftFreely(const LateralRun& run) {
  return run.Settings().HasAsceEarthquakes() && run.GetLevelCount() == 1;
}

static bool IsLargeUnderWind(const RunFinding& finding) {
  return finding.code == FindingCode::DriftFailed && std::ranges::any_of(Diaphragms, [&](WDiaphragmMode diaphragm) {
           return finding.cases.Has(WForceGroup::Wind, diaphragm);
         });
}

bool DriftsTooFarUnderWind(const LateralRun& run) {
  return std::ranges::any_of(run.results.findings, IsLargeUnderWind);
}

// True if an end that the service wind lifts first closes a gap, by which the wood below it has shrunk.
static bool HasGapBelowHolddowns(const LateralRun& run) {
  for (const WallResults& wall : run.results.walls)
    for (const SegmentResults& segment : wall.segments)
      for (const DesignRow row : DesignRows)
        for (const WDiaphragmMode diaphragm : Diaphragms) {
          const SegmentCase& own = segment.cases(row, diaphragm);
          const DeflectionSteps& steps = own.deflection[static_cast<size_t>(DeflectionUse::Drift)];
          if (!IsSeismic(row) && own.counts && steps.endDisplacement.shrinkage > 0) return true;
        }
  return false;
}

RunFindings FindDriftsToTighten(const LateralRun& run) {
  constexpr int mostStoreys = 3;
  RunFindings found;
  if (run.GetLevelCount() > mostStoreys || run.input.settings.holddowns.shrinkage || !HasGapBelowHolddowns(run))
    return found;
  for (const RunFinding& finding : run.results.findings)
    if (IsLargeUnderWind(finding))
      found.push_back({.code = FindingCode::DriftUntilTightened,
                       .level = finding.level,
                       .line = finding.line,
                       .wall = finding.wall,
                       .values = finding.values,
                       .cases = finding.cases});
  return found;
}

// Warns of storeys that keep the limit only once the hold-downs are tightened again.
static void TellOfTightening(LateralRun& run) {
  for (const RunFinding& storey : run.results.untilTightened) {
    const auto failsToo = [&](const RunFinding& finding) {
      return IsLargeUnderWind(finding) && finding.level == storey.level;
    };
    if (std::ranges::none_of(run.results.findings, failsToo)) run.Warn(storey);
  }
}

void CheckStoreyDrifts(LateralRun& run) {
  if (!run.Settings().calculateDeflection) {
    if (run.now.lastCycle) run.Warn({.code = FindingCode::DriftUnchecked, .detail = FindingDetail::BySettings});
    return;
  }
  if (run.IsAnalysed(WForceGroup::Seismic, WDiaphragmMode::Rigid))
    for (int level = run.GetLevelCount(); level >= 1; --level) StoreyDrifts(run, level).MoveFloor();
  for (int level = 1; level <= run.GetLevelCount(); ++level) StoreyDrifts(run, level).Run();
  if (run.now.lastCycle) TellOfTightening(run);
}
