#pragma once
// Codes for the supports of a member and its loaded face. Files store their numbers.

enum class Cantilevers : int { None = 0, First = 1, Last = 2, Both = 3 };
constexpr bool HasFirst(Cantilevers cantilevers) {
  return cantilevers == Cantilevers::First || cantilevers == Cantilevers::Both;
}
constexpr bool HasLast(Cantilevers cantilevers) {
  return cantilevers == Cantilevers::Last || cantilevers == Cantilevers::Both;
}

enum class EndConditions : int { Pinned = 0, FixedBase = 1, FixedBaseFreeTop = 2 };
enum class LoadedFace : int { Width = 0, Depth = 1 };  // Depth: bending about the weak axis
