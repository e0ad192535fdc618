#pragma once
// Canada: the importance factors on loads. By NBC 4.1.2.1.(3) they apply only to snow, wind and earthquakes.
#include "analysis/AnalysisOptions.h"
#include "common/loads/LoadCodes.h"

// Return the importance factor on loads of this type, for strength and for service. GetStrengthImportance
// only knows the types from dead load to soil.
float GetStrengthImportance(ImportanceCategory category, WMemberLoadType type);
float GetServiceImportance(ImportanceCategory category, WMemberLoadType type);

// Returns the name of the category in lists and reports.
const char* GetImportanceName(ImportanceCategory category);
