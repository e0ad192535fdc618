#pragma once
// The design locations of the National Building Code of Canada, by province, with their climatic and seismic values.
// Settings store a location as two indices: that of its province, and its own there. -1, -1: none is chosen.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct LocationIndex {
  int province = -1, location = -1;
  bool operator==(const LocationIndex&) const = default;
};

// Accelerations in g, pressures in kPa, PGV in m/s. Settings and readers use these numbers.
enum class SiteValue : int {
  Sa02 = 0,
  Sa05 = 1,
  Sa10 = 2,
  Sa20 = 3,
  WindPressure = 4,
  Sa50 = 5,
  Sa100 = 6,
  PGA = 7,
  PGV = 8,
  SameEverywhere = 9  // a value that is 0.5 at every location
};

const std::vector<std::string>& GetProvinceNames();
int FindProvince(std::string_view name);                         // needs the exact name; -1: not found
const std::vector<std::string>& GetLocationNames(int province);  // empty for an unknown province
std::string GetLocationName(LocationIndex index);                // empty when none is chosen
LocationIndex FindLocation(std::string_view name);               // the first location with exactly this name
LocationIndex FindLocation(std::string_view province, std::string_view name);  // ignores blanks around the name

// Returns nothing if the tables for this edition year of the building code have no value.
std::optional<float> GetSiteValue(LocationIndex index, SiteValue value, int codeEditionYear);

// Returns snow and rain on an ordinary roof, 0.8 Ss + Sr, in kPa. Nothing if no location is chosen.
std::optional<float> GetRoofSnow(LocationIndex index, int codeEditionYear);

// Converts an index of older settings, which had all locations in one list.
LocationIndex ConvertOldLocation(int oldIndex);
