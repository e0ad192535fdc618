#include "member/checks/shared/DeflectionLimits.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/DesignedJoist.h"

namespace {

// Returns x of the deflection limit L/x for a cantilever: the value `own` that the user entered, or
// else the value that follows from the greatest deflection `edition`, in inches. If both are 0, returns
// half of `ratio`, the value for other spans.
float ForCantilever(float ratio, float own, float edition, float length) {
  if (own > 0) return own;
  return edition > 0 ? length / ToInternalLength(edition, Imperial, Scale::Inch) : ratio / 2;
}

// True if a glued floor on joists has a stricter live load limit than the bare joist. Its total
// deflection is then limited to L/240 or less.
bool HasGluedFloorLimits(const DesignRun& run, float liveLimit) {
  const DesignedJoist* joist = run.member.joist.get();
  return joist && joist->floor && joist->floor->subfloor.fastening == PanelAttachment::NailedAndGlued &&
         !joist->header && liveLimit > BareJoistLimit;
}

}  // namespace

AllowedDeflections GetAllowedDeflections(const DesignRun& run, const Candidate& candidate, int entry, int span) {
  const CustomerOptions& customer = GetEdition();
  const DesignSpan& geometry = run.member.spans[span];
  DeflectionLimits limits = run.member.deflection;
  if (customer.ownConcentratedLoadLimits && run.Combination(entry).isMovingLoadPosition) {
    limits.live = customer.concentratedLoadLimitLive;
    limits.total = customer.concentratedLoadLimitTotal;
  }
  constexpr float gluedFloorTotal = 240;
  float bare = HasBareJoistLimit(run.member.service.usage, candidate.material.materialType) ? BareJoistLimit : 0;
  if (bare > 0 && HasGluedFloorLimits(run, limits.live)) limits.total = std::max(limits.total, gluedFloorTotal);
  float absolute = std::max(limits.absolute.value_or(0), 0.0f);
  if (geometry.IsCantilever()) {
    if (const float own = limits.cantileverAbsolute; own > 0) absolute = absolute > 0 ? std::min(absolute, own) : own;
    if (bare > 0) bare = ForCantilever(bare, limits.cantileverLive, customer.cantileverLimitLive, geometry.length);
    limits.live = ForCantilever(limits.live, limits.cantileverLive, customer.cantileverLimitLive, geometry.length);
    limits.permanent =
        ForCantilever(limits.permanent, limits.cantileverPermanent, customer.cantileverLimitPermanent, geometry.length);
    limits.total = ForCantilever(limits.total, limits.cantileverTotal, customer.cantileverLimitTotal, geometry.length);
  }
  const auto allowed = [&](float ratio) { return ratio > 0 ? geometry.length / ratio : 0; };
  return {allowed(limits.live),
          allowed(limits.total),
          allowed(limits.permanent),
          limits.live,
          limits.total,
          allowed(bare),
          absolute};
}

bool IgnoresDeflection(const DesignRun& run, int span) {
  return GetEdition().offersIgnoringCantilevers && run.gravity.IgnoreCantileverDeflection &&
         run.member.spans[span].IsCantilever();
}
