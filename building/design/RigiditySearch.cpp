#include "building/design/RigiditySearch.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "building/deflection/WallDeflection.h"
#include "building/lateral/FindingCode.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr WDiaphragmMode Rigid = WDiaphragmMode::Rigid;
// The largest change of a stiffness in one pass, as a logarithm: a factor of about 20. This is an estimate of ours. It
// only has to stop extrapolations that are wrong by powers of ten, since the next passes correct smaller errors.
constexpr float LargestLogStep = 3;
// In the first passes, the changes of stiffness are extrapolated with one common factor for all walls. Most searches
// converge in this number of passes. After that each wall has a factor of its own.
constexpr size_t PassesTogether = 6;

float GetLargest(const std::vector<float>& forces) {
  float largest = 0;
  for (float force : forces) largest = std::max(largest, std::abs(force));
  return largest;
}
}  // namespace

bool HasSlackHolddowns(const LateralRun& run, int level) {
  constexpr float pulled = 1e6f, any = 0.001f;
  const float unitShear = ToInternalForcePerLength(1, Imperial, Scale::Pound, Scale::Foot);
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall) {
    const WallResults& results = run.results.walls[wall];
    if (run.structure.walls.GetAt(wall)->level != level || !run.structure.walls.GetAt(wall)->IsShearWall()) continue;
    for (DesignRow row : DesignRows) {
      const WallDeflection deflection(run, wall, row, Rigid);
      for (const SegmentResults& segment : results.segments) {
        if (!segment.cases(row, Rigid).counts) continue;
        const float slack =
            deflection.Get(segment.index, DeflectionUse::Sharing, unitShear, pulled).endDisplacement.slack;
        if (slack > ToInternalLength(any, Imperial, Scale::Inch)) return true;
      }
    }
  }
  return false;
}

static std::vector<float> Subtract(std::vector<float> from, const std::vector<float>& what) {
  for (size_t i = 0; i < from.size(); ++i) from[i] -= what[i];
  return from;
}

RigiditySearch::RigiditySearch(LateralRun& run, int level) : run_(run), level_(level) {
  for (int direction : {0, 1})
    for (DesignRow row : DesignRows) {
      Group& group = groups_.emplace_back();
      for (int line : run.GetLines(direction))
        for (int wall : run.GetShearWalls(line, level)) {
          group.factors.push_back(&run.results.walls[wall].rigidityFactors(row, Rigid));
          group.places.push_back(run.structure.lines[line].GetConstant());
        }
      if (group.places.empty()) continue;
      const auto [low, high] = std::ranges::minmax(group.places);
      for (float& place : group.places) place = high > low ? 2 * (place - low) / (high - low) - 1 : 0;
      group.Begin(group.GetLogarithms());
    }
}

void RigiditySearch::Group::Begin(std::vector<float> with) {
  start = std::move(with);
  last.clear();
  reach.assign(start.size(), LargestLogStep);
}

std::vector<float> RigiditySearch::Group::GetLogarithms() const {
  std::vector<float> logarithms;
  for (const float* factor : factors) logarithms.push_back(std::log(*factor));
  return logarithms;
}

// Aitken's method: the changes of stiffness from pass to pass nearly form a geometric series. Estimates from the last
// two changes how much all following passes together would add. Returns this sum as a share of the last change, with
// the opposite sign. Uses only the walls from `begin` up to, but not including, `end`.
float RigiditySearch::Group::FindRepeatedShare(const std::vector<float>& change, size_t begin, size_t end) const {
  double along = 0, whole = 0;
  for (size_t i = begin; i < end; ++i) {
    const double turn = static_cast<double>(change[i]) - lastChange[i];
    along += turn * change[i];
    whole += turn * turn;
  }
  return static_cast<float>(whole > 0 ? std::clamp(along / whole, -2.0, 0.7) : 0);
}

void RigiditySearch::Group::MoveOn(size_t wall, float step) {
  start[wall] += std::clamp(step, -reach[wall], reach[wall]);
}

// Sets the stiffnesses for the next pass, extrapolated with one factor for all walls. A pass finds the new stiffness of
// each shear line as if the other lines kept theirs, so the effect of all changes together has to be estimated.
void RigiditySearch::Group::StepTogether() {
  const std::vector<float> now = GetLogarithms(), change = Subtract(now, start);
  const float repeated = last.empty() ? 0 : FindRepeatedShare(change, 0, now.size());
  for (size_t i = 0; i < now.size(); ++i)
    MoveOn(i, last.empty() ? change[i] : change[i] - repeated * (now[i] - last[i]));
  last = now;
  lastChange = change;
}

// Sets the stiffnesses for the next pass, extrapolated for each wall separately. A common factor may be wrong if
// some hold-downs begin or cease to lift. Each time the stiffness of a wall begins to change in the opposite
// direction, its largest permitted change is halved.
void RigiditySearch::Group::StepApart() {
  const std::vector<float> now = GetLogarithms(), change = Subtract(now, start);
  for (size_t i = 0; i < now.size(); ++i) {
    const bool goesOn = change[i] * lastChange[i] > 0;
    reach[i] = goesOn ? std::min(1.5f * reach[i], LargestLogStep) : reach[i] / 2;
    MoveOn(i, last.empty() ? change[i] : change[i] - FindRepeatedShare(change, i, i + 1) * (now[i] - last[i]));
  }
  last = now;
  lastChange = change;
}

RigiditySearch::Forces RigiditySearch::GetForces() const {
  Forces forces;
  for (int line = 0; line < std::ssize(run_.structure.lines); ++line)
    for (DesignRow row : DesignRows) forces.push_back(run_.At(line, level_).force(row, Rigid));
  return forces;
}

// `group`: a position in `groups_`. Each group consists of the walls in one direction, under the wind or the earthquake
// from one side. True if this wind or earthquake causes a force on any shear line.
bool RigiditySearch::HasForces(size_t group) const {
  const int direction = static_cast<int>(group / DesignRows.size());
  return std::ranges::any_of(run_.GetLines(direction), [&](int line) {
    return run_.At(line, level_).force(DesignRows[group % DesignRows.size()], Rigid) != 0;
  });
}

void RigiditySearch::SetFactors() {
  for (const Group& group : groups_)
    for (size_t i = 0; i < group.factors.size(); ++i) *group.factors[i] = std::exp(group.start[i]);
}

void RigiditySearch::Step() {
  forces_.push_back(GetForces());
  for (Group& group : groups_) forces_.size() <= PassesTogether ? group.StepTogether() : group.StepApart();
  SetFactors();
}

// True if forces and stiffnesses have converged. If hold-downs begin to lift, forces may change very little in each
// pass, but by a tenth over all passes. A search that takes many passes therefore has to meet a tighter tolerance.
bool RigiditySearch::Rests() const {
  if (forces_.size() < 2) return false;
  const Forces &now = forces_.back(), &before = forces_[forces_.size() - 2];
  const float closeness = forces_.size() > PassesTogether ? 0.1f : 1;
  const float negligibleForce = 0.001f * closeness * GetLargest(now), negligible = 0.02f * closeness;
  for (size_t i = 0; i < now.size(); ++i)
    if (std::abs(now[i] - before[i]) > negligibleForce) return false;
  return std::ranges::all_of(groups_, [&](const Group& group) {
    return std::ranges::all_of(group.lastChange, [&](float change) { return std::abs(change) <= negligible; });
  });
}

// Returns the groups with new starting stiffnesses, to find another distribution of the force. If hold-downs have
// slack, several distributions are possible, and the search ends at one that is close to its start. So each wall now
// starts with the stiffness that it had under the wind or earthquake from the opposite side. Raises `difference` to the
// largest difference between the logarithms of these two stiffnesses of a wall.
std::vector<RigiditySearch::Group> RigiditySearch::ExchangeSides(float& difference) const {
  std::vector<Group> exchanged = groups_;
  for (size_t i = 0; i < groups_.size(); ++i) {
    const size_t row = i % DesignRows.size(), opposite = i - row + (DesignRows.size() - 1 - row);
    if (!HasForces(i) || !HasForces(opposite)) continue;
    const std::vector<float>& start = groups_[opposite].start;
    for (size_t wall = 0; wall < start.size(); ++wall)
      difference = std::max(difference, std::abs(start[wall] - groups_[i].start[wall]));
    exchanged[i].Begin(start);
  }
  return exchanged;
}

// Returns the groups with new starting stiffnesses: the walls start stiffer at one end of the plan, and less stiff
// at the other end. For forces from the opposite side, the ends are exchanged. This shows whether a symmetrical
// building also has an unsymmetrical distribution of force. Walls whose stiffness didn't change in the last pass
// keep it, since it doesn't depend on their force.
std::vector<RigiditySearch::Group> RigiditySearch::DriveApart() const {
  constexpr float unchanged = 1e-6f;
  std::vector<Group> apart = first_->groups;
  for (size_t i = 0; i < apart.size(); ++i) {
    const size_t row = i % DesignRows.size();
    const float most = (row < DesignRows.size() / 2 ? 1.0f : -1.0f) * (i < DesignRows.size() ? 0.8f : 0.4f);
    std::vector<float> start = apart[i].start;
    for (size_t wall = 0; wall < start.size(); ++wall)
      if (std::abs(apart[i].lastChange[wall]) > unchanged) start[wall] += most * apart[i].places[wall];
    apart[i].Begin(std::move(start));
  }
  return apart;
}

void RigiditySearch::KeepShares() {
  if (largest_.empty()) largest_ = smallest_ = run_.shares;
  for (size_t i = 0; i < largest_.size(); ++i)
    for (const auto& [line, force] : run_.shares[i]) {
      largest_[i][line] = std::max(largest_[i][line], force);
      smallest_[i][line] = std::min(smallest_[i][line], force);
    }
}

// Returns the force to design each shear line for: the largest one found, plus a margin. If several distributions of
// force are possible, there may be others with slightly larger forces than those found. With slack hold-downs, the
// result also depends on the stiffnesses that the search starts from.
LateralRun::LineForces RigiditySearch::GetLargestShares() const {
  // Each line gets two margins for distributions of force that the search didn't find. The first one is half the
  // difference between the largest and the smallest force that were found for the line. It is at most this share of the
  // largest one.
  constexpr double beyondFound = 0.02;
  // The second margin is only added if hold-downs have slack, since the search then finds slightly different forces
  // from each starting stiffness. It is a share of the greatest force on any line: `marginForDifference` times the
  // largest difference between the forces that were found for one line, but at most `largestMargin`.
  constexpr double largestMargin = 0.0075, marginForDifference = 5;
  LateralRun::LineForces shares = largest_;
  std::vector<double> greatest(shares.size());
  // The search may have found several distributions of the same force. This is the largest difference between the
  // forces that one line gets in them, as a share of the greatest force on any line.
  double difference = 0;
  for (size_t i = 0; i < shares.size(); ++i) {
    for (const auto& [line, force] : shares[i]) greatest[i] = std::max(greatest[i], force);
    for (const auto& [line, force] : shares[i])
      if (greatest[i] > 0) difference = std::max(difference, (force - smallest_[i].at(line)) / greatest[i]);
  }
  const double margin = HasSlackHolddowns(run_, level_) ? std::min(marginForDifference * difference, largestMargin) : 0;
  for (size_t i = 0; i < shares.size(); ++i)
    for (auto& [line, force] : shares[i])
      if (force > 0) force += std::min((force - smallest_[i].at(line)) / 2, beyondFound * force) + margin * greatest[i];
  return shares;
}

bool RigiditySearch::TryOther() {
  const auto begin = [&](std::vector<Group> groups) {
    groups_ = std::move(groups);
    forces_.clear();
    SetFactors();
    return true;
  };
  bool isOther = false;
  if (!first_) {
    first_ = {groups_, forces_};
  } else {
    const Forces &now = forces_.back(), &first = first_->forces.back();
    const float negligible = 0.02f * GetLargest(now);
    for (size_t i = 0; i < now.size(); ++i) isOther |= std::abs(now[i] - first[i]) > negligible;
  }
  KeepShares();
  constexpr float alike = 0.3f;
  float difference = 0;
  std::vector<Group> exchanged = ExchangeSides(difference);
  const bool sidesDiffer = difference > alike;
  switch (start_) {
    case Start::First:
      start_ = sidesDiffer ? Start::Exchanged : Start::Apart;
      return begin(sidesDiffer ? std::move(exchanged) : DriveApart());
    case Start::Exchanged: start_ = Start::Apart; return begin(DriveApart());
    case Start::Apart:
      start_ = Start::ExchangedAgain;
      if (isOther && sidesDiffer) return begin(std::move(exchanged));
      break;
    case Start::ExchangedAgain: break;
  }
  run_.otherShares = GetLargestShares();
  begin(std::move(first_->groups));
  forces_ = std::move(first_->forces);
  return false;
}

void RigiditySearch::Finish() {
  // The last pass has replaced some of the rigidity factors by new ones. Restores the
  // factors with which its forces were computed.
  SetFactors();
  const bool hasLargest = !std::exchange(run_.otherShares, {}).empty();
  constexpr size_t passesCompared = 4;
  const Forces now = GetForces();
  const float negligible = 0.02f * GetLargest(now);
  for (size_t i = 0; i < now.size(); ++i) {
    float change = 0, greatest = 0;
    for (size_t pass = forces_.size() - std::min(forces_.size(), Rests() ? 1 : passesCompared); pass < forces_.size();
         ++pass) {
      change = std::max(change, std::abs(now[i] - forces_[pass][i]));
      greatest = std::max(greatest, std::abs(forces_[pass][i]));
    }
    const DesignRow row = DesignRows[i % DesignRows.size()];
    if (hasLargest && std::abs(now[i]) > 1.02f * greatest + negligible / 20)
      AddFinding(run_.results.findings, {.level = level_,
                                         .detail = FindingDetail::LargestOfSeveralForces,
                                         .subject = LargestOfSeveralForces,
                                         .cases = {row, Rigid}});
    if (change <= negligible || (hasLargest && std::abs(now[i]) >= greatest)) continue;
    const int line = static_cast<int>(i / DesignRows.size());
    const auto mayFail = [&](int wall) {
      return run_.results.walls[wall].designs(row, Rigid).ratio * greatest > std::abs(now[i]);
    };
    const bool failure = std::ranges::any_of(run_.GetShearWalls(line, level_), mayFail);
    const auto tell = failure ? &LateralRun::Fail : &LateralRun::Warn;
    (run_.*tell)({.code = FindingCode::NotConverged, .level = level_, .line = line, .cases = {row, Rigid}});
  }
}
