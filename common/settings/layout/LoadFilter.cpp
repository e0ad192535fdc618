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

// True for the shear of a wall, or of one of its segments.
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

// --- what the user has chosen in the display options ---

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
  // True if seismic forces come from side 1: the south for lines that run
  // north-south, the west for lines that run east-west.
  const bool side1 = lines == WLineOrientation::ConstantX ? IsOn(FromSouthWest) || IsOn(FromSouthEast)
                                                          : !IsOn(FromNorthEast) && !IsOn(FromSouthEast);
  return side1 ? WLateralCase::SeismicSide1 : WLateralCase::SeismicSide0;
}

WForceLevel LoadFilter::GetForceLevel(WForceKind kind) const {
  return kind != WForceKind::Intensity && !IsOn(DeflectionLevel) ? WForceLevel::Design : WForceLevel::Deflection;
}

// Returns the side of the building from which the wind of the chosen corner blows.
WWindSide LoadFilter::GetWindSide(WLineOrientation lines) const {
  const bool alongX = lines == WLineOrientation::ConstantY;
  const bool side1 = IsOn(FromSouthWest) || IsOn(alongX ? FromNorthWest : FromSouthEast);
  const bool side0 = IsOn(FromNorthEast) || IsOn(alongX ? FromSouthEast : FromNorthWest);
  if (side1 && side0) return WWindSide::Both;
  if (side1) return WWindSide::Side1;
  return side0 ? WWindSide::Side0 : WWindSide::None;
}

// --- functions that test one attribute of a load ---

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

// True if the pattern of a low-rise load is shown. There are two patterns, one for each direction of the wind.
bool LoadFilter::ShowsPattern(WLoadPattern pattern, WLineOrientation lines) const {
  if (pattern == WLoadPattern::None) return true;
  const bool outer = pattern == WLoadPattern::A1 || pattern == WLoadPattern::B2;
  if (IsOn(LowRiseBoth) && design.IsEnvelope()) return outer;
  if (IsOn(Minimum)) return true;
  const bool northSouth = IsOn(LowRiseNorthSouth);
  const bool chosen = lines == (northSouth ? WLineOrientation::ConstantX : WLineOrientation::ConstantY);
  return chosen == outer;
}

// True if the load belongs to the chosen wind loads: in the views, the user chooses
// between full, partial and minimum loads.
bool LoadFilter::ShowsCaseSlot(const WLoad& load) const {
  const WLoadType type = load.GetLoadType();
  const bool isShear = type == WLoadType::WindShear, isHolddown = load.GetForceKind() == WForceKind::HoldDown;
  if (IsSegmentForce(load) && !isHolddown) return true;
  if (group == LoadDisplay::Elevation) return !isShear || isHolddown || HasFlag(load, WLoadFlag::GoverningWindSide);
  const bool isWind = isShear || type == WLoadType::WindUplift || type == WLoadType::WindCladding;
  if (group != LoadDisplay::Plan || !isWind) return true;

  // Wind loads that the user has entered without a load case act in every case for
  // which the user has entered no other load.
  const bool inEveryCase =
      isShear && load.GetCaseSlot() == WLateralCase::None && load.GetOrigin() != WLoadOrigin::Generated;
  if (!ShowsFullOrPartial(load, inEveryCase)) return false;
  if (!IsUSA() || inEveryCase) return true;
  const bool showsMinimum = IsOn(Minimum) && !design.HasOlderWind();
  return showsMinimum == (load.GetCaseSlot() == WLateralCase::Minimum);
}

bool LoadFilter::ShowsFullOrPartial(const WLoad& load, bool inEveryCase) const {
  if (design.windMethod != WWindMethod::General && design.windMethod != WWindMethod::AsceGeneral) return true;
  const bool isPartial = load.GetCaseSlot() == WLateralCase::Partial;
  const bool showsPartial = !IsOn(Full) && IsOn(Partial) && hasPartialLoads;
  if (!showsPartial) return !isPartial;
  const bool standsForPartial = inEveryCase && !load.GetForce().caseLoadMark;
  return isPartial || standsForPartial || load.GetLoadType() != WLoadType::WindShear;
}

// True if the load belongs to the chosen lateral case. Used for forces on lines and at wall ends.
bool LoadFilter::ShowsCase(const WLoad& load, WLineOrientation lines) const {
  const WLoadType type = load.GetLoadType();
  const WForceKind kind = load.GetForceKind();
  const WLateralCase chosen = GetLateralCase(lines);
  const bool isHolddown = kind == WForceKind::HoldDown;
  const bool isVertical = type == WLoadType::Dead || type == WLoadType::WindUplift;
  if (isVertical && (kind == WForceKind::Intensity || isHolddown) && !ShowsVerticalLoad(load, chosen)) return false;

  const bool isLowRiseForce = load.GetPattern() != WLoadPattern::None && type == WLoadType::WindShear &&
                              load.GetDistribution() == WDistribution::Point;
  if (isLowRiseForce && group == LoadDisplay::Elevation) {
    if (kind == WForceKind::LineForce && load.GetSourceKind() != WLoadSource::SegmentForce)
      return HasFlag(load, WLoadFlag::GoverningWindSide);
    if (IsUSA() && isHolddown) return load.GetMagnitude(WLoadEnd::Start) != 0;
  }
  const WLateralCase slot = load.GetCaseSlot();
  const bool isOfOneCase = slot != WLateralCase::None && slot != WLateralCase::Minimum && slot != WLateralCase::Partial;
  return !isOfOneCase || chosen == WLateralCase::None || chosen == slot || (IsWallShear(load) && !isHolddown);
}

// True if the dead load or uplift is shown. For each lateral case, these loads are added up from
// storey to storey, and the views show the sums for the chosen case. In the form for entering dead
// loads, the plan shows the entered loads instead.
bool LoadFilter::ShowsVerticalLoad(const WLoad& load, WLateralCase chosen) const {
  const WForceGroup own = load.GetForceGroup();
  if (own != WForceGroup::Both && own != GetGroupOfCase(chosen)) return false;
  const bool isBeingEntered = group == LoadDisplay::Plan && form == Form::Generation &&
                              load.GetForceKind() == WForceKind::Intensity && load.GetLoadType() == WLoadType::Dead;
  return isBeingEntered || (load.GetCaseIndex() == chosen && load.GetStage() == WLoadStage::Accumulated);
}

bool LoadFilter::ShowsWindSide(const WLoad& load, WLineOrientation lines) const {
  using enum WLoadType;
  const WLoadType type = load.GetLoadType();
  const WForceKind kind = load.GetForceKind();
  const bool isLineForce =
      kind == WForceKind::LineForce && (load.GetSourceKind() == WLoadSource::None || IsSegmentForce(load));
  const bool actsAlongLine = type == WindShear || (type == WindUplift && load.GetPattern() == WLoadPattern::None) ||
                             (type == Seismic && (isLineForce || kind == WForceKind::HoldDown));
  if (actsAlongLine) return ShowsDirection(load, lines);
  return (type != WindCladding && type != WindUplift) || ShowsFace(load, GetLateralCase(lines));
}

// True if the load is shown on its face of the building. Wind from the chosen corner acts on two faces, which show
// their windward loads. The two other faces show leeward loads.
bool LoadFilter::ShowsFace(const WLoad& load, WLateralCase chosen) const {
  using enum WFaceIndex;
  const WFaceIndex own = load.GetFace();
  bool isWindward = false;
  switch (chosen) {
    case WLateralCase::WindSide1: isWindward = own == South || own == West; break;
    case WLateralCase::WindSide0: isWindward = own == North || own == East; break;
    case WLateralCase::FromSouthEast: isWindward = own == South || own == East; break;
    case WLateralCase::FromNorthWest: isWindward = own == North || own == West; break;
    default: return false;
  }
  if (own == None) return true;
  if (load.GetWindSide() == WWindSide::Side0) return !isWindward;
  return load.GetWindSide() != WWindSide::Side1 || isWindward;
}

bool LoadFilter::ShowsDirection(const WLoad& load, WLineOrientation lines) const {
  const WLoadType type = load.GetLoadType();
  WWindSide side = load.GetWindSide();
  if (side == WWindSide::None) return true;
  // A load on a face has side 1 if it is windward, but wind has side 1 if it blows towards north or east. On the north
  // and east faces, windward loads therefore belong to wind of side 0.
  bool isReversed = face == WFaceIndex::North || face == WFaceIndex::East;
  if (type == WLoadType::WindUplift) lines = Across(lines), isReversed = false;
  if (load.GetForceKind() == WForceKind::LineForce && load.GetSourceKind() == WLoadSource::SegmentShear)
    isReversed = true;
  if (isReversed && side != WWindSide::Both) side = side == WWindSide::Side0 ? WWindSide::Side1 : WWindSide::Side0;
  const WWindSide chosen = GetWindSide(lines);
  if (chosen == WWindSide::None) return type != WLoadType::Seismic;
  return chosen == WWindSide::Both || side == WWindSide::Both || side == chosen;
}

bool LoadFilter::Shows(const WLoad& load) const {
  using enum WLoadType;
  const WLoadType type = load.GetLoadType();
  const WForceKind kind = load.GetForceKind();
  const bool lateral = type == WindShear || type == WindUplift || type == Seismic || type == BuildingMass;
  // The direction of the shear lines that resist the load. A lateral load on a face is resisted
  // by shear lines perpendicular to this face.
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
