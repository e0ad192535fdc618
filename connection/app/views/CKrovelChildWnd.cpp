#include "connection/app/views/CKrovelChildWnd.h"

#include "connection/app/hosting/BinderoMessages.h"
#include "connection/app/views/CKrovelDoc.h"
#include "connection/app/views/CMaterialView.h"
#include "connection/app/views/ChoiceViews.h"
#include "connection/app/views/ConnectionTree.h"
#include "connection/app/views/OutputViews.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/data/Desktop.h"
#include "platform/ui/App.h"

namespace {

constexpr int TreeWidth = 270;        // width of the pane with the tree, in pixels
constexpr int FirstViewTitle = 6000;  // the title of view n is the text with the number 6000 + n
constexpr int InputWillBeLost = 50020, ResultsAreReplaced = 61230;

std::unique_ptr<CView> MakeView(ViewNumber number) {
  switch (number) {
    case ViewNumber::Materials: return std::make_unique<CMaterialView>();
    case ViewNumber::Diagram: return std::make_unique<CDesignView>();
    case ViewNumber::Results: return std::make_unique<CResultsView>();
    case ViewNumber::Method: return std::make_unique<CMethodView>();
    case ViewNumber::Geometry: break;
  }
  return std::make_unique<CGeneralView>();
}

bool ShowsDesign(ViewNumber number) {
  return number == ViewNumber::Diagram || number == ViewNumber::Results;
}

const std::string& GetViewTitle(ViewNumber number) {
  return LoadText(FirstViewTitle + static_cast<int>(number));
}

bool ConfirmLoss() {
  return AskUser({.text = LoadText(InputWillBeLost),
                  .severity = Severity::Question,
                  .buttons = Buttons::YesNo,
                  .caption = LoadText(BinderoMessage::WarningCaption),
                  .losesInput = true}) == Answer::Yes;
}

}  // namespace

CKrovelChildWnd::CKrovelChildWnd() {
  using Self = CKrovelChildWnd;
  OnCommand(
      BinderoCommand::Geometry, [this] { ShowTreePane(!treeShown_); },
      [this](CCmdUI& ui) {
        ui.Enable(viewNumber_ == ViewNumber::Materials);
        ui.SetCheck(ui.enabled && treeShown_);
      });
  AddViewCommand(BinderoCommand::Method, ViewNumber::Method, &Self::HasMethods);
  AddViewCommand(BinderoCommand::Details, ViewNumber::Materials, &Self::HasConnector);
  AddViewCommand(BinderoCommand::Diagram, ViewNumber::Diagram, &Self::MayHaveDesign);
  AddViewCommand(BinderoCommand::Results, ViewNumber::Results, &Self::MayHaveDesign);
  OnCommand(BinderoCommand::Accept, &Self::OnAccept, &Self::IsDesignReady);
  OnCommand(BinderoCommand::EditResults, &Self::OnEditResults, &Self::IsDesignReady);
  OnCommand(BinderoCommand::ExportDXF, &Self::OnExportDXF, &Self::CanExportDXF);
  AddPrintCommands();
}

void CKrovelChildWnd::AddViewCommand(int command, ViewNumber number, bool (CKrovelChildWnd::*offered)() const) {
  OnCommand(
      command, [=, this] { ShowView(number); },
      [=, this](CCmdUI& ui) {
        ui.Enable((this->*offered)());
        ui.SetCheck(viewNumber_ == number);
      });
}

void CKrovelChildWnd::AddPrintCommands() {
  const auto printable = [this](CCmdUI& ui) { ui.Enable(ShowsDesign(viewNumber_) && IsDesignReady()); };
  OnCommand(
      ID_FILE_PRINT, [this] { PrintView(GetRightView()); }, printable);
  OnCommand(
      ID_FILE_PRINT_PREVIEW, [this] { PreviewView(GetRightView()); }, printable);
  OnCommand(
      BinderoCommand::SaveAsPdf, [this] { OnSaveAsPdf(); }, printable);
}

CKrovelChildWnd& CKrovelChildWnd::Of(const CView& view) {
  return static_cast<CKrovelChildWnd&>(*view.GetParentFrame());
}

CKrovelDoc& CKrovelChildWnd::GetDoc() const {
  return CKrovelDoc::Of(GetTreeView());
}

ConnectionTree& CKrovelChildWnd::GetTreeView() const {
  return static_cast<ConnectionTree&>(*splitter_->GetView(0, 0));
}

std::vector<CKrovelChildWnd*> CKrovelChildWnd::GetFramesOfDocument() const {
  std::vector<CKrovelChildWnd*> frames;
  for (const CView* view : GetDoc().GetViews())
    if (dynamic_cast<const ConnectionTree*>(view)) frames.push_back(&Of(*view));
  return frames;
}

// Creates the tree in the left pane. The right pane stays empty until it is known which view the frame shows.
bool CKrovelChildWnd::OnCreateClient(const CreateContext& context) {
  splitter_ = &CSplitterWnd::CreateStatic(*this, 1, 2);
  splitter_->SetView(0, 0, context.makeView(), context.document);
  return true;
}

void CKrovelChildWnd::UpdateFrameTitle() {
  CMDIChildWnd::UpdateFrameTitle();
  if (const CDocument* document = GetActiveDocument())
    SetWindowText(GetViewTitle(viewNumber_) + " :: " + document->GetTitle() + "[*]");
}

void CKrovelChildWnd::ShowTreePane(bool show) {
  treeShown_ = show;
  splitter_->SetColumnWidth(0, show ? TreeWidth : 0);
}

void CKrovelChildWnd::ReplaceView(ViewNumber number) {
  const bool keepsFocus =
      number != ViewNumber::Materials && treeShown_ && splitter_->GetView(0, 1) && GetTreeView().HasFocus();
  viewNumber_ = number;
  CView& view = splitter_->SetView(0, 1, MakeView(number), &GetDoc());
  ShowTreePane(!HasConnector());
  view.OnInitialUpdate();
  UpdateFrameTitle();
  if (keepsFocus) return;
  SetActiveView(&view);
  view.SetFocus();
}

void CKrovelChildWnd::ShowChoice() {
  GetTreeView().ShowSelection();
  ReplaceView(HasConnector() ? ViewNumber::Materials : HasMethods() ? ViewNumber::Method : ViewNumber::Geometry);
}

void CKrovelChildWnd::ApplySelection(const ConnectionChoice& selected) {
  CKrovelDoc& document = GetDoc();
  const ConnectionChoice choice = document.GetCatalogue().Complete(selected);
  if (!CommitInput() || (document.GetDesign().WouldLoseInput(choice) && !ConfirmLoss()))
    return GetTreeView().ShowSelection();
  for (CKrovelChildWnd* frame : GetFramesOfDocument())
    if (frame != this) frame->DestroyFrame();
  document.Choose(choice);
  ShowChoice();
}

void CKrovelChildWnd::ShowView(ViewNumber number) {
  if (!CommitInput()) return;
  CKrovelDoc& document = GetDoc();
  document.UpdateDesign();
  // Without a design, the view Materials opens instead, since it shows why there is none.
  if (ShowsDesign(number) && !IsDesignReady()) number = ViewNumber::Materials;
  for (CKrovelChildWnd* frame : GetFramesOfDocument())
    if (frame->viewNumber_ == number) return frame->ActivateFrame();

  auto& frame = static_cast<CKrovelChildWnd&>(*document.GetDocTemplate()->CreateNewFrame(document));
  frame.GetTreeView().OnInitialUpdate();
  frame.ReplaceView(number);
  frame.ActivateFrame();
}

bool CKrovelChildWnd::HasMethods() const {
  return !GetDoc().GetDesign().GetHost().GetUsableConnectors().empty();
}

bool CKrovelChildWnd::HasConnector() const {
  return GetDoc().GetDesign().GetConnector();
}

bool CKrovelChildWnd::IsDesignReady() const {
  return GetDoc().GetDesign().IsDesigned();
}

// True if there is a design, or may soon be one: a text that is being typed may complete the input, and changed details
// may be accepted where the last ones were refused.
bool CKrovelChildWnd::MayHaveDesign() const {
  const auto* input = dynamic_cast<const CMaterialView*>(splitter_->GetView(0, 1));
  return IsDesignReady() || GetDoc().GetDesign().HasNewDetails() || (input && input->HasTypedEntry());
}

bool CKrovelChildWnd::CanExportDXF() const {
  const ConnectionDesign& design = GetDoc().GetDesign();
  const ConnectionChoice& choice = design.GetChoice();
  return IsDesignReady() && choice.menuIndex == 0 && choice.subMenuIndex == 0 && design.GetConnector()->CanWriteDXF();
}

void CKrovelChildWnd::OnAccept() {
  if (!CommitInput()) return;
  GetDoc().AcceptDesign();
  ShowView(ViewNumber::Materials);
}

void CKrovelChildWnd::OnExportDXF() {
  if (!CommitInput()) return;
  GetDoc().UpdateDesign();
  if (IsDesignReady()) TellUser(GetDoc().ExportDXF(), Severity::Information);
}

void CKrovelChildWnd::OnEditResults() {
  if (!CommitInput()) return;
  ConnectionDesign& design = GetDoc().GetDesign();
  if (!GetDoc().WritesResultsBeside()) design.MarkOutOfDate();
  GetDoc().UpdateDesign();
  if (!IsDesignReady()) return;
  if (!std::exchange(toldOfReplacement_, true)) TellUser(LoadText(ResultsAreReplaced), Severity::Information);
  if (const std::string failure = OpenDocument(design.GetResultsPath()); !failure.empty()) TellUser(failure);
}

std::string CKrovelChildWnd::GetJobTitle() const {
  return GetDoc().GetTitleWithoutExtension() + " " + GetViewTitle(viewNumber_);
}

void CKrovelChildWnd::OnSaveAsPdf() {
  FileChoice choice{.caption = "Save as PDF",
                    .folder = GetFolder(GetDoc().GetPathName()),
                    .name = GetJobTitle() + ".pdf",
                    .filters = {"PDF files (*.pdf)"}};
  if (const std::string path = ChooseFileToSave(choice, this); !path.empty()) SaveViewAsPdf(GetRightView(), path);
}

CKrovelDocTemplate::CKrovelDocTemplate(int resource, DocumentType kind, MakeDocument document)
    : CMultiDocTemplate(
          resource, std::move(kind), std::move(document), [] { return std::make_unique<CKrovelChildWnd>(); },
          [] { return std::make_unique<ConnectionTree>(); }) {}

CDocument* CKrovelDocTemplate::OpenDocumentFile(const std::string& path, bool visible) {
  if (!CommitInput()) return nullptr;  // ends an entry in the old units, as the file may change the units
  CDocument* document = CMultiDocTemplate::OpenDocumentFile(path, visible);
  if (document) CKrovelChildWnd::Of(*document->GetViews().front()).ShowChoice();
  return document;
}
