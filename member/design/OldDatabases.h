#pragma once
// What a design reports of a material from an older database: the numbers of these texts.

inline constexpr int LacksTrueModulusText = 7249, OldIJoistText = 7261;
