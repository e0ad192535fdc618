#pragma once
// Bearing of a member on everything that carries it. What wood carries, and what else a bearing has to stand, is a
// matter of the standard.
#include "member/checks/shared/BearingLengths.h"

class BearingCheck {
 public:
  BearingCheck(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
  virtual ~BearingCheck() = default;

  bool Check(const BearingScope& scope);

 protected:
  // Per area under one combination: of the member, whose strength across the grain has that area factor, and of the
  // wood that it bears on.
  virtual float OwnStrength(int entry, int support, float areaFactor = 1) const = 0;
  virtual float SupportStrength(int entry, int support) const = 0;
  virtual float DurationFactor(int entry, int support) const = 0;
  virtual float OwnDurationFactor(int entry, int support) const { return DurationFactor(entry, support); }
  // The wood of a support where it depends on the candidate, which bears on it with that width.
  virtual std::optional<Candidate> FitWood(int support, float width) const;
  // The wood beside a bearing of that length helps the member.
  virtual bool IsHelped(int support, int entry, float length) const;
  // What the size of the bearing adds to the strength of the wood under the member.
  virtual float SupportAreaFactor(int support, float width) const;
  virtual float SupportLengthFactor(int support, float length) const;
  // The same for the bearing as it was chosen: by its side across the grain of the support.
  float SupportSizeFactor(int support, const BearingResults::Support& result) const;
  // The capacity of a connection that was entered with it.
  virtual float ConnectionCapacity(const DesignBearing::Hanger& hanger, float duration) const;
  virtual int SizeColumnOf(const Candidate&) const { return 0; }

  struct Widths {
    float member = 0, bearing = 0;
  };
  // Further rules: the length that they ask for, and their verdict on the length that was chosen.
  virtual float FurtherLength(int support, const Widths& widths);
  virtual bool CheckFurther(int support, const Widths& widths, BearingResults::Support& result);

  const DesignBearing& BearingOf(int support) const {
    return fitted_ && fitted_->first == support ? fitted_->second : member_.supports[support].bearing;
  }
  float Force(int entry, int support) const {  // uplift is negative
    const CombinationCurves& curves = run_.curves[entry];
    return onEnd_ ? -curves.axialForce.Total(candidate_.weight) : curves.reactions[support].Total(candidate_.weight);
  }
  template <class Visit>
  void ForEachForce(int support, bool fire, Visit&& visit) const {
    const int end = onlyEntry_ < 0 ? run_.analysis->combinationCount : onlyEntry_ + 1;
    for (int entry = std::max(onlyEntry_, 1); entry < end; ++entry)
      if (run_.Combination(entry).isFire == fire) visit(entry, std::max(0.0f, Force(entry, support)));
  }

  // What one side of a bearing carries per area, and the combination that asks most of it.
  struct Side {
    float strength = 0, demand = 0;  // demand: force over strength
    float force = 0;
    int entry = -1;

    void Raise(float newForce, float newStrength, int newEntry);
  };
  static float Ratio(float demand, float area);

  const DesignRun& run_;
  const DesignedMember& member_;
  const Candidate& candidate_;
  BearingResults& results_;
  const bool onEnd_, checksOwn_;
  const float angle_;  // degrees between the grain and the load

  bool IsSloped() const { return angle_ < 89.999f; }

 private:
  // The sides of a column's foot, by the grain of what it stands on.
  struct Foot {
    float alongGrain, acrossGrain;
  };
  Foot GetFoot() const;
  bool CheckSupport(int support);
  bool CheckAreas(int support, const Widths& widths);
  Side FindUnhelped(int support, std::vector<Side> sides, float width) const;
  bool CheckHanger(int support, const DesignBearing::Hanger& hanger);
  bool RecordReaction(int support);
  void SetLengths(int support, float required, BearingResults::Support& result);
  void SetGoverning(int support, const Side& side);
  void CheckUnderBlocks(int support, const Side& side, BearingResults::Support& result) const;
  void RecordWood(int support, const Side& side, BearingResults::Support& result) const;
  template <class GetFactor>
  static float FindLength(float needed, float length, GetFactor&& getFactor);

  int onlyEntry_ = -1;
  bool whole_ = true;  // else a search only tries whether the section is worth checking
  std::optional<std::pair<int, DesignBearing>> fitted_;  // the support in work, with what FitWood gave
};

ServiceConditions ConditionsOfSupport(const ServiceConditions& member, SupportType type);
// The factors of the wood that the member bears on, which stands as dry and as warm as the member.
template <class ComputeFactors>
void PrepareSupportingWood(DesignRun& run, ComputeFactors&& computeFactors) {
  for (DesignSupport& support : run.member.supports)
    if (std::optional<Candidate>& wood = support.bearing.wood)
      wood->factors = computeFactors(ConditionsOfSupport(run.member.service, support.bearing.type), *wood);
}

bool BearsOnEndGrain(SupportType type);
bool IsHungUp(SupportType type);

// Hankinson's formula. `parallel` and `across`: strength along the grain and across it. TQR 3.10.3, O86 6.5.7.
float StrengthAtAngle(float parallel, float across, float degrees);
