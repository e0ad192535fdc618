#include "common/materials/MaterialDatabase.h"

#include <bit>
#include <cmath>
#include <cstring>

#include "common/materials/RecordFields.h"
#include "common/units/Units.h"
#include "platform/core/File.h"
#include "platform/core/OneLine.h"
#include "platform/core/Text.h"

static_assert(std::endian::native == std::endian::little);

namespace {

constexpr int headerValues = 5, speciesValues = 2;
constexpr size_t signatureSize = 6;
constexpr size_t headerSize = 60 + 4 * headerValues, speciesSize = 44 + 4 * speciesValues;
// Value in the header of a CLT file whose panels are cut to beams. Their sections hold shear strengths on edge.
constexpr int panelsCutToBeams = 1;

size_t GradeSize(int version) {
  return 44 + 4 * static_cast<size_t>(GetValueCounts(version).grade);
}
size_t SectionSize(int version) {
  return 26 + 4 * static_cast<size_t>(GetValueCounts(version).section);
}

// Offsets within the records of a file.
namespace At {
constexpr size_t children = 20, childCount = 24, number = 26, speciesExtra = 28, useFlags = 30, alternate = 36,
                 values = 44, headerValues = 60;
constexpr size_t b = 0, d = 4, sizeClass = 8, nominalB = 10, nominalD = 14, sectionUseFlags = 18, sectionValues = 26;
}  // namespace At

// More than any value of a section, in either unit system: glulam of 365 x 2128 mm has an EI of 4e15 N.mm2.
// Calculations with values up to this limit don't overflow.
constexpr float largestValue = 1e18f;
bool IsSize(float length) {
  return length == 0 || (length > 1e-3f && length < 1e5f);
}

constexpr int unitFlag = 100;  // added to the unit system by old programs

[[noreturn]] void RefuseDamaged(const std::string& path) {
  throw FileError(FileError::Cause::Truncated, path, Format("%s is damaged or not complete.", path));
}

class Node {
 public:
  Node(std::span<const uint8_t> bytes, const std::string& path) : bytes_(bytes), path_(path) {}

  template <class T>
  T Get(size_t offset) const {
    T value;
    std::memcpy(&value, bytes_.data() + offset, sizeof value);
    if constexpr (std::is_floating_point_v<T>)
      if (!(std::fabs(value) < largestValue)) RefuseDamaged(path_);
    return value;
  }
  float GetValue(size_t values, int slot) const { return Get<float>(values + 4 * static_cast<size_t>(slot)); }
  std::string GetName() const {
    const auto* text = reinterpret_cast<const char*>(bytes_.data());
    return ToOneLine(FromWindows1252({text, strnlen(text, 15)}));
  }

 private:
  std::span<const uint8_t> bytes_;
  const std::string& path_;
};

class Reader {
 public:
  Reader(std::span<const uint8_t> content, const std::string& path) : content_(content), path_(path) {}

  DBMaterial ReadHeader() {
    const std::string signature(content_.begin(), content_.begin() + std::min(signatureSize, content_.size()));
    long long version = 0;
    // Any letters may precede the version.
    if (signature.size() < signatureSize || !ParseInteger(signature.substr(3, 2), version))
      throw FileError(FileError::Cause::Foreign, path_, Format("%s is not a materials database.", path_));
    if (GetValueCounts(static_cast<int>(version)).grade == 0)
      throw FileError(FileError::Cause::Foreign, path_,
                      Format("%s was saved by an unknown version of the program (database version %d), and cannot be "
                             "read. Use another database, or the newest version of the program.",
                             path_, version));

    const Node node = GetNode(signatureSize, headerSize);
    DBMaterial material;
    material.fileVersion = static_cast<int>(version);
    material.name = node.GetName();
    const int unitSystem = GetInteger(node.GetValue(At::headerValues, 0) + 0.5f);
    material.unitSystem = unitSystem >= unitFlag ? unitSystem - unitFlag : unitSystem;
    DecodeMaterialCode(node.GetValue(At::headerValues, 1), material);
    material.edition = GetInteger(node.GetValue(At::headerValues, 2));
    const int extra = GetInteger(node.GetValue(At::headerValues, 3));
    if (material.materialType == MaterialType::Steel && (extra == 0 || extra == 2))
      material.databaseType = static_cast<DatabaseType>(extra);
    if (material.materialType == MaterialType::CLT && extra == panelsCutToBeams)
      material.databaseType = DatabaseType::Beam;
    if (version == 22) material.glulamTable = static_cast<GlulamTable>(extra);
    material.coeffVarE = node.GetValue(At::headerValues, 4);
    speciesCount_ = node.Get<uint16_t>(At::childCount);
    return material;
  }

  MaterialDatabase Read(DatabaseUnits units) {
    MaterialDatabase database;
    database.material = ReadHeader();
    const bool fileMetric = database.material.unitSystem != 0;
    metric_ = units == DatabaseUnits::AsInFile ? fileMetric : units == DatabaseUnits::Metric;
    database.material.unitSystem = metric_;
    const DatabaseFormat format = database.GetFormat();
    version_ = format.version;
    gradeFields_ = StoredGradeFields(format, fileMetric, metric_);
    sectionFields_ = StoredSectionFields(format, fileMetric, metric_);
    lengthFactor_ = fileMetric == metric_ ? 1 : metric_ ? 25.4f : 1 / 25.4f;
    materialType_ = format.materialType;

    ClaimList(signatureSize + headerSize, speciesCount_, speciesSize);
    database.species.resize(speciesCount_);
    for (size_t i = 0; i < speciesCount_; ++i)
      ReadSpecies(GetNode(signatureSize + headerSize + i * speciesSize, speciesSize), database.species[i]);
    return database;
  }

 private:
  static int GetInteger(float value) { return std::fabs(value) < 1e6f ? static_cast<int>(value) : 0; }

  Node GetNode(size_t offset, size_t size) const {
    RequireNodes(offset, 1, size);
    return Node(content_.subspan(offset, size), path_);
  }

  void RequireNodes(size_t offset, size_t count, size_t size) const {
    if (offset > content_.size() || count > (content_.size() - offset) / size) RefuseDamaged(path_);
  }

  // Checks a list of records. Each list has its own place in the file, so that
  // all together can't be larger than the file.
  void ClaimList(size_t offset, size_t count, size_t size) {
    RequireNodes(offset, count, size);
    claimed_ += count * size;
    if (claimed_ > content_.size()) RefuseDamaged(path_);
  }

  void ReadSpecies(const Node& node, DatabaseSpecies& species) {
    species.record.name = node.GetName();
    species.record.specificGravity = node.GetValue(At::values, 0);
    species.record.speciesGroup = GetInteger(node.GetValue(At::values, 1));
    species.record.seriesCode = node.Get<int16_t>(At::speciesExtra);
    species.record.useFlags = node.Get<uint16_t>(At::useFlags);

    const size_t offset = node.Get<uint32_t>(At::children), count = node.Get<uint16_t>(At::childCount);
    ClaimList(offset, count, GradeSize(version_));
    bool alternateFollows = false;
    for (size_t i = 0; i < count; ++i) {
      const Node grade = GetNode(offset + i * GradeSize(version_), GradeSize(version_));
      if (!alternateFollows) species.grades.emplace_back();
      species.grades.back().records.push_back(ReadGrade(grade));
      alternateFollows = grade.Get<uint32_t>(At::alternate) != 0;
      if (!alternateFollows || i + 1 == count) ReadSections(grade, species.grades.back().sections);
    }
  }

  DBGrade ReadGrade(const Node& node) const {
    DBGrade grade;
    grade.name = node.GetName();
    grade.gradeKind = node.Get<int16_t>(At::number);
    grade.useFlags = node.Get<uint16_t>(At::useFlags);
    for (const auto& field : gradeFields_) field.set(grade, node.GetValue(At::values, field.slot) * field.factor);
    if (materialType_ == MaterialType::CLT) {
      grade.FbComp = grade.Fb;
      if (std::fabs(grade.Fs90 - grade.Fv) <= 1e-5f * std::fabs(grade.Fv)) grade.Fs90 = grade.Fs0;
    }
    return grade;
  }

  void ReadSections(const Node& grade, std::vector<DBSection>& sections) {
    const size_t offset = grade.Get<uint32_t>(At::children), count = grade.Get<uint16_t>(At::childCount);
    const size_t size = SectionSize(version_);
    ClaimList(offset, count, size);
    sections.resize(count);
    for (size_t i = 0; i < count; ++i) {
      const Node node(content_.subspan(offset + i * size, size), path_);
      DBSection& section = sections[i];
      section.b = node.Get<float>(At::b) * lengthFactor_;
      section.d = node.Get<float>(At::d) * lengthFactor_;
      if (!IsSize(section.b) || !IsSize(section.d)) RefuseDamaged(path_);
      section.sizeClass = static_cast<SizeClass>(node.Get<int16_t>(At::sizeClass));
      section.nominalB = node.Get<float>(At::nominalB);
      section.nominalD = node.Get<float>(At::nominalD);
      section.useFlags = node.Get<uint16_t>(At::sectionUseFlags);
      for (const auto& field : sectionFields_)
        field.set(section, node.GetValue(At::sectionValues, field.slot) * field.factor);
    }
  }

  std::span<const uint8_t> content_;
  std::string path_;
  size_t speciesCount_ = 0, claimed_ = 0;
  int version_ = 0;
  bool metric_ = false;
  float lengthFactor_ = 1;
  MaterialType materialType_ = MaterialType::None;
  std::vector<StoredField<DBGrade>> gradeFields_;
  std::vector<StoredField<DBSection>> sectionFields_;
};

class Writer {
 public:
  explicit Writer(const MaterialDatabase& database) : database_(database) {
    const DatabaseFormat format = database.GetFormat();
    version_ = format.version;
    if (GetValueCounts(version_).grade == 0)
      throw SuiteError(Format("%s: database version %d cannot be written.", database.material.name, version_));
    const bool metric = database.material.unitSystem != 0;
    gradeFields_ = StoredGradeFields(format, metric, metric);
    sectionFields_ = StoredSectionFields(format, metric, metric);
  }

  std::vector<uint8_t> Write() {
    std::vector<const DatabaseSpecies*> written;
    for (const DatabaseSpecies& species : database_.species)
      if (CountGrades(species) > 0) written.push_back(&species);

    WriteSignature();
    WriteHeader(written.size());
    size_t gradeOffset = signatureSize + headerSize + written.size() * speciesSize;
    for (const DatabaseSpecies* species : written) {
      const size_t count = CountGrades(*species);
      WriteSpecies(species->record, gradeOffset, count);
      gradeOffset += count * GradeSize(version_);
    }
    size_t sectionOffset = gradeOffset;
    ForEachGrade(written, [&](const DatabaseGrade& grade) {
      for (size_t i = 0; i < grade.records.size(); ++i) {
        const bool last = i + 1 == grade.records.size();
        WriteGrade(grade.records[i], last ? sectionOffset : 0, last ? grade.sections.size() : 0, !last);
      }
      sectionOffset += grade.sections.size() * SectionSize(version_);
    });
    ForEachGrade(written, [&](const DatabaseGrade& grade) {
      for (const DBSection& section : grade.sections) WriteSection(section);
    });
    return std::move(bytes_);
  }

 private:
  static size_t CountGrades(const DatabaseSpecies& species) {
    size_t count = 0;
    for (const DatabaseGrade& grade : species.grades)
      if (!grade.sections.empty()) count += grade.records.size();
    return count;
  }

  template <class Visit>
  static void ForEachGrade(const std::vector<const DatabaseSpecies*>& written, Visit visit) {
    for (const DatabaseSpecies* species : written)
      for (const DatabaseGrade& grade : species->grades)
        if (!grade.sections.empty()) visit(grade);
  }

  void AddNode(size_t size) {
    node_ = bytes_.size();
    bytes_.resize(node_ + size);
  }
  template <class T>
  void Put(size_t offset, T value) {
    std::memcpy(bytes_.data() + node_ + offset, &value, sizeof value);
  }
  void PutValue(size_t values, int slot, float value) { Put(values + 4 * static_cast<size_t>(slot), value); }
  void PutCount(size_t offset, size_t count) {
    if (count > INT16_MAX)
      throw SuiteError(Format("%s: too many records for a materials database.", database_.material.name));
    Put(offset, static_cast<int16_t>(count));
  }
  void PutName(const std::string& name) {
    const std::string stored = ToStoredText(LeftCharacters(name, 15));
    std::memcpy(bytes_.data() + node_, stored.data(), stored.size());
  }

  void WriteSignature() {
    AddNode(signatureSize);
    const std::string signature = Format("oxr%d", version_);
    std::memcpy(bytes_.data(), signature.data(), signature.size());
  }

  void WriteHeader(size_t speciesCount) {
    const DBMaterial& material = database_.material;
    AddNode(headerSize);
    PutName(material.name);
    PutCount(At::childCount, speciesCount);
    PutValue(At::headerValues, 0, static_cast<float>(material.unitSystem));
    PutValue(At::headerValues, 1, EncodeMaterialCode(material));
    PutValue(At::headerValues, 2, static_cast<float>(material.edition));
    if (material.materialType == MaterialType::Steel)
      PutValue(At::headerValues, 3, material.databaseType == DatabaseType::Column ? 2 : 0);
    if (material.materialType == MaterialType::CLT && material.databaseType == DatabaseType::Beam)
      PutValue(At::headerValues, 3, panelsCutToBeams);
    if (version_ == 22) PutValue(At::headerValues, 3, static_cast<float>(material.glulamTable));
    PutValue(At::headerValues, 4, material.coeffVarE);
  }

  void WriteSpecies(const DBSpecies& species, size_t offset, size_t count) {
    AddNode(speciesSize);
    PutName(species.name);
    Put(At::children, static_cast<uint32_t>(offset));
    PutCount(At::childCount, count);
    Put(At::speciesExtra, static_cast<int16_t>(species.seriesCode));
    Put(At::useFlags, static_cast<uint16_t>(species.useFlags));
    PutValue(At::values, 0, species.specificGravity);
    PutValue(At::values, 1, static_cast<float>(species.speciesGroup));
  }

  void WriteGrade(const DBGrade& grade, size_t offset, size_t count, bool alternateFollows) {
    AddNode(GradeSize(version_));
    PutName(grade.name);
    Put(At::children, static_cast<uint32_t>(offset));
    PutCount(At::childCount, count);
    Put(At::number, static_cast<int16_t>(grade.gradeKind));
    Put(At::useFlags, static_cast<uint16_t>(grade.useFlags));
    Put(At::alternate, uint32_t{alternateFollows});
    for (const auto& field : gradeFields_) PutValue(At::values, field.slot, field.get(grade) / field.factor);
  }

  void WriteSection(const DBSection& section) {
    AddNode(SectionSize(version_));
    Put(At::b, section.b);
    Put(At::d, section.d);
    Put(At::sizeClass, static_cast<int16_t>(section.sizeClass));
    Put(At::nominalB, section.nominalB);
    Put(At::nominalD, section.nominalD);
    Put(At::sectionUseFlags, static_cast<uint16_t>(section.useFlags));
    for (const auto& field : sectionFields_) PutValue(At::sectionValues, field.slot, field.get(section) / field.factor);
  }

  const MaterialDatabase& database_;
  int version_ = 0;
  std::vector<StoredField<DBGrade>> gradeFields_;
  std::vector<StoredField<DBSection>> sectionFields_;
  std::vector<uint8_t> bytes_;
  size_t node_ = 0;
};

}  // namespace

DatabaseFormat MaterialDatabase::GetFormat() const {
  return {material.fileVersion, material.materialType, material.databaseType, material.productCode, material.edition};
}

float EncodeMaterialCode(const DBMaterial& material) {
  return static_cast<float>(static_cast<int>(material.materialType) + 10 * material.custom + 100 * material.multiPly +
                            1000 * static_cast<int>(material.productCode));
}

void DecodeMaterialCode(float code, DBMaterial& material) {
  const int number = code >= 0 && code < 32768 ? static_cast<int>(code + 0.5f) : 0;
  material.productCode = static_cast<ProductCode>(number / 1000);
  material.multiPly = number / 100 % 10;
  int type = number % 100;
  material.custom = type >= 10 && type <= 20;
  if (material.custom) type -= 10;
  material.materialType = static_cast<MaterialType>(type);
}

MaterialDatabase ReadDatabase(std::span<const uint8_t> content, const std::string& path, DatabaseUnits units) {
  return Reader(content, path).Read(units);
}

MaterialDatabase ReadDatabase(const std::string& path, DatabaseUnits units) {
  return ReadDatabase(ReadFile(path), path, units);
}

DBMaterial ReadDatabaseHeader(const std::string& path) {
  return Reader(ReadFileStart(path, signatureSize + headerSize), path).ReadHeader();
}

std::vector<uint8_t> EncodeDatabase(const MaterialDatabase& database) {
  return Writer(database).Write();
}

void WriteDatabase(const MaterialDatabase& database, const std::string& path) {
  SaveFile(path, EncodeDatabase(database), [](const std::string& written) { ReadDatabase(written); });
}

size_t FindSectionPosition(const std::vector<DBSection>& sections, const DBSection& section) {
  const bool actual = IsCanada();
  const float same = actual ? 0.5f : 0.03125f;
  const auto before = [&](const DBSection& s) {
    const float width = actual ? s.b : s.nominalB, keyWidth = actual ? section.b : section.nominalB;
    if (std::fabs(width - keyWidth) < same)
      return (actual ? s.d : s.nominalD) < (actual ? section.d : section.nominalD);
    return width < keyWidth;
  };
  size_t position = 0;
  while (position < sections.size() && before(sections[position])) ++position;
  return position;
}
