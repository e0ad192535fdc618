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
    dialog.Click(ProductForm::Add).Type(ProductForm::Name, "Mine");
    dialog.Click(IDCANCEL);  // the product isn't complete, so the dialog stays open
    EXPECT_EQ(user_.asked.size(), 1u);
    dialog.Click(ProductForm::AddPost).Type(ProductForm::Capacity, "12").Type(ProductForm::CapacitySPF, "10");
    dialog.Type(ProductForm::Displacement, IsCanada() ? "4" : "0.15");
    dialog.Click(IDCANCEL);
  });
  Window().Choose(LayoutCommand::Products);
  EXPECT_EQ(app_->GetWorkspace().GetProducts().holddowns.size(), count + 1);
  Start();
  EXPECT_NE(app_->GetWorkspace().GetProducts().FindHolddown("Mine"), nullptr);
}

// The box of the window works as Escape does. The button "Close" enters the text first.
TEST_P(ProductsDialog, EscapeDropsTheTextThatWasTypedLast) {
  const auto products = [&] { return app_->GetWorkspace().GetProducts().holddowns; };
  const size_t count = products().size();
  for (const std::string typed : {"wrong", "9"}) {
    std::string before;
    Window().InDialog([&](Driver& dialog) {
      before = dialog.Select(ProductForm::Posts, 0).Text(ProductForm::Capacity);
      dialog.Type(ProductForm::Capacity, typed).Press("Escape");
    });
    Window().Choose(LayoutCommand::Products);
    EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
    Window().InDialog([&](Driver& dialog) {
      EXPECT_EQ(dialog.Select(ProductForm::Posts, 0).Text(ProductForm::Capacity), before);
      dialog.Type(ProductForm::Capacity, "wrong").Click(IDCANCEL);  // a refused entry keeps the dialog open
      EXPECT_EQ(std::exchange(user_.asked, {}).size(), 1u);
      dialog.Type(ProductForm::Capacity, "9").Click(IDCANCEL);
    });
    Window().Choose(LayoutCommand::Products);
    Window().InDialog([&](Driver& dialog) {
      EXPECT_EQ(dialog.Select(ProductForm::Posts, 0).Text(ProductForm::Capacity), "9");
      dialog.Type(ProductForm::Capacity, before).Click(IDCANCEL);
    });
    Window().Choose(LayoutCommand::Products);
  }
  EXPECT_EQ(products().size(), count);
}

}  // namespace
