#pragma once
// Seismic data of a site, and of the system with which the building resists
// earthquakes. Arrays by direction: 0 N-S, 1 E-W.
#include <array>
#include <cstdint>

#include "common/settings/layout/LayoutDesignSettings.h"

class CArchive;

enum class SiteClass : int { A, B, C, D, E, F };  // class F: no table has its coefficients, the user enters them
enum class FrameSystem : int { BearingWall = 0, BuildingFrame = 1 };

// Bits of a mask. The first three are irregularities in plan, the others in elevation.
enum class SiteIrregularity : uint16_t {
  Torsional = 1,
  ExtremeTorsional = 2,  // never together with `Torsional`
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

  WSeismicData();  // sets the defaults of the program's country

  LoadStandard standard = LoadStandard::Asce7;  // not stored: taken from the settings

  SiteClass siteClass = SiteClass::D;
  ByPeriod acceleration{0.75f, 0.5f, 0.4f, 0.2f, 0};  // Sa, g; 0: not known. US: the first is Ss, the third S1
  float Fa = 1.2f, Fv = 1.6f;                         // used in the US, and in Canada before NBC 2015
  FrameSystem system = FrameSystem::BearingWall;
  ByDirection R{};             // US: R, Canada: Rd
  ByDirection overstrength{};  // Canada: Ro
  ByDirection Cd{2, 2};
  ByDirection period{};  // Ta, the fundamental period in seconds
  bool periodByProgram = true;
  std::array<uint16_t, 2> irregularities{};
  bool torsionByProgram = true;  // US: true if the program finds torsional irregularity, false if the user enters it

  // Values for the US.
  ByDirection redundancy{};  // rho; 0: found by the program
  bool classDOption = false, classBOption = false;
  bool enteredFa = false, enteredFv = false;

  // Values for Canada.
  float Ie = 1;
  float PGA = 0;
  ByPeriod F{};  // site coefficients F(T) that were entered for class F
  ByPeriod frequentAcceleration{0.634f, 0.621f, 0.403f, 0.204f, 0.0477f};
  SeismicRun chosenRun = SeismicRun::Frequent;  // the earthquake that the user chose last; not every building offers it
  int material = 0;                             // material of the structure: group in the table of systems
  int systemRow = 0;
  std::array<int, 2> structuralSystem{};
  std::array<int, 2> textIndex{7, 8};

  // Values for the UBC.
  int sourceType = 1;
  float sourceDistance = 0;
  int zone = 5;
  float Ca = 0.66f, Cv = 1.28f;

  // Values of older Canadian codes. They have no effect, but stay in files.
  float zonalVelocity = 0, oldValue = 0;
  int accelerationZone = 3, velocityZone = 3;

  void SetIrregularity(SiteIrregularity which, int direction = BothDirections, bool on = true);
  // True if the building has this irregularity in `direction`. BothDirections: in either of them.
  bool HasIrregularity(SiteIrregularity which, int direction = BothDirections) const;
  bool IsRegular() const { return irregularities[0] == 0 && irregularities[1] == 0; }

  // True if both cause the same loads. A number that was only shown and typed again counts as the same.
  bool operator==(const WSeismicData& other) const;
  void Serialize(CArchive& archive);
};
