#include "layoutapp/drawing/LoadLists.h"

#include <algorithm>
#include <cmath>

#include "common/loads/LoadTexts.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "layoutapp/drawing/LoadArrows.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

// A type of load with its letters. The lists have the order of this table.
struct ListedType {
  WMemberLoadType type;
  const char *usa, *canada;
  ItemStyle style;
};
constexpr ListedType ListedTypes[] = {
    {WMemberLoadType::Dead, "D", "D", {Red}},
    {WMemberLoadType::Live, "L", "L", {Green}},
    {WMemberLoadType::Snow, "S", "S", {Magenta}},
    {WMemberLoadType::Wind, "W", "W", {Blue}},
    {WMemberLoadType::RoofLive, "Lr", "SL", {Olive}},
    {WMemberLoadType::Hydrostatic, " ", " ", {Cyan}},
    {WMemberLoadType::Seismic, "E", "E", {Magenta, Shade::Dark}},
    {WMemberLoadType::SoilDead, "SL", "DS", {Green, Shade::Bright}},
    {WMemberLoadType::Impact, "I", "I", {Green, Shade::Dark}},
};

struct LoadGroup {
  bool isPoint = false;
  float start = 0, end = 0;
  std::vector<int> loads;  // positions in the member's list of loads
};

std::vector<LoadGroup> GroupByPlace(const WLoadArray& loads) {
  std::vector<LoadGroup> places;
  for (const bool isPoint : {false, true})
    for (int i = 0; i < loads.GetSize(); ++i) {
      const WLoad& load = *loads.GetAt(i);
      if (load.GetOrigin() != WLoadOrigin::Entered || (load.GetDistribution() == WDistribution::Point) != isPoint)
        continue;
      const auto isHere = [&](const LoadGroup& place) {
        return place.isPoint == isPoint && std::abs(place.start - load.GetStart()) <= GetPlanTolerance() &&
               (isPoint || std::abs(place.end - load.GetEnd()) <= GetPlanTolerance());
      };
      auto place = std::ranges::find_if(places, isHere);
      if (place == places.end()) place = places.insert(places.end(), {isPoint, load.GetStart(), load.GetEnd(), {}});
      place->loads.push_back(i);
    }
  return places;
}

std::string Describe(const WLoad& load, const ListedType& type) {
  std::string text = std::string(IsUSA() ? type.usa : type.canada) + " ";
  if (load.GetDistribution() != WDistribution::Point &&
      !RelativeEqual(load.GetMagnitude(WLoadEnd::Start), load.GetMagnitude(WLoadEnd::End)))
    text += Trim(load.FormatMagnitude(WLoadEnd::Start)) + "~" + Trim(load.FormatMagnitude(WLoadEnd::End, true));
  else
    text += Trim(load.FormatMagnitude(WLoadEnd::Start, true));
  return text;
}

// Returns the side of a wall on which the list of its loads stands. The loads of columns
// in the wall are listed on the other side.
TextSide GetWallSide(WFaceIndex face, bool upright) {
  switch (face) {
    case WFaceIndex::North: return TextSide::Below;
    case WFaceIndex::East: return TextSide::Right;
    case WFaceIndex::South: return TextSide::Above;
    case WFaceIndex::West: return TextSide::Left;
    default: return upright ? TextSide::Left : TextSide::Above;
  }
}
TextSide GetColumnSide(const WStructure& structure, const WMember& column) {
  const WPoint at = column.GetPoint1().InPlan();
  for (const WShearWall* wall : structure.walls) {
    if (wall->level != column.data.level || !wall->IsPointOn(at, GetPlanTolerance())) continue;
    const PlanSegment line = GetSegment(wall->GetBaseLine());
    const bool upright = std::abs(line.to.y - line.from.y) > std::abs(line.to.x - line.from.x);
    switch (GetWallSide(wall->GetStoreyWallIndex(), upright)) {
      case TextSide::Below: return TextSide::Above;
      case TextSide::Right: return TextSide::Left;
      case TextSide::Left: return TextSide::Right;
      default: return TextSide::Below;
    }
  }
  return TextSide::Below;
}

ShownOffset GetRow(TextSide side, int row) {
  const auto away = static_cast<float>(row);
  switch (side) {
    case TextSide::Above: return {0, away};
    case TextSide::Left: return {-away, 0};
    case TextSide::Right: return {away, 0};
    default: return {0, -away};
  }
}

}  // namespace

std::string DescribeEnteredLoads(const DrawingInput& input, FramingPart part) {
  std::string text;
  for (const WLoad* load : GetLoadsOn(input.content.structure, part))
    if (load->GetOrigin() == WLoadOrigin::Entered)
      text += (text.empty() ? "" : "\n") + GetLoadTypeName(load->GetMemberLoadType()) + " " +
              DescribeIntensity(*load, input.options);
  return text;
}

void ShowLoadPlaces(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
                    ShownPicture& picture) {
  const WLoadArray& loads = GetLoadsOn(input.content.structure, part);
  const float length = GetLoadedLength(input.content.structure, part);
  if (length <= 0) return;
  for (int i = 0; i < loads.GetSize(); ++i) {
    const WLoad& load = *loads.GetAt(i);
    const bool picked = input.content.action == LayoutAction::Loads &&
                        std::ranges::count(input.selection.memberLoads, LoadOnPart{part, i}) > 0;
    const bool whole = load.IsFullLength();
    if (load.GetOrigin() != WLoadOrigin::Entered || (whole && !picked)) continue;
    const auto at = [&](float place) { return Interpolate(line.from, line.to, place / length); };
    const ItemStyle style = picked ? ItemStyle{Orange} : EnteredLoadStyle;
    if (load.GetDistribution() == WDistribution::Point)
      for (const float place : GetForcePlaces(load, length))
        picture.Add(
            ShownMarker{.item = item, .index = part.position, .at = at(place), .crossed = true, .style = style});
    else
      picture.Add(ShownArrow{.item = item,
                             .index = part.position,
                             .from = at(whole ? 0 : load.GetStart()),
                             .to = at(whole ? length : load.GetEnd()),
                             .headFrom = ArrowHead::Dot,
                             .headTo = ArrowHead::Dot,
                             .style = style,
                             .heavy = picked});
  }
}

void ListLoads(const DrawingInput& input, ShownItem item, FramingPart part, const PlanSegment& line,
               ShownPicture& picture) {
  const WStructure& structure = input.content.structure;
  const WLoadArray& loads = GetLoadsOn(structure, part);
  const WPoint along = line.to.InPlan() - line.from.InPlan();
  const bool lineUpright = std::abs(along.y) > std::abs(along.x);
  const float length = along.GetPlanLength(), tick = input.content.settings.buildingDefaults.wallThickness;
  for (const LoadGroup& place : GroupByPlace(loads)) {
    const auto at = [&](float distance) {
      return length > 0 ? line.from.InPlan() + along * (distance / length) : line.from.InPlan();
    };
    const bool whole = !place.isPoint && loads.GetAt(place.loads.front())->IsFullLength();
    const WPoint from = at(whole ? 0 : place.start), to = place.isPoint ? from : at(whole ? length : place.end);
    const TextSide side = part.kind == FramingKind::Column
                              ? GetColumnSide(structure, *structure.columns.GetAt(part.position))
                          : part.kind == FramingKind::JoistArea ? TextSide::Above
                          : part.kind == FramingKind::Wall
                              ? GetWallSide(structure.walls.GetAt(part.position)->GetStoreyWallIndex(), lineUpright)
                          : place.isPoint ? (lineUpright ? TextSide::Left : TextSide::Below)
                                          : (lineUpright ? TextSide::Right : TextSide::Above);
    // The list of a joist area begins one row higher, above the name of the area.
    int row = part.kind == FramingKind::JoistArea ? 1 : 0;
    bool marked = length <= 0;
    for (const ListedType& type : ListedTypes)
      for (const int i : place.loads) {
        if (loads.GetAt(i)->GetMemberLoadType() != type.type) continue;
        const bool picked = std::ranges::count(input.selection.memberLoads, LoadOnPart{part, i}) > 0;
        const ItemStyle style = picked ? ItemStyle{Orange} : type.style;
        picture.Add(ShownText{.item = item,
                              .index = part.position,
                              .text = Describe(*loads.GetAt(i), type),
                              .anchor = (from + to) / 2,
                              .side = side,
                              .upwards = side == TextSide::Left || side == TextSide::Right,
                              .style = style,
                              .offset = GetRow(side, row++),
                              .keepsSide = true,
                              .needed = true});
        if (marked) continue;
        marked = true;  // loads at the same place share the marks at their start and end
        if (place.isPoint) {
          picture.Add(
              ShownMarker{.item = item, .index = part.position, .at = from, .crossed = true, .style = type.style});
          continue;
        }
        const WPoint aside = WPoint(along.y, -along.x) * (tick / length);
        for (const WPoint& end : {from, to})
          picture.Add(ShownShape{.item = ShownItem::Load,
                                 .index = part.position,
                                 .points = {end + aside, end - aside},
                                 .closed = false,
                                 .style = type.style,
                                 .line = ShapeLine::Bold});
      }
  }
}
