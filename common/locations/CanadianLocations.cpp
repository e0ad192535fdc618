#include "common/locations/CanadianLocations.h"

#include <algorithm>
#include <array>

#include "common/base/CsvTable.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"

namespace {

using Values = std::array<std::optional<float>, 18>;

struct Province {
  std::vector<std::string> names;
  std::vector<Values> values;
};

struct Locations {
  std::vector<std::string> provinceNames;
  std::vector<Province> provinces;
};

Locations ReadLocations() {
  Locations locations;
  const CsvTable table = CsvTable::Read(FindResource("common/locations/canada.csv"));
  for (size_t row = 0; row < table.GetSize(); ++row) {
    const std::string& province = table[row].Get("province");
    if (locations.provinceNames.empty() || locations.provinceNames.back() != province) {
      locations.provinceNames.push_back(province);
      locations.provinces.emplace_back();
    }
    locations.provinces.back().names.push_back(table[row].Get("location"));
    Values& values = locations.provinces.back().values.emplace_back();
    for (size_t i = 0; i < values.size(); ++i) {
      const std::string& column = table.GetColumns().at(i + 2);
      if (!table[row].Get(column).empty()) values[i] = static_cast<float>(table[row].GetNumber(column));
    }
  }
  return locations;
}

const Locations& GetLocations() {
  static const Locations locations = ReadLocations();
  return locations;
}

const Province* FindProvinceAt(int province) {
  const auto& provinces = GetLocations().provinces;
  return province >= 0 && province < std::ssize(provinces) ? &provinces[static_cast<size_t>(province)] : nullptr;
}

const Values* FindValues(LocationIndex index) {
  const Province* province = FindProvinceAt(index.province);
  const bool known = province && index.location >= 0 && index.location < std::ssize(province->values);
  return known ? &province->values[static_cast<size_t>(index.location)] : nullptr;
}

// Returns the number of a value's column in the table of locations, not counting the column of names. The columns are
// snow, rain, wind of 2020 and of 2010; four accelerations of 2010; eight values of 2015; snow and rain of 2010.
int ColumnOf(SiteValue value, int codeEditionYear) {
  constexpr int wind2020 = 2, wind2010 = 3, of2010 = 4, of2015 = 8;
  switch (value) {
    case SiteValue::WindPressure: return codeEditionYear >= 2020 ? wind2020 : wind2010;
    case SiteValue::Sa02:
    case SiteValue::Sa05:
    case SiteValue::Sa10:
    case SiteValue::Sa20: return (codeEditionYear >= 2015 ? of2015 : of2010) + static_cast<int>(value);
    default: return of2015 + static_cast<int>(value) - 1;
  }
}

}  // namespace

const std::vector<std::string>& GetProvinceNames() {
  return GetLocations().provinceNames;
}

int FindProvince(std::string_view name) {
  const auto& names = GetProvinceNames();
  const auto found = std::ranges::find(names, name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

const std::vector<std::string>& GetLocationNames(int province) {
  static const std::vector<std::string> none;
  const Province* found = FindProvinceAt(province);
  return found ? found->names : none;
}

std::string GetLocationName(LocationIndex index) {
  const auto& names = GetLocationNames(index.province);
  return index.location >= 0 && index.location < std::ssize(names) ? names[static_cast<size_t>(index.location)] : "";
}

LocationIndex FindLocation(std::string_view name) {
  for (int province = 0; province < std::ssize(GetProvinceNames()); ++province) {
    const auto& names = GetLocationNames(province);
    const auto found = std::ranges::find(names, name);
    if (found != names.end()) return {province, static_cast<int>(found - names.begin())};
  }
  return {};
}

LocationIndex FindLocation(std::string_view province, std::string_view name) {
  const int index = FindProvince(province);
  const auto& names = GetLocationNames(index);
  const auto found = std::ranges::find_if(names, [&](const std::string& own) { return Trim(own) == Trim(name); });
  return found == names.end() ? LocationIndex{} : LocationIndex{index, static_cast<int>(found - names.begin())};
}

std::optional<float> GetSiteValue(LocationIndex index, SiteValue value, int codeEditionYear) {
  const Values* values = FindValues(index);
  if (!values) return {};
  if (value == SiteValue::SameEverywhere) return 0.5f;
  return values->at(static_cast<size_t>(ColumnOf(value, codeEditionYear)));
}

std::optional<float> GetRoofSnow(LocationIndex index, int codeEditionYear) {
  const Values* values = FindValues(index);
  constexpr size_t snow2020 = 0, snow2010 = 16;
  const size_t snow = codeEditionYear >= 2020 ? snow2020 : snow2010, rain = snow + 1;
  if (!values || !values->at(snow) || !values->at(rain)) return {};
  return 0.8f * *values->at(snow) + *values->at(rain);  // snow load on an ordinary roof, NBC 4.1.6.2
}

LocationIndex ConvertOldLocation(int oldIndex) {
  static const CsvTable names = CsvTable::Read(FindResource("common/locations/canada-older.csv"));
  if (oldIndex < 0 || oldIndex >= static_cast<int>(names.GetSize())) return {};
  return FindLocation(names[static_cast<size_t>(oldIndex)].Get("location"));
}
