#pragma once
// What the analysis of a member hands back. Stored units; positions along the member from its first node.
// A missing entry, span or support is -1.
#include <array>
#include <string>
#include <vector>

#include "analysis/Records.h"

// The places of a combination's factors.
enum class FactorSlot : int { D = 0, L = 1, S = 2, W = 3, Ls = 4, H = 5, E = 6, Ds = 7 };
inline constexpr int FactorSlotCount = 8;
inline constexpr int LoadTypeCount = 9;  // load types with reactions of their own: dead to impact

struct SupportReactions {
  float unitSelfWeight = 0;            // reaction to one force unit per length of the member; never overwritten
  float unitSelfWeightUnfactored = 0;
  float selfWeight = 0;                // the same for the weight of the chosen section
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

struct SpanResults {
  std::vector<ShearPoint> shear;
  std::vector<CurvePoint> moments;
  std::vector<CurvePoint> deflections;
  int maxMoment = -1, maxPositive = -1, maxNegative = -1;  // indices into `moments`
  std::vector<LOAD> loads;                                 // as they acted in this combination
  float fireMoment = 0;
};

struct PointLoadByType {
  float x = 0;
  std::array<float, LoadTypeCount> byLoadType{};
};

// One load combination. Entry 0 is one force unit per length.
struct WAnalysisResults {
  int comboNumber = 0;
  int displayNumber = 0;  // printed when alternate numbers are on
  bool isMovingLoadPosition = false;
  bool isFire = false;
  bool noDeflection = false;  // has no serviceability form
  int codeNumbers[2] = {0, 0};  // number in the code's list: strength, service
  float durationFactor = 1;
  std::array<float, FactorSlotCount> factors{};
  std::array<float, FactorSlotCount> serviceFactors{};
  float deadFactor = 1;
  int principalLoad = 0;  // 1 live, 2 snow leads
  bool hasImpact = false;
  FLAGS flags;
  std::vector<SpanResults> spans;
  std::vector<float> zeroMoments;  // positions along the member
  float axialForce = 0;            // tension is positive
  float eccentricity = 0, fireEccentricity = 0;
  struct Support {
    float reaction = 0, uplift = 0;
    std::array<float, LoadTypeCount> pointLoads{};  // standing on the support
  };
  std::vector<Support> supports;
  std::vector<PointLoadByType> pointLoads;
  std::string name, serviceName;                                          // compact
  std::string nameWithoutImportance, serviceNameWithoutImportance;        // Canada
  std::string longName, longServiceName, loadTypes, pattern;
};

// Curves of one combination, or of the envelope, as diagrams and diagram files show them.
struct MemberDiagramData {
  int comboNumber = 0;
  std::string description, listLabel, shortDescription;
  std::array<std::string, 4> captions, shortCaptions;  // shear, M+, M-, deflection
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
  std::vector<std::vector<LOAD>> memberLoads;  // by span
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
  std::vector<WAnalysisResults> results;  // combinations first, pattern results behind them
  std::vector<MemberDiagramData> diagramData;
  int combinationCount = 0, patternResultCount = 0;
  int firstMovingLoadCombination = -1, largestDisplayNumber = 0;
  bool bendingLoadPresent = false, axialLoadPresent = false;
  std::vector<std::vector<float>> deflectionPoints;  // by span: positions
  std::vector<std::vector<float>> spanStiffness;     // by span: EI at those positions
  std::vector<float> supportDepths;                  // tapered members
  std::vector<LOAD> pointsOfInterest;
  std::vector<SupportReactions> supports;
  AxialReactions axial;
};
