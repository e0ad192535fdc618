#pragma once
// What earthquakes do at a building's site, and how the building resists them. By direction: 0 N-S, 1 E-W.
#include <array>
#include <cstdint>

#include "common/settings/layout/LayoutDesignSettings.h"

class CArchive;

enum class SiteClass : int { A, B, C, D, E, F };  // F: its coefficients are entered
enum class FrameSystem : int { BearingWall = 0, BuildingFrame = 1 };

// Bits; the first three lie in plan, the others in elevation.
enum class SiteIrregularity : uint16_t {
  Torsional = 1,
  ExtremeTorsional = 2,  // excludes the first
  PlanShape = 4,
  SoftStorey = 8,
  WeakStorey = 16,
  InPlaneOffset = 32,
  ExtremeWeakStorey = 64,
};

// NBC from 2020: some buildings are designed for a second, more frequent earthquake as well.
enum class SeismicRun : int { Design = 0, Frequent = 1 };

inline constexpr int BothDirections = -2;

// Periods of the accelerations and coefficients below, in seconds.
inline constexpr std::array<float, 5> SpectralPeriods{0.2f, 0.5f, 1, 2, 5};

struct WSeismicData {
  using ByPeriod = std::array<float, SpectralPeriods.size()>;
  using ByDirection = std::array<float, 2>;

  WSeismicData();  // the defaults of the running region

  LoadStandard standard = LoadStandard::Asce7;  // not stored: that of the site's design code

  SiteClass siteClass = SiteClass::D;
  ByPeriod acceleration{0.75f, 0.5f, 0.4f, 0.2f, 0};  // Sa, g; 0: not known. US: the first is Ss, the third S1
  float Fa = 1.2f, Fv = 1.6f;                         // as entered, US and NBC before 2015
  FrameSystem system = FrameSystem::BearingWall;
  ByDirection R{};             // US: R, Canada: Rd
  ByDirection overstrength{};  // Canada: Ro
  ByDirection Cd{2, 2};
  ByDirection period{};  // Ta
  bool periodByProgram = true;
  std::array<uint16_t, 2> irregularities{};
  bool torsionByProgram = true;  // US: extreme torsion as the storeys' forces show it

  // US.
  ByDirection redundancy{};  // rho; 0: found by the program
  bool classDOption = false, classBOption = false;
  bool enteredFa = false, enteredFv = false;

  // Canada.
  float Ie = 1;
  float PGA = 0;
  ByPeriod F{};  // F(T) of class F
  ByPeriod frequentAcceleration{0.634f, 0.621f, 0.403f, 0.204f, 0.0477f};
  SeismicRun chosenRun = SeismicRun::Frequent;  // as last chosen for a building that has the choice
  int material = 0;                             // of the system, by the table of systems
  int systemRow = 0;
  std::array<int, 2> structuralSystem{};
  std::array<int, 2> textIndex{7, 8};

  // UBC.
  int sourceType = 1;
  float sourceDistance = 0;
  int zone = 5;
  float Ca = 0.66f, Cv = 1.28f;

  // Values of older Canadian codes, kept as read.
  float zonalVelocity = 0, oldValue = 0;
  int accelerationZone = 3, velocityZone = 3;

  void SetIrregularity(SiteIrregularity which, int direction = BothDirections, bool on = true);
  bool HasIrregularity(SiteIrregularity which, int direction = BothDirections) const;  // both: in any of them
  bool IsRegular() const { return irregularities[0] == 0 && irregularities[1] == 0; }

  // Whether the loads are the same; numbers that were only shown and typed again are.
  bool operator==(const WSeismicData& other) const;
  void Serialize(CArchive& archive);
};
