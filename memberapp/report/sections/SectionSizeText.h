#pragma once
// The size of a section without its material and grade, as reports and tables print it. Each text begins with a blank.
#include <string>

#include "common/materials/MaterialRecords.h"

class WMember;
struct ReportInput;

// Returns " 2x10", " 38x235", or " 310x39" for a steel beam; empty without a section.
std::string FormatSectionSize(const DBSection* section, MaterialType type, bool steelColumn = false);
// For span and web-hole tables: returns " 1-1/2" x 9-1/4"", or only the depth of I-joists.
std::string FormatEditionSectionSize(const DBSection& section, MaterialType type);
// Returns the size as this report prints it: in tables of spans and web holes as FormatEditionSectionSize does, in
// other reports like " 2x10". For a member of changing depth, returns its depths instead.
std::string FormatSectionSize(const ReportInput& input, const DBSection* section);

float GetSlopedLength(const WMember& member);  // length of the member from end to end, along the slope

// Returns the number of plies, like " 2-ply"; empty for a solid member.
std::string FormatPlies(const ReportInput& input);
// Returns the depths of a tapered or pitched joist in the order left end - ridge - right end.
std::string FormatChangingDepth(const WMember& member);
