#include "layoutapp/ui/app/WLApp.h"

#include "building/bracing/JudgeBracing.h"
#include "common/app/InstalledDocuments.h"
#include "common/app/ui/CodesInForce.h"
#include "common/edition/ProgramVersion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/run/HiddenLayoutRun.h"
#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLDocTemplate.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/app/WStepHelpDlg.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "layoutapp/ui/settings/WLSettingsSheet.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"

namespace {

namespace Address {
enum : int {
  VideosUS = 1596,
  VideosCanada = 1597,
  USStandard = 1510,
  USSupplement = 23018,
  USProvisions = 23015,
  HelpUS = 23016,
  HelpCanada = 23017,
  ChangesUS = 20133,
  ChangesCanada = 20134
};
}

constexpr struct { const char *section = "Building Defaults", *key = "MuteVersionCheck"; } UpdateCheck;

auto ShownIn(bool (*country)()) {
  return [country](CCmdUI& ui) {
    ui.Show(country());
    ui.Enable(ui.visible);
  };
}

}  // namespace

// Returns the program's name for message boxes.
static std::string MakeName(const SuiteBuild& build, ProgramId program) {
  return (program == ProgramId::Pavrel ? "" : "Fendral ") + GetProgramName(program) +
         (build.region == REGION::Canada ? " Canada" : " USA");
}

WLApp::WLApp(const SuiteBuild& build, ProgramId program)
    : OXRWinApp(MakeName(build, program)), build_(build), program_(program) {
  OnCommand(ID_FILE_NEW, [this] { OnFileNew(); });
  OnCommand(ID_FILE_OPEN, [this] { OnFileOpen(); });
  OnCommand(LayoutCommand::OpenBackupBefore, [this] { OpenBackup(LayoutWorkspace::Backup::BeforeRun); });
  OnCommand(LayoutCommand::OpenBackupAfter, [this] { OpenBackup(LayoutWorkspace::Backup::AfterRun); });
  OnCommand(LayoutCommand::StepHelp, [this] { ShowStepHelp(); });
  const auto dialog = [this](int command, LayoutDialog which) {
    OnCommand(
        command, [this, which] { RunLayoutDialog(which, GetDocument()); },
        [this, which](CCmdUI& ui) { ui.Enable(HasLayoutDialog(which) && (GetDocument() || !NeedsBuilding(which))); });
  };
  dialog(LayoutCommand::Settings, LayoutDialog::Settings);
  dialog(LayoutCommand::Products, LayoutDialog::Products);
  dialog(LayoutCommand::Site, LayoutDialog::Site);
  // These commands belong to a building. Without one they are hidden and disabled.
  using namespace LayoutCommand;
  for (const int command :
       {JoistAreas, Beams, Columns, CornerPoints, DesignFraming, FramingResults, AddDeadLoad, AddLiveLoad, AddWindLoad,
        GenerationLog, PickedWalls, WallLine, PictureMenu, LoadMenu, SectionMenu, TargetMenu})
    OnCommand(
        command, [] {},
        [](CCmdUI& ui) {
          ui.Enable(false);
          ui.Show(false);
        });
  AddHelpCommands();
}

WLApp::~WLApp() {
  Exit();
}

WLApp& WLApp::Get() {
  return static_cast<WLApp&>(*CWinApp::Get());
}

WLMainFrame& WLApp::GetMainFrame() const {
  return static_cast<WLMainFrame&>(*GetMainWnd());
}

int WLApp::GetMainMenuId() const {
  switch (::GetProgramId()) {
    case ProgramId::ShearWalls: return LayoutText::FramingTitle;
    case ProgramId::Pavrel: return LayoutText::PavrelTitle;
    case ProgramId::Strutwell: return LayoutText::StrutwellTitle;
    default: return LayoutText::ProgramTitle;
  }
}

// --- start and end ---

bool WLApp::InitInstance() {
  if (!StartProgram(build_)) return false;
  CResources::Program().LoadFolder(FindResource("tolvane"));
  SetHelpFolder(FindResource("tolvane/help"));
  workspace_ = LayoutWorkspace::Start(*this);
  if (!workspace_) return false;
  ChooseStandardFraming(*workspace_, workspace_->settings.buildingDefaults);
  AddDocTemplate(std::make_unique<WLDocTemplate>());

  SetMainFrame(std::make_unique<WLMainFrame>());
  GetMainFrame().LoadFrame(LayoutText::ProgramTitle);  // all programs with these windows have the same menus
  GetMainFrame().ShowAsLastTime();
  if (GetFilesToOpen().empty()) OnFileNew();
  if (!StartupDocuments(/*automated=*/false)) return false;
  if (workspace_->settings.options.stepHelp) ShowStepHelp();
  if (IsForBracedWalls() && !IsCanada()) TellUser(BracingIsCanadian, Severity::Information);
  return true;
}

int WLApp::ExitInstance() {
  stepHelp_.reset();
  return 0;
}

bool WLApp::IsKnownOption(const std::string& word) const {
  return IsHiddenLayoutSwitch(word);
}

std::string WLApp::GetUsage() const {
  return "[FILE]        opens a building\n"
         "-r [-e] FILE  designs a building from the command line, and writes its results and logs; with -e also those\n"
         "              of other design settings";
}

// --- buildings ---

WLDocument* WLApp::GetDocument() const {
  const std::vector<CDocument*> open = CollectDocuments();
  return open.empty() ? nullptr : static_cast<WLDocument*>(open.front());
}

void WLApp::OnFileNew() {
  static_cast<WLDocTemplate&>(*GetDocTemplates().front()).Replace({});
}

CDocument* WLApp::OpenDocumentFile(const std::string& path) {
  return static_cast<WLDocTemplate&>(*GetDocTemplates().front()).Replace(path);
}

void WLApp::OnFileOpen() {
  FileChoice choice{.caption = LoadText(LayoutText::Open),
                    .filters = {GetDocTemplates().front()->kind.filter, "All Files (*)"}};
  choice.folder = GetWorkingFolder();
  if (const std::string path = ChooseFileToOpen(choice, GetMainWnd()); !path.empty()) OpenDocumentFile(path);
}

std::string WLApp::GetWorkingFolder() const {
  const std::string open = GetDocument() ? GetDocument()->GetPathName() : "";
  return ::GetFolder(open.empty() && !GetRecentFiles().empty() ? GetRecentFiles().front() : open);
}

// Opens a backup as an untitled building. If it were saved in place, the next run would overwrite it.
void WLApp::OpenBackup(LayoutWorkspace::Backup which) {
  const std::string path = workspace_->GetBackupPath(which);
  if (!FileExists(path)) return TellUser(LoadText(LayoutText::NoBackup), Severity::Information);
  const std::time_t kept = GetFileTime(path);
  if (GetDocument() && kept < GetDocument()->GetOpeningTime() &&
      AskUser({Format(LoadText(LayoutText::EarlierBackup), FormatPageDate(kept)), Severity::Question,
               Buttons::YesNo}) != Answer::Yes)
    return;
  static_cast<WLDocTemplate&>(*GetDocTemplates().front()).Replace(path, /*visible=*/true, /*asCopy=*/true);
}

void WLApp::ApplySettings() const {
  if (const WLDocument* document = GetDocument())
    document->GetSettings().Apply();
  else
    workspace_->settings.Apply();
}

std::string WLApp::GetFileVersionText() const {
  return GetDocument() ? GetDocument()->GetContent().savedByVersion : std::string();
}

int WLApp::GetUpdateCheckSetting() const {
  return GetProfile().GetInt(UpdateCheck.section, UpdateCheck.key);
}
void WLApp::SetUpdateCheckSetting(int setting) {
  GetProfile().SetInt(UpdateCheck.section, UpdateCheck.key, setting);
  GetProfile().Save();
}

// --- help ---

CodesInForce WLApp::GetCodesInForce() const {
  const LayoutDesignSettings& design =
      GetDocument() ? GetDocument()->GetContent().settings.design : workspace_->settings.design;
  CodesInForce codes;
  if (IsCanada()) {
    codes.o86 = design.o86Edition;
    codes.nbc = design.nbcEdition;
  }
  return codes;
}

void WLApp::ShowStepHelp() {
  if (!stepHelp_) {
    stepHelp_ = std::make_unique<WStepHelpDlg>(GetMainFrame(), *workspace_);
    stepHelp_->Create();
    // Places the help window over the plan. This is done later, when the windows have their sizes.
    GetMainFrame().Post([this] {
      const WLPlanView* plan = GetDocument() ? WLPlanView::Find(*GetDocument()) : nullptr;
      if (plan && stepHelp_) stepHelp_->PlaceIn({plan->GetWindowRect().TopLeft(), plan->GetWindow().visible.Size()});
    });
  }
  stepHelp_->ShowInFront();
}

void WLApp::AddHelpCommands() {
  const auto link = [this](int command, int ofUS, int ofCanada) {
    OnCommand(command, [ofUS, ofCanada] { RunProgram(LoadText(IsCanada() ? ofCanada : ofUS)); });
  };
  OnCommand(LayoutCommand::Help, [] { ShowHelpOnFocus(); });
  OnCommand(LayoutCommand::OnlineHelp, [] { OpenGuide(LoadText(IsCanada() ? Address::HelpCanada : Address::HelpUS)); });
  link(LayoutCommand::VideoTutorials, Address::VideosUS, Address::VideosCanada);
  link(LayoutCommand::ChangeHistory, Address::ChangesUS, Address::ChangesCanada);

  const auto standard = [this](int command, int address) {
    OnCommand(
        command, [address] { RunProgram(LoadText(address)); }, ShownIn(IsUSA));
  };
  standard(LayoutCommand::USStandard, Address::USStandard);
  standard(LayoutCommand::USSupplement, Address::USSupplement);
  standard(LayoutCommand::USProvisions, Address::USProvisions);
  const auto canadian = [this](int command, bool edition2014) {
    OnCommand(
        command,
        [this, edition2014] {
          const std::string text = FindCodePdf(GetInstallation(), false, edition2014);
          text.empty() ? static_cast<void>(ShowHelp("online")) : RunProgram(text);
        },
        ShownIn(IsCanada));
  };
  canadian(LayoutCommand::CanadianStandard2009, false);
  canadian(LayoutCommand::CanadianStandard2014, true);
}
