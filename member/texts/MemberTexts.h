#pragma once
// What reports, pictures and forms say about a member. Lengths in display units.
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"

std::string GetLoadTypesLegend(const WMember& member, bool fire = false);  // `fire`: it is designed for
std::string GetDatabaseTypeLabel(DatabaseType list);                       // "Beam: "
std::string GetMaterialTypeName(MaterialType type);
std::string GetWoodName(const WSupportingMember& support);  // as above, but timber is of other strengths than lumber

// A line for each candidate of the last design, as a sentence and as columns, into the member's results.
void BuildProductSummaries(WMember& member);

struct TextWithLines {
  std::string text;                // all in one; supports that are alike are named together
  std::vector<std::string> lines;  // one for each support
};
TextWithLines DescribeSupports(const WMember& member, bool longForm);
TextWithLines DescribeNotches(const WMember& member);

// Subfloor of joists; empty for none.
std::string GetSheathingText(const WMember& member, int kind);
std::string GetSheathingShortText(int kind);
