#include "layoutapp/ui/drawing/KeyPainter.h"

#include <algorithm>
#include <utility>

#include "common/ui/Drawing.h"
#include "layoutapp/ui/drawing/PicturePainter.h"
#include "platform/core/Text.h"

namespace {

// In heights of a line of text: the distance from line to line, the space between
// texts in a row, and the space behind a sign.
constexpr double Pitch = 1.15, Gap = 1.5, SignGap = 0.4;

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

KeyPainter::Broken KeyPainter::Break(const KeyEntry& entry) const {
  const std::string& text = entry.text.empty() ? entry.roomFor : entry.text;
  const CFont font = dc_.GetFont();
  if (entry.bold) dc_.SetFont(MakeBold(font));
  const double sign = entry.signWidth > 0 ? (entry.signWidth + SignGap) * line_ : 0;
  Broken broken;
  std::string line;
  const auto end = [&] {
    broken.width = std::max(broken.width, sign + dc_.GetTextExtent(line).cx);
    broken.lines.push_back(std::exchange(line, {}));
  };
  if (sign + dc_.GetTextExtent(text).cx <= width_) {
    line = text;
  } else {
    for (const std::string& word : Split(text, ' ')) {
      const std::string longer = line.empty() ? word : line + " " + word;
      if (!line.empty() && sign + dc_.GetTextExtent(longer).cx > width_)
        end(), line = word;
      else
        line = longer;
    }
  }
  end();
  dc_.SetFont(font);
  return broken;
}

void KeyPainter::Place(const KeyEntry& entry, const Broken& text, CSize place) {
  for (size_t i = 0; i < text.lines.size(); ++i)
    placed_.push_back({&entry, text.lines[i], i == 0, CSize(place.cx, place.cy + static_cast<double>(i) * pitch_)});
}

void KeyPainter::PlaceInRow(const KeyBlock& block) {
  double x = 0, rows = 1;
  for (const KeyEntry& entry : block.entries) {
    const Broken text = Break(entry);
    if (x > 0 && x + text.width > width_) height_ += rows * pitch_, x = 0, rows = 1;
    Place(entry, text, {x, height_});
    rows = std::max(rows, static_cast<double>(text.lines.size()));
    x += text.width + Gap * line_;
  }
  if (!block.entries.empty()) height_ += rows * pitch_;
}

// Places blocks of text next to one another as long as there is room, and the remaining blocks below.
void KeyPainter::PlaceColumns(const ShownKey& key, size_t first, size_t last) {
  double x = 0, tallest = 0;
  for (size_t i = first; i <= last; ++i) {
    if (key[i].entries.empty()) continue;
    std::vector<Broken> texts;
    double width = 0, y = 0;
    for (const KeyEntry& entry : key[i].entries) width = std::max(width, texts.emplace_back(Break(entry)).width);
    if (x > 0 && x + width > width_) x = 0, height_ += tallest + pitch_ / 2, tallest = 0;
    for (size_t row = 0; row < texts.size(); ++row) {
      Place(key[i].entries[row], texts[row], {x, height_ + y});
      y += static_cast<double>(texts[row].lines.size()) * pitch_;
    }
    tallest = std::max(tallest, y);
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
    if (entry.text.empty() && !entry.roomFor.empty()) continue;
    const CPoint place = corner + placed.place;
    if (entry.signWidth > 0 && placed.isFirst) DrawSign(entry, place);
    dc_.SetFont(entry.bold ? bold : font);
    dc_.SetTextColor(GetItemColour(entry.style.colour, entry.style.shade));
    dc_.SetTextAlign(AlignX::Left, AlignY::Top);
    dc_.TextOut(place.x + (entry.signWidth > 0 ? (entry.signWidth + SignGap) * line_ : 0), place.y, placed.line);
    dc_.SetFont(font);
  }
}
