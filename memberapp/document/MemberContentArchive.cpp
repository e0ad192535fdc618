// Reads and writes beam and column documents, and reads all older versions of the format.
#include "common/edition/CustomerOptions.h"
#include "common/edition/ProgramVersion.h"
#include "member/model/StoredValues.h"
#include "member/model/wmember/LegacySheathing.h"
#include "memberapp/document/CantileverLimits.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/Archive.h"

namespace {

// A class and the version of its format in a file. The file starts with a list of these records.
struct ClassRecord {
  const char* name;
  int schema;
  int sinceVersion = 0;
};

std::vector<ClassRecord> GetClassRecords() {
  const auto of = [](const CRuntimeClass& type, int sinceVersion = 0) {
    return ClassRecord{type.name.c_str(), type.schema, sinceVersion};
  };
  return {{"WPoint", 0},
          {"WPolygon", 1},
          {"WQuadrilateral", 0},
          of(WMemberData::Class()),
          of(WLoad::Class()),
          {"WLStandardMembers", 0},
          {"WLSavedDesignSettings", 32},
          {"WLSavedFormatSettings", WFormatSettings::Schema},
          {"WLSavedViewSettings", 1},
          {"WLSavedProjectSettings", WLProjectSettings::Schema},
          {"WLSavedSettings", 5},
          {"WLSavedLoadSettings", 9},
          {"WLSavedDefaultSettings", 7},
          {"WLine", 0},
          of(WProduct::Class()),
          of(WBeamData::Class()),
          of(WColumnData::Class()),
          of(WJoistData::Class()),
          of(WWallStudData::Class()),
          of(WSupportingMemberData::Class()),
          {"WSavedAnalysisSettings", WAnalysisSettings::Schema},
          {"WSavedGravityDesignSettings", WGravityDesignSettings::Schema},
          {"WSavedPreferencesSettings", WSavedPreferencesSettings::Schema},
          of(WNotch::Class()),
          of(WIJoist::Class(), 2),
          of(WFloor::Class(), 2),
          of(WReinforcement::Class(), 7)};
}

constexpr int lastWithWholeWeight = 8;

[[noreturn]] void RefuseNewerFile() {
  throw ArchiveError(ArchiveError::Cause::BadSchema, "The file was written by a newer version of the program.");
}

void SerializeClassRecord(CArchive& archive, const ClassRecord& record) {
  constexpr uint16_t newClassTag = 0xFFFF;
  std::string name = record.name;
  uint16_t tag = newClassTag, schema = static_cast<uint16_t>(record.schema),
           length = static_cast<uint16_t>(name.size());
  archive& tag& schema& length;
  const bool fits = tag == newClassTag && length == name.size();
  if (fits) archive.Bytes(name.data(), name.size());
  if (!fits || name != record.name)
    throw ArchiveError(ArchiveError::Cause::BadClass, "The file is damaged, or is not a file of this program.");
  if (schema > record.schema) RefuseNewerFile();
  archive.context.schemas[record.name] = schema;
}

// The kinds of members. A file names the kind of its member by the index in this list.
constexpr MemberKind storedKinds[] = {MemberKind::Beam, MemberKind::Joist, MemberKind::Column, MemberKind::WallStud};

void ApplyLegacySheathing(WMember& member, const LegacySheathing& legacy, const WGravityDesignSettings& gravity) {
  constexpr int firstMethod = 1;
  if (!member.joist || !member.GetMaterial() || legacy.thicknessIndex < 0) return;
  const MaterialType type = member.GetMaterialType();
  const int method = gravity.GetVibrationMethodForMaterial(type);
  if (type == MaterialType::IJoist || method != firstMethod) return;
  member.joist->sheathing.SetThicknessIndex(legacy.thicknessIndex);
  member.joist->sheathing.attachment = legacy.attachment;
  if (legacy.attachment != PanelAttachment::NailedAndGlued) member.joist->sheathing.compositeAction = 0;
}

// Copies options to the member that older files only store among the settings.
void TakeFormerSettings(WMemberData& data, const WGravityDesignSettings& gravity, const CArchive& archive) {
  const int member = archive.context.schemas.at(WMemberData::Class().name);
  const int settings = archive.context.schemas.at("WSavedGravityDesignSettings");
  if (member < 6 && settings >= 3) data.spanType = static_cast<SpanType>(gravity.SpanType);
  if (member < 23 && settings >= 22) data.kbThreshold = gravity.BendRatio;
}

// Reads or writes the sheathing that the joist form of some editions asks for. It is part of the document here, because
// most of these editions don't store it with the other data of the joist (WIJoist).
void SerializeOwnSubfloor(CArchive& archive, WMember& member) {
  WSubfloor& subfloor = member.iJoist.ownFloor.subfloor;
  archive& subfloor.kind& subfloor.thickness& subfloor.fastening;
  const bool known = subfloor.kind >= SubfloorKind::CSPlywood && subfloor.kind <= SubfloorKind::OSB;
  StoredValues::Require(archive, "a floor",
                        known && StoredValues::IsSound(subfloor.thickness) && subfloor.thickness >= 0);
}

// Reads or writes the joist's floor at the end of the file. Older programs ignore it, and other editions store
// other data there, so it begins with a mark.
void SerializeFloorAtEnd(CArchive& archive, MemberContent& content) {
  constexpr uint32_t floorMark = 0x524F4C46;
  WIJoist& joist = content.GetMember().iJoist;
  if (!HasFloorAtEndOfFile(content.GetMember())) return;
  const WFloor* known = joist.GetFloor(false);
  if (archive.IsStoring() ? !known : archive.GetRemaining() <= sizeof floorMark) return;
  uint32_t mark = floorMark;
  archive& mark;
  if (mark != floorMark) return;
  WFloor floor = archive.IsStoring() ? *known : WFloor();
  floor.Serialize(archive);
  if (archive.IsStoring()) return;
  joist.ownFloor = floor;
  content.hasFloor = true;
}

// Reads or writes a mark at the end of the file, which says that the user has confirmed the floor.
// Without this mark the floor counts as assumed.
void SerializeConfirmedFloor(CArchive& archive, WMember& member) {
  constexpr uint32_t confirmedMark = 0x4D524643;
  if (!member.joist) return;
  uint32_t mark = confirmedMark;
  if (archive.IsStoring() ? !member.joist->floorConfirmed : archive.GetRemaining() < sizeof mark) return;
  archive& mark;
  member.joist->floorConfirmed = mark == confirmedMark;
}

}  // namespace

void MemberContent::SerializeClasses(CArchive& archive) const {
  for (const ClassRecord& record : GetClassRecords()) {
    if (fileVersion >= record.sinceVersion)
      SerializeClassRecord(archive, record);
    else
      archive.context.schemas[record.name] = 0;
  }
}

void MemberContent::SerializeMember(CArchive& archive) {
  const int32_t first = IsColumnDocument() ? 2 : 0;
  int32_t word = first + repetitive_;
  archive& word;
  if (word != first && word != first + 1)
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: the kind of its member (beam, joist, column or stud) is wrong.");
  SelectMemberByKind(storedKinds[word]);
  // An older file may lack some values. They have to get the initial values of the program, and not the defaults that
  // the user has now. So reading starts with a member without these defaults.
  if (archive.IsLoading()) {
    MemberContent plain(kind_);
    plain.SelectMemberByKind(storedKinds[word]);
    GetMember() = plain.GetMember();
  }
  GetMember().Serialize(archive);
}

// Sets the creep factor of US documents from older files. Permanent loads cause an immediate deflection, and creep adds
// a half of it, or as much again for wet service and CLT. The factor is 1 greater if the total deflection includes the
// immediate one. Older files only store whether it does.
void MemberContent::ConvertOldSettings(const CArchive& archive) {
  if (IsCanada() || archive.context.schemas.at("WSavedAnalysisSettings") >= 3) return;
  const bool creepsMore = !GetMember().data.dryService[0] || GetMember().IsCLT();
  const float creepOnly = creepsMore ? 1.0f : 0.5f;
  settings.gravity.TotalDeflectionFactor = settings.analysis.IBCDeflection ? creepOnly : creepOnly + 1;
}

void MemberContent::Serialize(CArchive& archive) {
  if (archive.IsStoring()) {
    // Older programs can't read the value `ownWeightPart`, which is below 1 only for some joists from buildings. All
    // other files get the version before, so that older programs can read them.
    fileVersion = ownWeightPart == 1 ? lastWithWholeWeight : CurrentFileVersion;
    savedByVersion = GetProgramVersion().versionText;
  } else {
    savedByVersion = IsUSA() ? "Unknown (before 10.4)" : "Unknown (before 9.1)";
    selectedLoad_ = nullptr;
  }
  archive.As<uint32_t>(fileVersion);
  if (fileVersion > CurrentFileVersion) RefuseNewerFile();
  SerializeClasses(archive);
  if (fileVersion >= 6) archive& savedByVersion;
  std::string signature = "OXR39";
  archive& signature;
  LegacySheathing legacySheathing;
  archive.context.Lend(legacySheathing);
  SerializeMember(archive);
  transferSupportingMember.Serialize(archive);
  settings.Serialize(archive);
  if (fileVersion >= 1) supportingMember.Serialize(archive);
  windConversionPending = fileVersion < 4;
  if (fileVersion >= 4) archive& windConversionPending;
  std::string guid = guid_;
  if (fileVersion >= 5) archive& guid;
  if (fileVersion >= 8 && GetMember().HasOwnFloor()) SerializeOwnSubfloor(archive, GetMember());
  if (archive.IsLoading()) ownWeightPart = 1;
  if (fileVersion > lastWithWholeWeight) archive& ownWeightPart;
  StoredValues::Require(archive, "a member", ownWeightPart >= 0 && ownWeightPart <= 1);
  SerializeLimitsAtEnd(archive, settings.cantileverLimits);
  hasFloor = archive.IsLoading() && GetEdition().floorAssemblyInFiles && fileVersion >= 2;
  SerializeFloorAtEnd(archive, *this);
  SerializeConfirmedFloor(archive, GetMember());
  if (archive.IsStoring()) return;

  constexpr size_t shortestGuid = 6;
  if (guid.size() >= shortestGuid) guid_ = guid;
  loadedFromFile = true;
  ConvertOldSettings(archive);
  TakeFormerSettings(GetMember().data, settings.gravity, archive);
  // Files don't store the fire duration of the settings, which members have unless the user enters another one. So it
  // is set to the duration of this member.
  if (const float minutes = GetMember().data.fireDesign.requiredMinutes; minutes > 0)
    settings.gravity.FireRating = minutes;
  ApplyLegacySheathing(GetMember(), legacySheathing, settings.gravity);
}
