#pragma once
// Writes the three texts of a run in concept mode: results by group, results by member, and the list of materials.
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/report/Report.h"

inline constexpr int ConceptReportWidth = 83;

// True if the results for the members of this group are valid: its section is designed, its joist areas are plane, and
// it has no CLT panels on sloped supports.
inline bool IsReported(const DesignGroupRecord& group) {
  return group.designed && group.planar && !group.onSlope;
}

// Returns the results of a member that have a line in the results by member: those of the outer
// joists of an area, and the governing ones.
std::vector<const SizedTask*> SelectListedTasks(const BuildingDesign& design, SizedTasks member);
// Returns for example: 1.20 m from side A.1 - B.1
std::string DescribeJoistPlace(const ConceptPlan& plan, const MemberTask& joist);

// Returns a text for each assumption on which members rely, with their names and ratios, as in b1 (1.12), b2 (1.05).
// Leaves out the one on live load and snow.
std::vector<std::string> DescribeWeakMembers(const ConceptPlan& plan, const WeakMembers& weak);

// Returns the name of the member and the design ratio of its bearing, for example C1 (1.11).
std::string DescribeFailedBearing(const ConceptPlan& plan, const FailedBearing& bearing);

std::string WriteResultsByGroup(const BuildingDesign& design, const std::string& documentPath);
std::string WriteResultsByMember(const BuildingDesign& design, const std::string& documentPath);
std::string WriteConceptMaterials(const BuildingDesign& design, const std::string& documentPath);

void PrintPlanInput(const ConceptPlan& plan, ReportSection& out);
void PrintGroupCriteria(const BuildingDesign& design, ReportSection& out);
void PrintConceptDesignNotes(const BuildingDesign& design, ReportSection& out);
