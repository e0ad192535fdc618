#pragma once
// Pictures of a member in elevation, with supports, notches, openings, bracing and dimensions. `area`: the rectangle of
// `dc` that a picture fills. Numbers are in the units of the settings.
#include <string>

#include "common/ui/Sketch.h"

class WMember;
struct WSSettings;

// Returns the picture of a beam while it is entered. The title is below it.
Sketch LayOutBeamPicture(CDC& dc, const CRect& area, const WMember& member, const WSSettings& settings,
                         const std::string& title = {});
// Returns the picture of a column while it is entered: once on its width face, and once on its depth face.
Sketch LayOutColumnPicture(CDC& dc, const CRect& area, const WMember& member, const WSSettings& settings,
                           const std::string& title = {});

// The designed member as on the summary page. A column lies with its base at the left.
struct SummaryPicture {
  const WMember& member;
  const WSSettings& settings;
  double points = 9;  // font size of its texts
  double leftMargin = -1,
         rightMargin = -1;  // space beside the member, to align a table; below 0: 1/10 of the picture's width
};
double GetSummaryPictureHeight(CDC& dc, double width, const SummaryPicture& picture);
void DrawMemberPicture(CDC& dc, const CRect& area, const SummaryPicture& picture);
// Returns the heading above the picture of the summary page and its table of reactions. Some editions have none.
std::string GetReactionsHeading(const WMember& member, const WSSettings& settings);
