#include <gtest/gtest.h>
#include <sys/mount.h>
#include <sys/stat.h>

#include <cerrno>
#include <cstring>

#include "cleanup/DataFolderList.h"
#include "cleanup/DeleteDirectory.h"
#include "common/materials/ProductColumns.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/data/Recordset.h"
#include "tests/platform/core/TestFolder.h"

namespace fs = std::filesystem;

namespace {

struct DataFolderListTest : testing::Test {
  TestFolder folder;
  const std::string common = folder / "common/Fendral", own = folder / "user/Fendral";

  void SetUp() override { setenv("SUITE_DATA", folder.path.c_str(), 1); }
  void TearDown() override { unsetenv("SUITE_DATA"); }
  void Write(const std::string& path) {
    CreateFolders(GetFolder(path));
    SaveTextFile(path, "x");
  }
  static std::string Names(const DataFolderList& list) {
    std::string names;
    for (size_t i = 0; i < list.GetCount(); ++i) names += list.GetName(i) + "|";
    return names;
  }
};

}  // namespace

TEST_F(DataFolderListTest, ListsProgramVersionsAndTheirVariants) {
  EXPECT_EQ(DataFolderList().GetCount(), 0u);
  fs::create_directories(common + "/OXR/Membrix/11/Backup");
  fs::create_directories(common + "/Kestrom/Membrix/12");
  for (const char* variant : {"Metric", "Backup", "USA"}) fs::create_directories(common + "/OXR/Membrix/12/" + variant);
  fs::create_directories(own + "/OXR/Own/1");
  Write(common + "/OXR/Membrix/file");
  fs::create_directory_symlink(common + "/OXR/Membrix", common + "/OXR/Link");
  EXPECT_EQ(
      Names(DataFolderList()),
      "Kestrom Membrix Version 12|Membrix Version 11|Membrix Version 12 Metric|Membrix Version 12 USA|Own Version 1|");
}

TEST_F(DataFolderListTest, FoldersOfDocumentsAreNotListedAsVersions) {
  for (const char* file : {"Membrix.ini", "My beams/Girder.qzb", "Internal/Membrix.ini", "BackupPre.qsw"})
    Write(own + "/OXR/USA/12/" + file);
  Write(own + "/OXR/USA/12/Walls.qsl");
  for (const auto& [file, code] : {std::pair("US lumber.oxj", 100.0f), {"Mill lumber.oxj", 110.0f}}) {
    std::vector<uint8_t> database(74);
    std::memcpy(&database[70], &code, sizeof code);
    SaveFile(own + "/OXR/USA/12/" + file, database);
  }
  Write(own + "/OutputFiles/House/last year/Girder.rtf");
  const DataFolderList list;
  EXPECT_EQ(Names(list), "USA Version 12|USA Version 12 Internal|");
  std::string told = "/USA/12\n\nThis also deletes these documents, materials, walls and hold-downs of your own:";
  for (const char* file : {"Mill lumber.oxj", "My beams/Girder.qzb", "Walls.qsl"})
    told += "\n\t" + own + "/OXR/USA/12/" + file;
  EXPECT_TRUE(list.GetConfirmation(0, true).ends_with(told)) << list.GetConfirmation(0, true);
  EXPECT_EQ(list.GetConfirmation(1, true).find("documents"), std::string::npos);
}

// Tolvane copies the building to the folder of the version before and after each run. Other windows add a number.
TEST_F(DataFolderListTest, OnlyTheCopiesFromRunsOfTolvaneAreNoDocumentsOfTheUser) {
  const std::string version = own + "/OXR/USA/12/";
  for (const char* copy : {"BackupPre.qsw", "BackupPost.qsw", "BackupPre 2.qsw", "BackupPost 12.qsw",
                           "Internal/BackupPost.qsw", "Tolvane.ini"})
    Write(version + copy);
  ASSERT_EQ(DataFolderList().GetConfirmation(0, true).find("documents"), std::string::npos);
  std::string told = "of your own:";
  for (const char* document : {"Backup house.qswu", "BackupPost house.qsw", "BackupPre.qswu", "BackupPre.qzb",
                               "Backups/Girder.qzbu", "First version.QZ", "My houses/BackupPost.qsw"}) {
    Write(version + document);
    told += "\n\t" + version + document;
  }
  EXPECT_TRUE(DataFolderList().GetConfirmation(0, true).ends_with(told)) << DataFolderList().GetConfirmation(0, true);
}

// Each user of Tolvane has a copy of the installed hold-downs. Only those that differ
// from the installed ones are the user's own.
TEST_F(DataFolderListTest, ListsHolddownsThatTheUserHasAddedOrChanged) {
  const std::string version = own + "/OXR/Tolvane/12", path = JoinPath(version, ProductFileName);
  CreateFolders(version);
  CDatabase database(path, CDatabase::Create::Yes);
  for (const std::string prefix : {"", "Installed "}) {
    for (const ProductTable& table : GetProductTables()) {
      const std::string name = prefix + table.name;
      database.ExecuteSQL(MakeCreateStatement({name.c_str(), table.columns, table.storedUnits}));
    }
    database.ExecuteSQL("INSERT INTO [" + prefix + "Hold-downs] (strName) VALUES ('HD1')");
    database.ExecuteSQL("INSERT INTO [" + prefix + "Displacements] (nHolddownID, fCapacity) VALUES (1, 3000.1)");
  }
  const auto isNamed = [&] { return DataFolderList().GetConfirmation(0, true).ends_with("your own:\n\t" + path); };
  EXPECT_FALSE(isNamed());
  database.ExecuteSQL("UPDATE [Displacements] SET fCapacity = 4000");
  EXPECT_TRUE(isNamed());
  database.ExecuteSQL("UPDATE [Displacements] SET fCapacity = 3000.1");
  EXPECT_FALSE(isNamed());
  database.ExecuteSQL("INSERT INTO [Hold-downs] (strName) VALUES ('Mine')");
  EXPECT_TRUE(isNamed());
}

TEST_F(DataFolderListTest, RemovesTheUsersFolderAndOnRequestTheSharedOne) {
  for (const std::string& base : {common, own}) {
    Write(base + "/OXR/USA/12/Database.ini");
    Write(base + "/OXR/USA/12/Backup/.hidden");
    Write(base + "/OXR/USA/11/Database.ini");
  }
  chmod((own + "/OXR/USA/12/Backup/.hidden").c_str(), 0400);
  chmod((own + "/OXR/USA/12/Backup").c_str(), 0500);
  DataFolderList list;
  ASSERT_EQ(Names(list), "USA Version 11|USA Version 12|");
  EXPECT_EQ(list.GetConfirmation(1, true),
            "Are you sure you want to delete all the files in the following folder?\n\t" + own + "/OXR/USA/12");
  EXPECT_EQ(list.GetConfirmation(1, false),
            "Are you sure you want to delete all the files in the following folders?\n\t" + own + "/OXR/USA/12\n\t" +
                common + "/OXR/USA/12");
  EXPECT_FALSE(list.RemoveDataFiles(1, true));
  EXPECT_FALSE(FolderExists(own + "/OXR/USA/12"));
  EXPECT_TRUE(FileExists(common + "/OXR/USA/12/Backup/.hidden"));
  ASSERT_EQ(list.GetCount(), 2u);
  EXPECT_EQ(list.GetConfirmation(1, false),
            "Are you sure you want to delete all the files in the following folder?\n\t" + common + "/OXR/USA/12");
  EXPECT_FALSE(list.RemoveDataFiles(1, false));
  EXPECT_FALSE(FolderExists(common + "/OXR/USA/12"));
  EXPECT_EQ(Names(list), "USA Version 11|");
  EXPECT_TRUE(FileExists(own + "/OXR/USA/11/Database.ini"));
}

TEST_F(DataFolderListTest, LinkedFoldersAreNotDeleted) {
  Write(folder / "precious/12/file");
  fs::create_directories(own + "/OXR/USA/12");
  fs::create_directory_symlink(folder / "precious", own + "/OXR/USA/12/inside");
  fs::create_directories(common + "/OXR");
  fs::create_directory_symlink(folder / "precious", common + "/OXR/USA");
  DataFolderList list;
  ASSERT_EQ(Names(list), "USA Version 12|");
  const auto failure = list.RemoveDataFiles(0, false);
  ASSERT_TRUE(failure);
  EXPECT_NE(failure->text.find(common + "/OXR/USA/12"), std::string::npos);
  EXPECT_FALSE(FolderExists(own + "/OXR/USA/12"));
  EXPECT_TRUE(FileExists(folder / "precious/12/file"));
}

TEST_F(DataFolderListTest, MountedFoldersAreNotDeleted) {
  Write(folder / "precious/file");
  fs::create_directories(own + "/OXR/USA/12/mounted");
  const std::string place = own + "/OXR/USA/12/mounted";
  if (mount((folder / "precious").c_str(), place.c_str(), nullptr, MS_BIND, nullptr) != 0)
    GTEST_SKIP() << "needs the right to mount";
  const auto failure = DataFolderList().RemoveDataFiles(0, true);
  ASSERT_EQ(umount2(place.c_str(), MNT_DETACH), 0);
  EXPECT_EQ(failure ? failure->error : 0, EXDEV);
  EXPECT_TRUE(FileExists(folder / "precious/file"));
}

TEST_F(DataFolderListTest, InvalidPathsRemoveNothing) {
  Write(folder / "keep/file");
  const struct {
    std::string root;
    std::vector<std::string> below;
  } cases[] = {{"", {"keep"}},
               {"/", {"keep"}},
               {"keep", {"file"}},
               {folder.path, {}},
               {folder.path, {""}},
               {folder.path, {"."}},
               {folder / "keep", {".."}},
               {folder / "keep", {"..", "keep"}},
               {folder.path, {"keep/file"}}};
  for (const auto& [root, below] : cases) EXPECT_EQ(DeleteDirectory(root, below), EINVAL) << root;
  EXPECT_EQ(DeleteDirectory(folder.path, {"none", "keep"}), 0);
  EXPECT_TRUE(FileExists(folder / "keep/file"));
}
