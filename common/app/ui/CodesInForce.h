#pragma once
#include <string>

struct WGravityDesignSettings;

// The editions of codes and standards that a program designs to, by its settings. Years that do not matter in the
// running country are 0.
struct CodesInForce {
  int o86 = 0, nbc = 0;
  int tqr = 0, ibc = 0, asce = 0;

  CodesInForce() = default;  // for a program with other settings to fill
  explicit CodesInForce(const WGravityDesignSettings* settings);
};

bool IsLayoutProgram();  // one that designs the walls of buildings
// "Conforms to", and the codes, one a line.
std::string GetConformanceText(const CodesInForce& codes);
// The note behind the welcome box: all codes, standards and handbooks that the design rests on.
std::string GetBuildingCodesText(const CodesInForce& codes);
