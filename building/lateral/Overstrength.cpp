#include "building/lateral/Overstrength.h"

float GetOverstrengthFactor(FrameSystem system, WDiaphragmMode diaphragm) {
  const float factor = system == FrameSystem::BearingWall ? 3 : 2.5f;
  return diaphragm == WDiaphragmMode::Rigid ? factor : factor - 0.5f;  // note b
}
