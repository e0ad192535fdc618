#pragma once
// Files may be damaged, so values of members are checked when they are read: invalid numbers,
// and codes beyond their lists, are refused.
#include <tuple>
#include <type_traits>

#include "analysis/AnalysisOptions.h"
#include "common/geometry/StoredNumber.h"
#include "member/model/WFireDesign.h"
#include "member/model/WHangerChoice.h"
#include "member/model/joist/WReinforcement.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

namespace StoredValues {

// The last value of each enum that the files of members store. The number -1 stands for no choice. A file
// with a lower or a greater number is refused.
inline constexpr std::tuple LastCodes{HangerStyle::TopFlange,
                                      DatabaseType::NoWood,
                                      Usage::RoofBeam,
                                      SpecialKind::EndJoist,
                                      SpanType::Full,
                                      Cantilevers::Both,
                                      SupportType::Unset,
                                      UnknownBearingRule::EndsRounded,
                                      WebStiffeners::Present,
                                      LoadSharing::JoistHeader,
                                      Treatment::FireRetardant,
                                      BuiltUpFastener::NotConnected,
                                      PlyConnector::Bolts,
                                      EndConditions::FixedBaseFreeTop,
                                      LoadedFace::Depth,
                                      PanelOrientation::AcrossSpan,
                                      NotchKind::Bottom,
                                      FireMembrane::Plaster,
                                      ReinforcementKind::IJoist,
                                      ServiceTemperature::UpTo150F,
                                      Wane::BothSides,
                                      ContinuousSpanCase::Other,
                                      ImportanceCategory::NormalPart9Snow,
                                      SustainedLiveSource::LiquidsInTanks,
                                      PanelJoint::UnprotectedHalfLap,
                                      BoardProtection::TwoThick,
                                      MembraneLath::Metal,
                                      PlasterFinish::GypsumVermiculite,
                                      CavityInsulation::RockFibre,
                                      ResilientChannels::At600,
                                      MembraneThickness::MetalLath26};

inline constexpr int MostPlies = 99;

template <class T>
bool IsSound(const T& value) {
  if constexpr (std::is_floating_point_v<T>)
    return IsStoredNumber(value);
  else if constexpr (std::is_enum_v<T>)
    return static_cast<int>(value) >= -1 && value <= std::get<T>(LastCodes);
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
