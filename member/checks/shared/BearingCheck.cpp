#include "member/checks/shared/BearingCheck.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/ConnectionFactors.h"
#include "member/checks/shared/SectionValues.h"

namespace {

constexpr int MostSteps = 50;
constexpr float Rounding = 0.0001f;

// Returns the width of the bearing area under squash blocks.
float BlockWidth() {
  return ToInternalLength(2.25f, Imperial, Scale::Inch);
}
float BlockLength(float bearing) {
  return std::min(bearing, ToInternalLength(TakesWideSquashBlocks(bearing) ? 5.5f : 3.5f, Imperial, Scale::Inch));
}

}  // namespace

ServiceConditions ConditionsOfSupport(const ServiceConditions& member, const DesignBearing& bearing) {
  ServiceConditions service;
  service.usage = BearsOnEndGrain(bearing.type) ? Usage::Column : Usage::Beam;
  service.temperature = member.temperature;
  if (const auto& own = bearing.service) {
    service.dryService = own->dry;
    service.incised = own->incised;
    service.fireRetardantFactor = own->fireRetardantFactor;
    service.treatment = own->incised                    ? Treatment::Preservative
                        : own->fireRetardantFactor != 1 ? Treatment::FireRetardant
                                                        : Treatment::None;
    return service;
  }
  service.dryService = member.dryService;
  service.treatment = member.treatment;
  service.fireRetardantFactor = member.fireRetardantFactor;
  return service;
}

// True if the member bears on end grain. The edge of a wall panel is partly side grain: in the US the
// strength of side grain is used for all of it.
bool BearsOnEndGrain(SupportType type) {
  return type == SupportType::Column || (type == SupportType::WallPanel && IsCanada());
}
bool IsHungUp(SupportType type) {
  return type == SupportType::Hanger || type == SupportType::TableHanger;
}

float StrengthAtAngle(float parallel, float across, float degrees) {
  const float angle = degrees * 3.14159265f / 180, s = std::sin(angle), c = std::cos(angle);
  const float sum = parallel * s * s + across * c * c;
  return sum > 0 ? parallel * across / sum : 0;
}

BearingCheck::BearingCheck(const DesignRun& run, const Candidate& candidate, MemberDesignData& results)
    : run_(run),
      member_(run.member),
      candidate_(candidate),
      results_(results.bearing),
      onEnd_(member_.service.IsVertical()),
      checksOwn_(!onEnd_ && !candidate.Is(MaterialType::IJoist) && !candidate.Is(MaterialType::Steel)),
      angle_(90 - std::fabs(member_.slopeAngle)) {
  results_.supports.resize(member_.supports.size());
  results_.ownChecked = checksOwn_;
}

void BearingCheck::Side::Raise(float newForce, float newStrength, int newEntry) {
  const float newDemand = newForce <= 0 ? 0 : newStrength > 0 ? newForce / newStrength : INFINITY;
  if (entry >= 0 && newDemand <= demand) return;
  *this = {newStrength, newDemand, newForce, newEntry};
}

float BearingCheck::Ratio(float demand, float area) {
  return demand <= 0 ? 0 : area > 0 && std::isfinite(demand) ? demand / area : NoResistance;
}

bool BearingCheck::IsHelped(int support, int, float length) const {
  return HasWoodBesideBearing(member_, support, length);
}

BearingCheck::Foot BearingCheck::GetFoot() const {
  const DBSection& section = candidate_.section;
  if (IsGlulamWall(member_.service)) return {section.b, StripWidth()};
  return BearingOf(0).widthAlongGrain ? Foot{section.b, section.d} : Foot{section.d, section.b};
}

// Returns the bearing area factor for the supporting wood. Along the grain of this wood, the
// bearing is as long as the member is wide.
float BearingCheck::SupportAreaFactor(int support, float width) const {
  const DesignBearing& bearing = BearingOf(support);
  if (bearing.atEndOfSupport || BearsOnEndGrain(bearing.type)) return 1;
  if (IsUSA() && candidate_.IsPinnedTruss()) return 1.07f;
  return BearingAreaFactor(onEnd_ ? GetFoot().alongGrain : width);
}

float BearingCheck::SupportLengthFactor(int, float) const {
  return 1;
}
float BearingCheck::SupportSizeFactor(int support, const BearingResults::Support& result) const {
  return SupportLengthFactor(support, onEnd_ ? result.width : result.length);
}
float BearingCheck::FurtherLength(int, const Widths&) {
  return 0;
}
bool BearingCheck::CheckFurther(int, const Widths&, BearingResults::Support&) {
  return true;
}

bool BearingCheck::Check(const BearingScope& scope) {
  onlyEntry_ = scope.entry;
  whole_ = scope.entry < 0 && scope.support < 0;
  bool passed = true;
  for (int i = 0; i < std::ssize(member_.supports); ++i) {
    if (scope.support >= 0 && i != scope.support) continue;
    const bool borne = BearingOf(i).type != SupportType::Unset && (!onEnd_ || i == 0);
    if (!borne || CheckSupport(i)) continue;
    results_.passed = passed = false;
    if (run_.searching) return false;
  }
  return passed;
}

// Returns the smallest bearing length that is enough. It is found in steps, since the factor on the strength depends on
// the length. `needed`: the length for a factor of 1. `length`: the first guess.
template <class GetFactor>
float BearingCheck::FindLength(float needed, float length, GetFactor&& getFactor) {
  for (int step = 0; step < MostSteps && std::isfinite(length); ++step) {
    const float next = needed / getFactor(length);
    // Compares the last change of the length. The remaining error may be up to 5 times as large.
    const bool settled = std::fabs(next - length) < 0.000001f * needed;
    length = next;
    if (settled) break;
  }
  return length;
}

// Returns the governing combination among those that get no bearing area factor, however short the
// bearing is; nothing if none of them can govern.
BearingCheck::Side BearingCheck::FindUnhelped(int support, std::vector<Side> sides, float width) const {
  const float needed = std::ranges::max(sides, {}, &Side::demand).demand / width;
  const float given = BearingOf(support).givenLength, reduced = ReducedBearingLength(needed);
  const float least = needed * width / BearingAreaFactor(given > 0 ? std::min(given, reduced) : reduced);
  std::erase_if(sides, [&](const Side& side) { return !(side.demand > least); });
  std::ranges::stable_sort(sides, std::greater(), &Side::demand);
  const auto found = std::ranges::find_if(sides, [&](const Side& side) { return !IsHelped(support, side.entry, 0); });
  return found == sides.end() ? Side() : *found;
}

// Returns the width of the face that looks down. If the member is turned by more than 45 degrees, this face is as wide
// as the section is deep. Before it lies quite flat, only the smaller side counts.
float BearingCheck::GetLyingWidth() const {
  const float width = candidate_.section.b, depth = DepthOfStrip(member_.service, candidate_);
  if (LiesOnItsSide(member_.service)) return depth;
  return IsNotchedOnWideFace(member_.service) ? std::min(width, depth) : width;
}

bool BearingCheck::CheckSupport(int i) {
  const DesignBearing& bearing = member_.supports[i].bearing;
  if (bearing.hanger) return CheckHanger(i, *bearing.hanger);
  if (bearing.type == SupportType::Connection) return RecordReaction(i);

  const float memberWidth = onEnd_ ? GetFoot().acrossGrain : GetLyingWidth();
  const float width = bearing.width > 0 ? std::min(bearing.width, memberWidth) : memberWidth;
  const BearingResults::Support before = results_.supports[i];
  for (float length = std::max(bearing.givenLength, 0.0f);;) {
    if (std::optional<Candidate> wood = FitWood(i, width, length))
      fitted_.emplace(i, bearing).second.wood = std::move(wood);
    const bool passed = CheckAreas(i, {memberWidth, width});
    const float found = results_.supports[i].length;
    if (!GrowsWithBearing(i) || !(found > length)) return passed;
    length = found;
    results_.supports[i] = before;
  }
}

// Returns the wood of the member for a plate below a stud, if the user chose the same wood for both.
std::optional<Candidate> BearingCheck::FitWood(int support, float, float) const {
  const DesignBearing& bearing = member_.supports[support].bearing;
  if (support != 0 || !bearing.sameWoodAsMember || candidate_.HasProductResistance()) return {};
  Candidate plate = candidate_;
  if (bearing.service) plate.factors = SupportFactors(ConditionsOfSupport(member_.service, bearing), plate);
  return plate;
}

bool BearingCheck::CheckAreas(int i, const Widths& widths) {
  const DesignBearing& bearing = BearingOf(i);
  BearingResults::Support& result = results_.supports[i];
  const float width = widths.bearing;
  result.widthGoverned = width < widths.member;
  if (bearing.wood) result.supportAreaFactor = SupportAreaFactor(i, width);
  Side own, support, underBlocks;
  std::vector<Side> ownByEntry;
  const bool mayBeHelped = checksOwn_ && whole_ && !member_.IsEndSupport(i);
  ForEachForce(i, false, [&](int entry, float force) {
    const float ownStrength = checksOwn_ ? OwnStrength(entry, i) : 0;
    if (checksOwn_) own.Raise(force, ownStrength, entry);
    if (mayBeHelped) ownByEntry.emplace_back().Raise(force, ownStrength, entry);
    if (!bearing.wood) return;
    const float strength = SupportStrength(entry, i) * result.supportAreaFactor;
    const float passedThrough = result.squashBlocks ? GetLoadOnSupport(run_, entry, i) : 0;
    support.Raise(force - passedThrough, strength, entry);
    if (passedThrough > 0) underBlocks.Raise(passedThrough, strength, entry);
  });

  // Returns whether the bearing area factor applies, which can depend on the combination. If only one combination is
  // checked, the factor depends only on the position of the bearing.
  const auto isHelped = [&](float length) {
    return checksOwn_ && (onlyEntry_ < 0 ? IsHelped(i, own.entry, length) : HasWoodBesideBearing(member_, i, length));
  };
  const float needed = own.demand / width;
  lengthForReactions_ = needed;
  // Finds the governing combination among those without the bearing area factor. This factor requires unloaded wood
  // next to the bearing. Near an end of the member, there may be too little of it for a bearing of the needed length,
  // but enough for a shorter one that the user entered.
  const Side unhelped = mayBeHelped && isHelped(0) ? FindUnhelped(i, std::move(ownByEntry), width) : Side();
  const auto areaFactor = [&](float x) { return isHelped(x) ? BearingAreaFactor(x) : 1; };
  // Returns the increase of the member's strength by the bearing area factor. On a slope, the factor increases
  // only the strength perpendicular to grain.
  const auto help = [&](float x) {
    const float factor = areaFactor(x);
    return IsSloped() && factor > 1 && own.strength > 0 ? OwnStrength(own.entry, i, factor) / own.strength : factor;
  };
  float ownLength = checksOwn_ ? needed : result.requiredLength;
  if (isHelped(needed)) {
    const float reduced = ReducedBearingLength(needed);
    ownLength = std::max(IsSloped() ? FindLength(needed, reduced, help) : reduced, unhelped.demand / width);
  }
  const float neededBelow = std::max(support.demand / width, underBlocks.demand / BlockWidth());
  const float supportLength = FindLength(neededBelow, neededBelow, [&](float x) { return SupportLengthFactor(i, x); });
  const float otherLength = std::max(supportLength, FurtherLength(i, widths));
  // Returns whether the member can bear on this length. The bearing area factor applies only to short bearings, so a
  // longer bearing may carry less. If the length that is built or entered fails for this reason, the member needs the
  // length that is enough without the factor.
  const auto suffices = [&](float length) { return needed <= length * help(length) * (1 + Rounding); };
  const float asBuilt = RoundUpToBuild(std::max({ownLength, otherLength, bearing.minimumLength}));
  if (ownLength < needed &&
      (!suffices(asBuilt) || (bearing.givenLength >= ownLength && !suffices(bearing.givenLength))))
    ownLength = needed;
  result.lengthGovernedBy = supportLength > ownLength ? BearingGovernedBy::SupportingMember : BearingGovernedBy::Member;
  SetLengths(i, std::max(ownLength, otherLength), result);

  // If the rounded length gets no bearing area factor, chooses a length that is enough without it.
  const bool isFound = checksOwn_ && !(bearing.givenLength > 0) && std::isfinite(needed);
  if (isFound && !suffices(result.length))
    result.length = std::max(result.length, ChooseBearingLength(member_, i, needed));
  const float length = result.length;
  if (unhelped.demand > own.demand / help(length)) own = unhelped;
  result.width = width;
  result.area = width * length;
  if (bearing.wood) RecordWood(i, support, result);
  if (checksOwn_ || bearing.wood)
    SetGoverning(i, checksOwn_ ? own : support);
  else
    RecordReaction(i);
  if (checksOwn_) {  // not for I-joists, which have listed reactions
    result.areaFactor = areaFactor(length);
    result.areaFactorMinimum = areaFactor(result.requiredLength);
    result.ratio = Ratio(own.demand, result.area * help(length));
    result.capacity = own.strength * result.area * help(length);
  }
  const float supportArea = result.area * SupportSizeFactor(i, result);
  result.supportRatio = Ratio(support.demand, supportArea);
  result.supportCapacity = support.strength * supportArea;
  if (underBlocks.entry >= 0) CheckUnderBlocks(i, underBlocks, result);
  if (IsSloped()) result.slopedStrength = own.strength * help(length);
  const bool further = CheckFurther(i, widths, result);
  return further && !run_.Exceeds(result.ratio) && !run_.Exceeds(result.supportRatio);
}

void BearingCheck::CheckUnderBlocks(int i, const Side& side, BearingResults::Support& result) const {
  const float area = BlockWidth() * BlockLength(result.length) * SupportSizeFactor(i, result);
  result.blocksGovernSupport = Ratio(side.demand, area) >= result.supportRatio;
  if (!result.blocksGovernSupport) return;
  result.supportRatio = Ratio(side.demand, area);
  result.supportCapacity = side.strength * area;
  RecordWood(i, side, result);
}

void BearingCheck::RecordWood(int i, const Side& side, BearingResults::Support& result) const {
  const Candidate& wood = *BearingOf(i).wood;
  result.wood = {
      BearsOnEndGrain(BearingOf(i).type) ? CompressionOnEndOfSupport(wood) : CompressionPerpOfSupport(BearingOf(i)),
      SupportSizeFactor(i, result),
      side.entry < 0 ? 1 : DurationFactor(side.entry, i),
      side.entry,
      SizeColumnOf(wood),
      wood.factors};
}

void BearingCheck::SetLengths(int i, float required, BearingResults::Support& result) {
  const DesignBearing& bearing = BearingOf(i);
  if (onEnd_) {
    result.requiredLength = result.length = GetFoot().alongGrain;
    return;
  }
  if (!std::isfinite(required)) required = 0;  // without strength no length is enough: the ratios show the failure
  const float least = bearing.minimumLength;
  // If the settings exclude the minimum length from the design span, the minimum length isn't reported as required,
  // but the bearing is still at least as long.
  result.minimumApplied =
      least > required && (run_.gravity.MinBearingLengthInDesignSpan || GetEdition().leastBearingAlways);
  if (least > required) {
    const MinimumBearingAt kind = member_.IsEndSupport(i) ? MinimumBearingAt::End : MinimumBearingAt::Interior;
    results_.minimumMode =
        results_.minimumMode == MinimumBearingAt::None || results_.minimumMode == kind ? kind : MinimumBearingAt::Both;
  }
  result.requiredLength = result.minimumApplied ? least : required;
  const bool keepsRequired = GetEdition().keepsRequiredBearing;
  result.length = ChooseBearingLength(member_, i, keepsRequired ? result.requiredLength : std::max(required, least));
  if ((bearing.givenLength > 0 || least > result.requiredLength) && result.length >= result.requiredLength)
    result.lengthGovernedBy = BearingGovernedBy::GivenLength;
}

// Records only the reaction, for footings and for connections that are designed elsewhere.
bool BearingCheck::RecordReaction(int i) {
  Side reaction;
  ForEachForce(i, false, [&](int entry, float force) { reaction.Raise(force, 1, entry); });
  SetGoverning(i, reaction);
  return true;
}

void BearingCheck::SetGoverning(int i, const Side& side) {
  if (side.entry < 0) return;
  BearingResults::Support& result = results_.supports[i];
  result.entry = side.entry;
  result.reaction = side.force;
  result.durationFactor = OwnDurationFactor(side.entry, i);
}

float BearingCheck::ConnectionCapacity(const DesignBearing::Hanger& hanger, float duration) const {
  return hanger.dependsOnDuration ? hanger.capacity * duration : hanger.capacity;
}

bool BearingCheck::CheckHanger(int i, const DesignBearing::Hanger& hanger) {
  BearingResults::Support& result = results_.supports[i];
  result.supportCapacity = hanger.steel;
  for (int entry = 1; entry < run_.analysis->combinationCount; ++entry) {
    if (run_.Combination(entry).isFire) continue;
    const float force = std::fabs(Force(entry, i)), duration = LimitConnectionDuration(run_, DurationFactor(entry, i));
    if (hanger.steel > 0) result.supportRatio = std::max(result.supportRatio, force / hanger.steel);
    const float capacity = ConnectionCapacity(hanger, duration);
    const float ratio = Ratio(force, capacity);
    if (result.entry >= 0 && ratio <= result.ratio) continue;
    result.ratio = ratio;
    result.capacity = capacity;
    result.hangerCapacity = hanger.capacity;
    result.entry = entry;
    result.reaction = force;
    result.durationFactor = duration;
  }
  return !run_.Exceeds(result.ratio) && !run_.Exceeds(result.supportRatio);
}
