// Measures the time from the start of the process until Membrix has painted its window with a new beam.
#include <cstdio>

#include "bench/ProcessAge.h"
#include "memberapp/ui/app/WSApp.h"
#include "platform/ui/driver/Driver.h"

int main() {
  WSApp app({REGION::USA});
  app.startOptions.interactive = false;
  if (!app.Start({}) || !app.NewDocumentOfKind(DocumentKind::Beam)) return 1;
  Driver(*app.GetMainWnd()).Settle();
  printf("a new beam after %.2f s\n", SecondsSinceStart());
}
