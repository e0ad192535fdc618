#include "common/edition/EditionRules.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/materials/GradeNames.h"
#include "common/units/Units.h"

bool HasO86FireDesign(const WGravityDesignSettings& settings) {
  return IsCanada() && (!EditionHas(EditionTrait::OwnFireRules) || settings.IsCodeEditionAtLeast(2014));
}

bool MaterialAllowsFireDesign(MaterialType type) {
  if (GetEdition().noFireDesign) return false;
  return IsCanada() ? type == MaterialType::Glulam : type != MaterialType::IJoist;
}

bool UsesEditionIJoistData(MaterialType type) {
  return type == MaterialType::IJoist && GetEdition().ijoistProductData;
}

bool IsOldIJoistSection(MaterialType type, const DBSection& section) {
  return type == MaterialType::IJoist && !GetEdition().ijoistProductData && section.EA <= 1.00001f;
}

bool IsEditionDeepSCLSection(int plies, float depth, MaterialType type) {
  return GetEdition().ownDeepSCL && IsSCLMaterial(type) && plies == 1 && depth > 14;  // `depth`: nominal inches
}

bool IsPemroseLamMaterial(const DBMaterial* material, bool editionOnly) {
  if (!material || material->materialType != MaterialType::Glulam) return false;
  if (EditionHas(EditionTrait::OwnGlulam)) return true;
  return !editionOnly && (material->productCode == ProductCode::PemroseGlulam ||
                          material->productCode == ProductCode::PemroseGlulamWeakAxis);
}

bool HasWeakAxisProperties(const DBMaterial* material) {
  if (IsUSA()) return true;
  if (!material) return false;
  return (GetEdition().weakAxisOfCustomGlulam && material->custom) ||
         material->productCode == ProductCode::PemroseGlulamWeakAxis;
}

bool HasEditionProductFlag(const DBMaterial* material, bool strict) {
  return GetEdition().noLayupsOfGlulam || (!strict && IsUSA() && IsPemroseLamMaterial(material, false));
}

float GetGradeNameFactor(std::string_view grade, bool ofModulus) {
  if (grade.empty()) return 1;
  if (IsSelectStructural(grade)) return ofModulus ? 1 : 0.88f;
  return ofModulus ? 0.9f : 0.77f;  // factors for grades No. 1 to 3, and for grades that a user has named
}
