#include "member/checks/ijoist/JoistBearingRules.h"

JoistBearingRules& GetJoistBearingRules() {
  static JoistBearingRules rules;
  return rules;
}
