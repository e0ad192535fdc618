#pragma once
// Where a program's main window stood, kept in a section of its profile.
#include <optional>
#include <string_view>

#include "platform/ui/Geometry.h"

class Profile;

std::optional<CRect> ReadWindowPlacement(const Profile& profile, std::string_view section);
// Also saves the profile. One that cannot be written is no reason to keep a window open, and is not told of.
void SaveWindowPlacement(Profile& profile, std::string_view section, const std::optional<CRect>& place);
