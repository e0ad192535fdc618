// How long an empty program takes until its window is painted, measured from the start of the process.
#include <unistd.h>

#include <cstdio>
#include <fstream>

#include "platform/ui/App.h"

namespace {

double SecondsSinceStart() {
  // The 22nd field of the process: its start, in ticks since the computer started.
  std::ifstream status("/proc/self/stat");
  std::string word;
  for (int field = 0; field < 22; ++field) status >> word;
  double up = 0;
  std::ifstream("/proc/uptime") >> up;
  return up - std::stod(word) / double(sysconf(_SC_CLK_TCK));
}

class PaintedView : public CView {
 protected:
  void OnDraw(CDC&) override {
    printf("painted after %.2f s\n", SecondsSinceStart());
    PostCommand(ID_APP_EXIT);
  }
};

class EmptyApp : public CWinApp {
 public:
  EmptyApp() : CWinApp("Empty") {}

 protected:
  bool InitInstance() override {
    SetMainFrame(std::make_unique<CFrameWnd>());
    GetMainWnd()->LoadFrame(1);
    GetMainWnd()->SetClientView(std::make_unique<PaintedView>(), nullptr);
    GetMainWnd()->ActivateFrame();
    return true;
  }
};

}  // namespace

int main(int argc, char** argv) {
  return EmptyApp().Run(argc, argv);
}
