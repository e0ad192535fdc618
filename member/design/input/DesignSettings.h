#pragma once
// The settings of the document and the user that the design of a member depends on.
#include "common/settings/AnalysisSettings.h"
#include "common/settings/DefaultSettings.h"
#include "common/settings/EditionValues.h"
#include "common/settings/GravityDesignSettings.h"

struct WSSettings;

struct DesignSettings {
  WGravityDesignSettings gravity;
  WAnalysisSettings analysis;
  bool conceptMode = false;        // true: the member belongs to a building
  Layup glulamLayup = Layup::Any;  // US: the kind of glulam grades to search if no grade is chosen
  EditionValues editionValues{};
  WLDefaultSettings defaults{};  // contain the deflection limits of cantilevers, if the edition has separate ones
  // The share of the own weight that bends the member, usually 1. A joist that runs across a slope is tilted. Wind
  // lifts it perpendicular to the roof, and only the component of its weight in this direction acts against the wind.
  // For that case the share is below 1 (LeaningCase).
  float ownWeightPart = 1;
};
DesignSettings GetDesignSettings(const WSSettings& settings);
