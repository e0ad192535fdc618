#include "common/app/ui/WindowPlacement.h"

#include "platform/core/Errors.h"
#include "platform/core/Profile.h"

namespace {

constexpr struct {
  const char* key;
  double CRect::*edge;
} Edges[] = {
    {"WinTop", &CRect::top}, {"WinLeft", &CRect::left}, {"WinBottom", &CRect::bottom}, {"WinRight", &CRect::right}};

}  // namespace

std::optional<CRect> ReadWindowPlacement(const Profile& profile, std::string_view section) {
  CRect place;
  for (const auto& [key, edge] : Edges) place.*edge = profile.GetInt(section, key, -1);
  return place.top >= 0 && !place.IsRectEmpty() ? std::optional(place) : std::nullopt;
}

void SaveWindowPlacement(Profile& profile, std::string_view section, const std::optional<CRect>& place) {
  if (place && place != ReadWindowPlacement(profile, section))
    for (const auto& [key, edge] : Edges) {
      profile.Remove(section, key);  // writes all edges: the file may have those of another window
      profile.SetInt(section, key, static_cast<int>((*place).*edge));
    }
  try {
    profile.Save();
  } catch (const SuiteError&) {
    // The profile can't be written, so the next start uses the position that was saved before.
  }
}
