#pragma once
// Which forces plan and elevation show: those of wind or of earthquakes, for flexible or for rigid diaphragms.
#include "common/loads/LoadCodes.h"

struct LayoutContent;

WDiaphragmMode GetShownDiaphragm(const LayoutContent& content);
void ShowDiaphragm(LayoutContent& content, WDiaphragmMode diaphragm);
// The drawings leave a kind of loads, or a diaphragm, that the building does not have.
void ShowForcesThatThereAre(LayoutContent& content);
