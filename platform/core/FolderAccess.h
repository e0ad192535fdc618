#pragma once
#include <string>

// Returns why no file can be written into a folder, in the system's words, or an empty text.
std::string FindWriteObstacle(const std::string& folder);
