#pragma once
// The loads of a member sorted into cases that always act together, each analysed once. Combinations add them up.
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "analysis/Combination.h"
#include "analysis/MemberModel.h"

// Beside its LoadCase: when the case acts, and the loads behind it.
struct CaseLoads {
  explicit CaseLoads(size_t spanCount) : system(spanCount) {}
  int loadType = 0;  // WMemberLoadType, 0 to 8
  bool selfWeight = false, moving = false, exterior = false;
  bool besideMoving = false;  // a live load that the moving one does not replace
  VariableLoad variable;      // sense 0: another load
  int alternative = 0;        // of loads by wind or earthquakes; 0: beside each
  bool eitherSide = false;    // moments of axial loads that may stand on either side of the axis
  unsigned spans = AllSpans;  // acts when one of these spans carries patterned loads
  LoadSystem system;

  struct Placed {
    int span;
    MemberLoad load;
    bool onSupport = false;
  };
  std::vector<Placed> loads;
  struct OnPoint {
    double x;  // from the first node
    double force;
    int support;  // -1: between supports
  };
  std::vector<OnPoint> points;
  struct OnSupport {
    int node;
    double moment;
  };
  std::vector<OnSupport> moments;
  double axialForce = 0, axialMoment = 0;  // of axial loads and their eccentricity

  bool SameKey(const CaseLoads& other) const;
};

// Beside the moving live load the others are absent, and it beside them.
bool IsReplacedByMovingLoad(const CaseLoads& loads, const Combination& combination);

// The part of a case that a combination with these of its variable loads takes, before its factors.
double GetActingPart(const CaseLoads& loads, const Combination& combination, const ChosenLoads& chosen);

struct Arrangement {
  LoadArrangement results;
  std::vector<CaseLoads> cases;
  std::vector<double> pointPositions;  // of point loads, those closer than 10 mm taken together
};

// `movedBy`: how far the moving live load has gone; without it, it stands nowhere.
Arrangement ArrangeLoads(const AnalysisInput& input, const MemberModel& model, std::optional<float> movedBy);

// Distributed ones go with the length of a sloped member; wind stands on it at a right angle, all else goes with its
// length in plan.
bool GoesWithSlope(WMemberLoadType type, OXRDesignCode standard);

// Only live loads and snow may be absent from some of the spans.
bool IsPatterned(const AnalysisInput& input, const LOAD& load);
// Occupancy, storage or roof live load.
bool IsLive(const AnalysisInput& input, int loadType);
// Loads of one type that take from one another.
struct OpposedLoads {
  std::set<std::pair<WMemberLoadType, unsigned>> atOnePlace;  // push both ways there: these ways
  std::set<WMemberLoadType> elsewhere;                        // what is worst at a place depends on where each stands
  bool snowMayVanish = false;
};
OpposedLoads FindOpposedLoads(const AnalysisInput& input);
// How a load acts that may be absent while others of its type are there. Sense 0: it may not.
VariableLoad FindVariableLoad(const AnalysisInput& input, const LOAD& load, const OpposedLoads& opposed);

LoadsPresent FindLoads(const AnalysisInput& input);

// Canada: live loads that do not act together with snow.
bool IsExterior(const AnalysisInput& input, const LOAD& load);
