#pragma once
// The methods of checking the vibration of floors in Canada.
struct WGravityDesignSettings;

namespace VibrationMethod {
enum : int { None = -1, O86 = 0, Nbc = 1, Report = 3 };
}

// O86 has a method of its own since 2019. With an older edition, this chooses among the others.
void KeepVibrationToEdition(WGravityDesignSettings& settings);
