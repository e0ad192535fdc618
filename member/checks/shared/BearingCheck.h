#pragma once
// Checks the bearing of a member on its supports. The standards derive their own classes,
// with the strength of wood and further rules.
#include "member/checks/shared/BearingLengths.h"
#include "member/checks/shared/CrossingWalls.h"

class BearingCheck {
 public:
  BearingCheck(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
  virtual ~BearingCheck() = default;

  bool Check(const BearingScope& scope);

 protected:
  // Return the bearing strength per area under one combination: the first function for the member, the second for the
  // wood on which the member bears. `areaFactor`: factor on the member's strength perpendicular to grain.
  virtual float OwnStrength(int entry, int support, float areaFactor = 1) const = 0;
  virtual float SupportStrength(int entry, int support) const = 0;
  virtual float DurationFactor(int entry, int support) const = 0;
  virtual float OwnDurationFactor(int entry, int support) const { return DurationFactor(entry, support); }
  // Returns the adjustment factors for the wood of a support under these service conditions.
  virtual ModificationFactors SupportFactors(const ServiceConditions& service, const Candidate& wood) const = 0;
  // Returns the wood of a support if it depends on the candidate, otherwise nothing. `width`, `length`: dimensions of
  // the bearing; a length of 0 isn't known yet.
  virtual std::optional<Candidate> FitWood(int support, float width, float length) const;
  // True if the design finds the bearing length, and the wood of the support depends on it.
  virtual bool GrowsWithBearing(int) const { return false; }
  // True if the bearing area factor applies to a bearing of this length, because there is unloaded wood next to it.
  virtual bool IsHelped(int support, int entry, float length) const;
  // Return factors on the strength of the supporting wood that depend on the size of the bearing.
  virtual float SupportAreaFactor(int support, float width) const;
  virtual float SupportLengthFactor(int support, float length) const;
  // Returns the factor SupportLengthFactor for the bearing that was chosen. It depends on the dimension of the bearing
  // perpendicular to the grain of the support.
  float SupportSizeFactor(int support, const BearingResults::Support& result) const;
  // Returns the capacity of a hanger or another connection, from the values that were entered for it.
  virtual float ConnectionCapacity(const DesignBearing::Hanger& hanger, float duration) const;
  virtual int SizeColumnOf(const Candidate&) const { return 0; }

  struct Widths {
    float member = 0, bearing = 0;
  };
  // Return the bearing length that further rules of a standard require, and whether
  // the chosen length satisfies these rules.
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

  // The strength per area of one side of a bearing, the member or its support,
  // under the combination that governs there.
  struct Side {
    float strength = 0, demand = 0;  // demand: the area that is needed, force / strength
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
  float lengthForReactions_ = 0;  // length that the member needs on the support being checked, without FurtherLength
  const float angle_;             // angle between grain and load, in degrees

  bool IsSloped() const { return angle_ < 89.999f; }

 private:
  // Dimensions of a column's base, parallel and perpendicular to the grain of the wood under it.
  struct Foot {
    float alongGrain, acrossGrain;
  };
  Foot GetFoot() const;
  float GetLyingWidth() const;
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
  bool whole_ = true;  // false: a search only checks whether the section is worth a full check
  std::optional<std::pair<int, DesignBearing>> fitted_;  // the support being checked, with the wood from FitWood
};

// Returns the conditions of the wood on which the member bears. Its temperature is always that of the member.
ServiceConditions ConditionsOfSupport(const ServiceConditions& member, const DesignBearing& bearing);
// Finds what all candidates share: the factors of the wood on which the member bears, and
// the length of the shortest line load.
template <class ComputeFactors>
void PrepareSupportsOf(DesignRun& run, ComputeFactors&& computeFactors) {
  run.shortestLineLoad = FindShortestLineLoad(run);
  for (DesignSupport& support : run.member.supports)
    if (std::optional<Candidate>& wood = support.bearing.wood)
      wood->factors = computeFactors(ConditionsOfSupport(run.member.service, support.bearing), *wood);
}

bool BearsOnEndGrain(SupportType type);
bool IsHungUp(SupportType type);

// Hankinson's formula: returns the bearing strength at an angle to the grain. `parallel` and `across`: the strength
// parallel and perpendicular to grain. TQR 3.10.3, O86 6.5.7.
float StrengthAtAngle(float parallel, float across, float degrees);
