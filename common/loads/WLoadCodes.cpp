// Derives shape, case and direction from the codes of a load, and converts loads to records of the analysis and back.
#include <algorithm>
#include <iterator>

#include "common/edition/Program.h"
#include "common/loads/WLoad.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

// Makes a load from a record. Moments have the opposite sign in the analysis.
WLoad::WLoad(const LOAD& record) : WLoad(WLoadOrigin::Entered) {
  name_ = record.name;
  distribution_ = DistributionOf(DistributionIndex(record.distribution));
  fullLength_ = record.distribution == LoadCode::FullLine || record.distribution == LoadCode::FullArea;
  if (record.distribution == LoadCode::Axial) orientation_ = WLoadOrientation::Axial;

  memberLoadType_ = record.loadType == LoadCode::ConcentratedLive ? WMemberLoadType::ConcentratedLive
                                                                  : LoadTypeIndex(record.loadType);
  loadType_ = record.componentsAndCladding ? WLoadType::WindCladding : LoadTypeOf(memberLoadType_);
  patterned_ = record.patterned;
  const float sign = distribution_ == WDistribution::Moment ? -1 : 1;
  SetMagnitudes(sign * record.startMagnitude, sign * record.endMagnitude);
  SetStart(record.start);
  SetEnd(record.end);
  SetLocations(record.start, record.end);
  initialStart_ = GetStart();
  initialEnd_ = GetEnd();
  tributaryWidth_ = record.tributaryWidth;
  eccentricity_ = record.eccentricity;
  exteriorSurface_ = record.exterior;
  alternative_ = record.alternative;
  SetPointUdlMark(record.enteredAsUniform);
  for (size_t level = 0; level < record.onLevel.size(); ++level) {
    if (record.onLevel[level]) level_ = static_cast<int>(level);
  }
}

LOAD WLoad::MakeRecord() const {
  LOAD record;
  record.name = LeftCharacters(name_, 15);
  record.distribution = DistributionCode(GetShapeCode());
  record.loadType = GetLoadTypeStringId(memberLoadType_);
  record.patterned = patterned_;
  // An area load that varies becomes a line load, since the analysis has no varying area loads.
  const bool varies = distribution_ == WDistribution::Area && IsTrapezoidal();
  const float factor = distribution_ == WDistribution::Moment ? -1 : varies ? tributaryWidth_ : 1;
  record.startMagnitude = factor * GetMagnitude(WLoadEnd::Start);
  record.endMagnitude = factor * GetMagnitude(WLoadEnd::End);
  record.start = GetLocation(WLoadEnd::Start);
  record.end = GetLocation(WLoadEnd::End);
  record.tributaryWidth = tributaryWidth_;
  record.componentsAndCladding = loadType_ == WLoadType::WindCladding;
  record.eccentricity = eccentricity_;
  record.exterior = exteriorSurface_;
  record.alternative = alternative_;
  record.enteredAsUniform = HasPointUdlMark();
  if (level_ >= 0 && level_ < static_cast<int>(record.onLevel.size())) record.onLevel[level_] = true;
  return record;
}

bool WLoad::IsTrapezoidal() const {
  return forceKind_ == WForceKind::Intensity && distribution_ != WDistribution::Point &&
         distribution_ != WDistribution::Moment && !AreEqual(magnitude_[0], magnitude_[1]);
}

bool WLoad::IsTriangular() const {
  return IsTrapezoidal() && (IsNearZero(magnitude_[0]) || IsNearZero(magnitude_[1]));
}

WLoadShape WLoad::GetShapeCode() const {
  switch (distribution_) {
    case WDistribution::Point: return orientation_ == WLoadOrientation::Axial ? WLoadShape::Axial : WLoadShape::Point;
    case WDistribution::Line:
    case WDistribution::Area: {
      const bool line = distribution_ == WDistribution::Line;
      const bool uniform = line ? AreEqual(magnitude_[0], magnitude_[1]) : !IsTrapezoidal();
      if (!uniform) {
        const bool triangle = IsNearZero(magnitude_[0]) || IsNearZero(magnitude_[1]);
        return triangle ? WLoadShape::Triangular : WLoadShape::Trapezoidal;
      }
      if (fullLength_) return line ? WLoadShape::FullLine : WLoadShape::FullArea;
      return line ? WLoadShape::PartialLine : WLoadShape::PartialArea;
    }
    case WDistribution::Moment: return WLoadShape::Moment;
    case WDistribution::PointOfInterest: return WLoadShape::PointOfInterest;
    case WDistribution::RoundOpening: return WLoadShape::RoundOpening;
    case WDistribution::SquareOpening: return WLoadShape::SquareOpening;
    case WDistribution::RectangularOpening: return WLoadShape::RectangularOpening;
    case WDistribution::OblongOpening: return WLoadShape::OblongOpening;
    default: return WLoadShape::NoShape;
  }
}

namespace {

constexpr WLateralCase cornerCases[] = {WLateralCase::WindSide1, WLateralCase::WindSide0, WLateralCase::FromSouthEast,
                                        WLateralCase::FromNorthWest};

// True if loads of this lateral case form a load case of their own. Minimum and
// partial wind loads do so only in Pavrel.
bool IsOwnCase(WLateralCase slot) {
  if (slot == WLateralCase::None) return false;
  return IsPavrel() || (slot != WLateralCase::Minimum && slot != WLateralCase::Partial);
}

}  // namespace

WLateralCase WLoad::GetCaseIndex() const {
  const bool side0 = windSide_ == WWindSide::Side0, side1 = windSide_ == WWindSide::Side1;
  switch (loadType_) {
    case WLoadType::Dead:
    case WLoadType::WindUplift:
      if (forceGroup_ == WForceGroup::Wind) return side0 ? WLateralCase::WindSide0 : WLateralCase::WindSide1;
      if (forceGroup_ == WForceGroup::Seismic) return side0 ? WLateralCase::SeismicSide0 : WLateralCase::SeismicSide1;
      return WLateralCase::None;
    case WLoadType::WindShear:
      if (IsOwnCase(caseSlot_)) return caseSlot_;
      return side1 ? WLateralCase::WindSide1 : WLateralCase::WindSide0;
    case WLoadType::Seismic: return side0 ? WLateralCase::SeismicSide0 : WLateralCase::SeismicSide1;
    default: return WLateralCase::None;
  }
}

WLateralCase WLoad::GetLineCaseIndex() const {
  if (loadType_ != WLoadType::Seismic && loadType_ != WLoadType::WindShear) return WLateralCase::None;
  const WLateralCase index = GetCaseIndex();
  const bool alongX = GetLineOrientation() != WLineOrientation::ConstantX;
  if (index == WLateralCase::FromSouthEast) return alongX ? WLateralCase::WindSide0 : WLateralCase::WindSide1;
  if (index == WLateralCase::FromNorthWest) return alongX ? WLateralCase::WindSide1 : WLateralCase::WindSide0;
  return index;
}

int WLoad::GetWindCorner() const {
  const auto found = std::find(std::begin(cornerCases), std::end(cornerCases), caseSlot_);
  return found == std::end(cornerCases) ? -1 : static_cast<int>(found - cornerCases);
}

WFaceIndex WLoad::GetDirectionCode() const {
  using enum WFaceIndex;
  const bool alongX = GetLineOrientation() != WLineOrientation::ConstantX;
  const bool side0 = windSide_ == WWindSide::Side0;
  if (forceKind_ != WForceKind::Intensity) {
    if (alongX) return side0 ? West : East;
    return side0 ? North : South;
  }
  if (loadType_ == WLoadType::WindCladding) return windSide_ == WWindSide::Side1 ? face_ : GetOppositeFace(face_);
  if (pattern_ != WLoadPattern::B1 || caseSlot_ == WLateralCase::Minimum) {
    if (face_ == None) return North;
    return side0 ? GetOppositeFace(face_) : face_;
  }
  switch (caseSlot_) {  // the corner from which the wind blows
    case WLateralCase::WindSide1: return alongX ? West : South;
    case WLateralCase::WindSide0: return alongX ? East : North;
    case WLateralCase::FromSouthEast: return alongX ? East : South;
    case WLateralCase::FromNorthWest: return alongX ? West : North;
    default: return North;
  }
}

int WLoad::GetWindDirectionCode() const {
  if (face_ == WFaceIndex::None) return 0;
  const bool northOrEast = face_ == WFaceIndex::North || face_ == WFaceIndex::East;
  return northOrEast == (windSide_ == WWindSide::Side1) ? 2 : 1;
}

int WLoad::SetCaseSlotFromFace(int step) {
  static constexpr int corners[4][2][2] = {{{0, 2}, {3, 1}}, {{0, 3}, {2, 1}}, {{3, 1}, {0, 2}}, {{2, 1}, {0, 3}}};
  const bool known = face_ != WFaceIndex::None && (windSide_ == WWindSide::Side0 || windSide_ == WWindSide::Side1) &&
                     (step == 0 || step == 1);
  const int corner = known ? corners[static_cast<int>(face_)][static_cast<int>(windSide_)][step] : -1;
  caseSlot_ = known ? cornerCases[corner] : WLateralCase::None;
  return corner;
}
