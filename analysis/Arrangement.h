#pragma once
// Sorts the loads of a member into load cases: loads that always act together. Each case is analysed
// once, and combinations add up the results.
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "analysis/Combination.h"
#include "analysis/MemberModel.h"

// The loads of a load case, and when it acts. Its results are the `LoadCase` of the same index.
struct CaseLoads {
  explicit CaseLoads(size_t spanCount) : system(spanCount) {}
  int loadType = 0;  // WMemberLoadType, 0 to 8
  bool selfWeight = false, moving = false, exterior = false;
  bool besideMoving = false;  // a live load that acts together with the moving one
  VariableLoad variable;      // when the case may be absent; its `sense` is 0 if it always acts
  int alternative = 0;        // number of the wind or earthquake, of which one acts at a time; 0: acts with all of them
  bool eitherSide = false;    // axial loads whose eccentricity may be on either side of the axis
  unsigned spans = AllSpans;  // the case acts if one of these spans has pattern loads
  LoadSystem system;

  struct Placed {
    int span;
    MemberLoad load;
    bool onSupport = false;
  };
  std::vector<Placed> loads;
  struct OnPoint {
    double x;  // position along the member from the first node
    double force;
    int support;  // -1: between supports
  };
  std::vector<OnPoint> points;
  struct OnSupport {
    int node;
    double moment;
  };
  std::vector<OnSupport> moments;
  double axialForce = 0, axialMoment = 0;  // the sum of the axial loads, and of their moments by eccentricity

  bool SameKey(const CaseLoads& other) const;
};

// True if the case is absent in this combination: most live loads don't act together with the moving live load.
bool IsReplacedByMovingLoad(const CaseLoads& loads, const Combination& combination);

// Returns which part of a load case acts if a combination has this choice of variable loads, such as 0.5 for
// half the snow. Load factors aren't included.
double GetActingPart(const CaseLoads& loads, const Combination& combination, const ChosenLoads& chosen);

struct Arrangement {
  LoadArrangement results;
  std::vector<CaseLoads> cases;
  double movingShear = 1;              // factor on the shear that the moving live load causes
  std::vector<double> pointPositions;  // positions of point loads; those closer than 10 mm are merged
};

// Returns the places on plan at which the results of a mark are wanted, such as both edges of a web hole.
std::vector<double> GetPlacesOf(const LOAD& mark, const AnalysisCustomerOptions& options);

// Returns the load cases of a member. `movedBy`: distance that the moving live load has
// covered; nothing if this load doesn't act.
Arrangement ArrangeLoads(const AnalysisInput& input, const MemberModel& model, std::optional<float> movedBy);

// True if distributed loads of this type are given per length of a sloped member. All others except wind are given per
// horizontal length; wind acts perpendicular to the member.
bool GoesWithSlope(WMemberLoadType type, OXRDesignCode standard);

// Returns the direction in which a load acts, by the sign of its mean magnitude.
LiveSense SenseOf(const LOAD& load);

// True if pattern loading applies to the load: only live loads and snow may be absent from some of the spans.
bool IsPatterned(const AnalysisInput& input, const LOAD& load);
// True for occupancy, storage and roof live loads.
bool IsLive(const AnalysisInput& input, int loadType);
// The load types in which some loads may relieve the member of others of the same type.
struct OpposedLoads {
  // Types whose loads may oppose one another but act in only one direction at a time, and these directions.
  std::set<std::pair<WMemberLoadType, unsigned>> atOnePlace;
  std::set<WMemberLoadType> elsewhere;  // types whose loads may each act or be absent independently
  bool snowMayVanish = false;
};
OpposedLoads FindOpposedLoads(const AnalysisInput& input);
// Returns in which cases a load may be absent while others of its type act. The `sense` is 0 if the load always acts.
VariableLoad FindVariableLoad(const AnalysisInput& input, const LOAD& load, const OpposedLoads& opposed);

LoadsPresent FindLoads(const AnalysisInput& input);

// Canada: true for live loads that don't act together with snow.
bool IsExterior(const AnalysisInput& input, const LOAD& load);
