#include "layoutapp/drawing/ShownShapes.h"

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
