#pragma once
// Objects that the archive of a building needs. Whoever reads or writes the file lends them to the
// archive before it calls WStructure::Serialize.
#include "building/blocks/WStorey.h"
#include "building/structure/WStructure.h"
#include "platform/core/Archive.h"

struct StructureArchiving {
  GeneratedFaceLoads faceLoads;

  void LendTo(CArchive& archive) { archive.context.Lend(faceLoads); }
};
