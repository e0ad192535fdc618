#include "member/records/FromRecords.h"

#include <algorithm>

#include "common/errors/MError.h"
#include "common/materials/RecordNumbers.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/Membrane.h"
#include "member/model/MissingMaterial.h"
#include "member/model/WSupportingMember.h"
#include "member/records/DesignGroupValues.h"
#include "member/texts/SizeTexts.h"
#include "platform/core/Text.h"

namespace {

constexpr float given = 0.001f;

void SetSizes(WMember& member, const DesignGroupRecord& group, bool foundSize) {
  member.data.width = {group.widthFrom, group.widthTo};
  member.data.depth = {group.depthFrom, group.depthTo};
  const auto fixed = [](float from, float to) { return to > given && AreEqual(from, to, given) ? to : 0; };
  const float width = foundSize ? group.width : fixed(group.widthFrom, group.widthTo);
  const float depth = foundSize ? group.depth : fixed(group.depthFrom, group.depthTo);
  const SizeForm form = IsSteelBeam(member) && !foundSize ? SizeForm::SteelMetric : SizeForm::Actual;
  if (width > given)
    member.SetWidth(width, form);
  else
    member.ClearWidth();
  if (depth > given)
    member.SetDepth(depth, form);
  else
    member.ClearSection();
}

void SetCriteria(WMember& member, const DesignGroupRecord& group) {
  WMemberData& data = member.data;
  const bool builtUp = group.builtUp || (member.GetMaterial() && member.GetMaterial()->multiPly);
  const auto pliesOf = [](int plies) { return plies < 0 || plies == NoSlot ? AnyPlies : plies; };
  const bool pliesFixed = builtUp && group.pliesFrom > 0 && group.pliesFrom == group.pliesTo;
  data.product.plies = pliesFixed ? group.pliesFrom : group.plies;
  data.plies = {pliesOf(group.pliesFrom), pliesOf(group.pliesTo)};
  data.nonEdgeBonded = group.nonEdgeBonded;
  data.wane = group.wane;
  data.dryService[0] = group.dryService;
  data.treatment = group.treatment;
  data.incised = group.incised;
  data.fireRetardantFactor = group.fireRetardantFactor;
  data.useFireRetardantFactor = IsUSA() && group.fireRetardantFactor > 0 && !AreEqual(group.fireRetardantFactor, 1);
  data.loadSharing = group.loadSharing;
  data.option1 = group.designed;
  data.builtUpFastener = builtUp ? group.builtUpFastener : BuiltUpFastener::NoPlies;
  data.liveDeflectionLimit = group.liveLimit;
  data.totalDeflectionLimit = group.totalLimit;
  // Canada: records in older files have no limit for permanent deflection. The member then keeps the usual one.
  if (group.permanentLimit > 0 || IsUSA()) data.permanentDeflectionLimit = group.permanentLimit;
  data.customSize = group.customSize;
  data.sheathedBothSides = group.sheathedBothSides;
  data.liveLoadsAreConstruction = group.liveLoadsAreConstruction;
  data.roofLiveLoadsAreConstruction = group.roofLiveLoadsAreConstruction;
  data.outerLayerOrientation = group.panelOrientation;
}

// Sets the fire design of a member. Joists and studs only get one in the US, and only with `framingBurns`. Without it
// they are members of a plan, whose records may have other values in the places of the fire design.
void SetFire(WMember& member, const DesignGroupRecord& group, bool framingBurns) {
  auto& fire = member.data.fireDesign;
  const bool designed = !IsFramingGroup(group.kind) || (IsUSA() && framingBurns);
  fire.exposedSides = designed ? group.fireExposure : 0;
  fire.requiredMinutes = designed ? group.fireDuration : 0;
  fire.achievedMinutes = designed ? group.fireResistance : 0;
  SetProtection(fire, group.fireProtection);
  member.UpdateFireSides();
}

void SetLoads(WMember& member, std::span<const LOAD> loads, const RecordOptions& options) {
  member.data.loads.RemoveAll();
  for (size_t i = 0; i < loads.size(); ++i) {
    WLoad* load = member.AddLoad(std::make_unique<WLoad>(loads[i]));
    if (options.namedLoads) {
      const std::string name = loads[i].name.empty() ? "Load" : loads[i].name;
      load->SetName(Format("%d_", i + 1) + name);
    }
  }
}

void SetBeam(WMember& member, const DesignGroupRecord& group) {
  WBeamData& beam = *member.beam;
  beam.beamOrder = group.loadTransfer;
  beam.topLateralSupport = group.supportTop;
  beam.bottomLateralSupport = group.supportBottom;
  beam.beamOption = group.beamOption;
  member.SetEndNotches(group.notchDepth, group.notchLength, group.notchEnds, group.notchKind);
  member.SetTaperedNotches(group.taperedNotches);
}

void SetIJoist(WMember& member, const DesignGroupRecord& group) {
  const DesignGroupRecord::IJoist& data = *group.iJoist;
  WIJoist& product = member.iJoist;
  product.header = group.loadSharing == LoadSharing::JoistHeader;
  product.loadSharing = member.joist && !product.header && group.loadSharing != LoadSharing::None;
  product.webStiffeners = data.webStiffeners;
  product.reinforcement.kind = data.reinforcement;
  product.bearingLengths[0] = ToInternalLength(data.exteriorBearing, Metric, Scale::Millimetre);
  product.bearingLengths[1] = ToInternalLength(data.interiorBearing, Metric, Scale::Millimetre);
  product.floorName = member.HasOwnFloor() ? "" : group.floorName;
  if (!member.HasOwnFloor() || data.subfloorThickness <= 0) return;
  product.ownFloor.subfloor.thickness = data.subfloorThickness;
  product.ownFloor.subfloor.fastening = data.subfloorFastening;
}

void SetSheathing(WSSheathing& sheathing, const DesignGroupRecord& group) {
  sheathing.kind = group.sheathingKind;
  sheathing.SetThicknessIndex(group.sheathingThickness);
  sheathing.attachment = group.sheathingAttachment;
  if (group.composite) {
    sheathing.compositeAction = group.composite->action;
    if (IsUSA()) sheathing.plies = group.composite->plies;
    sheathing.structural1 = group.composite->structural1;
  } else if (group.sheathingAttachment != PanelAttachment::NailedAndGlued) {
    sheathing.compositeAction = 0;
  }
}

void SetJoist(WJoistData& joist, const DesignGroupRecord& group) {
  joist.spacing = group.spacing;
  if (IsCanada() || group.composite) SetSheathing(joist.sheathing, group);
  if (!IsCanada()) return;
  if (group.floor) joist.floorConstruction = group.floor->construction;
  joist.floorTopping = group.topping;
  joist.overlayKind = group.overlayKind;
  joist.overlayThicknessIndex = group.overlayThickness;
  if (group.panelWidth > 0) joist.panelWidth = group.panelWidth;  // old files have no panel width
  joist.toppingThickness = group.toppingThickness;
  joist.lateralBracing = group.lateralBracing;
  joist.gypsumCeiling = group.gypsumCeiling;
  joist.multiSpanFixity = group.multiSpanFixity;
}

void SetColumn(WMember& member, const BEAM& record, const DesignGroupRecord& group) {
  WColumnData& column = *member.column;
  column.endConditions = record.endConditions;
  column.loadedFace = record.loadedFace;
  column.widthLateralSupport = group.supportB;
  column.depthLateralSupport = group.supportD;
  column.widthLengthFactor = group.lengthFactorB;
  column.depthLengthFactor = group.lengthFactorD;
  if (member.stud) member.stud->spacing = group.spacing;
}

// Sets the bearing length of an I-joist as the user has entered it, but no longer than
// the length that the member below allows.
void SetIJoistBearing(WSupportingMember& at, const WIJoist& joist, bool atEnd) {
  const float entered = joist.bearingLengths[atEnd ? 0 : 1], available = at.support.bearingLength;
  if (entered > 0) at.SetBearingLength(available > 0 ? std::min(entered, available) : entered);
  at.support.webStiffeners = joist.webStiffeners;
}

// Returns the service conditions and the treatment of a supporting member. In the US, incising doesn't reduce the
// strength perpendicular to the grain, on which a load bears on a beam or plate. It only counts for a supporting
// column, on which the load bears parallel to the grain.
WSupportService GetServiceOf(const DesignGroupRecord& group) {
  const bool retardant = IsUSA() || group.treatment == Treatment::FireRetardant;
  return {
      .dry = group.dryService,
      .incised = IsUSA() ? group.incised && group.kind == Usage::Column : group.treatment == Treatment::Preservative,
      .fireRetardantFactor = retardant && group.fireRetardantFactor > 0 ? group.fireRetardantFactor : 1};
}

void SetSupports(WMember& member, const DesignGroupRecord& group, const FindSupportRecord& find) {
  member.CreateSupportingMembers();
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    WSupportingMember* at = member.GetSupportAt(i);
    if (!at) continue;
    // A stud stands on a plate of the same design group, which is as wide as the stud.
    const auto below = member.IsWallStud() ? std::optional(SupportingRecord{&group, 0}) : find ? find(i) : std::nullopt;
    if (below && below->group && below->group->kind != Usage::WallPanel)
      SetFromSupportEntry(*at, member, *below);
    else if (member.IsColumnLike())
      at->SetBearingLength(BearingLength::SupportWidth);
    if (group.iJoist) SetIJoistBearing(*at, member.iJoist, member.IsEndSupport(i));
  }
}

}  // namespace

void SetWoodByNumber(WMember& member, const DesignGroupRecord& group) {
  const int species = group.species, grade = group.grade;
  const MaterialEntry* file = member.GetMaterial() ? GetMaterialData().OpenDatabaseFile(group.databaseFile) : nullptr;
  const int speciesPosition = file ? FindRecordPosition(*file, species) : -1;
  const SpeciesEntry* speciesRecord = file ? GetSpeciesRecord(*file, speciesPosition) : nullptr;
  if (species == NoSlot || !speciesRecord) return member.data.product.ResetSpecies();
  member.SetSpecies(speciesRecord->name);
  const GradeEntry* gradeRecord = GetGradeRecord(*file, speciesPosition, GetGradePosition(*file, species, grade));
  if (grade == NoSlot || !gradeRecord) return member.data.product.ResetGrade();
  member.SetGrade(gradeRecord->name);
}

void SetFromRecord(WMember& member, const BEAM& record, const DesignGroupRecord& group,
                   const WGravityDesignSettings& gravity, const FindSupportRecord& findSupport,
                   std::optional<std::span<const LOAD>> loads, MErrorArray& log, const RecordOptions& options) {
  WMemberData& data = member.data;
  data.databaseType = MapUsageToDatabaseType(group.kind);
  if (!member.SetMaterial(group.materialName))
    log.LogErrorText(ErrorCode::DatabaseNotActive, DescribeMissingMaterial(group.materialName, group.databaseFile));
  member.SetUsage(group.kind);
  SetWoodByNumber(member, group);
  SetSizes(member, group, options.foundSize);
  SetCriteria(member, group);
  SetFire(member, group, options.framingBurns);

  data.description = record.name;
  data.slopeAngle = record.slopeAngle;
  // Old records have an angle of 90 degrees for a glulam deck that lies flat. The design expects
  // no angle for such a deck, so it becomes 0.
  data.orientationAngle = member.IsGlulamSlab() && AreEqual(record.orientationAngle, 90) ? 0 : record.orientationAngle;
  member.results.groupName = group.name;
  member.results.designMode = !group.designFailed;
  if (member.IsMaterialOptionOn(gravity)) data.creepShare = group.creepShare;
  member.BuildSupportList(record.locations, record.spanCount, record.cantilevers);

  if (loads) SetLoads(member, *loads, options);
  if (member.beam) SetBeam(member, group);
  if (member.joist) SetJoist(*member.joist, group);
  if (group.iJoist) SetIJoist(member, group);
  if (member.column) SetColumn(member, record, group);
  if (member.IsColumnLike()) member.SetAxialLoadEccentricity(record.eccentricity);
  if (member.IsColumnLike() && !options.keepsEccentricity) member.SetAxialLoadAutoFlags(false, gravity);
  SetSupports(member, group, findSupport);
}

void SetFromProjectRecord(WMember& member, const ProjectConditions& project) {
  member.data.temperature = project.temperature;
  member.data.importanceCategory = project.importance;
  member.data.liveStorageKind = project.liveStorage;
}

void SetFromSupportEntry(WSupportingMember& support, const WMember& supported, const SupportingRecord& below) {
  const DesignGroupRecord& group = *below.group;
  const bool onBeam = group.kind == Usage::Beam || group.kind == Usage::RoofBeam,
             onColumn = group.kind == Usage::Column;
  const bool onWall = group.kind == Usage::WallStud || group.kind == Usage::WallPanel;
  if (onBeam)
    support.SetSupportType(SupportType::Beam);
  else if (onWall)
    support.SetSupportType(SupportType::Wall);
  else if (onColumn)
    support.SetSupportType(SupportType::Column);
  support.data.databaseType = MapUsageToDatabaseType(group.kind);
  support.SetMaterial(group.materialName);
  SetWoodByNumber(support, group);
  // The strength of a sawn column depends on its whole section, also if the beam bears only on a part of it.
  if (onColumn && !group.builtUp && support.GetMaterialType() == MaterialType::Sawn && below.width > 0 &&
      below.depth > 0) {
    const auto [least, greatest] = std::minmax({std::max(below.width, below.loadLength), below.depth});
    support.SetWidth(least, SizeForm::Actual);
    support.SetDepth(greatest, SizeForm::Actual);
  }

  // Returns the size that the design group prescribes. Returns Unknown if it allows a
  // range, or if the size is that of one ply.
  const auto fixed = [&](float from, float to) {
    return !group.builtUp && from > DefaultTolerance && AreEqual(from, to) ? from : BearingLength::Unknown;
  };
  const float width = below.width > 0 ? below.width : fixed(group.widthFrom, group.widthTo);
  const float depth = below.depth > 0 ? below.depth : fixed(group.depthFrom, group.depthTo);
  auto& data = support.support;
  data.bearingWidth = data.pointLoadBearingWidth = SameWidthAsMember;
  data.pointLoadBearingLength = supported.IsWallStud() ? BearingLength::PointContinuous
                                : supported.IsColumn() ? BearingLength::PointSame
                                                       : BearingLength::PointHalf;
  if (supported.IsColumnLike()) {
    data.sameAsWallStud = supported.IsWallStud();
    if (supported.IsColumn() && onColumn) support.SetSupportType(SupportType::OtherNonWood);
    const bool depthAlong = supported.IsColumn() && onBeam && below.depthAlongBeam;
    support.SetBearingLength(depthAlong ? BearingLength::SupportDepth : BearingLength::SupportWidth);
    if (supported.IsColumn() && onBeam && below.width > 0) data.bearingWidth = below.width;
    const WLowerSupport lower =
        supported.IsColumn() && onBeam ? below.lower.value_or(WLowerSupport()) : WLowerSupport();
    if (lower.length > 0) data.pointLoadBearingLength = lower.length;
    // O86 6.5.6.3 has a check for a beam that is compressed between a column on top of it and its own support. It only
    // applies if that support is near the column, and here it isn't.
    if (IsCanada() && supported.IsColumn() && onBeam && below.depth > 0 && !below.lower)
      data.pointLoadBearingLength = BearingLength::PointNone;
    if (lower.width > 0) data.pointLoadBearingWidth = lower.width;
  } else {
    const bool joist = supported.IsJoist();
    support.SetBearingLength(onBeam || (onColumn && !joist) ? width : onWall && joist ? depth : BearingLength::Unknown);
    if (!joist && onColumn) data.bearingWidth = depth;
    // Canada: a beam that is compressed from above and from below is checked with the mean of two bearing lengths, that
    // of the column below and that of the loads above. Usually the length above is assumed to be half of the length
    // below (PointHalf), which gives a mean of 3/4 of the column's width. Here several beams share the column, and this
    // one bears on only a part of its width. But the loads above bear on all these beams together, as on a single beam.
    // So the length above is set such that the mean is still 3/4 of the column's width.
    if (IsCanada() && below.loadLength > width && width > 0)
      data.pointLoadBearingLength = 1.5f * below.loadLength - width;
  }
  data.lower = onBeam && !supported.IsColumnLike() && !supported.IsSlab() ? below.lower : std::nullopt;
  data.service.reset();
  const WSupportService service = GetServiceOf(group);
  if (support.IsDesignableSupport() && !support.IsSteel() && service != GetServiceOf(supported)) data.service = service;
  data.bearingAtEnd = below.bearingAtEnd;
  data.laterallySupported = true;
}
