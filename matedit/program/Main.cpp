#include "matedit/CTabwrightApp.h"

int main(int argc, char** argv) {
  return CTabwrightApp(ThisBuild).Run(argc, argv);
}
