#pragma once
// Files that the program can make again at any time, such as the reports of a design. It makes up their names beside a
// document, in a folder that others may write to: a link with such a name is theirs, and leads where nobody has asked
// to.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// As SaveFile, but takes the place of a link and of a colleague's file, wherever the folder allows it. It doesn't wait
// for the disk, which takes longer than a design: a reader never finds half a file, but a loss of power may lose it.
void SaveDerivedFile(const std::string& path, std::span<const uint8_t> content);
void SaveDerivedFile(const std::string& path, std::string_view text);
bool DerivedFileExists(const std::string& path);  // not as a link
