#include "common/edition/EditionRules.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

bool IsPemroseEdition() {
  return static_cast<int>(GetCustomer().edition) == PemroseEdition;
}

bool HasO86FireDesign(const WGravityDesignSettings& settings) {
  return IsCanada() && (!IsPemroseEdition() || settings.IsCodeEditionAtLeast(2014));
}

bool MaterialAllowsFireDesign(MaterialType type) {
  if (GetCustomer().noPrimaryDatabase) return false;
  return IsCanada() ? type == MaterialType::Glulam : type != MaterialType::IJoist;
}

bool UsesEditionIJoistData(MaterialType type) {
  return type == MaterialType::IJoist && GetCustomer().ijoistDesign;
}

bool IsOldIJoistSection(MaterialType type, const DBSection& section) {
  return type == MaterialType::IJoist && !GetCustomer().ijoistDesign && section.EA <= 1.00001f;
}

bool IsEditionDeepSCLSection(int plies, float depth, MaterialType type) {
  return GetCustomer().pemroseLamOption && IsSCLMaterial(type) && plies == 1 && depth > 14;  // nominal inches
}

bool IsPemroseLamMaterial(const DBMaterial* material, bool editionOnly) {
  if (!material || material->materialType != MaterialType::Glulam) return false;
  if (IsPemroseEdition()) return true;
  return !editionOnly && (material->productCode == ProductCode::PemroseGlulam ||
                          material->productCode == ProductCode::PemroseGlulamWeakAxis);
}

bool HasWeakAxisProperties(const DBMaterial* material) {
  if (IsUSA()) return true;
  if (!material) return false;
  return (GetCustomer().weakAxisOption == 1 && material->custom) ||
         material->productCode == ProductCode::PemroseGlulamWeakAxis;
}

bool HasEditionProductFlag(const DBMaterial* material, bool strict) {
  return GetCustomer().editionProductFlag || (!strict && IsUSA() && IsPemroseLamMaterial(material, false));
}

void ApplyEditionCantileverLimits(float& live, float& total, float* permanent, float span) {
  const CustomerOptions& customer = GetCustomer();
  constexpr int cantileverColumn = 7;
  const auto limit = [&](int row, float deflection, float given) {
    if (customer.defaultValuesFileVersion) {
      const float listed = customer.defaultDeflectionLimits[row][cantileverColumn];
      return listed == 0 || listed == -1 ? given / 2 : listed;
    }
    return deflection == -1 ? given / 2 : span / ToInternalLength(deflection, Imperial, Scale::Inch);
  };
  live = limit(0, customer.dimensionValue, live);
  total = limit(1, customer.dimensionValueB, total);
  if (permanent) *permanent = limit(2, customer.dimensionValueA, *permanent);
}

float GetGradeNameFactor(std::string_view grade, bool ofModulus) {
  const char first = grade.empty() ? ' ' : grade[0];
  if (first == 'N' || first == 'n') return ofModulus ? 0.9f : 0.77f;
  return !ofModulus && (first == 'S' || first == 's') ? 0.88f : 1;
}
