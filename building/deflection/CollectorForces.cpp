#include "building/deflection/CollectorForces.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "building/deflection/TorsionRules.h"
#include "building/forces/EnteredForces.h"
#include "building/forces/LineForces.h"
#include "building/forces/RigidForces.h"
#include "building/lateral/Discontinuity.h"
#include "building/lateral/Overstrength.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/PlanShape.h"
#include "common/units/Tolerances.h"

StoreyResults::Diaphragm GetDiaphragmForce(float forces, float weights, float weight, float sds, float importance) {
  StoreyResults::Diaphragm diaphragm;
  if (weights <= 0) return diaphragm;
  diaphragm.force = forces / weights * weight;
  diaphragm.least = 0.2f * sds * importance * weight;
  diaphragm.greatest = 0.4f * sds * importance * weight;
  diaphragm.design = std::min(std::max(diaphragm.force, diaphragm.least), diaphragm.greatest);
  return diaphragm;
}

namespace {
enum Category { A = 0, B = 1, C = 2 };

class CollectorForces {
 public:
  CollectorForces(LateralRun& run, int level, int direction, DesignRow row, WDiaphragmMode diaphragm,
                  bool hasIrregularShape)
      : run_(run),
        level_(level),
        direction_(direction),
        row_(row),
        diaphragm_(diaphragm),
        hasIrregularShape_(hasIrregularShape) {
    for (int line : run.GetLines(direction)) {
      if (run.At(line, level).GetSheathedLength(row) > DefaultTolerance)
        lines_.push_back({line, run.GetLocation(line, level), GetForce(line, level), GetForce(line, level + 1)});
      else if (const float force = GetForce(line, level + 1); force > 0)
        ended_.push_back({line, run.GetLocation(line, level + 1), 0, force});
    }
    std::ranges::stable_sort(lines_, {}, &Line::location);
    std::vector<int> lines;
    for (const Line& line : lines_) lines.push_back(line.line);
    ForceCase which;
    which.lateral = static_cast<WLateralCase>(row);
    which.direction = direction;
    which.side = GetSide(row);
    which.diaphragm = diaphragm;
    entered_ = GetEnteredForces(run, level, which, lines);
  }

  void Run() {
    // ASCE 7 12.3.4.1: the redundancy factor is 1 where overstrength counts. The forces of the shear lines already
    // contain a redundancy factor, so the overstrength factor is divided by it.
    const float overstrength = run_.seismicCategory == A || ended_.empty()
                                   ? 1
                                   : GetOverstrengthFactor(run_.structure.site.seismic.system, diaphragm_) /
                                         std::max(run_.results.redundancy(direction_, diaphragm_), 1.0f);
    // ASCE 7 12.3.3.4: in categories D and higher, collector forces increase by 25 % if the building is irregular.
    const float more = run_.seismicCategory > C && IsIrregular() ? 1.25f : 1;
    const std::vector<Collected> collected =
        diaphragm_ == WDiaphragmMode::Rigid ? ShareRigidly(overstrength) : ShareFlexibly(overstrength);
    for (const Collected& each : collected) {
      const DesignRow row = each.isOpposite ? GetOpposite(row_) : row_;
      float& known = run_.At(each.line, level_).collectorForce(row, diaphragm_);
      known = std::copysign(std::max(std::abs(known), each.force * more), known);
    }
  }

 private:
  struct Line {
    int line = -1;
    float location = 0, force = 0, above = 0;
  };
  struct Collected {
    int line = -1;
    float force = 0;
    // True if the force acts against the earthquake: it is stored as a force of the earthquake from the other side.
    bool isOpposite = false;
  };

  float GetForce(int line, int level) const {
    return level > run_.GetLevelCount() ? 0 : std::abs(run_.At(line, level).force(row_, diaphragm_));
  }

  // Returns the factor on the forces of shear lines: load factor times redundancy factor. The
  // diaphragm's own force has no redundancy factor.
  float GetDesignFactor() const {
    return run_.Settings().seismicLoadFactor * std::max(run_.results.redundancy(direction_, diaphragm_), 1.0f);
  }

  // Returns the design force of the diaphragm over `ownForce`, which the mass of the storey causes. 1 in
  // categories A and B, where no more is required.
  float GetDiaphragmRatio(float ownForce) const {
    const auto& storey = run_.results.storeys[static_cast<size_t>(level_ - 1)];
    const float design = storey.diaphragm[static_cast<size_t>(direction_)].design * run_.Settings().seismicLoadFactor;
    return run_.seismicCategory <= B || IsNearZero(ownForce) || design <= 0 ? 1 : design / ownForce;
  }

  // Returns the reaction of the outermost shear line `last` to a unit force at `tip`, which lies beyond that line. The
  // floor cantilevers over `last`; its other support is the nearest line that doesn't stand close to `last`.
  float GetLeverage(size_t last, float tip) const {
    float arm = std::numeric_limits<float>::infinity();
    for (const Line& line : lines_)
      if (const float each = std::abs(line.location - lines_[last].location); each > GetUsualReach())
        arm = std::min(arm, each);
    return 1 + std::abs(tip - lines_[last].location) / arm;
  }

  // Returns the force that each line takes over from lines with shear walls on the level above but none on this one.
  // The nearest lines on both sides share that force.
  std::vector<float> GetTransferred() const {
    std::vector<float> transferred(lines_.size());
    for (const Line& ended : ended_) {
      size_t next = 0;
      while (next < lines_.size() && lines_[next].location < ended.location) ++next;
      if (lines_.empty()) break;
      if (next == 0 || next == lines_.size()) {
        const size_t last = next == 0 ? 0 : next - 1;
        transferred[last] += ended.above * GetLeverage(last, ended.location);
        continue;
      }
      const Line &low = lines_[next - 1], &high = lines_[next];
      const float share = (ended.location - low.location) / (high.location - low.location);
      transferred[next - 1] += (1 - share) * ended.above;
      transferred[next] += share * ended.above;
    }
    return transferred;
  }

  std::vector<Collected> ShareFlexibly(float overstrength) const {
    const std::vector<float> transferred = GetTransferred();
    const float factor = GetDesignFactor();
    std::vector<float> own;
    std::vector<Collected> collected;
    float sum = 0;
    for (size_t i = 0; i < lines_.size(); ++i) {
      collected.push_back({lines_[i].line, factor * static_cast<float>(entered_.byLine[i]) + lines_[i].above});
      own.push_back(std::max(lines_[i].force - transferred[i] - collected[i].force, 0.0f));
      sum += own.back();
    }
    const float ratio = GetDiaphragmRatio(sum);
    for (size_t i = 0; i < lines_.size(); ++i) collected[i].force += own[i] * ratio + transferred[i] * overstrength;
    return collected;
  }

  // Returns the forces of the lines under a rigid diaphragm. These include lines perpendicular to the seismic force,
  // and forces against it. Torsion may load a line more than an earthquake in the direction of that line does.
  std::vector<Collected> ShareRigidly(float overstrength) const {
    const LoadCentre* found = nullptr;
    for (const LoadCentre& each : run_.results.storeys[static_cast<size_t>(level_ - 1)].loadCentres)
      if (each.force.direction == direction_ && each.force.GetGroup() == WForceGroup::Seismic &&
          each.force.GetRow() == row_)
        found = &each;
    if (!found) return {};
    LoadCentre loads = *found;
    const float factor = GetDesignFactor();
    const double generated = loads.ownForce - entered_.force;
    const double more = GetDiaphragmRatio(static_cast<float>(std::abs(generated)) * factor) - 1;
    loads.total += static_cast<float>(more * generated);
    loads.moment += more * (static_cast<double>(loads.ownForce) * loads.ownCentre - entered_.moment);
    const float sign = loads.total < 0 ? -1.0f : 1.0f;
    for (const Line& ended : ended_) {
      const float force = sign * ended.above / factor * (overstrength - 1);
      loads.total += force;
      loads.moment += static_cast<double>(force) * ended.location;
    }
    if (!IsNearZero(loads.total)) loads.centre = static_cast<float>(loads.moment / loads.total);
    std::vector<Collected> collected;
    for (const LevelAnalysis::Line& line : AnalyseForce(run_, level_, loads).lines)
      for (const float torsional : line.torsional)
        if (const float force = line.direct + torsional; force != 0)
          collected.push_back({line.line, std::abs(force) * factor, force * sign < 0});
    return collected;
  }

  // True if the building is irregular, on whichever level and in whichever direction that was found.
  bool IsIrregular() const {
    return !ended_.empty() || hasIrregularShape_ ||
           run_.structure.site.seismic.HasIrregularity(SiteIrregularity::InPlaneOffset) ||
           (diaphragm_ == WDiaphragmMode::Rigid && FindTorsionalIrregularity(run_).any);
  }

  LateralRun& run_;
  const int level_, direction_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  const bool hasIrregularShape_;
  std::vector<Line> lines_, ended_;  // lines of this level, sorted by location; lines that end above it
  EnteredForces entered_;
};

void FindDiaphragmForces(LateralRun& run, int level) {
  const std::vector<StoreySeismicForces>& storeys = run.results.seismic.storeys;
  if (static_cast<size_t>(level) > storeys.size()) return;
  const WSeismicSite site(run.structure.site, run.Settings(), run.input.seismicRun);
  for (size_t direction : {0u, 1u}) {
    float forces = 0, weights = 0;
    for (size_t above = static_cast<size_t>(level - 1); above < storeys.size(); ++above) {
      forces += storeys[above].directions[direction].force;
      weights += storeys[above].weight;
    }
    run.results.storeys[static_cast<size_t>(level - 1)].diaphragm[direction] =
        GetDiaphragmForce(forces, weights, storeys[static_cast<size_t>(level - 1)].weight,
                          run.results.seismic.baseShear[direction].unlimitedSds, site.GetImportanceFactorByCode());
  }
}
}  // namespace

void ComputeCollectorForces(LateralRun& run, int level) {
  FindDiaphragmForces(run, level);
  for (LineResults& line : run.results.lines) {
    LineLevelResults& own = line.levels[static_cast<size_t>(level - 1)];
    own.collectorForce = own.force;
  }
  const bool hasIrregularShape =
      run.seismicCategory > C && (HasIrregularPlan(run.structure, run.outlines, run.Settings()) ||
                                  HasWallEndAboveNoWall(run.structure, run.Settings()));
  for (int direction : {0, 1})
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
      for (WDiaphragmMode diaphragm : Diaphragms)
        CollectorForces(run, level, direction, row, diaphragm, hasIrregularShape).Run();
}
