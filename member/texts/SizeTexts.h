#pragma once
// Sizes of a member as users read and type them. Lists of the catalogue show nominal sizes in inches, actual ones in
// millimetres; steel beams are known by depth and mass.
#include "common/text/ChoiceList.h"
#include "member/model/wmember/WMember.h"

enum class SizeKind { Width, Depth, Wall };  // Wall: thickness of hollow steel

// A stored size: an actual length, of steel beams the depth or the mass per metre. 0 is "(unknown)".
std::string FormatSize(const WMember& member, SizeKind kind, float size, bool label = false);
std::string FormatSize(const WMember& member, SizeKind kind, bool label = false);  // the member's own

// The stored size for what was typed: a listed size by its name, else the length itself.
ParsedNumber ParseSize(const WMember& member, SizeKind kind, const std::string& text);

// What the catalogue offers for the member's grade, or for its width. `withUnknown`: the first line leaves the size to
// the design, unless there is nothing to choose.
ChoiceList SizeChoices(const WMember& member, SizeKind kind, bool withUnknown);

// The stored sizes behind those lines.
std::vector<float> ListSizes(const WMember& member, SizeKind kind);
// Whether the text of a size is its name in the catalogue and not its length: 4 for 3-1/2 in.
bool IsNominalSize(const WMember& member, SizeKind kind, float size);
bool IsSteelBeam(const WMember& member);

// "38 x 235", every section of the member's grade.
std::vector<std::string> ListSectionTexts(const WMember& member);

// The widest piece of a glulam lamination.
std::string FormatGlulamWidth(const WMember& member);

// The species group by which connectors and hangers are listed: -1 without a species.
int GetSpeciesGroup(const WMember& member);
float GetGoverningSpecificGravity(const WMember& member, const WMember& support);
