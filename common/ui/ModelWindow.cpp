#include "common/ui/ModelWindow.h"

#include <algorithm>

double ModelArea::FitScale(CSize room) const {
  constexpr double LeastRoom = 50, LeastScale = 0.01;
  return std::max({GetWidth() / std::max(room.cx - margins.left - margins.right, LeastRoom),
                   GetHeight() / std::max(room.cy - margins.top - margins.bottom, LeastRoom), LeastScale});
}

CSize ModelArea::GetSize(double scale) const {
  return {GetWidth() / scale + margins.left + margins.right, GetHeight() / scale + margins.top + margins.bottom};
}

ModelArea ModelArea::Join(const ModelArea& other, double scale) const {
  ModelArea joined{.low = low.Min(other.low), .high = high.Max(other.high), .axes = axes};
  for (const ModelArea* part : {this, &other}) {
    const auto widen = [scale](double& room, double wanted, float inside) {
      room = std::max(room, wanted - inside / scale);
    };
    widen(joined.margins.left, part->margins.left, part->low[axes.across] - joined.low[axes.across]);
    widen(joined.margins.bottom, part->margins.bottom, part->low[axes.up] - joined.low[axes.up]);
    widen(joined.margins.right, part->margins.right, joined.high[axes.across] - part->high[axes.across]);
    widen(joined.margins.top, part->margins.top, joined.high[axes.up] - part->high[axes.up]);
  }
  return joined;
}

ModelWindow ModelWindow::Place(const ModelArea& area, double scale, const CRect& whole, const CRect& visible) {
  return {.axes = area.axes,
          .scale = scale,
          .origin = {whole.left + area.margins.left - area.low[area.axes.across] / scale,
                     whole.bottom - area.margins.bottom + area.low[area.axes.up] / scale},
          .visible = visible};
}

CPoint ModelWindow::ToPixel(const WPoint& point) const {
  return {std::round(origin.x + point[axes.across] / scale), std::round(origin.y - point[axes.up] / scale)};
}

WPoint ModelWindow::ToModel(CPoint pixel) const {
  WPoint point;
  point[axes.across] = static_cast<float>((pixel.x - origin.x) * scale);
  point[axes.up] = static_cast<float>((origin.y - pixel.y) * scale);
  return point;
}

ConceptScale ModelWindow::GetDisplayScale() const {
  const CSize corner = LengthsToDisplay({(ConceptScale::Margin - origin.x) * scale, origin.y * scale});
  return {.origin = {corner.cx, corner.cy}, .scale = scale};
}
