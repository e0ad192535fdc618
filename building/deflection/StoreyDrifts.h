#pragma once
// Rules for the drift of storeys.
#include "building/lateral/LateralRun.h"

// True if drift has no limit in earthquakes. ASCE 7 table 12.12-1, footnote c: this holds for one storey
// whose interior walls and cladding can follow the drift, unless P-delta makes it unstable.
bool MayDriftFreely(const LateralRun& run);

// Returns the storeys that drift too far under wind, if hold-downs that are tightened again when the wood is dry may
// remedy that: builders can do so in houses of up to three storeys. Returns nothing if no gap opens below a hold-down,
// or if the user entered its width. Earthquakes don't wait until the hold-downs are tightened.
RunFindings FindDriftsToTighten(const LateralRun& run);
// True if the drift under wind exceeds its limit on some storey. In the US, this limit is only recommended.
bool DriftsTooFarUnderWind(const LateralRun& run);
