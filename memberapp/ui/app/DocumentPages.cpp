#include "memberapp/ui/app/DocumentPages.h"

#include <algorithm>

#include "memberapp/ui/app/WSDocument.h"

PageHeader MakePageHeader(const WSDocument& document) {
  constexpr double LargestPoints = 9;
  const WSSettings settings = document.GetSettings();
  const double points = settings.format.GetFontSize(WFormatSettings::Results, WFormatSettings::Printer);
  return {.document = document.GetTitle(),
          .points = std::min(points, LargestPoints),
          .company = settings.company.Name,
          .project = settings.project.Lines.front(),
          .logo = LoadLogo(settings.company)};
}
