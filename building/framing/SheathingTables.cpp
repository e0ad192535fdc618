#include "building/framing/SheathingTables.h"

#include <algorithm>

#include "building/framing/Fasteners.h"
#include "building/framing/StandardSizes.h"
#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

using enum SheathingMaterial;

constexpr SheathingNames usNames[] = {
    {"Structural I", "Structural I", "Structural I"},
    {"Structural sheathing", "structural sheathing", "Structural sheath"},
    {"Plywood siding", "plywood siding", "Plywood siding"},
    {"Fiberboard - regular", "fiberboard - regular", "Fiberboard - reg"},
    {"Fiberboard", "fiberboard", "Fiberboard"},
    {"Wire lath & plaster", "wire lath & plaster", "Wire lath/plast"},
    {"Gypsum lath & plaster", "gypsum lath & plaster", "Gyp. lath/plast"},
    {"Gyp. sheathing 2x8", "2x8 gypsum sheathing", "GSB 2x8"},
    {"Gyp. sheathing 4x8", "4x8 gypsum sheathing", "GSB 4x8"},
    {"Gypsum wallboard", "gypsum wallboard", "Gyp. wallboard"},
    {"Gyp. wallboard 2-ply", "2-ply gypsum wallboard", "Gyp. wallboard"},
    {"Lumber siding", "horizontal lumber", "Lumber siding"},
    {"Lumber siding", "diagonal lumber", "Lumber siding"},
    {"Lumber siding", "dbl. diagonal lumber", "Lumber siding"},
    {"Lumber siding", "vertical lumber siding", "Lumber siding"},
};
constexpr SheathingNames canadianNames[] = {{"DF Plywood", "DF Plywood", "DF Plywood"},
                                            {"CS Plywood", "CS Plywood", "CS Plywood"},
                                            {"OSB Type 1", "OSB Type 1", "OSB Type 1"},
                                            {"OSB", "OSB", "OSB"},
                                            {"GWB Type X", "GWB Type X", "GWB"}};

const char* GetVariantName(SheathingMaterial material) {
  if (material == StructuralI) return "Struct I OSB";
  if (material == StructuralSheathing) return "Struct Sh OSB";
  return material == GypsumLathAndPlaster ? "Gyp lath&pl stg" : nullptr;
}

}  // namespace

SheathingNames GetSheathingNames(const ISheathing& sheathing) {
  const int row = static_cast<int>(sheathing.material);
  if (row < 0 || row >= GetSheathingMaterialCount()) return {"", "", ""};
  if (IsCanada()) return canadianNames[row];
  SheathingNames names = usNames[row];
  const char* variant = sheathing.variant ? GetVariantName(sheathing.material) : nullptr;
  if (variant) names.brief = variant;
  return names;
}

int GetSheathingMaterialCount() {
  return static_cast<int>(IsCanada() ? std::size(canadianNames) : std::size(usNames));
}

int GetMaterialGroup(SheathingMaterial material) {
  static constexpr int groups[] = {1, 1, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 7, 7};
  const int row = static_cast<int>(material);
  return row >= 0 && row < std::ssize(groups) ? groups[row] : 0;
}

const std::vector<PanelMark>& GetPanelMarks() {
  static const std::vector<PanelMark> marks = {{"(unknown)", "unk", {}},
                                               {"W24", "M1", {9.5f, 11, 12, 12.5f}},
                                               {"2R24", "M2", {9.5f, 11, 12, 12.5f}},
                                               {"1R24/2F16", "M3", {11, 12, 12.5f}},
                                               {"2R32/2F16", "M4", {12, 12.5f, 15, 15.5f}},
                                               {"2R40/2F20", "M5", {15, 15.5f, 18, 18.5f}},
                                               {"1F16", "M6", {15, 15.5f}},
                                               {"2R48/2F24", "M7", {18, 18.5f}},
                                               {"1F20", "M8", {15, 15.5f}},
                                               {"1F24", "M9", {18, 18.5f}},
                                               {"1F32", "M10", {22, 25}},
                                               {"1F48", "M11", {28.5f}}};
  return marks;
}

std::span<const char* const> GetSpanRatings() {
  static constexpr const char* ratings[] = {"24/0", "24/16", "32/16", "40/20", "48/24", "W24"};
  return ratings;
}

std::span<const int> GetSpanRatingsOfThickness(int thicknessRow) {
  enum { R24_0, R24_16, R32_16, R40_20, R48_24, W24 };
  static const std::vector<int> rows[] = {
      {R24_0},          {R24_0, W24},     {R24_16, R24_0},  {R32_16, R24_16, R24_0}, {R32_16, R24_16, R24_0},
      {R40_20, R32_16}, {R40_20, R32_16}, {R48_24, R40_20}, {R48_24, R40_20},        {},
      {R48_24}};
  return thicknessRow >= 0 && thicknessRow < std::ssize(rows) ? std::span<const int>(rows[thicknessRow])
                                                              : std::span<const int>();
}

int GetSpanRating(const ISheathing& sheathing) {
  if (sheathing.spanRating >= 0 && sheathing.spanRating < std::ssize(GetSpanRatings())) return sheathing.spanRating;
  const std::span<const int> usual = GetSpanRatingsOfThickness(FindStandardThicknessIndex(sheathing.thickness));
  return usual.empty() ? -1 : usual.front();
}

std::span<const char* const> GetSheathingOrientations() {
  static constexpr const char* names[] = {"Horizontal", "Vertical", "Straight", "Diagonal ", "Dbl. Diag."};
  return names;
}

std::vector<FastenerKind> GetFastenerKindsFor(const ISheathing& sheathing, int o86Edition) {
  using enum FastenerKind;
  if (IsCanada()) {
    if (sheathing.material == GypsumBoardTypeX) return {DrywallScrew, DrywallNail};
    if (o86Edition < 2014) return {CommonNail, PowerDrivenNail};
    return {CommonNail, SpiralNail, RingNail, PowerDrivenNail};
  }
  switch (sheathing.material) {
    case StructuralI:
    case StructuralSheathing:
    case HorizontalLumber:
    case DiagonalLumber:
    case DoubleDiagonalLumber:
    case VerticalLumber: return {CommonNail, BoxNail};
    case PlywoodSiding: return {CasingNail};
    case FibreboardRegular: return {CommonNail};
    case Fibreboard: return {RoofingNail};
    case WireLathAndPlaster: return {GaugeNail};
    case GypsumLathAndPlaster: return {GypsumNail, GaugeNail};
    case GypsumSheathing2x8: return {GalvanisedNail};
    case GypsumSheathing4x8:
      if (AreEqual(sheathing.thickness, 0.625f)) return {GalvanisedNail, CoolerNail, WallboardNail};
      return {GalvanisedNail};
    case GypsumWallboard: return {CoolerNail, DrywallScrew, WallboardNail, GaugeNail};
    case GypsumWallboard2Ply: return {CoolerNailsOfTwoPlies, WallboardNailsOfTwoPlies, GaugeNail};
    default: return {};
  }
}

bool FitFastenerKind(SheathingSide& side, int o86Edition) {
  const std::vector<FastenerKind> kinds = GetFastenerKindsFor(side.sheathing, o86Edition);
  if (kinds.empty() || std::ranges::count(kinds, side.fastening.kind) > 0) return false;
  const FastenerKind former = std::exchange(side.fastening.kind, kinds.front());
  side.fastening.size = INailing::UnknownSize;  // each kind of fastener has its own size numbers
  side.fastening.customDiameter = side.fastening.customLength = 0;
  return former != FastenerKind::Unset;
}

bool TakesTypedSpacings(int o86Edition) {
  return IsCanada() && o86Edition != 2009;
}

bool FollowEdition(SheathingSide& side, int o86Edition) {
  if (!IsCanada() || !side.HasSheathing()) return false;
  bool hadOthers = FitFastenerKind(side, o86Edition);
  if (TakesTypedSpacings(o86Edition)) return hadOthers;
  INailing& nailing = side.fastening;
  const auto fit = [&](float& spacing, std::span<const float> known) {
    if (spacing <= 0 || FindSpacingRow(known, spacing).tabulated) return;
    spacing = 0;
    hadOthers = true;
  };
  fit(nailing.edgeSpacing, GetEdgeSpacings(nailing.kind));
  fit(nailing.fieldSpacing, GetSpacingCandidates());
  return hadOthers;
}

std::string FormatSheathingThickness(float thickness, bool label, SheathingMaterial material) {
  NumberStyle style{.length = Scale::Inch,
                    .precision = IsMetric() ? 1 : 3,
                    .fractions = FRACTION_FORMAT::Fractions,  // as panels are named in the trade: 15/32 in
                    .truncation = TRUNCATION_STYLE::RemoveZeros,
                    .label = label};  // the usual names of panels are fractions, like 15/32 in
  const bool coarse =
      material == Unset ? IsCanada()
                        : IsCanada() && (AreEqual(thickness, 7.5f) || (material == Osb && AreEqual(thickness, 18.5f)));
  if (!IsMetric()) style.denominator = coarse ? 16 : 32;
  return FormatLength(thickness, style);
}

float GetListedThickness(const ISheathing& sheathing) {
  if (IsUSA()) return sheathing.thickness;
  const float near = ToInternalLength(0.1f, Metric, Scale::Millimetre);
  const std::span<const float> listed = GetStandardThicknesses();
  const auto equal = std::find_if(listed.begin(), listed.end(),
                                  [&](float entry) { return AreEqual(entry, sheathing.thickness, near); });
  if (equal != listed.end()) return *equal;
  SetRevert imperial(DisplayUnitSystem, Imperial);
  const auto typed = std::find_if(listed.begin(), listed.end(), [&](float entry) {
    const ParsedNumber read = ParseLength(FormatSheathingThickness(entry, false, sheathing.material), UNITS(1));
    return read && AreEqual(read.value, sheathing.thickness, near);
  });
  return typed != listed.end() ? *typed : sheathing.thickness;
}

float GetPenetration(const SheathingSide& side) {
  return std::max(0.0f,
                  GetFastenerLength(side.fastening) - side.sheathing.thickness - side.sheathing.underlayThickness);
}
