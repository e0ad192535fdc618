#pragma once
// Records reference values that are found in the same way by both standards.
#include "member/checks/DesignRun.h"

// Call this after recording the values of the standard: those of products and panels replace them.
void RecordSectionValues(const DesignRun& run, const Candidate& candidate, ReferenceValues& values);
