#pragma once
// The reference values that both standards find alike.
#include "member/checks/DesignRun.h"

// After the standard's own: those of products and panels take their place.
void RecordSectionValues(const DesignRun& run, const Candidate& candidate, ReferenceValues& values);
