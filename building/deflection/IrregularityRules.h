#pragma once
// What irregularities forbid: ASCE 7 12.3.3, NBC 4.1.8.7 and 4.1.8.10, with the conditions that the site and the
// building set.
#include "building/lateral/LateralRun.h"
#include "building/site/WSiteData.h"

// Marks where the structure violates a restriction that the irregularity brings, with notes that say why.
void ApplyRestrictions(const LateralRun& run, FoundIrregularity& found, IrregularitySummary& summary);
struct IrregularityConditions {
  bool postDisaster = false, highImportance = false;
  bool lowSeismic = false, highSeismic = false, veryHighSeismic = false;
  std::array<bool, 2> shortPeriod{};  // below 0.5 s, by direction
  bool low = false;                   // below 20 m
  bool manyStoreys = false;           // five and more
  bool highSpectrum = false;
  std::array<bool, 2> elastic{};  // Rd and Ro are 1, by direction
};
void ApplyRestrictions(const IrregularityConditions& conditions, FoundIrregularity& found,
                       IrregularitySummary& summary);

// What is compared with 20 m, and with 0.5 s.
float GetHeightToJudge(const WStructure& structure);
float GetPeriodToJudge(const WStructure& structure, const SeismicForces& forces, const LayoutDesignSettings& settings,
                       int direction);

// NBC 4.1.8.10.(2) and (3): no storey of an important building may be less stiff than the one above, however little.
bool IsSofterThanAbove(const FoundIrregularity::Place& place);

void TellForbidden(LateralRun& run);

// US, of the strength of the storey above: ASCE 7 table 12.3-2, irregularity 5b.
inline constexpr float ExtremelyWeak = 0.65f;
// What it has to have whatever its force; 0 where nothing forbids a weak storey as such.
float GetLeastStrengthBesideAbove(int seismicCategory, const LayoutDesignSettings& settings);
