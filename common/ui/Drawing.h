#pragma once
// What the drawings of the suite share: its colours, points and dimension lines.
#include "common/settings/ItemColours.h"
#include "platform/ui/DC.h"

enum class WMemberLoadType : int;

Color GetItemColour(ItemColour colour, Shade shade = Shade::Normal);
Color GetLoadTypeColour(WMemberLoadType type);

void FillWithItemColour(CDC& dc, ItemColour colour, Shade shade = Shade::Normal);
void DrawFilledCircle(CDC& dc, CPoint centre, double radius, ItemColour colour);

CPoint RotatePoint(CPoint point, double angle, CPoint centre);  // from x towards y, radians

struct DimensionStyle {
  double offset =
      0;  // of the dimension line from the points, towards y when positive; 0 above them, one line of text away
  bool extensionLinesTouch = false;  // begin at the measured points and not a little beside them
  enum class Outside {
    Beside,
    BeforeStart,
    AfterEnd
  } outside = Outside::Beside;  // where a text goes that does not fit
};
// With the pen and the font of the context. Nothing when the points are one.
void DrawDimension(CDC& dc, CPoint first, CPoint second, std::string_view text, const DimensionStyle& style = {});
// Beside the middle of the two points a block arrow square to their line, towards y for a positive direction, and a
// text.
void DrawArrowLabel(CDC& dc, float direction, CPoint first, CPoint second, std::string_view text, double offset);
