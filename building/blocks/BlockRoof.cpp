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
// A ridge that stands on the side, but for the last digit, has a vertical plane there.
float GetSlope(float rise, float run) {
  const float slope = RadiansToDegrees(std::atan2(rise, run));
  return AreEqual(slope, WRoofPanel::Vertical) ? WRoofPanel::Vertical : slope;
}
WPoint GetOutwards(int side) {
  switch (static_cast<WFaceIndex>(side)) {
    case WFaceIndex::North: return Y_AXIS;
    case WFaceIndex::East: return X_AXIS;
    case WFaceIndex::South: return -Y_AXIS;
    default: return -X_AXIS;
  }
}

}  // namespace

float WBlock::GetRoofHeight(WRoofHeight which) const {
  const float share = which == WRoofHeight::Eave ? 0 : which == WRoofHeight::Mean ? 0.5f : 1;
  return GetEaveElevation() + share * rise;
}

// The middle of the block across the ridge, and the offset.
float WBlock::GetRidgeCoordinate() const {
  const int side = ridge == WRidge::AlongX ? 0 : 1;
  return (GetSideCoordinate(side) + GetSideCoordinate(GetOppositeSide(side))) / 2 + ridgeOffset;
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

bool WBlock::HasEave(int side) const {
  if (side < 0 || side > 3) return false;
  return panels[side].type == WRoofPanelType::Hip || panels[side].type == WRoofPanelType::Plane;
}

bool WBlock::IsShedSlope(int side) const {
  const WRoofPanel& panel = panels.at(side);
  return HasVerticalPlane() && panel.type == WRoofPanelType::Plane && panel.slope != WRoofPanel::Vertical;
}

float WBlock::GetRun(int side) const {
  const float slope = panels.at(side).slope;
  const double tangent = Tangent(slope);
  return slope == WRoofPanel::Vertical || IsNearZero(slope) || tangent == 0 ? 0 : static_cast<float>(rise / tangent);
}

std::optional<float> WBlock::GetDistanceToRidge(int side) const {
  if (side < 0 || side > 3 || !IsPlaneSide(side)) return std::nullopt;
  const float towardsHigh = GetSideCoordinate(side) - GetRidgeCoordinate();
  return side < 2 ? towardsHigh : -towardsHigh;
}

void WBlock::ApplyDefaultRoof(const WRoofDefaults& defaults) {
  SetRidge(GetWidthX() > GetDepthY() ? WRidge::AlongX : WRidge::AlongY);
  const int firstPlane = ridge == WRidge::AlongX ? 2 : 3, firstEnd = ridge == WRidge::AlongX ? 3 : 2;
  const auto set = [&](int first, float slope, std::optional<WRoofPanelType> type) {
    for (int side : {first, GetOppositeSide(first)}) {
      panels[side].slope = slope;
      if (type) panels[side].type = *type;
    }
  };
  const auto setOverhang = [&](int first) {
    for (int side : {first, GetOppositeSide(first)}) panels[side].overhang = defaults.overhang;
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

// Planes become ends and ends planes.
void WBlock::SetRidge(WRidge direction) {
  if (direction == ridge) return;
  for (int side : {0, 2}) {
    std::swap(rememberedSlopes[side], rememberedSlopes[side + 1]);
    std::swap(panels[side], panels[side + 1]);
  }
  for (int side = 0; side < 4; ++side) panels[side].side = side;
  ridge = direction;
}

void WBlock::SetFlatRoof(bool flat) {
  for (int side = 0; side < 4; ++side) {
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
  for (int side = 0; side < 4; ++side) {
    if (const auto distance = GetDistanceToRidge(side)) panels[side].slope = GetSlope(rise, *distance);
  }
}

bool WBlock::SetRiseFromSlope(int side) {
  if (!GetDistanceToRidge(side)) return false;
  const int from = panels[side].slope == WRoofPanel::Vertical ? GetOppositeSide(side) : side;
  if (panels[from].slope == WRoofPanel::Vertical) return false;
  rise = static_cast<float>(Tangent(panels[from].slope) * *GetDistanceToRidge(from));
  return true;
}

bool WBlock::PlaceRidgeBySlopes(int side) {
  if (!GetDistanceToRidge(side)) return false;
  const double own = Tangent(panels[side].slope), opposite = Tangent(panels[GetOppositeSide(side)].slope);
  const float span = GetSideLength((side + 1) % 4);
  // Level planes meet anywhere: the ridge stays where it was before it was lowered, over the block.
  if (!IsFlatRoof() && IsNearZero(static_cast<float>(own)) && IsNearZero(static_cast<float>(opposite))) {
    ridgeOffset = std::clamp(ridgeOffset, -span / 2, span / 2);
    return SetRiseFromSlope(side);
  }
  // Both planes rise to one ridge: their runs are to each other as the other's tangents.
  const double run = span / (IsNearZero(static_cast<float>(opposite)) ? own + 1 : own / opposite + 1);
  const float towardsSide = static_cast<float>(span / 2 - run);
  ridgeOffset = IsFlatRoof() ? 0 : side < 2 ? towardsSide : -towardsSide;
  SetRiseFromSlope(side);
  return true;
}

float WBlock::GetMinHipSlope(int side, bool halve) const {
  float room = GetSideLength((side + 1) % 4);
  const int opposite = GetOppositeSide(side);
  const bool hip = panels[opposite].type == WRoofPanelType::Hip;
  if (hip && halve)
    room /= 2;
  else if (hip || panels[opposite].type == WRoofPanelType::Joined)
    room -= GetRun(opposite);
  return GetSlope(rise, std::max(room, 0.0f));
}

std::optional<float> WBlock::AdjustHipSlope(int side, bool useAdjacent) {
  if (panels[side].type != WRoofPanelType::Hip) return std::nullopt;
  const int oppositeSide = GetOppositeSide(side);
  WRoofPanel& opposite = panels[oppositeSide];
  const bool equal = AreEqual(panels[side].slope, opposite.slope);
  const float least = GetMinHipSlope(side, equal);
  float slope = panels[side].slope;
  if (slope >= least || AreEqual(slope, least)) return slope;
  constexpr int steepestStep = 80;
  const float before = panels[(side + 3) % 4].slope, after = panels[(side + 1) % 4].slope;
  if (useAdjacent && AreEqual(before, after) && (before >= least || AreEqual(before, least))) {
    slope = before;
  } else if (least >= steepestStep) {  // as steep as they are where they meet
    const float own = GetRun(side), other = std::max(GetRun(oppositeSide), 0.0f);
    const float share = own + other > 0 ? GetSideLength((side + 1) % 4) / (own + other) : 0;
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
  for (int corner = 0; corner < 4; ++corner) {
    points.eave[corner] = {GetVertex(corner).x, GetVertex(corner).y, eaveElevation};
  }

  // The ridge: from the run of one end to that of the other, or a point where both meet. Over a gable that is its top.
  const int highEnd = ridge == WRidge::AlongX ? 1 : 0, lowEnd = GetOppositeSide(highEnd);
  const int highPlane = 1 - highEnd, lowPlane = GetOppositeSide(highPlane);
  const float low = GetSideCoordinate(lowEnd), high = GetSideCoordinate(highEnd);
  const float lowRun = GetRun(lowEnd), highRun = GetRun(highEnd);
  float from = low + lowRun, to = high - highRun;
  if (from > to) from = to = std::lerp(low, high, lowRun / (lowRun + highRun));
  const float place = std::clamp(GetRidgeCoordinate(), GetSideCoordinate(lowPlane), GetSideCoordinate(highPlane));
  const auto onRidge = [&](float along) {
    return ridge == WRidge::AlongX ? WPoint(along, place, top) : WPoint(place, along, top);
  };
  for (int corner : {highEnd, (highEnd + 1) % 4}) points.ridge[corner] = onRidge(to);
  for (int corner : {lowEnd, (lowEnd + 1) % 4}) points.ridge[corner] = onRidge(from);

  // Eaves continue the plane downwards.
  for (int side = 0; side < 4; ++side) {
    if (GetRun(side) < DefaultTolerance) continue;
    for (int end : {0, 1}) {
      const int corner = (side + end) % 4;
      const WPoint down = points.eave[corner] - points.ridge[corner];
      const float reach = down.Dot(GetOutwards(side));
      if (!IsNearZero(reach)) points.overhang[side][end] = down * (panels[side].overhang / reach);
    }
  }
  return points;
}

// Eaves of hipped corners meet: the overhang of one side settles that of the sides beside it.
void WBlock::MatchHipEaves(int side) {
  if (!HasEave(side)) return;
  const int before = (side + 3) % 4, after = (side + 1) % 4, opposite = GetOppositeSide(side);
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
  PlaceRidgeBySlopes(ridge == WRidge::AlongX ? 0 : 1);
  const RoofPoints points = ComputeRoofPoints();
  const auto gableOffset = [&](int side) {
    const bool gable = !IsPlaneSide(side) && panels[side].type == WRoofPanelType::Gable;
    return gable ? GetOutwards(side) * panels[side].overhang : ORIGIN;
  };
  for (int side = 0; side < 4; ++side) {
    const int first = side, second = (side + 1) % 4;
    const WPoint before = gableOffset((side + 3) % 4), after = gableOffset(second);
    panels[side].block = this;
    panels[side].side = side;
    panels[side].SetPointsAndOrder({points.eave[first] + points.overhang[side][0] + before,
                                    points.ridge[first] + before, points.ridge[second] + after,
                                    points.eave[second] + points.overhang[side][1] + after});
  }
}

// Panels by their plan areas. A joined panel turns over: it is the part of the neighbour's roof that this one covers.
float WBlock::GetRoofArea() const {
  if (IsFlatRoof()) return GetPlanArea();
  const RoofPoints points = ComputeRoofPoints();
  double area = 0;
  for (int side = 0; side < 4; ++side) {
    const int next = (side + 1) % 4;
    const double cosine = std::abs(std::cos(DegreesToRadians(panels[side].slope)));
    if (cosine < DefaultTolerance) continue;
    const WPoint first = points.ridge[next] - points.eave[side], second = points.ridge[side] - points.eave[next];
    area += -first.InPlan().Cross(second.InPlan()).z / 2 / cosine;  // by its diagonals; corners run clockwise
  }
  return static_cast<float>(area);
}
