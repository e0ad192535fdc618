// Tests the main window of Tolvane without its drawings: files, steps, tabs and commands.
#include <chrono>
#include <filesystem>

#include "common/materials/MaterialDatabase.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/editor/LevelFields.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/ui/app/LevelBar.h"
#include "layoutapp/ui/app/WShowOnceMessageBox.h"
#include "layoutapp/ui/app/WStepHelpDlg.h"
#include "platform/ui/FileDialog.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class Shell : public TolvaneTest {};
INSTANTIATE_TEST_SUITE_P(Countries, Shell, BothCountries);

TEST_P(Shell, LeadsFromTheFirstBlockToTheLoads) {
  EXPECT_EQ(Doc().GetTitle(), "Untitled");
  EXPECT_EQ(app_->GetMainFrame().MDIGetActive()->GetWindowText(), "Walls - Plan View: Structure");
  Window().Choose(LayoutCommand::Walls);
  ASSERT_EQ(user_.asked.size(), 1u);  // asks the user to draw a block first
  EXPECT_EQ(Doc().GetContent().action, LayoutAction::Blocks);

  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  EXPECT_EQ(Doc().GetContent().structure.walls.GetSize(), 4);
  Window().Press("Ctrl+U");
  EXPECT_EQ(Doc().GetContent().structure.walls.GetSize(), 8);
  EXPECT_FALSE(Window().IsOffered(LayoutCommand::CopyLevelUp));
  Window().In(app_->GetMainFrame().GetLevelBar()).Choose(LevelForm::First, "1");
  EXPECT_EQ(Doc().GetContent().level, 1);
  Window().Press("Ctrl+4").Press("Ctrl+6");
  EXPECT_EQ(Doc().GetContent().action, LayoutAction::Generation);
  const size_t told = user_.asked.size();
  Window().InDialog([](Driver& notice) { notice.Click(IDOK); }).Press("Ctrl+7");
  Window().Press("Ctrl+1").Press("Ctrl+7");  // the notice about entering loads is shown only once
  EXPECT_EQ(user_.asked.size(), told);
  EXPECT_EQ(Window().Settle().FindClipped(), std::vector<std::string>());
  EXPECT_FALSE(Doc().GetEditor().CanUndo());
}

TEST_P(Shell, AsksBeforeItReplacesTheOpenBuilding) {
  DrawBlock(0, 0, 40, 24);
  EXPECT_TRUE(Doc().IsModified());
  Window().Press("Ctrl+Z");
  EXPECT_FALSE(Doc().IsModified());  // the building is as it was at the start
  Window().Press("Ctrl+Y");
  {
    ScriptedUser stays{Answer::Cancel};
    Window().Press("Ctrl+N");
    EXPECT_EQ(stays.asked.size(), 1u);
  }
  EXPECT_EQ(Doc().GetContent().structure.blocks.GetSize(), 1);
  ScriptedUser leaves{Answer::No};
  Window().Press("Ctrl+N");
  EXPECT_EQ(Doc().GetContent().structure.blocks.GetSize(), 0);
  EXPECT_EQ(app_->CollectDocuments().size(), 1u);
}

TEST_P(Shell, OpensABuildingThatWasJustSavedUnderThatName) {
  const std::string path = BuildPath() + (IsUSA() ? "over.qswu" : "over.qswc");
  WriteLayoutFile(path, Doc().GetContent());
  DrawBlock(0, 0, 40, 24);
  const ScriptedUser saves{Answer::Yes};
  const ScriptedFiles there{path};
  app_->OpenDocumentFile(path);
  EXPECT_EQ(Doc().GetPathName(), path);
  EXPECT_EQ(Doc().GetContent().structure.blocks.GetSize(), 1);
  EXPECT_EQ(app_->CollectDocuments().size(), 1u);
}

// While the program asks whether to save the open building, another user may save the file that is to be opened.
TEST_P(Shell, AsksBeforeItOverwritesChangesByAnotherUser) {
  const std::string path = BuildPath() + (IsUSA() ? "shared.qswu" : "shared.qswc");
  WriteLayoutFile(path, Doc().GetContent());
  DrawBlock(0, 0, 40, 24);
  struct SlowUser : UserPort {
    explicit SlowUser(std::function<void()> work) : meanwhile(std::move(work)) {}
    Answer Ask(const UserQuestion&) override { return meanwhile(), Answer::No; }
    std::function<void()> meanwhile;
    const UserPortScope scope{*this};
  };
  {
    const SlowUser leaves([&, content = Doc().GetContent()] { WriteLayoutFile(path, content); });
    app_->OpenDocumentFile(path);
  }
  ASSERT_EQ(Doc().GetPathName(), path);
  ASSERT_TRUE(Doc().GetContent().structure.blocks.IsEmpty());
  const ScriptedUser keeps{Answer::No};
  EXPECT_FALSE(Doc().DoFileSave());
  EXPECT_EQ(keeps.asked.size(), 1u);
}

// Somebody corrects the studs in Tabwright. A building that is opened or begun gets the new values, the open one keeps
// the former ones.
TEST_P(Shell, BuildingsThatAreOpenedHaveTheNewMaterials) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2");
  const std::string path = BuildPath() + (IsUSA() ? "a.qswu" : "a.qswc");
  ASSERT_TRUE(Doc().DoSave(path));
  const auto getStud = [](const WShearWall& wall) -> const IProduct& { return wall.studModel.data.product; };
  const auto getOfBuilding = [&]() -> const IProduct& { return getStud(*Doc().GetContent().structure.walls[0]); };
  const auto isListed = [&](const IProduct& stud) {
    const auto* walls = GetMaterialData().GetMaterials(stud.GetMaterial()->databaseType);
    return walls->at(stud.GetMaterialName()).get() == stud.GetMaterial();
  };
  const auto isLibraryListed = [&] {
    return std::ranges::all_of(app_->GetWorkspace().standardWalls.walls,
                               [&](const WShearWall* wall) { return isListed(getStud(*wall)); });
  };
  const float former = getOfBuilding().GetGrade()->Fcp;
  const std::string file =
      JoinPath(GetFolder(app_->GetIniPath(OXRApp::DatabaseIni)), getOfBuilding().GetMaterial()->fileName);
  MaterialDatabase database = ReadDatabase(file);
  for (DatabaseSpecies& species : database.species)
    for (DatabaseGrade& grade : species.grades)
      for (DBGrade& values : grade.records) values.Fcp /= 2;
  WriteDatabase(database, file);

  app_->GetWorkspace().TellOfFormerMaterials();
  app_->GetWorkspace().TellOfFormerMaterials();
  EXPECT_EQ(user_.asked.size(), 1u) << "told once for each change";
  Doc().SetModifiedFlag();
  {
    const ScriptedUser stays{Answer::Cancel};
    Window().Press("Ctrl+N");
  }
  EXPECT_EQ(getOfBuilding().GetGrade()->Fcp, former);
  EXPECT_TRUE(isListed(getOfBuilding()) && isLibraryListed());
  Doc().SetModifiedFlag(false);
  app_->OpenDocumentFile(path);
  EXPECT_FLOAT_EQ(getOfBuilding().GetGrade()->Fcp, former / 2);
  EXPECT_TRUE(isListed(getOfBuilding()) && isLibraryListed());
}

TEST_P(Shell, CanStillBeModifiedAfterSavingACopy) {
  DrawBlock(0, 0, 40, 24);
  ASSERT_TRUE(Doc().DoSave(BuildPath() + (IsUSA() ? "copy.qswu" : "copy.qswc"), /*replace=*/false));
  Doc().GetEditor().ChangeBeside(LayoutHint::LoadsChanged, [](LayoutContent&) -> Refusal { return {}; });
  EXPECT_TRUE(Doc().IsModified());
}

// Choices for the next load generation aren't visible in any drawing, but they are stored in the file.
TEST_P(Shell, AsksToSaveChoicesForLoadGeneration) {
  DrawBlock(0, 0, 40, 24, 1);
  Window().Press("Ctrl+2").Press("Ctrl+4");
  ASSERT_TRUE(Doc().OnSaveDocument(BuildPath() + (IsUSA() ? "weights.qswu" : "weights.qswc")));
  EXPECT_NE(app_->GetFileVersionText(), "");
  Window().Press("Ctrl+6");
  EXPECT_FALSE(Doc().IsModified());
  LayoutInput input{Doc().GetEditor(), Doc().GetSettings(), GetLayoutFeatures()};
  GenerationChoices choices;
  for (const bool changed : {true, false}) {
    ApplyGeneration(input, choices, {.control = GenerationForm::Seismic, .checked = !changed});
    EXPECT_EQ(Doc().IsModified(), changed);
  }
}

// The backup copy may come from a run of another building.
TEST_P(Shell, AsksBeforeItOpensAnOldBackup) {
  const std::string copy = app_->GetWorkspace().GetBackupPath(LayoutWorkspace::Backup::BeforeRun);
  WriteLayoutFile(copy, Doc().GetContent());
  DrawBlock(0, 0, 40, 24);
  for (const bool earlier : {true, false}) {
    const auto aside = std::chrono::minutes(earlier ? -1 : 1);
    std::filesystem::last_write_time(copy, std::filesystem::file_time_type::clock::now() + aside);
    ScriptedUser stays{earlier ? Answer::No : Answer::Cancel};
    Window().Choose(LayoutCommand::OpenBackupBefore).Settle();
    ASSERT_EQ(stays.asked.size(), 1u);
    EXPECT_EQ(stays.asked[0].text.find("perhaps of another building") != std::string::npos, earlier);
    EXPECT_EQ(Doc().GetContent().structure.blocks.GetSize(), 1);
  }
}

TEST_P(Shell, StaysOpenWithoutABuilding) {
  Window().Choose(ID_FILE_CLOSE).Settle();
  EXPECT_EQ(app_->GetDocument(), nullptr);
  EXPECT_FALSE(app_->GetMainFrame().GetLevelBar().IsWindowVisible());
  EXPECT_EQ(app_->GetMainFrame().GetPaneText(WLMainFrame::LevelPane), "");
  Window().Press("Ctrl+N");
  EXPECT_NE(app_->GetDocument(), nullptr);
}

TEST_P(Shell, PlanAndElevationStandSideBySide) {
  DrawBlock(0, 0, 40, 24);
  Window().Press("Ctrl+2").Press("F6").Choose(LayoutCommand::TileVertically).Settle();
  const auto& frames = app_->GetMainFrame().GetChildren();
  ASSERT_EQ(frames.size(), 2u);
  const CRect plan = frames[0]->GetWindowRect(), elevation = frames[1]->GetWindowRect();
  EXPECT_LE(plan.right, elevation.left);
  EXPECT_NEAR(plan.Height(), elevation.Height(), 1);
  const ScriptedUser discards{Answer::No};
  Window().Press("Ctrl+N").Settle();  // a new building fills the whole window again
  EXPECT_TRUE(app_->GetMainFrame().MDIGetActive()->IsZoomed());
}

TEST_P(Shell, ClosingATabReturnsToThePlan) {
  for (const LayoutTab tab : {LayoutTab::Elevation, LayoutTab::WindLog, LayoutTab::Results}) Doc().ShowTab(tab);
  for (size_t left = 3; left > 0; --left) {
    app_->GetMainFrame().MDIGetActive()->CloseWindow();
    Window().Settle();
    ASSERT_EQ(app_->GetMainFrame().GetChildren().size(), left);
    EXPECT_EQ(Doc().GetView().tab, LayoutTab::Plan);
    if (left > 1) Doc().ShowTab(left == 3 ? LayoutTab::WindLog : LayoutTab::Elevation);
  }
}

TEST_P(Shell, F1ExplainsTheStepAndTheDialog) {
  const auto page = [](Driver window) { return window.Press("F1"), Driver::TakeHelpPage(); };
  EXPECT_EQ(page(Window()), "blocks.md");
  DrawBlock(0, 0, 40, 24);
  EXPECT_EQ(page(Window().Press("Ctrl+2")), "walls.md");
  EXPECT_EQ(page(Window().Press("F6")), "elevation.md");
  app_->GetMainFrame().GetLevelBar().GetDlgItem(LevelForm::First)->SetFocus();
  EXPECT_EQ(page(Window()), "elevation.md");
  for (const auto& [dialog, topic] : {std::pair{LayoutCommand::Site, "site.md"},
                                      {LayoutCommand::Settings, "settings.md"},
                                      {LayoutCommand::Products, "products.md"}}) {
    Window().InDialog([&](Driver& opened) {
      EXPECT_EQ(page(opened), topic);
      opened.Click(IDCANCEL);
    });
    Window().Choose(dialog);
  }
}

TEST_P(Shell, TheStepsOpenNextToTheMainWindow) {
  app_->GetWorkspace().settings.options.stepHelp = true;
  Window().Choose(LayoutCommand::StepHelp);
  Window().Choose(LayoutCommand::StepHelp);
  Look("steps");
}

// The window with the steps stores whether it opens at the next start. The choice takes effect at once,
// even if the user then leaves the program.
TEST_P(Shell, TheStepsOpenAtTheStartIfChosen) {
  bool& atStart = app_->GetWorkspace().settings.options.stepHelp;
  atStart = false;
  WStepHelpDlg steps(app_->GetMainFrame(), app_->GetWorkspace());
  steps.Create();
  steps.ShowInFront();
  Window().In(steps).Click(StepHelpForm::AtStart);
  EXPECT_TRUE(atStart);
  atStart = false;  // as if the user had unticked this option in the settings sheet
  Window().In(steps).Click(StepHelpForm::Close);
  EXPECT_FALSE(atStart);
}

}  // namespace
