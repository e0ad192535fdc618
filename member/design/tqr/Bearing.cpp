#include "member/design/tqr/Bearing.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/design/Bearing.h"
#include "member/design/tqr/AdjustmentFactors.h"

namespace {

constexpr float Level = 89.999f;  // degrees between the grain and a load that presses on a level member

bool BearsOnEndGrain(SupportType type) {
  return type == SupportType::Column;
}
bool IsHungUp(SupportType type) {
  return type == SupportType::Hanger || type == SupportType::TableHanger;
}
bool IsOpenWebTruss(ProductCode product) {
  return product == ProductCode::PinnedTruss || product == ProductCode::PinnedTapered ||
         product == ProductCode::PinnedRidged;
}
bool LiesOnItsSide(const ServiceConditions& service) {
  return std::fabs(service.orientationAngle - 90) < 0.001f;
}

// What one side of a bearing carries per area, and the combination that asks most of it.
struct BearingSide {
  float strength = 0, demand = 0;  // demand: force over strength
  float force = 0;
  int entry = -1;

  void Raise(float newForce, float newStrength, int newEntry) {
    const float newDemand = newForce <= 0 ? 0 : newStrength > 0 ? newForce / newStrength : INFINITY;
    if (entry >= 0 && newDemand <= demand) return;
    *this = {newStrength, newDemand, newForce, newEntry};
  }
};

float Ratio(float demand, float area) {
  return demand <= 0 ? 0 : area > 0 && std::isfinite(demand) ? demand / area : NoResistance;
}

// What fire takes from a bearing, TQR 16.2. Heat weakens wood across the grain deeper than it chars.
class CharredBearing {
 public:
  CharredBearing(const DesignRun& run, int support, float memberWidth)
      : fire_(run.member.fire), hours_(fire_.minutes / 60) {
    const DesignBearing& bearing = run.member.supports[support].bearing;
    if (fire_.method != FireMethod::ResidualSection) return;
    const bool bottom = fire_.Burns(FireSide::Bottom), right = fire_.Burns(FireSide::Right),
               left = fire_.Burns(FireSide::Left);
    const float depth = DepthAfter(hours_);
    if (run.member.service.StandsOnItsEnd()) {
      lengthLost_ = depth * (bottom + fire_.Burns(FireSide::Top));
      widthLost_ = depth * (right + left);
      return;
    }
    const bool atEnd = run.member.IsEndSupport(support), endExposed = atEnd && fire_.bearingAtEndsExposed;
    lengthLost_ = bottom ? depth * (atEnd && !endExposed ? 1 : 2) : endExposed ? depth : 0;

    // Wood that stands out beside the support shields the bearing until it is gone.
    const float overhang = bearing.width > 0 ? std::max(0.0f, memberWidth - bearing.width) : 0;
    const bool central =
        BearsOnEndGrain(bearing.type) || IsHungUp(bearing.type) || bearing.type == SupportType::OtherNonWood;
    if (overhang > 0 && bottom && central) {
      widthLost_ = depth * (right == left ? 2 : 1);  // fire stands around the support itself
    } else {
      const float shielded = overhang > 0 && !bottom ? std::pow(overhang / (central ? 3.6f : 1.8f), 1.23f) : 0;
      const float later = DepthAfter(hours_ - shielded);
      // Beside a wall or a beam the member may stand out on one side only: the other side, or the only one, is not
      // shielded.
      widthLost_ = central ? later * (right + left) : right && left ? depth + later : right || left ? depth : 0;
    }
    if (LiesOnItsSide(run.member.service)) std::swap(lengthLost_, widthLost_);
  }

  bool Burns() const { return lengthLost_ > 0 || widthLost_ > 0; }
  float Length(float length) const { return std::max(0.0f, length - lengthLost_); }
  float Width(float width) const { return std::max(0.0f, width - widthLost_); }
  float LengthLost() const { return lengthLost_; }

 private:
  static float DepthAfter(float hours) { return hours > 0 ? 1.5f * 1.5f * std::pow(hours, 0.813f) : 0; }

  const FireExposure& fire_;
  float hours_, lengthLost_ = 0, widthLost_ = 0;
};

class BearingCheck {
 public:
  BearingCheck(const DesignRun& run, const Candidate& candidate, MemberDesignData& results)
      : run_(run),
        member_(run.member),
        candidate_(candidate),
        results_(results.bearing),
        onEnd_(member_.service.StandsOnItsEnd()),
        checksOwn_(!onEnd_ && !candidate.Is(MaterialType::IJoist)),
        angle_(90 - std::fabs(member_.slopeAngle)) {
    results_.supports.resize(member_.supports.size());
    results_.ownChecked = checksOwn_;
  }

  bool Check() {
    bool passed = true;
    for (int i = 0; i < std::ssize(member_.supports); ++i) {
      if (!IsBorne(i) || CheckSupport(i)) continue;
      results_.passed = passed = false;
      if (run_.searching) return false;
    }
    return passed;
  }

 private:
  const DesignBearing& BearingOf(int i) const { return member_.supports[i].bearing; }
  bool IsBorne(int i) const { return BearingOf(i).type != SupportType::Unset && (!onEnd_ || i == 0); }

  float Force(int entry, int support) const {
    const CombinationCurves& curves = run_.curves[entry];
    return onEnd_ ? -curves.axialForce.Total(candidate_.weight) : curves.reactions[support].Total(candidate_.weight);
  }
  template <class Visit>
  void ForEachForce(int support, bool fire, Visit&& visit) const {
    for (int entry = 1; entry < std::ssize(run_.curves); ++entry)
      if (run_.Combination(entry).isFire == fire) visit(entry, std::max(0.0f, Force(entry, support)));
  }

  // The member on its support: at a slope the load presses at an angle to the grain.
  float OwnStrength(int entry) const {
    const TQRCase design(run_, candidate_, entry);
    const float across = CompressionPerpValue(candidate_, member_.service.orientationAngle, true) *
                         design.Adjust(TQRValue::CompressionPerp);
    if (angle_ >= Level) return across;
    const float parallel =
        candidate_.grade.Fc * candidate_.factors.SizeFactorFc * design.Adjust(TQRValue::CompressionParallel);
    return TQRStrengthAtAngle(parallel, across, angle_);
  }

  // Along the grain of the wood under the member the bearing is as long as the member is wide.
  float SupportAreaFactor(const DesignBearing& bearing, float width) const {
    if (bearing.hanger || BearsOnEndGrain(bearing.type)) return 1;
    if (IsOpenWebTruss(candidate_.material.productCode)) return 1.07f;
    return BearingAreaFactor(onEnd_ ? candidate_.section.d : width);
  }
  float SupportStrength(int support, int entry) const {
    const DesignBearing& bearing = BearingOf(support);
    const TQRCase design(run_, *bearing.wood, entry);
    if (BearsOnEndGrain(bearing.type))
      return bearing.wood->grade.Fc * bearing.wood->factors.SizeFactorFc * design.Adjust(TQRValue::CompressionParallel);
    return CompressionPerpValue(*bearing.wood, 0, false) * design.Adjust(TQRValue::CompressionPerp);
  }

  bool CheckSupport(int i) {
    const DesignBearing& bearing = BearingOf(i);
    BearingResults::Support& result = results_.supports[i];
    if (bearing.hanger) return CheckHanger(i, *bearing.hanger);
    if (bearing.type == SupportType::Connection) return RecordReaction(i);

    const float memberWidth = LiesOnItsSide(member_.service) ? candidate_.section.d : candidate_.section.b;
    const float width = bearing.width > 0 ? std::min(bearing.width, memberWidth) : memberWidth;
    result.widthGoverned = width < memberWidth;
    if (bearing.wood) result.supportAreaFactor = SupportAreaFactor(bearing, width);
    BearingSide own, support;
    ForEachForce(i, false, [&](int entry, float force) {
      if (checksOwn_) own.Raise(force, OwnStrength(entry), entry);
      if (bearing.wood) support.Raise(force, SupportStrength(i, entry) * result.supportAreaFactor, entry);
    });

    const bool helped = checksOwn_ && HasWoodBesideBearing(member_, i, own.demand / width);
    const float ownLength = !checksOwn_ ? result.requiredLength
                            : helped    ? ReducedBearingLength(own.demand / width)
                                        : own.demand / width;
    const float supportLength = support.demand / width;
    float required = std::max(ownLength, supportLength);
    result.lengthGovernedBy = supportLength > ownLength ? 1 : 0;
    const CharredBearing charred(run_, i, memberWidth);
    const BearingSide fire = FireDemand(i);
    const bool burns = charred.Burns() && fire.entry >= 0;
    if (burns && charred.Width(width) > 0)
      required = std::max(required, fire.demand / charred.Width(width) + charred.LengthLost());
    SetLengths(i, required, result);

    const float length = result.length;
    const auto areaFactor = [&](float x) {
      return checksOwn_ && HasWoodBesideBearing(member_, i, x) ? BearingAreaFactor(x) : 1;
    };
    result.area = width * length;
    if (checksOwn_ || bearing.wood) SetGoverning(checksOwn_ ? own : support, result);
    else RecordReaction(i);
    if (checksOwn_) {  // I-joists bring theirs
      result.areaFactor = areaFactor(length);
      result.areaFactorMinimum = areaFactor(result.requiredLength);
      result.ratio = Ratio(own.demand, result.area * result.areaFactor);
      result.capacity = own.strength * result.area * result.areaFactor;
    }
    result.supportRatio = Ratio(support.demand, result.area);
    result.supportCapacity = support.strength * result.area;
    if (angle_ < Level) result.slopedStrength = own.strength;
    if (burns) {
      results_.fireChecked = true;
      result.fire.length = charred.Length(length);
      result.fire.width = charred.Width(width);
      result.fire.reaction = fire.force;
      result.fire.capacity = fire.strength * result.fire.length * result.fire.width;
      result.fire.ratio = Ratio(fire.demand, result.fire.length * result.fire.width);
    }
    return !run_.Exceeds(result.ratio) && !run_.Exceeds(result.supportRatio) && !run_.Exceeds(result.fire.ratio);
  }

  BearingSide FireDemand(int support) const {
    BearingSide side;
    ForEachForce(support, true, [&](int entry, float force) {
      float strength = checksOwn_ ? OwnStrength(entry) : INFINITY;
      if (BearingOf(support).wood) strength = std::min(strength, SupportStrength(support, entry));
      if (std::isfinite(strength)) side.Raise(force, strength, entry);
    });
    return side;
  }

  void SetLengths(int i, float required, BearingResults::Support& result) {
    const DesignBearing& bearing = BearingOf(i);
    if (onEnd_) {
      result.requiredLength = result.length = candidate_.section.d;
      return;
    }
    if (!std::isfinite(required)) required = 0;  // without strength no length helps; the ratios tell
    const float least = bearing.minimumLength;
    result.minimumApplied = least > required;
    if (result.minimumApplied) {
      const int kind = member_.IsEndSupport(i) ? 1 : 0;
      results_.minimumMode = results_.minimumMode < 0 || results_.minimumMode == kind ? kind : 2;
    }
    result.requiredLength = std::max(required, least);
    result.length = ChooseBearingLength(member_, i, result.requiredLength);
    if (bearing.givenLength > 0 && result.length >= result.requiredLength) result.lengthGovernedBy = 3;
  }

  // Of a connection, which is designed elsewhere, or a footing.
  bool RecordReaction(int i) {
    BearingSide reaction;
    ForEachForce(i, false, [&](int entry, float force) { reaction.Raise(force, 1, entry); });
    SetGoverning(reaction, results_.supports[i]);
    return true;
  }
  void SetGoverning(const BearingSide& side, BearingResults::Support& result) const {
    if (side.entry < 0) return;
    result.entry = side.entry;
    result.reaction = side.force;
    result.durationFactor = run_.Combination(side.entry).durationFactor;
  }

  bool CheckHanger(int i, const DesignBearing::Hanger& hanger) {
    BearingResults::Support& result = results_.supports[i];
    for (int entry = 1; entry < std::ssize(run_.curves); ++entry) {
      if (run_.Combination(entry).isFire) continue;
      const float force = std::fabs(Force(entry, i)), duration = run_.Combination(entry).durationFactor;
      float capacity = hanger.dependsOnDuration ? hanger.capacity * duration : hanger.capacity;
      if (hanger.maximum > 0) capacity = std::min(capacity, hanger.maximum);
      const float ratio = Ratio(force, capacity);
      if (result.entry >= 0 && ratio <= result.ratio) continue;
      result.ratio = ratio;
      result.capacity = capacity;
      result.hangerCapacity = hanger.capacity;
      result.entry = entry;
      result.reaction = force;
      result.durationFactor = duration;
    }
    return !run_.Exceeds(result.ratio);
  }

  const DesignRun& run_;
  const DesignedMember& member_;
  const Candidate& candidate_;
  BearingResults& results_;
  const bool onEnd_, checksOwn_;
  const float angle_;
};

}  // namespace

float TQRStrengthAtAngle(float parallel, float across, float degrees) {
  const float angle = degrees * 3.14159265f / 180, s = std::sin(angle), c = std::cos(angle);
  const float sum = parallel * s * s + across * c * c;
  return sum > 0 ? parallel * across / sum : 0;
}

void TQRPrepareSupports(DesignRun& run) {
  for (DesignSupport& support : run.member.supports) {
    if (!support.bearing.wood) continue;
    const ServiceConditions& member = run.member.service;
    ServiceConditions service;
    service.usage = BearsOnEndGrain(support.bearing.type) ? Usage::Column : Usage::Beam;
    service.dryService = member.dryService;
    service.temperature = member.temperature;
    service.treatment = member.treatment;
    service.fireRetardantFactor = member.fireRetardantFactor;
    Candidate& wood = *support.bearing.wood;
    wood.factors = ComputeTQRAdjustmentFactors(service, wood, run, true);
  }
}

bool TQRCheckBearing(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  return BearingCheck(run, candidate, results).Check();
}
