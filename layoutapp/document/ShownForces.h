#pragma once
// The forces that plan and elevation show: those of wind or of earthquakes, with flexible or with rigid diaphragms.
#include "common/loads/LoadCodes.h"

struct BuildingDesignResults;
struct LayoutContent;

WDiaphragmMode GetShownDiaphragm(const LayoutContent& content);
void ShowDiaphragm(LayoutContent& content, WDiaphragmMode diaphragm);
// Switches to the loads and the diaphragm that the building has, if it lacks the other ones.
void ShowForcesThatThereAre(LayoutContent& content);
// After a design that has failed, switches to forces under which something fails, unless such forces are already shown.
void ShowForcesThatFail(LayoutContent& content, const BuildingDesignResults& results);
