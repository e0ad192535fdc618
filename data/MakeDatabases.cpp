// Makes the installed materials databases of a country from the readable tables:
//   make_databases <folder of the tables> <US or Canada> <folder to write>
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <numbers>

#include "common/base/CsvTable.h"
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

// The unit of the numbers in a column. The heading of the column names a field of a record and
// this unit, like "Fb psi" or "K 10^6 lb".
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
    // A series of depths like "114:38:570" is no single number. ParseDepths reads it.
    if (row.Get(i).find(':') != std::string::npos) continue;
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

constexpr double poundsPerCubicFoot = 6365952;  // lb/ft3 in 1 N/mm3

// Returns the weight of wood at 19 % moisture content in lb/ft3, from its oven-dry specific gravity.
double WeightAt19(double gravity) {
  return 74.256 * gravity / (1 + 0.171 * gravity);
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
    {DatabaseType::Wall, ".oxw"}, {DatabaseType::Strapping, ".oxj"}, {DatabaseType::SillPlate, ".oxj"},
    {DatabaseType::Slab, ".oxs"}, {DatabaseType::WallSlab, ".oxs"}};

// Computes the resistances of a wide-flange beam by CSA S16, for a uniform moment. N, mm.
class WideFlange {
 public:
  WideFlange(const CsvTable::Row& row, double Fy) : row_(row), Fy_(Fy) {}

  void SetResistances(DBSection& section) const {
    constexpr double step = 500, fine = 10;
    section.Vr = static_cast<float>(ResistShear());
    section.Mr = static_cast<float>(phi * SectionMoment());
    double length = step;
    while (ResistMoment(length + fine) >= phi * SectionMoment()) length += fine;
    section.luMin = static_cast<float>(length);
    for (size_t i = 0; i < section.mrAtLu.size(); ++i)
      section.mrAtLu[i] = static_cast<float>(ResistMoment(step * static_cast<double>(i + 1)));
  }

 private:
  static constexpr double phi = 0.9, E = 200000, G = 77000;

  // Returns the moment that the section resists without lateral buckling (S16 13.5): the plastic moment up to class 2,
  // the elastic one in class 3. Thinner flanges buckle at a lower stress.
  double SectionMoment() const {
    const double flange = row_.GetNumber("b mm") / 2 / row_.GetNumber("flangeThickness mm");
    if (flange <= 170 / std::sqrt(Fy_)) return row_.GetNumber("Zx mm3") * Fy_;
    return row_.GetNumber("Sx mm3") * std::min(Fy_, std::pow(200 / flange, 2));
  }

  // Returns the moment resistance, which lateral buckling reduces (S16 13.6).
  // `unsupported`: the length between lateral supports.
  double ResistMoment(double unsupported) const {
    const double Iy = row_.GetNumber("Iy mm4"), k = std::numbers::pi / unsupported, M = SectionMoment();
    const double Mu =
        k * std::sqrt(E * Iy * G * row_.GetNumber("J mm4") + k * k * E * E * Iy * row_.GetNumber("Cw mm6"));
    return phi * (Mu <= 0.67 * M ? Mu : std::min(M, 1.15 * M * (1 - 0.28 * M / Mu)));
  }

  // Returns the shear resistance of a web without stiffeners (S16 13.4.1.1).
  double ResistShear() const {
    const double d = row_.GetNumber("depth mm"), w = row_.GetNumber("web mm");
    const double web = (d - 2 * row_.GetNumber("flangeThickness mm")) / w;
    return phi * d * w * std::min({0.66 * Fy_, 670 * std::sqrt(Fy_) / web, 961200 / (web * web)});
  }

  const CsvTable::Row& row_;
  const double Fy_;
};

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
        if (file.size() > 15) databases[i].Fail("the file name is too long for files of buildings");
        WriteDatabase(MakeDatabase(databases[i], type), JoinPath(target_, file));
        lists[type].push_back({"", databases[i].Get("material"), file});
      }
    }
    for (const auto& [type, entries] : lists) WriteDatabaseList(ini, type, entries);
    ini.Save();
  }

 private:
  CsvTable Read(const std::string& name) const { return CsvTable::Read(JoinPath(tables_, name + ".csv")); }

  void ReadSpecies(const CsvTable& table) {
    species_.clear();
    for (size_t i = 0; i < table.GetSize(); ++i) {
      DBSpecies species;
      species.name = table[i].Get("species");
      species.speciesGroup = static_cast<int>(table[i].GetNumber("group"));
      species.specificGravity = StoredDensity(table[i]);
      species_.push_back(species);
    }
  }

  // Returns the density as databases store it. I-joists: modulus of the flanges in MPa. Wood in the US: specific
  // gravity. Wood in Canada: weight at 19 % moisture content. Other products: weight. Weights are in N/mm3, and a
  // gravity is converted as if it were in lb/ft3.
  static float StoredDensity(const CsvTable::Row& row) {
    if (const double flangeE = row.GetNumber("flangeE 10^6 psi")) return static_cast<float>(flangeE * 6894.757);
    if (const double weight = row.GetNumber("weight lb/ft3")) return static_cast<float>(weight / poundsPerCubicFoot);
    if (const double weight = row.GetNumber("weight kN/m3")) return static_cast<float>(weight / 1e6);
    const double gravity = row.GetNumber("specific gravity");
    if (gravity == 0) row.Fail("no density");
    const double weight = IsUSA() ? gravity : WeightAt19(gravity);
    return static_cast<float>(weight / poundsPerCubicFoot);
  }

  // Replaces the specific gravity of a species with its weight at 19 % moisture content, since
  // databases of US panels store the weight.
  static void StoreWeight(DBSpecies& species) {
    const double gravity = species.specificGravity * poundsPerCubicFoot;
    species.specificGravity = static_cast<float>(WeightAt19(gravity) / poundsPerCubicFoot);
  }

  DBSpecies FindSpecies(const CsvTable::Row& row) const {
    const auto found = std::ranges::find(species_, row.Get("species"), &DBSpecies::name);
    if (found == species_.end()) row.Fail(Format("unknown species \"%s\"", row.Get("species")));
    return *found;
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
    material.glulamTable = static_cast<GlulamTable>(static_cast<int>(row.GetNumber("glulam table")));
    const CsvTable sizes = Read(row.Get("sizes"));
    for (const std::string& name : Split(row.Get("grades"), ' ')) AddGrades(database, Read(name), sizes);
    if (database.species.empty()) row.Fail("no species");
    ForEachGrade(database, [&](DatabaseGrade& grade) {
      if (const double thickest = row.GetNumber("thickest in"))
        std::erase_if(grade.sections, [&](const DBSection& section) { return section.nominalB > thickest; });
      for (DBSection& section : grade.sections) {
        section.stockLength = static_cast<float>(row.GetNumber("stock length ft") * (IsCanada() ? 304.8 : 1));
        if (material.materialType == MaterialType::CLT) ComputePanelStiffness(section, grade.records.front());
        if (material.materialType == MaterialType::Steel && type == DatabaseType::Column)
          ComputeSteelMoments(section, grade.records.front().steelFy);
      }
    });
    return database;
  }

  // Adds the grades of a table to the database. Successive lines with the same species and grade make one grade: they
  // hold its alternate values, or its values for different sizes.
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
      grade.sections = MakeSections(sizes, row, key);
      if (!row.Get("up to width in").empty())
        ApplyLines(
            grade, table, first, "up to width in", [](const DBSection& s) { return s.nominalD; }, widthFactors);
      if (!row.Get("up to laminations").empty())
        ApplyLines(
            grade, table, first, "up to laminations",
            [](const DBSection& s) { return std::round(s.d / s.laminationThickness); }, laminationFactors);
      if (!grade.sections.empty()) SpeciesOf(database, row).grades.push_back(std::move(grade));
    }
  }

  DatabaseSpecies& SpeciesOf(MaterialDatabase& database, const CsvTable::Row& row) const {
    const auto found = std::ranges::find_if(
        database.species, [&](const DatabaseSpecies& s) { return s.record.name == row.Get("species"); });
    if (found != database.species.end()) return *found;
    DatabaseSpecies& added = database.species.emplace_back(DatabaseSpecies{FindSpecies(row), {}});
    if (IsUSA() && database.material.materialType == MaterialType::CLT) StoreWeight(added.record);
    return added;
  }

  static std::vector<DBSection> MakeSections(const CsvTable& table, const CsvTable::Row& grade, std::string_view list) {
    std::vector<DBSection> sections;
    for (size_t i = 0; i < table.GetSize(); ++i) {
      const CsvTable::Row row = table[i];
      const std::string &classes = grade.Get("sizes"), &lists = row.Get("lists"), &species = row.Get("species");
      if (!classes.empty() && !HasWord(classes, row.Get("sizes"))) continue;
      if (!lists.empty() && !HasWord(lists, list)) continue;
      if (!species.empty() && species != grade.Get("species")) continue;
      DBSection section;
      FillRecord(section, row, table, SectionFields());
      if (!row.Get("Cw mm6").empty()) WideFlange(row, grade.GetNumber("steelFy")).SetResistances(section);
      for (const float depth : ParseDepths(row, section.d)) {
        section.d = depth;
        sections.push_back(WithDerivedSizes(section));
      }
    }
    return sections;
  }

  // Reads a series of depths: "114:38:570" stands for every 38 mm from 114 to 570 mm.
  static std::vector<float> ParseDepths(const CsvTable::Row& row, float single) {
    const auto parts = Split(row.Get(IsCanada() ? "d mm" : "d in"), ':');
    if (parts.size() != 3) return {single};
    double first = 0, step = 0, last = 0;
    if (!ParseNumber(parts[0], first) || !ParseNumber(parts[1], step) || !ParseNumber(parts[2], last) || step <= 0)
      row.Fail("depths are first:step:last");
    std::vector<float> depths;
    for (int i = 0; first + i * step < last + step / 2; ++i) depths.push_back(static_cast<float>(first + i * step));
    return depths;
  }

  static DBSection WithDerivedSizes(DBSection section) {
    const float inch = IsCanada() ? 25.4f : 1;
    const auto nominal = [&](float size) { return std::round(size / inch * 16) / 16; };
    if (section.nominalB == 0) section.nominalB = nominal(section.b);
    if (section.nominalD == 0) section.nominalD = nominal(section.d);
    if (section.nominalT == 0) section.nominalT = nominal(section.wallT);
    const bool large = HasLargeSizeClass(section.b, section.d, 1, IsCanada());
    section.sizeClass = large ? SizeClass::BeamsAndStringers : SizeClass::PostsAndTimbers;
    return section;
  }

  // Pairs of a grade's strength and the factor by which a section multiplies it. A table can have several lines for
  // one grade, each up to a certain size. ApplyLines keeps the strengths of the last line, and turns the other
  // lines into factors of the smaller sections.
  using Factors = std::vector<std::pair<float DBGrade::*, float DBSection::*>>;
  inline static const Factors widthFactors{
      {&DBGrade::Fb, &DBSection::CFb}, {&DBGrade::Ft, &DBSection::CFt}, {&DBGrade::Fc, &DBSection::CFc}};
  inline static const Factors laminationFactors{
      {&DBGrade::Fby, &DBSection::CFt}, {&DBGrade::Fvy, &DBSection::CFv}, {&DBGrade::Fc, &DBSection::CFc}};

  template <class Size>
  static void ApplyLines(DatabaseGrade& grade, const CsvTable& table, size_t first, const char* limit, Size size,
                         const Factors& factors) {
    const DBGrade base = grade.records.back();
    for (DBSection& section : grade.sections)
      for (size_t i = 0; i < grade.records.size(); ++i) {
        if (size(section) > table[first + i].GetNumber(limit)) continue;
        for (const auto& [value, factor] : factors) section.*factor *= grade.records[i].*value / base.*value;
        break;
      }
    grade.records = {base};
  }

  template <class Visit>
  static void ForEachGrade(MaterialDatabase& database, Visit visit) {
    for (DatabaseSpecies& species : database.species)
      for (DatabaseGrade& grade : species.grades) visit(grade);
  }

  // Computes the stiffness along a panel that is 1 m or 1 ft wide. Cross layers count with 1/30 of their modulus.
  static void ComputePanelStiffness(DBSection& section, const DBGrade& grade) {
    const double width = IsCanada() ? 1000 : 12, middle = section.d / 2;
    double bottom = 0, stiffness = 0;
    for (int layer = 0; layer < section.cltLayers; ++layer) {
      const bool lengthwise = layer % 2 == 0;
      const double t = lengthwise ? section.cltLongitudinalT : section.cltTransverseT, arm = bottom + t / 2 - middle;
      stiffness += (lengthwise ? grade.E : grade.ET / 30) * width * t * (t * t / 12 + arm * arm);
      bottom += t;
    }
    section.EI = static_cast<float>(stiffness);
  }

  // Computes the moment resistances of a hollow section about both axes, by S16 13.5 with the resistance factor 0.9:
  // plastic moments up to class 2, otherwise elastic ones.
  static void ComputeSteelMoments(DBSection& section, float Fy) {
    const auto moment = [&](float width, float plastic, float elastic) {
      const bool compact = (width - 4 * section.wallT) / section.wallT <= 525 / std::sqrt(Fy);
      return 0.9f * Fy * (compact ? plastic : elastic);
    };
    section.Mrx = moment(section.b, section.Zx, section.Sx);
    section.Mry = moment(section.d, section.Zy, section.Sy);
  }

  std::string tables_, target_;
  std::vector<DBSpecies> species_;
};

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) {
    std::fputs("make_databases <folder of the tables> <US or Canada> <folder to write>\n", stderr);
    return 2;
  }
  CreateFolders(arguments[3]);
  RemoveFile(JoinPath(arguments[3], "Database.ini"));
  DatabaseMaker(arguments[1], arguments[3]).MakeCountry(arguments[2]);
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
