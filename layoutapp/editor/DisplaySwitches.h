#pragma once
// The switches for what drawings and the report show. A command has the same number in
// all tabs and applies to the tab in front.
#include <optional>
#include <string>

#include "common/settings/layout/LayoutOptions.h"
#include "common/settings/layout/LoadDisplay.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutView.h"

struct DisplaySwitch {
  enum class Kind { Plan, Elevation, Load, Section };
  Kind kind = Kind::Plan;
  int index = 0;          // index in the switches of this kind
  int group = 0;          // for load switches: LoadDisplay::Group
  const char* name = "";  // text in the menu
};

bool IsDisplayCommand(int command);
// Returns the switch that a command changes in this tab, or nothing if the tab doesn't have this switch.
std::optional<DisplaySwitch> FindDisplaySwitch(int command, LayoutTab tab);

bool IsOn(const DisplaySwitch& which, const LayoutOptions& options, const LoadDisplay& loads);
// False for wind load cases that the wind method of the building doesn't have. The menu leaves them out.
bool FitsWindMethod(const DisplaySwitch& which, const LayoutContent& content);
// False if the switch has no effect now, because of the current action or of another switch.
bool IsOffered(const DisplaySwitch& which, const LayoutContent& content, const LayoutOptions& options);
// Switches this one on or off, and also the switches that depend on it. Plan and
// elevation share some switches for loads.
void Toggle(const DisplaySwitch& which, LayoutOptions& options, LoadDisplay& loads);

// True if the report lists any loads. In this case ToggleLoadTables hides all of them, otherwise it shows all.
bool ShowsLoadTables(const LoadDisplay& loads);
void ToggleLoadTables(LoadDisplay& loads);
