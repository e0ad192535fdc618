#include "member/model/joist/PanelStiffness.h"

#include <algorithm>
#include <span>

#include "common/units/Units.h"

namespace {

struct CanadianPanel {
  int kind, thickness;  // `kind` and `thicknessIndex` of a WSSheathing
  PanelStiffness values;
};
constexpr CanadianPanel canadianPanels[] = {
    {0, 1, {1400, 350, 79e6f, 47e6f, 500}},     {0, 3, {2300, 630, 79e6f, 47e6f, 500}},
    {0, 5, {3900, 1400, 100e6f, 71e6f, 500}},   {0, 6, {4600, 1900, 79e6f, 47e6f, 500}},
    {0, 8, {5700, 2200, 100e6f, 71e6f, 500}},   {0, 9, {8000, 3400, 100e6f, 71e6f, 500}},
    {0, 10, {11000, 5200, 130e6f, 95e6f, 500}}, {0, 11, {14000, 6700, 130e6f, 95e6f, 500}},
    {1, 1, {1700, 350, 94e6f, 47e6f, 550}},     {1, 3, {3000, 630, 94e6f, 47e6f, 550}},
    {1, 5, {4600, 1300, 94e6f, 47e6f, 550}},    {1, 6, {5800, 1900, 94e6f, 47e6f, 550}},
    {1, 8, {7600, 2500, 120e6f, 75e6f, 550}},   {1, 9, {11000, 3700, 120e6f, 71e6f, 550}},
    {1, 10, {14000, 5700, 140e6f, 95e6f, 550}}, {1, 11, {18000, 7400, 140e6f, 95e6f, 550}},
    {2, 0, {1100, 220, 55e6f, 36e6f, 600}},     {2, 2, {1400, 300, 56e6f, 36e6f, 600}},
    {2, 4, {2800, 720, 75e6f, 44e6f, 600}},     {2, 7, {6100, 2100, 99e6f, 55e6f, 600}},
    {2, 10, {11000, 4400, 108e6f, 61e6f, 600}}};

struct AmericanPanel {
  int kind, thickness;
  float EI[3], EA[3];  // perpendicular to the strength axis; plywood: 3, 4, and 5 or more plies
};
constexpr AmericanPanel americanPanels[] = {{0, 0, {8100, 18000, 25000}, {3.6e6f, 3.6e6f, 3.6e6f}},
                                            {0, 1, {5200, 11500, 16000}, {2.9e6f, 2.9e6f, 2.9e6f}},
                                            {0, 2, {18000, 39500, 56000}, {4.5e6f, 4.5e6f, 4.5e6f}},
                                            {0, 3, {18000, 39500, 56000}, {4.5e6f, 4.5e6f, 4.5e6f}},
                                            {0, 4, {0, 65000, 91500}, {0, 5e6f, 5e6f}},
                                            {0, 5, {0, 65000, 91500}, {0, 5e6f, 5e6f}},
                                            {0, 8, {0, 65000, 91500}, {0, 5e6f, 5e6f}},
                                            {1, 2, {11000, 24000, 34000}, {4.2e6f, 4.2e6f, 4.2e6f}},
                                            {1, 3, {13000, 28500, 40500}, {4.5e6f, 4.5e6f, 4.5e6f}},
                                            {1, 4, {0, 57000, 80500}, {0, 5e6f, 5e6f}},
                                            {1, 5, {0, 57000, 80500}, {0, 5e6f, 5e6f}},
                                            {1, 8, {0, 0, 235000}, {0, 0, 7.3e6f}},
                                            {1, 9, {0, 0, 235000}, {0, 0, 7.3e6f}},
                                            {1, 10, {0, 0, 495000}, {0, 0, 7.3e6f}},
                                            {2, 0, {25000}, {2.7e6f}},
                                            {2, 2, {56000}, {2.9e6f}},
                                            {2, 4, {91500}, {3.3e6f}},
                                            {2, 7, {91500}, {3.3e6f}},
                                            {3, 2, {34000}, {2.7e6f}},
                                            {3, 4, {80500}, {3.3e6f}},
                                            {3, 7, {235000}, {4.2e6f}},
                                            {3, 10, {495000}, {4.6e6f}}};

PanelStiffness FindAmerican(const WSSheathing& panel) {
  const bool plywood = panel.kind <= 1;
  const int plies = plywood ? std::clamp(panel.plies, 0, 2) : 0;
  for (const AmericanPanel& each : americanPanels) {
    if (each.kind != panel.kind || each.thickness != panel.thicknessIndex) continue;
    const float structural = !panel.structural1 ? 1.0f : plywood && plies < 2 ? 1.5f : 1.6f;
    return {0, each.EI[plies] * structural, 0, each.EA[plies], 0};
  }
  return {};
}

const CanadianPanel* FindCanadian(const WSSheathing& panel) {
  const CanadianPanel* found = nullptr;
  for (const CanadianPanel& each : canadianPanels)  // in ascending thickness, so the last match is the thickest
    if (each.kind == panel.kind && each.thickness <= panel.thicknessIndex) found = &each;
  return found;
}

}  // namespace

PanelStiffness GetPanelStiffness(const WSSheathing& panel) {
  if (IsUSA()) return FindAmerican(panel);
  const CanadianPanel* found = FindCanadian(panel);
  return found ? found->values : PanelStiffness();
}

bool IsPanelMade(const WSSheathing& panel) {
  if (IsUSA()) return FindAmerican(panel).EAPerpendicular > 0;
  const CanadianPanel* found = FindCanadian(panel);
  return found && found->thickness == panel.thicknessIndex;
}

PanelAlongJoists GetPanelAlongJoists(const WSSheathing& panel) {
  const PanelStiffness published = GetPanelStiffness(panel);
  if (IsUSA()) return {published.EIPerpendicular / 12, published.EAPerpendicular / 12};
  return {published.EIPerpendicular * 1000, published.EAPerpendicular / 1000};
}
