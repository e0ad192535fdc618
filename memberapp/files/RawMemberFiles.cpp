#include "memberapp/files/RawMemberFiles.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "member/model/joist/FloorLibrary.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/records/FromRecords.h"
#include "member/records/PackedRecords.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/document/CantileverLimits.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/files/MemberDataFile.h"
#include "memberapp/files/MemberFiles.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"

namespace {

StoredRecord GetMemberList(DocumentKind kind) {
  return kind == DocumentKind::Column ? StoredRecord::Vertical : StoredRecord::Beam;
}

// Reads the loads of a beam or column. The record of a load has a field for the number of its corners in a plan.
// This number has no meaning for a single member, and is set to 0. If the field holds 99, it stays: this marks a
// force that the user entered as a line load.
std::vector<LOAD> ReadLoads(const MemberDataFile& data) {
  constexpr size_t pointCountPlace = 62;
  constexpr int enteredAsUniform = 99;
  std::vector<LOAD> loads;
  for (auto [slot, bytes] : data[StoredRecord::Load]) {
    if (GetWord(bytes, pointCountPlace) != enteredAsUniform) SetWord(bytes, pointCountPlace, 0);
    LOAD& load = loads.emplace_back(UnpackLoad(bytes));
    load.onLevel = {};
    if (LoadTypeIndex(load.loadType) == WMemberLoadType::None ||
        DistributionIndex(load.distribution) == WLoadShape::None)
      throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: the type of a load is unknown.");
  }
  return loads;
}

void ReadMember(const MemberDataFile& data, MemberContent& content, MErrorArray& log) {
  const auto& members = data[GetMemberList(content.GetDocumentKind())];
  if (members.empty()) throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: it contains no member.");
  const RecordBytes& bytes = members.begin()->second;
  constexpr size_t groupPlace = 18;
  const auto found = data[StoredRecord::Group].find(GetWord(bytes, groupPlace));
  if (found == data[StoredRecord::Group].end())
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: the design criteria of the member are missing.");
  const DesignGroupRecord group = data.ReadGroup(found->second, content.settings.gravity);
  RequireUsageOfDocument(group.kind, content);
  if (MapUsageToDatabaseType(group.kind) == DatabaseType::None)
    throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: the kind of its member is unknown.");
  const bool upright = content.IsColumnDocument();
  const ValueRange& factors = MemberLimits::LengthFactor;
  if (upright && !(factors.AdmittedOnce(group.lengthFactorB) && factors.AdmittedOnce(group.lengthFactorD)))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: an effective length factor Ke is impossible.");

  BEAM record = UnpackMember(bytes, group.kind == Usage::WallStud);
  if (upright) record.spanCount = 1, record.cantilevers = Cantilevers::None;
  if (!std::ranges::is_sorted(std::span(record.locations).first(record.spanCount + 1)))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       "The file is damaged: the supports are not in order from left to right.");
  content.SelectMemberByUsage(group.kind);
  WMember& member = content.GetMember();
  CopyGravitySettingsToMember(content);
  member.data.spanType = SpanType::Design;
  SetFromRecord(member, record, group, content.settings.gravity, {}, ReadLoads(data), log, {.framingBurns = true});
  content.settings.analysis.HasConcentratedLoads = member.HasConcentratedLiveLoad();
  content.settings.analysis.DesignForConcentratedLoad = member.HasConcentratedLiveLoad();
}

void ReadFloor(CArchive& archive, WMember& member, MErrorArray& log) {
  const bool needed = member.data.usage != Usage::Beam;
  try {
    WFloor floor;
    floor.Serialize(archive);
    if (needed)
      member.iJoist.floorName =
          TakeFloorOfFile(floor, [&](const std::string& text) { log.LogErrorText(ErrorCode::Unspecified, text); });
  } catch (const ArchiveError&) {
    if (needed) log.LogErrorText(ErrorCode::Unspecified, LoadText(ConceptText::FloorUnreadable));
  }
}

// Reads the parts of a beam file that only some editions write, behind the records:
// a supporting member and a floor assembly.
void ReadBeamSections(CArchive& archive, int version, MemberContent& content, MErrorArray& log) {
  const CustomerOptions& edition = GetEdition();
  if (version > 30 && edition.supportingMemberInFiles && !IsStandardEdition()) {
    content.transferSupportingMember.Serialize(archive);
    content.GetMember().data.supportingMembers.clear();  // later each support gets a copy of the one that was read
  }
  if (version > 27 && edition.floorAssemblyInFiles) ReadFloor(archive, content.GetMember(), log);
}

}  // namespace

bool IsRawMemberFile(const std::string& path, std::span<const uint8_t> file) {
  constexpr std::string_view signature = "OXR";
  return DocumentKindFromExtension(path) == DocumentKind::FirstVersion ||
         (file.size() >= signature.size() && std::ranges::equal(signature, file.first(signature.size())));
}

void ReadRawMemberFile(const std::string& path, std::span<const uint8_t> file, OpenedMember& opened, MErrorArray& log) {
  MemberContent& content = opened.content;
  const MemberDataFile data = MemberDataFile::Read(path, file, content.GetDocumentKind());
  data.ApplyMemberFileSettings(content.settings);
  try {
    ReadMember(data, content, log);
    CArchive sections(data.sections);
    if (!content.IsColumnDocument() && !data.form.firstVersion)
      ReadBeamSections(sections, data.form.version, content, log);
    SerializePackedLimits(sections, data.form.version, content.settings.cantileverLimits);
  } catch (const ArchiveError&) {
    RefuseDamagedFile(path);
  }
  content.loadedFromFile = content.windConversionPending = true;
  log.LogErrorText(ErrorCode::Unspecified, LoadText(ConceptText::SettingsNotTaken));
  if (content.IsColumnDocument() && data.lostEccentricities)
    log.LogErrorText(ErrorCode::Unspecified, LoadText(ConceptText::EccentricitiesDiscarded));
}

std::vector<DocumentKind> ListFirstVersionParts(const std::string& path) {
  const std::vector<uint8_t> file = ReadFile(path);
  std::vector<DocumentKind> parts;
  for (DocumentKind kind : {DocumentKind::Concept, DocumentKind::Beam, DocumentKind::Column})
    if (!MemberDataFile::Read(path, file,
                              kind)[kind == DocumentKind::Concept ? StoredRecord::Gridline : GetMemberList(kind)]
             .empty())
      parts.push_back(kind);
  return parts;
}

void RequireUsageOfDocument(Usage usage, const MemberContent& content) {
  const bool upright = usage == Usage::Column || usage == Usage::WallStud || usage == Usage::WallPanel;
  if (upright != content.IsColumnDocument())
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       upright ? "The file is damaged: a beam file contains a column, stud or wall panel."
                               : "The file is damaged: a column file contains a member that is not upright.");
}
