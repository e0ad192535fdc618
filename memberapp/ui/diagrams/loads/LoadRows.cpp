#include "memberapp/ui/diagrams/loads/LoadRows.h"

#include <cmath>
#include <numbers>

#include "common/ui/Drawing.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "member/texts/LoadValues.h"
#include "memberapp/ui/diagrams/PictureStyle.h"
#include "platform/core/Text.h"

namespace {

// Sizes of load rows and distances between arrows, in heights of a text line.
constexpr double LeastRow = 1, LargestRow = 7, MomentRow = 2, RowGap = 0.5, ArrowSpacing = 3;
constexpr double PointRise = 0.7, PointLabelGap = PointRise + 1.2;
constexpr double SelectedPixels = 3;

bool ActsAcross(const WLoad& load) {
  return load.GetOrientation() != WLoadOrientation::Axial && load.GetOrientation() != WLoadOrientation::InPlaneTop;
}

// Adds a copy of `load` to `loads`. If the sign of a line load changes along the member, adds two loads instead: the
// picture draws positive loads on one side of the member's axis, and negative ones on the other.
void AddBySign(WLoadArray& loads, const WLoad& load) {
  WLoad* first = loads.AddCopy(load);
  first->SetOrientation(WLoadOrientation::Transverse);
  const float atStart = load.GetMagnitude(WLoadEnd::Start), atEnd = load.GetMagnitude(WLoadEnd::End);
  if (load.GetDistribution() != WDistribution::Line || atStart * atEnd >= 0) return;
  const float zero = std::lerp(load.GetStart(), load.GetEnd(), atStart / (atStart - atEnd));
  WLoad* second = loads.AddCopy(*first);
  first->SetEnd(zero);
  first->SetMagnitude(WLoadEnd::End, 0);
  second->SetStart(zero);
  second->SetMagnitude(WLoadEnd::Start, 0);
}

bool IsSame(const LoadRow& row, const LoadRow::Load& load, const WLoad& selected, bool combine) {
  if (selected.GetMemberLoadType() != row.type || selected.GetDistribution() != load.kind) return false;
  const float atStart = selected.GetMagnitude(WLoadEnd::Start), atEnd = selected.GetMagnitude(WLoadEnd::End);
  if ((std::min(atStart, atEnd) < 0) != row.negative) return false;
  if (load.kind == WDistribution::Line && combine) return true;
  if (!AreEqual(selected.GetStart(), load.start)) return false;
  return load.kind != WDistribution::Line ||
         (AreEqual(selected.GetEnd(), load.end) && AreEqual(atStart, load.atStart) && AreEqual(atEnd, load.atEnd));
}

LoadRow MakeRow(const WLoadArray& loads, WMemberLoadType type, bool negative, const RowSorting& how) {
  WLoadArray selected;
  if (how.selected && ActsAcross(*how.selected)) AddBySign(selected, *how.selected);
  LoadRow row{.type = type, .negative = negative, .loads = {}, .length = how.length};
  for (const WLoad* load : loads) {
    LoadRow::Load drawn{load->GetDistribution(), load->GetStart(), load->GetEnd(), load->GetMagnitude(WLoadEnd::Start),
                        load->GetMagnitude(WLoadEnd::End)};
    if (drawn.kind != WDistribution::Line) drawn.end = drawn.start, drawn.atEnd = drawn.atStart;
    const float largest = std::max(std::abs(drawn.atStart), std::abs(drawn.atEnd));
    if (largest == 0) continue;
    drawn.selected =
        std::ranges::any_of(selected, [&](const WLoad* part) { return IsSame(row, drawn, *part, how.combine); });
    if (drawn.kind != WDistribution::Moment)
      row.extreme = std::max(row.extreme, drawn.kind == WDistribution::Point ? largest / how.length : largest);
    row.loads.push_back(drawn);
  }
  std::ranges::stable_sort(row.loads, {}, &LoadRow::Load::start);
  return row;
}

class RowPainter {
 public:
  RowPainter(Sketch& sketch, const DiagramAxis& axis, const LoadRow& row, const RowScale& scale, Color colour,
             bool pulls)
      : sketch_(sketch), axis_(axis), row_(row), scale_(scale), colour_(colour), pulls_(pulls) {}

  void FillLineLoad(const LoadRow::Load& load) {
    sketch_.AddPolygon(Outline(load), {PenStyle::None}, SolidBrush(BlendColours(colour_, PictureColour::White, 0.9)));
  }

  void DrawLineLoad(const LoadRow::Load& load) {
    sketch_.AddPolygon(Outline(load), sketch_.Pen(colour_, Pixels(load)));
    const double drawn = std::hypot(axis_.along.cx, axis_.along.cy) * (load.end - load.start);
    const int steps = std::max(1, static_cast<int>(drawn / (ArrowSpacing * sketch_.Line())));
    for (int i = 0; i <= steps; ++i) {
      const float share = static_cast<float>(i) / static_cast<float>(steps);
      const double height = Height(std::lerp(load.atStart, load.atEnd, share));
      if (std::abs(height) > 0.25 * sketch_.Line()) AddArrow(std::lerp(load.start, load.end, share), height, 1);
    }
  }

  void DrawPointLoad(const LoadRow::Load& load) {
    double height = std::max(Height(load.atStart / row_.length), LeastRow * sketch_.Line());
    // The arrow of a point load is made higher than the line loads around it, which would hide it otherwise.
    for (const LoadRow::Load& other : row_.loads)
      if (other.kind == WDistribution::Line && other.start <= load.start && load.start <= other.end)
        height = std::max(height, std::max(Height(other.atStart), Height(other.atEnd)) + PointRise * sketch_.Line());
    AddArrow(load.start, height, std::max(Pixels(load), 2.0));
    const CPoint tail = axis_.At(load.start, height);
    const std::string text = FormatForce(load.atStart, {.label = true});
    const CSize clear(0, 0.3 * sketch_.Line());
    using enum LabelSide;
    if (axis_.IsUpright() && axis_.across.cx < 0)
      sketch_.PlaceLabel(tail + clear, text, {AboveRight}, {.backed = true});
    else if (axis_.IsUpright())
      sketch_.PlaceLabel(tail + clear, text, {AboveLeft}, {.backed = true});
    else if (axis_.across.cy > 0)
      sketch_.PlaceLabel(tail, text, {Above, AboveRight, AboveLeft});
    else
      sketch_.PlaceLabel(tail, text, {Below, BelowRight, BelowLeft});
  }

  // Draws a moment. A positive moment turns clockwise.
  void DrawMoment(const LoadRow::Load& load) {
    const double radius = 0.4 * MomentRow * sketch_.Line(), sense = load.atStart > 0 ? 1 : -1;
    const CPoint centre = axis_.At(load.start, MomentRow * sketch_.Line() / 2);
    constexpr int steps = 16;
    std::vector<CPoint> arc;
    for (int i = 0; i <= steps; ++i) {
      const double angle = std::numbers::pi * (1.4 * i / steps - 0.2);
      arc.push_back(centre + CSize(sense * std::sin(angle), std::cos(angle)) * radius);
    }
    sketch_.FillArrowHead(arc[steps - 2], arc.back(), colour_);
    arc.pop_back();
    sketch_.AddLine(std::move(arc), sketch_.Pen(colour_, std::max(Pixels(load), 2.0)));
    sketch_.AddDot(centre, 0.1 * sketch_.Line(), colour_);
    const std::string text = FormatMoment(load.atStart, {.label = true});
    if (axis_.IsUpright() ||
        !sketch_.PlaceLabel(centre + CSize(1.2 * radius, 0), text, {LabelSide::Right}, {.backed = true}))
      sketch_.PlaceLabel(centre + CSize(0, 1.2 * radius), text, {LabelSide::Above}, {.backed = true});
  }

 private:
  double Height(float intensity) const { return scale_.Of(row_.negative ? -intensity : intensity); }
  double Pixels(const LoadRow::Load& load) const { return load.selected && !sketch_.IsPrinting() ? SelectedPixels : 1; }
  std::vector<CPoint> Outline(const LoadRow::Load& load) const {
    return {axis_.At(load.start), axis_.At(load.start, Height(load.atStart)), axis_.At(load.end, Height(load.atEnd)),
            axis_.At(load.end)};
  }
  void AddArrow(float place, double height, double pixels) {
    const CPoint base = axis_.At(place), far = axis_.At(place, height);
    sketch_.AddArrow(pulls_ ? base : far, pulls_ ? far : base, colour_, pixels);
  }

  Sketch& sketch_;
  const DiagramAxis& axis_;
  const LoadRow& row_;
  const RowScale& scale_;
  const Color colour_;
  const bool pulls_;
};

}  // namespace

bool LoadRow::Has(WDistribution kind) const {
  return std::ranges::find(loads, kind, &Load::kind) != loads.end();
}

WLoadArray CopyLoadsForDrawing(const WMember& member, const WLoadArray& loads) {
  // Only beams can carry joists that continue over them. A joist may still have this option if it was a beam before.
  const bool continuousJoists = member.data.continuousSupport && member.IsBeamWithGlobalOption();
  WLoadArray copies;
  copies.AppendCopies(loads);
  for (WLoad* load : copies) {
    const WLoadShape shape = load->GetShapeCode();
    const bool onTop = load->GetOrientation() == WLoadOrientation::InPlaneTop;
    if (!onTop && (shape == WLoadShape::FullLine || shape == WLoadShape::FullArea)) {
      load->SetStart(0);
      load->SetEnd(member.GetLoadLength());
    } else if (!onTop) {
      const LoadRange range = GetRange(member, *load, member.HasOverallLength());
      load->SetStart(range.start);
      load->SetEnd(range.end);
    }
    load->ConvertAreaToLine(true, continuousJoists ? member.data.areaLoadFraction : 1);
  }
  return copies;
}

std::vector<LoadRow> SortIntoRows(const WLoadArray& loads, std::span<const WMemberLoadType> types,
                                  const RowSorting& how) {
  std::vector<LoadRow> rows;
  if (how.length <= 0) return rows;
  for (const WMemberLoadType type : types) {
    WLoadArray across;
    for (const WLoad* load : loads.FindByMemberLoadType(type))
      if (ActsAcross(*load)) AddBySign(across, *load);
    const auto [positive, negative] = across.SplitBySign();
    for (const WLoadArray* side : {&positive, &negative}) {
      LoadRow row = how.combine ? MakeRow(side->MergeOverlappingLoads(), type, side == &negative, how)
                                : MakeRow(*side, type, side == &negative, how);
      if (!row.loads.empty()) rows.push_back(std::move(row));
    }
  }
  return rows;
}

std::vector<LoadRow> SortIntoRows(const LoadsPicture& picture, const WLoadArray& loads,
                                  std::span<const WMemberLoadType> types) {
  if (picture.subject != LoadsPicture::Subject::Loads) return {};
  WLoadArray selected;
  if (picture.selected) selected.AddCopy(*picture.selected);
  const WLoadArray drawn = CopyLoadsForDrawing(picture.member, selected);
  return SortIntoRows(CopyLoadsForDrawing(picture.member, loads), types,
                      {picture.member.GetLoadLength(), picture.combine, picture.selected ? drawn[0] : nullptr});
}

RowScale::RowScale(const Sketch& sketch, const std::vector<LoadRow>& rows, double room, bool upright)
    : line_(sketch.Line()), upright_(upright) {
  float largest = 0;
  for (const LoadRow& row : rows) largest = std::max(largest, row.extreme);
  if (largest <= 0) return;
  const auto fits = [&] { return PitchOfAll(rows, false) + PitchOfAll(rows, true) <= room; };
  double height = LargestRow * line_;
  for (perIntensity_ = height / largest; !fits() && height > 0.3 * line_; perIntensity_ = height / largest)
    height *= 0.95;
  // If even the smallest rows need too much room, they become lower than a line of text.
  if (!fits()) line_ *= std::max(room, 1.0) / (PitchOfAll(rows, false) + PitchOfAll(rows, true));
}

double RowScale::HeightOf(const LoadRow& row) const {
  return std::max(Of(row.extreme), (row.Has(WDistribution::Moment) ? MomentRow : LeastRow) * line_);
}

double RowScale::PitchOf(const LoadRow& row) const {
  return HeightOf(row) + (upright_ || row.Has(WDistribution::Point) ? PointLabelGap : RowGap) * line_;
}

double RowScale::PitchOfAll(const std::vector<LoadRow>& rows, bool negative) const {
  double sum = 0;
  for (const LoadRow& row : rows) sum += row.negative == negative ? PitchOf(row) : 0;
  return sum;
}

double CountLinesOfRows(const std::vector<LoadRow>& rows) {
  double lines = 0;
  for (const LoadRow& row : rows) lines += MomentRow + (row.Has(WDistribution::Point) ? PointLabelGap : RowGap);
  return lines;
}

void DrawLoadRow(Sketch& sketch, const DiagramAxis& axis, const LoadRow& row, const RowScale& scale, Color colour,
                 bool pulls) {
  RowPainter painter(sketch, axis, row, scale, colour, pulls);
  using Step = std::pair<WDistribution, void (RowPainter::*)(const LoadRow::Load&)>;
  constexpr Step steps[] = {{WDistribution::Line, &RowPainter::FillLineLoad},
                            {WDistribution::Line, &RowPainter::DrawLineLoad},
                            {WDistribution::Point, &RowPainter::DrawPointLoad},
                            {WDistribution::Moment, &RowPainter::DrawMoment}};
  for (const auto& [kind, draw] : steps)
    for (const LoadRow::Load& load : row.loads)
      if (load.kind == kind) (painter.*draw)(load);
}

void DrawLevelScale(Sketch& sketch, const DiagramAxis& axis, const LoadRow& row, const RowScale& scale) {
  std::vector<float> levels;
  for (const LoadRow::Load& load : row.loads)
    if (load.kind == WDistribution::Line) levels.insert(levels.end(), {load.atStart, load.atEnd, 0});
  if (levels.empty()) return;
  std::ranges::sort(levels, std::greater(), [](float level) { return std::abs(level); });
  levels.erase(std::unique(levels.begin(), levels.end()), levels.end());

  const CPen pen = sketch.Pen(PictureColour::Guide);
  const CSize tick = (axis.IsUpright() ? CSize(0, 1) : CSize(-1, 0)) * (0.35 * sketch.Line());
  for (const float level : levels) {
    const CPoint at = axis.At(0, scale.Of(row.negative ? -level : level));
    sketch.AddLine({axis.origin, at, at + tick}, pen);
    if (level == 0) continue;
    sketch.PlaceLabel(at, Trim(FormatForcePerLength(level)), {axis.IsUpright() ? LabelSide::Below : LabelSide::Right});
  }
  sketch.PlaceLabel(axis.origin, "0", {axis.IsUpright() ? LabelSide::Below : LabelSide::Right},
                    {.colour = PictureColour::Guide});
}

void AddLoadPositions(PositionScale& positions, const LoadRow& row) {
  for (const LoadRow::Load& load : row.loads) {
    positions.Add(load.start);
    if (load.kind == WDistribution::Line) positions.Add(load.end);
  }
}

Color GetCaptionColour(const Sketch& sketch, WMemberLoadType type) {
  return sketch.IsPrinting() ? PictureColour::Black : BlendColours(GetLoadTypeColour(type), PictureColour::Black, 0.25);
}
