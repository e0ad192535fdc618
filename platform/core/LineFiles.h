#pragma once
// Files of lines, such as settings. Each line takes much more memory than its text, so a damaged file with millions of
// line ends could fill the memory.
#include <string>

#include "platform/core/File.h"

constexpr size_t LargestLineFile = 10 * Megabyte;

// Renames a file that can't be used, so that no new one replaces it. Returns its new path.
std::string SetAside(const std::string& path);
