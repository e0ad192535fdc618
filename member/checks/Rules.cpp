#include "common/units/Units.h"
#include "member/checks/DesignRun.h"

const DesignRules& CurrentRules() {
  return IsCanada() ? CSARules() : TQRRules();
}
