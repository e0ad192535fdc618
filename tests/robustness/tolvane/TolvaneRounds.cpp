// Tests Tolvane's windows with damaged files, with a random user, on a full disk,
// and by killing the program while it saves.
#include "building/walls/StandardWalls.h"
#include "common/edition/Program.h"
#include "layoutapp/choices/framing/FramingGroups.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/ui/DC.h"
#include "platform/ui/Dialog.h"
#include "tests/Folders.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/ProgramInRounds.h"
#include "tests/robustness/tolvane/RandomBuilder.h"

namespace {

constexpr const char* PictureNames[] = {"Plan.png", "Plan.jpg", "Plan.bmp", "Plan.tiff", "Plan.svg"};
constexpr LayoutAction Steps[] = {LayoutAction::Import,     LayoutAction::Blocks, LayoutAction::Walls,
                                  LayoutAction::Openings,   LayoutAction::Roofs,  LayoutAction::Generation,
                                  LayoutAction::Generation, LayoutAction::Loads};
constexpr LayoutAction FramingSteps[] = {LayoutAction::Beams, LayoutAction::Columns, LayoutAction::JoistAreas};
constexpr ProgramId OtherPrograms[] = {ProgramId::ShearWalls, ProgramId::Pavrel, ProgramId::Strutwell};

class TolvaneRounds : ProgramInRounds<WLApp> {
 public:
  TolvaneRounds(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    example_ = ReadFile(SourcePath("examples/tolvane/") + (IsUSA() ? "house-usa.qswu" : "house-canada.qswc"));
  }

  void DamageBuilding(Round& round) {
    if (OpenCounted(round.Write(Name(), MutateBinary(example_, round)))) DesignAndShow(round);
    CloseAll();
  }

  // Uses a damaged picture below the plan of an undamaged building.
  void DamagePicture(Round& round) {
    const std::string path = JoinPath(round.folder, round.Pick(PictureNames));
    if (path.ends_with(".svg")) {
      SaveFile(path, MutateDrawing(ReadFile(FindResource(app->GetIconPath())), round));
    } else {
      Driver(*app->GetMainWnd()->GetStatusBarWindow()).Grab(path);
      const FileBytes picture = ReadFile(path);
      // Damages any part of the picture, or only its first 180 bytes, which contain its sizes and tables.
      const size_t head = round.Below(2) ? picture.size() : 180;
      FileBytes damaged = MutateBinary({picture.begin(), picture.begin() + head}, round);
      damaged.insert(damaged.end(), picture.begin() + head, picture.end());
      SaveFile(path, damaged);
    }
    CountOutcome(CPicture(path).IsEmpty() ? "refused" : "accepted");
    WLDocument& document = OpenExample(round);
    TellStep("show");
    Window().Run([&] {
      document.GetEditor().ChangeBeside(LayoutHint::PictureChanged, [&](LayoutContent& content) -> Refusal {
        content.pictures.at(0) = {.fileName = path, .origin = {}, .size = {1000, 700}};
        return {};
      });
      document.SetAction(LayoutAction::Import);
    });
    Look();
    CloseAll();
  }

  // Damages files in the user's folder: products, standard walls, profile.
  void DamageUserFolder(Round& round) {
    StartAfresh();
    app->GetWorkspace().SaveSettings();
    app->GetWorkspace().SaveStandardWalls();
    const std::string folder = app->GetUserDataFolder(), profile = app->GetIniPath(OXRApp::ProgramIni);
    const std::string walls = JoinPath(folder, "Walls.qsl"), products = JoinPath(folder, "Holddowns.db");
    app.reset();
    const size_t which = round.Below(4);
    if (which == 0 || which == 3) SaveFile(walls, MutateBinary(ReadFile(walls), round));
    if (which == 1 || which == 3) SaveFile(products, MutateBinary(ReadFile(products), round));
    for (int change = 0; which >= 2 && change < 8; ++change) SaveFile(profile, MutateText(ReadFile(profile), round));
    if (!Start()) return CountOutcome("refused");
    CountOutcome("accepted");
    OpenExample(round);
    DesignAndShow(round);
    TellStep("dialogs");
    for (const int dialog : {LayoutCommand::Settings, LayoutCommand::Products, LayoutCommand::Site}) {
      Window().InDialog([](Driver& opened) {
        ExpectNumbers(opened.GetWindow());
        opened.Click(IDCANCEL);
      });
      Window().Choose(dialog);
    }
    CloseAll();
  }

  void Work(Round& round) { WorkOnExample(round); }

  // Works at random in a program that shares Tolvane's windows, with default settings and the built-in standard walls.
  void WorkInOthers(Round& round) {
    RunningProgram = round.Pick(OtherPrograms);
    TellStep(Format("program %d", int(RunningProgram)));
    LayoutWorkspace& workspace = app->GetWorkspace();
    workspace.settings = LayoutSettings();
    workspace.standardWalls = StandardWalls::MakeBuiltIn(workspace.settings.design.o86Edition);
    Window().Run([&] { app->OnFileNew(); });
    WorkOnExample(round);
  }

  void KillWhileSaving(Round& round) { SaveAll(Trouble::Kills, round); }
  void SaveOnFullDisk(Round& round) { SaveAll(Trouble::FullDisk, round); }

 private:
  static std::string Name() { return IsUSA() ? "House.qswu" : "House.qswc"; }

  void WorkOnExample(Round& round) {
    for (const char* picture : PictureNames)
      if (!std::string_view(picture).ends_with(".svg"))
        Driver(*app->GetMainWnd()->GetStatusBarWindow()).Grab(JoinPath(round.folder, picture));
    const std::string path = round.Write(Name(), example_);
    if (const AgreeingUser meanwhile; round.Below(4) > 0) Open(path);
    // After each 50 events, chooses what the random user draws next, such as walls or openings. May open the
    // example again if the building is empty. Sometimes RandomBuilder, which draws sensible buildings, works
    // on the building before the user continues.
    WorkAtRandom(round, [&] {
      WLDocument* document = app->GetDocument();
      if (!document || (document->GetContent().structure.walls.IsEmpty() && round.Below(2))) {
        app->OpenDocumentFile(path);
        document = app->GetDocument();
      }
      const bool frames = RunningProgram == ProgramId::ShearWalls && round.Below(2);
      if (document && round.Below(3) > 0) document->SetAction(frames ? round.Pick(FramingSteps) : round.Pick(Steps));
      if (document) CheckUnchanged(*document);
      if (document && round.Below(2)) BuildIn(*document, round);
      if (document && watched_.expired()) Watch(document->GetEditor());
    });
  }

  // Checks undo and redo as long as the document is open.
  void Watch(LayoutEditor& editor) {
    const auto states = std::make_shared<DrawingStates>();
    watched_ = states;
    editor.onChanged = [&editor, states, tell = editor.onChanged](LayoutHint hint) {
      states->Check(editor, Format("hint %d", int(hint)));
      tell(hint);
    };
  }

  // Reports a fault if a document doesn't count as modified, but differs from its file: the program would close it
  // without asking, and the changes would be lost.
  void CheckUnchanged(const WLDocument& document) const {
    const std::string& path = document.GetPathName();
    if (document.IsModified() || path.empty()) return;
    TellStep("compare with its file");
    const auto store = [](WStructure building) {
      building.holddowns.clear();  // opening a building adds the default hold-downs to this list
      building.tiedownComponents.clear();
      return Store(building);
    };
    OpenedLayout opened = OpenBuilding(path, app->GetWorkspace());
    // When the window opens a building, it also takes members out of their group if they no longer match the standard
    // member of this group. The library may have changed after the building was saved.
    if (opened.hasFramingGroups) LeaveFramingGroups(opened.content.structure, app->GetWorkspace().standardWalls);
    const std::vector<uint8_t> saved = store(opened.content.structure);
    if (const std::vector<uint8_t> now = store(document.GetContent().structure); now != saved) {
      SaveFile(path + ".lost", now);
      SaveFile(path + ".kept", saved);
      ReportFault("changes that would be lost: " + path);
    }
    CountOutcome("as saved");
  }

  void BuildIn(WLDocument& document, Round& round) {
    RandomBuilder builder(document.GetEditor(), app->GetWorkspace(), round);
    builder.Work(15);
    if (round.Below(3) == 0 && GetLayoutFeatures().design) document.Design();
    if (round.Below(3) == 0) builder.SaveAndOpen();
    ExpectNumbers(*app->GetMainWnd());
  }

  WLDocument* OpenCounted(const std::string& path) {
    auto* document = static_cast<WLDocument*>(Open(path));
    CountOutcome(document ? "accepted" : "refused");
    return document;
  }
  WLDocument& OpenExample(Round& round) { return static_cast<WLDocument&>(*Open(round.Write(Name(), example_))); }

  static void EditSomething(WLDocument& document) {
    document.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
      content.structure.blocks[0]->name = "Changed";
      return {};
    });
  }

  void SaveAll(Trouble trouble, Round& round) {
    StartAfresh();
    WLDocument& document = OpenExample(round);
    EditSomething(document);
    SaveInTrouble(trouble, "building", {{document.GetPathName()}}, [&] { return document.DoFileSave(); });
    SaveReport(trouble, document, round);

    LayoutWorkspace& workspace = app->GetWorkspace();
    workspace.SaveSettings();
    workspace.settings.company.Name = "Changed";
    SaveInTrouble(trouble, "profile", {{app->GetIniPath(OXRApp::ProgramIni)}}, [&] {
      workspace.SaveSettings();
      return true;
    });
    workspace.SaveStandardWalls();
    workspace.standardWalls.walls[0]->name = "Changed";
    SaveInTrouble(trouble, "standard walls", {{JoinPath(app->GetUserDataFolder(), "Walls.qsl")}}, [&] {
      workspace.SaveStandardWalls();
      return true;
    });
    SaveProducts(trouble);
    CloseAll();
  }

  void SaveReport(Trouble trouble, WLDocument& document, Round& round) {
    Window().Run([&] { document.Design(); });
    Window().Run([&] { document.ShowTab(LayoutTab::Results); });
    const int messages = user->messages;
    for (const auto& [command, name] :
         {std::pair{LayoutCommand::SaveReportAsRtf, "Report.rtf"}, {LayoutCommand::SaveReportAsPdf, "Report.pdf"}}) {
      const std::string path = round.Write(name, {1});
      // True if a file begins like a completely saved one, and is about as long. The files may contain the
      // time, so they can't be compared exactly.
      const auto isWhole = [](const std::string& left, const std::string& saved) {
        return left.size() + 100 > saved.size() && left.substr(0, 4) == saved.substr(0, 4);
      };
      SaveInTrouble(trouble, name, {{path, false, isWhole}}, [&] {
        const ScriptedFiles files{path};
        app->GetMainWnd()->SendCommand(command);
        return user->messages == messages;
      });
    }
  }

  // Saves a changed hold-down while the process is killed, or on a disk that becomes full. Afterwards, the database
  // must be readable, with or without the change. Reading also undoes an incomplete change.
  void SaveProducts(Trouble trouble) {
    const std::string path = JoinPath(app->GetUserDataFolder(), "Holddowns.db");
    const auto read = [path] {
      return ProductDatabase(path, "").Read([](const std::string& text) { ReportFault("products: " + text); });
    };
    WHolddown holddown = read().holddowns.at(0);
    const size_t rows = holddown.displacements.size();
    holddown.displacements.push_back(holddown.displacements.at(0));
    const auto isWhole = [=](const std::string&, const std::string&) {
      const size_t found = read().holddowns.at(0).displacements.size();
      return found == rows || found == rows + 1;
    };
    SaveInTrouble(trouble, "products", {{path, false, isWhole}}, [=] {
      ProductDatabase(path, "").Save(holddown);
      return true;
    });
  }

  // Designs the building, looks for invalid numbers in all results, views and logs, and saves the building.
  void DesignAndShow(Round& round) {
    Look();
    WLDocument& document = *app->GetDocument();
    TellStep("design");
    Window().Run([&] { document.Design(); });
    const LayoutResults& results = document.GetEditor().GetResults();
    if (results.design) {
      CountOutcome("designed");
      ExpectNumbers(RenderResultsCsv(document.GetContent(), results, results.settings));
    }
    TellStep("show");
    for (const LayoutTab tab :
         {LayoutTab::WindLog, LayoutTab::SeismicLog, LayoutTab::TorsionLog, LayoutTab::WallDesignLog})
      ExpectNumbers(document.GetLogText(tab));
    Look();
    Window().Run([&] { document.ShowTab(LayoutTab::Elevation); });
    Look();
    Window().Run([&] { document.SetAction(round.Pick(Steps)); });
    Look();
    TellStep("save");
    Window().Run([&] { document.DoSave(JoinPath(round.folder, "Saved" + GetExtension(Name()))); });
  }

  FileBytes example_;
  std::weak_ptr<DrawingStates> watched_;
};

class Tolvane : public testing::TestWithParam<REGION> {
 protected:
  void Run(void (TolvaneRounds::*work)(Round&), ShortRun rounds) { RunRoundsOf(work, GetParam(), rounds); }
};
INSTANTIATE_TEST_SUITE_P(, Tolvane, EachCountry, NameCountry);

// clang-format off
TEST_P(Tolvane, BuildingFiles) { Run(&TolvaneRounds::DamageBuilding, {.usa = 1}); }
TEST_P(Tolvane, PictureFiles)  { Run(&TolvaneRounds::DamagePicture, {.canada = 5}); }
TEST_P(Tolvane, UserFolder)    { Run(&TolvaneRounds::DamageUserFolder, {.canada = 1}); }
TEST_P(Tolvane, Kills)         { Run(&TolvaneRounds::KillWhileSaving, {.usa = 1}); }
TEST_P(Tolvane, FullDisk)      { Run(&TolvaneRounds::SaveOnFullDisk, {.canada = 1}); }
TEST_P(Tolvane, Events)        { RunRoundsOf(&TolvaneRounds::Work, GetParam(), {.usa = 1}, MessageBoxes::Shown); }
TEST_P(Tolvane, OtherPrograms) { RunRoundsOf(&TolvaneRounds::WorkInOthers, GetParam(), {.canada = 1}, MessageBoxes::Shown); }
// clang-format on

}  // namespace
