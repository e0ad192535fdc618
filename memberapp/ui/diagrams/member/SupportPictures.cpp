// What a lying member rests on or hangs from.
#include <cmath>

#include "member/checks/ijoist/DesignedJoist.h"
#include "member/model/EditionMembers.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"

namespace {

const CSize Down(0, -1);

class SupportPainter {
 public:
  SupportPainter(Sketch& sketch, const MemberElevation& elevation, const MemberElevation::Bearing& bearing)
      : sketch_(sketch), e_(elevation), at_(bearing), seat_(e_.GetSeat(bearing)), full_(sketch.Line()) {
    const double half = std::max((at_.to - at_.from) * e_.scale, 0.3 * full_) / 2;
    left_ = seat_.x - half;
    right_ = seat_.x + half;
  }

  // Draws the support, and returns the height of its lower edge.
  double Draw() {
    if (at_.type == SupportType::Connection) return DrawConnection();
    if (e_.slope != 0 && !e_.GetCut(at_.node) && !e_.HasOpenWeb()) DrawWedge();
    switch (at_.type) {
      case SupportType::Column: return DrawPost(seat_.y);
      case SupportType::Wall: return DrawPost(DrawLumber(DrawLumber(seat_.y, full_ / 3), full_ / 3));
      case SupportType::SillPlate: return DrawSillPlate();
      case SupportType::Hanger: return DrawHanger(PictureColour::Black, false);
      case SupportType::TableHanger: return DrawHanger(PictureColour::Grey, true);
      case SupportType::OtherNonWood: return DrawNonWood();
      default: return DrawLumber(seat_.y, full_);
    }
  }

 private:
  CBrush White() const { return SolidBrush(PictureColour::White); }
  int Outwards() const { return at_.node == 0 ? -1 : at_.node == e_.member.GetSpanCount() ? 1 : 0; }

  void DrawWedge() {
    const CPoint from = e_.Bottom(at_.from), to = e_.Bottom(at_.to);
    sketch_.AddPolygon({from, to, {e_.slope > 0 ? to.x : from.x, seat_.y}}, sketch_.Pen(), White());
  }

  // Draws a piece of lumber in cross-section, and returns the height of its lower edge.
  double DrawLumber(double top, double height) {
    sketch_.AddBox({left_, top - height, right_, top}, sketch_.Pen(), White());
    sketch_.AddLine({{left_, top}, {right_, top - height}}, sketch_.Pen());
    sketch_.AddLine({{right_, top}, {left_, top - height}}, sketch_.Pen());
    return top - height;
  }

  double DrawPost(double top) {
    const double bottom = seat_.y - 1.5 * full_;
    sketch_.AddBox({left_, bottom, right_, top}, sketch_.Pen(), White());
    return bottom;
  }

  double DrawSillPlate() {
    const double height = 0.4 * full_, top = DrawLumber(seat_.y, height);
    const double ledge = std::clamp(InchesAsStored(1) * e_.scale, 0.15 * full_, full_);
    sketch_.AddBox({left_ - ledge, top - height, right_ + ledge, top}, sketch_.Pen(),
                   SolidBrush(PictureColour::LightGrey));
    return top - height;
  }

  double DrawNonWood() {
    const SketchBox block{left_, seat_.y - 0.6 * full_, right_, seat_.y};
    sketch_.AddBox(block, {PenStyle::None}, White());
    sketch_.AddBox(block, sketch_.Pen(), {BrushStyle::RisingLines, PictureColour::Black});
    return block.bottom;
  }

  double DrawHanger(Color colour, bool withSides) {
    const double sheet = 0.2 * full_, bottom = seat_.y - sheet;
    const auto add = [&](double x1, double x2, double top) {
      sketch_.AddBox({x1, bottom, x2, top}, sketch_.Pen(colour), SolidBrush(colour));
    };
    add(left_, right_, seat_.y);
    if (Outwards() == 0) return bottom;
    const double strap =
        e_.HasOpenWeb() ? e_.GetEndPostHeight() : std::max(0.75 * e_.DrawnDepthAt(at_.Middle()), full_ / 2);
    const double end = Outwards() < 0 ? left_ : right_;
    add(end, end + Outwards() * sheet, seat_.y + strap);
    if (withSides) add(end, end - Outwards() * 0.75 * (right_ - left_), seat_.y + strap / 2);
    return bottom;
  }

  // Draws the bolts of a connection. Its notch record holds the distances of the outer rows of
  // bolts from the top and from the underside.
  double DrawConnection() {
    const float depth = e_.GetDepthAt(at_.reaction);
    const float fromTop = e_.member.GetNotchLengthAt(at_.node), fromBottom = e_.member.GetNotchDepthAt(at_.node);
    if (depth > 0) {
      std::vector rows{fromBottom, depth - fromTop};
      if (rows[1] - rows[0] >= InchesAsStored(6)) rows.push_back((rows[0] + rows[1]) / 2);
      for (const float row : rows) DrawFasteners(e_.Bottom(at_.reaction, row * e_.depthScale));
    }
    return e_.Bottom(at_.reaction).y;
  }

  void DrawFasteners(CPoint row) {
    const double inch = std::clamp(InchesAsStored(1) * e_.scale, 0.25 * full_, full_);
    const float toEnd = at_.to - at_.from;
    const CBrush black = SolidBrush(PictureColour::Black);
    if (Outwards() != 0 && toEnd < InchesAsStored(0.375)) {
      const double out = Outwards() * inch;
      sketch_.AddBox({row.x + 2 * out, row.y - 0.375 * inch, row.x - out, row.y + 0.375 * inch}, sketch_.Pen(), black);
      sketch_.AddBox({row.x - out, row.y - 0.875 * inch, row.x - 1.75 * out, row.y + 0.875 * inch}, sketch_.Pen(),
                     black);
    } else if (Outwards() != 0 && toEnd < InchesAsStored(2)) {
      sketch_.AddDot(row, 0.375 * inch, PictureColour::Black);
    } else {
      for (const double side : {-inch, inch}) sketch_.AddDot(row + CSize(side, 0), 0.375 * inch, PictureColour::Black);
    }
  }

  Sketch& sketch_;
  const MemberElevation& e_;
  const MemberElevation::Bearing at_;
  const CPoint seat_;
  const double full_;  // drawn height of a supporting beam
  double left_ = 0, right_ = 0;
};

void DrawBearingClip(Sketch& sketch, const MemberElevation& e, const MemberElevation::Bearing& at) {
  const WSupportingMember* support = e.member.GetSupportAt(at.node);
  const float pin =
      support && e.member.GetGrade() ? DescribePin(support->support).GetDistance(*e.member.GetGrade()) : 0;
  const float x = at.node == 0 ? pin : e.member.IsEndSupport(at.node) ? e.length - pin : at.Middle();
  const double half = InchesAsStored(HasLongBearingClips(e.member) ? 7 : 5) * e.scale / 2;
  const double middle = e.Bottom(x).x, seat = e.GetSeat(at).y;
  sketch.AddBox({middle - half, seat, middle + half, seat + e.GetDrawnFlange() / 2}, sketch.Pen(),
                SolidBrush(PictureColour::LightGrey));
}

// Draws the supports of a column, which lies in the picture of the summary page: the base
// is at the left, and the top at the right.
void DrawColumnEnds(Sketch& sketch, const MemberElevation& e) {
  const double depth = e.DrawnDepthAt(0), size = 0.8 * sketch.Line();
  const EndConditions ends = e.member.GetEndConditions();
  if (ends == EndConditions::Pinned)
    DrawSupportSymbol(sketch, e.Bottom(0, depth / 2), {-1, 0}, size);
  else
    DrawFixedSupport(sketch, e.Bottom(0, depth / 2), {-1, 0}, depth + size);
  if (ends != EndConditions::FixedBaseFreeTop) DrawSupportSymbol(sketch, e.Bottom(e.length), Down, size, true);
}

}  // namespace

double GetSupportHeight(const Sketch& sketch) {
  return 2.1 * sketch.Line();
}

void DrawSupports(Sketch& sketch, const MemberElevation& e) {
  if (e.member.IsColumnLike()) return DrawColumnEnds(sketch, e);
  for (const MemberElevation::Bearing& at : e.GetSupports()) {
    CPoint apex(e.Bottom(at.reaction).x, e.GetSeat(at).y);
    if (e.HasBearingBlocks()) apex.y = SupportPainter(sketch, e, at).Draw();
    if (e.IsPinnedTruss() && e.member.GetSection()) DrawBearingClip(sketch, e, at);
    DrawSupportSymbol(sketch, apex, Down, (e.HasBearingBlocks() ? 0.5 : 0.9) * sketch.Line());
  }
}
