// Reads and writes members. Only what the user chose is stored.
#include <algorithm>
#include <cmath>
#include <type_traits>

#include "common/edition/Program.h"
#include "common/errors/MError.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/UnitConversion.h"
#include "member/model/EdgeBonding.h"
#include "member/model/MaterialList.h"
#include "member/model/MissingMaterial.h"
#include "member/model/StoredValues.h"
#include "member/model/WSupportingMember.h"
#include "member/model/wmember/LegacySheathing.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/model/wmember/WMemberData.h"
#include "platform/core/Archive.h"
#include "platform/core/NewestForm.h"
#include "platform/core/Text.h"

namespace {

// If the catalogue lists several sections of the same size, a file says by a number which one is meant. Only damaged
// files contain a greater number than this, which then counts as 0.
constexpr int mostTwinSections = 99;
constexpr float usualPermanentLimit = 360;  // L/360 by O86 5.4.3, for files without a limit
// Bits in an unused word of the file, which older programs ignore. The first one is a value itself: the bearing is
// exposed to fire at its end. The others say that the file contains a value which older files lack.
constexpr int bearingExposedBit = 1 << 30;
constexpr int supportsByAxisBit = 1 << 29;  // the file says which axis of a column each lateral support braces
constexpr int edgeBondingBit = 1 << 28;     // the file says whether wide glulam is bonded at the edges
// Libraries of standard members don't state the schema of their members. It is always this one.
constexpr int librarySchema = 2;

int GetMemberSchema(const CArchive& archive) {
  return archive.context.libraryForm ? librarySchema : archive.GetSchema(WMemberData::Class());
}

// True for the oldest files: libraries before version 1000 and documents of schema 0. They hold
// little more than the names of the material.
bool IsFirstForm(const CArchive& archive) {
  if (archive.IsStoring()) return false;
  return archive.context.libraryForm ? archive.context.libraryVersion < 1000
                                     : archive.GetSchema(WMemberData::Class()) == 0;
}

int SupportLocationCount(const CArchive& archive) {
  if (archive.IsStoring()) return MaxSupports;
  const bool old =
      archive.context.libraryForm ? archive.context.libraryVersion < 1002 : archive.GetSchema(WMemberData::Class()) < 4;
  return old ? MaxSupports - 1 : MaxSupports;
}

void SerializeLoads(CArchive& archive, WLoadArray& loads, bool enteredOnly) {
  WLoadArray entered;
  if (archive.IsStoring() && enteredOnly) entered = loads.FindByOrigin(WLoadOrigin::Entered);
  (archive.IsStoring() && enteredOnly ? entered : loads).Serialize(archive);
  // Files before this schema store only the type that a load has on a member, and not its type in a building. Without a
  // conversion, live loads would be read as wind on cladding.
  constexpr int TypesOfBuildings = 4;
  if (archive.IsLoading() && archive.GetSchema(WLoad::Class()) < TypesOfBuildings)
    for (WLoad* load : loads) load->SetLoadType(LoadTypeOf(load->GetMemberLoadType()));
}

class MemberArchiver {
 public:
  MemberArchiver(CArchive& archive, WMember& member)
      : archive_(archive), member_(member), schema_(GetMemberSchema(archive)) {}

  PerSupport locations{};

  template <class T>
  void operator()(const char*, T& value, FieldInfo info = {}) {
    if (!IsStored(info)) return;
    if constexpr (std::is_same_v<T, float>) {
      if (info.quantity != -1 && (info.quantity & MemberTag::Minutes)) return Minutes(value);
    }
    ArchiveField(archive_, value, info);
    if (info.quantity == -1 || !(info.quantity & MemberTag::Spare))
      StoredValues::RequireAll(archive_, "a member", value);
  }
  void operator()(const char*, ArchiveStep step, FieldInfo info = {}) {
    if (IsStored(info)) Step(step);
  }

 private:
  bool IsStored(const FieldInfo& info) const {
    // Tolvane began to store the last two fields of a member at an earlier schema than Membrix.
    const int since = info.since == 28 && GetProgramId() == ProgramId::Tolvane ? 27 : info.since;
    return schema_ >= since && schema_ <= info.until;
  }

  void Minutes(float& value) {
    constexpr float most = 2e9f;  // an unlimited fire resistance is stored as this many seconds
    int32_t seconds = archive_.IsStoring() ? static_cast<int32_t>(std::min(value * 60 + 0.5f, most)) : 0;
    archive_& seconds;
    value = static_cast<float>(seconds) / 60;
  }

  void Step(ArchiveStep step) {
    WMemberData& data = member_.data;
    uint8_t byte = 0;
    float reserved = 0;
    switch (step) {
      case ArchiveStep::Loads: return SerializeLoads(archive_, data.loads, true);
      case ArchiveStep::InPlaneLoads: return SerializeLoads(archive_, data.inPlaneLoads, false);
      case ArchiveStep::SupportLocations: return SupportLocations();
      case ArchiveStep::CodeWord: return CodeWord(data);
      case ArchiveStep::OldByte: archive_& byte; return;
      case ArchiveStep::ReservedFloat: archive_& reserved; return;
      case ArchiveStep::SupportingMembers: return SupportingMembers(data);
      case ArchiveStep::IJoist:
        if (member_.beam) member_.iJoist.Serialize(archive_, member_.HasOwnFloor());
        return;
      case ArchiveStep::OldHanger: return data.hangerSelection.Serialize(archive_);
    }
  }

  void SupportLocations() {
    if (archive_.IsStoring()) locations = member_.ComputeSupportLocations();
    for (int i = 0; i < SupportLocationCount(archive_); ++i) {
      archive_& locations[i];
      StoredValues::RequireAll(archive_, "a support", locations[i]);
    }
  }

  void CodeWord(WMemberData& data) {
    uint16_t word = static_cast<uint16_t>(static_cast<int>(data.importanceCategory) << 8 |
                                          (static_cast<int>(data.liveStorageKind) & 0xFF));
    archive_& word;
    data.importanceCategory = static_cast<ImportanceCategory>(word >> 8);
    data.liveStorageKind = static_cast<SustainedLiveSource>(word & 0xFF);
    StoredValues::RequireAll(archive_, "a member", data.importanceCategory, data.liveStorageKind);
  }

  void SupportingMembers(WMemberData& data) {
    const size_t count = archive_.Count(data.supportingMembers.size());
    if (archive_.IsLoading()) data.supportingMembers.clear();
    for (size_t i = 0; i < count; ++i) {
      if (archive_.IsLoading()) data.supportingMembers.push_back(std::make_unique<WSupportingMember>());
      data.supportingMembers[i]->Serialize(archive_);
    }
  }

  CArchive& archive_;
  WMember& member_;
  int schema_;
};

void ReadFirstForm(CArchive& archive, WMemberData& data) {
  std::string material, species, grade;
  float unused = 0;
  archive& material& species& grade& unused& unused& data.databaseType& data.auxiliaryCode;
  data.product.SetMaterial(data.databaseType, material);
  data.product.SetSpecies(species);
  data.product.SetGrade(grade);
}

// Adds an error to the list that the document passes to its archive.
void Log(const CArchive& archive, RaisedCode code, const char* pattern, const auto&... names) {
  if (auto* errors = archive.context.Borrow<MErrorArray>()) errors->LogErrorText(code, Format(pattern, names...));
}

// Returns the present name of a material, which may have another name in older files.
std::string CurrentMaterialName(const std::string& name) {
  if (name == "Glulam-Bal.") return "Glulam-Balanced";
  if (name == "Glulam-Unbal.") return "Glulam-Unbalan.";
  return name;
}

constexpr const char* missingSpecies =
    "A previously saved species is no longer available in the database for material %s. Use Fendral Tabwright to "
    "activate this species, %s";
constexpr const char* missingGrade =
    "A previously saved grade is no longer available in the material database %s for the species %s. Use Fendral "
    "Tabwright to activate this grade, %s.";

constexpr const char* otherSupport =
    "The species or grade of a support is no longer available. The support is now designed as %s, %s. Choose its "
    "species and grade again.";

// Finds the section in the catalogue by the sizes in the member's ranges. The product itself stores only nominal sizes,
// so it lacks sizes that the user typed and the wall thickness of hollow sections.
void ResolveGivenSizes(WMember& member) {
  const WMemberData& data = member.data;
  const auto isSize = [](const WMemberData::Range& range) { return range.to > 0 && AreEqual(range.from, range.to); };
  if (data.sectionOccurrence > 0 && member.GetSection() && !member.IsSteel())
    member.SetDepth(data.product.GetDepth(), SizeForm::Nominal);
  if (!isSize(data.width) || member.IsSlab()) return;
  const bool hasDepth = isSize(data.depth);
  if (member.IsSteel()) {
    if (member.IsColumnLike() && hasDepth && isSize(data.third))
      member.data.product.SetSectionBySize(data.third.to, data.depth.to, false);
    return;
  }
  const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
  if (std::fabs(member.GetWidthValue() - data.width.to) < tolerance &&
      (!hasDepth || std::fabs(member.GetDepthValue() - data.depth.to) < tolerance))
    return;
  member.SetWidth(data.width.to, SizeForm::Actual);
  if (hasDepth) member.SetDepth(data.depth.to, SizeForm::Actual);
}

// Sets the material of a member. If the list that the file names lacks it, uses the list for the member's usage, so
// that the member can be opened. Returns false if neither list has the material.
bool SetMaterialOfFile(WMember& member, const std::string& material) {
  if (member.SetMaterial(material)) return true;
  const DatabaseType usual = MapUsageToDatabaseType(member.data.usage);
  if (usual == DatabaseType::None || !member.data.product.SetMaterial(usual, material)) return false;
  member.data.databaseType = usual;
  return true;
}

// Finds the catalogue entries for the names and sizes that were read. If the catalogue lacks a name, the product keeps
// it, so that it isn't lost when the document is saved again.
void ResolveProduct(const CArchive& archive, WMember& member) {
  const WProduct read = member.data.product;
  const std::string material = CurrentMaterialName(read.GetMaterialName());
  if (material.empty()) return;
  if (!SetMaterialOfFile(member, material))
    return Log(archive, ErrorCode::DatabaseNotActive, "%s", DescribeMissingMaterial(material, read.GetMaterialFile()));
  if (!read.GetSpeciesName().empty() && !member.GetSpecies())
    return Log(archive, ErrorCode::SpeciesNotAvailable, missingSpecies, material, read.GetSpeciesName());
  if (!read.GetGradeName().empty() && !member.GetGrade())
    return Log(archive, ErrorCode::GradeNotAvailable, missingGrade, material, read.GetSpeciesName(),
               read.GetGradeName());
  if (!member.GetGrade()) return;
  if (!member.GetWidthRecord() && member.data.customSize) member.SetWidth(read.GetWidth(), SizeForm::Nominal);
  if (!member.GetSection() && member.data.customSize) member.SetDepth(read.GetDepth(), SizeForm::Nominal);
  if (read.GetWidth() > 0) ResolveGivenSizes(member);
}

std::pair<const SpeciesEntry*, const GradeEntry*> FindWeakestInBearing(const MaterialEntry& material,
                                                                       const SpeciesEntry* onlyOf) {
  std::pair<const SpeciesEntry*, const GradeEntry*> weakest;
  const auto isWeaker = [&](const GradeEntry& grade) {
    return !weakest.second || std::pair(grade.Fcp, grade.Fc) < std::pair(weakest.second->Fcp, weakest.second->Fc);
  };
  for (const SpeciesEntry& species : material.GetSpecies())
    for (const GradeEntry& grade : species.grades)
      if ((!onlyOf || onlyOf == &species) && grade.Fcp > 0 && isWeaker(grade)) weakest = {&species, &grade};
  return weakest;
}

// Finds the catalogue entries for the material of a support. If its species or grade no longer exists, its strength is
// unknown, so the support gets the weakest grade available.
void ResolveSupport(const CArchive& archive, WSupportingMember& support) {
  if (!support.IsDesignableSupport() && support.support.type != SupportType::TableHanger) return;
  ResolveProduct(archive, support);
  const MaterialEntry* material = support.GetMaterial();
  const WProduct& product = support.data.product;
  if (!material || product.GetSpeciesName().empty() || support.support.sameAsWallStud) return;
  const bool isGone = !support.GetSpecies() || (!support.GetGrade() && !product.GetGradeName().empty());
  if (!support.GetSpecies() || !support.GetGrade())
    if (const auto [species, grade] = FindWeakestInBearing(*material, support.GetSpecies()); grade) {
      support.SetSpecies(species->name);
      support.SetGrade(grade->name);
    }
  if (isGone)
    Log(archive, ErrorCode::GradeNotAvailable, otherSupport, product.GetSpeciesName(), product.GetGradeName());
}

const CRuntimeClass& RegisterData(const char* name, int schema) {
  return RegisterClass({name, schema, nullptr, nullptr});
}

constexpr int lastSupport = 9999;  // stands for the last support while the span count isn't known yet

// In old documents all notches have the same kind, and one value says at which ends of the member they are.
struct OldNotches {
  int32_t kind = 0, ends = 0, tapered = 0;
  uint8_t lengthIsBearing = 0;

  void ApplyTo(std::vector<WNotch>& notches, bool hasFlags) const {
    for (WNotch& notch : notches) {
      notch.kind = static_cast<NotchKind>(kind);
      notch.lengthIsBearing = hasFlags && lengthIsBearing;
      notch.tapered = hasFlags && tapered && notch.kind != NotchKind::Bottom;
    }
    if (notches.empty()) return;
    if (ends == 0 && notches.size() == 2) notches[0].support = 0, notches[1].support = lastSupport;
    if (ends == 1) notches[0].support = 0;
    if (ends == 2) notches.back().support = lastSupport;
  }
};

// This bit is set in new files. Older programs assumed that I-joists are supported laterally all along, whatever their
// files say. So an I-joist in a file without this bit is read as supported all along.
constexpr int bracedIJoistBit = 1 << 8;

void SerializeBeam(CArchive& archive, WBeamData& beam, bool isIJoist) {
  archive& beam.notches& beam.cantilevers;
  const int schema = archive.context.libraryForm ? 4 : archive.GetSchema(WBeamData::Class());
  OldNotches old;
  if (schema < 4) archive& old.kind& old.ends;
  archive& beam.topLateralSupport& beam.bottomLateralSupport& beam.beamOrder;
  if (schema == 2 || schema == 3) archive& old.lengthIsBearing& old.tapered;
  // Sets the bit for members of every material: if the catalogue lacks the material, the member may still turn out to
  // be an I-joist when the file is opened with another catalogue.
  if (archive.IsStoring()) beam.beamOption |= bracedIJoistBit;
  if (schema >= 3) archive& beam.beamOption;
  if (!archive.IsStoring() && isIJoist && (beam.beamOption & bracedIJoistBit) == 0)
    beam.topLateralSupport = LateralSupport::Continuous;
  beam.beamOption &= ~bracedIJoistBit;
  StoredValues::RequireAll(archive, "a beam", beam.cantilevers, beam.topLateralSupport, beam.bottomLateralSupport);
  if (schema < 4) old.ApplyTo(beam.notches, schema >= 2);
}

void SerializeJoist(CArchive& archive, WJoistData& joist) {
  const int schema = archive.GetSchema(WJoistData::Class());
  WSSheathing& sheathing = joist.sheathing;
  int32_t oldThickness = -1;
  PanelAttachment oldAttachment = PanelAttachment::NotSet;
  archive& joist.spacing;
  if (schema < 4) archive& oldThickness& oldAttachment;
  archive& joist.floorConstruction;
  if (schema >= 2) archive& joist.secondSpacing;
  if (schema >= 5) sheathing.Serialize(archive);
  if (schema == 4)
    archive& sheathing.kind& sheathing.thicknessIndex& sheathing.thickness& sheathing.attachment& sheathing
        .structural1& sheathing.compositeAction;
  if (schema == 3) archive& sheathing.kind& sheathing.thicknessIndex& sheathing.attachment;
  if (schema >= 3)
    archive& joist.floorTopping& joist.overlayKind& joist.lateralBracing& joist.gypsumCeiling& joist
        .multiSpanFixity& joist.panelWidth& joist.overlayThicknessIndex& joist.toppingThickness;
  if (schema < 3 && oldThickness >= 0) sheathing.thicknessIndex = oldThickness, sheathing.attachment = oldAttachment;
  if (auto* legacy = archive.context.Borrow<LegacySheathing>()) *legacy = {oldThickness, oldAttachment};
  if (schema < 4) sheathing.SetThicknessIndex(sheathing.thicknessIndex);
  // Older files don't store how much a panel stiffens its joists. Panels without glue don't stiffen them.
  if (schema < 4 && sheathing.attachment != PanelAttachment::NailedAndGlued) sheathing.compositeAction = 0;
  StoredValues::RequireAll(archive, "a joist", joist.spacing, joist.secondSpacing, joist.panelWidth,
                           joist.toppingThickness, sheathing.thickness, sheathing.compositeAction);
  sheathing.compositeAction = std::clamp(sheathing.compositeAction, 0.0f, 1.0f);
}

// The eccentricity of axial loads, which old documents kept with the column.
struct OldEccentricity {
  float value = 0;
  int32_t automatic = 0;
};

OldEccentricity SerializeColumn(CArchive& archive, WColumnData& column) {
  const int schema = archive.GetSchema(WColumnData::Class());
  OldEccentricity old;
  archive& column.endConditions& column.loadedFace& column.widthLateralSupport& column.widthLengthFactor;
  if (schema < 3) archive& old.value;
  archive& column.depthLateralSupport& column.depthLengthFactor;
  float unused = 0;
  if (schema < 3) archive& unused;
  if (schema == 2) archive& old.automatic;
  if (schema >= 4) archive& column.panelLength;
  // The oldest documents hold the number of a button instead of the end conditions.
  constexpr int pinnedButton = 8993, fixedButton = 8994;
  if (const int code = static_cast<int>(column.endConditions); code == pinnedButton || code == fixedButton)
    column.endConditions = static_cast<EndConditions>(code - pinnedButton);
  StoredValues::RequireAll(archive, "a column", column.endConditions, column.loadedFace, column.widthLateralSupport,
                           column.widthLengthFactor, column.depthLateralSupport, column.depthLengthFactor,
                           column.panelLength, old.value);
  if (archive.IsLoading())
    for (const float factor : {column.widthLengthFactor, column.depthLengthFactor})
      CheckRange(archive, "Ke", factor, MemberLimits::LengthFactor);
  return old;
}

constexpr const char* longerSupports =
    "The file does not say which axis of the steel column each lateral support braces. Both axes now have the longer "
    "unsupported length. Please enter Lb and Ld again.";

// Older programs took the lateral supports of one axis of a steel column for its slenderness, and those of the other
// axis for its resistance. To be on the safe side, gives both axes the longer unsupported length.
void TakeLongerSupports(const CArchive& archive, WMember& member) {
  const GradeEntry* grade = member.GetGrade();
  if (grade && static_cast<SteelShape>(grade->gradeKind) != SteelShape::Rectangular) return;
  WColumnData& column = *member.column;
  float &Lb = column.widthLateralSupport, &Ld = column.depthLateralSupport;
  float &KeB = column.widthLengthFactor, &KeD = column.depthLengthFactor;
  const auto length = [&](float support) { return support < 0 ? member.GetLength() : support; };
  if (AreEqual(length(Lb), length(Ld)) && AreEqual(KeB, KeD)) return;
  Lb = Ld = length(Lb) > length(Ld) ? Lb : Ld;
  KeB = KeD = std::max(KeB, KeD);
  Log(archive, ErrorCode::Unspecified, longerSupports);
}

constexpr const char* notEdgeBonded =
    "The file does not say whether the boards of the wide glulam are glued together at their edges. The program now "
    "assumes that they are not, which reduces the shear strength across the width. If edge bonding was ordered, please "
    "enter it.";

// Resets the edge bonding of wide glulam, since older programs assumed it unless the user said otherwise. It matters
// only for loads on the side of the member, so only then is the user told.
void DoubtEdgeBonding(const CArchive& archive, WMember& member) {
  if (member.data.nonEdgeBonded) return;
  ResetEdgeBonding(member);
  const bool loadedOnSide = member.data.orientationAngle > 0 || member.GetLoadedFace() == LoadedFace::Depth;
  if (member.data.nonEdgeBonded && loadedOnSide) Log(archive, ErrorCode::Unspecified, notEdgeBonded);
}

// True if no support lies beyond the last one, whose location is taken as the length of the member.
bool FitOnMember(const PerSupport& locations, int spanCount) {
  if (spanCount < 1 || spanCount > MaxSpans || locations[spanCount] <= 0) return true;  // no length entered yet
  const float last = locations[spanCount];
  return last > 1e-6f && *std::max_element(locations.begin(), locations.begin() + spanCount) <= 1.001f * last;
}

}  // namespace

const CRuntimeClass& WMemberData::Class() {
  const auto listFields = [](auto&& field) {
    const WMemberData any;
    VisitMemberFields(any, field);
  };
  static const CRuntimeClass& known = RegisterData("WMemberData", GetNewestForm(listFields));
  return known;
}
const CRuntimeClass& WBeamData::Class() {
  static const CRuntimeClass& known = RegisterData("WBeamData", 4);
  return known;
}
const CRuntimeClass& WJoistData::Class() {
  static const CRuntimeClass& known = RegisterData("WJoistData", 5);
  return known;
}
const CRuntimeClass& WColumnData::Class() {
  static const CRuntimeClass& known = RegisterData("WColumnData", 4);
  return known;
}
const CRuntimeClass& WWallStudData::Class() {
  static const CRuntimeClass& known = RegisterData("WWallStudData", 1);
  return known;
}
const CRuntimeClass& WSupportingMemberData::Class() {
  static const CRuntimeClass& known = RegisterData("WSupportingMemberData", 11);
  return known;
}

void WMember::Serialize(CArchive& archive) {
  int& spareWord = data.fireDesign.spareWord;
  if (archive.IsStoring()) spareWord |= edgeBondingBit | (column ? supportsByAxisBit : 0);
  // The oldest files don't contain the end points of a member.
  if (archive.IsStoring() || !IsFirstForm(archive)) WLine::Serialize(archive);
  const PerSupport locations = SerializeData(archive);
  const bool areSupportsByAxis = spareWord & supportsByAxisBit, isEdgeBondingSaid = spareWord & edgeBondingBit;
  spareWord &= ~(supportsByAxisBit | edgeBondingBit);
  if (beam) SerializeBeam(archive, *beam, GetMaterialType() == MaterialType::IJoist);
  if (joist) SerializeJoist(archive, *joist);
  const OldEccentricity old = column ? SerializeColumn(archive, *column) : OldEccentricity();
  if (stud) {
    archive & stud->spacing;
    StoredValues::RequireAll(archive, "a wall stud", stud->spacing);
  }
  if (archive.IsStoring()) return;

  if (beam)
    for (WNotch& notch : beam->notches)
      if (notch.support == lastSupport) notch.support = data.spanCount;
  if (column && archive.GetSchema(WColumnData::Class()) < 3) {
    SetAxialLoadEccentricity(old.value);
    SetAxialLoadAutoFlags(old.automatic != 0, WGravityDesignSettings());
  }
  const bool supportedByBuilding = GetProgramId() == ProgramId::ShearWalls;
  if (!IsFirstForm(archive) && !supportedByBuilding) {
    StoredValues::Require(archive, "a support", FitOnMember(locations, data.spanCount));
    const bool isLengthGiven = data.spanCount < 1 || locations.at(data.spanCount) > 0;
    RebuildSupportList(isLengthGiven ? locations : PerSupport{});
  }
  if (IsSteel() && data.usage == Usage::Column && column && !areSupportsByAxis) TakeLongerSupports(archive, *this);
  if (!isEdgeBondingSaid && !archive.context.libraryForm) DoubtEdgeBonding(archive, *this);
  AdoptParts();
}

// Sets values of a membrane that other programs read from the file. This program calculates them itself.
static void StoreFramingOfMembrane(const WMember& member, WFireDesign& fire) {
  fire.savedThickness = fire.membraneThickness;
  if (member.GetSpacing() > 0) fire.framingSpacing = FromInternalLength(member.GetSpacing(), Metric, Scale::Millimetre);
  fire.gypsumLathAt300 =
      fire.membrane == FireMembrane::Plaster && fire.lath == MembraneLath::Gypsum && AreEqual(fire.framingSpacing, 300);
}

PerSupport WMember::SerializeData(CArchive& archive) {
  if (IsFirstForm(archive)) {
    ReadFirstForm(archive, data);
    return {};
  }
  MemberArchiver archiver(archive, *this);
  data.product.Serialize(archive);
  WFireDesign& fire = data.fireDesign;
  if (fire.bearingExposedAtEnd) fire.spareWord |= bearingExposedBit;
  if (archive.IsStoring()) StoreFramingOfMembrane(*this, fire);
  VisitMemberFields(data, archiver);
  fire.bearingExposedAtEnd = fire.spareWord & bearingExposedBit;
  fire.spareWord &= ~bearingExposedBit;
  if (archive.IsStoring()) return {};

  CheckLimits(archive, data);
  if (data.spanCount < 0 || data.spanCount > MaxSpans)
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file contains a member with more than 6 spans.");
  for (int plies : data.plies)
    StoredValues::Require(archive, "a member", plies == AnyPlies || (plies >= -1 && plies <= StoredValues::MostPlies));
  if (data.loadSharing == static_cast<LoadSharing>(-1)) data.loadSharing = LoadSharing::None;
  if (data.sectionOccurrence < 0 || data.sectionOccurrence > mostTwinSections) data.sectionOccurrence = 0;
  if (IsCanada() && data.permanentDeflectionLimit == 0) data.permanentDeflectionLimit = usualPermanentLimit;
  const int schema = GetMemberSchema(archive);
  if (schema <= 14)
    std::ranges::replace(data.fireDesign.sideProtection, BoardProtection::TwoThin, BoardProtection::TwoThick);
  if (schema < 22) UpdateFireSides();
  ResolveProduct(archive, *this);
  return archiver.locations;
}

void WSupportingMember::Serialize(CArchive& archive) {
  archive& data.databaseType;
  StoredValues::RequireAll(archive, "a support", data.databaseType);
  data.product.Serialize(archive);
  support.Serialize(archive);
  if (archive.GetSchema(WSupportingMemberData::Class()) >= 8) support.hanger.Serialize(archive);
  if (archive.IsStoring()) return;
  data.orientationAngle = support.type == SupportType::SillPlate ? 90.0f : 0.0f;
  data.width = data.depth = data.third = {};  // these were the sizes of the support's former material
  ResolveSupport(archive, *this);
}

static void SerializeService(CArchive& archive, std::optional<WSupportService>& stored) {
  bool isOwn = stored.has_value();
  WSupportService service = stored.value_or(WSupportService());
  archive& isOwn& service.dry& service.incised& service.fireRetardantFactor;
  if (archive.IsStoring()) return;
  CheckRange(archive, "fire-retardant factor of a support", service.fireRetardantFactor,
             MemberLimits::StrengthReduction);
  if (service.fireRetardantFactor == 0) service.fireRetardantFactor = 1;
  const bool bothTreatments = service.incised && service.fireRetardantFactor != 1;
  StoredValues::Require(archive, "a support", IsUSA() || !bothTreatments);
  stored = isOwn ? std::optional(service) : std::nullopt;
}

static void SerializeLower(CArchive& archive, std::optional<WLowerSupport>& stored) {
  bool isNear = stored.has_value();
  WLowerSupport lower = stored.value_or(WLowerSupport());
  archive& isNear& lower.length& lower.width;
  if (archive.IsStoring()) return;
  StoredValues::RequireAll(archive, "a support", lower.length, lower.width);
  StoredValues::Require(archive, "a support", lower.length >= 0 && lower.width >= 0);
  stored = isNear ? std::optional(lower) : std::nullopt;
}

void WSupportingMemberData::Serialize(CArchive& archive) {
  const int schema = archive.GetSchema(Class());
  if (schema < 1) return;
  // These flags repeat what the lengths say, for other programs that read the file.
  bool notGiven = bearingLength == BearingLength::Unknown, isWidth = bearingLength == BearingLength::SupportWidth,
       isDepth = bearingLength == BearingLength::SupportDepth, asMember = bearingWidth == SameWidthAsMember,
       pointAsMember = pointLoadBearingWidth == SameWidthAsMember;
  archive& type& bearingLength& notGiven;
  if (schema >= 2) archive& asMember& bearingWidth& isWidth& isDepth& bearingAtEnd& sameAsWallStud;
  if (schema >= 3) {
    archive& pointLoadBearingLength& pointLoadBearingWidth& pointAsMember;
  } else {
    pointLoadBearingLength = BearingLength::PointContinuous;
    pointLoadBearingWidth = SameWidthAsMember;
  }
  if (schema >= 4) archive& webStiffeners;
  if (schema >= 5) archive& supportClass;
  if (schema >= 6) archive& pinToEndDistance;
  if (schema >= 7) archive& laterallySupported;
  if (schema >= 9)
    archive& connection.design& connection.includesDuration& connection.woodCapacity& connection
        .steelCapacity& connection.hasSteel& connection.shortTerm& connection.standardTerm& connection.longTerm;
  if (schema >= 10) SerializeService(archive, service);
  if (schema >= 11) SerializeLower(archive, lower);
  StoredValues::RequireAll(archive, "a support", type, bearingLength, bearingWidth, pointLoadBearingLength,
                           pointLoadBearingWidth, webStiffeners, pinToEndDistance, connection.woodCapacity,
                           connection.steelCapacity, connection.shortTerm, connection.standardTerm,
                           connection.longTerm);
}

void WHangerChoice::Serialize(CArchive& archive) {
  for (int& word : words) archive& word;
  archive& supportingDepth& supportingWidth& headerPlies;
  archive.As<int32_t>(ledger);
  archive.As<int32_t>(nailer);
  archive& model& fasteners& style;
  StoredValues::RequireAll(archive, "a hanger", supportingDepth, supportingWidth, style);
}
