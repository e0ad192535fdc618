#pragma once
// Irregularities of a structure under earthquakes, NBC table 4.1.8.6. In the US only torsion is found here.
#include <array>
#include <set>
#include <vector>

#include "building/lateral/ForceCase.h"

enum class IrregularityKind : int {
  VerticalStiffness = 0,
  Weight = 1,
  VerticalGeometry = 2,
  InPlaneOffset = 3,  // type 4, as the next
  InPlaneStiffness = 4,
  OutOfPlaneOffset = 5,
  WeakStorey = 6,
  Torsion = 7,
  NonOrthogonal = 8,
  GravityInduced = 9,  // from NBC 2015
  SlopedColumn = 10,   // from NBC 2020
};

enum class IrregularityStatus : int { None = 0, PerLevel = 1, MustCheck = 2, NotApplicable = 3 };

struct FoundIrregularity {
  IrregularityKind kind = IrregularityKind::VerticalStiffness;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  IrregularityStatus found = IrregularityStatus::None;
  IrregularityStatus forbidden = IrregularityStatus::None;  // by the code's restrictions

  struct Place {
    int level = 0;
    std::array<bool, 2> found{}, forbidden{};  // [direction]
    std::vector<int> lines;                    // through which it was found
    int heavierLevel = 0;                      // weight: of this storey and the next one
    // Stiffness: compared with the storey above, the one below, the mean of three.
    struct Stiffness {
      bool above = false, below = false, average = false, stifferAbove = false;
    };
    std::array<Stiffness, 2> stiffness;
  };
  std::vector<Place> places;  // from the lowest level on; only where it was found
  std::vector<int> notes;     // numbers of the report's texts, 0 to 26, in their order
  bool violatesCode = false;  // the building may not be designed so, at these places or at all
};

// What follows for the whole building, by diaphragm. The lists name the irregularities that are the reason.
struct IrregularitySummary {
  bool violatesCode = false;  // the design fails
  bool mustCheck = false;     // torsion, by hand
  bool weakStoreyLowSeismic = false, weakStoreyRestricted = false, torsionRestricted = false, periodRestricted = false;
  std::set<IrregularityKind> found;
  std::set<IrregularityKind> byImportance;    // post-disaster and high-importance buildings
  std::set<IrregularityKind> byStoreys;       // discontinuities, by the number of storeys
  std::set<IrregularityKind> byHeight;        // the static procedure is not permitted
  std::set<IrregularityKind> byHighSpectrum;  // Ie S(1.0) is high
  std::vector<int> notes;                     // each once
};
