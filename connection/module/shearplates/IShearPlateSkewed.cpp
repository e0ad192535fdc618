#include "connection/module/shearplates/IShearPlateSkewed.h"

#include <algorithm>

#include "common/connections/DowelDesign.h"
#include "connection/module/dowels/GroupAction.h"
#include "connection/module/dowels/IBoltPlate.h"
#include "connection/module/shearplates/ShearPlateTexts.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace {

constexpr float WidestGroup = 10000;  // mm; on a nearly level girder, the formula for the width of a group has no limit

}  // namespace

// Returns the resistance of the group to a load at an angle to the grain. This is the lesser of two values: the
// strength of the wood by Hankinson's formula, and the strength of the metal of all shear plates together.
ShearPlateResistance IShearPlateCombined::ComputeResistance(const ShearPlateLayout& layout) const {
  const ShearPlateSize& size = layout.GetSize();
  ShearPlateResistance r =
      GetFactors(layout, std::min(GetEdgeFactor(layout, layout.edgeDistance, WoodEdge::Loaded),
                                  GetEdgeFactor(layout, GetUnloadedEdgeDistance(layout), WoodEdge::Unloaded)));
  RowFactors Cg = GetGroupActionFactors(layout, GetGroupWidth(layout));
  if (IsNearerToGrain(task.angle)) {
    const RowFactors ofWholeSection = GetGroupActionFactors(layout, task.member.depth);
    Cg = {std::min(Cg.full, ofWholeSection.full), std::min(Cg.shortRow, ofWholeSection.shortRow)};
  }
  r.Cg = Cg.full;
  r.Cst = GetShearPlateSpeciesFactor(size, task.member);
  const float units =
      static_cast<float>(task.groups) * SumOverRows(layout, Cg.full, Cg.shortRow) * r.GetFactorProduct();
  const ShearPlateValues unit = LookupShearPlateValue(size, task.member, task.faces);
  r.parallel = units * unit.P * r.Cst;
  r.perpendicular = units * unit.Q;
  if (r.perpendicular <= 0) return r;
  const float wood = HankinsonStrength(r.parallel, r.perpendicular, task.angle);
  const float metal = static_cast<float>(task.groups * layout.total) * GetSteelLimit(size);
  r.metalGoverns = metal < wood;
  r.capacity = std::min(wood, metal);
  return r;
}

IShearPlateSkewed::IShearPlateSkewed(const IBeamToBeamSloped& joint, const DesignPass& pass)
    : IShearPlateCombined({.settings = joint.settings,
                           .member = joint.girder,
                           .load = joint.GetGravityLoad(),
                           .angle = joint.GetLoadAngle(),
                           .groups = IBeamToBeamSloped::FacePlateCount}),
      joint_(joint),
      abovePurlinBottom_(pass.lengthLimit > 0),
      leastPulled_(pass.leastPulled) {}

JointRefusal IShearPlateSkewed::CheckConnection() const {
  if (JointRefusal refusal = IShearPlate::CheckConnection()) return refusal;
  const ShearPlateLayout one = WithLeastValues({});
  if (!HasRoom(one)) return Refuse(Headline::InvalidMethod, ShearPlateText::NoRoomForOne);
  if (!joint_.FitsMinimumLength(one.GetPlateWidth())) return Refuse(Headline::InvalidMethod, ShearPlateText::TooShort);
  return {};
}

// Returns the least distance of a shear plate from either edge of the girder. It also keeps the
// corner of the steel plate on the girder.
float IShearPlateSkewed::GetLeastToEitherEdge(const ShearPlateSize& size) const {
  return std::max(GetShearPlateMinEdgeDistance(size), GetShearPlateEdgeDistance(size) * (joint_.cosine + joint_.sine));
}

// Returns the horizontal distance from the purlin's centre line to the outer row.
float IShearPlateSkewed::GetOuterRowOffset(const ShearPlateLayout& layout) const {
  return (joint_.purlin.breadth + task.settings.plateClearance) / 2 + layout.thickness +
         GetShearPlateEdgeDistance(layout.GetSize()) + layout.GetRowSpread();
}

// Returns the depth that the groups of both face plates cover together, between their outermost centres.
float IShearPlateSkewed::GetGroupDepth(const ShearPlateLayout& layout) const {
  return 2 * GetOuterRowOffset(layout) * joint_.sine + layout.GetRowLength() * joint_.cosine;
}

float IShearPlateSkewed::GetUnloadedEdgeDistance(const ShearPlateLayout& layout) const {
  return joint_.girder.depth - layout.edgeDistance - GetGroupDepth(layout);
}

// Returns the greater of two ratios of load to resistance: that of the bolts' steel, and that of the girder's wood at
// the foot of the face plate. A plate without room for its weld gets a higher ratio than all others.
float IShearPlateSkewed::GetSteelRatio(const ShearPlateLayout& layout) const {
  constexpr float NoRoom = 1000;
  if (!joint_.FitsMinimumLength(joint_.GetFacePlateReach(layout.GetPlateWidth(), layout.thickness))) return NoRoom;
  const float plates = static_cast<float>(task.groups);
  const float shear = task.load / plates / static_cast<float>(layout.total);
  const FacePlatePlace place = PlaceFacePlate(layout);
  const FacePull pull =
      joint_.GetFacePull(FindPulled(layout, place), place.plateOffset, layout.GetPlateWidth(), layout.thickness);
  const float grip = joint_.girder.breadth + IBeamToBeamSloped::PlatedSides * layout.thickness;
  const float bolts = GetFastenerResistance(layout.GetSize().boltDiameter, false, grip, shear, task.settings)
                          .GetRatio(shear, pull.onFasteners.GetGreatest());
  return std::max(bolts, pull.GetFootRatio());
}

// Returns the edge distance at which the bottom of the steel plate is flush with that of the purlin. The lowest shear
// plate then has its least distance to the bottom of the steel plate.
float IShearPlateSkewed::GetEdgeDistanceAtPurlinBottom(const ShearPlateLayout& layout) const {
  return (joint_.depthBelowPurlin + GetShearPlateEdgeDistance(layout.GetSize())) * joint_.cosine -
         (joint_.purlin.breadth / 2 + GetOuterRowOffset(layout)) * joint_.sine;
}

float IShearPlateSkewed::GetMinEdgeDistance(const ShearPlateLayout& layout) const {
  const float least = GetLeastToEitherEdge(layout.GetSize());
  return abovePurlinBottom_ ? std::max(least, GetEdgeDistanceAtPurlinBottom(layout)) : least;
}

float IShearPlateSkewed::GetMaxEdgeDistance(const ShearPlateLayout& layout) const {
  return joint_.girder.depth - GetGroupDepth(layout) - GetLeastToEitherEdge(layout.GetSize());
}

float IShearPlateSkewed::GetSpareDepth(const ShearPlateLayout& layout) const {
  return GetMaxEdgeDistance(layout) - std::max(layout.edgeDistance, GetMinEdgeDistance(layout));
}

float IShearPlateSkewed::GetMaxRowSpacing(const ShearPlateLayout& layout) const {
  const float spread = layout.GetRowSpread() + GetSpareDepth(layout) / (2 * joint_.sine);
  return std::min(spread, WidestGroup) / static_cast<float>(layout.rows - 1);
}

float IShearPlateSkewed::GetMaxSpacingInRow(const ShearPlateLayout& layout) const {
  return layout.spacing + GetSpareDepth(layout) / joint_.cosine / static_cast<float>(layout.GetPerRow() - 1);
}

// Returns how far the effective depth of the girder exceeds the edge distance. The effective depth is least next to the
// uphill plate, and reaches to the rim of the highest shear plate. This is the top one of the row next to the purlin.
// But if that row has fewer shear plates than the next one, the top one of the next row may be higher.
float IShearPlateSkewed::GetDepthBeyondEdgeDistance(const ShearPlateLayout& layout) const {
  const auto getRise = [&](float along, float across) { return along * joint_.cosine + across * joint_.sine; };
  const float length = layout.GetRowLength(), spread = layout.GetRowSpread(), rim = layout.GetSize().diameter / 2;
  if (!layout.IsShortRow(0)) return rim + getRise(length, spread);
  return rim +
         std::max(getRise(length - layout.GetShortRowShift(), spread), getRise(length, spread - layout.rowSpacing));
}

// Returns how far the centre of all shear plates of a face plate is above the lowest shear plate of the outer row,
// which is the row farthest from the purlin. The distance is measured perpendicular to the girder's grain.
float IShearPlateSkewed::GetCentreAboveEdgeDistance(const ShearPlateLayout& layout) const {
  float sum = 0;
  for (int row = 0; row < layout.rows; ++row) {
    const int count = layout.GetRowCount(row);
    const float shift = layout.IsShortRow(row) ? layout.GetShortRowShift() : 0;
    const float along = shift + GetRowSpan(count, layout.spacing) / 2;
    // Horizontal distance of this row from the outer row.
    const float across = GetRowSpan(layout.rows - row, layout.rowSpacing);
    sum += static_cast<float>(count) * (along * joint_.cosine + across * joint_.sine);
  }
  return sum / static_cast<float>(layout.total);
}

// The girder slopes, so its effective depth differs at the two face plates. Returns how much less it is at the
// uphill plate than the average of both plates.
float IShearPlateSkewed::GetFallToUphill(const ShearPlateLayout& layout) const {
  return (GetOuterRowOffset(layout) - layout.GetRowSpread() / 2) * joint_.sine;
}

// Returns the range of spacings within a row that the search tries. If the user has given the edge distance, only the
// spacing can bring the last shear plate far enough from the loaded edge for the girder's shear. So the range begins
// with a spacing that does, if there is room.
IShearPlate::Span IShearPlateSkewed::GetSpacingsToTry(ShearPlateLayout layout) const {
  float least = layout.spacing = GetShearPlateMinSpacing(layout.GetSize());
  if (layout.edgeDistance != 0 && layout.GetPerRow() > 1) {
    const float lacking = GetRequiredDepth() - layout.edgeDistance - GetDepthBeyondEdgeDistance(layout);
    const float gained = std::max(0.0f, std::min(lacking, GetSpareDepth(layout)));
    least += gained / joint_.cosine / static_cast<float>(layout.GetPerRow() - 1);
  }
  return {least, std::max(least, GetOptimalSpacingInRow(layout.GetSize()))};
}

// Returns the edge distance at which the group lies as low as possible. It has to give the full design value and enough
// effective depth for shear. The middle of the group must not lie in the lower half of the girder, since a load there
// tends to split the girder along its grain. The steel plate must not reach below the purlin. If there is no room for
// all that, returns the greatest edge distance that fits.
float IShearPlateSkewed::PlaceGroup(const ShearPlateLayout& layout) const {
  const float beyond = GetDepthBeyondEdgeDistance(layout), toTop = beyond - layout.GetSize().diameter / 2;
  const float offset = GetOuterRowOffset(layout) - layout.GetRowSpread() - joint_.purlin.breadth / 2;
  const float atMiddle =
      joint_.GetPreferredTopDepth(toTop - GetCentreAboveEdgeDistance(layout), offset, layout.GetRowLength()) - toTop;
  const float wanted = std::max({GetShearPlateFullEdgeDistance(layout.GetSize(), WoodEdge::Loaded),
                                 GetRequiredDepth() - beyond, atMiddle, GetEdgeDistanceAtPurlinBottom(layout)});
  return std::max(GetMinEdgeDistance(layout), std::min(wanted, GetMaxEdgeDistance(layout)));
}

std::vector<IShearPlate::Level> IShearPlateSkewed::GetSearchOrder() const {
  const Level rowSpacings = [this](ShearPlateLayout& trial, int index) {
    return StepRowSpacing(trial, index,
                          {GetShearPlateMinSpacing(trial.GetSize()), GetOptimalRowSpacing(trial.GetSize())});
  };
  const Level spacings = [this](ShearPlateLayout& trial, int index) {
    return StepSpacingInRow(trial, index, GetSpacingsToTry(trial));
  };
  const Level edgeDistance = [this](ShearPlateLayout& trial, int index) {
    if (index > 0) return SearchStep::End;
    if (trial.edgeDistance == 0) {
      const float place = PlaceGroup(trial), shown = task.settings.RoundUpSpacing(place);
      trial.edgeDistance = shown <= GetMaxEdgeDistance(trial) ? shown : place;
    }
    return trial.edgeDistance >= GetMinEdgeDistance(trial) - tolerance ? SearchStep::Try : SearchStep::End;
  };
  const Level isHeld = [this](ShearPlateLayout& trial, int index) {
    const bool held = FindPulled(trial, PlaceFacePlate(trial)).count >= leastPulled_;
    return index == 0 && held ? SearchStep::Try : SearchStep::End;
  };
  return {rowSpacings, spacings, edgeDistance, isHeld};
}

DepthCase IShearPlateSkewed::ClassifyLoadCase() const {
  const auto depthsOf = [&](int size) {
    const ShearPlateLayout one = WithLeastValues({.size = size});
    const float beyond = GetDepthBeyondEdgeDistance(one);
    return Span{GetLeastToEitherEdge(one.GetSize()) + beyond, GetMaxEdgeDistance(one) + beyond};
  };
  const Span small = depthsOf(SmallShearPlate);
  const float required = GetRequiredDepth();
  if (required <= small.least + tolerance) return DepthCase::AnyPlace;
  if (required <= depthsOf(LargestShearPlate).most) return DepthCase::AnySize;
  return required <= small.most + tolerance ? DepthCase::SmallSizesOnly : DepthCase::Unreachable;
}

std::optional<MemberShearCheck> IShearPlateSkewed::CheckMemberShear(const ShearPlateLayout& layout) const {
  MemberShearCheck check = MakeShearCheck(layout.edgeDistance + GetDepthBeyondEdgeDistance(layout), ClassifyLoadCase());
  check.averageDepth += GetFallToUphill(layout);
  check.centreDepth = layout.edgeDistance + GetCentreAboveEdgeDistance(layout);
  return check;
}

PulledRow IShearPlateSkewed::FindPulled(const ShearPlateLayout& layout, const FacePlatePlace& place) const {
  const float shift = layout.IsShortRow(0) ? layout.GetShortRowShift() : 0;
  return joint_.FindPulled(place.plateOffset + place.bottomDistance + shift, layout.GetRowCount(0), layout.spacing,
                           GetShearPlateEdgeDistance(layout.GetSize()));
}

// Returns where the steel plate lies. Heights are measured from the bottom of the purlin.
FacePlatePlace IShearPlateSkewed::PlaceFacePlate(const ShearPlateLayout& layout) const {
  const float steel = GetShearPlateEdgeDistance(layout.GetSize());
  const float highestBottom = (layout.edgeDistance - GetEdgeDistanceAtPurlinBottom(layout)) / joint_.cosine;
  const float uphillCorner = joint_.purlin.breadth / 2 + GetOuterRowOffset(layout) + steel;
  const float bottom = std::min(highestBottom, std::max(0.0f, uphillCorner * joint_.tangent - joint_.depthBelowPurlin));
  return {steel + highestBottom - bottom, bottom};
}
