// Tests Scrubbel with a random user: it may only remove the suite's data folders.
#include <filesystem>

#include "cleanup/CScrubbelDlg.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/ui/App.h"
#include "platform/ui/Form.h"
#include "tests/robustness/Rounds.h"

namespace {

// Message boxes need an application, even one that does nothing.
class EmptyApp : public CWinApp {
 public:
  EmptyApp() : CWinApp("Scrubbel") {}

 private:
  bool InitInstance() override {
    SetProgramStrings("scrubbel");
    CResources::Program().LoadFolder(FindResource("scrubbel"));
    return true;
  }
};

void Work(Round& round) {
  EmptyDataFolders();
  const std::string kept = round.Write("Drawing.txt", {1});
  for (const std::string& root : {UserDataRoot(), CommonDataRoot()})
    for (const char* version : {"OXR/USA/11", "OXR/USA/12/Standard", "OXR/Canada/12", "100%s/Träger/1"}) {
      const std::string folder = JoinPath(JoinPath(root, "Fendral"), version);
      CreateFolders(folder);
      SaveTextFile(JoinPath(folder, "Membrix.ini"), "");
      std::filesystem::create_directory_symlink(round.folder, JoinPath(folder, "Link"));
    }
  for (int start = 0; start < 8; ++start) {
    CScrubbelDlg dialog;
    dialog.Create();
    dialog.ShowWindow();
    round.WorkAtRandom(40);
  }
  if (!FileExists(kept)) ReportFault("a file outside the data folders is gone");
}

TEST(Scrubbel, Events) {
  RunRounds(3, [] {
    auto app = std::make_shared<EmptyApp>();
    app->Start({});
    return [app](Round& round) { Work(round); };
  });
}

}  // namespace
