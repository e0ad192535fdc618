#pragma once
// Canada: adds up the forces on a member for any choice of its loaded spans. The searches for the worst choice share
// this.
#include <array>
#include <vector>

#include "analysis/Arrangement.h"
#include "analysis/TypeSums.h"
#include "analysis/WorstChoice.h"

// A choice of loads is only added if its demand is greater than all before by this factor. With a smaller factor, each
// member gets more combinations, and its design takes longer. The greatest demand may be missed by up to 0.2 %, so a
// larger factor would let members pass that are too weak.
inline constexpr double Worse = 1.002;

// A load that may be absent, or of which a part may be absent.
struct OptionalLoad {
  size_t loadCase = 0;
  double part = 1;   // the part that may be absent, such as 0.5 if half of the snow always acts
  Effect factors{};  // on the effects of the load
};

// Combinations that differ only in the spans on which their loads act.
struct PatternFamily {
  Combination whole;             // the combination with loads on all spans
  std::vector<double> always{};  // for each load case: the part that always acts, such as half of the snow
  std::vector<OptionalLoad> loads{};
  // Load types of which at least one load has to act: otherwise this is another combination.
  std::vector<int> types{};
};

// The loads of one combination, from which forces are added up. Most places only need the factored force, but some also
// need its parts by load duration.
struct CombinedForces {
  struct Loads {
    Effect factors;
    TypeSum* sum = nullptr;
  };
  std::vector<Loads> loads{};  // the own weight of the member, followed by all others by type

  // Returns the factored forces at the first places of the list.
  std::vector<double> AddUp(size_t places) const;
  Effect operator[](size_t place) const {
    Effect all;
    for (const auto& [factors, sum] : loads) all = all + factors * sum->effects[place];
    return all;
  }
};

// The loads that may be absent, by load type: the factors on their effects, and the sums of these effects.
struct OptionalType {
  Effect factors;
  const SignedSums* sums = nullptr;
};

// Values at each place: first for forces in the positive direction, then for those in the negative one.
template <class Value>
using BothWays = std::array<std::vector<Value>, 2>;

// True if the load duration factor KD isn't the same for the whole combination: it then depends on the part of
// long-term loads in the force at each place.
bool HasOpenDuration(const Combination& combination);

// Returns the factors of a combination on the effects of one load type.
Effect GetFactors(const Combination& combination, int loadType);

// The places are those of `TypeSums`.
class PatternForces {
 public:
  PatternForces(const AnalysisInput& input, const Arrangement& arrangement);

  size_t GetPlaceCount() const { return sums_.GetPlaceCount(); }
  const std::vector<double>& GetEffects(size_t loadCase) const { return sums_.GetEffects(loadCase); }
  const DurationFactors& GetDurations() const { return durations_; }
  void SetOwnWeight(double perLength) { ownWeight_ = perLength; }
  Effect GetFactorsOnOwnWeight(const Combination& combination) const;

  CombinedForces List(const Combination& combination) { return ListSample(combination, sums_); }
  CombinedForces List(const PatternFamily& family, const Choice& choice);
  CombinedForces ListAlways(const PatternFamily& family);  // those of the loads that can't be absent
  // Returns the forces at the places of `sample`.
  CombinedForces ListSample(const Combination& combination, TypeSums& sample) const;

  // Returns for each load case the part of it that acts.
  std::vector<double> GetParts(const PatternFamily& family, const Choice& choice) const;
  // True if each load type acts that has to.
  bool HasAllTypes(const PatternFamily& family, const Choice& choice) const;

  // Returns the effects of the loads that may be absent. `way`: 1 or -1, for the positive or the negative force.
  Effects GetEffects(const PatternFamily& family, size_t place, int way) const;
  std::vector<OptionalType> ListOptionalTypes(const PatternFamily& family);
  // Returns the greatest factored force at each place for any choice of these loads: first in the positive direction,
  // then in the negative one.
  BothWays<double> AddUpMost(const CombinedForces& always, const std::vector<OptionalType>& loads) const;
  // Returns an upper limit of force / KD at a place, for any choice of these loads.
  double LimitDemand(const Effect& always, const std::vector<OptionalType>& loads, size_t place, int way) const;

 private:
  CombinedForces ListParts(const Combination& combination, const std::vector<double>& parts, TypeSums& sums) const;

  const Arrangement& arrangement_;
  const DurationFactors durations_;
  TypeSums sums_;
  double ownWeight_ = 0;  // per length
};
