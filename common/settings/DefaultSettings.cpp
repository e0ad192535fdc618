#include "common/settings/DefaultSettings.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/Units.h"

namespace {

constexpr const char *section = "DeflectionLimits", *oldSection = "Defaults";

struct ColumnKeys {
  int column;
  std::array<const char*, 4> words;  // by DeflectionLimitRow: the end of the profile key, after "DeflectionLimit"
};
namespace Kind = DeflectionLimitColumn;
constexpr ColumnKeys columnKeys[] = {
    {Kind::Column, {"ColWallLive", "ColWallTotal", "ColWallPermanent", "ColWallAbsolute"}},
    {Kind::Beam, {"BeamLive", "BeamTotal", "BeamPermanent", "BeamAbsolute"}},
    {Kind::RoofJoist, {"RoofLive", "RoofTotal", "RoofPermanent", "RoofAbsolute"}},
    {Kind::FloorIJoist, {"IjoistLive", "IjoistTotal", "IjoistPermanent", "IJoistAbsolute"}},
    {Kind::Cantilever, {"CantileverLive", "CantileverTotal", "CantileverPermanent", "CantileverAbsolute"}},
    {Kind::FloorPanel, {"FloorSlabLive", "FloorSlabTotal", "FloorSlabPerm", "FloorSlabAbsolute"}},
    {Kind::RoofPanel, {"RoofSlabLive", "RoofSlabTotal", "RoofSlabPerm", "RoofSlabAbsolute"}},
    {Kind::WallPanel, {"WallSlabLive", "WallSlabTotal", "WallSlabPerm", "WallSlabAbsolute"}},
    {Kind::RoofBeam, {"RoofBeamLive", "RoofBeamTotal", "RoofBeamPermanent", "RoofBeamAbsolute"}}};

// True if the profile has keys for this column of the table of deflection limits. An edition without limits for panels
// and roof beams still reads their keys, but doesn't write them.
bool HasKeys(int column, bool writing) {
  const CustomerOptions& edition = GetEdition();
  if (column == Kind::Cantilever) return edition.cantileverLimitsSinceVersion;
  if (!writing || column < Kind::FloorPanel) return true;
  return column == Kind::RoofBeam ? edition.roofBeamUsage : edition.panelLimitRows;
}

template <class Self, class Visit>
void ProfileKeys(Self& self, bool writing, Visit&& key) {
  for (const ColumnKeys& keys : columnKeys)
    for (int row = 0; row < std::ssize(keys.words); ++row) {
      if (!HasKeys(keys.column, writing) || (row == DeflectionLimitRow::Permanent && IsUSA())) continue;
      const std::string name = std::string("DeflectionLimit") + keys.words[row];
      // In some editions, a limit is below 0 until the user sets it.
      const double least = std::min(GetEdition().defaultDeflectionLimits[row][keys.column], 0.0f);
      key({.section = section, .key = name.c_str(), .oldSection = oldSection, .least = least},
          self.DeflectionLimits[row][keys.column]);
    }
  if (GetEdition().roofBeamUsage) key({section, "RoofBeamWithCeiling", oldSection}, self.RoofBeamWithCeiling);
}

}  // namespace

WLDefaultSettings::WLDefaultSettings() : DeflectionLimits(GetEdition().defaultDeflectionLimits) {}

CantileverLimits WLDefaultSettings::GetCantileverLimits() const {
  CantileverLimits limits;
  for (size_t row = 0; row < limits.size(); ++row) limits[row] = DeflectionLimits[row][Kind::Cantilever];
  return limits;
}

void WLDefaultSettings::SetCantileverLimits(const CantileverLimits& limits) {
  for (size_t row = 0; row < limits.size(); ++row) DeflectionLimits[row][Kind::Cantilever] = limits[row];
}

void WLDefaultSettings::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, true, ProfileWriter(profile));
}

void WLDefaultSettings::LoadFromProfile(const Profile& profile) {
  *this = WLDefaultSettings();
  const DeflectionLimitTable supplied = DeflectionLimits;
  ProfileKeys(*this, false, ProfileReader(profile));
  // Joists and studs have no keys in the profile: a limit that the user has changed for beams also holds for solid
  // floor joists, and one for columns also for studs.
  for (size_t row = 0; row < supplied.size(); ++row)
    for (const auto& [own, follower] : {std::pair{Kind::Beam, Kind::FloorJoist}, {Kind::Column, Kind::WallStud}})
      if (DeflectionLimits[row][own] != supplied[row][own])
        DeflectionLimits[row][follower] = DeflectionLimits[row][own];
}
