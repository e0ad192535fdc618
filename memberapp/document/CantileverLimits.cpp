#include "memberapp/document/CantileverLimits.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "platform/core/Archive.h"

namespace {

void SerializeLimits(CArchive& archive, CantileverLimits& limits, std::initializer_list<int> rows) {
  for (const int row : rows) {
    float& value = limits[row];
    archive& value;
    if (!std::isfinite(value) || value < -1)
      throw ArchiveError(ArchiveError::Cause::BadValue,
                         "The file is damaged: the deflection limit of a cantilever is impossible.");
  }
}

}  // namespace

using namespace DeflectionLimitRow;

void SerializePackedLimits(CArchive& archive, int fileVersion, CantileverLimits& limits) {
  const int since = GetEdition().cantileverLimitsSinceVersion;
  if (since != 0 && fileVersion >= since) SerializeLimits(archive, limits, {Live, Permanent, Total});
}

void SerializeLimitsAtEnd(CArchive& archive, CantileverLimits& limits) {
  const bool hasThem = archive.IsStoring() || archive.GetRemaining() > 0;
  if (GetEdition().cantileverLimitsSinceVersion && hasThem)
    SerializeLimits(archive, limits, {Live, Total, Permanent, Absolute});
}
