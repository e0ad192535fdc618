#include "member/checks/shared/DeflectionLimits.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

namespace {

// A cantilever's deflection is compared with twice its length, or with a length that the edition sets.
float ForCantilever(float ratio, float edition, float length) {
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
    limits.live = ForCantilever(limits.live, customer.dimensionValue, geometry.length);
    limits.permanent = ForCantilever(limits.permanent, customer.dimensionValueA, geometry.length);
    limits.total = ForCantilever(limits.total, customer.dimensionValueB, geometry.length);
  }
  const auto allowed = [&](float ratio) { return ratio > 0 ? geometry.length / ratio : 0; };
  return {allowed(limits.live), allowed(limits.total), allowed(limits.permanent), limits.live, limits.total};
}

bool IgnoresDeflection(const DesignRun& run, int span) {
  return GetCustomer().cantileverOption && run.gravity.IgnoreCantileverDeflection &&
         run.member.spans[span].IsCantilever();
}
