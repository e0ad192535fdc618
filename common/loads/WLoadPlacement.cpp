#include <cmath>

#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/loads/WLoad.h"

namespace {
// Returns the face for loads on a line that has no wall on a building face.
WFaceIndex GetDefaultFace(WLineOrientation orientation) {
  return orientation == WLineOrientation::ConstantX ? WFaceIndex::West : WFaceIndex::South;
}
}  // namespace

void WLoad::SetFromShearLine(const WShearLinePlace& place, bool setExtent) {
  SetLineOrientation(place.orientation);
  const bool force = forceKind_ != WForceKind::Intensity;
  if (setExtent && GetProgramId() != ProgramId::ShearWalls) {
    SetStart(force ? place.forceStart : place.start);
    SetEnd(force ? place.forceEnd : place.end);
  }
  face_ = place.face == WFaceIndex::None ? GetDefaultFace(place.orientation) : place.face;

  float constant = place.constant;
  if (forceKind_ == WForceKind::LineForce) {
    if (loadType_ == WLoadType::Seismic) constant = place.forceConstants[2];
    if (loadType_ == WLoadType::WindShear) constant = place.forceConstants[windSide_ == WWindSide::Side1 ? 0 : 1];
  } else if (!force && loadType_ != WLoadType::WindShear && loadType_ != WLoadType::Seismic &&
             loadType_ != WLoadType::Live && loadType_ != WLoadType::None) {
    constant = place.faceConstants[face_ == WFaceIndex::North || face_ == WFaceIndex::East ? 1 : 0];
  }
  SetConstant(constant);
}

void WLoad::PlaceOnLine(const WLine& line, WFaceIndex face, bool setExtent) {
  SetLineOrientation(line.GetOrientation());
  SetConstant(line.GetConstant());
  face_ = face == WFaceIndex::None ? GetDefaultFace(line.GetOrientation()) : face;
  if (!setExtent) return;
  SetStart(line.GetStart());
  SetEnd(line.GetEnd());
}

void WLoad::PlaceOnColumn(const WLine& column, const std::string& description) {
  SetStart(0);
  SetEnd(0);
  line_.SetPoint1(column.GetPoint2());
  line_.SetPoint2(column.GetPoint2());
  SetLocations(column.GetLength(), column.GetLength());
  name_ = description;
}

void WLoad::PlaceOnBeam(const std::string& description) {
  fullLength_ = true;
  name_ = description;
}

void WLoad::FollowLength(float before, float now, float added) {
  const float tolerance = GetPlanTolerance(), start = GetStart(), end = GetEnd();
  const auto isAt = [&](float place, float other) { return std::fabs(place - other) <= tolerance; };
  const bool isPoint = end - start <= tolerance;
  // If the line was longer before, the load may lie beyond its end. The load keeps its place, so that it is
  // on the line again if the line gets longer.
  const float newStart = isAt(start, 0) ? 0 : isPoint && isAt(start, before) ? now : start + added;
  const float newEnd = isPoint ? newStart : isAt(end, before) ? now : end + added;
  const bool isGone = !isPoint && newEnd <= newStart;
  SetStart(isGone ? start + added : newStart);
  SetEnd(isGone ? end + added : newEnd);
  SetLocations(GetStart(), GetEnd());
}

void WLoad::InitGeneratedDeadLoad(WLoadSource source) {
  origin_ = WLoadOrigin::Generated;
  distribution_ = WDistribution::Line;
  forceKind_ = WForceKind::Intensity;
  extentKind_ = WExtentKind::ShearLine;
  loadType_ = WLoadType::BuildingMass;
  memberLoadType_ = WMemberLoadType::Dead;
  stage_ = WLoadStage::Given;
  sourceKind_ = source;
  windSide_ = WWindSide::None;
}
