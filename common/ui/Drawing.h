#pragma once
// Common functions for all drawings of the suite: colours, points and dimension lines.
#include "common/settings/ItemColours.h"
#include "platform/ui/DC.h"

enum class WMemberLoadType : int;

Color GetItemColour(ItemColour colour, Shade shade = Shade::Normal);
Color GetLoadTypeColour(WMemberLoadType type);

void FillWithItemColour(CDC& dc, ItemColour colour, Shade shade = Shade::Normal);
void DrawFilledCircle(CDC& dc, CPoint centre, double radius, ItemColour colour);

// Returns the point after a rotation about `centre`. `angle`: in radians, positive from x towards y.
CPoint RotatePoint(CPoint point, double angle, CPoint centre);

struct DimensionStyle {
  double offset =
      0;  // distance of the dimension line from the points, positive towards y; 0: one line of text above them
  // True: extension lines start at the measured points. False: they start at a small distance.
  bool extensionLinesTouch = false;
  enum class Outside {
    Beside,
    BeforeStart,
    AfterEnd
  } outside = Outside::Beside;  // place for a text that doesn't fit between the points
};
// Draws a dimension line with the pen and the font of the context. Draws nothing if both points are the same.
void DrawDimension(CDC& dc, CPoint first, CPoint second, std::string_view text, const DimensionStyle& style = {});
// True if the text of a dimension of this length is written within its line.
bool FitsIntoDimension(const CDC& dc, std::string_view text, double length);
// Draws a text and a block arrow next to the middle between two points. The arrow is perpendicular to the line between
// them, and points towards y if `direction` is positive.
void DrawArrowLabel(CDC& dc, float direction, CPoint first, CPoint second, std::string_view text, double offset);
