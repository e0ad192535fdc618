// What the design keeps of the forces at wall ends, and whether the products there carry them.
#include "building/overturning/HolddownResults.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "building/lateral/DesignSteps.h"
#include "building/lateral/PieceEnds.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

void AssignEndForcesToSegments(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  const auto write = [](SegmentEndForces& end, const AnchorPlace& place, int product) {
    end.tension = std::max(place.total, 0.0f);
    end.compression = std::max(-place.total, 0.0f);
    end.dead = (place.dead + place.deadAbove) * (place.deadFactor + place.ev);
    end.restrained = place.held;
    end.holddown = place.held ? product : NoRestraint;
  };
  for (const RunLoads::Line& line : run.loads.lines) {
    for (DesignRow row : DesignRows) {
      for (AnchorageUse use : {AnchorageUse::Strength, AnchorageUse::Deflection}) {
        for (const AnchorPlace& place : line.anchorage.at(level - 1).Get(row, diaphragm, use).places) {
          if (place.IsPost()) continue;
          SegmentCase& own = run.results.walls[place.wall].segments[place.segment].cases(row, diaphragm);
          const int product = GetPieceEnd(run, place.wall, place.segment, place.end, GetGroup(row)).product;
          write((use == AnchorageUse::Strength ? own.ends : own.deflectionEnds)[place.end], place, product);
        }
      }
    }
  }
}

namespace {
constexpr float AgainstNothing = 10000;  // the ratio of a force to no capacity

float GetNegligibleForce() {
  return ToInternalForce(0.5f, Imperial, Scale::Pound);
}

class ResultWriter {
 public:
  ResultWriter(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm)
      : run_(run), line_(line), level_(level), row_(row), diaphragm_(diaphragm) {}

  void Write(const AnchorPlace& place) {
    if (std::abs(place.shear) + std::abs(place.shearAbove) + std::abs(place.uplift) < GetNegligibleForce()) return;
    HolddownResult result;
    result.row = row_;
    result.diaphragm = diaphragm_;
    result.level = level_;
    result.line = line_;
    result.wall = place.wall;
    result.fromLevel = place.fromLevel;
    SetPlace(result, place.position, place.plane);
    const float dead = place.dead + place.deadAbove;
    result.shear = place.shear * place.overturningFactor;
    result.carried = place.shearAbove * place.overturningFactor;
    result.uplift = place.uplift * place.upliftFactor;
    result.dead = dead * place.deadFactor;
    result.vertical = -dead * place.ev;
    result.overturningFactor = place.overturningFactor;
    result.total = place.total;
    result.overstrengthTotal = place.overstrengthTotal;
    result.held = place.held;
    result.note = place.note;
    if (!place.IsPost()) CheckEnd(result, place);
    run_.results.holddowns.push_back(result);
  }

 private:
  void SetPlace(HolddownResult& result, float along, float plane) const {
    const bool alongY = run_.structure.lines[line_].GetOrientation() == WLineOrientation::ConstantX;
    result.x = alongY ? plane : along;
    result.y = alongY ? along : plane;
  }

  void CheckEnd(HolddownResult& result, const AnchorPlace& place) const {
    const PieceEnd held = GetPieceEnd(run_, place.wall, place.segment, place.end, GetGroup(row_));
    result.opening = held.opening;
    // Of the wall, or of the opening: a piece starts at its far edge.
    result.end = (place.end == 0) == (held.opening < 0) ? WEndSide::Near : WEndSide::Far;
    if (!place.held) return;  // the wall is as weak as that makes it
    result.product = held.product;
    if (result.total <= GetNegligibleForce()) return;
    HolddownResult::Check& check = result.tension;
    check.demand = result.total;
    check.capacity = held.holddown && !held.capacity.deeperPost ? held.capacity.capacity : 0;
    if (!held.holddown)
      check.missing = HolddownResult::Check::Missing::NoProduct;
    else if (check.capacity <= 0)
      check.missing = HolddownResult::Check::Missing::NoCapacity;
    check.ratio = check.capacity > 0 ? check.demand / check.capacity : AgainstNothing;
    check.status = check.ratio <= 1 + DefaultTolerance ? CheckStatus::Passed : CheckStatus::Failed;
  }

  LateralRun& run_;
  int line_, level_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
};
}  // namespace

void WriteHolddownResults(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  std::erase_if(run.results.holddowns,
                [&](const HolddownResult& result) { return result.level == level && result.diaphragm == diaphragm; });
  for (int line = 0; line < static_cast<int>(run.loads.lines.size()); ++line)
    for (DesignRow row : DesignRows)
      for (const AnchorPlace& place :
           run.loads.lines[line].anchorage.at(level - 1).Get(row, diaphragm, AnchorageUse::Strength).places)
        ResultWriter(run, line, level, row, diaphragm).Write(place);
}

namespace {
// Of the forces at one place under wind or earthquakes the largest tension governs.
void MarkGoverning(std::vector<HolddownResult>& results) {
  const auto getPlace = [](const HolddownResult& result) {
    return std::tuple(result.level, result.line, result.diaphragm, GetGroup(result.row), result.wall, result.opening,
                      result.end,
                      result.end == WEndSide::Unset ? std::pair(result.x, result.y) : std::pair(0.0f, 0.0f));
  };
  std::map<decltype(getPlace(results[0])), HolddownResult*> governing;
  for (HolddownResult& result : results) {
    result.governs = false;
    HolddownResult*& largest = governing[getPlace(result)];
    if (!largest || result.total > largest->total + DefaultTolerance) largest = &result;
  }
  for (auto& [place, result] : governing) result->governs = result->total > 0;
}

void Tell(LateralRun& run, const HolddownResult& result) {
  using Missing = HolddownResult::Check::Missing;
  const auto fail = [&](FindingCode code, const HolddownResult::Check& check) {
    run.Fail(code, result.level, result.line, result.wall, {check.demand, check.capacity});
  };
  if (result.tension.status == CheckStatus::Failed)
    fail(result.tension.missing == Missing::NoCapacity ? FindingCode::HolddownUnchecked : FindingCode::HolddownFailed,
         result.tension);
}
}  // namespace

// Each place once, with the largest of its forces.
void CheckHolddowns(LateralRun& run) {
  MarkGoverning(run.results.holddowns);
  for (const HolddownResult& result : run.results.holddowns)
    if (result.governs) Tell(run, result);
}
