// Shows continuous tie-down rods in an elevation: the studs next to them, and the rods, nuts,
// washers and plates, which are enlarged by half.
#include <algorithm>

#include "building/structure/Restraints.h"
#include "building/structure/TiedownRuns.h"
#include "common/units/Lengths.h"
#include "layoutapp/drawing/ElevationDrawing.h"

namespace {

using enum ItemColour;

constexpr ItemStyle Steel{Black}, Wood{Black};
// Steel parts are drawn larger by the factor `Enlarged`. In inches: the depth of the block that a rod ends on, and the
// diameter of a rod for which no product is known.
constexpr float Enlarged = 1.5f, BlockDepth = 6, LeastRod = 0.625f;

class RodShower {
 public:
  RodShower(const ElevationScene& scene, const WTiedownSystem& run, ShownPicture& picture)
      : scene_(scene), structure_(scene.GetStructure()), run_(run), picture_(picture) {}

  void Show() {
    for (int level = run_.bottomFloor; level <= run_.topFloor; ++level) {
      const WTiedownConfiguration* held = GetConfiguration(structure_, run_, level);
      if (!held || run_.FindFloor(level)->wall < 0) continue;
      const Floor floor = Describe(level, *held);
      if (!IsShown(level)) {
        below_ = floor;
        continue;
      }
      if (IsHeld(level)) ShowStuds(floor);
      ShowRod(floor);
      if (IsHeld(level)) ShowPlate(floor);
      if (level == run_.bottomFloor) ShowLowerEnd(floor);
      below_ = floor;
    }
  }

 private:
  struct Floor {
    const WTiedownConfiguration* held = nullptr;
    TiedownGeometry place;
    RodHardware hardware;
    const WTiedownComponents* components = nullptr;
    float diameter = 0;
    float stud = 0, bottom = 0, top = 0;  // width of a stud, and elevations of the wall's bottom and top
    float rodTop = 0, rodBottom = 0;
    bool endsBelowTop = false;  // the rod ends on a block between the studs
  };

  bool IsShown(int level) const { return level >= scene_.shown.firstLevel && level <= scene_.shown.lastLevel; }
  bool IsHeld(int level) const { return run_.FindFloor(level)->kind == static_cast<int>(TiedownPlace::Held); }

  Floor Describe(int level, const WTiedownConfiguration& held) const {
    const WTiedownSystem::Floor& own = *run_.FindFloor(level);
    const WShearWall& wall = *structure_.walls.GetAt(own.wall);
    Floor floor;
    floor.held = &held;
    floor.place = GetTiedownGeometry(structure_, run_, level, held);
    floor.components = FindTiedownComponents(structure_, own.components);
    floor.diameter = floor.components && floor.components->rod.rodDiameter > 0 ? floor.components->rod.rodDiameter
                     : below_.diameter > 0                                     ? below_.diameter
                                                                               : Inches(LeastRod);
    floor.hardware = GetRodHardware(floor.diameter);
    floor.stud = std::max(wall.GetStudPackWidth(1), Inches(1.5f));
    floor.bottom = wall.GetBaseElevation();
    floor.top = floor.bottom + wall.GetHeight(WHeightOf::Lower);
    floor.endsBelowTop = level == run_.topFloor && held.topTermination > 0;
    const bool hasFloorAbove = level < structure_.GetLevelCount();
    const float above = hasFloorAbove ? structure_.GetStorey(level + 1).floorDepth : 0;
    floor.rodTop = floor.endsBelowTop ? floor.top - held.topTermination + Inches(4) : floor.top + above + Inches(2);
    floor.rodBottom = floor.bottom - (level == run_.bottomFloor ? held.bottomExtension : 0);
    return floor;
  }

  void AddBox(float from, float to, float bottom, float top, ItemStyle style, ShapeFill fill) {
    picture_.Add(ShownShape{.item = ShownItem::Mark,
                            .index = run_.id,
                            .points = {scene_.Place(from, bottom), scene_.Place(to, bottom), scene_.Place(to, top),
                                       scene_.Place(from, top)},
                            .style = style,
                            .fill = fill});
  }
  void AddSteel(float centre, float width, float bottom, float height) {
    AddBox(centre - Enlarged * width / 2, centre + Enlarged * width / 2, bottom, bottom + Enlarged * height, Steel,
           ShapeFill::Solid);
  }

  // Shows the studs next to the rod. If the rod ends on a block between the outermost
  // studs, the other studs end below this block.
  void ShowStuds(const Floor& floor) {
    const float way = floor.place.studEdge >= floor.place.studOuter ? 1.0f : -1.0f;
    const float bay = floor.place.studEdge + way * floor.held->bayWidth;
    const float blockTop = floor.top - floor.held->topTermination;
    const auto showPack = [&](float edge, int count, float outwards) {
      for (int i = 0; i < count; ++i) {
        const bool outer = i == count - 1;
        const float from = edge + outwards * floor.stud * static_cast<float>(i);
        AddBox(from, from + outwards * floor.stud, floor.bottom,
               floor.endsBelowTop && !outer ? blockTop - Inches(BlockDepth) : floor.top, Wood, ShapeFill::None);
      }
    };
    showPack(floor.place.studEdge, floor.held->endStudCount, -way);
    showPack(bay, floor.held->farStudCount, way);
    if (!floor.endsBelowTop) return;
    const auto inner = [&](int count) { return floor.stud * static_cast<float>(std::max(count - 1, 0)); };
    AddBox(floor.place.studEdge - way * inner(floor.held->endStudCount), bay + way * inner(floor.held->farStudCount),
           blockTop - Inches(BlockDepth), blockTop, Wood, ShapeFill::None);
  }

  // Shows the rod, at an angle if its position on the floor below is different.
  void ShowRod(const Floor& floor) {
    const bool joins = below_.held && IsShown(floor.held->floor - 1);
    const float half = Enlarged * floor.diameter / 2;
    const float low = joins ? below_.place.rod : floor.place.rod, bottom = joins ? below_.rodTop : floor.rodBottom;
    picture_.Add(ShownShape{.item = ShownItem::Mark,
                            .index = run_.id,
                            .points = {scene_.Place(low - half, bottom), scene_.Place(low + half, bottom),
                                       scene_.Place(floor.place.rod + half, floor.rodTop),
                                       scene_.Place(floor.place.rod - half, floor.rodTop)},
                            .style = Steel,
                            .fill = ShapeFill::Solid});
  }

  // Shows the bearing plate and its nut: on the block between the studs if the rod ends
  // there, otherwise on the floor above the wall.
  void ShowPlate(const Floor& floor) {
    if (!floor.components) return;
    const IBearingPlate& plate = floor.components->bearingPlate;
    const float seat = floor.endsBelowTop ? floor.top - floor.held->topTermination : floor.rodTop - Inches(2);
    AddSteel(floor.place.rod, plate.width, seat, plate.thickness);
    AddSteel(floor.place.rod, floor.hardware.nutWidth, seat + Enlarged * plate.thickness, floor.hardware.nutThickness);
  }

  // Shows the lower end of the rod: a nut, or in the foundation two nuts with a washer between them.
  void ShowLowerEnd(const Floor& floor) {
    const std::pair nut(floor.hardware.nutWidth, floor.hardware.nutThickness),
        washer(floor.hardware.washerWidth, floor.hardware.washerThickness);
    float bottom = floor.rodBottom + Inches(1);
    for (const auto& [width, height] : run_.bottomFloor == 1 ? std::vector{nut, washer, nut} : std::vector{nut}) {
      AddSteel(floor.place.rod, width, bottom, height);
      bottom += Enlarged * height;
    }
  }

  const ElevationScene& scene_;
  const WStructure& structure_;
  const WTiedownSystem& run_;
  ShownPicture& picture_;
  Floor below_;
};

}  // namespace

void ShowTiedownRuns(const ElevationScene& scene, ShownPicture& picture) {
  if (scene.shown.line < 0) return;
  for (const WTiedownSystem& run : scene.GetStructure().tiedownRuns) {
    const WTiedownSystem::Floor* floor = run.FindFloor(run.topFloor);
    if (floor && floor->wall >= 0 && FindLineOfWall(scene.GetStructure().lines, floor->wall) == scene.shown.line)
      RodShower(scene, run, picture).Show();
  }
}
