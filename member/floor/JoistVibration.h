#pragma once
// CSA O86 A.5.4.5: the span beyond which a floor of joists feels lively.
#include "member/design/DesignRun.h"

// One joist with its part of the subfloor and topping, in N, m and kg.
struct CompositeJoist {
  float span = 0;  // the longest one that the floor allows
  float EIeff = 0, linearMass = 0, Ktss = 0;
  float EIjoist = 0, EIu = 0, EIc = 0, EAjoist = 0, EAc = 0, EA1 = 0, EA1bar = 0, Abar = 0, h1 = 0, ybar = 0;
  bool multiSpanIncrease = false;  // 20 % on EIeff
  float increase = 0;              // of the span, for bracing or a ceiling
};

bool VibrationApplies(const DesignRun& run, const Candidate& candidate);
CompositeJoist FindCompositeJoist(const DesignRun& run, const Candidate& candidate);
float CSAVibrationControlledSpan(const DesignRun& run, const Candidate& candidate);

// The member's span against it.
bool CheckJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
