#pragma once
#include <string>

struct WGravityDesignSettings;

// The editions of codes and standards that a program follows, depending on its settings. Years of
// codes that don't apply in this country are 0.
struct CodesInForce {
  int o86 = 0, nbc = 0;
  int tqr = 0, ibc = 0, asce = 0;

  CodesInForce() = default;  // for programs without WGravityDesignSettings, which set the years themselves
  explicit CodesInForce(const WGravityDesignSettings* settings);
};

bool IsLayoutProgram();  // true for programs that design the walls of buildings
// Returns a text with all codes, each on a line.
std::string GetConformanceText(const CodesInForce& codes);
// Returns the text that the welcome box opens: all codes, standards and handbooks that the design is based on.
std::string GetBuildingCodesText(const CodesInForce& codes);
