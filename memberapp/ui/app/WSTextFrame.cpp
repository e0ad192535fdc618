#include "memberapp/ui/app/WSTextFrame.h"

#include "common/ui/SaveAsDialog.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/StringTable.h"
#include "platform/ui/View.h"

namespace {

int TitleViewOf(ResultFile file, DocumentKind kind) {
  const bool isConcept = kind == DocumentKind::Concept;
  switch (file) {
    case ResultFile::DesignReport: return TitleView::DesignResults;
    case ResultFile::CheckReport: return isConcept ? TitleView::ResultsByMember : TitleView::DesignCheck;
    case ResultFile::Listing: return isConcept ? TitleView::MaterialsList : TitleView::Analysis;
    case ResultFile::DiagramData:
      return kind == DocumentKind::Column ? TitleView::ColumnDiagrams : TitleView::BeamDiagrams;
    default: return TitleView::DetailedCalculations;
  }
}

}  // namespace

WSTextFrame::WSTextFrame(ResultFile file) : file_(file) {
  OnCommand(MembrixCommand::SaveAsPdf, [this] {
    CView& view = *GetActiveView();
    AskAndSaveAsPdf(view, GetContentName(GetContent(*view.GetDocument())));
  });
}

WSTextFrame& WSTextFrame::LoadTextFrame(WSDocument& document, ResultFile file,
                                        std::function<std::unique_ptr<CView>()> makeView,
                                        std::unique_ptr<CDialogBar> bar) {
  auto& frame = static_cast<WSTextFrame&>(WSApp::Get().GetMainFrame().AddChild(
      std::make_unique<WSTextFrame>(file), {&document, std::move(makeView)}, document.GetDocTemplate()->resource));
  if (bar) frame.bar_ = &frame.AddDialogBar(std::move(bar));
  frame.InitialUpdateFrame();
  return frame;
}

FrameContent WSTextFrame::GetContent(const CDocument& document) const {
  const DocumentKind kind = static_cast<const WSDocument&>(document).GetDocumentKind();
  const auto* member = dynamic_cast<const WSMemberDoc*>(&document);
  return {TitleViewOf(file_, kind), kind, member ? member->GetTitleMember() : 0};
}

std::string WSTextFrame::GetJobTitle() const {
  const CDocument& document = *GetActiveView()->GetDocument();
  return MakeJobTitle(document.GetTitleWithoutExtension(), GetContent(document));
}

// Returns the title of the frame: the name of the result file. If the document has no path yet, the file has a name
// that the user doesn't know. The title of the document is shown instead.
std::string WSTextFrame::GetContentTitle(const CDocument& document) const {
  const std::string path =
      document.GetPathName().empty() ? "" : static_cast<const WSDocument&>(document).GetResultPath(file_);
  const auto* member = dynamic_cast<const WSMemberDoc*>(&document);
  const bool empty = member && !member->GetResults().IsAvailable(file_);
  const bool current = empty || static_cast<const WSDocument&>(document).GetOutdatedNotice().empty();
  return MakeFrameTitle(path.empty() ? document.GetTitle() : path, GetContent(document)) +
         (current ? "" : " - " + LoadText(DocumentText::Outdated));
}
