#include <gtest/gtest.h>

#include <filesystem>
#include <optional>

#include "common/materials/ProductColumns.h"
#include "common/units/RegionScope.h"
#include "layoutapp/files/ProductDatabase.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/data/Recordset.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/platform/core/TestFolder.h"
#include "tests/platform/data/Journal.h"

namespace {

WHolddown MakeHolddown(const std::string& name) {
  WHolddown holddown;
  holddown.id = -1;
  holddown.name = name;
  holddown.anchor = HolddownAnchor::Bolt;
  holddown.boltDiameter = 0.625f;
  holddown.displacements = {{.studWidth = 3, .studDepth = 3.5f, .capacity = 4500, .displacement = 0.12f},
                            {.studWidth = 4.5f, .studDepth = 3.5f, .capacity = 5500, .note = "With washer"}};
  return holddown;
}

class ProductFile : public testing::Test {
 protected:
  // Creates an installed file with one hold-down.
  ProductFile() {
    CreateTables(installed_);
    EXPECT_EQ(ProductDatabase(installed_, "").Save(MakeHolddown("HD 4.5")), 1);
  }
  static void CreateTables(const std::string& path) {
    CDatabase database(path, CDatabase::Create::Yes);
    for (const ProductTable& table : GetProductTables()) database.ExecuteSQL(MakeCreateStatement(table));
  }
  HolddownProducts Read() {
    return ProductDatabase(path_, installed_).Read([this](const std::string& text) { told_.push_back(text); });
  }

  const RegionScope usa_{REGION::USA};
  const TolvaneTexts texts_;
  const TestFolder folder_;
  const std::string path_ = JoinPath(folder_.path, "Holddowns.db"), installed_ = JoinPath(folder_.path, "Installed.db");
  std::vector<std::string> told_;
  // Answers the questions of the program; empty in a run without a window.
  std::optional<ScriptedUser> user_{std::in_place};
};

TEST_F(ProductFile, IsCopiedIfItIsMissingAndContainsCompleteProducts) {
  const HolddownProducts products = Read();
  ASSERT_EQ(products.holddowns.size(), 1u);
  const WHolddown& holddown = products.holddowns.front();
  EXPECT_EQ(holddown.name, "HD 4.5");
  EXPECT_EQ(holddown.anchor, HolddownAnchor::Bolt);
  ASSERT_EQ(holddown.displacements.size(), 2u);
  EXPECT_FLOAT_EQ(holddown.displacements[0].capacity, 4500);
  EXPECT_EQ(holddown.displacements[1].note, "With washer");
  EXPECT_EQ(products.GetDefaultHolddown(), &holddown);  // the only hold-down is the default
  EXPECT_TRUE(told_.empty());

  // When a product is changed, its new rows replace the old ones; the number of a deleted product is not used again.
  ProductDatabase database(path_, installed_);
  WHolddown changed = holddown;
  changed.displacements.resize(1);
  EXPECT_EQ(database.Save(changed), holddown.id);
  const int second = database.Save(MakeHolddown("HD 7"));
  database.SetDefaultHolddown(second);
  EXPECT_EQ(Read().defaultHolddown, second);
  EXPECT_EQ(Read().FindHolddown("hd 4.5")->displacements.size(), 1u);
  database.DeleteHolddown(second);
  EXPECT_GT(database.Save(MakeHolddown("HD 9")), second);
}

TEST_F(ProductFile, ADamagedFileIsKeptAndReplacedByTheInstalledOne) {
  const std::string damaged = "SQLite format 3, but not for long";
  SaveTextFile(path_, damaged);
  EXPECT_EQ(Read().holddowns.size(), 1u);
  EXPECT_EQ(ReadTextFile(JoinPath(folder_.path, "Holddowns 2.db")), damaged);
  EXPECT_EQ(told_.size(), 1u);
  EXPECT_EQ(Read().holddowns.size(), 1u);
  EXPECT_EQ(told_.size(), 1u);
}

// A database is repaired with the journal next to it. A journal that somebody else placed there could delete
// another file of the user's, so it isn't used.
TEST_F(ProductFile, AForeignJournalDoesNotAffectTheProducts) {
  Read();
  ProductDatabase(path_, installed_).Save(MakeHolddown("Mine"));
  const std::string other = JoinPath(folder_.path, "other"), journal = path_ + "-journal";
  SaveTextFile(other, "other");
  SaveJournal(path_, ReadFile(path_), other);
  const HolddownProducts products = Read();
  ASSERT_EQ(products.holddowns.size(), 1u);
  EXPECT_EQ(products.holddowns.front().name, "HD 4.5");
  ASSERT_EQ(told_.size(), 1u);
  EXPECT_NE(told_[0].find(journal), std::string::npos) << told_[0];
  EXPECT_EQ(ReadTextFile(other), "other");
  EXPECT_THROW(ProductDatabase(path_, installed_).Save(MakeHolddown("New")), DatabaseError);

  RemoveFile(journal);
  EXPECT_EQ(Read().holddowns.size(), 2u);
  EXPECT_EQ(told_.size(), 1u);
}

// Without a data folder, the user has no product file. A file of the same name in
// the working folder may be someone else's.
TEST_F(ProductFile, WithoutAPathTheInstalledFileIsReadAndNotChanged) {
  ProductDatabase products("", installed_);
  EXPECT_EQ(products.Read([this](const std::string& text) { told_.push_back(text); }).holddowns.size(), 1u);
  ASSERT_EQ(told_.size(), 1u);
  EXPECT_NE(told_[0].find("Your product file Holddowns.db"), std::string::npos) << told_[0];
  EXPECT_THROW(products.Save(MakeHolddown("New")), DatabaseReadOnly);
}

TEST_F(ProductFile, AFileOfTheOtherCountryIsKeptAndNotUsed) {
  CreateTables(path_);
  WHolddown canadian = MakeHolddown("Mine");
  canadian.boltDiameter = 15.875f;
  ProductDatabase(path_, "").Save(canadian);
  EXPECT_EQ(Read().holddowns.front().name, "HD 4.5");
  EXPECT_EQ(told_.size(), 1u);
  EXPECT_TRUE(FileExists(JoinPath(folder_.path, "Holddowns 2.db")));
  EXPECT_FALSE(FileExists(JoinPath(folder_.path, "Holddowns 3.db")));
  Read();
  EXPECT_EQ(told_.size(), 1u);
}

// A product file may come from anybody. Products with impossible values are left out, and the user is told.
TEST_F(ProductFile, ProductsWithImpossibleValuesAreLeftOutAndReported) {
  Read();
  WHolddown strong = MakeHolddown("Strong");
  strong.displacements[0].capacity = 1e8f;
  ProductDatabase(path_, "").Save(strong);
  ASSERT_TRUE(told_.empty());
  EXPECT_EQ(Read().FindHolddown("Strong"), nullptr);
  ASSERT_EQ(told_.size(), 1u);
  EXPECT_NE(told_[0].find("Hold-down Strong: The capacity takes a force from 0"), std::string::npos) << told_[0];
}

TEST_F(ProductFile, AnOlderFileGetsMissingColumns) {
  {
    CDatabase old(path_, CDatabase::Create::Yes);
    old.ExecuteSQL("CREATE TABLE [Hold-downs] (ID INTEGER PRIMARY KEY AUTOINCREMENT, strName TEXT, strType TEXT)");
    old.ExecuteSQL("INSERT INTO [Hold-downs] (strName, strType) VALUES ('Mine', 'has anchor bolt')");
  }
  const HolddownProducts products = Read();
  ASSERT_EQ(products.holddowns.size(), 2u);  // the user's product, and the installed one that his file lacked
  EXPECT_EQ(products.holddowns.front().name, "Mine");
  EXPECT_FLOAT_EQ(products.holddowns.front().GetBoltCentreLine(), 1);
  EXPECT_TRUE(told_.empty());
  EXPECT_TRUE(FileExists(JoinPath(folder_.path, "Holddowns 2.db")));  // a copy of the old file
}

// After a newer installation, products that the user has left unchanged are updated; those that he has
// changed, deleted or added stay as they are.
TEST_F(ProductFile, IsUpdatedByANewerInstallationExceptForChangesOfTheUser) {
  const auto withCapacity = [](WHolddown holddown, float capacity) {
    holddown.displacements[0].capacity = capacity;
    return holddown;
  };
  ProductDatabase maker(installed_, "");
  const int changed = maker.Save(MakeHolddown("Changed")), deleted = maker.Save(MakeHolddown("Deleted")),
            old = maker.Save(MakeHolddown("Old"));
  const HolddownProducts first = Read();
  ASSERT_EQ(first.holddowns.size(), 4u);
  ProductDatabase user(path_, "");
  user.Save(withCapacity(*first.FindHolddown("Changed"), 1000));
  user.DeleteHolddown(deleted);
  user.SetDefaultHolddown(old);
  user.Save(MakeHolddown("Mine"));
  ASSERT_EQ(Read().holddowns.size(), 4u);
  ASSERT_TRUE(told_.empty());

  WHolddown corrected = withCapacity(MakeHolddown("HD 4.5"), 3900);
  corrected.id = 1;
  maker.Save(corrected);
  maker.Save(withCapacity(*first.FindHolddown(changed), 3900));
  maker.Save(withCapacity(*first.FindHolddown(deleted), 3900));
  maker.DeleteHolddown(old);
  maker.Save(MakeHolddown("New"));
  user_.reset();
  EXPECT_FLOAT_EQ(Read().FindHolddown("HD 4.5")->displacements[0].capacity, 3900);
  user_.emplace();
  told_.clear();
  for (const bool again : {false, true}) {
    SCOPED_TRACE(again);
    const HolddownProducts products = Read();
    std::string names;
    for (const WHolddown& holddown : products.holddowns)
      names += holddown.name + Format(" %g, ", holddown.displacements[0].capacity);
    EXPECT_EQ(names, "HD 4.5 3900, Changed 1000, Mine 4500, New 4500, ");
    EXPECT_EQ(products.GetDefaultHolddown()->name, "HD 4.5");
    ASSERT_EQ(told_.size(), 1u);  // one message in all, although the file is read twice
  }
  for (const char* news : {": HD 4.5.", "these products: Changed.", ": Old.", "changed from Old to HD 4.5"})
    EXPECT_NE(told_[0].find(news), std::string::npos) << told_[0];
}

// If the user has changed no products, a newer installation replaces his whole file. The test writes the installed file
// in one step, as the build of the program does.
TEST_F(ProductFile, AnUnchangedFileIsReplacedByANewerInstallation) {
  const auto install = [&](std::initializer_list<const char*> names, float capacity) {
    const std::string made = JoinPath(folder_.path, "Made.db");
    RemoveFile(made);
    RemoveFile(installed_);
    CreateTables(made);
    for (const char* name : names) {
      WHolddown holddown = MakeHolddown(name);
      holddown.displacements[0].capacity = capacity;
      ProductDatabase(made, "").Save(holddown);
    }
    CDatabase(made).ExecuteSQL("VACUUM INTO ?", {installed_});
  };
  install({"Old"}, 1000);
  CopyMissingFile(installed_, path_);
  install({"A", "B"}, 2000);
  HolddownProducts products = Read();
  ASSERT_EQ(products.holddowns.size(), 2u);
  EXPECT_EQ(products.holddowns[0].name, "A");

  // The first start records the installed products, so that later changes are recognized as the user's.
  RemoveFile(path_);
  Read();
  WHolddown mine = *Read().FindHolddown("B");
  mine.displacements[0].capacity = 1500;
  ProductDatabase(path_, "").Save(mine);
  install({"A", "B"}, 3000);
  products = Read();
  EXPECT_FLOAT_EQ(products.FindHolddown("A")->displacements[0].capacity, 3000);
  EXPECT_FLOAT_EQ(products.FindHolddown("B")->displacements[0].capacity, 1500);
}

TEST_F(ProductFile, AReadOnlyFileIsMadeWritableOrReported) {
  Read();
  std::filesystem::permissions(path_, std::filesystem::perms::owner_read);
  ProductDatabase database(path_, installed_);
  EXPECT_TRUE(database.AllowChanges());
  EXPECT_FALSE(IsReadOnly(path_));
  EXPECT_GT(database.Save(MakeHolddown("Mine")), 0);
  const std::string text = database.Explain(DatabaseReadOnly("attempt to write a readonly database"));
  EXPECT_NE(text.find(path_), std::string::npos);
  EXPECT_EQ(text.find("readonly"), std::string::npos);
}

TEST_F(ProductFile, IfTheFileCannotBeCreatedTheInstalledProductsAreUsed) {
  SaveTextFile(JoinPath(folder_.path, "file"), "in the way");
  const std::string path = JoinPath(folder_.path, "file", "Holddowns.db");
  ProductDatabase database(path, installed_);
  EXPECT_EQ(database.Read([this](const std::string& text) { told_.push_back(text); }).holddowns.size(), 1u);
  ASSERT_EQ(told_.size(), 1u);
  EXPECT_NE(told_[0].find(path), std::string::npos);
  EXPECT_THROW(database.Save(MakeHolddown("Mine")), SuiteError);
}

TEST_F(ProductFile, AnUnreadableFileDoesNotPreventTheStart) {
  SaveTextFile(path_, "no database");
  RemoveFile(installed_);
  EXPECT_TRUE(Read().holddowns.empty());
  EXPECT_EQ(told_.size(), 1u);
  EXPECT_TRUE(FileExists(path_));
}

}  // namespace
