#include "layoutapp/run/HiddenLayoutRun.h"
#include "layoutapp/ui/app/WLApp.h"

int main(int argc, char** argv) {
  if (const std::optional<int> exitCode = RunHiddenLayout({argv + 1, argv + argc}, ThisBuild)) return *exitCode;
  return WLApp(ThisBuild).Run(argc, argv);
}
