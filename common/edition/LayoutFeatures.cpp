#include "common/edition/LayoutFeatures.h"

#include "common/edition/Program.h"
#include "common/units/Units.h"

namespace {

void ApplyPavrel(LayoutFeatures& features) {
  features.designsEachWall = features.standardMembers = features.design = features.designInput = false;
  features.fullRun = features.filtersLoads = features.holddowns = features.interiorOpenings = false;
  features.exteriorOpenings = !IsCanada();
  features.torsionLog = features.elevationPage = false;
  features.levelsPerBlock = true;
  features.seventhLoadKind = features.upliftByBlock = features.masses = true;
}

}  // namespace

LayoutFeatures GetLayoutFeatures() {
  LayoutFeatures features;
  features.designsEachWall = !IsSecondUSRegion();
  features.escalatesHolddowns = IsCanada();
  switch (GetProgramId()) {
    case ProgramId::ShearWalls:
      features.framing = true;
      features.extendedLevels = false;
      break;
    case ProgramId::Pavrel:
      ApplyPavrel(features);
      features.extendedLevels = false;
      break;
    case ProgramId::Strutwell: features.holddowns = features.extendedLevels = false; break;
    default: break;
  }
  return features;
}
