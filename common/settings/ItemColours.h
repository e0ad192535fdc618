#pragma once
// The colours of the suite by name: what decides about a drawing says them, and the windows turn them into colours.

enum class ItemColour { White, Black, Grey, Red, Orange, Yellow, Green, Blue, Magenta, Teal, Olive, Cyan };
enum class Shade { Normal = 0, Light = 1, Bright = 2, Dark = 3 };  // one that a colour has not is its normal one
