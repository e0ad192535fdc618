#pragma once
// What reports, pictures and forms say about a member. Lengths in display units.
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"

// Returns the line that explains the letters for load types, as in "D=dead L=live". `fire`: there is a fire design.
std::string GetLoadTypesLegend(const WMember& member, bool fire = false);
std::string GetDatabaseTypeLabel(DatabaseType list);  // for example "Beam: "
std::string GetMaterialTypeName(MaterialType type);
// The type of the supporting wood; sawn wood in large sizes is called "Timber".
std::string GetWoodName(const WSupportingMember& support);

// Describes each candidate of the last design in a sentence and in a table row. Both go into the member's results.
void BuildProductSummaries(WMember& member);

struct TextWithLines {
  // Describes all supports, or all notches; those with the same description are named together.
  std::string text;
  std::vector<std::string> lines;  // one text for each support
};
TextWithLines DescribeSupports(const WMember& member, bool longForm);
TextWithLines DescribeNotches(const WMember& member);

// Return the name of the panels on joists, such as OSB; empty if `kind` is unknown. `kind`: the position of their
// material in the list that the user chooses from. The first function returns the full name, which differs between
// floors and roofs in the US, and the second one a short name.
std::string GetSheathingText(const WMember& member, int kind);
std::string GetSheathingShortText(int kind);
