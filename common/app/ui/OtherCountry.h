#pragma once
// Files whose names don't say their country: the desktop may start the wrong one of two programs for them.
#include <functional>
#include <string>

// Does what `open` does. If the file is of the other country, the user is asked whether to open it in the program for
// that one, and the answer is false.
bool OpenHereOrThere(const std::string& path, const std::function<bool()>& open);
bool WasOpenedThere();  // since the start of this program
