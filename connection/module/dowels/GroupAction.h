#pragma once
// The group action factor Cg for a row of fasteners, TQR 11.3.6. Inches and pounds.

struct GroupActionRow {
  int count = 1;  // fasteners in the row
  float spacing = 0;
  float mainStiffness = 0, sideStiffness = 0;  // elastic modulus x area of each member: Em Am and Es As
  float slipModulus = 0;                       // gamma: lb per inch of slip of one fastener
};
// Returns the group action factor Cg, or 0 if the formula has no valid result for these values.
float GetGroupActionFactor(const GroupActionRow& row);

// True if a load at this angle to the grain (radians) acts more along the grain than across it. The group
// action factor is then calculated for two widths of wood, that of the whole member and that of the
// fastener group. The lower factor counts.
bool IsNearerToGrain(float angle);

inline constexpr float SteelModulusPsi = 29e6f;
float GetDowelSlipModulus(float D, bool woodToWood);
inline float GetShearPlateSlipModulus(bool fourInch) {
  return fourInch ? 500000 : 400000;
}
