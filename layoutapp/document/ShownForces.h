#pragma once
// The forces that plan and elevation show: those of wind or of earthquakes, with flexible or with rigid diaphragms.
#include "common/loads/LoadCodes.h"

struct BuildingDesignResults;
struct LayoutContent;

WDiaphragmMode GetShownDiaphragm(const LayoutContent& content);
void ShowDiaphragm(LayoutContent& content, WDiaphragmMode diaphragm);
// If the building has only wind or only seismic loads, shows their forces. If it has only one kind of
// diaphragm, shows the forces with this kind.
void ShowForcesThatThereAre(LayoutContent& content);
// After a design that has failed, switches to forces under which something fails, unless such forces are already shown.
void ShowForcesThatFail(LayoutContent& content, const BuildingDesignResults& results);
