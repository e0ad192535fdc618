// Turns database files into the catalogue.
#include <cmath>
#include <set>

#include "common/errors/MError.h"
#include "common/materials/DatabaseCountry.h"
#include "common/materials/DatabaseLimits.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/DerivedValues.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/WLMaterialData.h"
#include "common/text/NameList.h"
#include "common/units/Units.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

bool IsUsed(int useFlags) {
  return (useFlags & UseFlag::Member) != 0;
}

bool SameGroup(float a, float b) {
  return std::fabs(a - b) <= 1e-5f * std::fabs(a);
}

void FillSection(SectionEntry& section, const GradeEntry& grade, MaterialType type) {
  if (IsCanada() && type != MaterialType::Glulam) section.CFb = section.CFv = section.CFbCanada;
  ComputeSectionProperties(section, &grade.ForSizeClass(section.sizeClass), type);
}

// Adds the widths of a grade. Successive sections with the same nominal width make one width;
// for steel beams the nominal depth counts.
void FillWidths(GradeEntry& grade, const std::vector<DBSection>& sections, const DBMaterial& material) {
  const bool steel = material.materialType == MaterialType::Steel;
  const auto group = steel && material.databaseType == DatabaseType::Beam ? &DBSection::nominalD : &DBSection::nominalB;
  auto& widths = *grade.widths;
  for (size_t first = 0, next; first < sections.size(); first = next) {
    const DBSection& leader = sections[first];
    size_t used = 0;
    for (next = first; next < sections.size() && SameGroup(sections[next].*group, leader.*group); ++next)
      used += IsUsed(sections[next].useFlags);
    next = std::max(next, first + 1);
    if (used == 0) continue;

    WidthEntry& width = widths.emplace_back();
    width.actual = leader.b;
    width.nominal = leader.nominalB;
    if (steel) {
      width.groupD = leader.d;
      width.groupNominalD = leader.nominalD;
    }
    width.sections.reserve(used);
    for (size_t i = first; i < next; ++i) {
      if (!IsUsed(sections[i].useFlags)) continue;
      SectionEntry& section = width.sections.emplace_back(sections[i]);
      section.index = static_cast<int>(width.sections.size()) - 1;
      section.number = static_cast<int>(i);
      FillSection(section, grade, material.materialType);
    }
  }
}

void FillGrade(GradeEntry& grade, DatabaseGrade& source, const DBMaterial& material, int number) {
  GradeEntry* entry = &grade;
  for (size_t i = 0; i < source.records.size(); ++i) {
    if (i > 0) {
      entry->alternate = std::make_unique<GradeEntry>();
      entry->alternate->widths = grade.widths;
      entry = entry->alternate.get();
    }
    static_cast<DBGrade&>(*entry) = std::move(source.records[i]);
    entry->number = number + static_cast<int>(i);
    // If a grade has no strength for negative moments, the one for positive moments is used. The design of glulam makes
    // this replacement itself, and reports it.
    if (entry->FbComp < 0.001f && material.materialType != MaterialType::Glulam) entry->FbComp = entry->Fb;
    // If the modulus of the cross layers is missing, it becomes 0.7 of that of the longitudinal layers.
    // This is the smallest ratio in the standards.
    if (material.materialType == MaterialType::CLT && entry->ET < 0.001f) entry->ET = 0.7f * entry->E;
  }
  FillWidths(grade, source.sections, material);
}

void FillSpecies(SpeciesEntry& species, DatabaseSpecies& source, const DBMaterial& material) {
  static_cast<DBSpecies&>(species) = std::move(source.record);
  ComputeDensity(species, material.materialType);
  species.grades.reserve(source.grades.size());
  int number = 0;
  for (DatabaseGrade& grade : source.grades) {
    const int first = number;
    number += static_cast<int>(grade.records.size());
    if (!IsUsed(grade.records.front().useFlags)) continue;
    GradeEntry& entry = species.grades.emplace_back();
    entry.index = static_cast<int>(species.grades.size()) - 1;
    FillGrade(entry, grade, material, first);
  }
}

constexpr int DatabasesOfOtherCountry = 64;  // number of the error message

// A database without faults that belongs to another country.
class OtherCountry : public FileError {
 public:
  explicit OtherCountry(const std::string& path)
      : FileError(Cause::Foreign, path,
                  Format("%s is a materials database for the other country. This program cannot use it.", path)) {}
};

int CodeOf(FileError::Cause cause) {
  switch (cause) {
    case FileError::Cause::AccessDenied: return ErrorCode::DatabasesNotAccessible;
    case FileError::Cause::NotFound: return ErrorCode::DatabasesNotFound;
    case FileError::Cause::Foreign: return ErrorCode::DatabasesObsolete;
    default: return ErrorCode::DatabasesNotReadable;
  }
}

// Numbers of two texts: one starts an error message, and the other joins names in it.
constexpr int cannotBeOpened = 11061, orText = 11060;

}  // namespace

bool IsOfOtherCountry(const DBMaterial& header) {
  // Only US databases have a coefficient of variation.
  if (IsCanada()) return header.coeffVarE > 0;
  return header.coeffVarE == 0 && header.unitSystem != 0;
}

std::unique_ptr<MaterialEntry> LoadMaterial(const std::string& path) {
  if (IsOfOtherCountry(ReadDatabaseHeader(path))) throw OtherCountry(path);
  MaterialDatabase database =
      ReadPossibleDatabase(path, IsMetricBasis() ? DatabaseUnits::Metric : DatabaseUnits::Imperial);
  auto material = std::make_unique<MaterialEntry>();
  static_cast<DBMaterial&>(*material) = database.material;
  material->headerName = material->name;
  material->fileName = GetFileName(path);
  auto species = std::make_shared<std::vector<SpeciesEntry>>();
  species->reserve(database.species.size());
  for (size_t i = 0; i < database.species.size(); ++i) {
    if (!IsUsed(database.species[i].record.useFlags)) continue;
    SpeciesEntry& entry = species->emplace_back();
    entry.index = static_cast<int>(species->size()) - 1;
    entry.number = static_cast<int>(i);
    FillSpecies(entry, database.species[i], database.material);
  }
  material->species = std::move(species);
  return material;
}

void WLMaterialData::LoadDatabaseFile(const DatabaseListEntry& entry, DatabaseType type, int position) {
  const std::string path = JoinPath(folder_, entry.file);
  const std::string found = FindPath(path);
  try {
    if (!CanDesignJoistsOf(ReadDatabaseHeader(found.empty() ? path : found))) return;
    auto material = LoadMaterial(found.empty() ? path : found);
    material->name = entry.material;
    material->position = position;
    if (material->materialType != MaterialType::Steel) material->databaseType = type;
    const auto& both = *GetMaterials(DatabaseType::BeamAndJoist);
    if ((type == DatabaseType::Beam || type == DatabaseType::Joist) && !both.contains(entry.material)) {
      auto copy = std::make_unique<MaterialEntry>(*material);  // the copy shares the species, grades and sections
      copy->position = static_cast<int>(both.size());
      Add(DatabaseType::BeamAndJoist, std::move(copy));
    }
    Add(type, std::move(material));
  } catch (const OtherCountry&) {
    failures_.push_back({GetFileName(path), DatabasesOfOtherCountry});
  } catch (const ImpossibleMaterial& error) {
    failures_.push_back({Format("%s (%s)", GetFileName(path), error.fault), ErrorCode::DatabasesNotReadable});
  } catch (const FileError& error) {
    failures_.push_back({GetFileName(path), CodeOf(error.cause)});
  }
}

bool WLMaterialData::LoadDatabaseList(const std::string& iniPath, std::span<const DatabaseType> types) {
  const Profile ini(iniPath);
  folder_ = GetFolder(iniPath);
  std::string empty;
  for (const DatabaseType type : types) {
    int position = 0, listed = 0;
    std::set<std::string> names;
    for (const DatabaseListEntry& entry : ReadDatabaseList(ini, type)) {
      // Members refer to a material by its name, so a second material with the same name can't be used.
      if (entry.file.empty() || !names.insert(entry.material).second)
        failures_.push_back({entry.key, ErrorCode::DatabaseEntriesWrong});
      else
        LoadDatabaseFile(entry, type, position), ++listed;
      ++position;
    }
    if (listed == 0) empty += (empty.empty() ? "" : LoadText(orText)) + std::string(GetDatabaseKey(type));
  }
  if (!empty.empty()) emptyLists_ = empty;
  return empty.empty();
}

const MaterialEntry* WLMaterialData::OpenDatabaseFile(std::string_view fileName) {
  for (const Materials& list : lists_)
    for (const auto& [name, material] : list)
      if (EqualNoCase(material->fileName, fileName)) return material.get();
  if (const auto known = unlisted_.find(fileName); known != unlisted_.end()) return known->second.get();
  const std::string path = fileName.empty() ? "" : FindPath(JoinPath(folder_, GetFileName(fileName)));
  if (path.empty()) return nullptr;
  try {
    return (unlisted_[std::string(fileName)] = LoadMaterial(path)).get();
  } catch (const FileError&) {
    return nullptr;
  }
}

bool WLMaterialData::LoadInstalled() {
  const std::string path = JoinPath(InstalledDatabaseFolder(), "Database.ini");
  const Profile ini(path);
  std::vector<DatabaseType> types;
  for (int type = 0; type < static_cast<int>(DatabaseType::BeamAndJoist); ++type)
    if (!ReadDatabaseList(ini, static_cast<DatabaseType>(type)).empty())
      types.push_back(static_cast<DatabaseType>(type));
  return !types.empty() && LoadDatabaseList(path, types);
}

void WLMaterialData::ReportLoadFailures(MErrorArray& log) {
  for (const int code :
       {ErrorCode::DatabasesNotAccessible, ErrorCode::DatabasesNotFound, ErrorCode::DatabasesNotReadable,
        ErrorCode::DatabasesObsolete, DatabasesOfOtherCountry, ErrorCode::DatabaseEntriesWrong}) {
    std::string names;
    for (const LoadFailure& failure : failures_)
      if (failure.code == code) AppendToList(names, failure.name);
    const std::string opening = code == ErrorCode::DatabaseEntriesWrong ? "" : LoadText(cannotBeOpened);
    if (!names.empty()) log.LogErrorText(code, opening + Trim(GetErrorPattern(code)) + " " + names);
  }
  if (!emptyLists_.empty())
    log.LogErrorText(ErrorCode::TypesWithoutDatabase, GetErrorPattern(ErrorCode::TypesWithoutDatabase) + emptyLists_);
  failures_.clear();
  emptyLists_.clear();
}
