#include "memberapp/ui/summary/WSResultsView.h"

#include <algorithm>
#include <utility>

#include "memberapp/document/MemberContent.h"
#include "memberapp/ui/app/DocumentPages.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocument.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/core/AskUser.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/data/Desktop.h"
#include "platform/ui/FileType.h"
#include "platform/ui/Help.h"

namespace {

constexpr struct {
  ResultFile file;
  int ofConcept, ofBeam, ofColumn;
} StatusTexts[] = {{ResultFile::DesignReport, 270, 268, 269},
                   {ResultFile::CheckReport, 389, 271, 271},
                   {ResultFile::Listing, 388, 272, 273}};

void ShowStatusMessage(int text) {
  WSApp::Get().GetMainFrame().SetMessageText(LoadText(text));
}

// The desktop takes .qd, the extension of the results of a plan, for a disk image, unless the installed package has
// described it. Then a copy with the extension .txt is opened.
void OpenInTextEditor(const std::string& path) {
  std::string opened = path;
  if (FileExists(path) && !IsTextForDesktop(path)) {
    opened += ".txt";
    SaveDerivedFile(opened, ReadFile(path));
  }
  if (const std::string failure = OpenDocument(opened); !failure.empty()) TellUser(failure);
}

}  // namespace

WSResultsView::WSResultsView() {
  OnCommand(
      MembrixCommand::OpenAsTextFile, [this] { OnOpenAsTextFile(); },
      [this](CCmdUI& ui) { ui.Enable(!GetDoc().GetResultPath(GetResultFile()).empty()); });
}

bool WSResultsView::OnHelpInfo(int) {
  return ShowHelp(GetDoc().GetDocumentKind() == DocumentKind::Concept ? "groups" : "results");
}

WSDocument& WSResultsView::GetDoc() const {
  return static_cast<WSDocument&>(*GetDocument());
}

ResultFile WSResultsView::GetResultFile() const {
  return static_cast<const WSTextFrame*>(GetParentFrame())->GetResultFile();
}

std::string WSResultsView::GetText() const {
  return GetDoc().GetNotedText(GetResultFile());
}

WFormatSettings WSResultsView::GetFormat() const {
  return GetDoc().GetSettings().format;
}

void WSResultsView::OnOpenAsTextFile() {
  // The file doesn't say that its results are outdated, so the user is told here.
  if (const std::string notice = GetDoc().GetOutdatedNotice(); !notice.empty()) TellUser(notice);
  const std::string path = GetDoc().GetResultPath(GetResultFile());
  // Documents without a name share one file, which each of their runs overwrites. So the text of this document is saved
  // into the file again before it is opened.
  if (GetDoc().GetPathName().empty())
    TellFailures([&] { SaveDerivedFile(path, GetDoc().GetResultText(GetResultFile())); });
  TellFailures([&] { OpenInTextEditor(path); });
}

void WSResultsView::OnUpdate(CView*, int hint, CObject*) {
  const std::string notice = GetDoc().GetOutdatedNotice();
  if (std::exchange(notice_, notice) != notice || hint == MemberHint::Everything || hint == MemberHint::Designed ||
      hint == MemberHint::SettingsChanged)
    UpdateScrollSizes();
  if (hint == MemberHint::Designed) ScrollToPosition({});  // the verdict of a new run is at the top
  GetParentFrame()->UpdateFrameTitle();
}

void WSResultsView::OnActivateView(bool activate, CView*, CView*) {
  // The prompt is shown later, since the main frame first writes a text of its own into the status bar.
  if (activate) Post([this] { ShowPrompt(); });
}

void WSResultsView::ShowPrompt() const {
  if (WSApp::Get().GetMainFrame().MDIGetActive() != GetParentFrame()) return;
  const DocumentKind kind = GetDoc().GetDocumentKind();
  for (const auto& row : StatusTexts)
    if (row.file == GetResultFile())
      ShowStatusMessage(kind == DocumentKind::Concept ? row.ofConcept
                        : kind == DocumentKind::Beam  ? row.ofBeam
                                                      : row.ofColumn);
}

void WSResultsView::OnContextMenu(CPoint screenPoint) {
  GetDoc().ShowContextMenu(screenPoint, true);
}

// Returns the number of lines that the page header replaces: the notice, and the two title lines of a report.
int WSResultsView::CountTitleLines() const {
  const int notice = notice_.empty() ? 0 : 2;
  return notice + (GetResultFile() == ResultFile::VibrationLog ? 0 : std::min(2, CountLines() - notice));
}

PageHeader WSResultsView::MakePrintHeader() const {
  const WSDocument& document = GetDoc();
  PageHeader header = MakePageHeader(document);
  header.caption = document.GetOutdatedNotice();
  if (!document.GetPathName().empty()) header.time = GetTimeOfResults(document.GetResultPath(GetResultFile()));
  return header;
}

bool WSResultsView::OnPreparePrinting(CPrintInfo& info) {
  const WLCompanySettings company = GetDoc().GetSettings().company;
  if (!company.Logo.empty() && LoadLogo(company).IsEmpty()) TellUnreadableLogo(company.Logo);
  info.previewPages = GetFormat().PrintToFit ? 1 : 2;
  return TextView::OnPreparePrinting(info);
}
