#include "analysis/CombinationResults.h"

#include <algorithm>
#include <cmath>

#include "analysis/LargestReactions.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr double Nothing = 0.001;  // smaller forces and moments are rounding errors
constexpr double HalfSnow = 0.5;   // the part of the snow on spans without the pattern load
constexpr int Snow = static_cast<int>(WMemberLoadType::Snow), Live = static_cast<int>(WMemberLoadType::Live);

double Rounded(double value) {
  return std::abs(value) < Nothing ? 0 : value;
}

// Returns the place where the shear between two places is 0, as a share of their distance.
double ZeroShear(double h, double moment1, double shear1, double moment2, double shear2) {
  // The shear is at most quadratic. Its value at the middle follows from the change of the moment.
  const double middle = 1.5 * (moment2 - moment1) / h - (shear1 + shear2) / 4;
  const double a = 2 * (shear1 + shear2) - 4 * middle, b = 4 * middle - 3 * shear1 - shear2;
  double t = shear1 / (shear1 - shear2);
  for (int i = 0; i < 3; ++i) {
    const double slope = 2 * a * t + b;
    if (slope == 0) break;
    t = std::clamp(t - (a * t * t + b * t + shear1) / slope, 0.0, 1.0);
  }
  return t;
}

double MomentBetween(double t, double h, double moment1, double shear1, double moment2, double shear2) {
  const double s = 1 - t;
  return s * s * (1 + 2 * t) * moment1 + h * t * s * s * shear1 + t * t * (3 - 2 * t) * moment2 -
         h * t * t * s * shear2;
}

void FindExtremes(SpanResults& results) {
  float most = 0, least = 0;
  int highest = -1, lowest = -1;
  for (int i = 0; i < std::ssize(results.moments); ++i) {
    const float value = results.moments[i].value;
    if (value > most) most = value, highest = i;
    if (value < least) least = value, lowest = i;
  }
  results.maxPositive = highest;
  results.maxNegative = lowest;
  results.maxMoment = most > -least ? highest : most < -least ? lowest : std::max(std::min(highest, lowest), 0);
}
}  // namespace

void AddTimes(std::vector<double>& sums, std::span<const double> effects, double factor) {
  if (factor == 0) return;
  const double* from = effects.data();
  double* to = sums.data();
#pragma GCC unroll 4
  for (size_t i = 0, count = sums.size(); i < count; ++i) to[i] += factor * from[i];
}

bool IsReplacedByMovingLoad(const CaseLoads& loads, const Combination& combination) {
  return loads.loadType == Live && !loads.besideMoving && loads.moving != combination.flags.isConcPosition;
}

double GetActingPart(const CaseLoads& loads, const Combination& combination, const ChosenLoads& chosen) {
  if (loads.selfWeight || combination.isSelfWeight) return loads.selfWeight && combination.isSelfWeight ? 1 : 0;
  if (IsReplacedByMovingLoad(loads, combination)) return 0;
  if (loads.exterior && combination.factors[Snow] != 0) return 0;
  if (loads.variable.sense != 0 && !loads.moving && !chosen.Contains(loads.variable))
    return loads.variable.leavesHalf ? HalfSnow : 0;
  if (loads.alternative != 0 && combination.alternative != loads.alternative) return 0;
  if (loads.variable.place && chosen.apart) return 1;
  if (loads.spans == AllSpans || (loads.spans & combination.pattern) != 0) return 1;
  return loads.loadType == Snow ? HalfSnow : 0;
}

CombinationAnalyzer::CombinationAnalyzer(const MemberModel& model, std::shared_ptr<const Arrangement> arrangement,
                                         int arrangementIndex)
    : model_(model),
      arrangement_(std::move(arrangement)),
      index_(arrangementIndex),
      mayTurn_(std::ranges::any_of(arrangement_->cases, &CaseLoads::eitherSide)) {}

std::vector<LoadShare> CombinationAnalyzer::Shares(const Combination& combination) const {
  std::vector<LoadShare> shares;
  shares.reserve(arrangement_->cases.size());
  for (size_t i = 0; i < arrangement_->cases.size(); ++i) {
    const CaseLoads& loads = arrangement_->cases[i];
    const float factor = combination.factors[loads.loadType];
    const float serviceFactor = combination.serviceFactors[loads.loadType];
    if (factor == 0 && serviceFactor == 0) continue;
    const double part =
        combination.parts.empty() ? GetActingPart(loads, combination, combination.chosen) : combination.parts[i];
    if (part == 0) continue;
    shares.push_back(
        {static_cast<int>(i), static_cast<float>(part * factor), static_cast<float>(part * serviceFactor)});
  }
  return shares;
}

namespace {
using Curve = std::vector<double>;

// A part of the stations or of the deflection points of a member.
struct Range {
  int first = 0, end = 0;
};
Range GetStations(const LoadArrangement& layout, size_t span) {
  return {layout.firstStation[span], layout.firstStation[span + 1]};
}

// Returns a curve of the combination at these stations or deflection points.
Curve AddUp(const CombinedCases& combined, Curve LoadCase::*curve, Range range,
            float LoadShare::*factor = &LoadShare::factor) {
  const std::vector<LoadCase>& cases = combined.arrangement->results.cases;
  Curve sum(range.end - range.first);
  for (const LoadShare& share : combined.shares)
    AddTimes(sum, std::span(cases[share.loadCase].*curve).subspan(range.first), share.*factor);
  return sum;
}

Curve AddUpMoments(const CombinedCases& combined) {
  return AddUp(combined, &LoadCase::moment, {0, static_cast<int>(combined.arrangement->results.station.size())});
}

Curve AddUpShears(const CombinedCases& combined, Range stations) {
  Curve shears = AddUp(combined, &LoadCase::shear, stations);
  for (double& shear : shears) shear = Rounded(shear);
  return shears;
}

// Adds the shear that the moving load causes in addition to that of its weight.
void AddExtraShear(const CombinedCases& combined, Range stations, Curve& shears) {
  const Arrangement& arrangement = *combined.arrangement;
  if (arrangement.movingShear == 1) return;
  Curve sum(shears.size());
  for (const LoadShare& share : combined.shares)
    if (arrangement.cases[share.loadCase].moving)
      AddTimes(sum, std::span(arrangement.results.cases[share.loadCase].shear).subspan(stations.first),
               share.factor * (arrangement.movingShear - 1));
  AddTimes(shears, sum, 1);
}

double FindLargest(const Curve& curve) {
  double largest = 0;
  for (const double value : curve) largest = std::max(largest, std::abs(value));
  return largest;
}

// True if the curves are equal with opposite signs.
bool IsMirrored(const Curve& curve, const Curve& other) {
  const double tolerance = 0.0001 * FindLargest(curve) + Nothing;
  for (size_t i = 0; i < curve.size(); ++i)
    if (std::abs(curve[i] + other[i]) > tolerance) return false;
  return true;
}

// Calls `list` with the places of a span for which moments are listed, and with these moments. The places are all
// stations, and those between them where the shear is 0. `shears`, `moments`: at the stations of this span.
template <class List>
void ListMoments(const LoadArrangement& layout, size_t span, const Curve& shears, const Curve& moments, List&& list) {
  const double* stations = layout.station.data() + layout.firstStation[span];
  for (size_t i = 0; i < shears.size(); ++i) {
    const double x = stations[i];
    if (i > 0) {
      const double shear = shears[i], last = shears[i - 1];
      const double xLast = stations[i - 1], h = x - xLast;
      if (h > 0 && last * shear < 0) {
        const double t = ZeroShear(h, moments[i - 1], last, moments[i], shear);
        if (t > 0 && t < 1) list(xLast + t * h, Rounded(MomentBetween(t, h, moments[i - 1], last, moments[i], shear)));
      }
      if (h == 0 && std::abs(moments[i] - moments[i - 1]) < Nothing) continue;
    }
    list(x, Rounded(moments[i]));
  }
}
}  // namespace

void FindResults(const std::shared_ptr<const CombinedCases>& cases, size_t span, std::vector<SpanResults>& spans) {
  const CombinedCases& combined = *cases;
  const LoadArrangement& layout = combined.arrangement->results;
  const Range stations = GetStations(layout, span), points{layout.firstPoint[span], layout.firstPoint[span + 1]};
  Curve shears = AddUpShears(combined, stations);
  const Curve moments = AddUp(combined, &LoadCase::moment, stations);
  const Curve deflections = AddUp(combined, &LoadCase::deflection, points, &LoadShare::serviceFactor);
  spans.resize(layout.node.size() - 1);
  SpanResults& results = spans[span];
  results.moments.clear();
  results.moments.reserve(moments.size() + 2);
  ListMoments(layout, span, shears, moments, [&](double x, double moment) {
    results.moments.push_back({static_cast<float>(x), static_cast<float>(moment)});
  });
  FindExtremes(results);
  results.deflections.resize(deflections.size());
  for (size_t i = 0; i < deflections.size(); ++i)
    results.deflections[i] = {static_cast<float>(layout.point[points.first + i]), static_cast<float>(deflections[i])};
  AddExtraShear(combined, stations, shears);
  results.shear.resize(shears.size());
  for (size_t i = 0; i < shears.size(); ++i) {
    const float value = static_cast<float>(shears[i]);
    results.shear[i] = {static_cast<float>(layout.station[stations.first + i]), value, value};
  }
}

void FindResults(const CombinedCases& combined, std::vector<float>& zeroMoments) {
  const LoadArrangement& layout = combined.arrangement->results;
  const double tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
  zeroMoments.assign(1, 0);
  for (size_t span = 0; span + 1 < layout.node.size(); ++span) {
    const Range stations = GetStations(layout, span);
    const Curve shears = AddUpShears(combined, stations), moments = AddUp(combined, &LoadCase::moment, stations);
    const auto addZero = [&](double x) {
      const float position = static_cast<float>(layout.node[span] + x);
      if (position - zeroMoments.back() > tolerance) zeroMoments.push_back(position);
    };
    bool isFirst = true;
    double before = 0, xBefore = 0;
    ListMoments(layout, span, shears, moments, [&](double x, double moment) {
      if (moment == 0 && (isFirst ? span > 0 : before != 0)) addZero(x);
      if (before * moment < 0) addZero(xBefore + (x - xBefore) * before / (before - moment));
      before = moment, xBefore = x, isFirst = false;
    });
  }
  const float length = static_cast<float>(layout.node.back());
  if (length - zeroMoments.back() > tolerance) zeroMoments.push_back(length);
}

void FindResults(const CombinedCases& combined, std::vector<SpanLoads>& spans) {
  const Arrangement& arrangement = *combined.arrangement;
  spans.clear();
  spans.resize(arrangement.results.node.size() - 1);
  for (const LoadShare& share : combined.shares) {
    if (share.factor == 0) continue;
    for (const CaseLoads::Placed& placed : arrangement.cases[share.loadCase].loads) {
      MemberLoad load = placed.load;
      load.startMagnitude *= share.factor;
      load.endMagnitude *= share.factor;
      SpanLoads& span = spans[placed.span];
      (placed.onSupport ? span.onSupports : span.onSpan).push_back(load);
    }
  }
}

// Moves the loads that may be on either side of the axis to the other side. Returns false if there are none.
bool CombinationAnalyzer::Turn(std::vector<LoadShare>& shares) const {
  bool turned = false;
  for (LoadShare& share : shares) {
    if (!arrangement_->cases[share.loadCase].eitherSide) continue;
    share.factor = -share.factor;
    share.serviceFactor = -share.serviceFactor;
    turned = true;
  }
  return turned;
}

// For axial loads that may be on either side of the axis, chooses the side that bends the member more.
void CombinationAnalyzer::TakeWorseSide(std::vector<LoadShare>& shares) const {
  if (!mayTurn_) return;
  CombinedCases turned{arrangement_, shares};
  if (!Turn(turned.shares)) return;
  const double asGiven = FindLargest(AddUpMoments({arrangement_, shares}));
  if (FindLargest(AddUpMoments(turned)) > 1.0001 * asGiven) shares = std::move(turned.shares);
}

std::optional<WAnalysisResults> CombinationAnalyzer::AnalyzeOtherSide(const WAnalysisResults& results,
                                                                      bool strengthsDiffer) const {
  if (!mayTurn_) return {};
  CombinedCases turned = *results.combined;
  if (!Turn(turned.shares)) return {};
  if (!strengthsDiffer && IsMirrored(AddUpMoments(*results.combined), AddUpMoments(turned))) return {};
  WAnalysisResults other = results;
  AddUpCases(std::move(turned.shares), other);
  return other;
}

void CombinationAnalyzer::FillSupports(WAnalysisResults& results) const {
  std::vector<double> reactions(model_.SpanCount() + 1);
  for (const LoadShare& share : results.combined->shares)
    AddTimes(reactions, arrangement_->results.cases[share.loadCase].reaction, share.factor);
  results.supports.assign(reactions.size(), {});
  for (size_t node = 0; node < reactions.size(); ++node) {
    const float reaction = static_cast<float>(Rounded(reactions[node]));
    (reaction > 0 ? results.supports[node].reaction : results.supports[node].uplift) = reaction;
  }
}

void CombinationAnalyzer::FillSupportMoments(WAnalysisResults& results) const {
  const int last = model_.SpanCount();
  for (int node = 0; node <= last; ++node) {
    if (!model_.HoldsRotation(node)) continue;
    float& moment = results.supports[node].appliedMoment;
    if (node < last) moment += results.spans[node].moments.front().value;
    if (node > 0) moment -= results.spans[node - 1].moments.back().value;
  }
}

void CombinationAnalyzer::FillLoads(WAnalysisResults& results) const {
  results.pointLoads.clear();
  results.pointLoads.reserve(arrangement_->pointPositions.size());
  for (double x : arrangement_->pointPositions) results.pointLoads.push_back({static_cast<float>(x), {}});
  double axialForce = 0, axialMoment = 0, onEitherSide = 0;
  for (const LoadShare& share : results.combined->shares) {
    const CaseLoads& loads = arrangement_->cases[share.loadCase];
    if (share.factor == 0) continue;
    for (const CaseLoads::OnPoint& point : loads.points) {
      const auto& positions = arrangement_->pointPositions;
      const auto after = std::upper_bound(positions.begin(), positions.end(), point.x);
      const float force = static_cast<float>(share.factor * point.force);
      results.pointLoads[after - positions.begin() - 1].byLoadType[loads.loadType] += force;
      if (point.support >= 0) results.supports[point.support].pointLoads[loads.loadType] += force;
    }
    for (const CaseLoads::OnSupport& moment : loads.moments) {
      results.supports[moment.node].appliedMoment += static_cast<float>(share.factor * moment.moment);
    }
    axialForce += share.factor * loads.axialForce;
    axialMoment += share.factor * loads.axialMoment;
    if (loads.eitherSide) onEitherSide += share.factor * loads.axialMoment;
  }
  if (std::abs(axialForce) <= Nothing) return;
  results.eccentricity = static_cast<float>(axialMoment / axialForce);
  results.onEitherSide = static_cast<float>(onEitherSide / axialForce);
}

// Fills in what depends on the loads of a combination, of which `shares` lists the load cases.
void CombinationAnalyzer::AddUpCases(std::vector<LoadShare> shares, WAnalysisResults& results) const {
  double axialForce = 0;
  for (const LoadShare& share : shares)
    axialForce += share.factor * arrangement_->results.cases[share.loadCase].axialForce;
  results.axialForce = static_cast<float>(Rounded(axialForce));
  results.combined = std::make_shared<const CombinedCases>(CombinedCases{arrangement_, std::move(shares)});
  results.spans = results.combined;
  results.loads = results.combined;
  results.zeroMoments = results.combined;
  FillSupports(results);
  FillLoads(results);
  FillSupportMoments(results);
}

void CombinationAnalyzer::UpdateLoads(WAnalysisResults& results) const {
  AddUpCases(results.combined->shares, results);
}

WAnalysisResults CombinationAnalyzer::Analyze(Combination combination) const {
  WAnalysisResults results;
  if (combination.noDeflection) combination.serviceFactors = {};
  results.arrangement = index_;
  std::vector<LoadShare> shares = Shares(combination);
  TakeWorseSide(shares);
  AddUpCases(std::move(shares), results);

  for (int type = 0; type < LoadTypeCount; ++type) {
    const size_t slot = static_cast<size_t>(SlotOfType(type));
    results.factors[slot] = std::max(results.factors[slot], combination.factors[type]);
    results.serviceFactors[slot] = std::max(results.serviceFactors[slot], combination.serviceFactors[type]);
  }
  results.deadFactor = combination.serviceFactors[0];
  results.isMovingLoadPosition = combination.flags.isConcPosition;
  results.isFire = combination.flags.isFire;
  results.noDeflection = combination.noDeflection;
  results.codeNumbers[0] = combination.codeNumbers[0];
  results.codeNumbers[1] = combination.codeNumbers[1];
  results.durationFactor = combination.durationFactor;
  results.principalLoad = combination.principalLoad;
  results.hasImpact = combination.flags.hasImpact;
  results.flags = combination.flags;
  results.texts = std::move(combination.texts);
  return results;
}

namespace {
// Finds the greatest force by any of the numbered winds or earthquakes, of which only one acts at a time.
class LargestAlternatives {
 public:
  void Add(const Arrangement& arrangement, size_t loadCase) {
    const size_t type = static_cast<size_t>(arrangement.cases[loadCase].loadType);
    const LoadCase& loads = arrangement.results.cases[loadCase];
    supports_.resize(loads.reaction.size());
    for (size_t node = 0; node < supports_.size(); ++node) {
      SupportReactions::ByLoadType& reaction = supports_[node][type];
      reaction.maximum = std::max(reaction.maximum, static_cast<float>(loads.reaction[node]));
      reaction.second = std::min(reaction.second, static_cast<float>(loads.reaction[node]));
    }
    const float pressing = -static_cast<float>(loads.axialForce);
    if (std::abs(pressing) > std::abs(axial_[type])) axial_[type] = pressing;
  }
  void AddTo(WAnalysis& analysis) const {
    for (size_t type = 0; type < axial_.size(); ++type) {
      analysis.axial.byLoadType[type] += axial_[type];
      for (size_t node = 0; node < supports_.size(); ++node) {
        SupportReactions::ByLoadType& reaction = analysis.supports[node].byLoadType[type];
        reaction.maximum += supports_[node][type].maximum;
        reaction.second += supports_[node][type].second;
      }
    }
  }

 private:
  std::vector<std::array<SupportReactions::ByLoadType, LoadTypeCount>> supports_;
  std::array<float, LoadTypeCount> axial_{};
};
}  // namespace

void SummariseReactions(const MemberModel& model, const Arrangement& arrangement, WAnalysis& analysis) {
  analysis.supports.assign(model.SpanCount() + 1, {});
  const std::vector<WAnalysisResults>& results = analysis.results;
  const auto reaction = [&](int entry, int node) {
    return results[entry].supports[node].reaction + results[entry].supports[node].uplift;
  };
  const auto compression = [&](int entry) { return -results[entry].axialForce; };
  FindLargestReactions(static_cast<int>(results.size()), reaction, compression, analysis.supports, analysis.axial);
  if (!results.empty()) analysis.axial.unitSelfWeight = compression(0);
  for (int node = 0; node < std::ssize(analysis.supports); ++node) {
    SupportReactions& summary = analysis.supports[node];
    if (!results.empty()) summary.unitSelfWeight = summary.unitSelfWeightUnfactored = reaction(0, node);
    for (size_t entry = 1; entry < results.size(); ++entry) {
      const float moment = results[entry].supports[node].appliedMoment;
      if (std::abs(moment) > std::abs(summary.appliedMoment)) summary.appliedMoment = moment;
    }
  }

  const auto isOpposed = [&](const CaseLoads& loads) {
    return loads.variable.sense != 0 && std::ranges::any_of(arrangement.cases, [&](const CaseLoads& other) {
             return other.loadType == loads.loadType && other.variable.sense != loads.variable.sense;
           });
  };
  // Adds up the greatest and the least reaction for each load type. For each of them, pattern loads are on the worst
  // spans, and live loads in the opposite direction are absent.
  LargestAlternatives alternatives;
  std::array<double, LoadTypeCount> lifting{};  // tension in a column by loads that may act without compression loads
  for (size_t i = 0; i < arrangement.cases.size(); ++i) {
    const CaseLoads& loads = arrangement.cases[i];
    const LoadCase& loadCase = arrangement.results.cases[i];
    if (loads.selfWeight || loads.moving) continue;
    if (loads.alternative != 0) {
      alternatives.Add(arrangement, i);
      continue;
    }
    if (loads.variable.sense == Stretches && isOpposed(loads))
      lifting[loads.loadType] -= loadCase.axialForce;
    else
      analysis.axial.byLoadType[loads.loadType] -= static_cast<float>(loadCase.axialForce);
    if (loads.loadType == 0) analysis.axial.dead -= static_cast<float>(loadCase.axialForce);
    const bool patterned = loads.spans != AllSpans || loads.variable.place;
    const bool leavesHalf =
        loads.loadType == Snow && (loads.variable.sense == 0 ? loads.spans != AllSpans : loads.variable.leavesHalf);
    const double always = leavesHalf ? HalfSnow : patterned || isOpposed(loads) ? 0 : 1;
    for (size_t node = 0; node < analysis.supports.size(); ++node) {
      SupportReactions::ByLoadType& reaction = analysis.supports[node].byLoadType[loads.loadType];
      const double value = loadCase.reaction[node];
      reaction.maximum += static_cast<float>(value * (value > 0 ? 1 : always));
      reaction.second += static_cast<float>(value * (value < 0 ? 1 : always));
    }
  }
  for (size_t type = 0; type < lifting.size(); ++type) {
    float& force = analysis.axial.byLoadType[type];
    if (std::abs(lifting[type]) > std::abs(force)) force = static_cast<float>(lifting[type]);
  }
  alternatives.AddTo(analysis);
  for (SupportReactions& support : analysis.supports) {
    for (SupportReactions::ByLoadType& reaction : support.byLoadType) {
      reaction.maximum = std::max(reaction.maximum, 0.0f);
      reaction.second = std::min(reaction.second, 0.0f);
    }
  }
}
