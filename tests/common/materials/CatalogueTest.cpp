#include <gtest/gtest.h>

#include "common/errors/MError.h"
#include "common/materials/DerivedValues.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/RecordNumbers.h"
#include "common/units/RegionScope.h"
#include "platform/core/File.h"
#include "tests/platform/core/TestFolder.h"

namespace {

using enum DatabaseType;

DBSection Size(float b, float d, int useFlags = UseFlag::Member) {
  DBSection section;
  section.nominalB = b, section.nominalD = d;
  section.b = b * 25.4f, section.d = d * 25.4f;
  section.useFlags = useFlags;
  section.sizeClass = b >= 6 && d > b + 2 ? SizeClass::BeamsAndStringers : SizeClass::PostsAndTimbers;
  return section;
}

DBGrade Grade(const char* name, int kind, float Fb, int useFlags = UseFlag::Member) {
  DBGrade grade;
  grade.name = name, grade.gradeKind = kind, grade.Fb = Fb, grade.E = 10000, grade.useFlags = useFlags;
  return grade;
}

DatabaseSpecies Species(const char* name, int useFlags = UseFlag::Member) {
  DatabaseSpecies species;
  species.record.name = name, species.record.useFlags = useFlags, species.record.specificGravity = 5e-6f;
  species.grades = {
      {{Grade("Studs", 1, 5, UseFlag::ShearWall)}, {Size(2, 4)}},
      {{Grade("SS", 1, 18), Grade("SS", 2, 19)},
       {Size(6, 6), Size(6, 12), Size(6, 12), Size(8, 8, UseFlag::ShearWall)}},
      {{Grade("No.1", 1, 14)}, {Size(2, 4), Size(3, 4), Size(2, 6)}},
  };
  return species;
}

// A folder with Database.ini and databases, which are loaded for Canada.
class Catalogue : public testing::Test {
 protected:
  Catalogue() {
    MaterialDatabase database;
    database.material.name = "In the file";
    database.material.materialType = MaterialType::Sawn;
    database.material.fileVersion = 21;
    database.species = {Species("Other", UseFlag::ShearWall), Species("D.Fir-L"), Species("Hem-Fir")};
    WriteDatabase(database, folder + "/wood.oxb");
  }

  std::string Load(const std::string& ini, std::initializer_list<DatabaseType> types) {
    SaveTextFile(folder + "/Database.ini", ini);
    loaded = data.LoadDatabaseList(folder + "/Database.ini", types);
    MErrorArray errors;
    data.ReportLoadFailures(errors);
    std::string texts;
    for (const MError* error : errors) texts += error->GetErrorText() + "\n";
    return texts;
  }

  RegionScope canada{REGION::Canada};
  const TestFolder own;
  const std::string folder = own.path;
  WLMaterialData data;
  bool loaded = false;
};

constexpr const char* oneBeam = "[CSA Databases]\nBeam=1\n[CSA Files]\nBeam1=\"Timber\", Wood.OXB\n";

TEST_F(Catalogue, LoadsOnlyWhatTheMemberProgramUses) {
  EXPECT_EQ(Load(oneBeam, {Beam}), "");
  EXPECT_TRUE(loaded);
  const MaterialEntry* material = data.FindMaterialOfMember(Beam, {"Timber"});
  ASSERT_TRUE(material);
  EXPECT_EQ(material->headerName, "In the file");
  EXPECT_EQ(material->GetSpeciesNames(), (std::vector<std::string>{"D.Fir-L", "Hem-Fir"}));
  const SpeciesEntry& species = material->GetSpecies()[0];
  EXPECT_EQ(species.number, 1);
  EXPECT_EQ(species.GetGradeNames(), (std::vector<std::string>{"SS", "No.1"}));
  const auto& widths = species.grades[1].GetWidths();
  ASSERT_EQ(widths.size(), 3);  // a width that occurs again later in the file is a separate entry
  EXPECT_EQ(widths[2].sections[0].number, 2);
  EXPECT_TRUE(data.GetMaterials(BeamAndJoist)->contains("Timber"));
}

TEST_F(Catalogue, SelectsTheAlternateGradeOfTheSize) {
  Load(oneBeam, {Beam});
  EXPECT_EQ(data.FindGradeOfMember(Beam, {"Timber", "D.Fir-L", "SS", 6, 6})->Fb, 18);
  EXPECT_EQ(data.FindGradeOfMember(Beam, {"Timber", "D.Fir-L", "SS", 6, 12})->Fb, 19);
  EXPECT_EQ(data.FindSectionOfMember(Beam, {"Timber", "D.Fir-L", "SS", 6, 12, 1})->index, 2);
}

TEST_F(Catalogue, GivesTheReasonIfNothingIsFound) {
  Load(oneBeam, {Beam});
  const auto reason = [&](DatabaseType type, const ProductSelection& selection) {
    LookupFailure failure;
    EXPECT_FALSE(data.FindSectionOfMember(type, selection, &failure));
    return failure.text;
  };
  EXPECT_EQ(reason(Column, {"Timber"}),
            "Could not access section:\nMaterial Timber not found in database for member type COLUMN_MEMBER..");
  EXPECT_EQ(reason(None, {"Timber"}),
            "Could not access section:\nMaterial Timber not found: No database available for member type "
            "UNKNOWN_MEMBER..");
  EXPECT_EQ(reason(Beam, {"Timber", "Oak"}), "Could not access section:\nSpecies Oak not found..");
  EXPECT_EQ(reason(Beam, {"Timber", "D.Fir-L", "SS", 6, 7}),
            "Could not access section: No match found with nominal depth 7.00.");
  EXPECT_EQ(reason(Beam, {"Timber", "D.Fir-L", "SS", 6, 12, 2}),
            "Could not access section: No match found with nominal depth 12.00.");
}

// `notFound` tells apart what the catalogue lacks and what could not be searched, because its grade or species is
// missing.
TEST_F(Catalogue, NamesTheLevelAtWhichASearchFails) {
  Load(oneBeam, {Beam});
  const struct {
    DatabaseType type;
    ProductSelection selection;
    bool notFound;
  } cases[] = {{Beam, {"Timber", "D.Fir-L", "None"}, true},
               {Beam, {"Timber", "Oak", "SS"}, false},
               {Column, {"Timber", "D.Fir-L", "SS"}, false}};
  for (const auto& [type, selection, notFound] : cases) {
    LookupFailure failure;
    EXPECT_FALSE(data.FindGradeOfMember(type, selection, &failure));
    EXPECT_EQ(failure.level, LookupFailure::Grade) << failure.text;
    EXPECT_EQ(failure.notFound, notFound) << failure.text;
  }
  LookupFailure failure;
  EXPECT_FALSE(data.FindMaterialOfMember(None, {"Timber"}, &failure));  // there is no list of materials to search
  EXPECT_EQ(failure.level, LookupFailure::Material);
  EXPECT_FALSE(failure.notFound);
  EXPECT_FALSE(data.FindMaterialOfMember(Beam, {"Steel"}, &failure));
  EXPECT_TRUE(failure.notFound);
}

TEST_F(Catalogue, ReportsWhatCannotBeLoaded) {
  SaveTextFile(folder + "/text.oxb", "no database");
  const std::string texts = Load(
      "[CSA Databases]\nBeam=5\nWall=0\nColumn=0\n[CSA Files]\nBeam1=\"Timber\", wood.oxb\nBeam2=\"Gone\", gone.oxb\n"
      "Beam3=Timber, wood.oxb\nBeam4=\"Text\", text.oxb\n",
      {Beam, Column, Wall});
  EXPECT_FALSE(loaded);
  EXPECT_TRUE(data.FindMaterialOfMember(Beam, {"Timber"}));
  for (const char* part : {"database folder: gone.oxb\n", "obsolete database format. text.oxb\n",
                           "in Database.INI: Beam3, Beam5\n", "in Database.INI for  Column or Wall\n"})
    EXPECT_NE(texts.find(part), std::string::npos) << part << texts;
}

TEST_F(Catalogue, UsesTheFirstOfTwoDatabasesWithOneName) {
  MaterialDatabase second;
  second.material = {.name = "Second", .materialType = MaterialType::Sawn, .fileVersion = 21};
  second.species = {Species("Oak")};
  WriteDatabase(second, folder + "/second.oxb");
  const std::string texts =
      Load("[CSA Databases]\nBeam=2\n[CSA Files]\nBeam1=\"Timber\", wood.oxb\nBeam2=\"Timber\", second.oxb\n", {Beam});
  EXPECT_NE(texts.find("in Database.INI: Beam2\n"), std::string::npos) << texts;
  EXPECT_EQ(data.FindMaterialOfMember(Beam, {"Timber"})->headerName, "In the file");
}

TEST_F(Catalogue, NumbersAllRecordsOfTheFile) {
  Load(oneBeam, {Beam});
  const MaterialEntry* material = data.OpenDatabaseFile("WOOD.oxb");
  ASSERT_TRUE(material);
  EXPECT_EQ(GetSpeciesNumber(*material, 1), 2);
  EXPECT_EQ(FindRecordPosition(*material, 2), 1);
  EXPECT_EQ(FindRecordPosition(*material, 0), -1);  // not found, since this program doesn't use the record
  EXPECT_EQ(GetGradeNumber(*material, 0, 1), 3);
  // The grade has the numbers 1 and 2, because it has one record for each of two size classes.
  for (int number : {1, 2}) EXPECT_EQ(GetGradePosition(*material, 1, number), 0);
  EXPECT_EQ(GetGradePosition(*material, 1, 3), 1);
  EXPECT_EQ(GetGradeNumber(*material, 0, FirstRecord), FirstRecord);
  EXPECT_EQ(GetGradeRecord(*material, 0, 0, 2)->Fb, 19);
  EXPECT_FLOAT_EQ(GetSectionRecord(*material, 0, 1, 2)->nominalD, 6);
  EXPECT_FALSE(GetSectionRecord(*material, 0, 1, 3));
  EXPECT_FALSE(data.OpenDatabaseFile("../wood"));
}

TEST(SpeciesDensity, IsCalculatedFromTheStoredValue) {
  {
    const RegionScope us(REGION::USA);
    for (const auto& [G, weight] : {std::pair{0.5f, 34.2f}, {1.0f, 63.41f}, {1.05f, 66.1f}}) {
      DBSpecies wood;
      wood.specificGravity = G / 6365952;
      ComputeDensity(wood, MaterialType::Sawn);
      EXPECT_NEAR(wood.G, G, 1e-6);
      EXPECT_NEAR(wood.unitWeight * 1728, weight, 0.02f);  // unit weight in lb/ft3, at 19 % moisture content
    }
    DBSpecies product;
    product.specificGravity = 35.0f / 6365952;
    ComputeDensity(product, MaterialType::SCL);
    EXPECT_NEAR(product.unitWeight * 1728, 35, 0.01f);
  }
  const RegionScope canada(REGION::Canada);
  DBSpecies wood;
  wood.specificGravity = 5.27e-6f;
  ComputeDensity(wood, MaterialType::Sawn);
  EXPECT_NEAR(wood.G, 0.49f, 0.001f);
  EXPECT_FLOAT_EQ(wood.unitWeight, 5.27e-6f);
}

TEST(SpeciesGroup, DependsOnGravityInTheUSAndOnTheNameInCanada) {
  DBSpecies species;
  species.name = "hemlock";
  {
    const RegionScope us(REGION::USA);
    for (const auto& [G, group] : {std::pair{0.50f, 0}, {0.45f, 1}, {0.425f, 2}, {0.41f, 3}}) {
      species.G = G;
      EXPECT_EQ(GetSpeciesGroupByGravity(species, "", MaterialType::Sawn, nullptr), group);
    }
    EXPECT_EQ(GetSpeciesGroupByGravity(species, "", MaterialType::Glulam, nullptr), -1);
  }
  const RegionScope canada(REGION::Canada);
  EXPECT_EQ(GetSpeciesGroupByGravity(species, "", MaterialType::Sawn, nullptr), 1);
}

// In the US, the size class follows from the nominal size. Timber of 5.5 x 7.5 in is a 6x8, so its depth is only 2 in
// more than its width. Some of these sizes are unusual, and lie between two nominal sizes.
TEST(SizeClass, OfBeamsAndStringersStartsAtTwoInchesMoreDepthThanWidth) {
  struct Case {
    float b, d;
    bool metric, large;
  };
  for (const Case& c :
       {Case{5.5f, 7.5f, false, false}, Case{5.5f, 9.5f, false, true}, Case{5.56f, 7.5f, false, false},
        Case{5.5f, 8, false, false}, Case{6, 8, false, false}, Case{6, 8.5f, false, true}, Case{191, 241, true, false},
        Case{191, 292, true, true}, Case{191, 140, true, false}, Case{191, 139.7f, true, false}})
    EXPECT_EQ(HasLargeSizeClass(c.b, c.d, 1, c.metric), c.large) << c.b << " x " << c.d;
}

}  // namespace
