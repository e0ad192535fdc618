#pragma once
// How the magnitude of a plan's load is read and typed: plf, psf and kips, or kN/m, kN/m2 and kN.
#include "common/units/QuantityField.h"
#include "memberapp/concept/edit/PlanMembers.h"

WDistribution GetPlanLoadDistribution(const LOAD& load);
QuantityField GetMagnitudeField(WDistribution distribution);
std::optional<float> ReadMagnitude(WDistribution distribution, std::string_view text);  // nothing for 0 or no number
// US: an area load of roof live load above 20 psf is cut to that, and the user is told.
float LimitRoofLiveLoad(WDistribution distribution, PlanLoadValue value);
