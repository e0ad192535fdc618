#pragma once
// Stores the position of a program's main window in a section of its profile.
#include <optional>
#include <string_view>

#include "platform/ui/Geometry.h"

class Profile;

std::optional<CRect> ReadWindowPlacement(const Profile& profile, std::string_view section);
// Writes the position of the window into the profile, and saves the profile. Errors are ignored, since
// they are no reason to keep the window open.
void SaveWindowPlacement(Profile& profile, std::string_view section, const std::optional<CRect>& place);
