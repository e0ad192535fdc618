#pragma once
#include "common/edition/CustomerOptions.h"

// Puts what a firm's edition sets over the initial options. The standard and the developer's edition set nothing here.
void ApplyFirmEdition(OXRCustomer edition, bool canada, CustomerOptions& options);
