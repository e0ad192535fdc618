#include "layoutapp/drawing/ShownShapes.h"

bool ShownDrawing::GetExtent(WPoint& low, WPoint& high) const {
  bool any = picture.GetExtent(low, high);
  for (const WPoint& corner : behind) {
    low = any ? low.Min(corner) : corner;
    high = any ? high.Max(corner) : corner;
    any = true;
  }
  return any;
}

bool ShownPicture::GetExtent(WPoint& low, WPoint& high) const {
  bool any = false;
  for (const ShownShape& shape : shapes) {
    if (shape.item == ShownItem::Grid || shape.item == ShownItem::Load || shape.item == ShownItem::Mark) continue;
    for (const WPoint& point : shape.points) {
      low = any ? low.Min(point) : point;
      high = any ? high.Max(point) : point;
      any = true;
    }
  }
  return any;
}
