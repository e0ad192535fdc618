#include "matedit/CTabwrightApp.h"

#include <filesystem>

#include "common/edition/EditionTable.h"
#include "matedit/CAboutDlg.h"
#include "matedit/CMainFrame.h"
#include "matedit/CTabwrightDoc.h"
#include "matedit/CTabwrightView.h"
#include "matedit/DatabaseFiles.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"

CTabwrightApp::CTabwrightApp(const SuiteBuild& build) : OXRWinApp("Fendral Tabwright"), build_(build) {}

CTabwrightApp& CTabwrightApp::Get() {
  return static_cast<CTabwrightApp&>(*CWinApp::Get());
}

const std::string& CTabwrightApp::GetListTitle() const {
  return LoadText(EqualNoCase(GetFileName(GetIniPath(ProgramIni)), LoadText(238)) ? 180 : 220);
}

bool CTabwrightApp::InitInstance() {
  constexpr int helpCommand = 57666;
  if (!StartProgram(build_)) return false;
  CResources::Program().LoadFolder(FindResource("tabwright"));
  SetHelpFolder(FindResource("tabwright/help"));
  OnCommand(helpCommand, [] { ShowFirstHelpPage(); });

  // Databases are metric in both countries, but values are shown in the units of the country.
  StoredUnitSystem = Metric;
  Formats.LengthScale = Scale::Millimetre;

  lists_ = std::make_unique<DatabaseLists>(GetProfile().GetPath(), GetFolder(ProgramIni));
  standardMaintenance_ = IsMaintenanceAskedFor();
  AddDocTemplate(MakeDocTemplate<CSingleDocTemplate, CTabwrightDoc, CMainFrame, CTabwrightView>(2, {}));
  OnFileNew();
  std::string unreadable;
  for (const std::string& file : lists_->GetUnreadableFiles()) unreadable += file + "\n";
  if (!unreadable.empty()) TellUser(FormatNumbered(LoadText(DatabaseText::ListedButUnreadable), unreadable));
  if (GetArguments().size() == 1 && !IsMaintenanceWord(GetArguments()[0])) {
    const std::string path = std::filesystem::absolute(GetArguments()[0]).string();
    static_cast<CTabwrightView&>(*GetMainWnd()->GetActiveView()).OpenFile(path);
  }
  return true;
}

bool CTabwrightApp::IsMaintenanceWord(const std::string& argument) const {
  const std::string& word = GetEditionRow(GetEdition().edition).switchText;
  return IsStandardEdition() && !word.empty() && EqualNoCase(argument, word);
}

bool CTabwrightApp::IsMaintenanceAskedFor() const {
  const bool asked = GetArguments().size() == 1 && IsMaintenanceWord(GetArguments()[0]);
  return asked || (IsStandardEdition() && GetEdition().standardMaintenance);
}

void CTabwrightApp::OnAppAbout() {
  CAboutDlg(GetMainWnd()).DoModal();
}
