#include "memberapp/ui/app/WSSectionsBar.h"

#include "common/edition/CustomerOptions.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

WSSectionsBar::WSSectionsBar() : CDialogBar(SectionsBarForm::Form) {
  On(SectionsBarForm::List, Notify::Selected, &WSSectionsBar::OnSectionSelected);
}

void WSSectionsBar::FillSectionsList(const WSMemberDoc& document) {
  const WMember& member = document.GetMember();
  const int beamTitle = GetEdition().saysApplication ? AppText::SuggestedProducts : AppText::BeamSections;
  SetDlgItemText(SectionsBarForm::Title, LoadText(member.IsColumnLike() ? AppText::ColumnSections : beamTitle));

  const std::vector<WProduct>& sections = document.GetSuggestedSections();
  auto& list = Control<CComboBox>(SectionsBarForm::List);
  list.ResetContent();
  list.AddString(LoadText(sections.empty() ? DocumentText::NoSections : DocumentText::SelectSection));
  list.SetToolTip(sections.empty() ? LoadText(AppText::RunForSections) : "");
  list.EnableWindow(!sections.empty());
  int chosen = 0;
  for (const WProduct& section : sections) {
    const int row = list.AddString(DescribeSuggestedSection(member, section));
    if (!member.IsSectionUnknown() && section.IsSameSelection(member.data.product)) chosen = row;
  }
  list.SetCurSel(chosen);
}

void WSSectionsBar::OnSectionSelected() {
  const int row = Control<CComboBox>(SectionsBarForm::List).GetCurSel();
  // This is done later, because ChooseSuggestedSection fills the list again. That must not happen while
  // the list is still reporting the selection.
  Post([row] {
    if (WSMemberDoc* document = WSApp::Get().GetCurrentMemberDocument(); document && row >= 0)
      document->ChooseSuggestedSection(row - 1);
  });
}
