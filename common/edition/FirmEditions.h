#pragma once
#include "common/edition/CustomerOptions.h"

// Sets the options in which a firm's edition differs from the initial ones. Changes nothing for the
// standard edition and that of the developer.
void ApplyFirmEdition(OXRCustomer edition, bool canada, CustomerOptions& options);
