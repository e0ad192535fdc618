#include "memberapp/document/Run.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/Program.h"
#include "common/errors/MError.h"
#include "common/text/NameList.h"
#include "common/units/Lengths.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/design/FailureRemedies.h"
#include "member/design/MemberDesign.h"
#include "member/design/tables/SpanTable.h"
#include "member/design/tables/WebHoleTable.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/DepthProfile.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/ResultStore.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/listing/AnalysisListing.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

void Log(MErrorArray& log, int text) {
  log.LogErrorText(ErrorCode::Unspecified, LoadText(text));
}

bool IsFullyGiven(const WMember& member) {
  const WMemberData& data = member.data;
  return member.GetGrade() && data.depth.from > DefaultTolerance && data.depth.to > DefaultTolerance &&
         (data.builtUpFastener == BuiltUpFastener::NoPlies || data.plies[0] != AnyPlies);
}

void UseAllowableStressForIJoists(MemberContent& content, MErrorArray& log) {
  WSSavedSettings settings = content.settings;
  if (IsCanada() || !settings.gravity.IsLRFD() || !UsesEditionIJoistData(content.GetMember().GetMaterialType())) return;
  settings.gravity.Procedure = DesignProcedure::ASD;
  ChangeSettings(content, settings);
  Log(log, DocumentText::NoLrfdForIJoists);
}

void LogOpeningNotices(const WMember& member, MErrorArray& log) {
  if (CountSpecialLoads(member) == 0) return;
  if (IsPemroseLamDryBeam(member) && !IsIndustrialSpecies(member)) Log(log, DocumentText::GlulamOpenings);
  if (IsPemroseLamMember(member) && member.HasFireExposure()) Log(log, DocumentText::OpeningsInFire);
}

// Shortens loads that extend beyond the member, and deletes and logs those that lie beyond it altogether. After a file
// was opened, the bearing lengths aren't known until the next design. So a load that lies only on the last bearing may
// be deleted, too.
void FitLoadsToMember(WMember& member, MErrorArray& log) {
  constexpr int LoadsInNoPlane = 7947;
  struct Before {
    const WLoad* load;
    std::string name;
    bool inPlane;
  };
  std::vector<Before> before;
  for (const WLoad* load : member.GetAllLoads()) before.push_back({load, load->GetName(), load->IsInPlane()});
  const bool hasPlane = member.data.usage == Usage::WallPanel && member.IsCLT();
  for (const bool defaultLoads : {true, false}) member.PrepareLoads({.markedOnly = defaultLoads});
  const WLoadArray kept = member.GetAllLoads();
  std::string beyond, misdirected;
  for (const auto& [load, name, inPlane] : before) {
    if (kept.IndexOf(load) >= 0) continue;
    std::string& names = inPlane && !hasPlane ? misdirected : beyond;
    AppendName(names, name);
  }
  for (const auto& [names, text] :
       {std::pair<std::string, int>{beyond, DocumentText::LoadsBeyondMember}, {misdirected, LoadsInNoPlane}})
    if (!names.empty()) log.LogErrorText(ErrorCode::Unspecified, Format(LoadText(text), names));
}

// True for joists and studs that are closer than forms accept, as in a damaged file. They would carry no area loads.
// The framing of a whole building has single studs without a spacing, so only Membrix checks this.
bool LacksSpacing(const WMember& member) {
  const Usage usage = member.data.usage;
  const bool isSpaced = usage == Usage::FloorJoist || usage == Usage::RoofJoist || usage == Usage::WallStud;
  return RunningProgram == ProgramId::Membrix && isSpaced && !(member.GetSpacing() > Millimetres(37.99f));
}

// Checks that the member can be designed, and removes loads that it can't have, such as those beyond its end. Returns
// the number of the text that says why the member can't be designed, or 0.
int PrepareMember(MemberContent& content, RunKind kind, MErrorArray& log) {
  constexpr int SpacingIsMissing = 7949;
  WMember& member = content.GetMember();
  if (!CanRun(content)) return DocumentText::NothingToDesign;
  if (IsTable(kind) && HasChangingDepth(member)) return DocumentText::NoTableOfChangingDepth;
  if (!IsTable(kind) && BearingsOverlap(member)) return DocumentText::BearingsOverlap;
  if (member.beam && !PlaceReinforcedOpening(member, WindowPlacement::Place)) return DocumentText::NoRoomForWindow;
  if (IsCanada() && member.IsCLT() && !content.settings.gravity.IsCodeEditionAtLeast(2014) &&
      !GetEdition().skipRunPrecheck)
    return DocumentText::NoPanelsIn2009;
  if (!IsTable(kind) && LacksSpacing(member)) return SpacingIsMissing;
  if (kind == RunKind::WebHoleTable && member.GetTotalLength() <= 0) return DocumentText::WebHoleTableNeedsLength;
  FitLoadsToMember(member, log);
  return 0;
}

RunOutcome MakeTable(WMember& member, RunKind kind, const WSSettings& settings, const RunProgress& progress) {
  bool cancelled = false;
  const TableProgress watch = [&](int done, int total) {
    cancelled = progress && !progress(done, total);
    return !cancelled;
  };
  const DesignSettings design = GetDesignSettings(settings);
  const WebHoleTableOptions holes{settings.preferences.RoundWebholeTable, settings.preferences.DuctWebholeTable,
                                  settings.preferences.WebHoleTableMaximumSpan};
  const bool made = kind == RunKind::SpanTable ? GenerateSpanTable(member, design, watch)
                                               : GenerateWebHoleTable(member, design, holes, watch);
  return cancelled ? RunOutcome::Cancelled : made ? RunOutcome::Done : RunOutcome::NoSection;
}

RunOutcome Design(MemberContent& content, const WSSettings& settings, MErrorArray& log) {
  DesignSettings design = GetDesignSettings(settings);
  design.ownWeightPart = content.ownWeightPart;
  const DesignOutcome outcome = DesignMember(content.GetMember(), design, log);
  if (outcome != DesignOutcome::Refused) FindRemedies(content.GetMember(), design);
  switch (outcome) {
    case DesignOutcome::Designed: return RunOutcome::Done;
    case DesignOutcome::NoSection: return RunOutcome::NoSection;
    case DesignOutcome::Refused: break;
  }
  return RunOutcome::Refused;
}

// Builds the reports. A search that finds no section also gets a report, which says so.
void BuildReports(RunResults& results, const RunPlace& place) {
  if (!results.member || (results.kind == RunKind::Check && !results.HasResults())) return;
  const std::string named = place.title.empty() ? place.documentPath : place.title + GetExtension(place.documentPath);
  const ReportInput input(*results.member, results.settings, results.kind, ReportMedium::File, named);
  const auto keep = [&](const Report& report, ResultFile file, ResultsCsv csv) {
    results.texts[static_cast<size_t>(file)] = RenderText(report);
    if (place.withCsv && !IsTable(results.kind)) results.csvTexts[static_cast<size_t>(csv)] = RenderCsv(report);
  };
  keep(BuildMemberReport(input), results.GetMainReport(),
       results.kind == RunKind::Check ? ResultsCsv::DesignCheck : ResultsCsv::DesignResults);
  if (GetProgramId() != ProgramId::ShearWalls)
    keep(BuildAnalysisListing(input), ResultFile::Listing, ResultsCsv::AnalysisResults);
  // After a search, the stored vibration calculation is that of an arbitrary section, so it isn't written.
  if (results.kind != RunKind::Check) return;
  if (const std::string& calculation = results.member->results.vibrationCalculation; !calculation.empty())
    results.texts[static_cast<size_t>(ResultFile::VibrationLog)] =
        WriteDetailedCalculationHeader(named, std::time(nullptr), results.settings.gravity.O86Version) + calculation;
}

}  // namespace

bool BearingsOverlap(const WMember& member) {
  if (!member.beam || member.data.spanType == SpanType::Clear) return false;
  const PerSupport bearings = member.GetEnteredBearingLengths(), locations = member.ComputeSupportLocations();
  for (int span = 0; span < member.GetSpanCount(); ++span) {
    const float taken = (std::max(bearings[span], 0.0f) + std::max(bearings[span + 1], 0.0f)) / 2;
    if (member.GetSpanKind(span) == SpanKind::Ordinary && taken > locations[span + 1] - locations[span]) return true;
  }
  return false;
}

bool RunResults::Passed() const {
  return HasResults() && (IsTable(kind) || member->results.passed);
}

bool RunResults::IsAvailable(ResultFile file) const {
  return file == ResultFile::DiagramData ? diagrams.has_value() : !GetText(file).empty();
}

bool NeedsNoLoad(const MemberContent& content) {
  const WMember& member = content.GetMember();
  const WFireDesign& fire = member.data.fireDesign;
  return IsCanada() && GetEdition().fireMembranes && content.settings.gravity.FireRatingCheck &&
         member.data.usage == Usage::WallStud && fire.membrane != FireMembrane::None && fire.nonLoadBearingWall;
}

bool CanRun(const MemberContent& content) {
  const WMember& member = content.GetMember();
  if (member.GetSpanCount() < 1 || (member.IsColumnLike() && IsNearZero(member.GetLength()))) return false;
  const WLoadArray loads = member.GetAllLoads();  // also contains openings and points of interest, which aren't loads
  const auto isLoad = [](const WLoad* load) { return load->GetMemberLoadType() < WMemberLoadType::PointOfInterest; };
  if (std::ranges::none_of(loads, isLoad) && !NeedsNoLoad(content)) return false;
  return !HasChangingDepth(member) || IsFullyGiven(member);
}

RunKind GetRunKind(const MemberContent& content) {
  const WMember& member = content.GetMember();
  const WSavedPreferencesSettings& preferences = content.settings.preferences;
  const bool hasSpanTables = member.GetMaterialType() == MaterialType::IJoist || GetEdition().spanTablesOfAllMaterials;
  if (hasSpanTables && preferences.IsOptionFor(member.data.usage)) return RunKind::SpanTable;
  const bool hasHoleTables =
      !IsPemroseLamDryBeam(member) || (IsIndustrialSpecies(member) && preferences.RoundWebholeTable);
  if (IsSpecialProductMember(member) && hasHoleTables && preferences.WebholeTableMode) return RunKind::WebHoleTable;
  return member.IsSectionUnknown() ? RunKind::Search : RunKind::Check;
}

RunResults RunMember(MemberContent& content, const WSSettings& application, const RunPlace& place, MErrorArray& log,
                     const RunProgress& progress) {
  UseAllowableStressForIJoists(content, log);
  RunResults results;
  results.settings = SettingsFor(application, content.settings);
  results.kind = GetRunKind(content);
  const AppliedSettings units(results.settings);
  results.marks = {GetDesignMark(content, application)};

  WMember& member = content.GetMember();
  ForgetDesign(member);
  if (const int reason = PrepareMember(content, results.kind, log)) {
    Log(log, reason);
    results.outcome = RunOutcome::Refused;
  } else {
    LogOpeningNotices(member, log);
    results.outcome = IsTable(results.kind) ? MakeTable(member, results.kind, results.settings, progress)
                                            : Design(content, results.settings, log);
  }
  if (results.outcome == RunOutcome::Done || results.outcome == RunOutcome::NoSection) results.member = member.Clone();
  if (results.HasResults() && !IsTable(results.kind)) results.diagrams = member.results.diagrams;
  results.marks.insert(GetDesignMark(content, application));
  // When a document comes to the front, its web holes are placed again. They get the same places, but the stored values
  // may differ by rounding, and so the design mark. The results are still valid then, so they get this mark too.
  if (MemberContent inFront = content; DropHolesThatDoNotFit(inFront.GetMember()).empty())
    results.marks.insert(GetDesignMark(inFront, application));
  BuildReports(results, place);
  ResultStore(content, results.settings.preferences, place).Replace(results, log);
  return results;
}

// Returns the settings for a report about an earlier design. The preferences that a document stores and the limit for
// design ratios affect the design, so they keep the values with which the member was designed.
WSSettings GetReportSettings(const WSSettings& designed, const WSSettings& now) {
  WSSettings joined = designed;
  joined.format = now.format;
  joined.project = now.project;
  joined.company = now.company;
  joined.notes = now.notes;
  joined.preferences = now.preferences;
  static_cast<WSavedPreferencesSettings&>(joined.preferences) = designed.preferences;
  joined.preferences.ResultPercentage = designed.preferences.ResultPercentage;
  return joined;
}

// True if names of load combinations contain lengths, which are written in the units of the run. D+Lc@4.8 names the
// position of a concentrated live load, and "axial loads of e >= 25" the eccentricity of the loads that act.
static bool CombinationsNamePlaces(const WMember& member) {
  const WAnalysis* analysis = member.GetCurrentAnalysis();
  return analysis && std::ranges::any_of(analysis->results, [](const WAnalysisResults& entry) {
           return entry.texts->name.find('@') != std::string::npos ||
                  entry.texts->name.find(" of e ") != std::string::npos;
         });
}

void RenewReports(RunResults& results, const MemberContent& content, const WSSettings& application,
                  const RunPlace& place, MErrorArray& log) {
  const WSSettings now = SettingsFor(application, content.settings);
  const bool named = results.member && results.settings.format.UnitSystem != now.format.UnitSystem &&
                     CombinationsNamePlaces(*results.member);
  if ((!results.member || named) && results.marks.contains(GetDesignMark(content, application))) {
    // After a document was opened, its results consist only of the texts of the reports. Names of load
    // combinations are texts too, and some contain lengths. Texts can't be converted to other units,
    // so in both cases the design is run again.
    MemberContent same = content;
    MErrorArray told;
    results = RunMember(same, application, place, named ? told : log);
    return;
  }
  if (results.member) {
    results.settings = GetReportSettings(results.settings, now);
    const AppliedSettings units(results.settings);
    BuildReports(results, place);
  }
  ResultStore(content, now.preferences, place).ReplaceReports(results, log);
}

RunResults ReadRunResults(const MemberContent& content, const WSSettings& application, const RunPlace& place) {
  RunResults results;
  results.settings = SettingsFor(application, content.settings);
  results.kind = GetRunKind(content);
  ResultStore(content, results.settings.preferences, place).Read(results);
  return results;
}
