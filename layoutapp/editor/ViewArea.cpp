#include "layoutapp/editor/ViewArea.h"

#include <algorithm>

void ZoomArea(LayoutViewSettings& view, Zoom zoom) {
  ZoomArea(view, zoom, {(view.left + view.right) / 2, (view.bottom + view.top) / 2});
}

void ZoomArea(LayoutViewSettings& view, Zoom zoom, const WPoint& about) {
  constexpr float greatestStep = 0.9f;  // share of the area's width that one step cuts off; 1 would leave no area
  const float factor = zoom == Zoom::In ? 1 - std::min(view.zoomStep, greatestStep) : 1 + view.zoomStep;
  const auto scale = [factor](float& side, float middle) { side = middle + (side - middle) * factor; };
  scale(view.left, about.x);
  scale(view.right, about.x);
  scale(view.bottom, about.y);
  scale(view.top, about.y);
}

void MoveArea(LayoutViewSettings& view, const WPoint& offset) {
  view.left += offset.x;
  view.right += offset.x;
  view.bottom += offset.y;
  view.top += offset.y;
}
