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

// Returns the share of the page's width that the logo takes.
double GetLogoShare(bool severalLogos) {
  enum { Half = 0, Fifth = 2 };
  const CustomerOptions& customer = GetEdition();
  if (!customer.companyBesideLogo) return 1;
  return severalLogos || customer.logoWidth == Half ? 0.5 : customer.logoWidth == Fifth ? 0.2 : 0.4;
}

void AddLogo(PageStrip& strip, const CPicture& logo, CRect area) {
  if (logo.IsEmpty()) return;
  const double inset = area.Width() / 14;
  area.DeflateRect(inset, strip.height / 8);
  const CSize size = FitRect(logo.GetSize(), {0, 0, area.Width(), std::min(area.Height(), LogoHeight)}).Size();
  const CPoint centre = area.CenterPoint();
  strip.logos.push_back({logo, {CPoint(centre.x - size.cx / 2, centre.y - size.cy / 2), size}});
}

// Adds a block of text to the strip, and returns its height.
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

std::vector<CPicture> LoadProgramLogos() {
  std::vector<CPicture> logos;
  const auto load = [&](const std::string& file) {
    const std::string path = FindResource("membrix/pictures/" + WithExtension(file, ".svg"));
    if (!path.empty()) logos.emplace_back(path);
  };
  for (const std::string& file : GetLogoFiles())
    if (!file.empty()) load(file);
  if (logos.empty()) load("logo");
  return logos;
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
  std::vector<CPicture> logos = block.programLogos;
  if (!block.companyLogo.IsEmpty()) logos.push_back(block.companyLogo);
  const double right = width * GetLogoShare(logos.size() > 1);
  PageStrip strip{.height = LogoHeight};
  if (right < width) {
    strip = LayOutCompanyAndProject(dc, block, right, width, points);
    strip.lines.push_back({{right, 0}, {right, strip.height}, SheetColour::Frame});
  }
  const double count = static_cast<double>(logos.size());
  for (size_t i = 0; i < logos.size(); ++i)
    AddLogo(strip, logos[i],
            {right * static_cast<double>(i) / count, 0, right * static_cast<double>(i + 1) / count, strip.height});
  return strip;
}
