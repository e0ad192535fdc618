#include "connection/app/shell/CKrovelApp.h"

#include <cmath>

#include "common/app/ui/CodesInForce.h"
#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/ProgramVersion.h"
#include "connection/app/shell/BinderoMainFrame.h"
#include "connection/app/shell/SettingsDialogs.h"
#include "connection/app/views/CKrovelChildWnd.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/FontDialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"

namespace {

constexpr int FrameMenu = 8002, DocumentMenu = 8003;

namespace AppText {
enum : int {
  StandardAddress = 6015,
  SupplementAddress = 6016,
  Title = 8002,
  CanadianDocuments = 8003,
  USDocuments = 8013,
  USA = 11291,
  Canada = 11290,
  USDesignCode = 50011,
  USVideos = 61225,
  CanadianVideos = 61226,
  USChanges = 61227,
  CanadianChanges = 61228,
};
}

constexpr const char *General = "General", *OutputFont = "OutputFont", *DrawingFont = "DrawingFont";

std::string MakeProgramTitle() {
  const CustomerOptions& edition = GetEdition();
  const std::string* own = ProgramStrings().Find(edition.connectionTitleStringId);
  const std::string& title = own ? *own : LoadText(AppText::Title);
  const std::string& version = GetProgramVersion().fileVersion;
  if (!edition.titleWithVersion) return title;
  if (edition.titleIsFormat) return Format(title, version);
  return Format("%s %s %s", title, LoadText(IsUSA() ? AppText::USA : AppText::Canada), version);
}

// Reads a font from this section of the profile, where the size is in tenths of a point.
CFont ReadFont(const Profile& profile, const char* section) {
  return {.face = profile.Get(section, "FaceName", "Courier New"),
          .points = std::clamp(profile.GetInt(section, "PtSize", 100), 40, 720) / 10.0,
          .weight = std::clamp(profile.GetInt(section, "Weight", 400), 100, 900),
          .italic = profile.GetInt(section, "Italic") != 0};
}

void WriteFont(Profile& profile, const char* section, const CFont& font) {
  profile.SetInt(section, "Weight", font.weight);
  profile.SetInt(section, "Italic", font.italic);
  profile.Set(section, "FaceName", font.face);
  profile.SetInt(section, "PtSize", static_cast<int>(std::lround(font.points * 10)));
}

}  // namespace

CKrovelApp::CKrovelApp(const SuiteBuild& build) : OXRWinApp("Fendral Bindero"), build_(build) {
  OnCommand(ID_FILE_NEW, [this] { OnFileNew(); });
  OnCommand(ID_FILE_OPEN, [this] { OnFileOpen(); });
  AddSettingsCommands();
  AddHelpCommands();
}

CKrovelApp::~CKrovelApp() {
  Exit();  // closes the documents while the settings that they use still exist
}

int CKrovelApp::GetMainMenuId() const {
  return AppText::Title;
}

// Returns the country whose design code the profile names: 1 for the US, 0 for Canada. It only serves to warn the user
// if the profile is for the other country: the program always designs by the code of its own.
int CKrovelApp::GetIniDesignCode() const {
  const std::optional<std::string> code = GetProfile().Find(General, "DesignCode");
  return code ? *code == LoadText(AppText::USDesignCode) : IsUSA();
}

CodesInForce CKrovelApp::GetCodesInForce() const {
  CodesInForce codes(nullptr);
  if (IsCanada()) {
    codes.o86 = settings_.o86Edition;
    for (const CanadianCodes& known : GetCanadianCodes())
      if (known.inBindero && known.o86 == codes.o86) codes.nbc = known.nbc;
  }
  return codes;
}

std::string CKrovelApp::GetIconPath() const {
  return FindResource("bindero/icons/bindero.svg");
}

int CKrovelApp::GetUpdateCheckSetting() const {
  return GetProfile().GetInt(General, "MuteVerimond");
}

void CKrovelApp::SetUpdateCheckSetting(int setting) {
  WriteSetting(General, "MuteVerimond", setting);
}

// --- the start of the program ---

bool CKrovelApp::InitInstance() {
  if (!StartProgram(build_) || !LoadSettings()) return false;
  CResources::Program().LoadFolder(FindResource("bindero"));
  SetHelpFolder(FindResource("bindero/help"), "Bindero09");
  SetIcon(GetIconPath());

  const DocumentType kind =
      DocumentType::FromText(LoadText(IsUSA() ? AppText::USDocuments : AppText::CanadianDocuments));
  AddDocTemplate(std::make_unique<CKrovelDocTemplate>(
      DocumentMenu, kind, [this] { return std::make_unique<CKrovelDoc>(settings_, appearance_); }));
  SetMainFrame(std::make_unique<BinderoMainFrame>(GetProfile(), appearance_.programTitle));
  GetMainWnd()->LoadFrame(FrameMenu);
  GetMainWnd()->ActivateFrame();
  if (!StartupDocuments(false)) return false;
  if (CollectDocuments().empty()) OnFileNew();
  return true;
}

bool CKrovelApp::LoadSettings() {
  const std::string& programFolder = GetInstallation().programFolder;
  std::optional<ConnectorCatalogue> catalogue =
      ConnectorCatalogue::LoadConnectorTypes(JoinPath(programFolder, "bindero._db"));
  if (!catalogue) return false;
  settings_.catalogue = std::move(*catalogue);
  settings_.LoadSettings(GetProfile(), programFolder);
  settings_.LoadDatabaseLists(Profile(GetIniPath(DatabaseIni)));
  settings_.dataFolder = GetFolder(ProgramIni);
  settings_.databaseFolder = GetFolder(DatabaseIni);
  appearance_ = {MakeProgramTitle(), ReadFont(GetProfile(), OutputFont), ReadFont(GetProfile(), DrawingFont)};
  appearance_.outputFont.face = GetFixedPitchFace(appearance_.outputFont.face);
  return true;
}

// --- commands that open a document: they close the active one first ---

bool CKrovelApp::CloseActiveDocument() {
  CDocument* document = GetMainWnd()->GetActiveDocument();
  return !document || CloseDocument(document);
}

void CKrovelApp::OnFileNew() {
  if (CloseActiveDocument()) OXRWinApp::OnFileNew();
}

void CKrovelApp::OnFileOpen() {
  if (CloseActiveDocument()) OXRWinApp::OnFileOpen();
}

// --- commands that change settings ---

void CKrovelApp::AddSettingsCommands() {
  using namespace BinderoCommand;
  const auto inCanada = [](CCmdUI& ui) {
    ui.Show(IsCanada());
    ui.Enable(IsCanada());
  };
  OnCommand(
      Units, [this] { OnUnits(); }, inCanada);
  OnCommand(
      DesignStandard, [this] { OnDesignStandard(); }, inCanada);
  OnCommand(EditSettings, [this] { RunProgram(settings_.profilePath); });
  OnCommand(ResultsFont, [this] { OnChooseFont(appearance_.outputFont, OutputFont, true); });
  OnCommand(DiagramFont, [this] { OnChooseFont(appearance_.drawingFont, DrawingFont, false); });
  const auto addOption = [this](int command, int option) {
    OnCommand(
        command, [=, this] { ToggleOutputOption(option); },
        [=, this](CCmdUI& ui) { ui.SetCheck(settings_.outputOptions & option); });
  };
  addOption(AdditionalData, ConnectionReportOption::AdditionalData);
  addOption(SteelDesign, ConnectionReportOption::SteelDesign);
}

void CKrovelApp::WriteSetting(const char* section, const char* key, int value) {
  GetProfile().SetInt(section, key, value);
  TellFailures([this] { GetProfile().Save(); });
}

void CKrovelApp::BroadcastSettings() {
  for (CDocument* document : CollectDocuments()) static_cast<CKrovelDoc*>(document)->OnSettingsChanged();
}

void CKrovelApp::OnUnits() {
  if (!CommitInput()) return;  // ends an entry that was typed in the old units
  CUnitDialog dialog(GetMainWnd(), DisplayUnitSystem);
  if (dialog.DoModal() == IDOK && dialog.GetUnits() != DisplayUnitSystem) {
    DisplayUnitSystem = dialog.GetUnits();
    BroadcastSettings();
  }
  WriteSetting(General, "Units", DisplayUnitSystem);
}

void CKrovelApp::OnDesignStandard() {
  if (!CommitInput()) return;
  CO86VersionDialog dialog(GetMainWnd(), settings_.o86Edition);
  if (dialog.DoModal() == IDOK) {
    settings_.o86Edition = dialog.GetYear();
    BroadcastSettings();
  }
  WriteSetting(General, "O86Version", settings_.o86Edition);
}

void CKrovelApp::ToggleOutputOption(int option) {
  if (!CommitInput()) return;
  settings_.outputOptions ^= option;
  WriteSetting("Settings", "OutputOptions", settings_.outputOptions);
  BroadcastSettings();
  for (const int view : {BinderoCommand::Diagram, BinderoCommand::Results}) GetMainWnd()->SendCommand(view);
}

void CKrovelApp::OnChooseFont(CFont& font, const char* section, bool fixedPitchOnly) {
  if (!ChooseFont(font, fixedPitchOnly, GetMainWnd())) return;
  for (CDocument* document : CollectDocuments()) document->UpdateAllViews(nullptr, CKrovelDoc::Appearance);
  WriteFont(GetProfile(), section, font);
  GetProfile().Save();
}

// --- commands that open help pages and websites ---

void CKrovelApp::AddHelpCommands() {
  OnCommand(BinderoCommand::Help, [] { ShowFirstHelpPage(); });
  OnCommand(BinderoCommand::Tips, [] { ShowHelp("details"); });
  OnCommand(BinderoCommand::Welcome, [this] { ShowWelcome(); });
  OnCommand(BinderoCommand::Update, [this] { CheckForUpdate(false); });
  OnCommand(BinderoCommand::VideoTutorials,
            [] { RunProgram(LoadText(IsCanada() ? AppText::CanadianVideos : AppText::USVideos)); });
  OnCommand(BinderoCommand::Changes,
            [] { RunProgram(LoadText(IsCanada() ? AppText::CanadianChanges : AppText::USChanges)); });
  const auto standardIsOnline = [](CCmdUI& ui) {
    ui.Show(IsUSA());
    ui.Enable(IsUSA() && GetEdition().suiteFolders);
  };
  OnCommand(
      BinderoCommand::StandardOnline, [] { RunProgram(LoadText(AppText::StandardAddress)); }, standardIsOnline);
  OnCommand(
      BinderoCommand::Supplement, [] { RunProgram(LoadText(AppText::SupplementAddress)); }, standardIsOnline);
}
