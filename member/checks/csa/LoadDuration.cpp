#include "member/checks/csa/LoadDuration.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Nothing = 0.001f;

struct LoadsByTerm {
  float standard = 0, lasting = 0;
};

LoadsByTerm SplitByTerm(const DesignRun& run, int entry, const LoadFactors& effects, float ownWeight) {
  const auto of = [&](FactorSlot slot) { return effects[static_cast<size_t>(slot)]; };
  const PrincipalLoad principal = run.Combination(entry).principalLoad;
  const bool liveLeads = principal == PrincipalLoad::Live, snowLeads = principal == PrincipalLoad::Snow;
  const float storage = snowLeads && run.member.storesLiquids ? 0.5f : 1;
  return {(snowLeads ? 0.5f : 1) * of(FactorSlot::L) + (liveLeads ? 0.5f : 1) * of(FactorSlot::S),
          ownWeight + of(FactorSlot::D) + of(FactorSlot::Ds) + of(FactorSlot::H) + storage * of(FactorSlot::Ls)};
}

}  // namespace

float CSALongTermDurationFactor(float longShortRatio) {
  return std::max(0.65f, 1 - std::log10(longShortRatio) / 2);
}

LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, const LoadFactors& effects,
                             float ownWeight) {
  if (candidate.Is(MaterialType::Steel)) return {};
  const auto& factors = run.settings.DurationFactors;
  const float permanent = factors[0], standardTerm = factors[1], ofEntry = run.Combination(entry).durationFactor;
  if (std::fabs(ofEntry - 1) > Nothing) return {ofEntry};

  const LoadsByTerm loads = SplitByTerm(run, entry, effects, ownWeight);
  if (std::fabs(loads.standard) < Nothing) return {permanent};
  const float ratio = loads.lasting / loads.standard;
  if (ratio <= -1) return {permanent, -ratio};  // what is left of the loads is the lasting one
  if (ratio <= 1) return {standardTerm, std::fabs(ratio)};
  return {CSALongTermDurationFactor(ratio), ratio, true};
}

LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrNode, float x, float ownWeight) {
  const bool byPlace = std::fabs(run.Combination(entry).durationFactor - 1) <= Nothing;
  return CSALoadDuration(run, candidate, entry,
                         byPlace ? run.analysis->EffectsByLoadType(entry, effect, spanOrNode, x, false) : LoadFactors(),
                         ownWeight);
}

void RecordDuration(const DesignRun& run, int entry, int row, KdFactors::Column column, const LoadDuration& duration,
                    MemberDesignData& results) {
  KdFactors& known = results.kdFactors[entry];
  const WAnalysisResults& combination = run.Combination(entry);
  known.reportNumber = combination.isMovingLoadPosition ? combination.displayNumber : entry;
  known.fromRatio = known.fromRatio || duration.fromRatio;
  if (row >= std::ssize(known.rows)) known.rows.resize(row + 1);
  known.rows[row][column] = duration.Cell();
}
