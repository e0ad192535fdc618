#pragma once
// Saves files that the program can make again at any time, such as design reports. The program chooses their
// names next to a document, in a folder where others may write. So somebody else may have made a link with
// such a name, and it must not be followed.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Works like SaveFile, but replaces links and files of other users if the folder permits it. It doesn't wait
// until the data is on the disk, which would take longer than a design. Readers never find an incomplete file,
// but after a power failure the file may be lost.
void SaveDerivedFile(const std::string& path, std::span<const uint8_t> content);
void SaveDerivedFile(const std::string& path, std::string_view text);
bool DerivedFileExists(const std::string& path);  // false for a link
