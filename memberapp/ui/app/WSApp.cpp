#include "memberapp/ui/app/WSApp.h"

#include <map>
#include <new>

#include "common/edition/EditionTable.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/files/HiddenRun.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/data/Desktop.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"

namespace {

template <class Document, class Frame>
std::unique_ptr<CDocTemplate> MakeMemberTemplate(DocumentKind kind, int menu) {
  return std::make_unique<WSDocTemplate>(
      kind, menu, [] { return std::make_unique<Document>(); }, [] { return std::make_unique<Frame>(); });
}

// Keeps a reserve of memory. If memory runs out, the reserve is freed, and the documents are saved
// with it after the failed command has ended.
void WatchMemory() {
  constexpr size_t ReserveBytes = 16 << 20;
  static std::unique_ptr<char[]> reserve;
  reserve = std::make_unique_for_overwrite<char[]>(ReserveBytes);
  std::set_new_handler([] {
    std::set_new_handler(nullptr);
    reserve.reset();
    WSApp::Get().GetMainFrame().Post([] { WSApp::Get().OnOutOfMemory(); });
    throw std::bad_alloc();
  });
}

}  // namespace

WSApp::WSApp(const SuiteBuild& build) : OXRWinApp("Fendral Membrix"), build_(build) {
  AddDocumentCommands();
  AddProjectCommands();
  AddSettingsCommands();
  AddHelpCommands();
  OnCommand(
      MembrixCommand::RunTabwright, [this] { OnRunTabwright(); },
      [](CCmdUI& ui) { ui.Enable(IsStandardEdition() || IsInternalRelease() || GetEdition().databaseEditorAllowed); });
}

WSApp::~WSApp() {
  Exit();
}

WSApp& WSApp::Get() {
  return static_cast<WSApp&>(*CWinApp::Get());
}

WSMainFrame& WSApp::GetMainFrame() const {
  return static_cast<WSMainFrame&>(*GetMainWnd());
}

WSSettings& WSApp::GetSettings() const {
  return workspace_->settings;
}
WDefaultMembers& WSApp::GetDefaultMembers() const {
  return workspace_->defaultMembers;
}

int WSApp::GetMainMenuId() const {
  return MembrixMenu::StartUp;
}

bool WSApp::InitInstance() {
  if (!StartProgram(build_)) return false;
  CResources::Program().LoadFolder(FindResource("membrix"));
  SetHelpFolder(FindResource("membrix/help"));
  workspace_ = MemberWorkspace::Start(*this);
  if (!workspace_) return false;
  currentKind_ = GetSettings().preferences.StartMode;
  AddTemplates();

  SetMainFrame(std::make_unique<WSMainFrame>());
  GetMainFrame().LoadFrame(GetMainMenuId());
  GetMainFrame().ShowAsLastTime();
  const int office = GetEdition().officeChoice;
  WatchMemory();
  if (!StartupDocuments(/*automated=*/GetArguments().size() > 1 && IsDesignSwitch(GetArguments()[0]))) return false;
  if (GetEdition().officeChoice != office) TakeChosenOffice();
  return true;
}

int WSApp::ExitInstance() {
  std::set_new_handler(nullptr);
  if (workspace_) TellFailures([this] { workspace_->SaveFloorLibrary(); });
  return 0;
}

bool WSApp::IsKnownOption(const std::string& word) const {
  return IsDesignSwitch(word);
}

std::string WSApp::GetUsage() const {
  return "[FILE...]          open members, concepts or a project\n"
         "-d FILE            design a beam or column file, and print its report\n"
         "-r FILE            the same, and write the CSV files\n"
         "-x IN.xml OUT.xml  design the member in the file IN.xml, and write the results to OUT.xml";
}

std::vector<std::string> WSApp::GetFilesToOpen() const {
  const std::optional<MembrixCommandLine> command = ParseCommandLine(GetArguments());
  if (command && command->mode == MembrixCommandLine::Switch::Transfer) return {command->file};
  return OXRWinApp::GetFilesToOpen();
}

void WSApp::OnOutOfMemory() {
  bool allSaved = true;
  std::map<DocumentKind, int> counts;
  for (WSDocument* document : GetDocuments()) {
    const DocumentKind kind = document->GetDocumentKind();
    const int number = ++counts[kind];
    const std::string name = "outofmem" + (number > 1 ? std::to_string(number) : "");
    try {
      document->WriteTo(JoinPath(GetFolder(ProgramIni), name).append(GetResultExtension(kind, ResultFile::Document)));
    } catch (const std::exception&) {
      allSaved = false;
    }
  }
  const std::string saved = LoadText(AppText::OutOfMemorySaved) + "\n" + GetFolder(ProgramIni);
  TellUser(allSaved ? saved : LoadText(AppText::NotAllSaved), Severity::Error);
  if (allSaved) CloseAllDocuments();  // if not, OnAppExit asks the user what to do with each document
  OnAppExit();
}

void WSApp::AddTemplates() {
  if (auto concept_ = GetEdition().noConceptMode ? nullptr : MakeConceptTemplate()) AddDocTemplate(std::move(concept_));
  AddDocTemplate(MakeMemberTemplate<WSBeamDoc, WSBeamFrame>(DocumentKind::Beam, MembrixMenu::Beam));
  AddDocTemplate(MakeMemberTemplate<WSColumnDoc, WSColumnFrame>(DocumentKind::Column, MembrixMenu::Column));
}

// Copies telephone, fax and e-mail of the office that the user chose in the welcome box to
// the company settings, which reports show.
void WSApp::TakeChosenOffice() {
  const EditionOffice office = GetChosenOffice();
  GetSettings().company.Address = LoadText(AppText::Telephone) + office.phone;
  GetSettings().company.Phone = office.fax.empty() ? "" : LoadText(AppText::Fax) + office.fax;
  GetSettings().company.Fax = office.email;
}

std::string WSApp::GetFileVersionText() const {
  const WSMemberDoc* document = GetCurrentMemberDocument();
  return document ? document->GetContent().savedByVersion : std::string();
}

void WSApp::FollowMaterials() {
  const MaterialStamps now = workspace_->GetMaterialsNow();
  if (now == workspace_->GetMaterialsRead()) return;
  if (CollectDocuments().empty())
    workspace_->ReloadMaterials();
  else if (std::exchange(toldMaterials_, now) != now)
    TellUser(LoadText(AppText::MaterialsChanged));
}

void WSApp::ShowChangeOfMaterials() {
  const std::vector<WSDocument*> documents = workspace_ ? GetDocuments() : std::vector<WSDocument*>();
  if (documents.empty()) return;
  MaterialStamps now = workspace_->GetMaterialsNow();
  if (std::exchange(shownMaterials_, now) == now) return;
  for (WSDocument* document : documents) {
    const AppliedSettings applied(document->GetSettings());
    for (CView* view : std::vector<CView*>(document->GetViews()))
      if (dynamic_cast<WSTextFrame*>(view->GetParentFrame())) view->OnUpdate(nullptr, MemberHint::PlanChanged, nullptr);
  }
}

void WSApp::OnRunTabwright() {
  const Answer close = CollectDocuments().empty()
                           ? Answer::Yes
                           : AskUser({LoadText(AppText::CloseForTabwright), Severity::Question, Buttons::YesNoCancel});
  if (close == Answer::Cancel || (close == Answer::Yes && !SaveProjectIfModified(false))) return;
  const std::string program = JoinPath(::GetFolder(ProgramPath()), IsCanada() ? "tabwright-canada" : "tabwright");
  if (!::StartProgram(program, {}).empty()) TellUser(LoadText(AppText::NoTabwright));
}
