#pragma once
// Texts for the settings of a building, as used by the settings sheet and the report.
#include <string>

#include "common/settings/layout/HolddownSettings.h"
#include "common/settings/layout/LayoutDesignSettings.h"

std::string GetWindMethodText(const LayoutDesignSettings& settings, WWindMethod method);
std::string GetCodesText(int o86Edition, int nbcEdition);  // Canada: "CSA O86-19 / NBC 2020"
std::string GetMoistureWord(const LayoutDesignSettings& settings, LayoutDesignSettings::MoistureTime time, bool dry);
const char* GetTemperatureText(int range);
const char* GetDeadLoadText(HolddownSettings::DeadLoadRule rule);
