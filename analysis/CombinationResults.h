#pragma once
// Finds the results of load combinations by adding up the load cases.
#include <memory>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "analysis/Arrangement.h"

// Adds the effects of loads, multiplied by the factor, to the sums at each place. There may be more effects than sums.
void AddTimes(std::vector<double>& sums, std::span<const double> effects, double factor);

class CombinationAnalyzer {
 public:
  // Prepares the analysis of combinations of the load cases in `arrangement`. `arrangementIndex`: its index in
  // WAnalysis::arrangements.
  CombinationAnalyzer(const MemberModel& model, std::shared_ptr<const Arrangement> arrangement, int arrangementIndex);

  WAnalysisResults Analyze(Combination combination) const;
  // Returns the results of a combination with eccentric axial loads on the other side of a
  // column's axis. There they bend the column less, but shear may be greater or the column weaker.
  // Returns nothing if both sides give the same.
  std::optional<WAnalysisResults> AnalyzeOtherSide(const WAnalysisResults& results, bool strengthsDiffer) const;
  // Finds the results of an earlier analysis again, whose load cases were the same but had other loads.
  void UpdateLoads(WAnalysisResults& results) const;

 private:
  std::vector<LoadShare> Shares(const Combination& combination) const;
  bool Turn(std::vector<LoadShare>& shares) const;
  void TakeWorseSide(std::vector<LoadShare>& shares) const;
  void AddUpCases(std::vector<LoadShare> shares, WAnalysisResults& results) const;
  void FillSupports(WAnalysisResults& results) const;
  void FillSupportMoments(WAnalysisResults& results) const;
  void FillLoads(WAnalysisResults& results) const;

  const MemberModel& model_;
  std::shared_ptr<const Arrangement> arrangement_;
  int index_;
  bool mayTurn_;  // true: some loads may be on either side of a column's axis
};

// Finds the greatest reactions in all combinations, and the reactions to each load type.
void SummariseReactions(const MemberModel& model, const Arrangement& arrangement, WAnalysis& analysis);
