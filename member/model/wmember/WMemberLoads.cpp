// The loads that act on a member.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/PanelStrip.h"

namespace {

bool IsAreaLoad(const WLoad& load) {
  return load.GetDistribution() == WDistribution::Area;
}

void DeleteMatching(WLoadArray& loads, bool (*matches)(const WLoad&)) {
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (matches(*loads.GetAt(i))) loads.DeleteAt(i);
}

}  // namespace

WLoad* WMember::AddLoad(std::unique_ptr<WLoad> load) {
  load->SetOwner(this);
  return data.loads.Add(std::move(load));
}

void WMember::ClearLoads() {
  data.loads.RemoveAll();
  data.inPlaneLoads.RemoveAll();
}

WLoadArray WMember::GetAllLoads() const {
  WLoadArray all;
  for (const WLoadArray* list : {&data.loads, &data.inPlaneLoads})
    for (WLoad* load : *list) all.AddReference(load);
  return all;
}

void WMember::RemoveAreaLoads() {
  DeleteMatching(data.loads, IsAreaLoad);
  DeleteMatching(data.inPlaneLoads, IsAreaLoad);
}

bool WMember::HasAreaLoad() const {
  return std::ranges::any_of(GetAllLoads(), [](const WLoad* load) { return IsAreaLoad(*load); });
}

std::array<bool, 10> WMember::GetLoadTypesPresent(bool axialOnly) const {
  std::array<bool, 10> present{};
  for (const WLoad* load : data.loads) {
    const int type = static_cast<int>(load->GetMemberLoadType());
    if (type >= 0 && type < std::ssize(present) && (!axialOnly || load->GetShapeCode() == WLoadShape::Axial))
      present[type] = true;
  }
  return present;
}

bool WMember::HasLoadOfType(WMemberLoadType type) const {
  return std::ranges::any_of(data.loads, [&](const WLoad* load) { return load->GetMemberLoadType() == type; });
}

bool WMember::HasReplacingConcentratedLiveLoad() const {
  return std::ranges::any_of(data.loads, [](const WLoad* load) {
    return load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive && load->GetLiveStorageFlag();
  });
}

bool WMember::HasAutoEccentricityLoad() const {
  return std::ranges::any_of(data.loads, &WLoad::HasAutoEccentricity);
}

float WMember::GetLargestEccentricity() const {
  float largest = 0;
  for (const WLoad* load : data.loads)
    if (std::fabs(load->GetEccentricity()) > std::fabs(largest)) largest = load->GetEccentricity();
  return largest;
}
bool WMember::HasEccentricLoad() const {
  return std::fabs(GetLargestEccentricity()) > 0.001f;
}

void WMember::SetAxialLoadEccentricity(float eccentricity) {
  for (WLoad* load : data.loads)
    if (load->GetShapeCode() == WLoadShape::Axial) load->SetEccentricity(eccentricity);
}

void WMember::SetAxialLoadAutoFlags(bool automatic, const WGravityDesignSettings& settings) {
  for (WLoad* load : data.loads)
    if (load->GetShapeCode() == WLoadShape::Axial) load->SetAutoEccentricity(automatic);
  UpdateColumnLoads(false, settings);
}

bool WMember::UsesAutoEccentricity(const WGravityDesignSettings& settings) const {
  if (IsNearZero(settings.DefaultEccentricity) || !GetEdition().automaticEccentricity) return false;
  return data.usage == Usage::Column || data.usage == Usage::WallPanel ||
         (data.usage == Usage::WallStud && GetLoadedFace() != LoadedFace::Depth);
}

void WMember::UpdateColumnLoads(bool useSection, const WGravityDesignSettings& settings) {
  const bool automatic = UsesAutoEccentricity(settings);
  const float eccentricity = automatic ? ComputeEccentricity(useSection, settings) : 0;
  for (WLoad* load : data.loads) {
    if (load->GetShapeCode() != WLoadShape::Axial || !load->HasAutoEccentricity()) continue;
    // If the default eccentricity is 0, loads stay marked as automatically eccentric, since
    // the user may change the default back later.
    if (!IsNearZero(settings.DefaultEccentricity)) load->SetAutoEccentricity(automatic);
    load->SetEccentricity(eccentricity);
  }
}

// Returns the default eccentricity of axial loads: a share of the column's size in the direction in which lateral loads
// bend it. Returns 0 while the design may still change this size.
float WMember::ComputeEccentricity(bool useSection, const WGravityDesignSettings& settings) const {
  if (!UsesAutoEccentricity(settings)) return 0;
  // Lateral loads bend a glulam wall perpendicular to its plane. In this direction its size is the width of the
  // section, whichever face is entered as the loaded one.
  const bool acrossWidth = GetLoadedFace() == LoadedFace::Depth || IsGlulamSlab();
  const auto fixedSize = [](const WMemberData::Range& range) {
    return range.from > DefaultTolerance && AreEqual(range.from, range.to) ? range.to : 0;
  };
  float size = 0;
  if (useSection) {
    const float plies = static_cast<float>(std::max(data.product.plies, 1));
    size = acrossWidth ? GetPlyWidth() * plies : GetDepthValue();
  } else if (!acrossWidth) {
    size = fixedSize(data.depth);
  } else if (data.plies[0] == data.plies[1] && data.plies[0] != AnyPlies) {
    size = fixedSize(data.width) * static_cast<float>(data.plies[1]);
  }
  return size * settings.DefaultEccentricity;
}

bool WMember::IsFullLengthLoad(const WLoad& load) const {
  const float range = load.GetLocation(WLoadEnd::End) - load.GetLocation(WLoadEnd::Start);
  return AreEqual(range, GetTotalLength(), ToInternalLength(10, Metric, Scale::Millimetre));
}

bool WMember::IsLoadOnMember(const WLoad& load, float length) const {
  if (load.GetMemberLoadType() == WMemberLoadType::None) return false;
  if (length < 0) length = GetLength();
  const float start = load.GetStart(), end = load.GetEnd();
  const auto within = [&](float x) { return x >= -0.1f && x <= length + 0.1f; };
  switch (load.GetShapeCode()) {
    case WLoadShape::Point:
    case WLoadShape::Moment: return within(start);
    case WLoadShape::PartialLine:
    case WLoadShape::PartialArea:
    case WLoadShape::Triangular:
    case WLoadShape::Trapezoidal:
      if (load.GetMemberLoadType() == WMemberLoadType::ConcentratedLive) return true;
      return within(start) && within(end) && !AreEqual(start, end) &&
             (start < end || load.GetShapeCode() == WLoadShape::Triangular);
    default: return true;
  }
}

void WMember::SetLoadsFromExteriorSurface(bool set) {
  if (!IsCanada()) return;
  for (WLoad* load : data.loads)
    if (load->GetMemberLoadType() == WMemberLoadType::Live || load->GetMemberLoadType() == WMemberLoadType::RoofLive)
      load->SetExteriorSurface(set);
}

bool WMember::HasSpecialCaseLoads() const {
  return HasLoadOfType(WMemberLoadType::SoilDead) || HasLoadOfType(WMemberLoadType::Hydrostatic) ||
         (IsCanada() && HasLoadOfType(WMemberLoadType::StorageLiveCanada));
}

bool WMember::AllowsHalfLiveLoad() const {
  const float limit = Psf(100);
  WLoadArray live;
  for (const WLoad* load : data.loads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    if (type != WMemberLoadType::Live && type != WMemberLoadType::StorageLiveUS) continue;
    const WDistribution distribution = load->GetDistribution();
    const float width = IsSlab() ? load->GetTributaryWidth() : GetSpacing();
    if (distribution != WDistribution::Area && (distribution != WDistribution::Line || width <= 0)) {
      // Always above `limit`: ASCE 7 4.3 requires 125 psf or more.
      if (type == WMemberLoadType::StorageLiveUS) return false;
      continue;
    }
    WLoad* pressure = live.AddCopy(*load);
    pressure->SetMemberLoadType(WMemberLoadType::Live);
    const float share = distribution == WDistribution::Line ? 1 / width : 1;
    pressure->SetDistribution(WDistribution::Line);
    if (load->IsFullLength()) {  // the ends of the load may not be set yet
      pressure->SetStart(0);
      pressure->SetEnd(GetTotalLength());
    }
    pressure->SetMagnitudes(share * load->GetMagnitude(WLoadEnd::Start), share * load->GetMagnitude(WLoadEnd::End));
  }
  const auto exceeds = [&](const WLoad* load) {
    return std::max(load->GetMagnitude(WLoadEnd::Start), load->GetMagnitude(WLoadEnd::End)) > limit * 1.00001f;
  };
  return std::ranges::none_of(live.MergeOverlappingLoads(), exceeds);
}

void WMemberChoices::UpdateContinuousReactionFactor() {
  const float r = spanRatio;
  if (r > 0) areaLoadFraction = 2 * (r * r * r + 4 * r * r + 4 * r + 1) / (8 * r * (r + 1));
}

void WMember::NormaliseLoadsToUnitWidth() {
  const float strip = GetUnitWidth();
  for (WLoad* load : data.loads) {
    const WDistribution distribution = load->GetDistribution();
    const float width = load->GetTributaryWidth();
    const bool scaled = distribution == WDistribution::Line || distribution == WDistribution::Point;
    if ((!scaled && distribution != WDistribution::Area) || HasNoWidth(*this, *load)) continue;
    if (scaled && width <= 0.001f) continue;
    if (scaled) load->Scale(strip / width);
    load->SetTributaryWidth(strip);
  }
}
