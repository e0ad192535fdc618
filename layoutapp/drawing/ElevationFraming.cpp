// Shows beams and columns on the line of the elevation, and the posts that a design requires.
#include <algorithm>
#include <cmath>

#include "building/structure/SupportSearch.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/LoadLists.h"

namespace {

using enum ItemColour;

constexpr ItemStyle PostStyle{Blue, Shade::Dark};  // posts have the same colour as in the plan

// Returns the width or depth of a beam or column, or 2 inches while the size is left to the design.
float OrUsual(float size) {
  return size > 1e-5f ? size : ToInternalLength(2, Imperial, Scale::Inch);
}

// Shows a post where a wall above ends between studs. It reaches down to the floor, or to the lintel of an opening.
void ShowPosts(const ElevationScene& scene, ShownPicture& picture) {
  const ShownElevation& shown = scene.shown;
  const float half = OrUsual(0);
  for (const PostResult& post : scene.input.results->posts) {
    if (post.line != shown.line || post.level < shown.firstLevel || post.level > shown.lastLevel) continue;
    if (shown.ofPicked && !std::ranges::count(shown.walls, post.wall)) continue;
    const float low = post.position - half, high = post.position + half;
    picture.Add(ShownShape{.item = ShownItem::Column,
                           .points = {scene.Place(low, post.bottom), scene.Place(high, post.bottom),
                                      scene.Place(high, post.top), scene.Place(low, post.top)},
                           .style = PostStyle,
                           .fill = ShapeFill::Solid});
  }
}

}  // namespace

void ShowElevationFraming(const ElevationScene& scene, ShownPicture& picture) {
  const WShearLine* line = scene.GetLine();
  if (!line || !scene.Shows(ElevationSwitch::Members)) return;
  if (scene.input.results) ShowPosts(scene, picture);
  const WStructure& structure = scene.GetStructure();
  const int axis = scene.shown.GetAlongAxis();
  const auto add = [&](ShownItem item, FramingKind kind, int index, const WMember& member, std::vector<WPoint> points) {
    const bool supported = GetSupportState(structure, {kind, index}) == SupportState::Supported;
    const ItemStyle style{supported ? Green : Red};
    const WPoint middle = (points[0] + points[2]) / 2;
    if (kind == FramingKind::Column)  // a dotted line shows the column's axis
      picture.Add(ShownShape{.item = item,
                             .index = index,
                             .points = {(points[0] + points[1]) / 2, (points[2] + points[3]) / 2},
                             .closed = false,
                             .style = style,
                             .line = ShapeLine::Dotted});
    picture.Add(ShownShape{.item = item,
                           .index = index,
                           .points = std::move(points),
                           .style = style,
                           .reason = supported ? ShownAs::Plain : ShownAs::Fails});
    picture.Add(
        ShownText{.item = item, .index = index, .text = member.data.description, .anchor = middle, .style = style});
    if (const std::string loads = DescribeEnteredLoads(scene.input, {kind, index}); !loads.empty())
      picture.Add(ShownText{.item = item,
                            .index = index,
                            .text = loads,
                            .anchor = middle,
                            .side = kind == FramingKind::Beam ? TextSide::Below : TextSide::Right,
                            .style = EnteredLoadStyle});
  };
  for (const int index : line->beams) {  // a beam is drawn below the line between its end points
    const WMember& beam = *structure.beams.GetAt(index);
    if (beam.data.level < scene.shown.firstLevel || beam.data.level > scene.shown.lastLevel) continue;
    const WPoint from = scene.Place(beam.GetPoint1()[axis], beam.GetPoint1().z),
                 to = scene.Place(beam.GetPoint2()[axis], beam.GetPoint2().z),
                 down(0, 0, OrUsual(beam.GetDepthValue()) / beam.GetSlopeCosine());
    if (std::fabs(from[axis] - to[axis]) <= GetPlanTolerance()) continue;
    add(ShownItem::Beam, FramingKind::Beam, index, beam, {from, to, to - down, from - down});
    ShowLoadPlaces(scene.input, ShownItem::Beam, {FramingKind::Beam, index}, {from, to}, picture);
  }
  const float floor = structure.GetStorey(scene.shown.firstLevel).elevation,
              ceiling = GetCeilingElevation(structure, scene.shown.lastLevel);
  for (const int index : line->columns) {
    const WMember& column = *structure.columns.GetAt(index);  // a column may extend through several levels
    if (column.GetPoint2().z <= floor + GetPlanTolerance() || column.GetPoint1().z >= ceiling - GetPlanTolerance())
      continue;
    WPoint half;
    half[axis] = OrUsual(column.GetWidthValue()) / 2;
    const WPoint base = scene.Place(column.GetPoint1()[axis], column.GetPoint1().z),
                 top = scene.Place(column.GetPoint2()[axis], column.GetPoint2().z);
    add(ShownItem::Column, FramingKind::Column, index, column, {base - half, base + half, top + half, top - half});
  }
}
