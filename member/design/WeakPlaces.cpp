#include "member/design/WeakPlaces.h"

#include <algorithm>

namespace {

constexpr size_t MostPlaces = 24;

// True if the candidate fails in bending even if notches don't reach into the span. How far they reach is found only by
// the full check, which the candidate then fails too.
bool FailsInBending(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                    const WeakPlace& place) {
  MemberDesignData results;
  if (run.member.HasNotches()) {
    results.bearing.supports.resize(run.member.supports.size());
    results.notch.supports.assign(run.member.supports.size(), {.extentLeft = 0, .extentRight = 0});
  }
  return !rules.CheckBending(run, candidate, place.entry, place.span, results);
}

bool HangsFromTable(const DesignRun& run, int support) {
  return run.member.supports[support].bearing.type == SupportType::TableHanger;
}

bool HasBearing(const DesignRun& run, int support) {
  return run.member.supports[support].bearing.type != SupportType::Connection;
}

// True if the candidate fails in shear. The result depends on the bearing lengths that this candidate
// needs, and these take long to find. So shear is first checked with the bearing lengths in `run`,
// and again with its own only if it fails.
bool FailsInShear(const DesignRun& run, const DesignRules& rules, const Candidate& candidate, const WeakPlace& place) {
  MemberDesignData results;
  if (rules.CheckShear(run, candidate, place.entry, place.span, results)) return false;
  if (HangsFromTable(run, place.span) || HangsFromTable(run, place.span + 1)) return false;
  for (const int support : {place.span, place.span + 1})
    if (HasBearing(run, support) && !rules.CheckBearing(run, candidate, results, {.support = support}))
      return !run.conceptMode;
  return !rules.CheckShear(run, candidate, place.entry, place.span, results);
}

bool FailsAt(const DesignRun& run, const DesignRules& rules, const Candidate& candidate, const WeakPlace& place) {
  if (place.entry >= run.analysis->combinationCount || run.Combination(place.entry).isFire) return false;
  const bool mayBeReinforced = candidate.Is(MaterialType::IJoist);
  if (mayBeReinforced && (place.check != WeakPlace::Check::Deflection || run.member.spans[place.span].IsCantilever()))
    return false;
  MemberDesignData results;
  switch (place.check) {
    case WeakPlace::Check::Bending: return FailsInBending(run, rules, candidate, place);
    case WeakPlace::Check::Shear: return !run.member.HasNotches() && FailsInShear(run, rules, candidate, place);
    case WeakPlace::Check::Deflection: return !rules.CheckDeflection(run, candidate, place.entry, place.span, results);
    case WeakPlace::Check::Bearing: return !rules.CheckBearing(run, candidate, results, {place.span, place.entry});
  }
  return false;
}

}  // namespace

void WeakPlaces::Add(const WeakPlace& place) {
  std::erase(places_, place);
  places_.insert(places_.begin(), place);
  if (places_.size() > MostPlaces) places_.pop_back();
}

bool WeakPlaces::RuleOut(const DesignRun& run, const DesignRules& rules, const Candidate& candidate) {
  const auto findFailure = [&](bool inShear) {
    return std::ranges::find_if(places_, [&](const WeakPlace& at) {
      return (at.check == WeakPlace::Check::Shear) == inShear && FailsAt(run, rules, candidate, at);
    });
  };
  auto failed = findFailure(false);
  // Shear comes last: its check may need the bearing lengths, which take long to find.
  if (failed == places_.end()) failed = findFailure(true);
  if (failed == places_.end()) return false;
  std::rotate(places_.begin(), failed, failed + 1);
  return true;
}
