#include "memberapp/ui/settings/WSSettingsSheet.h"

#include "common/app/ui/settings/TitlePages.h"
#include "common/app/ui/settings/WSFormatPage.h"
#include "common/edition/CustomerOptions.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/settings/WSDefaultSettingsPage.h"
#include "memberapp/ui/settings/WSDesignSettingsPage.h"
#include "memberapp/ui/settings/WSNotePage.h"
#include "memberapp/ui/settings/WSOptionsPage.h"
#include "memberapp/ui/settings/WSProjectPage.h"
#include "memberapp/ui/settings/WSViewPage.h"
#include "platform/core/StringTable.h"

template <class Page>
void WSSettingsSheet::AddPageIf(bool wanted) {
  if (wanted) AddPage(*pages_.emplace_back(std::make_unique<Page>(draft_)));
}

WSSettingsSheet::WSSettingsSheet(CWnd* parent, unsigned pages, int startPage, SettingsDraft draft)
    : CPropertySheet(LoadText(AppText::Settings), parent, startPage), draft_(std::move(draft)) {
  AddPageIf<WSOptionsPage>(pages & SettingsPage::Preferences);
  AddPageIf<WSDesignSettingsPage>(pages & SettingsPage::Design);
  AddPageIf<WSDefaultSettingsPage>(pages & SettingsPage::Defaults);
  AddPageIf<WSFormatPage>(pages & SettingsPage::Format);
  AddPageIf<WSViewPage>(pages & SettingsPage::View && draft_.view);
  AddPageIf<WSCompanyPage>(pages & SettingsPage::Company);
  AddPageIf<WSProjectPage>(pages & SettingsPage::Project);
  AddPageIf<WSNotePage>(pages & SettingsPage::Notes && GetEdition().logoAndDesignNotes);
}
