#include "common/settings/layout/BuildingDefaults.h"

#include <array>

#include "common/edition/Program.h"
#include "common/settings/SettingLimits.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/AreaLoads.h"
#include "common/units/FieldLimits.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr const char *section = "Building Defaults", *snowKey = "Snow Load";
constexpr ProfileChoice roofs[] = {{"Gable", 0}, {"Hip", 1}, {"Flat", 2}};

ProfileKey Key(const char* name) {
  return {.section = section, .key = name};
}
ProfileKey LengthKey(const char* name, QuantityField (*field)()) {
  return Key(name).As(Quantity::Length).Within(0, 1e5).TypedIn(field);
}
ProfileKey LoadKey(const char* name) {
  return Key(name).As(Quantity::AreaLoad).Within(0, 1e5).TypedIn(LimitedField::Weight);
}

template <class Self, class Visit>
void SizeKeys(Self& self, Visit&& key) {
  key(Key("Roof"), self.roof, roofs);
  key(Key("Roof Slope").Within(0, 90).TypedIn(SettingLimits::RoofSlope), self.roofSlope);
  key(LengthKey("Roof Overhang", LimitedField::Measure), self.roofOverhang);
  key(LengthKey("Wall Height", LimitedField::Height), self.wallHeight);
  key(LengthKey("Least Wall Height", LimitedField::Height), self.leastWallHeight);
  key(LengthKey("Greatest Wall Height", LimitedField::Height), self.greatestWallHeight);
  key(LengthKey("Wall Thickness", SettingLimits::WallThickness), self.wallThickness);
  key(LengthKey("Floor Depth", LimitedField::Measure), self.floorDepth);
  key(LengthKey("Opening Height", LimitedField::Height), self.openingHeight);
  key(LengthKey("Sill Height", LimitedField::Height), self.sillHeight);
}

template <class Visit>
void SiteKeys(BuildingDefaults& self, Visit&& key) {
  key(LoadKey("Floor Dead Load"), self.gravity.floor);
  key(LoadKey("Exterior Wall Dead Load"), self.gravity.exteriorWall);
  key(LoadKey("Interior Wall Dead Load"), self.gravity.interiorWall);
  key(LoadKey("Ceiling Dead Load"), self.gravity.ceiling);
  key(LoadKey("Roof Dead Load"), self.gravity.roof);
  key(LoadKey(snowKey), self.gravity.snow);
  key(LoadKey("Floor Live Load"), self.gravity.floorLive);
  key(Key("Snow Share").Within(0, 1), self.gravity.snowShare);
  key(Key("Gravity Area").As(Quantity::Area).Within(0, 1e9), self.gravity.area);
  key(Key("Importance").Within(0, 4), self.importance);
  key(Key("Exposure").Within(0, 3), self.exposure);
  const float milePerHour = ToInternalLength(1, Imperial, Scale::Mile) / 3600;
  float speed = self.windSpeed / milePerHour;
  key(Key("Wind Speed (mph)").Within(0, SettingLimits::MostWindSpeed).OnlyIf(IsUSA()), speed);
  self.windSpeed = speed * milePerHour;
  key(Key("Seismic Site").Within(0, 9), self.seismicSite);
  key(Key("Walls From Standard"), self.wallsFromStandard);
}

constexpr const char *provinceKey = "Province", *locationKey = "Location";
struct TextKey {
  const char* key;
  std::string& (*get)(BuildingDefaults&);
};
constexpr TextKey textKeys[] = {
    {"Standard Wall", [](BuildingDefaults& d) -> std::string& { return d.standardWalls[0]; }},
    {"Second Standard Wall", [](BuildingDefaults& d) -> std::string& { return d.standardWalls[1]; }},
    {"Top Storey Standard Wall", [](BuildingDefaults& d) -> std::string& { return d.topStoreyWall; }},
    {"Standard Beam", [](BuildingDefaults& d) -> std::string& { return d.standardBeams[0]; }},
    {"Second Standard Beam", [](BuildingDefaults& d) -> std::string& { return d.standardBeams[1]; }},
    {"Standard Column", [](BuildingDefaults& d) -> std::string& { return d.standardColumn; }},
    {"Standard Floor Area", [](BuildingDefaults& d) -> std::string& { return d.standardAreas[0]; }},
    {"Standard Roof Area", [](BuildingDefaults& d) -> std::string& { return d.standardAreas[1]; }}};

}  // namespace

BuildingDefaults::BuildingDefaults()
    : wallThickness(Inches(5.5f)), floorDepth(Inches(10)), openingHeight(Inches(36)), sillHeight(Inches(30)) {
  const bool braced = IsForBracedWalls();
  if (IsCanada()) {
    roofOverhang = Millimetres(300);
    wallHeight = leastWallHeight = Millimetres(2400), greatestWallHeight = Millimetres(3600);
    if (braced) wallThickness = Millimetres(150);
    gravity = {.floor = Kilopascals(0.5f),
               .exteriorWall = Kilopascals(braced ? 0.32f : 0.5f),
               .interiorWall = Kilopascals(braced ? 0.5f : 0.3f),
               .ceiling = Kilopascals(0.3f),
               .roof = Kilopascals(0.5f),
               .floorLive = Kilopascals(0.5f),
               .snowShare = 0.25f,
               .area = ToInternalArea(1, Metric, Scale::Metre)};
    location = FindLocation("Vancouver (City Hall)");
    FollowLocation(2020);
  } else {
    roofOverhang = Inches(12);
    wallHeight = leastWallHeight = Inches(96), greatestWallHeight = Inches(120);
    gravity = {.floor = Psf(10),
               .exteriorWall = Psf(braced ? 6.68f : 10),
               .interiorWall = Psf(braced ? 10 : 6),
               .ceiling = Psf(6),
               .roof = Psf(10),
               .snow = Psf(40),
               .snowShare = 0.2f,
               .area = ToInternalArea(10, Imperial, Scale::Foot)};
    exposure = 2;
    windSpeed = 130 * (ToInternalLength(1, Imperial, Scale::Mile) / 3600);
  }
}

float BuildingDefaults::GetLocationWind(int nbcEdition) const {
  return GetSiteValue(location, SiteValue::WindPressure, nbcEdition).value_or(0);
}

void BuildingDefaults::FollowLocation(int nbcEdition) {
  if (const auto snow = GetRoofSnow(location, nbcEdition)) gravity.snow = Kilopascals(*snow);
}

void BuildingDefaults::FollowEdition(int nbcEdition) {
  const auto isOf = [&](int edition) {
    const auto snow = GetRoofSnow(location, edition);
    return snow && AreEqual(gravity.snow, Kilopascals(*snow));
  };
  if (isOf(2010) || isOf(2020)) FollowLocation(nbcEdition);
}

void BuildingDefaults::Serialize(CArchive& archive, std::optional<float>& holddownOffset, int nbcEdition) {
  const int s = SettingsSchema(archive, "WLSavedDefaultSettings", Schema);
  archive& leastWallHeight& greatestWallHeight& wallHeight& openingHeight& sillHeight& wallThickness& floorDepth;
  std::array<int32_t, 8> dropped{};
  if (s == 0)
    for (int32_t& value : dropped) archive& value;
  archive& roof& roofSlope& roofOverhang;
  if (s == 2 || s == 3) archive& holddownOffset.emplace();
  if (s >= 3 && IsCanada()) {
    archive& location.location;
    if (s >= 6)
      archive& location.province;
    else
      location = ConvertOldLocation(location.location);
    if (location.province < 0 || location.location < 0) location = BuildingDefaults().location;
  }
  if (s == 5 || s == 6) archive& dropped[0];
  if (archive.IsStoring()) return;
  SizeKeys(*this, StoredSettingCheck(archive));
  if (IsCanada()) FollowLocation(nbcEdition);
}

void BuildingDefaults::SaveToProfile(Profile& profile) const {
  BuildingDefaults written = *this;
  if (IsCanada() && profile.Get(section, locationKey) != GetLocationName(location))
    // Writes all values of the new place, since another window may have saved those of a third one.
    for (const char* key : {provinceKey, locationKey, snowKey}) profile.Remove(section, key);
  SizeKeys(written, ProfileWriter(profile));
  SiteKeys(written, ProfileWriter(profile));
  for (const TextKey& text : textKeys) profile.Set(section, text.key, text.get(written));
  if (!IsCanada()) return;
  const auto& provinces = GetProvinceNames();
  const bool chosen = location.province >= 0 && location.province < std::ssize(provinces);
  profile.Set(section, provinceKey, chosen ? provinces[static_cast<size_t>(location.province)] : "");
  profile.Set(section, locationKey, GetLocationName(location));
}

void BuildingDefaults::LoadFromProfile(const Profile& profile, int nbcEdition) {
  *this = BuildingDefaults();
  if (IsCanada()) {
    const LocationIndex stored = FindLocation(profile.Get(section, provinceKey), profile.Get(section, locationKey));
    if (stored.province >= 0) location = stored;
    FollowLocation(nbcEdition);
  }
  SizeKeys(*this, ProfileReader(profile));
  SiteKeys(*this, ProfileReader(profile));
  if (IsCanada()) FollowEdition(nbcEdition);
  for (const TextKey& text : textKeys)
    if (const auto stored = profile.Find(section, text.key)) text.get(*this) = *stored;
}
