#include "member/checks/shared/Notches.h"

#include <algorithm>
#include <cmath>

#include "common/errors/ErrorCodes.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/SectionValues.h"
#include "member/model/WNotch.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float Tiny = 0.00001f, LengthRounding = 0.001f;
constexpr int OnlyAtEndsText = 65072, SizesText = 65131;
constexpr float DepthsOfInterior = 6, LengthsOfInterior = 3;  // the member is this many times deeper: TQR 3.2.3.2

// Numbers of the messages about notches.
enum MessageCode { NotchLength = 8, NotchDepth = 9, TaperDepth = 56, TaperLength = 57, InteriorNotch = 58 };

// Returns how much of the bearing has to lie in the seat: the required length, even if the support is longer.
float BearingInSeat(const BearingResults::Support& at) {
  return std::min(at.length, at.requiredLength);
}

class NotchCheck {
 public:
  NotchCheck(const DesignRun& run, const Candidate& candidate, MemberDesignData& results)
      : run_(run),
        member_(run.member),
        candidate_(candidate),
        results_(results),
        depth_(GetNotchedDimension(run.member.service, candidate)),
        glulam_(candidate.Is(MaterialType::Glulam)),
        composite_(candidate.Is(MaterialType::SCL)),
        slope_(member_.slopeAngle) {}

  bool Check() {
    MarkFaces();
    if (IsCanada() && !PassesForEach(&NotchCheck::HasCanadianDepth)) return false;
    const bool lengths = PassesForEach(&NotchCheck::CheckLength);
    if (!lengths && run_.searching) return false;
    const bool interior = PassesForEach(&NotchCheck::CheckInterior);
    if (IsCanada()) return true;  // in Canada a notch passes if its depth is allowed
    return lengths && interior && PassesForEach(&NotchCheck::CheckDepth);
  }

 private:
  NotchResults::Support& ResultOf(int i) { return results_.notch.supports[i]; }
  const DesignNotch& NotchOf(int i) const { return member_.supports[i].notch; }
  float Bearing(int i) const {
    return i < std::ssize(results_.bearing.supports) ? results_.bearing.supports[i].length : 0;
  }
  bool IsSloped() const { return std::fabs(slope_) > Tiny; }

  template <class Rule>
  bool PassesForEach(Rule rule) {
    bool passed = true;
    for (int i = 0; i < std::ssize(member_.supports); ++i) {
      if (!member_.supports[i].HasNotch() || (this->*rule)(i)) continue;
      passed = false;
      if (run_.searching) return false;
    }
    return passed;
  }
  void AddMessage(int code, const std::string& text) {
    if (!run_.searching) results_.AddMessage(code, text);
  }

  void MarkFaces() {
    results_.notch.supports.assign(member_.supports.size(), {});
    for (int i = 0; i < std::ssize(member_.supports); ++i) {
      NotchResults::Support& result = ResultOf(i);
      if (!member_.supports[i].HasNotch()) continue;
      result.depth = NotchOf(i).depth * (IsCanada() ? member_.slopeCosine : 1);
      result.length = LengthOf(i);
      for (int entry = 1; entry < run_.analysis->combinationCount; ++entry)
        (IsNotchOnTensionFace(run_, candidate_, entry, i, results_.notch) ? result.onTensionFace
                                                                          : result.onCompressionFace) = true;
    }
  }

  // Returns the length of the notch at a support. In Canada, this length includes the bearing, so it
  // is at least the required bearing length.
  float LengthOf(int i) const {
    const DesignNotch& notch = NotchOf(i);
    const bool holdsBearing = IsCanada() && (notch.face == NotchKind::Bottom || notch.lengthIsBearing);
    if (!holdsBearing || i >= std::ssize(results_.bearing.supports)) return notch.length;
    return std::max(notch.length, BearingInSeat(results_.bearing.supports[i]));
  }

  bool HasCanadianDepth(int i) { return ResultOf(i).depth <= depth_ / 4; }

  // Returns the bearing length within the notch. Only in Canada the length of a notch includes the bearing.
  float BearingInNotch(int i) const {
    if (!IsCanada()) return 0;
    const float least =
        member_.IsEndSupport(i) ? run_.gravity.MinBearingLengthExterior : run_.gravity.MinBearingLengthInterior;
    return std::max(member_.supports[i].bearingLength, least);
  }

  bool CheckLength(int i) {
    NotchResults::Support& result = ResultOf(i);
    const bool atEnd = member_.IsEndSupport(i);
    const float bearing = BearingInNotch(i);
    const bool none = IsCanada() && (NotchOf(i).lengthIsBearing || result.length > NotchOf(i).length);
    const float extent = none ? 0 : std::max(0.0f, result.length - bearing);
    const bool split = !atEnd && IsCanada() && !IsSloped();
    const float side = split ? extent / 2 : extent;
    const bool hasLeft = i > 0 && !(IsCanada() && !atEnd && slope_ > LengthRounding);
    const bool hasRight = i < std::ssize(member_.spans) && !(IsCanada() && !atEnd && slope_ < -LengthRounding);
    if (hasLeft) result.extentLeft = side;
    if (hasRight) result.extentRight = side;

    if (IsUSA() && glulam_ && atEnd && result.onCompressionFace && !NotchOf(i).tapered && run_.UsesTQR2024() &&
        result.length + Bearing(i) > 3 * (depth_ - result.depth)) {
      AddMessage(NotchLength, LoadText(7244));
      results_.notch.lengthPassed = false;
      return false;
    }

    const float covered =
        atEnd && i < std::ssize(results_.bearing.supports) ? results_.bearing.supports[i].requiredLength : Bearing(i);
    float limit = INFINITY;
    if (hasLeft) limit = std::min(limit, member_.spans[i - 1].length / 3 - covered / 2);
    if (hasRight) limit = std::min(limit, member_.spans[i].length / 3 - covered / 2);
    limit = std::max(0.0f, limit);
    if (side <= limit + LengthRounding) return true;
    result.length = (split ? 2 * limit : limit) + bearing;
    if (hasLeft) result.extentLeft = limit;
    if (hasRight) result.extentRight = limit;
    // Reported in a search too, as the section passes.
    results_.AddMessage(NotchLength, TextOfShortening(NotchOf(i).tapered, result.onTensionFace));
    return true;
  }

  std::string TextOfShortening(bool tapered, bool onTensionFace) const {
    if (IsCanada()) return LoadText(7180);
    if (glulam_ && tapered) return LoadText(7246);
    const char* clause = composite_ ? CompositeClause() : glulam_ ? "TQR 5.4.5.2 and Figure 5F" : "TQR 4.4.3.2";
    const std::string text = Format(LoadText(7138), tapered ? "taper cuts" : "notches", clause);
    return onTensionFace ? ReplaceAll(text, "compression face", "tension face") : text;
  }
  const char* CompositeClause() const { return run_.UsesTQR2024() ? "TQR 8.4.1.2" : "TQR 8.4.1.1"; }

  bool CheckInterior(int i) {
    if (member_.IsEndSupport(i)) return true;
    if (IsUSA() && (glulam_ || composite_)) {  // TQR 5.4.5 and 8.4.1 permit notches only at the ends of the member
      results_.notch.interiorPassed = false;
      AddMessage(InteriorNotch,
                 Format(LoadText(OnlyAtEndsText), glulam_ ? "5.4.5: Glulam" : "8.4.1: Composite lumber"));
      return false;
    }
    const NotchResults::Support& result = ResultOf(i);
    const float length = GetInteriorNotchLength(result, Bearing(i), IsSloped());
    const bool deep = result.depth > depth_ / DepthsOfInterior, wide = length > depth_ / LengthsOfInterior;
    if (!deep && !wide) return true;
    if (wide) results_.notch.lengthPassed = false;
    if (deep) results_.notch.interiorDepthPassed = false;
    AddMessage(InteriorNotch, LoadText(IsCanada() ? 1322 : 1246));
    AddMessage(ErrorCode::Unspecified, TextOfSizes(result, length));  // reports repeat this message
    return IsCanada();
  }

  // Returns how large an interior notch may be in this section, and how deep a section has to be for the given notch.
  std::string TextOfSizes(const NotchResults::Support& notch, float length) const {
    const float step = IsMetric() ? Millimetres(1) : Inches(1 / 16.0f);
    const auto write = [&](float steps) {
      return FormatLength(steps * step,
                          {.length = 1,
                           .precision = 0,
                           .fractions = IsMetric() ? FRACTION_FORMAT::Decimal : FRACTION_FORMAT::Fractions,
                           .denominator = IsMetric() ? 1 : 16,
                           .label = true});
    };
    const float needed = GetDepthForInteriorNotch(notch, length);
    return Format(LoadText(SizesText), write(std::floor(depth_ / DepthsOfInterior / step)),
                  write(std::floor(depth_ / LengthsOfInterior / step)), write(std::ceil(needed / step - Tiny)));
  }

  // Checks the depth of the notch at a support: TQR 4.4.3, 5.4.5, 8.4.1.
  bool CheckDepth(int i) {
    const NotchResults::Support& result = ResultOf(i);
    const DesignNotch& notch = NotchOf(i);
    const bool tension = result.onTensionFace;
    const float length = result.length + Bearing(i);
    if (glulam_ && notch.tapered && !tension) {
      if (result.depth > depth_ * 2 / 3 + Tiny) return FailDepth(TaperDepth, LoadText(164));
      if (length > 3 * depth_ + Tiny) {
        AddMessage(TaperLength, LoadText(11));
        return false;
      }
      return true;
    }
    // TQR 4.4.3.2 limits the thickness of the member, which is that of all plies together.
    const float thick = ToInternalLength(3.5f, Imperial, Scale::Inch) - Tiny;
    if (tension && candidate_.Is(MaterialType::Sawn) && !member_.IsEndSupport(i) && candidate_.section.b >= thick) {
      results_.notch.interiorPassed = false;
      AddMessage(InteriorNotch, LoadText(1503));
      return false;
    }
    if (glulam_ && tension && result.depth > ToInternalLength(3, Imperial, Scale::Inch))
      return FailDepth(NotchDepth, LoadText(205));

    const float limit = GetLargestNotchPart(candidate_.material.materialType, tension);
    const bool atInnerEdge = notch.tapered && !glulam_ && length > 0;
    const float depth = atInnerEdge ? result.depth * result.length / length : result.depth;
    if (depth <= limit * depth_ + LengthRounding) return true;
    return FailDepth(NotchDepth, TextOfDepth(notch.tapered, tension));
  }

  bool FailDepth(int code, const std::string& text) {
    results_.notch.depthPassed = false;
    AddMessage(code, text);
    return false;
  }

  std::string TextOfDepth(bool tapered, bool tension) const {
    if (!glulam_ && !composite_) {
      return Format(LoadText(tapered ? 1790 : 1789), "TQR 4.4.3.1 and Figure 4B", tapered ? "Taper cut" : "Notch",
                    "1/4");
    }
    if (tension) return Format(LoadText(composite_ ? 1791 : 181), "1/10");
    if (glulam_) return Format(LoadText(1789), "TQR 5.4.5.2 and Figure 5F", "Compression face notch", "2/5");
    const char* clause = run_.UsesTQR2024() ? "TQR 8.4.1.2 and Figure 8B" : "TQR 8.4.1.1";
    return Format(LoadText(tapered ? 1790 : 1789), clause, tapered ? "Taper cut" : "Compression face notch", "2/5");
  }

  const DesignRun& run_;
  const DesignedMember& member_;
  const Candidate& candidate_;
  MemberDesignData& results_;
  const float depth_;
  const bool glulam_, composite_;
  const float slope_;
};

}  // namespace

float GetLargestNotchPart(MaterialType type, bool onTensionFace) {
  const bool laminated = type == MaterialType::Glulam || type == MaterialType::SCL;
  if (IsCanada() || !laminated) return 1 / 4.0f;
  return onTensionFace ? 1 / 10.0f : 2 / 5.0f;
}

bool DesignedMember::HasNotches() const {
  return std::any_of(supports.begin(), supports.end(), [](const DesignSupport& support) { return support.HasNotch(); });
}

bool IsLifted(const DesignRun& run, const Candidate& candidate, int entry, int support) {
  const std::vector<WeightedPoint>& reactions = run.curves[entry].reactions;
  return support < std::ssize(reactions) && reactions[support].Total(candidate.weight) < -Tiny;
}

float GetDepthBeyondFasteners(const DesignRun& run, const Candidate& candidate, int entry, int support) {
  const DesignSupport& at = run.member.supports[support];
  const float entered = IsLifted(run, candidate, entry, support) ? at.aboveFasteners : at.belowFasteners;
  const bool isUnknown = at.isConnection && !(entered > 0) && !candidate.HasProductResistance();
  return isUnknown ? GetNotchedDimension(run.member.service, candidate) : entered;
}

// Returns half the bearing length. If no length was entered, a plate of 2x4 is assumed, since the design may find a
// length that is shorter than any real support.
static float GetHalfBearing(const DesignSupport& at) {
  const float plate = at.bearing.givenLength > 0 ? 0 : ToInternalLength(3.5f, Imperial, Scale::Inch);
  return std::max({at.bearingLength, plate, 2 * LengthRounding}) / 2;
}

// Returns how far the notch reaches beyond the bearing, to the right or to the left of it. In Canada the length of a
// notch includes the bearing. On a slope the notch over an interior support reaches only uphill. 0 for a tapered notch:
// it has no corner at its inner end.
static float GetReachBeyondBearing(const DesignedMember& member, const NotchResults& found, int support, bool toRight) {
  const DesignSupport& at = member.supports[support];
  if (at.notch.tapered) return 0;
  float burnt = 0;
  if (support < std::ssize(found.supports))
    burnt = toRight ? found.supports[support].burntRight : found.supports[support].burntLeft;
  if (at.notch.lengthIsBearing) return burnt;
  if (IsUSA()) return at.notch.length + burnt;
  const float beyond = std::max(0.0f, at.notch.length - 2 * GetHalfBearing(at));
  if (member.IsEndSupport(support)) return beyond + burnt;
  if (std::fabs(member.slopeAngle) < LengthRounding) return beyond / 2 + burnt;
  return ((member.slopeAngle > 0) == toRight ? beyond : 0) + burnt;
}

bool IsNotchOnTensionFace(const DesignRun& run, const Candidate& candidate, int entry, int support,
                          const NotchResults& found) {
  const DesignedMember& member = run.member;
  const DesignSupport& at = member.supports[support];
  const bool atBottom = at.notch.face == NotchKind::Bottom, atEnd = member.IsEndSupport(support);
  if (atEnd && IsLifted(run, candidate, entry, support) != atBottom) return true;

  // Uses the moments at both edges of the bearing, where the notch begins, and at its ends in the spans, where it may
  // split the member. If a moment is applied at the support, the top may be in tension at one edge, and the bottom at
  // the other. Beside an overhang, or in a short end span, the moment may change its sign within the notch.
  const float half = GetHalfBearing(at), tolerance = GetTolerance(Quantity::Moment, StoredUnitSystem);
  const auto isStretchedAt = [&](int span, float x) {
    const float moment = InterpolateAt(run.curves[entry].spans[span].moments, x).Total(candidate.weight);
    return atBottom ? moment > tolerance : moment < (atEnd ? -tolerance : tolerance);
  };
  const auto isStretched = [&](int span, bool atRight) {
    const float length = member.spans[span].length;
    const float end = std::min(half + GetReachBeyondBearing(member, found, support, !atRight), length / 2);
    return isStretchedAt(span, atRight ? length - half : half) || isStretchedAt(span, atRight ? length - end : end);
  };
  return (support > 0 && isStretched(support - 1, true)) ||
         (support < std::ssize(member.spans) && isStretched(support, false));
}

float GetNotchEnd(const DesignRun& run, const MemberDesignData& results, int span, bool atRight) {
  const size_t support = span + atRight;
  const DesignSupport& at = run.member.supports[support];
  if (!at.HasNotch()) return 0;
  const auto& bearings = results.bearing.supports;
  const float bearing = support < bearings.size() ? bearings[support].length : at.bearingLength;
  float extent = at.notch.length;
  if (support < results.notch.supports.size()) {
    const NotchResults::Support& checked = results.notch.supports[support];
    const float known = atRight ? checked.extentLeft : checked.extentRight;
    if (known >= 0) extent = known;
  }
  return bearing / 2 + extent;
}

float GetNotchDepthAt(const DesignRun& run, const MemberDesignData& results, int span, float x) {
  float depth = 0;
  for (const bool atRight : {false, true}) {
    const DesignSupport& at = run.member.supports[span + atRight];
    if (!at.HasNotch()) continue;
    const float length = run.member.spans[span].length, distance = atRight ? length - x : x;
    const float end = GetNotchEnd(run, results, span, atRight);
    if (distance > end + Tiny * length) continue;
    const float left = at.notch.tapered && end > 0 ? 1 - distance / end : 1;
    depth = std::max(depth, at.notch.depth * left);
  }
  return depth;
}

float GetNotchDeflectionFactor(const DesignRun& run, const Candidate& candidate, int span) {
  constexpr int parts = 100;         // of half the span
  constexpr float leastLeft = 0.1f;  // of the depth; a deeper notch fails anyway
  const DesignedMember& member = run.member;
  const DesignSpan& geometry = member.spans[span];
  if (!member.HasNotches() || candidate.HasProductResistance() || member.service.IsVertical() ||
      geometry.IsCantilever())
    return 1;
  const float depth = GetNotchedDimension(member.service, candidate);
  double whole = 0, added = 0;
  for (const bool atRight : {false, true}) {
    const int support = span + atRight;
    const DesignSupport& at = member.supports[support];
    const float notch = at.NotchDepth() * (IsCanada() ? member.slopeCosine : 1);
    const float reach = at.notch.tapered ? at.notch.length : GetReachBeyondBearing(member, {}, support, !atRight);
    const float end = at.bearingLength / 2 + reach;
    const bool hasEffect = member.IsEndSupport(support) && (notch > depth / 6 || reach > depth / 3);
    // Adds up the curvature under the load, multiplied by what it adds to the deflection of midspan.
    for (int i = 0; i < parts; ++i) {
      const float share = (static_cast<float>(i) + 0.5f) / parts / 2, x = share * geometry.length;
      const float effect = share * share * (1 - share);
      whole += effect;
      if (!hasEffect || x >= end) continue;
      const float left = std::max(leastLeft, 1 - notch / depth * (at.notch.tapered ? 1 - x / end : 1));
      added += effect * (1 / (left * left * left) - 1);
    }
  }
  return static_cast<float>(1 + added / whole);
}

float GetInteriorNotchLength(const NotchResults::Support& notch, float bearing, bool isSloped) {
  return IsCanada() ? notch.length : (isSloped ? 1 : 2) * notch.length + bearing;
}

float GetDepthForInteriorNotch(const NotchResults::Support& notch, float length) {
  return std::max(DepthsOfInterior * notch.depth, LengthsOfInterior * length);
}

int GetFirstSupportNumber(const DesignedMember& member) {
  return !member.spans.empty() && member.spans.front().freeStart ? 0 : 1;
}

std::optional<DesignRun> DeepenSlopedSeats(const DesignRun& run, MemberDesignData& results) {
  constexpr int deepenedText = 7262;
  std::optional<DesignRun> seated;
  const int first = GetFirstSupportNumber(run.member);
  for (size_t i = 0; i < results.bearing.supports.size(); ++i) {
    const DesignSupport& at = run.member.supports[i];
    if (!at.HasNotch() || at.notch.face != NotchKind::Bottom) continue;
    const float bearing = BearingInSeat(results.bearing.supports[i]);
    const float depth = GetSeatDepth(at.notch.depth, bearing, run.member.slopeAngle);
    if (depth <= at.notch.depth) continue;
    if (!seated) seated = run;
    seated->member.supports[i].notch.depth = depth;
    const NumberStyle style{.length = 1, .precision = IsMetric() ? 0 : 2, .label = true};
    results.AddMessage(NotchDepth, Format(LoadText(deepenedText), static_cast<int>(i) + first,
                                          FormatLength(bearing, style), FormatLength(depth, style)));
  }
  return seated;
}

bool CheckNotchesAndTaperCuts(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  const bool checked = run.member.HasNotches() && !candidate.HasProductResistance();
  results.notch.accepted = !checked || NotchCheck(run, candidate, results).Check();
  return results.notch.accepted;
}
