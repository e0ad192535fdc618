#include "member/checks/ijoist/IJoistBearing.h"

#include <algorithm>
#include <numeric>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/ListedResistance.h"
#include "member/checks/ijoist/Reinforcement.h"
#include "member/checks/ijoist/SquashBlocks.h"

namespace {

bool HasOpenWeb(const Candidate& candidate) {
  switch (candidate.material.productCode) {
    case ProductCode::PlatedTrussEndPosts:
    case ProductCode::PlatedTruss:
    case ProductCode::PinnedTruss:
    case ProductCode::PinnedTapered:
    case ProductCode::PinnedRidged: return true;
    default: return false;
  }
}

enum class Carried { AllLoads, WithoutLoadsOnSupport };

float LoadOnSupport(const DesignRun& run, int entry, int support) {
  const auto& loads = run.Combination(entry).supports[support].pointLoads;
  return std::accumulate(loads.begin(), loads.end(), 0.0f);
}

class IJoistBearing {
 public:
  IJoistBearing(const DesignRun& run, const Candidate& candidate, int support, const IJoistResults::Support& result,
                Carried carried = Carried::AllLoads)
      : run_(run),
        candidate_(candidate),
        support_(support),
        place_(PlaceOf(run.member, support)),
        share_(GetCantileverShare(run.member, candidate, support)),
        reinforcement_{result.reinforcement, result.panelThickness} {
    for (int entry = 1; entry < std::ssize(run.curves); ++entry) {
      float reaction = run.curves[entry].reactions[support].Total(candidate.weight);
      if (carried == Carried::WithoutLoadsOnSupport) reaction -= LoadOnSupport(run, entry, support);
      if (run.Combination(entry).isFire || reaction <= 0) continue;
      const ListedFactor listed = GetReactionFactor(run, candidate, entry, support);
      const float force = reaction / std::max(listed.factor, 0.001f);
      if (force <= force_) continue;
      force_ = force;
      listed_ = listed;
      entry_ = entry;
    }
  }

  bool IsLoaded() const { return force_ > 0; }

  // The choices to try, first without web stiffeners.
  std::span<const bool> Choices() const {
    static constexpr bool both[] = {false, true};
    const DesignedJoist* joist = run_.member.joist.get();
    const bool given = joist && support_ < std::ssize(joist->webStiffeners);
    const WebStiffeners chosen = given ? joist->webStiffeners[support_] : WebStiffeners::Unknown;
    if (HasOpenWeb(candidate_) || chosen == WebStiffeners::None) return {both, 1};
    return chosen == WebStiffeners::Present ? std::span(both + 1, 1) : std::span(both);
  }

  float Resistance(float length, bool stiffeners) const {
    const float joist = JoistResistance(length, stiffeners);
    return joist + GetReinforcementBearing(candidate_, reinforcement_, joist);
  }
  float JoistResistance(float length, bool stiffeners) const {
    const float resistance = GetBearingResistance(candidate_, place_, length, stiffeners);
    if (share_ >= 1) return resistance;
    const float atEnd = GetBearingResistance(candidate_, BearingPlace::Exterior, length, stiffeners);
    return atEnd + share_ * (0.9f * resistance - atEnd);
  }
  float RequiredLength(bool stiffeners) const {
    const float required = GetRequiredBearingLength(candidate_, place_, force_, stiffeners);
    if (share_ >= 1) return required;
    // Between an end and an interior support: as long as one of them asks for.
    return std::max(required, GetRequiredBearingLength(candidate_, BearingPlace::Exterior, force_, stiffeners));
  }
  float GreatestLength() const { return GetEndValue(candidate_, place_, BearingLimit::Maximum); }
  bool Carries(float length, bool stiffeners) const { return !run_.Exceeds(Ratio(length, stiffeners)); }
  float Ratio(float length, bool stiffeners) const {
    const float resistance = Resistance(length, stiffeners);
    return resistance > 0 ? force_ / resistance : NoResistance;
  }

  // Beyond the greatest listed length the joist gains nothing, but panels beside it go on bearing.
  float ExtensionOnPanels(bool stiffeners) const {
    const bool panels = reinforcement_.kind == ReinforcementKind::PanelOneSide ||
                        reinforcement_.kind == ReinforcementKind::PanelTwoSides;
    const float length = GreatestLength(), joist = JoistResistance(length, stiffeners);
    const float added = GetReinforcementBearing(candidate_, reinforcement_, joist);
    if (!panels || !GetCustomer().ijoistHardwareI || !(added > 0)) return 0;
    return std::max(0.0f, force_ - joist - added) / added * length;
  }

  // Without web stiffeners if the given length, or else the greatest, carries the reaction so.
  void Choose(float givenLength, BearingResults::Support& result, IJoistResults::Support& joist) const {
    for (const bool stiffeners : Choices()) {
      joist.webStiffeners = stiffeners;
      if (Carries(givenLength > 0 ? givenLength : GreatestLength(), stiffeners)) break;
    }
    result.requiredLength = RequiredLength(joist.webStiffeners);
    joist.atGreatestLength = result.requiredLength >= GreatestLength() - DefaultTolerance;
    if (joist.atGreatestLength) result.requiredLength += ExtensionOnPanels(joist.webStiffeners);
  }
  void Record(BearingResults::Support& result, bool stiffeners) const {
    result.ratio = Ratio(result.length, stiffeners);
    result.capacity = listed_.factor * Resistance(result.length, stiffeners);
    result.reaction = listed_.factor * force_;
    result.durationFactor = listed_.duration;
    result.entry = entry_;
  }

 private:
  const DesignRun& run_;
  const Candidate& candidate_;
  const int support_;
  const BearingPlace place_;
  const float share_;
  const ReinforcementPiece reinforcement_;
  float force_ = 0;  // the reaction against the listed resistances
  ListedFactor listed_;
  int entry_ = -1;
};

template <class Visit>
void ForEachBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results, Visit&& visit) {
  results.bearing.supports.resize(run.member.supports.size());
  results.iJoist.supports.resize(run.member.supports.size());
  for (int i = 0; i < std::ssize(run.member.supports); ++i) {
    const DesignSupport& support = run.member.supports[i];
    if (support.isConnection || support.bearing.hanger) continue;
    const IJoistBearing bearing(run, candidate, i, results.iJoist.supports[i]);
    if (bearing.IsLoaded()) visit(i, bearing);
  }
}

// Some editions: squash blocks take the point loads that stand on a support past a joist that cannot bear them.
bool PassLoadsThrough(const DesignRun& run, const Candidate& candidate, int support, MemberDesignData& results) {
  if (!GetCustomer().ijoistOptionA) return false;
  BearingResults::Support& result = results.bearing.supports[support];
  BearingResults::Support::NearSupport above;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
    const float load = LoadOnSupport(run, entry, support);
    if (load > above.load) above = {.load = load, .entry = entry};
  }
  if (above.entry < 0) return false;
  const IJoistResults::Support& joist = results.iJoist.supports[support];
  const IJoistBearing relieved(run, candidate, support, joist, Carried::WithoutLoadsOnSupport);
  relieved.Record(result, joist.webStiffeners);
  const float least = run.member.supports[support].bearing.minimumLength;
  result.requiredLength =
      std::min(result.requiredLength, std::max(relieved.RequiredLength(joist.webStiffeners), least));
  result.nearSupport = above;
  result.squashBlocks = true;
  return !run.Exceeds(result.ratio) && SelectSquashBlocks(above.load, result.length).suffice;
}

}  // namespace

void FindIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  ForEachBearing(run, candidate, results, [&](int i, const IJoistBearing& bearing) {
    bearing.Choose(run.member.supports[i].bearing.givenLength, results.bearing.supports[i], results.iJoist.supports[i]);
  });
}

bool CheckIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  bool passed = true;
  ForEachBearing(run, candidate, results, [&](int i, const IJoistBearing& bearing) {
    bearing.Record(results.bearing.supports[i], results.iJoist.supports[i].webStiffeners);
    if (run.Exceeds(results.bearing.supports[i].ratio) && !PassLoadsThrough(run, candidate, i, results)) passed = false;
  });
  if (!passed) results.bearing.passed = false;
  return passed;
}
