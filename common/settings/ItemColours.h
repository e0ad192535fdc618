#pragma once
// The suite's colours by name. Code that decides what to draw uses the names, and the windows turn them into colours.

enum class ItemColour { White, Black, Grey, Red, Orange, Yellow, Green, Blue, Magenta, Teal, Olive, Cyan };
enum class Shade { Normal = 0, Light = 1, Bright = 2, Dark = 3 };  // colours that lack a shade are drawn as Normal
