// The forces on the walls of an elevation.
#include <algorithm>
#include <cmath>

#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/LoadSymbols.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle ForceStyle{Red, Shade::Dark}, FailsStyle{Red};

// At the feet of the walls: up where the force lifts them. The text stands over the piece that they hold.
void ShowHolddowns(const ElevationScene& scene, ShownPicture& picture) {
  const int axis = scene.shown.GetAlongAxis();
  for (const HolddownResult& holddown : scene.input.results->holddowns) {
    if (!std::ranges::count(scene.shown.walls, holddown.wall)) continue;
    if (holddown.opening >= 0 && !scene.Shows(ElevationSwitch::JambForces)) continue;
    if (!IsShownHolddown(scene.input, LoadDisplay::Elevation, holddown)) continue;
    const WShearWall& wall = scene.GetWall(holddown.wall);
    const WPoint at = scene.Place(WPoint(holddown.x, holddown.y)[axis], wall.GetBaseElevation());
    const ItemStyle style = HasFailed(holddown) ? FailsStyle : ForceStyle;
    const bool down = holddown.total < 0;
    picture.Add(ShownArrow{.item = ShownItem::Load,
                           .index = holddown.wall,
                           .from = at,
                           .to = at,
                           .headFrom = !down && holddown.product != -2 ? ArrowHead::Plate : ArrowHead::None,
                           .style = style,
                           .offsetFrom = {0, down ? 1.8f : 0.0f},
                           .offsetTo = {0, down ? 0.0f : 1.8f}});
    picture.Add(ShownText{.item = ShownItem::Load,
                          .index = holddown.wall,
                          .text = DescribeHolddown(scene.input, LoadDisplay::Elevation, holddown),
                          .anchor = at,
                          .side = IsAtPieceStart(holddown) ? TextSide::Right : TextSide::Left,
                          .style = style,
                          .offset = {0, 1}});
  }
}

// At the top of the walls, beside their ends and openings.
void ShowDragStruts(const ElevationScene& scene, ShownPicture& picture) {
  if (!scene.Shows(LoadOption::DragStruts)) return;
  for (const DragStrutResult& strut : scene.input.results->dragStruts) {
    if (!std::ranges::count(scene.shown.walls, strut.wall)) continue;
    const ShownCase shown = scene.GetCase(strut.level);
    const float force = strut.force[static_cast<size_t>(shown.row)];
    if (strut.diaphragm != shown.diaphragm || IsNearZero(force)) continue;
    const WShearWall& wall = scene.GetWall(strut.wall);
    const WPoint at = scene.Place(WPoint(strut.x, strut.y)[scene.shown.GetAlongAxis()],
                                  wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower));
    const float reach = force > 0 ? 1.2f : -1.2f;
    picture.Add(ShownArrow{.item = ShownItem::Load,
                           .index = strut.wall,
                           .from = at,
                           .to = at,
                           .headFrom = ArrowHead::Dot,
                           .style = ForceStyle,
                           .offsetTo = {reach, 0}});
    picture.Add(ShownText{.item = ShownItem::Load,
                          .index = strut.wall,
                          .text = Trim(FormatForce(std::abs(force), {.precision = IsMetric() ? 2 : 0})),
                          .anchor = at,
                          .side = TextSide::Below,
                          .style = ForceStyle,
                          .offset = {reach / 2, -0.2f}});
  }
}

// US: seismic forces across the walls of the line.
void ShowOutOfPlaneForces(const ElevationScene& scene, ShownPicture& picture) {
  if (!IsUSA() || scene.shown.line < 0 || !scene.Shows(LoadOption::Seismic) || scene.shown.walls.empty()) return;
  const int axis = scene.shown.GetAlongAxis();
  float end = -1e10f;
  for (const int wall : scene.shown.walls) end = std::max(end, scene.GetWall(wall).GetEnd());
  for (int level = scene.shown.firstLevel; level <= scene.shown.lastLevel; ++level) {
    const LineLevelResults& results = scene.input.results->At(scene.shown.line, level);
    const ShownCase shown = scene.GetCase(level);
    const float anchorage = results.anchorageForce(shown.row, shown.diaphragm);
    const float wall = results.outOfPlaneForce(shown.row, shown.diaphragm);
    if (IsNearZero(anchorage) && IsNearZero(wall)) continue;
    const NumberStyle style{.precision = 1};
    const WStorey& storey = scene.GetStructure().GetStorey(level);
    WPoint at = scene.Place(end, storey.elevation + storey.height / 2);
    at[axis] = end;
    picture.Add(ShownText{.item = ShownItem::Load,
                          .text = "Factored\nout-of-plane\nforce Fp (" + GetForcePerLengthUnitLabel() +
                                  ")\nAnchorage: " + Trim(FormatForcePerLength(anchorage, style)) +
                                  "\nWall: " + Trim(FormatForcePerLength(wall, style)),
                          .anchor = at,
                          .side = TextSide::Right,
                          .style = FailsStyle,
                          .offset = {1, 0},
                          .needed = true});
  }
}

}  // namespace

void ShowElevationForces(const ElevationScene& scene, ShownPicture& picture) {
  const BuildingDesignResults* results = scene.input.results;
  if (!results) return;
  const std::vector<int>* only = scene.shown.ofPicked ? &scene.shown.walls : nullptr;
  const auto show = [&](const WLoadArray& loads, int first, int last, WFaceIndex face = WFaceIndex::South) {
    if (!loads.IsEmpty())
      ShowLoadsInElevation(scene.input, scene.shown,
                           {.loads = loads, .face = face, .firstLevel = first, .lastLevel = last, .walls = only},
                           picture);
  };
  const RunLoads& loads = results->loads;
  for (const int index : scene.shown.walls) {
    const WShearWall& wall = scene.GetWall(index);
    const RunLoads::Wall& ofWall = loads.walls.at(index);
    show(ofWall.forces, wall.level, wall.level);
    show(scene.Shows(LoadOption::CombinedHolddowns) ? ofWall.vertical : ofWall.gravity, wall.level, wall.level);
    for (const RunLoads::Opening& opening : ofWall.openings) {
      show(opening.gravity, wall.level, wall.level);
      show(opening.transfer, wall.level, wall.level);
    }
    if (const WFaceIndex face = wall.GetStoreyWallIndex(); face != WFaceIndex::None)
      show(loads.GetFace(wall.level, face).all, wall.level, wall.level, face);
  }
  if (scene.shown.line >= 0)
    show(loads.lines.at(scene.shown.line).forces, scene.shown.firstLevel, scene.shown.lastLevel);
  ShowHolddowns(scene, picture);
  ShowDragStruts(scene, picture);
  ShowOutOfPlaneForces(scene, picture);
}
