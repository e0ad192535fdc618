#include "common/edition/SuiteBuild.h"

const SuiteBuild ThisBuild{REGION::Canada, OXRCustomer::SUITE_EDITION};
