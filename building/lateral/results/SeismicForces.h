#pragma once
// The seismic forces on a building and its storeys, with all intermediate values. Stored units, seconds.
#include <array>
#include <vector>

struct SeismicBaseShear {  // the base shear in one direction
  bool computed = false;
  float weight = 0;             // W
  float period = 0;             // T, the period that the base shear is calculated with
  float approximatePeriod = 0;  // Ta
  float enteredPeriod = 0;      // 0: none
  float periodLimit = 0;        // Cu Ta; NBC: the permitted multiple of Ta
  float importance = 1;         // Ie
  float reduction = 1;          // R, or Rd
  float overstrength = 1;       // Omega0, or Ro

  // Base shear coefficients: shares of the weight of the building.
  float calculated = 0, greatest = 0, least = 0;  // Cs by SDS (NBC: by S(T)), its upper and its lower limit
  float coefficient = 0;                          // the coefficient that governs
  float shear = 0;                                // V
  float topForce = 0;                             // Ft, NBC and UBC

  // Values for ASCE 7.
  float ss = 0, s1 = 0, sds = 0, sd1 = 0;  // `sds`: the value used, which may be limited
  float unlimitedSds = 0;
  bool sdsLimited = false;           // lowered by the rule for short regular buildings
  bool torsionForbidsLimit = false;  // SDS would be limited if the user hadn't entered torsional irregularity
  // ASCE 7 11.4.8, soft soil without a site-specific study: for periods up to 1.5 Ts the coefficient Cs has no upper
  // limit, and for longer periods this limit is raised to 1.5 times its value.
  bool softSoil = false, softSoilLongPeriod = false;

  // Values for the NBC.
  float siteCoefficient = 0;                  // F(T), NBC 2015
  float spectral = 0;                         // S(T)
  float shortSpectral = 0, halfSpectral = 0;  // S(0.2), S(0.5)
  float longSpectral = 0;                     // S(2.0)
  float higherModes = 1;                      // Mv
  float overturning = 1;                      // J at the base
  bool raisedForPeriod = false;               // `calculated` is 1.2 times higher, as the entered period exceeds Ta
  bool limited = true;                        // true: the upper limit of the base shear applies
};

struct StoreySeismicForces {  // the seismic forces of one level
  float weight = 0;           // w, the seismic weight
  float height = 0;           // height of the level above the base
  struct Direction {
    float exponent = 1;     // k
    float share = 0;        // share of V
    float force = 0;        // F
    float overturning = 1;  // Jx, which reduces the overturning moment
  };
  std::array<Direction, 2> directions;
};

struct SeismicForces {
  float height = 0;                           // hn: height of the building above its base
  int category = 0;                           // ASCE 7: 0 to 5 for A to F; NBC from 2020: 1 to 4
  std::array<SeismicBaseShear, 2> baseShear;  // [direction]
  std::vector<StoreySeismicForces> storeys;   // [level - 1]
};
