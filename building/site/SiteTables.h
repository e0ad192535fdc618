#pragma once
// Coefficients of the codes by site class, spectral acceleration and period.
#include <optional>

#include "building/site/WSeismicData.h"

// Options of a site class, on which Fa and Fv depend. GetSiteFa and GetSiteFv follow ASCE 7-16 tables
// 11.4-1 and 11.4-2, or NBC 2010 tables 4.1.8.4.B and C. They return no value for class F, whose
// coefficients have to be determined for the site itself.
struct SiteClassOptions {
  bool classB = false;  // true: the wave velocity in the rock wasn't measured, so Fa and Fv are 1
  bool classD = false;  // true: the class is only assumed, so Fa is at least 1.2
};
std::optional<float> GetSiteFa(SiteClass siteClass, float acceleration, const SiteClassOptions& options);
std::optional<float> GetSiteFv(SiteClass siteClass, float acceleration, const SiteClassOptions& options);

// Returns F(T) by NBC 2015 table 4.1.8.4.-B. `period`: index in SpectralPeriods. Class F isn't in the table and gets 0.
float GetSiteF(SiteClass siteClass, int period, float PGAref);

// The periods in NBC table 4.1.8.11: 0.5, 1, 2 and 5 s. The table has the factors for higher modes (Mv) and for the
// overturning moment at the base (J). `structuralSystem`: 0 moment-resisting frames, 1 coupled walls, 2 braced frames,
// 3 walls, 4 others. `ratio`: S(0.2) / S(5.0).
enum class PeriodRow : int { Half = 0, One = 1, Two = 2, Five = 3 };
inline constexpr std::array<float, 4> FactorPeriods{0.5f, 1, 2, 5};
float GetMvAt(int structuralSystem, PeriodRow period, float ratio, int edition);
float GetJAt(int structuralSystem, PeriodRow period, float ratio, int edition);

// Returns Z, the seismic zone factor of UBC 1997. The functions below return other coefficients of that
// code. `zone`: 0 to 5 stand for zones 0, 1, 2A, 2B, 3 and 4. No value if the table has no entry, or if it
// has to be determined for the site itself.
std::optional<float> GetZoneFactor(int zone);
enum class UbcCoefficient { Ca, Cv };
std::optional<float> GetUbcCoefficient(UbcCoefficient which, int zone, SiteClass soil);
std::optional<float> GetNearSourceFactor(UbcCoefficient which, int sourceType, float kilometres);
