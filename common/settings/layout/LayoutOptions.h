#pragma once
// Switches for what the views and the report of a building show, except for loads. Stored only in the profile.
#include <array>

#include "common/settings/layout/Switches.h"

class Profile;

// The values are the numbers of the menu commands, minus 45000.
enum class PlanSwitch : int {
  WallNames = 0,
  Key = 7,
  RoofOutline = 9,
  Columns = 11,
  StandardWall = 12,
  DesignGroup = 13,
  LoadCentre = 14,
  RigidityCentre = 15,
  Overstrength = 25,
  Bands = 26,  // Bands and the next three switches: only in the program for braced walls
  LackOfBracing = 27,
  WallTypes = 28,
  LackOfStrength = 29
};
enum class ElevationSwitch : int {
  WallNames = 0,
  Sheathing = 6,
  ForceKey = 7,
  Framing = 8,
  BlockRoofs = 10,
  Members = 11,
  StandardWall = 12,
  DesignGroup = 13,
  Dimensions = 16,
  OpeningDimensions = 17,
  RoofPanels = 18,
  SegmentNames = 19,
  SegmentValues = 20,
  ForceTransferRegions = 21,
  Straps = 22,
  Capacity = 24,
  LintelForces = 25
};
// The values are the numbers of the menu commands, minus 45600.
enum class ReportSwitch : int {
  Materials = 0,
  ShearLines = 1,
  ShearResults = 2,
  Cladding = 3,
  DesignSettings = 6,
  Site = 7,
  Storeys = 8,
  Blocks = 9,
  Deflection = 10,
  HolddownDisplacement = 11,
  SeismicDrift = 12,
  WindDrift = 13,
  Pieces = 14
};

struct LayoutOptions {
  LayoutOptions();  // sets the defaults of the program, its country and its display units

  Switches<PlanSwitch, 30> plan;
  Switches<ElevationSwitch, 30> elevation;
  Switches<ReportSwitch, 15> report;
  bool showLoadSigns = true;
  bool stepHelp = true;
  std::array<bool, 4> notices{true, true, true, true};  // by notice: true until it has been shown once
  // Steps of height in which the report of Pavrel, the program for loads, lists wind pressures.
  float pressureStep = 0;

  bool operator==(const LayoutOptions&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
