#include "memberapp/files/MemberDataFile.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/errors/OtherCountry.h"
#include "common/settings/SettingLimits.h"
#include "member/records/DesignGroupValues.h"
#include "member/records/PackedRecords.h"
#include "memberapp/concept/ConceptTexts.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "platform/core/OneLine.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr std::string_view Signature = "OXR";
constexpr size_t SignatureSize = 5;
constexpr int16_t EndOfList = -1;
// Factors from imperial and metric input to millimetres and newtons: length, force, pressure, moment, line load, size.
// They are part of the format, but no program reads them.
constexpr std::array<float, 12> UnitFactors = {304.8f,     1000, 4448.222f,    1000, 4.7880265e-5f, 0.001f,
                                               1355818.1f, 1e6f, 0.014593904f, 1,    25.4f,         1};

[[noreturn]] void Refuse(int text, const std::string& argument) {
  throw SuiteError(Format(LoadText(text), argument));
}

int ReadVersion(const std::string& name, std::span<const uint8_t> file) {
  if (file.empty()) Refuse(ConceptText::FileEmpty, name);
  const std::string head(file.begin(), file.begin() + static_cast<int>(std::min(file.size(), SignatureSize)));
  if (!head.starts_with(Signature)) Refuse(ConceptText::FileObsolete, name);
  const int version = std::atoi(head.c_str() + Signature.size());
  if (version > MemberDataFile::CurrentVersion) Refuse(ConceptText::FileTooNew, name);
  return version;
}

RecordBytes ReadBytes(CArchive& archive, size_t count) {
  RecordBytes bytes(count);
  archive.Bytes(bytes.data(), count);
  return bytes;
}

void ReadLists(CArchive& archive, MemberDataFile& data) {
  data.lostEccentricities = false;
  for (int list = 0; list < StoredListCount; ++list) {
    const auto record = static_cast<StoredRecord>(list);
    data[record].clear();
    for (int16_t slot = 0; archive & slot, slot >= 0;) {
      const RecordBytes stored = ReadBytes(archive, GetStoredSize(record, data.form));
      data.lostEccentricities |= record == StoredRecord::Load && HasOldEccentricity(data.form, stored);
      if (!data[record].emplace(slot, UpgradeRecord(record, data.form, stored)).second)
        throw ArchiveError(ArchiveError::Cause::BadValue, "The file is damaged: two records have the same number.");
    }
  }
}

void ApplyOldSettings(const MemberDataFile& data, WSSavedSettings& settings) {
  constexpr size_t lineSize = 51;
  constexpr int firstCode = 5100;
  constexpr BuildingCode codes[] = {BuildingCode::ASCE, BuildingCode::BOCA, BuildingCode::SBC, BuildingCode::UBC,
                                    BuildingCode::IBC};
  auto place = data.globals.begin() + GlobalPlace::ProjectLines;
  for (std::string& line : settings.project.Lines) {
    line = ToOneLine(FromWindows1252(std::string(place, std::find(place, place + lineSize, 0))));
    place += lineSize;
  }
  settings.format.UnitSystem = data.form.imperialDisplay ? Imperial : Metric;
  if (IsCanada()) return;
  if (const int code = GetWord(data.globals, GlobalPlace::DesignCode) - firstCode;
      code >= 0 && code < std::ssize(codes))
    settings.analysis.DesignCode = codes[code];
}

}  // namespace

void RefuseDamagedFile(const std::string& path) {
  Refuse(ConceptText::FileIncomplete, GetFileName(path));
}

MemberDataFile MemberDataFile::Read(const std::string& path, std::span<const uint8_t> file, DocumentKind kind) {
  MemberDataFile data;
  data.form = {ReadVersion(GetFileName(path), file), DocumentKindFromExtension(path) == DocumentKind::FirstVersion,
               kind == DocumentKind::Concept};
  if (const CustomerOptions& edition = GetEdition(); edition.oldVersionWarning &&
                                                     data.form.version == edition.warnedFileVersion &&
                                                     !edition.oldVersionWarningText.empty())
    TellUser(edition.oldVersionWarningText);
  try {
    CArchive archive(file);
    ReadBytes(archive, SignatureSize);
    data.globals = UpgradeRecord(StoredRecord::Globals, data.form,
                                 ReadBytes(archive, GetStoredSize(StoredRecord::Globals, data.form)));
    if ((GetWord(data.globals, GlobalPlace::Region) == 0) != IsCanada())
      throw OtherCountryError(Format(LoadText(ConceptText::OtherDesignCode), IsUSA() ? "TQR" : "CSA"));
    constexpr size_t documentCodePlace = 500;
    const bool isPlan = DocumentKindFromCode(GetWord(data.globals, documentCodePlace)) == DocumentKind::Concept;
    // A plan can't be opened as a beam or column: saving it would delete all members but one.
    if (isPlan && !data.form.firstVersion && kind != DocumentKind::Concept)
      Refuse(ConceptText::FileIsConcept, GetFileName(path));
    data.form.imperialDisplay = data.form.firstVersion ? IsUSA() : GetWord(data.globals, GlobalPlace::UnitSystem) == 0;
    ReadBytes(archive, sizeof UnitFactors);
    // A file of version 1.0 contains three documents: a plan, a beam and a column, in this order. To reach a beam or a
    // column, this has to read the lists of the documents before it, which are then replaced.
    for (int before = data.form.firstVersion ? static_cast<int>(kind) : 1; before > 0; --before)
      ReadLists(archive, data);
    if (!data.form.firstVersion) data.sections = file.subspan(archive.GetPosition());
  } catch (const ArchiveError&) {
    RefuseDamagedFile(path);
  }
  return data;
}

std::vector<uint8_t> MemberDataFile::Write() const {
  std::vector<uint8_t> file;
  CArchive archive(file);
  const auto write = [&](auto values) { archive.Bytes(values.data(), values.size() * sizeof values[0]); };
  write(Format("%s%d", Signature, CurrentVersion));
  write(globals);
  write(UnitFactors);
  for (const auto& list : lists) {
    for (const auto& [slot, bytes] : list) {
      int number = slot;
      archive.As<int16_t>(number);
      write(bytes);
    }
    write(std::array{EndOfList});
  }
  return file;
}

void MemberDataFile::ApplyMemberFileSettings(WSSavedSettings& settings) const {
  const bool old = form.version <= 34;
  if (old) ApplyOldSettings(*this, settings);
  if (const int range = GetWord(globals, GlobalPlace::Temperature); IsUSA() && range <= 2 && (old || !form.isConcept))
    settings.gravity.TemperatureFactor = range;
  const int importance = globals[GlobalPlace::LoadOptions + 1], storage = globals[GlobalPlace::LoadOptions];
  if (IsCanada() && form.version >= 30 && importance <= 4 && storage <= 1) {
    settings.analysis.ImportanceFactor = importance;
    settings.analysis.PermanentLiveType = storage;
  }
  const float factor = static_cast<float>(GetWord(globals, GlobalPlace::DeflectionFactor)) / 100;
  const QuantityField creep = SettingLimits::Creep();
  if (form.version > 32 && factor >= creep.atLeast && factor <= creep.atMost &&
      std::fabs(factor - settings.gravity.TotalDeflectionFactor) > 0.0101f)
    settings.gravity.TotalDeflectionFactor = factor;
}

// Reads a design group. Early US files have no fire design for single groups, but one setting with a fire
// rating for all members. Each group that can have a fire design then gets this rating: beams with three sides
// exposed to fire, and other members with four.
DesignGroupRecord MemberDataFile::ReadGroup(const RecordBytes& bytes, const WGravityDesignSettings& gravity) const {
  constexpr size_t fireExposurePlace = 156;
  const bool withoutFire = IsUSA() && form.version < 25;
  RecordBytes known = bytes;
  if (withoutFire) SetWord(known, fireExposurePlace, 0);
  DesignGroupRecord group = UnpackGroup(std::move(known));
  if (withoutFire && gravity.FireRatingCheck && CanHaveFireDesign(group)) {
    group.fireExposure = group.kind == Usage::Beam ? 3 : 4;
    group.fireDuration = gravity.FireRating;
  }
  return group;
}
