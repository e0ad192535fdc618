#pragma once
// What a building gets when it is opened or begun, beside what its file holds.
#include "layoutapp/files/LayoutFile.h"

class LayoutWorkspace;
struct WBuildingSite;

// The codes and methods of the settings; a new site also their place, wind and importance.
void ApplySiteDefaults(WBuildingSite& site, const LayoutParts& settings, bool isNew);

// Reads a file and makes the building ready to be worked on. Throws as ReadLayoutFile. Standard walls that the library
// lacks are added to it, but in a hidden run.
OpenedLayout OpenBuilding(const std::string& path, LayoutWorkspace& workspace);
