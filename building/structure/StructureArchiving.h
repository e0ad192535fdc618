#pragma once
// What the reader or writer of a building's file lends to the archive before WStructure::Serialize.
#include "building/blocks/WStorey.h"
#include "building/structure/WStructure.h"
#include "platform/core/Archive.h"

// Products that a building takes where its file has none.
struct DefaultProducts {
  WHolddown holddown;
  WTiedownComponents tiedown;
};

struct StructureArchiving {
  DefaultProducts products;
  GeneratedFaceLoads faceLoads;

  void LendTo(CArchive& archive) {
    archive.context.Lend(products);
    archive.context.Lend(faceLoads);
  }
};
