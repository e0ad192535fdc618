#pragma once
// Records reference values that are found in the same way by both standards.
#include "member/checks/DesignRun.h"

// Records the section values of the candidate. Call this after recording the values of the standard, since some of
// them are replaced for products and panels.
void RecordSectionValues(const DesignRun& run, const Candidate& candidate, ReferenceValues& values);
