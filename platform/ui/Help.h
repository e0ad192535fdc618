#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/ui/Geometry.h"

// Sets the folder with the program's help pages, such as "165.htm" or "165.md". F1 opens the first
// page if a window has no page of its own.
void SetHelpFolder(const std::string& folder, const std::string& firstPage = "contents");
// Sets a function that adapts the spelling of every page before it is shown.
void SetHelpSpelling(std::function<std::string(std::string)> spell);
bool ShowFirstHelpPage();  // false, without a message, if the program has no help
void ShowBeforeYouSign();  // the first page of the manual that all programs share
bool ShowHelpOnFocus();    // the page of the window with the focus, or the first page
// Opens a page in the help window. `topic`: name of the page, with or without the extension. False if there
// is no such page; the user gets a message.
bool ShowHelp(std::string_view topic);
// Shows a short explanation at a point of the screen. It disappears at the next click or key.
void ShowHelpPopup(std::string_view text, CPoint screenPoint);
