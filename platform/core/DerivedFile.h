#pragma once
// Files that the program can make again at any time, such as the reports of a design.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// As SaveFile, but without waiting for the disk, which takes longer than a design: a reader never finds half a file,
// but a loss of power may lose it.
void SaveDerivedFile(const std::string& path, std::span<const uint8_t> content);
void SaveDerivedFile(const std::string& path, std::string_view text);
