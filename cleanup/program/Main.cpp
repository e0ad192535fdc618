#include "cleanup/CScrubbelDlg.h"
#include "platform/core/Folders.h"
#include "platform/ui/App.h"
#include "platform/ui/Form.h"

namespace {

class CScrubbelApp : public CWinApp {
 public:
  CScrubbelApp() : CWinApp("Scrubbel") {}
  int exitCode = 0;

 protected:
  bool InitInstance() override {
    CResources::Program().LoadFolder(FindResource("scrubbel"));
    SetIcon("user-trash");
    CScrubbelDlg dialog;
    dialog.DoModal();
    exitCode = dialog.GetExitCode();
    return false;
  }
};

}  // namespace

int main(int argc, char** argv) {
  CScrubbelApp app;
  const int failure = app.Run(argc, argv);
  return failure ? failure : app.exitCode;
}
