#pragma once
// What the catalogue's sections tell about a size that was typed.
#include "member/checks/DesignRun.h"

struct GradeEntry;

const GradeEntry* FindCatalogueGrade(const WLMaterialData* catalogue, const Candidate& candidate);

// Structural composite lumber: p of the size factor (12 in / d)^p that the listed sections show; 1/9 where they show
// none.
float FindDepthExponent(const WLMaterialData* catalogue, const Candidate& candidate);
