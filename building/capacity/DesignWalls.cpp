// The design of segmented walls in the US: what the user left open is chosen, from light to heavy.
#include <algorithm>
#include <cmath>

#include "building/capacity/UsWallStrength.h"
#include "building/framing/Fasteners.h"
#include "building/framing/StandardSizes.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/StepFunctions.h"
#include "common/units/Tolerances.h"

namespace {
template <class Value>
std::vector<Value> GetCandidates(Value entered, bool open, std::span<const Value> all) {
  return open ? std::vector<Value>(all.begin(), all.end()) : std::vector<Value>{entered};
}

// Every way to build the wall that its entries admit. The first passing one is taken.
std::vector<WallConstruction> ListConstructions(const WallConstruction& entered) {
  const SheathingSide& side = entered.sides[0];
  const bool alike = entered.sides[0] == entered.sides[1];
  constexpr float sparse[] = {24, 19.2f, 16, 12};
  constexpr int nails[] = {8, 10};
  std::vector<WallConstruction> all;
  for (float studs : GetCandidates<float>(entered.studSpacing, entered.studSpacing <= 0, sparse))
    for (float edge : GetCandidates<float>(side.fastening.edgeSpacing, side.fastening.edgeSpacing == 0,
                                           GetEdgeSpacings(side.fastening.kind)))
      for (float thickness :
           GetCandidates<float>(side.sheathing.thickness, side.sheathing.thickness == 0, GetStandardThicknesses()))
        for (int nail : GetCandidates<int>(side.fastening.size, side.fastening.size == INailing::UnknownSize, nails)) {
          WallConstruction& one = all.emplace_back(entered);
          one.studSpacing = studs;
          one.sides[0].fastening.edgeSpacing = edge;
          one.sides[0].fastening.size = nail;
          one.sides[0].sheathing.thickness = thickness;
          if (side.fastening.fieldSpacing <= 0) one.sides[0].fastening.fieldSpacing = 12;
          if (alike) one.sides[1] = one.sides[0];
        }
  return all;
}

class WallDesigner {
 public:
  WallDesigner(LateralRun& run, int wall, int line, DesignRow row, WDiaphragmMode diaphragm)
      : run_(run),
        wall_(*run.structure.walls[wall]),
        results_(run.results.walls[wall]),
        index_(wall),
        row_(row),
        diaphragm_(diaphragm),
        rules_(run.GetPieceRules(line, wall_.level)) {}

  void Run() {
    WallDesign& design = results_.designs(row_, diaphragm_);
    if (!Includes(design.parts, DesignParts::Shear)) return;
    if (run_.canada || wall_.type != WallType::Segmented) {
      design.shear = CheckStatus::NotChecked;
      run_.Fail(FindingCode::WallUnchecked, wall_.level, -1, index_);
      return;
    }
    WallDesign best = Check(design, design.construction);
    if (best.shear != CheckStatus::Passed && !run_.now.lastCycle)
      for (const WallConstruction& construction : ListConstructions(design.construction)) {
        const WallDesign tried = Check(design, construction);
        if (tried.shear == CheckStatus::Passed || tried.unitCapacity > best.unitCapacity) best = tried;
        if (best.shear == CheckStatus::Passed) break;
      }
    design = best;
  }

 private:
  // Each piece against its unit shear, from either side.
  WallDesign Check(const WallDesign& before, const WallConstruction& construction) {
    WallDesign design = before;
    design.made = true;
    design.construction = construction;
    design.capacity = design.ratio = design.force = 0;
    float length = 0;
    for (const SegmentResults& segment : results_.segments) {
      const SegmentCase& own = segment.cases(row_, diaphragm_);
      if (!own.counts) continue;
      const WallStrength strength = GetPieceStrength(wall_, construction, segment.index, GetGroup(row_), rules_);
      const float opposite = std::abs(segment.cases(GetOpposite(row_), diaphragm_).designShear);
      const float demand = std::max(std::abs(own.designShear), opposite);
      const float ratio = strength.capacity > 0 ? demand / strength.capacity : demand > DefaultTolerance ? 1e6f : 0;
      design.capacity += strength.capacity * own.length;
      design.force += std::abs(own.designShear) * own.length;
      length += own.length;
      if (ratio < design.ratio && length > own.length) continue;
      design.ratio = ratio;
      design.governingSegment = segment.index;
      design.resistance = strength.capacity;
      design.unitShear = demand;
      design.sides = strength.sides;
      design.sideRule = strength.rule;
    }
    design.unitCapacity = length > 0 ? design.capacity / length : 0;
    design.shear = length > 0 && design.ratio <= 1 + DefaultTolerance ? CheckStatus::Passed : CheckStatus::Failed;
    return design;
  }

  LateralRun& run_;
  const WShearWall& wall_;
  WallResults& results_;
  int index_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  PieceRules rules_;
};
}  // namespace

void DesignWalls(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (int wall : run.GetShearWalls(line, level))
      for (DesignRow row : DesignRows) WallDesigner(run, wall, line, row, diaphragm).Run();
}

SegmentResistance GetSegmentResistance(const LateralRun& run, int wall, int segment, const WallDesign& design,
                                       DesignRow row, WDiaphragmMode) {
  const WShearWall& own = *run.structure.walls[wall];
  SegmentResistance result;
  if (run.canada || own.type != WallType::Segmented) return result;
  const PieceRules rules = run.GetPieceRules(FindLineOfWall(run.structure.lines, wall), own.level);
  result.unitResistance = GetPieceStrength(own, design.construction, segment, GetGroup(row), rules).capacity;
  return result;
}
