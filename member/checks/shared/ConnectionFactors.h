#pragma once
// What nails, screws and bolts carry, and so hangers, by where and for how long they do.
#include "member/checks/DesignRun.h"

// KF x phi, from allowable to nominal values. TQR 11.3.1.
inline constexpr float NominalOfAllowableConnection = 2.16f;

// Moisture, heat and the treatment against fire. TQR 11.3.3, 11.3.4; O86 12.2.1.
float GetConnectionServiceFactor(const ServiceConditions& service);
// A connection gains no more from an impact than from wind. TQR 11.3.2, table N3.
float LimitConnectionDuration(const DesignRun& run, float duration);
