// The work of an engineer, by keys and clicks: a database of one's own, its records, and its way to the other programs.
#include "platform/core/File.h"
#include "tests/matedit/TabwrightTest.h"

namespace {

using Strings = std::vector<std::string>;

TEST_F(TabwrightTest, AnOwnDatabaseComesBackAfterARestart) {
  Window()
      .InDialog([](Driver& material) {
        material.Type(149, "House timber").Click(152);
        EXPECT_EQ(material.Text(254), "House timber.oxb");
        material.Click(239);
      })
      .InDialog([](Driver& species) { species.Type(108, "Barn oak").Type(147, "0.67").Click(142); })
      .InDialog([](Driver& grade) {
        grade.Type(173, "Select").Type(176, "1200").Type(183, "170").Type(209, "825").Type(210, "800");
        grade.Type(192, "700").Type(218, "1.1").Click(142);
      })
      .InDialog([](Driver& section) {
        section.Type(226, "5.5").Type(225, "7.5").Type(223, "6").Type(224, "8").Type(221, "24").Click(1);
      })
      .Choose(57600);
  EXPECT_EQ(user_.asked.size(), 0u);
  EXPECT_EQ(Rows(DBDialog::Sections), Strings{"6 x 8"});
  EXPECT_TRUE(Doc().IsModified());
  Window().Press("Ctrl+S");
  EXPECT_FALSE(Doc().IsModified());
  EXPECT_TRUE(Doc().listsChanged);
  app_->GetMainWnd()->CloseWindow();
  ASSERT_EQ(user_.asked.size(), 1u);  // that the lists are now saved

  Start();
  Form().Choose(252, "Custom").Select(109, Find(DBDialog::Materials, "House timber"));
  EXPECT_TRUE(Doc().databaseEditable);
  Form().Select(108, 0).Select(104, 0).Select(105, 0);
  const DBGrade& grade = View().GetSelectedGrade()->records.front();
  EXPECT_NEAR(grade.E, 1.1e6 * 0.006894757, 1);  // MPa
  const DBSection& section = *View().GetSelectedSection();
  EXPECT_NEAR(section.b, 139.7, 0.01);
  Window()
      .InDialog([](Driver& dialog) {
        EXPECT_EQ(dialog.Text(226) + ' ' + dialog.Text(225) + ' ' + dialog.Text(223), "5.5 7.5 6");
        dialog.Press("Escape");
      })
      .Press("Ctrl+M");
  EXPECT_FALSE(Doc().IsModified());

  const Profile lists(DataPath("Database.ini"));
  const int count = lists.GetInt("TQR Databases", "Beam");
  EXPECT_EQ(lists.Get("TQR Files", Format("Beam%d", count)), "\"House timber\",House timber.oxb");
}

}  // namespace
