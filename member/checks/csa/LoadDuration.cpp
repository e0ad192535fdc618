#include "member/checks/csa/LoadDuration.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace {

constexpr float Nothing = 0.001f;

// The shares of each load that count as standard-term and as long-term.
struct TermWeights {
  LoadFactors standard{}, lasting{};

  TermPart Split(const LoadFactors& effects) const {
    TermPart parts;
    for (size_t slot = 0; slot < effects.size(); ++slot) {
      parts.standard += standard[slot] * effects[slot];
      parts.lasting += lasting[slot] * effects[slot];
    }
    return parts;
  }
};

TermWeights MakeWeights(PrincipalLoad principal) {
  TermWeights weights;
  for (size_t slot = 0; slot < weights.standard.size(); ++slot) {
    const TermShares shares = GetTermShares(static_cast<FactorSlot>(slot), principal);
    weights.standard[slot] = shares.standard;
    weights.lasting[slot] = shares.lasting;
  }
  return weights;
}

const TermWeights& WeightsOf(const DesignRun& run, int entry) {
  using enum PrincipalLoad;
  static const TermWeights ofLive = MakeWeights(Live), ofSnow = MakeWeights(Snow), ofOthers = MakeWeights(None);
  const PrincipalLoad principal = run.Combination(entry).principalLoad;
  return principal == Live ? ofLive : principal == Snow ? ofSnow : ofOthers;
}

// Splits an effect at one place of a span into its standard-term and long-term parts. Only GetEffectByTerm calls this
// function. It isn't inlined there, since it is rarely needed.
[[gnu::noinline]] EffectByTerm FindEffectByTerm(const DesignRun& run, int entry, LoadEffect effect, int span, float x) {
  return {effect, x, WeightsOf(run, entry).Split(run.analysis->EffectsByLoadType(entry, effect, span, x, false))};
}

const TermPart& GetEffectByTerm(const DesignRun& run, int entry, LoadEffect effect, int span, float x) {
  std::vector<EffectByTerm>& known = run.curves[entry].spans[span].effectsByTerm;
  for (const EffectByTerm& each : known)
    if (each.x == x && each.effect == effect) return each.parts;
  if (known.empty()) known.reserve(run.member.supports.size());  // for a few places of the span
  return known.emplace_back(FindEffectByTerm(run, entry, effect, span, x)).parts;
}

// Splits the reactions of a combination into their standard-term and long-term parts.
[[gnu::noinline]] void SplitReactions(const DesignRun& run, int entry, std::vector<TermPart>& reactions) {
  const WAnalysisResults& combination = run.Combination(entry);
  const LoadArrangement& arrangement = *run.analysis->arrangements[combination.arrangement];
  std::vector<LoadFactors> effects(combination.supports.size());  // by support
  for (const LoadShare& share : combination.combined->shares) {
    const LoadCase& loads = arrangement.cases[share.loadCase];
    const size_t slot = static_cast<size_t>(loads.slot);
    const float whole = combination.factors[slot];
    if (whole == 0) continue;
    const float part = share.factor / whole;
    for (size_t support = 0; support < effects.size(); ++support)
      effects[support][slot] += static_cast<float>(loads.reaction[support] * part);
  }
  const TermWeights& weights = WeightsOf(run, entry);
  reactions.reserve(effects.size());
  for (const LoadFactors& effect : effects) reactions.push_back(weights.Split(effect));
}

const TermPart& GetReactionByTerm(const DesignRun& run, int entry, int support) {
  std::vector<TermPart>& known = run.curves[entry].reactionsByTerm;
  if (known.empty()) SplitReactions(run, entry, known);
  return known[support];
}

// The standard-term and the long-term part of an effect at each station of the analysis.
class PartsAtStations {
 public:
  explicit PartsAtStations(size_t count) : all_(2 * count) {}

  std::span<float> Standard() { return {all_.data(), all_.size() / 2}; }
  std::span<float> Lasting() { return {all_.data() + all_.size() / 2, all_.size() / 2}; }
  TermPart operator[](size_t station) const { return {all_[station], all_[all_.size() / 2 + station]}; }

 private:
  std::vector<float> all_;  // all standard-term parts, then all long-term ones
};

PartsAtStations CollectParts(const DesignRun& run, int entry, LoadEffect effect, int span) {
  const WAnalysisResults& combination = run.Combination(entry);
  const LoadArrangement& arrangement = *run.analysis->arrangements[combination.arrangement];
  const TermWeights& weights = WeightsOf(run, entry);
  const int first = arrangement.firstStation[span];
  PartsAtStations parts(arrangement.firstStation[span + 1] - first);
  for (const LoadShare& share : combination.combined->shares) {
    const LoadCase& loads = arrangement.cases[share.loadCase];
    const size_t slot = static_cast<size_t>(loads.slot);
    const float whole = combination.factors[slot];
    if (whole == 0) continue;
    const double* values = (effect == LoadEffect::Moment ? loads.moment : loads.shear).data() + first;
    // Most loads count as either standard-term or long-term ones.
    if (weights.standard[slot] != 0) AddScaled(parts.Standard(), values, weights.standard[slot] * share.factor / whole);
    if (weights.lasting[slot] != 0) AddScaled(parts.Lasting(), values, weights.lasting[slot] * share.factor / whole);
  }
  return parts;
}

// Returns the standard-term and long-term parts at the points of a curve. `parts`: those at the stations of the
// analysis. Points and stations differ: a moment curve has points between the stations, and only one point
// where two stations have the same position.
std::vector<TermPart> PlaceOnCurve(const std::vector<WeightedPoint>& curve, const PartsAtStations& parts,
                                   std::span<const double> stations) {
  std::vector<TermPart> placed(curve.size());
  const size_t last = stations.size() - 1;
  size_t next = 0;
  for (size_t i = 0; i < curve.size(); ++i) {
    const WeightedPoint& point = curve[i];
    while (next < last && static_cast<float>(stations[next]) < point.x) ++next;
    const float x = static_cast<float>(stations[next]);
    if (x <= point.x || next == 0) {
      placed[i] = parts[next];
      next = std::min(next + 1, last);
      continue;
    }
    const float before = static_cast<float>(stations[next - 1]), part = (point.x - before) / (x - before);
    const TermPart a = parts[next - 1], b = parts[next];
    placed[i] = {a.standard + part * (b.standard - a.standard), a.lasting + part * (b.lasting - a.lasting)};
  }
  return placed;
}

}  // namespace

static std::optional<LoadDuration> GetFixedDurationOfWood(const DesignRun& run, int entry) {
  const float ofEntry = run.Combination(entry).durationFactor;
  return std::fabs(ofEntry - 1) > Nothing ? std::optional(LoadDuration{ofEntry}) : std::nullopt;
}

std::optional<LoadDuration> CSAFixedDuration(const DesignRun& run, const Candidate& candidate, int entry) {
  return candidate.Is(MaterialType::Steel) ? LoadDuration() : GetFixedDurationOfWood(run, entry);
}

LoadDuration CSADurationOfParts(const DesignRun& run, const TermPart& loads, float ownWeight) {
  const float permanent = run.settings.DurationFactors[0], standardTerm = run.settings.DurationFactors[1];
  if (std::fabs(loads.standard) < Nothing) return {permanent};
  const float ratio = (loads.lasting + ownWeight) / loads.standard;
  if (ratio <= -1) return {permanent, -ratio};  // the loads oppose one another, and the long-term one is larger
  if (ratio <= 1) return {standardTerm, std::fabs(ratio)};
  return {CSALongTermDurationFactor(ratio), ratio, true};
}

const std::vector<TermPart>& CSACurveByTerm(const DesignRun& run, int entry, LoadEffect effect, int span) {
  const SpanCurves& curves = run.curves[entry].spans[span];
  const bool ofMoments = effect == LoadEffect::Moment;
  std::vector<TermPart>& known = ofMoments ? curves.momentsByTerm : curves.shearsByTerm;
  const std::vector<WeightedPoint>& curve = ofMoments ? curves.moments : curves.shears;
  if (known.size() == curve.size()) return known;
  const LoadArrangement& arrangement = *run.analysis->arrangements[run.Combination(entry).arrangement];
  const std::span<const double> stations(arrangement.station.begin() + arrangement.firstStation[span],
                                         arrangement.station.begin() + arrangement.firstStation[span + 1]);
  return known = PlaceOnCurve(curve, CollectParts(run, entry, effect, span), stations);
}

LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, const LoadFactors& effects,
                             float ownWeight) {
  if (const auto fixed = CSAFixedDuration(run, candidate, entry)) return *fixed;
  return CSADurationOfParts(run, WeightsOf(run, entry).Split(effects), ownWeight);
}

LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrNode, float x, float ownWeight) {
  if (candidate.Is(MaterialType::Steel)) return {};
  return CSALoadDurationOfWood(run, entry, effect, spanOrNode, x, ownWeight);
}

LoadDuration CSALoadDurationOfWood(const DesignRun& run, int entry, LoadEffect effect, int spanOrNode, float x,
                                   float ownWeight) {
  if (const auto fixed = GetFixedDurationOfWood(run, entry)) return *fixed;
  return CSADurationOfParts(run,
                            effect == LoadEffect::Reaction ? GetReactionByTerm(run, entry, spanOrNode)
                                                           : GetEffectByTerm(run, entry, effect, spanOrNode, x),
                            ownWeight);
}

void RecordDuration(const DesignRun& run, int entry, int row, KdFactors::Column column, const LoadDuration& duration,
                    MemberDesignData& results) {
  if (entry >= std::ssize(results.kdFactors)) results.kdFactors.resize(entry + 1);
  KdFactors& known = results.kdFactors[entry];
  known.fromRatio = known.fromRatio || duration.fromRatio;
  if (row >= std::ssize(known.rows)) known.rows.resize(std::max(run.member.supports.size(), row + size_t{1}));
  known.rows[row][column] = duration.Cell();
}
