#pragma once
#include <memory>
#include <vector>

#include "memberapp/ui/settings/SettingsDraft.h"

// The settings of Membrix, page by page. The sheet only changes its draft, which the caller uses after OK.
class WSSettingsSheet : public CPropertySheet {
 public:
  // `pages`: the pages to show, as bits of SettingsPage.
  WSSettingsSheet(CWnd* parent, unsigned pages, int startPage, SettingsDraft draft);
  const SettingsDraft& GetDraft() const { return draft_; }

 private:
  template <class Page>
  void AddPageIf(bool wanted);

  SettingsDraft draft_;
  std::vector<std::unique_ptr<CPropertyPage>> pages_;
};
