#pragma once
// Factors on the strength of nails, screws, bolts and hangers, for service conditions and load duration.
#include "member/checks/DesignRun.h"

// KF x phi: converts allowable to nominal values. TQR 11.3.1.
inline constexpr float NominalOfAllowableConnection = 2.16f;

// Returns the factor for moisture, temperature and fire-retardant treatment. TQR 11.3.3, 11.3.4; O86 12.2.1.
float GetConnectionServiceFactor(const ServiceConditions& service);
// Returns the load duration factor for connections. For impact loads it is no
// greater than for wind. TQR 11.3.2, table N3.
float LimitConnectionDuration(const DesignRun& run, float duration);
