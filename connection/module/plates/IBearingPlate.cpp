#include "connection/module/plates/IBearingPlate.h"

#include <algorithm>

#include "connection/module/host/IMember.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace BearingText {
constexpr CodeText Heading{1046, 1047}, Resistances{1048, 1049};
constexpr int BendingFormula = 1076;
}  // namespace BearingText
constexpr int SupportedSides = 2;

float GetLeastThickness(const ModuleSettings& settings) {
  return settings.IsUS() ? Inch / 4 : settings.minPlateThickness;
}

struct SideRatio {
  float ratio, coefficient;
};
float Interpolate(std::span<const SideRatio> table, float ratio) {
  for (size_t i = 1; i < table.size(); ++i) {
    const SideRatio &low = table[i - 1], &high = table[i];
    if (ratio <= high.ratio)
      return std::lerp(low.coefficient, high.coefficient, (ratio - low.ratio) / (high.ratio - low.ratio));
  }
  return table.back().coefficient;
}

}  // namespace

float GetWoodBearingStrength(const IMember& member, int duration, const ModuleSettings& settings) {
  // In the US, load duration doesn't affect the bearing strength.
  const float conditions = settings.IsUS()
                               ? member.GetTemperatureFactor(MemberProperty::Compression) *
                                     member.GetPropertyWetServiceFactor(MemberProperty::Compression)
                               : GetLoadDurationFactorByCode(duration) * (member.IsWetService() ? 0.67f : 1);
  return settings.woodBearingFactor * member.Fcp * conditions * member.GetTreatmentFactor();
}

void IBearingPlate::Design(const IMember& member, const IPlate& sidePlate, const ModuleSettings& settings) {
  steel = sidePlate.steel;
  const float strength = GetWoodBearingStrength(member, member.perpendicularDuration, settings);
  const float load = member.perpendicularLoad * 1000;
  width = member.breadth + settings.plateClearance;
  length = std::max(settings.minBearingPlateLength.value_or(sidePlate.length), load / (strength * member.breadth));
  woodResistance_ = member.breadth * strength;
  steelStrength_ = settings.steelBendingFactor * steel.Fy;
  heldOnThreeEdges_ = false;
  thickness =
      std::max(GetLeastThickness(settings), std::sqrt(load * width / (length * GetBendingFactor() * steelStrength_)));
  UpdateResistances();
}

void IBearingPlate::DesignAsTwoWayPlate(const IMember& member, const IPlate& sidePlate,
                                        const ModuleSettings& settings) {
  Design(member, sidePlate, settings);
  const float pressure = member.perpendicularLoad * 1000 / (member.breadth * length);
  heldOnThreeEdges_ = true;
  thickness =
      std::max(GetLeastThickness(settings), width * std::sqrt(pressure / (GetBendingFactor() * steelStrength_)));
  UpdateResistances();
}

void IBearingPlate::TakeStockThickness(const ModuleSettings& settings) {
  const std::vector<float> stock = GetPlateThicknesses(settings);
  const auto next = std::ranges::lower_bound(stock, thickness - ModuleTolerance);
  if (next != stock.end()) thickness = std::max(thickness, *next);
  UpdateResistances();
}

// Returns the factor in the formula for the greatest load that the plate resists in bending (see the header). It is 2
// for a plate that spans between the side plates, and depends on length and width if the plate is supported along three
// edges. The plate resists its plastic moment in both cases.
float IBearingPlate::GetBendingFactor() const {
  return heldOnThreeEdges_ ? 1 / (4 * GetTwoWayCoefficient(length, width)) : 2;
}

void IBearingPlate::UpdateResistances() {
  bearingResistance = length * woodResistance_ / 1000;
  bendingResistance = GetBendingFactor() * steelStrength_ * thickness * thickness * length / width / 1000;
}

IBearingPlate IBearingPlate::RoundedUp(const ConnectorFormats& formats) const {
  IBearingPlate shown = *this;
  shown.length = formats.RoundUp(length, JointQuantity::PlateSize);
  shown.thickness = formats.RoundUp(thickness, JointQuantity::PlateThickness);
  shown.UpdateResistances();
  return shown;
}

void IBearingPlate::WriteBearingCheck(JointReport& report, int indent, const IMember& member) const {
  report.Line(indent, BearingText::Heading, SupportedSides, report.Clause(member.IsGlulam() ? "6.5.9.2" : "5.5.7.2"));
  if (!report.options.steelDesign) return;
  report.Line(indent + 3, BearingText::Resistances, report.Force(bearingResistance), report.Force(bendingResistance));
  report.Line(indent + 3, BearingText::BendingFormula, GetBendingFactor() * steelStrength_ / steel.Fy);
}

float GetTwoWayCoefficient(float length, float width) {
  constexpr SideRatio Wide[] = {{1, 0.1118f},    {1.1f, 0.1069f}, {1.2f, 0.1003f}, {1.3f, 0.0944f},
                                {1.4f, 0.0882f}, {1.5f, 0.0833f}, {2, 0.0602f}};
  constexpr SideRatio Long[] = {{1, 0.1118f},    {1.1f, 0.1167f}, {1.2f, 0.1206f}, {1.3f, 0.1235f},
                                {1.4f, 0.1258f}, {1.5f, 0.1276f}, {2, 0.1317f},    {3, 0.1329f}};
  return width >= length ? Interpolate(Wide, width / length) : Interpolate(Long, length / width);
}
