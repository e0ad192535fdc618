#include "memberapp/document/DefaultMembers.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/edition/Spacings.h"
#include "common/geometry/StoredNumber.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Lengths.h"
#include "member/model/WSupportingMember.h"
#include "member/results/SharingSpacing.h"
#include "member/texts/LoadValues.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"

namespace {

using Set = WDefaultMembers::Set;
constexpr Set bothSets[] = {Set::General, Set::Product};

// The usages in the order in which the file stores them.
constexpr Usage usages[] = {Usage::Beam,       Usage::FloorJoist, Usage::RoofJoist, Usage::Column,   Usage::WallStud,
                            Usage::RoofPurlin, Usage::FloorPanel, Usage::RoofPanel, Usage::WallPanel};
constexpr size_t usagesOfFirstFiles = 5;
constexpr uint32_t fileVersion = 3;

std::unique_ptr<WMember> MakeMemberOfClass(Usage usage) {
  switch (usage) {
    case Usage::FloorJoist:
    case Usage::RoofJoist:
    case Usage::RoofPurlin: return std::make_unique<WJoist>();
    case Usage::Column:
    case Usage::WallPanel: return std::make_unique<WColumn>();
    case Usage::WallStud: return std::make_unique<WWallStud>();
    default: return std::make_unique<WBeam>();
  }
}

void ClearSizeLimits(WMember& member) {
  member.data.width = member.data.depth = member.data.third = {};
}

// Returns a member for which only the material is chosen.
std::unique_ptr<WMember> MakeDefaultMember(Usage usage) {
  std::unique_ptr<WMember> member = MakeMemberOfClass(usage);
  member->SetUsage(usage);
  if (usage == Usage::RoofPurlin) return member;
  if (member->IsSlab()) {
    member->data.databaseType = usage == Usage::WallPanel ? DatabaseType::WallSlab : DatabaseType::Slab;
    member->data.product.ResetMaterial();
    member->SetDefaultMaterial(member->data.databaseType);
  }
  member->data.product.ResetSpecies();
  ClearSizeLimits(*member);
  return member;
}

void SelectIJoistMaterial(WMember& member) {
  const auto materials = GetMaterialData().GetMaterialsInOrder(member.data.databaseType);
  const auto found = std::ranges::find(materials, MaterialType::IJoist, &MaterialEntry::materialType);
  if (found == materials.end()) return;
  member.SetMaterial((*found)->name);
  if (!(*found)->GetSpecies().empty()) member.SetSpecies((*found)->GetSpecies().front().name);
}

void SetDeflectionLimits(WMember& member, float live, float total) {
  member.data.liveDeflectionLimit = live;
  member.data.totalDeflectionLimit = total;
}

void CopyFloorOptions(WJoistData& to, const WJoistData& from) {
  to.lateralBracing = from.lateralBracing;
  to.gypsumCeiling = from.gypsumCeiling;
  to.multiSpanFixity = from.multiSpanFixity;
}

void ApplyProduct(WMember& member, const WMember& source) {
  WMemberData& data = member.data;
  data.databaseType = source.data.databaseType;
  data.product = source.data.product;
  data.plies = source.data.plies;
  data.width = source.data.width;
  data.depth = source.data.depth;
  data.third = source.data.third;
  data.customSize = false;
  data.sectionOccurrence = 0;
  data.incised = source.data.incised;
  data.wane = source.data.wane;
  data.nonEdgeBonded = source.data.nonEdgeBonded;
  const bool builtUp = member.GetMaterial() && member.GetMaterial()->multiPly != 0;
  // Only columns have a choice of fasteners between their plies. The plies of beams and joists count as nailed.
  data.builtUpFastener = !builtUp      ? BuiltUpFastener::NoPlies
                         : member.beam ? BuiltUpFastener::Nailed
                                       : source.data.builtUpFastener;
}

void ApplyGeometry(WMember& member, const WMember& source) {
  member.CopySupportsFrom(source);
  member.data.supportingMembers.clear();
  if (member.GetSpanCount() > 0) member.CreateSupportingMembers();
  member.data.slopeAngle = source.data.slopeAngle;
  member.data.orientationAngle = source.data.orientationAngle;
  member.data.secondSlope = source.data.secondSlope;
  if (source.GetSpacing() > 0) member.SetSpacing(source.GetSpacing());
  // `beam` holds lateral supports and notches. Default members have no notches, so this only copies lateral supports.
  if (member.beam && source.beam) member.beam = source.beam;
  if (member.column && source.column) member.column = source.column;
}

}  // namespace

bool AllowsLoadSharing(const WMember& member) {
  if (member.IsSlab()) return false;
  if (!member.joist && !member.stud) return member.GetMaterial() && member.GetMaterial()->multiPly != 0;
  return IsSpacingForSharing(member.GetSpacing());
}

void WDefaultMembers::Reset() {
  general_ = WMember();
  spareLoads_.RemoveAll();
  for (auto& set : members_) std::ranges::transform(usages, set.begin(), MakeDefaultMember);
  SetInitialValues();
  ApplyEditionDefaults();
}

void WDefaultMembers::SetInitialValues() {
  if (GetEdition().defaultGradeIndex == 0)
    for (Usage usage : {Usage::FloorJoist, Usage::RoofJoist}) SelectIJoistMaterial(*GetMember(usage, Set::Product));
  SetDeflectionLimits(*GetMember(Usage::FloorJoist, Set::Product), 480, 240);
  SetDeflectionLimits(*GetMember(Usage::RoofJoist, Set::General), 240, 180);
  SetDeflectionLimits(*GetMember(Usage::RoofJoist, Set::Product), 360, 180);
}

void WDefaultMembers::ApplyEditionDefaults() {
  const CustomerOptions& edition = GetEdition();
  newMemberSet_ = edition.newBeamsAreJoists && edition.ijoistProductData ? Set::Product : Set::General;
  for (Usage usage : {Usage::FloorJoist, Usage::RoofJoist}) {
    WMember& joist = *GetMember(usage, Set::Product);
    joist.SetSpacing(GetDefaultSpacing(usage, joist.GetMaterialType()));
  }
  if (!EditionHas(EditionTrait::SinglePlyAtFirst)) return;
  for (Set set : bothSets) {
    WMemberData& column = GetMember(Usage::Column, set)->data;
    column.plies = {1, 1};
    column.product.plies = 1;
  }
}

void WDefaultMembers::RefreshFromSettings(const WGravityDesignSettings& gravity, float percentLive) {
  general_.data.temperature = static_cast<ServiceTemperature>(gravity.TemperatureFactor);
  general_.data.fireDesign.requiredMinutes = gravity.FireRating;
  general_.data.creepShare = percentLive;
}

WMember* WDefaultMembers::GetMember(Usage usage, Set set) {
  const auto found = std::ranges::find(usages, usage == Usage::RoofBeam ? Usage::Beam : usage);
  return found == std::end(usages) ? nullptr : members_[static_cast<size_t>(set)][found - usages].get();
}

WDefaultMembers::Set WDefaultMembers::GetLoadSet(const WMember& member) {
  return member.GetMaterialType() == MaterialType::IJoist ? Set::Product : Set::General;
}

void WDefaultMembers::ApplyService(WMember& member) const {
  WMemberData& data = member.data;
  const WMemberData& general = general_.data;
  data.fireRetardantFactor = general.fireRetardantFactor;
  data.useFireRetardantFactor = general.useFireRetardantFactor;
  data.dryService = general.dryService;
  data.treatment = general.treatment;
  data.temperature = general.temperature;
  data.fireDesign = general.fireDesign;
  data.creepShare = general.creepShare;
}

void WDefaultMembers::ApplyTo(WMember& member, Usage requestedUsage) const {
  const bool isJoist = member.data.usage == Usage::FloorJoist || member.data.usage == Usage::RoofJoist;
  const Usage usage = isJoist ? requestedUsage : member.data.usage;
  const WMember* source = GetMember(usage, newMemberSet_);
  if (!source || usage == Usage::RoofPurlin) return;
  member.SetUsage(usage);
  member.results = {};
  ApplyGeometry(member, *source);
  ApplyProduct(member, *source);
  ApplyService(member);
  member.data.loadSharing = AllowsLoadSharing(member) ? source->data.loadSharing : LoadSharing::None;
  SetDeflectionLimits(member, source->data.liveDeflectionLimit, source->data.totalDeflectionLimit);
  member.data.permanentDeflectionLimit = source->data.permanentDeflectionLimit;

  const WMember& floorJoist = *GetMember(Usage::FloorJoist, Set::General);
  if (member.data.product.IsEngineeredMaterial() || member.IsColumnLike()) return;
  member.data.vibrationIncrease = floorJoist.data.vibrationIncrease;
  if (member.joist && usage == Usage::FloorJoist) CopyFloorOptions(*member.joist, *floorJoist.joist);
}

bool WDefaultMembers::TakeDefaultLoads(const WMember& member) {
  WMember* target = GetMember(member.data.usage, GetLoadSet(member));
  if (!target) return true;
  // The default loads are converted to the spacing of the default member, because files don't store the
  // spacing for which the loads were entered.
  WMember fitted(member);
  SetSpacingKeepingLoads(fitted, target->GetSpacing(), GetSpreadWidth(member));
  if (fitted.IsSlab() && DisplayUnitSystem != StoredUnitSystem) FollowUnitSystem(fitted, StoredUnitSystem);
  const auto fitsFile = [](const WLoad* load) {
    return IsStoredNumber(load->GetMagnitude(WLoadEnd::Start)) && IsStoredNumber(load->GetMagnitude(WLoadEnd::End));
  };
  if (!std::ranges::all_of(fitted.data.loads, fitsFile)) return false;
  target->data.loads = fitted.data.loads;
  target->data.inPlaneLoads = fitted.data.inPlaneLoads;
  target->GetAllLoads().SetOwnerOfAll(target);
  return true;
}

bool WDefaultMembers::HasSnowLoads() const {
  const auto hasSnow = [](const auto& member) { return member->HasLoadOfType(WMemberLoadType::Snow); };
  return std::ranges::any_of(members_, [&](const auto& set) { return std::ranges::any_of(set, hasSnow); });
}

void WDefaultMembers::TakeFloorOptions(const WMember& member) {
  WMember& floorJoist = *GetMember(Usage::FloorJoist, Set::General);
  if (member.joist) CopyFloorOptions(*floorJoist.joist, *member.joist);
  floorJoist.data.vibrationIncrease = member.data.vibrationIncrease;
}

std::string WDefaultMembers::GetFilePath(const std::string& userDataFolder) {
  return userDataFolder.empty() ? "" : JoinPath(userDataFolder, "Loads.qsz");
}

void WDefaultMembers::Load(const std::string& path) {
  if (!FileExists(path)) return;
  try {
    const std::vector<uint8_t> file = ReadFile(path);
    CArchive archive(std::span<const uint8_t>{file});
    Serialize(archive);
  } catch (const SuiteError&) {
    Reset();
  }
}

void WDefaultMembers::Save(const std::string& path) const {
  std::vector<uint8_t> file;
  CArchive archive(file);
  const_cast<WDefaultMembers*>(this)->Serialize(archive);
  SaveFile(path, file);
}

void WDefaultMembers::Serialize(CArchive& archive) {
  uint32_t version = fileVersion;
  archive& version;
  if (version > fileVersion)
    throw ArchiveError(ArchiveError::Cause::BadSchema,
                       "The default loads were saved by a newer version of the program.");
  archive.IsStoring() ? archive.WriteClass(WLoad::Class()) : archive.ReadClass(WLoad::Class());

  const auto loadsOf = [&](std::span<const Usage> listed) {
    for (Usage usage : listed)
      for (Set set : bothSets) GetMember(usage, set)->data.loads.Serialize(archive);
  };
  general_.data.loads.Serialize(archive);
  loadsOf(std::span(usages).first(usagesOfFirstFiles));
  spareLoads_.Serialize(archive);
  if (version >= 1) loadsOf(std::span(usages).subspan(usagesOfFirstFiles));
  if (version >= 2)
    for (Set set : bothSets) GetMember(Usage::WallPanel, set)->data.inPlaneLoads.Serialize(archive);

  WMember& floorJoist = *GetMember(Usage::FloorJoist, Set::General);
  WJoistData& floor = *floorJoist.joist;
  for (bool* option :
       {&floor.lateralBracing, &floor.gypsumCeiling, &floor.multiSpanFixity, &floorJoist.data.vibrationIncrease}) {
    if (version >= 3)
      archive&* option;
    else
      *option = true;
  }
}
