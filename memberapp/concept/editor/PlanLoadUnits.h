#pragma once
// Reads and writes the magnitudes of loads in the plan: in plf, psf and lbs, or in kN/m, kN/m2 and kN.
#include "common/units/QuantityField.h"
#include "memberapp/concept/edit/PlanMembers.h"

// The values that several loads share. A value is empty if the loads differ in it; all
// are empty if their distributions differ.
struct CommonLoad {
  std::optional<WMemberLoadType> type;
  std::optional<WDistribution> distribution;
  std::string magnitude;  // as text in display units
};
CommonLoad FindCommonLoad(const ConceptPlan& plan, const std::vector<int>& loads);

WDistribution GetPlanLoadDistribution(const LOAD& load);
QuantityField GetMagnitudeField(WDistribution distribution);
// Returns the magnitude of a load from its text, or nothing if the text is 0 or no valid number.
std::optional<float> ReadMagnitude(WDistribution distribution, std::string_view text);
// US: true for an area load of roof live load above 20 psf, the greatest roof live load in IBC 1602.1.
bool ExceedsRoofLiveLimit(WDistribution distribution, PlanLoadValue value);
// Returns the magnitude of the load. In the US, roof live load above 20 psf is reduced to that value (IBC 1602.1), and
// the user is told.
float LimitRoofLiveLoad(WDistribution distribution, PlanLoadValue value);
