#include "layoutapp/ui/products/HolddownProductsDlg.h"
#include "platform/core/Text.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class ProductsDialog : public TolvaneTest {};
INSTANTIATE_TEST_SUITE_P(Countries, ProductsDialog, BothCountries);

TEST_P(ProductsDialog, ANewHolddownIsKeptAfterARestart) {
  const size_t count = app_->GetWorkspace().GetProducts().holddowns.size();
  EXPECT_GT(count, 5u);
  Window().InDialog([&](Driver& dialog) {
    dialog.Grab(Format("%sproducts %s.png", BuildPath(), IsCanada() ? "Canada" : "US"));
    EXPECT_EQ(dialog.FindClipped(), std::vector<std::string>());
    // The keys go to the new product, and not to the buttons that delete one.
    dialog.Click(ProductForm::Add).TypeKeys("My HD 5 K 2");
    dialog.Click(IDCANCEL);  // the product isn't complete, so the dialog stays open
    EXPECT_EQ(user_.asked.size(), 1u);
    dialog.Click(ProductForm::AddPost).TypeKeys(IsCanada() ? "89\t" : "3.5\t").Type(ProductForm::Capacity, "12");
    dialog.Type(ProductForm::CapacitySPF, "10");
    dialog.Type(ProductForm::Displacement, IsCanada() ? "4" : "0.15");
    dialog.Click(IDCANCEL);
  });
  Window().Choose(LayoutCommand::Products);
  EXPECT_EQ(app_->GetWorkspace().GetProducts().holddowns.size(), count + 1);
  Start();
  const WHolddown* mine = app_->GetWorkspace().GetProducts().FindHolddown("My HD 5 K 2");
  ASSERT_NE(mine, nullptr);
  EXPECT_FLOAT_EQ(mine->displacements.at(0).studDepth, IsCanada() ? 89 : 3.5f);
}

// All entries are saved at once, and no button takes them back. So Escape, and the box of the window, enter the text
// that was typed last, as the button "Close" does.
TEST_P(ProductsDialog, EachWayToCloseEntersTheTextThatWasTypedLast) {
  const auto close = [](Driver& dialog, bool byKey) { byKey ? dialog.Press("Escape") : dialog.Click(IDCANCEL); };
  std::string before;
  for (const bool byKey : {true, false}) {
    Window().InDialog([&](Driver& dialog) {
      before = dialog.Select(ProductForm::Posts, 0).Text(ProductForm::Capacity);
      close(dialog.Type(ProductForm::Capacity, "wrong"), byKey);  // a refused entry keeps the dialog open
      EXPECT_EQ(std::exchange(user_.asked, {}).size(), 1u);
      close(dialog.Type(ProductForm::Capacity, "9"), byKey);
    });
    Window().Choose(LayoutCommand::Products);
    Window().InDialog([&](Driver& dialog) {
      EXPECT_EQ(dialog.Select(ProductForm::Posts, 0).Text(ProductForm::Capacity), "9");
      dialog.Type(ProductForm::Capacity, before).Click(IDCANCEL);
    });
    Window().Choose(LayoutCommand::Products);
  }
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
}

}  // namespace
