#include "connection/module/plates/Washer.h"

#include <numbers>

#include "connection/module/details/DowelSizes.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace WasherText {
enum : int {
  Sizes = 1060,
  Square,
  Round,
  MinimumUsed,
  MinimumTooLarge,
  Remedy,
  Resistances,
  RequiredTooLarge,
  SmallestUsed,
  Checked,
  PassesEdge = 1079
};
}

constexpr float QuarterPi = std::numbers::pi_v<float> / 4;
constexpr float ShearPlateWasherThickness = 6.4f;

// The least washers for each bolt diameter in mm, in the order of BoltDiameters. `size` and `thickness` are for bolts
// without tension, `loadedSize` and `loadedThickness` for bolts under a pull-out load.
constexpr struct LeastWasher {
  float size, thickness, loadedSize, loadedThickness;
} LeastWashers[] = {{17.5f, 3, 50, 5}, {25, 3, 55, 5}, {35, 3, 65, 5}, {45, 4, 70, 6},
                    {50, 4, 75, 6},    {60, 4, 85, 8}, {65, 4, 90, 8}};

Washer GetLeastWasher(const WasherDemand& demand) {
  size_t index = 0;
  while (index + 1 < std::size(LeastWashers) && BoltDiameters[index].size < demand.boltDiameter - 0.01f) ++index;
  const LeastWasher& least = LeastWashers[index];
  Washer washer{.size = least.size, .thickness = least.thickness, .load = demand.load};
  if (demand.forShearPlate) {
    washer.size = least.loadedSize + (IsSameSize(demand.boltDiameter, Inch * 7 / 8) ? 5 : 0);
    washer.thickness = ShearPlateWasherThickness;
  } else if (!IsNil(demand.load) && !demand.seatMomentOnly) {
    washer.size = least.loadedSize;
    washer.thickness = least.loadedThickness;
  }
  return washer;
}

// Returns a size rounded up for display. Washers of the displayed size are large enough, and the
// spacing of the bolts leaves room for them.
std::string RoundUp(const JointReport& report, float mm, JointQuantity quantity) {
  return report.Length(report.settings.formats.RoundUp(mm, quantity), quantity);
}

}  // namespace

float GetLeastWasherSize(float boltDiameter) {
  return GetLeastWasher({.boltDiameter = boltDiameter, .load = 1}).size;
}

Washer DesignWasher(const WasherDemand& demand, const ModuleSettings& settings) {
  Washer washer = GetLeastWasher(demand);
  const auto fits = [&] {
    washer.passesEdge = washer.size > demand.roomAtEdge + ModuleTolerance;
    return !washer.passesEdge && washer.size <= demand.maxSize + ModuleTolerance;
  };
  washer.adequate = fits();
  if (!washer.adequate || IsNil(demand.load)) return washer;

  const float hole = QuarterPi * demand.holeDiameter * demand.holeDiameter;
  const float leastSize = washer.size;
  const float neededArea = demand.load * 1000 / demand.bearingStrength + hole;
  washer.size = std::max(leastSize, std::sqrt(neededArea / QuarterPi));
  if (!fits()) {
    washer.square = true;
    washer.size = std::max(leastSize, std::sqrt(neededArea));
    washer.adequate = fits();
    if (!washer.adequate) return washer;
  }
  const float area = (washer.square ? 1 : QuarterPi) * washer.size * washer.size - hole;
  washer.bearingResistance = area * demand.bearingStrength / 1000;

  // The part of the washer outside the nut acts as a cantilever. It resists its plastic moment, like the other plates.
  const float overhang = (washer.size - demand.headSize) / 2;
  const float perSquareThickness = settings.steelBendingFactor * demand.Fy * area / (2 * overhang * overhang) / 1000;
  washer.thickness = std::max(washer.thickness, std::sqrt(demand.load / perSquareThickness));
  washer.bendingResistance = perSquareThickness * washer.thickness * washer.thickness;
  return washer;
}

void Washer::WriteSizeLine(JointReport& report, int indent) const {
  report.Line(indent, WasherText::Sizes, ModuleText(square ? WasherText::Square : WasherText::Round),
              RoundUp(report, size, JointQuantity::PlateSize),
              RoundUp(report, thickness, JointQuantity::PlateThickness));
}

void Washer::WriteReport(JointReport& report, int indent) const {
  const bool loaded = !IsNil(load);
  if (passesEdge) {
    report.Line(indent, WasherText::PassesEdge, RoundUp(report, size, JointQuantity::PlateSize));
  } else if (!adequate) {
    report.Line(indent, loaded ? WasherText::RequiredTooLarge : WasherText::MinimumTooLarge,
                RoundUp(report, size, JointQuantity::PlateSize));
    report.Line(indent + 3, WasherText::Remedy);
  } else if (!report.options.steelDesign) {
    report.Line(indent, loaded ? WasherText::Checked : WasherText::SmallestUsed);
  } else if (loaded) {
    report.Line(indent, WasherText::Resistances, report.Force(load), report.Force(bearingResistance),
                report.Force(bendingResistance));
  } else {
    report.Line(indent, WasherText::MinimumUsed);
  }
}
