#include "platform/ui/PropertySheet.h"

#include <QAbstractItemView>
#include <QShortcut>
#include <QTabBar>
#include <QTabWidget>
#include <algorithm>

#include "platform/ui/Controls.h"
#include "platform/ui/Help.h"
#include "platform/ui/forms/OwnForms.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

constexpr int mostTabs = 6;
constexpr int idEntries = 100, idTabs = 101, idHelp = 9;

// Keeps the list wide enough for its longest entry if the pages are as wide as the screen.
void KeepEntriesWhole(QWidget* widget) {
  auto* list = static_cast<QAbstractItemView*>(widget);
  list->ensurePolished();
  list->setMinimumWidth(list->sizeHintForColumn(0) + 2 * list->frameWidth() + CharacterUnit(list, 1));
}

}  // namespace

CPropertySheet::CPropertySheet(std::string caption, CWnd* parent, int startPage)
    : CDialog(0, parent), caption_(std::move(caption)), startPage_(startPage) {
  On(idTabs, Notify::Selected, &CPropertySheet::OnTab);
  On(idEntries, Notify::Selected, &CPropertySheet::OnEntry);
  OnCommand(idHelp, &CPropertySheet::OnHelp);
}

bool CPropertyPage::OnHelpInfo(int) {
  const std::string topic = GetHelpTopic();
  if (!topic.empty()) ShowHelp(topic);
  return !topic.empty();
}

void CPropertySheet::AddPage(CPropertyPage& page) {
  page.sheet_ = this;
  pages_.push_back(&page);
}

void CPropertySheet::CreateContent(QWidget* widget) {
  BuildForm(OwnForms(), OwnForm::PropertySheet, widget);
  auto& tabs = Control<CTabCtrl>(idTabs);
  auto& entries = Control<CListCtrl>(idEntries);
  auto* places = static_cast<QTabWidget*>(tabs.GetWidget());
  for (CPropertyPage* page : pages_) {
    const int index = tabs.InsertItem(tabs.GetItemCount(), "");
    page->begun_ = false;
    page->BuildInside(*this, places->widget(index));
    tabs.SetItemText(index, page->GetFormCaption());
    entries.AddString(page->GetFormCaption());
  }
  const bool many = GetPageCount() > mostTabs;
  entries.ShowWindow(many);
  KeepEntriesWhole(entries.GetWidget());
  places->tabBar()->setVisible(!many);
  places->setDocumentMode(many);
  places->setUsesScrollButtons(many);                                     // hidden tabs must not widen the sheet
  places->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);  // short pages also begin at the top
  SetWindowText(caption_);
  for (const int step : {1, -1})  // Ctrl+Tab: pages can be changed from any control
    QObject::connect(new QShortcut(QKeySequence(step > 0 ? "Ctrl+Tab" : "Ctrl+Shift+Tab"), widget),
                     &QShortcut::activated, widget,
                     [this, step] { SetActivePage((active_ + step + GetPageCount()) % GetPageCount()); });
}

bool CPropertySheet::OnInitDialog() {
  active_ = -1;
  if (pages_.empty()) return true;
  for (CPropertyPage* page : pages_) page->ShowOffered();
  Show(std::clamp(startPage_, 0, GetPageCount() - 1));
  GetPage(active_).SetFocus();
  return false;
}

void CPropertySheet::Show(int index) {
  active_ = index;
  CPropertyPage& page = GetPage(index);
  if (!std::exchange(page.begun_, true)) page.Begin();
  Control<CTabCtrl>(idTabs).SetCurSel(index);
  Control<CListCtrl>(idEntries).SetCurSel(index);
  ShowDlgItem(idHelp, !page.GetHelpTopic().empty());
  page.OnSetActive();
}

bool CPropertySheet::SetActivePage(int index) {
  if (index == active_ || index < 0 || index >= GetPageCount()) return index == active_;
  // The current page stays visible while it checks its values.
  Control<CTabCtrl>(idTabs).SetCurSel(active_);
  Control<CListCtrl>(idEntries).SetCurSel(active_);
  if (!GetPage(active_).OnKillActive()) return false;
  Show(index);
  return true;
}

void CPropertySheet::OnTab() {
  SetActivePage(Control<CTabCtrl>(idTabs).GetCurSel());
}
void CPropertySheet::OnEntry() {
  SetActivePage(Control<CListCtrl>(idEntries).GetCurSel());
}
void CPropertySheet::OnHelp() {
  ShowHelp(GetPage(active_).GetHelpTopic());
}

void CPropertySheet::OnOK() {
  if (active_ >= 0 && !GetPage(active_).OnKillActive()) return;
  if (!MayAccept()) return;
  for (CPropertyPage* page : pages_)
    if (page->begun_) page->OnOK();
  EndDialog(IDOK);
}

void CPropertySheet::OnCancel() {
  for (CPropertyPage* page : pages_)
    if (page->begun_) page->OnCancel();
  EndDialog(IDCANCEL);
}
