// The beam and column forms under the hands of a user.
#include "memberapp/choices/InputRules.h"
#include "platform/ui/Controls.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class InputForm : public MembrixCountryTest {
 protected:
  // Every page of the form fits a small screen, and no choice has moved what stands on the left.
  void ExpectWhole(const std::string& name) {
    CWnd& form = Doc().GetFrame()->GetInputPane();
    auto& pages = form.Control<CTabCtrl>(MemberForm::Pages);
    for (int page = pages.GetItemCount() - 1; page >= 0; --page) {
      pages.SetCurSel(page);
      Look(Format("form-%s-%s-%d", IsUSA() ? "us" : "ca", name, page));
      EXPECT_EQ(Input().FindClipped(), std::vector<std::string>()) << name << ", page " << page;
    }
    const CRect window = app_->GetMainWnd()->GetWindowRect(), tabs = pages.GetWindowRect();
    EXPECT_LE(tabs.right, window.right) << name;
    EXPECT_LE(tabs.bottom, window.bottom - (Member().beam ? 170 : 25)) << name;  // for picture and status bar
    const CPoint place = form.Control<CWnd>(ProductForm::DepthFrom).GetWindowRect().TopLeft();
    EXPECT_EQ(places_.try_emplace(Member().IsColumnLike(), place).first->second, place) << name;
  }

  std::map<bool, CPoint> places_;
};
INSTANTIATE_TEST_SUITE_P(Countries, InputForm, BothCountries);

TEST_P(InputForm, OfEveryKindOfMemberFitsASmallScreen) {
  app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1366, 700));
  NewBeam();
  Input()
      .Type(SpanForm::Length, IsUSA() ? "12\n10\n" : "3.6\n3\n")
      .Choose(ProductForm::Material, "Glulam")
      .Click(FireForm::Bottom);
  ExpectWhole("beam");
  Input().Choose(MemberForm::Type, "Floor Joist").Choose(ProductForm::Species, "S-P-F");
  if (IsCanada()) Input().Choose(MembraneForm::Sheathing, "Gypsum");
  ExpectWhole("joist");
  Input().Choose(ProductForm::Material, IsUSA() ? "I-joists PRI" : "I-joist generic");
  ExpectWhole("i-joist");
  Input().Choose(MemberForm::Type, "Floor Panel");
  ExpectWhole("panel");
  NewColumn();
  Input().Type(ColumnForm::Height, "3\n").Choose(ProductForm::Material, IsUSA() ? "Built-up" : "Hollow steel");
  ExpectWhole("column");
  Input().Choose(MemberForm::Type, "Wall Stud");
  ExpectWhole("stud");
}

}  // namespace
