#include "member/checks/fastening/PlyConnectors.h"

#include <algorithm>
#include <array>
#include <span>

#include "common/text/TextLists.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

struct USNail {
  float length, diameter;  // of the nail, in inches
  int pennyweight;
};
constexpr USNail usCommon[] = {{2.5f, 0.131f, 8}, {3, 0.148f, 10}, {3.25f, 0.148f, 12}, {3.5f, 0.162f, 16}};
constexpr USNail usBox[] = {{2.5f, 0.113f, 8},  {2.75f, 0.113f, 9}, {3, 0.128f, 10},    {3.25f, 0.128f, 12},
                            {3.5f, 0.135f, 16}, {4, 0.148f, 20},    {4.5f, 0.148f, 30}, {5, 0.162f, 40}};
constexpr USNail usPowerDriven[] = {{2.5f, 0.12f, 8}, {3, 0.131f, 10}};

struct CanadianNail {
  float length, diameter;  // length of the nail in inches, diameter in mm
};
constexpr CanadianNail canadianCommon[] = {{2.5f, 3.33f}, {2.75f, 3.33f}, {3, 3.76f}, {3.25f, 3.76f}, {3.5f, 4.11f},
                                           {4, 4.88f},    {4.5f, 5.26f},  {5, 5.72f}, {5.5f, 6.20f},  {6, 6.68f},
                                           {7, 7.94f},    {8, 7.94f},     {9, 7.94f}, {10, 7.94f},    {12, 7.94f}};
constexpr CanadianNail canadianSpiral[] = {{2.5f, 3.10f}, {3, 3.35f},  {3.25f, 3.35f}, {3.5f, 4.06f},
                                           {4, 4.47f},    {5, 5.38f},  {6, 6.40f},     {7, 7.01f},
                                           {8, 7.62f},    {10, 8.23f}, {12, 8.23f}};
constexpr CanadianNail canadianPowerDriven[] = {{2.5f, 3.05f}, {3, 3.33f}};

struct Screw {
  float diameter;  // diameter of the screw, in inches
  std::array<float, 7> lengths;
};
constexpr Screw screws[] = {{0.217f, {3.375f, 4.375f, 4.625f, 5, 6, 6.375f, 6.75f}},
                            {0.185f, {3, 3.5f, 4.5f, 5, 6}},
                            {0.227f, {3.5f, 4, 4.5f, 5, 6, 6.75f}}};

std::span<const USNail> GetUSNails(PlyConnector connector) {
  if (connector == PlyConnector::CommonNails) return usCommon;
  return connector == PlyConnector::SpiralNails ? std::span<const USNail>(usBox) : usPowerDriven;
}
std::span<const CanadianNail> GetCanadianNails(PlyConnector connector) {
  if (connector == PlyConnector::CommonNails) return canadianCommon;
  return connector == PlyConnector::SpiralNails ? std::span<const CanadianNail>(canadianSpiral) : canadianPowerDriven;
}

std::string Write(float length, const NumberStyle& style) {
  return FormatLength(length, style);
}

std::string WriteNail(const ConnectorSize& nail) {
  const NumberStyle plain{
      .length = 1, .precision = IsMetric() ? 1 : 3, .truncation = TRUNCATION_STYLE::RemoveZeros, .label = true};
  const std::string length = Write(nail.length, plain);
  const std::string diameter = FormatLength(nail.diameter, {.length = 1,
                                                            .precision = IsMetric() ? 2 : 3,
                                                            .fractions = FRACTION_FORMAT::Decimal,
                                                            .truncation = TRUNCATION_STYLE::RemoveZeros,
                                                            .label = true});
  if (nail.pennyweight > 0) return Format("%dd (%s) x %s", nail.pennyweight, length, diameter);
  if (IsCanada() && IsMetric())
    return Format("%s (%g\") x %s", length, FromInternalLength(nail.length, Imperial, Scale::Inch), diameter);
  return length + " x " + diameter;
}

constexpr std::array<const char*, 7> boltNames{"1/4\" (6.35 mm)", "3/8\" (9.53 mm)", "1/2\" (12.7 mm)",
                                               "5/8\" (15.9 mm)", "3/4\" (19.1 mm)", "7/8\" (22.3 mm)",
                                               "1\" (25.4 mm)"};

}  // namespace

std::string GetConnectorTypeName(PlyConnector connector) {
  constexpr std::array<const char*, 8> names{"Not designed", "Common nails", "Spiral nails", "Power-driven nails",
                                             "Simpson SDW",  "USP WS",       "FlatLOK",      "Bolts"};
  if (connector == PlyConnector::SpiralNails && IsUSA()) return "Box nails";
  const int index = static_cast<int>(connector);
  return index >= 0 && index < std::ssize(names) ? names[index] : "";
}

std::vector<ConnectorSize> GetConnectorSizes(PlyConnector connector) {
  std::vector<ConnectorSize> sizes;
  if (connector == PlyConnector::Bolts) {
    for (int eighths = 2; eighths <= 8; ++eighths) sizes.push_back({0, Inches(static_cast<float>(eighths) / 8)});
    return sizes;
  }
  if (connector == PlyConnector::None) return sizes;
  sizes.emplace_back();
  if (IsScrew(connector)) {
    const Screw& screw = screws[static_cast<int>(connector) - static_cast<int>(PlyConnector::ScrewA)];
    for (float length : screw.lengths)
      if (length > 0) sizes.push_back({Inches(length), Inches(screw.diameter)});
  } else if (IsUSA()) {
    for (const USNail& nail : GetUSNails(connector))
      sizes.push_back({Inches(nail.length), Inches(nail.diameter), nail.pennyweight});
  } else {
    for (const CanadianNail& nail : GetCanadianNails(connector))
      sizes.push_back({Inches(nail.length), Millimetres(nail.diameter)});
  }
  return sizes;
}

ChoiceList ConnectorSizeChoices(PlyConnector connector, int selected) {
  ChoiceList choices;
  if (IsScrew(connector)) {
    choices.texts = GetScrewSizes(static_cast<int>(connector));
  } else if (connector == PlyConnector::Bolts) {
    choices.texts.assign(boltNames.begin(), boltNames.end());
  } else {
    for (const ConnectorSize& nail : GetConnectorSizes(connector))
      choices.texts.push_back(nail.length > 0 ? WriteNail(nail) : ZeroText());
  }
  choices.selected = selected >= 0 && selected < std::ssize(choices.texts) ? selected : choices.texts.empty() ? -1 : 0;
  return choices;
}

std::string GetBoltSizeText(int entry) {
  if (entry == 0) return ZeroText();
  const int size = entry - 1;
  constexpr std::array<const char*, 7> imperial{"1/4\"", "3/8\"", "1/2\"", "5/8\"", "3/4\"", "7/8\"", "1\""};
  constexpr std::array<const char*, 7> metric{"6.35 mm",  "9.525 mm",  "12.7 mm", "15.875 mm",
                                              "19.05 mm", "22.225 mm", "25.4 mm"};
  return size >= 0 && size < std::ssize(metric) ? (IsMetric() ? metric : imperial)[size] : "";
}

float GetRequiredNailLength(float plyThickness, float diameter) {
  return std::max({5 * diameter, Inches(2.49999f), 1.5f * plyThickness});
}

float GetMaxConnectorSpacing(PlyConnector connector) {
  const bool thinNails = connector == PlyConnector::CommonNails || connector == PlyConnector::SpiralNails;
  return Inches(thinNails ? 12 : 24);
}

float GetPenetratedThickness(float plyThickness, float nailLength) {
  for (int plies : {3, 2})
    if (nailLength > static_cast<float>(plies) * plyThickness) return static_cast<float>(plies) * plyThickness;
  return plyThickness;
}
