#include "member/records/PackedRecords.h"

#include <algorithm>
#include <cmath>

#include "common/units/Units.h"
#include "member/model/joist/WSSheathing.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/results/MemberDesignData.h"
#include "platform/core/Errors.h"

namespace {

// The record of a load in a plan contains the number of gridpoints at which the load lies, such as 1 for a point load.
// If the user entered a point load as a uniform load, the record contains this number in place of the 1.
constexpr int enteredAsUniform = 99;
constexpr int iJoistGroup = 1111;  // marks a group of I-joists, in the place of its fire exposure
// Says that a record has values for composite action; other programs leave these bytes as they are.
constexpr int compositeMark = 2222;
constexpr int unlimitedFire = 65535;  // seconds, stored for an unlimited fire resistance
constexpr int oldWidthCode = 8995;    // an older code for LoadedFace::Width
// Offset of the place for a list of the member's loads. Files have no such list, so this program stores NoSlot there.
constexpr size_t loadList = 94;

void Refuse(const char* what) {
  throw ArchiveError(ArchiveError::Cause::BadValue, what);
}

template <size_t count>
void Points(PackedFields& fields, size_t place, std::array<GRIDPOINT, count>& points) {
  for (size_t i = 0; i < count; ++i) {
    fields.U16(place + 2 * i, points[i].northSouth);
    fields.U16(place + 2 * (count + i), points[i].eastWest);
  }
}

void Exchange(PackedFields& fields, LOAD& load) {
  fields.Text(0, load.name);
  fields.U16(16, load.distribution);
  fields.U16(18, load.loadType);
  fields.I16(20, load.patterned);
  fields.F32(22, load.startMagnitude);
  fields.F32(26, load.endMagnitude);
  fields.F32(30, load.start);
  fields.F32(34, load.end);
  fields.F32(38, load.tributaryWidth);
  for (size_t level = 0; level < load.onLevel.size(); ++level) fields.U16(44 + 2 * level, load.onLevel[level]);
  int points = load.enteredAsUniform ? enteredAsUniform : load.pointCount;
  fields.I16(62, points);
  Points(fields, 64, load.points);
  if (fields.storing) return;

  load.enteredAsUniform = points == enteredAsUniform;
  load.pointCount = load.enteredAsUniform ? 1 : points;
  if (load.pointCount < 0 || load.pointCount > std::ssize(load.points))
    Refuse("The file is damaged: a load has an impossible number of points.");
}

void Exchange(PackedFields& fields, BEAM& member, bool isWall) {
  fields.Text(0, member.name);
  fields.U16(16, member.level);
  fields.U16(18, member.group);
  fields.U16(20, member.spanCount);
  if (isWall)
    fields.U16(24, member.carryingArea);
  else
    fields.U16(24, member.cantilevers);
  fields.F32(26, member.slopeAngle);
  float edge = static_cast<float>(member.carryingEdge);
  fields.F32(30, isWall ? edge : member.orientationAngle);
  fields.F32(34, member.eccentricity);
  for (size_t i = 0; i < member.locations.size(); ++i) {
    if (!isWall || i < 2) fields.F32(38 + 4 * i, member.locations[i]);
  }
  if (isWall) {
    fields.F32(46, member.startHeight);
    fields.F32(50, member.endHeight);
    member.carryingEdge = static_cast<int>(std::clamp(edge, 0.0f, 3.0f));
  }
  Points(fields, 66, member.points);
  int noLoads = NoSlot;
  fields.U16(loadList, noLoads);
  fields.U16(1108, member.endConditions);
  fields.U16(1110, member.loadedFace);
  if (fields.storing) return;

  if (member.spanCount < 1 || member.spanCount >= std::ssize(member.locations))
    Refuse("The file is damaged: a member has no spans, or too many.");
  if (member.cantilevers > Cantilevers::Both || member.endConditions > EndConditions::FixedBaseFreeTop)
    Refuse("The file is damaged: the end conditions of a member are unknown.");
  const bool onWidth = member.loadedFace == LoadedFace::Width || static_cast<int>(member.loadedFace) == oldWidthCode;
  member.loadedFace = onWidth ? LoadedFace::Width : LoadedFace::Depth;
}

void Minutes(PackedFields& fields, size_t place, float& minutes) {
  int64_t seconds = std::llround(std::min(minutes * 60, static_cast<float>(unlimitedFire)));
  fields.U16(place, seconds);
  if (!fields.storing) minutes = seconds == unlimitedFire ? UnlimitedFireMinutes : static_cast<float>(seconds) / 60;
}

void Spacing(PackedFields& fields, size_t place, float& spacing) {
  int64_t tenths = std::llround(spacing * 10);
  fields.U16(place, tenths);
  if (!fields.storing) spacing = static_cast<float>(tenths) / 10;
}

// Reads or writes the values that only groups of I-joists have. The same places hold other values in other groups.
void ExchangeIJoist(PackedFields& fields, DesignGroupRecord::IJoist& joist) {
  fields.U16(98, joist.reinforcement);
  fields.F32(118, joist.subfloorThickness);
  fields.F32(122, joist.exteriorBearing);
  fields.F32(130, joist.interiorBearing);
  fields.U16(136, joist.subfloorFastening);
  fields.I16(158, joist.place);
  fields.U16(160, joist.webStiffeners);
}

void ExchangeFloorOrFire(PackedFields& fields, DesignGroupRecord& group) {
  if (IsCanada() && group.kind == Usage::FloorJoist) {
    if (!group.floor) group.floor = DesignGroupRecord::Floor();
    fields.U16(156, group.sheathingThickness);
    fields.U16(158, group.floor->construction);
    fields.U16(160, group.sheathingAttachment);
  } else {
    fields.U16(156, group.fireExposure);
    Minutes(fields, 158, group.fireDuration);
    Minutes(fields, 160, group.fireResistance);
  }
}

void ExchangeSharedPlaces(PackedFields& fields, DesignGroupRecord& group) {
  int mark = group.iJoist ? iJoistGroup : 0;
  fields.U16(156, mark);
  if (mark == iJoistGroup) {
    if (!group.iJoist) group.iJoist = DesignGroupRecord::IJoist();
    return ExchangeIJoist(fields, *group.iJoist);
  }
  fields.U16(98, group.notchKind);
  fields.F32(118, group.supportB);
  fields.F32(122, group.lengthFactorB);
  fields.F32(130, group.lengthFactorD);
  fields.U16(136, group.builtUpFastener);
  ExchangeFloorOrFire(fields, group);
}

void ExchangeComposite(PackedFields& fields, std::optional<DesignGroupRecord::Composite>& composite) {
  int mark = composite ? compositeMark : 0;
  fields.U16(308, mark);
  if (mark != compositeMark) return;
  if (!composite) composite = DesignGroupRecord::Composite();
  fields.F32(310, composite->action);
  fields.U8(314, composite->plies);
  fields.U8(315, composite->structural1);
}

bool IsArea(Usage kind) {
  return kind == Usage::FloorJoist || kind == Usage::RoofJoist || kind == Usage::FloorPanel || kind == Usage::RoofPanel;
}

template <class Code>
bool IsKnown(Code code, Code last, int first = 0) {
  return static_cast<int>(code) >= first && code <= last;
}

bool IsSound(const DesignGroupRecord::IJoist& joist) {
  return IsKnown(joist.webStiffeners, WebStiffeners::Present) &&
         IsKnown(joist.reinforcement, ReinforcementKind::IJoist) &&
         IsKnown(joist.subfloorFastening, PanelAttachment::NailedAndGlued);
}

void CheckCodes(const DesignGroupRecord& group) {
  const bool known =
      IsKnown(group.kind, Usage::RoofBeam) && IsKnown(group.treatment, Treatment::FireRetardant) &&
      IsKnown(group.loadSharing, LoadSharing::JoistHeader) && IsKnown(group.notchKind, NotchKind::Bottom) &&
      IsKnown(group.wane, Wane::BothSides) && IsKnown(group.builtUpFastener, BuiltUpFastener::NotConnected) &&
      IsKnown(group.panelOrientation, PanelOrientation::AcrossSpan, -1) && IsKnown(group.fireExposure, 4) &&
      (!group.iJoist || IsSound(*group.iJoist)) &&
      (!group.floor || IsKnown(group.floor->construction, FloorConstruction::StrappingAndBridging)) &&
      (!group.composite ||
       (IsKnown(group.composite->plies, 2) && group.composite->action >= 0 && group.composite->action <= 1));
  if (!known) Refuse("The file is damaged: a design group has an unknown setting.");
}

void CheckLimits(const DesignGroupRecord& group) {
  using namespace MemberLimits;
  const std::pair<float, const ValueRange&> values[] = {{group.fireRetardantFactor, StrengthReduction},
                                                        {group.liveLimit, DeflectionRatio},
                                                        {group.totalLimit, DeflectionRatio},
                                                        {group.permanentLimit, DeflectionRatio},
                                                        {group.creepShare, Percentage}};
  for (const auto& [value, range] : values)
    if (!range.AdmittedOnce(value))
      Refuse("The file is damaged: a design group has an impossible factor or deflection limit.");
}

// Replaces unknown codes by defaults. Records that another program wrote may have any value in these places,
// until a user has edited the design group.
void ForgetUnknownChoices(DesignGroupRecord& group) {
  const auto keepKnown = [](auto& code, auto last, auto otherwise) {
    if (!IsKnown(code, last)) code = otherwise;
  };
  const DesignGroupRecord usual;
  const int lastKind = IsCanada() ? 2 : 3, lastThickness = std::ssize(WSSheathing::Thicknesses) - 1;
  keepKnown(group.sheathingKind, lastKind, usual.sheathingKind);
  keepKnown(group.sheathingThickness, lastThickness, usual.sheathingThickness);
  keepKnown(group.sheathingAttachment, PanelAttachment::NailedAndGlued, PanelAttachment::Nailed);
  keepKnown(group.topping, FloorTopping::Panel, usual.topping);
  keepKnown(group.overlayKind, lastKind, usual.overlayKind);
  keepKnown(group.overlayThickness, lastThickness, usual.overlayThickness);
  keepKnown(group.fireProtection, BoardProtection::TwoThick, usual.fireProtection);
  keepKnown(group.notchEnds, NotchedEnds::MoreThanTwo, usual.notchEnds);
}

void Exchange(PackedFields& fields, DesignGroupRecord& group) {
  fields.Text(0, group.name);
  fields.Text(16, group.materialName);
  fields.Text(32, group.databaseFile);
  fields.U16(48, group.kind);
  fields.F32(50, group.widthTo);
  fields.F32(54, group.depthTo);
  fields.F32(58, group.widthFrom);
  fields.F32(62, group.depthFrom);
  fields.F32(66, group.width);
  fields.F32(70, group.depth);
  fields.U16(74, group.plies);
  fields.I16(76, group.pliesFrom);
  fields.I16(78, group.pliesTo);
  fields.U16(82, group.dryService);
  fields.U16(84, group.treatment);
  if (IsArea(group.kind))
    fields.U16(86, group.planar);
  else
    fields.U16(86, group.loadTransfer);
  fields.U16(88, group.loadSharing);
  fields.U16(90, group.designed);
  fields.U16(92, group.species);
  fields.U16(94, group.grade);
  fields.I16(96, group.section);
  Spacing(fields, 100, group.spacing);
  fields.F32(102, group.notchLength);
  fields.F32(106, group.notchDepth);
  fields.F32(110, group.supportTop);
  fields.F32(114, group.supportBottom);
  fields.F32(126, group.supportD);
  fields.I16(134, group.builtUp);
  fields.F32(138, group.liveLimit);
  fields.F32(142, group.totalLimit);
  fields.U16(146, group.designFailed);
  fields.U16(148, group.lengthWithinLimit);
  if (IsCanada())
    fields.U16(150, group.withinVibrationLength);
  else
    fields.U16(150, group.criticalMember);
  fields.F32(152, group.governingRatio);
  fields.Text(162, group.floorName);
  fields.U16(178, group.governingCriterion);
  fields.F32(180, group.laminationFactor);
  fields.F32(184, group.fireRetardantFactor);
  fields.I32(188, group.glulamCombination);
  fields.U16(192, group.nonEdgeBonded);
  fields.I32(194, group.wane);
  fields.I32(198, group.customSize);
  fields.I16(202, group.notchEnds);
  fields.U16(204, group.taperedNotches);
  fields.U16(206, group.beamOption);
  fields.I32(210, group.panelOrientation);
  fields.I32(218, group.incised);
  fields.F32(246, group.permanentLimit);
  fields.F32(282, group.panelWidth);
  fields.F32(286, group.toppingThickness);
  fields.F32(290, group.creepShare);
  fields.U8(298, group.onSlope);
  fields.U8(299, group.lateralBracing);
  fields.U8(300, group.gypsumCeiling);
  fields.U8(301, group.multiSpanFixity);
  fields.U8(302, group.sheathingKind);
  fields.U8(303, group.sheathingThickness);
  fields.U8(304, group.topping);
  fields.U8(305, group.overlayKind);
  fields.U8(306, group.overlayThickness);
  fields.U8(307, group.sheathingAttachment);
  fields.U16(318, group.sheathedBothSides);
  fields.I16(320, group.liveLoadsAreConstruction);
  fields.I16(322, group.roofLiveLoadsAreConstruction);
  fields.U16(324, group.fireGoverns);
  fields.I32(326, group.fireProtection);
  ExchangeSharedPlaces(fields, group);
  ExchangeComposite(fields, group.composite);
  if (fields.storing) return;

  CheckCodes(group);
  CheckLimits(group);
  ForgetUnknownChoices(group);
}

template <class Record, class... More>
std::vector<uint8_t> Pack(Record& record, size_t size, More... more) {
  PackedFields fields(size);
  Exchange(fields, record, more...);
  return fields.TakeBytes();
}

template <class Record, class... More>
Record Unpack(std::vector<uint8_t> bytes, size_t size, More... more) {
  if (bytes.size() != size)
    throw ArchiveError(ArchiveError::Cause::EndOfFile, "The file is damaged: a record is incomplete.");
  PackedFields fields(std::move(bytes));
  Record record;
  Exchange(fields, record, more...);
  return record;
}

}  // namespace

std::vector<uint8_t> PackLoad(LOAD load) {
  return Pack(load, PackedLoadSize);
}
LOAD UnpackLoad(std::vector<uint8_t> bytes) {
  return Unpack<LOAD>(std::move(bytes), PackedLoadSize);
}

std::vector<uint8_t> PackMember(BEAM member, bool isWall) {
  return Pack(member, PackedMemberSize, isWall);
}
BEAM UnpackMember(std::vector<uint8_t> bytes, bool isWall) {
  return Unpack<BEAM>(std::move(bytes), PackedMemberSize, isWall);
}

std::vector<uint8_t> PackGroup(DesignGroupRecord group) {
  return Pack(group, PackedGroupSize);
}
DesignGroupRecord UnpackGroup(std::vector<uint8_t> bytes) {
  return Unpack<DesignGroupRecord>(std::move(bytes), PackedGroupSize);
}
