#include "common/connections/CMember.h"

#include "common/connections/ConnectionArchive.h"

RUNTIME_CLASS_IMPLEMENT(CMember, CObject, 1);
RUNTIME_CLASS_IMPLEMENT(CJoist, CMember, 1);
RUNTIME_CLASS_IMPLEMENT(CColumn, CMember, 1);
RUNTIME_CLASS_IMPLEMENT(CBeam, CMember, 1);
RUNTIME_CLASS_IMPLEMENT(CWoodMain, CMember, 1);
RUNTIME_CLASS_IMPLEMENT(CWoodSide, CMember, 1);
RUNTIME_CLASS_IMPLEMENT(CSteelSide, CMember, 1);

void CMember::Serialize(CArchive& archive) {
  for (size_t i = 0; i < valuesA.size(); ++i) {
    archive.As<uint16_t>(valuesA[i]);
    archive.As<uint16_t>(valuesB[i]);
  }
  archive& caption;
  ArchiveOwnedObjects(archive, loads);
  material.Serialize(archive);
}

CPointLoad& CMember::AddPointLoad() {
  return static_cast<CPointLoad&>(*loads.emplace_back(std::make_unique<CPointLoad>()));
}

CPointLoad* CMember::GetPointLoad() {
  return loads.empty() ? nullptr : dynamic_cast<CPointLoad*>(loads.front().get());
}

const CPointLoad* CMember::GetPointLoad() const {
  return const_cast<CMember*>(this)->GetPointLoad();
}
