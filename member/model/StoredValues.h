#pragma once
// Members are read from files that may be damaged: numbers that are none, and codes beyond their lists, are refused.
#include <type_traits>

#include "common/geometry/StoredNumber.h"
#include "member/model/WFireDesign.h"
#include "member/model/joist/WReinforcement.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

namespace StoredValues {

// The last code of each list; -1 stands for none in all of them.
constexpr DatabaseType LastOf(DatabaseType) {
  return DatabaseType::NoWood;
}
constexpr Usage LastOf(Usage) {
  return Usage::RoofBeam;
}
constexpr SpecialKind LastOf(SpecialKind) {
  return SpecialKind::EndJoist;
}
constexpr SpanType LastOf(SpanType) {
  return SpanType::Full;
}
constexpr Cantilevers LastOf(Cantilevers) {
  return Cantilevers::Both;
}
constexpr SupportType LastOf(SupportType) {
  return SupportType::Unset;
}
constexpr UnknownBearingRule LastOf(UnknownBearingRule) {
  return UnknownBearingRule::EndsRounded;
}
constexpr WebStiffeners LastOf(WebStiffeners) {
  return WebStiffeners::Present;
}
constexpr LoadSharing LastOf(LoadSharing) {
  return LoadSharing::JoistHeader;
}
constexpr Treatment LastOf(Treatment) {
  return Treatment::FireRetardant;
}
constexpr BuiltUpFastener LastOf(BuiltUpFastener) {
  return BuiltUpFastener::NotConnected;
}
constexpr PlyConnector LastOf(PlyConnector) {
  return PlyConnector::Bolts;
}
constexpr EndConditions LastOf(EndConditions) {
  return EndConditions::FixedBaseFreeTop;
}
constexpr LoadedFace LastOf(LoadedFace) {
  return LoadedFace::Depth;
}
constexpr PanelOrientation LastOf(PanelOrientation) {
  return PanelOrientation::AcrossSpan;
}
constexpr NotchKind LastOf(NotchKind) {
  return NotchKind::Bottom;
}
constexpr FireMembrane LastOf(FireMembrane) {
  return FireMembrane::Plaster;
}
constexpr ReinforcementKind LastOf(ReinforcementKind) {
  return ReinforcementKind::IJoist;
}

template <class T>
bool IsSound(const T& value) {
  if constexpr (std::is_floating_point_v<T>)
    return IsStoredNumber(value);
  else if constexpr (std::is_enum_v<T>)
    return static_cast<int>(value) >= -1 && value <= LastOf(value);
  else
    return true;
}

inline void Require(const CArchive& archive, const char* owner, bool sound) {
  if (archive.IsLoading() && !sound)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       Format("The file is damaged: it holds %s with an impossible value.", owner));
}
template <class... T>
void RequireAll(const CArchive& archive, const char* owner, const T&... values) {
  Require(archive, owner, (IsSound(values) && ...));
}

}  // namespace StoredValues
