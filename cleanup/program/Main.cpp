#include "cleanup/CScrubbelDlg.h"
#include "platform/core/Folders.h"
#include "platform/core/StringTable.h"
#include "platform/ui/App.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"

namespace {

class CScrubbelApp : public CWinApp {
 public:
  CScrubbelApp() : CWinApp("Scrubbel") {}

 protected:
  bool InitInstance() override {
    SetProgramStrings("scrubbel");  // loads the texts of the program; throws an error if they are missing
    CResources::Program().LoadFolder(FindResource("scrubbel"));
    SetHelpFolder(FindResource("scrubbel/help"));
    SetIcon("scrubbel/icons/scrubbel.svg");
    CScrubbelDlg dialog;
    dialog.DoModal();
    exitCode_ = dialog.GetExitCode();
    return true;  // there is no main frame, so the program ends here
  }
  int ExitInstance() override { return exitCode_; }
  std::string GetUsage() const override { return "(without arguments)"; }

 private:
  int exitCode_ = 0;
};

}  // namespace

int main(int argc, char** argv) {
  CScrubbelApp app;
  return app.Run(argc, argv);
}
