#include "memberapp/ui/concept/drawing/PlanDrawing.h"

#include <set>

#include "common/base/SetRevert.h"
#include "common/units/UnitConversion.h"
#include "memberapp/concept/editor/PlanLoadUnits.h"
#include "platform/core/Text.h"

namespace {

using Mode = PlanEditMode;
using Kind = PlanItemKind;

const Color Faint = GetItemColour(ItemColour::Grey, Shade::Light), Other = GetItemColour(ItemColour::Grey, Shade::Dark),
            Edited = GetItemColour(ItemColour::Blue), Selected = GetItemColour(ItemColour::Red),
            Pointed = GetItemColour(ItemColour::Orange), Band = GetItemColour(ItemColour::Green),
            Paper = GetItemColour(ItemColour::White);

constexpr double ColumnHalf = 4, BeamHalf = 2, WallHalf = 3, PointLoadRadius = 5, AreaInset = 5;

// The rectangle around a line; `inset` keeps its ends clear of the columns.
std::vector<CPoint> GetBandCorners(CPoint from, CPoint to, double half, double inset) {
  const double length = std::max(std::hypot(to.x - from.x, to.y - from.y), 1.0);
  const double dx = (to.x - from.x) / length, dy = (to.y - from.y) / length;
  inset = std::min(inset, length / 4);
  const CSize along(dx * inset, dy * inset), across(-dy * half, dx * half);
  return {from + along + across, to - along + across, to - along - across, from + along - across};
}

// Each side of a convex outline moves inwards, so that the beams and walls under it stay in sight.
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

class PlanPainter {
 public:
  PlanPainter(CDC& dc, const ConceptWindow& window, const PlanEditor& editor, const ConceptResults& results)
      : canvas_(dc, window), dc_(dc), editor_(editor), plan_(editor.GetPlan()), results_(results) {}

  void Draw(const std::optional<PlanPointer>& mouse) {
    const PlanTarget target = mouse ? editor_.GetTarget(*mouse) : PlanTarget();
    pointed_ = {target.slots.begin(), target.slots.end()};
    if (!dc_.IsPrinting()) selected_ = {editor_.GetSelection().begin(), editor_.GetSelection().end()};
    DrawGridlines();
    DrawMembers();
    DrawGridlineNames();
    if (mode_ == Mode::Reactions) {
      DrawBaseReactions();
    } else {
      DrawElevations();
      DrawLabels();
    }
    if (mouse) DrawTarget(target, *mouse);
  }

 private:
  Color GetEditedColour(int slot) const {
    return selected_.contains(slot) ? Selected : pointed_.contains(slot) ? Pointed : Edited;
  }
  bool IsMarked(int slot) const { return GetEditedColour(slot) != Edited; }

  // The marked ones last.
  std::vector<int> Order(std::vector<int> slots) const {
    std::ranges::stable_partition(slots, [&](int slot) { return !IsMarked(slot); });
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
  }

  void DrawAll(Kind kind, int level, Color colour) {
    for (const int slot : plan_.GetSlots(kind, level)) DrawItem({kind, slot}, colour, false);
  }

  // Hollow: its section is still to be chosen.
  void DrawItem(PlanItem item, Color colour, bool hollow) {
    const std::vector<CPoint> points = GetPixels(item);
    dc_.SetPen({.width = 1, .color = colour});
    dc_.SetBrush({BrushStyle::Solid, hollow ? Paper : colour});
    switch (item.kind) {
      case Kind::Column: return dc_.Rectangle(SquareAround(points[0], ColumnHalf));
      case Kind::Wall: return dc_.Polygon(GetBandCorners(points[0], points[1], WallHalf, 0));
      case Kind::Beam: return dc_.Polygon(GetBandCorners(points[0], points[1], BeamHalf, ColumnHalf + 1));
      case Kind::JoistArea: return DrawJoistArea(plan_.joistAreas[item.slot], points, colour);
      case Kind::Load: return DrawLoad(plan_.loads[item.slot], points, colour);
    }
  }

  void DrawJoistArea(const JOISTAREA& area, const std::vector<CPoint>& corners, Color colour) {
    const bool edited = colour != Faint && colour != Other;
    dc_.SetPen({.width = edited ? 2.0 : 1.0, .color = colour});
    dc_.SetBrush({});
    dc_.Polygon(Shrink(corners, AreaInset));
    DrawSpanArrow(area, corners, !edited || plan_.groups[area.group].designed ? colour : 0);
  }

  void DrawSpanArrow(const JOISTAREA& area, const std::vector<CPoint>& corners, Color colour) {
    static const CPoint Arrow[] = {{-15, 0}, {-5, 3}, {-5, 1}, {5, 1},   {5, 3},
                                   {15, 0},  {5, -3}, {5, -1}, {-5, -1}, {-5, -3}};
    const auto corner = [&](int i) { return corners[(area.direction - 1 + i) % corners.size()]; };
    CSize along = corner(1) - corner(0);
    if (corners.size() == 4) along = (corner(1) + (corner(2) - corner(3))) - corner(0);
    const double size = std::min(1.0, std::hypot(along.cx, along.cy) / 100), angle = std::atan2(along.cy, along.cx);
    const CPoint centre = GetMeanPoint(corners);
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
    const Color hatch = colour == Edited ? GetItemColour(ItemColour::Blue, Shade::Light) : colour;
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

  // Where they crowd, those of the marked members come first.
  void DrawLabels() {
    const auto kind = editor_.GetKind();
    if (!kind || kind == Kind::Load) return;
    std::vector<int> slots = plan_.GetSlots(*kind, level_);
    std::ranges::stable_partition(slots, [&](int slot) { return IsMarked(slot); });
    for (const int slot : slots) {
      const std::vector<CPoint> points = GetPixels({*kind, slot});
      const double belowArrow = kind == Kind::JoistArea ? 12 : 0;
      canvas_.DrawLabel({GetMemberLabel(plan_, {*kind, slot}, options_)}, GetMeanPoint(points) + CSize(0, belowArrow),
                        GetLabelPlaces(points), GetEditedColour(slot));
    }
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

  // Of all that stands on the ground, whichever level it reaches up to.
  void DrawBaseReactions() {
    const auto itemOf = [&](int slot) {
      return PlanItem{plan_.IsWall(plan_.verticals[slot]) ? Kind::Wall : Kind::Column, slot};
    };
    for (const auto& [slot, reaction] : results_.baseReactions) DrawItem(itemOf(slot), Edited, false);
    for (const auto& [slot, reaction] : results_.baseReactions) {
      const PlanItem item = itemOf(slot);
      std::vector<std::string> lines = DescribeBaseReaction(reaction, item.kind == Kind::Wall);
      if (const std::string name = GetMemberLabel(plan_, item, options_); !name.empty())
        lines.insert(lines.begin(), name);
      const std::vector<CPoint> points = GetPixels(item);
      canvas_.DrawLabel(lines, GetMeanPoint(points), GetLabelPlaces(points), Edited, /*needed=*/true);
    }
  }

  void DrawTarget(const PlanTarget& target, const PlanPointer& mouse) {
    for (const GRIDLINE& line : target.newGridlines)
      canvas_.DrawGridline(line, {PenStyle::Dash, 0, editor_.IsDragging() ? Selected : Band});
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

void DrawPlan(CDC& dc, const ConceptWindow& window, const PlanEditor& editor, const ConceptResults& results,
              const std::optional<PlanPointer>& mouse) {
  PlanPainter(dc, window, editor, results).Draw(mouse);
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
  for (const auto& row : Letters) add(reaction.peak[static_cast<size_t>(row.type)], IsCanada() ? row.canada : row.us);
  add(-reaction.uplift, "U");
  return lines;
}
