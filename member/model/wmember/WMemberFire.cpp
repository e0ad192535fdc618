// Finds which sides of a member are exposed to fire.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "member/model/Membrane.h"

// True for walls and joists in Canada: a membrane protects them, and the user chooses the exposed sides.
bool WMember::AllowsMembraneProtection() const {
  return IsCanada() && GetEdition().fireMembranes && (IsWallStud() || IsJoist());
}

void WMember::UpdateFireSides() {
  auto& exposed = data.fireDesign.exposed;
  if (std::ranges::count(exposed, true) == data.fireDesign.exposedSides || AllowsMembraneProtection()) return;
  const bool onItsSide = GetSideInSection(*this, FireSide::Bottom) == FireSide::Right;
  const bool flat = onItsSide || (GetSection() && GetSection()->b > GetSection()->d);
  const auto set = [&](bool bottom, bool top, bool right, bool left) { exposed = {bottom, top, right, left}; };
  switch (data.fireDesign.exposedSides) {
    case 0: return set(false, false, false, false);
    case 1: return set(!onItsSide, false, onItsSide, false);
    case 3: return flat ? set(true, true, true, false) : set(true, false, true, true);
    case 4: return set(true, true, true, true);
    default: return;  // two sides: the user chooses them
  }
}
