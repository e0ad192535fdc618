#pragma once
// How the vibration of floors is checked in Canada.
struct WGravityDesignSettings;

namespace VibrationMethod {
enum : int { None = -1, O86 = 0, Nbc = 1, Report = 3 };
}

// O86 has a method of its own since 2019: with an older edition the others are left.
void KeepVibrationToEdition(WGravityDesignSettings& settings);
