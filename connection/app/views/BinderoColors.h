#pragma once
// The colours of everything that Bindero draws itself.
#include "platform/ui/DC.h"

namespace BinderoColor {
inline constexpr Color Paper = 0xffffff, Ink = 0x1f2933, Faint = 0x66717d, Rule = 0xc5ccd4;
inline constexpr Color Accent = 0x2a6ebb, AccentFill = 0xe8f0fa, Wood = 0xf3e3c3, Failure = 0xff0000;
}  // namespace BinderoColor
