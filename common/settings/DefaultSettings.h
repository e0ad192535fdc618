#pragma once
// The deflection limits of new members.
#include <array>

#include "common/edition/DeflectionLimitTable.h"

class Profile;

// Rows and columns of the table of deflection limits. In the row Absolute, a limit is a length in stored units. In the
// other rows, it is the x of L/x. 0: no limit, -1: the edition doesn't offer the limit.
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

// Deflection limits of cantilevers, by DeflectionLimitRow. Only one edition has
// such limits, and its documents store them.
using CantileverLimits = std::array<float, 4>;

struct WLDefaultSettings {
  WLDefaultSettings();  // sets the limits of the running edition

  DeflectionLimitTable DeflectionLimits;
  bool RoofBeamWithCeiling = false;

  CantileverLimits GetCantileverLimits() const;
  void SetCantileverLimits(const CantileverLimits& limits);
  bool operator==(const WLDefaultSettings&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
