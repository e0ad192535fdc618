#pragma once
// The gust factor of flexible buildings by the dynamic procedure of NBC 4.1.7.8. Units: metres, seconds.

struct GustInput {
  float pressure = 0;  // velocity pressure with importance factor, Iw q, in kPa
  int exposure = 0;    // 0 open, 1 rough terrain
  float height = 0, width = 0;
  float frequency = 1, damping = 0.01f;  // lowest natural frequency in Hz; damping ratio beta
};

// The steps of the calculation, each with its symbol in the code.
struct DynamicGust {
  float height = 0, width = 0;           // H and w of the building
  float reference = 0, top = 0;          // mean wind speeds at 10 m in open terrain, and at the top of the building
  float exposure = 0;                    // exposure factor CeH at the top of the building
  float terrain = 0;                     // factor K for the roughness of the terrain
  float background = 0;                  // background turbulence factor B
  float size = 0, energy = 0;            // size reduction factor s, gust energy ratio F
  float variation = 0;                   // coefficient of variation sigma / mu
  float rate = 0, peak = 0, factor = 0;  // fluctuation rate v in 1/s, peak factor gp, gust factor Cg
};

float GetDynamicExposure(int exposure, float height);  // returns the exposure factor Ce at this height
DynamicGust ComputeDynamicGust(const GustInput& input);
