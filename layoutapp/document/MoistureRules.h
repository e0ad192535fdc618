#pragma once
#include <string>
#include <vector>

struct LayoutContent;

// OSB and gypsum board are not for wet service, and gypsum does not resist earthquakes on lumber that was green:
// settings that say otherwise give way to the walls that there are. Says what was changed.
std::vector<std::string> FitMoistureToWalls(LayoutContent& content);
