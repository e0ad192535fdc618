#pragma once
// The seismic force of the whole building and its storeys, with every value between. Stored units, seconds.
#include <array>
#include <vector>

struct SeismicBaseShear {  // of one direction
  bool computed = false;
  float weight = 0;                // W
  float period = 0;                // T as used
  float approximatePeriod = 0;     // Ta
  float enteredPeriod = 0;         // 0: none
  float periodLimit = 0;           // Cu Ta; NBC: its multiple of Ta
  float importance = 1;            // Ie
  float reduction = 1;             // R, or Rd
  float overstrength = 1;          // Omega0, or Ro
  float deflectionFactor = 1;      // Cd
  float sds = 0, sd1 = 0, s1 = 0;  // US; SDS as used
  float unlimitedSds = 0;
  bool sdsLimited = false;                        // by the rule for short regular buildings
  float calculated = 0, greatest = 0, least = 0;  // Cs by SDS, its upper and lower limit; NBC: the same of V / W
  float spectral = 0;                             // NBC: S(T)
  float higherModes = 1;                          // NBC: Mv
  float coefficient = 0;                          // V / W
  float shear = 0;                                // V
  float topForce = 0;                             // NBC 2010: Ft
};

struct StoreySeismicForces {  // of one level
  float weight = 0;           // w
  float height = 0;           // above the base
  struct Direction {
    float exponent = 1;     // k
    float share = 0;        // of V
    float force = 0;        // F
    float overturning = 1;  // Jx
  };
  std::array<Direction, 2> directions;
};

struct SeismicForces {
  std::array<SeismicBaseShear, 2> baseShear;  // [direction]
  std::vector<StoreySeismicForces> storeys;   // [level - 1]
};
