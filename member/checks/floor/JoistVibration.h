#pragma once
// Checks floors of joists for vibration: CSA O86 A.5.4.5 limits their span.
#include <ctime>

#include "member/checks/DesignRun.h"

// One joist with its part of the subfloor and the topping, in N, m and kg. The names are those of the standard.
struct CompositeJoist {
  float span = 0;      // longest span that vibration allows
  float increase = 0;  // part of `span` that is due to bracing or a ceiling
  float EIeff = 0, linearMass = 0, Ktss = 0;
  float EIu = 0, EIjoist = 0, EIc = 0, EAjoist = 0, EAc = 0, EA1 = 0, EA1bar = 0, Abar = 0, h1 = 0, ybar = 0;
  float L1 = 0, s1 = 0, mj = 0, K1 = 0, Kj = 0, KL = 0, h3 = 0;
  float toppingThickness = 0, toppingDensity = 0;
  float longest = 0;               // longest span of the member
  int spanCount = 0;               // number of spans without cantilevers
  bool multiSpanIncrease = false;  // true: EIeff is increased by 20 %
};

// True if the floor is checked by the older method, with the span tables of the NBC.
bool UsesVibrationTable(const DesignRun& run, const Candidate& candidate);
// True up to 5 degrees: a joist that slopes or leans so little vibrates like a level one.
bool IsLevelFloor(float slope, float orientation);
bool VibrationApplies(const DesignRun& run, const Candidate& candidate);
CompositeJoist FindCompositeJoist(const DesignRun& run, const Candidate& candidate);

// Returns the whole calculation of the vibration span as text, for the engineer who signs
// it. Empty if the span comes from a table.
std::string DescribeVibrationCalculation(const DesignRun& run, const Candidate& candidate);

std::string WriteDetailedCalculationHeader(const std::string& documentPath, std::time_t when, int o86Year);

// Compares the span of the member with the longest one that vibration allows. True if
// it passes, or if vibration isn't checked.
bool CheckJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
