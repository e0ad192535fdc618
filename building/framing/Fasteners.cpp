#include "building/framing/Fasteners.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "building/framing/StandardSizes.h"
#include "common/base/SetRevert.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

const FastenerNames& GetFastenerNames(FastenerKind kind) {
  static constexpr FastenerNames names[] = {{"Common wire nails", "common nails", "Common"},
                                            {"Screws", "screws", "Screw"},
                                            {"Staples", "staples", "Staple"},
                                            {"GWB blued nails", "nails", "GWB"},
                                            {"Cooler nails", "cooler nails", "Cooler"},
                                            {"Power-driven nails", "power-driven nails", "Nail"},
                                            {"Drywall screws", "drywall screws", "Screw"},
                                            {"Drywall nails", "drywall nails", "Nail"},
                                            {"Galv. casing nails", "casing nails", "Casing"},
                                            {"Galv. nails", "galv. nails", "Galv"},
                                            {"Galv. roofing nail", "roofing nail", "Roof"},
                                            {"Galv. box nails", "box nails", "Box"},
                                            {"Nails", "nails", "Gauge"},
                                            {"Cooler nails", "cooler nails", "Cooler"},
                                            {"Spiral nails", "spiral nails", "Nail"},
                                            {"Ring nails", "ring nails", "Ring"},
                                            {"Wallboard nails", "wallboard nails", "Wboard"},
                                            {"Wallboard nails", "wallboard nails", "Wboard"}};
  static constexpr FastenerNames none{"", "", ""};
  const int row = static_cast<int>(kind);
  return row >= 0 && row < std::ssize(names) ? names[row] : none;
}

namespace {

constexpr int pennyweights[] = {6, 8, 10, 12};
constexpr float pennyLengths[] = {2, 2.5f, 3, 3.25f};
constexpr float roofingLengths[] = {0, 1.5f, 1.75f};
constexpr float commonDiameters[] = {0.113f, 0.131f, 0.148f, 0.148f}, boxDiameters[] = {0.099f, 0.113f, 0.128f, 0.128f},
                alternateDiameters[] = {0.12f, 0.12f, 0.131f, 0.148f};

// Canada: the standard lengths of fasteners in mm. A `row` is a position in this list. `metricDiameters` holds the
// standard diameter for each kind and length.
constexpr float metricLengths[] = {0,       31.75f, 38.1f,   41.275f, 44.45f, 47.625f, 50.8f, 53.975f, 57.15f,
                                   60.325f, 63.5f,  66.675f, 69.85f,  76.2f,  82.55f,  88.9f, 101.6f};
constexpr int MetricRows = std::size(metricLengths);
struct MetricDiameter {
  FastenerKind kind;
  int row;
  float diameter;
};
using enum FastenerKind;
constexpr MetricDiameter metricDiameters[] = {
    {CommonNail, 6, 2.87f},       {CommonNail, 8, 2.87f},       {CommonNail, 10, 3.33f},
    {CommonNail, 12, 3.33f},      {CommonNail, 13, 3.76f},      {CommonNail, 14, 3.76f},
    {CommonNail, 15, 4.06f},      {CommonNail, 16, 4.88f},      {PowerDrivenNail, 5, 3.33f},
    {PowerDrivenNail, 6, 2.87f},  {PowerDrivenNail, 7, 3.76f},  {PowerDrivenNail, 8, 2.87f},
    {PowerDrivenNail, 9, 2.87f},  {PowerDrivenNail, 10, 3.33f}, {PowerDrivenNail, 11, 3.76f},
    {PowerDrivenNail, 12, 3.76f}, {PowerDrivenNail, 13, 3.76f}, {PowerDrivenNail, 14, 3.76f},
    {SpiralNail, 6, 3.05f},       {SpiralNail, 10, 3.06f},      {SpiralNail, 13, 3.43f},
    {SpiralNail, 14, 3.43f},      {RingNail, 4, 2.77f},         {RingNail, 6, 3.05f},
    {RingNail, 10, 3.4f},         {RingNail, 13, 3.76f}};

float GetMetricDiameter(FastenerKind kind, int row) {
  const auto found = std::find_if(std::begin(metricDiameters), std::end(metricDiameters),
                                  [&](const MetricDiameter& entry) { return entry.kind == kind && entry.row == row; });
  return found == std::end(metricDiameters) ? 0 : found->diameter;
}

bool HasTypedSize(const INailing& nailing, float typed) {
  return nailing.kind == PowerDrivenNail && typed > DefaultTolerance;
}

}  // namespace

int GetFastenerRowCount() {
  return IsCanada() ? MetricRows : static_cast<int>(std::size(pennyweights));
}
int GetSizeOfFastenerRow(int row) {
  return IsCanada() ? row : pennyweights[row];
}
float GetLengthOfFastenerRow(int row) {
  return IsCanada() ? metricLengths[row] : pennyLengths[row];
}

std::optional<int> FindFastenerRow(const INailing& nailing) {
  if (nailing.kind == RoofingNail) return nailing.size;
  for (int row = GetFastenerRowCount() - 1; row >= 0; --row) {
    if (GetSizeOfFastenerRow(row) <= nailing.size) return row;
  }
  return std::nullopt;
}

float GetFastenerLength(const INailing& nailing) {
  const std::optional<int> row = FindFastenerRow(nailing);
  if (!row || HasTypedSize(nailing, nailing.customLength)) return nailing.customLength;
  if (nailing.kind == RoofingNail && IsUSA())
    return *row >= 0 && *row < std::ssize(roofingLengths) ? roofingLengths[*row] : 0;
  return GetLengthOfFastenerRow(std::clamp(*row, 0, GetFastenerRowCount() - 1));
}

float GetFastenerDiameter(const INailing& nailing) {
  if (nailing.size == -1 || HasTypedSize(nailing, nailing.customDiameter)) return nailing.customDiameter;
  if (IsCanada()) return GetMetricDiameter(nailing.kind, nailing.size);
  const std::optional<int> row = FindFastenerRow(nailing);
  const bool penny = nailing.kind == CommonNail || nailing.kind == CasingNail || nailing.kind == BoxNail;
  if (!row || !penny) return 0;
  return (nailing.alternateDiameters   ? alternateDiameters
          : nailing.kind == CommonNail ? commonDiameters
                                       : boxDiameters)[*row];
}

// Returns the diameter of the nail's head by TQR appendix L. The alternate diameters are those of ring-shank nails,
// whose heads are at least as wide as those of common nails.
float GetNailHeadDiameter(const INailing& nailing) {
  static constexpr std::array<float, 4> common{0.266f, 0.281f, 0.312f, 0.312f}, box{0.266f, 0.297f, 0.312f, 0.312f};
  const std::optional<int> row = FindFastenerRow(nailing);
  if (IsCanada() || !row || (nailing.kind != CommonNail && nailing.kind != BoxNail)) return 0;
  return (nailing.kind == BoxNail && !nailing.alternateDiameters ? box : common).at(static_cast<size_t>(*row));
}

bool IsFastenerLengthAllowed(int row, FastenerKind kind) {
  if (IsUSA()) return true;
  struct Allowed {
    FastenerKind kind;
    std::initializer_list<int> rows;
  };
  static const Allowed allowed[] = {
      {CommonNail, {0, 6, 8, 10, 13, 14}}, {PowerDrivenNail, {0, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14}},
      {DrywallScrew, {0, 1, 3, 6, 8, 10}}, {DrywallNail, {0, 1, 2, 6}},
      {SpiralNail, {0, 6, 10, 13, 14}},    {RingNail, {0, 4, 6, 10, 13}}};
  return std::any_of(std::begin(allowed), std::end(allowed), [&](const Allowed& entry) {
    return entry.kind == kind && std::find(entry.rows.begin(), entry.rows.end(), row) != entry.rows.end();
  });
}

std::vector<float> GetFastenerDiameters(FastenerKind kind, float length) {
  // Diameters of power-driven nails in mm, each with the position of the nail's length in `metricLengths`.
  static constexpr std::pair<float, int> driven[] = {{3.33f, 5},  {2.87f, 6},  {3.33f, 6},  {3.05f, 6},  {3.76f, 7},
                                                     {2.33f, 8},  {2.5f, 8},   {2.68f, 8},  {2.87f, 8},  {2.87f, 9},
                                                     {3.05f, 9},  {3.33f, 10}, {3.76f, 11}, {3.76f, 12}, {3.05f, 13},
                                                     {3.33f, 13}, {3.76f, 13}, {3.76f, 14}};
  std::vector<float> diameters;
  const auto add = [&](float diameter, int row) {
    const bool fits = length == 0 || AreEqual(metricLengths[row], length);
    if (fits && std::find(diameters.begin(), diameters.end(), diameter) == diameters.end())
      diameters.push_back(diameter);
  };
  if (kind == PowerDrivenNail) {
    for (const auto& [diameter, row] : driven) add(diameter, row);
  } else {
    for (const MetricDiameter& entry : metricDiameters) {
      if (entry.kind == kind) add(entry.diameter, entry.row);
    }
  }
  std::sort(diameters.begin(), diameters.end());
  return diameters;
}

bool IsWoodPanelFastener(FastenerKind kind) {
  if (IsCanada()) return kind != DrywallScrew && kind != DrywallNail;
  static constexpr FastenerKind others[] = {GypsumNail,
                                            CoolerNail,
                                            DrywallScrew,
                                            GalvanisedNail,
                                            GaugeNail,
                                            CoolerNailsOfTwoPlies,
                                            WallboardNailsOfTwoPlies,
                                            WallboardNail};
  return std::find(std::begin(others), std::end(others), kind) == std::end(others);
}

std::span<const float> GetEdgeSpacings(FastenerKind kind) {
  static constexpr float us[] = {6, 4, 3, 2}, canada[] = {150, 125, 100, 75, 50}, gypsum[] = {200, 150, 100};
  if (IsUSA()) return us;
  return kind == DrywallScrew || kind == DrywallNail ? std::span<const float>(gypsum) : canada;
}

std::span<const float> GetSpacingCandidates() {
  static constexpr float us[] = {12, 10, 8, 6, 4, 2}, canada[] = {300, 250, 200, 150, 100, 50};
  return IsCanada() ? canada : us;
}

SpacingRow FindSpacingRow(std::span<const float> spacings, float spacing) {
  if (IsNearZero(spacing)) return {};
  for (int row = static_cast<int>(spacings.size()) - 1; row >= 0; --row) {
    if (AreEqual(spacings[row], spacing)) return {row, true};
  }
  for (int row = static_cast<int>(spacings.size()) - 1; row >= 0; --row) {
    if (spacings[row] > spacing) return {row, false};
  }
  return {};
}

std::string FormatFastenerLength(float length, bool label) {
  SetRevert inches(Formats.ImperialLengthStyle, Scale::Inch);
  const TRUNCATION_STYLE zeros = TRUNCATION_STYLE::RemoveZeros;
  return FormatLength(length, {.length = Scale::Inch,
                               .precision = IsMetric() ? 0 : 3,
                               .fractions = FRACTION_FORMAT::Decimal,
                               .truncation = zeros,
                               .label = label});
}

std::string FormatFastenerSpacing(float spacing, bool label) {
  // Each 25 mm of a metric spacing is shown as 1 in. 500 mm is shown as 19.2 in, a fifth of a panel's length.
  const float steps = spacing / 25;
  if (IsCanada() && !IsMetric() && AreEqual(steps, std::round(steps)))
    spacing = ToInternalLength(AreEqual(steps, 20) ? 19.2f : steps, Imperial, Scale::Inch);
  SetRevert inches(Formats.ImperialLengthStyle, Scale::Inch);
  return FormatLength(spacing,
                      {.length = Scale::Inch,  // inches; a metric display shows millimetres instead
                       .fractions = FRACTION_FORMAT::Decimal,
                       .truncation = TRUNCATION_STYLE::RemoveZeros,
                       .label = label});
}

std::string FormatFastenerSpacing(const SheathingSide& side, float spacing, bool label) {
  const bool ofBoards = IsUSA() && side.sheathing.GetDesignClass() == SheathingClass::Lumber;
  return ofBoards ? Format("%g", spacing) : FormatFastenerSpacing(spacing, label);
}

namespace {

constexpr int UnknownText = 11003, PennyText = 20108, GaugeText = 20109;

struct SizeText {
  int size;
  const char *gauge, *full;
};

std::string FindSizeText(std::span<const SizeText> texts, int size, FastenerText form) {
  const auto found =
      std::find_if(texts.begin(), texts.end(), [&](const SizeText& entry) { return entry.size == size; });
  return found == texts.end() ? std::to_string(size) : form == FastenerText::Gauge ? found->gauge : found->full;
}

std::string DescribePennyNail(const INailing& nailing, int size, bool full) {
  static constexpr const char* lengths[] = {"2\"", "2-1/2\"", "3\"", "3-1/4\""};
  const std::string text = std::to_string(size) + LoadText(PennyText);
  const auto row = std::find(std::begin(pennyweights), std::end(pennyweights), size) - std::begin(pennyweights);
  if (!full || row == std::ssize(pennyweights)) return text;
  INailing sized = nailing;
  sized.size = size;
  SetRevert inches(Formats.ImperialLengthStyle, Scale::Inch);
  const NumberStyle style{.length = Scale::Inch,
                          .precision = 3,
                          .fractions = FRACTION_FORMAT::Decimal,
                          .truncation = TRUNCATION_STYLE::KeepZeros,
                          .label = true};
  return Format("%s (%s x %s)", text, FormatLength(GetFastenerDiameter(sized), style), lengths[row]);
}

std::string DescribeImperial(const INailing& nailing, int size, FastenerText form) {
  static constexpr SizeText roofing[] = {{1, "1-1/2\" 11ga", "11ga (0.120\" x 1-1/2\")"},
                                         {2, "1-3/4\" 11ga", "11ga (0.120\" x 1-3/4\")"}};
  static constexpr SizeText gauge[] = {{1, "1-1/4\" 11ga", "0.120\" x 1-1/4\""},
                                       {2, "1-1/2\" 11ga", "0.120\" x 1-1/2\""},
                                       {3, "1-3/4\" 11ga", "0.120\" x 1-3/4\""},
                                       {4, "1-3/4\" / 2-3/8\" 11ga", "0.120\" x 1-3/4\", 2-3/8\""}};
  const bool full = form == FastenerText::Long, brief = form == FastenerText::Short;
  switch (nailing.kind) {
    case CommonNail:
    case CasingNail:
    case BoxNail: return DescribePennyNail(nailing, size, full);
    case CoolerNail:
    case WallboardNail: {
      const std::string text = std::to_string(size) + LoadText(PennyText);
      if (!full || (size != 5 && size != 6)) return text;
      return text + (size == 5 ? " (0.086\" x 1-5/8\")" : " (0.092\" x 1-7/8\")");
    }
    case Screw:
    case GalvanisedNail:
    case GypsumNail:
    case Staple: {
      if (!brief && nailing.kind == GalvanisedNail && size == 11) return full ? "0.120\" x 1-3/4\"" : "1-3/4\" 11ga";
      if (!brief && nailing.kind == Screw && size == 11) return full ? "0.120\" x 1-1/2\"" : "1-1/2\" 11ga";
      if (!brief && nailing.kind == GypsumNail && size == 13) return full ? "0.092\" x 1-1/8\"" : "1-1/8\" 13ga";
      return std::to_string(size) + LoadText(GaugeText);
    }
    case DrywallScrew: return brief ? "No. 6" : full ? "No. 6, 1-1/4\"" : "1-1/4\" No 6";
    case RoofingNail: return brief ? "11ga" : FindSizeText(roofing, size, form);
    case GaugeNail: return brief ? "11ga" : FindSizeText(gauge, size, form);
    case CoolerNailsOfTwoPlies:
    case WallboardNailsOfTwoPlies: return brief ? "6/8d" : full ? "6d base, 8d face" : "6d / 8d";
    default: return std::to_string(size);
  }
}

}  // namespace

std::string DescribeFastener(const INailing& nailing, int size, FastenerText form) {
  static constexpr const char* metric[] = {"",        "1-1/4\"", "1-1/2\"", "1-5/8\"", "1-3/4\"", "1-7/8\"",
                                           "2\"",     "2-1/8\"", "2-1/4\"", "2-3/8\"", "2-1/2\"", "2-5/8\"",
                                           "2-3/4\"", "3\"",     "3-1/4\"", "3-1/2\"", "4\""};
  if (size == INailing::UnknownSize) return LoadText(UnknownText);
  if (IsUSA()) return DescribeImperial(nailing, size, form);
  return size > 0 && size < MetricRows ? metric[size] : std::to_string(size);
}
