#pragma once
#include <string>
#include <vector>

#include "platform/ui/Dialog.h"

class CPropertySheet;

// A page of a property sheet, made from a form whose caption names it. Its values live in its members, before it was
// ever shown and after the sheet is gone.
class CPropertyPage : public CDialog {
 public:
  explicit CPropertyPage(int form) : CDialog(form) {}
  CPropertySheet* GetSheet() const { return sheet_; }

 protected:
  virtual void ShowOffered() {}  // hides the controls that it has no use for, before the sheet finds its size
  virtual void OnSetActive() {}  // after OnInitDialog the first time
  virtual bool OnKillActive() { return UpdateData(true); }  // false keeps the user on the page, also when he wants OK
  void OnOK() override {}      // the sheet closes; called in the order of the pages, for those that were shown
  void OnCancel() override {}  // likewise
  virtual std::string GetHelpTopic() const { return {}; }  // opened by the sheet's Help button, and by F1
  bool OnHelpInfo(int control) override;

 private:
  friend class CPropertySheet;
  CPropertySheet* sheet_ = nullptr;
  bool begun_ = false;
};

// Pages to choose from, with one OK and one Cancel for all. Few pages have tabs, many have a list at the left.
class CPropertySheet : public CDialog {
 public:
  explicit CPropertySheet(std::string caption, CWnd* parent = nullptr, int startPage = 0);

  void AddPage(CPropertyPage& page);  // the caller keeps it
  int GetPageCount() const { return int(pages_.size()); }
  CPropertyPage& GetPage(int index) const { return *pages_.at(index); }
  int GetActiveIndex() const { return active_; }
  bool SetActivePage(int index);  // false when the present page does not let go

 protected:
  bool OnInitDialog() override;
  virtual bool MayAccept() { return true; }  // asked at OK, after the page has let go; false keeps the sheet open
  void OnOK() override;
  void OnCancel() override;
  void CreateContent(QWidget* widget) override;

 private:
  void OnTab();
  void OnEntry();
  void OnHelp();
  void Show(int index);

  std::string caption_;
  std::vector<CPropertyPage*> pages_;
  int startPage_, active_ = -1;
};
