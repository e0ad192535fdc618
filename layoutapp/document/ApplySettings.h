#pragma once
// The settings of a building change, and with them whatever follows from them in it.
#include <functional>
#include <string>

#include "layoutapp/document/LayoutContent.h"

using TellNotice = std::function<void(const std::string&)>;  // what was changed beside what the user asked for

// Shear lines are the caller's: LayoutEditor::Change finds them anew.
void ApplySettings(LayoutContent& content, const LayoutSavedSettings& settings, const TellNotice& tell);
// Whether loads that were generated for the building would no longer fit it with these settings.
bool WouldOutdateLoads(const LayoutContent& content, const LayoutSavedSettings& settings);
// Gypsum, fibreboard and OSB must stay dry in service.
bool NeedsDryService(const WStructure& structure);
// Sheathing whose stiffness is not known on green lumber doesn't count for seismic loads.
void CheckGreenLumber(const WStructure& structure, LayoutDesignSettings& design, const TellNotice& tell);
