#pragma once
// What country, edition and settings allow for a material.
#include <string_view>

#include "common/materials/MaterialRecords.h"
#include "common/settings/GravityDesignSettings.h"

bool HasO86FireDesign(const WGravityDesignSettings& settings);
bool MaterialAllowsFireDesign(MaterialType type);
bool UsesEditionIJoistData(MaterialType type);                         // I-joists bring their own product data
bool IsOldIJoistSection(MaterialType type, const DBSection& section);  // of a file without the values for vibration
inline bool IsSCLMaterial(MaterialType type) {
  return type == MaterialType::SCL;
}
bool IsEditionDeepSCLSection(int plies, float depth, MaterialType type);

// No material: false.
bool IsPemroseLamMaterial(const DBMaterial* material, bool editionOnly);
bool HasWeakAxisProperties(const DBMaterial* material);  // has values of its own about the weak axis
bool HasEditionProductFlag(const DBMaterial* material, bool strict);

// Canadian beams and stringers that bend on their wide face: the factor on strength, or on the modulus, of No. 1 to 3
// and of Select Structural.
float GetGradeNameFactor(std::string_view grade, bool ofModulus);
