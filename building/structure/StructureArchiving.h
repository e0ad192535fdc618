#pragma once
// What the reader or writer of a building's file lends to the archive before WStructure::Serialize.
#include "building/blocks/WStorey.h"
#include "building/structure/WStructure.h"
#include "platform/core/Archive.h"

struct StructureArchiving {
  GeneratedFaceLoads faceLoads;

  void LendTo(CArchive& archive) { archive.context.Lend(faceLoads); }
};
