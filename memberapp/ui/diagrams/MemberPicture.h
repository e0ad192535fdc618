#pragma once
// The member in elevation, with supports, notches, openings, bracing and dimensions. Areas are logical rectangles of a
// context of any mapping with square units; numbers are written in the units of the settings.
#include <string>

#include "common/ui/Sketch.h"

class WMember;
struct WSSettings;

// A beam while it is entered. The title stands below it.
Sketch LayOutBeamPicture(CDC& dc, const CRect& area, const WMember& member, const WSSettings& settings,
                         const std::string& title = {});
// A column while it is entered: on its width face and on its depth face.
Sketch LayOutColumnPicture(CDC& dc, const CRect& area, const WMember& member, const WSSettings& settings,
                           const std::string& title = {});

// The designed member on the summary page; a column lies with its base at the left.
struct SummaryPicture {
  const WMember& member;
  const WSSettings& settings;
  double points = 9;  // of its texts
  double leftMargin = -1,
         rightMargin = -1;  // beside the member, to line it up with a table; below 0 a tenth of the band
};
double GetSummaryPictureHeight(CDC& dc, double width, const SummaryPicture& picture);
void DrawMemberPicture(CDC& dc, const CRect& area, const SummaryPicture& picture);
// The line above that picture and the table of reactions; empty where the edition has none.
std::string GetReactionsHeading(const WMember& member, const WSSettings& settings);
