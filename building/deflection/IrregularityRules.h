#pragma once
// Decides which irregularities are forbidden for this site and building: ASCE 7 12.3.3, NBC 4.1.8.7 and 4.1.8.10.
#include "building/lateral/LateralRun.h"
#include "building/site/WSiteData.h"

// Marks where the irregularity `found` is forbidden, and adds the report's notes that say why.
void ApplyRestrictions(const LateralRun& run, FoundIrregularity& found, IrregularitySummary& summary);
struct IrregularityConditions {
  bool postDisaster = false, highImportance = false;
  bool lowSeismic = false, highSeismic = false, veryHighSeismic = false;
  std::array<bool, 2> shortPeriod{};  // by direction: the period is below 0.5 s
  bool low = false;                   // the building is lower than 20 m
  bool manyStoreys = false;           // five or more
  bool highSpectrum = false;
  std::array<bool, 2> elastic{};  // by direction: Rd and Ro are 1
};
void ApplyRestrictions(const IrregularityConditions& conditions, FoundIrregularity& found,
                       IrregularitySummary& summary);

// Return the height that is compared with 20 m, and the period that is compared with 0.5 s.
float GetHeightToJudge(const WStructure& structure);
float GetPeriodToJudge(const WStructure& structure, const SeismicForces& forces, const LayoutDesignSettings& settings,
                       int direction);

// True if a storey of an important building is less stiff than the one above, however
// little: NBC 4.1.8.10.(2) and (3) forbid that.
bool IsSofterThanAbove(const FoundIrregularity::Place& place);

void TellForbidden(LateralRun& run);

// US: a storey with less than this share of the strength of the storey above is extremely
// weak (ASCE 7 table 12.3-2, irregularity 5b).
inline constexpr float ExtremelyWeak = 0.65f;
// Returns the share of the strength of the storey above that each storey needs, however small its force is; 0 if the
// code doesn't forbid weak storeys as such.
float GetLeastStrengthBesideAbove(int seismicCategory, const LayoutDesignSettings& settings);
