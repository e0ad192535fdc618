#include "memberapp/files/HiddenRun.h"
#include "memberapp/ui/app/WSApp.h"

int main(int argc, char** argv) {
  if (argc > 1 && IsDesignSwitch(argv[1]))
    if (const std::optional<int> exitCode = RunHidden({argv + 1, argv + argc}, ThisBuild)) return *exitCode;
  return WSApp(ThisBuild).Run(argc, argv);
}
