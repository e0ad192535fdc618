#include <filesystem>

#include "memberapp/ui/settings/WSProjectPage.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

class Projects : public MembrixTest {
 protected:
  static Driver PageOf(Driver& sheet) { return sheet.In(static_cast<CPropertySheet&>(sheet.GetWindow()).GetPage(0)); }

  // Creates job/House.qprju with a beam and a column, and closes them all.
  void MakeProject() {
    CreateFolders(PathOf("job"));
    NewLoaded().DoSave(PathOf("job/Lintel.qzbu"));
    NewLoaded(DocumentKind::Column);
    const ScriptedUser user{Answer::Yes, Answer::Yes};  // the open files join the project; all are saved
    const ScriptedFiles files{"", PathOf("job/House.qprju"), PathOf("job/Post.qzcu")};
    Window().InDialog([](Driver& sheet) {
      PageOf(sheet).Type(ProjectLinesForm::Line1, "Miller house");
      // OK is clicked twice, since the first file dialog is cancelled.
      sheet.Click(IDOK).Click(IDOK);
    });
    Window().Choose(MembrixCommand::NewProject);
    EXPECT_TRUE(app_->GetMainWnd()->GetWindowText().ends_with("Fendral Membrix USA 12.0 - House.qprju"));
    Window().Choose(MembrixCommand::CloseProject);
    EXPECT_TRUE(app_->CollectDocuments().empty());
  }
};

TEST_F(Projects, AMovedProjectFindsItsFilesAndKeepsThoseThatAreLost) {
  MakeProject();
  EXPECT_EQ(ReadTextFile(PathOf("job/House.qprju")),
            "VERSION:\n1\n0\nPROJECT DESCRIPTION:\nMiller house\n\n\n\nFILE DESCRIPTION:\n2\n" +
                PathOf("job/Lintel.qzbu") + "\n" + PathOf("job/Post.qzcu") + "\nMAXIMUM DEFAULT OPEN FILES:\n10\n");
  ASSERT_EQ(rename(PathOf("job").c_str(), PathOf("moved").c_str()), 0);
  RemoveFile(PathOf("moved/Post.qzcu"));
  Start({PathOf("moved/House.qprju")});
  EXPECT_EQ(Doc().GetPathName(), PathOf("moved/Lintel.qzbu"));
  EXPECT_EQ(Doc().GetContent().settings.project.Lines[0], "Miller house");
  ASSERT_EQ(user_.asked.size(), 1u);
  EXPECT_NE(user_.asked[0].text.find("Post.qzcu"), std::string::npos);
  EXPECT_EQ(app_->GetProject().GetFiles(), (std::vector{PathOf("moved/Lintel.qzbu"), PathOf("job/Post.qzcu")}));
  EXPECT_TRUE(app_->GetProject().IsModified());
  Start({PathOf("moved/Lintel.qzbu")});  // opened alone, the file still has the description of the project
  EXPECT_FALSE(app_->IsProjectOpen());
  EXPECT_EQ(Doc().GetContent().settings.project.Lines[0], "Miller house");
}

// If a job begins as a copy of another job's folder, it must not change the files of the first one.
TEST_F(Projects, ACopiedFolderHasItsOwnFiles) {
  MakeProject();
  std::filesystem::copy(PathOf("job"), PathOf("copy"), std::filesystem::copy_options::recursive);
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    const ScriptedUser user{answer};
    Start({PathOf("copy/House.qprju")});
    ASSERT_EQ(user.asked.size(), 1u);
    const std::string folder = answer == Answer::Yes ? "copy" : "job";
    EXPECT_EQ(app_->GetProject().GetFiles(),
              (std::vector{PathOf(folder + "/Lintel.qzbu"), PathOf(folder + "/Post.qzcu")}));
    EXPECT_EQ(Doc().GetPathName(), PathOf(folder + "/Lintel.qzbu"));
    EXPECT_EQ(app_->GetProject().IsModified(), answer == Answer::Yes);
  }
}

// The user opens a member of another job as a template. Only its new file belongs to this project.
TEST_F(Projects, AFileThatIsSavedUnderAnotherNameLeavesTheProject) {
  MakeProject();
  NewLoaded().DoSave(PathOf("Old lintel.qzbu"));
  const std::string template_ = ReadTextFile(PathOf("Old lintel.qzbu"));
  Start({PathOf("job/House.qprju")});
  const auto hasFile = [&](const char* name) { return app_->GetProject().ContainsFile(PathOf(name)); };
  {
    const ScriptedUser user{Answer::Ok};  // adds the file to the project
    const ScriptedFiles files{PathOf("Old lintel.qzbu"), PathOf("job/New lintel.qzbu"), PathOf("job/Second.qzbu")};
    Window().Choose(ID_FILE_OPEN);
    EXPECT_TRUE(hasFile("Old lintel.qzbu"));
    Window().Choose(ID_FILE_SAVE_AS);
    EXPECT_TRUE(hasFile("job/New lintel.qzbu"));
    EXPECT_FALSE(hasFile("Old lintel.qzbu"));
    Window().Choose(ID_FILE_SAVE_AS);
    EXPECT_TRUE(hasFile("job/New lintel.qzbu") && hasFile("job/Second.qzbu")) << "both were made for this job";
  }
  Window().Choose(MembrixCommand::SaveProject);
  EXPECT_EQ(ProjectFile::Read(PathOf("job/House.qprju")).GetFiles().size(), 4u);
  EXPECT_EQ(ReadTextFile(PathOf("Old lintel.qzbu")), template_);
}

TEST_F(Projects, ThePageOpensClosesAndRemovesFiles) {
  MakeProject();
  ProjectFile project = ProjectFile::Read(PathOf("job/House.qprju"));
  project.SetMaxOpenFiles(1);
  project.Write();
  Start({PathOf("job/House.qprju")});
  NewBeam();
  Window().InDialog([&](Driver& sheet) {
    Driver page = PageOf(sheet);
    const auto rows = [&] {
      std::string text;
      const auto& list = page.GetWindow().Control<CListBox>(ProjectForm::Files);
      for (int row = 0; row < list.GetCount(); ++row) text += list.GetText(row) + " ";
      return text;
    };
    EXPECT_EQ(rows(), "Lintel.qzbu* Post.qzcu [Beam1] ");
    sheet.Grab(BuildPath("settings project.png"));
    page.Select(ProjectForm::Files, 1);
    EXPECT_FALSE(page.IsEnabled(ProjectForm::Close));
    page.Click(ProjectForm::Open).Select(ProjectForm::Files, 2).Click(ProjectForm::Close);
    page.Select(ProjectForm::Files, 0).Click(ProjectForm::Remove);
    EXPECT_EQ(rows(), "Post.qzcu* ");
    page.Type(ProjectLinesForm::Line2, "Job 17");
    sheet.Click(IDOK);
  });
  Window().Choose(MembrixCommand::CreateOrManageProject);
  EXPECT_EQ(Doc().GetContent().settings.project.Lines[1], "Job 17");
  Window().Choose(MembrixCommand::SaveProject);
  EXPECT_EQ(ProjectFile::Read(PathOf("job/House.qprju")).GetFiles(), std::vector{PathOf("job/Post.qzcu")});
}

TEST_F(Projects, TwoProgramsOnOneProjectKeepWhatEachHasAdded) {
  ProjectFile first(PathOf("Job.qprj"));
  first.AddFile("/a.qzb");
  first.AddFile("/b.qzb");
  first.Write();
  ProjectFile second = ProjectFile::Read(PathOf("Job.qprj"));
  second.AddFile("/second.qzb");
  second.RemoveFile("/a.qzb");
  second.Write();
  first.AddFile("/first.qzb");
  first.Write();
  EXPECT_EQ(ProjectFile::Read(PathOf("Job.qprj")).GetFiles(),
            (std::vector<std::string>{"/b.qzb", "/first.qzb", "/second.qzb"}));

  const ScriptedUser keepsOff{Answer::No};
  EXPECT_TRUE(ProjectFile(PathOf("New.qprj")).MayWrite());
  EXPECT_TRUE(first.MayWrite());
  RemoveFile(PathOf("Job.qprj"));  // as if a network drive was disconnected
  EXPECT_FALSE(first.MayWrite());
  EXPECT_EQ(keepsOff.asked.size(), 1u);
}

// The project may come from a stranger, and name hundreds of files that can't be opened. One message lists all
// files of a kind, and the program continues.
TEST_F(Projects, ManyBadFilesAreReportedTogether) {
  std::string files;
  int count = 0;
  const auto add = [&](const std::string& file) {
    files += file + "\n";
    ++count;
  };
  SaveTextFile(PathOf("letter"), "no beam");
  std::string way = "/";
  for (int i = 0; i < 500; ++i, way += "./") add(GetFolder(PathOf("letter")) + way + "letter");
  for (int i = 0; i < 12; ++i) {
    SaveTextFile(PathOf(Format("beam%d.qzbu", i)), "no beam");
    add(PathOf(Format("beam%d.qzbu", i)));
  }
  for (int i = 0; i < 20000; ++i) add(Format("%x", i));
  SaveTextFile(PathOf("Job.qprju"),
               Format("VERSION:\n1\n0\nPROJECT DESCRIPTION:\n\n\n\n\nFILE DESCRIPTION:\n%d\n", count) + files +
                   "MAXIMUM DEFAULT OPEN FILES:\n2000000000\n");
  const ScriptedUser user;
  Start({PathOf("Job.qprju")});
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_NE(user.asked[0].text.find("... and 19990 more"), std::string::npos) << user.asked[0].text;
  EXPECT_NE(user.asked[1].text.find("... and 3 more"), std::string::npos) << user.asked[1].text;
  EXPECT_EQ(app_->GetProject().GetMaxOpenFiles(), 30);
}

TEST_F(Projects, ANewProjectInThePlaceOfAnotherHasNoneOfItsFiles) {
  CreateFolders(PathOf("job"));
  ProjectFile former(PathOf("job/House.qprju"));
  former.AddFile("/former.qzbu");
  former.Write();
  MakeProject();
  EXPECT_EQ(ProjectFile::Read(PathOf("job/House.qprju")).GetFiles(),
            (std::vector{PathOf("job/Lintel.qzbu"), PathOf("job/Post.qzcu")}));
}

TEST_F(Projects, ANewMemberIsOfferedTheFolderOfItsProject) {
  MakeProject();
  Start({PathOf("job/House.qprju")});
  NewLoaded();
  const ScriptedFiles files{""};
  Window().Press("Ctrl+S");
  EXPECT_EQ(files.asked.at(0).folder, PathOf("job"));
}

TEST_F(Projects, OnlyAWholeFileIsRead) {
  const std::string head = "VERSION:\n1\n0\nPROJECT DESCRIPTION:\n\n\n\n\nFILE DESCRIPTION:\n",
                    tail = "MAXIMUM DEFAULT OPEN FILES:\n";
  const auto read = [&](const std::string& text) {
    SaveTextFile(PathOf("Job.qprj"), text);
    return ProjectFile::Read(PathOf("Job.qprj")).GetFiles();
  };
  EXPECT_EQ(read(head + "4\n/a.qza\n/b.qzb\n/b.qzb\n/c.qzau\n" + tail + "3\n"),
            (std::vector<std::string>{"/c.qzau", "/b.qzb"}));
  for (const std::string& text :
       {"version:" + head.substr(8) + "0\n" + tail + "3\n", head + "2\n/b.qzb\n" + tail + "3\n",
        head + "0\n" + tail + "0\n", head + "2000000000\n", std::string()})
    EXPECT_THROW(read(text), FileError) << text;
}

}  // namespace
