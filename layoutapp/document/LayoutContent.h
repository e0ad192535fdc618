#pragma once
// All that the file of a building holds.
#include <array>
#include <string>
#include <vector>

#include "building/lateral/LoadGenerationOptions.h"
#include "building/lateral/RunInput.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutProgress.h"
#include "layoutapp/document/WLLevelPicture.h"

struct LayoutContent {
  WStructure structure;
  LayoutSavedSettings settings;
  WLoadGenerationHistory generationHistory;
  WLoadGenerationPreferences generationPreferences;
  LayoutProgress progress;
  std::vector<ConfirmedEntry> confirmedEntries;  // that are still as in every new building
  LayoutAction action = LayoutAction::Blocks;
  int level = 1;                                                          // shown in the plan, and worked on
  std::vector<WLLevelPicture> pictures = std::vector<WLLevelPicture>(8);  // by level, the first one first
  std::string savedByVersion;  // of the program that last saved the file; empty before

  const WLLevelPicture* GetPicture(int ofLevel) const;  // null where that level has none
};
