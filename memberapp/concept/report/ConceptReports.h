#pragma once
// The three texts of a concept's run: results by group, results by member, and the list of materials.
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/report/Report.h"

inline constexpr int ConceptReportWidth = 83;

// Whether the designs of its members count.
inline bool IsReported(const DesignGroupRecord& group) {
  return group.designed && group.planar && !group.onSlope;
}

// The members with a line in the results by member: the outer joists of an area, and whatever governs.
std::vector<const SizedTask*> SelectListedTasks(const BuildingDesign& design, SizedTasks member);
std::string DescribeJoistPlace(const ConceptPlan& plan, const MemberTask& joist);  // "1.20 m from side A.1 - B.1"

std::string DescribeFailedBearing(const ConceptPlan& plan, const FailedBearing& bearing);  // "C1 (1.11)"

std::string WriteResultsByGroup(const BuildingDesign& design, const std::string& documentPath);
std::string WriteResultsByMember(const BuildingDesign& design, const std::string& documentPath);
std::string WriteConceptMaterials(const BuildingDesign& design, const std::string& documentPath);

void PrintPlanInput(const ConceptPlan& plan, ReportSection& out);
void PrintGroupCriteria(const BuildingDesign& design, ReportSection& out);
void PrintConceptDesignNotes(const BuildingDesign& design, ReportSection& out);
