#pragma once
#include <string>

// Why no file can be written into a folder, in the system's words; empty if one can.
std::string FindWriteObstacle(const std::string& folder);
