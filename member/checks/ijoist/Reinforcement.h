#pragma once
// What strengthens an I-joist beside a short cantilever: panels on its web or a piece of I-joist.
#include "member/checks/DesignRun.h"
#include "member/model/joist/WReinforcement.h"

struct ReinforcementPiece {
  ReinforcementKind kind = ReinforcementKind::None;
  int thicknessIndex = -1;  // of panels
};

// What a piece adds to the listed resistances of the joist. `reach`: of the piece along the joist.
float GetReinforcementMoment(const Candidate& candidate, const ReinforcementPiece& piece);
struct ReinforcementShear {
  float resistance = 0;
  ReinforcementMode mode = ReinforcementMode::ShearStrength;
};
ReinforcementShear GetReinforcementShear(const Candidate& candidate, const WReinforcement& reinforcement,
                                         const ReinforcementPiece& piece, float cantilever, float reach);
float GetReinforcementBearing(const Candidate& candidate, const ReinforcementPiece& piece, float resistance);

// Before the other checks: the piece that each support beside a cantilever gets. A choice that is open takes the first
// that suffices.
void ChooseReinforcement(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);

// The curves of what the joist itself carries of shear and moment: where it is reinforced, its part by strength.
// Nothing without reinforcement.
std::optional<DesignCurves> GetCurvesOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                       const MemberDesignData& results);
// After the checks on those curves: the forces that act, against the resistances of joist and reinforcement together.
void RecordWholeForces(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
