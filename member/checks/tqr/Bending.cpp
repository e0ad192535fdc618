#include "member/checks/tqr/Bending.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/checks/ijoist/Flange.h"
#include "member/checks/openings/Windows.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/MomentPlaces.h"
#include "member/checks/shared/NetSection.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/shared/SlopePull.h"
#include "member/checks/shared/SpanGeometry.h"
#include "member/checks/tqr/Combined.h"
#include "member/checks/tqr/Stability.h"
#include "platform/core/StringTable.h"

namespace {

enum : int { TooSlenderToBend = 183, FlangeTooSlender = 64851 };
constexpr float Nothing = 0.001f;                       // smaller moments are rounding errors
constexpr float Braced = 0.1f;                          // shorter unbraced lengths count as 0
constexpr float DepthToBreadthWithoutSupport = 2.001f;  // for lumber, TQR 4.4.1
constexpr float WidestLamination = 10.75f;

bool IsFreeToTurn(const DesignedMember& member, int span) {
  return member.spans[span].IsCantilever() ||
         (member.service.IsVertical() && member.endConditions == EndConditions::FixedBaseFreeTop);
}

// Returns the axis whose modulus counts for lateral buckling. One maker of glulam
// publishes only the modulus for the strong axis.
SectionAxis AxisOfTurning(const Candidate& candidate, SectionAxis bending) {
  const bool oneModulus = GetEdition().glulamModulusByDepth && IsSpecialGlulam(candidate.material);
  return bending == SectionAxis::Weak || oneModulus ? SectionAxis::Strong : SectionAxis::Weak;
}

// Returns the size factor for an axis. For composite lumber loaded on its wide face, this factor is
// at most 1. The same limit applies to members of one maker that lie on their side: their Fby
// already includes the increase for small sizes.
float SizeFactorAbout(const TQRCase& design, SectionAxis axis, float factor) {
  const bool included = GetEdition().sizeFactorWithinFb && design.run.member.service.IsTurned();
  const bool noGain = design.candidate.Is(MaterialType::SCL) || (included && !design.candidate.IsLumber());
  return axis == SectionAxis::Weak && noGain ? std::min(1.0f, factor) : factor;
}

// Sets slenderness, effective length and buckling stress for bending about one axis.
void SetSlenderness(const TQRCase& design, SectionAxis axis, float unbraced, int span,
                    TQRMomentResistance& resistance) {
  const Candidate& candidate = design.candidate;
  float depth = candidate.section.d, breadth = GetBendingBreadth(design.run.member.service, candidate);
  const bool flat = axis == SectionAxis::Weak;  // each ply then bends by itself, not the whole section
  if (flat || TurnsPlyByPly(design.run, candidate)) breadth /= static_cast<float>(candidate.plies);
  if (flat) std::swap(depth, breadth);

  resistance.stabilityNotRequired = candidate.IsLumber() && depth <= DepthToBreadthWithoutSupport * breadth;
  resistance.effectiveLength = TQREffectiveBendingLength(unbraced, depth, IsFreeToTurn(design.run.member, span));
  resistance.slenderness = TQRBendingSlendernessRatio(resistance.effectiveLength, depth, breadth);
  resistance.buckling =
      TQRBeamBucklingStress(design.AdjustedMinimumModulus(AxisOfTurning(candidate, axis)), resistance.slenderness);
}

bool IsTooSlender(const TQRCase& design, const TQRMomentResistance& resistance) {
  return resistance.slenderness > MaxBendingSlenderness && !design.IsFire();
}

float VolumeFactor(const TQRCase& design, float interval) {
  const Candidate& candidate = design.candidate.AsBuilt();
  const float piece = std::min(GetLaminationWidth(design.run.member.service, candidate), WidestLamination);
  const bool depthOnly = candidate.grade.name == "13F-1.7E" && piece >= 1.49999f;
  return TQRGlulamVolumeFactor(interval, candidate.section.d, piece,
                               candidate.species.speciesGroup == 1 ? GlulamVolumeRule::SouthernPine
                               : depthOnly                         ? GlulamVolumeRule::DepthOnly
                                                                   : GlulamVolumeRule::Standard);
}

// Returns the ratio for bending about two axes: TQR 3.9.2 without axial force.
float BiaxialRatio(const TQRCase& design, float moment, const TQRMomentResistance& strong,
                   const TQRMomentResistance& weak, float strongModulus, float weakModulus, bool braced, bool& valid) {
  const float angle = design.run.member.service.orientationAngle * 3.14159265f / 180;
  const float momentX = std::fabs(moment * std::cos(angle)), momentY = std::fabs(moment * std::sin(angle));
  if (strong.value <= 0 || weak.value <= 0) return NoResistance;
  const bool weakIsEdgewise = design.candidate.PlyWidth() > design.candidate.section.d;
  const float edgewise = weakIsEdgewise ? momentY / weak.value : momentX / strong.value;
  const float flatwise = weakIsEdgewise ? momentX / strong.value : momentY / weak.value;
  if (braced) return edgewise + flatwise;
  const float stress = weakIsEdgewise ? momentY / weakModulus : momentX / strongModulus;
  const float buckling = stress / (weakIsEdgewise ? weak.buckling : strong.buckling);
  valid = buckling < 1;
  return valid ? edgewise + flatwise / (1 - buckling * buckling) : std::max(buckling, design.run.FailingRatio());
}

// Returns the share of the moment resistance of a pinned truss that remains over an interior
// support: by the listed value, or else 1/1.35.
float GetInteriorMomentShare(const Candidate& candidate) {
  const DBSection& section = candidate.section;
  const bool listed =
      candidate.material.productCode == ProductCode::PinnedTruss && section.interiorMr > 0 && section.Mr > 0;
  return listed ? section.interiorMr / section.Mr : 1 / 1.35f;
}

bool IsOverInteriorSupport(const DesignedMember& member, int span, float x) {
  return (x < Braced && span > 0) || (x > member.spans[span].length - Braced && !member.IsEndSupport(span + 1));
}

// Results of the bending check at one place of the span.
struct PlaceResult {
  float ratio = 0;
  TQRMomentResistance strong, weak;
  float unbraced = 0, modulus = 0, weakModulus = 0;
  bool biaxialValid = true;
};

// Reduces the resistance of an I-joist for buckling of its compressed flange. CL is then the column stability factor CP
// of this flange, whose strength follows from the moment resistance of the joist.
void HoldFlange(const TQRCase& design, const CompressedFlange& flange, TQRMomentResistance& resistance) {
  constexpr float c = 0.8f;
  if (flange.IsHeld() || !(resistance.value > 0)) return;
  resistance.slenderness = flange.slenderness;
  if (flange.slenderness > MaxBendingSlenderness && !design.IsFire()) {
    resistance.value = resistance.CL = InvalidSlenderness;
    return;
  }
  const float Emin = TQRMinimumModulus(flange.modulus, design.candidate.material.coeffVarE, false);
  const float buckling = TQRColumnBucklingStress(Emin * design.Adjust(TQRValue::Stability), flange.slenderness);
  resistance.CL = TQRStabilityFactor(buckling / (resistance.strength * flange.stress), c);
  resistance.value *= resistance.CL;
}

PlaceResult CheckPlace(const TQRCase& design, int span, const WeightedPoint& point, float moment,
                       const MemberDesignData& results) {
  const DesignedMember& member = design.run.member;
  const SectionAxis axis = member.service.LoadedAxis();
  const bool positive = moment >= 0;
  PlaceResult place;
  place.unbraced = GetUnbracedLength(design.run, design.candidate, design.entry, span, point.x, positive);
  const float interval = GetIntervalForVolume(design, span, point.x);

  const float notch = GetNotchDepthAt(design.run, results, span, point.x);
  float modulus = GetSectionModulus(member.service, design.candidate, axis, notch);
  if (axis == SectionAxis::Strong && !design.candidate.HasProductResistance())
    modulus = std::min(
        modulus, GetNetSectionModulus(design.candidate, results.fastening, member.spans[span].start + point.x, notch));

  place.strong = TQRAllowableMoment(design, axis, TQRBendingStrength(design, axis, positive), modulus, place.unbraced,
                                    interval, span);
  if (design.candidate.IsPinnedTruss() && IsOverInteriorSupport(member, span, point.x))
    place.strong.value *= GetInteriorMomentShare(design.candidate);
  place.strong.value *= GetWindowMomentShare(design.run, design.candidate, span, point.x);
  if (design.candidate.Is(MaterialType::IJoist))
    HoldFlange(design, FindCompressedFlange(design.run, design.candidate, design.entry, span, point.x, positive),
               place.strong);
  place.modulus = modulus;
  if (axis == SectionAxis::Weak) place.weakModulus = modulus;
  const bool biaxial = member.service.IsTurned() && !design.candidate.HasProductResistance();
  if (biaxial) {
    place.weakModulus = GetSectionModulus(member.service, design.candidate, SectionAxis::Weak, notch);
    place.weak = TQRAllowableMoment(design, SectionAxis::Weak, TQRBendingStrength(design, SectionAxis::Weak, positive),
                                    place.weakModulus, place.unbraced, interval, span);
    if (LiesOnItsSide(member.service)) place.strong = place.weak;  // there is no bending about the strong axis
  }
  if (place.strong.TooSlender() || place.weak.TooSlender())
    place.ratio = design.run.FailingRatio();
  else if (biaxial)
    place.ratio = BiaxialRatio(design, moment, place.strong, place.weak, modulus, place.weakModulus,
                               place.unbraced < Braced, place.biaxialValid);
  else
    place.ratio = place.strong.value > 0 ? std::fabs(moment) / place.strong.value : NoResistance;
  return place;
}

// Adds the tension that a slope causes over an interior support, TQR 3.9.1.
void AddPullAlongSlope(const TQRCase& design, int span, const MomentPlace& at, const MemberDesignData& results,
                       PlaceResult& place) {
  const float pull = GetPullAlongSlope(design.run, design.candidate, design.entry, span, at);
  if (pull <= 0 || place.strong.TooSlender() || place.weak.TooSlender()) return;
  const float notch = GetNotchDepthAt(design.run, results, span, at.moment.x);
  const float area = GetAreaBesideNotch(design.run.member.service, design.candidate, notch);
  const float resistance = TQRTensionStrength(design) * area;
  place.ratio = resistance > 0 ? place.ratio + pull / resistance : NoResistance;
}

void Record(const TQRCase& design, int span, const MomentPlace& at, const PlaceResult& place,
            MemberDesignData& results) {
  const auto& [moment, point, location] = at;
  const float ownWeight = moment.ownWeight * design.candidate.weight;
  BendingResults& bending = results.bending;
  BendingResults::Sign& sign = bending.sign[moment.loads + ownWeight < 0];
  if (place.ratio <= sign.ratio) return;
  sign.ratio = place.ratio;
  sign.givesWay = !place.biaxialValid;
  sign.moment = moment.loads;
  sign.selfWeightMoment = ownWeight;
  sign.resistance = place.strong.value;
  sign.resistanceWeak = place.weak.value;
  sign.sectionModulus = place.modulus;
  sign.sectionModulusWeak = place.weakModulus;
  sign.stabilityFactor = place.strong.CL;
  sign.stabilityFactorWeak = place.weak.CL;
  sign.volumeFactor = place.strong.CV;
  sign.volumeFactorWeak = place.weak.CV;
  sign.durationFactor = design.combination.durationFactor;
  sign.repetitiveFactor = design.RepetitiveFactor();
  sign.unsupportedLength = place.unbraced;
  sign.effectiveLength = place.strong.effectiveLength;
  sign.slendernessRatio = place.strong.slenderness;
  sign.entry = design.entry;
  sign.span = span;
  sign.point = sign.selfWeightPoint = point;
  sign.location = location;
  bending.stabilityNotRequired = place.strong.stabilityNotRequired;
  if (design.IsFire()) {
    results.fire.factorFb = TQRFactorsOf(TQRValue::Bending).fire;
    results.fire.factorFbE = TQRFactorsOf(TQRValue::Stability).fire;
  } else {
    bending.sectionModulusWeak = place.weakModulus;
  }
  if (place.strong.CL != 1)
    RecordMinimumModulus(design, AxisOfTurning(design.candidate, design.run.member.service.LoadedAxis()), bending);
}

}  // namespace

float TQRBendingStrength(const TQRCase& design, SectionAxis axis, bool positiveMoment) {
  const Candidate& candidate = design.candidate;
  const ModificationFactors& factors = candidate.factors;
  float strength = design.BendingValue(axis, positiveMoment);
  if (candidate.Is(MaterialType::Glulam) && axis == SectionAxis::Strong)
    strength *= factors.GlulamFactors[ModificationFactors::DeepBendingFactor];
  else if (!candidate.Is(MaterialType::SCL))  // TQRAllowableMoment applies the size factor of SCL
    strength *=
        SizeFactorAbout(design, axis, axis == SectionAxis::Weak ? factors.SizeFactorFbWeak : factors.SizeFactorFb);
  return strength * design.RepetitiveFactor() * design.Adjust(TQRValue::Bending);
}

TQRMomentResistance TQRAllowableMoment(const TQRCase& design, SectionAxis axis, float strength, float modulus,
                                       float unbraced, float interval, int span) {
  const Candidate& candidate = design.candidate;
  TQRMomentResistance resistance;
  SetSlenderness(design, axis, unbraced, span, resistance);
  const bool canTurn = unbraced >= Braced && !resistance.stabilityNotRequired;
  const bool isBeamOfPanels = IsPanelOnEdge(design.run.member.service, candidate);
  if (canTurn && (!candidate.HasProductResistance() || isBeamOfPanels) && IsTooSlender(design, resistance)) {
    resistance.value = resistance.CL = InvalidSlenderness;
    return resistance;
  }
  if (candidate.HasProductResistance()) {
    if (isBeamOfPanels && canTurn) resistance.CL = TQRBeamStability(resistance.buckling, strength);
    resistance.strength = candidate.section.Mr * design.AdjustProduct(TQRValue::Bending) * design.RepetitiveFactor();
    resistance.value = resistance.strength * resistance.CL;
    return resistance;
  }

  if (candidate.Is(MaterialType::Glulam) && axis == SectionAxis::Strong) resistance.CV = VolumeFactor(design, interval);
  if (candidate.Is(MaterialType::SCL)) resistance.CV = SizeFactorAbout(design, axis, candidate.factors.SizeFactorFb);
  // SCL: a size factor above 1 acts together with the stability factor, TQR 8.3.6.
  const float gain = candidate.Is(MaterialType::SCL) ? std::max(1.0f, resistance.CV) : 1;
  if (canTurn) resistance.CL = TQRBeamStability(resistance.buckling, strength * gain);
  resistance.strength = strength * gain * modulus * design.FlatUseFactor(axis);
  resistance.value = resistance.strength * std::min({1.0f, resistance.CL, resistance.CV});
  return resistance;
}

float GetIntervalForVolume(const TQRCase& design, int span, float x) {
  if (!design.candidate.Is(MaterialType::Glulam)) return 0;
  return GetBracingIntervalLength(design.run, design.candidate, design.entry, span, x);
}

bool TQRCheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results) {
  bool passed = true;
  for (const MomentPlace& at : FindMomentPlaces(run, candidate, entry, span, results)) {
    const float moment = at.moment.Total(candidate.weight);
    if (std::fabs(moment) < Nothing) continue;
    const CandidateAt local(run.member, candidate, span, at.moment.x);
    const TQRCase design(run, *local, entry);
    PlaceResult place = CheckPlace(design, span, at.moment, moment, results);
    AddPullAlongSlope(design, span, at, results, place);
    Record(design, span, at, place, results);
    results.Critical(entry).moment[moment < 0].Raise(place.ratio, span, at.point);
    if (!run.Exceeds(place.ratio)) continue;
    results.bending.passed = passed = false;
    if (run.searching) return false;
    if (place.strong.TooSlender() || place.weak.TooSlender())
      results.AddMessage(43, LoadText(candidate.Is(MaterialType::IJoist) ? FlangeTooSlender : TooSlenderToBend));
  }
  return passed;
}
