#include <gtest/gtest.h>

#include "common/base/SetRevert.h"
#include "common/materials/ProductColumns.h"
#include "common/units/Lengths.h"
#include "common/units/RegionScope.h"
#include "layoutapp/choices/products/HolddownEditor.h"
#include "layoutapp/choices/walls/EndRestraints.h"
#include "platform/core/AskUser.h"
#include "platform/data/Recordset.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/platform/core/TestFolder.h"

namespace {

class HolddownEditing : public testing::TestWithParam<REGION> {
 protected:
  HolddownEditing() {
    CDatabase database(path_, CDatabase::Create::Yes);
    for (const ProductTable& table : GetProductTables()) database.ExecuteSQL(MakeCreateStatement(table));
    for (const char* name : {"HD 3", "HD 5"}) {
      WHolddown holddown;
      holddown.id = -1;
      holddown.name = name;
      holddown.displacements = {{.capacity = 3000, .capacitySPF = 2500, .displacement = 0.1f}};
      file_.Save(holddown);
    }
  }
  HolddownProducts Read() {
    return file_.Read([](const std::string& text) { ADD_FAILURE() << text; });
  }

  const RegionScope region_{GetParam()};
  const TolvaneTexts texts_;
  const TestFolder folder_;
  const std::string path_ = folder_ / "Holddowns.db";
  ProductDatabase file_{path_, ""};
};
INSTANTIATE_TEST_SUITE_P(Countries, HolddownEditing, testing::Values(REGION::USA, REGION::Canada));

Refusal Type(HolddownEditor& editor, int control, const std::string& text) {
  return editor.Apply(MakeEntry(*FindField(editor.Describe(), control), text));
}
Refusal Click(HolddownEditor& editor, int control, bool checked = true) {
  return editor.Apply({.control = control, .checked = checked});
}

TEST_P(HolddownEditing, AProductIsSavedOnceItIsComplete) {
  HolddownEditor editor(file_, Read());
  Click(editor, ProductForm::Add);
  EXPECT_FALSE(editor.GetFault().empty());
  // Type returns a refusal: the user can't go to another product until the new one is complete.
  EXPECT_TRUE(Type(editor, ProductForm::Holddowns, "HD 5"));
  // Type returns a refusal, since another product is called HD 3.
  EXPECT_TRUE(Type(editor, ProductForm::Name, "hd 3"));
  EXPECT_FALSE(Type(editor, ProductForm::Name, "HD 9"));
  Click(editor, ProductForm::AddPost);
  Type(editor, ProductForm::Capacity, "9");
  Type(editor, ProductForm::CapacitySPF, "8");
  EXPECT_EQ(Read().holddowns.size(), 2u);
  EXPECT_FALSE(Type(editor, ProductForm::Displacement, IsCanada() ? "5" : "0.2"));
  EXPECT_TRUE(editor.GetFault().empty());
  const HolddownProducts stored = Read();
  ASSERT_EQ(stored.holddowns.size(), 3u);
  EXPECT_FLOAT_EQ(stored.FindHolddown("HD 9")->displacements[0].displacement, IsCanada() ? 5 : 0.2f);

  // While two post sizes of a product are equal, the file keeps the product as it was.
  Click(editor, ProductForm::AddPost);
  EXPECT_FALSE(editor.GetFault().empty());
  EXPECT_EQ(Read().FindHolddown("HD 9")->displacements.size(), 1u);
  Click(editor, ProductForm::DeletePost);
  EXPECT_TRUE(editor.GetFault().empty());
}

// Two windows have the dialog open. Each entry changes only what was entered, and products that were deleted in the
// other window don't come back.
TEST_P(HolddownEditing, FollowsProductsThatAnotherWindowHasSaved) {
  ProductDatabase same{path_, ""};
  HolddownEditor here(file_, Read(), "HD 5"), there(same, Read(), "HD 5");
  Type(there, ProductForm::Capacity, "1");
  Type(here, ProductForm::ShortName, "H5");
  const WHolddown* corrected = here.GetProducts().FindHolddown("HD 5");
  EXPECT_EQ(corrected->shortName, "H5");
  EXPECT_LT(corrected->displacements.at(0).capacity, 3000) << "the correction of the other window";

  const ScriptedUser user{Answer::Yes};
  Click(there, ProductForm::Delete);
  EXPECT_FALSE(Type(here, ProductForm::ShortName, "HD"));
  EXPECT_EQ(Read().holddowns.size(), 1u);
  EXPECT_EQ(FindField(here.Describe(), ProductForm::Name)->text, "HD 3");
}

TEST_P(HolddownEditing, FastenersOfTheOtherKindAreRemembered) {
  HolddownEditor editor(file_, Read());
  Type(editor, ProductForm::FastenerCount, "7");
  EXPECT_TRUE(editor.HasChanged());
  Click(editor, ProductForm::Nails);
  EXPECT_EQ(Read().holddowns[0].fastenerCount, 4);
  if (IsUSA()) {
    EXPECT_FALSE(Type(editor, ProductForm::FastenerDiameter,
                      FindField(editor.Describe(), ProductForm::FastenerDiameter)->choices->texts.at(1)));
    EXPECT_FLOAT_EQ(Read().holddowns[0].fastenerDiameter, 0.131f);  // diameter of an 8d nail in inches
  }
  Click(editor, ProductForm::Bolts);
  EXPECT_EQ(Read().holddowns[0].fastenerCount, 7);
  // A diameter that is chosen is not rounded to the text in the list.
  const SetRevert units(DisplayUnitSystem, Metric);
  const ChoiceList bolts = *FindField(editor.Describe(), ProductForm::BoltDiameter)->choices;
  EXPECT_FALSE(Type(editor, ProductForm::BoltDiameter, bolts.texts.at(4)));
  EXPECT_FLOAT_EQ(Read().holddowns[0].boltDiameter, Inches(0.875f));
  EXPECT_FALSE(HolddownEditor(file_, Read()).HasChanged());
}

// Anchor bolts in the unit of the other country are refused: a list that only has such bolts would
// be rejected as that of the other country.
TEST_P(HolddownEditing, RefusesAnchorBoltsInTheUnitOfTheOtherCountry) {
  HolddownEditor editor(file_, Read());
  EXPECT_TRUE(Type(editor, ProductForm::BoltDiameter, IsUSA() ? "16" : "0.625"));
  EXPECT_FALSE(Type(editor, ProductForm::BoltDiameter, IsUSA() ? "0.625" : "16"));
}

TEST_P(HolddownEditing, BeginsWithTheProductOfTheWall) {
  const auto getFirst = [&](const char* name) {
    return FindField(HolddownEditor(file_, Read(), name).Describe(), ProductForm::Name)->text;
  };
  EXPECT_EQ(getFirst("HD 5"), "HD 5");
  EXPECT_EQ(getFirst("of another list"), "HD 3");
}

TEST_P(HolddownEditing, TheNextProductBecomesTheDefaultWhenTheDefaultIsDeleted) {
  ScriptedUser user{Answer::No, Answer::Yes};
  HolddownEditor editor(file_, Read());
  EXPECT_TRUE(Click(editor, ProductForm::Delete));
  EXPECT_EQ(Read().GetDefaultHolddown()->name, "HD 3");
  EXPECT_FALSE(Click(editor, ProductForm::Delete));
  EXPECT_NE(user.asked.back().text.find("HD 5"), std::string::npos);
  EXPECT_EQ(Read().GetDefaultHolddown()->name, "HD 5");
  EXPECT_TRUE(Click(editor, ProductForm::Delete));  // Click returns a refusal, since this is the last product
  EXPECT_EQ(Read().holddowns.size(), 1u);
}

// Deleted entries can't be restored, as the file loses them at once.
TEST_P(HolddownEditing, DeletingProductsAndSizesIsConfirmed) {
  ScriptedUser user{Answer::No, Answer::Yes, Answer::No};
  HolddownEditor editor(file_, Read());
  Click(editor, ProductForm::Add);
  EXPECT_FALSE(Click(editor, ProductForm::Delete)) << "an empty one goes without a question";
  EXPECT_TRUE(user.asked.empty());
  Type(editor, ProductForm::Holddowns, "HD 5");
  EXPECT_EQ(Click(editor, ProductForm::DeletePost), "");
  EXPECT_EQ(Read().FindHolddown("HD 5")->displacements.size(), 1u);
  EXPECT_FALSE(Click(editor, ProductForm::Delete));
  EXPECT_EQ(user.asked.back().text, "Do you want to delete HD 5 from your product file?");
  EXPECT_EQ(Read().holddowns.size(), 1u);
}

// Each control that is offered changes the content of the file.
TEST_P(HolddownEditing, EachControlChangesTheProduct) {
  const auto describe = [&] { return HolddownEditor(file_, Read()).Describe(); };
  for (const FieldState& field : describe()) {
    using namespace ProductForm;
    const bool entered = (field.text && field.control != Status) || field.checked;
    if (!entered || !field.IsOffered() || field.checked == true) continue;
    HolddownEditor editor(file_, Read());
    EXPECT_FALSE(field.checked ? Click(editor, field.control) : Type(editor, field.control, "7")) << field.control;
    EXPECT_NE(*FindField(describe(), field.control), field) << field.control;
  }
}

TEST(EndRestraints, AProductInUseKeepsItsPlaceInTheList) {
  HolddownProducts products;
  for (const char* name : {"small", "medium", "strong"}) products.holddowns.emplace_back().name = name;
  WStructure structure;
  const auto list = [&] { return ListRestraints(structure, &products, EndRestraint::Holddown); };
  const int strong = TakeRestraint(structure, list().back());
  ASSERT_EQ(list().size(), 5u);  // "Default", "None" and three products
  EXPECT_EQ(list().back().name, "strong");
  EXPECT_EQ(list().back().id, strong);
  products.holddowns[1].id = products.defaultHolddown = 7;
  EXPECT_EQ(list().front().name, "Default (medium)");
}

}  // namespace
