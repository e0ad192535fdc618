#include "member/checks/tqr/Shear.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/NetSection.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/shared/SpanGeometry.h"
#include "member/checks/tqr/Stability.h"

namespace {

constexpr float ImpactOrNotch = 0.72f;  // Cvr of glulam, TQR 5.3.10
constexpr float NearMemberEnd = 5;      // connections within this many member depths from the end: TQR 3.4.3.3
// The interior of a span governs only if its ratio of shear to resistance is greater than that at the ends by this
// factor. Smaller differences are rounding errors.
constexpr float InteriorGoverns = 1.001f;
constexpr float LeastPointLoad = 0.01f;  // in pounds; smaller steps are rounding errors at the start of line loads

// The transverse load on a short part of the span, found from the change of the shear in it.
struct LoadPiece {
  float x = 0, force = 0;
  bool concentrated = false;
};

template <class Visit>
void ForEachLoad(const std::vector<WeightedPoint>& shears, float weight, float from, float to, Visit&& visit) {
  for (size_t i = 1; i < shears.size(); ++i) {
    const WeightedPoint &a = shears[i - 1], &b = shears[i];
    if (b.x < from || a.x > to) continue;
    const float drop = a.Total(weight) - b.Total(weight), length = b.x - a.x;
    if (length <= 0) {
      visit(LoadPiece{a.x, drop, true});
    } else {
      const float left = std::max(a.x, from), right = std::min(b.x, to);
      if (right > left) visit(LoadPiece{(left + right) / 2, drop * (right - left) / length, false});
    }
  }
}

bool IsHanging(std::span<const float> hangingBeams, const DesignSpan& span, float x) {
  constexpr float rounding = 0.05f;  // in inches
  return std::ranges::any_of(hangingBeams, [&](float place) { return std::fabs(span.start + x - place) < rounding; });
}

// Returns the part of a load that may be neglected, by its distance from the reaction point. TQR 3.4.3.1 (a) permits
// that only for loads on the edge opposite to the support. So a beam that hangs on the side counts in full, except
// over the bearing itself.
float PartLeftOut(const LoadPiece& load, float distance, float zone, float bearing, bool hangs) {
  if (!load.concentrated) return 1;
  if (hangs) return distance <= bearing ? 1 : 0;
  return zone > bearing ? std::clamp((zone - distance) / (zone - bearing), 0.0f, 1.0f) : 1;
}

struct Section {
  int point = 0;
  float shear = 0;         // magnitude
  float factor = 1;        // reduction of the resistance by a notch
  float glulamFactor = 1;  // shear factor Cvr of glulam
  NotchedFace notchKind = NotchedFace::None;
  bool interiorNotch = false, longNotch = false;
  bool reduced = false;  // point loads near the support count only in part

  float PartOfResistance() const { return factor * glulamFactor; }
  float Demand() const { return PartOfResistance() > 0 ? shear / PartOfResistance() : shear > 0 ? INFINITY : 0; }
};

float GlulamFactor(const TQRCase& design, bool notched) {
  const Candidate& candidate = design.candidate;
  const bool reduced = candidate.Is(MaterialType::Glulam) && candidate.species.speciesGroup != 2;
  return reduced && (notched || design.combination.hasImpact) ? ImpactOrNotch : 1;
}

// Returns the section at a connection, with the reduction of its resistance. Near the end of the member, the wood
// beyond the fasteners can split off as at a notch. TQR 3.4.3.3.
Section ConnectedEnd(const TQRCase& design, int support) {
  const DesignedMember& member = design.run.member;
  const float beyond = GetDepthBeyondFasteners(design.run, design.candidate, design.entry, support);
  Section end{.glulamFactor = GlulamFactor(design, beyond > 0)};
  if (!(beyond > 0)) return end;
  const float depth = GetNotchedDimension(member.service, design.candidate),
              location = member.supports[support].location;
  const bool nearEnd = std::min(location, member.Length() - location) < NearMemberEnd * depth;
  end.factor = TQRNotchFactor(depth, depth - beyond, depth, nearEnd);
  return end;
}

Section NotchedEnd(const TQRCase& design, const MemberDesignData& results, int support) {
  const DesignedMember& member = design.run.member;
  const DesignSupport& at = member.supports[support];
  if (at.isConnection) return ConnectedEnd(design, support);
  Section end{.glulamFactor = GlulamFactor(design, at.HasNotch())};
  if (!at.HasNotch()) return end;
  const float depth = GetNotchedDimension(member.service, design.candidate);
  float notch = at.notch.depth;
  const float bearing = support < std::ssize(results.bearing.supports) ? results.bearing.supports[support].length : 0;
  if (at.notch.tapered && at.notch.length + bearing > 0) notch *= at.notch.length / (at.notch.length + bearing);

  float extent = at.notch.length;
  if (support < std::ssize(results.notch.supports)) {  // a fire makes the notch longer
    const NotchResults::Support& known = results.notch.supports[support];
    extent = std::max({extent, known.extentLeft, known.extentRight});
  }
  const bool tension = IsNotchOnTensionFace(design.run, design.candidate, design.entry, support, results.notch);
  end.notchKind = tension ? NotchedFace::Tension : NotchedFace::Compression;
  end.factor = TQRNotchFactor(depth, depth - notch, extent, tension);
  end.interiorNotch = !member.IsEndSupport(support);
  end.longNotch = extent > depth - notch;
  return end;
}

// True if shear is checked along the whole span: the web of an I-joist resists all loads, even those near a support.
bool IsCheckedAllAlong(const TQRCase& design) {
  return design.candidate.Is(MaterialType::IJoist) &&
         (!GetEdition().ijoistShearBesideSupport || design.run.member.changingDepth);
}

// True if loads near a support count in full. They may be neglected only if the member rests on the
// support and is loaded at its top, TQR 3.4.3.1.
bool CountsAllLoads(const TQRCase& design, int support, bool freeEnd) {
  const DesignSupport& at = design.run.member.supports[support];
  const DesignedMember& member = design.run.member;
  return freeEnd || IsCheckedAllAlong(design) || at.isConnection || at.HasNotch() || member.isLoadedAtSide ||
         member.service.IsVertical() || IsLifted(design.run, design.candidate, design.entry, support);
}

struct Resistance {
  float strong = 0, weak = 0;        // resisting shear force for bending about the strong and the weak axis
  float stress = 0, stressWeak = 0;  // adjusted shear strengths Fv' and Fvy'
  float stressFactor = 1;            // factor CH, which Fv' and Fvy' include
};

// Returns the shear resistance V'r = 2/3 Fv' b d, TQR 3.4.2.
Resistance ShearResistance(const TQRCase& design, float area) {
  const Candidate& candidate = design.candidate;
  const ModificationFactors& factors = candidate.factors;
  if (candidate.HasProductResistance()) {
    const bool panel = candidate.Is(MaterialType::CLT) && design.run.member.service.IsPanel();
    const bool noDuration = panel || candidate.IsPinnedTruss();
    const float duration = design.combination.durationFactor;
    const float adjustment = design.AdjustProduct(panel ? TQRValue::PanelShear : TQRValue::Shear);
    return {candidate.section.Vr * (noDuration && duration > 0 ? adjustment / duration : adjustment), 0, 0, 0};
  }
  const float adjustment = design.Adjust(TQRValue::Shear) * factors.SectionShearFactor;
  Resistance resistance;
  resistance.stress = design.ShearValue(SectionAxis::Strong) * adjustment;
  resistance.stressWeak = design.ShearValue(SectionAxis::Weak) * adjustment;
  if (candidate.Is(MaterialType::Glulam)) {
    resistance.stress *= factors.GlulamFactors[ModificationFactors::WaneFactor];
    resistance.stressWeak *= factors.GlulamFactors[ModificationFactors::NonEdgeBondedFactor];
    if (GetEdition().ownGlulamShear && !design.IsFire() &&
        IsSpecialGlulamGrade(candidate.material, candidate.grade.name))
      resistance.stressFactor = TQRShearStressFactor(design.run.member.Length(), candidate.section.b);
    resistance.stress *= resistance.stressFactor;
    resistance.stressWeak *= resistance.stressFactor;
  }
  if (design.run.member.service.bendsAboutWeakAxis) resistance.stress = resistance.stressWeak;
  resistance.strong = resistance.stress * area * 2 / 3;
  resistance.weak = resistance.stressWeak * area * 2 / 3;
  return resistance;
}

struct ShearRatios {
  float strong = 0, weak = 0, combined = 0;
  float Largest() const { return std::max({strong, weak, combined}); }
};

ShearRatios RatiosOf(const TQRCase& design, float shear, float factor, const Resistance& resistance) {
  const auto ratio = [&](float force, float capacity) {
    return force <= 0 ? 0 : capacity * factor > 0 ? force / (capacity * factor) : NoResistance;
  };
  const ServiceConditions& service = design.run.member.service;
  if (!service.IsTurned() || design.candidate.HasProductResistance()) {
    const float only = ratio(shear, resistance.strong);
    return {only, 0, only};
  }
  const float angle = service.orientationAngle * 3.14159265f / 180;
  const float strong = ratio(shear * std::fabs(std::cos(angle)), resistance.strong);
  const float weak = ratio(shear * std::fabs(std::sin(angle)), resistance.weak);
  return {strong, weak, strong + weak};
}

// Returns the section that governs for shear: one end of the span, or a place between the zones near the supports.
Section FindGoverningSection(const TQRCase& design, int span, const MemberDesignData& results) {
  const DesignSpan& geometry = design.run.member.spans[span];
  const std::vector<WeightedPoint>& shears = design.run.curves[design.entry].spans[span].shears;
  const float weight = design.candidate.weight;
  const auto zoneAt = [&](bool atEnd) {
    if (IsCheckedAllAlong(design) || design.run.member.service.IsVertical()) return 0.0f;
    return GetShearSectionDistance(design.run, design.candidate, results, span, atEnd);
  };
  const float leftZone = zoneAt(false), rightZone = zoneAt(true);
  const TQREndShears ends = TQRDesignShears(design, span, results);

  Section left = NotchedEnd(design, results, span), right = NotchedEnd(design, results, span + 1);
  left.shear = ends.left;
  left.reduced = ends.leftReduced;
  right.shear = ends.right;
  right.reduced = ends.rightReduced;
  right.point = static_cast<int>(shears.size()) - 1;
  Section governing = left.Demand() >= right.Demand() ? left : right;
  const auto raise = [&](int point, float shear) {
    const Section interior{.point = point, .shear = shear, .glulamFactor = GlulamFactor(design, false)};
    if (interior.Demand() > governing.Demand() * InteriorGoverns) governing = interior;
  };
  const float from = geometry.freeStart ? -1 : leftZone - AtShearSection;  // no loads are neglected near a free end
  const float to = geometry.freeEnd ? INFINITY : geometry.length - rightZone + AtShearSection;
  for (int i = 0; i < std::ssize(shears); ++i)
    if (shears[i].x > from && shears[i].x < to) raise(i, std::fabs(shears[i].Total(weight)));
  for (const bool atRight : {false, true}) {
    if (atRight ? geometry.freeEnd : geometry.freeStart) continue;
    const int end = atRight ? right.point : left.point;
    const float zone = atRight ? rightZone : leftZone;
    const float bearing = std::max(0.0f, zone - GetDepthAsItLies(design.run, design.candidate));
    const float shear = FindShearNearSupport(shears, weight, zone, atRight, [&](float distance) {
                          const float x = atRight ? geometry.length - distance : distance;
                          const bool hangs = IsHanging(design.run.member.hangingBeams, geometry, x);
                          return 1 - PartLeftOut({.concentrated = true}, distance, zone, bearing, hangs);
                        }).shear;
    if (shear > std::fabs(shears[end].Total(weight)) * InteriorGoverns) raise(end, shear);
  }
  return governing;
}

// Returns the point of a tapered or pitched joist with the greatest ratio of shear to resistance.
Section FindWeakestSection(const TQRCase& design, int span, const MemberDesignData& results) {
  const std::vector<WeightedPoint>& shears = design.run.curves[design.entry].spans[span].shears;
  const int last = static_cast<int>(shears.size()) - 1;
  Section weakest;
  float largest = -1;
  for (int i = 0; i <= last; ++i) {
    const CandidateAt local(design.run.member, design.candidate, span, shears[i].x);
    Section section;
    if (i == 0 || i == last) section = NotchedEnd({design.run, *local, design.entry}, results, span + (i > 0));
    section.point = i;
    section.shear = std::fabs(shears[i].Total(design.candidate.weight));
    const float ratio = section.Demand() / local->section.Vr;
    if (ratio > largest) largest = ratio, weakest = section;
  }
  return weakest;
}

void Record(const TQRCase& design, int span, const Section& governing, const ShearRatios& ratios,
            const Resistance& resistance, float factor, float area, MemberDesignData& results) {
  const std::vector<WeightedPoint>& shears = design.run.curves[design.entry].spans[span].shears;
  const bool atLeft = governing.point * 2 < std::ssize(shears);
  const ServiceConditions& service = design.run.member.service;
  const float angle = service.IsTurned() ? service.orientationAngle * 3.14159265f / 180 : 0;
  ShearResults& shear = results.shear;
  shear.ratio = ratios.strong;
  shear.ratioWeak = ratios.weak;
  shear.ratioCombined = ratios.weak > 0 ? ratios.combined : 0;
  shear.force = governing.shear * std::fabs(std::cos(angle));
  shear.forceWeak = governing.shear * std::fabs(std::sin(angle));
  shear.supportForce = std::fabs((atLeft ? shears.front() : shears.back()).Total(design.candidate.weight));
  shear.resistance = resistance.strong * factor;
  shear.resistanceWeak = resistance.weak * factor;
  shear.stress = area > 0 ? 1.5f * shear.force / area : 0;
  shear.allowableStress = resistance.stress * factor;
  shear.allowableStressWeak = resistance.stressWeak * factor;
  shear.durationFactor = design.combination.durationFactor;
  shear.notchFactor = governing.factor;
  shear.entry = design.entry;
  shear.span = span;
  shear.point = governing.point;
  shear.support = span + !atLeft;
  shear.nearSupportLoads = governing.reduced;
  shear.notchKind = governing.notchKind;
  shear.atInteriorNotch = governing.interiorNotch;
  shear.notchPastShearSection = governing.longNotch;
  shear.glulamFactor = governing.glulamFactor;
  shear.stressFactor = resistance.stressFactor;
  if (design.IsFire()) results.fire.factorFv = TQRFactorsOf(TQRValue::Shear).fire;
}

}  // namespace

TQREndShears TQRShearNearSupports(const std::vector<WeightedPoint>& shears, float weight, float leftZone,
                                  float rightZone, float leftBearing, float rightBearing, const DesignSpan& span,
                                  std::span<const float> hangingBeams, std::span<const CrossingWall> walls) {
  if (shears.empty()) return {};
  const float length = span.length;
  float left = shears.front().Total(weight), right = shears.back().Total(weight);
  const float leftBefore = left, rightBefore = right;
  // True if a point load near this end of the span counts only in part.
  bool pointsAtLeft = false, pointsAtRight = false;
  // Deducts a neglected load from the shear at both ends, or in a cantilever from that at the supported end. An end
  // where all loads count keeps its whole shear.
  const auto leaveOut = [&](const LoadPiece& load, float part, bool& points) {
    const float toRight = span.freeEnd ? 0 : span.freeStart ? 1 : load.x / length;
    if (leftZone > 0) left -= load.force * part * (1 - toRight);
    if (rightZone > 0) right += load.force * part * toRight;
    points |= load.concentrated && part < 1 && std::fabs(load.force) > LeastPointLoad;
  };
  // Adds the part of a crossing wall that counts: as a line load, it was left out as a whole.
  const auto addWalls = [&](float from, float to, const auto& getPartLeftOut, bool& points) {
    for (const CrossingWall& wall : walls) {
      const float start = std::max(wall.start, from), end = std::min(wall.end, to);
      if (end <= start) continue;
      const LoadPiece load{(start + end) / 2, wall.force * (end - start) / wall.Length(), true};
      if (const float part = getPartLeftOut(load); part < 1) leaveOut(load, part - 1, points);
    }
  };
  if (leftZone > 0) {
    const auto getPart = [&](const LoadPiece& load) {
      return PartLeftOut(load, load.x, leftZone, leftBearing, IsHanging(hangingBeams, span, load.x));
    };
    ForEachLoad(shears, weight, 0, leftZone,
                [&](const LoadPiece& load) { leaveOut(load, getPart(load), pointsAtLeft); });
    addWalls(0, leftZone, getPart, pointsAtLeft);
  }
  if (rightZone > 0) {
    const auto getPart = [&](const LoadPiece& load) {
      return PartLeftOut(load, length - load.x, rightZone, rightBearing, IsHanging(hangingBeams, span, load.x));
    };
    ForEachLoad(shears, weight, length - rightZone, length,
                [&](const LoadPiece& load) { leaveOut(load, getPart(load), pointsAtRight); });
    addWalls(length - rightZone, length, getPart, pointsAtRight);
  }
  // Uplift loads near a support may not be neglected if this would increase the shear, so the smaller value counts.
  TQREndShears ends{std::min(std::fabs(left), std::fabs(leftBefore)),
                    std::min(std::fabs(right), std::fabs(rightBefore))};
  ends.leftReduced = pointsAtLeft && ends.left < std::fabs(leftBefore);
  ends.rightReduced = pointsAtRight && ends.right < std::fabs(rightBefore);
  return ends;
}

TQREndShears TQRDesignShears(const TQRCase& design, int span, const MemberDesignData& results) {
  const DesignSpan& geometry = design.run.member.spans[span];
  const float leftZone = GetShearSectionDistance(design.run, design.candidate, results, span, false);
  const float rightZone = GetShearSectionDistance(design.run, design.candidate, results, span, true);
  const auto overSupport = [&](float zone) {
    return std::max(0.0f, zone - GetDepthAsItLies(design.run, design.candidate));
  };
  // TQR 3.4.3.1 neglects distributed loads near a support. A wall that is shorter along the member than the member is
  // deep presses like a post.
  std::vector<CrossingWall> walls =
      FindCrossingWalls(design.run, design.entry, GetDepthAsItLies(design.run, design.candidate));
  for (CrossingWall& wall : walls) {
    wall.start -= geometry.start;
    wall.end -= geometry.start;
    if (wall.type != WMemberLoadType::Wind) wall.force *= design.run.member.slopeCosine;
  }
  return TQRShearNearSupports(design.run.curves[design.entry].spans[span].shears, design.candidate.weight,
                              CountsAllLoads(design, span, geometry.freeStart) ? 0 : leftZone,
                              CountsAllLoads(design, span + 1, geometry.freeEnd) ? 0 : rightZone, overSupport(leftZone),
                              overSupport(rightZone), geometry, design.run.member.hangingBeams, walls);
}

float TQRNotchFactor(float depth, float remaining, float extent, bool onTensionFace) {
  if (!(depth > 0) || !(remaining > 0)) return 0;
  const float part = std::min(1.0f, remaining / depth);
  if (onTensionFace) return part * part * part;
  return extent > remaining ? part : (depth - (depth - remaining) / remaining * extent) / depth;
}

float TQRGrossShearResistance(const TQRCase& design, bool notched) {
  const float area = GetGrossArea(design.run.member.service, design.candidate);
  return ShearResistance(design, area).strong * (notched ? ImpactOrNotch : GlulamFactor(design, false));
}

bool TQRCheckShear(const DesignRun& run, const Candidate& whole, int entry, int span, MemberDesignData& results) {
  const std::vector<WeightedPoint>& shears = run.curves[entry].spans[span].shears;
  if (shears.empty()) return true;
  const auto find = run.member.changingDepth ? FindWeakestSection : FindGoverningSection;
  const Section governing = find({run, whole, entry}, span, results);

  const float position = run.member.spans[span].start + shears[governing.point].x;
  const CandidateAt local(run.member, whole, position);
  const Candidate& candidate = *local;
  const TQRCase design(run, candidate, entry);
  float area = GetGrossArea(run.member.service, candidate);
  if (!candidate.HasProductResistance() && !run.member.service.IsPanel())
    area = std::min(area, GetNetShearArea(candidate, results.fastening, position));
  const Resistance resistance = ShearResistance(design, area);
  const float factor = governing.PartOfResistance();
  ShearRatios ratios = RatiosOf(design, governing.shear, factor, resistance);
  if (!results.notch.accepted) ratios.strong = run.FailingRatio();

  const bool passed = !run.Exceeds(ratios.strong) && !run.Exceeds(ratios.weak) && !run.Exceeds(ratios.combined);
  if (!passed) results.shear.passed = false;
  results.Critical(entry).shear.Raise(ratios.Largest(), span, governing.point);
  const ShearResults& known = results.shear;
  const bool largerAtInvalidNotch =
      !results.notch.accepted && governing.shear > std::hypot(known.force, known.forceWeak);
  if (largerAtInvalidNotch || ratios.Largest() > std::max({known.ratio, known.ratioWeak, known.ratioCombined}))
    Record(design, span, governing, ratios, resistance, factor, area, results);
  return passed;
}
