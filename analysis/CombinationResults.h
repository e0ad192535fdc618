#pragma once
// Finds the results of load combinations by adding up the load cases.
#include <optional>
#include <vector>

#include "analysis/Arrangement.h"

class CombinationAnalyzer {
 public:
  // Prepares the analysis of combinations of the load cases in `arrangement`. `movingShear`: factor on
  // the shear that the moving live load causes.
  CombinationAnalyzer(const MemberModel& model, const Arrangement& arrangement, int arrangementIndex,
                      double movingShear)
      : model_(model), arrangement_(arrangement), index_(arrangementIndex), movingShear_(movingShear) {}

  WAnalysisResults Analyze(Combination combination);
  // Returns the results of the last combination with eccentric axial loads on the other side of a
  // column's axis. There they bend the column less, but shear may be greater or the column weaker.
  // Returns nothing if both sides give the same.
  std::optional<WAnalysisResults> AnalyzeOtherSide(const WAnalysisResults& results, bool strengthsDiffer);
  // Fills in the reactions and moments at the supports, and the factored loads. `results` must
  // already have the load shares and the curves.
  void FillSupportsAndLoads(WAnalysisResults& results);

 private:
  std::vector<LoadShare> Shares(const Combination& combination) const;
  void AddUp(const std::vector<LoadShare>& shares);
  bool Turn(std::vector<LoadShare>& shares);
  void TakeWorseSide(std::vector<LoadShare>& shares);
  void FillCurves(WAnalysisResults& results);
  void FillSpan(int span, SpanResults& results, std::vector<float>& zeroMoments) const;
  void FillSupports(WAnalysisResults& results);
  void FillSupportMoments(WAnalysisResults& results) const;
  void FillLoads(WAnalysisResults& results) const;

  const MemberModel& model_;
  const Arrangement& arrangement_;
  int index_;
  double movingShear_;
  std::vector<double> shear_, extraShear_, moment_, deflection_, reaction_;
  double axialForce_ = 0;
};

// Finds the greatest reactions in all combinations, and the reactions to each load type.
void SummariseReactions(const MemberModel& model, const Arrangement& arrangement, WAnalysis& analysis);
