#include "connection/app/input/MemberSizes.h"

#include <algorithm>
#include <cmath>

#include "common/connections/CMaterial.h"
#include "common/materials/MaterialDatabase.h"
#include "common/units/UnitConversion.h"
#include "connection/app/hosting/BinderoSettings.h"
#include "connection/app/input/MemberInputTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float SameSize = 0.01f;     // mm; sizes that differ by less are the same
constexpr float SameSection = 0.51f;  // mm; a member's size may differ by this from the rounded size in a database
constexpr int WidestPlate = 9;        // in; the list of steel plates for the user ends with this width

OfferedSize OfferSize(float actual, float nominal, const MemberInputFormat& format, bool withTenths = false) {
  if (IsMetric()) {
    const float listed = withTenths ? std::round(actual * 10) / 10 : std::round(actual);
    return {Format("%.*f", withTenths, listed), actual, listed};
  }
  const float listed = InchesToMillimetres(nominal);
  const bool whole = nominal - std::floor(nominal) < 0.001f;
  return {withTenths && whole ? Format("%.1f", nominal) : MakeSizeField(format).Write(listed), actual, listed};
}

OfferedSize OfferBreadth(const DBSection& section, MaterialType type, const MemberInputFormat& format) {
  return OfferSize(section.b, section.nominalB, format, type == MaterialType::Plywood);
}

void AddOnce(OfferedSizes& sizes, OfferedSize size) {
  if (std::ranges::find(sizes, size.text, &OfferedSize::text) == sizes.end()) sizes.push_back(std::move(size));
}

const OfferedSize* FindSize(const OfferedSizes& sizes, float OfferedSize::*kind, float length) {
  for (const OfferedSize& size : sizes)
    if (std::abs(size.*kind - length) < SameSize) return &size;
  return nullptr;
}

}  // namespace

QuantityField MakeSizeField(const MemberInputFormat& format) {
  const bool fractions = format.fractionFormat && !IsMetric();
  return {.kind = Quantity::ShortLength,
          .style = {.length = IsMetric() ? Scale::Millimetre : Scale::Inch,
                    .precision = IsMetric() ? format.metricPrecision : format.imperialPrecision,
                    .fractions = fractions ? FRACTION_FORMAT::Fractions : FRACTION_FORMAT::Decimal,
                    .denominator = fractions ? format.fractionDenominator : 1}};
}

OfferedSizes ListBreadths(const DatabaseGrade& grade, MaterialType type, const MemberInputFormat& format) {
  OfferedSizes sizes;
  for (const DBSection& section : grade.sections) AddOnce(sizes, OfferBreadth(section, type, format));
  return sizes;
}

OfferedSizes ListDepths(const DatabaseGrade& grade, MaterialType type, const MemberInputFormat& format,
                        const std::string& breadthText) {
  OfferedSizes sizes;
  for (const DBSection& section : grade.sections)
    if (OfferBreadth(section, type, format).text == breadthText)
      AddOnce(sizes, OfferSize(section.d, section.nominalD, format));
  return sizes;
}

OfferedSizes ListPlateWidths(const MemberInputFormat& format) {
  OfferedSizes sizes;
  for (float inches = 1; inches <= WidestPlate; ++inches)
    sizes.push_back(OfferSize(InchesToMillimetres(inches), inches, format));
  return sizes;
}

OfferedSizes ListGauges() {
  OfferedSizes sizes;
  for (int gauge = ThickestGauge; gauge <= ThinnestGauge; ++gauge) {
    const float inches = GetGaugeThickness(gauge), millimetres = InchesToMillimetres(inches);
    const std::string thickness = IsMetric() ? Format("%.3f", millimetres) : Format("%.4f", inches);
    sizes.push_back({Format(LoadText(MemberInputText::Gauge), thickness, gauge), millimetres, millimetres});
  }
  return sizes;
}

Refusal TakeSize(const FieldEntry& entry, const OfferedSizes& sizes, const MemberInputFormat& format,
                 std::optional<float> greatest, float& size) {
  if (const auto chosen = std::ranges::find(sizes, entry.text, &OfferedSize::text); chosen != sizes.end()) {
    size = chosen->actual;
    return {};
  }
  QuantityField field = MakeSizeField(format);
  field.above = 0;
  field.atMost = greatest;
  float typed = 0;
  if (!Trim(entry.text).empty())
    if (const Refusal refusal = TakeQuantity(entry, field, typed)) return refusal;
  const OfferedSize* listed = FindSize(sizes, &OfferedSize::listed, typed);
  size = listed ? listed->actual : typed;
  return {};
}

std::string WriteSize(float size, const OfferedSizes& sizes, const MemberInputFormat& format) {
  if (size <= 0) return {};
  const OfferedSize* listed = FindSize(sizes, &OfferedSize::actual, size);
  return listed ? listed->text : MakeSizeField(format).Write(size);
}

int FindSection(const DatabaseGrade& grade, const CMaterial& material) {
  for (int i = 0; i < std::ssize(grade.sections); ++i) {
    const DBSection& section = grade.sections[i];
    if (std::abs(section.b - material.width) <= SameSection && std::abs(section.d - material.depth) <= SameSection)
      return i;
  }
  return -1;
}
