#include "memberapp/ui/app/WSApp.h"

#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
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

}  // namespace

WSApp::WSApp(const SuiteBuild& build) : OXRWinApp("Fendral Membrix"), build_(build) {
  AddDocumentCommands();
  AddProjectCommands();
  AddSettingsCommands();
  AddHelpCommands();
  OnCommand(
      MembrixCommand::RunTabwright, [this] { OnRunTabwright(); },
      [](CCmdUI& ui) { ui.Enable(IsStandardEdition() || IsInternalRelease() || GetCustomer().databaseEditorAllowed); });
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

int WSApp::GetMainMenuId() const {
  return MembrixMenu::StartUp;
}

bool WSApp::InitInstance() {
  if (!StartProgram(build_)) return false;
  CResources::Program().LoadFolder(FindResource("membrix"));
  SetHelpFolder(FindResource("membrix/help"));
  settings_ = {};  // of the country and the edition, which are known only now
  settings_.LoadAllFromProfile(GetProfile());
  settings_.Apply();
  if (!LoadMaterials()) return false;
  currentKind_ = settings_.preferences.StartMode;
  AddTemplates();

  SetMainFrame(std::make_unique<WSMainFrame>());
  GetMainFrame().LoadFrame(GetMainMenuId());
  GetMainFrame().ShowAsLastTime();
  const int office = GetCustomer().officeChoice;
  if (!StartupDocuments(false)) return false;
  if (GetCustomer().officeChoice != office) TakeChosenOffice();
  return true;
}

bool WSApp::LoadMaterials() {
  using enum DatabaseType;
  constexpr DatabaseType lists[] = {Beam, Joist, Column, Wall, SillPlate, Slab, WallSlab};
  GetMaterialData().Clear();
  GetMaterialData().LoadDatabaseList(GetIniPath(DatabaseIni), lists);
  defaultMembers_ = std::make_unique<WDefaultMembers>();
  return true;
}

int WSApp::ExitInstance() {
  return 0;
}

void WSApp::AddTemplates() {
  if (auto concept_ = GetCustomer().noConceptMode ? nullptr : MakeConceptTemplate())
    AddDocTemplate(std::move(concept_));
  AddDocTemplate(MakeMemberTemplate<WSBeamDoc, WSBeamFrame>(DocumentKind::Beam, MembrixMenu::Beam));
  AddDocTemplate(MakeMemberTemplate<WSColumnDoc, WSColumnFrame>(DocumentKind::Column, MembrixMenu::Column));
}

// Reports carry the contacts of the office that the user chose in the welcome box.
void WSApp::TakeChosenOffice() {
  const EditionOffice office = GetChosenOffice();
  settings_.company.Address = LoadText(AppText::Telephone) + office.phone;
  settings_.company.Phone = office.fax.empty() ? "" : LoadText(AppText::Fax) + office.fax;
  settings_.company.Fax = office.email;
}

std::string WSApp::GetFileVersionText() const {
  const WSMemberDoc* document = GetCurrentMemberDocument();
  return document ? document->GetContent().savedByVersion : std::string();
}

void WSApp::OnRunTabwright() {
  const Answer close = CollectDocuments().empty()
                           ? Answer::Yes
                           : AskUser({LoadText(AppText::CloseForTabwright), Severity::Question, Buttons::YesNoCancel});
  if (close == Answer::Cancel || (close == Answer::Yes && !SaveProjectIfModified(false))) return;
  const std::string program = JoinPath(::GetFolder(ProgramPath()), IsCanada() ? "tabwright-canada" : "tabwright");
  if (!::StartProgram(program, {}).empty()) TellUser(LoadText(AppText::NoTabwright));
}
