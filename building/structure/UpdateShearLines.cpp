#include "building/structure/UpdateShearLines.h"

#include "building/structure/SupportSearch.h"
#include "building/structure/TiedownRuns.h"
#include "common/edition/Program.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

void UpdateFaces(WStructure& structure) {
  for (WStorey& storey : structure.storeys) storey.BuildFaces(structure.walls);
  for (int i = 0; i < structure.blocks.GetSize(); ++i) {
    WStoreyArray& storeys = structure.blocks.GetAt(i)->storeys;
    storeys.SetBlockIndex(i);
    for (WStorey& storey : storeys) storey.BuildFaces(structure.walls);
  }
}

void NameWalls(WStructure& structure) {
  for (const WShearLine& line : structure.lines) {
    std::vector<int> walls = line.walls;
    std::stable_sort(walls.begin(), walls.end(), [&](int a, int b) {
      const WShearWall &first = *structure.walls.GetAt(a), &second = *structure.walls.GetAt(b);
      return std::pair(first.level, first.GetStart()) < std::pair(second.level, second.GetStart());
    });
    int level = 0, number = 0;
    for (int i : walls) {
      WShearWall& wall = *structure.walls.GetAt(i);
      number = wall.level == level ? number + 1 : 1;
      level = wall.level;
      wall.SetName(Format("%s-%d-%d", line.name, number, level));
    }
  }
}

void CollectLineMembers(WStructure& structure, const LayoutDesignSettings& settings) {
  const float near = ToInternalLength(25, Metric, Scale::Millimetre);
  for (WShearLine& line : structure.lines) {
    const int across = line.GetOrientation() == WLineOrientation::ConstantX ? 0 : 1;
    const auto isNear =
        MemberWhere::LiesInBand(across, line.GetConstant(), line.GetConstant() + settings.lineTolerance, near);
    line.beams = structure.beams.MatchIndices(isNear);
    line.columns = structure.columns.MatchIndices([&](const WMember& column) {
      const WLineOrientation leans = column.GetOrientation();
      const bool fits = leans == line.GetOrientation() || leans == WLineOrientation::Vertical;
      return isNear(column) && (fits || leans == WLineOrientation::None);
    });
  }
}

// Makes the outer walls of a basement foundation walls, which brace the building without panels. Without a basement
// these walls get back their former type. Walls that weren't shear walls are recognised by having no hold-downs.
static void FollowBasement(WStructure& structure) {
  for (WShearWall* wall : structure.walls) {
    const bool foundation = structure.bracingOption != 0 && wall->level == 1 && !wall->IsInterior();
    if (!foundation && wall->IsProprietary())
      wall->type =
          wall->holddownArrangement == HolddownArrangement::None ? WallType::NotShearWall : WallType::Segmented;
    if (foundation) wall->type = WallType::Proprietary;
    wall->bracing.excluded = foundation;
  }
}

void UpdateShearLines(WStructure& structure, const LayoutDesignSettings& settings) {
  if (IsForBracedWalls()) FollowBasement(structure);
  UpdateFaces(structure);
  structure.lines = FindShearLines(structure, settings);
  NameWalls(structure);
  CollectLineMembers(structure, settings);
  UpdateTiedownRuns(structure, settings);
  structure.DropUnusedPoints();
  UpdateFraming(structure);
}
