#pragma once
// Canada: the importance factors of a building on its loads. NBC 4.1.2.1.(3): on snow, wind and earthquakes alone.
#include "analysis/AnalysisOptions.h"
#include "common/loads/LoadCodes.h"

float GetStrengthImportance(ImportanceCategory category, WMemberLoadType type);  // dead load to soil
float GetServiceImportance(ImportanceCategory category, WMemberLoadType type);
