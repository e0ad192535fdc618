#include "memberapp/choices/PanelChoices.h"

#include <span>

#include "common/units/QuantityText.h"
#include "member/model/joist/PanelStiffness.h"
#include "platform/core/StringTable.h"

namespace {

// Numbers of the texts with the names of the panel types.
constexpr int CanadianTypes[] = {1731, 1732, 1733}, USTypes[] = {1765, 1766, 1767, 1768};
enum PanelText : int { UnknownThickness = 4248, IJoistCutoff = 27200 };
// Code for "5 or more" plies. A thickness is offered if it is made with any number of plies,
// and this number exists for every thickness.
constexpr int MostPlies = 2;
constexpr int ThreeQuarters = 5;  // index of the thickness 18.5 mm, which is sold in the US as 3/4 in

std::span<const int> GetTypeNames() {
  return IsCanada() ? std::span<const int>(CanadianTypes) : USTypes;
}

}  // namespace

std::string WritePanelThickness(int index) {
  if (index < 0) return LoadText(UnknownThickness);
  const NumberStyle inches{.length = Scale::Inch,
                           .fractions = FRACTION_FORMAT::Fractions,
                           .denominator = IsUSA() && index == ThreeQuarters ? 4 : 32};
  const NumberStyle millimetres{.length = Scale::Millimetre, .precision = 1};
  return FormatLength(WSSheathing::GetStandardThickness(index), IsMetric() ? millimetres : inches);
}

ChoiceList FillPanelTypeList(int selectedType, bool withCutoff) {
  ChoiceList types;
  for (const int name : GetTypeNames()) types.Add(LoadText(name));
  if (withCutoff) types.Add(LoadText(IJoistCutoff));
  if (selectedType >= 0 && selectedType < std::ssize(types.texts)) types.selected = selectedType;
  return types;
}

std::vector<int> GetPanelThicknesses(int panelType, bool withUnknown) {
  std::vector<int> indices;
  if (panelType < 0 || panelType >= std::ssize(GetTypeNames())) return indices;
  if (withUnknown) indices.push_back(-1);
  for (int index = 0; index < std::ssize(WSSheathing::Thicknesses); ++index)
    if (IsPanelMade({.kind = panelType, .thicknessIndex = index, .plies = MostPlies})) indices.push_back(index);
  return indices;
}

ChoiceList FillPanelThicknessList(int panelType, int selectedIndex, bool withUnknown) {
  ChoiceList list;
  for (const int index : GetPanelThicknesses(panelType, withUnknown))
    list.Add(WritePanelThickness(index), index == selectedIndex);
  if (list.selected < 0 && !list.texts.empty()) list.selected = 0;
  return list;
}
