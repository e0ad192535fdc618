#pragma once
// Everything that the file of a building contains.
#include <array>
#include <map>
#include <string>
#include <vector>

#include "building/lateral/LoadGenerationOptions.h"
#include "building/lateral/RunInput.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutSettings.h"
#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutProgress.h"
#include "layoutapp/document/WLLevelPicture.h"

// Canada: the spectral accelerations of a site by one edition of the NBC, and what they were entered for.
struct HazardOfEdition {
  LocationIndex place;
  SiteClass siteClass = SiteClass::D;
  WSeismicData::ByPeriod acceleration{}, frequentAcceleration{};
  float PGA = 0;
};

struct LayoutContent {
  WStructure structure;
  LayoutSavedSettings settings;
  WLoadGenerationHistory generationHistory;
  WLoadGenerationPreferences generationPreferences;
  LayoutProgress progress;
  std::vector<ConfirmedEntry> confirmedEntries;  // default values that the user has confirmed
  LayoutAction action = LayoutAction::Blocks;
  int level = 1;  // the level that the plan shows and edits
  // Pictures below the plan, one for each level, beginning with level 1.
  std::vector<WLLevelPicture> pictures = std::vector<WLLevelPicture>(8);
  // Accelerations of the editions that were chosen before, so that they return with their edition. Files don't store
  // them.
  std::map<int, HazardOfEdition> formerHazards;
  std::string savedByVersion;  // program version that last saved the file; empty if it was never saved

  const WLLevelPicture* GetPicture(int ofLevel) const;  // null: the level has no picture
};
