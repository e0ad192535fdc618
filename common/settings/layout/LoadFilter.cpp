#include "common/settings/layout/LoadFilter.h"

#include "common/units/Units.h"

namespace {

using enum LoadOption;

WLineOrientation Across(WLineOrientation lines) {
  if (lines == WLineOrientation::ConstantX) return WLineOrientation::ConstantY;
  return lines == WLineOrientation::ConstantY ? WLineOrientation::ConstantX : lines;
}

bool IsCombined(const WLoad& load) {
  return load.GetSourceKind() == WLoadSource::CombinedHoldDown ||
         load.GetSourceKind() == WLoadSource::CombinedHoldDownAnchored;
}

// The shear of a wall, or of one of its segments.
bool IsWallShear(const WLoad& load) {
  return load.GetSourceKind() == WLoadSource::DesignShear || load.GetSourceKind() == WLoadSource::SegmentShear;
}
bool IsSegmentForce(const WLoad& load) {
  return IsWallShear(load) || load.GetSourceKind() == WLoadSource::SegmentForce;
}

bool HasFlag(const WLoad& load, unsigned flags) {
  return (load.GetFlagBits() & flags) != 0;
}

}  // namespace

WForceGroup GetGroupOfCase(WLateralCase lateral) {
  switch (lateral) {
    case WLateralCase::SeismicSide1:
    case WLateralCase::SeismicSide0:
    case WLateralCase::GoverningSeismic: return WForceGroup::Seismic;
    case WLateralCase::None:
    case WLateralCase::Governing: return WForceGroup::Both;
    default: return WForceGroup::Wind;
  }
}

// --- what the options choose ---

WDiaphragmMode LoadFilter::GetDiaphragm() const {
  const bool rigid = IsOn(RigidDiaphragm), flexible = IsOn(FlexibleDiaphragm);
  if (rigid == flexible) return rigid ? WDiaphragmMode::Both : WDiaphragmMode::Unset;
  return rigid ? WDiaphragmMode::Rigid : WDiaphragmMode::Flexible;
}

WLateralCase LoadFilter::GetLateralCase(WLineOrientation lines) const {
  if (IsOn(Wind)) {
    if (IsOn(FromSouthWest)) return WLateralCase::WindSide1;
    if (IsOn(FromNorthEast)) return WLateralCase::WindSide0;
    if (IsOn(FromNorthWest)) return WLateralCase::FromNorthWest;
    return IsOn(FromSouthEast) ? WLateralCase::FromSouthEast : WLateralCase::None;
  }
  if (!IsOn(Seismic)) return WLateralCase::Governing;
  // From the south for lines that run north-south, from the west for the others.
  const bool side1 = lines == WLineOrientation::ConstantX ? IsOn(FromSouthWest) || IsOn(FromSouthEast)
                                                          : !IsOn(FromNorthEast) && !IsOn(FromSouthEast);
  return side1 ? WLateralCase::SeismicSide1 : WLateralCase::SeismicSide0;
}

WForceLevel LoadFilter::GetForceLevel(WForceKind kind) const {
  return kind != WForceKind::Intensity && !IsOn(DeflectionLevel) ? WForceLevel::Design : WForceLevel::Deflection;
}

// The side of the building from which the chosen corner's wind blows.
WWindSide LoadFilter::GetWindSide(WLineOrientation lines) const {
  const bool alongX = lines == WLineOrientation::ConstantY;
  const bool side1 = IsOn(FromSouthWest) || IsOn(alongX ? FromNorthWest : FromSouthEast);
  const bool side0 = IsOn(FromNorthEast) || IsOn(alongX ? FromSouthEast : FromNorthWest);
  if (side1 && side0) return WWindSide::Both;
  if (side1) return WWindSide::Side1;
  return side0 ? WWindSide::Side0 : WWindSide::None;
}

// --- tests of one attribute each ---

bool LoadFilter::ShowsKind(const WLoad& load) const {
  const bool elevation = group == LoadDisplay::Elevation;
  const WLoadType type = load.GetLoadType();
  switch (load.GetForceKind()) {
    case WForceKind::Intensity:
      if (type != WLoadType::WindShear && type != WLoadType::Seismic) return true;
      return !elevation && IsOn(OnFaces);
    case WForceKind::LineForce: return IsOn(elevation && load.GetSourceKind() == WLoadSource::None ? OnFaces : OnLines);
    case WForceKind::DragStrut: return IsOn(DragStruts);
    case WForceKind::AlongLine: return IsUSA() && elevation;
    case WForceKind::HoldDown: break;
  }
  const bool compression = load.GetMagnitude(WLoadEnd::Start) < -1e-5f;
  if (elevation && IsCombined(load)) {
    const bool any = IsOn(CombinedHolddowns) || IsOn(HolddownParts);
    return any && (!compression || IsOn(Compression));
  }
  const bool own = IsOn(IsCombined(load) ? CombinedHolddowns : HolddownParts);
  return own && (!compression || group != LoadDisplay::Plan || IsOn(Compression));
}

bool LoadFilter::ShowsType(const WLoad& load) const {
  const bool holddown = load.GetForceKind() == WForceKind::HoldDown, seismic = IsOn(Seismic);
  switch (load.GetLoadType()) {
    case WLoadType::Dead: return holddown || IsOn(Dead);
    case WLoadType::WindCladding: return !seismic && IsOn(Cladding);
    case WLoadType::WindShear: return IsOn(Wind);
    case WLoadType::WindUplift: return !seismic && (holddown || IsOn(Uplift));
    case WLoadType::Seismic: return seismic;
    case WLoadType::BuildingMass: return !holddown && seismic && IsOn(Masses);
    case WLoadType::Live: return seismic || IsOn(Dead);
    case WLoadType::None: return !filtersLoads || IsOn(Dead);
  }
  return true;
}

bool LoadFilter::ShowsLines(WLineOrientation lines) const {
  const bool northSouth = IsOn(NorthSouthLines), eastWest = IsOn(EastWestLines);
  if (group == LoadDisplay::Elevation || northSouth == eastWest) return group == LoadDisplay::Elevation || northSouth;
  return lines == (northSouth ? WLineOrientation::ConstantX : WLineOrientation::ConstantY);
}

// Low-rise loads come in two patterns, of which each direction of the wind takes one.
bool LoadFilter::ShowsPattern(WLoadPattern pattern, WLineOrientation lines) const {
  if (pattern == WLoadPattern::None) return true;
  const bool outer = pattern == WLoadPattern::A1 || pattern == WLoadPattern::B2;
  if (IsOn(LowRiseBoth) && design.IsEnvelope()) return outer;
  if (IsOn(Minimum)) return true;
  const bool northSouth = IsOn(LowRiseNorthSouth);
  const bool chosen = lines == (northSouth ? WLineOrientation::ConstantX : WLineOrientation::ConstantY);
  return chosen == outer;
}

// Full, partial and minimum loads, of wind. What a user enters acts in every case that it has no load of its own for.
bool LoadFilter::ShowsCaseSlot(const WLoad& load) const {
  if (IsSegmentForce(load) && load.GetForceKind() != WForceKind::HoldDown) return true;
  const WLoadType type = load.GetLoadType();
  const WLateralCase slot = load.GetCaseSlot();
  const bool shear = type == WLoadType::WindShear;
  const bool onLine = shear && load.GetForceKind() != WForceKind::HoldDown;
  if (group == LoadDisplay::Elevation && onLine && !HasFlag(load, WLoadFlag::GoverningWindSide)) return false;
  if (group != LoadDisplay::Plan || !(shear || type == WLoadType::WindUplift || type == WLoadType::WindCladding))
    return true;
  const bool inEveryCase = shear && slot == WLateralCase::None && load.GetOrigin() != WLoadOrigin::Generated;
  if (design.windMethod == WWindMethod::General || design.windMethod == WWindMethod::AsceGeneral) {
    const bool partial = !IsOn(Full) && IsOn(Partial) && hasPartialLoads;
    if (!partial && slot == WLateralCase::Partial) return false;
    const bool alsoPartial = inEveryCase && !load.GetForce().caseLoadMark;
    if (partial && shear && slot != WLateralCase::Partial && !alsoPartial) return false;
  }
  if (IsUSA() && !inEveryCase) return (IsOn(Minimum) && !design.HasOlderWind()) == (slot == WLateralCase::Minimum);
  return true;
}

// The lateral case that is chosen, for forces on lines and at wall ends.
bool LoadFilter::ShowsCase(const WLoad& load, WLineOrientation lines) const {
  using enum WLoadType;
  const WLoadType type = load.GetLoadType();
  const WForceKind kind = load.GetForceKind();
  const WLateralCase chosen = GetLateralCase(lines);
  const bool intensity = kind == WForceKind::Intensity, holddown = kind == WForceKind::HoldDown;
  if ((intensity || holddown) && (type == Dead || type == WindUplift)) {
    const WForceGroup own = load.GetForceGroup();
    if (own != WForceGroup::Both && own != GetGroupOfCase(chosen)) return false;
    const bool entering = group == LoadDisplay::Plan && form == Form::Generation && intensity && type == Dead;
    if (!entering && (load.GetCaseIndex() != chosen || load.GetStage() != WLoadStage::Accumulated)) return false;
  }
  const bool patterned = load.GetPattern() != WLoadPattern::None, elevation = group == LoadDisplay::Elevation;
  const bool concentrated = load.GetDistribution() == WDistribution::Point;
  if (patterned && elevation && type == WindShear && concentrated) {
    if (kind == WForceKind::LineForce && load.GetSourceKind() != WLoadSource::SegmentForce)
      return HasFlag(load, WLoadFlag::GoverningWindSide);
    if (IsUSA() && holddown) return load.GetMagnitude(WLoadEnd::Start) != 0;
  }
  const WLateralCase slot = load.GetCaseSlot();
  const bool ofOneCase = slot != WLateralCase::None && slot != WLateralCase::Minimum && slot != WLateralCase::Partial;
  return !ofOneCase || chosen == WLateralCase::None || chosen == slot || (IsWallShear(load) && !holddown);
}

bool LoadFilter::ShowsWindSide(const WLoad& load, WLineOrientation lines) const {
  using enum WLoadType;
  const WLoadType type = load.GetLoadType();
  const WForceKind kind = load.GetForceKind();
  WWindSide side = load.GetWindSide();
  const bool lineForce =
      kind == WForceKind::LineForce && (load.GetSourceKind() == WLoadSource::None || IsSegmentForce(load));
  const bool byDirection = type == WindShear || (type == WindUplift && load.GetPattern() == WLoadPattern::None) ||
                           (type == Seismic && (lineForce || kind == WForceKind::HoldDown));
  if (!byDirection) {
    if (type != WindCladding && type != WindUplift) return true;
    // The faces that the wind from the chosen corner meets.
    const bool north = load.GetFace() == WFaceIndex::North, east = load.GetFace() == WFaceIndex::East,
               south = load.GetFace() == WFaceIndex::South, west = load.GetFace() == WFaceIndex::West;
    const auto meets = [&](bool windward) {
      if (side == WWindSide::Side0) return !windward;
      return side != WWindSide::Side1 || windward;
    };
    switch (GetLateralCase(lines)) {
      case WLateralCase::WindSide1: return meets(south || west) || !(north || east || south || west);
      case WLateralCase::WindSide0: return meets(north || east) || !(north || east || south || west);
      case WLateralCase::FromSouthEast: return meets(south || east) || !(north || east || south || west);
      case WLateralCase::FromNorthWest: return meets(north || west) || !(north || east || south || west);
      default: return false;
    }
  }
  if (side == WWindSide::None) return true;
  bool reversed = face == WFaceIndex::North || face == WFaceIndex::East;  // there the windward side is side 0
  if (type == WindUplift) lines = Across(lines), reversed = false;
  if (kind == WForceKind::LineForce && load.GetSourceKind() == WLoadSource::SegmentShear) reversed = true;
  if (reversed && side != WWindSide::Both) side = side == WWindSide::Side0 ? WWindSide::Side1 : WWindSide::Side0;
  const WWindSide chosen = GetWindSide(lines);
  if (chosen == WWindSide::None) return type != Seismic;
  return chosen == WWindSide::Both || side == WWindSide::Both || side == chosen;
}

bool LoadFilter::Shows(const WLoad& load) const {
  using enum WLoadType;
  const WLoadType type = load.GetLoadType();
  const WForceKind kind = load.GetForceKind();
  // Loads on a face lie along it, across the lines that resist them.
  const bool lateral = type == WindShear || type == WindUplift || type == Seismic || type == BuildingMass;
  const WLineOrientation lines =
      kind == WForceKind::Intensity && lateral ? Across(load.GetLineOrientation()) : load.GetLineOrientation();
  if (!ShowsKind(load)) return false;

  const WDiaphragmMode chosen = GetDiaphragm(), own = load.GetDiaphragm();
  const bool anyDiaphragm = own == WDiaphragmMode::Unset || own == WDiaphragmMode::Both;
  if (!anyDiaphragm && chosen != WDiaphragmMode::Both && chosen != own) return false;
  if (!ShowsLines(lines)) return false;
  const WForceLevel level = load.GetForce().forceLevel;
  if (level != WForceLevel::None && type != None && (strict || !filtersLoads) && level != GetForceLevel(kind))
    return false;

  if (group == LoadDisplay::Plan && display.criticalOnly && form == Form::Loads && !IsOn(Governing)) {
    if (type != None && !ShowsType(load)) return false;
    if (kind == WForceKind::Intensity && type == WindShear) return false;
    if (type == WindCladding || type == WindShear) return HasFlag(load, WLoadFlag::GoverningWind | WLoadFlag::SharedA);
    if (type == Seismic) return HasFlag(load, WLoadFlag::GoverningSeismic | WLoadFlag::SharedB);
    if (kind == WForceKind::HoldDown) return load.GetMagnitude(WLoadEnd::Start) != 0;
  }
  if (group != LoadDisplay::Elevation && !ShowsPattern(load.GetPattern(), lines)) return false;
  if (IsOn(Governing)) {
    if (kind == WForceKind::Intensity) return group == LoadDisplay::Elevation && ShowsType(load);
    const bool always = kind == WForceKind::HoldDown && (type == Dead || type == WindUplift || type == BuildingMass);
    return always || HasFlag(load, WLoadFlag::GoverningAll);
  }
  if (type != None && !ShowsType(load)) return false;
  return ShowsCase(load, lines) && ShowsCaseSlot(load) && ShowsWindSide(load, lines);
}
