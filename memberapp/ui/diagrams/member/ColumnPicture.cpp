// Draws a column or stud as seen from two sides, one for each face, with its lateral supports.
#include <cmath>

#include "common/units/Tolerances.h"
#include "member/model/WSupportingMember.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/ui/diagrams/DiagramTexts.h"
#include "memberapp/ui/diagrams/MemberPicture.h"
#include "memberapp/ui/diagrams/member/ColumnElevation.h"
#include "platform/core/Text.h"

namespace {

constexpr int MostLaminations = 40;
constexpr double LaminationInches = 1.5, BoardInches = 5.5;

void DivideWidth(Sketch& sketch, const SketchBox& body, int count, const CPen& pen) {
  count = std::min(count, static_cast<int>(body.Width() / (0.2 * sketch.Line())));
  for (int i = 1; i < count; ++i) {
    const double x = body.left + body.Width() * i / count;
    sketch.AddLine({{x, body.bottom}, {x, body.top}}, pen);
  }
}

void DivideHeight(Sketch& sketch, const SketchBox& body, int count) {
  count = std::min(count, static_cast<int>(body.Height() / (0.4 * sketch.Line())));
  for (int i = 1; i < count; ++i) {
    const double y = body.bottom + body.Height() * i / count;
    sketch.AddLine({{body.left, y}, {body.right, y}}, sketch.Pen(PictureColour::Guide));
  }
}

void DrawPanel(Sketch& sketch, const WMember& member, LoadedFace face, const SketchBox& body, bool filled) {
  const int boards = static_cast<int>(member.GetLength() / InchesAsStored(BoardInches));
  const bool edgeOn = (face == LoadedFace::Depth) != (member.data.usage == Usage::Column);
  if (!edgeOn && member.data.outerLayerOrientation == PanelOrientation::AlongSpan)
    return DivideWidth(sketch, body, static_cast<int>(GetFaceWidth(member, face) / InchesAsStored(BoardInches)),
                       sketch.Pen(PictureColour::Guide));
  if (!edgeOn) {
    sketch.AddBox(body, {PenStyle::None}, MakeGrainBrush(member, Grain::Level, filled));
    return DivideHeight(sketch, body, boards);
  }
  const float total = member.GetSection() ? member.GetTotalLayerThickness() : 0;
  SketchBox strip{body.left, body.bottom, body.left, body.top};
  for (int layer = 0; total > 0 && layer < member.GetSection()->cltLayers; ++layer) {
    strip.left = std::exchange(strip.right, strip.right + body.Width() * member.GetLayerThickness(layer) / total);
    const bool along = member.IsLayerLongitudinal(layer);
    sketch.AddBox(strip, sketch.Pen(PictureColour::Guide),
                  along ? MakeGrainBrush(member, Grain::Upright, filled) : MakeMemberFillBrush(filled));
    if (!along) DivideHeight(sketch, strip, boards);
  }
}

// Draws one face with the bracing that is visible there. It prevents buckling out of the plane of the picture.
class FacePainter {
 public:
  FacePainter(Sketch& sketch, const WMember& member, LoadedFace face, const SketchBox& body)
      : sketch_(sketch),
        member_(member),
        body_(body),
        line_(sketch.Line()),
        widthFace_(face == LoadedFace::Width),
        scale_(body.Height() / member.GetLength()),
        reach_(std::clamp(InchesAsStored(0.75) * scale_, 0.25 * line_, 0.6 * line_)) {}

  void Annotate() {
    Write(body_.top + 3.3 * line_, LoadText(widthFace_ ? PictureText::WidthFace : PictureText::DepthFace),
          {.bold = true});
    const float spacing = widthFace_ ? member_.column->depthLateralSupport : member_.column->widthLateralSupport;
    if (spacing < 0) {
      Write(body_.top + line_, LoadText(widthFace_ ? PictureText::LdNone : PictureText::LbNone));
    } else if (IsNearZero(spacing)) {
      Write(body_.top + line_, LoadText(widthFace_ ? PictureText::LdFull : PictureText::LbFull));
      if (!widthFace_ || member_.data.usage != Usage::WallPanel) AddBraces(body_.bottom, body_.top);
    } else {
      DrawSpacedBraces(spacing);
    }
    if (widthFace_)
      sketch_.AddDimension({body_.left - reach_, body_.bottom}, {body_.left - reach_, body_.top}, {-1.6 * line_, 0},
                           FormatDistance(member_.GetLength()));
  }

 private:
  void Write(double y, const std::string& text, const LabelStyle& style = {}) {
    sketch_.PlaceLabel({(body_.left + body_.right) / 2, y}, text, {LabelSide::Above}, style);
  }

  void AddBraces(double low, double high) {
    const CBrush white = SolidBrush(PictureColour::White);
    sketch_.AddBox({body_.left - reach_, low, body_.left, high}, sketch_.Pen(), white);
    sketch_.AddBox({body_.right, low, body_.right + reach_, high}, sketch_.Pen(), white);
  }

  void DrawSpacedBraces(float spacing) {
    const double step = std::max(spacing * scale_, 0.3 * line_);
    const double half = std::min(InchesAsStored(3.5) * scale_, step / 2) / 2;
    for (double y = body_.bottom + step; y < body_.top - half; y += step) AddBraces(y - half, y + half);
    const std::string text =
        LoadText(widthFace_ ? PictureText::LdSpacing : PictureText::LbSpacing) + FormatPictureSize(spacing);
    const double from = body_.bottom + (2 * step < body_.Height() ? step : 0), x = body_.right + reach_;
    if (step < body_.Height())
      sketch_.AddDimension({x, from}, {x, from + step}, {1.2 * line_, 0}, FormatPictureSize(spacing));
    Write(body_.top + line_, text);
  }

  Sketch& sketch_;
  const WMember& member_;
  const SketchBox body_;
  const double line_;
  const bool widthFace_;
  const double scale_, reach_;
};

std::vector<std::string> DescribeBase(const Sketch& sketch, const WMember& member) {
  const std::vector<std::string> lines = DescribeSupports(member, false).lines;
  if (lines.empty() || member.data.supportingMembers.front()->support.type == SupportType::Unset) return {};
  std::string line = lines.front();
  line.erase(line.find_last_not_of(", ") + 1);  // cuts off the comma before a species that isn't known yet
  return sketch.Wrap(LoadText(PictureText::Support) + line, sketch.GetPage().Width() - 2 * sketch.Line());
}

}  // namespace

float GetFaceWidth(const WMember& member, LoadedFace face) {
  const bool ofWidth = face == LoadedFace::Width;
  const WMemberChoices::Range& range = ofWidth ? member.data.width : member.data.depth;
  const float size = AreEqual(range.from, range.to) ? range.from : 0;
  if (!ofWidth) return size;
  return member.IsSlab() && size <= 0 ? GetUnitWidth() : size * static_cast<float>(CountFixedPlies(member));
}

double GetDrawnColumnWidth(const WMember& member, LoadedFace face, double height) {
  return height * GetDrawnDepthShare(GetFaceWidth(member, face), member.GetLength());
}

void DrawColumnEnds(Sketch& sketch, EndConditions ends, const SketchBox& body, int rollerSide) {
  const double size = 0.8 * sketch.Line();
  const CPoint base((body.left + body.right) / 2, body.bottom);
  if (ends == EndConditions::Pinned)
    DrawSupportSymbol(sketch, base, {0, -1}, size);
  else
    DrawFixedSupport(sketch, base, {0, -1}, body.Width() + 2 * size);
  if (ends != EndConditions::FixedBaseFreeTop)
    DrawSupportSymbol(sketch, {rollerSide > 0 ? body.right : body.left, body.top}, {rollerSide, 0}, size, true);
}

void DrawColumnElevation(Sketch& sketch, const WMember& member, const WSSettings& settings, LoadedFace face,
                         const SketchBox& body, int rollerSide) {
  if (body.Width() <= 0) {
    sketch.AddLine({{body.left, body.bottom}, {body.left, body.top}}, sketch.Pen(PictureColour::Black, 3));
  } else {
    const bool filled = IsPictureFilled(sketch, settings);
    sketch.AddBox(body, {PenStyle::None}, MakeGrainBrush(member, Grain::Upright, filled));
    if (face == LoadedFace::Width) DivideWidth(sketch, body, CountFixedPlies(member), sketch.Pen());
    if (face == LoadedFace::Depth && member.GetMaterialType() == MaterialType::Glulam) {
      const int count = static_cast<int>(std::lround(GetFaceWidth(member, face) / InchesAsStored(LaminationInches)));
      DivideWidth(sketch, body, std::min(count, MostLaminations), sketch.Pen(PictureColour::Guide));
    }
    if (member.IsCLT()) DrawPanel(sketch, member, face, body, filled);
    sketch.AddBox(body, sketch.Pen());
  }
  DrawColumnEnds(sketch, member.GetEndConditions(), body, rollerSide);
}

Sketch LayOutColumnPicture(CDC& dc, const CRect& area, const WMember& member, const WSSettings& settings,
                           const std::string& title) {
  const PictureFormats formats(settings);
  Sketch sketch(dc, area, GetPicturePoints(dc, settings), {22, 22});
  if (!member.column || member.GetLength() <= 0) return sketch;

  const double line = sketch.Line();
  const SketchBox page = sketch.GetPage();
  const double middle = page.Width() / 2;
  double top = page.top - 0.5 * line;
  for (const std::string& text : sketch.Wrap(title, page.Width() - line, {.scale = 1.25})) {
    sketch.PlaceLabel({middle, top}, text, {LabelSide::Below}, {.scale = 1.25});
    top -= 1.5 * line;
  }
  top -= 4.7 * line;
  const std::vector<std::string> base = DescribeBase(sketch, member);
  const double bottom = (2.2 + double(base.size())) * line;
  for (size_t i = 0; i < base.size(); ++i)
    sketch.PlaceLabel({middle, bottom - (1.5 + double(i)) * line}, base[i], {LabelSide::Below});
  top = std::max(top, bottom + line);

  const double apart = std::min(page.Width() / 5, 10 * line);
  for (const LoadedFace face : {LoadedFace::Width, LoadedFace::Depth}) {
    const double x = middle + (face == LoadedFace::Width ? -apart : apart) + 1.5 * line;
    const double half = std::min(GetDrawnColumnWidth(member, face, top - bottom) / 2, apart / 2);
    const SketchBox body{x - half, bottom, x + half, top};
    DrawColumnElevation(sketch, member, settings, face, body);
    if (!member.IsGlulamSlab()) FacePainter(sketch, member, face, body).Annotate();
  }
  if (!member.IsGlulamSlab())
    sketch.PlaceLabel({middle + 1.5 * line, top + 2.1 * line}, LoadText(PictureText::LateralSupports),
                      {LabelSide::Above}, {.colour = PictureColour::Guide});
  return sketch;
}
