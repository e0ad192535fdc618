#pragma once
// The types and thicknesses of structural panels that are sold in the country of this edition.
// They serve as subfloor or as reinforcement.
#include <string>
#include <vector>

#include "common/text/ChoiceList.h"

// Returns the names of the types of panels, in the order of WSSheathing::kind. `withCutoff`: adds a last line for a
// piece of I-joist, which can reinforce another joist instead of a panel.
ChoiceList FillPanelTypeList(int selectedType, bool withCutoff = false);

// Returns the thicknesses in which a type of panel is made, as indices into WSSheathing::Thicknesses. Returns nothing
// for a type that the country doesn't have. `withUnknown`: the list starts with -1 for an unknown thickness.
std::vector<int> GetPanelThicknesses(int panelType, bool withUnknown = false);
// Returns the thicknesses in which a type of panel is made, as texts in inches or millimetres. If the type isn't made
// in the thickness `selectedIndex`, the first line is selected.
ChoiceList FillPanelThicknessList(int panelType, int selectedIndex, bool withUnknown = false);
std::string WritePanelThickness(int index);
