#pragma once
#include <string>

// True if the desktop opens this file with a text editor. The extension decides, and the content if no program has
// claimed the extension.
bool IsTextForDesktop(const std::string& path);
