#include "building/blocks/WBlock.h"

#include <algorithm>
#include <numeric>

#include "common/geometry/PlanSegments.h"
#include "common/geometry/StoredNumber.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"

RUNTIME_CLASS_IMPLEMENT(WBlock, CObject, 2);

WBlock::WBlock(float roofSlope) {
  rememberedSlopes.fill(roofSlope);
  for (const Side side : Sides) {
    panels[side].slope = roofSlope;
    panels[side].side = side;
    panels[side].type = Axis(side) == 0 ? WRoofPanelType::Hip : WRoofPanelType::Plane;
  }
  AdoptParts();
}

WBlock::WBlock(const WBlock& other) : CObject(), WQuadrilateral(other) {
  *this = other;
}

WBlock& WBlock::operator=(const WBlock& other) {
  WQuadrilateral::operator=(other);
  name = other.name;
  skipGableEnds = other.skipGableEnds;
  coversOpenGround = other.coversOpenGround;
  storeyGroups = other.storeyGroups;
  storeys = other.storeys;
  panels = other.panels;
  buildingFaces = other.buildingFaces;
  ridge = other.ridge;
  ridgeOffset = other.ridgeOffset;
  rise = other.rise;
  rememberedSlopes = other.rememberedSlopes;
  AdoptParts();
  return *this;
}

void WBlock::AdoptParts() {
  for (const Side side : Sides) {
    panels[side].block = this;
    panels[side].side = side;
    buildingFaces[side].index = static_cast<int>(side);
  }
}

float WBlock::GetSideCoordinate(Side side) const {
  if (side == Side::None) return 0;
  return (Sign(side) > 0 ? GetHigh() : GetLow())[1 - Axis(side)];
}

// In old files blocks and walls share points. The block gets points of its own
// first, so that the walls don't move with it.
void WBlock::MoveSideTo(Side side, float coordinate) {
  if (side == Side::None) return;
  if (IsShared()) SetPoints(GetPoints());
  for (const Side corner : {side, Next(side)}) (*GetPoint(static_cast<int>(corner)))[1 - Axis(side)] = coordinate;
}

void WBlock::MoveTo(float x, float y) {
  if (IsShared()) SetPoints(GetPoints());
  const WPoint offset(x - GetOrigin().x, y - GetOrigin().y);
  for (int corner = 0; corner < 4; ++corner) *GetPoint(corner) += offset;
}

bool WBlock::SetUp(const WPoint& corner, const WPoint& opposite, const WStoreyArray& newStoreys, int storeyCount,
                   const WRoofDefaults& roof) {
  if (!SetFromCorners(corner.InPlan(), opposite.InPlan())) return false;
  storeys = newStoreys;
  if (storeyCount > 0 && storeyCount < GetTopStoreyIndex()) {
    storeys.erase(storeys.begin() + storeyCount, storeys.end() - 1);
    const WStorey &top = storeys[storeyCount - 1], &roof = newStoreys.back();
    storeys.back() = WStorey(storeyCount + 1, top.elevation + top.height + roof.floorDepth, roof.floorDepth, 0);
  }
  ApplyDefaultRoof(roof);
  BuildRoofPanels();
  return true;
}

bool WBlock::IsEqual(const WBlock& other) const {
  return WPolygon::operator==(other) && name == other.name && storeyGroups == other.storeyGroups;
}

namespace {

struct Extent {
  float low, high;
  bool Contains(const Extent& other) const {
    return other.low >= low - DefaultTolerance && other.high <= high + DefaultTolerance;
  }
};

struct Plan {
  Extent x, y;
};

Plan GetPlan(const WBlock& block) {
  const WPoint &low = block.GetLow(), &high = block.GetHigh();
  return {{low.x, high.x}, {low.y, high.y}};
}

// True if one extent is shifted against the other: both its ends lie further in the same direction.
bool IsStaggered(const Extent& a, const Extent& b, float tolerance) {
  return (a.low > b.low + tolerance && a.high > b.high + tolerance) ||
         (a.low < b.low - tolerance && a.high < b.high - tolerance);
}

// Returns the side of p that reaches into q.
Side FindReachingSide(const Plan& p, const Plan& q, const Plan& common, float t) {
  const auto same = [&](float a, float b) { return AreEqual(a, b, t); };
  const AtSides<bool> inside{same(p.y.high, common.y.high), same(p.x.high, common.x.high), same(p.y.low, common.y.low),
                             same(p.x.low, common.x.low)};
  const AtSides<bool> otherGoesOn{q.y.high > common.y.high + t, q.x.high > common.x.high + t,
                                  q.y.low < common.y.low - t, q.x.low < common.x.low - t};
  const std::array<bool, 2> within{q.x.Contains(p.x), q.y.Contains(p.y)};
  const auto count = std::count(inside.begin(), inside.end(), true);
  Side found = Side::None;
  for (const Side side : {Side::North, Side::South, Side::West, Side::East}) {
    if (inside[side] && (count == 1 || (otherGoesOn[side] && within[Axis(side)]))) found = side;
  }
  if (found != Side::None) return found;
  if (same(p.x.high, q.x.high) || same(p.x.low, q.x.low)) {
    if (p.y.low >= q.y.low + t)
      found = Side::South;
    else if (q.y.high >= p.y.high + t)
      found = Side::North;
  }
  if (same(p.y.high, q.y.high) || same(p.y.low, q.y.low)) {
    if (q.x.high >= p.x.high + t)
      found = Side::East;
    else if (p.x.low >= q.x.low + t)
      found = Side::West;
  }
  return found;
}

}  // namespace

// Returns the greatest difference at which two sides still count as equally long, or as lying on one line.
float WBlock::GetTolerance() const {
  return std::max({IsMetricBasis() ? 0.1f : 0.001f, GetVertex(0).GetResolution(), GetVertex(2).GetResolution()});
}

WBlockMeeting WBlock::Classify(const WBlock& other) const {
  using enum WBlockRelation;
  const Plan p = GetPlan(*this), q = GetPlan(other);
  const float t = GetTolerance();
  const auto meet = [](const Extent& a, const Extent& b) {
    return Extent{std::max(a.low, b.low), std::min(a.high, b.high)};
  };
  const Plan common{meet(p.x, q.x), meet(p.y, q.y)};
  if (common.x.low > common.x.high + t || common.y.low > common.y.high + t) return {};

  WBlockMeeting meeting{.low = {common.x.low, common.y.low}, .high = {common.x.high, common.y.high}};
  const bool lineAlongY = AreEqual(common.x.low, common.x.high, t),
             lineAlongX = AreEqual(common.y.low, common.y.high, t);
  const bool staggeredX = IsStaggered(p.x, q.x, t), staggeredY = IsStaggered(p.y, q.y, t);
  const auto matches = [&](const Plan& plan) {
    return AreEqual(plan.x.low, common.x.low, t) && AreEqual(plan.x.high, common.x.high, t) &&
           AreEqual(plan.y.low, common.y.low, t) && AreEqual(plan.y.high, common.y.high, t);
  };
  if (lineAlongX && lineAlongY) {
    meeting.relation = Corner;
  } else if (lineAlongX) {
    meeting.side = p.y.high > q.y.high ? Side::South : Side::North;
    meeting.relation = staggeredX ? StaggeredContact : Contact;
  } else if (lineAlongY) {
    meeting.side = p.x.low > q.x.low ? Side::West : Side::East;
    meeting.relation = staggeredY ? StaggeredContact : Contact;
  } else if (matches(p) || matches(q)) {
    meeting.relation = Contained;
  } else if (staggeredX && staggeredY) {
    meeting.relation = StaggeredOverlap;
  } else {
    meeting.side = FindReachingSide(p, q, common, t);
    meeting.relation = Overlap;
  }
  return meeting;
}

Side WBlock::GetAbutmentSide(const WBlock& other, bool lenient) const {
  const WBlockMeeting meeting = Classify(other);
  const bool plain = meeting.relation == WBlockRelation::Overlap || meeting.relation == WBlockRelation::Contact;
  if (!plain || meeting.side == Side::None) return meeting.side;
  const float own = GetSideLength(meeting.side), others = other.GetSideLength(Opposite(meeting.side));
  const bool isWing = others < own + (lenient ? GetTolerance() : -GetTolerance());
  return isWing ? meeting.side : Side::None;
}

Side WBlock::GetContactSide(const WBlock& other) const {
  const WBlockMeeting meeting = Classify(other);
  if (!meeting.Overlaps() && !meeting.Touches()) return Side::None;
  if (meeting.relation != WBlockRelation::StaggeredOverlap) return meeting.side;
  // Two sides reach into the other block: take the one with the longer overlap.
  const float width = meeting.high.x - meeting.low.x, depth = meeting.high.y - meeting.low.y;
  const Side alongX = AreEqual(meeting.high.y, GetHigh().y) ? Side::North : Side::South;
  const Side alongY = AreEqual(meeting.high.x, GetHigh().x) ? Side::East : Side::West;
  if (AreEqual(width, depth)) return std::min(alongX, alongY);
  return width > depth ? alongX : alongY;
}

int WBlock::GetGroupCount() const {
  return static_cast<int>(std::find(storeyGroups.begin(), storeyGroups.end(), 0) - storeyGroups.begin());
}

int WBlock::GetGroupIndex(int storey) const {
  int sum = 0;
  for (size_t i = 0; i < storeyGroups.size(); ++i) {
    sum += storeyGroups[i];
    if (storeyGroups[i] <= 0 || sum >= storey) return static_cast<int>(i);
  }
  return static_cast<int>(storeyGroups.size());
}

WBlock::PlanExtent WBlock::GetExtentAlong(Side side) const {
  const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
  const Side lowSide = GetLowSide(Axis(side)), highSide = Opposite(lowSide);
  PlanExtent extent{GetSideCoordinate(lowSide), GetSideCoordinate(highSide)};
  const WFace* top = GetTopStoreyIndex() > 0 ? &storeys[GetTopStoreyIndex() - 1].faces[side] : nullptr;
  const bool hasWalls = top && !IsNearZero(top->GetLength());
  // The extent ends at the outermost wall lines of the two adjacent sides. Where such a line lies outside the block,
  // the walls on `side` in the top storey determine the end instead.
  if (const auto low = storeys.GetOutermostWallLine(lowSide)) {
    if (*low + tolerance > extent.start)
      extent.start = *low;
    else if (hasWalls)
      extent.start = top->GetStart();
  }
  if (const auto high = storeys.GetOutermostWallLine(highSide)) {
    if (extent.end > *high - tolerance)
      extent.end = *high;
    else if (hasWalls)
      extent.end = top->GetEnd();
  }
  extent.length = extent.end - extent.start;
  return extent;
}

WBlock::PlanExtent WBlock::GetExtentBeside(Side side) const {
  const PlanExtent before = GetExtentAlong(Previous(side)), after = GetExtentAlong(Next(side));
  return {std::min(before.start, after.start), std::max(before.end, after.end), std::max(before.length, after.length)};
}

bool WBlock::IsGableWallBelow(const WLine& wallLine, Side side, float wallHeight) const {
  const float tolerance = ToInternalLength(3, Metric, Scale::Millimetre);
  const bool reachesEave = AreEqual(GetEaveElevation(), wallLine.GetPoint1().z + wallHeight, tolerance);
  const WLineOrientation along = ridge == WRidge::AlongX ? WLineOrientation::ConstantY : WLineOrientation::ConstantX;
  return !IsFlatRoof() && reachesEave && wallLine.GetOrientation() != along &&
         panels[side].type == WRoofPanelType::Gable;
}

void WBlock::UpdateBuildingFaces() {
  for (const Side side : Sides) {
    WBuildingFace& face = buildingFaces[side];
    face.length = GetSideLength(side);
    face.depth = GetSideLength(Next(side));
    face.topHeight = GetRidgeElevation();
    face.meanRoofHeight = GetRoofHeight(WRoofHeight::Mean);
    face.eaveElevation = GetEaveElevation();
    face.roofSlope = panels[side].slope;
    face.underRoofPlane = panels[side].type == WRoofPanelType::Plane;
    face.underHip = panels[side].type == WRoofPanelType::Hip;
  }
}

void WBlock::FollowPoints(WPointArray& copy) {
  WQuadrilateral::FollowPoints(copy);
  for (WRoofPanel& panel : panels) panel.FollowPoints(copy);
}

void WBlock::Serialize(CArchive& archive) {
  WQuadrilateral::Serialize(archive);
  const int schema = archive.GetSchema(Class());
  if (archive.IsLoading()) {
    if (GetVertexCount() != 4)
      throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a block is not a rectangle.");
    if (schema == 0) return SetPoints(GetPoints());
  }
  // In the file, panels refer to their block, and generated wind loads refer to its faces.
  archive.MapObject(this);
  for (WBuildingFace& face : buildingFaces) archive.MapObject(&face);
  archive& name;
  for (WRoofPanel& panel : panels) panel.Serialize(archive);
  archive& ridge& ridgeOffset& rise;
  storeys.Serialize(archive);
  if (schema >= 2) archive& skipGableEnds;
  if (GetFileProgram(archive) == ProgramId::Pavrel) {
    for (int& count : storeyGroups) archive& count;
  }
  if (archive.IsLoading()) {
    if (!IsStoredNumber(ridgeOffset) || !IsStoredNumber(rise))
      throw ArchiveError(ArchiveError::Cause::BadValue,
                         "The file is damaged: the position or height of a roof ridge is not a valid number.");
    if (!(GetWidthX() > 0 && GetDepthY() > 0))
      throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a block has no length or width.");
    if (!std::ranges::all_of(GetPoints(), [&](const WPoint& corner) {
          const auto isAt = [](float a, float b) { return std::abs(a - b) <= GetPlanResolution(); };
          return (isAt(corner.x, GetLow().x) || isAt(corner.x, GetHigh().x)) &&
                 (isAt(corner.y, GetLow().y) || isAt(corner.y, GetHigh().y));
        }))
      throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: a block is not a rectangle.");
    AdoptParts();
    // The corners of the panels follow from the block. With other corners in a file, the plan would show one roof, and
    // the design would use the gables of another.
    if (!storeys.empty()) SetPanelCorners();
    UpdateBuildingFaces();
  }
}
