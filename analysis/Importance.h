#pragma once
// Canada: the importance factors on loads. By NBC 4.1.2.1.(3) they apply only to snow, wind and earthquakes.
#include "analysis/AnalysisOptions.h"
#include "common/loads/LoadCodes.h"

float GetStrengthImportance(ImportanceCategory category, WMemberLoadType type);  // load types from dead load to soil
float GetServiceImportance(ImportanceCategory category, WMemberLoadType type);
