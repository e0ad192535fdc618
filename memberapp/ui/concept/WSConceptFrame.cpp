#include "memberapp/ui/concept/WSConceptFrame.h"

#include "common/ui/SaveAsDialog.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "memberapp/ui/concept/WSElevationView.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

std::unique_ptr<CDocTemplate> MakeConceptTemplate() {
  return std::make_unique<WSDocTemplate>(
      DocumentKind::Concept, MembrixMenu::Concept, [] { return std::make_unique<WSConceptDoc>(); },
      [] { return std::make_unique<WSConceptFrame>(); }, [] { return std::make_unique<WSConceptView>(); });
}

WSConceptFrame::WSConceptFrame(Kind kind) : kind_(kind) {
  OnCommand(MembrixCommand::SaveAsPdf, [this] {
    if (CommitInput()) AskAndSaveAsPdf(*GetActiveView(), GetPrintedName());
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

// Returns for example: Joist View, Floor 1; or: Elevation View, Gridline A.
std::string WSConceptFrame::GetPrintedName() const {
  const std::string name = GetContentName(GetContent());
  const ConceptContent& content = document_->GetContent();
  if (kind_ == Kind::Elevation) {
    const int gridline = document_->GetElevationView()->GetCurrentGridline();
    if (gridline == NoSlot) return name;
    return Format("%s, %s %s", name, LoadText(PlanText::Gridline), GetGridlineName(content.plan.gridlines[gridline]));
  }
  if (content.view.editMode == PlanEditMode::Reactions) return name;
  return name + ", " + GetLevelName(content.view.currentLevel, content.plan.GetLevelCount());
}

std::string WSConceptFrame::GetJobTitle() const {
  return document_->GetTitleWithoutExtension() + " " + GetPrintedName();
}

std::string WSConceptFrame::GetContentTitle(const CDocument& document) const {
  return MakeFrameTitle(document.GetTitle(), GetContent());
}
