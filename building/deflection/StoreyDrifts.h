#pragma once
// Rules for the drift of storeys.
#include "building/lateral/LateralRun.h"

// True if drift has no limit in earthquakes. ASCE 7 table 12.12-1, footnote c: this holds for one storey
// whose interior walls and cladding can follow the drift, unless P-delta makes it unstable.
bool MayDriftFreely(const LateralRun& run);
