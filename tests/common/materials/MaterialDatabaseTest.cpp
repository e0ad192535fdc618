#include <gtest/gtest.h>

#include <random>
#include <set>

#include "common/materials/MaterialDatabase.h"
#include "common/materials/RecordFields.h"
#include "common/units/RegionScope.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "tests/platform/core/TestFolder.h"

namespace {

struct Kind {
  MaterialType type;
  int version;
  DatabaseType list;
  ProductCode product;
};

const Kind kinds[] = {
    {MaterialType::Sawn, 21, DatabaseType::Beam, ProductCode::None},
    {MaterialType::Glulam, 21, DatabaseType::Column, ProductCode::None},
    {MaterialType::Glulam, 22, DatabaseType::Beam, ProductCode::None},
    {MaterialType::MSR, 20, DatabaseType::Wall, ProductCode::None},
    {MaterialType::MSR, 22, DatabaseType::Joist, ProductCode::None},
    {MaterialType::SCL, 21, DatabaseType::Beam, ProductCode::CustomSCL},
    {MaterialType::SCL, 21, DatabaseType::Beam, ProductCode::SCL18},
    {MaterialType::IJoist, 21, DatabaseType::Joist, ProductCode::None},
    {MaterialType::IJoist, 23, DatabaseType::Joist, ProductCode::None},
    {MaterialType::IJoist, 30, DatabaseType::Joist, ProductCode::PinnedTapered},
    {MaterialType::IJoist, 31, DatabaseType::Joist, ProductCode::None},
    {MaterialType::IJoist, 32, DatabaseType::Joist, ProductCode::None},
    {MaterialType::IJoist, 33, DatabaseType::Joist, ProductCode::None},
    {MaterialType::IJoist, 34, DatabaseType::Joist, ProductCode::None},
    {MaterialType::IJoist, 35, DatabaseType::Joist, ProductCode::None},
    {MaterialType::Steel, 24, DatabaseType::Beam, ProductCode::None},
    {MaterialType::Steel, 24, DatabaseType::Column, ProductCode::None},
    {MaterialType::CLT, 30, DatabaseType::Slab, ProductCode::CLT28},
};

MaterialDatabase EmptyDatabase(const Kind& kind) {
  MaterialDatabase database;
  database.material.name = "Épinette";
  database.material.materialType = kind.type;
  database.material.fileVersion = kind.version;
  database.material.databaseType = kind.list;
  database.material.productCode = kind.product;
  database.material.unitSystem = IsCanada();
  return database;
}

// Returns a record that has a different number in each of the given fields.
template <class Record>
Record Numbered(const std::vector<StoredField<Record>>& fields, float first) {
  Record record;
  for (const auto& field : fields) field.set(record, first++);
  return record;
}

MaterialDatabase FullDatabase(const Kind& kind) {
  MaterialDatabase database = EmptyDatabase(kind);
  const DatabaseFormat format = database.GetFormat();
  DatabaseGrade grade;
  for (int i = 0; i < 2; ++i) {
    grade.records.push_back(Numbered(StoredGradeFields(format, true, true), 100.0f * (i + 1)));
    grade.records.back().name = "SS";
    grade.records.back().gradeKind = i + 1;
    // Some files have one specific gravity for both faces.
    grade.records.back().SGSide = grade.records.back().SGTop;
  }
  for (int i = 0; i < 3; ++i) {
    grade.sections.push_back(Numbered(StoredSectionFields(format, true, true), 1000.0f * (i + 1)));
    DBSection& section = grade.sections.back();
    section.b = 38, section.d = 89.0f + i, section.nominalB = 2, section.nominalD = 4.0f + i;
    section.sizeClass = SizeClass::BeamsAndStringers;
    section.useFlags = UseFlag::ShearWall;
  }
  DatabaseSpecies species;
  species.record.name = "D.Fir-L";
  species.record.specificGravity = 0.5f;
  species.record.speciesGroup = -1;
  species.record.seriesCode = 7;
  species.grades = {grade, grade};
  database.species = {species, species};
  return database;
}

class DatabaseFiles : public testing::TestWithParam<std::tuple<REGION, Kind>> {
 protected:
  RegionScope region{std::get<0>(GetParam())};
  Kind kind = std::get<1>(GetParam());
};

template <class Record>
void ExpectOwnSlots(const std::vector<StoredField<Record>>& fields) {
  std::set<int> slots;
  for (const auto& field : fields) EXPECT_TRUE(slots.insert(field.slot).second) << "slot " << field.slot;
}

TEST_P(DatabaseFiles, KeepEveryField) {
  const MaterialDatabase before = FullDatabase(kind);
  const MaterialDatabase after = ReadDatabase(EncodeDatabase(before), "test");

  EXPECT_EQ(after.material.name, "Épinette");
  EXPECT_EQ(after.material.productCode, kind.product);
  ASSERT_EQ(after.species.size(), 2);
  EXPECT_EQ(after.species[1].record, before.species[1].record);
  ASSERT_EQ(after.species[1].grades.size(), 2);
  const DatabaseGrade &grade = after.species[1].grades[1], &expected = before.species[1].grades[1];
  EXPECT_EQ(grade.records.size(), 2);
  EXPECT_EQ(grade.records.back().gradeKind, 2);
  for (const auto& field : StoredGradeFields(before.GetFormat(), true, true))
    EXPECT_FLOAT_EQ(field.get(grade.records[1]), field.get(expected.records[1])) << "slot " << field.slot;
  ASSERT_EQ(grade.sections.size(), 3);
  EXPECT_EQ(grade.sections[2].useFlags, UseFlag::ShearWall);
  EXPECT_FLOAT_EQ(grade.sections[2].nominalD, 6);
  for (const auto& field : StoredSectionFields(before.GetFormat(), true, true))
    EXPECT_FLOAT_EQ(field.get(grade.sections[2]), field.get(expected.sections[2])) << "slot " << field.slot;
}

TEST_P(DatabaseFiles, StoreEveryFieldInItsOwnPlace) {
  const DatabaseFormat format = EmptyDatabase(kind).GetFormat();
  // Machine-graded lumber has the same specific gravity for both faces.
  if (kind.type != MaterialType::MSR || IsCanada() || kind.version == 22)
    ExpectOwnSlots(StoredGradeFields(format, true, true));
  ExpectOwnSlots(StoredSectionFields(format, true, true));
}

INSTANTIATE_TEST_SUITE_P(BothCountries, DatabaseFiles,
                         testing::Combine(testing::Values(REGION::USA, REGION::Canada), testing::ValuesIn(kinds)),
                         [](const auto& info) {
                           const Kind& kind = std::get<1>(info.param);
                           return (std::get<0>(info.param) == REGION::USA ? "US" : "Canada") + std::string("Type") +
                                  std::to_string(int(kind.type)) + "Version" + std::to_string(kind.version) +
                                  "Product" + std::to_string(int(kind.product)) + "List" +
                                  std::to_string(int(kind.list));
                         });

TEST(MaterialDatabase, OmitsSpeciesAndGradesWithoutSections) {
  const RegionScope us(REGION::USA);
  MaterialDatabase database = FullDatabase(kinds[0]);
  database.species[0].grades[0].sections.clear();
  for (DatabaseGrade& grade : database.species[1].grades) grade.sections.clear();
  const MaterialDatabase after = ReadDatabase(EncodeDatabase(database), "test");
  ASSERT_EQ(after.species.size(), 1);
  EXPECT_EQ(after.species[0].grades.size(), 1);
}

TEST(MaterialDatabase, TheMaterialCodeContainsFourValues) {
  DBMaterial material;
  DecodeMaterialCode(27013, material);
  EXPECT_EQ(material.productCode, ProductCode::CustomSCL);
  EXPECT_EQ(material.multiPly, 0);
  EXPECT_TRUE(material.custom);
  EXPECT_EQ(material.materialType, MaterialType::SCL);
  EXPECT_EQ(EncodeMaterialCode(material), 27013);
  DecodeMaterialCode(107, material);
  EXPECT_EQ(material.multiPly, 1);
  EXPECT_EQ(material.materialType, MaterialType::Steel);
}

TEST(MaterialDatabase, RefusesForeignAndDamagedFiles) {
  const RegionScope us(REGION::USA);
  const std::vector<uint8_t> good = EncodeDatabase(FullDatabase(kinds[0]));
  const auto cause = [](std::vector<uint8_t> content) {
    try {
      ReadDatabase(content, "test");
    } catch (const FileError& error) {
      return error.cause;
    }
    return FileError::Cause::Other;  // stands for content that was read without an error
  };
  for (size_t size = 6; size < good.size(); size += 7)
    EXPECT_EQ(cause({good.begin(), good.begin() + long(size)}), FileError::Cause::Truncated) << size;
  EXPECT_EQ(cause({}), FileError::Cause::Foreign);
  EXPECT_EQ(cause({'o', 'x', 'r', '2', '5', 0}), FileError::Cause::Foreign);
  std::vector<uint8_t> foreign = good;
  foreign[0] = 'P';  // the first letter of a file doesn't matter, but its version number does
  EXPECT_EQ(cause(foreign), FileError::Cause::Other);
  foreign[3] = 'P';
  EXPECT_EQ(cause(foreign), FileError::Cause::Foreign);

  std::vector<uint8_t> noNumber = good;
  noNumber[68] = 0x80, noNumber[69] = 0x7F;  // makes the number of the unit system infinite
  EXPECT_EQ(cause(noNumber), FileError::Cause::Truncated);

  MaterialDatabase huge = FullDatabase(kinds[0]);
  huge.species[0].grades[0].sections[0].d = 1e20f;
  EXPECT_EQ(cause(EncodeDatabase(huge)), FileError::Cause::Truncated);

  // A small file must not fill the memory: here every species lists the grades of all species.
  MaterialDatabase many = FullDatabase(kinds[0]);
  many.species.resize(1);
  many.species.resize(50, many.species[0]);
  std::vector<uint8_t> shared = EncodeDatabase(many);
  constexpr size_t header = 6 + 80, species = 52, children = 20;
  for (size_t i = 0; i < 50; ++i) {
    const auto first = shared.begin() + header + children;
    std::copy_n(first, 4, first + long(i * species));
    first[long(i * species) + 4] = 50;
  }
  EXPECT_EQ(cause(shared), FileError::Cause::Truncated);

  std::mt19937 random(1);
  for (int i = 0; i < 2000; ++i) {
    std::vector<uint8_t> damaged = good;
    for (int k = 0; k < 4; ++k) damaged[6 + random() % 400] = static_cast<uint8_t>(random());
    cause(damaged);  // may throw an error, but must not crash
  }
}

TEST(MaterialDatabase, AFailedWriteKeepsTheOldFile) {
  const RegionScope us(REGION::USA);
  const TestFolder folder;
  const std::string path = folder / "kept.oxb";
  WriteDatabase(FullDatabase(kinds[0]), path);
  const std::vector<uint8_t> before = ReadFile(path);
  MaterialDatabase unknown = FullDatabase(kinds[0]);
  unknown.material.fileVersion = 27;
  EXPECT_THROW(WriteDatabase(unknown, path), SuiteError);
  EXPECT_EQ(ReadFile(path), before);
  EXPECT_EQ(ReadDatabaseHeader(path).fileVersion, 21);
}

TEST(MaterialDatabase, ConvertsFromTheUnitsOfTheFile) {
  const RegionScope canada(REGION::Canada);
  MaterialDatabase database = FullDatabase(kinds[0]);
  DBGrade& grade = database.species[0].grades[0].records[0];
  grade.Fb = 10, grade.E05 = 7000;
  database.species[0].grades[0].sections[0].d = 254;
  const MaterialDatabase imperial = ReadDatabase(EncodeDatabase(database), "test", DatabaseUnits::Imperial);
  EXPECT_NEAR(imperial.species[0].grades[0].records[0].Fb, 1450.38f, 0.01f);
  EXPECT_NEAR(imperial.species[0].grades[0].records[0].E05, 1015264, 1);
  EXPECT_FLOAT_EQ(imperial.species[0].grades[0].sections[0].d, 10);
  EXPECT_EQ(imperial.material.unitSystem, 0);
}

TEST(RecordFields, DifferencesAreNamed) {
  const RegionScope canada(REGION::Canada);
  const DatabaseFormat sawn{21, MaterialType::Sawn, DatabaseType::Beam},
      steel{24, MaterialType::Steel, DatabaseType::Column};
  DBGrade a, b;
  b.Ft = 5;
  b.SGTop = 1;  // has no meaning for sawn lumber or steel
  EXPECT_EQ(Compare(a, b, sawn).GetNames(), std::vector<std::string_view>{"Ft"});
  EXPECT_TRUE(Compare(a, b, steel).IsEmpty());
}

TEST(RecordFields, LimitsApplyInBothUnitSystems) {
  const RegionScope us(REGION::USA);
  const DatabaseFormat format{21, MaterialType::Sawn, DatabaseType::Beam};
  DBGrade grade;
  grade.name = "No.2";
  grade.gradeKind = 1;
  grade.Fb = 900, grade.Fv = 180, grade.Fc = 1350, grade.Fcp = 625, grade.Ft = 575, grade.E = 1600000;
  grade.FgWet = grade.FgDry = 1000;
  EXPECT_TRUE(Validate(grade, format, false).IsEmpty());
  ToMetric(grade);
  EXPECT_TRUE(Validate(grade, format, true).IsEmpty());
  EXPECT_TRUE(Validate(grade, format, false).IsEmpty());
  grade.E = 0.5f;  // 0.5 MPa is less than 100 psi, so no wood has this modulus
  EXPECT_TRUE(Validate(grade, format, true).Has("E"));
  ClearInvalidFields(grade, format, true);
  EXPECT_EQ(grade.E, 0);
  EXPECT_NEAR(grade.Fb, 6.205f, 0.001f);
}

}  // namespace
