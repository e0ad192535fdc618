// Beams and columns that stand on the line of the elevation.
#include <algorithm>
#include <cmath>

#include "building/structure/SupportSearch.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/drawing/ElevationDrawing.h"

namespace {

using enum ItemColour;

float OrUsual(float size) {  // where the design has still to find it
  return size > 1e-5f ? size : ToInternalLength(2, Imperial, Scale::Inch);
}

}  // namespace

void ShowElevationFraming(const ElevationScene& scene, ShownPicture& picture) {
  const WShearLine* line = scene.GetLine();
  if (!line || !scene.Shows(ElevationSwitch::Members)) return;
  const WStructure& structure = scene.GetStructure();
  const int axis = scene.shown.GetAlongAxis();
  const auto add = [&](ShownItem item, FramingKind kind, int index, const WMember& member, std::vector<WPoint> points) {
    if (member.data.level < scene.shown.firstLevel || member.data.level > scene.shown.lastLevel) return;
    const bool supported = GetSupportState(structure, {kind, index}) == SupportState::Supported;
    const ItemStyle style{supported ? Green : Red};
    const WPoint middle = (points[0] + points[2]) / 2;
    picture.Add(ShownShape{.item = item,
                           .index = index,
                           .points = std::move(points),
                           .style = style,
                           .reason = supported ? ShownAs::Plain : ShownAs::Fails});
    picture.Add(
        ShownText{.item = item, .index = index, .text = member.data.description, .anchor = middle, .style = style});
  };
  for (const int index : line->beams) {  // it hangs from its line
    const WMember& beam = *structure.beams[index];
    const WPoint from = scene.Place(beam.GetPoint1()[axis], beam.GetPoint1().z),
                 to = scene.Place(beam.GetPoint2()[axis], beam.GetPoint2().z),
                 down(0, 0, OrUsual(beam.GetDepthValue()) / beam.GetSlopeCosine());
    if (std::fabs(from[axis] - to[axis]) > GetPlanTolerance())
      add(ShownItem::Beam, FramingKind::Beam, index, beam, {from, to, to - down, from - down});
  }
  for (const int index : line->columns) {
    const WMember& column = *structure.columns[index];
    WPoint half;
    half[axis] = OrUsual(column.GetWidthValue()) / 2;
    const WPoint base = scene.Place(column.GetPoint1()[axis], column.GetPoint1().z),
                 top = scene.Place(column.GetPoint2()[axis], column.GetPoint2().z);
    add(ShownItem::Column, FramingKind::Column, index, column, {base - half, base + half, top + half, top - half});
  }
}
