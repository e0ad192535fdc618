#include "connection/app/document/MemberLayout.h"

#include <cmath>
#include <numbers>

#include "connection/app/hosting/BinderoSettings.h"

namespace {

using enum TopologyCode::Bit;
using Corners = std::array<LayoutPoint, 4>;

constexpr double HalfTurn = std::numbers::pi, QuarterTurn = HalfTurn / 2;
constexpr double ColumnHalfWidth = 0.1, BeamHalfWidth = 0.06, JoistHalfWidth = 0.04;

double GetHalfWidth(JoinedKind kind) {
  if (kind == JoinedKind::Column) return ColumnHalfWidth;
  return kind == JoinedKind::Joist ? JoistHalfWidth : BeamHalfWidth;
}

Corners Box(double left, double top, double right, double bottom) {
  return {{{left, top}, {right, top}, {right, bottom}, {left, bottom}}};
}

Corners Band(double left, double right, double middle, double halfWidth) {
  return Box(left, middle - halfWidth, right, middle + halfWidth);
}

void SetSlope(ConnectionItem& item, bool sloped, float angle) {
  item.isSloped = sloped;
  item.slopeAngle = sloped ? angle : MemberLayout::LeastSlope;
}

void AddColumnShape(MemberLayout& layout) {
  const TopologyCode code = layout.code;
  MemberShape column{JoinedKind::Column, Band(0.5 - ColumnHalfWidth, 0.5 + ColumnHalfWidth, 0.5, ColumnHalfWidth)};
  column.item.isMainMember = code.GetSecondaryCount() > 0 || code[HasMainBeam];
  layout.swapForceLabels = code[Upright] && code[Across];
  layout.shapes.push_back(column);
}

void AddMainBeamShape(MemberLayout& layout, float slope) {
  const TopologyCode code = layout.code;
  MemberShape beam{code[MainIsBeam] || code[MainIsGirder] ? JoinedKind::Beam : JoinedKind::Joist};
  const double half = GetHalfWidth(beam.kind);
  const double middle = !code[FarSide] ? half : code[NearSide] ? 0.5 : 1 - half;
  beam.corners = code[MainHorizontal] ? Band(0, 1, middle, half) : Box(middle - half, 0, middle + half, 1);
  beam.depth = code[MainBelow] ? 0 : 1;
  beam.item.isMainMember = !code[HasColumn];
  SetSlope(beam.item, code[MainSloped], slope);
  layout.upliftGravityLabels = code[HasColumn];
  layout.shapes.push_back(beam);
}

// The directions of the secondary beams, which radiate from a hub.
struct BeamFan {
  LayoutPoint hub{0.5, 0.5};
  // Angles in radians: the first beam lies at `start` + `step`, and each next beam one `step` further.
  double start = 0, step = HalfTurn;
  // Distance from the hub to the near end of a beam, if the beam is horizontal or vertical in the sketch.
  double reach = 0;
};

double GetFanReach(const MemberLayout& layout, bool hubAtEdge) {
  const TopologyCode code = layout.code;
  if (code[SecondaryOnTop] && !hubAtEdge)
    return code.GetSecondaryCount() == 1 && code[HasColumn] ? -ColumnHalfWidth : 0;
  const double half = layout.shapes.empty() ? 0 : GetHalfWidth(layout.shapes.front().kind);
  return code[MainBelow] && code[HasMainBeam] ? -half : half;
}

BeamFan PlaceFan(const MemberLayout& layout) {
  const TopologyCode code = layout.code;
  const int count = code.GetSecondaryCount();
  const bool allAround = code[FarSide] && code[NearSide];
  const bool hubAtEdge = code[SecondaryOnTop] && code[HasMainBeam] && !code[MainBelow] && !code[HasColumn];

  BeamFan fan;
  double& along = code[MainHorizontal] ? fan.hub.x : fan.hub.y;
  double& across = code[MainHorizontal] ? fan.hub.y : fan.hub.x;
  if (hubAtEdge) along = 1;
  if (!code[MainHorizontal] && !(code[InLine] && count > 1)) fan.start = QuarterTurn;
  if (code[SecondarySpread])
    fan.step = (allAround ? 2 * HalfTurn : HalfTurn) / (count == 1 ? 3 : count + 1);
  else if (code[HasMainBeam])
    fan.start += code[FarSide] ? -QuarterTurn : QuarterTurn;

  fan.reach = GetFanReach(layout, hubAtEdge);
  if (allAround) return fan;
  if (code[NearSide]) across = std::abs(fan.reach);
  if (code[FarSide]) {
    fan.start -= HalfTurn;
    across = 1 - std::abs(fan.reach);
  }
  return fan;
}

Corners GetFanCorners(const BeamFan& fan, int beam, double halfWidth) {
  constexpr double Tolerance = 1e-4;
  double angle = (beam + 1) * fan.step + fan.start;
  // With a step of half a turn, the first two beams lie in one line. Any further beams are perpendicular to these two.
  if (beam >= 2 && std::abs(std::sin(fan.step)) < Tolerance) angle += QuarterTurn;
  const bool onAxis = std::abs(std::remainder(angle, QuarterTurn)) <= Tolerance;
  const double inner = onAxis ? fan.reach : 2.5 * halfWidth, outer = 0.5 - fan.reach + inner;
  const double c = std::cos(angle), s = std::sin(angle);
  const auto at = [&](double out, double aside) {
    return LayoutPoint{fan.hub.x + out * c + aside * s, fan.hub.y + out * s - aside * c};
  };
  return {at(inner, -halfWidth), at(inner, halfWidth), at(outer, halfWidth), at(outer, -halfWidth)};
}

void AddBeamShapes(MemberLayout& layout, float slope) {
  const TopologyCode code = layout.code;
  const BeamFan fan = PlaceFan(layout);
  MemberShape beam{.kind = code[SecondaryAreBeams] ? JoinedKind::Beam : JoinedKind::Joist, .depth = 1};
  beam.item.offsetApplies = code[HasColumn] ? !code[SecondaryOnTop] && !code[FlushWithColumn]
                                            : code[HasMainBeam] && !code[MainBelow] && !code[InLine];
  SetSlope(beam.item, code[Skewed], slope);
  for (int i = 0; i < code.GetSecondaryCount(); ++i) {
    beam.corners = GetFanCorners(fan, i, GetHalfWidth(beam.kind));
    layout.shapes.push_back(beam);
  }
}

void BuildFraming(MemberLayout& layout, const BinderoSettings& settings) {
  const TopologyCode code = layout.code;
  if (code[HasColumn]) AddColumnShape(layout);
  if (code[HasMainBeam]) AddMainBeamShape(layout, settings.beamSlope);
  layout.signedLoads = !code[HasMainBeam] && code.GetSecondaryCount() == 0;
  layout.mainMemberCount = static_cast<int>(layout.shapes.size());
  AddBeamShapes(layout, settings.skewSlope);
  layout.isElevation = code[Turned] ? !code[Across] : code[InLine];
}

void BuildMainAndSide(MemberLayout& layout, float slope) {
  // The shapes of the main member and of a side member, for each way in which they can be joined. The bits of the
  // topology's code are compared with the rows in this order, and the first row whose bit is set applies.
  static const struct {
    TopologyCode::Bit bit;
    Corners main, woodSide, steelSide;
  } variants[] = {
      {Overlap, Band(0, 0.6, 0.5, BeamHalfWidth), Band(0.4, 1, 0.5, JoistHalfWidth),
       Band(0.4, 0.8, 0.5, JoistHalfWidth)},
      {Offset, Box(0.4 - BeamHalfWidth, 0.3, 0.4 + BeamHalfWidth, 1), Band(0.3, 1, 0.5, JoistHalfWidth),
       Band(0.4, 0.6, 0.5, JoistHalfWidth)},
      {Skewed,
       Band(0, 0.8, 0.6, BeamHalfWidth),
       {{{0.4, 0.7}, {0.5131, 0.7}, {1, 0.2131}, {1, 0.1}}},
       {{{0.4, 0.6}, {0.5131, 0.6}, {0.7131, 0.4}, {0.6, 0.4}}}},
  };
  const TopologyCode code = layout.code;
  for (const auto& variant : variants) {
    if (!code[variant.bit]) continue;
    MemberShape side = code[SteelSide] ? MemberShape{JoinedKind::SteelSide, variant.steelSide, 1}
                                       : MemberShape{JoinedKind::WoodSide, variant.woodSide, 1};
    side.item.offsetApplies = true;
    SetSlope(side.item, code[Skewed], slope);
    layout.shapes = {{JoinedKind::WoodMain, variant.main, 0, {.isMainMember = true, .offsetApplies = !code[Overlap]}},
                     side};
    layout.mainMemberCount = 1;
    layout.overlapList = variant.bit == Overlap;
    layout.offsetList = !layout.overlapList;
    layout.singleForce = variant.bit != Offset;
    layout.signedLoads = true;
    return;
  }
}

void BuildLedgerAndConcrete(MemberLayout& layout) {
  if (!layout.code[Upright]) return;
  const ConnectionItem ledger{
      .isMainMember = true, .offset = ConnectionItem::UnknownOffset, .slopeAngle = MemberLayout::LeastSlope};
  layout.shapes = {{JoinedKind::Ledger, Band(0, 1, 0.5, 1.5 * BeamHalfWidth), 1, ledger},
                   {JoinedKind::Concrete, Box(0, 0.1, 1, 0.9), 0}};
  layout.mainMemberCount = 1;
  layout.overlapList = layout.signedLoads = true;
  layout.swapForceLabels = !layout.code[ConcreteForcesAsNamed];
}

std::unique_ptr<CMember> MakeMember(JoinedKind kind) {
  switch (kind) {
    case JoinedKind::Column: return std::make_unique<CColumn>();
    case JoinedKind::Beam: return std::make_unique<CBeam>();
    case JoinedKind::Joist: return std::make_unique<CJoist>();
    case JoinedKind::WoodMain:
    case JoinedKind::Ledger: return std::make_unique<CWoodMain>();
    case JoinedKind::WoodSide:
    case JoinedKind::Concrete: return std::make_unique<CWoodSide>();
    case JoinedKind::SteelSide: break;
  }
  return std::make_unique<CSteelSide>();
}

}  // namespace

bool MemberShape::Contains(LayoutPoint point) const {
  bool inside = false;
  LayoutPoint from = corners.back();
  for (const LayoutPoint to : corners) {
    const bool straddles = (from.y > point.y) != (to.y > point.y);
    if (straddles && point.x < from.x + (to.x - from.x) * (point.y - from.y) / (to.y - from.y)) inside = !inside;
    from = to;
  }
  return inside;
}

MemberLayout MemberLayout::BuildLayout(TopologyCode code, const BinderoSettings& settings) {
  MemberLayout layout;
  layout.code = code;
  layout.isElevation = true;
  if (code[MainAndSide])
    BuildMainAndSide(layout, settings.skewSlope);
  else if (code[LedgerAndConcrete])
    BuildLedgerAndConcrete(layout);
  else
    BuildFraming(layout, settings);
  return layout;
}

void MemberLayout::CreateMembers(CWorksheet& worksheet) const {
  CConnection& connection = *worksheet.GetConnection(0);
  for (const MemberShape& shape : shapes) {
    const int index = worksheet.AddMember(MakeMember(shape.kind));
    CMember* member = worksheet.GetMember(index);
    member->AddPointLoad();
    *connection.GetItem(connection.AddMember(member, index)) = shape.item;
  }
}

bool MemberLayout::Describes(const CWorksheet& worksheet) const {
  const CConnection* connection = worksheet.GetConnection(0);
  if (!connection || worksheet.members.size() != shapes.size() || connection->members.size() != shapes.size())
    return false;
  for (size_t i = 0; i < shapes.size(); ++i) {
    const CMember& member = *worksheet.members[i];
    if (connection->members[i] != &member || !member.GetPointLoad()) return false;
    if (!member.IsKindOf(MakeMember(shapes[i].kind)->GetRuntimeClass())) return false;
  }
  return true;
}

int MemberLayout::FindShapeAt(LayoutPoint point) const {
  int found = -1;
  for (int i = 0; i < std::ssize(shapes); ++i)
    if (shapes[i].Contains(point) && (found < 0 || shapes[i].depth > shapes[found].depth)) found = i;
  return found;
}
