#pragma once
// Opens files in the program for their country. File names don't show the country, so
// the desktop may start the wrong program.
#include <functional>
#include <string>

// Calls `open` and returns its result. If the file is of the other country, asks the user whether to open it in the
// program for that country, and returns false.
bool OpenHereOrThere(const std::string& path, const std::function<bool()>& open);
bool WasOpenedThere();  // true if the program for the other country has opened the file instead of this program
