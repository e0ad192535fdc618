#include "layoutapp/ui/drawing/KeyPainter.h"

#include <algorithm>

#include "common/ui/Drawing.h"
#include "layoutapp/ui/drawing/PicturePainter.h"

namespace {

constexpr double Pitch = 1.15, Gap = 1.5, SignGap = 0.4;  // heights of a line of text

CFont MakeBold(CFont font) {
  font.weight = 700;
  return font;
}

}  // namespace

KeyPainter::KeyPainter(CDC& dc, const ShownKey& key, double width)
    : dc_(dc), width_(width), line_(dc.GetTextMetrics().height), pitch_(Pitch * line_) {
  for (size_t i = 0; i < key.size(); ++i) {
    if (key[i].inRow) {
      PlaceInRow(key[i]);
      continue;
    }
    size_t last = i;
    while (last + 1 < key.size() && !key[last + 1].inRow) ++last;
    PlaceColumns(key, i, last);
    i = last;
  }
}

double KeyPainter::GetWidth(const KeyEntry& entry) const {
  const CFont font = dc_.GetFont();
  if (entry.bold) dc_.SetFont(MakeBold(font));
  const double text = dc_.GetTextExtent(entry.text).cx;
  dc_.SetFont(font);
  return text + (entry.signWidth > 0 ? (entry.signWidth + SignGap) * line_ : 0);
}

void KeyPainter::PlaceInRow(const KeyBlock& block) {
  double x = 0;
  for (const KeyEntry& entry : block.entries) {
    const double width = GetWidth(entry);
    if (x > 0 && x + width > width_) x = 0, height_ += pitch_;
    placed_.push_back({&entry, {x, height_}});
    x += width + Gap * line_;
  }
  if (!block.entries.empty()) height_ += pitch_;
}

// Beside one another while there is room, then below.
void KeyPainter::PlaceColumns(const ShownKey& key, size_t first, size_t last) {
  double x = 0, tallest = 0;
  for (size_t i = first; i <= last; ++i) {
    double width = 0;
    for (const KeyEntry& entry : key[i].entries) width = std::max(width, GetWidth(entry));
    if (x > 0 && x + width > width_) x = 0, height_ += tallest + pitch_ / 2, tallest = 0;
    for (size_t row = 0; row < key[i].entries.size(); ++row)
      placed_.push_back({&key[i].entries[row], {x, height_ + static_cast<double>(row) * pitch_}});
    tallest = std::max(tallest, static_cast<double>(key[i].entries.size()) * pitch_);
    x += width + Gap * line_;
  }
  height_ += tallest;
}

void KeyPainter::DrawSign(const KeyEntry& entry, CPoint corner) const {
  const CRect area(corner - CSize(line_, line_), CSize((entry.signWidth + 2) * line_, 3 * line_));
  const ModelWindow window{.scale = 1 / line_, .origin = {corner.x, corner.y + line_}, .visible = area};
  PicturePainter(dc_, window).DrawPicture(entry.sign);
}

void KeyPainter::Draw(CPoint corner) const {
  const CFont font = dc_.GetFont(), bold = MakeBold(font);
  for (const Placed& placed : placed_) {
    const KeyEntry& entry = *placed.entry;
    const CPoint place = corner + placed.place;
    if (entry.signWidth > 0) DrawSign(entry, place);
    dc_.SetFont(entry.bold ? bold : font);
    dc_.SetTextColor(GetItemColour(entry.style.colour, entry.style.shade));
    dc_.SetTextAlign(AlignX::Left, AlignY::Top);
    dc_.TextOut(place.x + (entry.signWidth > 0 ? (entry.signWidth + SignGap) * line_ : 0), place.y, entry.text);
    dc_.SetFont(font);
  }
}
