#pragma once
// Canada: the support of a beam on which a member rests, if it is near: no farther from the member than the beam is
// deep. The beam is then compressed between the member and this support.

struct WLowerSupport {
  float length = 0, width = 0;  // along and across the beam; 0: as the bearing of the member

  bool operator==(const WLowerSupport&) const = default;
};
