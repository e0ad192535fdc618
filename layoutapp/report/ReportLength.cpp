#include "layoutapp/report/ReportLength.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Text.h"

namespace {

struct Detail {
  SectionRow::Writer writer;
  ReportSwitch section;
};
constexpr Detail Details[] = {{WriteDeflection, ReportSwitch::Deflection},
                              {WriteServiceDeflection, ReportSwitch::Deflection},
                              {WriteHolddownDisplacement, ReportSwitch::HolddownDisplacement},
                              {WriteServiceHolddownDisplacement, ReportSwitch::HolddownDisplacement}};

// The usual size of letters in points, and how many lines and letters of this size fit on a page.
constexpr double UsualPoints = 10, LinesOfPage = 59, LettersOfLine = 108;

double CountLines(const DocumentSection& section, double letters) {
  constexpr double ofTitle = 2;
  double lines = ofTitle;
  for (const ReportBlock& block : section.blocks) {
    if (const auto* table = std::get_if<ReportTable>(&block)) lines += static_cast<double>(table->rows.size());
    if (const auto* text = std::get_if<ReportParagraph>(&block))
      lines += std::ceil(static_cast<double>(text->text.size()) / letters);
  }
  return lines;
}

}  // namespace

void DetailPages::Count(const SectionRow& section, const DocumentSection& written) {
  const auto* detail = std::ranges::find(Details, section.write, &Detail::writer);
  if (detail == std::end(Details)) return;
  const double points = input_.choice.settings.format.GetFontSize(WFormatSettings::Results, WFormatSettings::Printer);
  const double smaller = UsualPoints / points;
  lines_ += CountLines(written, LettersOfLine * smaller) / smaller;
  switches_.insert(detail->section);
}

std::string DetailPages::Describe() const {
  const int pages = static_cast<int>(std::lround(lines_ / LinesOfPage));
  if (pages < 1) return {};
  const bool both = switches_.size() > 1, deflection = switches_.contains(ReportSwitch::Deflection);
  return Format(
      "To make the report about %d page%s shorter, switch off %s under View > Sections of the Report. Plan checkers "
      "rarely ask for these details.",
      pages, pages == 1 ? "" : "s",
      both         ? "Deflection and Hold-down Displacement"
      : deflection ? "Deflection"
                   : "Hold-down Displacement");
}
