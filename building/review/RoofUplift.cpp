#include "building/review/RoofUplift.h"

#include <algorithm>
#include <array>

#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"

namespace {

// True if a block in which `isMeant` holds stands at a place along a load. `along`: coordinate of that place.
bool HasBlockAt(const WStructure& structure, const WLoad& load, float along, auto&& isMeant) {
  const int axis = load.GetLineOrientation() == WLineOrientation::ConstantX ? 1 : 0, across = 1 - axis;
  const float slack = GetMostFromSide();
  return std::ranges::any_of(structure.blocks, [&](const WBlock* block) {
    const WPoint low = block->GetLow(), high = block->GetHigh();
    return isMeant(*block) && along >= low[axis] - DefaultTolerance && along <= high[axis] + DefaultTolerance &&
           load.GetConstant() > low[across] - slack && load.GetConstant() < high[across] + slack;
  });
}

// True if the load acts there on a wall below a roof, and not only below another storey.
bool LiftsRoofAt(const WStructure& structure, const WLoad& load, float along) {
  const int level = load.GetLevel();
  return HasBlockAt(structure, load, along, [&](const WBlock& block) { return block.GetTopStoreyIndex() == level; }) ||
         !HasBlockAt(structure, load, along, [&](const WBlock& block) { return block.GetTopStoreyIndex() > level; });
}

float GetUpliftBelowRoofs(const WStructure& structure, const WLoad& load) {
  if (load.GetDistribution() == WDistribution::Point)
    return LiftsRoofAt(structure, load, load.GetStart()) ? load.GetTotal() : 0;
  const int axis = load.GetLineOrientation() == WLineOrientation::ConstantX ? 1 : 0;
  std::vector<float> borders{load.GetStart(), load.GetEnd()};
  for (const WBlock* block : structure.blocks)
    for (const float side : {block->GetLow()[axis], block->GetHigh()[axis]})
      if (side > load.GetStart() && side < load.GetEnd()) borders.push_back(side);
  std::ranges::sort(borders);
  const float width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
  float sum = 0;
  for (size_t i = 1; i < borders.size(); ++i) {
    const float from = borders[i - 1], to = borders[i];
    if (LiftsRoofAt(structure, load, (from + to) / 2))
      sum += (load.GetMagnitudeAt(from) + load.GetMagnitudeAt(to)) / 2 * (to - from) * width;
  }
  return sum;
}

}  // namespace

float GetMostFromSide() {
  return Inches(24);
}

float GetUpliftBelowRoofs(const LateralRun& run) {
  float sum = 0;
  for (const RunLoads::Line& line : run.loads.lines) {
    // Winds from opposite sides don't blow at the same time, so only the greater of their uplifts counts.
    float always = 0;
    std::array<float, 2> bySide{};
    for (const WLoad* load : line.forces) {
      if (load->GetLoadType() != WLoadType::WindUplift || load->GetStage() != WLoadStage::Given) continue;
      const WWindSide side = load->GetWindSide();
      const bool ofOneSide = side == WWindSide::Side0 || side == WWindSide::Side1;
      (ofOneSide ? bySide.at(side == WWindSide::Side1 ? 1 : 0) : always) += GetUpliftBelowRoofs(run.structure, *load);
    }
    sum += always + std::ranges::max(bySide);
  }
  return sum;
}

bool IsWindKnown(const LateralRun& run) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::WindShear && load.GetOrigin() == WLoadOrigin::Generated;
  };
  return run.canada || run.structure.loads.FindMatch(isGenerated) ||
         !AreEqual(run.structure.site.wind.speed, WWindData().speed);
}
