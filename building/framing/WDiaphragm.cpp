#include "building/framing/WDiaphragm.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/geometry/PlanShapes.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Archive.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

RUNTIME_CLASS_IMPLEMENT(WDiaphragm, WFrame, 2);

WDiaphragm::WDiaphragm(int standardArea) : standardArea(standardArea) {
  if (standardArea != NoStandardArea) name = label = GetAreaTypeName(standardArea);
  BuildMemberModel(nullptr);
}

WDiaphragm::WDiaphragm(const WDiaphragm& other) : WFrame() {
  *this = other;
}

WDiaphragm& WDiaphragm::operator=(const WDiaphragm& other) {
  if (this == &other) return *this;
  CopyFrom(other);
  WFrame::operator=(other);
  loads = other.loads;
  loads.SetJoistAreaOfAll(this);
  return *this;
}

void WDiaphragm::CopyFrom(const WDiaphragm& other) {
  WFrame::CopyFrom(other);
  level = other.level;
  keyValue = other.keyValue;
  supportOrientation = other.supportOrientation;
  label = other.label;
  supportStatus = other.supportStatus;
  previousSupportStatus = other.previousSupportStatus;
  shapeValid = other.shapeValid;
  standardArea = other.standardArea;
  flagged = other.flagged;
  cornerCount = other.cornerCount;
  referenceEdge = other.referenceEdge;
  layout = other.layout;
  joistModel_ = other.joistModel_;
  joistModel_.results.frame = this;
}

void WDiaphragm::BuildMemberModel(const WMember* member) {
  joistModel_.results.frame = this;
  joistModel_.data.specialKind = SpecialKind::FrameModel;
  joistModel_.data.description = Format("%s - Joist Model", label);
  if (!member) return;
  joistModel_.data.databaseType = member->data.databaseType;
  joistModel_.data.usage = member->data.usage;
  joistModel_.SetMaterial(member->data.product.GetMaterialName());
  joistModel_.SetSpecies(member->data.product.GetSpeciesName());
  joistModel_.SetGrade(member->data.product.GetGradeName());
}

WJoist WDiaphragm::MakeJoist(const JoistPlace& place, const std::string& joistName) const {
  WJoist made = joistModel_;
  made.WLine::operator=(place.line);
  made.data.specialKind = SpecialKind::Ordinary;
  made.data.description = joistName;
  made.data.level = made.data.bearingLevel = made.data.topLevel = made.data.bottomLevel = level;
  made.SetSpacing(place.tributaryWidth);
  return made;
}

void WDiaphragm::RebuildFraming() {
  const float shortest = ToInternalLength(25, Metric, Scale::Millimetre);
  const JoistFraming framing = LayOutJoists(GetCorners(), std::max(referenceEdge, 0), layout, spacing, shortest);
  members.RemoveAll();
  WJoist* before = nullptr;
  for (const JoistPlace& place : framing.joists) {
    WJoist joist = MakeJoist(place, Format("%s-j%d", label, members.GetSize()));
    auto* added = static_cast<WJoist*>(members.Add(std::make_unique<WJoist>(joist)));
    if (before) before->joist->secondSpacing = added->GetSpacing();
    before = added;
  }
  int headers = 0;
  for (const WLine& line : framing.headers) {
    WJoist header = MakeJoist({line, spacing}, Format("%s-h%d", label, ++headers));
    header.data.specialKind = SpecialKind::JoistHeader;
    members.Add(std::make_unique<WJoist>(header));
  }
  if (framing.closing) members.Add(std::make_unique<WJoist>(MakeJoist(*framing.closing, label + "-jLast")));
  AdoptMembers();
}

void WDiaphragm::UpdateFramingMembers() {
  if (GetProgramId() == ProgramId::ShearWalls) RebuildFraming();
}

WPointArray WDiaphragm::GetCorners() const {
  WPointArray corners = GetPoints();
  if (static_cast<int>(corners.size()) > cornerCount) corners.resize(cornerCount);
  return corners;
}

std::vector<WLine> WDiaphragm::GetEdges() const {
  return WPolygon(GetCorners()).GetEdges();
}

bool WDiaphragm::IsEqual(const WDiaphragm& other) const {
  return WFrame::IsEqual(other) && AreEqual(keyValue, other.keyValue) &&
         supportOrientation == other.supportOrientation && cornerCount == other.cornerCount;
}

namespace {

struct Range {
  float low = 0, high = 0;
  float GetLength() const { return high - low; }
};

Range GetRange(const WPolygon& area, int axis) {
  const WPointArray points = area.GetPoints();
  if (points.empty()) return {};
  const auto [low, high] = std::minmax_element(points.begin(), points.end(),
                                               [&](const WPoint& a, const WPoint& b) { return a[axis] < b[axis]; });
  return {(*low)[axis], (*high)[axis]};
}

int SpanAxis(const WDiaphragm& area) {
  return area.supportOrientation == WLineOrientation::ConstantX ? 0 : 1;
}

}  // namespace

float WDiaphragm::GetSpan() const {
  return GetRange(*this, SpanAxis(*this)).GetLength();
}
float WDiaphragm::GetWidth() const {
  return GetRange(*this, 1 - SpanAxis(*this)).GetLength();
}
float WDiaphragm::GetWidthStart() const {
  return GetRange(*this, 1 - SpanAxis(*this)).low;
}
float WDiaphragm::GetSpanLow() const {
  return GetRange(*this, SpanAxis(*this)).low;
}
float WDiaphragm::GetSpanHigh() const {
  return GetRange(*this, SpanAxis(*this)).high;
}

bool WDiaphragm::IsLargeEnough() const {
  const UNITS scale = Formats.LengthScale;  // joist areas need sides of at least 30 cm, 1 ft or 0.3 m
  const float shown = scale == 10 ? 30 : scale == Scale::Foot ? 1 : scale == Scale::Metre ? 0.3f : 0;
  const float smallest = ToInternalLength(shown, DisplayUnitSystem, scale);
  return GetSpan() >= smallest && GetWidth() >= smallest;
}

std::optional<WLine> WDiaphragm::GetReferenceEdge() const {
  const std::vector<WLine> edges = GetEdges();
  if (referenceEdge < 0 || referenceEdge >= static_cast<int>(edges.size())) return std::nullopt;
  return edges[referenceEdge];
}

bool WDiaphragm::SelectReferenceEdgeAt(const WPoint& point) {
  const std::vector<WLine> edges = GetEdges();
  const auto found = std::find_if(edges.begin(), edges.end(), [&](const WLine& edge) { return point.IsOnLine(edge); });
  if (found == edges.end()) return false;
  referenceEdge = static_cast<int>(found - edges.begin());
  return true;
}

float WDiaphragm::GetJoistAngle(bool fullCircle) const {
  const auto edge = GetReferenceEdge();
  if (!edge) return 0;
  constexpr double Half = std::numbers::pi;
  const double turn = layout == WJoistLayout::Perpendicular ? Half / 2 : 0;
  return static_cast<float>(std::fmod(edge->GetPlanAngle(fullCircle) + turn, fullCircle ? 2 * Half : Half));
}

bool WDiaphragm::HasEdgeAt(const WPoint& point, float tolerance) const {
  SetRevert guard(GeometryTolerance, tolerance);
  const std::vector<WLine> edges = GetEdges();
  return std::any_of(edges.begin(), edges.end(), [&](const WLine& edge) { return point.IsOnLine(edge); });
}

bool WDiaphragm::HasCornerAt(const WPoint& point, float tolerance) const {
  SetRevert guard(GeometryTolerance, tolerance);
  const WPointArray corners = GetCorners();
  return std::any_of(corners.begin(), corners.end(), [&](const WPoint& corner) { return point.IsEqualInPlan(corner); });
}

float WDiaphragm::GetFloorDepth(float storeyDepth, bool useStorey) const {
  const float depth = joistModel_.GetDepthValue();
  return useStorey || depth < 0.001f ? storeyDepth : depth;
}

WPoint WDiaphragm::GetReferencePoint(float storeyDepth, bool useStorey) const {
  const float upwards = GetNormal(true).z;
  return IsNearZero(upwards) ? ORIGIN : Z_AXIS * (GetFloorDepth(storeyDepth, useStorey) / upwards);
}

bool WDiaphragm::IsSloped() const {
  return GetNormal(true) != Z_AXIS;
}

bool WDiaphragm::UpdateShapeFlag() {
  const bool before = shapeValid;
  shapeValid = IsValidShape();
  return shapeValid || !before;
}

bool WDiaphragm::UpdateStatusFlag() {
  const bool lost = supportStatus != SupportState::Supported && previousSupportStatus == SupportState::Supported;
  previousSupportStatus = supportStatus;
  return !lost;
}

void WDiaphragm::FollowPoints(WPointArray& copy) {
  WFrame::FollowPoints(copy);
  joistModel_.FollowPoints(copy);
  for (WLoad* load : loads) load->FollowPoints(copy);
}

void WDiaphragm::Serialize(CArchive& archive) {
  WFrame::Serialize(archive);
  const int schema = archive.context.libraryForm ? Class().schema : archive.GetSchema(Class());
  if (schema > 0) joistModel_.Serialize(archive);
  archive& label& level;
  if (schema > 1) {
    archive& cornerCount& referenceEdge& layout;
    if (cornerCount != 3 && cornerCount != 4)
      throw ArchiveError(ArchiveError::Cause::BadValue,
                         "The file is damaged: a joist area has neither three nor four corners.");
    referenceEdge %= cornerCount;  // files may count the first corner of a triangle as its fourth
  }
  if (archive.IsStoring()) {
    WLoadArray entered = loads.FindByOrigin(WLoadOrigin::Entered);
    entered.Serialize(archive);
    return;
  }
  loads.Serialize(archive);
  loads.SetJoistAreaOfAll(this);
  joistModel_.results.frame = this;
  if (!archive.context.libraryForm) UpdateFramingMembers();
}

WDiaphragmSupportError::WDiaphragmSupportError(RaisedCode raised, SupportState state, const WDiaphragm& area)
    : MError(raised), state(state), area(area) {}

std::unique_ptr<MError> MakeSupportError(const WDiaphragm& area, SupportState state) {
  const int code = GetSupportErrorCode(state);
  if (code == ErrorCode::None) return nullptr;
  auto error = std::make_unique<WDiaphragmSupportError>(code, state, area);
  error->category = ErrorCategory::SupportSearch;
  return error;
}

std::string GetAreaTypeName(int standardArea) {
  return standardArea == FloorArea ? LoadText(62003) : standardArea == RoofArea ? LoadText(62004) : std::string();
}

namespace {
template <class Test>
WDiaphragmArray FindAreas(const WDiaphragmArray& areas, Test test) {
  WDiaphragmArray found;
  areas.FindAllMatches(test, found);
  return found;
}
}  // namespace

WDiaphragmArray WDiaphragmArray::FindBySupportOrientation(WLineOrientation orientation) const {
  return FindAreas(*this, [&](const WDiaphragm& area) { return area.supportOrientation == orientation; });
}
WDiaphragmArray WDiaphragmArray::FindByLevel(int level) const {
  return FindAreas(*this, [&](const WDiaphragm& area) { return area.level == level; });
}
WDiaphragmArray WDiaphragmArray::FindByMemberCode(int code) const {
  return FindAreas(*this, [&](const WDiaphragm& area) { return area.memberCode == code; });
}
WDiaphragmArray WDiaphragmArray::FindByAreaType(int standardArea, const WDiaphragm* standard) const {
  return FindAreas(*this, [&](const WDiaphragm& area) {
    return area.standardArea == standardArea ||
           (standard && area.standardArea == NoStandardArea && area.IsEqual(*standard));
  });
}

float WDiaphragmArray::GetTotalArea() const {
  float total = 0;
  for (const WDiaphragm* area : *this) total += area->GetPlanArea();
  return total;
}

bool WDiaphragmArray::NameExists(const std::string& name) const {
  return FindMatch([&](const WDiaphragm& area) { return area.name == name; }) != nullptr;
}

std::string WDiaphragmArray::MakeUniqueName(int standardArea) const {
  std::string name;
  int number = 0;
  do name = Format(standardArea == RoofArea ? " %d" : "%d", ++number);
  while (NameExists(name));
  return name;
}

void WDiaphragmArray::RenumberLabels() {
  std::vector<WDiaphragm*> areas(begin(), end());
  std::stable_sort(areas.begin(), areas.end(), [](const WDiaphragm* a, const WDiaphragm* b) {
    return std::pair(a->level, a->GetPlaneCoordinate()) < std::pair(b->level, b->GetPlaneCoordinate());
  });
  int number = 0;
  for (WDiaphragm* area : areas) area->label = Format("j%d", ++number);
}

bool WDiaphragmArray::HasOverlap(const WDiaphragm& area) const {
  return std::any_of(begin(), end(), [&](const WDiaphragm* other) {
    return other != &area && other->level == area.level && other->supportOrientation == area.supportOrientation &&
           DoPolygonsOverlap(other->GetCorners(), area.GetCorners());
  });
}

std::vector<WDiaphragm*> WDiaphragmArray::FindSharingEdge(const WLine& line, int level) const {
  const auto range = [](const WLine& edge) { return std::minmax({edge.GetStart(), edge.GetEnd()}); };
  const auto isShared = [&](const WLine& edge) {
    const std::pair<float, float> own = range(edge), other = range(line);
    return edge.IsParallel(line) && edge.GetConstant() == line.GetConstant() && own.first < other.second &&
           other.first < own.second;
  };
  std::vector<WDiaphragm*> sharing;
  for (WDiaphragm* area : *this) {
    const std::vector<WLine> edges = area->GetEdges();
    if (area->level == level && std::any_of(edges.begin(), edges.end(), isShared)) sharing.push_back(area);
  }
  return sharing;
}

WDiaphragm* WDiaphragmArray::AddRectangularArea(const WPoint& corner, const WPoint& opposite, const WDiaphragm& model) {
  if (AreEqual(corner.x, opposite.x, 0.01f) || AreEqual(corner.y, opposite.y, 0.01f)) return nullptr;
  auto area = std::make_unique<WDiaphragm>();
  area->CopyFrom(model);
  if (!area->SetFromCorners(corner.InPlan(), opposite.InPlan())) return nullptr;
  if (HasOverlap(*area)) return nullptr;
  area->label = Format("F%d", 1 + FindBySupportOrientation(area->supportOrientation).GetSize());
  return Add(std::move(area));
}
