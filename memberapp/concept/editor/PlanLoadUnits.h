#pragma once
// How the magnitude of a plan's load is read and typed: plf, psf and kips, or kN/m, kN/m2 and kN.
#include "common/units/QuantityField.h"
#include "memberapp/concept/edit/PlanMembers.h"

// What loads have in common; each is empty where they differ in it, and all are where their distributions differ.
struct CommonLoad {
  std::optional<WMemberLoadType> type;
  std::optional<WDistribution> distribution;
  std::string magnitude;  // as the data bar shows it
};
CommonLoad FindCommonLoad(const ConceptPlan& plan, const std::vector<int>& loads);

WDistribution GetPlanLoadDistribution(const LOAD& load);
QuantityField GetMagnitudeField(WDistribution distribution);
std::optional<float> ReadMagnitude(WDistribution distribution, std::string_view text);  // nothing for 0 or no number
// US: an area load of roof live load above 20 psf.
bool ExceedsRoofLiveLimit(WDistribution distribution, PlanLoadValue value);
// It is cut to that, and the user is told.
float LimitRoofLiveLoad(WDistribution distribution, PlanLoadValue value);
