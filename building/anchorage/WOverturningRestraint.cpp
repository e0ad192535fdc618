#include "building/anchorage/WOverturningRestraint.h"

#include "platform/core/Archive.h"

void WOverturningRestraint::Serialize(CArchive& archive) {
  archive& id& name;
}
