#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "common/app/OXRApp.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/units/RegionScope.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/LineFiles.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "tests/platform/core/TestFolder.h"

namespace {

class TestApp : public OXRApp {
 public:
  explicit TestApp(ProgramId id = ProgramId::Membrix) : id_(id) {}
  ProgramId GetProgramId() const override { return id_; }
  int GetMainMenuId() const override { return 2; }
  std::string GetProfileName() const override {
    return id_ == ProgramId::Tabwright ? "DATABASE.INI" : OXRApp::GetProfileName();
  }

 private:
  ProgramId id_;
};

// Tests the start of a program with an installation for the US and empty data folders.
struct OXRAppTest : testing::Test {
  TestFolder folder;
  RegionScope region{REGION::USA};
  ScriptedUser user;
  const std::string installed = folder / "installed/USA", common = folder / "data/common/Fendral/OXR/USA/12",
                    own = folder / "data/user/Fendral/OXR/USA/12";

  void Write(const std::string& path, const std::string& text) {
    CreateFolders(GetFolder(path));
    SaveTextFile(path, text);
  }
  void SetUp() override {
    setenv("SUITE_DATA", (folder / "data").c_str(), 1);
    setenv("SUITE_INSTALLED", (folder / "installed").c_str(), 1);
    Write(installed + "/Membrix/Membrix.ini", "[Definition]\nDesignCode=USA-TQR\n[Custom Version]\nCustomer=OXR\n");
    Write(installed + "/Membrix/Fendral.ini", "");
    Write(installed + "/Bindero/Bindero.ini", "");
    Write(installed + "/Database/Lumber.oxb", "1");
    Write(installed + "/Database/Database.ini", "[TQR Databases]\n");
  }
  void TearDown() override {
    unsetenv("SUITE_DATA");
    unsetenv("SUITE_INSTALLED");
    RunningProgram = ProgramId::Membrix;
    SetProgramStrings("membrix");
  }
  std::string Told() const { return user.asked.empty() ? "" : user.asked.back().text; }
};

}  // namespace

TEST_F(OXRAppTest, FirstStartFillsBothDataFoldersFromTheInstallation) {
  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(app.GetUserDataFolder(), own);
  EXPECT_EQ(app.GetIniPath(OXRApp::ProgramIni), own + "/Membrix.ini");
  EXPECT_EQ(app.GetIniPath(OXRApp::DatabaseIni), own + "/Database.ini");
  EXPECT_EQ(app.GetFolder(OXRApp::DatabaseIni), own);
  for (const char* name : {"Fendral.ini", "Bindero.ini", "lumber.oxb"}) {
    EXPECT_TRUE(FileExists(JoinPath(own, name))) << name;
    EXPECT_TRUE(FileExists(JoinPath(common, name))) << name;
  }
}

TEST_F(OXRAppTest, TheUsersFilesAreKeptAtTheNextStart) {
  Write(own + "/MEMBRIX.INI", "[Definition]\nDesignCode=USA-TQR\nMine=1\n");
  Write(common + "/Extra.oxj", "shared");
  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  EXPECT_EQ(app.GetProfile().Get("Definition", "Mine"), "1");
  EXPECT_EQ(ListFiles(own, "membrix.ini").size(), 1u);
  EXPECT_EQ(ReadTextFile(own + "/Extra.oxj"), "shared");
}

// Such a file would fill the memory. It stays, since it may contain the user's settings.
TEST_F(OXRAppTest, SettingsThatAreTooLargeAreRenamed) {
  const std::string large(LargestLineFile + 1, '\n');
  Write(own + "/Membrix.ini", large);
  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  EXPECT_EQ(app.GetProfile().Get("Definition", "DesignCode"), "USA-TQR");
  EXPECT_EQ(GetFileStamp(own + "/Membrix.ini.damaged1").size, std::ssize(large));
  EXPECT_NE(Told().find("Membrix.ini.damaged1"), std::string::npos);
}

// A journal next to the user's copy of a database would change this copy. So the journal of the
// shared database must not be copied there.
TEST_F(OXRAppTest, DatabaseJournalsAreNotCopiedToTheUsersFolder) {
  for (const char* name : {"Holddowns.db", "Holddowns.db-journal", "HOLDDOWNS.DB-WAL", "Holddowns.db-shm"})
    Write(JoinPath(common, name), "shared");
  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  EXPECT_EQ(ListFiles(own, "Holddowns*").size(), 1u);
}

// Corrected design values reach users who have started the program before, whatever the time of their copy. The update
// doesn't replace databases that the users made themselves.
TEST_F(OXRAppTest, ANewInstallationUpdatesTheStandardDatabases) {
  const auto start = [] {
    TestApp app;
    ASSERT_TRUE(app.InitInstance({}));
  };
  const auto install = [&](const char* text, int hours) {
    const std::string path = installed + "/Database/Lumber.oxb";
    Write(path, text);
    std::filesystem::last_write_time(path, std::filesystem::file_time_type::clock::now() + std::chrono::hours(hours));
  };
  const std::string copy = own + "/Lumber.oxb";
  install("old", -48);  // installed two days before the first start
  start();
  install("corrected", -24);
  start();
  EXPECT_EQ(ReadTextFile(copy), "corrected");
  EXPECT_EQ(ReadTextFile(common + "/Lumber.oxb"), "corrected");
  Write(copy, "old");  // a data folder that was copied, so that its files have the time of the copy
  start();
  EXPECT_EQ(ReadTextFile(copy), "corrected");

  MaterialDatabase mine;
  mine.material = {.name = "Mine", .materialType = MaterialType::Sawn, .custom = true, .fileVersion = 21};
  WriteDatabase(mine, copy);
  install("later", 24);
  start();
  EXPECT_EQ(ReadDatabaseHeader(copy).name, "Mine");
}

// Users can exclude grades and sections of a standard database in Tabwright, which saves the copy in metric units. A
// new installation then corrects the values, and the choices of the user stay.
TEST_F(OXRAppTest, CorrectedDatabasesKeepTheMarksOfTheUser) {
  const std::string original = installed + "/Database/Lumber.oxb", copy = own + "/Lumber.oxb";
  const auto install = [&](float Fb, int hours) {
    const DatabaseGrade grade{{{.name = "No.2", .Fb = Fb}}, {{.b = 1.5f, .d = 5.5f}, {.b = 1.5f, .d = 7.25f}}};
    MaterialDatabase lumber{{.name = "Lumber", .materialType = MaterialType::Sawn, .unitSystem = 0, .fileVersion = 20},
                            {{{.name = "D.Fir-L"}, {grade}}}};
    WriteDatabase(lumber, original);
    std::filesystem::last_write_time(original,
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(hours));
  };
  const auto start = [] {
    TestApp app;
    ASSERT_TRUE(app.InitInstance({}));
  };
  install(900, 48);
  start();
  MaterialDatabase marked = ReadDatabase(copy, DatabaseUnits::Metric);
  marked.species[0].grades[0].sections[1].useFlags = 0;
  WriteDatabase(marked, copy);
  const std::vector<uint8_t> saved = ReadFile(copy);
  start();
  EXPECT_EQ(ReadFile(copy), saved) << "the installed values are the same";

  install(700, 24);
  start();
  const DatabaseGrade grade = ReadDatabase(copy).species.at(0).grades.at(0);
  EXPECT_EQ(grade.records[0].Fb, 700);
  EXPECT_EQ(grade.sections.at(0).useFlags, UseFlag::Member);
  EXPECT_EQ(grade.sections.at(1).useFlags, 0);
}

// The data folder is named after the major version. A user of version 11 finds his files in version 12, but the
// standard databases are those of version 12.
TEST_F(OXRAppTest, ANewMajorVersionTakesOverTheUsersOwnFiles) {
  const std::string former = ReplaceAll(own, "/12", "/11");
  const auto save = [&](const char* file, const char* name, bool custom) {
    MaterialDatabase database;
    database.material = {.name = name, .materialType = MaterialType::Sawn, .custom = custom, .fileVersion = 21};
    WriteDatabase(database, JoinPath(former, file));
  };
  CreateFolders(former);
  save("Mine.oxb", "Mine", true);
  save("Lumber.oxb", "Outdated lumber", false);
  save("Gone.oxb", "Of version 11 alone", false);
  Write(former + "/Database.ini",
        "[TQR Databases]\nBeam=3\n[TQR Files]\n"
        "Beam1=\"Gone\",Gone.oxb\nBeam2=\"Mine\",Mine.oxb\nBeam3=\"Lumber\",Lumber.oxb\n");
  Write(former + "/Membrix.ini", "[Definition]\nDesignCode=USA-TQR\nMine=1\n[Custom Version]\nCustomer=OXR\n");
  for (const char* name : {"Holddowns.db", "Floors.qss", "Walls.qsl", "Untitled.qbc"})
    Write(JoinPath(former, name), "mine");
  Write(own + ".new/Floors.qss", "from an interrupted start");

  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  EXPECT_EQ(user.asked.size(), 1u) << "the user is told";
  EXPECT_EQ(app.GetProfile().Get("Definition", "Mine"), "1");
  EXPECT_EQ(ReadDatabaseHeader(own + "/Mine.oxb").name, "Mine");
  EXPECT_EQ(ReadTextFile(own + "/Lumber.oxb"), "1") << "the installed one, not the outdated one";
  for (const char* name : {"Holddowns.db", "Floors.qss", "Walls.qsl"})
    EXPECT_EQ(ReadTextFile(JoinPath(own, name)), "mine");
  EXPECT_FALSE(FileExists(own + "/Untitled.qbc"));
  std::vector<std::string> listed;
  for (const DatabaseListEntry& entry : ReadDatabaseList(Profile(own + "/Database.ini"), DatabaseType::Beam))
    listed.push_back(entry.file);
  EXPECT_EQ(listed, (std::vector<std::string>{"Mine.oxb", "Lumber.oxb"}));

  TestApp next;
  ASSERT_TRUE(next.InitInstance({}));
  EXPECT_EQ(user.asked.size(), 1u) << "told only once";
}

// The user selects two files and presses Enter, which starts two programs.
TEST_F(OXRAppTest, ProgramsThatStartAtOnceTakeOverTheFormerVersionTogether) {
  const std::string former = ReplaceAll(own, "/12", "/11");
  for (int file = 0; file < 50; ++file) Write(Format("%s/Floors%d.qss", former, file), "mine");
  for (int trial = 0; trial < 5; ++trial) {
    std::filesystem::remove_all(own);
    std::vector<pid_t> programs;
    for (int i = 0; i < 4; ++i) {
      programs.push_back(fork());
      if (programs.back() != 0) continue;
      TestApp app;
      _exit(app.InitInstance({}) ? static_cast<int>(user.asked.size()) : 100);
    }
    int told = 0;
    for (const pid_t program : programs) {
      int status = 0;
      waitpid(program, &status, 0);
      told += WEXITSTATUS(status);
    }
    EXPECT_EQ(told, 1) << "messages";
    EXPECT_EQ(ListFiles(own, "Floors*.qss").size(), 50u);
    for (const std::filesystem::directory_entry& entry : std::filesystem::directory_iterator(GetFolder(own)))
      EXPECT_EQ(entry.path().string().find(".new"), std::string::npos) << entry;
  }
}

// New databases can be used at once. If a database was renamed, the copy with its old name is
// removed. The order of the user's list stays.
TEST_F(OXRAppTest, NewDatabasesAreAddedToTheUsersLists) {
  const auto start = [] {
    TestApp app;
    ASSERT_TRUE(app.InitInstance({}));
  };
  const auto install = [&](const std::string& list, const std::vector<std::string>& files) {
    for (const std::string& file : files) Write(installed + "/Database/" + file, file);
    Write(installed + "/Database/Database.ini", list);
  };
  const auto list = [&] {
    const Profile ini(own + "/Database.ini");
    std::string files;
    for (const DatabaseListEntry& entry : ReadDatabaseList(ini, DatabaseType::Beam)) files += entry.file + " ";
    return files;
  };
  install("[TQR Databases]\nBeam=2\n[TQR Files]\nBeam1=\"Soft\",Lumber.oxb\nBeam2=\"Ignored\",Ignored.oxb\n",
          {"Lumber.oxb", "Ignored.oxb"});
  start();
  Write(own + "/Mine.oxb", "mine");
  Write(own + "/Database.ini",
        "[TQR Databases]\nBeam=2\n[TQR Files]\nBeam1=\"Mine\",Mine.oxb\nBeam2=\"Soft\",Lumber.oxb\n");
  RemoveFile(installed + "/Database/Lumber.oxb");
  install(
      "[TQR Databases]\nBeam=3\n[TQR Files]\nBeam1=\"Soft\",US lumber.oxb\nBeam2=\"Ignored\",Ignored.oxb\n"
      "Beam3=\"Steel\",Steel.oxb\n",
      {"US lumber.oxb", "Steel.oxb"});
  for (const bool again : {false, true}) {
    SCOPED_TRACE(again);
    start();
    EXPECT_EQ(list(), "Mine.oxb US lumber.oxb Steel.oxb ");
  }
}

TEST_F(OXRAppTest, AUsersDatabaseKeepsItsNameWhenANewOneHasTheSame) {
  const auto start = [] {
    TestApp app;
    ASSERT_TRUE(app.InitInstance({}));
  };
  const std::string list = installed + "/Database/Database.ini";
  Write(installed + "/Database/Lumber.oxb", "lumber");
  Write(list, "[TQR Databases]\nBeam=1\n[TQR Files]\nBeam1=\"Soft\",Lumber.oxb\n");
  start();
  MaterialDatabase mine;
  mine.material = {.name = "Mine", .materialType = MaterialType::Sawn, .custom = true, .fileVersion = 21};
  WriteDatabase(mine, own + "/Mine.oxb");
  Write(own + "/Database.ini", "[TQR Databases]\nBeam=1\n[TQR Files]\nBeam1=\"Oak\",Mine.oxb\n");
  Write(installed + "/Database/Oak.oxb", "oak");
  Write(list, "[TQR Databases]\nBeam=2\n[TQR Files]\nBeam1=\"Soft\",Lumber.oxb\nBeam2=\"Oak\",Oak.oxb\n");
  start();
  EXPECT_TRUE(FileExists(own + "/Oak.oxb"));
  const std::vector<DatabaseListEntry> entries = ReadDatabaseList(Profile(own + "/Database.ini"), DatabaseType::Beam);
  ASSERT_EQ(entries.size(), 1u);
  EXPECT_EQ(entries[0].file, "Mine.oxb");
}

TEST_F(OXRAppTest, AProfileForAllUsersSelectsTheCommonFolder) {
  RemoveFile(installed + "/Membrix/Membrix.ini");
  Write(installed + "/Tabwright/Database.ini", "[Network]\n");
  TestApp missing;
  // Without Membrix.ini, the program uses Fendral.ini, the profile of the whole suite.
  ASSERT_TRUE(missing.InitInstance({}));
  EXPECT_EQ(missing.GetIniPath(OXRApp::ProgramIni), own + "/Fendral.ini");

  RemoveFile(installed + "/Membrix/Fendral.ini");
  for (const std::string& data : {own, common}) RemoveFile(data + "/Fendral.ini");
  TestApp none;
  EXPECT_FALSE(none.InitInstance({}));
  EXPECT_EQ(Told(), "The folder " + own +
                        " exists, but the MEMBRIX.INI cannot be found in this folder; exiting from application");
}

TEST_F(OXRAppTest, WithoutAnInstallationNoDataFolderIsLeft) {
  setenv("SUITE_INSTALLED", (folder / "gone").c_str(), 1);
  TestApp app;
  EXPECT_FALSE(app.InitInstance({}));
  EXPECT_NE(Told().find("MEMBRIX.INI"), std::string::npos) << Told();
  EXPECT_NE(Told().find(folder / "gone"), std::string::npos) << Told();
  EXPECT_FALSE(FolderExists(folder / "data/user"));
}

TEST_F(OXRAppTest, ANetworkInstallationHasOneListOfDatabasesForAllUsers) {
  Write(common + "/Database.ini", "[Network]\nNetworkInstall=YES\n");
  Write(own + "/Database.ini", "[Network]\n");
  TestApp member;
  ASSERT_TRUE(member.InitInstance({}));
  EXPECT_EQ(member.GetIniPath(OXRApp::DatabaseIni), common + "/Database.ini");
  EXPECT_EQ(member.GetUserDataFolder(), own);
  TestApp editor(ProgramId::Tabwright);
  ASSERT_TRUE(editor.InitInstance({}));
  EXPECT_EQ(editor.GetIniPath(OXRApp::ProgramIni), common + "/Database.ini");
  EXPECT_EQ(editor.GetUserDataFolder(), common);
}

TEST_F(OXRAppTest, AProfileForAnotherCountryOrEditionCausesAWarning) {
  Write(own + "/Membrix.ini", "[Definition]\nDesignCode=CAN-CSA\n[Custom Version]\nCustomer=kestrom\n");
  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_EQ(user.asked[0].text, "The initialisation file " + own + "/Membrix.ini is for a design code other than TQR.");
  EXPECT_EQ(user.asked[1].text,
            "The initialisation file MEMBRIX.INI is not the one prepared for the standard installation of Fendral.");
  EXPECT_TRUE(TestApp(ProgramId::Tabwright).InitInstance({}));
  // Tabwright shows only one more message, that the profile is for another design code.
  // It accepts the profile of another edition.
  EXPECT_EQ(user.asked.size(), 2u + 1u);
}

TEST_F(OXRAppTest, WithoutADataFolderTheInstalledFilesAreUsed) {
  SaveTextFile(folder / "data", "in the way");
  TestApp app;
  ASSERT_TRUE(app.InitInstance({}));
  EXPECT_EQ(app.GetIniPath(OXRApp::ProgramIni), installed + "/Membrix/MEMBRIX.INI");
  EXPECT_EQ(app.GetFolder(OXRApp::DatabaseIni), installed + "/Database");
  RemoveFile(installed + "/Database/Database.ini");
  RemoveFile(installed + "/Membrix/Fendral.ini");
  EXPECT_FALSE(TestApp().InitInstance({}));
  EXPECT_EQ(Told(), "Cannot find initialisation file Database.ini in the " + installed + "/Database directory.");
}

TEST(Edition, IsSelectedByItsKeyInTheProfile) {
  const TestFolder folder;
  const struct {
    const char* key;
    int selected;
  } cases[] = {{"OXR", 0}, {"oxr", 0}, {"", 0}, {"Nobody", 0}, {"Kestrom", 1}, {"FOLVEY", 15}};
  for (const auto& [key, selected] : cases) {
    Profile profile(folder / "a.ini");
    profile.Set("Custom Version", "Customer", key);
    for (const int edition : {0, 1, 15}) {
      EXPECT_EQ(IsEditionSelected(OXRCustomer(edition), &profile), edition == selected) << key << ' ' << edition;
    }
    EXPECT_TRUE(IsEditionSelected(OXRCustomer::AnyOrDeveloper, &profile));
  }
  EXPECT_TRUE(IsEditionSelected(OXRCustomer::Standard, nullptr));
  EXPECT_FALSE(IsEditionSelected(OXRCustomer(1), nullptr));
}

TEST(ProgramVersion, EveryProgramHasItsName) {
  for (int id = 0; id <= static_cast<int>(ProgramId::Strutwell); ++id) {
    const std::string name = GetProgramName(static_cast<ProgramId>(id));
    if (name.empty()) continue;
    ReadProgramVersion(static_cast<ProgramId>(id));
    EXPECT_EQ(GetProgramVersion().productName, name);
    EXPECT_TRUE(GetProgramVersion().fileDescription.ends_with(name)) << name;
  }
}

TEST(ProgramVersion, MajorVersionIsReadFromTheLeadingDigits) {
  ReadProgramVersion(ProgramId::Membrix);
  EXPECT_EQ(GetProgramVersion().fileDescription, "Fendral Membrix");
  EXPECT_EQ(GetProgramVersion().specialBuild, "");
  std::string digits;
  SetVersionText("12.1 Beta 1");
  EXPECT_EQ(GetMajorVersion(&digits), 12);
  EXPECT_EQ(digits, "12");
  SetVersionText("Beta");
  EXPECT_EQ(GetMajorVersion(&digits), 0);
  EXPECT_EQ(digits, "");
}

TEST(Edition, FirmsReplaceTheInitialValues) {
  const RegionScope restored(REGION::USA);
  InitEdition(OXRCustomer(4), REGION::USA);
  EXPECT_EQ(GetCustomer().ijoistRuleSet, -1);
  EXPECT_EQ(GetCustomer().ijoistProductData, 0);
  EXPECT_EQ(GetCustomer().repetitiveMemberCheck, 1);
  EXPECT_EQ(GetCustomer().suiteFolders, 0);
  InitEdition(OXRCustomer(12), REGION::Canada);
  EXPECT_EQ(GetCustomer().titleStringId, 11322);
  EXPECT_EQ(GetCustomer().repetitiveMemberCheck, 0);
  EXPECT_FLOAT_EQ(GetCustomer().glulamWideFrom, 139.7f);
  EXPECT_EQ(GetCustomer().defaultDeflectionLimits[0][8], 360);
  EXPECT_EQ(GetCustomer().speciesCaption, "Series");
  InitEdition(OXRCustomer::Standard, REGION::USA);
  EXPECT_EQ(GetCustomer().suiteFolders, 1);
  EXPECT_EQ(GetCustomer().companyText, "Fendral");
}
