#pragma once
// One member under design. The bearing lengths that a design finds move supports and loads, which asks for another
// analysis, until both agree.
#include "analysis/AnalysisEngine.h"
#include "member/design/SectionSearch.h"
#include "member/design/ShearStiffness.h"

class MErrorArray;

class DesignProcess {
 public:
  DesignProcess(const WMember& member, const DesignSettings& settings, MErrorArray& log);

  bool Prepare();              // false: the member cannot be designed, and the log says why
  bool Analyze();              // false: the log says why not, as the next
  bool Design();               // false: no section passes, or the analysis failed
  bool LeavesClearSpans();     // with the bearings that were given or found; false: the log says so
  void AskForEnoughBearing();  // where given bearings of a given section are too short
  void HandBack(WMember& member);

  WMember& GetMember() { return work_; }
  const AnalysisInput& GetInput() const { return input_; }
  bool AnalysisFailed() const { return current_->analysis.Failed(); }
  const SearchResult& GetFound() const { return found_; }
  const DesignRun& GetRun() const { return current_->run; }  // of the section that was found

 private:
  struct AnalysedMember {
    std::vector<float> places;
    WAnalysis analysis;
    DesignRun run;  // without an analysis when that failed
  };

  struct Search;

  bool TakeCustomSize();
  bool SearchAgain(const SearchTask& task);  // false: the analysis failed
  bool Settle(Search& search, bool isFirstPass);
  bool TakeBearingsOfBest(Search& search);
  void Place();
  void AnalyzePlaced();
  void AnalyzeAgain();
  void DescribeRun();
  const DesignRun& RunFor(const CatalogueChoice& choice);
  void FollowSizeOf(const CatalogueChoice& choice);
  void FollowSeriesOf(const CatalogueChoice& choice);
  void TakeStiffnessOf(const CatalogueChoice& choice);
  ExplicitStiffness GetStiffnessInFire(const Candidate& candidate) const;
  void MakeDiagrams(const Candidate& candidate, const WProduct& product, std::optional<GoverningDiagrams>& governing);
  void Finish(const WProduct& best, WMemberResults& results);
  void KeepFindings(WMember& member, MemberDesignData& results);
  bool LengthenShortBearings(WMember& member) const;
  bool DesignGivenSection();  // false: it can't be designed
  void TakeEnoughBearing(const DesignProcess& again, const PerSupport& lengths);
  bool HasClearSpans() const;
  bool Passes(const WProduct& product);
  bool NeedsAnotherAnalysis(const BearingResults& bearing) const;
  // `start`: the analysis that the last one began with, to be used again.
  std::optional<WProduct> DesignAlone(const CatalogueChoice& choice, std::shared_ptr<AnalysedMember>& start) const;

  const WMember& member_;
  WMember work_;  // loads and spans move while the design runs
  const DesignSettings& settings_;
  MErrorArray& log_;
  std::optional<WProduct> customSize_;
  AnalysisInput input_;
  std::shared_ptr<AnalysedMember> first_, current_;
  std::vector<std::shared_ptr<AnalysedMember>> analysed_;
  SearchResult found_;
};
