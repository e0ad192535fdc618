#include "common/ui/PageHeader.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "common/settings/CompanySettings.h"
#include "common/units/Units.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Print.h"

namespace {

namespace HeaderText {
enum : int {
  LogoNotFound = 1243,
  Slogan = 4947,
  January = 11090,
  ForFirm = 11135,
  ResultsNotFound = 11136,
  Page = 11137,
  LogoIsNoPicture = 19992,
  MakerInEnglish = 64410,
  MakerInFrench = 64411,
};
}

constexpr double BoxPoints = 8, SloganPoints = 11, ProductPoints = 14, LeastPoints = 4;
constexpr double BoxLines = 3;

CFont HeaderFont(double points) {
  return {.points = points, .weight = 700};
}

void UsePixels(CDC& dc) {
  dc.SetMapMode(MapMode::Text);
  dc.SetWindowOrg({0, 0});
  dc.SetViewportOrg({0, 0});
}

double GetLineHeight(CDC& dc, double points) {
  dc.SetFont(HeaderFont(points));
  return dc.GetTextMetrics().height;
}

bool NamesOwner(const PageHeader& header) {
  return !header.company.empty() || !header.project.empty();
}

bool HasBoxes(const PageHeader& header, int page) {
  return page <= 1 || !header.briefLater;
}

std::string GetDescription() {
  const std::string& description = GetProgramVersion().fileDescription;
  return description.empty() ? "Fendral " + GetProgramName(GetProgramId()) : description;
}

std::string GetVersionLine() {
  const bool firm = !IsStandardEdition() && !GetEdition().companyText.empty();
  return Trim((firm ? GetEditionProductName() : GetDescription()) + " " + GetProgramVersion().fileVersion);
}

void DrawCentredToFit(CDC& dc, const std::string& text, const CRect& area, double points) {
  dc.SetFont(HeaderFont(points));
  const double room = 0.94 * area.Width(), width = dc.GetTextExtent(text).cx;
  if (width > room) dc.SetFont(HeaderFont(std::max(points * room / width, LeastPoints)));
  dc.DrawText(text, area, DT_CENTER | DT_VCENTER);
}

// Draws the title. In the standard Canadian edition it names the maker in both languages.
void DrawTitleBox(CDC& dc, const CRect& box) {
  const double middle = box.CenterPoint().x;
  const CRect left(box.left, box.top, middle, box.bottom), right(middle, box.top, box.right, box.bottom);
  dc.Rectangle(box);
  if (IsCanada() && IsStandardEdition()) {
    dc.SetFont(HeaderFont(BoxPoints));
    dc.DrawText(LoadText(HeaderText::MakerInEnglish), left, DT_CENTER | DT_VCENTER);
    dc.DrawText(LoadText(HeaderText::MakerInFrench), right, DT_CENTER | DT_VCENTER);
    return;
  }
  const std::string firm = ToUpper(GetEditionRow(GetEdition().edition).displayName);
  DrawCentredToFit(dc, GetDescription(), left, ProductPoints);
  DrawCentredToFit(dc, IsStandardEdition() ? LoadText(HeaderText::Slogan) : Format(LoadText(HeaderText::ForFirm), firm),
                   right, SloganPoints);
}

void DrawBoxes(CDC& dc, CRect band, double line, const CPicture& logo) {
  CRect emblem(band.TopLeft(), CSize(band.Height(), band.Height()));
  band.left = emblem.right + line;
  dc.Rectangle(emblem);
  emblem.DeflateRect(line / 4, line / 4);
  const std::string program = ToLower(GetProgramName(GetProgramId()));
  dc.DrawPicture(CPicture(FindResource(Format("%s/icons/%s.svg", program, program))), emblem);
  if (!logo.IsEmpty()) {
    const double width = FitRect(logo.GetSize(), {0, 0, band.Width() / 4, band.Height()}).Width();
    dc.DrawPicture(logo, {band.right - width, band.top, band.right, band.bottom});
    band.right -= width + line;
  }
  DrawTitleBox(dc, band);
}

// Draws a line with three texts. The outer ones are shortened if the line is too narrow.
void DrawLine(CDC& dc, const CRect& row, const std::string& left, const std::string& middle, const std::string& right) {
  const double side = (row.Width() - dc.GetTextExtent(middle).cx - row.Height()) / 2;
  if (!left.empty()) dc.DrawText(left, {row.left, row.top, row.left + side, row.bottom}, DT_END_ELLIPSIS);
  if (!middle.empty()) dc.DrawText(middle, row, DT_CENTER);
  if (!right.empty())
    dc.DrawText(right, {row.right - side, row.top, row.right, row.bottom}, DT_RIGHT | DT_END_ELLIPSIS);
}

// Draws the header of later pages. If the line is too narrow, the name of the document is shortened.
void DrawRunningHead(CDC& dc, CRect row, const PageHeader& header, const std::string& number) {
  dc.DrawText(number, row, DT_RIGHT);
  row.right -= dc.GetTextExtent(number).cx + row.Height();
  dc.DrawText(header.runningTitle, row, DT_END_ELLIPSIS);
  row.left += std::min(dc.GetTextExtent(header.runningTitle).cx + row.Height(), row.Width());
  const std::string document = header.document + "   " + FormatPageDate(header.time, false);
  const bool fits = dc.GetTextExtent(document).cx <= row.Width();
  dc.DrawText(fits ? document : header.document, row, DT_RIGHT | DT_END_ELLIPSIS);
}

}  // namespace

CPicture LoadLogo(const WLCompanySettings& company) {
  return company.Logo.empty() || !GetEdition().logoAndDesignNotes ? CPicture() : CPicture(company.Logo);
}

void TellUnreadableLogo(const std::string& path) {
  using namespace HeaderText;
  if (const std::string refusal = CPicture(path).GetRefusal(); !refusal.empty()) return TellUser(refusal);
  TellUser(FileExists(path) ? Format(LoadText(LogoIsNoPicture), path.c_str()) : LoadText(LogoNotFound));
}

double GetPageHeaderHeight(CDC& dc, const PageHeader& header, int page) {
  if (IsPavrel()) return 0;
  const CSavedDC saved(dc);
  UsePixels(dc);
  const int lines = 1 + NamesOwner(header) + !header.notice.empty() + !header.caption.empty();
  return (HasBoxes(header, page) ? BoxLines + 2 : 1) * GetLineHeight(dc, BoxPoints) +
         lines * GetLineHeight(dc, header.points);
}

void PrintPageHeader(CDC& dc, CPrintInfo& info, const PageHeader& header) {
  const double height = GetPageHeaderHeight(dc, header, info.currentPage);
  if (height == 0) return;
  const CSavedDC saved(dc);
  UsePixels(dc);
  const double line = GetLineHeight(dc, BoxPoints);
  dc.SetPen({.width = line / 16});
  dc.SetBrush({});
  dc.SetTextColor(0);
  CRect page = info.drawRect;
  page.DeflateRect(line / 8, line / 8);  // keeps the outlines on the paper
  const bool boxes = HasBoxes(header, info.currentPage);
  if (boxes) DrawBoxes(dc, {page.left, page.top, page.right, page.top + BoxLines * line}, line, header.logo);

  const double step = GetLineHeight(dc, header.points);
  double y = page.top + (boxes ? BoxLines + 0.5 : 0) * line;
  const auto nextRow = [&] {
    return CRect(CPoint(page.left, std::exchange(y, y + step)), CSize(page.Width(), 1.2 * step));
  };
  const std::string number = Format(LoadText(HeaderText::Page), info.currentPage);
  if (boxes)
    DrawLine(dc, nextRow(), header.document, header.versionLine.empty() ? GetVersionLine() : header.versionLine,
             info.currentPage == 1 ? FormatPageDate(header.time) : number);
  else
    DrawRunningHead(dc, nextRow(), header, number);
  if (NamesOwner(header)) DrawLine(dc, nextRow(), header.company, "", header.project);
  for (const std::string& line : {header.notice, header.caption})
    if (!line.empty()) dc.DrawText(line, nextRow(), DT_END_ELLIPSIS);
  if (!boxes) dc.Polyline({{page.left, y + line / 4}, {page.right, y + line / 4}});
  info.drawRect.top += height;
}

std::time_t GetTimeOfResults(const std::string& path) {
  if (path.empty()) return std::time(nullptr);
  if (const int64_t changed = GetFileTime(path)) return changed;
  TellUser(LoadText(HeaderText::ResultsNotFound));
  return std::time(nullptr);
}

std::string FormatPageDate(std::time_t time, bool withSeconds) {
  std::tm local{};
  localtime_r(&time, &local);
  return Format("%s %d, %d  %02d:%02d", LoadText(HeaderText::January + local.tm_mon), local.tm_mday,
                1900 + local.tm_year, local.tm_hour, local.tm_min) +
         (withSeconds ? Format(":%02d", local.tm_sec) : "");
}

CRect FitRect(CSize picture, const CRect& target) {
  if (picture.cx <= 0 || picture.cy <= 0 || target.IsRectEmpty()) return {target.TopLeft(), CSize(0, 0)};
  const double scale = std::min(target.Width() / picture.cx, target.Height() / picture.cy);
  return {target.TopLeft(), CSize(scale * picture.cx, scale * picture.cy)};
}
