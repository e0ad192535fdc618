#pragma once
// The structural panels of the running country, as subfloor or as reinforcement: their types and thicknesses.
#include <string>
#include <vector>

#include "common/text/ChoiceList.h"

// By WSSheathing::kind. `withCutoff`: a piece of I-joist follows as the last line.
ChoiceList FillPanelTypeList(int selectedType, bool withCutoff = false);

// Indices into WSSheathing::Thicknesses of those in which the type is made; `withUnknown`: -1 before them. Empty for a
// type that the country does not have.
std::vector<int> GetPanelThicknesses(int panelType, bool withUnknown = false);
// The same, line by line, in inches or millimetres. The first is chosen where the type lacks `selectedIndex`.
ChoiceList FillPanelThicknessList(int panelType, int selectedIndex, bool withUnknown = false);
std::string WritePanelThickness(int index);
