#include "member/design/LevelSeats.h"

#include <algorithm>
#include <cmath>

#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/Fire.h"
#include "member/checks/shared/Notches.h"
#include "platform/core/Text.h"

namespace {

// True if a seat would be cut into the member at this support, and no notch was entered for it. False at the lower end
// of a member without an overhang: there the seat only cuts off the corner, and the whole section begins at the inner
// edge of the support.
bool NeedsSeat(const DesignedMember& member, int support) {
  const DesignSupport& at = member.supports[support];
  const int last = static_cast<int>(member.spans.size());
  const bool isFreeEnd =
      (support == 0 && member.spans.front().freeStart) || (support == last && member.spans.back().freeEnd);
  const int lowerEnd = member.slopeAngle > 0 ? 0 : last;
  const SupportType type = at.bearing.type;
  return support != lowerEnd && !isFreeEnd && !at.isConnection &&
         !(at.HasNotch() && at.notch.face == NotchKind::Bottom) && type != SupportType::Hanger &&
         type != SupportType::TableHanger && type != SupportType::Connection;
}

// A sloped member needs a notch to rest on a level support. Returns this notch. Its depth is measured vertically, as
// that of an entered notch. In Canada, the length of a notch includes the bearing, so it is the bearing length here. In
// the US only the part beyond the bearing counts, so the length is 0.
DesignNotch MakeSeat(const DesignRun& run, const MemberDesignData& results, int support) {
  // If no bearing length was entered, the support is assumed to be a 2x4 wall plate.
  const float plate =
      run.member.supports[support].bearing.givenLength > 0 ? 0 : ToInternalLength(3.5f, Imperial, Scale::Inch);
  const float bearing = std::max(results.bearing.supports[support].length, plate);
  const float depth = bearing * std::tan(DegreesToRadians(std::fabs(run.member.slopeAngle)));
  if (IsUSA()) return {NotchKind::Bottom, depth};
  return {NotchKind::Bottom, depth, bearing, false, true};
}

// True if the member passes the checks for shear and bending in the spans next to this
// support. `results`: those of earlier checks.
bool HoldsBeside(DesignRun& run, const DesignRules& rules, const Candidate& candidate, int support, bool inFire,
                 MemberDesignData results) {
  CheckNotchesAndTaperCuts(run, candidate, results);  // finds the extent of the notch
  // The checks must not fail just because the notch is deeper than permitted: reports have a separate warning for that.
  results.notch.accepted = true;
  if (inFire) LengthenBurntNotches(run, results);
  const auto passes = [&](auto check) {
    for (int entry = 1; entry < run.analysis->combinationCount; ++entry)
      for (const int span : {support - 1, support})
        if (run.Combination(entry).isFire == inFire && span >= 0 && span < std::ssize(run.member.spans) &&
            !(rules.*check)(run, candidate, entry, span, results))
          return false;
    return true;
  };
  if (!passes(&DesignRules::CheckShear)) return false;
  // The depth of the notch is measured vertically, but the section only loses the part that is perpendicular to the
  // member. The Canadian checks convert the depth themselves. The US shear check is on the safe side with the vertical
  // depth, so only the depth for the bending check is converted here.
  if (IsUSA()) run.member.supports[support].notch.depth *= run.member.slopeCosine;
  return passes(&DesignRules::CheckBending);
}

}  // namespace

void FindWeakSeats(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                   CandidateResults& results) {
  const DesignedMember& member = run.member;
  const MemberDesignData& known = results.governing;
  // Floor joists are left out: a sloped one is usually the stringer of a stair, for which users enter
  // only the depth that remains below the steps.
  if (IsNearZero(member.slopeAngle) || member.service.IsVertical() || member.service.IsPanel() ||
      member.service.usage == Usage::FloorJoist || candidate.HasProductResistance() || run.conceptMode)
    return;
  // A sloped member that isn't cut touches its support only at one edge. A gap of up to 1/8 in at the other edge, as
  // below a flat roof, closes under the load: nobody cuts a seat for it.
  const float leastCut = ToInternalLength(0.125f, Imperial, Scale::Inch);
  DesignRun seated = run;
  seated.searching = true;  // stops at the first failure, and adds no messages
  for (int i = 0; i < std::ssize(known.bearing.supports); ++i) {
    if (!NeedsSeat(member, i)) continue;
    seated.member.supports = member.supports;
    const DesignNotch seat = seated.member.supports[i].notch = MakeSeat(run, known, i);
    if (seat.depth <= leastCut) continue;
    bool holds = HoldsBeside(seated, rules, candidate, i, false, known);
    if (holds && results.fire) {
      FireResults fire;
      seated.member.supports[i].notch = seat;
      holds = HoldsBeside(seated, rules, MakeCharredCandidate(seated, candidate, fire), i, true, *results.fire);
    }
    if (!holds) results.governing.AddMessage(WeakSeatMessage, Format("support %d", i + GetFirstSupportNumber(member)));
  }
}
