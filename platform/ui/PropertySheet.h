#pragma once
#include <string>
#include <vector>

#include "platform/ui/Dialog.h"

class CPropertySheet;

// A page of a property sheet. It is made from a form, whose caption is its name. Its values are in its members, even
// before it is first shown and after the sheet was closed.
class CPropertyPage : public CDialog {
 public:
  explicit CPropertyPage(int form) : CDialog(form) {}
  CPropertySheet* GetSheet() const { return sheet_; }

 protected:
  virtual void ShowOffered() {}  // hides unneeded controls before the sheet measures its pages
  virtual void OnSetActive() {}  // called each time the page is shown; the first time, after OnInitDialog
  virtual bool OnKillActive() { return UpdateData(true); }  // false keeps the user on the page, even after OK
  void OnOK() override {}      // called when the sheet closes, for the pages that were shown
  void OnCancel() override {}  // called when the sheet closes, for the pages that were shown
  virtual std::string GetHelpTopic() const { return {}; }  // the page for the Help button and for F1
  bool OnHelpInfo(int control) override;

 private:
  friend class CPropertySheet;
  CPropertySheet* sheet_ = nullptr;
  bool begun_ = false;
};

// A dialog with several pages, and with one OK and one Cancel button for all. Few pages have
// tabs; many pages have a list at the left.
class CPropertySheet : public CDialog {
 public:
  explicit CPropertySheet(std::string caption, CWnd* parent = nullptr, int startPage = 0);

  void AddPage(CPropertyPage& page);  // the caller owns the page
  int GetPageCount() const { return int(pages_.size()); }
  CPropertyPage& GetPage(int index) const { return *pages_.at(index); }
  int GetActiveIndex() const { return active_; }
  bool SetActivePage(int index);  // false if the user has to stay on the present page

 protected:
  bool OnInitDialog() override;
  virtual bool MayAccept() { return true; }  // called after OK, if the page can be left; false keeps the sheet open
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
