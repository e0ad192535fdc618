#include "member/design/MemberDesign.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/design/MemberAnalysis.h"
#include "member/design/MemberGeometry.h"
#include "member/design/SectionSearch.h"

namespace {

constexpr int MostPasses = 20;
constexpr float StrictRatio = 1.0005f;

// Where supports and loads stand in the analysis. Bearing lengths that a design finds may move them.
std::vector<float> PlacesOf(const AnalysisInput& input) {
  std::vector<float> places(input.beam.locations.begin(), input.beam.locations.end());
  for (const auto* loads : {&input.loads, &input.bearingLoads})
    for (const LOAD& load : *loads) places.insert(places.end(), {load.start, load.end});
  return places;
}

bool AreSamePlaces(const std::vector<float>& a, const std::vector<float>& b) {
  const float tolerance = ToInternalLength(0.1f, Metric, Scale::Millimetre);
  return std::ranges::equal(a, b, [&](float x, float y) { return std::fabs(x - y) <= tolerance; });
}

class MemberDesign {
 public:
  MemberDesign(WMember& member, const DesignSettings& settings, MErrorArray& log)
      : member_(member), work_(member), settings_(settings), log_(log) {}

  DesignOutcome Run(const DesignRequest& request) {
    work_.data.product.analyses.clear();
    work_.data.product.designs.clear();
    work_.results.candidates.clear();
    work_.results.designMode = LeavesSectionOpen(work_);
    work_.SetDefaultBearingFlags(false);
    AnalysisInput input = Place();
    for (int pass = 0; pass < MostPasses; ++pass) {
      analysis_ = AnalysisEngine(input).AnalyzeBeamUnderGeneratedLoads();
      if (analysis_.Failed() || request.analysisOnly) break;
      Search();
      AnalysisInput next = Place();
      const bool settled = AreSamePlaces(PlacesOf(input), PlacesOf(next));
      input = std::move(next);
      if (settled) break;
    }
    HandBack();
    if (analysis_.Failed()) return DesignOutcome::NoSection;
    return request.analysisOnly || found_.GetBest() ? DesignOutcome::Designed : DesignOutcome::NoSection;
  }

 private:
  AnalysisInput Place() {
    work_.PlaceLoadsForAnalysis();
    return DescribeAnalysis(work_, settings_);
  }

  void Search() {
    DesignRun run;
    run.member = DescribeMember(work_, settings_);
    run.catalogue = &GetMaterialData();
    run.analysis = &analysis_;
    run.curves = CollectDesignCurves(analysis_);
    run.gravity = settings_.gravity;
    run.settings = settings_.analysis;
    if (GetCustomer().strictRatioLimit) run.maximumRatio = StrictRatio;
    run.searching = work_.results.designMode;
    CurrentRules().PrepareSupports(run);
    found_ = SearchSection(work_, settings_, run);
    const WProduct* best = found_.GetBest();
    work_.data.product.designs = best ? best->designs : std::vector<WDesign>();
    work_.data.product.designKey = 0;
  }

  void HandBack() {
    for (const AnalysisError& error : analysis_.errors) log_.LogErrorText(error.code, error.text);
    if (found_.given)
      for (const DesignMessage& message : found_.given->GetDesignResults(WDesignResults::Governing)->messages)
        log_.LogErrorText(message.code, message.text);
    analysis_.key = 0;
    WProduct& product = member_.data.product;
    product.designKey = 0;
    product.analyses.clear();
    product.analyses.push_back(std::move(analysis_));
    product.designs = std::move(work_.data.product.designs);
    member_.results.designMode = work_.results.designMode;
    member_.results.candidates = found_.passing;
    member_.SetDefaultBearingFlags(false);
  }

  WMember& member_;
  WMember work_;  // loads and spans move with the bearing lengths while the design runs
  const DesignSettings& settings_;
  MErrorArray& log_;
  WAnalysis analysis_;
  SearchResult found_;
};

}  // namespace

DesignOutcome DesignMember(WMember& member, const DesignSettings& settings, MErrorArray& log, const DesignRequest& request) {
  return MemberDesign(member, settings, log).Run(request);
}
