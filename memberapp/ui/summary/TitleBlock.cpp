#include "memberapp/ui/summary/TitleBlock.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/text/MessageTables.h"
#include "common/ui/PageHeader.h"
#include "memberapp/ui/summary/SummaryFonts.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"

namespace {

constexpr double LogoHeight = 0.75 * 96;

// Of the page's width.
double GetLogoShare(bool twoLogos) {
  enum { Half = 0, Fifth = 2 };
  const CustomerOptions& customer = GetEdition();
  if (!customer.companyBesideLogo) return 1;
  return twoLogos || customer.logoWidth == Half ? 0.5 : customer.logoWidth == Fifth ? 0.2 : 0.4;
}

void AddLogo(PageStrip& strip, const CPicture& logo, CRect area) {
  if (logo.IsEmpty()) return;
  const double inset = area.Width() / 14;
  area.DeflateRect(inset, strip.height / 8);
  const CSize size = FitRect(logo.GetSize(), {0, 0, area.Width(), std::min(area.Height(), LogoHeight)}).Size();
  const CPoint centre = area.CenterPoint();
  strip.logos.push_back({logo, {CPoint(centre.x - size.cx / 2, centre.y - size.cy / 2), size}});
}

// Returns the height that it takes.
double WriteTextBlock(CDC& dc, PageStrip& strip, const char* caption, const std::vector<std::string>& lines,
                      double left, double right, double points) {
  const CFont body = GetSummaryFont(ReportFont::Body, points);
  dc.SetFont(body);
  const double line = dc.GetTextMetrics().height, margin = line / 2;
  double y = margin;
  if (GetEdition().companyBesideLogo)
    strip.texts.push_back({{left + margin, std::exchange(y, y + line)},
                           caption,
                           GetSummaryFont(ReportFont::Caption, points),
                           SheetColour::Heading});
  for (const std::string& text : lines)
    for (const std::string& part : WrapWords(dc, text, right - left - 1.5 * margin))
      strip.texts.push_back({{left + margin, std::exchange(y, y + line)}, part, body});
  return y + margin;
}

}  // namespace

CPicture LoadProgramLogo() {
  const auto find = [](const std::string& file) {
    return FindResource("membrix/pictures/" + WithExtension(file, ".svg"));
  };
  const std::string own = find(GetLogoFiles().front());
  return CPicture(own.empty() ? find("logo") : own);
}

PageStrip LayOutCompanyAndProject(CDC& dc, const TitleBlock& block, double left, double right, double points) {
  const WLCompanySettings& company = block.company;
  std::vector<std::string> project(block.project.Lines.begin(), block.project.Lines.end());
  project.push_back(block.documentName);
  const double middle = (left + right) / 2;
  PageStrip strip;
  const double companyHeight =
      WriteTextBlock(dc, strip, "COMPANY",
                     {company.Name, company.Address, company.Phone, company.Fax, FormatPageDate(block.time, false)},
                     left, middle, points);
  strip.height =
      std::max({companyHeight, WriteTextBlock(dc, strip, "PROJECT", project, middle, right, points), LogoHeight});
  strip.lines.push_back({{middle, 0}, {middle, strip.height}, SheetColour::Frame});
  return strip;
}

PageStrip LayOutTitleBlock(CDC& dc, const TitleBlock& block, double width, double points) {
  const bool twoLogos = !block.companyLogo.IsEmpty();
  const double logos = width * GetLogoShare(twoLogos);
  PageStrip strip{.height = LogoHeight};
  if (logos < width) {
    strip = LayOutCompanyAndProject(dc, block, logos, width, points);
    strip.lines.push_back({{logos, 0}, {logos, strip.height}, SheetColour::Frame});
  }
  const double first = twoLogos ? logos / 2 : logos;
  AddLogo(strip, block.programLogo, {0, 0, first, strip.height});
  AddLogo(strip, block.companyLogo, {first, 0, logos, strip.height});
  return strip;
}
