// Checks diaphragms for what the analysis assumes but wood can't always do: reach far beyond the last shear line, as in
// a shop with a glass front; span many times their width; or relieve walls in the middle, as only rigid diaphragms do.
#include <algorithm>
#include <cmath>
#include <map>

#include "building/forces/ForceSteps.h"
#include "building/forces/LineForces.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/SheathedLength.h"
#include "building/lateral/SplitOverSupports.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/FloorAbove.h"
#include "building/structure/FloorStretches.h"
#include "building/structure/PlanShape.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float NegligibleLeverage = 1.05f;

struct Cantilever {
  int line = -1;  // the outermost line; -1 if no line resists
  float last = 0, tip = 0;
  float reach = 0, back = 0;  // cantilever beyond the outermost line; distance from there to the next line (0: none)
};

using Extent = std::array<std::array<float, 2>, 2>;  // low and high end of a floor and its walls, along x and y

Extent FindExtent(const LateralRun& run, int level) {
  Extent extent{{{1e9f, -1e9f}, {1e9f, -1e9f}}};
  const auto add = [&](size_t axis, float low, float high) {
    extent[axis] = {std::min(extent[axis][0], low), std::max(extent[axis][1], high)};
  };
  const std::vector<PlanRect> floor = FindFloorAbove(run.structure, run.outlines, level);
  for (const size_t axis : {0u, 1u}) {
    for (const PlanRect& part : floor) add(axis, part.low[axis], part.high[axis]);
    for (const WShearWall* wall : run.structure.walls)
      if (wall->level == level)
        for (const WPoint& end : {wall->GetLowEnd(), wall->GetHighEnd()})
          add(axis, end[static_cast<int>(axis)], end[static_cast<int>(axis)]);
  }
  return extent;
}

std::array<Cantilever, 2> FindCantilevers(const LateralRun& run, int level, int direction, WForceGroup group,
                                          const Extent& extent) {
  const std::vector<int> lines = FindResistingLines(run, direction, level, group);
  if (lines.empty()) return {};
  const auto at = [&](size_t line) { return run.GetLocation(lines[line], level); };
  const auto [low, high] = extent[static_cast<size_t>(direction)];  // positions of N-S lines are x coordinates
  const size_t last = lines.size() - 1;
  return {{{lines.front(), at(0), low, at(0) - low, last > 0 ? at(1) - at(0) : 0},
           {lines.back(), at(last), high, high - at(last), last > 0 ? at(last) - at(last - 1) : 0}}};
}

// True if fewer lines resist earthquakes than wind: some walls, such as those of gypsum
// board, are no shear walls in earthquakes.
bool HasFewerLinesInEarthquakes(const LateralRun& run, int level, int direction) {
  return FindResistingLines(run, direction, level, WForceGroup::Seismic) !=
         FindResistingLines(run, direction, level, WForceGroup::Wind);
}

// Returns the walls that resist forces of a direction and group on a level.
std::vector<HoldingWall> FindHoldingWalls(const LateralRun& run, int level, int direction, WForceGroup group) {
  std::vector<HoldingWall> walls;
  for (const int line : FindResistingLines(run, direction, level, group)) {
    const PieceRules rules = run.GetPieceRules(line, level);
    for (const int index : run.GetShearWalls(line, level)) {
      const WShearWall& wall = *run.structure.walls.GetAt(index);
      if (GetBuiltLength(wall, group, rules) <= 0) continue;
      const WPoint low = wall.GetLowEnd(), high = wall.GetHighEnd();
      const auto [from, to] = std::minmax({low[1 - direction], high[1 - direction]});
      walls.push_back({(low[direction] + high[direction]) / 2, {from, to}, line});
    }
  }
  return walls;
}

// Returns the stretches of the floor or roof of a level perpendicular to the forces of a direction. Returns none if no
// wall resists these forces: another finding reports that.
std::vector<FloorStretch> FindStretches(const LateralRun& run, int level, int direction, WForceGroup group) {
  const std::vector<HoldingWall> walls = FindHoldingWalls(run, level, direction, group);
  return walls.empty() ? std::vector<FloorStretch>()
                       : FindFloorStretches(FindFloorAbove(run.structure, run.outlines, level), direction, walls);
}

// True if any storey of the building is irregular in torsion (ASCE 7 table 12.3-1, irregularity 1a), or if the user has
// ticked this irregularity.
bool IsIrregularInTorsion(const LateralRun& run) {
  constexpr float regular = 1.2f;
  const WSeismicData& data = run.structure.site.seismic;
  const bool ticked = !data.torsionByProgram && (data.HasIrregularity(SiteIrregularity::Torsional) ||
                                                 data.HasIrregularity(SiteIrregularity::ExtremeTorsional));
  return ticked || run.results.largestTorsion > regular + DefaultTolerance;
}

// True if the program can't find out whether earthquakes make the building irregular in torsion, and the user hasn't
// entered it. The reason is that only flexible diaphragms are designed, or that deflections aren't calculated.
bool IsTorsionUnknown(const LateralRun& run) {
  return run.structure.loads.HasLoadType(WLoadType::Seismic) && run.structure.site.seismic.torsionByProgram &&
         !(run.IsAnalysed(WForceGroup::Seismic, WDiaphragmMode::Rigid) && run.Settings().calculateDeflection);
}

// Returns the longest permitted cantilever of a floor or roof of this width (LTRP 4.2): 1.5 times the width and at most
// 35 ft. If the building is irregular in torsion, only 1.0 times the width is permitted with one storey, and 0.67 times
// with more.
float GetLongestCantilever(const LateralRun& run, float width, bool irregular) {
  const float ratio = !irregular ? 1.5f : run.GetLevelCount() > 1 ? 0.67f : 1;
  const float inch = ToInternalLength(1, Imperial, Scale::Inch);
  return std::min(35 * 12.0f, std::floor(ratio * width / inch + 0.01f)) * inch;
}

constexpr std::array Groups{std::pair(WForceGroup::Wind, WLoadType::WindShear),
                            std::pair(WForceGroup::Seismic, WLoadType::Seismic)};

// US: refuses floors and roofs that cantilever further than LTRP 4.2 permits. A building of unknown torsion counts as
// irregular, since most buildings with an open end are.
void RefuseLongCantilevers(LateralRun& run) {
  if (run.canada) return;
  const bool irregular = IsIrregularInTorsion(run), unknown = !irregular && IsTorsionUnknown(run);
  // The user has chosen rigid diaphragms, but the building has too few shear lines for them. Another finding says so.
  const bool lacksLines = run.structure.rigidAnalysis && !run.results.rigidPossible[WForceGroup::Seismic];
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    RunFinding worst{
        .code = FindingCode::CantileverForbidden, .severity = RunFinding::Severity::Failure, .level = level};
    float ratio = 1;
    for (const int direction : {0, 1})
      for (const auto& [group, type] : Groups) {
        if (!run.structure.loads.HasLoadType(type)) continue;
        for (const FloorStretch& stretch : FindStretches(run, level, direction, group)) {
          const float longest = GetLongestCantilever(run, stretch.width, irregular || unknown),
                      ifRegular = GetLongestCantilever(run, stretch.width, false), reach = stretch.GetLength();
          if (!stretch.free || reach <= GetUsualReach() || reach / longest <= ratio + DefaultTolerance) continue;
          ratio = reach / longest;
          worst.line = stretch.line;
          worst.values = {reach, longest};
          const bool fewer = group == WForceGroup::Seismic && HasFewerLinesInEarthquakes(run, level, direction);
          worst.detail = fewer ? FindingDetail::InEarthquakes : FindingDetail::None;
          if (!unknown || lacksLines || reach > ifRegular + DefaultTolerance) continue;
          worst.values.push_back(ifRegular);
          worst.detail = run.IsAnalysed(WForceGroup::Seismic, WDiaphragmMode::Rigid) ? FindingDetail::BySettings
                                                                                     : FindingDetail::NotKnown;
        }
      }
    if (!worst.values.empty()) AddFinding(run.results.findings, worst);
  }
}

// Returns how much the leverage of loads on a cantilever adds to the force on the outermost line in one load case.
double GetLeveredForce(const LateralRun& run, int level, const Cantilever& end, const LateralLoadCase& which) {
  if (end.reach <= 0 || end.back <= 0) return 0;
  const bool isLow = end.tip < end.last;
  double atTip = 0;  // reaction at the tip, as if a line supported it
  for (const WFaceIndex face : GetFaces(which.direction))
    for (const WLoad* load : run.loads.GetFace(level, face).all)
      if (load->GetStage() == WLoadStage::Assembled && ActsOn(*load, WDiaphragmMode::Flexible) &&
          BelongsTo(*load, which))
        atTip += SplitOverSupports(*load, {std::min(end.tip, end.last), std::max(end.tip, end.last)}).at(isLow ? 0 : 1);
  return atTip * end.reach / end.back * GetLoadFactor(run.Settings(), which.GetGroup()) * GetRedundancy(run, which);
}

// Returns how many times its greatest calculated force the outermost line gets because of cantilevers on this level and
// above. This applies to flexible diaphragms. A load case that hardly loads the line is irrelevant, even if leverage
// multiplies its force.
float GetLeverage(const LateralRun& run, int level, int direction, WForceGroup group, size_t side) {
  const int line = FindCantilevers(run, level, direction, group, FindExtent(run, level)).at(side).line;
  if (line < 0) return 1;
  double calculated = 0, levered = 0;
  for (const LateralLoadCase& which : GetCases(run, direction, WDiaphragmMode::Flexible)) {
    if (which.GetGroup() != group) continue;
    const double force = GetCaseForce(run.loads.lines[line].forces, level, which, WLoadStage::Accumulated);
    double added = 0;
    for (int above = level; above <= run.GetLevelCount(); ++above) {
      const Cantilever end = FindCantilevers(run, above, direction, group, FindExtent(run, above)).at(side);
      if (end.line == line) added += GetLeveredForce(run, above, end, which);
    }
    calculated = std::max(calculated, std::abs(force));
    levered = std::max(levered, std::abs(force + added));
  }
  return calculated > DefaultTolerance ? std::max(static_cast<float>(levered / calculated), 1.0f) : 1;
}

struct ReachingEnd {
  int direction = 0;
  WForceGroup group = WForceGroup::Wind;
  size_t side = 0;
  Cantilever end;
};

std::vector<ReachingEnd> FindReachingEnds(const LateralRun& run, int level) {
  const Extent extent = FindExtent(run, level);
  std::vector<ReachingEnd> ends;
  for (const int direction : {0, 1})
    for (const auto& [group, type] : Groups)
      for (const size_t side : {0u, 1u})
        if (const Cantilever end = FindCantilevers(run, level, direction, group, extent).at(side);
            end.reach > GetUsualReach() && run.structure.loads.HasLoadType(type))
          ends.push_back({direction, group, side, end});
  return ends;
}

// Decides about a finding that a diaphragm reaches beyond the outermost line. It becomes a failure if leverage gives
// that line far more force than the analysis does. Returns false if the finding isn't needed, as where the code forbids
// a cantilever of this level.
bool JudgeCantilever(const LateralRun& run, RunFinding& finding) {
  const auto isForbidden = [&](const RunFinding& other) {
    return other.code == FindingCode::CantileverForbidden && other.level == finding.level;
  };
  if (std::ranges::any_of(run.results.findings, isForbidden)) return false;
  // In earthquakes a cantilever of wood panels with this length deflects by up to a tenth of the drift limit. By LTRP
  // 4.2 this deflection belongs to the drift of an open end, but the program doesn't calculate it.
  const float stiff = ToInternalLength(15, Imperial, Scale::Foot);
  float leverage = NegligibleLeverage;
  bool matters = false, bends = false;
  for (const ReachingEnd& at : FindReachingEnds(run, finding.level)) {
    const float found = GetLeverage(run, finding.level, at.direction, at.group, at.side);
    matters |= at.end.back <= 0 || found > NegligibleLeverage;
    bends |= at.group == WForceGroup::Seismic && at.end.reach > stiff + DefaultTolerance;
    if (run.IsAnalysed(at.group, WDiaphragmMode::Rigid) || found <= leverage) continue;
    leverage = found;
    finding.severity = RunFinding::Severity::Failure;
    finding.code = FindingCode::CantileverLevers;
    finding.values = {leverage};
  }
  if (finding.code != FindingCode::LineBeyondFace) return true;
  if (!run.structure.flexibleAnalysis || (!run.canada && bends && !matters)) {
    finding.code = FindingCode::CantileverBends;
  } else if (!run.canada) {
    finding.code = FindingCode::CantileverPermitted;
    return matters;
  }
  return true;
}

// Fails if a cantilever of up to 6 ft has much leverage because the next line is near. This isn't needed for rigid
// diaphragms, whose forces include leverage.
void JudgeShortLevers(LateralRun& run) {
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    RunFinding worst{.code = FindingCode::CantileverLevers,
                     .severity = RunFinding::Severity::Failure,
                     .level = level,
                     .values = {NegligibleLeverage}};
    const Extent extent = FindExtent(run, level);
    for (const int direction : {0, 1})
      for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic})
        for (const size_t side : {0u, 1u}) {
          const float reach = FindCantilevers(run, level, direction, group, extent).at(side).reach;
          if (reach > 0 && reach <= GetUsualReach() && !run.IsAnalysed(group, WDiaphragmMode::Rigid))
            worst.values[0] = std::max(worst.values[0], GetLeverage(run, level, direction, group, side));
        }
    const bool known = std::ranges::any_of(run.results.findings, [&](const RunFinding& finding) {
      return finding.code == worst.code && finding.level == level;
    });
    if (worst.values[0] > NegligibleLeverage && !known) AddFinding(run.results.findings, worst);
  }
}

void JudgeCantilevers(LateralRun& run) {
  RefuseLongCantilevers(run);
  RunFindings judged;
  for (RunFinding& finding : run.results.findings)
    if (finding.code != FindingCode::LineBeyondFace || JudgeCantilever(run, finding)) judged.push_back(finding);
  run.results.findings = std::move(judged);
  JudgeShortLevers(run);
}

// Checks the ratio of span to width of diaphragms (LTRP 4.2). Above 4 no panels or boards suffice, which is a failure.
// Above 3 all panel edges have to be nailed, which is a warning.
void RefuseSlenderDiaphragms(LateralRun& run) {
  constexpr float most = 4, withLooseEdges = 3, rounding = 1.001f;
  if (run.canada || run.Settings().designCode != LateralCode::US) return;
  for (int level = 1; level <= run.GetLevelCount(); ++level)
    for (const int direction : {0, 1}) {
      RunFinding worst{
          .code = FindingCode::DiaphragmSlender, .severity = RunFinding::Severity::Failure, .level = level};
      float slenderness = withLooseEdges * rounding;
      for (const auto& [group, type] : Groups) {
        if (!run.structure.loads.HasLoadType(type)) continue;
        for (const FloorStretch& stretch : FindStretches(run, level, direction, group)) {
          if (stretch.free || stretch.GetLength() <= slenderness * stretch.width) continue;
          slenderness = stretch.GetLength() / stretch.width;
          worst.line = stretch.line;
          worst.values = {stretch.GetLength(), stretch.width};
          const bool fewer = group == WForceGroup::Seismic && HasFewerLinesInEarthquakes(run, level, direction);
          worst.detail = fewer ? FindingDetail::InEarthquakes : FindingDetail::None;
        }
      }
      if (worst.values.empty()) continue;
      if (slenderness <= most * rounding) {
        worst.severity = RunFinding::Severity::Warning;
        worst.code = FindingCode::PanelEdgesLoose;
        worst.detail = FindingDetail::None;
      }
      AddFinding(run.results.findings, worst);
    }
}

// Returns the name of the line that drifts furthest compared with the average of its level. If it isn't on `level`, the
// name includes its own level.
std::string NameLineOfLargestTorsion(const LateralRun& run, int level) {
  const TorsionCase* worst = nullptr;
  int ofWorst = 0;
  for (size_t storey = 0; storey < run.results.storeys.size(); ++storey)
    for (const StoreyResults::Torsion& torsion : run.results.storeys[storey].torsion)
      for (const TorsionCase& each : torsion.foundCases) {
        if (worst && each.ratio <= worst->ratio) continue;
        worst = &each;
        ofWorst = static_cast<int>(storey) + 1;
      }
  if (!worst) return "the side with the larger drift";
  const int line = (std::abs(worst->high.drift) > std::abs(worst->low.drift) ? worst->high : worst->low).line;
  const std::string name = "line " + run.structure.lines[static_cast<size_t>(line)].name;
  return ofWorst == level ? name : name + " of level " + std::to_string(ofWorst);
}

// LTRP 4.2: in a building that is irregular in torsion, a rigid floor or roof may be at most 1.5 times as long as wide.
// This is a failure if only rigid diaphragms are designed, and a warning if the walls are designed for flexible ones
// too. With rigid ones alone, a building of unknown torsion counts as irregular. In Seismic Design Category A,
// torsion doesn't matter, so there is no warning.
void JudgeLongRigidDiaphragms(LateralRun& run) {
  constexpr float longest = 1.5f, rounding = 1.001f;
  if (run.canada || run.Settings().designCode != LateralCode::US ||
      !run.IsAnalysed(WForceGroup::Seismic, WDiaphragmMode::Rigid))
    return;
  const bool alsoFlexible = run.IsAnalysed(WForceGroup::Seismic, WDiaphragmMode::Flexible);
  const bool unknown = !alsoFlexible && IsTorsionUnknown(run);
  constexpr int categoryA = 0;
  if ((!unknown && !IsIrregularInTorsion(run)) || (alsoFlexible && run.seismicCategory == categoryA)) return;
  for (int level = 1; level <= run.GetLevelCount(); ++level) {
    const Extent extent = FindExtent(run, level);
    const auto [width, length] = std::minmax({extent[0][1] - extent[0][0], extent[1][1] - extent[1][0]});
    const float slenderness = length / std::max(width, DefaultTolerance);
    if (slenderness > longest * rounding)
      AddFinding(run.results.findings,
                 {.code = FindingCode::DiaphragmTooLong,
                  .severity = alsoFlexible ? RunFinding::Severity::Warning : RunFinding::Severity::Failure,
                  .level = level,
                  .values = {slenderness, run.results.largestTorsion},
                  .detail = alsoFlexible ? FindingDetail::FlexibleToo
                            : unknown    ? FindingDetail::NotKnown
                                         : FindingDetail::None,
                  .subject = alsoFlexible ? NameLineOfLargestTorsion(run, level) : ""});
  }
}

// Returns the share of a level's force that each line gets from a flexible diaphragm: it
// reaches halfway to the next line on both sides.
std::vector<double> ShareByLength(const LateralRun& run, int level, const std::vector<int>& lines,
                                  const std::array<float, 2>& extent) {
  std::vector<double> shares;
  for (size_t i = 0; i < lines.size(); ++i) {
    const auto at = [&](size_t line) { return run.GetLocation(lines[line], level); };
    const float from = i == 0 ? extent[0] : (at(i - 1) + at(i)) / 2;
    const float to = i + 1 == lines.size() ? extent[1] : (at(i) + at(i + 1)) / 2;
    shares.push_back((to - from) / std::max(extent[1] - extent[0], DefaultTolerance));
  }
  return shares;
}

// Estimates the forces that flexible diaphragms would give each line, from its forces
// under rigid ones. Index: [level - 1][line].
std::vector<std::map<int, double>> GuessFlexibleForces(const LateralRun& run, int direction, DesignRow row) {
  std::vector<std::map<int, double>> forces(static_cast<size_t>(run.GetLevelCount()));
  double above = 0;
  std::map<int, double> handed;
  for (int level = run.GetLevelCount(); level >= 1; --level) {
    const std::vector<int> lines = FindResistingLines(run, direction, level, GetGroup(row));
    double total = 0;
    for (const int line : lines) total += std::abs(run.results.At(line, level).force(row, WDiaphragmMode::Rigid));
    const std::vector<double> shares =
        ShareByLength(run, level, lines, FindExtent(run, level)[static_cast<size_t>(direction)]);
    double toShare = std::max(total - above, 0.0);
    for (const auto& [line, force] : handed)
      if (std::ranges::find(lines, line) == lines.end()) toShare += force;
    std::map<int, double>& own = forces[static_cast<size_t>(level - 1)];
    for (size_t i = 0; i < lines.size(); ++i)
      own[lines[i]] = (handed.contains(lines[i]) ? handed[lines[i]] : 0) + toShare * shares[i];
    handed = own;
    above = total;
  }
  return forces;
}

// Warns if flexible diaphragms aren't analysed and would give some line much more force than rigid ones do. Users may
// leave them out because the design fails with them: weak walls between strong ones then hardly resist anything. Wood
// diaphragms count as rigid only if they deflect at most twice as far as the walls (LTRP 4.2.5).
void TellOfSparedWalls(LateralRun& run) {
  if (run.structure.flexibleAnalysis) return;
  // A line counts as spared if rigid diaphragms give it less than this share of its force under flexible ones. The
  // middle one of three equal lines still gets two thirds.
  constexpr float spared = 0.6f;
  std::vector<RunFinding> worst(static_cast<size_t>(run.GetLevelCount()));
  for (const auto& [type, row] :
       {std::pair(WLoadType::WindShear, DesignRow::WindSide1), {WLoadType::Seismic, DesignRow::SeismicSide1}})
    for (const int direction : {0, 1}) {
      if (!run.structure.loads.HasLoadType(type) || !run.IsAnalysed(GetGroup(row), WDiaphragmMode::Rigid)) continue;
      const std::vector<std::map<int, double>> flexible = GuessFlexibleForces(run, direction, row);
      for (int level = 1; level <= run.GetLevelCount(); ++level) {
        RunFinding& known = worst[static_cast<size_t>(level - 1)];
        double given = 0, force = 0;
        int strongest = -1;
        const std::vector<int> lines = FindResistingLines(run, direction, level, GetGroup(row));
        for (size_t i = 0; i < lines.size(); ++i) {  // lines that are close together count as one
          const auto& forces = flexible[static_cast<size_t>(level - 1)];
          const double own = forces.at(lines[i]);
          if (strongest < 0 || own > forces.at(strongest)) strongest = lines[i];
          given += std::abs(run.results.At(lines[i], level).force(row, WDiaphragmMode::Rigid));
          force += own;
          const bool joined =
              i + 1 < lines.size() &&
              run.GetLocation(lines[i + 1], level) - run.GetLocation(lines[i], level) <= GetUsualReach();
          if (joined) continue;
          const float share = force > 0 ? static_cast<float>(given / force) : 1;
          if (share < (known.values.empty() ? spared : known.values[0]))
            known = {.code = FindingCode::FlexibleLeftOut,
                     .severity = RunFinding::Severity::Warning,
                     .level = level,
                     .line = strongest,
                     .values = {share},
                     .cases = {GetGroup(row), WDiaphragmMode::Rigid}};
          given = force = 0;
          strongest = -1;
        }
      }
    }
  for (const RunFinding& finding : worst)
    if (finding.line >= 0) AddFinding(run.results.findings, finding);
}

// Canada: warns of one-storey roofs that span more than 30 m under strong earthquakes. The middle of a long roof
// deflects much more than the walls at its ends, which have to follow and may exceed their drift limit (NBC 4.1.8.15).
void TellOfSwayingRoofs(LateralRun& run) {
  const float longest = ToInternalLength(30, Metric, Scale::Metre);
  if (!run.canada || !run.Settings().IsNbcAtLeast(2015) || run.GetLevelCount() != 1 ||
      !run.structure.loads.HasLoadType(WLoadType::Seismic) ||
      !WSeismicSite(run.structure.site, run.Settings()).IsVeryHighSeismic())
    return;
  for (const int direction : {0, 1}) {
    const std::vector<int> lines = FindResistingLines(run, direction, 1, WForceGroup::Seismic);
    for (size_t i = 1; i < lines.size(); ++i) {
      const float span = run.GetLocation(lines[i], 1) - run.GetLocation(lines[i - 1], 1);
      if (span > longest)
        run.Warn({.code = FindingCode::RoofSways, .level = 1, .line = lines[i - 1], .values = {span}});
    }
  }
}

// True if upper walls of a line that resist earthquakes are far beside those below.
bool HasOffsetOutOfPlane(const LateralRun& run, int line, int level) {
  const auto getWalls = [&](int of) {
    return GetWallsInEarthquakes(run.structure, run.GetPieceRules(line, of), line, of);
  };
  const std::vector<const WShearWall*> below = getWalls(level - 1);
  return std::ranges::any_of(getWalls(level), [&](const WShearWall* wall) {
    return IsFarBeside(run.structure, *wall, GetOffsetFromBelow(*wall, below));
  });
}

// Warns of walls that are next to the wall below instead of on it, as where a storey projects beyond the one below. If
// both are on one shear line, forces go down as if one rested on the other.
void TellOfWallsBeside(LateralRun& run) {
  for (int line = 0; line < std::ssize(run.structure.lines); ++line)
    for (int level = 2; level <= run.GetLevelCount(); ++level) {
      std::vector<const WShearWall*> below;
      for (const int lower : run.GetShearWalls(line, level - 1)) below.push_back(run.structure.walls.GetAt(lower));
      float farthest = 0;
      for (const int upper : run.GetShearWalls(line, level)) {
        const WShearWall& wall = *run.structure.walls.GetAt(upper);
        if (const float offset = GetOffsetFromBelow(wall, below); offset > wall.GetStudDepth())
          farthest = std::max(farthest, offset);
      }
      if (farthest <= 0) continue;
      // In category A of the US, earthquakes require nothing more of the joists (ASCE 7 12.3.3.3).
      const bool counts =
          run.structure.loads.HasLoadType(WLoadType::Seismic) && (run.canada || run.seismicCategory > 0);
      const bool far = counts && HasOffsetOutOfPlane(run, line, level);
      run.Warn({.code = far ? FindingCode::WallsFarBeside : FindingCode::WallsBeside,
                .level = level,
                .line = line,
                .values = {farthest},
                .detail = run.canada ? FindingDetail::ByNbc : FindingDetail::None});
    }
}

// Warns if a line has parallel walls that are far apart on one level. The settings permit any distance, and strong
// walls of the line then relieve weak ones. Braced wall lines and bands may be at most 4 ft wide (IRC R602.10,
// NBC 9.23.13).
void TellOfWideLines(LateralRun& run) {
  const float widest = ToInternalLength(4, Imperial, Scale::Foot);
  if (run.Settings().lineTolerance <= widest) return;
  for (int line = 0; line < std::ssize(run.structure.lines); ++line)
    for (int level = 1; level <= run.GetLevelCount(); ++level) {
      std::vector<float> places;
      for (const int wall : run.GetShearWalls(line, level))
        places.push_back(run.structure.walls.GetAt(wall)->GetPlaneCoordinate());
      if (places.empty()) continue;
      const auto [low, high] = std::ranges::minmax(places);
      if (high - low > widest + GetPlanResolution())
        run.Warn({.code = FindingCode::LineIsWide, .level = level, .line = line, .values = {high - low}});
    }
}

}  // namespace

void CheckDiaphragmLimits(LateralRun& run) {
  JudgeCantilevers(run);
  RefuseSlenderDiaphragms(run);
  JudgeLongRigidDiaphragms(run);
  TellOfSwayingRoofs(run);
  TellOfSparedWalls(run);
  TellOfWallsBeside(run);
  TellOfWideLines(run);
}
