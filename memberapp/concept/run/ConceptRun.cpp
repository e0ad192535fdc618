#include "memberapp/concept/run/ConceptRun.h"

#include <set>

#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/PlanNames.h"
#include "memberapp/concept/report/ConceptFindings.h"
#include "memberapp/concept/report/ConceptReports.h"
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/concept/run/GroupRemedies.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/report/ReportText.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"

namespace {

constexpr ResultFile reports[] = {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing};

void Log(MErrorArray& log, const std::string& text) {
  log.LogErrorText(ErrorCode::Unspecified, text);
}

void LogNames(MErrorArray& log, int pattern, const std::set<std::string>& names) {
  if (!names.empty()) Log(log, Format(LoadText(pattern), JoinNames({names.begin(), names.end()})));
}

void LogFailingGroups(const BuildingDesign& design, MErrorArray& log) {
  std::set<std::string> failing;
  std::string reasons;
  for (SizedTasks member : design.GetMembers()) {
    const auto& [task, sized] = FindGoverningTask(member);
    const DesignGroupRecord& group = design.plan.groups[task.record.group];
    if (sized && IsReported(group) && !(sized->passed && design.GetOutcome(task.record.group).passed))
      if (failing.insert(group.name).second)
        if (const auto found = design.explanations.find(task.record.group); found != design.explanations.end())
          reasons += Format("\n%s: %s", group.name, found->second);
  }
  if (!failing.empty())
    Log(log, Format(LoadText(ConceptText::GroupsFail), JoinNames({failing.begin(), failing.end()})) + reasons);
  for (int slot : design.plan.groups.Slots())
    if (const GroupOutcome& outcome = design.GetOutcome(slot); outcome.fireRatingLowered)
      Log(log,
          Format(LoadText(ConceptText::FireRatingLowered), design.plan.groups[slot].name, outcome.criticalFireMember,
                 std::floor(outcome.fireResistance), design.plan.groups[slot].fireDuration));
}

// True if a beam fails in bearing on a column of this group, or the foot of such a column fails on a beam.
bool HasFailedBearing(const BuildingDesign& design, int columns) {
  return std::ranges::any_of(design.failedBearings, [&](const FailedBearing& bearing) {
    return design.plan.GetGroup(bearing.member) == columns ||
           (bearing.member.kind == PlanItemKind::Beam && bearing.support.group == columns);
  });
}

// True if a column of this group fails if the load of its beams is eccentric along its width.
bool FailsAlongWidth(const BuildingDesign& design, int columns) {
  const auto isOfGroup = [&](const auto& column) { return design.plan.GetGroup(column.first) == columns; };
  return std::ranges::any_of(design.weak.belowWiderBeams, isOfGroup) ||
         std::ranges::any_of(design.weak.belowCorners, isOfGroup);
}

// Returns a text for the column groups that have no section large enough for the beams on them or for the bearings of
// their feet, although the design may choose the section. It names a material with which all of them pass.
std::string DescribeSmallColumns(const BuildingDesign& design) {
  std::string text;
  for (const int slot : design.plan.groups.Slots()) {
    const DesignGroupRecord& group = design.plan.groups[slot];
    const bool isFixed = group.widthFrom > 0 && AreEqual(group.widthFrom, group.widthTo) && group.depthFrom > 0 &&
                         AreEqual(group.depthFrom, group.depthTo);
    const bool fails = HasFailedBearing(design, slot) || FailsAlongWidth(design, slot);
    if (group.kind != Usage::Column || !group.designed || isFixed || !fails) continue;
    text += " " + Format(LoadText(ConceptText::LargerColumnsNeeded), group.name);
    if (!MayDesignAgain(design.plan)) {
      text += " " + LoadText(ConceptText::UntriedColumnMaterials);
      continue;
    }
    const std::string materials =
        FindOtherMaterials(design.plan, design.settings, slot, 1, [&](const ConceptPlan& changed) {
          MErrorArray ofTrial;
          const ConceptProgress none;  // the trial keeps a reference to it
          BuildingDesign trial(changed, design.settings, ofTrial, none);
          return trial.FindSections(ConceptText::SizingGroups) && !trial.GetOutcome(slot).failed &&
                 !HasFailedBearing(trial, slot) && !FailsAlongWidth(trial, slot);
        });
    if (!materials.empty()) text += " " + Format(LoadText(ConceptText::LargerColumnMaterials), materials);
  }
  return text;
}

void LogFailedBearings(const BuildingDesign& design, MErrorArray& log) {
  std::vector<FailedBearing> worstFirst = design.failedBearings;
  std::ranges::stable_sort(worstFirst, std::greater(), [](const FailedBearing& one) { return one.worst.ratio; });
  std::vector<std::string> failed;
  std::set<std::string> lengths;  // columns with the bearing lengths that beams have on them
  for (const FailedBearing& bearing : worstFirst) {
    failed.push_back(DescribeFailedBearing(design.plan, bearing));
    const MemberTask::Support& below = bearing.support;
    const float length = std::max(below.width, below.loadLength);
    if (bearing.member.kind == PlanItemKind::Beam && below.member.kind == PlanItemKind::Column && length > 0)
      lengths.insert(Format("%s (%s %s)", design.plan.GetName(below.member), FormatSizeText(length),
                            GetUnitText(ReportUnit::Size)));
  }
  const std::string smallColumns = DescribeSmallColumns(design);
  if (failed.empty()) {
    if (!smallColumns.empty()) Log(log, Trim(smallColumns));
    return;
  }
  std::string text = Format(LoadText(ConceptText::FailedBearingsWarning), JoinNames(failed));
  if (!lengths.empty())
    text += " " + Format(LoadText(ConceptText::BearingOnColumns), JoinNames({lengths.begin(), lengths.end()}));
  if (HasBeamFailingOnBeam(design))
    if (const std::string width = DescribeSufficientWidth(design); !width.empty()) text += " " + width;
  Log(log, text + smallColumns);
}

void LogUncheckedBearings(const BuildingDesign& design, MErrorArray& log) {
  std::set<std::string> unchecked;
  for (PlanItem member : design.FindUncheckedBearings()) unchecked.insert(design.plan.GetName(member));
  LogNames(log, ConceptText::UncheckedBearingsWarning, unchecked);
}

void LogMissingLoads(const BuildingDesign& design, MErrorArray& log) {
  std::set<std::string> lost, weightless;
  for (const LoadWithoutReceiver& load : design.path.lostLoads) lost.insert(load.name);
  for (PlanItem member : design.FindWeightlessMembers()) weightless.insert(design.plan.GetName(member));
  LogNames(log, ConceptText::LostLoadsWarning, lost);
  LogNames(log, ConceptText::WeightlessWarning, weightless);
}

// The joists of an area whose corners lie in no common plane can't be designed. The whole group of the area then gets
// no section, since one for its other areas might be too weak here. So the message names the group, too.
void LogBentAreas(const BuildingDesign& design, MErrorArray& log) {
  std::set<std::string> areas, groups;
  for (int slot : design.bentAreas) {
    const JOISTAREA& area = design.plan.joistAreas[slot];
    if (!design.plan.groups[area.group].designed) continue;
    areas.insert(area.name);
    groups.insert(design.plan.groups[area.group].name);
  }
  if (areas.empty()) return;
  Log(log, Format(LoadText(ConceptText::AreasNotPlanar), JoinNames({areas.begin(), areas.end()})) + " " +
               Format(LoadText(ConceptText::GroupsOfBentAreas), JoinNames({groups.begin(), groups.end()})));
}

// True if no design group has a section yet, as before the first run of a plan.
bool IsWithoutSections(const ConceptPlan& plan) {
  return plan.groups.Find([](const DesignGroupRecord& group) { return group.depth > 0; }) == NoSlot;
}

void LogWarnings(const BuildingDesign& design, MErrorArray& log) {
  LogBentAreas(design, log);
  std::set<std::string> leaning;
  for (SizedTasks member : design.GetMembers())
    for (const auto& [task, sized] : member)
      if (design.LeansUnchecked(task)) leaning.insert(design.plan.GetName(task.item));
  LogNames(log, ConceptText::LeaningWarning, leaning);
  LogFailingGroups(design, log);
  LogFailedBearings(design, log);
  LogUncheckedBearings(design, log);
  for (const std::string& finding : DescribeUrgentFindings(design)) Log(log, finding);
  LogMissingLoads(design, log);
}

void KeepResults(const BuildingDesign& design, ConceptResults& results) {
  results.baseReactions = design.path.baseReactions;
  results.lostLoads = design.path.lostLoads;
  results.weightless = design.FindWeightlessMembers();
  for (SizedTasks member : design.GetMembers()) {
    for (const SizedTask* listed : SelectListedTasks(design, member)) {
      const auto& [task, sized] = *listed;
      const Usage kind = design.plan.GetGroupKind(task.record.group);
      results.members.push_back({task.item, task.side, sized->section ? GetSectionText(*sized->section, kind) : "",
                                 sized->governing, sized->ratios, sized->failedBearing.ratio, sized->passed});
    }
  }
}

std::string GetMarksPath(const ConceptContent& content, const WSSettings& application,
                         const std::string& documentPath) {
  return GetDesignMarksPath(DocumentKind::Concept, documentPath,
                            {application.preferences.SaveFilesInProjectFolder, content.guid});
}

std::string GetReportPath(const ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                          ResultFile file) {
  return ResultFileName(DocumentKind::Concept, file, documentPath,
                        {application.preferences.SaveFilesInProjectFolder, content.guid});
}

std::string DescribeWriteFailure(ResultFile file, const std::string& path, FileError::Cause cause) {
  using namespace ConceptText;
  using enum FileError::Cause;
  if (file != ResultFile::Listing) return Format(LoadText(CannotOpenFile), path);
  const int reason = cause == NotFound       ? ListPathInvalid
                     : cause == AccessDenied ? ListNotAccessed
                     : cause == DiskFull     ? ListDiskFull
                                             : ListUnspecifiedError;
  return Format("%s '%s'.\n%s", LoadText(ListNotOpened), path, Trim(LoadText(reason)));
}

bool IsFreeToRun(const ConceptContent& content, MErrorArray& log) {
  const std::string obstacle = FindRunObstacle(content);
  if (!obstacle.empty()) Log(log, obstacle);
  return obstacle.empty();
}

// True if live loads add up to more than 100 psf anywhere. US: load combinations may reduce live load to a half when
// another variable load is the main one, but not if the live load exceeds this limit (ASCE 7 2.3.1). This is checked in
// the plan, because beams and columns only get line loads and forces.
bool IsHeavilyUsed(const ConceptPlan& plan) {
  const float limit = Psf(100) * 1.00001f;
  for (int level = 0; level < plan.GetLevelCount(); ++level) {
    std::vector<int> live = plan.GetSlots(PlanItemKind::Load, level);
    std::erase_if(live, [&](int slot) {
      const WMemberLoadType type = LoadTypeIndex(plan.loads[slot].loadType);
      return plan.loads[slot].pointCount < 3 ||
             (type != WMemberLoadType::Live && type != WMemberLoadType::StorageLiveUS);
    });
    const auto outline = [&](int slot) { return plan.GetGridPoints(plan.GetPoints({PlanItemKind::Load, slot})); };
    for (int slot : live) {
      float sum = 0;
      for (int other : live)
        if (other == slot || ConvexPolygonsOverlap(outline(slot), outline(other)))
          sum += plan.loads[other].startMagnitude;
      if (sum > limit) return true;
    }
  }
  return false;
}

WSSettings GetRunSettings(const ConceptContent& content, const WSSettings& application, MErrorArray& log) {
  WSSettings settings = SettingsFor(application, content.settings);
  if (IsUSA() && settings.gravity.IsLRFD() && settings.analysis.LRFDUsePt5Live && IsHeavilyUsed(content.plan)) {
    settings.analysis.LRFDUsePt5Live = false;
    Log(log, LoadText(ConceptText::WholeLiveLoad));
  }
  return settings;
}

// Canada: true if the building has CLT panels, for which the standard has no rules before 2014.
bool HasPanelsWithoutRules(const ConceptContent& content) {
  if (!IsCanada() || content.settings.gravity.IsCodeEditionAtLeast(2014) || GetEdition().skipRunPrecheck) return false;
  return std::ranges::any_of(content.plan.groups.Slots(), [&](int slot) {
    const DesignGroupRecord& group = content.plan.groups[slot];
    return group.designed && FindGroupMaterial(group)->materialType == MaterialType::CLT &&
           !GetGroupMembers(content.plan, slot).empty();
  });
}

const SizedTask& ChooseTask(const BuildingDesign& design, SizedTasks tasks, const TakeOverOptions& options) {
  // A joist that runs across a slope is tilted to its side. The design of the building refuses some kinds of sections
  // for it, such as I-joists, since their checks don't cover this. Then this function returns the tilted joist, so that
  // the document that is made from it refuses the section too. The same joist is also designed upright for load
  // combinations with wind. That design may have passed, so it must not be returned instead.
  for (const SizedTask& one : tasks)
    if (design.LeansUnchecked(one.task)) return one;
  const SizedTask& governing = FindGoverningTask(tasks);
  if (governing.task.item.kind != PlanItemKind::JoistArea) return governing;
  const JOISTAREA& area = design.plan.joistAreas[governing.task.item.slot];
  if (!governing.task.side && options.takesInnerJoist &&
      options.takesInnerJoist(
          Format(LoadText(ConceptText::AskInnerJoist), area.name, DescribeJoistPlace(design.plan, governing.task))))
    return governing;
  const SizedTask* outer = FindOuterJoist(tasks, area.cornerCount == 4 ? options.side : JoistSide::First);
  return outer ? *outer : governing;
}

}  // namespace

bool CanRunConcept(const ConceptContent& content) {
  const ConceptPlan& plan = content.plan;
  return (!plan.beams.IsEmpty() || !plan.joistAreas.IsEmpty() || !plan.GetSlots(PlanItemKind::Wall).empty()) &&
         (!plan.loads.IsEmpty() || !content.settings.analysis.ManualSelfWeight);
}

std::string FindRunObstacle(const ConceptContent& content) {
  ConceptPlan plan = content.plan;
  UpdatePlanSupports(plan);
  if (const auto fault = ValidateConceptPlan(plan)) return fault->Describe(plan, ConceptText::NotSupported);
  if (std::string missing = CheckGroupMaterials(plan); !missing.empty()) return missing;
  if (HasPanelsWithoutRules(content)) return LoadText(DocumentText::NoPanelsIn2009);
  for (int slot : plan.groups.Slots()) {
    const DesignGroupRecord& group = plan.groups[slot];
    const PlanItemKind kind = GetPlanItemKind(group.kind);
    if ((kind == PlanItemKind::Wall || kind == PlanItemKind::JoistArea) && GetCarriedWidth(group) < GetPlanResolution())
      return Format(LoadText(ConceptText::NoSpacing), group.name);
  }
  const PlanIndex index(plan);
  for (int slot : plan.GetSlots(PlanItemKind::Wall))
    if (const auto obstruction = FindVerticalSupport(index, plan.verticals[slot]).obstruction)
      return Format(LoadText(ConceptText::RunObstructed), plan.GetName(*obstruction), plan.verticals[slot].name);
  return {};
}

ConceptResults RunConcept(ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                          MErrorArray& log, const ConceptProgress& progress) {
  const WSSettings settings = GetRunSettings(content, application, log);
  const AppliedSettings units(settings);
  ConceptResults results;
  results.settings = SettingsFor(application, content.settings);
  results.outcome = RunOutcome::Refused;
  if (!IsFreeToRun(content, log)) return results;

  const bool isFirstRun = IsWithoutSections(content.plan);
  BuildingDesign design(content.plan, settings, log, progress);
  if (!design.SizeGroups(ConceptText::SizingGroups) || !design.Tell(ConceptText::WritingResults)) {
    Log(log, LoadText(ConceptText::DesignIncomplete));
    results.outcome = RunOutcome::Cancelled;
    return results;
  }
  results.outcome = RunOutcome::Done;
  design.ExplainGroups();
  design.StoreOutcomes(content.plan);
  const auto text = [&](ResultFile file) -> std::string& { return results.texts[static_cast<size_t>(file)]; };
  bool complete = !settings.preferences.MemberResults || design.ListsOwnSections() ||
                  design.CheckMembers(ConceptText::CheckingMembers);
  text(ResultFile::DesignReport) = WriteResultsByGroup(design, documentPath);
  if (complete && settings.preferences.MemberResults)
    text(ResultFile::CheckReport) = WriteResultsByMember(design, documentPath);
  if (settings.preferences.MaterialsList && (complete = complete && design.Tell(ConceptText::CreatingMaterialsList)))
    text(ResultFile::Listing) = WriteConceptMaterials(design, documentPath);
  if (!complete) Log(log, LoadText(ConceptText::DesignIncomplete));
  KeepResults(design, results);
  LogWarnings(design, log);
  if (const std::string grade = isFirstRun ? DescribeSelectGrade(design.plan) : ""; !grade.empty()) Log(log, grade);
  SaveConceptResults(content, application, documentPath, results, log);
  return results;
}

// Deletes old reports first: an old one must not be mistaken for a new report that wasn't made or couldn't be written.
void SaveConceptResults(const ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                        ConceptResults& results, MErrorArray& log) {
  if (documentPath.empty()) return;
  const auto attempt = [&](ResultFile file, const std::string& path, const auto& write) {
    try {
      RemoveFile(path);
      write();
    } catch (const FileError& error) {
      Log(log, DescribeWriteFailure(file, path, error.cause));
    }
  };
  results.paths = {};
  for (ResultFile file : reports) {
    const std::string path = GetReportPath(content, application, documentPath, file);
    attempt(file, path, [&] {
      if (!results.IsAvailable(file)) return;
      SaveDerivedFile(path, results.GetText(file));
      results.paths[static_cast<size_t>(file)] = path;
    });
  }
  if (const std::string path = GetMarksPath(content, application, documentPath); !path.empty())
    attempt(ResultFile::DesignReport, path, [&] {
      if (!results.marks.empty()) SaveDesignMarks(path, results.marks);
    });
}

ConceptResults ReadConceptResults(const ConceptContent& content, const WSSettings& application,
                                  const std::string& documentPath) {
  ConceptResults results;
  results.settings = SettingsFor(application, content.settings);
  results.marks = ReadDesignMarks(GetMarksPath(content, application, documentPath));
  for (ResultFile file : reports) {
    const std::string path = GetReportPath(content, application, documentPath, file);
    if (path.empty() || !DerivedFileExists(path)) continue;
    try {
      results.texts[static_cast<size_t>(file)] = ReadTextFile(path);
      results.paths[static_cast<size_t>(file)] = path;
    } catch (const FileError&) {
      // An unreadable report counts as missing. The next run writes it again.
    }
  }
  return results;
}

std::optional<MemberContent> TakeOverMember(const ConceptContent& content, const WSSettings& application,
                                            PlanItem member, const TakeOverOptions& options, MErrorArray& log,
                                            const ConceptProgress& progress) {
  const WSSettings settings = GetRunSettings(content, application, log);
  const AppliedSettings units(settings);
  if (!IsFreeToRun(content, log)) return std::nullopt;
  MErrorArray aboutOthers;
  BuildingDesign design(content.plan, settings, aboutOthers, progress);
  const int stage = ConceptText::TransferringLoads;
  if (!design.SizeGroups(stage) || !(design.ListsOwnSections() || design.CheckMembers(stage))) return std::nullopt;
  const std::vector<SizedTasks> members = design.GetMembers();
  const auto found = std::ranges::find(members, member, [](SizedTasks tasks) { return tasks.front().task.item; });
  if (found == members.end()) return std::nullopt;
  if (member.kind == PlanItemKind::JoistArea && std::ranges::count(design.bentAreas, member.slot) > 0)
    Log(log, LoadText(ConceptText::LoadsOfBentArea));
  LogMissingLoads(design, log);
  const auto& [task, sized] = ChooseTask(design, *found, options);
  return design.MakeContent(task, sized);
}
