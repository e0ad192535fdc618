#include "memberapp/ui/concept/WSConceptFrame.h"

#include "common/ui/SaveAsDialog.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "memberapp/ui/concept/WSElevationView.h"

std::unique_ptr<CDocTemplate> MakeConceptTemplate() {
  return std::make_unique<WSDocTemplate>(
      DocumentKind::Concept, MembrixMenu::Concept, [] { return std::make_unique<WSConceptDoc>(); },
      [] { return std::make_unique<WSConceptFrame>(); }, [] { return std::make_unique<WSConceptView>(); });
}

WSConceptFrame::WSConceptFrame(Kind kind) : kind_(kind) {
  OnCommand(MembrixCommand::SaveAsPdf, [this] {
    if (CommitInput()) AskAndSaveAsPdf(*GetActiveView(), GetContentName(GetContent()));
  });
}

void WSConceptFrame::LoadElevationFrame(WSConceptDoc& document) {
  const CreateContext context{&document, [] { return std::make_unique<WSElevationView>(); }};
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  main.AddChild(std::make_unique<WSConceptFrame>(Kind::Elevation), context, MembrixMenu::Concept).InitialUpdateFrame();
}

bool WSConceptFrame::OnCreateClient(const CreateContext& context) {
  document_ = static_cast<WSConceptDoc*>(context.document);
  return CMDIChildWnd::OnCreateClient(context);
}

bool WSConceptFrame::OnClose() {
  return kind_ == Kind::Elevation || document_->SaveModified();
}

void WSConceptFrame::DestroyFrame() {
  if (kind_ == Kind::Plan) {
    document_->CloseResultFrames();
    if (const WSElevationView* elevation = document_->GetElevationView()) elevation->GetParentFrame()->CloseWindow();
  }
  CMDIChildWnd::DestroyFrame();
}

FrameContent WSConceptFrame::GetContent() const {
  const PlanEditMode mode = document_->GetContent().view.editMode;
  return {kind_ == Kind::Elevation ? int(TitleView::Elevation) : GetPlanMode(mode).titleView, DocumentKind::Concept};
}

std::string WSConceptFrame::GetContentTitle(const CDocument& document) const {
  return MakeFrameTitle(document.GetTitle(), GetContent());
}
