// Tests the parts of the dialogs for steel, panels, I-joists and glulam.
#include "common/materials/DerivedValues.h"
#include "matedit/DatabaseFiles.h"
#include "matedit/records/DBSectionDlg.h"
#include "platform/core/File.h"
#include "tests/Folders.h"
#include "tests/matedit/TabwrightTest.h"

namespace {

TEST(Panels, TheCentreLayerFollowsThePattern) {
  const struct {
    int layers;
    bool doubleOuter;
    float thickness;
  } cases[] = {{0, false, 0}, {3, false, 20}, {5, false, 35}, {7, false, 20}, {5, true, 20}, {7, true, 35}};
  for (const auto& [layers, doubleOuter, thickness] : cases) {
    DBSection section;
    section.cltLayers = layers;
    section.cltDoubleOuter = doubleOuter;
    section.cltLongitudinalT = 35;
    section.cltTransverseT = 20;
    EXPECT_EQ(CentreLayerThickness(section), thickness) << layers << doubleOuter;
  }
}

struct CanadianProducts : TabwrightCanadaTest {};
struct USProducts : TabwrightTest {};

TEST_F(CanadianProducts, ASteelBeamHasItsMomentsByUnsupportedLength) {
  Window()
      .InDialog([](Driver& material) { material.Type(149, "W shapes").Click(160).Click(239); })
      .InDialog([](Driver& species) {
        EXPECT_FALSE(species.IsShown(147) || species.IsShown(305));
        species.Type(108, "Steel").Click(142);
      })
      .InDialog([](Driver& grade) {
        EXPECT_FALSE(grade.IsShown(174) || grade.IsShown(217));
        grade.Type(173, "350W").Click(142);
      })
      .InDialog([](Driver& section) {
        section.Type(225, "310").Type(224, "12").Type(226, "165").Type(223, "6.5").Type(345, "39").Type(346, "26");
        section.Type(257, "190")
            .Type(258, "368")
            .Type(227, "85.1")
            .Type(355, "1650")
            .Type(275, "190")
            .Type(364, "188.5");
        section.Type(353, "0.38").Type(211, "9.7").Grab(BuildPath("tabwright steel section.png"));
        EXPECT_EQ(section.FindClipped(), std::vector<std::string>());
        section.Click(1);
      })
      .Choose(57600);
  Window().Press("Ctrl+S");
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  const DBSection section = ReadDatabase(DataPath("W shapes.oxb")).species.at(0).grades.at(0).sections.at(0);
  EXPECT_FLOAT_EQ(section.mrAtLu[1], 188.5e6f);
  EXPECT_FLOAT_EQ(section.nominalMass, 39);
  EXPECT_FLOAT_EQ(section.I, 85.1e6f);
  Form().Select(108, 0).Select(104, 0);
  EXPECT_EQ(Rows(DBDialog::Sections), std::vector<std::string>{"310 x 39"});
}

// A new list contains a placeholder, which the first record of the user replaces.
TEST_F(CanadianProducts, ANewSpeciesHasOnlyTheGradesOfTheUser) {
  OpenCopy("Lumber-soft", "own");
  Form().Select(108, 0);
  Window().InDialog([](Driver& species) { species.Type(108, "Larch").Type(147, "5.1").Click(1); }).Press("Ctrl+A");
  Form().Select(104, 0);
  Window().InDialog([](Driver& grade) { grade.Type(173, "Home").Click(1); }).Press("Ctrl+A");
  EXPECT_EQ(Rows(DBDialog::Grades), std::vector<std::string>{"Home"});
  Form().Select(105, 0);
  Window()
      .InDialog(
          [](Driver& section) { section.Type(226, "38").Type(225, "140").Type(223, "2").Type(224, "6").Click(1); })
      .Press("Ctrl+A");
  EXPECT_EQ(List(DBDialog::Sections).GetCount(), 1);
  EXPECT_EQ(Doc().CheckComplete(), Missing::Nothing);
}

// Larch belongs to D.Fir-L, although that can't be recognised from its first letter.
TEST_F(TabwrightCanadaTest, ASpeciesStaysInTheGroupThatWasChosen) {
  OpenCopy("Lumber-soft", "own");
  const std::tuple<const char*, std::string, std::string, int> groups[] = {{"Larch", "", "Spruce-Pine-Fir", 2},
                                                                           {"Hemlock", "", "Hem-Fir", 1},
                                                                           {"Tamarack", "D.Fir-L", "D.Fir-L", 0},
                                                                           {"Cedar", "Northern", "Northern", 3}};
  for (const auto& [name, chosen, shown, code] : groups) {
    Form().Select(108, 0);
    Window()
        .InDialog([&](Driver& species) {
          species.Type(108, name).Type(147, "5.1");
          if (!chosen.empty()) species.Choose(305, chosen);
          species.Click(1);
        })
        .Press("Ctrl+A");
    Form().Select(108, 1);
    Window()
        .InDialog([&](Driver& species) {
          EXPECT_EQ(species.Text(305), shown);
          species.Click(1);
        })
        .Press("Ctrl+M");
    EXPECT_EQ(GetSpeciesGroupByGravity(View().GetSelectedSpecies()->record, "", MaterialType::Sawn, nullptr), code);
  }
}

// The user enters psi from a US table, such as E = 1.6 million psi and Fb = 300 psi, or forgets a decimal point.
TEST_F(TabwrightCanadaTest, ValuesInPsiAreRefusedInFieldsInMPa) {
  OpenCopy("Lumber-soft", "own");
  Form().Select(108, 0).Select(104, 0);
  const std::vector<DBGrade> before = View().GetSelectedGrade()->records;
  const std::pair<int, const char*> wrong[] = {{176, "300"}, {218, "1.6"},  {218, "1600000"}, {183, "150"},
                                               {210, "335"}, {176, "118"},  {218, "95000"},   {183, "19"},
                                               {192, "58"},  {219, "12600"}};
  for (const auto& [control, value] : wrong) {
    user_.asked.clear();
    Window()
        .InDialog([&](Driver& grade) {
          grade.Type(control, value).Click(1);
          EXPECT_EQ(user_.asked.size(), 1u) << control << " " << value;
          grade.Press("Escape");
        })
        .Press("Ctrl+M");
  }
  EXPECT_TRUE(View().GetSelectedGrade()->records == before);
}

// The section weighs 1.84 lb/ft, which is a small number in the units of the field.
TEST_F(TabwrightCanadaTest, ASmallWeightIsShownWithItsDigits) {
  Form().Choose(244, "Joists (*.oxj)").Select(109, Find(DBDialog::Materials, "I-joist generic"));
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  Window()
      .InDialog([](Driver& section) {
        EXPECT_TRUE(section.Text(227).starts_with("0.02685")) << section.Text(227);
        section.Press("Escape");
      })
      .Press("Ctrl+V");
}

TEST_F(CanadianProducts, ABeamCutFromAPanelHasTwoShearStrengths) {
  Window()
      .InDialog([](Driver& material) { material.Type(149, "CLT beams").Click(158).Click(239); })
      .InDialog([](Driver& species) { species.Type(108, "S-P-F").Type(147, "4.2").Click(142); })
      .InDialog([](Driver& grade) {
        grade.Type(173, "E1");
        for (const int modulus : {217, 219, 232, 234})
          if (grade.IsShown(modulus)) grade.Type(modulus, "9000");
        for (const int strength : {176, 189, 209, 231, 210, 192, 235})
          if (grade.IsShown(strength)) grade.Type(strength, "7");
        grade.Click(142);
      })
      .InDialog([](Driver& section) {
        section.Type(226, "175").Type(225, "600").Type(223, "7").Type(224, "24").Type(221, "12");
        section.Type(240, "5").Type(241, "35").Type(242, "35").Type(282, "1.5").Type(285, "1.9");
        section.Grab(BuildPath("tabwright CLT beam.png"));
        EXPECT_EQ(section.FindClipped(), std::vector<std::string>());
        section.Click(1);
      })
      .Choose(57600);
  Window().Press("Ctrl+S");
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  const DBSection section = ReadDatabase(DataPath("CLT beams.oxb")).species.at(0).grades.at(0).sections.at(0);
  EXPECT_EQ(std::tuple(section.b, section.cltFvLongitudinal, section.cltFvTransverse), std::tuple(175.0f, 1.5f, 1.9f));
}

TEST_F(USProducts, AnIJoistKeepsItsBearingCapacitiesInTheSection) {
  Form().Choose(244, "Joists (*.oxj)");
  OpenCopy("I-joists PRI", "joists");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const DBSection before = *View().GetSelectedSection();
  const auto type = [this](const char* capacity, int close) {
    Window()
        .InDialog([&](Driver& section) {
          section
              .InDialog([&](Driver& bearing) {
                EXPECT_FALSE(bearing.IsEnabled(304));
                bearing.Grab(BuildPath("tabwright bearing.png"));
                bearing.Type(284, capacity).Click(close);
              })
              .Click(302);
          section.Click(1);
        })
        .Press("Ctrl+M");
  };
  type("1234", 2);
  EXPECT_EQ(*View().GetSelectedSection(), before);
  type("1234", 1);
  EXPECT_NEAR(View().GetSelectedSection()->bearingTable[1][0][0], 1234 * 4.448222, 0.01);
  EXPECT_EQ(View().GetSelectedSection()->bearingTable[1][2][0], before.bearingTable[1][2][0]);
}

TEST_F(USProducts, ANewSeriesOfIJoistsHasItsOwnCapacities) {
  Form().Choose(244, "Joists (*.oxj)");
  Window()
      .InDialog([](Driver& material) { material.Type(149, "Own joists").Click(156).Click(239); })
      .InDialog([](Driver& product) { product.Type(108, "Spruce").Type(147, "1.6").Click(142); })
      .InDialog([this](Driver& series) {
        series.Type(173, "S 25").Type(304, "10.5").Click(1);
        EXPECT_EQ(user_.asked.at(0).text, "\"Exterior supports: Minimum\" takes a number from 0 to 10.");
        series.Type(304, "5").Type(306, "4").Click(1);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, "cannot be greater than the maximum", user_.asked.at(1).text);
        series.Type(304, "1.75").Type(306, "4").Type(284, "950").Click(142);
      })
      .InDialog([this](Driver& section) {
        section.Type(226, "2.5").Type(225, "9.5").Type(223, "2.5").Type(224, "9.5").Type(211, "1.5");
        section.Type(257, "3000").Type(258, "1200").Type(259, "250000000").Click(1);
        // The value was entered in lb.in2, but the field is in millions of lb.in2.
        EXPECT_EQ(user_.asked.size(), 3u);
        section.Type(259, "250").Type(272, "4940000").Click(1);
        EXPECT_EQ(user_.asked.size(), 4u);
        section.Type(272, "4.94").Click(1);
      })
      .Choose(57600);
  Window().Press("Ctrl+S");
  const DatabaseSpecies saved = ReadDatabase(DataPath("Own joists.oxj"), DatabaseUnits::Imperial).species.at(0);
  // In files of I-joists, `specificGravity` contains the modulus of the flanges, in MPa.
  EXPECT_NEAR(saved.record.specificGravity, 1.6e6 * 0.006894757, 1);
  EXPECT_NEAR(saved.grades.at(0).records[0].bearingCapacity[1][0][0], 950, 0.01);
  EXPECT_NEAR(saved.grades.at(0).sections.at(0).EI, 250e6, 100);
  EXPECT_NEAR(saved.grades.at(0).sections.at(0).Mr, 36000, 0.1);
}

// The forms of some editions have additional values for I-joists, but not every version of the file can store them.
TEST_F(USProducts, TheFileKeepsAllValuesFromTheFormsOfIJoists) {
  CustomerOptions& options = GetCustomer();
  const SetRevert flange(options.flangeModulusByGrade, true), factor(options.systemFactorByGrade, true),
      intermediate(options.listsIntermediateBearing, true);
  Form().Choose(244, "Joists (*.oxj)");
  OpenCopy("I-joists PRI", "joists");
  constexpr struct {
    int version;
    size_t ofSeries, ofSection;
  } cases[] = {{23, 15, 0}, {30, 5, 8}, {31, 5, 8}, {32, 10, 8}, {33, 5, 28}, {34, 5, 10}, {35, 5, 10}};
  for (const auto& [version, fieldsOfSeries, fieldsOfSection] : cases) {
    Doc().GetMaterial().fileVersion = version;
    Doc().database.species[0].grades[0].records[0].bearingLength[1][1] = 50.8f;
    std::map<int, std::string> ofSeries, ofSection;
    for (const bool reopened : {false, true}) {
      const auto visit = [&](Driver& form, std::map<int, std::string>& typed) {
        constexpr int name = 173, last = 340;
        for (int control = 160; control < last; ++control) {
          if (control == name || !form.GetWindow().GetDlgItem<CEdit>(control)) continue;
          if (!form.IsShown(control) || !form.IsEnabled(control)) continue;
          if (reopened)
            EXPECT_EQ(form.Text(control), typed[control]) << control << " in version " << version;
          else
            form.Type(control, typed[control] = std::to_string(1 + control % 7));
        }
        form.Click(IDOK);
      };
      if (reopened) Doc().database = ReadDatabase(DataPath("joists.oxj"), DatabaseUnits::Metric);
      Form().Select(108, 0).Select(104, 0);
      Window().InDialog([&](Driver& series) { visit(series, ofSeries); }).Press("Ctrl+M");
      Form().Select(105, 0);
      Window()
          .InDialog([&](Driver& section) {
            if (version >= 30) section.InDialog([&](Driver& bearing) { visit(bearing, ofSection); }).Click(302);
            section.Click(IDOK);
          })
          .Press("Ctrl+M")
          .Press("Ctrl+S");
    }
    EXPECT_EQ(ofSeries.size(), fieldsOfSeries) << version;
    EXPECT_EQ(ofSection.size(), fieldsOfSection) << version;
  }
  EXPECT_TRUE(user_.asked.empty());
}

TEST_F(USProducts, CompositeLumberHasItsActualSizeAlone) {
  OpenCopy("LVL generic", "lvl");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  Window()
      .InDialog([this](Driver& section) {
        EXPECT_FALSE(section.IsShown(223));
        section.Type(226, "1.75").Click(1);
        EXPECT_EQ(user_.asked.at(0).text, "Please enter the complete actual size.");
        section.Type(225, "241").Click(1);  // refused: the depth is in inches, but the user means 241 mm
        EXPECT_EQ(user_.asked.size(), 2u);
        section.Type(225, "10").Type(221, "-3").Click(1);
        EXPECT_EQ(user_.asked.size(), 3u);
        section.Type(221, "48").Click(1);
      })
      .Press("Ctrl+A");
  EXPECT_GE(Find(DBDialog::Sections, "1-3/4 x 10"), 0);
}

TEST_F(USProducts, SomeEditionsListGlulamByCombinationsOnly) {
  constexpr int stressClass = 318, combination = 319;
  OpenCopy("Glulam", "glulam");
  for (const OXRCustomer edition : {OXRCustomer::Standard, OXRCustomer::Kestrom}) {
    const SetRevert running(GetCustomer().edition, edition);
    Form().Select(108, 0).Select(104, 0);
    Window().InDialog([&](Driver& grade) {
      EXPECT_EQ(grade.IsEnabled(stressClass), edition == OXRCustomer::Standard);
      EXPECT_EQ(grade.IsOn(combination), edition == OXRCustomer::Kestrom);
      grade.Press("Escape");
    });
    Window().Press("Ctrl+M");
  }
}

TEST_F(USProducts, GlulamOfTable5AHasFourLaminations) {
  OpenCopy("Glulam", "glulam");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  Window()
      .InDialog([](Driver& section) { section.Type(234, "2").Click(1); })
      .InDialog([](Driver& again) {
        EXPECT_EQ(again.Text(234), "2");
        again.Type(234, "1.5").Click(1);
      })
      .Press("Ctrl+M");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("at least 4 laminations"), std::string::npos);
  EXPECT_FALSE(Doc().IsModified());
  Window()
      .InDialog([](Driver& section) {
        section.Type(226, "3.125").Type(225, "3").Type(223, "3").Type(224, "3").Type(221, "24").Type(234, "1.5");
        section.Click(1);
      })
      .InDialog([](Driver& again) { again.Press("Escape"); })
      .Press("Ctrl+A");
  ASSERT_EQ(user_.asked.size(), 2u);
  EXPECT_EQ(user_.asked[1].text, user_.asked[0].text);
  EXPECT_FALSE(Doc().IsModified());
}

// Columns buckle about their weak axis. The dialog must show the modulus that the programs use for it. Without E2, the
// modulus E counts for both axes.
TEST_F(CanadianProducts, CompositeLumberShowsItsOwnWeakModulus) {
  OpenCopy("LVL generic", "lvl");
  Form().Select(108, 0).Select(104, 0);
  const auto change = [this](const std::function<void(Driver&)>& type) {
    Window().InDialog([&](Driver& grade) { type(grade), grade.Click(IDOK); }).Press("Ctrl+M");
    return View().GetSelectedGrade()->records[0].E2;
  };
  EXPECT_EQ(change([](Driver& grade) { grade.Type(219, "8000"); }), 8000);
  EXPECT_EQ(change([](Driver& grade) { EXPECT_EQ(grade.Type(218, "9000").Text(219), "8000"); }), 8000);
  EXPECT_EQ(change([](Driver& grade) { grade.Type(219, "0"); }), 9000);
  EXPECT_EQ(change([](Driver& grade) { EXPECT_EQ(grade.Type(218, "8500").Text(219), ""); }), 8500);
}

// Members have the true modulus, if there is one. A user who lowers E alone would get stronger columns, since the same
// true modulus would count for more of a lower E.
TEST_F(USProducts, TheModuliThatBelongToTheFormerEAreEmptiedAtOnce) {
  OpenCopy("LVL generic", "lvl");
  DBGrade& stored = Doc().database.species[0].grades[0].records[0];
  stored.ETrue = 1.05f * stored.E;
  stored.E2 = stored.E;
  Form().Select(108, 0).Select(104, 0);
  Window()
      .InDialog([](Driver& grade) {
        const std::string E = grade.Text(218), trueE = grade.Text(446), Ey = grade.Text(219);
        grade.Type(218, "1.5");
        EXPECT_EQ(grade.Text(446) + "," + grade.Text(219), ",");
        grade.Type(218, E);
        EXPECT_EQ(grade.Text(446) + "," + grade.Text(219), trueE + "," + Ey);
        grade.Type(218, "1.5").Type(219, "1.4").Click(IDOK);
      })
      .Press("Ctrl+M");
  const DBGrade& changed = View().GetSelectedGrade()->records[0];
  EXPECT_NEAR(changed.E / 0.006894757, 1.5e6, 10);
  EXPECT_EQ(changed.ETrue, 0);
  EXPECT_NEAR(changed.E2 / 0.006894757, 1.4e6, 10);
}

TEST_F(CanadianProducts, TheDeepestGlulamCanBeSavedWithAnotherModulus) {
  OpenCopy("Glulam", "glulam");
  Form().Select(108, 0).Select(104, 0);
  Window().InDialog([](Driver& grade) { grade.Type(218, "12000").Click(IDOK); }).Press("Ctrl+M").Press("Ctrl+S");
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  EXPECT_FALSE(Doc().IsModified());
}

TEST_F(CanadianProducts, ThePanelHasTheCentreLayerThatItsDialogShows) {
  Form().Choose(244, "Panels (*.oxs)");
  OpenCopy("CLT", "panels");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const auto change = [this](int control, const char* value) {
    std::string shown;
    Window()
        .InDialog([&](Driver& section) {
          shown = section.Text(243);
          section.Type(control, value).Click(1);
        })
        .Press("Ctrl+M");
    return shown;
  };
  EXPECT_EQ(change(240, "5"), "35");
  EXPECT_EQ(View().GetSelectedSection()->cltCentreT, 0);  // 0: the thickness follows from the pattern of layers
  EXPECT_EQ(change(241, "40"), "35");
  EXPECT_EQ(View().GetSelectedSection()->cltCentreT, 35);
  EXPECT_EQ(change(243, "0"), "35");
  EXPECT_EQ(change(243, "40"), "40");
  EXPECT_EQ(View().GetSelectedSection()->cltCentreT, 0);
}

// The texts that a test typed into a form, by the number of their field.
using Fields = std::map<int, std::string>;
// Fills in the form of a grade or a section with a different number in each field, or with the
// text in `given`. Returns the typed texts.
Fields Fill(Driver& form, const Fields& given) {
  Fields typed;
  for (int control = 160; control < 450; ++control) {
    if (!form.GetWindow().GetDlgItem<CEdit>(control)) continue;
    if (!form.IsShown(control) || !form.IsEnabled(control)) continue;
    const auto value = given.find(control);
    typed[control] = value != given.end() ? value->second : std::to_string(2 + typed.size() % 15);
    form.Type(control, typed[control]);
  }
  return typed;
}

constexpr int sawn = 152, glulam = 153, machineGraded = 154, composite = 155, crossLaminated = 158, steel = 160;

template <class Base>
class EveryType : public Base {
 protected:
  const std::pair<const char*, DatabaseType> lists_[4] = {{"Beams (*.oxb)", DatabaseType::Beam},
                                                          {"Joists (*.oxj)", DatabaseType::Joist},
                                                          {"Columns (*.oxc)", DatabaseType::Column},
                                                          {"Wall Studs (*.oxw)", DatabaseType::Wall}};

  void KeepAll(const char* list, DatabaseType member, int radio, const char* density) {
    const std::string name = Format("own %d %d", static_cast<int>(member), radio);
    Fields ofGrade, ofSection;
    this->Form().Choose(252, "Custom").Choose(244, list);
    this->Window()
        .InDialog([&](Driver& material) {
          material.Type(149, name).Click(radio);
          if (IsUSA() && radio == glulam) material.Choose(316, "5B or D");
          material.Click(239);
        })
        .InDialog([&](Driver& species) {
          species.Type(108, "Own");
          if (species.IsShown(147)) species.Type(147, density);
          species.Click(142);
        })
        .InDialog([&](Driver& grade) {
          ofGrade = Fill(grade, {{173, "A"},
                                 {218, IsUSA() ? "1.5" : "9000"},
                                 {219, IsUSA() ? "1.4" : "8000"},
                                 {446, IsUSA() ? "1.7" : "9500"},
                                 {232, IsUSA() ? "1.3" : "300"},
                                 {183, "6"},  // strengths in MPa: greater ones are refused for some types of wood
                                 {184, "7"},
                                 {329, "8"},
                                 {448, "9"},
                                 {234, "250"},
                                 {222, "0.5"},
                                 {223, "0.45"}});
          grade.Click(142);
        })
        .InDialog([&](Driver& section) {
          const bool sizesFollow = IsCanada() && radio == composite;  // nominal sizes are calculated from actual sizes
          ofSection = Fill(section, {{226, IsCanada() ? "175" : "7"},
                                     {225, IsCanada() ? "305" : "12"},
                                     {223, sizesFollow ? "6.89" : "7"},
                                     {224, sizesFollow ? "12.008" : "12"},
                                     {221, "24"},
                                     {240, "5"},
                                     {241, IsCanada() ? "35" : "1.375"},
                                     {242, IsCanada() ? "20" : "0.75"},
                                     {243, IsCanada() ? "40" : "1.5"}});
          if (IsUSA() && ofSection.contains(281))
            EXPECT_EQ(section.Text(256), "Properties") << "in-plane Vr is per inch of width, not per foot";
          section.Click(1);
        })
        .Choose(57600);
    // Walls with in-plane loads can't be designed without an in-plane shear resistance.
    EXPECT_EQ(ofSection.contains(281), member == DatabaseType::WallSlab) << name << ": in-plane Vr";
    this->Window().Press("Ctrl+S");
    for (const auto& asked : this->user_.asked) ADD_FAILURE() << name << ": " << asked.text;
    this->user_.asked.clear();
    const std::string file = name + "." + GetMemberTypeExtension(member);
    this->Doc().Read(this->DataPath(file), member);
    this->Form().Select(108, 0).Select(104, 0);
    const auto look = [&](const Fields& typed) {
      this->Window()
          .InDialog([&](Driver& form) {
            for (const auto& [control, value] : typed) EXPECT_EQ(form.Text(control), value) << name << ": " << control;
            form.Press("Escape");
          })
          .Press("Ctrl+M");
    };
    look(ofGrade);
    this->Form().Select(105, 0);
    look(ofSection);
  }
};
using EveryUSType = EveryType<TabwrightTest>;
using EveryCanadianType = EveryType<TabwrightCanadaTest>;

TEST_F(EveryUSType, ComesBackFromTheFileAsItWasTyped) {
  for (const auto& [list, member] : lists_) {
    for (const int type : {sawn, glulam, machineGraded}) KeepAll(list, member, type, "0.5");
    for (const int type : {composite, crossLaminated}) KeepAll(list, member, type, "35");
  }
  KeepAll("Wall Panels (*.oxs)", DatabaseType::WallSlab, crossLaminated, "35");
  KeepAll("Panels (*.oxs)", DatabaseType::Slab, crossLaminated, "35");
}

TEST_F(EveryCanadianType, ComesBackFromTheFileAsItWasTyped) {
  for (const auto& [list, member] : lists_)
    for (const int type : {sawn, glulam, machineGraded, composite, crossLaminated, steel})
      if (type != steel || member == DatabaseType::Beam || member == DatabaseType::Joist)
        KeepAll(list, member, type, "5");
  KeepAll("Wall Panels (*.oxs)", DatabaseType::WallSlab, crossLaminated, "5");
  KeepAll("Panels (*.oxs)", DatabaseType::Slab, crossLaminated, "5");
}

TEST_F(USProducts, GlulamNeedsASpecificGravity) {
  OpenCopy("Glulam", "glulam");
  Doc().database.species[0].record.specificGravity = 0;  // a new species has no specific gravity
  Form().Select(108, 0).Select(104, 0);
  Window()
      .InDialog([this](Driver& grade) {
        grade.Type(222, "0").Type(223, "0").Click(IDOK);
        EXPECT_EQ(user_.asked.size(), 1u);
        grade.Type(222, "35").Click(IDOK);  // refused: a density in lb/ft3, not a specific gravity
        EXPECT_EQ(user_.asked.size(), 2u);
        grade.Type(222, "0.55").Click(IDOK);
      })
      .Press("Ctrl+M");
  const DBGrade& grade = View().GetSelectedGrade()->records[0];
  EXPECT_EQ(std::pair(grade.SGTop, grade.SGSide), std::pair(0.55f, 0.55f));
}

TEST_F(USProducts, ADatabaseOfAnotherTypeKeepsTheWeightOfItsWood) {
  OpenCopy("Glulam", "glulam");
  DatabaseSpecies& species = Doc().database.species[0];
  species.record.specificGravity = 0;
  const float gravity = species.grades[0].records[0].SGTop;
  const auto change = [this](const char* name, int type) {
    // The new type doesn't have all values of the former one, so the user is asked.
    const ScriptedUser user{Answer::Ok};
    Window().InDialog([&](Driver& material) { material.Type(149, name).Click(type).Click(IDOK); }).Press("Ctrl+M");
    return Doc().database.species.at(0).record.specificGravity;
  };
  EXPECT_NEAR(change("Own", composite) * 6365952, gravity, 1e-4);
  EXPECT_EQ(Doc().GetOpenMaterialType(), MaterialType::SCL);
  // The type is I-joists now. Their files contain the modulus of the flanges instead of a specific gravity.
  EXPECT_EQ(change("Own", 156), 0);
  species.record.specificGravity = 13790;
  EXPECT_NEAR(change("Own", composite) * 6365952, gravity, 1e-4);
}

// The size factors of visually graded lumber don't apply to other types, and their forms don't show them.
TEST_F(USProducts, AnotherTypeDoesNotKeepTheSizeFactorsOfLumber) {
  OpenCopy("Lumber-soft", "own");
  for (const Answer answer : {Answer::Cancel, Answer::Ok}) {
    ScriptedUser user{answer};
    Window().InDialog([](Driver& material) { material.Type(149, "Own").Click(composite).Click(IDOK); }).Press("Ctrl+M");
    ASSERT_FALSE(user.asked.empty());
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "These values will be deleted", user.asked[0].text);
    EXPECT_EQ(Doc().GetOpenMaterialType() == MaterialType::Sawn, answer == Answer::Cancel);
    const DBSection& narrow = Doc().database.species[0].grades[0].sections[0];
    EXPECT_EQ(std::max({narrow.CFb, narrow.CFt, narrow.CFc, narrow.CFv}) == 1, answer == Answer::Ok);
  }
}

// Enters a new grade with one set of values, and then a section.
TEST_F(USProducts, ANewGradeOfTimbersHasASetOfValuesForEachSizeClass) {
  struct Case {
    const char *b, *d, *nominalB, *nominalD;
    size_t sets;
    SizeClass sizeClass;
  };
  for (const Case& c : {Case{"5.5", "7.5", "6", "8", 2, SizeClass::PostsAndTimbers},
                        {"5.5", "9.5", "6", "10", 2, SizeClass::BeamsAndStringers},
                        {"1.5", "9.25", "2", "10", 1, SizeClass::PostsAndTimbers}}) {
    Window()
        .InDialog([&](Driver& material) { material.Type(149, Format("own %s %s", c.b, c.d)).Click(sawn).Click(239); })
        .InDialog([](Driver& species) { species.Type(108, "Own").Type(147, "0.5").Click(142); })
        .InDialog([](Driver& grade) {
          EXPECT_TRUE(grade.IsShown(236) && grade.IsShown(237));
          grade.Type(173, "Mill").Type(176, "1200").Type(183, "170").Type(209, "825").Type(210, "600");
          grade.Type(192, "700").Type(218, "1.1").Click(142);
        })
        .InDialog([&](Driver& section) {
          section.Type(226, c.b).Type(225, c.d).Type(223, c.nominalB).Type(224, c.nominalD).Type(221, "24").Click(1);
        })
        .Choose(57600);
    EXPECT_EQ(View().GetSelectedGrade()->records.size(), c.sets) << c.d;
    EXPECT_EQ(View().GetSelectedSection()->sizeClass, c.sizeClass) << c.d;
    Window().Press("Ctrl+S");
    EXPECT_EQ(ReadDatabase(DataPath(Doc().fileName)).species[0].grades[0].records.size(), c.sets) << c.d;
  }
}

// A species that was entered without a grade has an empty one, which the user fills in later.
TEST_F(USProducts, AnEmptyGradeOfTimbersGetsASetOfValuesForEachSizeClass) {
  for (const auto& [b, d, sets] : {std::tuple("5.5", "9.5", 2u), {"1.5", "9.25", 1u}}) {
    Window()
        .InDialog([&](Driver& material) { material.Type(149, Format("own %s", b)).Click(sawn).Click(239); })
        .InDialog([](Driver& species) { species.Type(108, "Own").Type(147, "0.5").Click(IDOK); })
        .Choose(57600);
    Form().Select(104, 0);
    Window()
        .InDialog([](Driver& grade) {
          EXPECT_TRUE(grade.IsShown(236) && grade.IsShown(237));
          grade.Type(173, "Mill").Type(176, "1200").Type(183, "170").Type(209, "825").Type(210, "600");
          grade.Type(192, "700").Type(218, "1.1").Click(IDOK);
        })
        .Press("Ctrl+M");
    EXPECT_EQ(View().GetSelectedGrade()->records.size(), 2u) << b;
    Form().Select(105, 0);
    Window()
        .InDialog([&](Driver& section) {
          section.Type(226, b).Type(225, d).Type(223, b[0] == '5' ? "6" : "2").Type(224, "10").Type(221, "24").Click(1);
        })
        .Press("Ctrl+M");
    EXPECT_EQ(View().GetSelectedGrade()->records.size(), sets) << b;
    Window().Press("Ctrl+S");
  }
}

// Values outside these limits would be saved, and no program could read the file any more.
TEST_F(USProducts, ValuesThatNoProgramReadsAreRefused) {
  OpenCopy("Lumber-soft", "own");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const auto accepts = [&](int field, const char* text) {
    ScriptedUser user;
    Window()
        .InDialog([&](Driver& form) {
          if (field == 165) form.Type(149, "Own");
          form.Type(field, text).Click(IDOK);
          if (!user.asked.empty()) form.Press("Escape");
        })
        .Press("Ctrl+M");
    return user.asked.empty();
  };
  EXPECT_FALSE(accepts(221, "3.2"));
  EXPECT_TRUE(accepts(221, "3.3"));
  Form().Select(109, Form().GetWindow().GetDlgItem<CListCtrl>(109)->GetCurSel());
  EXPECT_FALSE(accepts(165, "0.51"));
  EXPECT_TRUE(accepts(165, "0.5"));
}

// Files may have a modulus for small sections and a strength for negative moments, which this dialog doesn't show.
TEST_F(USProducts, HiddenValuesAreRemovedIfTheVisibleOneChanges) {
  OpenCopy("Lumber-soft", "own");
  DBGrade& stored = Doc().database.species[0].grades[0].records[0];
  stored.ESmallSection = stored.E;
  stored.FbComp = stored.Fb;
  Form().Select(108, 0).Select(104, 0);
  Window().InDialog([](Driver& grade) { grade.Type(218, "1.1").Click(IDOK); }).Press("Ctrl+M");
  const DBGrade& changed = View().GetSelectedGrade()->records[0];
  EXPECT_EQ(changed.ESmallSection, 0);
  EXPECT_EQ(changed.FbComp, changed.Fb);
  Window().InDialog([](Driver& grade) { grade.Type(176, "500").Click(IDOK); }).Press("Ctrl+M");
  EXPECT_EQ(View().GetSelectedGrade()->records[0].FbComp, 0);
}

// Deep beams have lower strengths if their values are from the tables 5B and 5D. Old files don't name the table.
TEST_F(USProducts, OldGlulamKeepsTheTableThatItIsGiven) {
  MaterialDatabase old = ReadDatabase(DataPath("US glulam.oxb"), DatabaseUnits::Metric);
  old.material.name = "Old";
  old.material.custom = true;
  old.material.fileVersion = 21;
  const std::string path = DataPath("old.oxb");
  WriteDatabase(old, path);
  ASSERT_EQ(ReadDatabaseHeader(path).glulamTable, GlulamTable::None);
  View().OpenFile(path);
  Window()
      .InDialog([](Driver& material) { material.Click(sawn).Click(glulam).Choose(316, "5B or D").Click(IDOK); })
      .Press("Ctrl+M");
  Window().Press("Ctrl+S");
  EXPECT_EQ(ReadDatabaseHeader(path).glulamTable, GlulamTable::TableBOrD);
}

// The sections of steel beams have other values than those of steel columns. A beam that was
// copied as a column would have no resistances.
TEST_F(CanadianProducts, SteelBeamsCannotBeCopiedAsColumns) {
  const struct {
    const char *list, *material;
    std::vector<std::string> refused, taken;
  } cases[] = {{"Beams (*.oxb)", "Steel", {"oxc", "oxw"}, {"oxb", "oxj"}},
               {"Columns (*.oxc)", "Hollow steel", {"oxb", "oxj", "oxw"}, {"oxc"}}};
  const auto copy = [this](const auto& from, const std::string& extension) {
    Form().Choose(252, "Standard").Choose(244, from.list);
    const std::string target = JoinPath(folder_.path, "own." + extension);
    Form().Select(109, Find(DBDialog::Materials, from.material));
    ScriptedFiles files{target};
    Window().Choose(32780);
    return FileExists(target);
  };
  for (const auto& from : cases) {
    for (const std::string& extension : from.refused) {
      user_.asked.clear();
      EXPECT_FALSE(copy(from, extension)) << from.material << extension;
      EXPECT_EQ(user_.asked.size(), 1u);
      EXPECT_FALSE(Doc().GetMaterial().custom);
    }
    for (const std::string& extension : from.taken) EXPECT_TRUE(copy(from, extension)) << from.material << extension;
    for (const std::string& extension : from.taken) std::filesystem::remove(JoinPath(folder_.path, "own." + extension));
  }
}

}  // namespace
