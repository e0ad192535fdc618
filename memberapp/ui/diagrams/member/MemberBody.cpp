// The body of a lying member: its fill, the lines that show how it is made, and its notches.
#include <cmath>

#include "common/units/Tolerances.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"

namespace {

constexpr int MostLaminations = 40;
constexpr double LaminationInches = 1.5, BoardInches = 5.5;

void AddLengthLine(Sketch& sketch, const MemberElevation& e, double height, const CPen& pen) {
  sketch.AddLine({e.Bottom(0, height), e.Bottom(e.length, height)}, pen);
}

void DrawLaminations(Sketch& sketch, const MemberElevation& e) {
  const float laminated = e.depth - e.widthPart;
  const int room = static_cast<int>(laminated * e.depthScale / (0.2 * sketch.Line()));
  const int count =
      std::min({static_cast<int>(std::lround(laminated / InchesAsStored(LaminationInches))), MostLaminations, room});
  for (int i = 1; i < count; ++i) {
    const bool stressed = i == count - 1 && e.member.GetProductCode() == ProductCode::Line3;
    AddLengthLine(sketch, e, laminated * e.depthScale * i / count,
                  stressed ? sketch.Pen(PictureColour::Black, 2) : sketch.Pen(Rgb(150, 110, 60)));
  }
}

void DrawBoardJoints(Sketch& sketch, const MemberElevation& e, double low, double high) {
  const double board = std::max(InchesAsStored(BoardInches) * e.scale, 0.4 * sketch.Line());
  const int count = static_cast<int>(e.length * e.scale / board);
  for (int i = 1; i < count; ++i) {
    const float x = e.length * static_cast<float>(i) / static_cast<float>(count);
    sketch.AddLine({e.Bottom(x, low), e.Bottom(x, high)}, sketch.Pen(PictureColour::Guide));
  }
}

void DrawPanelLayers(Sketch& sketch, const MemberElevation& e, bool filled) {
  const float total = e.member.GetSection() ? e.member.GetTotalLayerThickness() : 0;
  if (total <= 0) return;
  double high = e.DrawnDepthAt(0);
  for (int layer = 0; layer < e.member.GetSection()->cltLayers; ++layer) {
    const double low = high - e.DrawnDepthAt(0) * e.member.GetLayerThickness(layer) / total;
    const bool along = e.member.IsLayerLongitudinal(layer);
    sketch.AddPolygon({e.Bottom(0, low), e.Bottom(0, high), e.Bottom(e.length, high), e.Bottom(e.length, low)},
                      sketch.Pen(PictureColour::Guide),
                      along ? MakeGrainBrush(e.member, Grain::Level, filled) : MakeMemberFillBrush(filled));
    if (!along) DrawBoardJoints(sketch, e, low, high);
    high = low;
  }
}

// Draws the boards on the face of a panel that stands on its edge.
void DrawPanelFace(Sketch& sketch, const MemberElevation& e) {
  const double depth = e.DrawnDepthAt(0);
  if (e.member.data.outerLayerOrientation == PanelOrientation::AcrossSpan) return DrawBoardJoints(sketch, e, 0, depth);
  const int rows = std::min(static_cast<int>(e.depth / InchesAsStored(BoardInches)), MostLaminations);
  for (int row = 1; row < rows; ++row) AddLengthLine(sketch, e, depth * row / rows, sketch.Pen(PictureColour::Guide));
}

void DrawInnerLines(Sketch& sketch, const MemberElevation& e, bool filled) {
  const WMember& member = e.member;
  const bool onEdge = AreEqual(member.data.orientationAngle, 90);
  if (filled && member.GetMaterialType() == MaterialType::Glulam && !member.IsSlab() && !onEdge)
    DrawLaminations(sketch, e);
  const int plies = onEdge ? CountFixedPlies(member) : 1;
  for (int ply = 1; ply < plies; ++ply) AddLengthLine(sketch, e, e.DrawnDepthAt(0) * ply / plies, sketch.Pen());
  if (e.widthPart > 0)
    AddLengthLine(sketch, e, (e.depth - e.widthPart) * e.depthScale, sketch.Pen(PictureColour::Black, 2));
  if (member.IsCLT() && member.IsSlab())
    DrawPanelLayers(sketch, e, filled);
  else if (member.IsCLT())
    DrawPanelFace(sketch, e);
}

// Returns the outline of a notch, which begins and ends at the edge of the member. The seat of the
// notch is level, even if the member slopes.
std::vector<CPoint> OutlineOf(const MemberElevation& e, int node, const MemberElevation::Cut& cut) {
  if (cut.onTop) {
    const bool tapered = e.member.GetNotchAt(node)->tapered;
    const double atFrom = tapered && node == e.member.GetSpanCount() ? 0 : cut.depth;
    const double atTo = tapered && node == 0 ? 0 : cut.depth;
    return {e.Top(cut.from), e.Top(cut.from, -atFrom), e.Top(cut.to, -atTo), e.Top(cut.to)};
  }
  CPoint from = e.Bottom(cut.from), to = e.Bottom(cut.to);
  const double seat = std::min(from.y, to.y) + cut.depth;
  for (CPoint* end : {&from, &to})
    if (end->y > seat) *end = {end->x - (end->y - seat) / e.slope, seat};
  return {from, {from.x, seat}, {to.x, seat}, to};
}

void DrawNotchedBearing(Sketch& sketch, const MemberElevation& e, int node, const MemberElevation::Cut& cut) {
  std::vector<CPoint> outline = OutlineOf(e, node, cut);
  sketch.AddPolygon(outline, sketch.Pen(PictureColour::White), SolidBrush(PictureColour::White));
  if (outline.back().x >= e.Bottom(e.length).x - 1e-3) outline.pop_back();
  if (outline.front().x <= e.origin.x + 1e-3) outline.erase(outline.begin());
  sketch.AddLine(outline, sketch.Pen());
}

}  // namespace

void DrawMemberBody(Sketch& sketch, const MemberElevation& e) {
  if (e.depth <= 0) return AddLengthLine(sketch, e, 0, sketch.Pen(PictureColour::Black, 3));
  if (e.HasOpenWeb()) return DrawJoistProfile(sketch, e);

  const bool filled = IsPictureFilled(sketch, e.settings);
  sketch.AddPolygon(
      e.Panel(0, e.length), {PenStyle::None},
      e.IsIJoist() && filled ? SolidBrush(PictureColour::Tan) : MakeGrainBrush(e.member, Grain::Level, filled));
  DrawInnerLines(sketch, e, filled);
  if (e.flange > 0) DrawJoistProfile(sketch, e);
  sketch.AddPolygon(e.Panel(0, e.length), sketch.Pen());
  for (const MemberElevation::Bearing& bearing : e.nodes)
    if (const auto cut = e.GetCut(bearing.node)) DrawNotchedBearing(sketch, e, bearing.node, *cut);
}
