// Writes the input of the building, for readers of the results who don't have the program.
#include <array>
#include <map>
#include <set>

#include "memberapp/choices/InputRules.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/report/ConceptReports.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "platform/core/StringTable.h"

namespace {

// Returns the greatest distance of the joists that brace the beams of a group. 0: joists far apart brace none of them.
float GetJoistDistance(const BuildingDesign& design, int group) {
  float greatest = 0;
  for (const SizedTasks member : design.GetMembers())
    if (const MemberTask& task = member.front().task; task.record.group == group)
      greatest = std::max(greatest, task.topSupportSpacing);
  return greatest;
}

// Returns a text such as: held along top and bottom. `joistDistance`: as from GetJoistDistance.
std::string DescribeBracing(const DesignGroupRecord& group, float joistDistance) {
  struct Side {
    const char* name;
    float spacing;
  };
  const bool upright = IsUprightGroup(group.kind);
  const float top = group.supportTop == LateralSupport::Continuous ? joistDistance : group.supportTop;
  const auto sides = upright ? std::array{Side{"b", group.supportB}, Side{"d", group.supportD}}
                             : std::array{Side{"top", top}, Side{"bottom", group.supportBottom}};
  std::string held;
  for (const Side& side : sides) {
    if (side.spacing < 0) continue;
    held += (held.empty() ? "held along " : " and ") + std::string(side.name);
    if (side.spacing > 0)
      held += Format(" at least every %s %s", FormatSizeText(side.spacing), GetUnitText(ReportUnit::Size));
  }
  return !held.empty() ? held : upright ? "held at its ends" : "held at supports";
}

std::string DescribeTreatment(const DesignGroupRecord& group) {
  if (group.treatment == Treatment::FireRetardant)
    return Format("fire-retardant (factor %.2f)", group.fireRetardantFactor);
  return group.incised ? "incised" : group.treatment == Treatment::Preservative ? "preservative" : "";
}

std::string DescribeFire(const DesignGroupRecord& group) {
  std::string fire = Format("fire of %.0f min on %d side%s", group.fireDuration, group.fireExposure,
                            group.fireExposure > 1 ? "s" : "");
  if (group.fireProtection != BoardProtection::None) fire += " behind " + GetProtectionLine(group.fireProtection);
  return fire;
}

std::string DescribeConditions(const BuildingDesign& design, const MemberTask& task) {
  const DesignGroupRecord& group = design.plan.groups[task.record.group];
  const bool panel = IsPanelGroup(group.kind);
  std::string conditions;
  const auto add = [&](bool due, std::string text) {
    text = Trim(text);
    if (text.ends_with(';')) text.pop_back();
    if (due && !text.empty()) conditions += (conditions.empty() ? "" : "; ") + text;
  };
  constexpr float usualPermanentLimit = 360;
  add(IsCanada() && group.permanentLimit > 0 && !AreEqual(group.permanentLimit, usualPermanentLimit),
      Format("permanent deflection L/%.0f", group.permanentLimit));
  add(!panel, DescribeBracing(group, GetJoistDistance(design, task.record.group)));
  add(IsUprightGroup(group.kind) && !(AreEqual(group.lengthFactorB, 1) && AreEqual(group.lengthFactorD, 1)),
      Format("Ke %.2f (b), %.2f (d)", group.lengthFactorB, group.lengthFactorD));
  add(!group.dryService, "wet service");
  add(true, DescribeTreatment(group));
  add(group.loadSharing != LoadSharing::None, !IsFramingGroup(group.kind) ? "load sharing among plies"
                                              : IsUSA()                   ? "repetitive members"
                                                                          : "load sharing");
  add(IsUSA() && group.liveLoadsAreConstruction, "live loads during construction");
  add(IsUSA() && group.roofLiveLoadsAreConstruction, "roof live loads during construction");
  add(group.notchEnds != NotchedEnds::None && group.notchDepth > 0,
      Format("notched by %s %s", FormatSizeText(group.notchDepth), GetUnitText(ReportUnit::Size)));
  add(panel && group.panelOrientation == PanelOrientation::AcrossSpan, "outer layers across the span");
  add(panel && group.creepShare > 0, Format("%.0f %% of the live load causes creep", group.creepShare));
  add(design.settings.gravity.FireRatingCheck && group.fireExposure > 0, DescribeFire(group));
  if (group.kind == Usage::FloorJoist) {
    const MemberContent content = design.MakeContent(task);
    const ReportInput input(content.GetMember(), design.settings, RunKind::Check);
    add(true, input.Is(MaterialType::IJoist) ? DescribeIJoistFloor(input) : DescribeFloorAssembly(input));
    if (group.composite && group.composite->action > 0)
      add(true, Format("%.0f %% composite action", 100 * group.composite->action));
  }
  return conditions;
}

// Prints a text that may need several lines. Further lines are indented to the end of the first line's heading.
void PrintWrapped(std::string line, const std::string& text, ReportSection& out) {
  const size_t indent = CharacterCount(line);
  for (const std::string& word : Split(text, ' ')) {
    if (CharacterCount(line + word) >= ConceptReportWidth)
      out.Print("%s\n", std::exchange(line, std::string(indent, ' ')));
    line += " " + word;
  }
  out.Print("%s\n", line);
}

std::string ListGridlines(const ConceptPlan& plan, GridAxis axis) {
  std::vector<int> slots = plan.gridlines.Slots([&](const GRIDLINE& line) { return line.axis == axis; });
  std::ranges::sort(slots, {}, [&](int slot) { return plan.gridlines[slot].position; });
  std::string list;
  for (const int slot : slots)
    list += (list.empty() ? "" : "; ") + GetGridlineName(plan.gridlines[slot]) + " at " +
            FormatPlanLength(plan.gridlines[slot].position);
  return list;
}

std::string ListLevels(const ConceptPlan& plan) {
  std::string list;
  for (int level = 0; level < plan.GetLevelCount(); ++level)
    list += Format("%s%d at %s", level ? "; " : "", level + 1, FormatPlanLength(plan.levels[level]));
  return list;
}

// Returns where a member is, by the names of its gridpoints. A joist area is described by its first and its last joist.
std::string DescribePlace(const ConceptPlan& plan, PlanItem member) {
  const auto points = plan.GetPoints(member);
  const auto line = [&](GRIDPOINT from, GRIDPOINT to) {
    return GetGridpointName(plan, from) + "-" + GetGridpointName(plan, to);
  };
  if (member.kind == PlanItemKind::Column) return GetGridpointName(plan, points.front());
  if (member.kind != PlanItemKind::JoistArea) return line(points.front(), points.back());
  const JOISTAREA& area = plan.joistAreas[member.slot];
  const auto joist = [&](JoistSide side) {
    const auto [from, to] = GetJoistSideCorners(area, side);
    return from == to ? GetGridpointName(plan, area.corners[from]) : line(area.corners[from], area.corners[to]);
  };
  return joist(JoistSide::First) + " to " + joist(JoistSide::Second);
}

void PrintMemberPlaces(const ConceptPlan& plan, int level, ReportSection& out) {
  for (const auto& [kind, heading] : {std::pair(PlanItemKind::JoistArea, "Joists "),
                                      {PlanItemKind::Beam, "Beams  "},
                                      {PlanItemKind::Column, "Columns"},
                                      {PlanItemKind::Wall, "Walls  "}}) {
    std::string list;
    for (const int slot : plan.GetSlots(kind, level))
      list += (list.empty() ? "" : "; ") + plan.GetName({kind, slot}) + " " + DescribePlace(plan, {kind, slot});
    if (!list.empty()) PrintWrapped(Format("  Level %d   %s", level + 1, heading), list, out);
  }
}

// Prints the elevations of gridpoints that are higher or lower than their level.
void PrintHeights(const ConceptPlan& plan, int level, ReportSection& out) {
  std::map<std::string, std::string> points;
  for (const int slot : plan.elevations.Slots()) {
    const GRIDPOINT point = plan.elevations[slot].point;
    const std::string height = FormatPlanLength(plan.GetGridpointElevation(point, level));
    if (height != FormatPlanLength(plan.levels[level])) points[height] += GetGridpointName(plan, point) + " ";
  }
  std::string list;
  for (const auto& [height, names] : points) list += (list.empty() ? "" : "; ") + names + "at " + height;
  if (!list.empty()) PrintWrapped(Format("  Level %d   Heights", level + 1), list, out);
}

std::string DescribeLimit(float limit) {
  return limit > 0 ? Format("L/%.0f", limit) : "-";
}

}  // namespace

void PrintGroupCriteria(const BuildingDesign& design, ReportSection& out) {
  out.Write(LoadText(ConceptText::CriteriaHeading));
  out.AddRule('=', ConceptReportWidth);
  std::set<int> told;
  for (const SizedTasks member : design.GetMembers()) {
    const MemberTask& task = member.front().task;
    const DesignGroupRecord& group = design.plan.groups[task.record.group];
    if (!group.designed || !told.insert(task.record.group).second) continue;
    PrintWrapped(
        Format("  %-15.15s %-7s%-7s", group.name, DescribeLimit(group.liveLimit), DescribeLimit(group.totalLimit)),
        DescribeConditions(design, task), out);
  }
  out.Write("\n");
}

void PrintPlanInput(const ConceptPlan& plan, ReportSection& out) {
  out.Write(LoadText(ConceptText::InputHeading));
  out.AddRule('=', ConceptReportWidth);
  PrintWrapped("  Gridlines", ListGridlines(plan, GridAxis::NorthSouth), out);
  PrintWrapped("           ", ListGridlines(plan, GridAxis::EastWest), out);
  PrintWrapped("  Levels   ", ListLevels(plan), out);
  for (int level = plan.GetLevelCount() - 1; level >= 0; --level) {
    PrintHeights(plan, level, out);
    PrintMemberPlaces(plan, level, out);
    for (const int slot : plan.GetSlots(PlanItemKind::Load, level)) {
      std::string places;
      for (const GRIDPOINT point : plan.GetPoints({PlanItemKind::Load, slot}))
        places += (places.empty() ? "" : " ") + GetGridpointName(plan, point);
      out.Print("  Level %d   %s, on %s\n", level + 1, GetLoadLabel(plan.loads[slot]), places);
    }
  }
  out.Write("\n");
}
