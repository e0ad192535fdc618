#pragma once
#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

// The country and the edition that a program was built for. Programs for different countries differ only in the small
// source file that defines ThisBuild. Libraries get these values at start-up and never use ThisBuild.
struct SuiteBuild {
  REGION region = REGION::USA;
  OXRCustomer edition = OXRCustomer::Standard;
};
extern const SuiteBuild ThisBuild;
