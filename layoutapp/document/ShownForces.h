#pragma once
// Which forces plan and elevation show: those of wind or of earthquakes, for flexible or for rigid diaphragms.
#include "common/loads/LoadCodes.h"

struct BuildingDesignResults;
struct LayoutContent;

WDiaphragmMode GetShownDiaphragm(const LayoutContent& content);
void ShowDiaphragm(LayoutContent& content, WDiaphragmMode diaphragm);
// The drawings leave a kind of loads, or a diaphragm, that the building does not have.
void ShowForcesThatThereAre(LayoutContent& content);
// After a design that has failed they show forces under which something fails, and stay where that is so already.
void ShowForcesThatFail(LayoutContent& content, const BuildingDesignResults& results);
