// Makes the installed materials databases of both countries from the readable tables:
//   make_databases <folder of the tables> <folder to write>
#include <algorithm>
#include <cstdio>
#include <map>

#include "common/CsvTable.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/DerivedValues.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/RecordFields.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

// A column is headed by the name of a record's field and the unit of its numbers: "Fb psi", "K 10^6 lb".
struct ColumnUnit {
  double factor = 1;
  bool metric = false, given = false;
};

ColumnUnit ParseUnit(std::string_view text, const CsvTable::Row& row) {
  static const std::map<std::string_view, ColumnUnit> units{{"psi", {1, false, true}},
                                                            {"in", {1, false, true}},
                                                            {"lb", {1, false, true}},
                                                            {"ft", {1, false, true}},
                                                            {"lb.ft", {12, false, true}},
                                                            {"lb.in2", {1, false, true}},
                                                            {"lb/ft", {1.0 / 12, false, true}},
                                                            {"MPa", {1, true, true}},
                                                            {"mm", {1, true, true}},
                                                            {"N", {1, true, true}},
                                                            {"kN", {1e3, true, true}},
                                                            {"kN.m", {1e6, true, true}},
                                                            {"mm2", {1, true, true}},
                                                            {"mm3", {1, true, true}},
                                                            {"mm4", {1, true, true}},
                                                            {"kg/m", {9.80665e-3, true, true}}};
  double scale = 1;
  if (text.starts_with("10^6 ")) scale = 1e6, text.remove_prefix(5);
  const auto found = units.find(text);
  if (found == units.end()) row.Fail(Format("unknown unit \"%s\"", text));
  ColumnUnit unit = found->second;
  unit.factor *= scale;
  return unit;
}

template <class Record>
void FillRecord(Record& record, const CsvTable::Row& row, const CsvTable& table,
                const std::vector<RecordField<Record>>& fields) {
  for (size_t i = 0; i < table.GetColumns().size(); ++i) {
    const std::string& column = table.GetColumns()[i];
    const size_t blank = std::min(column.find(' '), column.size());
    const auto field = std::ranges::find(fields, std::string_view(column).substr(0, blank), &RecordField<Record>::name);
    double value = 0;
    if (field == fields.end() || row.Get(i).empty()) continue;
    if (!ParseNumber(row.Get(i), value)) row.Fail(Format("\"%s\" is no number", row.Get(i)));
    if (blank < column.size()) {
      const ColumnUnit unit = ParseUnit(std::string_view(column).substr(blank + 1), row);
      value *= unit.factor;
      if (unit.metric && IsUSA()) value *= ImperialPerMetric(field->kind);
      if (!unit.metric && IsCanada()) value /= ImperialPerMetric(field->kind);
    }
    field->set(record, static_cast<float>(value));
  }
}

bool HasWord(std::string_view words, std::string_view word) {
  const auto list = Split(words, ' ');
  return std::ranges::find(list, word) != list.end();
}

MaterialType ParseType(const CsvTable::Row& row) {
  static const std::map<std::string, MaterialType> types{
      {"sawn", MaterialType::Sawn}, {"glulam", MaterialType::Glulam},  {"MSR", MaterialType::MSR},
      {"SCL", MaterialType::SCL},   {"I-joist", MaterialType::IJoist}, {"steel", MaterialType::Steel},
      {"CLT", MaterialType::CLT}};
  const auto found = types.find(row.Get("type"));
  if (found == types.end()) row.Fail("unknown type");
  return found->second;
}

constexpr std::pair<DatabaseType, const char*> extensions[] = {
    {DatabaseType::Beam, ".oxb"}, {DatabaseType::Joist, ".oxj"},     {DatabaseType::Column, ".oxc"},
    {DatabaseType::Wall, ".oxw"}, {DatabaseType::Strapping, ".oxb"}, {DatabaseType::SillPlate, ".oxb"},
    {DatabaseType::Slab, ".oxs"}, {DatabaseType::WallSlab, ".oxs"}};

class DatabaseMaker {
 public:
  DatabaseMaker(std::string tables, std::string target) : tables_(std::move(tables)), target_(std::move(target)) {}

  void MakeCountry(std::string_view country) {
    const RegionScope region(country == "Canada" ? REGION::Canada : REGION::USA);
    ReadSpecies(Read(IsCanada() ? "canada-species" : "us-species"));
    Profile ini(JoinPath(target_, "Database.ini"));
    std::map<DatabaseType, std::vector<DatabaseListEntry>> lists;
    const CsvTable databases = Read("databases");
    for (size_t i = 0; i < databases.GetSize(); ++i) {
      if (databases[i].Get("country") != country) continue;
      for (const auto& [type, extension] : extensions) {
        if (!HasWord(databases[i].Get("lists"), GetDatabaseKey(type))) continue;
        const std::string file = databases[i].Get("file") + extension;
        WriteDatabase(MakeDatabase(databases[i], type), JoinPath(target_, file));
        lists[type].push_back({"", databases[i].Get("material"), file});
      }
    }
    for (const auto& [type, entries] : lists) WriteDatabaseList(ini, type, entries);
    ini.Save();
  }

 private:
  struct SpeciesData {
    DBSpecies record;
    double gravity;
  };

  CsvTable Read(const std::string& name) const { return CsvTable::Read(JoinPath(tables_, name + ".csv")); }

  void ReadSpecies(const CsvTable& table) {
    species_.clear();
    for (size_t i = 0; i < table.GetSize(); ++i) {
      SpeciesData species;
      species.record.name = table[i].Get("species");
      species.record.speciesGroup = static_cast<int>(table[i].GetNumber("group"));
      species.gravity = table[i].GetNumber("specific gravity");
      species_.push_back(species);
    }
  }

  DBSpecies FindSpecies(const CsvTable::Row& row) const {
    const auto found =
        std::ranges::find_if(species_, [&](const auto& s) { return s.record.name == row.Get("species"); });
    if (found == species_.end()) row.Fail(Format("unknown species \"%s\"", row.Get("species")));
    DBSpecies species = found->record;
    species.specificGravity = StoredDensity(found->gravity);
    return species;
  }

  // The US files hold the gravity, the Canadian ones the weight at 19 % moisture content, both as if in lb/ft3.
  static float StoredDensity(double gravity) {
    const double weight = IsUSA() ? gravity : 74.256 * gravity / (1 + 0.171 * gravity);
    return static_cast<float>(weight / 6365952);
  }

  MaterialDatabase MakeDatabase(const CsvTable::Row& row, DatabaseType type) const {
    MaterialDatabase database;
    DBMaterial& material = database.material;
    material.name = row.Get("material");
    material.materialType = ParseType(row);
    material.unitSystem = IsCanada();
    material.fileVersion = static_cast<int>(row.GetNumber("version"));
    material.multiPly = static_cast<int>(row.GetNumber("plies"));
    material.coeffVarE = static_cast<float>(row.GetNumber("COV E"));
    material.databaseType = type;
    const CsvTable sizes = Read(row.Get("sizes"));
    for (const std::string& name : Split(row.Get("grades"), ' ')) AddGrades(database, Read(name), sizes);
    if (database.species.empty()) row.Fail("no species");
    return database;
  }

  // Lines of one species and grade that follow one another are its alternates, or its values by width.
  void AddGrades(MaterialDatabase& database, const CsvTable& table, const CsvTable& sizes) const {
    for (size_t first = 0, next; first < table.GetSize(); first = next) {
      const CsvTable::Row row = table[first];
      for (next = first + 1; next < table.GetSize() && table[next].Get("species") == row.Get("species") &&
                             table[next].Get("grade") == row.Get("grade");)
        ++next;
      const std::string key(GetDatabaseKey(database.material.databaseType));
      if (!row.Get("lists").empty() && !HasWord(row.Get("lists"), key)) continue;

      DatabaseGrade grade;
      for (size_t i = first; i < next; ++i) {
        DBGrade& record = grade.records.emplace_back();
        record.name = row.Get("grade");
        record.gradeKind = static_cast<int>(table[i].GetNumber("kind", 1));
        FillRecord(record, table[i], table, GradeFields());
      }
      grade.sections = MakeSections(sizes, row.Get("sizes"), key);
      if (!row.Get("up to width in").empty()) ApplyWidths(grade, table, first);
      if (!grade.sections.empty()) SpeciesOf(database, row).grades.push_back(std::move(grade));
    }
  }

  DatabaseSpecies& SpeciesOf(MaterialDatabase& database, const CsvTable::Row& row) const {
    const auto found = std::ranges::find_if(
        database.species, [&](const DatabaseSpecies& s) { return s.record.name == row.Get("species"); });
    if (found != database.species.end()) return *found;
    database.species.push_back({FindSpecies(row), {}});
    return database.species.back();
  }

  static std::vector<DBSection> MakeSections(const CsvTable& table, std::string_view classes, std::string_view list) {
    std::vector<DBSection> sections;
    for (size_t i = 0; i < table.GetSize(); ++i) {
      const CsvTable::Row row = table[i];
      if (!classes.empty() && !HasWord(classes, row.Get("sizes"))) continue;
      if (!row.Get("lists").empty() && !HasWord(row.Get("lists"), list)) continue;
      DBSection& section = sections.emplace_back();
      FillRecord(section, row, table, SectionFields());
      if (section.nominalB == 0) section.nominalB = section.b / (IsCanada() ? 25.4f : 1);
      if (section.nominalD == 0) section.nominalD = section.d / (IsCanada() ? 25.4f : 1);
      section.sizeClass = HasLargeSizeClass(section.b, section.d, 1, IsCanada()) ? SizeClass::BeamsAndStringers
                                                                                 : SizeClass::PostsAndTimbers;
    }
    return sections;
  }

  // The widest line gives the grade's values, the others the factors of the sections up to their width.
  static void ApplyWidths(DatabaseGrade& grade, const CsvTable& table, size_t first) {
    const DBGrade base = grade.records.back();
    for (DBSection& section : grade.sections)
      for (size_t i = 0; i < grade.records.size(); ++i) {
        if (section.nominalD > table[first + i].GetNumber("up to width in")) continue;
        const DBGrade& values = grade.records[i];
        section.CFb *= values.Fb / base.Fb;
        section.CFt *= values.Ft / base.Ft;
        section.CFc *= values.Fc / base.Fc;
        break;
      }
    grade.records = {base};
  }

  std::string tables_, target_;
  std::vector<SpeciesData> species_;
};

}  // namespace

int main(int count, char** arguments) try {
  if (count != 3) {
    std::fputs("make_databases <folder of the tables> <folder to write>\n", stderr);
    return 2;
  }
  CreateFolders(arguments[2]);
  RemoveFile(JoinPath(arguments[2], "Database.ini"));
  DatabaseMaker maker(arguments[1], arguments[2]);
  maker.MakeCountry("US");
  maker.MakeCountry("Canada");
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
