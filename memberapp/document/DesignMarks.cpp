#include "memberapp/document/DesignMarks.h"

#include <bit>
#include <map>
#include <memory>

#include "common/edition/CustomerOptions.h"
#include "common/materials/RecordFields.h"
#include "member/model/WSupportingMember.h"
#include "memberapp/document/MaterialMark.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/Archive.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

class Digest {
 public:
  void Add(uint32_t part) { value_ = (value_ ^ part) * 0x100000001B3; }  // one step of an FNV-1a hash
  uint32_t GetHigh() const { return static_cast<uint32_t>(value_ >> 32); }
  uint32_t GetLow() const { return static_cast<uint32_t>(value_); }

 private:
  uint64_t value_ = 0xCBF29CE484222325;
};

template <class Record>
void AddFields(Digest& digest, const std::vector<RecordField<Record>>& fields, const Record& record) {
  for (const RecordField<Record>& field : fields) digest.Add(std::bit_cast<uint32_t>(field.get(record)));
}

Digest DigestValues(const std::vector<SpeciesEntry>& species) {
  Digest digest;
  for (const SpeciesEntry& one : species) {
    for (const float value : {one.specificGravity, one.unitWeight, one.G, one.flangeE})
      digest.Add(std::bit_cast<uint32_t>(value));
    digest.Add(one.speciesGroup);
    for (const GradeEntry& first : one.grades) {
      for (const GradeEntry* grade = &first; grade; grade = grade->alternate.get())
        AddFields<DBGrade>(digest, GradeFields(), *grade);
      for (const WidthEntry& width : first.GetWidths())
        for (const SectionEntry& section : width.sections) AddFields<DBSection>(digest, SectionFields(), section);
    }
  }
  return digest;
}

}  // namespace

std::string MakeDesignMark(std::span<const uint8_t> designed) {
  Digest digest;
  for (const uint8_t byte : designed) digest.Add(byte);
  return Format("%08x%08x", digest.GetHigh(), digest.GetLow());
}

// Adds a checksum of a material's values to `designed`, the data from which GetDesignMark makes its checksum. The
// checksum of each material is computed only once, since the records don't change after they were loaded.
void AddMaterialValues(CArchive& designed, const MaterialEntry* material) {
  static std::map<std::weak_ptr<const std::vector<SpeciesEntry>>, Digest, std::owner_less<>> known;
  if (!material) return;
  auto found = known.find(material->species);
  if (found == known.end()) found = known.emplace(material->species, DigestValues(material->GetSpecies())).first;
  uint32_t high = found->second.GetHigh(), low = found->second.GetLow();
  designed& high& low;
  // The user can also change these values of a material in Tabwright. Standard materials keep theirs, and
  // so the results that earlier versions of the program have saved for them stay valid.
  if (!material->custom) return;
  float variation = material->coeffVarE;
  auto table = static_cast<int>(material->glulamTable);
  designed& variation& table;
}

std::string GetDesignMark(const MemberContent& content, const WSSettings& application) {
  WSSettings settings = SettingsFor(application, content.settings);
  std::vector<uint8_t> designed;
  CArchive archive(designed);
  WMember& member = const_cast<MemberContent&>(content).GetMember();
  member.Serialize(archive);  // writing doesn't change the member
  if (const WFloor* floor = HasFloorAtEndOfFile(member) ? member.iJoist.GetFloor(false) : nullptr)
    WFloor(*floor).Serialize(archive);
  AddMaterialValues(archive, member.GetMaterial());
  for (const auto& support : member.data.supportingMembers)
    if (support->data.databaseType != DatabaseType::NoWood) AddMaterialValues(archive, support->GetMaterial());
  settings.gravity.Serialize(archive);
  settings.analysis.Serialize(archive);
  static_cast<WSavedPreferencesSettings&>(settings.preferences).Serialize(archive);
  EditionValues& values = settings.editionValues;
  archive& values.ReinforcementShear& values.ReinforcementBearing& values.WindSpeed& values.ImportanceFactor& values
      .Exposure;
  // The mark contains whether the user has confirmed the floor. The design doesn't depend on that, but
  // reports say when the floor was only assumed.
  if (member.joist && member.joist->floorConfirmed) designed.push_back(2);
  // Settings for units aren't part of the mark. This one is, since a design permits slightly
  // other ratios if they are shown in percent.
  if (settings.preferences.ResultPercentage) designed.push_back(1);
  if (GetEdition().cantileverLimitsSinceVersion)
    for (auto& row : settings.defaults.DeflectionLimits) archive& row[DeflectionLimitColumn::Cantilever];
  return MakeDesignMark(designed);
}

std::string GetDesignMarksPath(DocumentKind kind, const std::string& documentPath, const OutputPlace& place) {
  if (documentPath.empty() || GetExtension(documentPath).empty()) return {};
  const std::string extension = std::string(GetResultExtension(kind, ResultFile::DesignReport)) + "s";
  return MoveToOutputFolder(WithExtension(documentPath, extension), place);
}

void SaveDesignMarks(const std::string& path, const DesignMarks& marks) {
  std::string text;
  for (const std::string& mark : marks) text += mark + "\n";
  SaveDerivedFile(path, text);
}

DesignMarks ReadDesignMarks(const std::string& path) {
  if (path.empty() || !DerivedFileExists(path)) return {};
  try {
    const std::vector<std::string> lines = ReadTextLines(path);
    return {lines.begin(), lines.end()};
  } catch (const FileError&) {
    return {};
  }
}
