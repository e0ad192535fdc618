#include "connection/module/ui/HangerSketch.h"

#include <algorithm>
#include <numbers>

#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/plates/FastenerTexts.h"
#include "connection/module/topology/Hanger.h"

namespace {

namespace SketchText {
enum : int { AlongPurlin = 1130, AlongGirder, FacePlates, SidePlates };
constexpr int EachSidePlate = 1620;
}  // namespace SketchText

using Outline = std::vector<CPoint>;
constexpr double Pi = std::numbers::pi;
constexpr int RoundCorners = 32;  // corners of the polygon that is drawn for a circle

Outline Box(double left, double bottom, double right, double top) {
  return {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
}

Outline RegularPolygon(CPoint centre, double radius, int corners) {
  Outline outline;
  for (int i = 0; i <= corners; ++i)
    outline.push_back(centre + CSize(radius * std::cos(2 * Pi * i / corners), radius * std::sin(2 * Pi * i / corners)));
  return outline;
}

// Adds the cut end of a beam with a break mark, between two heights.
void AddBrokenEnd(Outline& outline, double x, double from, double to) {
  const double middle = (from + to) / 2, step = std::copysign(std::min(10.0, std::abs(to - from) / 8), to - from);
  outline.insert(outline.end(), {{x, from},
                                 {x, middle - 2 * step},
                                 {x - 2.5 * step, middle - step},
                                 {x + 2.5 * step, middle + step},
                                 {x, middle + 2 * step},
                                 {x, to}});
}

// Returns the part of an outline between two heights.
Outline CutOff(Outline outline, double lowest, double highest) {
  for (const auto& [limit, inside] : {std::pair(lowest, 1), std::pair(highest, -1)}) {
    Outline kept;
    for (size_t i = 0; i < outline.size(); ++i) {
      const CPoint a = outline[i], b = outline[(i + 1) % outline.size()];
      const bool keepsA = (a.y - limit) * inside >= 0, keepsB = (b.y - limit) * inside >= 0;
      if (keepsA) kept.push_back(a);
      if (keepsA != keepsB) kept.emplace_back(std::lerp(a.x, b.x, (limit - a.y) / (b.y - a.y)), limit);
    }
    outline = std::move(kept);
  }
  return outline;
}

// Returns where the rows or the columns of fasteners are on a plate, in ascending order. `coordinate`: y for the
// heights of the rows, x for the places of the columns.
std::vector<float> FindLines(const FastenerLayout& layout, float PlatePoint::*coordinate) {
  std::vector<float> lines;
  for (const PlatePoint& centre : layout.centres) lines.push_back(centre.*coordinate);
  std::ranges::sort(lines);
  lines.erase(std::unique(lines.begin(), lines.end(), [](float a, float b) { return b - a < 0.01f; }), lines.end());
  return lines;
}

// Returns the outline of a rivet, which is flat and driven with its long side parallel to the grain.
Outline RivetHead(const FastenerLayout& layout, CPoint centre, double grainAngle) {
  const double cosine = std::cos(grainAngle), sine = std::sin(grainAngle);
  Outline head = Box(-layout.headSize / 2, -layout.diameter / 2, layout.headSize / 2, layout.diameter / 2);
  for (CPoint& p : head) p = centre + CSize(p.x * cosine - p.y * sine, p.x * sine + p.y * cosine);
  return head;
}

void AddHeadFromAbove(SketchView& view, const FastenerLayout& layout, CPoint centre, double grainAngle = 0) {
  if (layout.shearPlateDiameter > 0)
    view.shapes.push_back({SketchInk::Hidden, RegularPolygon(centre, layout.shearPlateDiameter / 2, RoundCorners)});
  if (layout.shape == FastenerShape::Rivet)
    view.shapes.push_back({SketchInk::Fastener, RivetHead(layout, centre, grainAngle)});
  else if (layout.shape == FastenerShape::NailOrScrew)
    view.shapes.push_back({SketchInk::Fastener, RegularPolygon(centre, layout.headSize / 2, RoundCorners)});
  else
    view.shapes.push_back({SketchInk::Fastener, RegularPolygon(centre, layout.headSize / std::numbers::sqrt3, 6)});
}

// Draws one fastener from the side. Depths are measured from the underside of its head into the wood.
class FastenerProfile {
 public:
  FastenerProfile(SketchView& view, const FastenerLayout& layout, CPoint underHead, int inwards)
      : view_(view), layout_(layout), start_(underHead), inwards_(inwards) {}

  // Draws the fastener. `grip`: the distance from a bolt's head to the washer or nut at its other end.
  void Draw(double plateThickness, double grip) {
    const double d = layout_.diameter, radius = d / 2;
    if (layout_.shearPlateDiameter > 0) {
      const double half = layout_.shearPlateDiameter / 2, deep = plateThickness + layout_.shearPlateDepth;
      AddHidden({At(plateThickness, half), At(deep, half), At(deep, -half), At(plateThickness, -half)});
    }
    if (layout_.shape == FastenerShape::Rivet || layout_.shape == FastenerShape::NailOrScrew) {
      AddHidden({At(0, 0), At(layout_.length, 0)});
      return;
    }
    AddHexagon(-0.675 * d, 0);
    if (layout_.shape == FastenerShape::LagScrew) {
      const double shank = layout_.length - layout_.tipLength;
      AddHidden({At(0, radius), At(shank, radius), At(layout_.length, 0), At(shank, -radius), At(0, -radius)});
      return;
    }
    for (const double side : {radius, -radius}) AddHidden({At(0, side), At(grip, side)});
    const double nut = grip + layout_.washerThickness;
    if (layout_.washerSize > 0) AddBlock(SketchInk::Steel, grip, nut, layout_.washerSize / 2);
    AddBlock(SketchInk::Fastener, nut, nut + 1.1 * d, radius);
    AddHexagon(nut, nut + 0.875 * d);
  }

 private:
  CPoint At(double depth, double across) const { return {start_.x + inwards_ * depth, start_.y + across}; }
  void AddHidden(Outline line) { view_.shapes.push_back({SketchInk::Hidden, std::move(line)}); }
  void AddBlock(SketchInk ink, double from, double to, double half) {
    view_.shapes.push_back({ink, {At(from, -half), At(to, -half), At(to, half), At(from, half)}});
  }
  void AddHexagon(double from, double to) {
    const double corner = layout_.headSize / std::numbers::sqrt3;
    AddBlock(SketchInk::Fastener, from, to, corner);
    AddBlock(SketchInk::Fastener, from, to, corner / 2);
  }

  SketchView& view_;
  const FastenerLayout& layout_;
  CPoint start_;
  int inwards_;
};

// Draws the views of a hanger. Heights are measured from the purlin's bottom.
class HangerSketcher {
 public:
  HangerSketcher(const PlateHanger& hanger, const ConnectorFormats& formats)
      : formats_(formats),
        joint_(hanger.joint),
        face_(hanger.face),
        side_(hanger.side),
        seat_(hanger.GetShownSeat(formats)),
        faceFasteners_(face_.GetFastenerLayout()),
        sideFasteners_(side_.GetFastenerLayout()),
        faceBottom_(hanger.plateOffset),
        faceTop_(faceBottom_ + face_.length),
        gap_(joint_.settings.plateClearance / 2),
        breadth_(joint_.purlin.breadth),
        depth_(joint_.purlin.depth) {}

  // Returns the view along the purlin. x is measured from the purlin's downhill face.
  SketchView ViewAlongPurlin() const {
    SketchView view;
    const double beyond = gap_ + side_.thickness + face_.width + std::max(breadth_ / 2, 50.0);
    const double left = -beyond, right = breadth_ + beyond;
    AddGirderElevation(view, left, right);
    if (!joint_.IsLevel()) AddSlopeMark(view, right);
    AddSection(view, SketchInk::Purlin, {0, 0}, {breadth_, depth_});
    AddHangerFromFront(view);
    view.bands = {DimensionOffsets(left), DimensionFaceHeights(right), DimensionFaceWidths(),
                  DimensionPurlinBreadth(right)};
    view.caption = {DescribeView(SketchText::AlongPurlin, joint_.purlin),
                    DescribePlate(SketchText::FacePlates, face_, faceFasteners_)};
    return view;
  }

  // Returns the view along the girder. x is measured from the girder's face along the purlin.
  SketchView ViewAlongGirder() const {
    SketchView view;
    const double end = std::max(side_.length, seat_.length) + std::max(depth_ / 4, 60.0);
    AddGirderSection(view);
    Outline purlin{{0, depth_}, {0, 0}};
    AddBrokenEnd(purlin, end, 0, depth_);
    view.shapes.push_back({SketchInk::Purlin, purlin});
    AddHangerFromSide(view);
    view.bands = {DimensionSideLengths(), DimensionSideHeights(end), DimensionSeat()};
    const bool goThrough = sideFasteners_.shape == FastenerShape::Bolt;
    view.caption = {
        DescribeView(SketchText::AlongGirder, joint_.girder),
        DescribePlate(goThrough ? SketchText::SidePlates : SketchText::EachSidePlate, side_, sideFasteners_)};
    return view;
  }

 private:
  double GirderBottom(double x) const { return x * joint_.tangent - joint_.depthBelowPurlin; }
  double GirderTop(double x) const { return GirderBottom(x) + joint_.GetVerticalDepth(); }
  // Returns how far the picture reaches beyond the hanger, above and below it, to show the girder. This is less for a
  // steep girder, whose section is already high if it is measured vertically.
  double GetShownBeyond() const { return (joint_.tangent > 1 ? 0.4 : 1.5) * joint_.girder.depth; }
  double LowestShown() const { return std::min(faceBottom_, 0.0) - GetShownBeyond(); }
  double HighestShown() const { return std::max({faceTop_, depth_, GirderTop(0)}) + GetShownBeyond(); }
  // Returns the x at which a face plate meets its side plate. `direction`: 1 for the face plate
  // on the right, -1 for the one on the left.
  double FaceInnerEdge(int direction) const {
    return direction < 0 ? -gap_ - side_.thickness : breadth_ + gap_ + side_.thickness;
  }

  std::string Text(double mm, JointQuantity quantity) const {
    const float length = static_cast<float>(mm);
    return formats_.units == Metric ? formats_.BareLength(length, quantity, FormatUse::Drawing)
                                    : formats_.Length(length, quantity, FormatUse::Drawing);
  }
  DimensionChain Measure(CPoint from, CPoint to, double value, JointQuantity quantity) const {
    return {{from, to}, {Text(value, quantity)}};
  }

  // Returns the dimensions of the edge distances and spacings across a plate.
  // Equal spacings are combined, as in 3 @ 2-1/4.
  DimensionChain MeasureLines(const std::vector<float>& lines, double size, auto&& place) const {
    DimensionChain chain{{place(0), place(lines.front())}, {Text(lines.front(), JointQuantity::Spacing)}};
    for (size_t first = 0, last = 1; last < lines.size(); ++last) {
      const float spacing = lines[first + 1] - lines[first];
      if (last + 1 < lines.size() && std::abs(lines[last + 1] - lines[last] - spacing) < 0.01f) continue;
      const std::string text = Text(spacing, JointQuantity::Spacing);
      chain.points.push_back(place(lines[last]));
      chain.texts.push_back(last - first > 1 ? Format("%d @ %s", last - first, text) : text);
      first = last;
    }
    chain.points.push_back(place(size));
    chain.texts.push_back(Text(size - lines.back(), JointQuantity::Spacing));
    return chain;
  }

  std::string DescribeView(int text, const IMember& member) const {
    return Format(ModuleText(text), Text(member.breadth, JointQuantity::Member),
                  Text(member.depth, JointQuantity::Member));
  }

  std::string DescribePlate(int text, const IPlate& plate, const FastenerLayout& layout) const {
    return Format(ModuleText(text), formats_.Length(plate.thickness, JointQuantity::PlateThickness, FormatUse::Drawing),
                  layout.centres.size(), DescribeFastener(layout, formats_, FormatUse::Drawing));
  }

  static void AddSection(SketchView& view, SketchInk ink, CPoint low, CPoint high) {
    view.shapes.push_back({ink, Box(low.x, low.y, high.x, high.y)});
    view.shapes.push_back({SketchInk::Thin, {low, high}});
    view.shapes.push_back({SketchInk::Thin, {{low.x, high.y}, {high.x, low.y}}});
  }

  void AddGirderSection(SketchView& view) const {
    const double back = -joint_.girder.breadth, top = GirderTop(0);
    if (GirderBottom(0) >= LowestShown()) return AddSection(view, SketchInk::Girder, {back, GirderBottom(0)}, {0, top});
    Outline outline;
    AddBrokenEnd(outline, LowestShown(), back, 0);
    for (CPoint& point : outline) std::swap(point.x, point.y);
    outline.insert(outline.end(), {{0, top}, {back, top}});
    view.shapes.push_back({SketchInk::Girder, outline});
  }

  void AddGirderElevation(SketchView& view, double left, double right) const {
    Outline girder;
    // The break marks stand within the shown part of the girder.
    const auto shown = [&](double y) { return std::clamp(y, LowestShown(), HighestShown()); };
    girder.emplace_back(right, GirderBottom(right));
    AddBrokenEnd(girder, right, shown(GirderBottom(right)), shown(GirderTop(right)));
    girder.insert(girder.end(), {{right, GirderTop(right)}, {left, GirderTop(left)}});
    AddBrokenEnd(girder, left, shown(GirderTop(left)), shown(GirderBottom(left)));
    girder.emplace_back(left, GirderBottom(left));
    view.shapes.push_back({SketchInk::Girder, CutOff(girder, LowestShown(), HighestShown())});
  }

  // Returns the highest shown point of the girder's top edge.
  CPoint GetSummit(double right) const {
    const double hidden = GirderTop(right) - HighestShown();
    return hidden > 0 ? CPoint(right - hidden / joint_.tangent, HighestShown()) : CPoint(right, GirderTop(right));
  }

  void AddSlopeMark(SketchView& view, double right) const {
    const CPoint corner = GetSummit(right);
    const double radius = (right - breadth_) / 2;
    Outline mark{corner, corner - CSize(1.3 * radius, 0)};
    constexpr int ArcSteps = 8;
    for (int i = 0; i <= ArcSteps; ++i) {
      const double angle = joint_.slope * i / ArcSteps;
      mark.push_back(corner - CSize(radius * std::cos(angle), radius * std::sin(angle)));
    }
    view.shapes.push_back({SketchInk::Thin, mark});
    view.notes.push_back({corner, Format("%2.1f°", joint_.slope * 180 / Pi)});
  }

  void AddHangerFromFront(SketchView& view) const {
    view.shapes.push_back({SketchInk::Steel, Box(-gap_, -seat_.thickness, breadth_ + gap_, 0)});
    for (const int direction : {-1, 1}) {
      const double inner = FaceInnerEdge(direction);
      view.shapes.push_back({SketchInk::Steel, Box(inner, faceBottom_, inner + direction * face_.width, faceTop_)});
      for (const PlatePoint& centre : faceFasteners_.centres)
        AddHeadFromAbove(view, faceFasteners_, {inner + direction * centre.x, faceBottom_ + centre.y}, joint_.slope);
      view.shapes.push_back({SketchInk::Steel, Box(inner, 0, inner - direction * side_.thickness, side_.width)});
    }
    const double grip = FaceInnerEdge(1) - FaceInnerEdge(-1);
    for (const float y : FindLines(sideFasteners_, &PlatePoint::y)) {
      FastenerProfile(view, sideFasteners_, {FaceInnerEdge(-1), y}, 1).Draw(side_.thickness, grip);
      if (sideFasteners_.shape != FastenerShape::Bolt)
        FastenerProfile(view, sideFasteners_, {FaceInnerEdge(1), y}, -1).Draw(side_.thickness, grip);
    }
  }

  void AddHangerFromSide(SketchView& view) const {
    view.shapes.push_back({SketchInk::Steel, Box(0, -seat_.thickness, seat_.length, 0)});
    view.shapes.push_back({SketchInk::Steel, Box(0, 0, side_.length, side_.width)});
    for (const PlatePoint& centre : sideFasteners_.centres)
      AddHeadFromAbove(view, sideFasteners_, {centre.x, centre.y});
    view.shapes.push_back({SketchInk::Steel, Box(0, faceBottom_, face_.thickness, faceTop_)});
    double back = -joint_.girder.breadth;
    if (faceFasteners_.backingPlate) {
      view.shapes.push_back({SketchInk::Steel, Box(back - face_.thickness, faceBottom_, back, faceTop_)});
      back -= face_.thickness;
    }
    for (const float y : FindLines(faceFasteners_, &PlatePoint::y))
      FastenerProfile(view, faceFasteners_, {face_.thickness, faceBottom_ + y}, -1)
          .Draw(face_.thickness, face_.thickness - back);
  }

  // Shows the distances from the purlin's bottom to that of the face plates, and from the purlin's top to the girder's.
  DimensionBand DimensionOffsets(double left) const {
    DimensionBand band{ViewSide::Left, left};
    const auto measure = [&](CPoint from, CPoint to, JointQuantity quantity) {
      if (std::abs(to.y - from.y) > formats_.GetRoundingTolerance(quantity))
        band.chains.push_back(Measure(from, to, std::abs(to.y - from.y), quantity));
    };
    measure({-gap_, 0}, {FaceInnerEdge(-1) - face_.width, faceBottom_}, JointQuantity::PlateSize);
    measure({0, depth_}, {0, depth_ + joint_.offset}, JointQuantity::Member);
    return band;
  }

  DimensionBand DimensionFaceHeights(double right) const {
    const double x = FaceInnerEdge(1) + face_.width;
    DimensionBand band{ViewSide::Right, right + 15};
    if (!faceFasteners_.centres.empty())
      band.chains.push_back(MeasureLines(FindLines(faceFasteners_, &PlatePoint::y), face_.length,
                                         [&](double y) { return CPoint(x, faceBottom_ + y); }));
    band.chains.push_back(Measure({x, faceBottom_}, {x, faceTop_}, face_.length, JointQuantity::PlateSize));
    return band;
  }

  DimensionBand DimensionFaceWidths() const {
    const double left = FaceInnerEdge(-1), right = FaceInnerEdge(1), y = faceBottom_;
    // The dimensions stand below the girder, since their texts are wider than the face plate. The girder
    // is lowest at the left edge of the plates.
    const double girder = std::max(GirderBottom(left - face_.width), LowestShown());
    DimensionBand band{ViewSide::Bottom, std::min({girder, y, -double(seat_.thickness)})};
    if (!faceFasteners_.centres.empty())
      band.chains.push_back(MeasureLines(FindLines(faceFasteners_, &PlatePoint::x), face_.width,
                                         [&](double x) { return CPoint(right + x, y); }));
    band.chains.push_back(
        {{{left - face_.width, y}, {left, y}, {-gap_, 0}, {breadth_ + gap_, 0}},
         {Text(face_.width, JointQuantity::PlateSize), "", Text(seat_.width, JointQuantity::PlateSize)}});
    return band;
  }

  // Returns what stands above the purlin and the slope mark: the dimension of
  // the purlin's breadth, and the gravity load.
  DimensionBand DimensionPurlinBreadth(double right) const {
    return {ViewSide::Top,
            std::max(depth_, GetSummit(right).y),
            {Measure({0, depth_}, {breadth_, depth_}, breadth_, JointQuantity::Member)},
            formats_.Force(joint_.GetGravityLoad()),
            breadth_ / 2};
  }

  DimensionBand DimensionSideLengths() const {
    const double y = side_.width;
    DimensionBand band{ViewSide::Top, std::max({depth_, GirderTop(0), y})};
    if (!sideFasteners_.centres.empty())
      band.chains.push_back(MeasureLines(FindLines(sideFasteners_, &PlatePoint::x), side_.length,
                                         [&](double x) { return CPoint(x, y); }));
    band.chains.push_back(Measure({0, y}, {side_.length, y}, side_.length, JointQuantity::PlateSize));
    return band;
  }

  DimensionBand DimensionSideHeights(double end) const {
    const double x = side_.length;
    DimensionBand band{ViewSide::Right, end + 15};
    if (!sideFasteners_.centres.empty())
      band.chains.push_back(
          MeasureLines(FindLines(sideFasteners_, &PlatePoint::y), side_.width, [&](double y) { return CPoint(x, y); }));
    band.chains.push_back(
        {{{seat_.length, -seat_.thickness}, {x, 0}, {x, side_.width}},
         {Text(seat_.thickness, JointQuantity::PlateThickness), Text(side_.width, JointQuantity::PlateSize)}});
    band.chains.push_back(Measure({end, 0}, {end, depth_}, depth_, JointQuantity::Member));
    if (joint_.HasPullout()) band.load = formats_.Force(joint_.GetPulloutLoad());
    band.loadPosition = depth_ / 2;
    return band;
  }

  DimensionBand DimensionSeat() const {
    const double y = -seat_.thickness;
    return {ViewSide::Bottom,
            std::min(y, std::max(GirderBottom(0), LowestShown())),
            {Measure({0, y}, {seat_.length, y}, seat_.length, JointQuantity::PlateSize)}};
  }

  const ConnectorFormats& formats_;
  const IBeamToBeamSloped& joint_;
  const IPlate &face_, &side_;
  const IBearingPlate seat_;
  const FastenerLayout faceFasteners_, sideFasteners_;
  const double faceBottom_, faceTop_;
  const double gap_;              // between the purlin and a side plate
  const double breadth_, depth_;  // breadth and depth of the purlin
};

}  // namespace

Sketch SketchHanger(const PlateHanger& hanger, const ConnectorFormats& formats) {
  const HangerSketcher sketcher(hanger, formats);
  return {sketcher.ViewAlongPurlin(), sketcher.ViewAlongGirder()};
}
