#pragma once
// Numbers of the texts that report materials from a database of an older version.

inline constexpr int LacksTrueModulusText = 7249, OldIJoistText = 7261;
