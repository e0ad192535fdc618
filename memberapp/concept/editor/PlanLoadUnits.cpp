#include "memberapp/concept/editor/PlanLoadUnits.h"

#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

float GetRoofLiveLimit() {
  return Psf(20);  // greatest roof live load in IBC 1602.1
}

}  // namespace

CommonLoad FindCommonLoad(const ConceptPlan& plan, const std::vector<int>& loads) {
  CommonLoad common;
  for (const int slot : loads) {
    const LOAD& load = plan.loads[slot];
    const WDistribution distribution = GetPlanLoadDistribution(load);
    const CommonLoad own{LoadTypeIndex(load.loadType), distribution,
                         GetMagnitudeField(distribution).Write(load.startMagnitude)};
    if (!common.distribution) common = own;
    if (common.distribution != own.distribution) return {};
    if (common.type != own.type) common.type.reset();
    if (common.magnitude != own.magnitude) common.magnitude.clear();
  }
  return common;
}

WDistribution GetPlanLoadDistribution(const LOAD& load) {
  return load.pointCount == 1 ? WDistribution::Point : load.pointCount == 2 ? WDistribution::Line : WDistribution::Area;
}

QuantityField GetMagnitudeField(WDistribution distribution) {
  if (distribution == WDistribution::Point)
    // Point loads have the same number format as in the form of a single beam.
    return {.kind = Quantity::Force, .style = {.truncation = TRUNCATION_STYLE::RemoveZeros}};
  return {.kind = distribution == WDistribution::Line ? Quantity::LineLoad : Quantity::AreaLoad,
          .style = {.force = IsMetric() ? Scale::Kilonewton : Scale::Pound,
                    .length = IsMetric() ? Scale::Metre : Scale::Foot}};
}

std::optional<float> ReadMagnitude(WDistribution distribution, std::string_view text) {
  const QuantityField field = GetMagnitudeField(distribution);
  const ParsedNumber typed = field.Read(text);
  const float least = field.Read("0.0005").value;
  if (!typed || std::fabs(typed.value) < least) return {};
  return typed.value;
}

bool ExceedsRoofLiveLimit(WDistribution distribution, PlanLoadValue value) {
  return IsUSA() && value.type == WMemberLoadType::RoofLive && distribution == WDistribution::Area &&
         value.magnitude > GetRoofLiveLimit() * 1.005f;
}

float LimitRoofLiveLoad(WDistribution distribution, PlanLoadValue value) {
  if (!ExceedsRoofLiveLimit(distribution, value)) return value.magnitude;
  TellUser(LoadText(PlanText::RoofLiveLimit));
  return GetRoofLiveLimit();
}
