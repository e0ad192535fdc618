// Rigid diaphragms: shear lines share the force of a level by their rigidity, and its torsion by their rigidity and
// their distance from the centre of rigidity.
#include "building/forces/RigidForces.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "building/forces/ForceSteps.h"
#include "building/forces/LineForces.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/PartialWind.h"
#include "building/lateral/SheathedLength.h"
#include "building/structure/BuildingQueries.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"

namespace {
constexpr WDiaphragmMode Rigid = WDiaphragmMode::Rigid;

// True if a wall on the line resists force. A length isn't enough: a force-transfer wall has a
// length even if none of its sheathing counts.
bool CanHold(const LateralRun& run, int line, int level, WForceGroup group) {
  const PieceRules rules = run.GetPieceRules(line, level);
  return std::ranges::any_of(run.GetShearWalls(line, level), [&](int index) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    return !AreBothSidesExcluded(wall, group, rules) && GetBuiltLength(wall, group, rules) > DefaultTolerance;
  });
}

bool HasLoads(const LateralRun& run, WForceGroup group) {
  return std::any_of(run.loads.cases[0].begin(), run.loads.cases[0].end(),
                     [&](const LateralLoadCase& which) { return which.GetGroup() == group; });
}
}  // namespace

// Finds levels that can't be analysed as rigid. A diaphragm is restrained against rotation only by two
// lines in one direction and one in the other.
void CheckRigidAnalysis(LateralRun& run) {
  run.results.rigidPossible = {};
  if (!run.structure.rigidAnalysis) return;
  for (WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
    if (!HasLoads(run, group)) continue;
    for (int level = 1; level <= run.GetLevelCount(); ++level) {
      std::array<int, 2> lines{};
      for (int direction : {0, 1})
        for (int line : run.GetLines(direction))
          if (CanHold(run, line, level, group)) ++lines[direction];
      if (lines[0] >= 1 && lines[1] >= 1 && lines[0] + lines[1] > 2) continue;
      (group == WForceGroup::Wind ? run.results.rigidPossible.wind : run.results.rigidPossible.seismic) = false;
      RunFinding finding;
      finding.code = FindingCode::RigidImpossible;
      finding.severity = run.structure.flexibleAnalysis ? RunFinding::Severity::Warning : RunFinding::Severity::Failure;
      finding.level = level;
      finding.subject = group == WForceGroup::Wind ? "wind" : "seismic";
      finding.cases = {group, WDiaphragmMode::Rigid};
      AddFinding(run.results.findings, finding);
    }
  }
}

namespace {
const LoadCentre* FindCentre(const StoreyResults& storey, const ForceCase& which) {
  for (const LoadCentre& centre : storey.loadCentres)
    if (centre.force == which) return &centre;
  return nullptr;
}

Resultant GetOwnLoads(const LateralRun& run, int level, const LateralLoadCase& which) {
  Resultant sum;
  for (WFaceIndex face : GetFaces(which.direction)) {
    for (const WLoad* load : run.loads.GetFace(level, face).all) {
      if (load->GetStage() != WLoadStage::Assembled || !BelongsTo(*load, which)) continue;
      const Resultant own = GetResultant(*load);
      sum.force += own.force;
      sum.moment += own.moment;
    }
  }
  // Forces that the user entered on a line include the load factor, so it is divided out.
  const float factor = GetLoadFactor(run.Settings(), which.GetGroup());
  for (int line : run.GetLines(which.direction))
    for (const WLoad* load : run.loads.lines[line].forces)
      if (load->GetOrigin() != WLoadOrigin::Copy && load->GetForceKind() == WForceKind::LineForce &&
          load->GetLevel() == level && ActsIn(*load, which))
        sum.Add(load->GetMagnitude(WLoadEnd::Start) / factor, run.GetLocation(line, level));
  return sum;
}
}  // namespace

void ComputeLoadCentres(LateralRun& run, int level) {
  StoreyResults& storey = run.results.storeys[level - 1];
  storey.loadCentres.clear();
  for (int direction : {0, 1}) {
    for (const LateralLoadCase& which : GetCases(run, direction, Rigid)) {
      Resultant sum = GetOwnLoads(run, level, which);
      LoadCentre centre;
      centre.force = which;
      centre.ownForce = static_cast<float>(sum.force);
      centre.ownCentre = sum.GetCentre(0);
      if (level < run.GetLevelCount()) {
        if (const LoadCentre* above = FindCentre(run.results.storeys[level], which)) {
          sum.force += above->total;
          sum.moment += above->moment;
        }
      }
      centre.total = static_cast<float>(sum.force);
      centre.moment = sum.moment;
      centre.centre = sum.GetCentre(0);
      storey.loadCentres.push_back(centre);
    }
  }
}

namespace {
struct Support {
  int line = -1;
  double location = 0, rigidity = 0;
};

struct SupportRow {
  std::vector<Support> supports;
  // Total rigidity K of all lines, the centre of rigidity, and the sum of K l^2,
  // where l is a line's distance from there.
  double rigidity = 0, centre = 0, torsional = 0;

  explicit SupportRow(std::vector<Support> all) : supports(std::move(all)) {
    double moment = 0;
    for (const Support& support : supports) {
      rigidity += support.rigidity;
      moment += support.rigidity * support.location;
    }
    if (rigidity > 0) centre = moment / rigidity;
    for (const Support& support : supports)
      torsional += support.rigidity * (support.location - centre) * (support.location - centre);
    if (torsional < rigidity * 1e-6) torsional = 0;  // all lines are at one place, except for rounding
  }
};

SupportRow GetSupports(const LateralRun& run, int direction, int level, DesignRow row) {
  std::vector<Support> supports;
  for (int line : FindResistingLines(run, direction, level, GetGroup(row))) {
    Support support{line, run.GetLocation(line, level), 0};
    for (int wall : run.GetShearWalls(line, level))
      for (const SegmentResults& segment : run.results.walls[wall].segments)
        if (const SegmentCase& own = segment.cases(row, Rigid); own.counts)
          support.rigidity += static_cast<double>(run.results.walls[wall].rigidityFactors(row, Rigid)) * own.length;
    supports.push_back(support);
  }
  return SupportRow(std::move(supports));
}

// Returns the extent of the plan perpendicular to the force: that of the storey and of its own loads,
// without forces that lines above hand down.
PlanRange GetPlanRange(const LateralRun& run, int direction, int level, WForceGroup group) {
  const auto& faces = run.structure.GetStorey(level).faces;
  const auto across = GetFaces(1 - direction);  // first the face with the higher coordinate
  float high = faces[static_cast<size_t>(across[0])].GetConstant();
  float low = faces[static_cast<size_t>(across[1])].GetConstant();
  for (WFaceIndex face : GetFaces(direction))
    for (const WLoad* load : run.loads.GetFace(level, face).all)
      if (load->GetLoadType() == GetLoadType(group) && load->GetStage() == WLoadStage::Given &&
          load->GetSourceKind() != WLoadSource::LineAbove) {
        high = std::max(high, load->GetEnd());
        low = std::min(low, load->GetStart());
      }
  return {low, high};
}
void SetPlan(LevelAnalysis& analysis, const PlanRange& plan) {
  analysis.planStart = static_cast<float>(plan.start);
  analysis.planDimension = static_cast<float>(plan.GetLength());
}

// True if a level counts as irregular in torsion. It does until a design has shown the opposite.
bool IsTorsionallyIrregular(const LateralRun& run, int level, int direction) {
  const StoreyResults::Torsion& torsion = run.results.storeys[level - 1].torsion[direction];
  return run.now.cycle == 0 || !torsion.checked || torsion.designedIrregular;
}

struct Eccentricity {
  float plain = 0, amplification = 1;
};

float GetSeismicEccentricityRatio(const LateralRun& run, WDiaphragmMode diaphragm) {
  return diaphragm == Rigid ? run.Settings().accidentalEccentricity : 0.05f;
}

Eccentricity GetAccidentalEccentricity(const LateralRun& run, int level, const ForceCase& which, float planDimension) {
  const LayoutDesignSettings& settings = run.Settings();
  const int direction = which.direction;
  if (which.GetGroup() == WForceGroup::Seismic) {
    const float ratio = GetSeismicEccentricityRatio(run, which.diaphragm);
    const bool onlyIrregular = !run.canada || run.input.seismicRun == SeismicRun::Frequent;
    if (onlyIrregular && !IsTorsionallyIrregular(run, level, direction)) return {};
    if (run.canada) return {ratio * planDimension, 1};
    const float amplification = run.results.storeys[level - 1].torsion[direction].amplification;
    return {ratio * planDimension, run.now.cycle == 0 ? 1 : std::max(amplification, 1.0f)};
  }
  if (which.lateral != WLateralCase::Partial || !settings.HasWindCases()) return {};
  const WWindData& wind = run.structure.site.wind;
  // If the site was entered before the building was drawn, the eccentricity is 0. Then it
  // is calculated from the length of the plan.
  if (wind.flexible && wind.eccentricity[direction] > 0) return {wind.eccentricity[direction], 1};
  return {wind.eccentricityRatio[direction] * planDimension, 1};
}

// Returns the sign that makes moments of both directions positive if they rotate the plan counterclockwise.
double GetTurn(const ForceCase& which) {
  return (which.direction == 0 ? 1 : -1) * (which.side == WWindSide::Side1 ? 1 : -1);
}

class LevelAnalyser {
 public:
  LevelAnalyser(LateralRun& run, int level) : run_(run), level_(level), storey_(run.results.storeys[level - 1]) {}

  void Run() {
    std::erase_if(storey_.levelAnalyses, [](const LevelAnalysis& each) { return each.force.diaphragm == Rigid; });
    for (int direction : {0, 1})
      for (const LateralLoadCase& which : GetCases(run_, direction, Rigid))
        if (run_.results.rigidPossible[which.GetGroup()])
          if (const LoadCentre* centre = FindCentre(storey_, which)) Prepare(which, *centre);
    for (Case& each : cases_) Distribute(each);
    Place();
    for (Case& each : cases_) storey_.levelAnalyses.push_back(std::move(each.analysis));
  }

  LevelAnalysis RunAlone(const LoadCentre& loads) {
    LateralLoadCase which;
    static_cast<ForceCase&>(which) = loads.force;
    Prepare(which, loads);
    Distribute(cases_.front());
    return std::move(cases_.front().analysis);
  }

 private:
  // The largest forces on a line, towards the side of the load case and against it. The latter occur if
  // torsion exceeds the direct share of the line.
  struct Push {
    double along = 0, against = 0;

    double GetLargest() const { return std::max(along, against); }

    void Raise(const LevelAnalysis::Line& line, double factor = 1) {
      for (float torsional : line.torsional) {
        const double force = (static_cast<double>(line.direct) + torsional) * factor;
        along = std::max(along, force);
        against = std::max(against, -force);
      }
    }
  };
  struct Case {
    LateralLoadCase which;
    LevelAnalysis analysis;
    std::array<double, 2> turning{};  // torsional moments T- and T+ (eccentricity to either side), counterclockwise
    // The forces on each line parallel to the load case, due to the loads of this load case.
    std::map<int, Push> pushes;
    // The forces on each line parallel to the load case, due to perpendicular loads that rotate the building.
    std::map<int, Push> turned;
  };

  const SupportRow& GetRow(int direction, DesignRow row) {
    auto& known = rows_[direction][static_cast<size_t>(row)];
    if (!known) known = GetSupports(run_, direction, level_, row);
    return *known;
  }

  // Returns the lines perpendicular to the force. Each has its mean rigidity under forces from both sides, so that a
  // mirrored building gets the same forces: mirroring exchanges the sides.
  const SupportRow& GetBothSides(int direction, WForceGroup group) {
    auto& known = bothSides_[direction][static_cast<size_t>(group)];
    if (known) return *known;
    std::vector<Support> supports = GetRow(direction, ::GetRow(group, WWindSide::Side1)).supports;
    const std::vector<Support>& others = GetRow(direction, ::GetRow(group, WWindSide::Side0)).supports;
    for (size_t i = 0; i < supports.size(); ++i) supports[i].rigidity = (supports[i].rigidity + others[i].rigidity) / 2;
    known = SupportRow(std::move(supports));
    return *known;
  }

  // Returns the same load case in the other direction, or null if there is none.
  Case* FindPartner(const Case& one, WLoadPattern pattern) {
    const int other = 1 - one.which.direction;
    const CaseSides own = GetSides(one.which.lateral, one.which.direction), there = GetSides(one.which.lateral, other);
    const auto index = std::find(own.begin(), own.end(), one.which.side) - own.begin();
    const WWindSide side = there.sides[static_cast<size_t>(index)];
    for (Case& each : cases_)
      if (each.which.direction == other && each.which.lateral == one.which.lateral && each.which.side == side &&
          each.which.pattern == pattern)
        return &each;
    return nullptr;
  }

  void Prepare(const LateralLoadCase& which, const LoadCentre& loads) {
    Case& made = cases_.emplace_back();
    made.which = which;
    LevelAnalysis& analysis = made.analysis;
    analysis.force = which;
    analysis.total = loads.total;
    analysis.ownForce = loads.ownForce;
    analysis.upperForce = loads.total - loads.ownForce;
    analysis.loadCentre = loads.centre;
    const SupportRow& row = GetRow(which.direction, which.GetRow());
    analysis.rigidity = static_cast<float>(row.rigidity);
    analysis.rigidityCentre = static_cast<float>(row.centre);
    if (row.rigidity <= 0 && !IsNearZero(analysis.total))
      TellLostForceOfLevel(run_, level_, which.direction, analysis.total, {which.GetGroup(), WDiaphragmMode::Rigid});
    // Also correct for loads that form a couple: their total is 0, so they have a moment but no centre.
    const double inherent = loads.moment - loads.total * row.centre;
    if (!IsNearZero(analysis.total)) analysis.inherentEccentricity = static_cast<float>(inherent / analysis.total);
    SetPlan(analysis, GetPlanRange(run_, which.direction, level_, which.GetGroup()));
    const Eccentricity own = GetAccidentalEccentricity(run_, level_, which, analysis.planDimension);
    analysis.amplification = own.amplification;
    analysis.plainEccentricity = CombineWithAbove(analysis, own.plain, &LevelAnalysis::plainEccentricity);
    analysis.accidentalEccentricity =
        CombineWithAbove(analysis, own.plain * own.amplification, &LevelAnalysis::accidentalEccentricity);
    if (which.GetGroup() == WForceGroup::Seismic)
      analysis.checkedEccentricity =
          CombineWithAbove(analysis, GetSeismicEccentricityRatio(run_, Rigid) * analysis.planDimension,
                           &LevelAnalysis::checkedEccentricity);
    const double accidental = static_cast<double>(analysis.accidentalEccentricity) * analysis.total;
    analysis.torsion = {static_cast<float>(inherent - accidental), static_cast<float>(inherent + accidental)};
    for (int i : {0, 1}) made.turning[i] = analysis.torsion[i] * GetTurn(which);
  }

  // Returns the eccentricity of the total force: each force from above keeps the eccentricity of its own level.
  float CombineWithAbove(const LevelAnalysis& analysis, float own, float LevelAnalysis::*which) const {
    if (level_ >= run_.GetLevelCount()) return own;
    const LevelAnalysis* above = run_.results.storeys[level_].FindAnalysis(analysis.force);
    if (!above || IsNearZero(analysis.upperForce) || IsNearZero(analysis.total)) return own;
    return (above->*which * analysis.upperForce + own * analysis.ownForce) / analysis.total;
  }

  // Returns the torsional moments of a load case. Under the envelope methods, wind forces of both directions rotate the
  // building at the same time. Notes this in the analysis.
  std::array<double, 2> GetTurning(Case& one) {
    std::array<double, 2> turning = one.turning;
    const WLoadPattern pattern = one.which.pattern;
    if (pattern == WLoadPattern::None) return turning;
    const bool mixed = HasMixedRoofOrientations(run_.structure);
    if (pattern != WLoadPattern::B1 && !mixed) return turning;
    const WLoadPattern other = !mixed ? pattern : pattern == WLoadPattern::A1 ? WLoadPattern::B1 : WLoadPattern::A1;
    if (const Case* partner = FindPartner(one, other)) {
      const float across = partner->which.side == WWindSide::Side1 ? partner->analysis.total : -partner->analysis.total;
      one.analysis.combined = true;
      one.analysis.across = {run_.structure.blocks.HasHipRoof() ? 0 : across, across};
      one.analysis.acrossCentre = partner->analysis.rigidityCentre;
      turning[1] += partner->turning[1];
      // The figures of the codes show gable roofs only. On hip roofs, T- is the moment without the forces of the other
      // direction, since these may also relieve a line.
      turning[0] += run_.structure.blocks.HasHipRoof() ? 0 : partner->turning[0];
    }
    return turning;
  }

  void Distribute(Case& one) {
    LevelAnalysis& analysis = one.analysis;
    const int direction = one.which.direction, other = 1 - direction;
    const CaseSides there = GetSides(one.which.lateral, other);
    Case* partner = FindPartner(one, one.which.pattern);
    const WWindSide otherSide = partner ? partner->which.side : *there.begin();
    const SupportRow &along = GetRow(direction, one.which.GetRow()),
                     &across = GetBothSides(other, one.which.GetGroup());
    const double torsional = along.torsional + across.torsional;
    analysis.torsionalRigidity = static_cast<float>(torsional);
    const std::array<double, 2> turning = GetTurning(one);
    for (int i : {0, 1}) analysis.torsion[i] = static_cast<float>(turning[i] * GetTurn(one.which));
    const auto addLine = [&](const SupportRow& row, const Support& support, double direct, double turn) {
      LevelAnalysis::Line& line = analysis.lines.emplace_back();
      line.line = support.line;
      line.rigidity = static_cast<float>(support.rigidity);
      line.location = static_cast<float>(support.location);
      line.lever = static_cast<float>(support.location - row.centre);
      line.direct = static_cast<float>(direct);
      if (torsional > 0)
        for (int i : {0, 1})
          line.torsional[i] =
              static_cast<float>(turning[i] * turn * support.rigidity * (support.location - row.centre) / torsional);
      const float less = line.direct + line.torsional[0], more = line.direct + line.torsional[1];
      line.total = std::abs(less) > std::abs(more) ? less : more;
      return line;
    };
    for (const Support& support : along.supports) {
      const double direct = along.rigidity > 0 ? analysis.total * support.rigidity / along.rigidity : 0;
      one.pushes[support.line].Raise(addLine(along, support, direct, GetTurn(one.which)));
    }
    ForceCase otherCase = one.which;
    otherCase.direction = other;
    otherCase.side = otherSide;
    // Lines get the redundancy factor of their own direction later. The forces added here come from the other direction
    // and need its factor, so this ratio replaces one factor by the other.
    const float redundancy = partner ? GetRedundancy(run_, one.which) / GetRedundancy(run_, partner->which) : 1;
    for (const Support& support : across.supports) {
      const LevelAnalysis::Line line = addLine(across, support, 0, GetTurn(otherCase));
      if (partner) partner->turned[support.line].Raise(line, redundancy);
    }
  }

  // Returns the index of the same wind or earthquake from the opposite side, or `index` if there is none.
  size_t FindOpposite(size_t index) const {
    const ForceCase& one = cases_[index].which;
    size_t found = index;
    for (size_t i = 0; i < cases_.size(); ++i) {
      const ForceCase& each = cases_[i].which;
      if (each.direction != one.direction || each.GetGroup() != one.GetGroup() || each.side == one.side) continue;
      const bool better = each.lateral == GetOppositeCase(one.lateral) && each.pattern == one.pattern;
      if (found == index || better) found = i;
      if (better) break;
    }
    return found;
  }

  void Place() {
    LateralRun::LineForces forces(cases_.size());
    const auto raise = [&](size_t which, int line, double force) {
      double& largest = forces[which][line];
      largest = std::max(largest, force);
    };
    for (size_t i = 0; i < cases_.size(); ++i) {
      const size_t opposite = FindOpposite(i);
      for (const std::map<int, Push>* pushes : {&cases_[i].pushes, &cases_[i].turned})
        for (const auto& [line, push] : *pushes) {
          raise(i, line, push.along);
          raise(opposite, line, push.against);
        }
      // Share of each wind force if wind acts in both directions at once, from any side of each: ASCE 7
      // figure 27.3-8, cases 3 and 4; NBC 4.1.7.9.
      constexpr double ofEach = 0.75;
      if (cases_[i].which.GetGroup() == WForceGroup::Wind && HasWindBothWays(run_.Settings()))
        for (const auto& [line, push] : cases_[i].pushes) {
          const double turned =
              std::max(cases_[i].turned[line].GetLargest(), cases_[opposite].turned[line].GetLargest());
          raise(i, line, ofEach * (push.along + turned));
          raise(opposite, line, ofEach * (push.against + turned));
        }
      if (cases_[i].which.GetGroup() == WForceGroup::Seismic) KeepTorsion(cases_[i].analysis);
    }
    run_.shares = forces;
    for (size_t i = 0; i < run_.otherShares.size(); ++i)
      for (const auto& [line, force] : run_.otherShares[i]) raise(i, line, force);
    for (size_t i = 0; i < cases_.size(); ++i) {
      const float factor = GetLoadFactor(run_.Settings(), cases_[i].which.GetGroup());
      for (const auto& [line, force] : forces[i])
        AddLineForce(run_, line, level_, cases_[i].which, WLoadStage::Given, force * factor);
    }
  }

  // Stores the line forces that the check of torsion needs. They include accidental torsion without amplification, even
  // if the design needs no accidental torsion.
  void KeepTorsion(const LevelAnalysis& analysis) {
    for (const LevelAnalysis::Line& line : analysis.lines)
      if (run_.structure.lines[line.line].GetOrientation() == GetLineOrientation(analysis.force.direction))
        KeepTorsion(analysis, line);
  }
  void KeepTorsion(const LevelAnalysis& analysis, const LevelAnalysis::Line& line) {
    const double perMoment =
        analysis.torsionalRigidity > 0 ? line.rigidity * line.lever / analysis.torsionalRigidity : 0;
    const auto getForce = [&](int sign) {
      const float ea = static_cast<float>(sign) * analysis.checkedEccentricity;
      return static_cast<float>(line.direct + (analysis.inherentEccentricity + ea) * analysis.total * perMoment);
    };
    const float more = getForce(1), less = getForce(-1);
    const bool positive = std::abs(more) >= std::abs(less);
    const size_t side = analysis.force.side == WWindSide::Side1 ? 1 : 0;
    run_.results.lines[line.line].torsion[level_ - 1][side] = {positive ? 0 : 1, positive ? more : less,
                                                               positive ? less : more};
  }

  LateralRun& run_;
  int level_;
  StoreyResults& storey_;
  std::vector<Case> cases_;
  std::array<std::array<std::optional<SupportRow>, 4>, 2> rows_;
  std::array<std::array<std::optional<SupportRow>, 2>, 2> bothSides_;
};
}  // namespace

void RemoveLineDesignLoads(LateralRun& run, int level) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    DeleteLineForces(run, line, level, Rigid);
}

void AnalyseLevel(LateralRun& run, int level) {
  LevelAnalyser(run, level).Run();
  for (int direction : {0, 1})
    for (WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic})
      if (run.results.rigidPossible[group]) CheckReach(run, level, direction, group, Rigid);
}

LevelAnalysis AnalyseForce(LateralRun& run, int level, const LoadCentre& loads) {
  return LevelAnalyser(run, level).RunAlone(loads);
}

// Adds accidental torsion under flexible diaphragms. Since there are no rigidities,
// lines share it by the size of their forces.
void AddFlexibleTorsion(LateralRun& run, int level) {
  constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
  StoreyResults& storey = run.results.storeys[level - 1];
  std::erase_if(storey.levelAnalyses, [](const LevelAnalysis& each) { return each.force.diaphragm == Flexible; });
  for (int direction : {0, 1}) {
    for (const LateralLoadCase& which : GetCases(run, direction, Flexible)) {
      const bool seismic = run.canada && which.GetGroup() == WForceGroup::Seismic;
      if (!seismic && which.lateral != WLateralCase::Partial) continue;
      std::vector<Support> supports;
      double sum = 0;
      for (int line : run.GetLines(direction)) {
        const float force = GetCaseForce(run.loads.lines[line].forces, level, which, WLoadStage::Assembled);
        if (IsNearZero(force)) continue;
        supports.push_back({line, run.GetLocation(line, level), std::abs(force)});
        sum += force;
      }
      const SupportRow row(std::move(supports));
      if (row.supports.empty() || row.torsional <= 0) continue;
      LevelAnalysis analysis;
      analysis.force = which;
      analysis.total = analysis.ownForce = static_cast<float>(sum);
      analysis.rigidity = static_cast<float>(row.rigidity);
      analysis.loadCentre = analysis.rigidityCentre = static_cast<float>(row.centre);
      analysis.torsionalRigidity = static_cast<float>(row.torsional);
      SetPlan(analysis, GetPlanRange(run, direction, level, which.GetGroup()));
      analysis.accidentalEccentricity = analysis.plainEccentricity =
          GetAccidentalEccentricity(run, level, which, analysis.planDimension).plain;
      const double torsion = sum * analysis.accidentalEccentricity;
      analysis.torsion = {static_cast<float>(-torsion), static_cast<float>(torsion)};
      for (const Support& support : row.supports) {
        WLoad& force = *FindCaseForce(run.loads.lines[support.line].forces, level, which, WLoadStage::Assembled);
        const float direct = force.GetMagnitude(WLoadEnd::Start);
        const double turned = torsion * support.rigidity * (support.location - row.centre) / row.torsional;
        force.SetMagnitudes(direct + std::copysign(static_cast<float>(turned), direct));
        analysis.lines.push_back({support.line,
                                  static_cast<float>(support.rigidity),
                                  static_cast<float>(support.location),
                                  direct,
                                  {static_cast<float>(-turned), static_cast<float>(turned)},
                                  force.GetMagnitude(WLoadEnd::Start),
                                  static_cast<float>(support.location - row.centre)});
      }
      storey.levelAnalyses.push_back(std::move(analysis));
    }
  }
}
