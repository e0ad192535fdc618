#pragma once
// Loads on a member as users type and read them.
#include <string>

#include "common/units/NumberText.h"
#include "member/model/wmember/WMember.h"

// The moving concentrated live load: a force on a patch. The member keeps it as the line load that it takes of it.
struct ConcentratedLoad {
  float force = 0, width = 0;
};
ConcentratedLoad GetConcentratedLoad(const WMember& member, const WLoad& load);
void SetConcentratedLoad(const WMember& member, WLoad& load, const ConcentratedLoad& value);
// The same in words, on members of a usage at a spacing.
struct RepeatingLoadTexts {
  std::string force, increment, label, secondLabel;  // all empty for other loads
};
RepeatingLoadTexts FormatRepeatingLoad(const WLoad& load, Usage usage, float spacing, bool shortForm);

// Forces on each joist, stud or panel strip, shown and typed as the line load across all of them.
float GetSpreadWidth(const WMember& member);
const char* GetStripText(UNIT_SYSTEM system);  // how wide the strip is on which other loads of a panel act
std::string FormatSpreadForce(const WMember& member, float force);
ParsedNumber ParseSpreadForce(const WMember& member, std::string_view text);

// Where a load stands, whenever it was typed: from the member's end, or from where its spans are measured.
struct LoadRange {
  float start = 0, end = 0;
};
LoadRange GetRange(const WMember& member, const WLoad& load, bool fromMemberEnd);

// The unit of a load's magnitude. `member` may be null.
std::string GetLoadUnitLabel(const WLoad& load, const WMember* member);

// Loads on a support count for the spans on both sides; points of interest and openings do not count.
int CountLoadsOnSpan(const WMember& member, int span);
