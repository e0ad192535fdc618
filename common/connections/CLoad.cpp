#include "common/connections/CLoad.h"

#include "common/connections/ConnectionArchive.h"

RUNTIME_CLASS_IMPLEMENT(CLoad, CObject, 1);
RUNTIME_CLASS_IMPLEMENT(CPointLoad, CLoad, 1);

void CLoad::Serialize(CArchive& archive) {
  archive& name;
  archive.As<uint16_t>(kind);
}

void CPointLoad::Serialize(CArchive& archive) {
  CLoad::Serialize(archive);
  for (float* value : {&force1, &force2, &value3}) ArchiveFinite(archive, *value);
  archive.As<uint16_t>(duration1);
  archive.As<uint16_t>(duration2);
}
