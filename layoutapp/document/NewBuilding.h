#pragma once
// What a building begins with by its settings.
#include "layoutapp/document/LayoutContent.h"

// Its weights, its first storey and its site.
void BeginBuilding(LayoutContent& content);
// The codes and methods of the settings; a new site also their place, wind and importance.
void ApplySiteDefaults(WBuildingSite& site, const LayoutParts& settings, bool isNew);
