#include "layoutapp/ui/app/LogView.h"

#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLFrames.h"

std::string LogView::GetText() const {
  return WLDocument::Of(*this).GetLogText(static_cast<const WLFrame*>(GetParentFrame())->GetTab());
}
WFormatSettings LogView::GetFormat() const {
  return WLDocument::Of(*this).GetSettings().format;
}
PageHeader LogView::MakePrintHeader() const {
  return WLDocument::Of(*this).MakePageHeader();
}
