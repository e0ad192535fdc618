#pragma once
// Canada: the importance factors of a building on its loads. NBC 4.1.6 to 4.1.8; for live loads of low
// importance 4.1.5.
#include "analysis/AnalysisOptions.h"
#include "common/loads/LoadCodes.h"

float GetStrengthImportance(ImportanceCategory category, WMemberLoadType type);  // dead load to soil
float GetServiceImportance(ImportanceCategory category, WMemberLoadType type);
