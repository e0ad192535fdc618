#pragma once
// The gust factor of flexible buildings by the dynamic procedure of NBC 4.1.7.8. Units: metres, seconds.

struct GustInput {
  float pressure = 0;  // Iw q, kPa
  int exposure = 0;    // 0 open, 1 rough terrain
  float height = 0, width = 0;
  float frequency = 1, damping = 0.01f;  // lowest natural frequency in Hz; damping ratio beta
};

// The steps of the calculation, each with its symbol in the code.
struct DynamicGust {
  float height = 0, width = 0;           // H, w
  float reference = 0, top = 0;          // mean wind speeds at 10 m in open terrain, and at the top of the building
  float exposure = 0;                    // CeH
  float terrain = 0;                     // K
  float background = 0;                  // B
  float size = 0, energy = 0;            // s, F
  float variation = 0;                   // sigma / mu
  float rate = 0, peak = 0, factor = 0;  // v, gp, Cg
};

float GetDynamicExposure(int exposure, float height);  // returns Ce
DynamicGust ComputeDynamicGust(const GustInput& input);
