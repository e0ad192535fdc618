#pragma once
#include <string>
#include <vector>

#include "platform/ui/Geometry.h"

// An entry of a menu that is made while the program runs. An entry without a text is a separator line.
struct MenuEntry {
  int id = 0;
  std::string text = {};
  bool enabled = true, checked = false;
  std::vector<MenuEntry> entries = {};
};
// Opens the menu at a point of the screen. Returns the number of the chosen entry, or 0.
int TrackPopupMenu(const std::vector<MenuEntry>& entries, CPoint screenPoint);
