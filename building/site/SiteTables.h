#pragma once
// Coefficients of the codes by site class, spectral acceleration and period.
#include <optional>

#include "building/site/WSeismicData.h"

// ASCE 7-16 tables 11.4-1 and 11.4-2, NBC 2010 tables 4.1.8.4.B and C. None: found for the site itself.
struct SiteClassOptions {
  bool classB = false;  // the velocities in the rock were not measured: 1
  bool classD = false;  // the class is assumed: at least 1.2
};
std::optional<float> GetSiteFa(SiteClass siteClass, float acceleration, const SiteClassOptions& options);
std::optional<float> GetSiteFv(SiteClass siteClass, float acceleration, const SiteClassOptions& options);

// NBC 2015 table 4.1.8.4.-B by period (0 to 4 of SpectralPeriods); class F has none.
float GetSiteF(SiteClass siteClass, int period, float PGAref);

// NBC table 4.1.8.11: higher modes (Mv) and the base's overturning moment (J), by the kind of system (0
// moment-resisting frames, 1 coupled walls, 2 braced frames, 3 walls, 4 others), at 0.5, 1, 2 and 5 s, by the ratio
// S(0.2) / S(5.0).
enum class PeriodRow : int { Half = 0, One = 1, Two = 2, Five = 3 };
inline constexpr std::array<float, 4> FactorPeriods{0.5f, 1, 2, 5};
float GetMvAt(int structuralSystem, PeriodRow period, float ratio, int edition);
float GetJAt(int structuralSystem, PeriodRow period, float ratio, int edition);

// UBC 1997, by zone 0 to 5 (0, 1, 2A, 2B, 3, 4). None: no such entry, or found for the site itself.
std::optional<float> GetZoneFactor(int zone);
enum class UbcCoefficient { Ca, Cv };
std::optional<float> GetUbcCoefficient(UbcCoefficient which, int zone, SiteClass soil);
std::optional<float> GetNearSourceFactor(UbcCoefficient which, int sourceType, float kilometres);
