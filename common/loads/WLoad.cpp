#include "common/loads/WLoad.h"

#include <cmath>
#include <utility>

#include "common/edition/Program.h"
#include "common/geometry/StoredNumber.h"
#include "common/loads/WGeneratedLoad.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

RUNTIME_CLASS_IMPLEMENT(WLoad, CObject, 21);
RUNTIME_CLASS_IMPLEMENT(WGeneratedLoad, WLoad, 0);

namespace {
constexpr int UnnamedLoadText = 11170;

bool IsPlace(WDistribution distribution) {
  return distribution == WDistribution::Point || distribution == WDistribution::Moment;
}
bool IsWind(WLoadType type) {
  return type == WLoadType::WindCladding || type == WLoadType::WindShear || type == WLoadType::WindUplift;
}
}  // namespace

WLoad::WLoad(WLoadOrigin origin) : name_(LoadText(UnnamedLoadText)), origin_(origin) {}

WLoad::WLoad(const WLoad& other) = default;
WLoad& WLoad::operator=(const WLoad& other) = default;
WLoad::~WLoad() = default;

std::unique_ptr<WLoad> WLoad::Clone() const {
  return std::make_unique<WLoad>(*this);
}

WHoleResult& WLoad::EditHoleResult() {
  return holeResult_.Edit();
}
const WDesignForce& WLoad::GetForce() const {
  return force_.Read();
}
WDesignForce& WLoad::EditForce() {
  return force_.Edit();
}

WLoad::WLoad(const WLoad& other, WLoadOrigin origin) : WLoad(other) {
  origin_ = origin;
  sortValue_ = 0;
}

WLoad::WLoad(const WPolygon& outline, int level, WDistribution distribution, WLoadOrigin origin, WMember* owner)
    : WLoad(origin) {
  WPolygon::operator=(outline);
  level_ = level;
  distribution_ = distribution;
  owner_ = owner;
  loadType_ = WLoadType::Dead;
  memberLoadType_ = WMemberLoadType::Dead;
  windSide_ = WWindSide::None;
  diaphragm_ = WDiaphragmMode::Unset;
  extentKind_ = WExtentKind::None;
  face_ = WFaceIndex::None;
}

void WLoad::CopyFrom(const WLoad& other) {
  const auto origin = origin_;
  const auto sortValue = sortValue_;
  *this = other;
  origin_ = origin;
  sortValue_ = sortValue;
}

bool WLoad::operator==(const WLoad& other) const {
  const auto same = [](const auto& a, const auto& b) {
    if constexpr (std::is_same_v<decltype(a), const float&>)
      return AreEqual(a, b);
    else
      return a == b;
  };
  return EqualFields(*this, other, same) && AreEqual(GetForce().overstrengthValue, other.GetForce().overstrengthValue);
}

void WLoad::SetStart(float start) {
  line_.SetStart(start);
  if (IsPlace(distribution_) && forceKind_ == WForceKind::Intensity) line_.SetEnd(start);
}

void WLoad::SetEnd(float end) {
  if (!IsPlace(distribution_) || forceKind_ != WForceKind::Intensity) line_.SetEnd(end);
}

bool WLoad::ChangeLoadType(WLoadType type) {
  if (type == loadType_) return false;
  bool changed = true;
  if (type == WLoadType::WindCladding) {
    forceKind_ = WForceKind::Intensity;
    extentKind_ = WExtentKind::ShearLine;
    distribution_ = WDistribution::Area;
    SetMagnitudes(0);
  } else if (type == WLoadType::WindShear || type == WLoadType::Seismic) {
    changed = forceKind_ != WForceKind::Intensity || (IsPavrel() && extentKind_ != WExtentKind::ShearLine);
    if (changed) extentKind_ = WExtentKind::ShearLine;
    const bool mayBeArea = type == WLoadType::WindShear && forceKind_ == WForceKind::Intensity;
    if (distribution_ == WDistribution::Area && !mayBeArea) {
      SetMagnitudes(0);
      distribution_ = WDistribution::Line;
      changed = true;
    }
  } else if (type == WLoadType::Dead || type == WLoadType::WindUplift || type == WLoadType::BuildingMass) {
    forceKind_ = WForceKind::Intensity;
    extentKind_ = WExtentKind::ShearLine;
  }
  if (!IsWind(type))
    windSide_ = WWindSide::None;
  else if (windSide_ == WWindSide::None)
    windSide_ = WWindSide::Both;
  loadType_ = type;
  return changed;
}

bool WLoad::ChangeDistribution(WDistribution distribution) {
  if (distribution == distribution_) return false;
  const bool area = distribution == WDistribution::Area;
  if (area && loadType_ == WLoadType::Seismic) return false;
  if (area && loadType_ == WLoadType::WindShear && forceKind_ != WForceKind::Intensity) return false;
  if (!area && loadType_ == WLoadType::WindCladding) return false;
  SetMagnitudes(0);
  if (IsPlace(distribution) && forceKind_ == WForceKind::Intensity) {
    line_.SetEnd(line_.GetStart());
    SetLocation(GetLocation(WLoadEnd::Start), WLoadEnd::End);
  }
  distribution_ = distribution;
  return true;
}

bool WLoad::ChangeForceKind(WForceKind kind) {
  if (kind == forceKind_) return false;
  if (kind == WForceKind::Intensity) {
    diaphragm_ = WDiaphragmMode::Both;
    if (IsPlace(distribution_)) line_.SetEnd(line_.GetStart());
  } else if (kind == WForceKind::LineForce) {
    if (loadType_ == WLoadType::Dead || loadType_ == WLoadType::WindCladding || loadType_ == WLoadType::WindUplift)
      return false;
    distribution_ = WDistribution::Point;
    extentKind_ = WExtentKind::ShearLine;
  }
  forceKind_ = kind;
  return kind == WForceKind::LineForce;
}

bool WLoad::ChangeExtentKind(WExtentKind kind) {
  const bool lateral =
      loadType_ == WLoadType::WindCladding || loadType_ == WLoadType::WindShear || loadType_ == WLoadType::Seismic;
  if (kind != WExtentKind::ShearLine && GetProgramId() != ProgramId::ShearWalls && lateral &&
      forceKind_ != WForceKind::Intensity)
    return false;
  if (kind == extentKind_) return false;
  extentKind_ = kind;
  return true;
}

void WLoad::ChangeWindSide(WWindSide side) {
  if (loadType_ != WLoadType::WindShear && loadType_ != WLoadType::WindUplift)
    windSide_ = WWindSide::None;
  else if (side <= WWindSide::Both)
    windSide_ = side;
}

float WLoad::GetMagnitudeAt(float position) const {
  const float start = GetStart(), end = GetEnd();
  const float atStart = GetMagnitude(WLoadEnd::Start), atEnd = GetMagnitude(WLoadEnd::End);
  if (position < start - DefaultTolerance || position > end + DefaultTolerance) return 0;
  if (AreEqual(position, start)) return atStart;
  if (AreEqual(position, end)) return atEnd;
  return atStart + (position - start) / (end - start) * (atEnd - atStart);
}

float WLoad::GetTotal() const {
  const float start = GetMagnitude(WLoadEnd::Start), mean = (start + GetMagnitude(WLoadEnd::End)) / 2;
  switch (distribution_) {
    case WDistribution::Point:
    case WDistribution::Moment: return start;
    case WDistribution::Line: return mean * GetLength();
    case WDistribution::Area: return mean * tributaryWidth_ * GetLength();
    default: return 0;
  }
}

float WLoad::GetMoment(float position, bool atConstant) const {
  const float start = GetMagnitude(WLoadEnd::Start), end = GetMagnitude(WLoadEnd::End);
  const float width = distribution_ == WDistribution::Area ? tributaryWidth_ : 1;
  const float length = GetLength();
  switch (distribution_) {
    case WDistribution::Point: {
      const bool onLine = forceKind_ == WForceKind::LineForce && atConstant;
      return start * ((onLine ? GetConstant() : GetStart()) - position);
    }
    case WDistribution::Line:
    case WDistribution::Area:  // a trapezoidal load counts as a rectangle plus a triangle
      return GetTotal() * (GetStart() - position) + width * length * length * (start + 2 * end) / 6;
    default: return 0;
  }
}

void WLoad::Scale(float factor) {
  for (float& magnitude : magnitude_) magnitude *= factor;
}

void WLoad::ConvertAreaToLine(bool onMember, float factor) {
  if (distribution_ != WDistribution::Area) return;
  if (loadType_ == WLoadType::WindCladding && !onMember) return;
  Scale(tributaryWidth_ * factor);
  distribution_ = WDistribution::Line;
}

void WLoad::UnusedWord::Serialize(CArchive& archive) {
  int32_t word = 0;
  archive& word;
}

void WLoad::Serialize(CArchive& archive) {
  const int schema = archive.IsLoading() ? archive.GetSchema(Class()) : Class().schema;
  if (schema < SinceLines.since)
    ReadOldHead(archive, schema);
  else
    WPolygon::Serialize(archive);

  const int region = archive.context.region;
  const bool fromUS = region == -1 ? IsUSA() : region != static_cast<int>(REGION::Canada);
  Fields(*this, [&](const char* name, auto& value, FieldInfo info = {}) {
    if (info.stored == Stored::Nowhere || schema < info.since) return;
    if (info.quantity == OnlyUS.quantity && !fromUS) return;
    ArchiveField(archive, value, info);
    if constexpr (std::is_same_v<decltype(value), float&>) {
      if (archive.IsLoading() && !IsStoredNumber(value))
        throw ArchiveError(ArchiveError::Cause::BadValue,
                           std::string("The file is damaged: a load has no valid ") + name + ".");
    }
  });
  if (archive.IsLoading()) ConvertFrom(schema);
}

// Reads name, type, line and intensities from files up to schema 2, where these values have another
// order. Loads of these files have no outline.
void WLoad::ReadOldHead(CArchive& archive, int schema) {
  WLineOrientation orientation{};
  float constant = 0, dropped = 0, start = 0, end = 0;
  archive& name_& orientation& memberLoadType_& constant;
  if (schema == 0) archive& dropped;
  archive& start& end& magnitude_[0] & magnitude_[1];
  line_ = WLine(orientation, constant);
  SetStart(start);
  SetEnd(end);
}

void WLoad::ConvertFrom(int schema) {
  switch (static_cast<int>(distribution_)) {
    case 5:
    case 6: distribution_ = WDistribution::Area; break;
    case 7:
    case 8: distribution_ = WDistribution::Line; break;
    case 9: distribution_ = WDistribution::Point; break;
  }
  if (schema < 4 && memberLoadType_ <= WMemberLoadType::Seismic) {
    // Before schema 4, the types of loads on members had the same codes as those of loads on buildings.
    loadType_ = static_cast<WLoadType>(memberLoadType_);
  }
  if (schema < 10 && caseSlot_ >= WLateralCase::Minimum) {
    caseSlot_ = static_cast<WLateralCase>(static_cast<int>(caseSlot_) + 2);
  }
  const bool sided = windSide_ == WWindSide::Side0 || windSide_ == WWindSide::Side1;
  if (loadType_ == WLoadType::WindUplift && !sided) windSide_ = WWindSide::Both;
  RequireKnownCodes();
}

// Refuses a load with unknown codes. Reports and designs both select loads by their codes. A load with an unknown code
// might count in the design and be missing in the report, or the reverse.
void WLoad::RequireKnownCodes() const {
  const auto isKnown = [](auto code, auto first, auto last) { return code >= first && code <= last; };
  const bool isOpening = memberLoadType_ >= WMemberLoadType::PointOfInterest;  // also true for points of interest
  const bool hasShape = isOpening ? isKnown(distribution_, WDistribution::PointOfInterest, WDistribution::OblongOpening)
                                  : isKnown(distribution_, WDistribution::Point, WDistribution::Moment);
  const bool isSound =
      hasShape && isKnown(memberLoadType_, WMemberLoadType::None, WMemberLoadType::ReinforcedOpening) &&
      isKnown(orientation_, WLoadOrientation::Transverse, WLoadOrientation::Back) &&
      isKnown(loadType_, WLoadType::None, WLoadType::Live) && isKnown(face_, WFaceIndex::None, WFaceIndex::West) &&
      isKnown(extentKind_, WExtentKind::None, WExtentKind::RoofArea) &&
      isKnown(forceKind_, WForceKind::Intensity, WForceKind::AlongLine) &&
      (!IsWind(loadType_) || isKnown(static_cast<int>(windSide_), -2, 3)) &&
      isKnown(origin_, WLoadOrigin::Copy, WLoadOrigin::HandedDown) &&
      isKnown(stage_, WLoadStage::Apart, WLoadStage::Accumulated) &&
      isKnown(diaphragm_, WDiaphragmMode::Unset, WDiaphragmMode::Rigid) &&
      isKnown(forceGroup_, WForceGroup::Both, WForceGroup::Seismic) &&
      isKnown(caseSlot_, WLateralCase::None, WLateralCase::Governing) && std::in_range<int16_t>(level_);
  if (!isSound)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       Format("The file is damaged: the load \"%s\" has an unknown type, shape or position.", name_));
}
