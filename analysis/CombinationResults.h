#pragma once
// Adds the load cases up to the results of one combination after another.
#include <optional>
#include <vector>

#include "analysis/Arrangement.h"

class CombinationAnalyzer {
 public:
  // `movingShear`: what the shear of the moving live load is taken times.
  CombinationAnalyzer(const MemberModel& model, const Arrangement& arrangement, int arrangementIndex,
                      double movingShear)
      : model_(model), arrangement_(arrangement), index_(arrangementIndex), movingShear_(movingShear) {}

  WAnalysisResults Analyze(Combination combination);
  // The combination that was analysed last, with the eccentricities that may be on either side of a column's axis on
  // the side where they bend it less. Shear, or the strength there, may be worse. Nothing where both sides are alike.
  std::optional<WAnalysisResults> AnalyzeOtherSide(const WAnalysisResults& results, bool strengthsDiffer);
  void FillSupportsAndLoads(WAnalysisResults& results);  // anew, from its shares and curves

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

// The largest reactions over all combinations, and the reactions to each load type alone.
void SummariseReactions(const MemberModel& model, const Arrangement& arrangement, WAnalysis& analysis);
