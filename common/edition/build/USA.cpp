#include "common/edition/SuiteBuild.h"

const SuiteBuild ThisBuild{REGION::USA, OXRCustomer::Standard};
