#include "memberapp/ui/app/DocumentPages.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "memberapp/ui/app/WSDocument.h"
#include "platform/core/Path.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/View.h"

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

CPicture LoadLogo(const WLCompanySettings& company) {
  return company.Logo.empty() || !GetEdition().logoAndDesignNotes ? CPicture() : CPicture(company.Logo);
}

void AskAndSaveAsPdf(CView& view) {
  const CDocument& document = *view.GetDocument();
  FileChoice choice{.folder = GetFolder(document.GetPathName()),
                    .name = GetFileTitle(document.GetTitle()) + ".pdf",
                    .filters = {"PDF files (*.pdf)"}};
  if (const std::string path = ChooseFileToSave(choice, &view); !path.empty()) SaveViewAsPdf(view, path);
}
