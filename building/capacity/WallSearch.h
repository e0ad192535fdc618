#pragma once
// Chooses what the user left open of a wall: the first construction that suffices, from light to heavy.
#include "building/capacity/WallCheck.h"

// The strongest one where none suffices. The verdict of `check` is that of the construction handed back.
WallConstruction FindConstruction(WallCheck& check, const WallConstruction& entered,
                                  const LayoutDesignSettings& settings);
