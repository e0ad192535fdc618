#pragma once
// Changes the settings of a building, and everything in it that depends on them.
#include <functional>
#include <string>

#include "layoutapp/document/LayoutContent.h"

using TellNotice = std::function<void(const std::string&)>;  // gets messages about changes that the user didn't ask for

// Changes the settings of a building, and adjusts everything that depends on them except shear
// lines: LayoutEditor::Change updates these.
void ApplySettings(LayoutContent& content, const LayoutSavedSettings& settings, const TellNotice& tell);
// True if the generated loads of the building would be outdated with these settings.
bool WouldOutdateLoads(const LayoutContent& content, const LayoutSavedSettings& settings);
// True if the building has gypsum, fibreboard or OSB sheathing that has to stay dry in service.
bool NeedsDryService(const WStructure& structure);
// Changes the settings so that sheathing doesn't resist seismic loads if its stiffness on green lumber isn't known.
void CheckGreenLumber(const WStructure& structure, LayoutDesignSettings& design, const TellNotice& tell);
