#pragma once
// Seismic irregularities of a building, by NBC table 4.1.8.6. In the US only torsion is found here.
#include <array>
#include <set>
#include <vector>

#include "building/lateral/ForceCase.h"

enum class IrregularityKind : int {
  VerticalStiffness = 0,
  Weight = 1,
  VerticalGeometry = 2,
  InPlaneOffset = 3,  // NBC table 4.1.8.6: type 4, as is InPlaneStiffness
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
  IrregularityStatus forbidden = IrregularityStatus::None;  // where the code forbids the irregularity

  struct Place {
    int level = 0;
    std::array<bool, 2> found{}, forbidden{};  // [direction]
    std::vector<int> lines;                    // shear lines that cause the irregularity
    int heavierLevel = 0;                      // irregularity Weight: the heavier one of this storey and the next
    // A storey has too little stiffness compared with the storey above, the storey below, or the mean of three storeys.
    // `stifferAbove`: the storey above is stiffer, which the code forbids for important buildings.
    struct Stiffness {
      bool above = false, below = false, average = false, stifferAbove = false;
    };
    std::array<Stiffness, 2> stiffness;
  };
  std::vector<Place> places;  // levels with this irregularity, the lowest first
  std::vector<int> notes;     // numbers of notes in the report, 0 to 26, in ascending order
  bool violatesCode = false;  // the code forbids this irregularity, on some levels or in the whole building
};

// The consequences of all irregularities for the building, for one kind of diaphragm. Each set holds the
// irregularities that cause a restriction.
struct IrregularitySummary {
  bool violatesCode = false;  // the design fails
  bool mustCheck = false;     // the engineer has to check torsion by hand
  bool weakStoreyLowSeismic = false, weakStoreyRestricted = false, torsionRestricted = false, periodRestricted = false;
  std::set<IrregularityKind> found;
  std::set<IrregularityKind> byImportance;    // restricted in post-disaster and high-importance buildings
  std::set<IrregularityKind> byStoreys;       // discontinuities that are restricted because of the number of storeys
  std::set<IrregularityKind> byHeight;        // forbid the static procedure because of the building's height
  std::set<IrregularityKind> byHighSpectrum;  // restricted because Ie S(1.0) is high
  std::vector<int> notes;                     // numbers of notes in the report, each once
};
