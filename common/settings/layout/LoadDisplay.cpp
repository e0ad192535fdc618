#include "common/settings/layout/LoadDisplay.h"

#include <initializer_list>

namespace {

using enum LoadOption;

void SwitchOff(Switches<LoadOption, 32>& options, std::initializer_list<LoadOption> off) {
  for (LoadOption option : off) options[option] = false;
}

}  // namespace

LoadDisplay::LoadDisplay() {
  SwitchOff(options[Plan], {RigidDiaphragm, FromNorthEast, Seismic, Governing, HolddownParts, DragStruts,
                            DeflectionLevel, Masses, FromSouthEast, FromNorthWest, LowRiseNorthSouth, LowRiseEastWest,
                            Minimum, DiaphragmForces, CollectorForces, Partial});
  SwitchOff(options[Elevation], {RigidDiaphragm, FromNorthEast, Seismic, Governing, CombinedHolddowns, DeflectionLevel,
                                 FromSouthEast, FromNorthWest, CollectorForces});
  SwitchOff(options[Results], {Governing, DeflectionLevel});
}
