#include "member/model/wmember/WMember.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/Program.h"
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/ModelMembers.h"
#include "member/model/WSupportingMember.h"

namespace {

constexpr float newJoistDepth = 10;  // nominal inches

float DefaultSpacing() {
  return IsCanada() ? 400.0f : 16.0f;
}

}  // namespace

WMemberData::WMemberData() {
  TakeDefaults(WGravityDesignSettings(), WAnalysisSettings());
}
WMemberData::~WMemberData() = default;
WMemberData::WMemberData(const WMemberData& other) {
  *this = other;
}

WMemberData& WMemberData::operator=(const WMemberData& other) {
  if (this == &other) return *this;
  WMemberChoices::operator=(other);
  loads = other.loads;
  inPlaneLoads = other.inPlaneLoads;
  supportingMembers.clear();
  for (const auto& support : other.supportingMembers)
    supportingMembers.push_back(std::make_unique<WSupportingMember>(*support));
  return *this;
}

void WMemberData::TakeDefaults(const WGravityDesignSettings& gravity, const WAnalysisSettings& analysis) {
  bearingIncrement = ToInternalLength(0.5f, Imperial, Scale::Inch);
  kbThreshold = gravity.BendRatio;
  unknownBearingRule = static_cast<UnknownBearingRule>(gravity.UnknownBearingType);
  fireDesign.requiredMinutes = gravity.FireRating;
  importanceCategory = static_cast<ImportanceCategory>(analysis.ImportanceFactor);
  liveStorageKind = static_cast<SustainedLiveSource>(analysis.PermanentLiveType);
  liveLoadsAreConstruction = analysis.LiveLoadsAreConstruction;
  roofLiveLoadsAreConstruction = analysis.RoofLiveLoadsAreConstruction;
  continuousSupport = analysis.ContinuousAreaLoad;
  spanRatio = analysis.TwoSpanAreaSupportRatio;
  UpdateContinuousReactionFactor();
}

WJoistData::WJoistData() : spacing(DefaultSpacing()) {
  sheathing.kind = 0;
  sheathing.attachment = PanelAttachment::Nailed;
  sheathing.SetThicknessIndex(1);
  if (IsCanada()) {
    sheathing.attachment = PanelAttachment::NailedAndGlued;
    sheathing.compositeAction = 0.45f;
    floorConstruction = FloorConstruction::StrappingAndBridging;
    lateralBracing = gypsumCeiling = multiSpanFixity = true;
  } else {
    sheathing.plies = 2;
    floorConstruction = FloorConstruction::NotSet;
  }
}

float WJoistData::GetOverlayThickness() const {
  const bool listed = overlayThicknessIndex >= 0 && overlayThicknessIndex < std::ssize(WSSheathing::Thicknesses);
  return listed ? WSSheathing::Thicknesses[overlayThicknessIndex] : 0;
}

WWallStudData::WWallStudData() : spacing(DefaultSpacing()) {
  if (GetEdition().spacingsOfUS) spacing = ToInternalLength(16, Imperial, Scale::Inch);
}

WMember::WMember(MemberKind kind) : kind_(kind) {
  // In editions with a switch for vibration design at each joist, the switch is on at first.
  data.vibrationDesign = GetEdition().vibrationByJoist;
}
WMember::~WMember() = default;

std::unique_ptr<WMember> WMember::Clone() const {
  return std::make_unique<WMember>(*this);
}
std::unique_ptr<WMember> WBeam::Clone() const {
  return std::make_unique<WBeam>(*this);
}
std::unique_ptr<WMember> WJoist::Clone() const {
  return std::make_unique<WJoist>(*this);
}
std::unique_ptr<WMember> WColumn::Clone() const {
  return std::make_unique<WColumn>(*this);
}
std::unique_ptr<WMember> WWallStud::Clone() const {
  return std::make_unique<WWallStud>(*this);
}

WMember::WMember(const WMember& other) : WMember(other.kind_) {
  *this = other;
}

WMember& WMember::operator=(const WMember& other) {
  if (this == &other) return *this;
  data = other.data;
  CopyFrom(other);
  return *this;
}

void WMember::CopyFrom(const WMember& other) {
  if (this == &other) return;
  WLine::operator=(other.WithOwnPoints());
  static_cast<WMemberChoices&>(data) = other.data;
  // Copies the beam, joist, column or stud data. If `other` has no such data and is of
  // another kind, this member keeps its own.
  const auto take = [&](auto& part, const auto& theirs) {
    if (theirs && (part || kind_ == other.kind_)) part = theirs;
  };
  take(beam, other.beam);
  take(joist, other.joist);
  take(column, other.column);
  take(stud, other.stud);
  iJoist = other.iJoist;
  contacts = other.contacts;
  carryingMembers = other.carryingMembers;
  results = other.results;
  cachedLocations_ = other.cachedLocations_;
  notchLoadOffsets_ = other.notchLoadOffsets_;
  AdoptParts();
}

void WMember::AdoptParts() {
  data.loads.SetOwnerOfAll(this);
  data.inPlaneLoads.SetOwnerOfAll(this);
  results.joistReactions.SetOwnerOfAll(this);
  for (WContact& contact : contacts) {
    contact.member = this;
    contact.partner = nullptr;
  }
}

float WMember::GetSpacing() const {
  if (joist) return data.usage == Usage::RoofPurlin ? 0 : joist->spacing;
  return stud ? stud->spacing : 0;
}

void WMember::SetSpacing(float spacing) {
  if (joist) joist->spacing = spacing;
  if (stud) stud->spacing = spacing;
}

bool WMember::HasStartCantilever() const {
  return GetCantilevers() == Cantilevers::First || GetCantilevers() == Cantilevers::Both;
}
bool WMember::HasEndCantilever() const {
  return GetCantilevers() == Cantilevers::Last || GetCantilevers() == Cantilevers::Both;
}

WBeam::WBeam(MemberKind kind) : WMember(kind) {
  beam.emplace();
  data.databaseType = DatabaseType::Beam;
  SetUsage(Usage::Beam);
  data.plies = {1, 1};
  if (kind == MemberKind::Beam) SetDefaultMaterial(DatabaseType::Beam);
  if (GetProgramId() != ProgramId::ShearWalls) return;
  data.product.ResetSize();  // in a building the design finds the size
  data.width = data.depth = data.third = {};
  data.nonEdgeBonded = false;
  data.spanCount = 0;
  results.standardIndex = CurrentStandardBeamIndex;
}

WBeam::WBeam(const WPoint& start, const WPoint& end) : WBeam() {
  const bool inOrder = !(end < start);
  WLine::operator=(inOrder ? WLine(start, end) : WLine(end, start));
}

WJoist::WJoist() : WBeam(MemberKind::Joist) {
  joist.emplace();
  beam->topLateralSupport = LateralSupport::Continuous;
  data.databaseType = DatabaseType::Joist;
  SetUsage(Usage::FloorJoist);
  data.loadSharing = LoadSharing::Case2;
  SetDefaultMaterial(DatabaseType::Joist);
  SetDepth(newJoistDepth, SizeForm::Nominal);
  data.depth = {GetDepthValue(), GetDepthValue()};
}

WJoist::WJoist(const WPoint& start, const WPoint& end, float spacing) : WJoist() {
  WLine::operator=(WLine(start, end));
  joist->spacing = spacing;
}

WColumn::WColumn(MemberKind kind) : WMember(kind) {
  column.emplace();
  data.databaseType = DatabaseType::Column;
  SetUsage(Usage::Column);
  data.liveDeflectionLimit = data.totalDeflectionLimit = 180;
  data.spanCount = 1;
  data.builtUpFastener = BuiltUpFastener::Nailed;
  if (kind == MemberKind::Column) SetDefaultMaterial(DatabaseType::Column);
  if (GetProgramId() != ProgramId::ShearWalls) return;
  data.plies = {1, 1};
  data.product.plies = 1;
  results.standardIndex = CurrentStandardColumnIndex;
}

WColumn::WColumn(const WPoint& start, const WPoint& end) : WColumn() {
  WLine::operator=(WLine(start, end));
}

WWallStud::WWallStud() : WColumn(MemberKind::WallStud) {
  stud.emplace();
  data.databaseType = DatabaseType::Wall;
  SetUsage(Usage::WallStud);
  data.loadSharing = LoadSharing::Case2;
  data.builtUpFastener = BuiltUpFastener::NoPlies;
  data.auxiliaryCode = 3;
  SetDefaultMaterial(DatabaseType::Wall);
}

WWallStud::WWallStud(const WPoint& start, const WPoint& end, float spacing) : WWallStud() {
  WLine::operator=(WLine(start, end));
  stud->spacing = spacing;
}
