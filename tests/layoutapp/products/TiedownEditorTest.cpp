#include <gtest/gtest.h>

#include "common/materials/ProductColumns.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/products/TiedownEditor.h"
#include "platform/core/AskUser.h"
#include "platform/data/Recordset.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/platform/core/TestFolder.h"

namespace {

using namespace TiedownForm;

class TiedownEditing : public testing::Test {
 protected:
  TiedownEditing() {
    CDatabase database(path_, CDatabase::Create::Yes);
    for (const ProductTable& table : GetProductTables()) database.ExecuteSQL(MakeCreateStatement(table));
    WHolddown holddown;
    holddown.id = -1;
    holddown.name = "HD 3";
    holddown.displacements = {{.capacity = 3000, .displacement = 0.1f}};
    file_.Save(holddown);
  }
  HolddownProducts Read() {
    return file_.Read([](const std::string& text) { ADD_FAILURE() << text; });
  }
  static Refusal Type(TiedownEditor& editor, int control, const std::string& text) {
    return editor.Apply(MakeEntry(*FindField(editor.Describe(), control), text));
  }
  static void Click(TiedownEditor& editor, int control) { EXPECT_FALSE(editor.Apply({.control = control})); }
  // Adds a part with this model name. Types its values into the controls from `first` on.
  static void Make(TiedownEditor& editor, int add, int first, const char* model, std::vector<const char*> values) {
    Click(editor, add);
    EXPECT_FALSE(Type(editor, first + 10, model));
    for (size_t i = 0; i < values.size(); ++i) EXPECT_FALSE(Type(editor, first + static_cast<int>(i), values[i]));
  }

  const RegionScope usa_{REGION::USA};
  const TolvaneTexts texts_;
  const TestFolder folder_;
  const std::string path_ = folder_ / "Holddowns.db";
  ProductDatabase file_{path_, ""};
};

TEST_F(TiedownEditing, ASystemConsistsOfPartsThatFitTogether) {
  ScriptedUser user{Answer::No, Answer::Yes, Answer::Yes, Answer::Yes};
  TiedownEditor editor(file_, Read());
  Make(editor, AddDevice, FirstOfDevice, "T1", {"0.5", "0.75", "3", "3", "1", "9", "0.05"});
  EXPECT_TRUE(Read().takeupDevices.empty());  // not saved yet: the device's movement under load is missing
  EXPECT_FALSE(Type(editor, FirstOfDevice + 7, "0.02"));
  Make(editor, AddRod, FirstOfRod, "R5", {"0.625", "6.5"});
  Make(editor, AddRod, FirstOfRod, "R8", {"1", "17"});
  Make(editor, AddPlate, FirstOfPlate, "P3", {"3", "3", "0.5", "0.6875", "5.6", "5", "3.6", "3.8"});
  EXPECT_EQ(Read().rods.size(), 2u);

  EXPECT_FALSE(Type(editor, Name, "System 5"));
  EXPECT_FALSE(Type(editor, Device, "T1"));
  EXPECT_FALSE(Type(editor, Plate, "P3"));
  // Apply returns a refusal, since the new system uses this plate.
  EXPECT_TRUE(editor.Apply({.control = DeletePlate}));
  EXPECT_FALSE(Type(editor, Rod, "R8"));
  EXPECT_NE(editor.GetFault().find("not within the allowable range"), std::string::npos);
  EXPECT_TRUE(Read().tiedowns.empty());
  EXPECT_FALSE(Type(editor, FirstOfPlate + 3, "1.125"));
  EXPECT_FALSE(Type(editor, FirstOfDevice + 1, "1"));  // the device now takes the rod of 1 in, so all parts fit
  EXPECT_EQ(editor.GetFault(), "");
  EXPECT_EQ(Read().tiedowns.size(), 1u);
  EXPECT_FALSE(Type(editor, FirstOfDevice + 1, "0.75"));
  EXPECT_FALSE(Type(editor, Rod, "R5"));
  EXPECT_EQ(editor.GetFault(), "");
  const HolddownProducts products = Read();
  ASSERT_EQ(products.tiedowns.size(), 1u);
  EXPECT_EQ(products.tiedowns[0].rod.tensionCapacity, 6500);

  // A new part is added only once it is complete, and a part in the file stays complete.
  Click(editor, AddRod);
  EXPECT_EQ(editor.GetProducts().rods.size(), 2u);
  Click(editor, DeleteRod);
  EXPECT_TRUE(Type(editor, FirstOfRod + 1, "0"));

  Click(editor, Add);
  Click(editor, AddRod);
  EXPECT_FALSE(Type(editor, FirstOfRod + 10, "R9"));
  EXPECT_FALSE(Type(editor, Name, "System 9"));  // no refusal, although the system has no rod yet
  EXPECT_FALSE(Type(editor, FirstOfRod, "1.125"));
  EXPECT_FALSE(Type(editor, FirstOfRod + 1, "20"));
  EXPECT_TRUE(editor.Apply({.control = DeleteRod})) << "first answered with No";
  EXPECT_EQ(Read().rods.size(), 3u);
  Click(editor, DeleteRod);
  Click(editor, Delete);

  // The program refuses to delete a part in use, without a question. It reports a part that no longer fits.
  EXPECT_FALSE(editor.Apply({.control = Rods, .index = 0}));
  EXPECT_TRUE(editor.Apply({.control = DeleteRod}));
  EXPECT_FALSE(Type(editor, FirstOfRod, "0.875"));
  EXPECT_NE(editor.GetFault(), "");
  EXPECT_FALSE(editor.Apply({.control = Rods, .index = 1}));
  Click(editor, DeleteRod);
  EXPECT_EQ(Read().rods.size(), 1u);
  CDatabase(path_).ExecuteSQL("UPDATE [Tie Down Systems] SET [RodID] = 77");
  EXPECT_NE(TiedownEditor(file_, Read()).GetFault().find("does not exist"), std::string::npos);
  Click(editor, Delete);
  EXPECT_TRUE(Read().tiedowns.empty());
}

}  // namespace
