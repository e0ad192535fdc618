#include "layoutapp/ui/app/LevelBar.h"

#include "layoutapp/editor/LevelFields.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"

LevelBar::LevelBar() : CDialogBar(LevelForm::Form), fields_(*this) {
  fields_.Add({.describe =
                   [] {
                     const WLDocument* document = WLApp::Get().GetDocument();
                     return document ? DescribeLevels(document->GetEditor(), document->GetView()) : FieldStates();
                   },
               .apply =
                   [](const FieldEntry& entry) {
                     WLDocument* document = WLApp::Get().GetDocument();
                     Refusal refusal;
                     if (!document) return refusal;
                     document->ChangeView(
                         [&](LayoutView& view) { refusal = ApplyLevels(document->GetEditor(), view, entry); });
                     return refusal;
                   },
               .changesContent = false});
}

void LevelBar::Show(const WLDocument* document) {
  if (document) fields_.Show();
}
