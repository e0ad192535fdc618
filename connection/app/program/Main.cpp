#include "connection/app/shell/CKrovelApp.h"

int main(int argc, char** argv) {
  return CKrovelApp(ThisBuild).Run(argc, argv);
}
