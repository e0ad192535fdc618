// The rules of each maker for size and position of holes, in the order in which they are
// checked. Each has the text that explains it.
#include <cmath>
#include <span>

#include "common/units/Tolerances.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/openings/HoleMeasures.h"
#include "member/checks/openings/WebHoles.h"

namespace {

using Support = HoleSite::Support;

bool Exceeds(float value, float limit) {
  return value > limit + DefaultTolerance;
}

// A hole and what is around it. The functions are the conditions from which the rules below are made.
struct Trial {
  const HoleSite& site;
  const DesignedHole& hole;
  const std::vector<DesignedHole>& others;
  const HoleOptions& options;

  bool IsSmall() const { return IsSmallHole(site.rules, hole); }
  bool HasDepth() const { return site.depth > 0; }
  float DepthOrLargest() const { return HasDepth() ? site.depth : Inches(24); }

  // Returns the height of the web that a joist of this depth offers to a hole. `clearance`:
  // millimetres that have to remain at each flange.
  float ClearWeb(float depth, float clearance) const {
    return depth - 2 * (site.flange > 0 ? site.flange : Millimetres(38)) - 2 * Millimetres(clearance);
  }
  bool IsHigherThanWeb(float clearance) const {
    return HasDepth() && Exceeds(hole.height, ClearWeb(site.depth, clearance));
  }
  bool IsLongerThan(float limit) const { return hole.length > limit + 0.001f; }
  bool LeavesLessThan(float least) const {
    return HasDepth() && Exceeds(least, std::min(site.Above(hole), site.Below(hole)));
  }

  bool IsOffMember() const { return Exceeds(site.start, hole.Start()) || Exceeds(hole.End(), site.end); }
  bool IsCentreNearEnd(float distance) const {
    return Exceeds(site.start + distance, hole.x) || Exceeds(hole.x, site.end - distance);
  }
  bool IsInCantilever() const {
    const size_t span = site.SpanOf(hole.x);
    return site.supports[span].isFree || site.supports[span + 1].isFree;
  }
  // True if the hole is nearer than `distance` to the part of the member from `start` to `end`.
  bool IsNear(float start, float end, float distance) const {
    return hole.End() - HoleSlack() > start - distance && hole.Start() + HoleSlack() < end + distance;
  }
  bool IsNearSupportFace(float distance) const {
    return std::ranges::any_of(site.supports,
                               [&](const Support& at) { return !at.isFree && IsNear(at.start, at.end, distance); });
  }
  bool IsNearReaction(float distance) const {
    return std::ranges::any_of(
        site.supports, [&](const Support& at) { return !at.isFree && IsNear(at.location, at.location, distance); });
  }
  bool IsNearPointLoad(float distance, float heavierThan = 0) const {
    return std::ranges::any_of(site.pointLoads, [&](const HoleSite::PointLoad& load) {
      return load.force > heavierThan && IsNear(load.x - load.length / 2, load.x + load.length / 2, distance);
    });
  }

  // True if another hole is too near. `gap` returns the least distance between the two.
  bool IsNearHole(float (*gap)(const Trial&, const DesignedHole& other)) const {
    return !options.ignoreSpacing && std::ranges::any_of(others, [&](const DesignedHole& other) {
      return Exceeds(gap(*this, other), hole.GapTo(other));
    });
  }
  template <class Counts>
  long CountOthersInSpan(Counts&& counts) const {
    return std::ranges::count_if(others, [&](const DesignedHole& other) {
      return site.SpanOf(other.x) == site.SpanOf(hole.x) && counts(other);
    });
  }
  long CountOthersInSpan() const {
    return CountOthersInSpan([](const DesignedHole&) { return true; });
  }
};

using T = const Trial&;
using Other = const DesignedHole&;

// Numbers of the texts that refuse a hole, named after what they say.
enum HoleText : int {
  // Rules of several makers:
  WithinEndOrOffJoist = 560,
  OffBeam = 1498,
  WithinTwoSizesOfHole = 605,
  HoleTooLarge = 606,
  ChaseTooHigh = 607,
  TooNearPointLoad = 608,
  TooLargeInCantilever = 609,
  // Rules of the standard edition:
  RoundHoleTooHigh = 1786,
  HigherThanShareOfRoundHole = 1788,
  LongerThanShareOfRoundHole = 1793,
  OffJoist = 1785,
  WithinSixInchesOfSupport = 1775,
  WithinTwoLargerHoles = 1773,
  FourthLargestHole = 1787,
  // Rules of Tarnfeld:
  HigherThanTwelveInches = 561,
  TooHighForWeb = 566,
  LongerThanListed = 562,
  WithinOneOrTwoFeetOfSupport = 559,
  WithinTwoWidthsOfHole = 556,
  // Rules of Drumlett:
  HigherThanLargestWeb = 581,
  LeavesNoQuarterInch = 585,
  LongerThanHalfAgainItsHeight = 580,
  OffItsJoist = 582,
  WithinOneFootOfSupport = 515,
  OnOverhang = 584,
  WithinFiveWidthsOfHole = 307,
  // Rules for Pemrose I-joists:
  ChaseTooLongForSeries = 1345,
  WithinSixInchesOfSupportEdge = 599,
  FourthInSpan = 598,
  // Rules of Morvik:
  HigherThanWeb = 612,
  TooLongForItsHeight = 613,
  InCantilever = 614,
  WithinTwelveInchesOfSupport = 611,
  WithinDepthOfHole = 615,
  // Rules of Zelterra:
  ChaseTooLong = 216,
  ChaseOffCentre = 217,
  OverBearing = 215,
  WithinThreeDiametersOfSupport = 618,
  // Rules of Ostrevin:
  LeavesNoHalfInchOfDepth = 4653,
  WithinInchAndHalfOfFlange = 4652,
  WithinNineInchesOfReaction = 4651,
  WithinTwoHeightsOfHole = 4650,
  // Rules for Pemrose glulam joists:
  HigherThanThirdOfDepth = 1218,
  LongerThanThreeHeights = 1219,
  WithinEightLengthsOfSupport = 1240,
  WithinEightLengthsOfHole = 1217,
  MoreThanOneInFiveFeet = 1442,
  // Rules for Pemrose glulam beams:
  OutsideBeamFace = 1569,
  LeavesTooLittleBeside = 1463,
  LongerThanShareOfDepth = 1464,
  HigherThanShareOfDepth = 1465,
  WithinHalfDepthOfReaction = 1468,
  WithinDepthOfBeamEnd = 1469,
  TooNearOpening = 1466,
  WithinHalfDepthOfPointLoad = 1467,
  // Rules for industrial glulam:
  LargerThanTwoThirdsOfDepth = 1642,
  LeavesTooFewLaminationsBeside = 1641,
  OpeningInCantilever = 1648,
  OpeningWithinSixInchesOfSupport = 1643,
  OpeningWithinTwoSizes = 1644,
  TooManyOpenings = 1645,
  NearHeavyLoad = 1646,
  NearHeavyLoadMetric = 1652,
  NearNotch = 1647,
  NearNotchMetric = 1651,
  // For a maker whose rules the program does not have:
  NoRules = 7290,
};

struct HoleRule {
  HoleText text;
  bool (*isBroken)(T);
  HoleText metricText = text;
};

// --- conditions of several makers ---

constexpr float EighthInch = 3.175f, QuarterInch = 6.349f, HalfInch = 12.699f;  // mm, between hole and flange
// Greatest size of a hole with corners, divided by that of a round hole.
constexpr float ShareWithCorners = 0.75f;

bool IsOffMember(T t) {
  return t.IsOffMember();
}
float TwiceTheLonger(T t, Other other) {
  return 2 * std::max(t.hole.length, other.length);
}
float TwiceTheLarger(T t, Other other) {
  return 2 * std::max(t.hole.Longest(), other.Longest());
}
bool IsWithinTwiceTheLarger(T t) {
  return t.IsNearHole(TwiceTheLarger);
}
bool IsLargeInCantilever(T t) {
  return t.IsInCantilever() && !t.IsSmall();
}
bool IsLongerThanHalfAgainItsHeight(T t) {
  return !t.hole.IsWindow() && t.IsLongerThan(1.5f * t.hole.height);
}
float LargestHole(T t) {
  return (t.hole.IsRound() ? 1 : ShareWithCorners) * t.ClearWeb(t.DepthOrLargest(), EighthInch);
}
bool IsTooLargeForAHole(T t) {
  return !t.hole.IsChase() && t.hole.Longest() > LargestHole(t) + (IsCanada() ? HoleSlack() : 0.001f);
}
bool IsChaseHigherThanWeb(T t) {
  return t.hole.IsChase() && t.HasDepth() && t.hole.height > t.ClearWeb(t.site.depth, EighthInch) + 0.001f;
}

// --- rules for holes in the standard edition ---

bool IsFourthOfLargestSize(T t) {
  const float limit = LargestHole(t) - Inches(0.25f);
  const auto isLargest = [&](Other each) { return (t.hole.IsRound() ? each.length : each.Longest()) > limit; };
  return t.HasDepth() && isLargest(t.hole) && t.CountOthersInSpan(isLargest) >= 3;
}

constexpr HoleRule Standard[] = {
    {RoundHoleTooHigh, [](T t) { return t.hole.IsRound() && t.IsHigherThanWeb(EighthInch); }},
    {HigherThanShareOfRoundHole,
     [](T t) { return t.HasDepth() && Exceeds(t.hole.height, std::max(LargestHole(t), t.hole.length)); }},
    {LongerThanShareOfRoundHole,
     [](T t) { return t.HasDepth() && !t.hole.IsRound() && t.IsLongerThan(LargestHole(t)); }},
    {OffJoist, IsOffMember},
    {WithinSixInchesOfSupport, [](T t) { return t.IsNearSupportFace(Inches(6)); }},
    {WithinTwoLargerHoles, IsWithinTwiceTheLarger},
    {FourthLargestHole, IsFourthOfLargestSize}};

// --- rules for holes by the maker Tarnfeld ---

float LongestOfTarnfeld(T t) {
  // Greatest length of a rectangular hole in inches, by the depth of the joist.
  constexpr float rectangles[] = {16, 18, 20, 24};
  const int depth = GetDepthIndex(t.site.depth, false).value_or(0);
  return Inches(OfShape(t.hole, {12, 12, rectangles[depth]}));
}
float SupportDistanceOfTarnfeld(T t) {
  return Inches(OfShape(t.hole, {12, 12, 24}));
}

constexpr HoleRule Tarnfeld[] = {
    {HigherThanTwelveInches, [](T t) { return Exceeds(t.hole.height, Inches(12)); }},
    {TooHighForWeb,
     [](T t) {
       return t.IsHigherThanWeb(OfShape(t.hole, {QuarterInch, QuarterInch, HalfInch}));
     }},
    {LongerThanListed, [](T t) { return t.IsLongerThan(LongestOfTarnfeld(t)); }},
    {WithinEndOrOffJoist,
     [](T t) { return t.IsCentreNearEnd(SupportDistanceOfTarnfeld(t) + (t.hole.IsRound() ? 0 : t.hole.length / 2)); }},
    {WithinOneOrTwoFeetOfSupport, [](T t) { return t.IsNearSupportFace(SupportDistanceOfTarnfeld(t)); }},
    {WithinTwoWidthsOfHole, [](T t) { return t.IsNearHole(TwiceTheLonger); }}};

// --- rules for holes by the maker Drumlett ---

float GapOfDrumlett(T t, Other other) {
  return (t.hole.IsRound() && other.IsRound() ? 2.5f : 5) * std::max(t.hole.length, other.length);
}

constexpr HoleRule Drumlett[] = {
    {HigherThanLargestWeb, [](T t) { return Exceeds(t.hole.height, t.ClearWeb(Inches(18), QuarterInch)); }},
    {LeavesNoQuarterInch, [](T t) { return t.IsHigherThanWeb(QuarterInch); }},
    {LongerThanHalfAgainItsHeight, IsLongerThanHalfAgainItsHeight},
    {OffItsJoist, IsOffMember},
    {WithinOneFootOfSupport, [](T t) { return t.IsNearSupportFace(Inches(12)); }},
    {OnOverhang, [](T t) { return t.IsInCantilever(); }},
    {WithinFiveWidthsOfHole, [](T t) { return t.IsNearHole(GapOfDrumlett); }}};

// --- rules for holes in Pemrose I-joists ---

constexpr float HalfOfPointLoad = 1.75f;  // in; half the width of a stud that brings the point load

bool IsChaseTooLongForPemrose(T t) {
  const int series = t.site.series;
  return t.hole.IsChase() && Exceeds(t.hole.length, Inches(series == 0 ? 12 : series >= 1 && series <= 3 ? 20 : 24));
}

constexpr HoleRule Pemrose[] = {
    {ChaseTooHigh, IsChaseHigherThanWeb},
    {ChaseTooLongForSeries, IsChaseTooLongForPemrose},
    {HoleTooLarge, IsTooLargeForAHole},
    {TooLargeInCantilever, IsLargeInCantilever},
    {OffBeam, IsOffMember},
    {WithinSixInchesOfSupportEdge, [](T t) { return t.IsNearSupportFace(Inches(6)); }},
    {WithinTwoSizesOfHole, IsWithinTwiceTheLarger},
    {FourthInSpan, [](T t) { return t.CountOthersInSpan() >= 3; }},
    {TooNearPointLoad, [](T t) { return t.IsNearPointLoad(GetPointLoadClearance(t.site.rules)); }}};

// --- rules for holes by the maker Morvik: a window is as high as the web, and may be next to a support ---

float GapOfMorvik(T t, Other other) {
  if (t.hole.IsWindow() || other.IsWindow()) return Inches(WindowClearance);
  return std::max(TwiceTheLonger(t, other), t.site.depth);
}

constexpr HoleRule Morvik[] = {
    {HigherThanWeb, [](T t) { return !t.hole.IsWindow() && t.IsHigherThanWeb(QuarterInch); }},
    {TooLongForItsHeight, IsLongerThanHalfAgainItsHeight},
    {InCantilever, [](T t) { return !t.hole.IsWindow() && t.IsInCantilever(); }},
    {WithinEndOrOffJoist, IsOffMember},
    {WithinTwelveInchesOfSupport, [](T t) { return t.IsNearSupportFace(t.hole.IsWindow() ? 0 : Inches(12)); }},
    {WithinDepthOfHole, [](T t) { return t.IsNearHole(GapOfMorvik); }}};

// --- rules for holes by the maker Zelterra ---

bool IsChaseTooLongForZelterra(T t) {
  return t.hole.IsChase() && Exceeds(t.hole.length, Inches(t.site.series == 2 || t.site.series == 3 ? 24 : 20));
}
bool IsChaseOffCentre(T t) {
  const size_t span = t.site.SpanOf(t.hole.x);
  const float centre = (t.site.supports[span].location + t.site.supports[span + 1].location) / 2;
  return t.hole.IsChase() && Exceeds(std::fabs(t.hole.x - centre), Inches(36));
}
bool IsDrilled(T t) {
  return t.hole.IsRound() && t.hole.length <= Inches(1.5f) + HoleSlack();
}

constexpr HoleRule Zelterra[] = {
    {ChaseTooHigh, IsChaseHigherThanWeb},
    {ChaseTooLong, IsChaseTooLongForZelterra},
    {HoleTooLarge, IsTooLargeForAHole},
    {ChaseOffCentre, IsChaseOffCentre},
    {TooLargeInCantilever, IsLargeInCantilever},
    {WithinEndOrOffJoist, IsOffMember},
    {OverBearing, [](T t) { return IsDrilled(t) && t.IsNearSupportFace(0); }},
    {WithinThreeDiametersOfSupport,
     [](T t) { return !IsDrilled(t) && t.IsNearSupportFace(std::min(Inches(12), 3 * t.hole.length)); }},
    {WithinTwoSizesOfHole, IsWithinTwiceTheLarger}};

// --- rules for holes by the maker Ostrevin: the longer side of a hole counts as its size ---

bool LeavesNoEffectiveDepth(T t) {
  const float size = t.hole.Longest(), left = t.site.depth - Inches(1.75f) - size / OfShape(t.hole, OstrevinShares);
  return t.HasDepth() && !Exceeds(t.site.depth - Inches(6), size) && Exceeds(Inches(0.5f), left);
}
float GapOfOstrevin(T t, Other other) {
  return t.IsSmall() || IsSmallHole(t.site.rules, other) ? 0 : 2 * std::max(t.hole.height, other.height);
}

constexpr HoleRule Ostrevin[] = {
    {LeavesNoHalfInchOfDepth, LeavesNoEffectiveDepth},
    {WithinInchAndHalfOfFlange,
     [](T t) { return t.HasDepth() && Exceeds(t.hole.Longest(), t.ClearWeb(t.site.depth, 38.1f)); }},
    {WithinEndOrOffJoist, IsOffMember},
    {WithinNineInchesOfReaction,
     [](T t) { return t.IsNearReaction(Inches(9) - (t.hole.IsRound() ? t.hole.length / 2 : 0)); }},
    {WithinTwoHeightsOfHole, [](T t) { return t.IsNearHole(GapOfOstrevin); }}};

// --- rules for holes in Pemrose glulam joists ---

constexpr float SizesApart = 8;

float GapInGlulamJoists(T t, Other other) {
  return SizesApart * std::max(t.hole.Longest(), other.Longest());
}
bool IsMoreThanOneInFiveFeet(T t) {
  return static_cast<float>(t.others.size()) >= std::floor((t.site.end - t.site.start) / Inches(60) + DefaultTolerance);
}

constexpr HoleRule GlulamJoist[] = {
    {HigherThanThirdOfDepth, [](T t) { return Exceeds(t.hole.height, t.DepthOrLargest() / 3); }},
    {LongerThanThreeHeights, [](T t) { return t.IsLongerThan(3 * t.hole.height); }},
    {OffBeam, IsOffMember},
    {WithinEightLengthsOfSupport, [](T t) { return t.IsNearSupportFace(SizesApart * t.hole.Longest()); }},
    {WithinEightLengthsOfHole, [](T t) { return t.IsNearHole(GapInGlulamJoists); }},
    {MoreThanOneInFiveFeet, IsMoreThanOneInFiveFeet},
    {TooNearPointLoad, [](T t) { return t.IsNearPointLoad(Inches(HalfOfPointLoad) + SizesApart * t.hole.Longest()); }}};

// --- rules for holes in Pemrose glulam beams, after DIN 1052:2008-12, 11.3; few hold for holes up to 50 mm ---

bool IsShort(T t) {
  return !Exceeds(t.hole.length, Millimetres(SmallBeamHole));
}
bool IsTooHighForABeam(T t) {
  return t.HasDepth() && Exceeds(t.hole.height, IsShort(t) ? Millimetres(SmallBeamHole) : 0.15f * t.site.depth);
}
// True if the hole is too near an end of the beam. A beam over an interior support counts as two beams that end there.
bool IsNearBeamEnd(T t) {
  const HoleSite& site = t.site;
  const auto isNearInterior = [&](const Support& at) { return t.IsNear(at.location, at.location, site.depth); };
  return !IsShort(t) && (t.IsNear(site.start, site.start, site.depth) || t.IsNear(site.end, site.end, site.depth) ||
                         std::any_of(site.supports.begin() + 1, site.supports.end() - 1, isNearInterior));
}
float GapInBeams(T t, Other other) {
  const bool low = !Exceeds(std::max(t.hole.height, other.height), Millimetres(SmallBeamHole));
  return low ? std::max(t.hole.length, other.length) : std::max(Millimetres(300), 1.5f * t.site.depth);
}

constexpr HoleRule GlulamBeam[] = {
    {OutsideBeamFace, [](T t) { return IsShort(t) && t.LeavesLessThan(0); }},
    {LeavesTooLittleBeside, [](T t) { return !IsShort(t) && t.LeavesLessThan(0.35f * t.site.depth); }},
    {LongerThanShareOfDepth,
     [](T t) { return !IsShort(t) && !t.hole.IsRound() && t.IsLongerThan(0.4f * t.DepthOrLargest()); }},
    {HigherThanShareOfDepth, IsTooHighForABeam},
    {OffBeam, IsOffMember},
    {WithinHalfDepthOfReaction, [](T t) { return t.IsNearReaction(IsShort(t) ? 0 : t.site.depth / 2); }},
    {WithinDepthOfBeamEnd, IsNearBeamEnd},
    {TooNearOpening, [](T t) { return t.IsNearHole(GapInBeams); }},
    {WithinHalfDepthOfPointLoad,
     [](T t) { return t.IsNearPointLoad((t.site.depth - t.hole.length) / 2); }}};  // hole's centre to load: depth / 2

// --- rules for holes in industrial glulam, after APA V700 ---

bool LeavesTooFewLaminations(T t) {
  return t.LeavesLessThan(std::max(0.15f * t.site.depth, t.site.lamination > 0 ? t.site.lamination : Inches(2)));
}
bool IsOneTooMany(T t) {
  const auto isBig = [&](Other each) { return t.HasDepth() && each.length > t.site.depth / 3; };
  return t.CountOthersInSpan() >= 8 || (isBig(t.hole) && t.CountOthersInSpan(isBig) >= 3);
}
bool IsNearHeavyLoad(T t) {
  return t.IsNearPointLoad(0) || t.IsNearPointLoad(Inches(6), ToInternalForce(2000.01f, Imperial, Scale::Pound));
}
bool IsNearNotch(T t) {
  return std::ranges::any_of(
      t.site.notches, [&](const HoleSite::Stretch& notch) { return t.IsNear(notch.start, notch.end, Inches(12)); });
}

constexpr HoleRule IndustrialGlulam[] = {
    {LargerThanTwoThirdsOfDepth,
     [](T t) { return Exceeds(t.hole.Longest(), std::max(2 * t.DepthOrLargest() / 3, Inches(16))); }},
    {LeavesTooFewLaminationsBeside, LeavesTooFewLaminations},
    {OpeningInCantilever, [](T t) { return t.IsInCantilever(); }},
    {OffBeam, IsOffMember},
    {OpeningWithinSixInchesOfSupport, [](T t) { return t.IsNearSupportFace(Inches(6)); }},
    {OpeningWithinTwoSizes, IsWithinTwiceTheLarger},
    {TooManyOpenings, IsOneTooMany},
    {NearHeavyLoad, IsNearHeavyLoad, NearHeavyLoadMetric},
    {NearNotch, IsNearNotch, NearNotchMetric}};

struct RuleBook {
  HoleRuleSet set;
  std::span<const HoleRule> rules;
};
constexpr RuleBook RuleBooks[] = {
    {HoleRuleSet::Standard, Standard},     {HoleRuleSet::Tarnfeld, Tarnfeld},
    {HoleRuleSet::Drumlett, Drumlett},     {HoleRuleSet::Pemrose, Pemrose},
    {HoleRuleSet::Morvik, Morvik},         {HoleRuleSet::Zelterra, Zelterra},
    {HoleRuleSet::Ostrevin, Ostrevin},     {HoleRuleSet::GlulamJoist, GlulamJoist},
    {HoleRuleSet::GlulamBeam, GlulamBeam}, {HoleRuleSet::IndustrialGlulam, IndustrialGlulam}};

}  // namespace

float GetPointLoadClearance(HoleRuleSet rules) {
  return rules == HoleRuleSet::Pemrose ? Inches(HalfOfPointLoad + 6) : 0;
}

int CheckWebHole(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others,
                 const HoleOptions& options) {
  const auto book = std::ranges::find(RuleBooks, site.rules, &RuleBook::set);
  if (book == std::end(RuleBooks)) return NoRules;
  if (site.uniformLoads && IsSmallOpening(site, hole, others)) return 0;
  const Trial trial{site, hole, others, options};
  for (const HoleRule& rule : book->rules)
    if (rule.isBroken(trial)) return IsMetric() ? rule.metricText : rule.text;
  return 0;
}
