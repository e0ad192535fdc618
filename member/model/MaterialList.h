#pragma once
#include "member/model/wmember/WMember.h"

// Returns the list of materials that is offered for members with this usage; None for supports and unknown usages.
DatabaseType MapUsageToDatabaseType(Usage usage);
