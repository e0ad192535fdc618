#pragma once
#include <string>
#include <vector>

#include "platform/ui/Geometry.h"

// A menu that is put together while the program runs. Without a text an entry is a rule.
struct MenuEntry {
  int id = 0;
  std::string text = {};
  bool enabled = true, checked = false;
  std::vector<MenuEntry> entries = {};
};
// Opens it at a point of the screen; the number of the chosen entry, or 0.
int TrackPopupMenu(const std::vector<MenuEntry>& entries, CPoint screenPoint);
