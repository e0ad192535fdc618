#include "common/materials/DatabaseList.h"

#include <algorithm>
#include <array>

#include "common/edition/InstalledFiles.h"
#include "common/units/Units.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

constexpr std::array<std::string_view, 11> keys{"Beam",      "Joist",     "Column",    "Wall",
                                                "Strapping", "SillPlate", "Nail Main", "Nail Wood Side",
                                                "Shearwall", "Slab",      "WallSlab"};

}  // namespace

std::string_view GetDatabaseKey(DatabaseType type) {
  const auto number = static_cast<size_t>(type);
  return number < keys.size() ? keys[number] : std::string_view();
}

const char* GetDatabaseCountSection() {
  return IsUSA() ? "TQR Databases" : "CSA Databases";
}
const char* GetDatabaseFileSection() {
  return IsUSA() ? "TQR Files" : "CSA Files";
}

std::optional<DatabaseListEntry> ParseDatabaseEntry(std::string_view value) {
  if (!value.starts_with('"')) return {};
  const size_t end = value.rfind('"');  // names have inches in them: 2" x 6"
  if (end == 0) return {};
  const size_t comma = value.find(',', end);
  if (comma == std::string_view::npos) return {};
  const size_t file = value.find_first_not_of(' ', comma + 1);
  if (file == std::string_view::npos || value[file] == '\n') return {};
  return DatabaseListEntry{"", LeftCharacters(value.substr(1, end - 1), 15), std::string(value.substr(file))};
}

std::string FormatDatabaseEntry(const DatabaseListEntry& entry) {
  return Format("\"%s\",%s", entry.material, entry.file);
}

constexpr int MostEntries = 9999;  // a larger count means that the file is damaged

std::vector<DatabaseListEntry> ReadDatabaseList(const Profile& ini, DatabaseType type) {
  const std::string key(GetDatabaseKey(type));
  if (key.empty()) return {};
  const int count = ini.GetInt(GetDatabaseCountSection(), key);
  if (count == 0 && type == DatabaseType::Shearwall) return ReadDatabaseList(ini, DatabaseType::Wall);

  std::vector<DatabaseListEntry> entries;
  for (int i = 1; i <= std::min(count, MostEntries); ++i) {
    const std::string entryKey = Format("%s%d", key, i);
    const auto value = ini.Find(GetDatabaseFileSection(), entryKey);
    entries.push_back(ParseDatabaseEntry(Trim(value.value_or(""))).value_or(DatabaseListEntry()));
    entries.back().key = entryKey;
  }
  return entries;
}

void WriteDatabaseList(Profile& ini, DatabaseType type, const std::vector<DatabaseListEntry>& entries) {
  const std::string key(GetDatabaseKey(type));
  const int before = std::min(ini.GetInt(GetDatabaseCountSection(), key), MostEntries);
  ini.SetInt(GetDatabaseCountSection(), key, static_cast<int>(entries.size()));
  for (size_t i = 0; i < entries.size(); ++i)
    ini.Set(GetDatabaseFileSection(), Format("%s%d", key, i + 1), FormatDatabaseEntry(entries[i]));
  for (int i = static_cast<int>(entries.size()) + 1; i <= before; ++i)
    ini.Remove(GetDatabaseFileSection(), Format("%s%d", key, i));
}

MaterialStamps StampMaterials(const std::string& iniPath, std::span<const DatabaseType> lists) {
  const Profile ini(iniPath);
  MaterialStamps stamps;
  for (const DatabaseType list : lists)
    for (const DatabaseListEntry& entry : ReadDatabaseList(ini, list))
      stamps.push_back({entry.material, entry.file, GetFileStamp(FindPath(JoinPath(GetFolder(iniPath), entry.file)))});
  return stamps;
}

bool HasChanged(std::span<const std::string> files, const MaterialStamps& before, const MaterialStamps& now) {
  return std::ranges::any_of(files, [&](const std::string& file) {
    const auto select = [&](const MaterialStamps& all) {
      MaterialStamps ofFile;
      std::ranges::copy_if(all, std::back_inserter(ofFile),
                           [&](const MaterialStamp& each) { return EqualNoCase(each.file, file); });
      return ofFile;
    };
    return select(before) != select(now);
  });
}

std::string InstalledDatabaseFolder() {
  return JoinPath(GetInstallationRoot(Region), "Database");
}
