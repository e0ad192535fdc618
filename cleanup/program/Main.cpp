#include <cstdlib>
#include <iostream>

#include "cleanup/CScrubbelDlg.h"
#include "cleanup/CommandLine.h"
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
    CScrubbelDlg dialog;
    dialog.DoModal();
    exitCode = dialog.GetExitCode();
    return false;
  }
};

}  // namespace

int main(int argc, char** argv) {
  const bool display = getenv("DISPLAY") || getenv("WAYLAND_DISPLAY");
  if (argc > 1 || !display) return RunCommandLine({argv + 1, argv + argc}, std::cin, std::cout);
  CScrubbelApp app;
  app.Run(argc, argv);
  return app.exitCode;
}
