#include "common/ui/TextView.h"

#include <algorithm>

#include "common/ui/DiagramFonts.h"
#include "common/ui/pages/TextPages.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum : int { SmallestFontText = 11138, LineTooWideText = 11139 };

constexpr double TextMargin = 20;  // pixels
constexpr double SmallestPoints = 4, PointStep = 0.25;
constexpr double LayoutDpi = 96;

}  // namespace

double TextView::GetPoints(WFormatSettings::Medium medium) const {
  return std::max<double>(GetFormat().GetFontSize(WFormatSettings::Results, medium), SmallestPoints);
}

// --- the text on the screen ---

// Replaces tabs by blanks. All characters then have the same width, on paper too.
static std::string ExpandTabs(std::string line) {
  constexpr size_t Stop = 8;
  for (size_t tab = 0; (tab = line.find('\t')) != line.npos;)
    line.replace(tab, 1, Stop - CharacterCount(line.substr(0, tab)) % Stop, ' ');
  return line;
}

void TextView::UpdateScrollSizes() {
  lines_ = Split(ReplaceAll(GetText(), "\r", ""), '\n');
  while (!lines_.empty() && Trim(lines_.back()).empty()) lines_.pop_back();
  longestLine_ = 1;
  for (std::string& line : lines_) {
    line = ExpandTabs(std::move(line));
    longestLine_ = std::max(longestLine_, CharacterCount(line));
  }
  CMeasureDC dc;
  screenFont_ = GetFontDescription(FontKind::Results, GetPoints(WFormatSettings::Screen));
  dc.SetFont(screenFont_);
  const CSize character = dc.GetTextExtent("0");
  SetScrollSizes(MapMode::Text, {character.cx * double(longestLine_) + 2 * TextMargin,
                                 character.cy * double(lines_.size()) + 2 * TextMargin});
}

void TextView::OnDraw(CDC& dc) {
  const CRect visible = dc.GetClipBox();
  dc.FillRect(visible, Rgb(255, 255, 255));
  dc.SetFont(screenFont_);
  const double height = dc.GetTextMetrics().height;
  const int first = std::max(0, static_cast<int>((visible.top - TextMargin) / height));
  const int last = std::min(first + static_cast<int>(visible.Height() / height) + 2, CountLines());
  for (int line = first; line < last; ++line) dc.TextOut(TextMargin, TextMargin + line * height, lines_[line]);
}

// Scrolls to the start of the text after Home, and to its end after End. The base class handles other keys.
bool TextView::OnKeyDown(const KeyPress& press) {
  if (press.key != Key::Home && press.key != Key::End) return false;
  ScrollToPosition({0, press.key == Key::Home ? 0 : GetTotalSize().cy});
  return true;
}

// --- the text on paper ---

// Reduces the font until the longest line fits, so that no number is cut off at the edge of the paper.
TextView::Pages TextView::LayOutPages(CDC& dc, const Paper& paper, double points) {
  dc.SetFont(GetFontDescription(FontKind::Results, points));
  const double fitting = points * paper.width / (dc.GetTextExtent("0").cx * double(longestLine_));
  printFont_ = GetFontDescription(FontKind::Results, std::clamp(fitting, SmallestPoints, points));
  dc.SetFont(printFont_);
  const CSize character = dc.GetTextExtent("0");
  printLeft_ = std::max((paper.width - character.cx * double(longestLine_)) / 2, 0.0);
  const int linesPerPage = std::max(1, static_cast<int>((paper.height - paper.header) / character.cy));
  pages_ = BreakIntoPages(lines_, CountTitleLines(), linesPerPage);
  return {std::max(1, static_cast<int>(pages_.size())), fitting < SmallestPoints};
}

// Finds the font size. If the settings ask for a single page, and no font size
// gives one, the pages keep a readable size.
TextView::Pages TextView::FitToPaper(CDC& dc) {
  const CSavedDC saved(dc);
  const double scale = LayoutDpi / dc.GetDpi();
  const Paper paper{scale * dc.GetDeviceSize().cx, scale * dc.GetDeviceSize().cy,
                    scale * GetPageHeaderHeight(dc, header_)};
  CPrintInfo page;
  OnPrepareDC(dc, &page);
  const double wanted = GetPoints(WFormatSettings::Printer);
  for (double points = wanted; GetFormat().PrintToFit && points >= SmallestPoints; points -= PointStep)
    if (const Pages pages = LayOutPages(dc, paper, points); pages.count == 1) return pages;
  return LayOutPages(dc, paper, wanted);
}

bool TextView::OnPreparePrinting(CPrintInfo& info) {
  header_ = MakePrintHeader();
  CMeasureDC paper(GetPrintableSize(LayoutDpi), LayoutDpi);
  const Pages pages = FitToPaper(paper);
  info.lastPage = pages.count;
  if (GetFormat().PrintToFit && pages.count > 1) TellUser(LoadText(SmallestFontText));
  return !pages.tooWide || AskUser({LoadText(LineTooWideText), Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

// Finds the font and the number of pages again, since the user may have chosen other paper after OnPreparePrinting.
void TextView::OnBeginPrinting(CDC& dc, CPrintInfo& info) {
  info.lastPage = FitToPaper(dc).count;
}

void TextView::OnPrint(CDC& dc, CPrintInfo& info) {
  PrintPageHeader(dc, info, header_);
  dc.SetFont(printFont_);
  if (info.currentPage > std::ssize(pages_)) return;
  double top = dc.DPtoLP(info.drawRect.TopLeft()).y;
  for (const int line : pages_[info.currentPage - 1]) {
    dc.TextOut(printLeft_, top, lines_[line]);
    top += dc.GetTextMetrics().height;
  }
}
