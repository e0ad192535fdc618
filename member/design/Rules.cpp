#include "common/units/Units.h"
#include "member/design/DesignRun.h"

const DesignRules& CurrentRules() {
  return IsCanada() ? CSARules() : TQRRules();
}
