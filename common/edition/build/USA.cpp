#include "common/edition/SuiteBuild.h"

const SuiteBuild ThisBuild{REGION::USA, OXRCustomer::SUITE_EDITION};
