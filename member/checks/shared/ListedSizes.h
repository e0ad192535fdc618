#pragma once
// Derives values for an entered section size from the sections in the catalogue.
#include "member/checks/DesignRun.h"

struct GradeEntry;

const GradeEntry* FindCatalogueGrade(const WLMaterialData* catalogue, const Candidate& candidate);

// Returns the section in the catalogue whose size factors apply: the section itself if it is listed, and for a typed
// size the listed section that stands for it. This is the next greater one, or else the greatest. Returns null if the
// catalogue has none.
const DBSection* FindListedSize(const WLMaterialData* catalogue, const Candidate& candidate);
// Returns the listed section with the next greater width than `typed`, or null. The width is the greater side.
const DBSection* FindNextWidth(const GradeEntry* grade, float typed);

// True if the size of a glulam beam or column was typed as if it lay on its side: its depth is a usual width of this
// grade, and its width is greater or not a usual one.
bool IsGlulamOnItsSide(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade,
                       const DBSection& ply);
bool IsGlulamOnItsSide(const WLMaterialData* catalogue, const Candidate& candidate);
// True if such a section is also wider than deep, so that it has the strength of glulam that lies flat.
bool IsFlatGlulam(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade, const DBSection& ply);

// US glulam columns of two or three laminations have lower strengths than their grade has with more (TQR table 5B). The
// section of three laminations in the catalogue has factors for that. Returns null if the catalogue has none.
bool HasFewLaminations(const WLMaterialData* catalogue, const Candidate& candidate);
const DBSection* FindThreeLaminations(const WLMaterialData* catalogue, const Candidate& candidate);

// True if each ply of composite lumber has a width greater than its depth. It then lies flat.
bool IsFlatCompositeLumber(const DBMaterial& material, const DBSection& section, int plies = 1);

// Structural composite lumber: returns the exponent p of the size factor (12 in / depth)^p, as it follows from
// the listed sections; 1/9 if they show none.
float FindDepthExponent(const WLMaterialData* catalogue, const Candidate& candidate, float depth);
