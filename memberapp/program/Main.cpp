#include "memberapp/ui/app/WSApp.h"

int main(int argc, char** argv) {
  return WSApp(ThisBuild).Run(argc, argv);
}
