#include "common/ui/LabelMap.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double CellSize = 3;  // pixels; size of a cell in the map of reserved areas
constexpr double LabelGap = 6;
constexpr Color Paper = Rgb(255, 255, 255);

}  // namespace

LabelMap::LabelMap(CDC& dc, const CRect& visible)
    : dc_(dc),
      visible_(visible),
      lineHeight_(dc.GetTextMetrics().height),
      columns_(static_cast<int>(visible.Width() / CellSize) + 1),
      rows_(static_cast<int>(visible.Height() / CellSize) + 1),
      taken_(static_cast<size_t>(std::max(columns_ * rows_, 0))) {}

LabelMap::Cells LabelMap::FindCells(const CRect& area) const {
  const auto cell = [](double offset) { return static_cast<int>(std::floor(offset / CellSize)); };
  return {cell(area.left - visible_.left), cell(area.top - visible_.top), cell(area.right - visible_.left),
          cell(area.bottom - visible_.top)};
}

bool LabelMap::IsFree(const Cells& cells) const {
  if (cells.left < 0 || cells.top < 0 || cells.right >= columns_ || cells.bottom >= rows_) return false;
  for (int y = cells.top; y <= cells.bottom; ++y) {
    const auto row = taken_.begin() + y * columns_;
    if (std::find(row + cells.left, row + cells.right + 1, true) != row + cells.right + 1) return false;
  }
  return true;
}

bool LabelMap::Reserve(std::span<const CRect> areas) {
  if (!std::ranges::all_of(areas, [&](const CRect& area) { return IsFree(FindCells(area)); })) return false;
  for (const CRect& area : areas) {
    const Cells cells = FindCells(area);
    for (int y = cells.top; y <= cells.bottom; ++y) {
      const auto row = taken_.begin() + y * columns_;
      std::fill(row + cells.left, row + cells.right + 1, true);
    }
  }
  return true;
}

bool LabelMap::DrawLabel(const std::vector<std::string>& lines, CPoint anchor, std::span<const CSize> places,
                         Color colour, bool needed) {
  if (lines.empty() || lines[0].empty() || !visible_.PtInRect(anchor - CSize(1, 1))) return true;
  CSize size(0, lineHeight_ * static_cast<double>(lines.size()));
  for (const std::string& line : lines) size.cx = std::max(size.cx, dc_.GetTextExtent(line).cx);
  const auto areaAt = [&](CSize side) {
    const auto offset = [](double place, double length) {
      return (std::fmod(place, 2) == 0 ? 0 : std::copysign(LabelGap, place)) + (place - 1) * length / 2;
    };
    return CRect(anchor + CSize(offset(side.cx, size.cx), offset(side.cy, size.cy)), size);
  };
  const auto free = std::ranges::find_if(places, [&](CSize side) {
    CRect ink = areaAt(side);
    ink.DeflateRect(0, 2);
    return Reserve(ink);
  });
  if (free == places.end() && !needed) return false;
  const CRect area = areaAt(free == places.end() ? places.front() : *free);
  dc_.FillRect({area.left - 1, area.top, area.right + 1, area.bottom}, Paper);
  dc_.SetTextColor(colour);
  dc_.SetTextAlign(AlignX::Left, AlignY::Top);
  for (size_t i = 0; i < lines.size(); ++i)
    dc_.TextOut(area.left, area.top + static_cast<double>(i) * lineHeight_, lines[i]);
  return true;
}
