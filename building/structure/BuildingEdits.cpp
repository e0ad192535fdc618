#include "building/structure/BuildingEdits.h"

#include "building/structure/UpdateShearLines.h"

void FitBlocksToWalls(WStructure& structure) {
  UpdateFaces(structure);
  const bool linked = structure.blocks.AreAllLinked();
  for (WBlock* block : structure.blocks) {
    const WBlock before = *block;
    structure.blocks.UpdateGeometry(*block, true);
    if (linked && !structure.blocks.AreAllLinked()) *block = before;
  }
}

namespace {

void MoveLine(WLine& line, const WPoint& offset) {
  if (line.GetSharedPoints()) return;
  if (line.HasEndPoints()) {
    line.SetPoint1(line.GetPoint1() + offset);
    line.SetPoint2(line.GetPoint2() + offset);
    return;
  }
  const WLineOrientation orientation = line.GetOrientation();
  if (orientation != WLineOrientation::ConstantX && orientation != WLineOrientation::ConstantY) return;
  const bool alongX = orientation == WLineOrientation::ConstantY;
  const float along = alongX ? offset.x : offset.y, across = alongX ? offset.y : offset.x;
  line.Set(orientation, line.GetConstant() + across, line.GetStart() + along, line.GetEnd() + along);
}

void MoveOwnPoints(WPolygon& polygon, const WPoint& offset) {
  if (polygon.IsShared()) return;
  for (int i = 0; i < polygon.GetVertexCount(); ++i) *polygon.GetPoint(i) += offset;
}

}  // namespace

void MoveBuilding(WStructure& structure, const WPoint& offset) {
  const WPoint inPlan = offset.InPlan();
  for (WPoint& point : structure.points) point += inPlan;
  MoveOwnPoints(structure.outline, inPlan);
  for (WBlock* block : structure.blocks) {
    MoveOwnPoints(*block, inPlan);
    for (WRoofPanel& panel : block->panels) MoveOwnPoints(panel, inPlan);
  }
  for (WDiaphragm* area : structure.joistAreas) MoveOwnPoints(*area, inPlan);
  for (WMemberArray* members : {&structure.beams, &structure.columns})
    for (WMember* member : *members) MoveLine(*member, inPlan);
  for (WLoad* load : structure.loads) {
    MoveOwnPoints(*load, inPlan);
    MoveLine(load->GetLine(), inPlan);
  }
  for (WShearWall* wall : structure.walls)
    if (wall->pinnedLine && wall->GetPoint(3))
      *wall->pinnedLine += wall->GetOrientation() == WLineOrientation::ConstantX ? inPlan.x : inPlan.y;
}
