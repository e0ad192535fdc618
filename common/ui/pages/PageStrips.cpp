#include "common/ui/pages/PageStrips.h"

#include <algorithm>
#include <utility>

#include "platform/core/Text.h"

namespace {

// Returns the total height of the strips from `first` up to the next one for which `ends` is true.
template <class Test>
double MeasureRun(const std::vector<PageStrip>& strips, size_t first, Test ends) {
  double height = strips[first].height;
  for (size_t i = first + 1; i < strips.size() && !ends(i); ++i)
    if (!strips[i].onlyRepeated) height += strips[i].height;
  return height;
}

// Returns how much of a page must be left for this strip and those that stay on the same page with it.
double GetLeastRoom(const std::vector<PageStrip>& strips, size_t first) {
  double room = strips[first].leastRoom;
  for (size_t i = first; i + 1 < strips.size() && strips[i].keptWithNext; ++i)
    room = std::max(room, strips[i + 1].leastRoom);
  return room;
}

size_t CountFittingBytes(const CDC& dc, const std::string& word, double width) {
  size_t characters = 1;
  while (characters < CharacterCount(word) && dc.GetTextExtent(LeftCharacters(word, characters + 1)).cx <= width)
    ++characters;
  return LeftCharacters(word, characters).size();
}

}  // namespace

void DrawStrip(CDC& dc, CPoint corner, const PageStrip& strip) {
  const auto point = [&](CPoint own) { return CPoint(corner.x + own.x, corner.y + own.y); };
  const auto area = [&](const CRect& own) { return CRect(point(own.TopLeft()), own.Size()); };
  for (const CRect& shade : strip.shades) dc.FillRect(area(shade), SheetColour::Shade);
  for (const PageStrip::Line& line : strip.lines) {
    dc.SetPen({.width = dc.IsPrinting() ? 0.6 : 0, .color = line.colour});
    dc.Polyline({point(line.from), point(line.to)});
  }
  for (const PageStrip::Text& text : strip.texts) {
    dc.SetFont(text.font);
    dc.SetTextColor(text.colour);
    dc.TextOut(point(text.corner), text.text);
  }
  for (const PageStrip::Logo& logo : strip.logos) dc.DrawPicture(logo.picture, area(logo.area));
}

std::vector<std::string> WrapWords(const CDC& dc, const std::string& text, double width) {
  std::vector<std::string> lines;
  const double blank = dc.GetTextExtent(" ").cx;
  double used = 0;
  for (std::string word : Split(ReplaceAll(text, "\n", " "), ' ')) {
    if (word.empty()) continue;
    double wide = dc.GetTextExtent(word).cx;
    if (!lines.empty() && used + blank + wide <= width) {
      lines.back() += " " + word;
      used += blank + wide;
      continue;
    }
    for (; wide > width && CharacterCount(word) > 1; wide = dc.GetTextExtent(word).cx) {
      lines.push_back(word.substr(0, CountFittingBytes(dc, word, width)));
      word.erase(0, lines.back().size());
    }
    lines.push_back(std::move(word));
    used = wide;
  }
  return lines;
}

std::vector<std::string> WrapPhrases(const CDC& dc, const std::string& text, double width) {
  std::vector<std::string> lines;
  for (const std::string& phrase : Split(ReplaceAll(text, "; ", ";\t"), '\t')) {
    if (!lines.empty() && dc.GetTextExtent(lines.back() + " " + Trim(phrase)).cx <= width)
      lines.back() += " " + Trim(ReplaceAll(phrase, "\n", " "));
    else
      for (std::string& line : WrapWords(dc, phrase, width)) lines.push_back(std::move(line));
  }
  return lines;
}

std::vector<StripPage> CutIntoPages(const std::vector<PageStrip>& strips, double firstHeight, double laterHeight) {
  constexpr double LargestGap = 0.4;  // a panel may move to the next page if less than this ratio of a page is left
  std::vector<StripPage> pages(1);
  double room = firstHeight;
  bool endsInGap = false;  // true: a gap was left out at the end of the page, so the next strip begins a new one
  for (size_t i = 0; i < strips.size(); ++i) {
    const PageStrip& strip = strips[i];
    if (strip.onlyRepeated) continue;
    const bool held = i > 0 && strips[i - 1].keptWithNext;
    double needed = held ? 0 : MeasureRun(strips, i, [&](size_t next) { return !strips[next - 1].keptWithNext; });
    if (strip.opensPanel && !held && room < LargestGap * laterHeight) {
      const double panel =
          MeasureRun(strips, i, [&](size_t next) { return strips[next].opensPanel && !strips[next - 1].keptWithNext; });
      if (panel <= laterHeight) needed = panel;
    }
    const double leastRoom = held ? 0 : GetLeastRoom(strips, i) * laterHeight;
    const bool turns =
        std::exchange(endsInGap, false) || strip.onNewPage || room < leastRoom || std::max(needed, strip.height) > room;
    if (strip.isGap && (turns || pages.back().empty())) {
      endsInGap = turns;
      continue;
    }
    if (turns && !pages.back().empty()) {
      pages.emplace_back();
      room = laterHeight;
      for (const int heading : strip.headings) {
        pages.back().push_back(heading);
        room -= strips[heading].height;
      }
    }
    pages.back().push_back(static_cast<int>(i));
    room -= strip.height;
  }
  return pages;
}
