#include "member/design/LevelSeats.h"

#include <algorithm>
#include <cmath>

#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/Fire.h"
#include "member/checks/shared/Notches.h"

namespace {

using LevelSeat = BearingResults::Support::LevelSeat;

// True if the user entered no notch at this support, but a seat would be cut there.
bool NeedsSeat(const DesignedMember& member, int support) {
  // At the lower end of a member without an overhang, the seat only cuts off the corner, and the whole section begins
  // at the inner edge of the support.
  const int lowerEnd = member.slopeAngle > 0 ? 0 : static_cast<int>(member.spans.size());
  if (support == lowerEnd) return false;
  const DesignSupport& at = member.supports[support];
  const int last = static_cast<int>(member.spans.size());
  const bool isFreeEnd =
      (support == 0 && member.spans.front().freeStart) || (support == last && member.spans.back().freeEnd);
  const SupportType type = at.bearing.type;
  return !isFreeEnd && !at.isConnection && !(at.HasNotch() && at.notch.face == NotchKind::Bottom) &&
         type != SupportType::Hanger && type != SupportType::TableHanger && type != SupportType::Connection;
}

// Returns the seat at this support, or none if it would be too shallow to be cut.
LevelSeat DescribeSeat(const DesignedMember& member, const BearingResults& bearing, int support) {
  // A sloped member that isn't cut touches its support only at one edge. A gap of up to 1/8 in at the other edge, as
  // below a flat roof, closes under the load: nobody cuts a seat for it.
  const float leastCut = ToInternalLength(0.125f, Imperial, Scale::Inch);
  // If no bearing length was entered, the support is assumed to be a 2x4 wall plate.
  const float plate =
      member.supports[support].bearing.givenLength > 0 ? 0 : ToInternalLength(3.5f, Imperial, Scale::Inch);
  const float length = std::max(bearing.supports[support].length, plate);
  const float cut = length * std::sin(DegreesToRadians(std::fabs(member.slopeAngle)));
  return cut > leastCut ? LevelSeat{length, cut} : LevelSeat();
}

// Returns the notch that the seat makes. US: the checks deduct the depth of a notch from that of the member as it
// stands, so it is the depth perpendicular to the member here. Only the part beyond the bearing counts as the length,
// which is therefore 0. Canada: the checks convert the depth from the vertical one themselves, and the length includes
// the bearing.
DesignNotch MakeNotch(const DesignedMember& member, const LevelSeat& seat) {
  if (IsUSA()) return {NotchKind::Bottom, seat.cut};
  return {NotchKind::Bottom, seat.cut / member.slopeCosine, seat.length, false, true};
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
  return passes(&DesignRules::CheckShear) && passes(&DesignRules::CheckBending);
}

// True if the section that the seat leaves at this support is too weak for the shear or the bending moment.
bool IsTooWeak(DesignRun& seated, const DesignRules& rules, const Candidate& candidate, int support,
               const CandidateResults& results) {
  const DesignNotch notch = MakeNotch(seated.member, results.governing.bearing.supports[support].levelSeat);
  seated.member.supports[support].notch = notch;
  if (!HoldsBeside(seated, rules, candidate, support, false, results.governing)) return true;
  if (!results.fire) return false;
  FireResults fire;
  seated.member.supports[support].notch = notch;
  return !HoldsBeside(seated, rules, MakeCharredCandidate(seated, candidate, fire), support, true, *results.fire);
}

}  // namespace

void FindLevelSeats(const DesignRun& run, const DesignRules& rules, const Candidate& candidate, bool passes,
                    CandidateResults& results) {
  const DesignedMember& member = run.member;
  if (IsNearZero(member.slopeAngle) || member.service.IsVertical() || member.service.IsPanel()) return;
  BearingResults& bearing = results.governing.bearing;
  for (int i = 0; i < std::ssize(bearing.supports); ++i)
    if (NeedsSeat(member, i)) bearing.supports[i].levelSeat = DescribeSeat(member, bearing, i);
  // The section of floor joists isn't checked: a sloped one is usually the stringer of a stair, for which users enter
  // only the depth that remains below the steps.
  if (!passes || member.service.usage == Usage::FloorJoist || candidate.HasProductResistance() || run.conceptMode)
    return;
  DesignRun seated = run;
  seated.searching = true;  // stops at the first failure, and adds no messages
  for (int i = 0; i < std::ssize(bearing.supports); ++i) {
    if (!(bearing.supports[i].levelSeat.cut > 0)) continue;
    seated.member.supports = member.supports;
    bearing.supports[i].levelSeat.tooWeak = IsTooWeak(seated, rules, candidate, i, results);
  }
}
