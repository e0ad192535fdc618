#include "member/checks/shared/DeflectionLimits.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

namespace {

// A cantilever has the user's own ratio, or a deflection that the edition sets; else it counts twice its length.
float ForCantilever(float ratio, float own, float edition, float length) {
  if (own > 0) return own;
  return edition > 0 ? length / ToInternalLength(edition, Imperial, Scale::Inch) : ratio / 2;
}

}  // namespace

AllowedDeflections GetAllowedDeflections(const DesignRun& run, int entry, int span) {
  const CustomerOptions& customer = GetCustomer();
  const DesignSpan& geometry = run.member.spans[span];
  DeflectionLimits limits = run.member.deflection;
  if (customer.altDeflectionLimits && run.Combination(entry).isMovingLoadPosition) {
    limits.live = customer.altDeflectionLimitA;
    limits.total = customer.altDeflectionLimitB;
  }
  if (geometry.IsCantilever()) {
    limits.live = ForCantilever(limits.live, limits.cantileverLive, customer.dimensionValue, geometry.length);
    limits.permanent =
        ForCantilever(limits.permanent, limits.cantileverPermanent, customer.dimensionValueA, geometry.length);
    limits.total = ForCantilever(limits.total, limits.cantileverTotal, customer.dimensionValueB, geometry.length);
  }
  const auto allowed = [&](float ratio) { return ratio > 0 ? geometry.length / ratio : 0; };
  return {allowed(limits.live), allowed(limits.total), allowed(limits.permanent), limits.live, limits.total};
}

bool IgnoresDeflection(const DesignRun& run, int span) {
  return GetCustomer().cantileverOption && run.gravity.IgnoreCantileverDeflection &&
         run.member.spans[span].IsCantilever();
}
