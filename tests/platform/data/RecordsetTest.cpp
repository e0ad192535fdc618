#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

#include "platform/core/File.h"
#include "platform/data/Recordset.h"
#include "tests/platform/core/TestFolder.h"
#include "tests/platform/data/Journal.h"

namespace {

class Plates : public CRecordset {
 public:
  explicit Plates(const std::string& path) : CRecordset(path, "Bearing Plates") {}
  int id = 0, pairs = 0;
  float inches = 0;  // the database stores this width in millimetres
  bool isDefault = false;
  std::string name;

 protected:
  void DoFieldExchange(CFieldExchange& field) override {
    field.Key("ID", id);
    field("Model Number", name);
    float millimetres = inches * 25.4f;
    field("Width", millimetres);
    inches = millimetres / 25.4f;
    field("Pairs", pairs);
    field("Default", isDefault);
  }
};

struct RecordsetTest : testing::Test {
  TestFolder folder;
  std::string path = folder / "Plates.mdb";
  void SetUp() override {
    CDatabase database(path, CDatabase::Create::Yes);
    database.ExecuteSQL(
        "CREATE TABLE [Bearing Plates] (ID INTEGER PRIMARY KEY, [Model Number] TEXT, Width REAL, Pairs INT, [Default] "
        "INT)");
    for (const char* name : {"A", "B'; DROP TABLE x;--", "Ç"}) {
      database.ExecuteSQL("INSERT INTO [Bearing Plates] ([Model Number], Width) VALUES (?, ?)",
                          {std::string(name), 50.8});
    }
  }
};

}  // namespace

TEST_F(RecordsetTest, MovesThroughTheRowsOfATable) {
  Plates plates(path);
  plates.Open();
  std::string names;
  for (; !plates.IsEOF(); plates.MoveNext()) names += plates.name + "|";
  EXPECT_EQ(names, "A|B'; DROP TABLE x;--|Ç|");
  plates.MoveLast();
  EXPECT_EQ(plates.id, 3);
  EXPECT_FLOAT_EQ(plates.inches, 2);
  EXPECT_FALSE(plates.isDefault);
  plates.MoveFirst();
  plates.MovePrev();
  EXPECT_TRUE(plates.IsBOF());
  plates.MoveNext();
  EXPECT_EQ(plates.name, "A");
}

TEST_F(RecordsetTest, AddsEditsAndDeletes) {
  Plates plates(path), other(path);
  plates.Open();
  other.Open();
  plates.AddNew();
  EXPECT_EQ(plates.name, "");
  plates.name = "New";
  plates.inches = 1;
  plates.Update();
  EXPECT_EQ(plates.name, "A");
  plates.MoveLast();
  EXPECT_EQ(plates.id, 4);
  EXPECT_FLOAT_EQ(plates.inches, 1);

  EXPECT_EQ(other.GetRecordCount(), 3u);
  other.Edit();
  other.isDefault = true;
  other.Update();
  plates.MoveFirst();
  EXPECT_TRUE(plates.isDefault);
  plates.Edit();
  plates.name = "dropped";
  plates.CancelUpdate();
  EXPECT_EQ(plates.name, "A");

  plates.Delete();
  EXPECT_EQ(plates.id, 2);
  other.MoveFirst();
  EXPECT_EQ(other.id, 2);
  other.Requery();
  EXPECT_EQ(other.GetRecordCount(), 3u);
}

TEST_F(RecordsetTest, FailuresAreExceptionsWithAText) {
  Plates plates(path);
  EXPECT_THROW(plates.Requery(), DatabaseError);
  CDatabase(path).ExecuteSQL("ALTER TABLE [Bearing Plates] DROP COLUMN Pairs");
  try {
    plates.Open();
    ADD_FAILURE() << "a table without a column was opened";
  } catch (const DatabaseError& error) {
    EXPECT_NE(std::string(error.what()).find("Pairs"), std::string::npos);
  }
  EXPECT_FALSE(plates.IsOpen());
  CDatabase(path).ExecuteSQL("ALTER TABLE [Bearing Plates] ADD Pairs INT");
  CDatabase(path).ExecuteSQL("DELETE FROM [Bearing Plates]");
  plates.Open();
  EXPECT_TRUE(plates.IsEOF());
  EXPECT_THROW(plates.Edit(), DatabaseError);
  EXPECT_THROW(plates.Delete(), DatabaseError);
  EXPECT_THROW(plates.Update(), DatabaseError);
  EXPECT_THROW(CDatabase(folder / "none.mdb"), DatabaseError);
  SaveTextFile(folder / "text.mdb", std::string(5000, 'x'));
  EXPECT_THROW(CDatabase(folder / "text.mdb").ExecuteSQL("DELETE FROM a"), DatabaseError);
  EXPECT_THROW(CDatabase(path).ExecuteSQL("SELECT 1; DROP TABLE [Bearing Plates]"), DatabaseError);
}

TEST_F(RecordsetTest, AJournalRestoresOnlyItsOwnFile) {
  const std::vector<uint8_t> before = ReadFile(path);
  const auto change = [&] { CDatabase(path).ExecuteSQL("DELETE FROM [Bearing Plates]"); };
  const auto count = [&] {
    Plates plates(path);
    plates.Open();
    return plates.GetRecordCount();
  };
  change();
  SaveJournal(path, before);
  EXPECT_EQ(count(), 3u);
  EXPECT_FALSE(FileExists(path + "-journal"));

  change();
  const std::string other = folder / "other", journal = path + "-journal";
  SaveTextFile(other, "other");
  const auto refused = [&] {
    try {
      count();
    } catch (const DatabaseJournalRefused& error) {
      return error.journal == journal;
    }
    return false;
  };
  SaveJournal(path, before, other);
  EXPECT_TRUE(refused());
  EXPECT_EQ(ReadTextFile(other), "other");

  std::filesystem::rename(journal, folder / "elsewhere");
  std::filesystem::create_symlink("elsewhere", journal);
  EXPECT_TRUE(refused());
  std::filesystem::remove(journal);
  ASSERT_EQ(mkfifo(journal.c_str(), 0666), 0);  // a pipe that nobody writes to
  EXPECT_TRUE(refused());
  std::filesystem::remove(journal);
  EXPECT_EQ(count(), 0u);
}
