#pragma once
// The group action factor Cg for a row of fasteners, TQR 11.3.6. Inches and pounds.

struct GroupActionRow {
  int count = 1;  // fasteners in the row
  float spacing = 0;
  float mainStiffness = 0, sideStiffness = 0;  // elastic modulus x area of each member: Em Am and Es As
  float slipModulus = 0;                       // gamma: lb per inch of slip of one fastener
};
// Returns Cg; 0 if the values permit no factor.
float GetGroupActionFactor(const GroupActionRow& row);

// True if a load at this angle to the grain (radians) acts more along the grain than across it. The whole section may
// then take part, and not only the wood within the group: the lower factor of both counts.
bool IsNearerToGrain(float angle);

inline constexpr float SteelModulusPsi = 29e6f;
float GetDowelSlipModulus(float D, bool woodToWood);
inline float GetShearPlateSlipModulus(bool fourInch) {
  return fourInch ? 500000 : 400000;
}
