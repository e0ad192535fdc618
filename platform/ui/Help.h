#pragma once
#include <string>
#include <string_view>

#include "platform/ui/Geometry.h"

// The pages that a program brings along for its user: "165.htm" or "165.md" in this folder.
void SetHelpFolder(const std::string& folder);
// Opens a page in the help window. `topic` is its name, with or without the extension. False when there is none, which
// the user is told.
bool ShowHelp(std::string_view topic);
// A short explanation beside what it explains; it goes at the next click or key.
void ShowHelpPopup(std::string_view text, CPoint screenPoint);
