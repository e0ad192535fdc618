#include "building/forces/LineForces.h"

#include <algorithm>
#include <cmath>

#include "building/forces/ForceSteps.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/LineFloors.h"
#include "common/units/Tolerances.h"

namespace {
WShearLinePlace GetPlace(const LateralRun& run, int line, int level) {
  const WShearLine& shearLine = run.structure.lines.at(line);
  WShearLinePlace place;
  place.orientation = shearLine.GetOrientation();
  place.constant = shearLine.GetConstant();
  place.start = place.forceStart = shearLine.GetStart();
  place.end = place.forceEnd = shearLine.GetEnd();
  place.faceConstants = {shearLine.GetConstant(), shearLine.farCoordinate};
  place.forceConstants.fill(run.GetLocation(line, level));
  for (int wall : run.GetWalls(line, level))
    if (place.face == WFaceIndex::None) place.face = run.structure.walls.GetAt(wall)->GetStoreyWallIndex();
  return place;
}

bool IsMade(const WLoad& load) {
  return load.GetForceKind() == WForceKind::LineForce && load.GetOrigin() == WLoadOrigin::Copy;
}

// Returns the index from which the list holds the run's forces on `level`. Storeys are calculated from the top
// down, so forces of lower levels come later.
int FindFirstMade(const WLoadArray& forces, int level) {
  int first = forces.GetSize();
  while (first > 0 && forces.GetAt(first - 1)->GetLevel() <= level) --first;
  return first;
}
}  // namespace

bool Resists(const LateralRun& run, int line, int level, WForceGroup group) {
  return run.results.At(line, level).sheathedLength[static_cast<size_t>(group)] > DefaultTolerance;
}

std::vector<int> FindResistingLines(const LateralRun& run, int direction, int level, WForceGroup group) {
  std::vector<int> lines = run.GetLines(direction);
  std::erase_if(lines, [&](int line) { return !Resists(run, line, level, group); });
  std::vector<float> locations(run.structure.lines.size());
  for (int line : lines) locations[line] = run.GetLocation(line, level);
  std::stable_sort(lines.begin(), lines.end(), [&](int a, int b) { return locations[a] < locations[b]; });
  return lines;
}

WLoad* FindCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage) {
  const WLateralCase slot = which.ownSlot ? which.lateral : WLateralCase::None;
  const WLoadType type = GetLoadType(which.GetGroup());
  const auto isIt = [&](const WLoad& load) {
    return load.GetLevel() == level && load.GetStage() == stage && load.GetDiaphragm() == which.diaphragm &&
           load.GetLoadType() == type && load.GetWindSide() == which.side && load.GetCaseSlot() == slot &&
           load.GetPattern() == which.pattern && IsMade(load);
  };
  for (int i = forces.GetSize() - 1; i >= 0 && forces.GetAt(i)->GetLevel() <= level; --i)  // lower levels come last
    if (isIt(*forces.GetAt(i))) return forces[i];
  return nullptr;
}

float GetRedundancy(const LateralRun& run, const ForceCase& which) {
  if (run.canada || which.GetGroup() == WForceGroup::Wind) return 1;
  return std::max(run.results.redundancy(which.direction, which.diaphragm), 1.0f);
}

float GetCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage) {
  const WLoad* force = FindCaseForce(forces, level, which, stage);
  return force ? force->GetMagnitude(WLoadEnd::Start) : 0;
}

void AddLineForce(LateralRun& run, int line, int level, const LateralLoadCase& which, WLoadStage stage, double force) {
  if (std::abs(force) < DefaultTolerance) return;
  const bool seismic = which.GetGroup() == WForceGroup::Seismic;
  auto load = std::make_unique<WLoad>(WLoadOrigin::Copy);
  load->SetName("Line " + run.structure.lines[line].name);
  load->SetLoadType(seismic ? WLoadType::Seismic : WLoadType::WindShear);
  load->SetMemberLoadType(seismic ? WMemberLoadType::Seismic : WMemberLoadType::Wind);
  load->SetForceKind(WForceKind::LineForce);
  load->SetDistribution(WDistribution::Point);
  load->SetExtentKind(WExtentKind::ShearLine);
  load->SetOrientation(WLoadOrientation::Axial);
  load->SetLevel(level);
  load->SetWindSide(which.side);
  load->SetDiaphragm(which.diaphragm);
  load->SetStage(stage);
  load->SetCaseSlot(which.ownSlot ? which.lateral : WLateralCase::None);
  load->SetPattern(which.pattern);
  load->SetForceGroup(which.GetGroup());
  load->SetMagnitudes(static_cast<float>(force));
  load->EditForce().forceLevel = WForceLevel::Design;
  load->SetFromShearLine(GetPlace(run, line, level), true);
  run.loads.lines[line].forces.Add(std::move(load));
}

static void TellWorst(LateralRun& run, const RunFinding& lost) {
  const auto isSame = [&](const RunFinding& known) {
    return known.IsSameKind(lost) && known.level == lost.level && known.line == lost.line;
  };
  const auto known = std::ranges::find_if(run.results.findings, isSame);
  if (known == run.results.findings.end()) return run.Fail(lost);
  known->cases.Add(lost.cases);
  if (lost.values.front() > known->values.front()) known->values = lost.values;
}

bool IsLongEnough(const LateralRun& run, int wall) {
  const WShearWall& own = *run.structure.walls.GetAt(wall);
  const PieceRules rules = run.GetPieceRules(run.GetLineOf(wall), own.level);
  return own.type == WallType::ForceTransfer || !AreAllSegmentsExcluded(own, WForceGroup::Wind, rules) ||
         !AreAllSegmentsExcluded(own, WForceGroup::Seismic, rules);
}

void TellLostForce(LateralRun& run, int level, int line, float force, const FindingCases& cases) {
  // If a wall of the line is long enough, its sheathing is the reason why it doesn't resist the force.
  const bool hasWall =
      std::ranges::any_of(run.GetShearWalls(line, level), [&](int wall) { return IsLongEnough(run, wall); });
  TellWorst(run, {.code = FindingCode::ForceWithoutWalls,
                  .level = level,
                  .line = line,
                  .values = {std::abs(force)},
                  .detail = hasWall ? FindingDetail::NotCounted : FindingDetail::None,
                  .cases = cases});
}

void TellLostForceOfLevel(LateralRun& run, int level, int direction, float force, const FindingCases& cases) {
  TellWorst(run, {.code = FindingCode::ForceWithoutWalls,
                  .level = level,
                  .values = {std::abs(force)},
                  .detail = FindingDetail::OfLevel,
                  .subject = direction == 0 ? "N-S" : "E-W",
                  .cases = cases});
}

void DeleteLineForces(LateralRun& run, int line, int level, WDiaphragmMode diaphragm, std::optional<WLoadStage> stage) {
  WLoadArray& forces = run.loads.lines[line].forces;
  for (int i = forces.GetSize() - 1; i >= 0 && forces.GetAt(i)->GetLevel() <= level; --i) {
    const WLoad& load = *forces.GetAt(i);
    if (load.GetLevel() == level && load.GetDiaphragm() == diaphragm && (!stage || load.GetStage() == *stage) &&
        IsMade(load))
      forces.DeleteAt(i);
  }
}

namespace {
constexpr unsigned GoverningBits = WLoadFlag::GoverningWind | WLoadFlag::GoverningSeismic | WLoadFlag::GoverningAll |
                                   WLoadFlag::GoverningWindSide | WLoadFlag::SharedA | WLoadFlag::SharedB |
                                   WLoadFlag::SharedC | WLoadFlag::SharedD | WLoadFlag::SharedDiffersInCaseSlot |
                                   WLoadFlag::SharedDiffersInPattern;

// Returns the side to which a force pushes its line. Suction on a roof may pull lines
// against the wind: the force is then below 0.
WWindSide GetPushedSide(const WLoad& load) {
  const bool against = load.GetLoadType() == WLoadType::WindShear && load.GetMagnitude(WLoadEnd::Start) < 0;
  return against ? GetOther(load.GetWindSide()) : load.GetWindSide();
}

bool Governs(const WLoad& load, DesignRow row) {
  return load.GetLoadType() == GetLoadType(GetGroup(row)) && GetPushedSide(load) == GetSide(row) &&
         (IsSeismic(row) || (load.GetFlagBits() & WLoadFlag::GoverningWindSide) != 0);
}

using Loads = std::vector<WLoad*>;

// Returns the load with the largest force, or several if they are equal. `windFactor`
// multiplies wind forces for this comparison.
Loads FindLargest(const Loads& loads, float windFactor = 1) {
  Loads largest;
  float best = 0;
  for (WLoad* load : loads) {
    const float factor = load->GetLoadType() == WLoadType::WindShear ? windFactor : 1;
    float force = std::abs(load->GetMagnitude(WLoadEnd::Start)) * factor;
    if (load->GetLoadType() == WLoadType::WindCladding)
      force = std::max(force, std::abs(load->GetMagnitude(WLoadEnd::End)));
    const bool equal = AreEqual(force, best);
    if (!equal && force < best) continue;
    if (!equal) largest.clear(), best = force;
    largest.push_back(load);
  }
  return largest;
}

void Mark(const Loads& governing, unsigned bit, unsigned sharedBit) {
  for (WLoad* load : governing) load->SetFlagBits(governing.size() > 1 ? bit | sharedBit : bit);
}

template <class Test>
Loads Select(const Loads& loads, Test test) {
  Loads selected;
  std::copy_if(loads.begin(), loads.end(), std::back_inserter(selected),
               [&](const WLoad* load) { return test(*load); });
  return selected;
}

void MarkGoverning(const Loads& loads, float windToSeismic) {
  for (WLoad* load : loads) load->ClearFlagBits(GoverningBits);
  const auto isWind = [](const WLoad& load) { return load.GetLoadType() == WLoadType::WindShear; };
  const Loads wind = Select(loads, isWind), seismic = Select(loads, [&](const WLoad&load) { return !isWind(load); });
  Mark(FindLargest(loads, IsNearZero(windToSeismic) ? 1 : 1 / windToSeismic), WLoadFlag::GoverningAll,
       WLoadFlag::SharedC);
  Mark(FindLargest(seismic), WLoadFlag::GoverningSeismic, WLoadFlag::SharedB);
  Mark(FindLargest(wind), WLoadFlag::GoverningWind, WLoadFlag::SharedA);
  for (WWindSide side : {WWindSide::Side0, WWindSide::Side1}) {
    const Loads governing = FindLargest(Select(wind, [&](const WLoad& load) { return GetPushedSide(load) == side; }));
    Mark(governing, WLoadFlag::GoverningWindSide, WLoadFlag::SharedD);
    const auto differ = [&](auto get, auto none) {
      return !governing.empty() && get(*governing.front()) != none &&
             std::any_of(governing.begin(), governing.end(),
                         [&](const WLoad* load) { return get(*load) != get(*governing.front()); });
    };
    if (differ([](const WLoad& load) { return load.GetPattern(); }, WLoadPattern::None))
      Mark(governing, WLoadFlag::SharedDiffersInPattern, 0);
    if (differ([](const WLoad& load) { return load.GetCaseSlot(); }, WLateralCase::None))
      Mark(governing, WLoadFlag::SharedDiffersInCaseSlot, 0);
  }
}
}  // namespace

std::optional<WLoad> FindLineForce(const RunLoads::Line& line, int level, DesignRow row, WDiaphragmMode diaphragm) {
  const auto governs = [&](const WLoad& load) {
    return load.GetLevel() == level && load.GetDiaphragm() == diaphragm && load.GetStage() == WLoadStage::Accumulated &&
           IsMade(load) && Governs(load, row);
  };
  int governing = FindFirstMade(line.forces, level);
  while (governing < line.forces.GetSize() && !governs(*line.forces.GetAt(governing))) ++governing;
  if (governing == line.forces.GetSize()) return {};
  WLoad force = *line.forces.GetAt(governing);
  if (force.GetWindSide() != GetSide(row)) force.SetWindSide(GetSide(row)), force.Scale(-1);
  return force;
}

void GatherLevelLoads(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (RunLoads::Line& line : run.loads.lines) {
    Loads cladding, assembled, accumulated;
    for (int i = FindFirstMade(line.forces, level); i < line.forces.GetSize(); ++i) {
      WLoad* load = line.forces[i];
      if (load->GetLevel() != level) continue;
      const WLoadStage stage = load->GetStage();
      if (load->GetLoadType() == WLoadType::WindCladding && stage == WLoadStage::Assembled) cladding.push_back(load);
      if (load->GetDiaphragm() != diaphragm || !IsMade(*load)) continue;
      if (stage == WLoadStage::Assembled) assembled.push_back(load);
      if (stage == WLoadStage::Accumulated) accumulated.push_back(load);
    }
    for (WLoad* load : cladding) load->ClearFlagBits(GoverningBits);
    Mark(FindLargest(cladding), WLoadFlag::GoverningWind, WLoadFlag::SharedA);
    for (const Loads& forces : {assembled, accumulated}) MarkGoverning(forces, run.Settings().windToSeismic);
  }
}

void UpdateLineForces(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (size_t line = 0; line < run.loads.lines.size(); ++line) {
    LineLevelResults& results = run.At(static_cast<int>(line), level);
    float floorLength = 0;
    for (const LineExtent& floor : FindFloorsAlong(run, static_cast<int>(line), level))
      floorLength += floor.GetLength();
    for (DesignRow row : DesignRows) {
      const std::optional<WLoad> governing = FindLineForce(run.loads.lines[line], level, row, diaphragm);
      const float force = governing ? governing->GetMagnitude(WLoadEnd::Start) : 0;
      const float sheathed = results.GetSheathedLength(row);
      const bool hasCase = governing && governing->GetCaseSlot() != WLateralCase::None;
      results.force(row, diaphragm) = force;
      results.forceCase(row, diaphragm) = hasCase ? governing->GetCaseSlot() : static_cast<WLateralCase>(row);
      results.forcePattern(row, diaphragm) = governing ? governing->GetPattern() : WLoadPattern::None;
      results.unitShear(row, diaphragm) = IsNearZero(sheathed) ? 0 : force / sheathed;
      results.diaphragmShear(row, diaphragm) = IsNearZero(floorLength) ? 0 : force / floorLength;
      if (IsNearZero(sheathed) && !IsNearZero(force))
        TellLostForce(run, level, static_cast<int>(line), force, {row, diaphragm});
    }
  }
}

float GetDeadLoadOnWalls(const LateralRun& run, int level, DeadLoadOf which) {
  double sum = 0;
  for (const RunLoads::Line& line : run.loads.lines)
    for (const WLoad* load : line.forces)
      if (load->GetLoadType() == WLoadType::Dead && load->GetLevel() == level &&
          load->GetStage() == WLoadStage::Given && load->GetForceKind() == WForceKind::Intensity &&
          load->GetWallPartFlag() == (which == DeadLoadOf::Walls))
        sum += load->GetTotal();
  return static_cast<float>(sum);
}
