// Tests the programs that share Tolvane's windows. Each one draws a house, generates its loads, designs it if the
// program can do that, and reports it. Commands that a program lacks must not be offered.
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/ui/ReportView.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Print.h"
#include "tests/PdfText.h"
#include "tests/layoutapp/ui/TolvaneTest.h"

namespace {

class OtherProgram : public TolvaneTest {
 protected:
  explicit OtherProgram(ProgramId program) : program_(RunningProgram, program) {
    // Each program starts with its own settings and standard walls.
    LayoutWorkspace& workspace = app_->GetWorkspace();
    workspace.settings = LayoutSettings();
    workspace.standardWalls = StandardWalls::MakeBuiltIn(workspace.settings.design.o86Edition);
    Window().Run([&] { app_->OnFileNew(); });
  }

  Driver Form() {
    for (CView* view : Doc().GetViews())
      if (dynamic_cast<CFormView*>(view)) return Window().In(*view);
    throw SuiteError("No form stands beside the plan");
  }
  static std::string GetPictureName(const std::string& step) {
    const char* country = IsCanada() ? "-canada" : "-us";
    return "program" + std::to_string(static_cast<int>(RunningProgram)) + "-" + step + country;
  }
  void LookAt(const std::string& step) {
    Look(GetPictureName(step));
    EXPECT_EQ(Window().FindClipped(), std::vector<std::string>()) << step;
  }
  void LookAtDialog(int command, const std::string& name) {
    Window()
        .InDialog([&](Driver& dialog) {
          dialog.Grab(BuildPath() + GetPictureName(name) + ".png");
          dialog.Click(IDCANCEL);
        })
        .Choose(command);
  }
  // Builds a house with two storeys, from the first block to its roof.
  void BuildHouse() {
    DrawBlock(0, 0, 40, 24);
    LookAt("blocks");
    Window().Press("Ctrl+2");
    LookAt("walls");
    Window().Press("Ctrl+U").Press("Ctrl+3");
    LookAt("openings");
    Window().Press("Ctrl+4");
    LookAt("roofs");
    LookAtDialog(LayoutCommand::Site, "site");
    LookAtDialog(LayoutCommand::Settings, "settings");
  }
  void Load() {
    Window().Press("Ctrl+6");
    LookAt("generation");
    const ScriptedUser agrees{Answer::Yes, Answer::Yes};
    Window().Run([&] { Doc().GenerateLoads(); });
    EXPECT_TRUE(Doc().GetContent().progress.loadsGenerated) << agrees.asked.back().text;
    LookAt("generated");
    Window().Run([&] { Doc().SetAction(LayoutAction::Loads); });
    LookAt("loads");
  }
  std::string Report() {
    if (getenv("ROWS"))
      for (CView* view : Doc().GetViews())
        if (auto* report = dynamic_cast<ReportView*>(view))
          fprintf(stderr, "%s\n", Describe(report->GetReport()).c_str());
    for (CView* view : Doc().GetViews())
      if (auto* report = dynamic_cast<ReportView*>(view)) return Describe(report->GetReport());
    return {};
  }

 private:
  const SetRevert<ProgramId> program_;
};

class FramingProgram : public OtherProgram {
 protected:
  FramingProgram() : OtherProgram(ProgramId::ShearWalls) {}
};
class LoadProgram : public OtherProgram {
 protected:
  LoadProgram() : OtherProgram(ProgramId::Pavrel) {}
};
class BracingProgram : public OtherProgram {
 protected:
  BracingProgram() : OtherProgram(ProgramId::Strutwell) {}
};
INSTANTIATE_TEST_SUITE_P(Countries, FramingProgram, BothCountries);
INSTANTIATE_TEST_SUITE_P(Countries, LoadProgram, BothCountries);
INSTANTIATE_TEST_SUITE_P(Countries, BracingProgram, BothCountries);

TEST_P(FramingProgram, DesignsWallsAndFrames) {
  Window().InDialog([](Driver& about) {
    EXPECT_EQ(about.GetWindow().GetWindowText(), "About Fendral ShearWalls");
    about.Click(IDOK);
  });
  Window().Run([&] { app_->SendCommand(ID_APP_ABOUT); });
  BuildHouse();
  Load();
  EXPECT_TRUE(Window().IsOffered(LayoutCommand::Beams));
  Window().Run([&] { Doc().Design(); });
  LookAt("results");
  EXPECT_NE(Report().find("Shear Results"), std::string::npos);
  EXPECT_FALSE(Window().IsOffered(LayoutCommand::WallDesignLog));
}

// A button in the form for roofs turns roofs into joist areas. After that it has to disappear from the form.
TEST_P(FramingProgram, MakesJoistAreasOfRoofs) {
  DrawBlock(0, 0, 40, 24, 1);
  Window().Press("Ctrl+2").Press("Ctrl+4");
  LookAt("roof-to-frame");
  const ScriptedUser agrees{Answer::Yes};
  Form().Click(RoofForm::ToJoistAreas);
  LookAt("rafters");
  EXPECT_EQ(Doc().GetContent().action, LayoutAction::JoistAreas);
  EXPECT_EQ(Doc().GetContent().level, 2) << "where they are seen";
  EXPECT_EQ(Doc().GetContent().structure.joistAreas.GetSize(), 2);
  Window().Press("Ctrl+4");
  EXPECT_FALSE(Form().IsShown(RoofForm::ToJoistAreas)) << "once is enough";
}

// If the user allows skew walls, the form shows the coordinates of their ends.
TEST_P(FramingProgram, ChangesTheEndsOfASkewWall) {
  DrawBlock(0, 0, 40, 24, 1);
  Form().Choose(BlockForm::Framing, "In any direction");
  Window().Press("Ctrl+2");
  const auto at = [&](float x, float y) {
    return WLPlanView::Find(Doc())->GetWindow().ToPixel({x * Foot(), y * Foot()});
  };
  Window().In(*WLPlanView::Find(Doc())).DragFromTo(at(10, 6), at(20, 16));
  const WWallArray& walls = Doc().GetContent().structure.walls;
  ASSERT_EQ(walls.GetSize(), 5);
  Window().Run([&] { Doc().GetEditor().Select({.walls = {4}}); });
  LookAt("skew");
  EXPECT_EQ(walls[4]->GetOrientation(), WLineOrientation::Skew);
  const auto measure = [&] { return (walls[4]->GetHighEnd() - walls[4]->GetLowEnd()).GetPlanLength(); };
  const float length = measure();
  Form().Type(WallForm::Angle, "30\t");
  EXPECT_NEAR(measure(), length, 0.01f * length);
  const WPoint way = walls[4]->GetHighEnd() - walls[4]->GetLowEnd();
  EXPECT_NEAR(std::atan2(way.y, way.x), 30 / 57.2958, 1e-3);
  Form().Type(WallForm::EndX, IsMetric() ? "6\t" : "22\t");
  EXPECT_NEAR(walls[4]->GetHighEnd().x, IsMetric() ? 6000 : 264, 1);
}

// The UBC needs a seismic zone. For the dynamic wind procedure, the natural frequency of the building is needed.
TEST_P(LoadProgram, TheSiteDialogAsksWhatTheCodeNeeds) {
  DrawBlock(0, 0, 40, 24, 1);
  Window().Run([&] {
    Doc().GetEditor().Change(LayoutHint::SettingsChanged, [](LayoutContent& content) -> Refusal {
      LayoutDesignSettings& design = content.settings.design;
      if (IsUSA()) design.SetCode(LateralCode::UBC);
      design.dynamicWind = IsCanada();
      design.windMethod = IsCanada() ? WWindMethod::General : design.windMethod;
      return {};
    });
  });
  const int control = IsUSA() ? SiteForm::SourceDistance : SiteForm::FrequencyNS;
  Window()
      .InDialog([&](Driver& dialog) {
        dialog.Settle().Grab(BuildPath() + GetPictureName("site-code") + ".png");
        dialog.Type(control, "0.5");
        dialog.Click(IDOK);
      })
      .Choose(LayoutCommand::Site);
  const WBuildingSite& site = Doc().GetContent().structure.site;
  if (IsUSA())
    EXPECT_NEAR(site.seismic.sourceDistance, 0.5 * 63360, 1);
  else
    EXPECT_FLOAT_EQ(site.wind.frequency[0], 0.5f);
}

TEST_P(LoadProgram, ReportsLoadsAndDesignsNothing) {
  BuildHouse();
  Load();
  const auto& list = dynamic_cast<const CListCtrl&>(*Form().GetWindow().GetDlgItem(LoadListForm::List));
  const int listed = list.GetCount();
  Form().Click(LoadListForm::Masses[1].control);  // hides the masses of roofs
  EXPECT_LT(list.GetCount(), listed);
  Form().Click(LoadListForm::ShowAll);
  EXPECT_EQ(list.GetCount(), listed);
  EXPECT_FALSE(Window().IsOffered(LayoutCommand::Design));
  EXPECT_FALSE(Window().IsOffered(LayoutCommand::Beams));
  EXPECT_FALSE(Window().IsOffered(LayoutCommand::TorsionLog));
  EXPECT_TRUE(Window().IsOffered(LayoutCommand::ResultsView));
  LookAt("results");
  const std::string report = Report();
  EXPECT_NE(report.find("Wind Pressures"), std::string::npos);
  EXPECT_NE(report.find("Seismic Information"), std::string::npos);
  for (const char* ofDesign : {"Shear Results", "FHS", "before distributing"})
    EXPECT_EQ(report.find(ofDesign), std::string::npos) << ofDesign;
  EXPECT_TRUE(Doc().GetContent().structure.loads.HasLoadType(WLoadType::WindUplift));

  Window().Choose(LayoutCommand::ResultsView);
  const std::string path = BuildPath(GetPictureName("report") + ".pdf");
  for (CView* view : Doc().GetViews())
    if (auto* pages = dynamic_cast<ReportView*>(view)) {
      ASSERT_GT(pages->GetPageCount(), 1);
      ASSERT_TRUE(SaveViewAsPdf(*pages, path));
    }
  const std::string printed = ReadPdfText(path);
  for (const char* page : {"Page 1", "Page 2"}) EXPECT_PRED_FORMAT2(testing::IsSubstring, page, printed);
}

TEST_P(BracingProgram, ReportsBandsInPlaceOfHolddowns) {
  BuildHouse();
  EXPECT_FALSE(Window().IsOffered(LayoutCommand::Beams));
  Window().Run([&] { Doc().Design(); });
  LookAt("results");
  EXPECT_NE(Report().find("Braced Wall Bands"), std::string::npos);
  const std::string report = Report();
  const size_t holddown = report.find("Hold");
  EXPECT_EQ(holddown, std::string::npos) << report.substr(std::min(holddown, report.size()), 60);
  EXPECT_NE(report.find("Band 1"), std::string::npos);
  Window().Choose(LayoutCommand::ElevationView);
  LookAt("elevation");
  EXPECT_TRUE(Doc().GetEditor().GetResults().design->designed);
}

}  // namespace
