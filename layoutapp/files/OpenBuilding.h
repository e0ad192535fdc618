#pragma once
// What a building gets when it is opened, beside what its file holds.
#include "layoutapp/files/LayoutFile.h"

class LayoutWorkspace;

// Reads a file and makes the building ready to be worked on. Throws as ReadLayoutFile. Standard walls that the library
// lacks are added to it, but in a hidden run.
OpenedLayout OpenBuilding(const std::string& path, LayoutWorkspace& workspace);
