#include "member/checks/csa/Bending.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "member/checks/csa/Combined.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/Messages.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/csa/Stability.h"
#include "member/checks/csa/Steel.h"
#include "member/checks/ijoist/Flange.h"
#include "member/checks/openings/Windows.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/checks/shared/MomentPlaces.h"
#include "member/checks/shared/NetSection.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/shared/SlopePull.h"
#include "member/checks/shared/SpanGeometry.h"

namespace {

using Factors = ModificationFactors;
constexpr float Nothing = 0.001f;  // moments and lengths below this are rounding
constexpr float LeastDuration = 0.65f;
// Ratios of long-term to standard-term loads at which KD reaches its least value. At the first one, 1 - log(r) / 2 is
// 0.65. At the second one, both loads oppose one another and cancel.
constexpr float LongestTermRatio = 5.0119f, OpposingRatio = -1;
// Ratios d/b of a beam, O86 6.5.3.2 and 7.5.6.3. Up to `FreeRatio`, or `FreeRatioOfOnePiece` for glulam and built-up
// beams, it needs no lateral support between its ends. Above `HeldEdgeRatio`, the bracing rules require that its
// compression edge is held all along. Above `LargestRatioByRule`, these rules don't apply.
constexpr float FreeRatio = 4, FreeRatioOfOnePiece = 2.5f, HeldEdgeRatio = 5, LargestRatioByRule = 9;

bool IsBuiltUp(const CSACase& design) {
  return design.candidate.plies > 1 && design.run.member.service.fastener != BuiltUpFastener::NoPlies;
}

struct Shape {
  float depth, breadth;
  float Ratio() const { return breadth > 0 ? depth / breadth : INFINITY; }
};

Shape ShapeAgainstTurning(const CSACase& design, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  if (design.axis == SectionAxis::Weak) return {candidate.PlyWidth(), section.d};  // each ply bends on its own
  const float breadth = GetBendingBreadth(design.run.member.service, candidate);
  return {section.d, TurnsPlyByPly(design.run, candidate) ? breadth / static_cast<float>(candidate.plies) : breadth};
}

// True if the user chose the bracing rules of O86 6.5.3.2 instead of KL, and these rules cover this beam. After a fire
// they cover it only if they required the compression edge to be held all along before the fire: the rest of the
// section may be far narrower than the section for which the beam was braced.
bool IsBracedByRule(const CSACase& design, const Shape& shape) {
  if (design.IsFire() && ShapeAgainstTurning(design, design.candidate.AsBuilt()).Ratio() <= HeldEdgeRatio) return false;
  const bool solid = !design.candidate.Is(MaterialType::Glulam) && !design.candidate.Is(MaterialType::CLT);
  const WGravityDesignSettings& gravity = design.run.gravity;
  return !gravity.CalculateKL && solid && shape.Ratio() <= LargestRatioByRule + 0.00001f &&
         !(IsBuiltUp(design) && gravity.IsCodeEditionAtLeast(2019));
}

void SetStability(const CSACase& design, float strength, float unsupported, CSAMomentResistance& resistance) {
  const Shape shape = ShapeAgainstTurning(design, design.candidate);
  if (IsBracedByRule(design, shape)) return;
  const bool onePiece = design.candidate.Is(MaterialType::Glulam) || design.candidate.Is(MaterialType::CLT) ||
                        (IsBuiltUp(design) && !TurnsPlyByPly(design.run, design.candidate));
  resistance.unsupportedLength = unsupported;
  resistance.effectiveLength = CSAEffectiveBendingLength(unsupported);
  resistance.slenderness = CSABendingSlenderness(resistance.effectiveLength, shape.depth, shape.breadth);
  // The ratio d/b before the fire counts too: a fire that reduces only the depth doesn't free a
  // beam from the lateral support that it needs.
  const float ratio = design.candidate.unburnt
                          ? std::max(shape.Ratio(), ShapeAgainstTurning(design, *design.candidate.unburnt).Ratio())
                          : shape.Ratio();
  resistance.stabilityNotRequired = ratio <= (onePiece ? FreeRatioOfOnePiece : FreeRatio);
  if (unsupported <= Nothing || (resistance.stabilityNotRequired && !design.IsFire())) return;
  if (!resistance.stabilityNotRequired && resistance.slenderness > CSAMaxBendingSlenderness) {
    resistance.value = resistance.KL = InvalidSlenderness;
    return;
  }
  // For KL, the treatment factor for strength also applies to the modulus.
  const Candidate& candidate = design.candidate;
  const float E = StandsOnCrossLayers(design.run.member.service, candidate) ? candidate.grade.ET : candidate.grade.E;
  const float modulus =
      E * candidate.factors.KS[Factors::Modulus][design.sizeColumn] * candidate.factors.KTStrength[design.sizeColumn];
  // A low ratio d/b makes KL unnecessary for the strength of normal design. In a fire the strength is up to twice as
  // high, so that slenderness counts at any ratio.
  resistance.KL = CSALateralStability(resistance.slenderness, modulus, strength);
  resistance.stabilityNotRequired = resistance.stabilityNotRequired && resistance.KL == 1;
}

// Returns KZb of composite lumber for a typed size. The list of a user's own material may have lower factors than the
// usual rule.
float SizeFactorOfTypedDepth(const CSACase& design) {
  const Candidate& candidate = design.candidate.AsBuilt();
  // A piece that lies flat stands on edge if it bends about its weak axis.
  const bool onEdge =
      design.axis == SectionAxis::Weak && IsFlatCompositeLumber(candidate.material, candidate.section, candidate.plies);
  const float depth = onEdge ? candidate.PlyWidth() : candidate.section.d;
  const float exponent = FindDepthExponent(design.run.catalogue, candidate, depth);
  const float usual =
      CSACompositeLumberSizeFactor(candidate.material.productCode, depth, candidate.grade.referenceDepth, exponent);
  return candidate.material.custom && depth > 0 ? std::min(usual, std::pow(Inches(12) / depth, exponent)) : usual;
}

float BendingSizeFactor(const CSACase& design) {
  const Candidate& candidate = design.candidate.AsBuilt();
  if (candidate.HasProductResistance()) return 1;
  const DBSection& section = candidate.section;
  if (candidate.material.productCode == ProductCode::TessalineLVL) return 1;
  switch (candidate.material.materialType) {
    case MaterialType::Sawn: return design.LumberSizeFactor();
    case MaterialType::Glulam:
      if (design.IsGlulamAsLumber())
        return CSALaminationSizeFactor(GetSizeAsLumber(design.run.member.service, candidate));
      return IsThinGlulam(candidate) ? CSALaminationSizeFactor(std::max(candidate.PlyWidth(), section.d)) : 1;
    case MaterialType::SCL: {
      const bool liesFlat = IsFlatCompositeLumber(candidate.material, section, candidate.plies);
      float factor = section.custom ? SizeFactorOfTypedDepth(design) : section.CFbCanada;
      if (liesFlat) factor = std::min(factor, SizeFactorOfTypedDepth(design));
      return liesFlat || design.axis == SectionAxis::Weak ? std::min(1.0f, factor) : factor;
    }
    default: return 1;
  }
}

// Returns KZbg. For the products of one maker it depends on the width of the ply, whatever
// the width of the pieces in the laminations.
float GlulamSizeFactor(const CSACase& design, float interval) {
  const Candidate& built = design.candidate.AsBuilt();
  const int edition = design.run.gravity.O86Version;
  const bool byDepth = built.material.productCode == ProductCode::Glulam16 && built.species.name.starts_with('1');
  if (byDepth && edition < 2014) return CSAGlulamDepthFactor(built.section.d);
  const float width =
      GetEdition().glulamBendingByPlyWidth ? built.PlyWidth() : GetLaminationWidth(design.run.member.service, built);
  const float factor = CSAGlulamBendingFactor(width, built.section.d, interval, edition);
  return design.IsFlatGlulam() ? std::min(1.0f, factor) : factor;  // must not increase the strength of lumber
}

// Reduces the moment resistance of an I-joist by KL, which is KC of its compressed flange. KC is found for the flange
// strength that the moment resistance of the joist requires.
void HoldFlange(const CSACase& design, const CompressedFlange& flange, CSAMomentResistance& resistance) {
  constexpr float fifthPercentile = 0.82f;  // of E: the fifth percentile of lumber, as a share of its mean
  if (flange.IsHeld() || !(resistance.value > 0)) return;
  resistance.stabilityNotRequired = false;
  resistance.slenderness = flange.slenderness;
  if (flange.slenderness > CSAMaxColumnSlenderness) {
    resistance.value = resistance.KL = InvalidSlenderness;
    return;
  }
  const float stress = resistance.value * flange.stress / design.ResistanceFactor(0.9f);
  resistance.KL = CSAColumnStability(flange.slenderness, stress, 1,
                                     fifthPercentile * flange.modulus * design.ServiceFactor(Factors::Modulus));
  resistance.value *= resistance.KL;
}

// The results at one place of the span.
struct PlaceResult {
  float ratio = 0;
  LoadDuration duration;
  CSAMomentResistance loaded, weak;
};

class SpanBending {
 public:
  SpanBending(const DesignRun& run, const Candidate& candidate, int entry, int span, const MemberDesignData& known)
      : design(run, candidate, entry), sizeFactor_(BendingSizeFactor(design)), span_(span), known_(known) {
    if (run.member.service.IsTurned() && !candidate.HasProductResistance())
      across_.emplace(run, candidate, entry, SectionAxis::Weak);
  }

  template <class Visit>
  void ForEachPlace(Visit&& visit) const {
    for (const MomentPlace& place : FindPlaces()) {
      if (std::fabs(place.moment.Total(design.candidate.weight)) < Nothing) continue;
      PlaceResult result = design.run.member.changingDepth ? CheckSectionThere(place) : Check(place);
      AddPullAlongSlope(place, result);
      if (!visit(place, result)) return;
    }
  }

  PlaceResult Check(const MomentPlace& place) const;

  const CSACase design;

 private:
  PlaceResult CheckSectionThere(const MomentPlace& place) const {
    const CandidateAt local(design.run.member, design.candidate, span_, place.moment.x);
    return SpanBending(design.run, *local, design.entry, span_, known_).Check(place);
  }
  void AddPullAlongSlope(const MomentPlace& at, PlaceResult& place) const;
  LoadDuration DurationAt(const WeightedPoint& point) const;
  std::vector<MomentPlace> FindPlaces() const;

  const float sizeFactor_;
  std::optional<CSACase> across_;  // for members turned about their length: bending about the weak axis
  const int span_;
  const MemberDesignData& known_;  // results of earlier checks, with notches and fasteners
};

LoadDuration SpanBending::DurationAt(const WeightedPoint& point) const {
  const DesignRun& run = design.run;
  const float ownWeight = point.ownWeight * design.candidate.weight / run.curves[design.entry].deadFactor;
  return CSALoadDuration(run, design.candidate, design.entry, LoadEffect::Moment, span_, point.x, ownWeight);
}

// Adds the tension that a slope causes over an interior support, O86 6.5.9 and 7.5.12.
void SpanBending::AddPullAlongSlope(const MomentPlace& at, PlaceResult& place) const {
  const float pull = GetPullAlongSlope(design.run, design.candidate, design.entry, span_, at);
  if (pull <= 0 || place.loaded.TooSlender() || place.weak.TooSlender()) return;
  const float notch = GetNotchDepthAt(design.run, known_, span_, at.moment.x) * design.run.member.slopeCosine;
  const float area = GetAreaBesideNotch(design.run.member.service, design.candidate, notch);
  const float resistance = CSAResistTension(design, place.duration.factor) * area /
                           GetGrossArea(design.run.member.service, design.candidate);
  place.ratio = resistance > 0 ? place.ratio + pull / resistance : NoResistance;
}

// Returns the places at which moments are checked. Where long-term loads prevail, a smaller moment may
// have a higher ratio than the largest one.
std::vector<MomentPlace> SpanBending::FindPlaces() const {
  const DesignRun& run = design.run;
  const Candidate& candidate = design.candidate;
  std::vector<MomentPlace> places = FindMomentPlaces(run, candidate, design.entry, span_, known_);
  if (places.empty() || run.member.changingDepth || CSAFixedDuration(run, candidate, design.entry)) return places;
  const std::vector<WeightedPoint>& moments = run.curves[design.entry].spans[span_].moments;
  const std::vector<TermPart>& parts = CSACurveByTerm(run, design.entry, LoadEffect::Moment, span_);
  const float ownWeight = candidate.weight / run.curves[design.entry].deadFactor;
  float largest = 0;
  for (const MomentPlace& place : places) largest = std::max(largest, std::fabs(place.moment.Total(candidate.weight)));
  std::array demand{MomentRounding * largest, MomentRounding * largest};
  std::array<int, 2> worst{-1, -1};
  const int last = static_cast<int>(moments.size()) - 1;
  for (int i = 1; i < last; ++i) {
    const float moment = moments[i].Total(candidate.weight);
    const bool negative = moment < 0;
    if (std::fabs(moment) <= demand[negative] * LeastDuration) continue;
    const float duration = CSADurationOfParts(run, parts[i], moments[i].ownWeight * ownWeight).factor;
    if (std::fabs(moment) <= demand[negative] * duration) continue;
    demand[negative] = std::fabs(moment) / duration;
    worst[negative] = i;
  }
  for (const int point : worst) {
    if (point < 0 || std::ranges::find(places, point, &MomentPlace::point) != places.end()) continue;
    places.push_back({moments[point], point, MomentLocation::Maximum});
    places.back().moment.x = PlaceBesideJump(moments, point);
  }
  // KD reaches its least value where the long-term part is five times the standard-term part. It also
  // drops where the long-term part begins to outweigh an opposing standard-term part. Either place
  // may govern, and may lie between two points.
  constexpr std::array ratios{LongestTermRatio, OpposingRatio};
  const auto getLasting = [&](int point) { return parts[point].lasting + moments[point].ownWeight * ownWeight; };
  // Returns how much larger the long-term part is than at each of these ratios.
  const auto getExcess = [&](int point) {
    const float lasting = getLasting(point), standard = parts[point].standard;
    return std::array{lasting - ratios[0] * standard, lasting - ratios[1] * standard};
  };
  // Returns whether the moment is too small to govern, whatever its KD is. Leaves a margin for rounding.
  const auto isSmall = [&, positive = 0.999f * LeastDuration * demand[0],
                        negative = -0.999f * LeastDuration * demand[1]](int point) {
    const float moment = moments[point].Total(candidate.weight);
    return moment <= positive && moment >= negative;
  };
  bool nextIsSmall = isSmall(0);
  for (int i = 0; i < last; ++i) {
    const bool hereIsSmall = std::exchange(nextIsSmall, isSmall(i + 1));
    if (hereIsSmall && nextIsSmall) continue;
    if (moments[i].x == moments[i + 1].x) continue;  // a jump: both points are at one place
    const std::array<float, 2> here = getExcess(i), next = getExcess(i + 1);
    for (size_t k = 0; k < ratios.size(); ++k) {
      const float before = here[k], after = next[k];
      if (before * after >= 0) continue;
      float share = before / (before - after);
      // KD drops at this ratio: moves the place slightly to the side on which KD is lower.
      if (ratios[k] == OpposingRatio)
        share = std::clamp(share + (after * getLasting(i + 1) > 0 ? 0.01f : -0.01f), 0.0f, 1.0f);
      const WeightedPoint between = InterpolateAt(moments, std::lerp(moments[i].x, moments[i + 1].x, share));
      const float moment = between.Total(candidate.weight);
      float& known = demand[moment < 0];
      if (std::fabs(moment) <= known * LeastDuration) continue;
      known = std::fabs(moment) / LeastDuration;
      places.push_back({between, i, MomentLocation::Maximum});
    }
  }
  return places;
}

// The unsupported length of a steel beam, and the length that counts for lateral buckling.
struct SteelLengths {
  float unsupported = 0, effective = 0;
};

// Returns the lengths of the bottom flange of a cantilever that bends downwards. It buckles sooner than a span because
// nothing holds this flange at the free end. If the top flange is free as well, the cantilever can twist about its
// bottom flange, so that braces of the bottom flange don't shorten it. The factors are from an elastic buckling
// analysis, with a load on the top flange at the free end.
SteelLengths GetSteelCantileverLengths(const DesignSpan& cantilever, float unsupported, bool topIsHeld) {
  constexpr float factor = 2.5f, factorWithFreeTop = 3;
  if (topIsHeld) return {unsupported, factor * unsupported};
  const float whole = std::max(unsupported, cantilever.length);
  return {whole, factorWithFreeTop * whole};
}

// Returns how much longer the bottom flange of a steel beam counts between two cantilevers, which push it out sideways.
// By an elastic buckling analysis, it is longer by one cantilever if the moments at both ends are equal.
float GetPushOfCantilevers(const CSACase& design, int span) {
  const std::vector<DesignSpan>& spans = design.run.member.spans;
  if (spans.size() != 3 || !spans.front().IsCantilever() || !spans.back().IsCantilever()) return 0;
  const std::vector<WeightedPoint>& moments = design.run.curves[design.entry].spans[span].moments;
  const auto [less, more] =
      std::minmax({-moments.front().Total(design.candidate.weight), -moments.back().Total(design.candidate.weight)});
  return less > 0 ? std::max(spans.front().length, spans.back().length) * less / more : 0;
}

// Returns the lengths of a steel beam for lateral buckling. Loads that press on the top flange make a beam buckle
// sooner if nothing holds this flange between the supports, S16 13.6.
SteelLengths GetSteelBeamLengths(const CSACase& design, int span, bool positiveMoment, float unsupported) {
  constexpr float pinnedBeam = 1.2f, otherBeams = 1.4f;
  const DesignedMember& member = design.run.member;
  const DesignSpan& geometry = member.spans[span];
  const float spacing = member.lateral.top / member.slopeCosine;
  const bool isHeld = spacing >= 0 && spacing <= geometry.length / 2 + Nothing;  // at midspan at least
  if (geometry.IsCantilever() && !positiveMoment) return GetSteelCantileverLengths(geometry, unsupported, isHeld);
  float factor = 1;
  if (!isHeld && member.spans.size() > 1)
    factor = otherBeams;
  else if (!isHeld && positiveMoment)  // uplift pulls the top flange back, so it doesn't make the beam buckle sooner
    factor = pinnedBeam;
  const float pushed = positiveMoment ? 0 : std::min(unsupported, GetPushOfCantilevers(design, span));
  return {unsupported, factor * unsupported + pushed};
}

CSAMomentResistance ResistMomentOfSteel(const CSACase& design, float unsupported) {
  const Candidate& candidate = design.candidate;
  CSAMomentResistance resistance;
  resistance.unsupportedLength = unsupported;
  const float compression = -design.run.curves[design.entry].axialForce.Total(candidate.weight);
  resistance.value = design.run.member.service.IsVertical()
                         ? SteelTube(candidate).ResistMoment(design.axis, compression, unsupported)
                         : ResistMomentOfSteelBeam(candidate.section, unsupported);
  return resistance;
}

CSAMomentResistance ResistMoment(const CSACase& design, float sizeFactor, float duration, bool positiveMoment,
                                 float modulus, float unsupported, float interval) {
  const Candidate& candidate = design.candidate;
  if (candidate.Is(MaterialType::Steel)) return ResistMomentOfSteel(design, unsupported);
  const bool isBeamOfPanels = IsPanelOnEdge(design.run.member.service, candidate);
  const float factors =
      duration * design.SystemFactor(Factors::BendingAndShear) * design.ServiceFactor(Factors::Bending);
  const float strength = design.BendingStrength(positiveMoment) * factors * design.FireFactor();
  CSAMomentResistance resistance;
  resistance.KZb = sizeFactor * design.WideFaceFactor(false);
  // KL is computed from the bending strength without its size factor. That is safe for size factors
  // up to 1.2, the highest one of listed sizes that can buckle laterally. Thin boards have higher
  // ones, so their strength is increased here.
  const float gain = candidate.IsLumber() ? std::max(1.0f, sizeFactor / 1.2f) : 1;
  if (!candidate.HasProductResistance() || isBeamOfPanels)
    SetStability(design, strength * gain, unsupported, resistance);
  if (resistance.TooSlender()) return resistance;
  if (candidate.HasProductResistance()) {
    resistance.value = candidate.section.Mr * factors * resistance.KL;
    return resistance;
  }

  const float whole = design.ResistanceFactor(0.9f) * strength * modulus;
  resistance.value = whole * resistance.KZb * resistance.KL;
  if (candidate.Is(MaterialType::Glulam) && !design.IsGlulamAsLumber()) {  // the lower of KZbg and KL, 7.5.6.5
    resistance.KZbg = GlulamSizeFactor(design, interval);
    resistance.value = std::min(resistance.value, whole * resistance.KZbg);
  }
  return resistance;
}

PlaceResult SpanBending::Check(const MomentPlace& at) const {
  const DesignRun& run = design.run;
  const DesignedMember& member = run.member;
  const Candidate& candidate = design.candidate;
  const WeightedPoint& point = at.moment;
  const float moment = point.Total(candidate.weight);
  const bool positive = moment >= 0;
  const float unsupported = GetUnbracedLength(run, candidate, design.entry, span_, point.x, positive);
  const float interval =
      candidate.Is(MaterialType::Glulam) ? GetBracingIntervalLength(run, candidate, design.entry, span_, point.x) : 0;
  const float notch = GetNotchDepthAt(run, known_, span_, point.x) * member.slopeCosine;
  float modulus = GetSectionModulus(member.service, candidate, design.axis, notch);
  if (design.axis == SectionAxis::Strong && !candidate.HasProductResistance())
    modulus = std::min(modulus,
                       GetNetSectionModulus(candidate, known_.fastening, member.spans[span_].start + point.x, notch));

  PlaceResult result;
  result.duration = DurationAt(point);
  const bool isSteelBeam = candidate.Is(MaterialType::Steel) && !member.service.IsVertical();
  const SteelLengths lengths =
      isSteelBeam ? GetSteelBeamLengths(design, span_, positive, unsupported) : SteelLengths{unsupported, unsupported};
  result.loaded =
      ResistMoment(design, sizeFactor_, result.duration.factor, positive, modulus, lengths.effective, interval);
  if (isSteelBeam) {
    result.loaded.value = ResistMomentOfSteelBeam(candidate.section, lengths.unsupported, lengths.effective);
    result.loaded.KL = result.loaded.value / candidate.section.Mr;  // reports name the bracing that increases it
    result.loaded.unsupportedLength = lengths.unsupported;
    result.loaded.effectiveLength = lengths.effective;
  }
  result.loaded.value *= GetWindowMomentShare(run, candidate, span_, point.x);
  if (candidate.Is(MaterialType::IJoist))
    HoldFlange(design, FindCompressedFlange(run, candidate, design.entry, span_, point.x, positive), result.loaded);
  const auto ratio = [&](float part, const CSAMomentResistance& resistance) {
    if (resistance.TooSlender()) return run.FailingRatio();
    return resistance.value > 0 ? std::fabs(part) / resistance.value : NoResistance;
  };
  if (!across_) {
    result.ratio = ratio(moment, result.loaded);
    return result;
  }
  const float weakModulus = GetSectionModulus(member.service, candidate, SectionAxis::Weak, notch);
  result.weak = CSAResistMoment(*across_, result.duration.factor, positive, weakModulus, unsupported, interval);
  if (LiesOnItsSide(member.service)) result.loaded = result.weak;  // on its side, a member bends about its weak axis
  const float angle = member.service.orientationAngle * 3.14159265f / 180;
  result.ratio = ratio(moment * std::cos(angle), result.loaded) + ratio(moment * std::sin(angle), result.weak);
  return result;
}

void Record(const SpanBending& bending, int span, const MomentPlace& at, const PlaceResult& place,
            BendingResults& results) {
  const CSACase& design = bending.design;
  const WeightedPoint& point = at.moment;
  const float ownWeight = point.ownWeight * design.candidate.weight;
  BendingResults::Sign& sign = results.sign[point.loads + ownWeight < 0];
  if (place.ratio <= sign.ratio) return;
  const CSAMomentResistance& resistance = place.loaded;
  sign.ratio = place.ratio;
  sign.moment = point.loads;
  sign.selfWeightMoment = ownWeight;
  sign.resistance = resistance.value;
  sign.resistanceWeak = place.weak.value;
  if (!design.IsFire() && !resistance.TooSlender()) sign.resistanceWithoutKD = resistance.value / place.duration.factor;
  sign.stabilityFactor = resistance.KL;
  sign.stabilityFactorWeak = place.weak.KL;
  sign.volumeFactor = resistance.KZbg;
  sign.volumeFactorWeak = place.weak.KZbg;
  sign.durationFactor = place.duration.factor;
  sign.unsupportedLength = resistance.unsupportedLength;
  sign.effectiveLength = resistance.effectiveLength;
  sign.slendernessRatio = resistance.slenderness;
  sign.entry = design.entry;
  sign.span = span;
  sign.point = sign.selfWeightPoint = at.point;
  sign.location = at.location;
  results.sizeFactor = resistance.KZb;
  results.sizeFactorWeak = place.weak.KZb;
  results.systemFactor = design.SystemFactor(Factors::BendingAndShear);
  results.stabilityNotRequired = resistance.stabilityNotRequired;
  results.steelLengthBeyondTable |= design.candidate.Is(MaterialType::Steel) && resistance.value == 0;
}

}  // namespace

CSAMomentResistance CSAResistMoment(const CSACase& design, float duration, bool positiveMoment, float modulus,
                                    float unsupported, float interval) {
  return ResistMoment(design, BendingSizeFactor(design), duration, positiveMoment, modulus, unsupported, interval);
}

CSAGoverningMoment CSAFindGoverningMoment(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& known) {
  CSAGoverningMoment governing;
  const SpanBending bending(run, candidate, entry, span, known);
  const bool flat = IsGlulamWall(run.member.service) && !candidate.HasProductResistance();
  bending.ForEachPlace([&](const MomentPlace& at, const PlaceResult& place) {
    if (place.ratio > governing.ratio)
      governing = {place.ratio, at.moment.Total(candidate.weight), place.duration, flat ? place.weak : place.loaded};
    return true;
  });
  return governing;
}

float CSABendingRatioAtSupport(const DesignRun& run, const Candidate& candidate, int entry, int support) {
  float largest = 0;
  for (const int span : {support - 1, support}) {
    if (span < 0 || span >= std::ssize(run.member.spans)) continue;
    const MomentLocation location = span == support ? MomentLocation::LeftEnd : MomentLocation::RightEnd;
    static const MemberDesignData none;
    const SpanBending bending(run, candidate, entry, span, none);
    for (const MomentPlace& at : FindMomentPlaces(run, candidate, entry, span, none))
      if (at.location == location && std::fabs(at.moment.Total(candidate.weight)) >= Nothing)
        largest = std::max(largest, bending.Check(at).ratio);
  }
  return largest;
}

bool CSACheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results) {
  const SpanBending bending(run, candidate, entry, span, results);
  std::array<float, 2> largest{};
  bool passed = true;
  bending.ForEachPlace([&](const MomentPlace& at, const PlaceResult& place) {
    const bool negative = at.moment.Total(candidate.weight) < 0;
    Record(bending, span, at, place, results.bending);
    results.Critical(entry).moment[negative].Raise(place.ratio, span, at.point);
    if (place.ratio > largest[negative]) {
      largest[negative] = place.ratio;
      RecordDuration(run, entry, span, negative ? KdFactors::NegativeMoment : KdFactors::PositiveMoment, place.duration,
                     results);
    }
    if (!run.Exceeds(place.ratio)) return true;
    results.bending.passed = passed = false;
    const bool flange = candidate.Is(MaterialType::IJoist);
    if (place.loaded.TooSlender() || place.weak.TooSlender())
      AddMessage(run, flange ? CSAMessage::FlangeSlenderness : CSAMessage::BendingSlenderness, results);
    return !run.searching;
  });
  return passed;
}
