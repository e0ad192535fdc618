#pragma once
// All that the file of a building holds.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/LoadGenerationOptions.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutProgress.h"
#include "layoutapp/document/WLLevelPicture.h"

// What the generated loads were made with, once something else was chosen. Who chooses it again has loads that fit.
struct FormerWeights {
  WLoadGenerationPreferences chosen;
  float snowShare = 0;            // of the snow load that shakes
  std::array<bool, 7> doubted{};  // kinds, by WLoadType, that don't fit whatever is chosen
};
struct FormerRules {
  LayoutDesignSettings settings;
  int nbcEdition = -1;  // of the loads, which have none once they don't fit
};

struct LayoutContent {
  WStructure structure;
  LayoutSavedSettings settings;
  WLoadGenerationHistory generationHistory;
  WLoadGenerationPreferences generationPreferences;
  std::optional<FormerWeights> formerWeights;  // not stored, as the next
  std::optional<FormerRules> formerRules;
  LayoutProgress progress;
  LayoutAction action = LayoutAction::Blocks;
  int level = 1;                                                          // shown in the plan, and worked on
  std::vector<WLLevelPicture> pictures = std::vector<WLLevelPicture>(8);  // by level, the first one first
  std::string savedByVersion;  // of the program that last saved the file; empty before

  const WLLevelPicture* GetPicture(int ofLevel) const;  // null where that level has none
};
