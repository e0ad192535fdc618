// Shows the beams, columns and joist areas of a level, and those of the level below in grey.
#include <algorithm>
#include <cmath>

#include "building/loadpath/LoadsDown.h"
#include "building/structure/FramingEdits.h"
#include "building/walls/WallBand.h"
#include "common/loads/LoadTexts.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/drawing/LoadLists.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle BehindStyle{Grey}, BelowStyle{Grey, Shade::Light}, SelectedStyle{Orange}, UnsupportedStyle{Red},
    AboveStyle{Magenta, Shade::Dark};

struct Look {
  ItemStyle style;
  ShownAs reason;
  bool IsEdited() const { return reason != ShownAs::Background && reason != ShownAs::LevelBelow; }
};

// The loads at one place, or along one part, of a member.
struct LoadsAtPlace {
  bool concentrated;
  double start, end;
  ForcesByType first{}, last{};

  bool IsAt(const CarriedLoad& load) const {
    return concentrated == load.concentrated && std::fabs(load.start - start) <= GetPlanTolerance() &&
           std::fabs(load.end - end) <= GetPlanTolerance();
  }
  std::string Describe() const {
    std::string text;
    const auto format = concentrated ? FormatForce : FormatForcePerLength;
    for (size_t type = 0; type < first.size(); ++type) {
      const auto from = static_cast<float>(first[type]), to = static_cast<float>(last[type]);
      const float greatest = std::max(std::fabs(from), std::fabs(to));
      if (greatest <= NoForce) continue;
      if (!text.empty()) text += "\n";
      text += GetLoadTypeName(GetForceType(type)) + " ";
      if (!concentrated && std::fabs(to - from) > 0.005f * greatest) text += format(from, {}) + "~";
      text += format(to, {.label = true});
    }
    return text;
  }
};

std::vector<LoadsAtPlace> SortByPlace(const CarriedLoads& loads) {
  std::vector<LoadsAtPlace> places;
  for (const CarriedLoad& load : loads) {
    auto place = std::ranges::find_if(places, [&](const LoadsAtPlace& one) { return one.IsAt(load); });
    if (place == places.end())
      place = places.insert(places.end(), {load.concentrated, load.start, load.concentrated ? load.start : load.end});
    const size_t index = GetForceIndex(load, load.first + load.last);
    place->first[index] += load.first;
    place->last[index] += load.last;
  }
  return places;
}

class FramingShower {
 public:
  FramingShower(const DrawingInput& input, ShownPicture& picture)
      : input_(input), structure_(input.content.structure), picture_(picture) {}

  void Show() {
    const LayoutAction action = input_.content.action;
    if (EditsBlocks(action)) return;
    for (const int level : {input_.content.level - 1, input_.content.level}) {
      const bool below = level < input_.content.level;
      for (int i = 0; i < structure_.joistAreas.GetSize(); ++i)
        if (structure_.joistAreas.GetAt(i)->level == level) ShowArea(i, below);
      for (int i = 0; i < structure_.beams.GetSize(); ++i)
        if (structure_.beams.GetAt(i)->data.level == level) ShowBeam(i, below);
      const bool showsColumns = action != LayoutAction::Loads || input_.options.plan[PlanSwitch::Columns];
      if (showsColumns && !(below && action == LayoutAction::Beams))
        for (int i = 0; i < structure_.columns.GetSize(); ++i)
          if (structure_.columns.GetAt(i)->data.level == level) ShowColumn(i, below);
    }
    for (int i = 0; i < structure_.walls.GetSize(); ++i)
      if (structure_.walls.GetAt(i)->level == input_.content.level) ShowLoadsOnWall(i);
  }

 private:
  // Returns the colour of a member. Members that can be edited or loaded have their own colour, others are grey.
  Look GetLook(FramingPart part, bool below, LayoutAction edits, const std::vector<int>& selected,
               ItemStyle usual) const {
    if (below) return {BelowStyle, ShownAs::LevelBelow};
    const LayoutAction action = input_.content.action;
    if (action != edits && action != LayoutAction::Loads) return {BehindStyle, ShownAs::Background};
    const bool isSelected = std::ranges::count(selected, part.position) > 0;
    if (GetSupportState(structure_, part) != SupportState::Supported)
      return {isSelected ? ItemStyle{Red, Shade::Light} : UnsupportedStyle, ShownAs::Fails};
    return isSelected ? Look{SelectedStyle, ShownAs::Selected} : Look{usual, ShownAs::Plain};
  }

  static float GetWidth(const WMember& member) {
    const float width = member.GetWidthValue();
    return width > 1e-5f ? width : ToInternalLength(2, Imperial, Scale::Inch);
  }

  bool ShowsLoads() const {
    const LayoutAction action = input_.content.action;
    return action == LayoutAction::Loads || action == LayoutAction::JoistAreas || action == LayoutAction::Beams ||
           action == LayoutAction::Columns;
  }

  void AddPlaces(ShownItem item, FramingPart part, const PlanSegment& line) {
    if (ShowsLoads() && !input_.features.loadsAsText)
      ShowLoadPlaces(input_, item, part, {line.from.InPlan(), line.to.InPlan()}, picture_);
  }

  // Shows the loads on a member from above: point loads and partial loads at their places. Returns the loads on the
  // whole member, which belong to the text at its middle.
  std::string AddFromAbove(ShownItem item, FramingPart part, const PlanSegment& line) {
    std::string whole;
    const int index = part.position;
    const double length = PlanAxis(line).length;
    if (!ShowsLoads() || !input_.framingLoads) return whole;
    std::vector<LoadsAtPlace> places = SortByPlace(GetLoadsFromAbove(*input_.framingLoads, part));
    // Loads from shear walls are listed one by one, since uplift and compression don't act at the same time.
    if (const auto walls = input_.framingLoads->fromShearWalls.find(part);
        walls != input_.framingLoads->fromShearWalls.end())
      for (const CarriedLoad& load : walls->second) places.push_back(SortByPlace({load}).front());
    for (const LoadsAtPlace& one : places) {
      const std::string text = one.Describe();
      if (text.empty()) continue;
      const bool isWhole = length <= 0 || (one.start <= GetPlanTolerance() && one.end >= length - GetPlanTolerance() &&
                                           !one.concentrated);
      if (isWhole) {
        whole += (whole.empty() ? "From above: " : "\n") + text;
        continue;
      }
      const auto at = [&](double place) { return Interpolate(line.from, line.to, place / length).InPlan(); };
      if (one.concentrated)
        picture_.Add(
            ShownMarker{.item = item, .index = index, .at = at(one.start), .crossed = true, .style = AboveStyle});
      else
        picture_.Add(ShownArrow{.item = item,
                                .index = index,
                                .from = at(one.start),
                                .to = at(one.end),
                                .headFrom = ArrowHead::Dot,
                                .headTo = ArrowHead::Dot,
                                .style = AboveStyle});
      picture_.Add(ShownText{.item = item,
                             .index = index,
                             .text = text,
                             .anchor = at((one.start + one.end) / 2),
                             .side = TextSide::Right,
                             .style = AboveStyle});
    }
    return whole;
  }

  void AddLoads(ShownItem item, FramingPart part, const PlanSegment& line, const WPoint& at,
                const std::string& above = {}, TextSide side = TextSide::Below) {
    if (!ShowsLoads()) return;
    const bool listed = input_.features.loadsAsText;
    if (listed) ListLoads(input_, item, part, line, picture_);
    std::string text = listed ? "" : DescribeEnteredLoads(input_, part);
    text += (text.empty() || above.empty() ? "" : "\n") + above;
    if (!text.empty())
      picture_.Add(ShownText{
          .item = item, .index = part.position, .text = text, .anchor = at, .side = side, .style = EnteredLoadStyle});
  }

  void ShowBeam(int index, bool below) {
    const WMember& beam = *structure_.beams.GetAt(index);
    const Look look = GetLook({FramingKind::Beam, index}, below, LayoutAction::Beams, input_.selection.beams, {Green});
    picture_.Add(
        ShownShape{.item = ShownItem::Beam,
                   .index = index,
                   .points = GetBandBetween(beam.GetPoint1().InPlan(), beam.GetPoint2().InPlan(), GetWidth(beam)),
                   .style = look.style,
                   .fill = look.IsEdited() ? ShapeFill::Solid : ShapeFill::White,
                   .reason = look.reason});
    if (below) return;
    const bool upright = std::fabs(beam.GetDirection().y) > std::fabs(beam.GetDirection().x);
    const WPoint middle = beam.GetMidPoint().InPlan();
    picture_.Add(ShownText{.item = ShownItem::Beam,
                           .index = index,
                           .text = beam.data.description,
                           .anchor = middle,
                           .side = upright ? TextSide::Left : TextSide::Above,
                           .upwards = upright,
                           .style = look.style});
    const FramingPart part{FramingKind::Beam, index};
    AddLoads(ShownItem::Beam, part, GetSegment(beam), middle, AddFromAbove(ShownItem::Beam, part, GetSegment(beam)));
    AddPlaces(ShownItem::Beam, part, GetSegment(beam));
  }

  void ShowLoadsOnWall(int index) {
    const WShearWall& wall = *structure_.walls.GetAt(index);
    const PlanSegment line = GetSegment(wall.GetBaseLine());
    const FramingPart part{FramingKind::Wall, index};
    AddLoads(ShownItem::Wall, part, line, Interpolate(line.from, line.to, 0.5).InPlan(),
             AddFromAbove(ShownItem::Wall, part, line));
    AddPlaces(ShownItem::Wall, part, line);
  }

  void ShowColumn(int index, bool below) {
    const WMember& column = *structure_.columns.GetAt(index);
    const Look look =
        GetLook({FramingKind::Column, index}, below, LayoutAction::Columns, input_.selection.columns, {Blue});
    const float usual = input_.content.settings.buildingDefaults.wallThickness;
    const float across = (column.GetWidthValue() > 0 ? column.GetWidthValue() : usual) / 2,
                deep = (column.GetDepthValue() > 0 ? column.GetDepthValue() : usual) / 2;
    const WPoint at = column.GetPoint1().InPlan();
    picture_.Add(ShownShape{.item = ShownItem::Column,
                            .index = index,
                            .points = {at + WPoint(-deep, -across), at + WPoint(deep, -across),
                                       at + WPoint(deep, across), at + WPoint(-deep, across)},
                            .style = look.style,
                            .fill = ShapeFill::Solid,
                            .reason = look.reason});
    if (below) return;
    picture_.Add(ShownText{.item = ShownItem::Column,
                           .index = index,
                           .text = column.data.description,
                           .anchor = at + WPoint(1.5f * usual, 1.5f * usual),
                           .style = look.style});
    const FramingPart part{FramingKind::Column, index};
    AddLoads(ShownItem::Column, part, {at, at}, at, AddFromAbove(ShownItem::Column, part, {at, at}), TextSide::Right);
  }

  void ShowArea(int index, bool below) {
    const WDiaphragm& area = *structure_.joistAreas.GetAt(index);
    const Look look = GetLook({FramingKind::JoistArea, index}, below, LayoutAction::JoistAreas,
                              input_.selection.joistAreas, {Green, Shade::Dark});
    const bool isAlone = look.reason == ShownAs::Selected && input_.selection.joistAreas.size() == 1;
    const WMember* picked = isAlone ? area.members[input_.selection.framed] : nullptr;
    const auto add = [&](std::vector<WPoint> points, bool closed, ShapeLine line) {
      for (WPoint& point : points) point = point.InPlan();
      picture_.Add(ShownShape{.item = ShownItem::JoistArea,
                              .index = index,
                              .points = std::move(points),
                              .closed = closed,
                              .style = look.style,
                              .line = line,
                              .reason = look.reason});
    };
    std::vector<const WMember*> joists(area.members.begin(), area.members.end());
    std::erase_if(joists, [](const WMember* member) { return member->data.specialKind == SpecialKind::JoistHeader; });
    if (look.IsEdited())
      for (const WMember* joist : joists)
        add({joist->GetPoint1(), joist->GetPoint2()}, false, joist == picked ? ShapeLine::Bold : ShapeLine::Dotted);
    const WPointArray corners = area.GetCorners();
    add(corners, true, look.reason == ShownAs::Selected ? ShapeLine::Bold : ShapeLine::Thin);
    const auto centre = WPolygon(corners).GetCentroid();
    if (below || !centre) return;
    const WPoint middle = centre->InPlan();
    if (!joists.empty()) {  // an arrow shows the direction of the joists
      const WMember* joist = joists[joists.size() / 3];
      const WPoint half = joist->GetDirection().InPlan() * 0.2f;
      const WPoint at = joist->GetMidPoint().InPlan();
      picture_.Add(ShownArrow{.item = ShownItem::JoistArea,
                              .index = index,
                              .from = at - half,
                              .to = at + half,
                              .headFrom = ArrowHead::Full,
                              .style = look.style});
    }
    picture_.Add(ShownText{
        .item = ShownItem::JoistArea, .index = index, .text = area.name, .anchor = middle, .style = look.style});
    AddLoads(ShownItem::JoistArea, {FramingKind::JoistArea, index}, {middle, middle}, middle);
  }

  const DrawingInput& input_;
  const WStructure& structure_;
  ShownPicture& picture_;
};

}  // namespace

void ShowFraming(const DrawingInput& input, ShownPicture& picture) {
  FramingShower(input, picture).Show();
}
