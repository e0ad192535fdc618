#include "memberapp/ui/app/WSNewTypeDlg.h"
#include "memberapp/ui/app/WSSectionsBar.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

using Documents = MembrixCountryTest;
INSTANTIATE_TEST_SUITE_P(Countries, Documents, BothCountries);

TEST_P(Documents, MenusAndBarsFollowTheActiveDocument) {
  Look("membrix start");
  EXPECT_TRUE(user_.asked.empty()) << user_.asked[0].text;
  Window().InDialog([](Driver& dialog) { dialog.Click(IDOK); }).Press("Ctrl+N");
  EXPECT_EQ(Doc().GetFrame()->GetWindowText(), "Beam1: Beam Input");
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::Run));
  EXPECT_FALSE(Window().IsOffered(MembrixCommand::ShowLoads));
  Look("membrix beam");
  Window().Choose(MembrixCommand::ColumnMode);
  EXPECT_EQ(Doc().GetFrame()->GetWindowText(), "Column1: Column Input");
  Window().Choose(MembrixCommand::BeamMode);
  EXPECT_EQ(Doc().GetTitle(), "Beam1");
  EXPECT_EQ(Window().Caption(MembrixCommand::CloseProject), "Close All");
  Window().Choose(MembrixCommand::CloseProject);
  EXPECT_TRUE(app_->CollectDocuments().empty());
  EXPECT_FALSE(app_->GetMainFrame().GetSectionsBar().IsWindowVisible());
  Window().Choose(MembrixCommand::NewColumn);
  EXPECT_EQ(Doc().GetTitle(), "Column2");
}

TEST_P(Documents, ASuggestedSectionIsCheckedAndTheOthersStay) {
  for (const DocumentKind kind : {DocumentKind::Beam, DocumentKind::Column}) {
    NewLoaded(kind);
    Window().Choose(MembrixCommand::Run);
    ASSERT_EQ(Doc().GetResults().outcome, RunOutcome::Done);
    WSSectionsBar& bar = app_->GetMainFrame().GetSectionsBar();
    auto& list = bar.Control<CComboBox>(SectionsBarForm::List);
    const int rows = list.GetCount();
    ASSERT_GT(rows, 2);
    Window().In(bar).Choose(SectionsBarForm::List, list.GetLBText(2)).Settle();
    EXPECT_EQ(Doc().GetResults().kind, RunKind::Check);
    EXPECT_TRUE(Doc().GetResults().Passed());
    EXPECT_EQ(list.GetCount(), rows);
    EXPECT_EQ(list.GetCurSel(), 2);
    Window().In(bar).Choose(SectionsBarForm::List, "Select a section").Settle();
    EXPECT_TRUE(Member().IsSectionUnknown());
  }
}

}  // namespace
