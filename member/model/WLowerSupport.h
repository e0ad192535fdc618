#pragma once
// Canada: the support of a beam on which another member rests, if it is no farther from this member than the beam is
// deep. The beam is then compressed between both.

struct WLowerSupport {
  float length = 0, width = 0;  // along and across the beam; 0: as the bearing of the member

  bool operator==(const WLowerSupport&) const = default;
};
