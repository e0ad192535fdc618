#pragma once
// The initial values of new blocks, storeys, walls, openings and sites, in stored units.
#include <array>
#include <optional>
#include <string>

#include "common/locations/CanadianLocations.h"

class CArchive;
class Profile;

struct BuildingDefaults {
  static constexpr int Schema = 7;
  BuildingDefaults();  // sets the defaults of the program and its country

  enum class Roof : int { Gable = 0, Hip = 1, Flat = 2 };
  Roof roof = Roof::Gable;
  float roofSlope = 30;  // degrees
  float roofOverhang = 0;

  float wallHeight = 0, leastWallHeight = 0, greatestWallHeight = 0;
  float wallThickness = 0;
  float floorDepth = 0;
  float openingHeight = 0, sillHeight = 0;

  // Loads per area.
  struct Gravity {
    float floor = 0, exteriorWall = 0, interiorWall = 0, ceiling = 0, roof = 0;  // dead loads
    float snow = 0, floorLive = 0;
    float snowShare = 0.2f;  // the part of the snow that counts as seismic weight
    // The area for which wind loads on cladding are computed. Only used by Pavrel, the program for loads.
    float area = 0;
    bool operator==(const Gravity&) const = default;
  } gravity;

  LocationIndex location;  // Canada: the town, which determines snow and wind loads
  int importance = 0;      // number of the importance category; 0: normal
  int exposure = 0;        // US: exposure category, 1 B, 2 C, 3 D
  float windSpeed = 0;     // US: in stored lengths per second
  int seismicSite = 5;     // US: seismic zone, for older codes

  // Names in the library of standard members. The second name is for interior walls, or for roofs.
  std::array<std::string, 2> standardWalls, standardBeams, standardAreas;
  // Name of the standard wall for exterior walls of the highest storey, in Canada. Empty: the same as in other storeys.
  std::string topStoreyWall;
  std::string standardColumn;
  // True: a wall that is drawn on part of another wall is built like the standard wall, not like the other wall.
  bool wallsFromStandard = false;

  bool operator==(const BuildingDefaults&) const = default;
  float GetLocationWind(int nbcEdition) const;  // wind pressure q in kPa; 0 if unknown
  void FollowLocation(int nbcEdition);          // sets the snow load of the location
  void FollowEdition(int nbcEdition);  // sets the snow load of the location, but keeps one that the user has entered

  // Reads or writes the values. `holddownOffset` is only set while reading older files,
  // which store the offset of hold-downs here.
  void Serialize(CArchive& archive, std::optional<float>& holddownOffset, int nbcEdition);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile, int nbcEdition);
};
