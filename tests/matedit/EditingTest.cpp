// Tests the work of an engineer with keys and clicks: creating a database, editing its
// records, and using it in the other programs.
#include <sys/stat.h>

#include "common/materials/WLMaterialData.h"
#include "platform/core/File.h"
#include "tests/matedit/TabwrightTest.h"

namespace {

using Strings = std::vector<std::string>;

// The coefficient of variation of E is 0.25 for visually graded lumber and 0.1 for glulam. If lumber had the
// coefficient of glulam, its buckling load would be too high.
TEST_F(TabwrightTest, TheVariationOfTheModulusFollowsTheMaterialTypeUnlessItWasEntered) {
  Window()
      .InDialog([](Driver& material) {
        EXPECT_EQ(material.Click(152).Text(165), "0.25");
        EXPECT_EQ(material.Click(153).Text(165), "0.1");
        EXPECT_EQ(material.Type(165, "0.18").Click(154).Text(165), "0.18");
        material.Press("Escape");
      })
      .Choose(57600);
  OpenCopy("Glulam", "lumber after all");
  Window()
      .InDialog([](Driver& material) {
        EXPECT_EQ(material.Click(152).Text(165), "0.25");
        material.Press("Escape");
      })
      .Press("Ctrl+M");
}

TEST_F(TabwrightTest, NewGlulamNeedsTheTableOfItsValues) {
  Window()
      .InDialog([this](Driver& material) {
        material.Type(149, "Own beams").Click(163).Click(158);
        EXPECT_FALSE(material.IsEnabled(163) || material.IsOn(163));  // panels aren't used in multi-ply members
        material.Click(153).Click(1);
        ASSERT_EQ(user_.asked.size(), 1u);
        EXPECT_NE(user_.asked[0].text.find("choose the table"), std::string::npos);
        material.Choose(316, "5B or D").Click(1);
      })
      .Choose(57600);
  EXPECT_EQ(Doc().GetMaterial().glulamTable, GlulamTable::TableBOrD);
}

TEST_F(TabwrightTest, AnOwnDatabaseComesBackAfterARestart) {
  Window()
      .InDialog([](Driver& material) {
        material.Type(149, "House timber").Click(152);
        EXPECT_EQ(material.Text(254), "House timber.oxb");
        material.Click(239);
      })
      .InDialog(
          [](Driver& species) { species.Type(108, "Barn oak").Type(147, "0.67").Choose(305, "Hardwood").Click(142); })
      .InDialog([](Driver& grade) {
        grade.Type(173, "Select").Type(176, "1200").Type(183, "170").Type(209, "825").Type(210, "800");
        grade.Type(192, "700").Type(218, "1.1").Click(142);
      })
      .InDialog([](Driver& section) {
        section.Type(226, "5.5").Type(225, "7.5").Type(223, "6").Type(224, "8").Type(221, "24").Click(1);
      })
      .Choose(57600);
  EXPECT_EQ(user_.asked.size(), 0u);
  EXPECT_EQ(Rows(DBDialog::Sections), Strings{"6 x 8"});
  EXPECT_TRUE(Doc().IsModified());
  Window().Press("Ctrl+S");
  EXPECT_FALSE(Doc().IsModified());
  EXPECT_TRUE(Doc().listsChanged);
  app_->GetMainWnd()->CloseWindow();
  ASSERT_EQ(user_.asked.size(), 1u);  // a message that the lists of databases are saved

  Start();
  Form().Choose(252, "Custom").Select(109, Find(DBDialog::Materials, "House timber"));
  EXPECT_TRUE(Doc().databaseEditable);
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const DBGrade& grade = View().GetSelectedGrade()->records.front();
  EXPECT_NEAR(grade.E, 1.1e6 * 0.006894757, 1);  // E in MPa, for 1.1 million psi
  const DBSection& section = *View().GetSelectedSection();
  EXPECT_NEAR(section.b, 139.7, 0.01);
  Window()
      .InDialog([](Driver& dialog) {
        EXPECT_EQ(dialog.Text(226) + ' ' + dialog.Text(225) + ' ' + dialog.Text(223), "5.5 7.5 6");
        dialog.Press("Escape");
      })
      .Press("Ctrl+M");
  EXPECT_FALSE(Doc().IsModified());

  const Profile lists(DataPath("Database.ini"));
  const int count = lists.GetInt("TQR Databases", "Beam");
  EXPECT_EQ(lists.Get("TQR Files", Format("Beam%d", count)), "\"House timber\",House timber.oxb");

  // Reads the new database as the other programs do, and checks the strengths that they get.
  const RegionScope member(REGION::USA);
  WLMaterialData catalogue;
  const DatabaseType beams[] = {DatabaseType::Beam};
  EXPECT_TRUE(catalogue.LoadDatabaseList(DataPath("Database.ini"), beams));
  const ProductSelection selection{"House timber", "Barn oak", "Select", 6, 8};
  const GradeEntry* beam = catalogue.FindGradeOfMember(DatabaseType::Beam, selection);
  ASSERT_NE(beam, nullptr);
  EXPECT_NEAR(beam->Fb, 1200, 0.01);
  EXPECT_NEAR(beam->E, 1.1e6, 10);
  const SectionEntry* timber = catalogue.FindSectionOfMember(DatabaseType::Beam, selection);
  ASSERT_NE(timber, nullptr);
  EXPECT_NEAR(timber->d, 7.5, 1e-4);
  const SpeciesEntry* oak = catalogue.FindSpeciesOfMember(DatabaseType::Beam, selection);
  EXPECT_NEAR(oak->G, 0.67, 1e-4);
  EXPECT_EQ(oak->speciesGroup, 2);
}

// Files can store only Western European letters. A database with other letters could not be saved.
TEST_F(TabwrightTest, AForeignLetterIsRefusedInEveryFieldAndAnAccentIsKept) {
  const auto type = [this](Driver& dialog, std::initializer_list<int> fields, int button) {
    for (const int field : fields) {
      const std::string before = dialog.Text(field);
      const size_t asked = user_.asked.size();
      dialog.Type(field, "梁").Click(button);
      ASSERT_EQ(user_.asked.size(), asked + 1) << field;
      EXPECT_PRED_FORMAT2(testing::IsSubstring, "cannot contain \"梁\": only Western European letters can be saved.",
                          user_.asked.back().text);
      dialog.Type(field, before.empty() ? "Träger" : before);
    }
  };
  Window()
      .InDialog([&](Driver& material) {
        material.Type(149, "Träger").Click(152);
        EXPECT_EQ(material.Text(254), "Träger.oxb");
        type(material, {149, 254}, 239);
        material.Click(239);
      })
      .InDialog([&](Driver& species) {
        species.Type(108, "Träger").Type(147, "0.67").Choose(305, "Hardwood");
        type(species, {108, 147}, 142);
        species.Click(142);
      })
      .InDialog([&](Driver& grade) {
        grade.Type(173, "Träger").Type(176, "1200").Type(183, "170").Type(209, "825").Type(210, "800");
        grade.Type(192, "700").Type(218, "1.1");
        type(grade, {173, 176}, 142);
        grade.Click(142);
      })
      .InDialog([&](Driver& section) {
        section.Type(226, "5.5").Type(225, "7.5").Type(223, "6").Type(224, "8").Type(221, "24");
        type(section, {226, 223, 224}, 1);
        section.Click(1);
      })
      .Choose(57600);
  Window().Press("Ctrl+S");
  EXPECT_FALSE(Doc().IsModified());
  const MaterialDatabase saved = ReadDatabase(DataPath("Träger.oxb"), DatabaseUnits::Metric);
  EXPECT_EQ(saved.material.name + saved.species[0].record.name + saved.species[0].grades[0].records[0].name,
            "TrägerTrägerTräger");
}

TEST_F(TabwrightTest, ANumberInAFileNameIsNoExtension) {
  Window()
      .InDialog([](Driver& material) { material.Type(149, "Spruce").Click(152).Type(254, "Spruce 2.5").Click(1); })
      .Choose(57600);
  EXPECT_EQ(Doc().fileName, "Spruce 2.5.oxb");
}

// D.Fir-L No.1 has Fb 1200 psi as a post and 1350 as a beam. A user who lowers one must see that there is another.
TEST_F(TabwrightTest, BothSetsOfATimberGradeCanBeChanged) {
  OpenCopy("Timber-soft", "Mill.oxb");
  Form().Select(108, 0).Select(104, 1);
  EXPECT_EQ(Form().Text(283), "Gr&ade");
  Window()
      .InDialog([&](Driver& grade) {
        grade.Type(173, "Mill 1").Type(176, "1100").Click(236);
        EXPECT_EQ(grade.Text(176), "1350");
        grade.Type(176, "1000").Type(218, "1600000").Click(IDOK);
        EXPECT_EQ(user_.asked.size(), 1u);  // refused: typed in psi, but the field is in millions of psi
        grade.Type(218, "1.5").Click(IDOK);
      })
      .Press("Ctrl+M");
  const std::vector<DBGrade>& sets = View().GetSelectedGrade()->records;
  ASSERT_EQ(sets.size(), 2u);
  EXPECT_EQ(sets[0].name + ", " + sets[1].name, "Mill 1, Mill 1");
  EXPECT_NEAR(sets[0].Fb / 0.006894757, 1100, 0.1);
  EXPECT_NEAR(sets[1].Fb / 0.006894757, 1000, 0.1);
  EXPECT_NEAR(sets[1].E / 0.006894757, 1.5e6, 10);
}

// Only one firm designs glulam with large openings, which needs the tensile strength perpendicular to the grain (Ftp).
TEST_F(TabwrightTest, GlulamHasItsTensionPerpendicularToGrainWhereOpeningsNeedIt) {
  constexpr int ftp = 442;
  for (const OXRCustomer edition : {OXRCustomer::Standard, OXRCustomer::Pernholm, OXRCustomer::Pemrose}) {
    SCOPED_TRACE(static_cast<int>(edition));
    app_.reset();
    app_ = std::make_unique<CTabwrightApp>(SuiteBuild{region_, edition});
    ASSERT_TRUE(app_->Start({}));
    const bool needed = edition == OXRCustomer::Pemrose;
    OpenCopy("Glulam", Format("Girders %d", static_cast<int>(edition)));
    Form().Select(108, 0).Select(104, 0);
    Window()
        .InDialog([&](Driver& grade) {
          EXPECT_EQ(grade.IsShown(ftp), needed);
          if (needed) grade.Type(ftp, "40");
          grade.Click(IDOK);
        })
        .Press("Ctrl+M")
        .Press("Ctrl+S");
    const MaterialDatabase saved = ReadDatabase(DataPath(Doc().fileName));
    EXPECT_NEAR(saved.species[0].grades[0].records[0].Ftp / 0.006894757, needed ? 40 : 0, 0.1);
  }
}

TEST_F(TabwrightTest, StandardDatabasesCannotBeChanged) {
  Form().Select(109, Find(DBDialog::Materials, "Lumber-soft")).Select(108, 0).Select(104, 0).Select(105, 0);
  EXPECT_EQ(app_->GetMainWnd()->GetPaneText(1), "READ ONLY");
  for (const int change : {32773, 32774, 32769, 57603, 57604})
    EXPECT_FALSE(View().QueryCommand(change).enabled) << change;
  Window()
      .InDialog([](Driver& dialog) {
        EXPECT_FALSE(dialog.IsShown(1));
        EXPECT_EQ(dialog.Text(2), "Close");
        dialog.Click(2);
      })
      .Press("Ctrl+V");
}

TEST_F(TabwrightTest, TimbersShowTheirSizeClass) {
  Form().Select(109, Find(DBDialog::Materials, "Timber-soft")).Select(108, 0).Select(104, 0).Select(105, 0);
  const bool posts = View().GetSelectedSection()->sizeClass == SizeClass::PostsAndTimbers;
  Window()
      .InDialog([&](Driver& section) {
        EXPECT_EQ(section.IsOn(237), posts);
        EXPECT_EQ(section.IsOn(236), !posts);
        section.Press("Escape");
      })
      .Press("Ctrl+V");
}

TEST_F(TabwrightTest, ACopyNeverReplacesAStandardDatabase) {
  const std::string standard = DataPath("US lumber.oxb");
  const std::vector<uint8_t> before = ReadFile(standard);
  OpenCopy("Timber-soft", "US lumber.oxb");
  EXPECT_EQ(ReadFile(standard), before);
  ASSERT_FALSE(user_.asked.empty());
  EXPECT_TRUE(user_.asked.back().text.starts_with("US lumber.oxb is a standard database"));
}

TEST_F(TabwrightTest, ADatabaseThatCannotBeReadIsReportedAndStaysInTheList) {
  const std::string path = DataPath("mine.oxb");
  const std::vector<uint8_t> whole = ReadFile(DataPath("US lumber.oxb"));
  SaveTextFile(path, "damaged");
  app_->GetLists().InsertEntry(DatabaseType::Beam, "Mine", "mine.oxb", -1);
  app_->GetLists().WriteActiveList(DatabaseType::Beam);
  Start();
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("mine.oxb"), std::string::npos);
  app_->GetLists().WriteActiveList(DatabaseType::Beam);
  SaveFile(path, whole);
  Start();
  const auto& listed = app_->GetLists().GetListed(DatabaseType::Beam);
  EXPECT_EQ(std::ranges::count(listed, "mine.oxb", &DatabaseListEntry::file), 1);
}

TEST_F(TabwrightTest, ADeletedDatabaseIsRemovedWhenTheListIsSaved) {
  const auto isListed = [&] {
    return std::ranges::count(app_->GetLists().GetListed(DatabaseType::Beam), "mine.oxb", &DatabaseListEntry::file) > 0;
  };
  SaveFile(DataPath("mine.oxb"), ReadFile(DataPath("US lumber.oxb")));
  app_->GetLists().ScanDataFolder();
  app_->GetLists().InsertEntry(DatabaseType::Beam, "Mine", "mine.oxb", -1);
  app_->GetLists().WriteActiveList(DatabaseType::Beam);
  Start();
  ASSERT_TRUE(isListed());
  std::filesystem::remove(DataPath("mine.oxb"));
  Start();
  EXPECT_TRUE(isListed());
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("mine.oxb"), std::string::npos);
  app_->GetLists().WriteActiveList(DatabaseType::Beam);
  Start();
  EXPECT_FALSE(isListed());
  EXPECT_EQ(user_.asked.size(), 1u);  // the missing file was reported at the first start only
}

// A colleague's window adds a database, removes one and renames one while this window is open.
TEST_F(TabwrightTest, TheListKeepsWhatAnotherWindowHasSaved) {
  constexpr DatabaseType type = DatabaseType::Beam;
  const auto list = [&](const char* file, DatabaseLists& lists) {
    SaveFile(DataPath(file), ReadFile(DataPath("US lumber.oxb")));
    lists.ScanDataFolder();
    lists.InsertEntry(type, file, file, -1);
    lists.WriteActiveList(type);
  };
  list("gone.oxb", app_->GetLists());
  list("renamed.oxb", app_->GetLists());
  DatabaseLists theirs(app_->GetProfile().GetPath(), app_->GetLists().GetFolder());
  list("theirs.oxb", theirs);
  std::filesystem::remove(DataPath("gone.oxb"));
  theirs.ScanDataFolder();
  theirs.RenameMaterial("renamed.oxb", "New name");
  theirs.WriteActiveList(type);

  list("mine.oxb", app_->GetLists());
  app_->GetLists().WriteActiveList(type);
  std::string own;
  for (const DatabaseListEntry& entry : ReadDatabaseList(Profile(app_->GetProfile().GetPath()), type))
    if (!entry.file.starts_with("US")) own += entry.material + "|";
  EXPECT_EQ(own, "New name|mine.oxb|theirs.oxb|");
}

TEST_F(TabwrightTest, ChangesOfACopyAreDiscardedOnlyAfterAQuestion) {
  OpenCopy("Lumber-soft", "mine");
  EXPECT_TRUE(FileExists(DataPath("mine.oxb")));
  Form().Select(108, 0).Select(104, Find(DBDialog::Grades, "No.2"));
  const DatabaseGrade before = *View().GetSelectedGrade();
  Window()
      .InDialog([](Driver& grade) { grade.Type(176, "950").Click(2); })  // clicks Cancel
      .Press("Ctrl+M");
  EXPECT_EQ(View().GetSelectedGrade()->records, before.records);
  EXPECT_FALSE(Doc().IsModified());

  Window()
      .InDialog([this](Driver& grade) {
        grade.Type(176, "-900").Click(1);
        ASSERT_EQ(user_.asked.size(), 1u);
        EXPECT_EQ(user_.asked[0].text, "\"Fb\" takes a number from 0 to 6000.");
        // Typical mistakes: a digit too many, or a missing decimal point.
        const std::pair<int, const char*> slips[] = {{176, "9500"}, {183, "1800"}, {210, "6250"}, {218, "16"}};
        size_t refused = 1;
        for (const auto& [control, value] : slips) {
          const std::string right = control == 176 ? "900" : grade.Text(control);
          EXPECT_EQ((grade.Type(control, value).Click(1), user_.asked.size()), ++refused) << value;
          grade.Type(control, right);
        }
        grade.Type(176, "").Type(218, "1.6x").Click(1);
        EXPECT_EQ(user_.asked.size(), ++refused);
        grade.Type(176, "950").Type(218, "1.6").Click(1);
      })
      .Press("Ctrl+M");
  const DatabaseGrade& after = *View().GetSelectedGrade();
  EXPECT_NEAR(after.records[0].Fb, 950 * 0.006894757, 1e-4);
  EXPECT_EQ(after.records[0].Ft, before.records[0].Ft);
  const DBSection& section = after.sections[0];  // the program calculates Mr from the grade's Fb
  EXPECT_NEAR(section.Mr / (after.records[0].Fb * section.b * section.d * section.d / 6 * section.CFb), 1, 1e-4);

  user_.asked.clear();
  // The form asks whether to save the changes. If the user doesn't answer, it still shows the list for beams.
  Form().Choose(244, "Columns (*.oxc)");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(user_.asked[0].text, "Save changes to mine.oxb?");
  EXPECT_EQ(Form().Text(244), "Beams (*.oxb)");
  app_->GetMainWnd()->CloseWindow();
  EXPECT_EQ(user_.asked.size(), 2u);
  EXPECT_TRUE(app_->GetMainWnd()->IsWindowVisible());
  EXPECT_TRUE(Doc().databaseOpen);
}

TEST_F(TabwrightTest, CommandsApplyToTheListThatWasClickedLast) {
  OpenCopy("MSR", "levels");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const auto title = [this] {
    std::string text;
    Window()
        .InDialog([&](Driver& dialog) {
          text = dialog.GetWindow().GetWindowText();
          dialog.Press("Escape");
        })
        .Press("Ctrl+M");
    return text;
  };
  EXPECT_EQ(title(), "Section Properties");
  Form().Select(104, 0);
  EXPECT_EQ(title(), "Grade Properties");
  Window().Press("Shift+Tab");
  EXPECT_EQ(title(), "Species Properties");
  Form().Select(109, 0);
  EXPECT_EQ(title(), "Material Properties");
}

TEST_F(TabwrightTest, TheMakerMaintainsStandardDatabases) {
  Start({"-STANDARD"});
  Form().Select(109, 0).Select(108, 0);
  EXPECT_TRUE(Doc().databaseEditable);
  // Each record of a standard database has marks for the programs that use it. No program uses the selected
  // species yet, so its grades aren't listed.
  EXPECT_EQ(List(DBDialog::Grades).GetCount(), 0);
  Window().Press("Ctrl+U");
  EXPECT_EQ(View().GetSelectedSpecies()->record.useFlags, UseFlag::Member | UseFlag::ShearWall);
  Window().Press("Ctrl+S");
  Start({"standard"});
  Form().Select(109, 0);
  EXPECT_FALSE(Doc().databaseEditable);
}

TEST_F(TabwrightTest, SectionsAreSortedBySizeAndCannotBeAddedTwice) {
  OpenCopy("Lumber-soft", "sizes");
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const int count = List(DBDialog::Sections).GetCount();
  Window()
      .InDialog([this](Driver& section) {
        section.Type(226, "1-1/2").Type(225, "4.5").Type(223, "2").Type(224, "4").Click(1);
        EXPECT_EQ(user_.asked.back().text,
                  "You have entered the same nominal size as another section. Please enter a unique size.");
        section.Type(224, "9").Click(1);
        EXPECT_EQ(user_.asked.back().text,
                  "The nominal and actual sizes entered differ by more than one inch. Please enter compatible sizes.");
        section.Type(224, "4-1/2").Type(221, "20").Click(1);
      })
      .Press("Ctrl+A");
  EXPECT_EQ(List(DBDialog::Sections).GetCount(), count + 1);
  EXPECT_EQ(List(DBDialog::Sections).GetText(1), "2 x 4-1/2");
  Window().InDialog([](Driver& section) { section.Type(226, "2.5").Type(223, "3").Click(1); }).Press("Ctrl+M");
  EXPECT_EQ(Find(DBDialog::Sections, "2 x 4-1/2"), -1);
  EXPECT_EQ(List(DBDialog::Sections).GetText(List(DBDialog::Sections).GetCurSel()), "3 x 4-1/2");
}

TEST_F(TabwrightTest, TheWindowStaysOpenIfListsCannotBeSaved) {
  Form().Select(109, 0);
  // Stops using the database in the other programs.
  Window().Choose(32771);
  ASSERT_TRUE(Doc().listsChanged);
  chmod(DataPath("Database.ini").c_str(), 0444);
  {
    ScriptedUser user{Answer::Ok, Answer::Ok, Answer::No};
    app_->GetMainWnd()->CloseWindow();
    // The program says that the lists of databases are saved now, and then why this failed.
    // After that, it asks whether to close anyway.
    ASSERT_EQ(user.asked.size(), 3u);
    EXPECT_TRUE(app_->GetMainWnd()->GetActiveView());
  }
  EXPECT_TRUE(Doc().listsChanged);
  chmod(DataPath("Database.ini").c_str(), 0644);
  EXPECT_TRUE(View().AskSaveLists());
  EXPECT_FALSE(Doc().listsChanged);
}

TEST_F(TabwrightTest, AnIncompleteDatabaseIsReportedWhenItIsClosed) {
  OpenCopy("Timber-soft", "few");
  for (int i = 0; i < List(DBDialog::Species).GetCount(); ++i) Form().Select(108, i, i > 0);
  const int count = List(DBDialog::Species).GetCount();
  {
    ScriptedUser user{Answer::Ok};
    Window().Press("Ctrl+D");
    EXPECT_EQ(user.asked[0].text, Format("Do you really want to delete %d species?", count));
  }
  EXPECT_EQ(Rows(DBDialog::Species), Strings{"New Species"});
  EXPECT_EQ(Rows(DBDialog::Grades), Strings{"New Grade"});
  Form().Select(104, 0);
  EXPECT_EQ(Rows(DBDialog::Sections), Strings{"n/a x n/a"});
  ScriptedUser user{Answer::Yes, Answer::Cancel};
  Window().Choose(57602);
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_EQ(user.asked[1].text,
            "Closing few.oxb: There are no species in your database. Do you wish to save an incomplete file?");
  EXPECT_TRUE(Doc().databaseOpen);
}

TEST_F(TabwrightTest, AFailureLeavesTheOpenDatabaseAsItWas) {
  OpenCopy("MSR", "open");
  const MaterialDatabase before = Doc().database;
  SaveTextFile(DataPath("text.oxb"), "no database");
  const std::vector<uint8_t> whole = ReadFile(DataPath("open.oxb"));
  SaveFile(DataPath("half.oxb"), std::span(whole).first(whole.size() / 2));
  MaterialDatabase foreign = before;
  foreign.material.coeffVarE = 0;
  WriteDatabase(foreign, DataPath("Canada.oxb"));
  const struct {
    const char *file, *told;
  } cases[] = {{"text.oxb", "is not a materials database"},
               {"half.oxb", "damaged"},
               {"Canada.oxb", "the other country"},
               {"gone.oxb", "doesn't exist"}};
  for (const auto& [file, told] : cases) {
    user_.asked.clear();
    ScriptedFiles files{DataPath(file)};
    Window().Choose(57601);
    ASSERT_EQ(user_.asked.size(), 1u) << file;
    EXPECT_NE(user_.asked[0].text.find(told), std::string::npos) << user_.asked[0].text;
    EXPECT_EQ(Doc().fileName, "open.oxb");
    EXPECT_EQ(Doc().database.species.size(), before.species.size());
  }
  user_.asked.clear();
  {
    ScriptedFiles files{DataPath("no folder/a.oxb")};
    Window().Choose(57604);
  }
  EXPECT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(Doc().fileName, "open.oxb");

  chmod(DataPath("open.oxb").c_str(), 0444);
  user_.asked.clear();
  Form().Select(108, 0);
  Window().Press("Ctrl+I").Press("Ctrl+S");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("open.oxb: Permission denied"), std::string::npos);
  EXPECT_TRUE(Doc().IsModified());

  Start({DataPath("open.oxb")});  // as when the user opens a file on the desktop
  EXPECT_GE(Find(DBDialog::Materials, "MSR (Read Only)"), 0);
  EXPECT_EQ(Doc().fileName, "open.oxb");
}

TEST_F(TabwrightTest, PanelsForFloorsAndForWallsCanBeOpened) {
  {
    ScriptedFiles files{DataPath("US CLT.oxs")};
    Window().Choose(57601);
  }
  // The file doesn't say whether its panels are for floors or for walls.
  EXPECT_EQ(Form().Text(244), "");
  EXPECT_EQ(Rows(DBDialog::Materials), Strings());
  EXPECT_GT(List(DBDialog::Species).GetCount(), 0);
  ScriptedFiles files{DataPath("panels.txt")};
  Window().Choose(32780);
  EXPECT_EQ(Doc().fileName, "panels.oxs");
  EXPECT_EQ(Rows(DBDialog::Materials), Strings{"CLT"});
}

TEST_F(TabwrightTest, AnotherDatabaseIsReplacedOnlyAfterAQuestion) {
  Form().Select(109, 0);
  const std::string timber = DataPath("US timber.oxb");
  const std::vector<uint8_t> before = ReadFile(timber);
  // Both names mean the existing file: in the suite, case doesn't matter, and .txt is replaced by .oxb.
  for (const char* name : {"us TIMBER.oxb", "US timber.txt"}) {
    ScriptedFiles files{DataPath(name)};
    Window().Choose(32780);
    EXPECT_EQ(files.asked.size(), 2u) << name;  // the user has to choose again
    EXPECT_EQ(ReadFile(timber), before) << name;
  }
  EXPECT_EQ(user_.asked.size(), 1u);
}

// If the copy had the name of the replaced database, members that use this name would get the strengths of the copy.
TEST_F(TabwrightTest, ACopyDoesNotInheritTheNameOfTheDatabaseThatItReplaces) {
  Window().InDialog([](Driver& material) { material.Type(149, "Own pine").Click(152).Click(IDOK); }).Choose(57600);
  View().AskSaveLists();
  const auto names = [this] {
    Strings found;
    for (const DatabaseListEntry& entry : ReadDatabaseList(Profile(DataPath("Database.ini")), DatabaseType::Beam))
      if (entry.file == "Own pine.oxb") found.push_back(entry.material);
    return found;
  };
  ASSERT_EQ(names(), Strings{"Own pine"});
  View().CloseDatabase();
  Form().Choose(252, "Standard");
  OpenCopy("Glulam", "Own pine.oxb");
  ASSERT_EQ(Doc().fileName, "Own pine.oxb");
  View().AskSaveLists();
  EXPECT_EQ(names(), Strings{});
}

TEST_F(TabwrightTest, ChoosesWhichDatabasesTheOtherProgramsUse) {
  const Strings before = Rows(DBDialog::Materials);
  ASSERT_GT(before.size(), 2u);
  Form().Select(109, 1);
  Window().Press("Ctrl+I").Choose(57602).Press("Ctrl+S");
  EXPECT_EQ(user_.asked.size(), 1u);
  const Profile lists(DataPath("Database.ini"));
  const auto entry = [&](int n) { return lists.Get("TQR Files", Format("Beam%d", n)); };
  const int count = lists.GetInt("TQR Databases", "Beam");
  EXPECT_NE(entry(1).find(before[0]), std::string::npos);
  EXPECT_NE(entry(2).find(before[2]), std::string::npos);
  EXPECT_EQ(lists.Find("TQR Files", Format("Beam%d", count + 1)), std::nullopt);
  // Shear walls have no entry of their own: they still use the databases of wall studs.
  EXPECT_EQ(lists.GetInt("TQR Databases", "Shearwall", -1), -1);
  // An ignored database is added to the end of the list when it is used again.
  Form().Select(109, Find(DBDialog::Materials, before[1]));
  Window().Press("Ctrl+U").Choose(57602).Press("Ctrl+S");
  EXPECT_NE(Profile(DataPath("Database.ini")).Get("TQR Files", Format("Beam%d", count + 1)).find(before[1]),
            std::string::npos);
}

// The user clicks another database while a new one isn't saved yet. Saving the new one first adds a row to the list, or
// shows another list: the click must still open the right database.
TEST_F(TabwrightTest, TheDatabaseClickedIsTheOneThatOpens) {
  OpenCopy("MSR", "mine");
  for (const char* saved : {"new.oxb", "new.oxj"}) {
    Window()
        .InDialog([](Driver& material) { material.Type(149, "New").Type(254, "").Click(152).Click(1); })
        .Choose(57600);
    ScriptedUser user{Answer::Yes, Answer::Ok};
    ScriptedFiles files{DataPath(saved)};
    Form().Select(109, Find(DBDialog::Materials, "MSR"));
    EXPECT_TRUE(FileExists(DataPath(saved)));
    const bool sameList = std::string(saved).ends_with("oxb");
    EXPECT_EQ(Doc().fileName, sameList ? "mine.oxb" : "");
    EXPECT_EQ(List(DBDialog::Materials).GetCurSel(), sameList ? Find(DBDialog::Materials, "MSR") : -1);
  }
}

// The user got the file by mail and opens it in its folder. The other programs only find databases in their own folder.
TEST_F(TabwrightTest, AMaterialFromAnotherFolderIsCopiedWhenItIsUsed) {
  const std::string mailed = folder_ / "Mill pine.oxb";
  MaterialDatabase mill = ReadDatabase(DataPath("US lumber.oxb"), DatabaseUnits::Metric);
  mill.material.name = "Mill pine";
  mill.material.custom = true;
  WriteDatabase(mill, mailed);
  const auto isUsed = [&] {
    const std::vector<DatabaseListEntry> beams =
        ReadDatabaseList(Profile(DataPath("Database.ini")), DatabaseType::Beam);
    return std::ranges::any_of(beams, [](const DatabaseListEntry& entry) { return entry.file == "Mill pine.oxb"; });
  };
  View().OpenFile(mailed);
  EXPECT_TRUE(Window().IsOffered(32770));
  EXPECT_FALSE(Window().IsOffered(32771)) << "there is nothing to ignore";
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    ScriptedUser user{answer};
    Window().Press("Ctrl+U");
    ASSERT_FALSE(user.asked.empty());
    EXPECT_NE(user.asked[0].text.find("offer it for beams?"), std::string::npos) << user.asked[0].text;
    EXPECT_EQ(FileExists(DataPath("Mill pine.oxb")), answer == Answer::Yes);
    EXPECT_EQ(isUsed(), answer == Answer::Yes);
  }
  EXPECT_EQ(Doc().folder, GetFolder(DataPath("x")));
  EXPECT_EQ(Rows(DBDialog::Materials), Strings{"Mill pine"});
  EXPECT_TRUE(FileExists(mailed));
}

TEST_F(TabwrightTest, TwoMaterialsInUseCannotHaveTheSameName) {
  OpenCopy("MSR", "mine");
  Window().Press("Ctrl+U");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_EQ(
      user_.asked[0].text,
      "The material name \"MSR\" is already in use. Please open the database mine.oxb and change the material name "
      "before activating it.");
  const auto rename = [this](const char* name) {
    Window().InDialog([name](Driver& material) { material.Type(149, name).Click(1); }).Press("Ctrl+M");
  };
  rename("My MSR");
  EXPECT_FALSE(Doc().IsModified());  // the change is saved immediately
  Window().Press("Ctrl+U").Choose(57602).Press("Ctrl+S");
  EXPECT_EQ(user_.asked.size(), 2u);
  Form().Choose(252, "Standard").Choose(252, "Custom").Select(109, 0);
  rename("2\", 4\" MSR");
  EXPECT_EQ(user_.asked.size(), 3u);  // one of the three messages says that the lists of databases are saved
  const Profile lists(DataPath("Database.ini"));
  EXPECT_EQ(lists.Get("TQR Files", Format("Beam%d", lists.GetInt("TQR Databases", "Beam"))),
            "\"2\", 4\" MSR\",mine.oxb");
  EXPECT_EQ(ReadDatabaseList(lists, DatabaseType::Beam).back().file, "mine.oxb");

  // A new database isn't in the list until it is saved as a file.
  Window()
      .InDialog([](Driver& material) { material.Type(149, "New").Type(254, "").Click(152).Click(1); })
      .Choose(57600);
  ScriptedFiles none;
  Window().InDialog([](Driver& material) { material.Type(149, "Newer").Click(1); }).Run([this] {
    View().SendCommand(32775);
  });
  EXPECT_EQ(Rows(DBDialog::Materials), Strings{"2\", 4\" MSR"});
}

// Programs find materials by name, so a copy for another kind of member needs another name than the standard database
// there. The copy itself is editable, though its original isn't.
TEST_F(TabwrightTest, ACopyForOtherMembersCanBeRenamed) {
  Form().Select(109, Find(DBDialog::Materials, "Lumber-soft"));
  const ScriptedFiles files{DataPath("mine.oxj"), DataPath("mine.oxj")};
  Window().InDialog([](Driver& material) { material.Click(2); }).Choose(32780);
  EXPECT_FALSE(FileExists(DataPath("mine.oxj")));
  Window()
      .InDialog([](Driver& material) {
        EXPECT_FALSE(material.IsEnabled(152)) << "only the name can be changed";
        material.Type(149, "My joists").Click(1);
      })
      .Choose(32780);
  EXPECT_EQ(ReadDatabaseHeader(DataPath("mine.oxj")).name, "My joists");
}

// A user's file may be in several lists, of which the form shows only one.
TEST_F(TabwrightTest, ARenamedMaterialHasItsNewNameInEveryList) {
  OpenCopy("MSR", "mine");
  constexpr DatabaseType lists[] = {DatabaseType::Beam, DatabaseType::NailMain};
  Profile profile(DataPath("Database.ini"));
  for (const DatabaseType type : lists) {
    std::vector<DatabaseListEntry> entries = ReadDatabaseList(profile, type);
    if (type == DatabaseType::NailMain) entries.push_back({"", "I-joists PRI", "US I-joists.oxj"});
    entries.push_back({"", "MSR", "mine.oxb"});
    WriteDatabaseList(profile, type, entries);
  }
  profile.Save();
  Start();
  Form().Choose(252, "Custom").Select(109, 0);
  Window()
      .InDialog([this](Driver& material) {
        material.Type(149, "I-joists PRI").Click(1);
        ASSERT_EQ(user_.asked.size(), 1u);
        EXPECT_NE(user_.asked[0].text.find("already used in the database US I-joists.oxj"), std::string::npos);
        material.Type(149, "Our MSR").Click(1);
      })
      .Press("Ctrl+M");
  for (const DatabaseType type : lists)
    EXPECT_EQ(ReadDatabaseList(Profile(DataPath("Database.ini")), type).back().material, "Our MSR");
}

}  // namespace
