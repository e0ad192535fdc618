// The roof of one block: slopes, ridge and the corners of its four panels.
#include <algorithm>
#include <cmath>

#include "building/blocks/WBlock.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"

namespace {

double Tangent(float degrees) {
  return std::tan(DegreesToRadians(degrees));
}
// Returns the slope in degrees. A plane that is vertical but for rounding gets exactly `Vertical`.
float GetSlope(float rise, float run) {
  const float slope = RadiansToDegrees(std::atan2(rise, run));
  return AreEqual(slope, WRoofPanel::Vertical) ? WRoofPanel::Vertical : slope;
}
WPoint GetOutwards(Side side) {
  return (Axis(side) == 0 ? Y_AXIS : X_AXIS) * Sign(side);
}

}  // namespace

float WBlock::GetRoofHeight(WRoofHeight which) const {
  const float share = which == WRoofHeight::Eave ? 0 : which == WRoofHeight::Mean ? 0.5f : 1;
  return GetEaveElevation() + share * rise;
}

// Returns the coordinate of the ridge: the middle of the block plus the offset.
float WBlock::GetRidgeCoordinate() const {
  const Side side = GetFirstPlane();
  return (GetSideCoordinate(side) + GetSideCoordinate(Opposite(side))) / 2 + ridgeOffset;
}

void WBlock::SetRidgeCoordinate(float coordinate) {
  ridgeOffset += coordinate - GetRidgeCoordinate();
}

bool WBlock::IsFlatRoof() const {
  return std::all_of(panels.begin(), panels.end(), [](const WRoofPanel& panel) { return IsNearZero(panel.slope); });
}

bool WBlock::HasHip() const {
  return std::any_of(panels.begin(), panels.end(), [](const WRoofPanel& p) { return p.type == WRoofPanelType::Hip; });
}

bool WBlock::HasVerticalPlane() const {
  return std::any_of(panels.begin(), panels.end(), [](const WRoofPanel& panel) {
    return panel.type == WRoofPanelType::Plane && panel.slope == WRoofPanel::Vertical;
  });
}

bool WBlock::HasEave(Side side) const {
  if (side == Side::None) return false;
  return panels[side].type == WRoofPanelType::Hip || panels[side].type == WRoofPanelType::Plane;
}

bool WBlock::IsShedSlope(Side side) const {
  const WRoofPanel& panel = panels[side];
  return HasVerticalPlane() && panel.type == WRoofPanelType::Plane && panel.slope != WRoofPanel::Vertical;
}

float WBlock::GetRun(Side side) const {
  const float slope = panels[side].slope;
  const double tangent = Tangent(slope);
  return slope == WRoofPanel::Vertical || IsNearZero(slope) || tangent == 0 ? 0 : static_cast<float>(rise / tangent);
}

std::optional<float> WBlock::GetDistanceToRidge(Side side) const {
  if (side == Side::None || !IsPlaneSide(side)) return std::nullopt;
  return Sign(side) * (GetSideCoordinate(side) - GetRidgeCoordinate());
}

void WBlock::ApplyDefaultRoof(const WRoofDefaults& defaults) {
  SetRidge(GetWidthX() > GetDepthY() ? WRidge::AlongX : WRidge::AlongY);
  const Side firstPlane = Opposite(GetFirstPlane()), firstEnd = GetLowSide(Axis(firstPlane));
  const auto set = [&](Side first, float slope, std::optional<WRoofPanelType> type) {
    for (const Side side : {first, Opposite(first)}) {
      panels[side].slope = slope;
      if (type) panels[side].type = *type;
    }
  };
  const auto setOverhang = [&](Side first) {
    for (const Side side : {first, Opposite(first)}) panels[side].overhang = defaults.overhang;
  };
  const float half = std::min(GetWidthX(), GetDepthY()) / 2;
  setOverhang(firstPlane);
  set(firstPlane, defaults.slope, WRoofPanelType::Plane);
  switch (defaults.style) {
    case WRoofStyle::Gable:
      setOverhang(firstEnd);
      set(firstEnd, WRoofPanel::Vertical, WRoofPanelType::Gable);
      rise = static_cast<float>(Tangent(defaults.slope) * half);
      break;
    case WRoofStyle::Hip:
      set(firstEnd, defaults.slope, WRoofPanelType::Hip);
      rise = static_cast<float>(Tangent(defaults.slope) * half);
      MatchHipEaves(firstPlane);
      break;
    case WRoofStyle::Flat:
      ridgeOffset = rise = 0;
      setOverhang(firstEnd);
      set(firstEnd, 0, WRoofPanelType::None);
      set(firstPlane, 0, std::nullopt);
      break;
  }
  UpdateBuildingFaces();
}

// Turns the roof by 90 degrees: its planes become ends, and its ends planes.
void WBlock::SetRidge(WRidge direction) {
  if (direction == ridge) return;
  for (const Side side : {Side::North, Side::South}) {
    std::swap(rememberedSlopes[side], rememberedSlopes[Next(side)]);
    std::swap(panels[side], panels[Next(side)]);
  }
  for (const Side side : Sides) panels[side].side = side;
  ridge = direction;
}

void WBlock::SetFlatRoof(bool flat) {
  for (const Side side : Sides) {
    WRoofPanel& panel = panels[side];
    float& remembered = rememberedSlopes[side];
    if (flat) {
      if (panel.type != WRoofPanelType::Gable) remembered = panel.slope;
      panel.slope = 0;
      continue;
    }
    if (panel.type == WRoofPanelType::None) {
      panel.type = AreEqual(remembered, WRoofPanel::Vertical) ? WRoofPanelType::Gable : WRoofPanelType::Hip;
    }
    if (panel.type == WRoofPanelType::Gable)
      panel.slope = WRoofPanel::Vertical;
    else
      panel.slope = IsNearZero(remembered) ? 30 : remembered;
  }
}

void WBlock::RecomputePlaneSlopes() {
  for (const Side side : Sides) {
    if (const auto distance = GetDistanceToRidge(side)) panels[side].slope = GetSlope(rise, *distance);
  }
}

bool WBlock::SetRiseFromSlope(Side side) {
  if (!GetDistanceToRidge(side)) return false;
  const Side from = panels[side].slope == WRoofPanel::Vertical ? Opposite(side) : side;
  if (panels[from].slope == WRoofPanel::Vertical) return false;
  rise = static_cast<float>(Tangent(panels[from].slope) * *GetDistanceToRidge(from));
  return true;
}

bool WBlock::PlaceRidgeBySlopes(Side side) {
  if (!GetDistanceToRidge(side)) return false;
  const double own = Tangent(panels[side].slope), opposite = Tangent(panels[Opposite(side)].slope);
  const float span = GetSideLength(Next(side));
  // Two level planes have no line at which they meet. So the ridge keeps the place that it had before
  // it was lowered, but stays over the block.
  if (!IsFlatRoof() && IsNearZero(static_cast<float>(own)) && IsNearZero(static_cast<float>(opposite))) {
    ridgeOffset = std::clamp(ridgeOffset, -span / 2, span / 2);
    return SetRiseFromSlope(side);
  }
  // Both planes rise to the same ridge, so their runs are inversely proportional to the tangents of their slopes.
  const double run = span / (IsNearZero(static_cast<float>(opposite)) ? own + 1 : own / opposite + 1);
  const float towardsSide = static_cast<float>(span / 2 - run);
  ridgeOffset = IsFlatRoof() ? 0 : Sign(side) * towardsSide;
  SetRiseFromSlope(side);
  return true;
}

float WBlock::GetMinHipSlope(Side side, bool halve) const {
  float room = GetSideLength(Next(side));
  const Side opposite = Opposite(side);
  const bool hip = panels[opposite].type == WRoofPanelType::Hip;
  if (hip && halve)
    room /= 2;
  else if (hip || panels[opposite].type == WRoofPanelType::Joined)
    room -= GetRun(opposite);
  return GetSlope(rise, std::max(room, 0.0f));
}

std::optional<float> WBlock::AdjustHipSlope(Side side, bool useAdjacent) {
  if (panels[side].type != WRoofPanelType::Hip) return std::nullopt;
  const Side oppositeSide = Opposite(side);
  WRoofPanel& opposite = panels[oppositeSide];
  const bool equal = AreEqual(panels[side].slope, opposite.slope);
  const float least = GetMinHipSlope(side, equal);
  float slope = panels[side].slope;
  if (slope >= least || AreEqual(slope, least)) return slope;
  constexpr int steepestStep = 80;
  const float before = panels[Previous(side)].slope, after = panels[Next(side)].slope;
  if (useAdjacent && AreEqual(before, after) && (before >= least || AreEqual(before, least))) {
    slope = before;
  } else if (least >= steepestStep) {  // slopes at which both hips just meet
    const float own = GetRun(side), other = std::max(GetRun(oppositeSide), 0.0f);
    const float share = own + other > 0 ? GetSideLength(Next(side)) / (own + other) : 0;
    slope = GetSlope(rise, own * share);
    if (opposite.type == WRoofPanelType::Hip) opposite.slope = GetSlope(rise, other * share);
  } else {
    for (int step = steepestStep; step > least; step -= 10) slope = static_cast<float>(step);
  }
  panels[side].slope = slope;
  if (equal) opposite.slope = slope;
  return slope;
}

WBlock::RoofPoints WBlock::ComputeRoofPoints() const {
  RoofPoints points;
  const float eaveElevation = GetEaveElevation(), top = std::max(eaveElevation, GetRidgeElevation());
  for (const Side corner : Sides) {
    points.eave[corner] = GetVertex(static_cast<int>(corner));
    points.eave[corner].z = eaveElevation;
  }

  // The ridge runs from the top of one end to that of the other, or is a point where both hips
  // meet. At a gable it ends above the wall.
  const Side highPlane = GetFirstPlane(), lowPlane = Opposite(highPlane);
  const Side highEnd = GetHighSide(Axis(highPlane)), lowEnd = Opposite(highEnd);
  const float low = GetSideCoordinate(lowEnd), high = GetSideCoordinate(highEnd);
  const float lowRun = GetRun(lowEnd), highRun = GetRun(highEnd);
  float from = low + lowRun, to = high - highRun;
  if (from > to) from = to = std::lerp(low, high, lowRun / (lowRun + highRun));
  const float place = std::clamp(GetRidgeCoordinate(), GetSideCoordinate(lowPlane), GetSideCoordinate(highPlane));
  const auto onRidge = [&](float along) {
    return ridge == WRidge::AlongX ? WPoint(along, place, top) : WPoint(place, along, top);
  };
  for (const Side corner : {highEnd, Next(highEnd)}) points.ridge[corner] = onRidge(to);
  for (const Side corner : {lowEnd, Next(lowEnd)}) points.ridge[corner] = onRidge(from);

  // An overhang continues its roof plane downwards.
  for (const Side side : Sides) {
    if (GetRun(side) < DefaultTolerance) continue;
    for (int end : {0, 1}) {
      const Side corner = end == 0 ? side : Next(side);
      const WPoint down = points.eave[corner] - points.ridge[corner];
      const float reach = down.Dot(GetOutwards(side));
      if (!IsNearZero(reach)) points.overhang[side][end] = down * (panels[side].overhang / reach);
    }
  }
  return points;
}

// Changes the overhangs of the other sides so that eaves meet at hipped corners. The overhang of `side` stays.
void WBlock::MatchHipEaves(Side side) {
  if (!HasEave(side)) return;
  const Side before = Previous(side), after = Next(side), opposite = Opposite(side);
  const RoofPoints own = ComputeRoofPoints();
  if (HasEave(before)) panels[before].overhang = own.overhang[side][0].Dot(GetOutwards(before));
  if (HasEave(after)) panels[after].overhang = own.overhang[side][1].Dot(GetOutwards(after));
  if (!HasEave(opposite)) return;
  const RoofPoints next = ComputeRoofPoints();
  if (HasEave(after))
    panels[opposite].overhang = next.overhang[after][1].Dot(GetOutwards(opposite));
  else if (HasEave(before))
    panels[opposite].overhang = next.overhang[before][0].Dot(GetOutwards(opposite));
}

void WBlock::BuildRoofPanels() {
  PlaceRidgeBySlopes(GetFirstPlane());
  SetPanelCorners();
}

void WBlock::SetPanelCorners() {
  const RoofPoints points = ComputeRoofPoints();
  const auto gableOffset = [&](Side side) {
    const bool gable = !IsPlaneSide(side) && panels[side].type == WRoofPanelType::Gable;
    return gable ? GetOutwards(side) * panels[side].overhang : ORIGIN;
  };
  for (const Side side : Sides) {
    const Side second = Next(side);
    const WPoint before = gableOffset(Previous(side)), after = gableOffset(second);
    panels[side].block = this;
    panels[side].side = side;
    panels[side].SetPointsAndOrder({points.eave[side] + points.overhang[side][0] + before, points.ridge[side] + before,
                                    points.ridge[second] + after,
                                    points.eave[second] + points.overhang[side][1] + after});
  }
}

// Returns the sum of the panels' areas. A joined panel is the part of the neighbour's roof that this roof covers: its
// corners run the other way round, so that its area is subtracted.
float WBlock::GetRoofArea() const {
  if (IsFlatRoof()) return GetPlanArea();
  const RoofPoints points = ComputeRoofPoints();
  double area = 0;
  for (const Side side : Sides) {
    const Side next = Next(side);
    const double cosine = std::abs(std::cos(DegreesToRadians(panels[side].slope)));
    if (cosine < DefaultTolerance) continue;
    const WPoint first = points.ridge[next] - points.eave[side], second = points.ridge[side] - points.eave[next];
    // The area in plan is half the cross product of the diagonals, which is negative since the corners run clockwise.
    area += -first.InPlan().Cross(second.InPlan()).z / 2 / cosine;
  }
  return static_cast<float>(area);
}
