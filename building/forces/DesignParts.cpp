// Decides which forces each wall is designed for, and sets the construction that its design starts from.
#include <cmath>

#include "building/forces/ForceSteps.h"
#include "common/units/UnitConversion.h"

namespace {
DesignParts Combine(bool shear, bool outOfPlane) {
  if (shear) return outOfPlane ? DesignParts::Both : DesignParts::Shear;
  return outOfPlane ? DesignParts::OutOfPlane : DesignParts::None;
}
}  // namespace

void AssignDesignParts(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  // Rounding leaves tiny forces in lines perpendicular to the load on a rigid diaphragm.
  const float rounding = ToInternalForce(0.1f, Imperial, Scale::Pound);
  // Walls that follow prescriptive bracing rules are designed once, without forces.
  const bool braced = run.input.program == ProgramId::Strutwell && diaphragm == WDiaphragmMode::Flexible;
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    LineLevelResults& results = run.At(line, level);
    // True if wind presses on the walls or pulls at them.
    const bool hasWind = results.claddingPressure[1] != std::array<float, 2>{};
    for (int index : run.GetWalls(line, level)) {
      const WShearWall& wall = *run.structure.walls.GetAt(index);
      if (!wall.IsShearWall()) {
        run.results.walls[index].cladding.parts = Combine(false, hasWind && !wall.IsInterior());
        continue;
      }
      for (DesignRow row : DesignRows) {
        const bool hasForce =
            std::abs(results.force(row, diaphragm)) > rounding || (braced && row == DesignRow::SeismicSide1);
        run.results.walls[index].designs(row, diaphragm).parts =
            Combine(hasForce, !IsSeismic(row) && hasWind && !wall.IsInterior());
      }
    }
  }
}

void PrepareDesignCopies(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (wall.level != level) continue;
    WallResults& results = run.results.walls[index];
    for (DesignRow row : DesignRows) results.designs(row, diaphragm).construction = GetConstruction(wall);
    results.cladding.construction = GetConstruction(wall);
  }
}
