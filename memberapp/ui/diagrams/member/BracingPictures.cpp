// The bracing of a lying member: lateral supports of its edges, blocking, and the floor above and below a joist.
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/edition/Program.h"
#include "member/model/DesignCases.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"

namespace {

constexpr int VibrationByBlocking = 0, VibrationOfAssembly = 3;  // numbers of vibration methods in the settings

class BracingPainter {
 public:
  BracingPainter(Sketch& sketch, const MemberElevation& elevation) : sketch_(sketch), e_(elevation) {}

  // Draws subfloor, topping, straps and blocking. Returns how far the floor reaches above the top of the member.
  double DrawFloorAssembly(const WFloor& floor) {
    const double subfloor = Thickness(floor.subfloor.thickness);
    const double topping = floor.topping.thickness > 0 ? Thickness(floor.topping.thickness) : 0;
    AddTopBand(0, subfloor, PictureColour::White);
    if (topping > 0) AddTopBand(subfloor, subfloor + topping, PictureColour::LightGrey);
    const WStrapping& straps = floor.strapping;
    // Only Canadian forms ask what stiffens a floor against vibration.
    const bool strapped = IsCanada() && straps.present && straps.spacing > 0 && straps.width > 0 && straps.depth > 0;
    if (strapped) DrawStrapping(straps);
    if (IsCanada() && floor.bracing.type != BracingType::None)
      for (const float x : GetRows(floor.bracing.rows, floor.bracing.doubleRow)) {
        DrawBlocking(x, floor.bracing.type);
        if (floor.bracing.strapping && !strapped)
          AddStrip(x, InchesAsStored(3.5), Thickness(InchesAsStored(1.5)), false);
      }
    return subfloor + topping;
  }

  void DrawSpanBlocking() {
    for (const float x : GetRows(2, false)) DrawBlocking(x, BracingType::Blocking);
  }

  // Draws the lateral supports of the top or the bottom edge. Returns how far they reach beyond this edge.
  double DrawEdgeBracing(bool top) {
    const float spacing = top ? e_.member.beam->topLateralSupport : e_.member.beam->bottomLateralSupport;
    if (spacing < 0 && !top) return 0;
    const double thickness = std::clamp(InchesAsStored(0.75) * e_.scale, 0.2 * sketch_.Line(), 0.5 * sketch_.Line());
    if (spacing == LateralSupport::Continuous) {
      if (top)
        AddTopBand(0, thickness, PictureColour::White);
      else
        AddStrip(e_.length / 2, e_.length, thickness, false);
      return thickness;
    }
    const float width = spacing > 0 ? std::min(InchesAsStored(3.5), spacing / 2) : InchesAsStored(3.5);
    float from = 0;
    for (const MemberElevation::Bearing& at : e_.nodes) {
      if (!IsBracedAt(e_.member, at.node) && !e_.member.IsEndSupport(at.node)) continue;
      if (spacing > 0) AddStrips(from + spacing, at.Middle() - spacing / 4, spacing, width, thickness, top);
      if (top && !e_.member.IsFreeEnd(at.node)) AddStrip(at.Middle(), width, thickness, top);
      from = at.Middle();
    }
    return thickness;
  }

 private:
  double Thickness(float thickness) const {
    return std::min(std::clamp(double{thickness} / e_.length, 0.005, 0.03) * e_.length * e_.scale,
                    0.5 * sketch_.Line());
  }

  void AddTopBand(double low, double high, Color colour) {
    std::vector<CPoint> band = e_.TopLine(high);
    const std::vector<CPoint> under = e_.TopLine(low);
    band.insert(band.end(), under.rbegin(), under.rend());
    sketch_.AddPolygon(band, sketch_.Pen(), SolidBrush(colour));
  }

  // Adds the outline of a piece that is fastened to the edge of the member, or in a notch of that edge:
  // sheathing, a strap or a lateral support.
  void AddStrip(float middle, float width, double thickness, bool top) {
    const float from = std::clamp(middle - width / 2, 0.0f, std::max(e_.length - width, 0.0f)), to = from + width;
    double inset = 0;
    for (const MemberElevation::Bearing& at : e_.nodes)
      if (const auto cut = e_.GetCut(at.node); cut && cut->onTop == top && cut->from <= from && to <= cut->to)
        inset = cut->depth;
    const auto edge = [&](float x, double out) { return top ? e_.Top(x, out - inset) : e_.Bottom(x, inset - out); };
    sketch_.AddPolygon({edge(from, 0), edge(from, thickness), edge(to, thickness), edge(to, 0)}, sketch_.Pen(),
                       SolidBrush(PictureColour::White));
  }

  void AddStrips(float first, float end, float spacing, float width, double thickness, bool top) {
    // Draws straps or lateral supports at a constant spacing. If they are too close
    // to be distinguished, only some are drawn.
    const float step = std::max(spacing, static_cast<float>(0.3 * sketch_.Line() / e_.scale));
    for (float x = first; x < end; x += step) AddStrip(x, width, thickness, top);
  }

  // Draws the straps. In some editions they begin at the first support, in others they are
  // symmetrical about the middle of each span.
  void DrawStrapping(const WStrapping& straps) {
    const float width = std::min(InchesAsStored(straps.depth - 0.5), straps.spacing / 2);
    for (size_t i = 0; i + 1 < e_.nodes.size(); ++i) {
      const float from = e_.nodes[i].to + width, to = e_.nodes[i + 1].from - width;
      const float first =
          GetEdition().strapsFromFirstSupport ? straps.spacing : std::fmod((to - from) / 2, straps.spacing);
      AddStrips(from + first, to, straps.spacing, width, Thickness(InchesAsStored(0.75 * straps.width)), false);
    }
  }

  // Returns where the rows of blocking are. All spans have the spacing of the longest one. A single row may be doubled:
  // two rows are then one foot to each side of midspan.
  std::vector<float> GetRows(int rows, bool doubled) const {
    const float spacing = e_.member.GetMaxSpanLength() / static_cast<float>(rows + 1), foot = InchesAsStored(12);
    std::vector<float> places;
    for (size_t i = 0; i + 1 < e_.nodes.size(); ++i) {
      const float from = e_.nodes[i].reaction, to = e_.nodes[i + 1].reaction;
      for (int row = 1; row <= rows; ++row) {
        const float x = from + static_cast<float>(row) * spacing;
        if (x + InchesAsStored(1.5) >= to) break;
        if (rows == 1 && doubled && to - from >= 2 * foot)
          places.insert(places.end(), {(from + to) / 2 - foot, (from + to) / 2 + foot});
        else
          places.push_back(x);
      }
    }
    return places;
  }

  void DrawBlocking(float x, BracingType type) {
    const CPen dotted = sketch_.Pen(PictureColour::Black, 1, PenStyle::Dot);
    const float half = static_cast<float>(Thickness(InchesAsStored(1.5)) / e_.scale / 2);
    const bool ofJoist = type == BracingType::Blocking && EditionHas(EditionTrait::OwnFloors) && e_.IsIJoist();
    const double flange = ofJoist ? e_.GetDrawnFlange() : 0, rest = e_.DrawnDepthAt(x) - flange;
    sketch_.AddPolygon(e_.Panel(x - half, x + half, flange, flange), dotted);
    if (type == BracingType::Bridging) sketch_.AddLine({e_.Bottom(x), e_.Top(x)}, dotted);
    if (!ofJoist) return;
    sketch_.AddPolygon(e_.Panel(x - 2 * half, x + 2 * half, 0, rest), dotted);
    sketch_.AddPolygon(e_.Panel(x - 2 * half, x + 2 * half, rest, 0), dotted);
  }

  Sketch& sketch_;
  const MemberElevation& e_;
};

}  // namespace

double DrawFloorAndBracing(Sketch& sketch, const MemberElevation& e) {
  const WMember& member = e.member;
  if (!member.beam || e.depth <= 0) return 0;
  BracingPainter painter(sketch, e);
  const MaterialType type = member.GetMaterialType();
  const WGravityDesignSettings& gravity = e.settings.gravity;
  double floorHeight = 0;
  if (member.data.usage == Usage::FloorJoist &&
      gravity.GetVibrationCheck(member.data.usage, type, member.GetProductCode())) {
    const int method = gravity.GetVibrationMethodForMaterial(type);
    const WFloor* floor = member.iJoist.GetFloor(member.HasOwnFloor());
    if (method == VibrationOfAssembly && GetEdition().floorLibrary && UsesEditionIJoistData(type) && floor)
      floorHeight = painter.DrawFloorAssembly(*floor);
    if (method == VibrationByBlocking && member.joist && member.joist->lateralBracing) painter.DrawSpanBlocking();
  }
  if (e.kind == PictureKind::Loads || member.IsSlab() || EditionHas(EditionTrait::NoEdgeBracingDrawn) ||
      GetProgramId() == ProgramId::ShearWalls)
    return floorHeight;
  painter.DrawEdgeBracing(false);
  return floorHeight > 0 ? floorHeight : painter.DrawEdgeBracing(true);
}
