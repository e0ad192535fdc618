#pragma once
#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

// What a program was built for. All that differs between the programs of two countries is the one small object that
// defines this; libraries take it from the start-up and never refer to it.
struct SuiteBuild {
  REGION region = REGION::USA;
  OXRCustomer edition = OXRCustomer::Standard;
};
extern const SuiteBuild ThisBuild;
