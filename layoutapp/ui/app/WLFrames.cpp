#include "layoutapp/ui/app/WLFrames.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/drawing/ShownElevation.h"
#include "layoutapp/editor/LevelFields.h"
#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/input/LayoutInputView.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Help.h"
#include "platform/ui/View.h"

namespace {

struct TabRow {
  LayoutTab tab;
  const char* title;  // appears behind the title of the document
  const char* help;
};
constexpr TabRow Tabs[] = {
    {LayoutTab::Plan, "Plan View: ", ""},
    {LayoutTab::Elevation, "Elevation View", "elevation"},
    {LayoutTab::Results, "Results", "results"},
    {LayoutTab::GenerationLog, "Load Generation Details", "logs"},
    {LayoutTab::WindLog, "Wind Load Generation Details", "logs"},
    {LayoutTab::SeismicLog, "Seismic Load Generation Details", "logs"},
    {LayoutTab::TorsionLog, "Torsional Analysis Details", "logs"},
    {LayoutTab::WallDesignLog, "Shearwall Design Details", "logs"},
    {LayoutTab::Framing, "Member Results", "results"},
};

struct ActionRow {
  LayoutAction action;
  const char* title;
  const char* help;
  const char* pavrelTitle = nullptr;  // title in Pavrel; null: the same as `title`
};
constexpr ActionRow Actions[] = {
    {LayoutAction::Import, "CAD Import", "import"},
    {LayoutAction::Blocks, "Structure", "blocks", "Block and Level Input"},
    {LayoutAction::Walls, "Walls", "walls", "Wall Input"},
    {LayoutAction::JoistAreas, "Floors", "blocks"},
    {LayoutAction::Openings, "Openings", "openings", "Opening Input"},
    {LayoutAction::Roofs, "Roof Blocks", "roofs", "Roof Input"},
    {LayoutAction::Generation, "Generate Loads", "generation", "Building Elements"},
    {LayoutAction::Loads, "Loads and Forces", "loads", "Mass Element Input"},
    {LayoutAction::Beams, "Beams", "blocks"},
    {LayoutAction::Columns, "Columns", "blocks"},
};

const TabRow& Describe(LayoutTab tab) {
  return *std::ranges::find(Tabs, tab, &TabRow::tab);
}
const ActionRow& Describe(LayoutAction action) {
  const auto* row = std::ranges::find(Actions, action, &ActionRow::action);
  return row == std::end(Actions) ? Actions[1] : *row;
}

const char* GetTitle(LayoutAction action) {
  const ActionRow& row = Describe(action);
  if (IsForBracedWalls() && action == LayoutAction::Walls) return "Strutwell";
  return IsPavrel() && row.pavrelTitle ? row.pavrelTitle : row.title;
}

// Returns for example: , Line A, Levels 1 to 2.
std::string DescribeElevation(WLDocument& document) {
  const LayoutSettings settings = document.GetSettings();
  const ShownElevation shown = FindElevation({.content = document.GetContent(),
                                              .selection = document.GetEditor().GetSelection(),
                                              .options = settings.options,
                                              .view = document.GetView()});
  const std::string line =
      shown.line < 0 ? "" : Format(", Line %s", document.GetContent().structure.lines[shown.line].name);
  return line + (shown.IsOfOneLevel() ? Format(", Level %d", shown.firstLevel)
                                      : Format(", Levels %d to %d", shown.firstLevel, shown.lastLevel));
}

}  // namespace

WLFrame::WLFrame(LayoutTab tab) : tab_(tab) {}

void WLFrame::Open(WLDocument& document, LayoutTab tab) {
  std::shared_ptr<std::unique_ptr<CView>> view = std::make_shared<std::unique_ptr<CView>>(MakeLayoutView(tab));
  if (!*view) return;
  const CreateContext context{&document, [view] { return std::move(*view); }};
  WLApp::Get()
      .GetMainFrame()
      .AddChild(std::unique_ptr<CMDIChildWnd>(new WLFrame(tab)), context, LayoutText::ProgramTitle)
      .InitialUpdateFrame();
}

bool WLFrame::OnCreateClient(const CreateContext& context) {
  document_ = static_cast<WLDocument*>(context.document);
  return CMDIChildWnd::OnCreateClient(context);
}

std::string WLFrame::GetContentTitle(const CDocument& document) const {
  const std::string& title = document.GetTitle();
  const bool isDrawing = tab_ == LayoutTab::Plan || tab_ == LayoutTab::Elevation;
  const std::string untitled = IsPavrel() ? "Pavrel" : "Walls";
  return (isDrawing && title == LoadText(LayoutText::Untitled) ? untitled : title) + " - " + GetTabTitle();
}

std::string WLFrame::GetJobTitle() const {
  const std::string title = document_->GetTitleWithoutExtension() + " " + ReplaceAll(GetTabTitle(), ":", "");
  if (tab_ == LayoutTab::Plan) return title + ", " + DescribeShownLevel(document_->GetContent());
  return tab_ == LayoutTab::Elevation ? title + DescribeElevation(*document_) : title;
}

std::string WLFrame::GetTabTitle() const {
  const std::string title = Describe(tab_).title;
  return tab_ == LayoutTab::Plan ? title + GetTitle(document_->GetContent().action) : title;
}

bool WLFrame::OnHelpInfo(int) {
  return ShowHelp(tab_ == LayoutTab::Plan ? Describe(document_->GetContent().action).help : Describe(tab_).help);
}

bool WLFrame::OnClose() {
  if (document_->GetView().tab == tab_) document_->ShowTab(LayoutTab::Plan);
  return CMDIChildWnd::OnClose();
}

// --- the plan ---

WLPlanFrame* WLPlanFrame::Find(const WLDocument& document) {
  for (const CView* view : document.GetViews())
    if (auto* frame = dynamic_cast<WLPlanFrame*>(view->GetParentFrame())) return frame;
  return nullptr;
}

bool WLPlanFrame::OnCreateClient(const CreateContext& context) {
  document_ = static_cast<WLDocument*>(context.document);
  splitter_ = &CSplitterWnd::CreateStatic(*this, 1, 2);
  std::unique_ptr<CView> plan = MakeLayoutView(LayoutTab::Plan);
  splitter_->SetView(0, 0, plan ? std::move(plan) : std::make_unique<CView>(), document_);
  FollowAction();
  return true;
}

void WLPlanFrame::FollowAction() {
  const LayoutAction action = document_->GetContent().action;
  const bool wanted = document_->GetView().inputForm && HasInputForm(action), isNew = wanted && form_ != action;
  if (isNew) {
    const auto* former = form_ ? dynamic_cast<LayoutInputView*>(splitter_->GetView(0, 1)) : nullptr;
    if (former) formerForms_[*form_] = {former->GetChoices(), former->EditsLibrary()};
    CView& view = splitter_->SetView(0, 1, MakeInputForm(action), document_);
    auto* form = dynamic_cast<LayoutInputView*>(&view);
    const std::any choices = formerForms_[action].choices;
    formerForms_.erase(action);
    if (form && choices.has_value()) form->SetChoices(choices);
    view.OnInitialUpdate();
    form_ = action;
  }
  if (std::exchange(formShown_, wanted) != wanted || isNew) {
    if (wanted)
      splitter_->FitColumn(1);
    else
      splitter_->SetColumnWidth(1, 0);
  }
  if (!wanted) SetActiveView(splitter_->GetView(0, 0));  // print and zoom commands need an active view
  UpdateFrameTitle();
}

bool WLPlanFrame::MayDesign() {
  constexpr int StandardNotSaved = 62169;
  if (HasUnsavedStandards() &&
      AskUser({LoadText(StandardNotSaved), Severity::Warning, Buttons::OkCancel}) != Answer::Ok)
    return false;
  auto* form = form_ && formShown_ ? dynamic_cast<LayoutInputView*>(splitter_->GetView(0, 1)) : nullptr;
  return !form || form->MayDesign();
}

bool WLPlanFrame::IsLibraryEdited() const {
  const auto* form = form_ && formShown_ ? dynamic_cast<const LayoutInputView*>(splitter_->GetView(0, 1)) : nullptr;
  return form && form->EditsLibrary();
}

bool WLPlanFrame::HasUnsavedStandards() const {
  const auto* form = form_ ? dynamic_cast<const LayoutInputView*>(splitter_->GetView(0, 1)) : nullptr;
  return (form && form->EditsLibrary()) ||
         std::ranges::any_of(formerForms_, [](const auto& former) { return former.second.editsLibrary; });
}

bool WLPlanFrame::OnClose() {
  return document_->SaveModified();
}

// Closes the plan, and with it the document and all its other frames.
void WLPlanFrame::DestroyFrame() {
  const std::vector<CView*> views = document_->GetViews();
  for (const CView* view : views)
    if (CFrameWnd* frame = view->GetParentFrame(); frame && frame != this) frame->CloseWindow();
  CMDIChildWnd::DestroyFrame();
}
