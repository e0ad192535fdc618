#include "memberapp/ui/concept/drawing/PlanDrawing.h"

#include <set>

#include "common/base/SetRevert.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/editor/PlanLoadUnits.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using Mode = PlanEditMode;
using Kind = PlanItemKind;

const Color Faint = GetItemColour(ItemColour::Grey, Shade::Light), Other = GetItemColour(ItemColour::Grey, Shade::Dark),
            Edited = GetItemColour(ItemColour::Blue), Selected = GetItemColour(ItemColour::Red),
            Pointed = GetItemColour(ItemColour::Orange), Band = GetItemColour(ItemColour::Green),
            Paper = GetItemColour(ItemColour::White);

constexpr double ColumnHalf = 4, BeamHalf = 2, WallHalf = 3, PointLoadRadius = 5, AreaInset = 5, ArrowHalf = 16;

// Returns the corners of a rectangle around a line. `inset`: how much shorter the rectangle is at each end of the line,
// so that it doesn't touch the columns there.
std::vector<CPoint> GetBandCorners(CPoint from, CPoint to, double half, double inset) {
  const double length = std::max(std::hypot(to.x - from.x, to.y - from.y), 1.0);
  const double dx = (to.x - from.x) / length, dy = (to.y - from.y) / length;
  inset = std::min(inset, length / 4);
  const CSize along(dx * inset, dy * inset), across(-dy * half, dx * half);
  return {from + along + across, to - along + across, to - along - across, from + along - across};
}

// Moves each side of a convex outline inwards, so that the beams and walls below it stay visible.
std::vector<CPoint> Shrink(const std::vector<CPoint>& corners, double by) {
  std::vector<CPoint> inner;
  for (size_t i = 0; i < corners.size(); ++i) {
    const CSize a = corners[(i + 1) % corners.size()] - corners[i];
    const CSize b = corners[(i + corners.size() - 1) % corners.size()] - corners[i];
    const double lengthA = std::hypot(a.cx, a.cy), lengthB = std::hypot(b.cx, b.cy);
    const double area = std::max(std::fabs(a.cx * b.cy - a.cy * b.cx), 1.0);
    const double partA = std::min(by * lengthB / area, 0.3), partB = std::min(by * lengthA / area, 0.3);
    inner.push_back(corners[i] + CSize(a.cx * partA + b.cx * partB, a.cy * partA + b.cy * partB));
  }
  return inner;
}

// Returns the columns and walls that stand on the ground, whichever level they reach.
std::vector<PlanItem> GetGroundedMembers(const ConceptPlan& plan, const ConceptResults& results) {
  std::vector<PlanItem> members;
  for (const auto& [slot, reaction] : results.baseReactions)
    members.push_back({plan.IsWall(plan.verticals[slot]) ? Kind::Wall : Kind::Column, slot});
  return members;
}

CSize GetSizeAround(const std::vector<CPoint>& points) {
  const auto [left, right] = std::ranges::minmax(points, {}, &CPoint::x);
  const auto [top, bottom] = std::ranges::minmax(points, {}, &CPoint::y);
  return {right.x - left.x, bottom.y - top.y};
}

class PlanPainter {
 public:
  PlanPainter(CDC& dc, const ModelWindow& window, const PlanEditor& editor, const ConceptResults& results)
      : canvas_(dc, window), dc_(dc), editor_(editor), plan_(editor.GetPlan()), results_(results) {}

  bool Draw(const std::optional<PlanPointer>& mouse) {
    const PlanTarget target = mouse ? editor_.GetTarget(*mouse) : PlanTarget();
    pointed_ = {target.slots.begin(), target.slots.end()};
    if (!dc_.IsPrinting()) selected_ = {editor_.GetSelection().begin(), editor_.GetSelection().end()};
    DrawGridlines();
    DrawMembers();
    DrawGridlineNames();
    if (mode_ == Mode::Reactions) return DrawBaseReactions(mouse);
    DrawElevations();
    DrawLabels();
    if (mouse) DrawTarget(target, *mouse);
    return true;
  }

 private:
  Color GetEditedColour(int slot) const {
    return selected_.contains(slot) ? Selected : pointed_.contains(slot) ? Pointed : Edited;
  }
  bool IsMarked(int slot) const { return GetEditedColour(slot) != Edited; }

  // Returns the slots in drawing order: items to which the mouse points come later, and selected items last.
  std::vector<int> Order(std::vector<int> slots) const {
    std::ranges::stable_sort(slots, {}, [&](int slot) { return IsMarked(slot) + selected_.contains(slot); });
    return slots;
  }

  CPoint ToPixel(GRIDPOINT point) const { return canvas_.window.ToPixel(plan_.GetGridPoint(point)); }
  std::vector<CPoint> GetPixels(PlanItem item) const {
    std::vector<CPoint> pixels = canvas_.ToPixels(plan_.GetGridPoints(plan_.GetPoints(item)));
    if (item.kind == Kind::Beam) pixels = {pixels.front(), pixels.back()};
    return pixels;
  }

  void DrawGridlines() {
    for (const int slot : plan_.gridlines.Slots()) {
      const bool edited = mode_ == Mode::Grid, marked = edited && IsMarked(slot);
      canvas_.DrawGridline(plan_.gridlines[slot], {marked ? PenStyle::Solid : PenStyle::Dot, dc_.IsPrinting() ? 0.6 : 0,
                                                   edited ? GetEditedColour(slot) : Faint});
    }
  }

  void DrawGridlineNames() {
    const bool edited = mode_ == Mode::Grid;
    std::vector<int> slots = SortGridlines(plan_, GridAxis::NorthSouth);
    std::ranges::copy(SortGridlines(plan_, GridAxis::EastWest), std::back_inserter(slots));
    if (edited) std::ranges::stable_partition(slots, [&](int slot) { return IsMarked(slot); });
    for (const int slot : slots) {
      const GRIDLINE& line = plan_.gridlines[slot];
      canvas_.DrawGridlineName(line, line.axis, edited ? GetEditedColour(slot) : Other);
    }
  }

  void DrawMembers() {
    const bool buildsUp = mode_ == Mode::Grid || mode_ == Mode::Column || mode_ == Mode::Wall;
    if (mode_ == Mode::Wall && level_ > 0) DrawAll(Kind::JoistArea, level_ - 1, Faint);
    if (buildsUp && level_ > 0 && !dc_.IsPrinting())
      for (const Kind kind : {Kind::Wall, Kind::Beam, Kind::Column}) DrawAll(kind, level_ - 1, Faint);
    const Color others = mode_ == Mode::Grid || mode_ == Mode::Reactions ? Faint : Other;
    const bool areas = mode_ != Mode::Column && mode_ != Mode::Wall && mode_ != Mode::Beam;
    for (const Kind kind : {Kind::JoistArea, Kind::Wall, Kind::Beam, Kind::Column})
      if (kind != editor_.GetKind() && (areas || kind != Kind::JoistArea)) DrawAll(kind, level_, others);
    if (const auto kind = editor_.GetKind())
      for (const int slot : Order(plan_.GetSlots(*kind, level_))) {
        const bool designed = kind != Kind::Load && plan_.groups[plan_.GetGroup({*kind, slot})].designed;
        DrawItem({*kind, slot}, GetEditedColour(slot), designed && !IsMarked(slot));
      }
    // Columns are drawn once more. Beams whose section the design chooses are white
    // inside, and would hide the columns below them.
    if (mode_ == Mode::Beam) DrawAll(Kind::Column, level_, others);
  }

  void DrawAll(Kind kind, int level, Color colour) {
    for (const int slot : plan_.GetSlots(kind, level))
      DrawItem({kind, slot}, colour, kind == Kind::Wall && level != level_);
  }

  // Draws an item of the plan. `hollow`: white inside, which shows that the design chooses the section.
  void DrawItem(PlanItem item, Color colour, bool hollow) {
    const std::vector<CPoint> points = GetPixels(item);
    dc_.SetPen({.width = 1, .color = colour});
    dc_.SetBrush({BrushStyle::Solid, hollow ? Paper : colour});
    switch (item.kind) {
      case Kind::Column: return DrawColumn(points[0], colour);
      case Kind::Wall: return dc_.Polygon(GetBandCorners(points[0], points[1], WallHalf, 0));
      case Kind::Beam: return dc_.Polygon(GetBandCorners(points[0], points[1], BeamHalf, ColumnHalf + 1));
      case Kind::JoistArea: return DrawJoistArea(plan_.joistAreas[item.slot], points, colour);
      case Kind::Load: return DrawLoad(plan_.loads[item.slot], points, colour);
    }
  }

  // Draws a column as a square. Columns that can be edited in the current mode reserve
  // their place, so that no text covers them.
  void DrawColumn(CPoint centre, Color colour) {
    dc_.Rectangle(SquareAround(centre, ColumnHalf));
    if (colour != Faint && colour != Other) canvas_.Reserve(SquareAround(centre, ColumnHalf - 1));
  }

  void DrawJoistArea(const JOISTAREA& area, const std::vector<CPoint>& corners, Color colour) {
    const bool edited = colour != Faint && colour != Other;
    dc_.SetPen({.width = edited ? 2.0 : 1.0, .color = colour});
    dc_.SetBrush({});
    dc_.Polygon(Shrink(corners, AreaInset));
    DrawSpanArrow(area, corners, !edited || plan_.groups[area.group].designed ? colour : 0);
  }

  // True if a joist area has no room for its name below an arrow in its middle.
  bool IsSmall(CSize room) const { return room.cy / 2 < ArrowHalf + canvas_.metrics.height + 2 * AreaInset; }

  void DrawSpanArrow(const JOISTAREA& area, const std::vector<CPoint>& corners, Color colour) {
    static const CPoint Arrow[] = {{-15, 0}, {-5, 3}, {-5, 1}, {5, 1},   {5, 3},
                                   {15, 0},  {5, -3}, {5, -1}, {-5, -1}, {-5, -3}};
    const auto corner = [&](int i) { return corners[(area.direction - 1 + i) % corners.size()]; };
    CSize along = corner(1) - corner(0);
    if (corners.size() == 4) along = (corner(1) + (corner(2) - corner(3))) - corner(0);
    const double size = std::min(1.0, std::hypot(along.cx, along.cy) / 100), angle = std::atan2(along.cy, along.cx);
    const CSize room = GetSizeAround(corners);
    const bool yields = mode_ == Mode::Joist && IsSmall(room);  // the arrow makes room for the name
    const CPoint centre = GetMeanPoint(corners) - CSize(0, yields ? room.cy / 5 : 0);
    std::vector<CPoint> outline;
    for (const CPoint& point : Arrow)
      outline.push_back(RotatePoint(centre + CSize(point.x * size, point.y * size), angle, centre));
    dc_.SetPen({.style = PenStyle::None});
    dc_.SetBrush({BrushStyle::Solid, colour});
    dc_.Polygon(outline);
  }

  void DrawLoad(const LOAD& load, const std::vector<CPoint>& points, Color colour) {
    if (points.size() == 1) return dc_.Ellipse(SquareAround(points[0], PointLoadRadius));
    if (points.size() == 2) return dc_.Polygon(GetBandCorners(points[0], points[1], BeamHalf, ColumnHalf + 1));
    const Color hatch = GetItemColour(colour == Selected ? ItemColour::Red : ItemColour::Blue, Shade::Light);
    dc_.SetPen({.width = colour == Edited ? 1.0 : 3.0, .color = colour});
    dc_.SetBrush({load.loadType == LoadCode::Dead ? BrushStyle::FallingLines : BrushStyle::RisingLines, hatch});
    dc_.Polygon(Shrink(points, AreaInset + 3));
  }

  static std::span<const CSize> GetLabelPlaces(const std::vector<CPoint>& points) {
    if (points.size() != 2)
      return points.size() == 1 ? LabelPlaces::Corner : std::span<const CSize>(LabelPlaces::Below);
    const CSize along = points[1] - points[0];
    if (std::fabs(along.cy) < 0.2 * std::fabs(along.cx)) return LabelPlaces::Above;
    if (std::fabs(along.cx) < 0.2 * std::fabs(along.cy)) return LabelPlaces::Beside;
    static const CSize Falling[] = {{1, -1}, {-1, 1}}, Rising[] = {{-1, -1}, {1, 1}};
    return along.cx * along.cy > 0 ? Falling : Rising;
  }

  // Draws the labels. Those of selected items, and of items to which the mouse points, come
  // first, in case there isn't room for all.
  void DrawLabels() {
    const auto kind = editor_.GetKind();
    if (!kind) return;
    std::vector<int> slots = plan_.GetSlots(*kind, level_);
    if (kind != Kind::Load) std::ranges::stable_partition(slots, [&](int slot) { return IsMarked(slot); });
    for (const int slot : slots) {
      const std::vector<CPoint> points = GetPixels({*kind, slot});
      if (kind == Kind::Load)
        DrawLoadLabel(slot, points);
      else if (kind == Kind::JoistArea)
        DrawAreaLabel(slot, points);
      else
        canvas_.DrawLabel({GetMemberLabel(plan_, {*kind, slot}, options_)}, GetMeanPoint(points),
                          GetLabelPlaces(points), GetEditedColour(slot));
    }
  }

  // Draws the name of a joist area below or above its arrow, but never in the next area:
  // the name would seem to belong to that one.
  void DrawAreaLabel(int slot, const std::vector<CPoint>& corners) {
    const std::string label = GetMemberLabel(plan_, {Kind::JoistArea, slot}, options_);
    const CSize room = GetSizeAround(corners);
    if (dc_.GetTextExtent(label).cx > room.cx && !IsMarked(slot)) return;
    const double below = IsSmall(room) ? std::max(room.cy / 2 - AreaInset - canvas_.metrics.height / 2, 0.0)
                                       : ArrowHalf + canvas_.metrics.height / 2;
    for (const double down : {below, -below})
      if (canvas_.DrawLabel({label}, GetMeanPoint(corners) + CSize(0, down), LabelPlaces::Centre,
                            GetEditedColour(slot)))
        return;
  }

  // Loads lie on top of one another, so their labels are drawn in several rows.
  void DrawLoadLabel(int slot, const std::vector<CPoint>& points) {
    constexpr int MostRows = 4;
    if (!options_.MemberName) return;
    std::vector<CSize> places;
    for (const CSize side : GetLabelPlaces(points))
      for (int row = 0; row < MostRows; ++row) places.push_back({side.cx, side.cy + std::copysign(2 * row, side.cy)});
    canvas_.DrawLabel({GetLoadLabel(plan_.loads[slot])}, GetMeanPoint(points), places, GetEditedColour(slot),
                      /*needed=*/IsMarked(slot));
  }

  void DrawElevations() {
    if (!options_.GridElevation) return;
    for (const int slot : plan_.elevations.Slots()) {
      const GRIDPOINTELEV& raised = plan_.elevations[slot];
      if (const float offset = raised.offsets[level_]; !IsNearZero(offset))
        canvas_.DrawLabel({(offset > 0 ? "+" : "") + FormatPlanLength(offset)}, ToPixel(raised.point),
                          LabelPlaces::LowerCorner, mode_ == Mode::Grid ? Edited : Other);
    }
  }

  // Draws the reactions at the base. Numbers never cover one another: returns false if some had to be left
  // out. The mouse then shows them one by one.
  bool DrawBaseReactions(const std::optional<PlanPointer>& mouse) {
    const std::vector<PlanItem> members = GetGroundedMembers(plan_, results_);
    for (const PlanItem member : members) DrawItem(member, Edited, false);
    std::vector<PlanItem> leftOut;
    for (const PlanItem member : members)
      if (!DrawBaseReaction(member, Edited)) leftOut.push_back(member);
    if (leftOut.empty() || dc_.IsPrinting()) return leftOut.empty();
    canvas_.DrawLabel({LoadText(PlanText::CrowdedReactions)}, canvas_.window.visible.TopLeft() + CSize(2, 2),
                      LabelPlaces::LowerCorner, 0, /*needed=*/true);
    if (const auto pointed = mouse ? FindNearestItem(plan_, leftOut, *mouse) : std::nullopt) {
      DrawItem(*pointed, Selected, false);
      DrawBaseReaction(*pointed, Selected);
    }
    return false;
  }

  bool DrawBaseReaction(PlanItem member, Color colour) {
    std::vector<std::string> lines =
        DescribeBaseReaction(results_.baseReactions.at(member.slot), member.kind == Kind::Wall);
    if (const std::string name = GetMemberLabel(plan_, member, options_); !name.empty())
      lines.insert(lines.begin(), name);
    const std::vector<CPoint> points = GetPixels(member);
    return canvas_.DrawLabel(lines, GetMeanPoint(points), GetLabelPlaces(points), colour, /*needed=*/colour != Edited);
  }

  void DrawNewGridline(const GRIDLINE& line) {
    const Color colour = editor_.IsDragging() ? Selected : Band;
    canvas_.DrawGridline(line, {PenStyle::Dash, 0, colour});
    const CPoint at = canvas_.window.ToPixel({line.position, line.position});
    const CRect& area = canvas_.window.visible;
    const CPoint end = line.axis == GridAxis::NorthSouth ? CPoint(at.x, area.top + 2) : CPoint(area.right - 2, at.y);
    canvas_.DrawLabel({FormatPlanLength(line.position)}, end, LabelPlaces::LowerCorner, colour);
  }

  void DrawTarget(const PlanTarget& target, const PlanPointer& mouse) {
    for (const GRIDLINE& line : target.newGridlines) DrawNewGridline(line);
    const CPoint end = target.gridpoint ? ToPixel(*target.gridpoint) : canvas_.window.ToPixel(mouse.position);
    std::vector<CPoint> band = canvas_.ToPixels(plan_.GetGridPoints(editor_.GetPendingCorners()));
    band.push_back(end);
    dc_.SetPen({.width = 3, .color = Band});
    if (band.size() > 1) dc_.Polyline(band);
    dc_.SetPen({.width = 2, .color = Band});
    dc_.SetBrush({});
    if (target.gridpoint) dc_.Ellipse(SquareAround(end, 2 * ColumnHalf));
  }

  ConceptCanvas canvas_;
  CDC& dc_;
  const PlanEditor& editor_;
  const ConceptPlan& plan_;
  const ConceptResults& results_;
  const ConceptViewOptions& options_ = editor_.GetContent().view.options;
  const Mode mode_ = editor_.GetMode();
  const int level_ = mode_ == Mode::Reactions ? 0 : editor_.GetLevel();
  std::set<int> selected_, pointed_;
};

}  // namespace

bool DrawPlan(CDC& dc, const ModelWindow& window, const PlanEditor& editor, const ConceptResults& results,
              const std::optional<PlanPointer>& mouse) {
  return PlanPainter(dc, window, editor, results).Draw(mouse);
}

std::vector<std::string> ListBaseReactions(const ConceptPlan& plan, const ConceptResults& results) {
  std::vector<std::string> rows;
  for (const PlanItem member : GetGroundedMembers(plan, results)) {
    std::string row = plan.GetName(member) + " at " + GetGridpointName(plan, plan.GetPoints(member).front());
    if (member.kind == Kind::Wall) row += " - " + GetGridpointName(plan, plan.GetPoints(member).back());
    row += ":";
    for (const std::string& value :
         DescribeBaseReaction(results.baseReactions.at(member.slot), member.kind == Kind::Wall))
      row += "    " + value;
    rows.push_back(std::move(row));
  }
  return rows;
}

std::vector<std::string> DescribeBaseReaction(const BaseReaction& reaction, bool wall) {
  using Type = WMemberLoadType;
  constexpr struct {
    Type type;
    const char *us, *canada;
  } Letters[] = {{Type::Live, "L", "L"},       {Type::Snow, "S", "S"},    {Type::Wind, "W", "W"},
                 {Type::RoofLive, "Lr", "Ls"}, {Type::Seismic, "E", "E"}, {Type::StorageLiveUS, "Ls", "Ds"},
                 {Type::Impact, "I", "I"},     {Type::Dead, "D", "D"}};
  const SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  NumberStyle style = wall ? GetMagnitudeField(WDistribution::Line).style : NumberStyle();
  if (wall) style.precision = IsMetric() ? 2 : 0;
  style.truncation = TRUNCATION_STYLE::KeepZeros;
  std::vector<std::string> lines;
  const auto add = [&](float value, const char* letter) {
    if (IsNearZero(value)) return;
    lines.push_back(Trim(FormatQuantity(wall ? Quantity::LineLoad : Quantity::Force, value, style)) + " " + letter);
  };
  for (const auto& row : Letters)
    for (const LoadsByType* forces : {&reaction.peak, &reaction.reversed})
      add((*forces)[static_cast<size_t>(row.type)], IsCanada() ? row.canada : row.us);
  add(-reaction.uplift, "U");
  return lines;
}
