#pragma once
// The methods of checking the vibration of floors in Canada.
struct WGravityDesignSettings;

namespace VibrationMethod {
enum : int { None = -1, O86 = 0, Nbc = 1, Report = 3 };
}

// Replaces vibration methods that don't belong to the chosen edition of CSA O86. The standard has its own method since
// 2019; with older editions, that of the building code applies to sawn lumber.
void KeepVibrationToEdition(WGravityDesignSettings& settings);
