#pragma once
// What the user switches on and off in the drawings and in the report. A command has one number in all of them and acts
// on the one in front.
#include <optional>
#include <string>

#include "common/settings/layout/LayoutOptions.h"
#include "common/settings/layout/LoadDisplay.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutView.h"

struct DisplaySwitch {
  enum class Kind { Plan, Elevation, Load, Section };
  Kind kind = Kind::Plan;
  int index = 0;          // among the switches of its kind
  int group = 0;          // of loads: LoadDisplay::Group
  const char* name = "";  // as menus show it
};

bool IsDisplayCommand(int command);
// Nothing where the tab in front has no such switch.
std::optional<DisplaySwitch> FindDisplaySwitch(int command, LayoutTab tab);

bool IsOn(const DisplaySwitch& which, const LayoutOptions& options, const LoadDisplay& loads);
// Cases of wind that the building's method does not have are not in the menu.
bool FitsWindMethod(const DisplaySwitch& which, const LayoutContent& content);
// What the user works on, or another switch, may leave it without effect.
bool IsOffered(const DisplaySwitch& which, const LayoutContent& content, const LayoutOptions& options);
// Loads have switches that go together; `method` decides which.
void Toggle(const DisplaySwitch& which, LayoutOptions& options, LoadDisplay& loads);

// Whether the report lists any loads. The switch then shows none, otherwise all.
bool ShowsLoadTables(const LoadDisplay& loads);
void ToggleLoadTables(LoadDisplay& loads);
