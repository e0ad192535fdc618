// The picture of a beam with its loads in rows above it. Uplift loads are drawn
// below a level beam, but above a sloped one.
#include <algorithm>
#include <cmath>
#include <functional>

#include "common/loads/LoadTexts.h"
#include "common/ui/Drawing.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "member/model/EditionMembers.h"
#include "member/texts/LoadValues.h"
#include "memberapp/ui/diagrams/loads/LoadRows.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"

namespace {

using Type = WMemberLoadType;

// The types of loads in the order of their rows, from the member outwards. On a sloped member, the rows of the first
// four types are drawn parallel to it. The other rows are level, since these loads act on the horizontal length.
constexpr Type RowOrder[] = {Type::Wind, Type::Hydrostatic, Type::Dead,     Type::Seismic, Type::StorageLiveUS,
                             Type::Live, Type::Snow,        Type::RoofLive, Type::Impact,  Type::ConcentratedLive};
constexpr double DrawnSlopeDegrees = 5;

bool ActsSquareToMember(Type type) {
  return type == Type::Wind || type == Type::Hydrostatic;
}

bool ActsOnPlan(Type type) {
  return !ActsSquareToMember(type) && type != Type::Dead && type != Type::Seismic &&
         !(IsCanada() && type == Type::SoilDead);
}

Type ShownAs(Type type) {
  return type == Type::ConcentratedLive ? Type::Live : type;
}

class BeamLoads {
 public:
  BeamLoads(Sketch& sketch, const LoadsPicture& picture, std::vector<LoadRow> rows)
      : sketch_(sketch),
        picture_(picture),
        member_(picture.member),
        e_(member_, picture.settings, PictureKind::Loads),
        rows_(std::move(rows)),
        line_(sketch.Line()),
        sloped_(!IsNearZero(member_.data.slopeAngle)),
        loadOrigin_(member_.HasOverallLength() || HasLoadsFromEnd() ? 0 : member_.GetStartExtension()) {}

  void Draw() {
    if (e_.length <= 0) return;
    const SketchBox page = sketch_.GetPage();
    double captions = 3 * line_;
    for (const LoadRow& row : rows_) captions = std::max(captions, sketch_.Measure(Caption(row)).cx + 1.6 * line_);
    const bool rowsBelow = !sloped_ && std::ranges::any_of(rows_, &LoadRow::negative);
    const double lowest = (rowsBelow ? 3 : 2.2) * line_ + GetSupportHeight(sketch_);
    const double room = page.top - lowest - line_;
    e_.Fit({captions, lowest, page.right - 4.6 * line_, lowest + (rows_.empty() ? room : 0.3 * room)},
           DrawnSlopeDegrees);

    const RowScale scale(sketch_, rows_, room - e_.GetHeight(), false);
    const double spare =
        std::max(room - e_.GetHeight() - scale.PitchOfAll(rows_, false) - scale.PitchOfAll(rows_, true), 0.0);
    const double raised = sketch_.IsPrinting() ? spare : spare / 2;
    e_.origin.y += raised + (sloped_ ? 0 : scale.PitchOfAll(rows_, true));
    const double floor = DrawElevation(sketch_, e_);

    const double scaleHeight = raised + 1.6 * line_;
    const float origin = picture_.subject == LoadsPicture::Subject::Openings ? GetOpeningOrigin() : loadOrigin_;
    PositionScale positions({{e_.Bottom(origin).x, scaleHeight}, {e_.scale, 0}, {0, 1}});
    AddSupports(positions, origin);
    DrawRows(scale, floor, positions);
    if (picture_.subject == LoadsPicture::Subject::PointsOfInterest) DrawPointsOfInterest(positions);
    if (picture_.subject == LoadsPicture::Subject::Openings) DrawOpeningSizes(positions, origin, floor);
    positions.Draw(sketch_);
    if (std::ranges::any_of(rows_, [](const LoadRow& row) { return row.Has(WDistribution::Line); }))
      sketch_.PlaceLabel({LevelScaleX(), scaleHeight + 0.3 * line_}, GetIntensityUnit(), {LabelSide::AboveRight},
                         {.colour = PictureColour::Guide});
  }

 private:
  // True if loads are measured from the end of the member, although its overall length isn't known yet. A member that
  // was opened from a plan has such loads. The concentrated live load moves, so it has no place of its own.
  bool HasLoadsFromEnd() const {
    return std::ranges::any_of(member_.data.loads, [](const WLoad* load) {
      return !IsOpening(*load) && load->GetMemberLoadType() != Type::ConcentratedLive && !load->IsFullLength() &&
             !load->HasInitialStart();
    });
  }

  static std::string Caption(const LoadRow& row) { return GetLoadTypeName(ShownAs(row.type)); }
  double LevelScaleX() const { return e_.Bottom(e_.length).x + line_; }

  // Returns the unit of the loads in the picture: force per length, or force per area if the selected load is an area
  // load on a glulam slab. The slab is designed as a strip with a width of 1 ft or 1 m. So its line loads have the same
  // numbers as the area loads that the user entered.
  std::string GetIntensityUnit() const {
    const bool area = picture_.selected && picture_.selected->GetDistribution() == WDistribution::Area;
    return area && member_.IsGlulamSlab() ? GetAreaLoadUnitLabel() : GetForcePerLengthUnitLabel();
  }

  // Returns the point of the member from which openings are dimensioned: the first support or the end of the
  // member, as when the openings were typed.
  float GetOpeningOrigin() const {
    const bool fromSupport = std::ranges::any_of(
        member_.data.loads, [](const WLoad* load) { return IsOpening(*load) && load->HasInitialStart(); });
    if (fromSupport) return member_.GetStartExtension();
    return CountSpecialLoads(member_) > 0 ? 0 : loadOrigin_;
  }

  // True if the position of a support is known. With clear spans it also depends on the bearing lengths before it,
  // and isn't known if one of them is unknown.
  bool IsPlaceKnown(int node) const {
    const auto unknown = member_.GetUnknownBearings();
    return member_.data.spanType != SpanType::Clear ||
           std::none_of(unknown.begin() + 1, unknown.begin() + node + 1, std::identity());
  }

  // Adds the supports to the scale. If positions are measured from the end of the member, both ends are shown, and the
  // reaction points next to them only if there is room.
  void AddSupports(PositionScale& positions, float origin) const {
    const bool fromEnd = origin == 0;
    for (const MemberElevation::Bearing& at : e_.nodes) {
      const bool atEnd = fromEnd && member_.IsEndSupport(at.node);
      const bool atFace = at.node == 0 && member_.data.spanType == SpanType::Clear;
      const float place = atFace || (atEnd && at.node == 0) ? 0 : atEnd ? e_.length : at.reaction - origin;
      positions.AddSupport(place, IsPlaceKnown(at.node));
      if (atEnd && !member_.GetUnknownBearings()[at.node]) positions.Add(at.reaction);
    }
  }

  void DrawRows(const RowScale& scale, double floor, PositionScale& positions) {
    const CSize level(e_.scale, 0), inclined(e_.scale, e_.scale * e_.slope), up(0, 1);
    const CPoint start = e_.Bottom(loadOrigin_);
    double above = e_.GetGreatestDrawnDepth() + floor + 0.2 * line_, below = GetSupportHeight(sketch_);
    for (const LoadRow& row : rows_) {
      const bool under = row.negative && !sloped_;
      DiagramAxis axis{start + CSize(0, under ? -below : above), inclined, under ? up * -1 : up};
      if (ActsOnPlan(row.type)) {
        axis.origin.y += std::max(e_.Bottom(e_.length).y - start.y, 0.0);
        axis.along = level;
      }
      DiagramAxis levels{{LevelScaleX(), axis.At(e_.length - loadOrigin_).y}, level, axis.across};
      sketch_.PlaceLabel({e_.origin.x - 0.6 * line_, axis.At(0, scale.HeightOf(row) / 2).y}, Caption(row),
                         {LabelSide::Left}, {.colour = GetCaptionColour(sketch_, ShownAs(row.type))});
      if (sloped_ && ActsSquareToMember(row.type)) axis.across = {-e_.slope, 1};
      DrawLevelScale(sketch_, levels, row, scale);
      DrawLoadRow(sketch_, axis, row, scale, GetLoadTypeColour(ShownAs(row.type)), row.negative && sloped_);
      AddLoadPositions(positions, row);
      (under ? below : above) += scale.PitchOf(row);
    }
  }

  void DrawPointsOfInterest(PositionScale& positions) {
    for (const WLoad* point : member_.data.loads.FindByMemberLoadType(Type::PointOfInterest)) {
      const float place = GetRange(member_, *point, member_.HasOverallLength()).start, x = loadOrigin_ + place;
      sketch_.AddDot(e_.Bottom(x, e_.DrawnDepthAt(x) / 2), 0.3 * line_, GetItemColour(ItemColour::Blue));
      positions.Add(place);
    }
  }

  void DrawOpeningSizes(PositionScale& positions, float origin, double floor) {
    for (const WLoad* load : member_.data.loads) {
      if (!IsOpening(*load)) continue;
      const OpeningPlace place = PlaceOpening(e_, *load);
      const std::string height = FormatPictureSize(place.height);
      const bool twoSizes = !AreEqual(place.length, place.height);
      sketch_.PlaceLabel(
          e_.Top(place.x, floor + 0.3 * line_), twoSizes ? FormatPictureSize(place.length) + " x " + height : height,
          {LabelSide::Above, LabelSide::AboveRight, LabelSide::AboveLeft}, {.bold = load == picture_.selected});
      positions.Add(place.x - origin);
    }
  }

  Sketch& sketch_;
  const LoadsPicture& picture_;
  const WMember& member_;
  MemberElevation e_;
  const std::vector<LoadRow> rows_;
  const double line_;
  const bool sloped_;
  const float loadOrigin_;  // the point of the member from which loads are dimensioned
};

}  // namespace

Sketch LayOutBeamLoads(CDC& dc, const CRect& area, const LoadsPicture& picture) {
  const PictureFormats formats(picture.settings);
  std::vector<LoadRow> rows = SortIntoRows(picture, picture.member.data.loads, RowOrder);
  Sketch sketch(dc, area, GetPicturePoints(dc, picture.settings), {30, 8 + CountLinesOfRows(rows)});
  BeamLoads(sketch, picture, std::move(rows)).Draw();
  return sketch;
}
