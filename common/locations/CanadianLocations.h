#pragma once
// The design locations of the National Building Code of Canada, by province, with their climatic and seismic values.
// Settings store a location as the pair of its province's and its own index; -1, -1: none is chosen.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct LocationIndex {
  int province = -1, location = -1;
  bool operator==(const LocationIndex&) const = default;
};

// Accelerations in g, pressures in kPa, PGV in m/s. Numbers as settings and readers use them.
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
  SameEverywhere = 9  // 0.5
};

const std::vector<std::string>& GetProvinceNames();
int FindProvince(std::string_view name);                                       // exact; -1 when there is none
const std::vector<std::string>& GetLocationNames(int province);                // empty for an unknown province
std::string GetLocationName(LocationIndex index);                              // empty when none is chosen
LocationIndex FindLocation(std::string_view name);                             // the first that is exactly so named
LocationIndex FindLocation(std::string_view province, std::string_view name);  // but for blanks at the ends

// No value where the tables for this edition year of the building code give none.
std::optional<float> GetSiteValue(LocationIndex index, SiteValue value, int codeEditionYear);

// Snow and rain on an ordinary roof, 0.8 Ss + Sr, kPa. None when no location is chosen.
std::optional<float> GetRoofSnow(LocationIndex index, int codeEditionYear);

// The location of settings that counted all of them in one list.
LocationIndex ConvertOldLocation(int oldIndex);
