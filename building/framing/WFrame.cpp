#include "building/framing/WFrame.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/geometry/PlanShapes.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"

RUNTIME_CLASS_IMPLEMENT(WFrame, CObject, 4);

WFrame::WFrame() : spacing(IsMetricBasis() ? 400 : 16) {
  sides[1].sheathing.material = SheathingMaterial::NoSheathing;
}

WFrame::WFrame(int wallKind, int o86Year) : WFrame() {
  interior = WFrameInterior::Undecided;
  const bool powerDriven = o86Year >= 2014;
  for (int side : {0, 1}) sides[side] = SheathingSide(wallKind, side, powerDriven);
}

WFrame::WFrame(const WFrame& other) : CObject(), WQuadrilateral(other) {
  *this = other;
}

WFrame& WFrame::operator=(const WFrame& other) {
  if (this == &other) return *this;
  CopyFrom(other);
  level = other.level;
  memberCode = other.memberCode;
  members = other.members;
  AdoptMembers();
  return *this;
}

void WFrame::CopyFrom(const WFrame& other) {
  WQuadrilateral::operator=(other);
  name = other.name;
  interior = other.interior;
  spacing = other.spacing;
  sides = other.sides;
  openings = other.openings;
}

void WFrame::CopyConstruction(const WFrame& other) {
  if (GetMemberModel() && other.GetMemberModel())
    CopyPropertiesPartly(*GetMemberModel(), *other.GetMemberModel(), true);
  sides = other.sides;
  spacing = other.spacing;
}

void WFrame::AdoptMembers() {
  for (WMember* member : members) member->results.frame = this;
}

void WFrame::UpdateMemberCode(SpecialKind kind) {
  std::optional<int> largest;
  for (const WMember* member : members) {
    if (member->data.specialKind == kind)
      largest = std::max(largest.value_or(member->data.bearingLevel), member->data.bearingLevel);
  }
  memberCode = largest.value_or(memberCode);
}

namespace {
bool AreMadeAlike(const WMember* a, const WMember* b) {
  return a && b ? HasSameDesignInput(*a, *b) : a == b;
}
}  // namespace

bool WFrame::IsEqual(const WFrame& other) const {
  if (!members.IsEmpty() && !AreMadeAlike(members[0], other.members[0])) return false;
  if (!AreMadeAlike(GetMemberModel(), other.GetMemberModel())) return false;
  return AreEqual(spacing, other.spacing) && sides == other.sides;
}

bool WFrame::IsComplete() const {
  const WMember* model = GetMemberModel();
  return !name.empty() && !IsUnset(spacing) && (!model || model->data.product.HasMaterialAndSpecies());
}

bool WFrame::PassesShapeTest() const {
  return IsAcceptableQuadrilateral(GetPoints(), 4 * ToInternalLength(25, Metric, Scale::Millimetre));
}

WSideCode WFrame::GetSideCode() const {
  const bool side0 = sides[0].HasSheathing(), side1 = sides[1].HasSheathing();
  if (side0 != side1) return side0 ? WSideCode::OnlySide0 : WSideCode::OnlySide1;
  return !side0 || sides[0] == sides[1] ? WSideCode::Alike : WSideCode::Different;
}

bool WFrame::IsPanelWithGypsum(bool fibreboardCounts) const {
  const auto isPanel = [&](const SheathingSide& side) {
    const bool fibreboard = side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
    return side.IsBlockedWoodPanel() || (fibreboardCounts && fibreboard);
  };
  const auto isGypsum = [](const SheathingSide& side) {
    return side.sheathing.GetDesignClass() == SheathingClass::Gypsum && !side.sheathing.IsPlaster() &&
           side.fastening.blocked;
  };
  return (isPanel(sides[0]) && isGypsum(sides[1])) || (isPanel(sides[1]) && isGypsum(sides[0]));
}

void WFrame::PlaceOpening(WOpening& opening, const WPoint& corner, const WPoint& opposite) const {
  const bool skew = GetOrientation() == WLineOrientation::Skew;
  if (GetSharedPoints())
    opening.SetFromCorners(corner, opposite, *GetSharedPoints(), skew);
  else
    opening.SetFromCorners(corner, opposite, skew);
}

bool WFrame::CanPlaceOpening(const WPoint& corner, const WPoint& opposite, const WOpening* ignored,
                             bool mayFill) const {
  for (const WPoint& point : {corner, opposite}) {
    if (!IsPointOn(point, 0) || !IsElevationWithin(point.z)) return false;
  }
  if ((!mayFill && LocateSegment(corner, opposite) == WWallContact::SameEnds) || corner.IsEqualInPlan(opposite) ||
      AreEqual(corner.z, opposite.z))
    return false;
  SetRevert tolerance(GeometryTolerance, 3.0f);
  return std::all_of(openings.begin(), openings.end(), [&](const WOpening& other) {
    return &other == ignored || other.LocateSegment(corner, opposite) == WWallContact::None;
  });
}

std::optional<int> WFrame::AddOpening(const WPoint& corner, const WPoint& opposite,
                                      const std::array<WOpeningSide, 2>& newSides, bool mayFill) {
  if (!CanPlaceOpening(corner, opposite, nullptr, mayFill)) return std::nullopt;
  WOpening opening(level);
  PlaceOpening(opening, corner, opposite);
  opening.sides = newSides;
  const auto place = std::upper_bound(openings.begin(), openings.end(), opening,
                                      [](const WOpening& a, const WOpening& b) { return a.GetStart() < b.GetStart(); });
  const auto added = openings.insert(place, opening);
  const int index = static_cast<int>(added - openings.begin());
  if (!Validate()) {
    openings.erase(added);
    return std::nullopt;
  }
  UpdateFramingMembers();
  return index;
}

bool WFrame::CanChangeOpening(int index, WOpeningDimension dimension, float value) const {
  const WOpening& opening = openings.at(index);
  const auto corners = opening.GetCornersWith(dimension, value, *this);
  return CanPlaceOpening(corners[0], corners[1], &opening, IsFilledBy(opening));
}

bool WFrame::ChangeOpening(int index, WOpeningDimension dimension, float value) {
  if (!CanChangeOpening(index, dimension, value)) return false;
  const auto corners = openings[index].GetCornersWith(dimension, value, *this);
  PlaceOpening(openings[index], corners[0], corners[1]);
  openings.SortByStart();
  UpdateFramingMembers();
  return true;
}

bool WFrame::HoldsOpening(const WOpening& opening) const {
  const WWallContact contact = LocateBottomEdge(opening);
  return contact == WWallContact::OnWall || contact == WWallContact::OnWallFirstAtCorner ||
         contact == WWallContact::OnWallSecondAtCorner || contact == WWallContact::SameEnds;
}

bool WFrame::IsFilledBy(const WOpening& opening) const {
  return LocateBottomEdge(opening) == WWallContact::SameEnds;
}

void WFrame::TakeOpeningsFrom(WFrame& other) {
  const auto taken = std::stable_partition(other.openings.begin(), other.openings.end(),
                                           [&](const WOpening& opening) { return !HoldsOpening(opening); });
  openings.insert(openings.end(), taken, other.openings.end());
  other.openings.erase(taken, other.openings.end());
  openings.SortByStart();
  UpdateFramingMembers();
}

void WFrame::RemoveOpeningsOutside() {
  std::erase_if(openings, [&](const WOpening& opening) { return !HoldsOpening(opening); });
  UpdateFramingMembers();
}

void WFrame::FollowPoints(WPointArray& copy) {
  WQuadrilateral::FollowPoints(copy);
  for (WOpening& opening : openings) opening.FollowPoints(copy);
  for (WMember* member : members) member->FollowPoints(copy);
}

void WFrame::Serialize(CArchive& archive) {
  const bool library = archive.context.libraryForm;
  const int schema = archive.GetSchema(Class());
  WQuadrilateral::Serialize(archive);
  const bool hasModel = library || schema < 3;
  if (hasModel) {
    WMember model;
    if (archive.IsStoring() && GetMemberModel()) model.CopyFrom(*GetMemberModel());
    model.Serialize(archive);
    if (archive.IsLoading()) BuildMemberModel(&model);
  }
  for (SheathingSide& side : sides) {
    side.fastening.Serialize(archive);
    side.sheathing.Serialize(archive);
  }
  openings.Serialize(archive);
  archive& interior& spacing& name;
  if (!library && schema > 1) {
    int unused = 1;
    archive& unused;
  }
  if (!library && schema == 3) members.Serialize(archive);
  if (archive.IsLoading() && hasModel && !library) UpdateFramingMembers();
  AdoptMembers();
}
