#pragma once
#include "common/edition/CustomerOptions.h"

// Sets the options in which a firm's edition differs from the initial ones. The standard edition
// and that of the developer have none here.
void ApplyFirmEdition(OXRCustomer edition, bool canada, CustomerOptions& options);
