#pragma once
// Canada: two more checks of glulam beams for which a choice of loaded spans may govern. The total load on a beam has a
// resistance of its own (Wf and Wr, O86 7.5.7.3), and the size factor for bending depends on the length between points
// of zero moment (KZbg, O86 7.5.6.5).
#include <functional>
#include <vector>

#include "analysis/PatternForces.h"

class GlulamPatterns {
 public:
  GlulamPatterns(const AnalysisInput& input, const Arrangement& arrangement, PatternForces& forces);

  void ForgetDemands();
  // Raises the greatest demands on the beam to those of a combination.
  void Cover(const Combination& combination, const CombinedForces& forces);
  // Calls `take` with each choice of loads that exceeds the greatest demands so far. `take` has to add the choice to
  // them by `Cover`.
  void Search(const PatternFamily& family, const std::function<void(const Choice&)>& take);

 private:
  class BentSize;

  // Stations of one span that are searched for the governing moment of one sign: all stations for positive moments, and
  // only the first one, over the support, for the negative moment.
  struct MomentRange {
    size_t span = 0;
    int from = 0, end = 0;
    int way = 1;  // 1 or -1, for positive or negative moments
  };

  const TypeSum& Complete(TypeSum& sum) const;
  Effect GetTotal(const CombinedForces& forces) const;
  double GetTotal(const std::vector<double>& shears) const;
  std::vector<double> TakeCorners(const std::vector<double>& shears) const;
  double AddUpPowers(const std::vector<double>& shears) const;
  double GetWholeLoad(const std::vector<double>& shears) const;
  double Worsen(const PatternFamily& family, Choice& choice) const;
  bool MayWholeLoadGovern(const BothWays<double>& greatest) const;
  Choice FindWorstWholeLoad(const PatternFamily& family) const;

  template <class GetMoment, class GetShear>
  double GetBentLength(size_t span, int station, GetMoment&& getMoment, GetShear&& getShear) const;
  double GetBendingDemand(const Combination& combination, const CombinedForces& forces,
                          const std::vector<double>& factored, const MomentRange& range, double enough) const;
  bool MayMomentGovern(const MomentRange& range, const CombinedForces& always, const std::vector<OptionalType>& loads,
                       const std::vector<double>& greatest, double enough) const;
  Effects AddEffectOnLength(const PatternFamily& family, const MomentRange& range, Effects loads) const;
  Choice FindWorstBending(const PatternFamily& family, const CombinedForces& always, const MomentRange& range,
                          double enough) const;

  const AnalysisInput& input_;
  const Arrangement& arrangement_;
  PatternForces& forces_;
  const DurationFactors& durations_;
  const size_t stations_;  // the shears at all stations are followed by the moments there
  // The stations at which the shear by some load jumps or changes its slope. In between, all shears change linearly.
  std::vector<size_t> corners_;
  // Length from each corner to the next one; 0 from the last corner of a span to the first one of the next span.
  std::vector<double> lengths_;
  std::vector<std::vector<double>> shears_;  // at the corners, by load case
  std::vector<double> totals_;               // total load on the member, by load case
  std::vector<MomentRange> moments_;         // empty for a beam over one span
  double longestFactor_ = 0;                 // `SizeExponent` applied to the length of the member

  // The greatest demands of the combinations so far, except for constant factors.
  double wholeLoad_ = 0;         // Wf / Wr
  std::vector<double> bending_;  // M / Mr for each of `moments_`
};
