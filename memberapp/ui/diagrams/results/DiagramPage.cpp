// Draws a page with the diagrams of a member, such as shear and bending moment. Those of a beam are in bands one below
// the other, and those of a column in strips side by side.
#include <cmath>

#include "common/ui/Drawing.h"
#include "common/units/QuantityText.h"
#include "member/model/wmember/WMember.h"
#include "memberapp/ui/diagrams/DiagramTexts.h"
#include "memberapp/ui/diagrams/member/ColumnElevation.h"
#include "memberapp/ui/diagrams/results/DiagramPlot.h"
#include "platform/core/Text.h"

namespace {

using Look = DiagramPlot::Curve::Look;

constexpr DiagramKind PageOrder[] = {DiagramKind::LoadEnvelope, DiagramKind::Reaction, DiagramKind::Shear,
                                     DiagramKind::Bending, DiagramKind::Deflection};
constexpr double LegendScale = 0.9;
// Sizes of parts of the page, in heights of a text line.
constexpr double LegendWidth = 15.5, LeastBand = 9.5, LeastStrip = 15, LeastArrow = 1.4, SupportSize = 0.55;

// Draws one diagram along its member. `low` and `high`: how far it may reach to both sides of the axis.
class PlotPainter {
 public:
  PlotPainter(Sketch& sketch, const DiagramPlot& plot, const MemberDiagramData& data, const DiagramAxis& axis,
              double low, double high)
      : sketch_(sketch), plot_(plot), data_(data), axis_(axis), line_(sketch.Line()), room_(std::max(high - low, 1.0)) {
    float least = 0, most = 0;
    const auto include = [&](float value) { least = std::min(least, value), most = std::max(most, value); };
    for (const DiagramPlot::Curve& curve : plot.curves)
      for (const CurvePoint& point : curve.points) include(point.value);
    for (const DiagramPlot::Mark& reaction : plot.reactions) include(-reaction.at.value);
    // Room for the arrows of reactions: they begin beyond the support, and even the smallest one needs some length.
    // Rows of loads need room too, since the size of a point load is written above it.
    const double reserve = plot.reactions.empty() ? 0 : LeastArrow * line_;
    for (const LoadRow& row : plot.loads) include(row.negative ? -row.extreme : row.extreme);
    double below = least == 0 ? 0 : reserve, above = most == 0 ? 0 : reserve;
    const RowScale gaps(line_, 0);
    for (const LoadRow& row : plot.loads)
      (row.negative ? below : above) = gaps.PitchOf(row) - (row.Has(WDistribution::Moment) ? 0 : gaps.HeightOf(row));
    const double reach = std::clamp(room_ - below - above, 0.0, (plot.reactions.empty() ? 16 : 4) * line_);
    scale_ = most > least ? reach / (most - least) : 0;
    axis_ = axis.Moved((low + high - above + below - (most + least) * scale_) / 2);
  }

  void Draw(PositionScale& positions) {
    for (const DiagramPlot::Curve& curve : plot_.curves) Fill(curve);
    for (const DiagramPlot::Curve& curve : plot_.curves) Stroke(curve);
    DrawLoads(positions);
    DrawMember(positions);
    for (const DiagramPlot::Mark& reaction : plot_.reactions) DrawReaction(reaction);
    for (const DiagramPlot::Mark& mark : plot_.marks) DrawMark(mark, positions);
    DrawAxialForces();
  }

 private:
  // True if a point lies on the line between its neighbours. Such a point is left out: rounded to a pixel,
  // it would only put a kink into that line.
  bool LiesOnLine(CurvePoint from, CurvePoint point, CurvePoint to) const {
    if (!(from.x < point.x && point.x < to.x)) return false;
    const float onLine = std::lerp(from.value, to.value, (point.x - from.x) / (to.x - from.x));
    return std::abs(point.value - onLine) * scale_ < 0.1;
  }

  std::vector<CPoint> Trace(const DiagramPlot::Curve& curve) const {
    std::vector<CPoint> points;
    const bool closed = curve.look != Look::Plain && !curve.points.empty();
    if (closed) points.push_back(axis_.At(curve.points.front().x));
    const std::vector<CurvePoint>& all = curve.points;
    for (size_t i = 0, kept = 0; i < all.size(); ++i) {
      if (i > 0 && i + 1 < all.size() && LiesOnLine(all[kept], all[i], all[i + 1])) continue;
      points.push_back(axis_.At(all[i].x, all[i].value * scale_));
      kept = i;
    }
    if (closed) points.push_back(axis_.At(curve.points.back().x));
    return points;
  }

  void Fill(const DiagramPlot::Curve& curve) {
    if (curve.look != Look::Filled) return;
    sketch_.AddPolygon(Trace(curve), {PenStyle::None},
                       SolidBrush(BlendColours(curve.colour, PictureColour::White, 0.9)));
  }

  void Stroke(const DiagramPlot::Curve& curve) {
    sketch_.AddLine(Trace(curve),
                    curve.look == Look::Faint
                        ? sketch_.Pen(BlendColours(curve.colour, PictureColour::White, 0.6))
                        : sketch_.Pen(curve.colour, 1.4, curve.look == Look::Dotted ? PenStyle::Dot : PenStyle::Solid));
  }

  void DrawMember(PositionScale& positions) {
    sketch_.AddLine({axis_.At(0), axis_.At(data_.length)}, sketch_.Pen(PictureColour::Black, 2));
    std::vector<float> nodes;
    for (const MemberDiagramData::Reaction& at : data_.reactions) nodes.push_back(at.x * data_.length);
    if (nodes.empty()) nodes = {0, data_.length};
    const auto cantilevers = static_cast<Cantilevers>(data_.cantileverCode);
    for (size_t i = 0; i < nodes.size(); ++i) {
      positions.AddSupport(nodes[i]);
      const bool free = (i == 0 && HasFirst(cantilevers)) || (i + 1 == nodes.size() && HasLast(cantilevers));
      if (!free && !axis_.IsUpright()) DrawSupportSymbol(sketch_, axis_.At(nodes[i]), {0, -1}, SupportSize * line_);
    }
    const CPoint base = axis_.origin;
    if (axis_.IsUpright())
      DrawColumnEnds(sketch_, static_cast<EndConditions>(data_.endCondition),
                     {base.x, base.y, base.x, axis_.At(data_.length).y});
  }

  // Returns 1 if a curve rises steeply through the point, -1 if it falls steeply, and 0 at peaks, jumps and ends.
  int GetTrend(CurvePoint at) const {
    constexpr double steep = 0.12;
    for (const DiagramPlot::Curve& curve : plot_.curves)
      for (size_t i = 1; i + 1 < curve.points.size(); ++i) {
        const CurvePoint before = curve.points[i - 1], after = curve.points[i + 1];
        if (curve.points[i].x != at.x || curve.points[i].value != at.value) continue;
        if (before.x == at.x || after.x == at.x || (at.value - before.value) * (after.value - at.value) <= 0) return 0;
        const double rise = (after.value - before.value) * scale_, run = (after.x - before.x) * axis_.along.cx;
        return std::abs(rise) < steep * run ? 0 : rise > 0 ? 1 : -1;
      }
    return 0;
  }

  bool WriteOutside(CPoint point, double side, const std::string& text, bool bold, int trend = 0) {
    using enum LabelSide;
    constexpr LabelSide ofBeam[2][3] = {{BelowLeft, Below, BelowRight}, {AboveRight, Above, AboveLeft}};
    const LabelSide outside = axis_.IsUpright() ? (side > 0 ? Left : Right) : ofBeam[side > 0][trend + 1];
    return sketch_.PlaceLabel(point + axis_.across * (side * 0.2 * line_), text, {outside}, {.bold = bold});
  }

  // Writes a value between the curve and the member, on the side of the point that is nearer to
  // midspan: to the right of positive values, and to the left of negative ones. If there is too little
  // room, only the critical value is written.
  bool WriteInside(CPoint point, const DiagramPlot::Mark& mark) {
    const double span = axis_.along.cx * data_.length / std::max(double(data_.reactions.size()) - 1, 1.0);
    if (!mark.critical && (std::abs(mark.at.value) * scale_ < 1.6 * line_ || span < 20 * line_)) return false;
    const bool positive = mark.at.value > 0;
    const CSize inwards = CSize(1, -1) * ((positive ? 0.2 : -0.2) * line_);
    return sketch_.PlaceLabel(point + inwards, mark.text, {positive ? LabelSide::BelowRight : LabelSide::AboveLeft},
                              {.colour = GetItemColour(ItemColour::Green), .bold = mark.critical});
  }

  void DrawMark(const DiagramPlot::Mark& mark, PositionScale& positions) {
    const CPoint at = axis_.At(mark.at.x, mark.at.value * scale_);
    const bool written =
        mark.inner ? WriteInside(at, mark)
                   : WriteOutside(at, mark.at.value < 0 ? -1 : 1, mark.text, mark.critical, GetTrend(mark.at));
    if (written || mark.withPosition || mark.text.empty())
      sketch_.AddDot(at, (mark.critical ? 0.22 : 0.14) * line_, mark.colour);
    if (mark.withPosition) positions.Add(mark.at.x);
  }

  // Draws a reaction as an arrow that points at the member. The arrow of a positive
  // reaction is on the negative side of the diagram.
  void DrawReaction(const DiagramPlot::Mark& reaction) {
    const double side = reaction.at.value > 0 ? -1 : 1, length = std::abs(reaction.at.value) * scale_;
    const bool roller = axis_.IsUpright() && reaction.at.x > 0;
    const double clear = side > 0 ? 0.1 * line_ : (roller ? 1.2 : SupportSize) * line_;
    const CPoint tail = axis_.At(reaction.at.x, side * std::max(length + LeastArrow * line_, clear + 0.8 * line_));
    sketch_.AddArrow(tail, axis_.At(reaction.at.x, side * clear), reaction.colour, 2);
    if (reaction.critical && !axis_.IsUpright())
      sketch_.AddDot(axis_.At(reaction.at.x), 0.2 * line_, GetItemColour(ItemColour::Red));
    WriteOutside(tail, side, reaction.text, reaction.critical);
  }

  void DrawLoads(PositionScale& positions) {
    const RowScale scale(sketch_.Line(), scale_);
    const CSize toLevels =
        axis_.IsUpright() ? CSize(0, -1.2 * line_) : CSize(axis_.along.cx * data_.length + 0.8 * line_, 0);
    for (const LoadRow& row : plot_.loads) {
      const DiagramAxis side = row.negative ? axis_.Mirrored() : axis_;
      DrawLevelScale(sketch_, {side.origin + toLevels, side.along, side.across}, row, scale);
      DrawLoadRow(sketch_, side, row, scale, GetLoadTypeColour(row.type));
      AddLoadPositions(positions, row);
    }
  }

  void DrawAxialForces() {
    const double longest = std::min(axis_.along.cy * data_.length / 3, 6 * line_);
    const float largest = std::max(plot_.bearing, -plot_.uplift);
    const auto lengthOf = [&](float force) {
      return CSize(0, std::max(longest * std::abs(force) / largest, LeastArrow * line_));
    };
    const CPoint right = axis_.origin + CSize(0.7 * line_, 0.7 * line_), left = right - CSize(1.4 * line_, 0);
    if (plot_.bearing > 0)
      sketch_.AddArrow(right, right + lengthOf(plot_.bearing), GetItemColour(ItemColour::Magenta), 2);
    if (plot_.uplift < 0) sketch_.AddArrow(left + lengthOf(plot_.uplift), left, GetItemColour(ItemColour::Red), 2);
    if (plot_.axialLoad == 0) return;
    const CPoint top = axis_.At(data_.length) + CSize(0, 0.2 * line_), far = top + CSize(0, 1.6 * line_);
    sketch_.AddArrow(plot_.axialLoad > 0 ? far : top, plot_.axialLoad > 0 ? top : far,
                     GetLoadTypeColour(WMemberLoadType::Dead), 2);
    sketch_.PlaceLabel(far, FormatForce(plot_.axialLoad, {.label = true}), {LabelSide::Above});
  }

  Sketch& sketch_;
  const DiagramPlot& plot_;
  const MemberDiagramData& data_;
  DiagramAxis axis_;
  const double line_, room_;
  double scale_ = 0;
};

// The heading of a diagram and its legend, wrapped to a width.
class Legend {
 public:
  Legend(const Sketch& sketch, const DiagramPlot& plot, double width, bool withNote) {
    const double room = width - sketch.Line();
    Add(sketch, plot.heading, room, {.bold = true});
    for (const DiagramPlot::LegendLine& line : plot.legend) {
      const LabelStyle style{.colour = line.colour, .font = FontKind::DiagramFixed, .scale = LegendScale};
      const bool shorten = !line.shortText.empty() && sketch.Measure(line.text, style).cx > room;
      Add(sketch, shorten ? line.shortText : line.text, room, style);
    }
    if (withNote) Add(sketch, plot.note, room, NoteStyle);
  }

  static constexpr LabelStyle NoteStyle{.colour = PictureColour::Guide, .scale = LegendScale, .italic = true};
  double CountLines() const { return static_cast<double>(lines_.size()) + 0.6; }
  void Draw(Sketch& sketch, const SketchBox& box) const {
    CPoint at(box.left + 0.3 * sketch.Line(), box.top - 0.3 * sketch.Line());
    for (const auto& [text, style] : lines_) {
      sketch.PlaceLabel(at, text, {LabelSide::BelowRight}, style);
      at.y -= sketch.Measure(text, style).cy + (style.bold ? 0.25 * sketch.Line() : 0);
    }
  }

 private:
  void Add(const Sketch& sketch, const std::string& text, double room, const LabelStyle& style) {
    for (std::string& line : sketch.Wrap(text, room, style)) lines_.emplace_back(std::move(line), style);
  }
  std::vector<std::pair<std::string, LabelStyle>> lines_;
};

void DrawBand(Sketch& sketch, const SketchBox& band, const DiagramPlot& plot, const MemberDiagramData& data) {
  const double line = sketch.Line(), left = band.left + (LegendWidth + 1.5) * line, right = band.right - 4 * line;
  sketch.SetBounds(band);
  Legend(sketch, plot, LegendWidth * line, false).Draw(sketch, band);
  const std::vector<std::string> note = sketch.Wrap(plot.note, band.right - left - line, Legend::NoteStyle);
  const double bottom = band.bottom + (double(note.size()) + 0.2) * line;
  for (size_t i = 0; i < note.size(); ++i)
    sketch.PlaceLabel({left, bottom - double(i) * line}, note[i], {LabelSide::BelowRight}, Legend::NoteStyle);
  if (data.length <= 0 || right <= left) return;

  const DiagramAxis axis{{left, bottom + 1.3 * line}, {(right - left) / data.length, 0}, {0, 1}};
  PositionScale positions(axis);
  PlotPainter(sketch, plot, data, axis, 1.7 * line, band.top - axis.origin.y - 1.5 * line).Draw(positions);
  positions.Draw(sketch);
}

void DrawStrip(Sketch& sketch, const SketchBox& strip, double legendLines, const DiagramPlot& plot,
               const MemberDiagramData& data) {
  const double line = sketch.Line(), bottom = strip.bottom + 2.6 * line, top = strip.top - (legendLines + 3) * line;
  sketch.SetBounds(strip);
  Legend(sketch, plot, strip.Width(), true).Draw(sketch, strip);
  if (data.length <= 0 || top <= bottom) return;

  const DiagramAxis axis{{strip.right - 4.3 * line, bottom}, {0, (top - bottom) / data.length}, {-1, 0}};
  PositionScale positions(axis);
  PlotPainter(sketch, plot, data, axis, 2.9 * line, axis.origin.x - strip.left - 2.9 * line).Draw(positions);
  positions.Draw(sketch);
}

// Returns the heading of the page. After a search, the diagrams are those of the lightest section that passes.
std::string GetPageHeading(const DiagramSource& source) {
  const bool weighs = !source.settings.analysis.ManualSelfWeight;
  if (source.member.IsSectionUnknown())
    return LoadText(weighs ? DiagramText::LightestSection : DiagramText::UnknownSection);
  return LoadText(weighs ? DiagramText::WithSelfWeight : DiagramText::KnownSection);
}

void DrawBands(Sketch& sketch, const DiagramSource& source, const std::vector<DiagramPlot>& plots,
               const MemberDiagramData& data) {
  const SketchBox page = sketch.GetPage();
  const double top = page.top - 1.8 * sketch.Line(), height = top / double(plots.size());
  sketch.PlaceLabel({page.Width() / 2, (page.top + top) / 2}, GetPageHeading(source), {LabelSide::Centre},
                    {.bold = true});
  for (size_t i = 0; i < plots.size(); ++i) {
    const SketchBox band{0, top - height * double(i + 1), page.right, top - height * double(i)};
    sketch.AddLine({{band.left, band.top}, {band.right, band.top}}, sketch.Pen(PictureColour::LightGrey));
    DrawBand(sketch, band, plots[i], data);
  }
}

// Returns the number of diagrams side by side. More than three diagrams are in two rows on an upright page, where they
// would be too narrow in one row.
size_t CountStripsAcross(const CRect& area, size_t plots) {
  return plots > 3 && std::abs(area.Height()) > std::abs(area.Width()) ? (plots + 1) / 2 : plots;
}

void DrawStrips(Sketch& sketch, const std::vector<DiagramPlot>& plots, size_t across, const MemberDiagramData& data) {
  const SketchBox page = sketch.GetPage();
  const double width = page.Width() / double(across), height = page.Height() / (across < plots.size() ? 2 : 1);
  if (across < plots.size()) sketch.AddLine({{0, height}, {page.right, height}}, sketch.Pen(PictureColour::LightGrey));
  double legendLines = 0;
  for (const DiagramPlot& plot : plots)
    legendLines = std::max(legendLines, Legend(sketch, plot, width, true).CountLines());
  for (size_t i = 0; i < plots.size(); ++i) {
    const double left = width * double(i % across), top = i < across ? page.top : height;
    const SketchBox strip{left, top - height, left + width, top};
    if ((i + 1) % across)
      sketch.AddLine({{strip.right, strip.bottom}, {strip.right, strip.top}}, sketch.Pen(PictureColour::LightGrey));
    DrawStrip(sketch, strip, legendLines, plots[i], data);
  }
}

}  // namespace

Sketch LayOutResultDiagrams(CDC& dc, const CRect& area, const DiagramSource& source, const DiagramChoice& choice) {
  const PictureFormats formats(source.settings);
  std::vector<DiagramPlot> plots;
  for (const DiagramKind kind : PageOrder)
    if (choice.IsShown(kind)) plots.push_back(DescribeDiagram(kind, source, choice));
  const bool column = source.governing.isColumn;
  const auto count = static_cast<double>(plots.size());
  const size_t across = CountStripsAcross(area, plots.size());
  Sketch sketch(dc, area, GetPicturePoints(dc, source.settings),
                column ? CSize(LeastStrip * double(across), across < plots.size() ? 50 : 30)
                       : CSize(3.7 * LegendWidth, 2 + LeastBand * count));
  if (plots.empty()) {
    const SketchBox page = sketch.GetPage();
    sketch.PlaceLabel({page.Width() / 2, page.top / 2},
                      "No diagram is selected. Choose one under \"View...\". The load envelope is available only for a "
                      "single load combination.",
                      {LabelSide::Centre});
    return sketch;
  }

  const MemberDiagramData& data = GetShownCurves(source, choice.GetCombination());
  if (column)
    DrawStrips(sketch, plots, across, data);
  else
    DrawBands(sketch, source, plots, data);
  if (sketch.IsPrinting()) sketch.AddBox(sketch.GetPage(), sketch.Pen(PictureColour::Guide));
  return sketch;
}
