#include "member/checks/csa/ShearSections.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "common/edition/CustomerOptions.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SpanGeometry.h"

namespace {

// The interior of a span governs only if its shear is greater than that at the ends by this factor.
// Smaller differences are rounding errors.
constexpr float InteriorGoverns = 1.001f;
constexpr float LeastDuration = 0.65f;

class SectionFinder {
 public:
  SectionFinder(const DesignRun& run, const Candidate& candidate, int entry, int span, const MemberDesignData& results)
      : run_(run),
        member_(run.member),
        candidate_(candidate),
        results_(results),
        curves_(run.curves[entry]),
        shears_(curves_.spans[span].shears),
        entry_(entry),
        span_(span),
        fixedDuration_(CSAFixedDuration(run, candidate, entry)),
        parts_(fixedDuration_ ? nullptr : CSACurveByTerm(run, entry, LoadEffect::Shear, span).data()),
        criticalDistance_{FindCriticalDistance(false), FindCriticalDistance(true)} {}

  CSAShearSection End(bool atRight) const {
    const DesignSpan& span = member_.spans[span_];
    const int support = span_ + atRight, end = atRight ? static_cast<int>(shears_.size()) - 1 : 0;
    CSAShearSection section = At(end);
    section.support = support;
    if (CountsAllLoads(support, atRight ? span.freeEnd : span.freeStart)) {
      section.duration = DurationOf(end);
    } else {
      const float distance = criticalDistance_[atRight];
      const float across = std::clamp(distance - candidate_.section.d + candidate_.section.b, 0.0f, span.length / 2);
      std::tie(section.shear, section.duration) = ShearAt(atRight ? span.length - distance : distance);
      section.shearAcross = section.shear;
      // For a member that lies on its side, `distance` already follows from the width.
      if (member_.service.IsTurned() && member_.service.orientationAngle < 89.999f)
        section.shearAcross = ShearAt(atRight ? span.length - across : across).first;
    }
    section.notch = NotchAt(support, atRight);
    if (section.IsNotched()) section.atSupport = DurationOf(end);
    section.beyondFasteners = GetDepthBeyondFasteners(run_, candidate_, entry_, support);
    return section;
  }

  CSAShearSection Interior(float endDemand) const {
    const DesignSpan& span = member_.spans[span_];
    const float from = span.freeStart ? -1 : criticalDistance_[0];
    const float to = span.freeEnd ? INFINITY : span.length - criticalDistance_[1];
    CSAShearSection worst;
    float largest = endDemand * InteriorGoverns;
    const auto raise = [&](int point, float shear) {
      if (shear <= largest * LeastDuration) return;
      const LoadDuration duration = DurationOf(point);
      if (shear <= largest * duration.factor) return;
      largest = shear / duration.factor;
      worst = At(point);
      worst.duration = duration;
      worst.shear = worst.shearAcross = shear;
    };
    for (int i = 0, count = static_cast<int>(shears_.size()); i < count; ++i)
      if (shears_[i].x > from && shears_[i].x < to) raise(i, ShearOf(i));
    for (const bool atRight : {false, true}) {
      if (atRight ? span.freeEnd : span.freeStart) continue;
      const ShearNearSupport near = FindShearNearSupport(shears_, candidate_.weight, criticalDistance_[atRight],
                                                         atRight, [](float) { return 1.0f; });
      const int end = atRight ? static_cast<int>(std::ssize(shears_)) - 1 : 0;
      if (near.shear > ShearOf(end) * InteriorGoverns) raise(near.point, near.shear);
    }
    return worst;
  }

  CSAShearSection Weakest() const {
    CSAShearSection weakest;
    float largest = -1;
    for (int i = 0; i < std::ssize(shears_); ++i) {
      CSAShearSection section = At(i);
      section.duration = DurationOf(i);
      const float ratio = section.Demand() / CandidateAt(member_, candidate_, span_, shears_[i].x)->section.Vr;
      if (ratio > largest) largest = ratio, weakest = section;
    }
    weakest.support = span_ + (2 * weakest.point >= std::ssize(shears_));
    return weakest;
  }

 private:
  float ShearOf(int point) const { return std::fabs(shears_[point].Total(candidate_.weight)); }
  // Returns the shear at a place, and its KD. If a point load acts there, the greater shear of both sides counts.
  std::pair<float, LoadDuration> ShearAt(float x) const {
    const WeightedPoint at = InterpolateAt(shears_, x);
    float shear = std::fabs(at.Total(candidate_.weight));
    int besideLoad = -1;
    auto next = std::ranges::lower_bound(shears_, x - AtShearSection, {}, &WeightedPoint::x);
    for (; next != shears_.end() && next->x <= x + AtShearSection; ++next)
      if (const int point = static_cast<int>(next - shears_.begin()); ShearOf(point) > shear) {
        shear = ShearOf(point);
        besideLoad = point;
      }
    return {shear, besideLoad < 0 ? DurationAt(at) : DurationOf(besideLoad)};
  }
  // True if shear is checked along the whole span: the web of an I-joist resists every load, however near to a support.
  bool IsCheckedAllAlong() const {
    return candidate_.Is(MaterialType::IJoist) && (!GetEdition().ijoistShearBesideSupport || member_.changingDepth);
  }
  float FindCriticalDistance(bool atRight) const {
    const DesignSpan& span = member_.spans[span_];
    if (CountsAllLoads(span_ + atRight, atRight ? span.freeEnd : span.freeStart)) return 0;
    return GetShearSectionDistance(run_, candidate_, results_, span_, atRight);
  }

  float UnfactoredOwnWeight(const WeightedPoint& at) const {
    return at.ownWeight * candidate_.weight / curves_.deadFactor;
  }
  LoadDuration DurationOf(int point) const {
    if (fixedDuration_) return *fixedDuration_;
    return CSADurationOfParts(run_, parts_[point], UnfactoredOwnWeight(shears_[point]));
  }
  LoadDuration DurationAt(const WeightedPoint& at) const {
    if (fixedDuration_) return *fixedDuration_;
    const size_t next = std::ranges::lower_bound(shears_, at.x, {}, &WeightedPoint::x) - shears_.begin();
    if (next == 0 || next == shears_.size()) return DurationOf(next == 0 ? 0 : static_cast<int>(next) - 1);
    const float share = (at.x - shears_[next - 1].x) / (shears_[next].x - shears_[next - 1].x);
    const TermPart &a = parts_[next - 1], &b = parts_[next];
    return CSADurationOfParts(run_, {std::lerp(a.standard, b.standard, share), std::lerp(a.lasting, b.lasting, share)},
                              UnfactoredOwnWeight(at));
  }

  // Returns the section at a point, without KD.
  CSAShearSection At(int point) const {
    CSAShearSection section;
    section.point = point;
    section.shear = section.shearAcross = section.supportShear = ShearOf(point);
    return section;
  }

  // True if all loads near a support count. Otherwise loads within the member's depth from the support are left out if
  // they press the member onto it, O86 6.5.4.2.
  bool CountsAllLoads(int support, bool freeEnd) const {
    return freeEnd || IsCheckedAllAlong() || candidate_.Is(MaterialType::SCL) || candidate_.Is(MaterialType::Steel) ||
           member_.service.IsVertical() || member_.supports[support].isConnection;
  }

  // Returns how far a notch reaches from the reaction over an interior support. The reaction acts in the middle of the
  // notch, even if the member needs a shorter bearing. In a seat on a slope it acts at the lower end.
  float InteriorNotchReach(int support, bool atRight, float neededBearing) const {
    if (member_.IsEndSupport(support)) return 0;
    const DesignNotch& notch = member_.supports[support].notch;
    const bool checked = support < std::ssize(results_.notch.supports);
    const float length = checked ? results_.notch.supports[support].length : notch.length;
    if (notch.face != NotchKind::Bottom || std::fabs(member_.slopeAngle) < 0.001f) return length / 2;
    return (member_.slopeAngle > 0) != atRight ? length - neededBearing / 2 : 0;
  }

  CSAShearSection::Notch NotchAt(int support, bool atRight) const {
    const DesignSupport& at = member_.supports[support];
    if (!at.HasNotch() || candidate_.HasProductResistance()) return {};
    float extent = at.notch.length, bearing = at.bearingLength, needed = bearing;
    if (support < std::ssize(results_.notch.supports)) {
      const NotchResults::Support& known = results_.notch.supports[support];
      extent = std::max(0.0f, atRight ? known.extentLeft : known.extentRight);
    }
    if (support < std::ssize(results_.bearing.supports)) {
      const BearingResults::Support& known = results_.bearing.supports[support];
      needed = known.requiredLength;
      if (known.length > 0) bearing = known.length;
    }
    const float cosine = member_.slopeCosine;
    const float fromCentre = std::max(extent + bearing / 2, InteriorNotchReach(support, atRight, needed));
    return {at.NotchDepth() * cosine, extent * cosine, fromCentre * cosine,
            IsNotchOnTensionFace(run_, candidate_, entry_, support, results_.notch)};
  }

  const DesignRun& run_;
  const DesignedMember& member_;
  const Candidate& candidate_;
  const MemberDesignData& results_;
  const CombinationCurves& curves_;
  const std::vector<WeightedPoint>& shears_;
  const int entry_, span_;
  const std::optional<LoadDuration> fixedDuration_;
  const TermPart* const parts_;                  // of the shears, by point; null if KD is fixed
  const std::array<float, 2> criticalDistance_;  // from the left and the right end of the span to the checked sections
};

}  // namespace

std::array<CSAShearSection, 3> CSAFindShearSections(const DesignRun& run, const Candidate& candidate, int entry,
                                                    int span, const MemberDesignData& results) {
  const SectionFinder finder(run, candidate, entry, span, results);
  const CSAShearSection left = finder.End(false), right = finder.End(true);
  return {left, right, finder.Interior(std::max(left.Demand(), right.Demand()))};
}

CSAShearSection CSAFindWeakestShearSection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                           const MemberDesignData& results) {
  return SectionFinder(run, candidate, entry, span, results).Weakest();
}
