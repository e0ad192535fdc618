#include "layoutapp/report/BuildingNotes.h"

#include <algorithm>
#include <iterator>

#include "building/generation/LoadSources.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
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

// True if the notes leave out this finding. Notes on the first page leave out findings that matter for few buildings,
// or after which the design may stay as it is. No notes mention that the code permits a simpler method for seismic
// loads, since only users who generate loads need to know this.
bool IsLeftToOthers(const RunFinding& finding, NotedPlaces places) {
  const bool mattersLess =
      finding.code == FindingCode::BothDirectionsWind || finding.detail == FindingDetail::HalfAsHighAsWide;
  return ((mattersLess || IsQuestion(finding)) && places == NotedPlaces::Worst) ||
         (finding.code == FindingCode::SeismicNotRequired && finding.detail == FindingDetail::SimplerMethod);
}

// Returns the rank of a note, lowest first. First come loads that may be several times too small, and walls that were
// drawn as shear walls but resist nothing. Then come other problems with the loads of the whole building, then what is
// left to do at single places. Last comes what changes little, or errs on the safe side.
int GetRank(const RunFinding& finding) {
  if (finding.code == FindingCode::EnteredForOtherWalls) return -1;
  const bool isLess = finding.code == FindingCode::ServiceWindStronger ||
                      finding.code == FindingCode::ShortPeriodLimitUnused ||
                      finding.code == FindingCode::SoilNotMeasured || finding.code == FindingCode::ReentrantCorner;
  if (finding.code == FindingCode::WallLeftOut || finding.code == FindingCode::LineLeftOut) return -1;
  return isLess ? 2 : finding.level > 0 ? 1 : 0;
}

// Describes the worst finding of a kind, and says how many other places have the same finding.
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
  return others <= 0 ? text : text + Format(" The Design Summary lists %d more place(s) with this finding.", others);
}

// Returns warnings of dead loads that the user entered for walls, but that the design doesn't include: they are added
// when loads are generated.
RunFindings FindMissingDeadLoads(const WStructure& structure, const WLoadGenerationPreferences& preferences) {
  const auto isGenerated = [](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Generated; };
  if (std::ranges::any_of(structure.loads, isGenerated))
    return TellOfMissingDeadLoads(structure, GetWallChoice(structure, WLoadType::Dead, preferences));
  const auto isLoaded = [](const WShearWall* wall) { return wall->lineLoad > 0; };
  if (!preferences.wallLineDeadLoads || std::ranges::none_of(structure.walls, isLoaded)) return {};
  return {{.code = FindingCode::DeadLoadLeftOut,
           .severity = RunFinding::Severity::Warning,
           .detail = FindingDetail::NothingGenerated}};
}
}  // namespace

RunFindings FindMissingWeight(const WStructure& structure, const WLoadGenerationPreferences& preferences,
                              const LayoutDesignSettings& settings) {
  RunFindings findings = FindMissingDeadLoads(structure, preferences);
  if (!HasGenerated(structure, WLoadType::Seismic)) return findings;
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
  return {ofBuilding, Head("The design does not include these loads. Add those that apply to this building:", leftOut),
          Head("Confirm these program defaults, or enter your own values:", asNew)};
}
