#include "memberapp/document/CantileverLimits.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/settings/DefaultSettings.h"
#include "platform/core/Archive.h"

namespace {

auto& LimitOf(auto& defaults, int row) {
  return defaults.DeflectionLimits[row][DeflectionLimitColumn::Cantilever];
}

}  // namespace

CantileverLimits CantileverLimits::Of(const WLDefaultSettings& defaults) {
  using namespace DeflectionLimitRow;
  return {LimitOf(defaults, Live), LimitOf(defaults, Permanent), LimitOf(defaults, Total)};
}

void CantileverLimits::PutInto(WLDefaultSettings& defaults) const {
  using namespace DeflectionLimitRow;
  LimitOf(defaults, Live) = live;
  LimitOf(defaults, Permanent) = permanent;
  LimitOf(defaults, Total) = total;
}

void SerializeCantileverLimits(CArchive& archive, int fileVersion, std::optional<CantileverLimits>& limits) {
  const int since = GetEdition().cantileverLimitsSinceVersion;
  if (since == 0 || fileVersion < since) return;
  if (!limits) limits = CantileverLimits::Of(WLDefaultSettings());
  for (float* limit : {&limits->live, &limits->permanent, &limits->total}) {
    float& value = *limit;
    archive& value;
    if (!std::isfinite(value) || value < -1)
      throw ArchiveError(ArchiveError::Cause::BadValue, "a deflection limit is impossible");
  }
}
