#include "building/framing/WFrame.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/geometry/PlanShapes.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"

RUNTIME_CLASS_IMPLEMENT(WFrame, CObject, 4);

WFrame::WFrame() : spacing(IsMetricBasis() ? 400 : 16) {
  sides[1].sheathing.material = ISheathing::NoSheathing;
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
  designPair = other.designPair;
  designSpacing = other.designSpacing;
  designWords = other.designWords;
  designFactor = other.designFactor;
  designIndex = other.designIndex;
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
  const WSideCode code = GetSideCode();
  if (code != other.GetSideCode() || spacing != other.spacing) return false;
  const bool side0 = code == WSideCode::OnlySide1 || sides[0].IsSameConstruction(other.sides[0]);
  const bool side1 = code == WSideCode::OnlySide0 || sides[1].IsSameConstruction(other.sides[1]);
  return side0 && side1;
}

bool WFrame::HasSameConstruction(const WFrame& other) const {
  const auto species = [](const WFrame& frame) {
    const WMember* model = frame.GetMemberModel();
    return model ? model->data.product.GetSpeciesName() : std::string();
  };
  return sides[0].IsSameConstruction(other.sides[0]) && sides[1].IsSameConstruction(other.sides[1]) &&
         AreEqual(designSpacing, other.designSpacing) && species(*this) == species(other);
}

void WFrame::KeepCommonValues(const WFrame& other, CommonProperties& models) {
  if (other.GetMemberModel()) models.Keep(*other.GetMemberModel());
  name.clear();
  for (int side : {0, 1}) sides[side].KeepCommonValues(other.sides[side]);
  openings.clear();
  if (interior != other.interior) interior = WFrameInterior::Undecided;
  if (!AreEqual(spacing, other.spacing)) spacing = MixedSpacing;
}

void WFrame::ApplyCommonValues(const WFrame& common, const CommonProperties& models) {
  if (GetMemberModel()) models.ApplyTo(*GetMemberModel());
  for (int side : {0, 1}) sides[side].ApplySetValues(common.sides[side]);
  if (!IsUnset(common.spacing)) spacing = common.spacing;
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

namespace {
bool IsTableCell(int side, int column) {
  return (side == 0 && (column == 0 || column == 1)) || (side == 1 && column == 0);
}
}  // namespace

float WFrame::GetSideTableValue(int side, int row, int column) const {
  if (!IsTableCell(side, column)) return 0;
  const bool alike = GetSideCode() == WSideCode::Alike;
  return sides[alike ? 0 : side].designTable.at(row)[column];
}

void WFrame::SetSideTableValue(float value, int side, int row, int column) {
  if (IsTableCell(side, column)) sides[side].designTable.at(row)[column] = value;
}

WFrame::Shares WFrame::GetSideShares(WForceGroup group, bool halfWhenZero) const {
  const int row = static_cast<int>(group);
  const std::array<float, 2> values{GetSideTableValue(0, row, 0), GetSideTableValue(1, row, 0)};
  const float sum = values[0] + values[1];
  if (sum == 0) return {0, halfWhenZero ? std::array<float, 2>{0.5f, 0.5f} : std::array<float, 2>{}};
  return {sum, {values[0] / sum, values[1] / sum}};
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

void WFrame::SetWithdrawalCapacity(float capacity) {
  if (!IsInterior()) sides[0].fastening.withdrawalCapacity = capacity;
}

void WFrame::SetWithdrawalValue(float value, int index) {
  if (!IsInterior()) sides[0].fastening.designValues.at(index) = value;
}

void WFrame::CopyFrameData(const WFrame& other, const DesignCopy& what) {
  const int row = static_cast<int>(what.group);
  const int second = what.insideAsOutside ? 0 : 1;
  if (what.table) {
    for (int column : {0, 1}) SetSideTableValue(other.GetSideTableValue(0, row, column), 0, row, column);
    SetSideTableValue(other.GetSideTableValue(second, row, 0), 1, row, 0);
  }
  if (what.factors) {
    for (int side : {0, 1}) sides[side].factorPair[row] = other.sides[side].factorPair[row];
  }
  designIndex = other.designIndex;
  sides[0].constructionPair.fill(other.sides[0].sheathing.thickness);
  sides[1].constructionPair[0] = other.sides[second].sheathing.thickness;
  SetWithdrawalValue(other.GetLargerWithdrawalValue(), 1);
  SetWithdrawalCapacity(other.GetWithdrawalCapacity());
  for (int side : {0, 1}) {
    const ISideNailing& designed = other.sides[side == 0 ? 0 : second].fastening;
    sides[side].fastening.designedSize = designed.size;
    sides[side].fastening.designedSpacing = designed.spacing;
  }
  designPair[0] = other.designPair[0];
  designSpacing = other.spacing;
  designFactor = other.designFactor;
}

void WFrame::PlaceOpening(WOpening& opening, const WPoint& corner, const WPoint& opposite) const {
  const bool skew = GetOrientation() == WLineOrientation::Skew;
  if (GetSharedPoints())
    opening.SetFromCorners(corner, opposite, *GetSharedPoints(), skew);
  else
    opening.SetFromCorners(corner, opposite, skew);
}

bool WFrame::CanPlaceOpening(const WPoint& corner, const WPoint& opposite, const WOpening* ignored) const {
  for (const WPoint& point : {corner, opposite}) {
    if (!IsPointOn(point, 0) || !IsElevationWithin(point.z)) return false;
  }
  if (LocateSegment(corner, opposite) == WWallContact::SameEnds || corner.IsEqualInPlan(opposite)) return false;
  SetRevert tolerance(GeometryTolerance, 3.0f);
  return std::all_of(openings.begin(), openings.end(), [&](const WOpening& other) {
    return &other == ignored || other.LocateSegment(corner, opposite) == WWallContact::None;
  });
}

std::optional<int> WFrame::AddOpening(const WPoint& corner, const WPoint& opposite,
                                      const std::array<WOpeningSide, 2>& newSides) {
  if (!CanPlaceOpening(corner, opposite)) return std::nullopt;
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
  return CanPlaceOpening(corners[0], corners[1], &opening);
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
         contact == WWallContact::OnWallSecondAtCorner;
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
