#include "building/lateral/StoreyShare.h"

#include <cmath>

#include "building/lateral/ForceCase.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"

bool ResistsMoreThan35Percent(const WStructure& structure, const SeismicForces& forces,
                              const LayoutDesignSettings& settings, int level, int direction) {
  float base = forces.baseShear[direction].shear, storey = 0;
  for (size_t index = static_cast<size_t>(level - 1); index < forces.storeys.size(); ++index)
    storey += forces.storeys[index].directions[direction].force;
  for (const WLoad* load : structure.loads) {
    if (load->GetLoadType() != WLoadType::Seismic || load->GetOrigin() != WLoadOrigin::Entered) continue;
    const bool onLine = load->GetForceKind() == WForceKind::LineForce;
    // A face lies across the lines that resist its load.
    const int own = onLine ? GetDirection(load->GetLineOrientation()) : 1 - GetDirection(load->GetLineOrientation());
    if (own != direction) continue;
    const float force = std::abs(load->GetTotal()) / (onLine ? settings.seismicLoadFactor : 1);
    base += force;
    if (load->GetLevel() >= level) storey += force;
  }
  constexpr float share = 0.35f;
  return IsNearZero(base) || storey > share * base + DefaultTolerance;
}
