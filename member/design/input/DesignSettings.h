#pragma once
// What the design of a member takes from its document and its user beside the member itself.
#include "common/settings/AnalysisSettings.h"
#include "common/settings/DefaultSettings.h"
#include "common/settings/EditionValues.h"
#include "common/settings/GravityDesignSettings.h"

struct WSSettings;

struct DesignSettings {
  WGravityDesignSettings gravity;
  WAnalysisSettings analysis;
  bool conceptMode = false;        // members of a building
  Layup glulamLayup = Layup::Any;  // US: the grades that are searched where none is chosen
  EditionValues editionValues{};
  WLDefaultSettings defaults{};  // for the limits of cantilevers
  float ownWeightPart = 1;       // that bends the member, see LeaningCase
};
DesignSettings GetDesignSettings(const WSSettings& settings);
