#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/ui/Geometry.h"

// The pages that a program brings along for its user: "165.htm" or "165.md" in this folder. F1 opens the first one
// wherever no window has a page of its own.
void SetHelpFolder(const std::string& folder, const std::string& firstPage = "contents");
// Every page is shown as `spell` returns it.
void SetHelpSpelling(std::function<std::string(std::string)> spell);
bool ShowFirstHelpPage();  // false, and nothing is told, in a program without help
void ShowBeforeYouSign();  // the first page of the manual that all programs share
bool ShowHelpOnFocus();    // the page of the window that has the focus, else the first
// Opens a page in the help window. `topic` is its name, with or without the extension. False when there is none, which
// the user is told.
bool ShowHelp(std::string_view topic);
// A short explanation beside what it explains; it goes at the next click or key.
void ShowHelpPopup(std::string_view text, CPoint screenPoint);
