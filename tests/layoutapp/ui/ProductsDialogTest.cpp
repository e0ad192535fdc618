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

}  // namespace
