#include "member/model/WNotch.h"

#include <cmath>

#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/StoredValues.h"

bool WNotch::IsAsLongAsBearing() const {
  return lengthIsBearing || (IsCanada() && length <= DefaultTolerance);
}

bool WNotch::IsEqual(const WNotch& other) const {
  return kind == other.kind && depth == other.depth && length == other.length && position1 == other.position1 &&
         position2 == other.position2;
}

bool WNotch::ExtendToBearing(float bearing, float slopeDegrees) {
  if (kind != NotchKind::Bottom || bearing <= length) return false;
  const float rise = std::tan(DegreesToRadians(std::fabs(slopeDegrees)));
  if (!IsNearZero(slopeDegrees) && depth <= rise * length + ToInternalLength(1, Metric, Scale::Millimetre))
    return false;
  lengthIsBearing = true;
  length = bearing;
  if (rise * bearing > depth + DefaultTolerance) depth = rise * bearing;
  return true;
}

float GetSeatDepth(float depth, float bearing, float slopeDegrees) {
  const float rise = bearing * std::tan(DegreesToRadians(std::fabs(slopeDegrees)));
  return rise > depth + ToInternalLength(1, Metric, Scale::Millimetre) ? rise : depth;
}

std::string WNotch::GetKindText() const {
  switch (kind) {
    case NotchKind::None: return "None";
    case NotchKind::Top: return "Top";
    case NotchKind::Bottom: return "Bottom";
  }
  return "";
}

const CRuntimeClass& WNotch::Class() {
  static const CRuntimeClass& known = RegisterClass({"WNotch", 2, nullptr, nullptr});
  return known;
}

void WNotch::Serialize(CArchive& archive) {
  archive& kind& reference& length& depth& position1& position2;
  if (archive.IsStoring() || archive.GetSchema(Class()) >= 2) {
    archive& support& tapered;
    archive.As<uint8_t>(lengthIsBearing);
  }
  StoredValues::RequireAll(archive, "a notch", kind, length, depth, position1, position2);
}
