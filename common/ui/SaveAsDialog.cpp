#include "common/ui/SaveAsDialog.h"

#include "platform/core/Path.h"
#include "platform/ui/Document.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/View.h"

std::string AskWhereToSave(CView& view, const std::string& filter, const std::string& ending) {
  const CDocument& document = *view.GetDocument();
  FileChoice choice{.folder = GetFolder(document.GetPathName()),
                    .name = document.GetTitleWithoutExtension() + ending,
                    .filters = {filter}};
  return ChooseFileToSave(choice, &view);
}

void AskAndSaveAsPdf(CView& view, const std::string& content) {
  const std::string ending = content.empty() ? ".pdf" : " " + content + ".pdf";
  if (const std::string path = AskWhereToSave(view, "PDF files (*.pdf)", ending); !path.empty())
    SaveViewAsPdf(view, path);
}
