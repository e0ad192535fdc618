#pragma once
// Texts for the settings of a building, as used by the settings sheet and the report.
#include <string>

#include "common/settings/layout/HolddownSettings.h"
#include "common/settings/layout/LayoutDesignSettings.h"

std::string GetWindMethodText(const LayoutDesignSettings& settings, WWindMethod method);
std::string GetMoistureWord(const LayoutDesignSettings& settings, LayoutDesignSettings::MoistureTime time, bool dry);
const char* GetTemperatureText(int range);
const char* GetDeadLoadText(HolddownSettings::DeadLoadRule rule);
