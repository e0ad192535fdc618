#pragma once
// CSA O86 A.5.4.5: the span beyond which a floor of joists feels lively.
#include <ctime>

#include "member/checks/DesignRun.h"

// One joist with its part of the subfloor and topping, in N, m and kg. Names as in the standard.
struct CompositeJoist {
  float span = 0;      // the longest one that the floor allows
  float increase = 0;  // of it, for bracing or a ceiling
  float EIeff = 0, linearMass = 0, Ktss = 0;
  float EIu = 0, EIjoist = 0, EIc = 0, EAjoist = 0, EAc = 0, EA1 = 0, EA1bar = 0, Abar = 0, h1 = 0, ybar = 0;
  float L1 = 0, s1 = 0, mj = 0, K1 = 0, Kj = 0, KL = 0, h3 = 0;
  float toppingThickness = 0, toppingDensity = 0;
  float longest = 0;               // span of the member
  int spanCount = 0;               // without cantilevers
  bool multiSpanIncrease = false;  // 20 % on EIeff
};

bool UsesVibrationTable(const DesignRun& run, const Candidate& candidate);  // the older method, of the NBC
// Up to 5 degrees a sloped joist, or one that leans, vibrates as a level one does.
bool IsLevelFloor(float slope, float orientation);
bool VibrationApplies(const DesignRun& run, const Candidate& candidate);
CompositeJoist FindCompositeJoist(const DesignRun& run, const Candidate& candidate);

// The whole calculation in words, for who signs it; empty where the span comes from a table.
std::string DescribeVibrationCalculation(const DesignRun& run, const Candidate& candidate);

std::string WriteDetailedCalculationHeader(const std::string& documentPath, std::time_t when, int o86Year);

// The member's span against it.
bool CheckJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
