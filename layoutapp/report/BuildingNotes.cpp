#include "layoutapp/report/BuildingNotes.h"

#include <algorithm>
#include <iterator>

#include "building/generation/gravity/GravityLoads.h"
#include "building/structure/WStructure.h"
#include "layoutapp/report/FindingTexts.h"
#include "platform/core/Text.h"

namespace {
void AddLine(std::string& list, const std::string& line) {
  list += (list.empty() ? "• " : "\n• ") + line;
}

std::string Head(const char* heading, const std::string& list) {
  return list.empty() ? "" : heading + ("\n" + list);
}

bool IsLeftOut(const RunFinding& finding) {
  return finding.code == FindingCode::BothDirectionsWind || finding.code == FindingCode::UpliftMissing ||
         finding.code == FindingCode::ParapetsLeftOut || finding.code == FindingCode::PartialWindLeftOut;
}

bool IsQuestion(const RunFinding& finding) {
  return finding.code == FindingCode::RoofOverOpenGround;
}

// What changes few buildings stands in the Design Summary alone. Whoever generates the loads learns that the code
// permits simpler ones, which changes none.
bool IsLeftToOthers(const RunFinding& finding, NotedPlaces places) {
  return ((finding.code == FindingCode::BothDirectionsWind || IsQuestion(finding)) && places == NotedPlaces::Worst) ||
         (finding.code == FindingCode::SeismicNotRequired && finding.detail == FindingDetail::SimplerMethod);
}

// Loads that may be several times too small come first, and walls that resist nothing, though they were drawn as shear
// walls. Then what else is wrong with the loads of the whole building, what is left to do at single places, and last
// what changes little, or errs on the safe side.
int GetRank(const RunFinding& finding) {
  if (finding.code == FindingCode::EnteredForOtherWalls) return -1;
  const bool isLess = finding.code == FindingCode::ServiceWindStronger ||
                      finding.code == FindingCode::ShortPeriodLimitUnused ||
                      finding.code == FindingCode::SoilNotMeasured || finding.code == FindingCode::ReentrantCorner;
  if (finding.code == FindingCode::WallLeftOut || finding.code == FindingCode::LineLeftOut) return -1;
  return isLess ? 2 : finding.level > 0 ? 1 : 0;
}

// With how many others there are.
std::string DescribeWorst(const RunFinding& kind, const RunFindings& findings, const WStructure& structure) {
  const auto getValue = [](const RunFinding& finding) { return finding.values.empty() ? 0 : finding.values[0]; };
  const RunFinding* worst = &kind;
  int others = -1;
  for (const RunFinding& finding : findings) {
    if (!finding.IsSameKind(kind)) continue;
    ++others;
    if (getValue(finding) > getValue(*worst)) worst = &finding;
  }
  const std::string text = DescribeFinding(*worst, structure);
  return others <= 0 ? text : text + Format(" The Design Summary names %d more.", others);
}
}  // namespace

RunFindings FindMissingWeight(const WStructure& structure, const WLoadGenerationPreferences& preferences,
                              const LayoutDesignSettings& settings) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::Seismic && load.GetOrigin() == WLoadOrigin::Generated;
  };
  RunFindings findings;
  if (!structure.loads.FindMatch(isGenerated)) return findings;
  if (LacksSnow(structure, preferences, settings)) findings.push_back(TellOfMissingSnow(preferences));
  if (!preferences.keepGravityLoads)
    std::ranges::copy(TellOfMissingWeights(structure, preferences), std::back_inserter(findings));
  return findings;
}

std::string DescribeQuestions(const BuildingDesignResults& results) {
  RunFindings questions = results.findings;
  std::erase_if(questions, std::not_fn(IsQuestion));
  return DescribeFindings(questions, *results.structure);
}

BuildingNotes GetBuildingNotes(RunFindings findings, const WStructure& structure, NotedPlaces places) {
  std::ranges::stable_sort(findings, {}, GetRank);
  std::string ofBuilding, asNew, leftOut;
  for (auto finding = findings.begin(); finding != findings.end(); ++finding) {
    const auto isAlike = [&](const RunFinding& other) { return other.IsSameKind(*finding); };
    if (IsLeftToOthers(*finding, places)) continue;
    if (finding->code == FindingCode::EntriesAsNew)
      AddLine(asNew, DescribeEntryAsNew(*finding));
    else if (places == NotedPlaces::All)
      AddLine(IsLeftOut(*finding) ? leftOut : ofBuilding, DescribeFinding(*finding, structure));
    else if (std::none_of(findings.begin(), finding, isAlike))
      AddLine(IsLeftOut(*finding) ? leftOut : ofBuilding, DescribeWorst(*finding, findings, structure));
  }
  return {ofBuilding, Head("Add if it applies:", leftOut),
          Head("Confirm these program defaults, or enter your own values:", asNew)};
}
