// Tests that the installed database files have the same meaning in all editions that design with them. The options of
// an edition determine which property a number in such a file stands for.
#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/RecordFields.h"
#include "member/design/SectionSearch.h"
#include "member/model/MissingMaterial.h"
#include "member/results/WDesign.h"
#include "platform/core/Path.h"
#include "tests/member/FirmJoists.h"
#include "tests/member/design/WholeMember.h"

namespace {

template <class Record>
void AddValues(const std::vector<RecordField<Record>>& fields, const Record& record,
               std::vector<std::pair<std::string_view, float>>& values) {
  for (const auto& field : fields) values.emplace_back(field.name, field.get(record));
}

auto ReadValues(const MaterialEntry& material) {
  std::vector<std::pair<std::string_view, float>> values;
  const std::string path = JoinPath(InstalledDatabaseFolder(), GetFileName(material.fileName));
  for (const DatabaseSpecies& species : ReadDatabase(path).species)
    for (const DatabaseGrade& grade : species.grades) {
      for (const DBGrade& record : grade.records) AddValues(GradeFields(), record, values);
      for (const DBSection& section : grade.sections) AddValues(SectionFields(), section, values);
    }
  return values;
}

// True for materials that the edition refuses, which the test of every edition covers.
bool IsRefused(const DBMaterial& material) {
  return (material.materialType == MaterialType::IJoist && !GetCustomer().ijoistProductData) ||
         (material.materialType == MaterialType::CLT && GetCustomer().listedPanelValues);
}

void ExpectTheSameInEveryEdition(const MaterialEntry& material) {
  UseEditionOf(JoistFirm::Standard);
  const auto standard = ReadValues(material);
  ASSERT_FALSE(standard.empty()) << material.name;
  for (int number = 1; number <= static_cast<int>(OXRCustomer::AnyOrDeveloper); ++number) {
    if (GetEditionRow(OXRCustomer(number)).key.empty()) continue;
    InitEdition(OXRCustomer(number), Region);
    if (IsRefused(material)) continue;
    const auto values = ReadValues(material);
    const auto differs = std::ranges::mismatch(standard, values).in1;
    EXPECT_TRUE(differs == standard.end()) << material.name << ", edition " << number << ": " << differs->first;
  }
}

TEST(InstalledFiles, HaveTheSameValuesInEveryEdition) {
  using enum DatabaseType;
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    // Names of the materials that were already compared: several lists contain the same ones.
    std::vector<std::string> seen;
    for (const DatabaseType list : {Beam, Joist, Column, Slab})
      for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(list))
        if (std::ranges::count(seen, material->name) == 0) {
          seen.push_back(material->name);
          ExpectTheSameInEveryEdition(*material);
        }
  }
}

// An edition doesn't list I-joists that it can't design. Users who open a file with such joists can't add them either.
TEST(InstalledFiles, AFileWithJoistsThatTheEditionCannotDesignIsExplained) {
  const Country country(REGION::USA);
  for (const auto& [edition, told] : {std::pair(OXRCustomer::Standard, "Using Fendral Tabwright"),
                                      {OXRCustomer::Kestrom, "cannot design I-joists"},
                                      {OXRCustomer::Drumlett, "cannot design I-joists"}}) {
    InitEdition(edition, Region);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, told, DescribeMissingMaterial("I-joists PRI", "US I-joists.oxj"));
  }
}

// If the form offered a section with more plies than the design allows, it
// would remove plies that the design has found.
TEST(InstalledFiles, WideSectionsAreOfferedWithNoMorePliesThanTheyMayHave) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    for (const JoistFirm firm : {JoistFirm::Standard, JoistFirm::Pemrose}) {
      UseEditionOf(firm);
      for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(DatabaseType::Beam)) {
        WBeam beam;
        beam.data.product = WProduct();
        beam.data.width = beam.data.depth = {};
        if (!beam.SetMaterial(material->name) || beam.IsSteel()) continue;
        beam.data.builtUpFastener = BuiltUpFastener::Nailed;
        beam.data.plies = {AnyPlies, AnyPlies};
        bool found = false;
        ForEachChoice(beam, DesignSettings(), [&](const CatalogueChoice& choice) {
          const bool tooMany = choice.plies > WithSection(beam, choice).GetDefaultMaxPlies();
          EXPECT_TRUE(!tooMany || IsBarredByMaker(beam, choice)) << material->name << " " << choice.width->actual;
          found = true;
          return CatalogueStep::NextWidth;
        });
        EXPECT_TRUE(found) << material->name;
      }
    }
  }
}

struct InstalledJoists : WholeMember {
  InstalledJoists() : WholeMember(REGION::USA, 3.5f) {}
};

// Joists PRI-20 of 9-1/2 in: an end bearing resists 830 lb on 1-3/4 in and 1120 lb on 4 in, and an inner support
// resists 1700 lb. These listed values have to count in every edition, not the values of some firms' own rules.
TEST_F(InstalledJoists, HaveTheListedBearingResistanceInEveryEdition) {
  using enum JoistFirm;
  for (const JoistFirm firm : {Standard, Tarnfeld, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}) {
    SCOPED_TRACE(static_cast<int>(firm));
    UseEditionOf(firm);
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-20", 1.5f, 9.5f);
    joist.data.usage = Usage::FloorJoist;
    Span(joist, {0, 120, 240}, 2, Cantilevers::None);
    Load(joist, WMemberLoadType::Live, WDistribution::Line, 5);
    MErrorArray log;
    ASSERT_EQ(DesignMember(joist, settings_, log), DesignOutcome::Designed);
    const auto& supports = joist.data.product.GetDesignResults(WDesignResults::Governing)->bearing.supports;
    EXPECT_NEAR(supports[0].capacity, 830 + 290 * 1.75 / 2.25, 0.1);
    EXPECT_NEAR(supports[1].capacity, 1700, 0.1);
  }
}

// The listed resistance of 2520 lb.ft already applies to joists side by side, which share their load.
TEST_F(InstalledJoists, HaveNoRepetitiveMemberFactor) {
  using enum JoistFirm;
  for (const JoistFirm firm : {Standard, Tarnfeld, Ulvenar, Ostrevin, Pemrose, Morvik, Zelterra}) {
    SCOPED_TRACE(static_cast<int>(firm));
    UseEditionOf(firm);
    WJoist joist = Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-20", 1.5f, 9.5f);
    joist.data.loadSharing = LoadSharing::Case1;
    Span(joist, {0, 120}, 1);
    Load(joist, WMemberLoadType::Live, WDistribution::Line, 5);
    MErrorArray log;
    ASSERT_EQ(DesignMember(joist, settings_, log), DesignOutcome::Designed);
    EXPECT_NEAR(joist.data.product.GetDesignResults(WDesignResults::Governing)->bending.sign[0].resistance, 30240, 1);
  }
}

struct WoodInEditions : WholeMember {
  using WholeMember::WholeMember;
  float BendingRatio(WMember& member, bool CustomerOptions::*option, bool on) {
    GetCustomer().*option = on;
    Load(member, WMemberLoadType::Live, WDistribution::Line, 10);
    MErrorArray log;
    EXPECT_EQ(DesignMember(member, settings_, log), DesignOutcome::Designed);
    return member.GetDesignResults(WDesignResults::Governing)->bending.sign[0].ratio;
  }
};
struct USWoodInEditions : WoodInEditions {
  USWoodInEditions() : WoodInEditions(REGION::USA, 3.5f) {}
};
struct CanadianWoodInEditions : WoodInEditions {
  CanadianWoodInEditions() : WoodInEditions(REGION::Canada, 90) {}
};

// One firm's edition uses a single modulus for its own glulam. Other glulam has to
// keep its lower modulus for the weak axis.
TEST_F(USWoodInEditions, GlulamBucklesSidewaysWithItsWeakAxisModulus) {
  const auto ratio = [&](bool ownRule) {
    WBeam beam = Make<WBeam>("Glulam", "Western Species", "24F-1.8E", 3.125f, 19.5f);
    Span(beam, {0, 216}, 1);
    return BendingRatio(beam, &CustomerOptions::glulamModulusByDepth, ownRule);
  };
  EXPECT_EQ(ratio(true), ratio(false));
}

// Some editions don't offer loads that bend a column on its flat, but a file may have one.
TEST_F(CanadianWoodInEditions, CompositeLumberHasItsListedStrengthOnItsFlat) {
  const auto ratio = [&](bool offered) {
    WColumn column = Make<WColumn>("LVL generic", "LVL", "1.9E generic", 44.45f, 184.15f);
    column.column->loadedFace = LoadedFace::Depth;
    Span(column, {0, 2000}, 1);
    return BendingRatio(column, &CustomerOptions::weakAxisOfSCLInCanada, offered);
  };
  EXPECT_EQ(ratio(false), ratio(true));
}

}  // namespace
