#pragma once
// Designs one member. The bearing lengths that a design finds move the supports and loads. So the member is analysed
// and designed again, until its bearing lengths no longer change.
#include <memory>

#include "analysis/AnalysisEngine.h"
#include "member/design/SectionSearch.h"
#include "member/design/ShearStiffness.h"

class MErrorArray;

class DesignProcess {
 public:
  DesignProcess(const WMember& member, const DesignSettings& settings, MErrorArray& log);

  bool Prepare();  // false: the member can't be designed; the log says why
  bool Analyze();  // false: the analysis failed; the log says why
  bool Design();   // false: no section was found, or the analysis failed
  // Prepares and designs a member whose section is given. Returns true if the section passes. Makes no results for a
  // section that fails.
  bool PassesAsGiven();
  bool LeavesClearSpans();         // true if spans remain between the bearings; false: the log says so
  void AskForEnoughBearing();      // finds how long the bearings of a given section have to be
  void HandBack(WMember& member);  // writes the results into `member`

  WMember& GetMember() { return work_; }
  const AnalysisInput& GetInput() const { return input_; }
  bool AnalysisFailed() const { return current_->analysis.Failed(); }
  const SearchResult& GetFound() const { return found_; }
  const DesignRun& GetRun() const { return current_->run; }  // the member as analysed with the chosen section

 private:
  struct AnalysedMember {
    explicit AnalysedMember(const AnalysisInput& input);
    AnalysedMember(const AnalysedMember&) = delete;  // `run` refers to this object
    AnalysedMember& operator=(const AnalysedMember&) = delete;
    void AddPartialLoading();

    std::vector<float> places;
    AnalysisEngine engine;
    WAnalysis analysis;
    DesignRun run;  // holds no analysis if the analysis failed
    bool lacksPartialLoading = false;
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
  DesignRun& RunFor(const CatalogueChoice& choice);
  void FollowSizeOf(const CatalogueChoice& choice);
  void FollowSeriesOf(const CatalogueChoice& choice);
  void TakeStiffnessOf(const CatalogueChoice& choice);
  bool BurnsThrough(const CatalogueChoice& choice) const;
  ExplicitStiffness GetStiffnessInFire(const Candidate& candidate) const;
  void MakeDiagrams(const Candidate& candidate, const WProduct& product, std::optional<GoverningDiagrams>& governing);
  void Finish(const WProduct& best, WMemberResults& results);
  void KeepFindings(WMember& member, MemberDesignData& results);
  bool LengthenShortBearings(WMember& member) const;
  // Analyses and checks the section that the user gave; false: no results, as the design was refused or failed.
  bool DesignGivenSection();
  void TakeEnoughBearing(const DesignProcess& again, const PerSupport& lengths);
  bool HasClearSpans() const;
  bool Passes(const WProduct& product);
  bool NeedsAnotherAnalysis(const BearingResults& bearing) const;
  // Designs a section alone, with its own bearings. `start`: the analysis with which the last call
  // began; this call uses it again if it can.
  std::optional<WProduct> DesignAlone(const CatalogueChoice& choice, std::shared_ptr<AnalysedMember>& start) const;

  const WMember& member_;
  WMember work_;  // a copy of the member, whose loads and spans move during the design
  const DesignSettings& settings_;
  MErrorArray& log_;
  bool discardsFailed_ = false;  // true: the given section is of no use if it fails
  std::optional<WProduct> customSize_;
  AnalysisInput input_;
  // The first analysis, that for the best section of the last search, and that for the section under check.
  std::shared_ptr<AnalysedMember> first_, ofBest_, current_;
  std::vector<std::shared_ptr<AnalysedMember>> analysed_;
  SearchResult found_;
};
