#pragma once
// Wind data of a building's site. Arrays by direction: 0 N-S, 1 E-W.
#include <array>

#include "common/loads/LoadCodes.h"

class CArchive;

enum class Topography : int { None = 0, Ridge = 1, Escarpment = 2, Hill = 3 };

struct WWindData {
  WWindData();  // sets the defaults of the program's country

  WWindMethod method = WWindMethod::General;  // not stored: taken from the settings
  bool dynamic = false;                       // Canada: the dynamic procedure; not stored
  int exposure = 0;                           // US: 0 to 3 for A to D; Canada: 0 open, 1 rough terrain
  int openings = 1;                           // enclosure class 0 to 3, in the order of the code's list
  float importanceFactor = 1;

  // US. Speeds are in stored length units per second.
  float speed = 0, serviceSpeed = 0;
  float gustFactor = 0.85f;
  bool flexible = false;                                 // true: a flexible building, whose eccentricities are lengths
  std::array<float, 2> eccentricity{};                   // as a length; only for flexible buildings
  std::array<float, 2> eccentricityRatio{0.15f, 0.15f};  // for buildings that aren't flexible: share of their width
  float case2Share = 0.75f;                              // share of the pressure that acts in load case 2
  float groundElevation = 0;                             // elevation of the ground in ft
  float elevationFactor = 1;                             // Ke
  float pressureConstant = 0.00256f;                     // qz = constant Kz Kzt Kd V^2
  float minimumWallPressure = 16, minimumRoofPressure = 8;  // minimum wind pressures in psf

  // Values for Canada.
  float pressure = 0;            // q, kPa; 0: not known
  float internalGustFactor = 2;  // Cgi
  float terrainDistance = 1001;  // km of the same terrain upwind; 1001: more than 1 km

  Topography topography = Topography::None;
  float hillHeight = 0, hillLength = 0, crestDistance = 0;
  bool upwindOfCrest = false;

  // Values that only the program Pavrel uses.
  std::array<float, 2> damping{0.01f, 0.01f};
  std::array<float, 2> frequency{1, 1};  // natural frequency in Hz

  // Without effect: stored as they were read.
  int usOption = 0, directional = 1, option3 = 0, option4 = 0, elevationOption = 1;
  float airDensity = 0.0765f;  // density of the air in lb/ft3

  // True if both cause the same loads. A number that was only shown and typed again counts as the same.
  bool operator==(const WWindData& other) const;
  void Serialize(CArchive& archive);

  float GetSpeedRatio() const;  // pressure of service wind divided by that of design wind
};
