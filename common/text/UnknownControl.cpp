#include "common/text/UnknownControl.h"

#include "platform/core/Defects.h"
#include "platform/core/Text.h"

Refusal ReportUnknownControl(int control) {
  ReportDefect(Format("No function stores the entries in control %d", control));
  return {};
}
