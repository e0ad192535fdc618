// Measures the time from the start of the process until an empty program has painted its window.
#include <cstdio>

#include "bench/ProcessAge.h"
#include "platform/ui/App.h"

namespace {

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
