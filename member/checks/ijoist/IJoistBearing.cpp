#include "member/checks/ijoist/IJoistBearing.h"

#include <algorithm>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/BearingFormulas.h"
#include "member/checks/ijoist/JoistBearingRules.h"
#include "member/checks/ijoist/JoistUnits.h"
#include "member/checks/ijoist/ListedResistance.h"
#include "member/checks/ijoist/SquashBlocks.h"
#include "member/checks/ijoist/reinforcement/CantileverRules.h"
#include "member/checks/ijoist/reinforcement/ReinforcementStrength.h"
#include "member/checks/shared/BearingLengths.h"
#include "member/checks/shared/CandidateAt.h"

namespace {

bool BearsOnItself(const DesignSupport& support) {
  return !support.isConnection && !support.bearing.hanger;
}

// Returns the greatest point load that stands on a support, and its combination.
BearingResults::Support::NearSupport FindLoadAbove(const DesignRun& run, int support) {
  BearingResults::Support::NearSupport above;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry)
    if (const float load = GetLoadOnSupport(run, entry, support); load > above.load)
      above = {.load = load, .entry = entry};
  return above;
}

// Returns the distance from the last pin of a pinned truss to its end; 0 for other joists and for interior supports.
float GetPinToEndDistance(const DesignedMember& member, const Candidate& candidate, int support) {
  if (!candidate.IsPinnedTruss() || !member.IsEndSupport(support)) return 0;
  if (support == 0 ? member.spans.front().freeStart : member.spans.back().freeEnd) return 0;
  const bool given = member.joist && support < std::ssize(member.joist->pins);
  return (given ? member.joist->pins[support] : DesignedPin()).GetDistance(candidate.grade);
}

// Returns the part of the flange width that rests on the support. Makers list resistances for the whole width.
float GetWidthShare(const DesignBearing& bearing, const DBSection& section) {
  return bearing.width > 0 && bearing.width < section.b ? bearing.width / section.b : 1;
}

// Returns the upper limit of the resistance at a support; 0 if there is none.
float GetReactionCap(const DBSection& section, BearingPlace place) {
  switch (GetJoistBearingRules().cap) {
    case JoistBearingRules::ShearOfEachSpan: return (place == BearingPlace::Interior ? 2 : 1) * section.Vr;
    case JoistBearingRules::ShearOfOneSpan: return section.Vr;
    default: return 0;
  }
}

class IJoistBearing {
 public:
  // `blocked`: squash blocks carry the point loads that stand on the support.
  IJoistBearing(const DesignRun& run, const Candidate& candidate, int support, const IJoistResults::Support& fitted,
                bool blocked)
      : run_(run),
        local_(run.member, candidate, run.member.supports[support].location),
        support_(support),
        place_(PlaceOf(run.member, support)),
        share_(GetCantileverRules().blendsShortCantilevers ? GetCantileverShare(run.member, candidate_, support)
                                                           : std::nullopt),
        piece_{fitted.reinforcement, fitted.panelThickness} {
    for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
      float reaction = run.curves[entry].reactions[support].Total(candidate.weight);
      if (blocked) reaction -= GetLoadOnSupport(run, entry, support);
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
  bool CanCarry() const {
    return std::ranges::any_of(Choices(), [&](bool stiffeners) { return Carries(stiffeners); });
  }

  void Choose(BearingResults::Support& result, IJoistResults::Support& joist) const {
    for (const bool stiffeners : Choices()) {
      joist.webStiffeners = stiffeners;
      if (Carries(stiffeners)) break;
    }
    result.requiredLength = std::max(RequiredLength(joist.webStiffeners), LeastLength());
    joist.atGreatestLength = run_.Exceeds(Ratio(GreatestLength(), joist.webStiffeners));
    if (joist.atGreatestLength) result.requiredLength += ExtensionOnPanels(joist.webStiffeners);
  }
  void Record(BearingResults::Support& result, bool stiffeners) const {
    result.ratio = Ratio(result.length, stiffeners);
    result.capacity = listed_.factor * Resistance(result.length, stiffeners);
    result.reaction = listed_.factor * force_;
    result.durationFactor = listed_.duration.factor;
    result.entry = entry_;
  }
  // Records the load duration factor KD of every combination. The results of a joist
  // that the user has chosen list these factors.
  void RecordDurations(MemberDesignData& results) const {
    for (int entry = 1; entry < run_.analysis->combinationCount; ++entry)
      RecordDuration(run_, entry, support_, KdFactors::Bearing,
                     GetReactionFactor(run_, candidate_, entry, support_).duration, results);
  }

 private:
  // Returns the choices to try: first without web stiffeners, then with them.
  std::span<const bool> Choices() const {
    static constexpr bool both[] = {false, true};
    const bool given = joist_ && support_ < std::ssize(joist_->webStiffeners);
    const WebStiffeners chosen = given ? joist_->webStiffeners[support_] : WebStiffeners::Unknown;
    if (HasOpenWeb(candidate_)) return {both, 1};
    if (chosen == WebStiffeners::Present || NeedsWebStiffeners(candidate_.section)) return {both + 1, 1};
    return {both, chosen == WebStiffeners::None ? 1u : 2u};
  }

  float LeastLength() const {
    const bool raised = GetJoistBearingRules().endsFromIntermediate && place_ == BearingPlace::Exterior;
    return raised ? GetEndValue(candidate_, place_, BearingLimit::Intermediate) : 0;
  }
  float GreatestLength() const { return GetEndValue(candidate_, place_, BearingLimit::Maximum); }
  float PinToEndDistance() const { return GetPinToEndDistance(run_.member, candidate_, support_); }

  float ResistanceAs(BearingPlace place, float length, bool stiffeners) const {
    const float listed = byFormula_
                             ? GetResistanceByFormula(candidate_, {place, length, stiffeners, PinToEndDistance()})
                             : GetBearingResistance(candidate_, place, length, stiffeners);
    const float cap = GetReactionCap(candidate_.section, place);
    return cap > 0 ? std::min(listed, cap) : listed;
  }
  float JoistResistance(float length, bool stiffeners) const {
    const float resistance = ResistanceAs(place_, length, stiffeners);
    if (!share_) return widthShare_ * resistance;
    const float atEnd = ResistanceAs(BearingPlace::Exterior, length, stiffeners);
    const float cantilever = *share_ * candidate_.section.d / 2;
    const bool endsOnBearing = JoistUnits::IsUpTo(cantilever, length / 2);  // the bearing reaches the end of the joist
    return widthShare_ * (endsOnBearing ? atEnd : atEnd + *share_ * (0.9f * resistance - atEnd));
  }
  float Addition(float length, float resistance) const {
    if (!joist_ || widthShare_ < 1) return 0;  // a narrow bearing doesn't support reinforcement beside the joist
    return GetReinforcementBearingAddition({candidate_, *joist_, piece_}, std::min(length, GreatestLength()),
                                           resistance);
  }
  float Resistance(float length, bool stiffeners) const {
    const float joist = JoistResistance(length, stiffeners);
    return joist + Addition(length, joist);
  }
  float Ratio(float length, bool stiffeners) const {
    const float resistance = Resistance(length, stiffeners);
    return !IsLoaded() ? 0 : resistance > 0 ? force_ / resistance : NoResistance;
  }
  // True if the joist can bear on the given length, or on the greatest one if none is given.
  bool Carries(bool stiffeners) const {
    const float given = run_.member.supports[support_].bearing.givenLength;
    return !run_.Exceeds(Ratio(given > 0 ? given : GreatestLength(), stiffeners));
  }

  float RequiredLength(bool stiffeners) const {
    const float force = force_ / widthShare_;
    if (byFormula_) return FindLengthByFormula(candidate_, {place_, 0, stiffeners, PinToEndDistance()}, force);
    const float required = GetRequiredBearingLength(candidate_, place_, force, stiffeners);
    if (!share_) return required;
    // A support next to a short cantilever counts as partly an end support and partly an interior one. It
    // gets the longer of the two bearing lengths.
    return std::max(required, GetRequiredBearingLength(candidate_, BearingPlace::Exterior, force, stiffeners));
  }

  // Returns the bearing length that panels beside the joist need in addition to the greatest listed length. The
  // resistance of the joist itself doesn't increase on this additional length.
  float ExtensionOnPanels(bool stiffeners) const {
    const bool panels =
        piece_.kind == ReinforcementKind::PanelOneSide || piece_.kind == ReinforcementKind::PanelTwoSides;
    const float length = GreatestLength(), joist = JoistResistance(length, stiffeners), added = Addition(length, joist);
    const bool extends = GetEdition().bearingBeyondLongest && !GetJoistBearingRules().requiredLengthOfJoistAlone;
    if (!panels || !extends || !(added > 0)) return 0;
    return std::max(0.0f, force_ - joist - added) / added * length;
  }

  const DesignRun& run_;
  const DesignedJoist* const joist_ = run_.member.joist.get();
  const CandidateAt local_;
  const Candidate& candidate_ = *local_;
  const int support_;
  const BearingPlace place_;
  const bool byFormula_ = BearsByFormula(candidate_.material, candidate_.grade);
  const std::optional<float> share_;
  const float widthShare_ = GetWidthShare(run_.member.supports[support_].bearing, candidate_.section);
  const ReinforcementPiece piece_;
  float force_ = 0;  // governing reaction, divided by the factor on listed resistances
  ListedFactor listed_;
  int entry_ = -1;
};

// True if the joist can't carry the point loads that stand on the support. Some editions then lead these
// loads past the joist, through squash blocks.
bool NeedsSquashBlocks(const DesignRun& run, const Candidate& candidate, int support,
                       const IJoistResults::Support& fitted) {
  return (GetEdition().leadsLoadsPastJoists || GetEdition().squashBlocks) && FindLoadAbove(run, support).entry >= 0 &&
         !IJoistBearing(run, candidate, support, fitted, false).CanCarry();
}

template <class Visit>
void ForEachBearing(const DesignRun& run, MemberDesignData& results, Visit&& visit) {
  results.bearing.supports.resize(run.member.supports.size());
  results.iJoist.supports.resize(run.member.supports.size());
  for (int i = 0; i < std::ssize(run.member.supports); ++i)
    if (BearsOnItself(run.member.supports[i])) visit(i, results.bearing.supports[i], results.iJoist.supports[i]);
}

}  // namespace

bool NeedsWebStiffeners(const DBSection& section) {
  return section.stiffenersPresent || (GetJoistBearingRules().stiffenersFrom16Inches && section.d >= Inches(15.999f));
}

bool CanBearReaction(const DesignRun& run, const Candidate& candidate, int support,
                     const IJoistResults::Support& fitted) {
  return !BearsOnItself(run.member.supports[support]) ||
         IJoistBearing(run, candidate, support, fitted, NeedsSquashBlocks(run, candidate, support, fitted)).CanCarry();
}

void FindIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  ForEachBearing(run, results, [&](int i, BearingResults::Support& result, IJoistResults::Support& joist) {
    result.squashBlocks = NeedsSquashBlocks(run, candidate, i, joist);
    if (result.squashBlocks) result.nearSupport = FindLoadAbove(run, i);
    const IJoistBearing bearing(run, candidate, i, joist, result.squashBlocks);
    if (bearing.IsLoaded() || result.squashBlocks) bearing.Choose(result, joist);
  });
  for (int i = 0; i < std::ssize(run.member.supports); ++i)
    results.iJoist.supports[i].pinToEndDistance = GetPinToEndDistance(run.member, candidate, i);
}

bool CheckIJoistBearings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  bool passed = true;
  ForEachBearing(run, results, [&](int i, BearingResults::Support& result, const IJoistResults::Support& joist) {
    const IJoistBearing bearing(run, candidate, i, joist, result.squashBlocks);
    if (bearing.IsLoaded()) bearing.Record(result, joist.webStiffeners);
    if (IsCanada() && !run.searching) bearing.RecordDurations(results);
    if (run.Exceeds(result.ratio)) passed = false;
    if (result.squashBlocks && !SelectSquashBlocks(result.nearSupport.load, result.length).suffice) passed = false;
  });
  if (!passed) results.bearing.passed = false;
  return passed;
}
