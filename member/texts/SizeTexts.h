#pragma once
// Sizes of a member as users read and type them. Lists show the catalogue's nominal sizes in inches, or its actual
// sizes in millimetres. Steel beams are listed by depth and mass.
#include "common/text/ChoiceList.h"
#include "member/model/wmember/WMember.h"

enum class SizeKind { Width, Depth, Wall };  // Wall: thickness of hollow steel

// Returns the text for a stored size: an actual length, or for steel beams the depth or the mass per metre. 0 is
// shown as "(unknown)". `label`: adds the unit.
std::string FormatSize(const WMember& member, SizeKind kind, float size, bool label = false);
// Returns the text for the size that the member has now: its width, depth or wall thickness, depending on `kind`.
std::string FormatSize(const WMember& member, SizeKind kind, bool label = false);

// Returns the stored size for a typed text, which is the name of a listed size or a length.
ParsedNumber ParseSize(const WMember& member, SizeKind kind, const std::string& text);

// Returns the depths or widths that the catalogue offers for the member. `withUnknown`: the first line is "(unknown)",
// which leaves the size to the design. This line is left out if there is only one size.
ChoiceList SizeChoices(const WMember& member, SizeKind kind, bool withUnknown);

// Returns the depths or widths that the catalogue offers for the member, in stored units.
std::vector<float> ListSizes(const WMember& member, SizeKind kind);
// True if the text of a size is its name in the catalogue and not its length, like 4 for 3-1/2 in.
bool IsNominalSize(const WMember& member, SizeKind kind, float size);
bool IsSteelBeam(const WMember& member);

// Returns the texts of all sections of the member's grade, as in "38 x 235".
std::vector<std::string> ListSectionTexts(const WMember& member);

// Returns the text for the width of the widest piece in a glulam lamination.
std::string FormatGlulamWidth(const WMember& member);

// Returns the species group by which connectors and hangers are listed; -1 without a species.
int GetSpeciesGroup(const WMember& member);
float GetGoverningSpecificGravity(const WMember& member, const WMember& support);
