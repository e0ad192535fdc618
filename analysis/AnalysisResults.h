#pragma once
// The results of an analysis of a member, in stored units. Positions are measured along the member from its first node.
// For an entry, span or support -1 means none.
#include <array>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "analysis/AnalysisRecords.h"

// Indices of the factors of a combination. In the US Ls is the roof live load and Ds live storage.
enum class FactorSlot : int { D = 0, L = 1, S = 2, W = 3, Ls = 4, H = 5, E = 6, Ds = 7 };
inline constexpr int FactorSlotCount = 8;
inline constexpr int LoadTypeCount = 9;  // load types with separate reactions: dead load to impact
using LoadFactors = std::array<float, FactorSlotCount>;
FactorSlot SlotOfType(int loadType);

enum class PrincipalLoad : int { None = 0, Live = 1, Snow = 2, Wind = 3, Earthquake = 6 };
enum class MomentExtreme : int { Largest = 0, Smallest = 1, LargestMagnitude = 2 };

// A message for the user. After a fatal one there are no results.
struct AnalysisError {
  int code = 0;
  std::string text;
  bool fatal = false;
};

// The part of a load that acts on one span, factored. Positions are measured from the left node of the span.
struct MemberLoad {
  int source = -1;                     // index into the analysed loads
  int distribution = 0, loadType = 0;  // values of LoadCode
  float start = 0, end = 0;
  float startMagnitude = 0, endMagnitude = 0;
};

struct SupportReactions {
  // Reaction to an own weight of one force unit per length. A design multiplies it by the weight of its section.
  float unitSelfWeight = 0;
  float unitSelfWeightUnfactored = 0;
  float selfWeight = 0;  // the reactions to the own weight of the chosen section
  float selfWeightUnfactored = 0;
  float maximum = 0;
  int maximumEntry = -1;
  float uplift = 0;  // least reaction in all combinations, 0 or negative
  int upliftEntry = -1;
  struct ByLoadType {
    // The greatest reaction, and the least one if that is negative. Both are unfactored,
    // and without the own weight of the member.
    float maximum = 0, second = 0;
  };
  std::array<ByLoadType, LoadTypeCount> byLoadType{};
  float appliedMoment = 0;  // largest moment on the support, if it prevents rotation

  float DeadReaction() const { return byLoadType[0].maximum + selfWeightUnfactored; }
};

// Reactions at the base of a column. Compression is positive, uplift negative.
struct AxialReactions {
  float unitSelfWeight = 0, dead = 0, maximum = 0, uplift = 0;
  std::array<float, LoadTypeCount> byLoadType{};
};

struct ShearPoint {
  float x = 0;
  float value = 0;
  float design = 0;  // the shear for which the member is designed: reduced near supports
};
struct CurvePoint {
  float x = 0;
  float value = 0;
};

// Results for one span. Positions are measured along the member from its left node;
// a place where a value jumps occurs twice.
// Sagging moments are positive; so are shear at the left end of a simple beam and upward deflections.
struct SpanResults {
  std::vector<ShearPoint> shear;
  std::vector<CurvePoint> moments;
  std::vector<CurvePoint> deflections;  // under service loads, for the EI in WAnalysis::spanStiffness
  int maxMoment = -1, maxPositive = -1, maxNegative = -1;  // indices into `moments`; -1: no moment of this sign
};

struct SpanLoads {
  std::vector<MemberLoad> onSpan;
  std::vector<MemberLoad> onSupports;  // on the left node of the span; in the last span on the right node too
};

struct PointLoadByType {
  float x = 0;
  std::array<float, LoadTypeCount> byLoadType{};
};

// The factors by which a combination uses a load case.
struct LoadShare {
  int loadCase = 0;
  float factor = 0, serviceFactor = 0;
};

struct Arrangement;

// The load cases that a combination adds up.
struct CombinedCases {
  std::shared_ptr<const Arrangement> arrangement;
  std::vector<LoadShare> shares;
};
// Replaces the results of one span in a list of all spans.
void FindResults(const std::shared_ptr<const CombinedCases>& combined, size_t span, std::vector<SpanResults>& spans);
void FindResults(const CombinedCases& combined, std::vector<SpanLoads>& spans);
void FindResults(const CombinedCases& combined, std::vector<float>& zeroMoments);

// A list of results of one combination. It is made when it is first read: a search reads the curves of few
// combinations.
template <class Result>
class ReadLater {
 public:
  ReadLater() = default;
  ReadLater(std::vector<Result> results) : results_(std::move(results)) {}
  ReadLater(std::initializer_list<Result> results) : results_(results) {}
  ReadLater(std::shared_ptr<const CombinedCases> combined) : unread_(std::move(combined)) {}

  const std::vector<Result>& Get() const {
    if (unread_) FindResults(*std::exchange(unread_, nullptr), results_);
    return results_;
  }
  operator const std::vector<Result>&() const { return Get(); }
  const Result& operator[](size_t i) const { return Get()[i]; }
  Result& operator[](size_t i) { return Get(), results_[i]; }
  size_t size() const { return Get().size(); }
  auto begin() const { return Get().begin(); }
  auto end() const { return Get().end(); }

 private:
  mutable std::shared_ptr<const CombinedCases> unread_;  // null after the results have been made
  mutable std::vector<Result> results_;
};

// A list with the results of each span of a member. Those of a span are made when they are first read: most sections of
// a search fail in the first span, and the check of an opening only reads the span around it. `Source`: what they are
// made from. It must exist until the last span has been read.
template <class Result, class Source>
class ReadBySpan {
 public:
  ReadBySpan() = default;
  ReadBySpan(std::vector<Result> spans) : spans_(std::move(spans)) {}
  ReadBySpan(std::initializer_list<Result> spans) : spans_(spans) {}
  ReadBySpan(Source source) : source_(std::move(source)) {}

  const std::vector<Result>& Get() const {
    Read(0);
    for (size_t span = 1; span < spans_.size(); ++span) Read(span);
    return spans_;
  }
  // Returns the results of a span without keeping them: if they weren't read before, they are made in `buffer`, in
  // place of earlier ones.
  const Result& ReadOnce(size_t span, std::vector<Result>& buffer) const {
    if (IsMade(span)) return spans_[span];
    FindResults(source_, span, buffer);
    return buffer[span];
  }
  operator const std::vector<Result>&() const { return Get(); }
  const Result& operator[](size_t span) const { return Read(span), spans_[span]; }
  // Returns the results of a span for editing. From then on, those of all spans count as given.
  Result& operator[](size_t span) {
    Get();
    source_ = {};
    return spans_[span];
  }
  size_t size() const { return Get().size(); }
  auto begin() const { return Get().begin(); }
  auto end() const { return Get().end(); }
  // Frees the results, unless they were given. They are made again when they are next read.
  void Forget() const {
    if (!source_) return;
    made_ = 0;
    spans_.clear();
  }

 private:
  bool IsMade(size_t span) const { return !source_ || (made_ >> span & 1) != 0; }
  void Read(size_t span) const {
    if (IsMade(span)) return;
    FindResults(source_, span, spans_);
    made_ |= 1u << span;
  }

  Source source_{};            // empty if all results were given
  mutable unsigned made_ = 0;  // a bit for each span whose results have been made
  mutable std::vector<Result> spans_;
};

// What describes a combination in reports and diagrams.
struct CombinationTexts {
  std::string name, serviceName;  // short names of the combination, for strength and for service
  // Canada: the same two names without the importance factors of the building.
  std::string nameWithoutImportance, serviceNameWithoutImportance;
  std::string longName, longServiceName, loadTypes, pattern;
};

// The texts of a combination. Copies share them until one of them is edited.
class SharedTexts {
 public:
  const CombinationTexts& operator*() const { return AddPattern(), texts_ ? *texts_ : None; }
  const CombinationTexts* operator->() const { return &**this; }
  CombinationTexts& Edit();
  // Sets the loaded spans, like "LL_". They are added to all texts when these are first read: a search analyses
  // thousands of combinations, and reads the texts of few.
  void SetPattern(std::string pattern) { pattern_ = std::move(pattern); }

 private:
  void AddPattern() const {
    if (!pattern_.empty()) WritePattern();
  }
  void WritePattern() const;

  static inline const CombinationTexts None{};
  mutable std::shared_ptr<CombinationTexts> texts_;  // null: all texts are empty
  mutable std::string pattern_;                      // empty after it has been added to the texts
};

// The results of one load combination. The first entry of WAnalysis::results is no combination: only an own weight
// of one force unit per length acts there.
struct WAnalysisResults {
  int comboNumber = 0;
  int displayNumber = 0;  // number in reports and diagrams: the same for all positions of the moving load
  bool isMovingLoadPosition = false;
  bool isFire = false;
  bool noDeflection = false;    // true: the combination is only for strength
  int codeNumbers[2] = {0, 0};  // US: numbers of the combination in ASCE 7, for strength and for service
  float durationFactor = 1;
  std::array<float, FactorSlotCount> factors{};
  std::array<float, FactorSlotCount> serviceFactors{};
  float deadFactor = 1;
  PrincipalLoad principalLoad = PrincipalLoad::None;  // Canada: the leading variable load
  bool hasImpact = false;
  FLAGS flags;
  ReadBySpan<SpanResults, std::shared_ptr<const CombinedCases>> spans;
  ReadLater<SpanLoads> loads;    // by span
  ReadLater<float> zeroMoments;  // positions along the member where the moment is 0
  float axialForce = 0;          // tension is positive
  // Eccentricity of the axial force. `onEitherSide`: the part of this eccentricity that is caused by loads which
  // may also act on the other side of the axis.
  float eccentricity = 0, onEitherSide = 0;
  struct Support {
    float reaction = 0, uplift = 0;                 // one of the two is 0; uplift is negative
    std::array<float, LoadTypeCount> pointLoads{};  // loads directly on the support, included in the reaction
    // Moment on a support that prevents rotation, by the member and by moments
    // applied there; counterclockwise is positive.
    float appliedMoment = 0;
  };
  std::vector<Support> supports;
  std::vector<PointLoadByType> pointLoads;
  SharedTexts texts;

  // Partial loading: index of the opening at which the loads end, in the list of analysed loads, and whether they act
  // to the left of it.
  int opening = -1;
  bool isLoadedOnLeft = false;
  int arrangement = 0;  // index in WAnalysis::arrangements
  std::shared_ptr<const CombinedCases> combined;
};

// The unfactored results for loads of one type that always act together.
struct LoadCase {
  int loadType = 0;  // WMemberLoadType, from 0 to 8
  FactorSlot slot = FactorSlot::D;
  std::vector<double> shear, moment, deflection;  // at the stations and deflection points of the arrangement
  std::vector<double> reaction;                   // at each node
  double axialForce = 0;
  double largest = 0;  // no shear or moment is larger, at or between the stations
};

// The load cases that a group of combinations consists of. Each position of the
// moving load has an arrangement of its own.
struct LoadArrangement {
  // By span: the index of its first station, and of its first deflection point. A
  // last entry marks the end of the last span.
  std::vector<int> firstStation, firstPoint;
  std::vector<double> station, point;  // positions from the left node of the span
  std::vector<double> node;            // positions of the nodes along the member
  std::vector<LoadCase> cases;
};

enum class LoadEffect { Shear, Moment, Deflection, Axial, Reaction };

// Curves of one combination or of the envelope, for diagrams and diagram files.
struct MemberDiagramData {
  int comboNumber = 0;
  std::string description, listLabel, shortDescription;
  std::array<std::string, 4> captions;  // shear, M+, M-, deflection
  int cantileverCode = 0;
  float length = 0;
  int endCondition = 0;
  float bearing = 0, upliftForce = 0;  // columns: compression and uplift at the base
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
  std::vector<std::vector<MemberLoad>> memberLoads;  // loads on each span
  struct Critical {
    int index = -1;
    float ratio = 0;
  };
  Critical criticalShear, criticalMomentPositive, criticalMomentNegative, criticalDeflection;
};
using WSBeamOutputDiagramData = MemberDiagramData;

// The results of all combinations in one analysis of a member.
struct WAnalysis {
  int key = -1;  // number of the candidate section that was analysed
  std::vector<AnalysisError> errors;
  bool Failed() const;
  std::vector<WAnalysisResults> results;  // combinations, followed by results of partial loading
  std::vector<MemberDiagramData> diagramData;
  int combinationCount = 0, patternResultCount = 0;
  int firstMovingLoadCombination = -1, largestDisplayNumber = 0;
  bool bendingLoadPresent = false, axialLoadPresent = false;
  // True if the greatest shear is between supports instead of at one. Found only if the input has `warnOfShearInSpan`.
  bool greatestShearInSpan = false;
  std::vector<std::vector<float>> deflectionPoints;  // for each span: where deflections are given
  // For each span: the EI for which deflections are given, at each deflection point. To get the deflection of a real
  // section, multiply the given deflection by this EI and divide it by the EI of the section.
  std::vector<std::vector<float>> spanStiffness;
  std::vector<LOAD> pointsOfInterest;
  std::vector<SupportReactions> supports;
  AxialReactions axial;
  std::vector<std::shared_ptr<const LoadArrangement>> arrangements;
  // Results for the own weight with the stiffness in a fire; nothing if a fire doesn't change the stiffness.
  std::optional<WAnalysisResults> ownWeightInFire;

  const WAnalysisResults& OwnWeightFor(const WAnalysisResults& entry) const {
    return entry.isFire && ownWeightInFire ? *ownWeightInFire : results[0];
  }

  // Returns the effect of each load type at a place of a span, or at a node for reactions, in one combination.
  // `factored`: with the factors of the combination (service factors for deflections). Types that don't act are 0.
  LoadFactors EffectsByLoadType(int entry, LoadEffect effect, int spanOrNode, float x, bool factored) const;

  // Return the extreme moment in all combinations at a support that prevents rotation, and the combination that causes
  // it; 0 and -1 if there is none of this sign.
  float ExtremeSupportMoment(int node, MomentExtreme which) const;
  int CriticalSupportMomentCombination(int node, MomentExtreme which) const;
  bool PointLoadsAtSupports() const;  // true if any combination has point loads on a support
};
