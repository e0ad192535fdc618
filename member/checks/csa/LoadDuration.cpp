#include "member/checks/csa/LoadDuration.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Nothing = 0.001f;

EffectByTerm SplitByTerm(const DesignRun& run, int entry, const LoadFactors& effects) {
  const auto of = [&](FactorSlot slot) { return effects[static_cast<size_t>(slot)]; };
  const PrincipalLoad principal = run.Combination(entry).principalLoad;
  const bool liveLeads = principal == PrincipalLoad::Live, snowLeads = principal == PrincipalLoad::Snow;
  const float storage = snowLeads && run.member.storesLiquids ? 0.5f : 1;
  return {.standard = (snowLeads ? 0.5f : 1) * of(FactorSlot::L) + (liveLeads ? 0.5f : 1) * of(FactorSlot::S),
          .lasting = of(FactorSlot::D) + of(FactorSlot::Ds) + of(FactorSlot::H) + storage * of(FactorSlot::Ls)};
}

// Rarely needed, and kept apart so that the look-up stays light.
[[gnu::noinline]] EffectByTerm FindEffectByTerm(const DesignRun& run, int entry, LoadEffect effect, int spanOrNode,
                                                float x) {
  const EffectByTerm found =
      SplitByTerm(run, entry, run.analysis->EffectsByLoadType(entry, effect, spanOrNode, x, false));
  return {effect, spanOrNode, x, found.standard, found.lasting};
}

const EffectByTerm& GetEffectByTerm(const DesignRun& run, int entry, LoadEffect effect, int spanOrNode, float x) {
  const std::vector<SpanCurves>& spans = run.curves[entry].spans;
  std::vector<EffectByTerm>& known = spans[std::min<size_t>(spanOrNode, spans.size() - 1)].effectsByTerm;
  for (const EffectByTerm& each : known)
    if (each.x == x && each.effect == effect && each.spanOrNode == spanOrNode) return each;
  return known.emplace_back(FindEffectByTerm(run, entry, effect, spanOrNode, x));
}

// None where KD depends on the place.
std::optional<LoadDuration> GetFixedDuration(const DesignRun& run, const Candidate& candidate, int entry) {
  if (candidate.Is(MaterialType::Steel)) return LoadDuration();
  const float ofEntry = run.Combination(entry).durationFactor;
  return std::fabs(ofEntry - 1) > Nothing ? std::optional(LoadDuration{ofEntry}) : std::nullopt;
}

LoadDuration DurationOf(const DesignRun& run, const EffectByTerm& loads, float ownWeight) {
  const float permanent = run.settings.DurationFactors[0], standardTerm = run.settings.DurationFactors[1];
  if (std::fabs(loads.standard) < Nothing) return {permanent};
  const float ratio = (loads.lasting + ownWeight) / loads.standard;
  if (ratio <= -1) return {permanent, -ratio};  // what is left of the loads is the lasting one
  if (ratio <= 1) return {standardTerm, std::fabs(ratio)};
  return {CSALongTermDurationFactor(ratio), ratio, true};
}

}  // namespace

float CSALongTermDurationFactor(float longShortRatio) {
  return std::max(0.65f, 1 - std::log10(longShortRatio) / 2);
}

LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, const LoadFactors& effects,
                             float ownWeight) {
  if (const auto fixed = GetFixedDuration(run, candidate, entry)) return *fixed;
  return DurationOf(run, SplitByTerm(run, entry, effects), ownWeight);
}

LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrNode, float x, float ownWeight) {
  if (const auto fixed = GetFixedDuration(run, candidate, entry)) return *fixed;
  return DurationOf(run, GetEffectByTerm(run, entry, effect, spanOrNode, x), ownWeight);
}

void RecordDuration(const DesignRun& run, int entry, int row, KdFactors::Column column, const LoadDuration& duration,
                    MemberDesignData& results) {
  KdFactors& known = results.kdFactors[entry];
  const WAnalysisResults& combination = run.Combination(entry);
  known.reportNumber = combination.isMovingLoadPosition ? combination.displayNumber : entry;
  known.fromRatio = known.fromRatio || duration.fromRatio;
  if (known.rows.empty()) known.rows.reserve(run.member.supports.size());
  while (row >= std::ssize(known.rows)) known.rows.emplace_back();
  known.rows[row][column] = duration.Cell();
}
