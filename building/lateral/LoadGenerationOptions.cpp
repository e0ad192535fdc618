#include "building/lateral/LoadGenerationOptions.h"

#include <algorithm>

#include "building/lateral/ForceCase.h"
#include "common/edition/LayoutFeatures.h"
#include "common/loads/WLoad.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "platform/core/Archive.h"

namespace {
template <size_t Size>
void SerializeBytes(CArchive& archive, std::array<bool, Size>& switches, size_t count = Size) {
  for (size_t i = 0; i < count; ++i) archive.As<uint8_t>(switches[i]);
}
// True if the file also stores live loads as a seventh kind, which only ProgramId::Pavrel generates.
bool HasSeventhKind(const CArchive& archive) {
  return GetFileProgram(archive) == ProgramId::Pavrel;
}
bool IsKind(int kind) {
  return kind >= 0 && kind < 7;
}
bool AreSame(const std::array<float, 7>& a, const std::array<float, 7>& b) {
  return std::equal(a.begin(), a.end(), b.begin(), [](float x, float y) { return AreEqual(x, y); });
}
}  // namespace

WLoadGenerationOptions::WLoadGenerationOptions(const BuildingDefaults::Gravity& defaults)
    : gravityIntensities{defaults.floor, defaults.exteriorWall, defaults.interiorWall, defaults.ceiling,
                         defaults.roof,  defaults.snow,         defaults.floorLive},
      wallWindLength(defaults.area) {
  gravityKinds[static_cast<size_t>(GravityKind::Snow)] = IsCanada();
}

bool WLoadGenerationOptions::AnyGravityKind() const {
  return std::any_of(gravityKinds.begin(), gravityKinds.begin() + static_cast<int>(GravityKind::Snow),
                     [](bool on) { return on; });
}

bool WLoadGenerationOptions::operator==(const WLoadGenerationOptions& other) const {
  return distribution == other.distribution && AreEqual(wallWindLength, other.wallWindLength) &&
         surfaces == other.surfaces && gravityKinds == other.gravityKinds &&
         AreSame(gravityIntensities, other.gravityIntensities);
}

void WLoadGenerationOptions::SerializeOptions(CArchive& archive) {
  const bool seventh = HasSeventhKind(archive);
  archive.As<int32_t>(distribution);
  if (seventh) archive& wallWindLength;
  SerializeBytes(archive, surfaces);
  const size_t kinds = seventh ? 7 : 6;
  SerializeBytes(archive, gravityKinds, kinds);
  for (size_t i = 0; i < kinds; ++i) archive& gravityIntensities[i];
  if (archive.IsLoading() && !GetLayoutFeatures().seventhLoadKind) gravityKinds.back() = false;
}

WLoadGenerationPreferences::WLoadGenerationPreferences(const BuildingDefaults::Gravity& defaults, bool all)
    : WLoadGenerationOptions(defaults) {
  SetAll(all);
}

bool WLoadGenerationPreferences::IsKindSelected(WLoadType kind) const {
  return IsKind(static_cast<int>(kind)) && kinds[static_cast<size_t>(kind)];
}

void WLoadGenerationPreferences::SelectKind(WLoadType kind, bool on) {
  kinds.at(static_cast<size_t>(kind)) = on;
}

bool WLoadGenerationPreferences::IsSelected(WLoadType kind, int level, int face, WWindSide side) const {
  if (level < GetFirstLevel() || level > GetLastLevel() || !IsKindSelected(kind)) return false;
  if (face == AnyDirection) return true;
  if (directionSelector == 0) return axisSelector == 0 || face % 2 == (axisSelector == 1 ? 1 : 0);
  // Selects loads just as WLoadGenerationHistory marks them, so that generating
  // again replaces exactly the earlier loads.
  const int windward = directionSelector - 1, leeward = (windward + 2) % 4;
  const bool first = axisSelector != 2, second = axisSelector != 1, bothSides = kind == WLoadType::WindCladding;
  const bool side0 = (first && face == windward) || (bothSides && second && face == leeward);
  const bool side1 = (second && face == (bothSides ? windward : leeward)) || (bothSides && first && face == leeward);
  switch (side) {
    case WWindSide::Side0: return side0;
    case WWindSide::Side1: return side1;
    case WWindSide::Any: return side0 || side1;
    default: return false;
  }
}

bool WLoadGenerationPreferences::AnySelected() const {
  return AnySurface() && std::any_of(kinds.begin(), kinds.end(), [](bool on) { return on; });
}

void WLoadGenerationPreferences::SetAll(bool on) {
  surfaces.fill(on);
  kinds.fill(on);
}

bool WLoadGenerationPreferences::SelectsLoad(const WLoad& load, const WindSurface* surface) const {
  if (surface && load.GetLoadType() == WLoadType::WindShear && !IsSurfaceSelected(*surface)) return false;
  if (load.GetLoadType() == WLoadType::Seismic && IsKindSelected(WLoadType::Seismic)) {
    const bool ofOtherDirection = (joistFilter == 0 || joistFilter == 1) && joistFilter != GetDirection(load.GetFace());
    return !ofOtherDirection && load.GetLevel() >= GetFirstLevel() && load.GetLevel() <= GetLastLevel();
  }
  return IsSelected(load.GetLoadType(), load.GetLevel(), static_cast<int>(load.GetFace()), load.GetWindSide());
}

bool WLoadGenerationPreferences::operator==(const WLoadGenerationPreferences& other) const {
  return WLoadGenerationOptions::operator==(other) && kinds == other.kinds &&
         GetFirstLevel() == other.GetFirstLevel() && GetLastLevel() == other.GetLastLevel() &&
         directionSelector == other.directionSelector && axisSelector == other.axisSelector &&
         simpleRoofLoads == other.simpleRoofLoads && keepGravityLoads == other.keepGravityLoads &&
         wallSelfWeightOnWalls == other.wallSelfWeightOnWalls && wallLineDeadLoads == other.wallLineDeadLoads &&
         excludesCoveredRoofs == other.excludesCoveredRoofs && hipEndsModelled == other.hipEndsModelled &&
         worstSlopes == other.worstSlopes;
}

const CRuntimeClass& WLoadGenerationPreferences::Class() {
  static const CRuntimeClass& known = RegisterClass({"WLoadGenerationPreferences", 3, &CObject::Class(), nullptr});
  return known;
}

void WLoadGenerationPreferences::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  SerializeOptions(archive);
  SerializeBytes(archive, kinds, HasSeventhKind(archive) ? 7 : 6);
  if (archive.IsLoading() && !GetLayoutFeatures().seventhLoadKind) kinds.back() = false;
  archive& levels[0] & levels[1] & directionSelector& axisSelector;
  archive.As<int32_t>(simpleRoofLoads);
  if (schema >= 1) archive.As<int32_t>(excludesCoveredRoofs);
  bool reserved = false;
  if (schema >= 2) archive.As<int32_t>(reserved);
  if (schema >= 3) {
    archive.As<int32_t>(wallSelfWeightOnWalls);
    archive.As<int32_t>(wallLineDeadLoads);
  }
}

WLoadGenerationHistory::WLoadGenerationHistory() {
  SetAll(false);
}

WLoadGenerationHistory::WLoadGenerationHistory(const WLoadGenerationPreferences& preferences)
    : WLoadGenerationOptions(preferences) {
  constexpr int Cladding = static_cast<int>(WLoadType::WindCladding), Shear = static_cast<int>(WLoadType::WindShear),
                Uplift = static_cast<int>(WLoadType::WindUplift);
  const int first = std::max(preferences.GetFirstLevel(), 1), last = std::min(preferences.GetLastLevel(), Levels);
  const auto mark = [&](int kind, int level, int face, int side) {
    if (preferences.IsKindSelected(static_cast<WLoadType>(kind))) At(kind, level - 1, face, side) = true;
  };
  const bool eastWest = preferences.axisSelector != 2, northSouth = preferences.axisSelector != 1;
  for (int level = first; level <= last; ++level) {
    if (preferences.directionSelector == 0) {
      for (int kind : {Cladding, Shear, Uplift})
        for (int face = 0; face < Faces; ++face)
          for (int side = 0; side < Sides; ++side)
            if (face % 2 == 1 ? eastWest : northSouth) mark(kind, level, face, side);
      continue;
    }
    const int windward = preferences.directionSelector - 1, leeward = (windward + 2) % 4;
    if (eastWest) {
      for (int kind : {Shear, Uplift}) mark(kind, level, windward, 0);
      mark(Cladding, level, leeward, 1);
      mark(Cladding, level, windward, 0);
    }
    if (northSouth) {
      for (int kind : {Shear, Uplift}) mark(kind, level, leeward, 1);
      mark(Cladding, level, windward, 1);
      mark(Cladding, level, leeward, 0);
    }
  }
}

bool WLoadGenerationHistory::IsKindSelected(WLoadType kind) const {
  if (!IsKind(static_cast<int>(kind))) return false;
  const auto from = marks_.begin() + static_cast<int>(kind) * Levels * Faces * Sides;
  return std::any_of(from, from + Levels * Faces * Sides, [](bool on) { return on; });
}

bool WLoadGenerationHistory::IsSelected(WLoadType kind, int level, int face, WWindSide side) const {
  const int index = static_cast<int>(kind);
  if (!IsKind(index) || level < 1 || level >= Levels) return false;
  if (face == AnyDirection) {
    for (int i = 0; i < Faces; ++i)
      if (At(index, level - 1, i, 0) || At(index, level - 1, i, 1)) return true;
    return false;
  }
  if (face < 0 || face >= Faces) return false;
  const bool side0 = At(index, level - 1, face, 0), side1 = At(index, level - 1, face, 1);
  switch (side) {
    case WWindSide::Side0: return side0;
    case WWindSide::Side1: return side1;
    case WWindSide::Any: return side0 || side1;
    case WWindSide::Both: return side0 && side1;
    default: return false;
  }
}

void WLoadGenerationHistory::SelectKind(WLoadType kind, bool on) {
  if (!IsKind(static_cast<int>(kind))) return;
  const auto from = marks_.begin() + static_cast<int>(kind) * Levels * Faces * Sides;
  std::fill(from, from + Levels * Faces * Sides, on);
}

bool WLoadGenerationHistory::AnySelected() const {
  return std::any_of(marks_.begin(), marks_.end(), [](bool on) { return on; });
}

void WLoadGenerationHistory::SetAll(bool on) {
  surfaces.fill(on);
  marks_.fill(on);
}

void WLoadGenerationHistory::Add(const WLoadGenerationHistory& other) {
  for (size_t i = 0; i < surfaces.size(); ++i) surfaces[i] = surfaces[i] || other.surfaces[i];
  for (size_t i = 0; i < marks_.size(); ++i) marks_[i] = marks_[i] || other.marks_[i];
}

bool WLoadGenerationHistory::operator==(const WLoadGenerationHistory& other) const {
  return WLoadGenerationOptions::operator==(other) && marks_ == other.marks_;
}

const CRuntimeClass& WLoadGenerationHistory::Class() {
  static const CRuntimeClass& known = RegisterClass({"WLoadGenerationHistory", 2, &CObject::Class(), nullptr});
  return known;
}

void WLoadGenerationHistory::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  SerializeOptions(archive);
  if (schema >= 2) {
    SerializeBytes(archive, marks_, HasSeventhKind(archive) ? marks_.size() : marks_.size() / 7 * 6);
    return;
  }
  marks_.fill(false);
  std::array<bool, 336> dropped{};  // older files mark loads in another way: not used
  SerializeBytes(archive, dropped, schema == 0 ? 240 : 336);
}
