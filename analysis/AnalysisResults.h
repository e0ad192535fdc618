#pragma once
// What the analysis of a member hands back. Stored units; positions along the member from its first node.
// A missing entry, span or support is -1.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "analysis/AnalysisRecords.h"

// The places of a combination's factors. In the US Ls is the roof live load and Ds live storage.
enum class FactorSlot : int { D = 0, L = 1, S = 2, W = 3, Ls = 4, H = 5, E = 6, Ds = 7 };
inline constexpr int FactorSlotCount = 8;
inline constexpr int LoadTypeCount = 9;  // load types with reactions of their own: dead to impact
using LoadFactors = std::array<float, FactorSlotCount>;
FactorSlot SlotOfType(int loadType);

enum class PrincipalLoad : int { None = 0, Live = 1, Snow = 2, Wind = 3, Earthquake = 6 };
enum class MomentExtreme : int { Largest = 0, Smallest = 1, LargestMagnitude = 2 };

// Something that the caller should tell the user. After a fatal one there are no results.
struct AnalysisError {
  int code = 0;
  std::string text;
  bool fatal = false;
};

// The part of a load that acts on one span, factored. Positions from the span's left node.
struct MemberLoad {
  int source = -1;                     // index into the analysed loads
  int distribution = 0, loadType = 0;  // LoadCode
  float start = 0, end = 0;
  float startMagnitude = 0, endMagnitude = 0;
};

struct SupportReactions {
  float unitSelfWeight = 0;  // reaction to one force unit per length of the member; never overwritten
  float unitSelfWeightUnfactored = 0;
  float selfWeight = 0;  // the same for the weight of the chosen section
  float selfWeightUnfactored = 0;
  float maximum = 0;
  int maximumEntry = -1;
  float uplift = 0;  // smallest reaction of all combinations, 0 or negative
  int upliftEntry = -1;
  struct ByLoadType {
    float maximum = 0, second = 0;  // unfactored, without the member's own weight
  };
  std::array<ByLoadType, LoadTypeCount> byLoadType{};
  float appliedMoment = 0;  // standing on a fixed support

  float DeadReaction() const { return byLoadType[0].maximum + selfWeightUnfactored; }
};

// Base of a column. Compression is positive, uplift negative.
struct AxialReactions {
  float unitSelfWeight = 0, dead = 0, maximum = 0, uplift = 0;
  std::array<float, LoadTypeCount> byLoadType{};
};

struct ShearPoint {
  float x = 0;
  float value = 0;
  float design = 0;  // rewritten near supports by the shear check
};
struct CurvePoint {
  float x = 0;
  float value = 0;
};

// Positions along the member from the span's left node; a place where a value jumps stands twice.
// Sagging moments are positive, so is shear at the left end of a simple beam; upward deflections are positive.
struct SpanResults {
  std::vector<ShearPoint> shear;
  std::vector<CurvePoint> moments;
  std::vector<CurvePoint> deflections;                     // under the service factors, for the reference stiffness
  int maxMoment = -1, maxPositive = -1, maxNegative = -1;  // indices into `moments`; -1: no moment of that sign
  std::vector<MemberLoad> loads;
  std::vector<MemberLoad> loadsOnSupports;  // at its left node, of the last span also at the right one
};

struct PointLoadByType {
  float x = 0;
  std::array<float, LoadTypeCount> byLoadType{};
};

// How much of a load case a combination takes.
struct LoadShare {
  int loadCase = 0;
  float factor = 0, serviceFactor = 0;
};

// One load combination. Entry 0 is one force unit per length.
struct WAnalysisResults {
  int comboNumber = 0;
  int displayNumber = 0;  // printed when alternate numbers are on
  bool isMovingLoadPosition = false;
  bool isFire = false;
  bool noDeflection = false;    // has no serviceability form
  int codeNumbers[2] = {0, 0};  // number in the code's list: strength, service
  float durationFactor = 1;
  std::array<float, FactorSlotCount> factors{};
  std::array<float, FactorSlotCount> serviceFactors{};
  float deadFactor = 1;
  PrincipalLoad principalLoad = PrincipalLoad::None;  // Canada
  bool hasImpact = false;
  FLAGS flags;
  std::vector<SpanResults> spans;
  std::vector<float> zeroMoments;            // positions along the member
  float axialForce = 0;                      // tension is positive
  float eccentricity = 0, onEitherSide = 0;  // the second: what of it may stand on the other side of the axis as well
  struct Support {
    float reaction = 0, uplift = 0;                 // one of them is 0; uplift is negative
    std::array<float, LoadTypeCount> pointLoads{};  // standing on the support, contained in the reaction
    float appliedMoment = 0;  // counterclockwise, from the member and from moments on a support that holds the rotation
  };
  std::vector<Support> supports;
  std::vector<PointLoadByType> pointLoads;
  std::string name, serviceName;                                    // compact
  std::string nameWithoutImportance, serviceNameWithoutImportance;  // Canada
  std::string longName, longServiceName, loadTypes, pattern;

  int opening = -1;     // partial loading beside this one of the analysed loads
  int arrangement = 0;  // of WAnalysis
  std::vector<LoadShare> shares;
};

// The member under the loads of one type that always act together, without factors.
struct LoadCase {
  int loadType = 0;  // 0 to 8
  FactorSlot slot = FactorSlot::D;
  std::vector<double> shear, moment, deflection;  // at the stations and deflection points of the arrangement
  std::vector<double> reaction;                   // by node
  double axialForce = 0;
};

// The load cases that a group of combinations is made of. Each position of the moving load has its own.
struct LoadArrangement {
  std::vector<int> firstStation, firstPoint;  // by span, and the end
  std::vector<double> station, point;         // positions from the span's left node
  std::vector<LoadCase> cases;
};

enum class LoadEffect { Shear, Moment, Deflection, Axial, Reaction };

// Curves of one combination, or of the envelope, as diagrams and diagram files show them.
struct MemberDiagramData {
  int comboNumber = 0;
  std::string description, listLabel, shortDescription;
  std::array<std::string, 4> captions;  // shear, M+, M-, deflection
  int cantileverCode = 0;
  float length = 0;
  int endCondition = 0;
  float bearing = 0, upliftForce = 0;  // columns
  struct Reaction {
    float x = 0, value = 0;
  };
  std::vector<Reaction> reactions, uplift;
  std::vector<ShearPoint> shear;
  std::vector<CurvePoint> momentPositive, momentNegative;
  struct Deflection {
    float x = 0, total = 0, live = 0, permanent = 0;
  };
  std::vector<Deflection> deflection;
  std::vector<std::vector<MemberLoad>> memberLoads;  // by span
  struct Critical {
    int index = -1;
    float ratio = 0;
  };
  Critical criticalShear, criticalMomentPositive, criticalMomentNegative, criticalDeflection;
};
using WSBeamOutputDiagramData = MemberDiagramData;

// All combinations of one analysis of a member.
struct WAnalysis {
  int key = -1;  // the candidate that it was made for
  std::vector<AnalysisError> errors;
  bool Failed() const;
  std::vector<WAnalysisResults> results;  // combinations first, pattern results behind them
  std::vector<MemberDiagramData> diagramData;
  int combinationCount = 0, patternResultCount = 0;
  int firstMovingLoadCombination = -1, largestDisplayNumber = 0;
  bool bendingLoadPresent = false, axialLoadPresent = false;
  bool greatestShearInSpan = false;                  // and not at a support; where the input asked for that warning
  std::vector<std::vector<float>> deflectionPoints;  // by span: positions
  std::vector<std::vector<float>> spanStiffness;     // by span: EI at those positions; a section's deflection is
                                                     // deflection x spanStiffness / its EI; of a tapered member the one
                                                     // that its sections are multiples of
  std::vector<LOAD> pointsOfInterest;
  std::vector<SupportReactions> supports;
  AxialReactions axial;
  std::vector<LoadArrangement> arrangements;
  std::optional<WAnalysisResults> ownWeightInFire;  // entry 0 with the stiffness that a fire leaves, if that was given

  const WAnalysisResults& OwnWeightFor(const WAnalysisResults& entry) const {
    return entry.isFire && ownWeightInFire ? *ownWeightInFire : results[0];
  }

  // What each load type adds at a place of a span (of a node: Reaction) in one combination: unfactored, or with the
  // combination's factors (service factors for deflections). Types that the combination lacks are 0.
  LoadFactors EffectsByLoadType(int entry, LoadEffect effect, int spanOrNode, float x, bool factored) const;

  // Over the combinations, of a support that holds the rotation; 0 and -1 where none goes beyond 0.
  float ExtremeSupportMoment(int node, MomentExtreme which) const;
  int CriticalSupportMomentCombination(int node, MomentExtreme which) const;
  bool PointLoadsAtSupports() const;  // in any combination
};
