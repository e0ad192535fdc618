// The picture of a column: loads in rows on both sides, positive ones on the left;
// axial loads above, and the section below.
#include <cmath>

#include "common/loads/LoadTexts.h"
#include "common/ui/Drawing.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "member/texts/LoadValues.h"
#include "memberapp/ui/diagrams/DiagramTexts.h"
#include "memberapp/ui/diagrams/loads/LoadRows.h"
#include "memberapp/ui/diagrams/member/ColumnElevation.h"
#include "platform/core/Text.h"

namespace {

using Type = WMemberLoadType;

constexpr Type RowOrder[] = {
    Type::Dead,        Type::Live,    Type::Snow,          Type::Wind,   Type::RoofLive,
    Type::Hydrostatic, Type::Seismic, Type::StorageLiveUS, Type::Impact, Type::ConcentratedLive};
// Sizes of parts of the picture, in heights of a text line.
constexpr double TopLoadPitch = 1.9, SectionHeight = 5, PositionScaleWidth = 5;

// The sum of the axial loads that have the same type, direction and eccentricity, or of the
// loads of one type along the top of a panel.
struct TopLoad {
  Type type;
  bool inPlane;
  float force, eccentricity;
  bool selected;
};

bool IsWallPanel(const WMember& member) {
  return member.IsCLT() && member.data.usage == Usage::WallPanel;
}

std::vector<TopLoad> CollectTopLoads(const LoadsPicture& picture) {
  std::vector<TopLoad> sums;
  if (picture.subject != LoadsPicture::Subject::Loads) return sums;
  for (const WLoad* load : picture.member.GetAllLoads()) {
    const bool inPlane = load->GetOrientation() == WLoadOrientation::InPlaneTop;
    const bool axial = load->GetShapeCode() == WLoadShape::Axial && !(picture.inPlane && IsWallPanel(picture.member));
    if (!inPlane && !axial) continue;
    const TopLoad added{load->GetMemberLoadType(), inPlane,
                        inPlane ? load->GetTotal() : load->GetMagnitude(WLoadEnd::Start), load->GetEccentricity(),
                        load == picture.selected};
    const auto same = std::ranges::find_if(sums, [&](const TopLoad& sum) {
      return sum.type == added.type && sum.inPlane == inPlane &&
             (inPlane || ((sum.force < 0) == (added.force < 0) && AreEqual(sum.eccentricity, added.eccentricity)));
    });
    if (same == sums.end())
      sums.push_back(added);
    else
      same->force += added.force, same->selected |= added.selected;
  }
  std::ranges::stable_sort(sums, {}, &TopLoad::type);
  return sums;
}

class ColumnLoads {
 public:
  ColumnLoads(Sketch& sketch, const LoadsPicture& picture, std::vector<LoadRow> rows, std::vector<TopLoad> topLoads)
      : sketch_(sketch),
        picture_(picture),
        member_(picture.member),
        rows_(std::move(rows)),
        topLoads_(std::move(topLoads)),
        line_(sketch.Line()) {}

  void Draw() {
    const SketchBox page = sketch_.GetPage();
    const bool titled = IsWallPanel(member_) && picture_.subject == LoadsPicture::Subject::Loads;
    const bool withSection = picture_.selected && picture_.subject == LoadsPicture::Subject::Loads;
    body_.bottom = (3 + (withSection ? SectionHeight : 0)) * line_;
    body_.top = page.top - (2.2 + (titled ? 1.5 : 0) + TopLoadPitch * double(topLoads_.size())) * line_;
    body_.top = std::max(body_.top, body_.bottom + line_);

    const double free = page.Width() - (PositionScaleWidth + 1.5) * line_;
    const double width = std::min(GetDrawnColumnWidth(member_, GetVisibleFace(), body_.Height()), free / 4);
    const double clearance = width / 2 + 0.4 * line_;
    const RowScale scale(sketch_, rows_, free - 2 * clearance - 2 * line_, true);
    const double left = scale.PitchOfAll(rows_, false), right = scale.PitchOfAll(rows_, true);
    x_ = 1.5 * line_ + (free + left - right) / 2;
    body_.left = x_ - width / 2;
    body_.right = x_ + width / 2;
    DrawColumnElevation(sketch_, member_, picture_.settings, GetVisibleFace(), body_);

    if (titled)
      sketch_.PlaceLabel({line_, page.top - 0.5 * line_},
                         LoadText(picture_.inPlane ? PictureText::InPlaneLoads : PictureText::AxialAndTransverseLoads),
                         {LabelSide::BelowRight}, {.bold = true});
    const DiagramAxis axis{{x_, body_.bottom}, {0, body_.Height() / member_.GetLength()}, {-1, 0}};
    PositionScale positions(axis.Moved(-clearance - right - 2 * line_));
    positions.AddSupport(0);
    positions.AddSupport(member_.GetLength());
    DrawTopLoads();
    DrawRows(axis, clearance, scale, positions);
    if (picture_.subject == LoadsPicture::Subject::PointsOfInterest) DrawPointsOfInterest(axis, positions);
    positions.Draw(sketch_);
    if (withSection) DrawSection(*picture_.selected);
    if (member_.HasFireExposure() && member_.IsSlab()) DrawExposedSide();
  }

 private:
  // Returns the face of the column that is shown. The picture shows the column from the side, so that transverse loads
  // act in the plane of the drawing. So loads on the width face need a view of the depth face.
  LoadedFace GetVisibleFace() const {
    const bool width = (picture_.inPlane && IsWallPanel(member_)) || member_.GetLoadedFace() == LoadedFace::Depth;
    return width ? LoadedFace::Width : LoadedFace::Depth;
  }

  double Pixels(bool selected) const { return selected && !sketch_.IsPrinting() ? 3 : 2; }
  // Returns the distance at which an eccentric load is drawn from the axis of the column. It is always large enough to
  // be seen, and a load beyond the section is also drawn beyond it. `edge`: half of the drawn width of the section.
  double DrawnEccentricity(float eccentricity, double edge) const {
    if (IsNearZero(eccentricity)) return 0;
    const double half = GetFaceWidth(member_, GetVisibleFace()) / 2;
    const double drawn = half > 0 ? std::abs(eccentricity) / half * edge : 0;
    const bool beside = half > 0 && std::abs(eccentricity) > half + DefaultTolerance;
    return std::copysign(beside ? std::clamp(drawn, edge + 0.3 * line_, edge + 1.5 * line_)
                                : std::max(drawn, std::min(0.3 * line_, 0.7 * edge)),
                         eccentricity);
  }

  std::string Describe(const TopLoad& load) const {
    const Usage usage = member_.data.usage;
    const float panel = member_.column->panelLength;
    const std::string value = load.inPlane
                                  ? FormatForcePerLength(panel > 0.001f ? load.force / panel : 0, {.label = true})
                              : usage == Usage::WallStud || usage == Usage::WallPanel
                                  ? FormatSpreadForce(member_, load.force) + " " + GetForcePerLengthUnitLabel()
                                  : FormatForce(load.force, {.label = true});
    const bool eccentric = !load.inPlane && !IsNearZero(load.eccentricity);
    return Trim(value) + " " + GetLoadTypeName(load.type) +
           (eccentric ? ", e = " + FormatPictureSize(load.eccentricity) : "");
  }

  void DrawTopLoads() {
    double y = body_.top + 1.6 * line_;
    const bool roomAtLeft = x_ > sketch_.GetPage().Width() / 2;
    for (const TopLoad& load : topLoads_) {
      const CPoint middle(x_ - (load.inPlane ? 0 : DrawnEccentricity(load.eccentricity, body_.Width() / 2)),
                          y + 0.8 * line_);
      const CSize half = (load.inPlane ? CSize(1.4, 0) : CSize(0, -0.8)) * (load.force < 0 ? -line_ : line_);
      sketch_.AddArrow(middle - half, middle + half, GetLoadTypeColour(load.type), Pixels(load.selected));
      const double reach = std::abs(half.cx) + 0.4 * line_;
      sketch_.PlaceLabel(
          middle + CSize(roomAtLeft ? -reach : reach, 0), Describe(load),
          {roomAtLeft ? LabelSide::Left : LabelSide::Right},
          {.colour = GetCaptionColour(sketch_, load.type), .bold = load.selected && !sketch_.IsPrinting()});
      y += TopLoadPitch * line_;
    }
  }

  void DrawRows(const DiagramAxis& column, double clearance, const RowScale& scale, PositionScale& positions) {
    DiagramAxis sides[] = {column.Moved(clearance), column.Mirrored().Moved(clearance + line_)};
    const CSize down(0, -1.3 * line_);
    for (const LoadRow& row : rows_) {
      DiagramAxis& axis = sides[row.negative];
      sketch_.PlaceLabel(axis.At(member_.GetLength(), scale.HeightOf(row) / 2) + CSize(0, 0.5 * line_),
                         GetLoadTypeName(row.type),
                         {LabelSide::Above, row.negative ? LabelSide::AboveRight : LabelSide::AboveLeft},
                         {.colour = GetCaptionColour(sketch_, row.type)});
      DrawLevelScale(sketch_, {axis.origin + down, axis.along, axis.across}, row, scale);
      DrawLoadRow(sketch_, axis, row, scale, GetLoadTypeColour(row.type));
      AddLoadPositions(positions, row);
      axis = axis.Moved(scale.PitchOf(row));
    }
    if (std::ranges::any_of(rows_, [](const LoadRow& row) { return row.Has(WDistribution::Line); }))
      sketch_.PlaceLabel(sides[1].origin + down, GetForcePerLengthUnitLabel(), {LabelSide::BelowRight},
                         {.colour = PictureColour::Guide});
  }

  void DrawPointsOfInterest(const DiagramAxis& axis, PositionScale& positions) {
    for (const WLoad* point : member_.data.loads.FindByMemberLoadType(Type::PointOfInterest)) {
      sketch_.AddDot(axis.At(point->GetStart()), 0.3 * line_, GetItemColour(ItemColour::Blue));
      positions.Add(point->GetStart());
    }
  }

  // Draws the section from above, with the selected load on it. The letter at its side names the face.
  void DrawSection(const WLoad& load) {
    const bool onWidth = member_.GetLoadedFace() == LoadedFace::Width;
    const CSize half = (onWidth ? CSize(1.5, 1.1) : CSize(1.1, 1.5)) * line_;
    const CPoint centre(x_, 2.9 * line_);
    const double cut = SectionHeight * line_;
    sketch_.AddLine({{x_ - 2 * half.cx, cut}, {x_ + 2 * half.cx, cut}},
                    sketch_.Pen(PictureColour::Guide, 1, PenStyle::Dash));
    sketch_.AddBox({x_ - half.cx, centre.y - half.cy, x_ + half.cx, centre.y + half.cy}, sketch_.Pen(),
                   {BrushStyle::RisingLines, PictureColour::Grey});

    const Color colour = GetLoadTypeColour(load.GetMemberLoadType());
    const bool axial = load.GetShapeCode() == WLoadShape::Axial;
    const float sense =
        axial ? load.GetEccentricity() : std::min(load.GetMagnitude(WLoadEnd::Start), load.GetMagnitude(WLoadEnd::End));
    const CSize toLoad(sense < 0 ? half.cx : -half.cx, 0);
    sketch_.PlaceLabel(centre - toLoad, onWidth ? "b" : "d", {sense < 0 ? LabelSide::Left : LabelSide::Right});
    if (!axial) return sketch_.AddArrow(centre + toLoad * 2.5, centre + toLoad, colour, 2);

    const CPoint point = centre - CSize(DrawnEccentricity(sense, half.cx), 0);
    const double radius = 0.4 * line_;
    sketch_.AddEllipse(point, {radius, radius}, sketch_.Pen(colour, 2), SolidBrush(PictureColour::White));
    for (const CSize arm : {CSize(1.5 * radius, 0), CSize(0, 1.5 * radius)})
      sketch_.AddLine({point - arm, point + arm}, sketch_.Pen(colour));
    if (point != centre)
      sketch_.PlaceLabel({x_, centre.y - half.cy}, "e = " + FormatPictureSize(sense),
                         {LabelSide::Below, LabelSide::Right});
  }

  // Writes next to the column which side is exposed to fire. The picture shows the bottom side of the section on the
  // left, where positive loads and eccentricities are drawn too. The user can see from this whether a fire makes an
  // eccentricity worse: if the left side chars, the axis of the remaining section shifts to the right, away from loads
  // on the left.
  void DrawExposedSide() {
    const std::array<bool, 4>& exposed = member_.data.fireDesign.exposed;
    const bool atRight = exposed[static_cast<size_t>(FireSide::Top)] && !exposed[static_cast<size_t>(FireSide::Bottom)];
    const double x = atRight ? body_.right + 0.4 * line_ : body_.left - 0.4 * line_;
    CPoint at(x, (body_.top + body_.bottom) / 2 + line_);
    for (const std::string& word : Split(LoadText(PictureText::FireExposedSide), '\n')) {
      sketch_.PlaceLabel(at, word, {atRight ? LabelSide::Right : LabelSide::Left}, {.bold = true, .backed = true});
      at.y -= line_;
    }
  }

  Sketch& sketch_;
  const LoadsPicture& picture_;
  const WMember& member_;
  const std::vector<LoadRow> rows_;
  const std::vector<TopLoad> topLoads_;
  const double line_;
  SketchBox body_;
  double x_ = 0;  // where the axis of the column is in the sketch
};

}  // namespace

Sketch LayOutColumnLoads(CDC& dc, const CRect& area, const LoadsPicture& picture) {
  const PictureFormats formats(picture.settings);
  const WMember& member = picture.member;
  const bool inPlane = picture.inPlane && IsWallPanel(member);
  std::vector<LoadRow> rows = SortIntoRows(picture, inPlane ? member.data.inPlaneLoads : member.data.loads, RowOrder);
  std::vector<TopLoad> topLoads = CollectTopLoads(picture);
  Sketch sketch(dc, area, GetPicturePoints(dc, picture.settings),
                {std::max(22.0, 13 + 3.5 * double(rows.size())), 22 + TopLoadPitch * double(topLoads.size())});
  if (member.column && member.GetLength() > 0)
    ColumnLoads(sketch, picture, std::move(rows), std::move(topLoads)).Draw();
  return sketch;
}
