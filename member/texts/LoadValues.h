#pragma once
// Loads on a member as users type and read them.
#include <string>

#include "common/units/NumberText.h"
#include "member/model/wmember/WMember.h"

// The moving concentrated live load, as users enter it: a force on a square
// patch. The member stores a line load instead.
struct ConcentratedLoad {
  float force = 0, width = 0;
};
ConcentratedLoad GetConcentratedLoad(const WMember& member, const WLoad& load);
void SetConcentratedLoad(const WMember& member, WLoad& load, const ConcentratedLoad& value);
// The texts for a moving concentrated live load. `force` is its total force, and `increment` the width of the square
// patch on which it acts. The labels are the words that stand next to this width.
struct RepeatingLoadTexts {
  std::string force, increment, label, secondLabel;  // all empty unless the load is a moving concentrated live load
};
RepeatingLoadTexts FormatRepeatingLoad(const WLoad& load, Usage usage, float spacing, bool shortForm);

// Returns the width by which a force on one joist, stud or panel strip is divided. Users type and read such forces as a
// line load that is perpendicular to the members.
float GetSpreadWidth(const WMember& member);
const char* GetStripText(UNIT_SYSTEM system);  // the width of panel for which loads are entered, as a text
std::string FormatSpreadForce(const WMember& member, float force);
ParsedNumber ParseSpreadForce(const WMember& member, std::string_view text);

// The start and the end of a load, as distances along its member. GetRange says from where they are measured.
struct LoadRange {
  float start = 0, end = 0;
};
// Returns the position of a load. `fromMemberEnd`: true measures it from the end of the member, false from the point
// where the first span begins, as the user entered it.
LoadRange GetRange(const WMember& member, const WLoad& load, bool fromMemberEnd);

// Returns the unit of a load's magnitude. `member` may be null.
std::string GetLoadUnitLabel(const WLoad& load, const WMember* member);

// Returns the number of loads on a span. A load on a support counts for the spans on both sides.
// Points of interest and openings don't count.
int CountLoadsOnSpan(const WMember& member, int span);
