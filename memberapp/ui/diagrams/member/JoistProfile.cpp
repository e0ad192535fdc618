// What is between the flanges of a joist: a solid web, openings, blocks and reinforcement.
#include <cmath>
#include <numbers>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/BearingLengths.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "memberapp/ui/diagrams/member/MemberElevation.h"

namespace {

using Bearing = MemberElevation::Bearing;

CBrush Filling(const Sketch& sketch, const MemberElevation& e, Color colour) {
  return SolidBrush(IsPictureFilled(sketch, e.settings) ? colour : PictureColour::White);
}

// --- Openings in the web of a joist ---

std::vector<CPoint> OutlineOf(const MemberElevation& e, const OpeningPlace& place, WDistribution shape) {
  const auto at = [&](double x, double y) { return place.centre + CSize(x, y + x * e.slope); };
  // Depths are drawn at a larger scale than lengths, but round openings stay round.
  const double h = place.half.cy, w = shape == WDistribution::RoundOpening ? h : place.half.cx;
  if (shape != WDistribution::RoundOpening && shape != WDistribution::OblongOpening)
    return {at(-w, -h), at(-w, h), at(w, h), at(w, -h)};
  const double radius = std::min(w, h);
  constexpr int steps = 40;
  std::vector<CPoint> outline;
  for (int i = 0; i < steps; ++i) {
    const double angle = 2 * std::numbers::pi * (i + 0.5) / steps;
    outline.push_back(at(std::copysign(w - radius, std::cos(angle)) + radius * std::cos(angle), h * std::sin(angle)));
  }
  return outline;
}

// Draws a strongback next to as many of an opening's four uprights as the floor has rows of strongbacks. The inner
// upright towards midspan comes first, then the other inner one, and then the outer ones. `x`: the middle of the
// opening. `places`: positions of the uprights from left to right.
void DrawStrongbacks(Sketch& sketch, const MemberElevation& e, float x, const std::array<float, 4>& places) {
  enum Place { LeftOuter, LeftInner, RightInner, RightOuter };
  const WFloor* floor = e.member.iJoist.GetFloor(e.member.HasOwnFloor());
  if (!floor) return;
  const bool isLeftTowardsMidspan = x >= e.length / 2;
  const std::array order = isLeftTowardsMidspan ? std::array{LeftInner, RightInner, LeftOuter, RightOuter}
                                                : std::array{RightInner, LeftInner, RightOuter, LeftOuter};
  const double depth = InchesAsStored(floor->strapping.strongback2x6 ? 5.5 : 3.5) * e.depthScale;
  const double flange = e.GetDrawnFlange();
  for (int row = 0; row < std::min(floor->strapping.strongbackRows, 4); ++row) {
    const Place place = order[row];
    const CPoint top = e.Top(places[place], -flange);
    const double thickness = InchesAsStored(1.5) * e.scale;
    const double other = place == LeftOuter || place == LeftInner ? top.x + thickness : top.x - thickness;
    sketch.AddBox({top.x, top.y - depth, other, top.y}, sketch.Pen(), SolidBrush(PictureColour::White));
    sketch.AddLine({top, {other, top.y - depth}}, sketch.Pen());
    sketch.AddLine({{other, top.y}, {top.x, top.y - depth}}, sketch.Pen());
  }
}

// Draws an opening over the whole web, between two pairs of uprights.
void DrawReinforcedOpening(Sketch& sketch, const MemberElevation& e, const OpeningPlace& place) {
  const double flange = e.GetDrawnFlange();
  const float from = place.x - place.length / 2, to = place.x + place.length / 2, upright = e.flange;
  const float inner = std::max(e.member.GetWidthValue() - 2 * upright, upright + InchesAsStored(1.5));
  sketch.AddPolygon(e.Panel(from, to, flange, flange), sketch.Pen(), SolidBrush(PictureColour::White));
  for (const float x : {from, from + inner, to - inner - upright, to - upright})
    sketch.AddPolygon(e.Panel(x, x + upright, flange, flange), sketch.Pen(), Filling(sketch, e, PictureColour::Tan));
  DrawStrongbacks(sketch, e, place.x, {from + upright, from + inner + upright, to - inner - upright, to - upright});
  if (e.member.iJoist.reinforcedOpenings) {
    const float half = InchesAsStored(48) / 2;
    sketch.AddPolygon(e.Panel(std::max(place.x - half, 0.0f), std::min(place.x + half, e.length)), sketch.Pen(),
                      {BrushStyle::DiagonalCross, PictureColour::Guide});
  }
  if (e.kind == PictureKind::Input)
    sketch.AddDimension(e.Bottom(0), e.Bottom(place.x), {0, -1.4 * sketch.Line()}, FormatDistance(place.x));
}

// --- Blocks and reinforcement at the supports of a joist ---

float BlockWidth(bool wide) {
  return InchesAsStored(wide ? 5.5 : 3.5);
}

// Draws a block between the flanges. Squash blocks cover the flanges too, and
// in Canada they reach up into the subfloor.
void DrawBearingBlock(Sketch& sketch, const MemberElevation& e, float middle, float width, bool squashBlocks) {
  const float from = std::clamp(middle - width / 2, 0.0f, std::max(e.length - width, 0.0f));
  const WFloor* floor = IsCanada() ? e.member.iJoist.GetFloor(e.member.HasOwnFloor()) : nullptr;
  const double low = squashBlocks ? 0 : e.GetDrawnFlange();
  const double belowTop = !squashBlocks ? low : floor ? -floor->subfloor.thickness * e.depthScale : 0;
  sketch.AddPolygon(e.Panel(from, from + width, low, belowTop), sketch.Pen(), Filling(sketch, e, PictureColour::Tan));
}

void DrawBlocksUnderHeavyLoads(Sketch& sketch, const MemberElevation& e) {
  const float heavy = ToInternalForce(1500, Imperial, Scale::Pound);
  const float origin = e.member.HasOverallLength() ? 0 : e.member.GetStartExtension();
  for (const WLoad* load : e.member.data.loads) {
    if (load->GetShapeCode() != WLoadShape::Point || load->GetMagnitude(WLoadEnd::Start) < heavy) continue;
    const float x = origin + GetRange(e.member, *load, e.member.HasOverallLength()).start;
    if (std::ranges::none_of(e.GetSupports(), [&](const Bearing& at) { return at.from <= x && x <= at.to; }))
      DrawBearingBlock(sketch, e, x, BlockWidth(false), false);
  }
}

void DrawReinforcement(Sketch& sketch, const MemberElevation& e, const Bearing& at,
                       const IJoistResults::Support& joist) {
  const BrushStyle hatch = joist.reinforcement == ReinforcementKind::IJoist           ? BrushStyle::None
                           : joist.reinforcement == ReinforcementKind::PanelOneSide   ? BrushStyle::RisingLines
                           : joist.reinforcement == ReinforcementKind::PanelOneSide24 ? BrushStyle::FallingLines
                                                                                      : BrushStyle::DiagonalCross;
  sketch.AddPolygon(
      e.Panel(std::max(at.reaction - joist.reach[0], 0.0f), std::min(at.reaction + joist.reach[1], e.length)),
      sketch.Pen(), {hatch, PictureColour::Black});
}

}  // namespace

void DrawJoistProfile(Sketch& sketch, const MemberElevation& e) {
  if (e.HasOpenWeb()) return DrawOpenWeb(sketch, e);
  const ProductCode product = e.member.GetProductCode();
  const bool strands = product == ProductCode::None || product == ProductCode::TaperedIJoist ||
                       product == ProductCode::IJoist6 || product == ProductCode::IJoist7;
  const double flange = e.GetDrawnFlange();
  sketch.AddPolygon(e.Panel(0, e.length, flange, flange), sketch.Pen(),
                    e.member.IsSteel() ? CBrush() : MakeWebBrush(strands && IsPictureFilled(sketch, e.settings)));
}

bool IsOpening(const WLoad& load) {
  return load.GetMemberLoadType() >= WMemberLoadType::WebHole;
}

OpeningPlace PlaceOpening(const MemberElevation& e, const WLoad& opening) {
  OpeningPlace place;
  // The picture of loads shows each opening at the location that the user typed, since it also writes this location
  // below the opening. All other pictures show where the opening is in the designed member. That place may differ,
  // since the design may change the bearing lengths.
  place.x = !opening.HasInitialStart()     ? opening.GetStart()
            : e.kind != PictureKind::Loads ? GetRange(e.member, opening, true).start
                                           : opening.GetStart() + e.member.GetStartExtension();
  place.length = opening.GetMagnitude(WLoadEnd::Start);
  const WDistribution shape = opening.GetDistribution();
  const bool twoSizes = shape == WDistribution::RectangularOpening || shape == WDistribution::OblongOpening;
  const float web = std::max(e.GetDepthAt(place.x) - 2 * e.flange, 0.0f), given = opening.GetMagnitude(WLoadEnd::End);
  place.height = !twoSizes ? place.length : given > 0 ? given : web;
  const bool ownHeight = IsPemroseLamDryBeam(e.member) && opening.GetCentreHeight() > 0;
  place.centre = e.Bottom(place.x, ownHeight ? opening.GetCentreHeight() * e.depthScale : e.DrawnDepthAt(place.x) / 2);
  place.half = {place.length * e.scale / 2, place.height * (e.depth > 0 ? e.depthScale : e.scale) / 2};
  return place;
}

void DrawOpenings(Sketch& sketch, const MemberElevation& e) {
  if (e.depth <= 0 || !GetEdition().checksWebHoles || !(e.IsIJoist() || UsesPemroseLamRules(e.member))) return;
  for (const WLoad* load : e.member.data.loads) {
    if (!IsOpening(*load)) continue;
    const OpeningPlace place = PlaceOpening(e, *load);
    if (load->GetMemberLoadType() == WMemberLoadType::ReinforcedOpening)
      DrawReinforcedOpening(sketch, e, place);
    else
      sketch.AddPolygon(OutlineOf(e, place, load->GetDistribution()), sketch.Pen(), SolidBrush(PictureColour::White));
  }
}

void DrawJoistEndDetails(Sketch& sketch, const MemberElevation& e) {
  if (!e.IsIJoist() || e.HasOpenWeb() || e.depth <= 0 || e.member.IsColumnLike()) return;
  const MemberDesignData* design = e.member.GetDesignResults(WDesignResults::Governing);
  const bool blocksOnWalls = GetEdition().squashBlocks;
  const bool summary = e.kind == PictureKind::Summary;
  if (blocksOnWalls && e.kind != PictureKind::Loads) DrawBlocksUnderHeavyLoads(sketch, e);
  for (const Bearing& at : e.GetSupports()) {
    const bool designed =
        design && at.node < std::ssize(design->iJoist.supports) && at.node < std::ssize(design->bearing.supports);
    const IJoistResults::Support joist = designed ? design->iJoist.supports[at.node] : IJoistResults::Support();
    const bool squashBlocks = designed && design->bearing.supports[at.node].squashBlocks;
    const bool onWall = at.type == SupportType::Wall && e.kind != PictureKind::Loads && (designed || blocksOnWalls);
    if (summary && GetEdition().reinforcesJoists && joist.reinforcement != ReinforcementKind::None)
      DrawReinforcement(sketch, e, at, joist);
    if (squashBlocks || onWall || (summary && at.type == SupportType::Beam && joist.webStiffeners))
      DrawBearingBlock(sketch, e, at.Middle(), BlockWidth(squashBlocks && TakesWideSquashBlocks(at.to - at.from)),
                       squashBlocks);
  }
}
