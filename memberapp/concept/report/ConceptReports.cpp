#include "memberapp/concept/report/ConceptReports.h"

#include "common/loads/LoadTexts.h"
#include "common/text/NameList.h"
#include "member/records/DesignGroupValues.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/ReportHeader.h"

namespace {

using namespace ConceptText;

constexpr Usage sectionOrder[] = {Usage::RoofJoist, Usage::FloorJoist, Usage::Beam,
                                  Usage::RoofBeam,  Usage::FloorPanel, Usage::RoofPanel,
                                  Usage::Column,    Usage::WallStud,   Usage::WallPanel};
constexpr Usage criticalOrder[] = {Usage::RoofJoist, Usage::FloorJoist, Usage::FloorPanel,
                                   Usage::RoofPanel, Usage::Beam,       Usage::RoofBeam,
                                   Usage::Column,    Usage::WallStud,   Usage::WallPanel};
constexpr Usage fireOrder[] = {Usage::Beam, Usage::RoofBeam, Usage::Column};

// Returns the groups of these kinds that have members.
std::vector<int> ListGroups(const ConceptPlan& plan, std::span<const Usage> kinds) {
  std::vector<int> groups;
  for (Usage kind : kinds)
    for (int slot : plan.groups.Slots([&](const DesignGroupRecord& group) { return group.kind == kind; }))
      if (!GetGroupMembers(plan, slot).empty()) groups.push_back(slot);
  return groups;
}

void WriteTitle(const BuildingDesign& design, const std::string& documentPath, int indent, int title,
                ReportSection& out) {
  WriteListingHeader(design.settings, documentPath, out);
  out.Print("%*s%s%s\n", indent, "", LoadText(title), GetDesignCodeName(design.settings.gravity));
}

void WriteLevelHeading(const ConceptPlan& plan, int level, int heading, ReportSection& out) {
  out.Print(LoadText(heading), level + 1, LoadText(level == plan.GetLevelCount() - 1 ? Roof : Floor));
}

// Prints why a group can't be designed. Returns false if it can.
bool PrintObstacle(const DesignGroupRecord& group, ReportSection& out) {
  if (!group.designed || IsReported(group)) return false;
  const bool panels = group.kind == Usage::FloorPanel || group.kind == Usage::RoofPanel;
  out.Print(LoadText(!group.planar ? GroupNotPlanar : panels ? PanelsOnSlope : ProductsOnSlope), group.name);
  return true;
}

std::string GetSpacingText(const DesignGroupRecord& group) {
  if (group.kind != Usage::WallStud && group.kind != Usage::FloorJoist && group.kind != Usage::RoofJoist) return "";
  const float spacing = InReportUnit(ReportUnit::Size, group.spacing);
  return IsMetric() ? Format(" @%-3.0f", spacing) : Format(" @%4.1f", spacing);
}

// Names of species are longer than their column in a few cases, such as "Western Species".
std::string ShortenName(const std::string& name, size_t most) {
  return CharacterCount(name) > most ? Format("%.*s.", static_cast<int>(most) - 1, name) : name;
}

struct Marks {
  bool stockLength = false, vibration = false;
};

void PrintGroupDesignLine(const BuildingDesign& design, int slot, const GroupOutcome& outcome, Marks& marks,
                          ReportSection& out) {
  const DesignGroupRecord& group = design.plan.groups[slot];
  if (!group.designed) return out.Print("  %-31.31s %s\n", group.name, LoadText(NotDesigned));
  if (PrintObstacle(group, out)) return;
  const bool tooLong = !outcome.withinStockLength && design.settings.preferences.StockLengthWarning;
  const bool lively = IsCanada() && !outcome.withinVibrationLength;
  marks = {marks.stockLength || tooLong, marks.vibration || lively};
  const auto [species, grade] = GetGroupWood(group);
  out.Print("%s%s%-15.15s %-15.15s %-13.13s", tooLong ? "*" : " ", lively ? "#" : " ", group.name, group.materialName,
            ShortenName(species, 13));
  out.Print(CharacterCount(species) < 13 ? "%-12.12s" : " %-11.11s", grade);
  if (!outcome.section) return out.Print("%s\n", LoadText(NoSection));
  out.Print(" %15s%s\n", GetSectionText(*outcome.section, group.kind) + GetSpacingText(group),
            outcome.passed ? "" : LoadText(GivenSectionFails));
}

void PrintLostLoads(const BuildingDesign& design, int level, ReportSection& out) {
  bool headed = false;
  for (const LoadWithoutReceiver& load : design.path.lostLoads) {
    if (load.level != level) continue;
    if (!std::exchange(headed, true)) out.Write(LoadText(LostLoadsHeading));
    out.Print("  %-15.15s %-22.22s%s %s\n", load.name, GetLoadTypeName(load.type), FormatForceToWidth(load.force, 9),
              GetUnitText(ReportUnit::Force));
  }
}

void PrintWarning(int heading, const std::vector<std::string>& members, ReportSection& out) {
  if (members.empty()) return;
  out.Write(LoadText(heading));
  std::string line;
  for (const std::string& member : members) {
    if (CharacterCount(line + member) + 2 > ConceptReportWidth) out.Print("%s\n", std::exchange(line, ""));
    line += "  " + member;
  }
  out.Print("%s\n", line);
}

void PrintWeightlessMembers(const BuildingDesign& design, int level, ReportSection& out) {
  std::vector<std::string> without, elsewhere;
  for (PlanItem member : design.FindWeightlessMembers()) {
    if (design.plan.GetLevel(member) != level) continue;
    const auto found = design.outcomes[level].find(design.plan.GetGroup(member));
    const bool hasSection = found != design.outcomes[level].end() && found->second.section;
    (hasSection ? elsewhere : without).push_back(design.plan.GetName(member));
  }
  PrintWarning(WeightlessHeading, without, out);
  PrintWarning(WeightlessElsewhereHeading, elsewhere, out);
}

void PrintFailedBearings(const BuildingDesign& design, int level, ReportSection& out) {
  std::vector<std::string> failed;
  for (const FailedBearing& bearing : design.failedBearings)
    if (design.plan.GetLevel(bearing.member) == level) failed.push_back(DescribeFailedBearing(design.plan, bearing));
  PrintWarning(FailedBearingsHeading, failed, out);
}

void PrintUncheckedBearings(const BuildingDesign& design, int level, ReportSection& out) {
  std::vector<std::string> unchecked;
  for (const PlanItem member : design.FindUncheckedBearings())
    if (design.plan.GetLevel(member) == level) unchecked.push_back(design.plan.GetName(member));
  PrintWarning(UncheckedBearingsHeading, unchecked, out);
}

void PrintColumnsAlongBeams(const BuildingDesign& design, int level, ReportSection& out) {
  std::string names;
  for (const PlanItem column : design.FindColumnsAlongBeams(level)) AppendName(names, design.plan.GetName(column));
  if (!names.empty()) out.AddParagraph(Format(LoadText(ColumnsAlongBeams), names));
}

void PrintUnevenJoints(const BuildingDesign& design, int level, ReportSection& out) {
  std::string beams;
  for (const UnevenJoint& joint : design.unevenJoints)
    if (design.plan.GetLevel(joint.beam) == level)
      AppendName(beams, Format("%s (%s %s on %s)", design.plan.GetName(joint.beam), FormatSizeText(joint.length),
                               GetUnitText(ReportUnit::Size), design.plan.GetName(joint.column)));
  if (!beams.empty()) out.AddParagraph(Format(LoadText(UnevenJoints), beams));
}

void PrintSuggestedSections(const BuildingDesign& design, ReportSection& out) {
  Marks marks;
  const std::vector<int> groups = ListGroups(design.plan, sectionOrder);
  for (int level = design.plan.GetLevelCount() - 1; level >= 0; --level) {
    WriteLevelHeading(design.plan, level, LevelSections, out);
    out.AddRule('=', ConceptReportWidth);
    for (int group : groups)
      if (const auto found = design.outcomes[level].find(group); found != design.outcomes[level].end())
        PrintGroupDesignLine(design, group, found->second, marks, out);
    PrintLostLoads(design, level, out);
    PrintWeightlessMembers(design, level, out);
    PrintFailedBearings(design, level, out);
    PrintUncheckedBearings(design, level, out);
    PrintColumnsAlongBeams(design, level, out);
    PrintUnevenJoints(design, level, out);
    out.AddRule('=', ConceptReportWidth);
  }
  if (marks.stockLength) out.Print("%s\n", LoadText(BeyondStockLength));
  if (marks.vibration) out.Print("%s\n", LoadText(BeyondVibrationLength));
  out.Write("\n");
}

std::string DescribeCriterion(const GoverningCheck& governing) {
  return GetCriterionText(governing.criterion) + (governing.inFire ? "(f)" : "");
}

void PrintCriticalMembers(const BuildingDesign& design, ReportSection& out) {
  out.Write(LoadText(CriticalHeading) + LoadText(CriticalColumns));
  out.AddRule('=', ConceptReportWidth);
  for (int slot : ListGroups(design.plan, criticalOrder)) {
    const DesignGroupRecord& group = design.plan.groups[slot];
    const GroupOutcome& outcome = design.GetOutcome(slot);
    if (PrintObstacle(group, out) || (group.designed && !outcome.section && !outcome.failed)) continue;
    out.Print("  %-15.15s ", group.name);
    if (!group.designed)
      out.Print(LoadText(CriticalNotDesigned), group.name);
    else if (outcome.failed)
      out.Write(LoadText(NoCriticalSection));
    else
      out.Print("%-15.15s %-20.20s %s %s", outcome.criticalMember, DescribeCriterion(outcome.governing),
                outcome.governing.ratio > 0 ? FormatRatio(outcome.governing.ratio, 7) : "      -",
                outcome.passed ? " " : LoadText(GivenSectionFails));
    out.Write("\n");
  }
  for (const int slot : ListGroups(design.plan, criticalOrder))
    if (const auto found = design.explanations.find(slot); found != design.explanations.end())
      out.AddParagraph(Format("  %s: %s", design.plan.groups[slot].name, found->second));
  out.Write("\n");
}

std::string DescribeFireResistance(const DesignGroupRecord& group, const GroupOutcome& outcome) {
  if (!CanHaveFireDesign(group)) return LoadText(NoFireRatingOfPlies);
  if (group.fireExposure == 0) return LoadText(NoFireRating);
  if (outcome.fireResistance >= UnlimitedFireMinutes) {  // the run only checked the required duration of the fire
    const bool lasts = outcome.passed || (outcome.passesInFire && outcome.fireRatio <= 1);
    return Format("%-15.15s %4d%12.1f%11s%11s", outcome.criticalFireMember, group.fireExposure, group.fireDuration,
                  Format("%s %.1f", lasts ? ">=" : "<", group.fireDuration),
                  outcome.fireRatio > 0 ? FormatRatio(outcome.fireRatio, 7) : "-");
  }
  if (outcome.fireResistance <= NotChecked)
    return Trim(LoadText(group.kind == Usage::Column ? FireAxialFailure : FireBendingFailure));
  return Format("%-15.15s %4d%12.1f%11.1f%11.2f", outcome.criticalFireMember, group.fireExposure, group.fireDuration,
                outcome.fireResistance, group.fireDuration / outcome.fireResistance);
}

void PrintFireResistanceValues(const BuildingDesign& design, ReportSection& out) {
  out.Write(LoadText(FireHeading) + LoadText(FireColumns1) + LoadText(FireColumns2));
  out.AddRule('=', ConceptReportWidth);
  for (int slot : ListGroups(design.plan, fireOrder))
    if (const GroupOutcome& outcome = design.GetOutcome(slot); outcome.section)
      out.Print("  %-15.15s %s\n", design.plan.groups[slot].name,
                DescribeFireResistance(design.plan.groups[slot], outcome));
  out.Write("\n");
}

// Returns the ratio of a bearing. I-joists have no resistance at all on bearings that are shorter than their maker
// allows.
std::string DescribeBearingRatio(float ratio, const MaterialEntry* material) {
  const bool isTooShort = ratio >= NoResistance && material && material->materialType == MaterialType::IJoist;
  return isTooShort ? LoadText(TooShort) : Trim(FormatRatio(ratio));
}

std::string DescribeBearingRatio(float ratio, const ConceptPlan& plan, PlanItem member) {
  return DescribeBearingRatio(ratio, FindGroupMaterial(plan.groups[plan.GetGroup(member)]));
}

// Returns the ratios for the columns of the table, and the name of the governing criterion. If the governing ratio has
// no column, it is written behind this name.
std::string DescribeRatios(const SizedMember& sized) {
  std::string text;
  for (float ratio : sized.ratios) text += ratio > 0.001f ? Format("%5.2f ", ratio) : "   -  ";
  if (sized.passed && sized.failedBearing.ratio > 0)
    return text + LoadText(BearingCriterion) + (sized.failedBearing.inFire ? "(f) " : " ") +
           DescribeBearingRatio(sized.failedBearing.ratio, sized.section->GetMaterial()) + LoadText(GivenSectionFails);
  text += DescribeCriterion(sized.governing);
  if (sized.governing.ratio > 0 && std::ranges::count(sized.ratios, sized.governing.ratio) == 0)
    text += Format(" %.2f", sized.governing.ratio);
  return sized.passed ? text : text + LoadText(GivenSectionFails);
}

// Returns the first column of a line. A name that is too long gets a line of its own, since several
// members might look alike if it were cut.
std::string GetNameColumn(const std::string& name) {
  constexpr int width = 8;
  return CharacterCount(name) < width ? Format("%-8s", name) : Format("%s\n%8s", name, "");
}

std::string MakeMemberLine(const BuildingDesign& design, const SizedTask& member) {
  const auto& [task, sized] = member;
  const DesignGroupRecord& group = design.plan.groups[task.record.group];
  // Results are listed by group or by member. If they are listed by group, and no section passes for the whole group,
  // the ratios of a section that suits only this member would be misleading.
  const bool hasSection = sized->section && (design.ListsOwnSections() || !design.GetOutcome(task.record.group).failed);
  const std::string result = hasSection ? DescribeRatios(*sized) : LoadText(NoSection);
  if (!design.ListsOwnSections()) return Format("%-15.15s%-15.15s%s", task.record.name, group.name, result);
  if (!sized->section) return Format("%s%-12.12s %s", GetNameColumn(task.record.name), group.name, result);
  const float length =
      task.record.locations[task.record.spanCount] / std::cos(task.record.slopeAngle / RadiansToDegrees(1));
  const std::string size = Format("%sx%.2f%s", GetSectionText(*sized->section, group.kind),
                                  InReportUnit(ReportUnit::Length, length), IsMetric() ? "m" : "'");
  return Format("%s%-12.12s %-18s%s", GetNameColumn(task.record.name), group.name, size, result);
}

// Prints the results of all members on a level. Returns true if one of the lines is about a
// joist that isn't at the edge of its area.
bool PrintMemberLines(const BuildingDesign& design, int level, ReportSection& out) {
  bool hasInnerJoist = false;
  for (SizedTasks member : design.GetMembers()) {
    if (member.front().task.record.level != level) continue;
    std::string last;
    for (const SizedTask* listed : SelectListedTasks(design, member)) {
      const std::string line = Trim(MakeMemberLine(design, *listed));
      if (std::exchange(last, line) != line) out.Print("%s\n", line);
      if (listed->task.side || listed->task.item.kind != PlanItemKind::JoistArea) continue;
      out.Print(LoadText(InnerJoistPlace), DescribeJoistPlace(design.plan, listed->task));
      hasInnerJoist = true;
    }
  }
  return hasInnerJoist;
}

}  // namespace

std::vector<const SizedTask*> SelectListedTasks(const BuildingDesign& design, SizedTasks member) {
  std::vector<const SizedTask*> listed;
  if (!IsReported(design.plan.groups[member.front().task.record.group])) return listed;
  const SizedTask& governing = FindGoverningTask(member);
  for (const SizedTask* one : {FindOuterJoist(member, JoistSide::First), governing.task.side ? nullptr : &governing,
                               FindOuterJoist(member, JoistSide::Second)})
    if (one && one->sized) listed.push_back(one);
  return listed;
}

static std::string ListRatios(const ConceptPlan& plan, const WeakMembers::Ratios& members) {
  std::string names;
  for (const auto& [member, ratio] : members)
    AppendToList(names, Format("%s (%s)", plan.GetName(member), DescribeBearingRatio(ratio, plan, member)));
  return names;
}

std::vector<std::string> DescribeWeakMembers(const ConceptPlan& plan, const WeakMembers& weak) {
  std::vector<std::string> texts;
  for (const auto& [text, members] : {std::pair(int(JoistsOnTopNote), &weak.belowHangingJoists),
                                      {WideJoistsNote, &weak.belowWideJoists},
                                      {MeetingJoistsNote, &weak.meetingJoists},
                                      {WiderBeamsNote + (weak.belowWiderBeams.size() > 1), &weak.belowWiderBeams},
                                      {CornerColumnsNote + (weak.belowCorners.size() > 1), &weak.belowCorners}})
    if (!members->empty()) texts.push_back(Format(LoadText(text), ListRatios(plan, *members)));
  return texts;
}

// Returns the notes on the sections that suit each member alone.
static std::vector<std::string> DescribeOwnSections(const BuildingDesign& design) {
  std::vector<std::string> texts = DescribeWeakMembers(design.plan, design.weakAlone);
  std::string apart;
  for (const PlanItem member : design.weakAlone.apartFromSnow) AppendName(apart, design.plan.GetName(member));
  if (!apart.empty()) texts.push_back(Format(LoadText(ApartFromSnowNote), apart));
  if (!design.failedAlone.empty())
    texts.push_back(Format(LoadText(OwnSectionsNote), ListRatios(design.plan, design.failedAlone)));
  return texts;
}

std::string DescribeFailedBearing(const ConceptPlan& plan, const FailedBearing& bearing) {
  return Format("%s (%s%s)", plan.GetName(bearing.member),
                DescribeBearingRatio(bearing.worst.ratio, plan, bearing.member),
                bearing.worst.inFire ? LoadText(InFire) : "");
}

std::string DescribeJoistPlace(const ConceptPlan& plan, const MemberTask& joist) {
  const JOISTAREA& area = plan.joistAreas[joist.item.slot];
  const auto [from, to] = GetJoistSideCorners(area, JoistSide::First);
  return Format(LoadText(FromSide), InReportUnit(ReportUnit::Length, joist.offset), GetUnitText(ReportUnit::Length),
                GetGridpointName(plan, area.corners[from]), GetGridpointName(plan, area.corners[to]));
}

std::string WriteResultsByGroup(const BuildingDesign& design, const std::string& documentPath) {
  constexpr int enduranceMethod = 1;
  ReportSection out;
  WriteTitle(design, documentPath, 20, GroupTitle, out);
  PrintSuggestedSections(design, out);
  PrintCriticalMembers(design, out);
  const WGravityDesignSettings& gravity = design.settings.gravity;
  if (IsUSA() && gravity.FireRatingCheck && gravity.FireMethod == enduranceMethod)
    PrintFireResistanceValues(design, out);
  PrintPlanInput(design.plan, out);
  PrintGroupCriteria(design, out);
  PrintConceptDesignNotes(design, out);
  return RenderText(out);
}

std::string WriteResultsByMember(const BuildingDesign& design, const std::string& documentPath) {
  const bool byGroup = !design.ListsOwnSections();
  ReportSection out;
  WriteTitle(design, documentPath, 15, byGroup ? ByGroupTitle : IndividualTitle, out);
  bool hasInnerJoist = false;
  for (int level = design.plan.GetLevelCount() - 1; level >= 0; --level) {
    WriteLevelHeading(design.plan, level, LevelMembers, out);
    out.Write(LoadText(byGroup ? ByGroupColumns : IndividualColumns));
    out.AddRule('=', ConceptReportWidth + !byGroup);
    hasInnerJoist |= PrintMemberLines(design, level, out);
    out.AddRule('=', ConceptReportWidth);
  }
  out.Write(LoadText(DesignNotes));
  int number = 0;
  for (int note : {ByGroupNote, RatiosNote, UnloadedNote, AreaTwiceNote, InnerJoistsNote, DetailsNote})
    if ((note != ByGroupNote || byGroup) && (note != InnerJoistsNote || hasInnerJoist))
      out.Print("%2d. %s", ++number, LoadText(note));
  for (const std::string& text : DescribeOwnSections(design)) out.AddParagraph(Format("%2d. %s", ++number, text));
  return RenderText(out);
}
