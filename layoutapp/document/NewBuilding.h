#pragma once
// The values with which a new building begins, depending on its settings.
#include "layoutapp/document/LayoutContent.h"

// Sets the weights for load generation, the first storey and the site.
void BeginBuilding(LayoutContent& content);
// Takes codes and methods from the settings. With `isNew`, also takes the place, the wind and the importance.
void ApplySiteDefaults(WBuildingSite& site, const LayoutParts& settings, bool isNew);
