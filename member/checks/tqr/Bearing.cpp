#include "member/checks/tqr/Bearing.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "common/edition/CustomerOptions.h"
#include "common/materials/WLMaterialData.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/tqr/AdjustmentFactors.h"

namespace {

constexpr float SmallestTimber = 4.5f;  // least dressed size of a timber, in inches

// Finds what a fire leaves of a bearing, TQR 16.2. Heat weakens wood perpendicular to grain
// to a greater depth than that of the char.
class CharredBearing {
 public:
  CharredBearing(const DesignRun& run, const DBSection& section, int support, float memberWidth)
      : fire_(run.member.fire), hours_(fire_.minutes / 60), depth_(DepthAfter(hours_)) {
    const DesignBearing& bearing = run.member.supports[support].bearing;
    if (fire_.method != FireMethod::ResidualSection) return;
    bool bottom = fire_.IsExposed(FireSide::Bottom), top = fire_.IsExposed(FireSide::Top);
    bool right = fire_.IsExposed(FireSide::Right), left = fire_.IsExposed(FireSide::Left);
    if (run.member.service.IsVertical()) {
      lengthLost_ = GetLostOnSides(bottom, top);
      widthLost_ = GetLostOnSides(right, left);
      if (bearing.widthAlongGrain && !IsGlulamWall(run.member.service)) std::swap(lengthLost_, widthLost_);
      return;
    }
    // Finds which sides of the bearing are exposed. The fire design gives the exposed sides of the upright section, or
    // for a panel those of the floor. If the member is turned by more than 45 degrees, its right or its left side may
    // be on the support.
    if (IsNotchedOnWideFace(run.member.service) && !run.member.service.IsPanel())
      std::tie(bottom, right, left) = std::tuple(right || left, bottom, top);
    else if (section.b > section.d && bottom && top && right != left)
      right = left = true;  // three exposed sides of a wide beam are the bottom and both sides
    // Fire from below reaches the bearing from each adjacent span.
    const bool atEnd = run.member.IsEndSupport(support), endExposed = atEnd && fire_.bearingAtEndsExposed;
    lengthLost_ = GetLostOnSides(bottom, endExposed || (bottom && !atEnd));
    widthLost_ = FindWidthLost(bearing, memberWidth, bottom, right, left);
  }

  bool IsCharred() const { return lengthLost_ > 0 || widthLost_ > 0; }
  float Length(float length) const { return std::max(0.0f, length - lengthLost_); }
  float Width(float width) const { return std::max(0.0f, width - widthLost_); }
  float LengthLost() const { return lengthLost_; }
  float Depth() const { return depth_; }

 private:
  static float DepthAfter(float hours) { return hours > 0 ? 1.5f * 1.5f * std::pow(hours, 0.813f) : 0; }
  float GetLostOnSides(bool one, bool other) const { return (one ? depth_ : 0) + (other ? depth_ : 0); }

  float FindWidthLost(const DesignBearing& bearing, float memberWidth, bool bottom, bool right, bool left) const {
    const float overhang = bearing.width > 0 ? std::max(0.0f, memberWidth - bearing.width) : 0;
    const bool isCentral =
        BearsOnEndGrain(bearing.type) || IsHungUp(bearing.type) || bearing.type == SupportType::OtherNonWood;
    if (overhang > 0 && bottom && isCentral) return GetLostOnSides(true, true);  // the fire surrounds the support
    if (overhang <= 0 || bottom) return GetLostOnSides(right, left);

    // Wood that projects beyond the support shields the bearing until it has charred.
    constexpr float charredInAnHour = 1.8f;  // depth of the char in inches
    const float standsOut = isCentral ? overhang / 2 : overhang;
    const float shielded = std::pow(standsOut / charredInAnHour, 1.23f);
    const float behindShield = DepthAfter(hours_ - shielded);
    if (isCentral) return (right ? behindShield : 0) + (left ? behindShield : 0);
    // On a wall or beam, the member may project on one side only, and only the bearing's edge on this side
    // is shielded. If just one side of the member is exposed to fire, it may be the side without a
    // projection, so its edge counts as not shielded.
    if (right && left) return depth_ + behindShield;
    return GetLostOnSides(right, left);
  }

  const FireExposure& fire_;
  const float hours_, depth_;
  float lengthLost_ = 0, widthLost_ = 0;
};

class TQRBearing : public BearingCheck {
 public:
  using BearingCheck::BearingCheck;

 private:
  float DurationFactor(int entry, int) const override { return run_.Combination(entry).durationFactor; }

  // Returns the adjusted strength perpendicular to grain. The reduction for wet or hot wood also applies in a fire.
  static float AcrossGrain(const TQRCase& design, float tabulated) {
    const ModificationFactors& factors = design.candidate.factors;
    const float inFire = design.IsFire() ? factors.WetServiceFcPerp * factors.TemperatureFactor : 1;
    return tabulated * design.Adjust(TQRValue::CompressionPerp) * inFire;
  }
  // Returns the bearing strength of the member. On a slope the load acts at an angle to the grain. TQR 3.10.2, 3.10.3.
  float OwnStrength(int entry, int, float areaFactor = 1) const override {
    const TQRCase design(run_, candidate_, entry);
    const float across =
        AcrossGrain(design, areaFactor * CompressionPerpValue(candidate_, member_.service.orientationAngle, true));
    if (!IsSloped()) return across;
    const float parallel =
        candidate_.grade.Fc * candidate_.factors.SizeFactorFc * design.Adjust(TQRValue::CompressionParallel);
    return StrengthAtAngle(parallel, across, angle_);
  }
  float SupportStrength(int entry, int support) const override {
    const DesignBearing& bearing = BearingOf(support);
    const TQRCase design(run_, *bearing.wood, entry);
    if (BearsOnEndGrain(bearing.type))
      return bearing.wood->grade.Fc * bearing.wood->factors.SizeFactorFc * design.Adjust(TQRValue::CompressionParallel);
    return AcrossGrain(design, CompressionPerpOfSupport(bearing));
  }

  ModificationFactors SupportFactors(const ServiceConditions& service, const Candidate& wood) const override {
    return ComputeTQRAdjustmentFactors(service, wood, run_);
  }
  // Returns the wood of the support. A sawn column is entered without a size: it counts as being as large as the
  // bearing. A column of a timber grade has at least the size of a timber.
  std::optional<Candidate> FitWood(int support, float width, float length) const override {
    if (!IsColumnWithoutSize(support)) return BearingCheck::FitWood(support, width, length);
    const DesignBearing& bearing = member_.supports[support].bearing;
    std::optional<Candidate> column = bearing.wood;
    const float least = column->ofTimberGrade ? SmallestTimber : 0;
    column->section = SectionEntry::Custom(std::max(width, least), std::max(length, least), false);
    column->factors = SupportFactors(ConditionsOfSupport(member_.service, bearing), *column);
    return column;
  }
  bool IsColumnWithoutSize(int support) const {
    const DesignBearing& bearing = member_.supports[support].bearing;
    const std::optional<Candidate>& wood = bearing.wood;
    return bearing.type == SupportType::Column && wood && wood->Is(MaterialType::Sawn) && !(wood->section.b > 0);
  }
  bool GrowsWithBearing(int support) const override {
    return IsColumnWithoutSize(support) && !(member_.supports[support].bearing.givenLength > 0);
  }

  // Returns the bearing length at which the part that a fire leaves still carries the member. Adds the smallest
  // possible step, since rounding errors could otherwise make the length too short.
  float FurtherLength(int support, const Widths& widths) override {
    charred_.emplace(run_, candidate_.section, support, widths.member);
    fire_ = charred_->IsCharred() ? FireDemand(support) : Side();
    const float width = charred_->Width(widths.bearing);
    return fire_.entry >= 0 && width > 0 ? std::nextafter(fire_.demand / width + charred_->LengthLost(), INFINITY) : 0;
  }
  bool CheckFurther(int, const Widths& widths, BearingResults::Support& result) override {
    if (fire_.entry < 0) return true;
    results_.fireChecked = true;
    result.fire.length = charred_->Length(result.length);
    result.fire.width = charred_->Width(widths.bearing);
    result.fire.charDepth = charred_->Depth();
    result.fire.reaction = fire_.force;
    result.fire.capacity = fire_.strength * result.fire.length * result.fire.width;
    result.fire.ratio = Ratio(fire_.demand, result.fire.length * result.fire.width);
    return !run_.Exceeds(result.fire.ratio);
  }
  Side FireDemand(int support) const {
    Side side;
    ForEachForce(support, true, [&](int entry, float force) {
      float strength = checksOwn_ ? OwnStrength(entry, support) : INFINITY;
      if (const DesignBearing& bearing = BearingOf(support); bearing.wood) {
        // In a fire even end grain has no more than the strength of side grain.
        const float across = AcrossGrain(TQRCase(run_, *bearing.wood, entry), CompressionPerpOfSupport(bearing));
        strength = std::min({strength, SupportStrength(entry, support), across});
      }
      if (std::isfinite(strength)) side.Raise(force, strength, entry);
    });
    return side;
  }

  std::optional<CharredBearing> charred_;  // for the support that is being checked
  Side fire_;
};

}  // namespace

void TQRPrepareSupports(DesignRun& run) {
  PrepareSupportsOf(run, [&](const ServiceConditions& service, const Candidate& wood) {
    return ComputeTQRAdjustmentFactors(service, wood, run);
  });
}

bool TQRCheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results,
                     const BearingScope& scope) {
  return TQRBearing(run, candidate, results).Check(scope);
}
