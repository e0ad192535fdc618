#include "memberapp/files/MemberFiles.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/edition/FormTemplates.h"
#include "common/errors/MError.h"
#include "common/errors/OtherCountry.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/RegionScope.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/RawMemberFiles.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int firstVersionWithGuid = 5;
constexpr int NotSaved = 7939;

// Throws an ArchiveError if the file is from the other country. Lengths and forces are stored in the units
// of the country, so they would be misread.
void RequireOwnCountry(const std::string& path, DocumentKind kind) {
  if (HasExtensionOfOtherCountry(path, kind))
    throw ArchiveError(ArchiveError::Cause::BadValue, LoadText(DocumentText::OtherCountry));
}

// Reads the document from a file in archive format. Adds texts to `notes` about old settings that were converted;
// without `notes` a file with these settings is refused.
void ReadArchive(std::span<const uint8_t> file, MemberContent& content, MErrorArray& log,
                 ConversionNotes* notes = nullptr) {
  CArchive archive(file);
  FormerValues former;
  archive.context.Lend(former);
  if (notes) archive.context.Lend(*notes);
  MErrorArray findings;  // not reported if the file is refused
  archive.context.Lend(findings);
  content.Serialize(archive);
  if (const std::string text = former.Describe(); notes && !text.empty()) notes->texts.push_back(text);
  const bool hasCanadianCode = content.settings.gravity.O86Version > 0;
  if (hasCanadianCode != IsCanada())
    throw ArchiveError(ArchiveError::Cause::BadValue, LoadText(DocumentText::OtherCountry));
  RequireUsageOfDocument(content.GetMember().data.usage, content);
  for (const MError* finding : findings) log.AddErrorOnce(std::make_unique<MError>(*finding));
}

// True if the file can be read as one of the other country. Older files store their country at the end, after loads and
// materials that may be unknown in this country.
bool IsReadInOtherCountry(std::span<const uint8_t> file, DocumentKind kind) {
  const RegionScope there(IsUSA() ? REGION::Canada : REGION::USA);
  MemberContent content(kind);
  MErrorArray log;
  try {
    ReadArchive(file, content, log);
    return true;
  } catch (const ArchiveError&) {
    return false;
  }
}

// Removes the default loads and supports, so that those of the file don't add to them.
void ForgetLoadsAndSupports(MemberContent& content) {
  for (WMember* member : {&content.GetSingleMember(), &content.GetRepetitiveMember()}) {
    member->ClearLoads();
    member->data.supportingMembers.clear();
  }
}

// Throws a SuiteError if the new file couldn't be opened again. It must not replace a valid
// one, since the user's work would be lost.
void RequireReadable(std::span<const uint8_t> file, MemberContent content, const std::string& path) {
  ForgetLoadsAndSupports(content);
  MErrorArray log;
  try {
    ReadArchive(file, content, log);
  } catch (const ArchiveError& error) {
    throw SuiteError(Format(LoadText(NotSaved), GetFileName(path), error.what()));
  }
}

// Reads the document with the fields of the standard edition. Most editions of firms store other fields. Returns false
// if the file can't be read in this way either, and always in the standard edition.
bool ReadAsStandardEdition(std::span<const uint8_t> file, const MemberWorkspace& workspace, MemberContent& content,
                           MErrorArray& log) {
  if (IsStandardEdition()) return false;
  const auto standard = UseStandardEdition(IsCanada());
  MemberContent read = workspace.MakeNewContent(content.GetDocumentKind());
  ForgetLoadsAndSupports(read);
  ConversionNotes notes;
  try {
    ReadArchive(file, read, log, &notes);
  } catch (const ArchiveError&) {
    return false;
  }
  content = std::move(read);
  for (const std::string& text : notes.texts) TellUser(text);
  TellUser(LoadText(DocumentText::OfStandardEdition));
  return true;
}

// Copies the support of the member to all its supports if the file is old: older files describe only one.
void CompleteSupports(MemberContent& content) {
  WMember& member = content.GetMember();
  if (member.IsColumnLike()) member.data.spanCount = 1;
  if (!member.data.supportingMembers.empty() || member.GetSpanCount() == 0) return;
  member.CreateSupportingMembers();
  if (content.transferSupportingMember.support.type == SupportType::Unset) return;
  for (const auto& support : member.data.supportingMembers) *support = content.transferSupportingMember;
}

// Makes sure that the user's library has the floor assembly of a Canadian I-joist. If the member came with a file, the
// floor in this file is added to the library. If the floor is still missing, asks the user whether the first floor of
// the library shall replace it. Returns false if the user cancels.
bool FindFloor(WMember& member, bool cameWithFile) {
  if (!TakesFloorOfLibrary(member)) return true;
  WFloorArray& library = GetFloorAssemblies();
  WIJoist& joist = member.iJoist;
  const bool isIJoist = member.GetMaterialType() == MaterialType::IJoist;
  if (cameWithFile && (isIJoist || joist.ownFloor.name == joist.floorName))
    joist.floorName = TakeFloorOfFile(joist.ownFloor, [](const std::string& text) { TellUser(text); });
  if (!isIJoist || library.Find(joist.floorName)) return true;
  if (library.empty()) throw SuiteError(LoadText(DocumentText::NoFloors));
  const std::string question = Format(LoadText(DocumentText::FloorMissing), joist.floorName, library.front().name);
  if (AskUser({question, Severity::Question, Buttons::OkCancel}) != Answer::Ok) return false;
  joist.floorName = library.front().name;
  return true;
}

bool ConvertWindLoads(MemberContent& content) {
  const WLoadArray wind = content.GetMember().data.loads.FindByMemberLoadType(WMemberLoadType::Wind);
  if (!std::exchange(content.windConversionPending, false) || IsCanada() || wind.IsEmpty()) return false;
  const float factor = AskFactorForOldWindLoads();
  for (WLoad* load : wind) load->Scale(factor);
  return factor != 1;
}

// Canada: true for a built-up member, more than four times as deep as wide, in a file from the time when KL was
// calculated with the width of all plies together. This was too favourable, so the user gets a message.
bool ReliesOnFullWidth(const MemberContent& content) {
  constexpr float stockyRatio = 4.00001f;
  const WMember& member = content.GetMember();
  const WGravityDesignSettings& gravity = content.settings.gravity;
  if (!IsCanada() || !gravity.LegacyBuiltupKL || !member.GetMaterial()) return false;
  const MaterialType type = member.GetMaterialType();
  const bool hasKL = type == MaterialType::Glulam || (type <= MaterialType::SCL && gravity.CalculateKL);
  if (!hasKL || member.data.builtUpFastener == BuiltUpFastener::NoPlies || member.data.plies[1] == 1) return false;
  const SectionEntry* section = member.GetSection();
  return !section || member.data.plies[0] == AnyPlies || IsNearZero(section->b) ||
         section->d / section->b > stockyRatio;
}

// Some firms have sheathing in their joist form. Their older files store how the sheathing is fastened, but not the
// sheathing itself. If it was glued, it strengthened the joist, so this function tells the user to enter it again.
void ReplaceLostSheathing(MemberContent& content) {
  constexpr int firstVersionWithSheathing = 8, formWithSheathing = 925;
  WMember& member = content.GetMember();
  PanelAttachment& fastening = member.iJoist.ownFloor.subfloor.fastening;
  if (content.fileVersion >= firstVersionWithSheathing || BeamFormTemplateId() != formWithSheathing ||
      GetEdition().floorAssemblyInFiles || !UsesEditionIJoistData(member.GetMaterialType()) ||
      std::exchange(fastening, PanelAttachment::Nailed) == PanelAttachment::Nailed)
    return;
  TellUser(LoadText(DocumentText::SheathingLost));
}

bool FinishOpeningBeam(MemberContent& content) {
  WMember& member = content.GetMember();
  if (!FindFloor(member, content.hasFloor)) return false;
  if (ReliesOnFullWidth(content)) TellUser(LoadText(DocumentText::DesignedWithFullWidth));
  if (member.IsGlulamSlab()) member.NormaliseLoadsToUnitWidth();
  ReplaceLostSheathing(content);
  return true;
}

}  // namespace

float AskFactorForOldWindLoads() {
  const UserQuestion question{LoadText(DocumentText::WindLoadsOfOldStandard), Severity::Question, Buttons::YesNo};
  // Wind loads of ASCE 7-05 had the load factor 1.0. Today's factor is 0.6, so the old loads are multiplied by 1 / 0.6.
  // If nobody can answer the question, they are multiplied too, since the greater wind loads are the safer assumption.
  const bool nobodyAnswers = IsHiddenRun();
  return AskUser(question) == Answer::Yes || nobodyAnswers ? 1 / 0.6f : 1;
}

std::optional<OpenedMember> OpenMemberDocument(const std::string& path, DocumentKind kind,
                                               const MemberWorkspace& workspace, MErrorArray& log) {
  const std::vector<uint8_t> file = ReadFile(path);
  const bool raw = IsRawMemberFile(path, file);
  OpenedMember opened{workspace.MakeNewContent(kind)};
  MemberContent& content = opened.content;
  ForgetLoadsAndSupports(content);
  try {
    RequireOwnCountry(path, kind);
    ConversionNotes notes;
    raw ? ReadRawMemberFile(path, file, opened, log) : ReadArchive(file, content, log, &notes);
    for (const std::string& text : notes.texts) TellUser(text);
  } catch (const ArchiveError& error) {
    const std::string& otherCountry = LoadText(DocumentText::OtherCountry);
    if (error.what() == otherCountry || (!raw && IsReadInOtherCountry(file, kind)))
      throw OtherCountryError(Format(LoadText(DocumentText::NotAMemberFile), GetFileName(path), otherCountry));
    // Editions store different fields, so a file of another edition looks damaged.
    if (raw || !ReadAsStandardEdition(file, workspace, content, log)) {
      std::string reason = error.what();
      if (!raw) reason += " " + LoadText(DocumentText::MaybeOfOtherEdition);
      throw SuiteError(Format(LoadText(DocumentText::NotAMemberFile), GetFileName(path), reason));
    }
  }
  opened.modified = raw || content.fileVersion < firstVersionWithGuid;
  CompleteSupports(content);

  const AppliedSettings units(SettingsFor(workspace.settings, content.settings));
  if (!content.IsColumnDocument() && !FinishOpeningBeam(content)) return std::nullopt;
  if (ConvertWindLoads(content)) opened.modified = true;
  return opened;
}

void SaveMemberDocument(MemberContent& content, const std::string& path) {
  const DocumentKind kind = content.GetDocumentKind();
  RequireDocumentExtension(path, kind);
  std::vector<uint8_t> file;
  CArchive archive(file);
  content.Serialize(archive);
  RequireReadable(file, content, path);
  SaveFile(path, file);
}
