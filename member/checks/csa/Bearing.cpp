#include "member/checks/csa/Bearing.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionRules.h"
#include "common/units/Lengths.h"
#include "member/checks/csa/Bending.h"
#include "member/checks/csa/LoadDuration.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/checks/shared/SectionValues.h"

namespace {

using Factors = ModificationFactors;
constexpr float phi = 0.8f;
constexpr float Lamination = 38;          // mm, thickness of glulam laminations and of plates
constexpr float ThickestPlate = 89.5f;    // mm; 89 mm, and a tolerance for entered sizes
constexpr float UsualBearing = 140;       // mm; least length that is assumed if the design has to find it
constexpr float BetweenFaces = 2 / 3.0f;  // share of the strength, for wood between two bearings

// The bearing length of the loads on top of the member, near a support. It may depend on the bearing length at this
// support.
struct LengthAbove {
  float fixed = 0;   // the part that doesn't depend on the support
  float factor = 0;  // the other part, divided by the bearing length at the support

  // `given`: the length, or a negative code of BearingLength.
  static LengthAbove OfPointLoads(float given) {
    if (given >= 0) return {given, 0};
    return {0, given == BearingLength::PointContinuous ? 2.0f : given == BearingLength::PointHalf ? 0.5f : 1.0f};
  }
  float With(float below) const { return fixed + factor * below; }

  // True if a longer bearing at the support can raise the mean length of both bearings to `needed`.
  bool CanReach(float needed) const { return factor > 0 || 1.5f * fixed >= needed; }
  // Returns the bearing length at the support with which the mean length of both bearings becomes `needed`, by
  // CSAOppositeBearingLength. If no length is enough, returns the one from which on the mean length doesn't grow.
  float FindLengthBelow(float needed) const {
    if (!CanReach(needed)) return 2 * fixed;
    const float shorter = needed / 1.5f;  // the least length of the shorter bearing
    const float forAbove = factor > 0 ? (shorter - fixed) / factor : 0;
    return std::max({shorter, forAbove, (2 * needed - fixed) / (1 + factor)});
  }
};

class CSABearing : public BearingCheck {
 public:
  CSABearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& data)
      : BearingCheck(run, candidate, data), data_(data), sizeFactor_(SizeFactor()) {
    const CSACase design(run, candidate, 0);
    across_ = CompressionPerpValue(candidate, member_.service.orientationAngle, true) *
              design.ServiceFactor(Factors::CompressionPerp);
    parallel_ = candidate.grade.Fc * design.ServiceFactor(Factors::CompressionParallel);
    results_.sizeFactor = sizeFactor_;
  }

 private:
  float SizeFactor() const {
    const ServiceConditions& service = member_.service;
    if (candidate_.Is(MaterialType::CLT) && HasO86FireDesign(run_.gravity)) return 1;
    if (IsPemroseLamMaterial(&candidate_.material, false)) return 1.15f;
    const bool onItsSide = LiesOnItsSide(service);
    if (candidate_.material.productCode == ProductCode::TessalineLVL || (service.IsTurned() && !onItsSide)) return 1;
    if (service.IsPanel()) return 1.15f;
    if (CSACase(run_, candidate_, 0).IsFlatGlulam()) return 1;  // it bears on the edges of its laminations
    const float thickness = candidate_.Is(MaterialType::Glulam) ? Lamination : candidate_.section.d;
    if (onItsSide) return CSABearingSizeFactor(thickness, candidate_.section.b);
    return CSABearingSizeFactor(candidate_.PlyWidth(), thickness);
  }

  // Returns KD of the load at a bearing, for the strength of wood and connections. It is 1 if
  // a steel member bears on neither of them.
  LoadDuration DurationAt(int entry, int support) const {
    const DesignBearing& bearing = BearingOf(support);
    if (candidate_.Is(MaterialType::Steel) && !bearing.wood && !bearing.hanger) return {};
    const CombinationCurves& curves = run_.curves[entry];
    const float ownWeight = (onEnd_ ? curves.axialForce : curves.reactions[support]).ownWeight * candidate_.weight;
    return CSALoadDurationOfWood(run_, entry, onEnd_ ? LoadEffect::Axial : LoadEffect::Reaction, onEnd_ ? 0 : support,
                                 0, ownWeight / curves.deadFactor);
  }
  // Returns KD of the member itself. One maker's LVL loses no strength perpendicular to the grain under
  // lasting loads, but the wood below it does.
  LoadDuration OwnDuration(const LoadDuration& duration) const {
    const bool exempt = checksOwn_ && candidate_.material.productCode == ProductCode::LVL14;
    return exempt && duration.factor < 1 ? LoadDuration() : duration;
  }
  float DurationFactor(int entry, int support) const override {
    const LoadDuration duration = DurationAt(entry, support);
    RecordDuration(run_, entry, support, KdFactors::Bearing, OwnDuration(duration), data_);
    return duration.factor;
  }
  float OwnDurationFactor(int entry, int support) const override {
    return OwnDuration({DurationFactor(entry, support)}).factor;
  }

  // Returns the strength of the member on its support. On a slope the load acts at an angle to the grain, O86 6.5.6.2
  // and 6.5.7. If the strength parallel to the grain isn't known, only that perpendicular to the grain counts.
  float StrengthAt(float duration, float areaFactor = 1) const {
    const float factors = phi * duration * sizeFactor_, across = across_ * factors * areaFactor;
    return IsSloped() && parallel_ > 0 ? StrengthAtAngle(parallel_ * factors, across, angle_) : across;
  }
  // Returns the bearing strength of the member under one combination. Except in
  // a search, also records KD for the report.
  float OwnStrength(int entry, int support, float areaFactor = 1) const override {
    return StrengthAt(
        run_.searching ? OwnDuration(DurationAt(entry, support)).factor : OwnDurationFactor(entry, support),
        areaFactor);
  }
  ModificationFactors SupportFactors(const ServiceConditions& service, const Candidate& wood) const override {
    return ComputeCSAFactors(service, wood);
  }
  float SupportStrength(int entry, int support) const override {
    const DesignBearing& bearing = BearingOf(support);
    const Candidate& wood = *bearing.wood;
    const CSACase design(run_, wood, 0);
    const bool onEnd = BearsOnEndGrain(bearing.type);
    const float strength = onEnd ? CompressionOnEndOfSupport(wood) : CompressionPerpOfSupport(bearing);
    return phi * strength * DurationAt(entry, support).factor *
           design.ServiceFactor(onEnd ? Factors::CompressionParallel : Factors::CompressionPerp);
  }

  // Returns the size factor of the wood below a bearing. Plates and laminations lie flat: they resist more if
  // the bearing is longer than they are thick.
  float SupportLengthFactor(int support, float length) const override {
    const DesignBearing& bearing = BearingOf(support);
    if (!bearing.wood || BearsOnEndGrain(bearing.type)) return 1;
    const Candidate& wood = *bearing.wood;
    const bool laminated = wood.Is(MaterialType::Glulam) || wood.Is(MaterialType::CLT);
    const bool plate = (bearing.type == SupportType::Wall || bearing.type == SupportType::SillPlate) &&
                       wood.IsLumber() && std::min(wood.PlyWidth(), wood.section.d) <= ThickestPlate;
    return laminated || plate ? CSABearingSizeFactor(length, Lamination) : 1;
  }

  int SizeColumnOf(const Candidate& wood) const override { return CSACase(run_, wood, 0).sizeColumn; }

  // Returns the capacity of a connection, O86 5.3.2. Capacities that were entered for a load duration include KD.
  // Between standard term and long term, KD reduces the standard-term capacity.
  float ConnectionCapacity(const DesignBearing::Hanger& hanger, float duration) const override {
    constexpr float shortTerm = 1.149f, longTerm = 0.651f;
    if (duration > shortTerm && hanger.shortTerm > 0) return hanger.shortTerm;
    if (duration < longTerm && hanger.longTerm > 0) return hanger.longTerm;
    return hanger.capacity * std::min(duration, 1.0f);
  }

  // Returns whether the wood next to a bearing increases its strength. By O86 6.5.6.5
  // it does only where bending stress is low.
  bool IsHelped(int support, int entry, float length) const override {
    if (entry < 0 || !BearingCheck::IsHelped(support, entry, length)) return false;
    return CSABendingRatioAtSupport(run_, candidate_, entry, support) <= member_.mostBendingAtBearing;
  }

  // The sum of the loads on top of the member that press on a short part of it, within its depth from a support.
  struct LoadsAbove {
    float force = 0;
    LengthAbove length;  // the mean of all loads, weighted by their forces
    LoadDuration duration{};
  };
  // Walls longer than `longestWall` are left out.
  LoadsAbove CollectLoadsAbove(int entry, int support, float longestWall, bool onlyWalls) const {
    const DBSection& section = candidate_.section;
    const float depth = LiesOnItsSide(member_.service) ? section.b : section.d;
    const WAnalysisResults& combination = run_.Combination(entry);
    const auto isNear = [&](float x) { return std::fabs(x - member_.supports[support].location) <= depth; };
    LoadsAbove loads;
    const bool mayHaveWalls = run_.shortestLineLoad < longestWall;
    if (!mayHaveWalls && std::ranges::none_of(combination.pointLoads, isNear, &PointLoadByType::x)) return loads;
    LoadFactors effects{};
    float weights = 0;
    const auto add = [&](int type, float force, const LengthAbove& length) {
      const size_t slot = static_cast<size_t>(SlotOfType(type));
      loads.force += force;
      weights += std::fabs(force);
      loads.length.fixed += std::fabs(force) * length.fixed;
      loads.length.factor += std::fabs(force) * length.factor;
      if (combination.factors[slot] != 0) effects[slot] += force / combination.factors[slot];
    };
    const LengthAbove ofPointLoads = LengthAbove::OfPointLoads(BearingOf(support).pointLoadLength);
    for (const PointLoadByType& point : combination.pointLoads) {
      if (onlyWalls || !isNear(point.x)) continue;
      for (int type = 0; type < LoadTypeCount; ++type)
        if (point.byLoadType[type] != 0) add(type, point.byLoadType[type], ofPointLoads);
    }
    for (const CrossingWall& wall : FindCrossingWalls(run_, entry, longestWall))
      if (isNear((wall.start + wall.end) / 2)) add(static_cast<int>(wall.type), wall.force, {wall.Length(), 0});
    if (!(loads.force > 0)) return loads;
    loads.length.fixed /= weights;
    loads.length.factor /= weights;
    loads.duration = CSALoadDuration(run_, candidate_, entry, effects, 0);
    return loads;
  }

  // Returns the area on which a beam or joist compresses the beam below it against the support of that beam.
  static float AreaAgainstLower(const WLowerSupport& lower, float width, float length) {
    return (lower.length > 0 ? CSAOppositeBearingLength(width, lower.length) : width) *
           (lower.width > 0 ? (length + lower.width) / 2 : length);
  }
  // Returns what governs in the beam below the member if the support of this beam is near.
  Side FindAgainstLower(int support) const {
    Side below;
    const DesignBearing& bearing = BearingOf(support);
    if (!bearing.lower || !bearing.wood) return below;
    const bool passes = results_.supports[support].squashBlocks;
    ForEachForce(support, false, [&](int entry, float force) {
      const float load = passes ? std::max(force - GetLoadOnSupport(run_, entry, support), 0.0f) : force;
      below.Raise(load, BetweenFaces * SupportStrength(entry, support), entry);
    });
    return below;
  }
  // Returns the bearing length that the beam below the member needs. Leaves out the size factor, which is never
  // below 1.
  float LengthAgainstLower(int support, const Widths& widths) const {
    if (belowMember_.entry < 0) return 0;
    const WLowerSupport& lower = *BearingOf(support).lower;
    const float mean = belowMember_.demand / AreaAgainstLower({lower.length, 0}, widths.bearing, 1);
    return lower.width > 0 ? std::max(2 * mean - lower.width, 0.0f) : mean;
  }
  // Checks the beam below the member if the support of this beam is near. If this check governs, `supportAreaFactor`
  // becomes two thirds of the mean area of both bearings, divided by the bearing area.
  void CheckAgainstLower(int support, const Widths& widths, BearingResults::Support& result) const {
    if (belowMember_.entry < 0) return;
    const float area = AreaAgainstLower(*BearingOf(support).lower, widths.bearing, result.length);
    const float size = SupportSizeFactor(support, result), ratio = Ratio(belowMember_.demand, area * size);
    if (!(ratio > result.supportRatio)) return;
    result.supportRatio = ratio;
    result.supportCapacity = belowMember_.strength * area * size;
    result.supportAreaFactor = result.area > 0 ? BetweenFaces * area / result.area : 0;
  }

  // Returns the bearing length that is needed where wood is compressed between two opposite bearings, O86 6.5.6.3. This
  // is the member itself if a load acts above its support, or the beam below it if the support of this beam is near.
  float FurtherLength(int support, const Widths& widths) override {
    belowMember_ = FindAgainstLower(support);
    const auto [governing, length] = FindGoverningAbove(support, widths);
    above_ = governing;
    return std::max(LengthAgainstLower(support, widths), length);
  }

  // Loads above a support, in one combination.
  struct CheckedLoads {
    Side side = {};
    LengthAbove length = {};
    LoadDuration duration = {};
  };
  struct GoverningAbove {
    CheckedLoads loads = {};
    float neededLength = 0;  // bearing length at the support that all loads above it require
  };
  GoverningAbove FindGoverningAbove(int support, const Widths& widths) const {
    const DesignBearing& bearing = BearingOf(support);
    if (bearing.pointLoadLength == BearingLength::PointNone) return {};
    const float width = WidthBetween(bearing, widths);
    if (checksOwn_) return FindWorstLoadsAbove(support, width);
    if (!onEnd_ || !bearing.wood || BearsOnEndGrain(bearing.type)) return {};
    CheckedLoads loads{.length = LengthAbove::OfPointLoads(bearing.pointLoadLength)};
    const float factor = BetweenFaces * SupportAreaFactor(support, widths.bearing);
    ForEachForce(support, false, [&](int entry, float force) {
      loads.side.Raise(force, factor * SupportStrength(entry, support), entry);
    });
    return {loads, loads.side.entry < 0 ? 0 : loads.length.FindLengthBelow(loads.side.demand / width)};
  }
  // Returns the loads above a support that govern, and the bearing length that is enough for the loads of all
  // combinations. If no length is enough, returns the one from which on a longer bearing doesn't help.
  GoverningAbove FindWorstLoadsAbove(int support, float width) const {
    const float given = BearingOf(support).givenLength;
    // Longer walls need no check of their own: below them, the member resists as much as it does on its support.
    const float longestWall = 2 * (given > 0 ? given : std::max(lengthForReactions_, Millimetres(UsualBearing)));
    float enough = 0, longestUseful = 0;
    std::vector<CheckedLoads> checked;
    const auto consider = [&](int entry, const LoadsAbove& loads) {
      if (!(loads.force > 0)) return;
      Side side;
      side.Raise(loads.force, BetweenFaces * StrengthAt(loads.duration.factor), entry);
      const float needed = side.demand / width;
      float& length = loads.length.CanReach(needed) ? enough : longestUseful;
      length = std::max(length, loads.length.FindLengthBelow(needed));
      checked.push_back({side, loads.length, loads.duration});
    };
    // Posts with long bearings must not hide a thin wall beside them, so walls are also checked alone.
    ForEachForce(support, false, [&](int entry, float) {
      consider(entry, CollectLoadsAbove(entry, support, longestWall, false));
      if (run_.shortestLineLoad < longestWall) consider(entry, CollectLoadsAbove(entry, support, longestWall, true));
    });
    GoverningAbove governing{.neededLength = longestUseful > 0 ? longestUseful : enough};
    const float below = given > 0 ? given : std::max(lengthForReactions_, governing.neededLength);
    float largest = -1;
    for (const CheckedLoads& loads : checked) {
      const float ratio = Ratio(loads.side.demand, CSAOppositeBearingLength(below, loads.length.With(below)));
      if (ratio <= largest) continue;
      largest = ratio;
      governing.loads = loads;
    }
    return governing;
  }

  // Returns the mean width of two opposite bearings: that of the member, and that of the point loads above it. Below a
  // column, the second one is the bearing of a beam on its support: it counts at most as wide as the column's bearing.
  float WidthBetween(const DesignBearing& bearing, const Widths& widths) const {
    const float most = onEnd_ ? widths.bearing : widths.member;
    const float other = bearing.pointLoadWidth > 0 ? std::min(bearing.pointLoadWidth, most) : widths.bearing;
    return (widths.bearing + other) / 2;
  }

  bool CheckFurther(int support, const Widths& widths, BearingResults::Support& result) override {
    CheckAgainstLower(support, widths, result);
    const Side& above = above_.side;
    if (above.entry < 0) return true;
    const DesignBearing& bearing = BearingOf(support);
    float area =
        WidthBetween(bearing, widths) * CSAOppositeBearingLength(result.length, above_.length.With(result.length));
    if (onEnd_) area *= SupportSizeFactor(support, result);
    results_.pointLoadsNearSupport = checksOwn_;
    result.nearSupport = {
        above.force, above.strength * area, Ratio(above.demand, area), {checksOwn_, onEnd_}, above.entry};
    if (checksOwn_ && result.nearSupport.ratio > result.ratio) {  // the report shows the governing ratio
      result.entry = above.entry;
      result.durationFactor = above_.duration.factor;
      RecordDuration(run_, above.entry, support, KdFactors::Bearing, above_.duration, data_);
    }
    return !run_.Exceeds(result.nearSupport.ratio);
  }

  MemberDesignData& data_;
  const float sizeFactor_;
  float across_ = 0, parallel_ = 0;  // strengths of the member perpendicular and parallel to its grain, with KS and KT
  // What FurtherLength has found for the support that is being checked: `above_` for the loads above it, and
  // `belowMember_` for the beam below the member, if the support of this beam is near.
  CheckedLoads above_;
  Side belowMember_;
};

}  // namespace

float CSAOppositeBearingLength(float below, float above) {
  return (std::min(below, 2 * above) + std::min(above, 2 * below)) / 2;
}

void CSAPrepareSupports(DesignRun& run) {
  PrepareSupportsOf(run, ComputeCSAFactors);
}

bool CSACheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                     const BearingScope& scope) {
  return CSABearing(run, candidate, results).Check(scope);
}
