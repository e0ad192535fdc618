#pragma once
// Rules for materials that depend on the country, the edition and the settings.
#include <string_view>

#include "common/materials/MaterialRecords.h"
#include "common/settings/GravityDesignSettings.h"

bool HasO86FireDesign(const WGravityDesignSettings& settings);
bool MaterialAllowsFireDesign(MaterialType type);
bool UsesEditionIJoistData(MaterialType type);  // true for I-joists, if the edition has product data for them
// True if the I-joist section is from a file without values for vibration.
bool IsOldIJoistSection(MaterialType type, const DBSection& section);
inline bool IsSCLMaterial(MaterialType type) {
  return type == MaterialType::SCL;
}
bool IsEditionDeepSCLSection(int plies, float depth, MaterialType type);

// True if the material is glulam that follows the rules of Pemrose. `editionOnly`: true only in an edition
// in which all glulam follows these rules.
bool IsPemroseLamMaterial(const DBMaterial* material, bool editionOnly);
bool HasWeakAxisProperties(const DBMaterial* material);  // true if the material has separate values about the weak axis
bool HasEditionProductFlag(const DBMaterial* material, bool strict);

// Returns the factor for Canadian beams and stringers that bend on their wide face. It applies to the modulus if
// `ofModulus`, otherwise to the strength. Select Structural has other factors than No. 1 to 3.
float GetGradeNameFactor(std::string_view grade, bool ofModulus);
