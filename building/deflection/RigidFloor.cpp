#include "building/deflection/RigidFloor.h"

#include <algorithm>
#include <cmath>

#include "building/forces/LoadCases.h"
#include "building/lateral/PartialWind.h"

namespace {
// In earthquakes, forces are shared by the same deflections as drift is found from.
constexpr DeflectionUse GetUse(DesignRow row) {
  return IsSeismic(row) ? DeflectionUse::Sharing : DeflectionUse::Drift;
}
double GetSign(WWindSide side) {
  return side == WWindSide::Side1 ? 1 : -1;
}
constexpr size_t GetIndex(WWindSide side) {
  return side == WWindSide::Side1 ? 1 : 0;
}

// Returns the analyses of a level under wind or under earthquakes, for rigid diaphragms.
std::vector<LevelAnalysis> FindAnalyses(const LateralRun& run, int level, WForceGroup group) {
  std::vector<LevelAnalysis> found;
  for (const LevelAnalysis& each : run.results.storeys[static_cast<size_t>(level - 1)].levelAnalyses)
    if (each.force.diaphragm == WDiaphragmMode::Rigid && each.force.GetGroup() == group) found.push_back(each);
  return found;
}

// Finds the movement of another floor in the same load case. If torsion to either side is the same there, it has only
// one of the two movements.
const FloorMovement* FindMovement(const std::vector<FloorMovement>& movements, FloorCase which) {
  for (const size_t torsion : {which.torsion, size_t{0}})
    for (const size_t withTorsion : {which.withTorsion, size_t{0}}) {
      which.torsion = torsion;
      which.withTorsion = withTorsion;
      const auto found = std::ranges::find(movements, which, &FloorMovement::which);
      if (found != movements.end()) return &*found;
    }
  return nullptr;
}
}  // namespace

FloorLine::FloorLine(int line, DesignRow row, std::shared_ptr<LineMovement> movement)
    : line(line), row(row), movement(std::move(movement)), known_(this->movement->GetPieces().size()) {}

const FloorLine::Deflection& FloorLine::Get(size_t piece, float force, float above) {
  std::vector<Known>& known = known_[piece];
  const auto same = [&](const Known& each) { return each.force == force && each.above == above; };
  if (const auto found = std::ranges::find_if(known, same); found != known.end()) return found->deflection;
  const LineMovement::Piece& own = movement->GetPieces()[piece];
  const DeflectionSteps steps = movement->GetDeflection(own, GetUse(row), force / own.length, above);
  const double gaps = GetConstantPart(steps), devices = GetSlackPart(steps) - gaps;
  return known.emplace_back(Known{force, above, {steps.total, gaps, devices}}).deflection;
}

bool FloorLine::Has(double Deflection::*part) const {
  return std::ranges::any_of(known_, [&](const std::vector<Known>& segment) {
    return std::ranges::any_of(segment, [&](const Known& each) { return each.deflection.*part > 0; });
  });
}

RigidFloor::RigidFloor(const LateralRun& run, int level, FloorLines lines)
    : run_(run),
      level_(level),
      lines_(std::move(lines)),
      earthquakes_(FindAnalyses(run, level, WForceGroup::Seismic)),
      firstOfWall_(run.results.walls.size()),
      restsOnWalls_(!lines_.empty()) {
  for (size_t wall = 0; wall < firstOfWall_.size(); ++wall) {
    firstOfWall_[wall] = segmentCount_;
    if (run.structure.walls.GetAt(static_cast<int>(wall))->level == level)
      segmentCount_ += run.results.walls[wall].segments.size();
  }
  for (auto& row : above_) row.resize(segmentCount_);
}

size_t RigidFloor::GetIndex(int wall, int segment) const {
  return firstOfWall_[static_cast<size_t>(wall)] + static_cast<size_t>(segment);
}

// Finds the segments of the storeys above that push a segment, with the height at which their forces act. Usually they
// stand on it. Otherwise the whole line above counts.
RigidFloor::Above RigidFloor::FindAbove(int line, int wall, int segment, DesignRow row) const {
  const SegmentResults& own = run_.results.walls[static_cast<size_t>(wall)].segments[static_cast<size_t>(segment)];
  Above found;
  for (const bool standsOn : {true, false}) {
    for (int level = level_ + 1; level <= run_.GetLevelCount(); ++level) {
      const std::shared_ptr<RigidFloor>& floor = run_.floors[static_cast<size_t>(level - 1)];
      if (!floor) continue;
      for (const int index : run_.GetShearWalls(line, level))
        for (const SegmentResults& each : run_.results.walls[static_cast<size_t>(index)].segments) {
          const SegmentCase& at = each.cases(row, WDiaphragmMode::Rigid);
          const float over = std::min(each.end, own.end) - std::max(each.start, own.start);
          if (!at.counts || (standsOn && over <= 0)) continue;
          const float weight = each.height * (standsOn ? over / each.GetLength() : 1);
          found.segments.push_back({floor.get(), floor->GetIndex(index, each.index), weight});
          found.design += static_cast<double>(weight) * std::abs(at.driftShear) * at.length;
        }
    }
    if (found.design > 0) break;
    found = {};
  }
  return found;
}

// Lets the storeys above push the segments with the forces that they have in the same load case.
void RigidFloor::PushFromAbove(FloorEquilibrium& floor, const FloorCase& which, Movements RigidFloor::*of) const {
  if (level_ >= run_.GetLevelCount()) return;
  std::vector<std::pair<const RigidFloor*, const FloorMovement*>> movements;
  for (size_t level = static_cast<size_t>(level_); level < run_.floors.size(); ++level)
    if (const RigidFloor* above = run_.floors[level].get())
      movements.emplace_back(above, FindMovement(above->*of, which));
  for (FloorSupport& line : floor.GetSupports())
    for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1})
      for (PushedSegment& each : line.segments[::GetIndex(side)]) {
        const DesignRow row = GetRow(which.force.GetGroup(), side);
        std::optional<Above>& above = above_[static_cast<size_t>(row)][GetIndex(each.wall, each.segment)];
        if (!above) above = FindAbove(line.line, each.wall, each.segment, row);
        double force = 0;
        for (const Above::Segment& segment : above->segments)
          for (const auto& [ofFloor, movement] : movements)
            if (ofFloor == segment.floor && movement) force += segment.weight * movement->segments[segment.index];
        constexpr double most = 1000;  // more only follows from rounding
        each.above = above->design > 0 ? std::clamp(GetSign(side) * force / above->design, 0.0, most) : 1;
      }
}

// `gaps`, `devices`: shares of the parts of the same name in FloorLine::Deflection that count.
FloorEquilibrium RigidFloor::Make(const std::vector<LevelAnalysis>& analyses, const FloorLines& lines, double gaps,
                                  double devices) const {
  std::vector<FloorSupport> supports;
  for (const LevelAnalysis& analysis : analyses)
    for (const LevelAnalysis::Line& each : analysis.lines)
      if (each.rigidity > 0 && std::ranges::count(supports, each.line, &FloorSupport::line) == 0)
        supports.push_back({.line = each.line,
                            .direction = GetDirection(run_.structure.lines[each.line].GetOrientation()),
                            .location = each.location,
                            .segments = {},
                            .rigidity = each.rigidity});
  for (const std::shared_ptr<FloorLine>& line : lines) {
    const double force = line->movement->GetForce(GetUse(line->row));
    const auto support = std::ranges::find(supports, line->line, &FloorSupport::line);
    if (support == supports.end() || !line->movement->IsKnown() || force <= 0) continue;
    const std::vector<LineMovement::Piece>& pieces = line->movement->GetPieces();
    double length = 0;
    for (const LineMovement::Piece& piece : pieces) length += piece.length;
    for (size_t i = 0; i < pieces.size(); ++i) {
      const auto move = [=](double own, double above) {
        const FloorLine::Deflection& found = line->Get(i, static_cast<float>(own), static_cast<float>(above));
        return found.total - (1 - gaps) * found.gaps - (1 - devices) * found.devices;
      };
      support->segments[::GetIndex(GetSide(line->row))].emplace_back(pieces[i].wall, pieces[i].segment, move,
                                                                     force * pieces[i].length / length);
    }
  }
  return FloorEquilibrium(std::move(supports));
}

FloorEquilibrium& RigidFloor::GetTight() {
  if (!tight_) tight_ = Make(earthquakes_, lines_, 0, 0);
  return *tight_;
}

// `of`: the movements of the floors above in the same load cases.
RigidFloor::Movements RigidFloor::Solve(FloorEquilibrium& floor, const std::vector<Load>& loads,
                                        Movements RigidFloor::*of) const {
  Movements found;
  for (const Load& load : loads) {
    PushFromAbove(floor, load.which, of);
    FloorMovement& made = found.emplace_back(FloorMovement{load.which, floor.Move(load.load), {}});
    made.segments.resize(segmentCount_);
    for (FloorSupport& line : floor.GetSupports()) {
      const double moved = made.moved.Get(line.direction, line.location);
      for (PushedSegment& each : line.GetSegments(moved))
        made.segments[GetIndex(each.wall, each.segment)] =
            static_cast<float>(std::copysign(each.Get(std::abs(moved)).force, moved));
    }
  }
  return found;
}

std::vector<RigidFloor::Load> RigidFloor::GetStaticLoads(const FloorEquilibrium& floor) const {
  std::vector<Load> loads;
  for (const LevelAnalysis& each : earthquakes_)
    for (const size_t torsion : {1u, 0u}) {
      const int direction = each.force.direction;
      const double force = GetSign(each.force.side) * each.total;
      const double eccentricity =
          each.inherentEccentricity + (torsion == 1 ? each.checkedEccentricity : -each.checkedEccentricity);
      loads.push_back(
          {{each.force, torsion, each.force, torsion},
           floor.GetLoad(direction, force, each.rigidityCentre, (direction == 0 ? force : -force) * eccentricity)});
    }
  return loads;
}

// Returns the loads on the floor with the torsion for which the lines are designed, multiplied by `factor`.
std::vector<RigidFloor::Load> RigidFloor::GetDesignLoads(const FloorEquilibrium& floor, const LevelAnalysis& analysis,
                                                         double factor) const {
  const int direction = analysis.force.direction;
  const double along = factor * GetSign(analysis.force.side);
  std::vector<Load> loads;
  for (const size_t i : {0u, 1u}) {
    const float torsion = analysis.torsion[i];
    if (i == 1 && torsion == analysis.torsion[0] && analysis.across[1] == analysis.across[0]) continue;
    Load& made = loads.emplace_back(Load{{analysis.force, i, analysis.force, i}, {}});
    made.load = floor.GetLoad(direction, along * analysis.total, analysis.rigidityCentre,
                              along * (direction == 0 ? torsion : -torsion));
    const FloorEquilibrium::Vector across =
        floor.GetLoad(1 - direction, factor * analysis.across[i], analysis.acrossCentre, 0);
    for (size_t k = 0; k < made.load.size(); ++k) made.load[k] += across[k];
  }
  return loads;
}

const std::vector<FloorMovement>& RigidFloor::FindStaticMovements() {
  if (static_.empty()) static_ = Solve(GetTight(), GetStaticLoads(GetTight()), &RigidFloor::static_);
  return static_;
}

std::vector<FloorMovement> RigidFloor::FindStaticMovements(int direction, DesignRow row, const LostPier& lost) {
  FloorEquilibrium& tight = GetTight();
  const auto leave = [&](double ofSegment, double ofLine) {
    for (FloorSupport& line : tight.GetSupports()) {
      if (line.line != lost.line) continue;
      line.share = ofLine;
      for (std::vector<PushedSegment>& side : line.segments)
        for (PushedSegment& each : side)
          if (each.wall == lost.wall && each.segment == lost.segment) each.share = ofSegment;
    }
  };
  leave(1 - lost.ofSegment, 1 - lost.ofLine);
  std::vector<Load> loads = GetStaticLoads(tight);
  std::erase_if(loads, [&](const Load& load) {
    return load.which.force.direction != direction || load.which.force.GetRow() != row;
  });
  std::vector<FloorMovement> found = Solve(tight, loads, &RigidFloor::static_);
  leave(1, 1);
  return found;
}

float RigidFloor::GetStaticForce(const FloorMovement& movement, int line) {
  std::vector<FloorSupport>& supports = GetTight().GetSupports();
  const auto support = std::ranges::find(supports, line, &FloorSupport::line);
  if (support == supports.end()) return 0;
  const double moved = movement.moved.Get(support->direction, support->location);
  double force = support->GetSegments(moved).empty() ? support->Get(moved).force : 0;
  for (const PushedSegment& each : support->GetSegments(moved))
    force += movement.segments[GetIndex(each.wall, each.segment)];
  return static_cast<float>(std::abs(force));
}

// Under the service wind fewer wall ends lift than under the design wind, and nails slip less. So each load case has
// its own equilibrium, and the largest displacement of each line counts.
std::vector<RigidFloor::ServiceLine> RigidFloor::FindServiceMovements(const FloorLines& lines) {
  const std::vector<LevelAnalysis> winds = FindAnalyses(run_, level_, WForceGroup::Wind);
  const double service = (run_.canada ? 1 : run_.structure.site.wind.GetSpeedRatio()) *
                         ToDeflectionLevel(run_, WForceGroup::Wind, GetLoadFactor(run_.Settings(), WForceGroup::Wind));
  FloorEquilibrium floor = Make(winds, lines, 1, 1);
  std::vector<Load>& loads = windLoads_;
  const auto add = [&](const std::vector<Load>& more) { loads.insert(loads.end(), more.begin(), more.end()); };
  for (const LevelAnalysis& wind : winds) add(GetDesignLoads(floor, wind, service));
  // Share of each wind force if wind acts in both directions at once, from any side of each: ASCE 7
  // figure 27.3-8, cases 3 and 4; NBC 4.1.7.9.
  constexpr double ofEach = 0.75;
  const auto actTogether = [](const ForceCase& a, const ForceCase& b) {
    return a.direction == 0 && b.direction == 1 && a.pattern == b.pattern &&
           (a.lateral == b.lateral || a.lateral == GetOppositeCase(b.lateral));
  };
  if (HasWindBothWays(run_.Settings()))
    for (const LevelAnalysis& wind : winds)
      for (const LevelAnalysis& other : winds)
        if (actTogether(wind.force, other.force))
          for (const Load& a : GetDesignLoads(floor, wind, ofEach * service))
            for (const Load& b : GetDesignLoads(floor, other, ofEach * service))
              loads.push_back({{a.which.force, a.which.torsion, b.which.force, b.which.torsion},
                               {a.load[0] + b.load[0], a.load[1] + b.load[1], a.load[2] + b.load[2]}});
  restsOnWalls_ |= !lines.empty();
  windLines_ = lines;
  service_ = Solve(floor, loads, &RigidFloor::service_);
  std::vector<ServiceLine> found;
  for (const std::shared_ptr<FloorLine>& each : lines) {
    ServiceLine& made = found.emplace_back();
    const auto support = std::ranges::find(floor.GetSupports(), each->line, &FloorSupport::line);
    if (support == floor.GetSupports().end()) continue;
    const double towards = GetSign(GetSide(each->row));
    const FloorMovement* furthest = nullptr;
    for (const FloorMovement& movement : service_) {
      const double moved = towards * movement.moved.Get(support->direction, support->location);
      if (moved <= made.moved) continue;
      made.moved = moved;
      furthest = &movement;
    }
    if (!furthest) continue;
    PushFromAbove(floor, furthest->which, &RigidFloor::service_);
    for (const PushedSegment& segment : support->segments[::GetIndex(GetSide(each->row))])
      made.segments.push_back({std::abs(furthest->segments[GetIndex(segment.wall, segment.segment)]), segment.above});
  }
  return found;
}

// Finds the movements under the service wind without gaps below the hold-downs of this storey and those above.
void RigidFloor::FindServiceMovementsWithoutGaps() {
  if (!serviceWithoutGaps_.empty()) return;
  for (size_t level = static_cast<size_t>(level_); level < run_.floors.size(); ++level)
    if (run_.floors[level]) run_.floors[level]->FindServiceMovementsWithoutGaps();
  FloorEquilibrium floor = Make(FindAnalyses(run_, level_, WForceGroup::Wind), windLines_, 0, 1);
  serviceWithoutGaps_ = Solve(floor, windLoads_, &RigidFloor::serviceWithoutGaps_);
}

void RigidFloor::FindSeismicMovements(const std::array<float, 2>& factors) {
  const auto has = [&](double FloorLine::Deflection::*part) {
    return std::ranges::any_of(lines_, [&](const auto& line) { return line->Has(part); });
  };
  std::optional<FloorEquilibrium> withDevices;
  if (has(&FloorLine::Deflection::devices)) withDevices = Make(earthquakes_, lines_, 0, 1);
  FloorEquilibrium& withoutGaps = withDevices ? *withDevices : GetTight();
  std::array<std::vector<Load>, 2> loads;
  for (const LevelAnalysis& each : earthquakes_)
    for (const Load& load : GetDesignLoads(withoutGaps, each, 1))
      loads[static_cast<size_t>(each.force.direction)].push_back(load);
  withoutGaps_.clear();
  seismic_.clear();
  const auto add = [](Movements& to, const Movements& more) { to.insert(to.end(), more.begin(), more.end()); };
  for (const size_t direction : {0u, 1u})
    add(withoutGaps_, Solve(withoutGaps, loads[direction], &RigidFloor::withoutGaps_));
  hasGaps_ = has(&FloorLine::Deflection::gaps);
  for (size_t level = static_cast<size_t>(level_); level < run_.floors.size(); ++level)
    hasGaps_ |= run_.floors[level] && run_.floors[level]->hasGaps_;
  factors_ = {factors[0], factors[1]};
  if (!hasGaps_) {
    seismic_ = withoutGaps_;
    return;
  }
  std::optional<FloorEquilibrium> withGaps;
  for (const size_t direction : {0u, 1u}) {
    if (direction == 0 || factors[1] != factors[0]) withGaps = Make(earthquakes_, lines_, 1 / factors_[direction], 1);
    add(seismic_, Solve(*withGaps, loads[direction], &RigidFloor::seismic_));
  }
}

RigidFloor::Drift RigidFloor::GetDrift(int direction, DesignRow row, float place) const {
  const double towards = GetSign(GetSide(row));
  const Movements &movements = IsSeismic(row) ? seismic_ : service_,
                  &withoutGaps = IsSeismic(row) ? withoutGaps_ : serviceWithoutGaps_;
  Drift largest;
  for (size_t i = 0; i < movements.size(); ++i) {
    const double factor =
        IsSeismic(row) ? towards * factors_[static_cast<size_t>(movements[i].which.force.direction)] : towards;
    const auto moved = static_cast<float>(factor * movements[i].moved.Get(direction, place));
    if (moved <= largest.moved) continue;
    largest.moved = moved;
    if (!withoutGaps.empty())
      largest.withoutGaps = static_cast<float>(factor * withoutGaps[i].moved.Get(direction, place));
  }
  return largest;
}

float RigidFloor::GetPartOfGaps(int direction, DesignRow row, float place) {
  if (!IsSeismic(row)) FindServiceMovementsWithoutGaps();
  const Drift found = GetDrift(direction, row, place);
  return std::max(found.moved - found.withoutGaps, 0.0f);
}

RigidFloor& GetRigidFloor(LateralRun& run, int level) {
  run.floors.resize(run.results.storeys.size());
  std::shared_ptr<RigidFloor>& floor = run.floors[static_cast<size_t>(level - 1)];
  if (!floor) floor = std::make_shared<RigidFloor>(run, level, FloorLines());
  return *floor;
}
