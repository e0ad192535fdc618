#pragma once
// Which loads the plan, the elevation, the report and the load list show.
#include <array>

#include "common/loads/LoadCodes.h"
#include "common/settings/layout/Switches.h"

class CArchive;
class Profile;

// The values are the numbers of the menu commands, minus 45500.
enum class LoadOption : int {
  NorthSouthLines = 0,
  EastWestLines = 1,
  OnFaces = 2,
  OnLines = 3,
  RigidDiaphragm = 4,
  FlexibleDiaphragm = 5,
  FromSouthWest = 6,
  FromNorthEast = 7,
  Seismic = 8,
  Governing = 9,
  Uplift = 10,
  Dead = 11,
  Cladding = 12,
  CombinedHolddowns = 13,
  HolddownParts = 14,
  DragStruts = 15,
  DesignLevel = 16,
  DeflectionLevel = 17,
  Masses = 18,
  Wind = 19,
  FromSouthEast = 20,
  FromNorthWest = 21,
  LowRiseNorthSouth = 22,
  LowRiseEastWest = 23,
  Minimum = 24,
  LowRiseBoth = 25,
  DiaphragmForces = 26,
  CollectorForces = 27,
  Tension = 28,
  Compression = 29,
  Full = 30,
  Partial = 31
};

struct LoadDisplay {
  static constexpr int Schema = 9;
  enum Group : int { Plan = 0, Elevation = 1, Results = 2, LoadList = 3 };
  LoadDisplay();

  std::array<Switches<LoadOption, 32>, 4> options;  // the options of each Group: which loads it shows
  bool criticalOnly = false;

  bool operator==(const LoadDisplay&) const = default;
  bool Shows(Group group, LoadOption option) const { return options[group][option]; }
  static const char* GetName(LoadOption option);
  // Switches an option on or off, and changes the options that depend on it.
  // Returns true if other options may have changed.
  bool Set(Group group, LoadOption option, bool on);

  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
