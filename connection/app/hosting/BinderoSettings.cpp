#include "connection/app/hosting/BinderoSettings.h"

#include <algorithm>
#include <filesystem>

#include "common/connections/CMaterial.h"
#include "common/connections/IjtvObj.h"
#include "common/edition/CodeEditions.h"
#include "common/units/Units.h"
#include "connection/app/document/MemberLayout.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

MemberInputFormat ReadInputFormat(const Profile& profile) {
  constexpr const char* Section = "MemberInput";
  constexpr int MostDecimals = 6, FinestFraction = 64;
  MemberInputFormat format;
  format.fractionFormat = profile.Get(Section, "Format", "DECIMAL") == "FRACTION";
  const auto read = [&](const char* key, int& value, int lowest, int highest) {
    value = std::clamp(profile.GetInt(Section, key, value), lowest, highest);
  };
  read("MetricPrecision", format.metricPrecision, 0, MostDecimals);
  read("ImperialPrecision", format.imperialPrecision, 0, MostDecimals);
  read("Scale", format.fractionDenominator, 1, FinestFraction);
  return format;
}

// Returns the angle that the profile gives for new members, or the usual one if the member input would refuse it.
float ReadSlope(const Profile& profile, const char* key, float usual, float greatest) {
  const double slope = profile.GetNumber("SlopeAngle", key, usual);
  return slope >= MemberLayout::LeastSlope && slope <= greatest ? static_cast<float>(slope) : usual;
}

// Returns the folder from which the modules are loaded. Modules are executable code, and other people may be able to
// change the profile. So the profile can only choose a folder inside the program's own folder.
std::string FindModuleFolder(const std::string& named, const std::string& programFolder) {
  namespace fs = std::filesystem;
  const std::string usual = JoinPath(programFolder, "JTV"), path = NormalPath(named);
  const std::vector<std::string> parts = Split(path, '/');
  if (path.starts_with('/') || std::ranges::count(parts, "..") > 0) return usual;
  std::error_code error;
  const std::string home = fs::canonical(FindPath(programFolder), error).string(),
                    found = fs::canonical(FindPath(JoinPath(programFolder, path)), error).string();
  return !error && found.starts_with(home + "/") && FolderExists(found) ? found : usual;
}

}  // namespace

std::vector<int> BinderoSettings::ListO86Editions() {
  std::vector<int> years;
  for (const CanadianCodes& codes : GetCanadianCodes())
    if (codes.inBindero) years.insert(years.begin(), codes.o86);
  return years;
}

void BinderoSettings::LoadSettings(const Profile& profile, const std::string& programFolder) {
  // Connections are stored in millimetres and kilonewtons in both countries.
  StoredUnitSystem = Metric;
  StoredForceFactor = Scale::Kilonewton;
  DisplayUnitSystem = profile.GetInt("General", "Units", IsCanada()) ? Metric : Imperial;
  const int edition = profile.GetInt("General", "O86Version", o86Edition);
  const std::vector<int> known = ListO86Editions();
  if (std::ranges::count(known, edition) != 0) o86Edition = edition;  // unknown editions are ignored

  profilePath = profile.GetPath();
  pictureFolder = JoinPath(programFolder, profile.Get("Paths", "Bitmaps", "BMP"));
  moduleFolder = FindModuleFolder(profile.Get("Paths", "JTVs", "JTV"), programFolder);
  outputOptions = profile.GetInt("Settings", "OutputOptions",
                                 ConnectionReportOption::AdditionalData | ConnectionReportOption::SteelDesign);
  prefersNonResidential = profile.Get("Definition", "PemroseSettings", "NotAvailable") == "Non-residential";
  inputFormat = ReadInputFormat(profile);
  beamSlope = ReadSlope(profile, "BeamSlope", beamSlope, MemberLayout::GreatestSlope);
  skewSlope = ReadSlope(profile, "SkewSlope", skewSlope, MemberLayout::GreatestSkew);
  defaultGauge = std::clamp(profile.GetInt("SteelDesign", "DefSteelGauge", defaultGauge), ThickestGauge, ThinnestGauge);
}

void BinderoSettings::LoadDatabaseLists(const Profile& databaseIni) {
  using enum DatabaseType;
  for (const DatabaseType type : {Column, Beam, Joist, NailMain, NailWoodSide}) {
    databaseLists[type] = ReadDatabaseList(databaseIni, type);
    std::erase_if(databaseLists[type], [](const DatabaseListEntry& entry) { return entry.file.empty(); });
  }
}

const std::vector<DatabaseListEntry>& BinderoSettings::GetDatabaseList(DatabaseType type) const {
  static const std::vector<DatabaseListEntry> none;
  const auto found = databaseLists.find(type);
  return found == databaseLists.end() ? none : found->second;
}
