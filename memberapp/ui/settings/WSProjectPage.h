#pragma once
#include "common/app/ui/settings/TitlePages.h"
#include "memberapp/ui/settings/SettingsDraft.h"

class CDocument;

namespace ProjectForm {
enum : int {
  Help = 1438,
  FileGroup = 6918,
  Files = 6917,
  Remove = 6919,
  Open = 6920,
  Close = 6921,
  MaxOpenFiles = 6922,
};
}

// "Project Description": four title lines of a document or of the project. For a new project the page also asks for its
// file. For an open project it lists the files, and its buttons act at once.
class WSProjectPage : public WSProjectLinesPage {
 public:
  explicit WSProjectPage(SettingsDraft& draft);

 protected:
  void Exchange(CDataExchange& exchange) override;
  void ShowRules() override;
  bool OnKillActive() override;
  std::string GetHelpTopic() const override { return "files"; }

 private:
  struct Entry {
    std::string path;     // path of a listed document; empty: it was never saved
    CDocument* document;  // the document; null: it isn't open
  };

  void FillList();
  void EnableButtons();
  std::vector<Entry> GetSelected() const;
  void OnRemove();
  void OnOpen();
  void OnClose();

  SettingsDraft& draft_;
  std::vector<Entry> entries_;
};
