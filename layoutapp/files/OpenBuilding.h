#pragma once
// Opens a building and updates it.
#include "layoutapp/files/LayoutFile.h"

class LayoutWorkspace;

// Reads a file and prepares the building for editing. Throws the same errors as ReadLayoutFile. Adds missing standard
// walls to the library, except in a hidden run.
OpenedLayout OpenBuilding(const std::string& path, LayoutWorkspace& workspace);
