#pragma once
// The deflection limits of new members.
#include <array>

#include "common/edition/DeflectionLimitTable.h"

class Profile;

// x of L/x, by row and column; the absolute limit is a stored length. 0: none, -1: not offered.
namespace DeflectionLimitRow {
enum : int { Live, Total, Permanent, Absolute };
}
namespace DeflectionLimitColumn {
enum : int {
  Column,
  WallStud,
  Beam,
  FloorJoist,
  RoofJoist,
  FloorIJoist,
  RoofIJoist,
  Cantilever,
  FloorPanel,
  RoofPanel,
  WallPanel,
  RoofBeam
};
}

// Deflection limits of cantilevers, by row. Only one edition has them, and its documents store their own.
using CantileverLimits = std::array<float, 4>;

struct WLDefaultSettings {
  WLDefaultSettings();  // the table of the running edition

  DeflectionLimitTable DeflectionLimits;
  bool RoofBeamWithCeiling = false;

  CantileverLimits GetCantileverLimits() const;
  void SetCantileverLimits(const CantileverLimits& limits);
  bool operator==(const WLDefaultSettings&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
