// The commands of the concept document, its elevation window and its context menu.
#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/WSConceptFrame.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "memberapp/ui/concept/WSElevationView.h"
#include "memberapp/ui/concept/WSGroupsDialog.h"
#include "memberapp/ui/concept/WSLevelsDlg.h"
#include "memberapp/ui/settings/SettingsDraft.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Menu.h"

namespace {

constexpr struct {
  ResultFile file;
  int command, text;
} Reports[] = {{ResultFile::DesignReport, ConceptCommand::ResultsByGroup, PlanText::ResultsByGroup},
               {ResultFile::CheckReport, ConceptCommand::ResultsByMember, PlanText::ResultsByMember},
               {ResultFile::Listing, ConceptCommand::MaterialsList, PlanText::MaterialsList}};

}  // namespace

void WSConceptDoc::AddCommands() {
  for (const PlanModeRow& row : GetPlanModes())
    OnCommand(
        row.command, [this, mode = row.mode] { SetEditMode(mode); },
        [this, mode = row.mode](CCmdUI& ui) {
          ui.Enable(mode == PlanEditMode::Reactions ? HasReactions() : HasWhatModeNeeds(content_.plan, mode));
          ui.SetRadio(editor_.GetMode() == mode && GetPlanView() && GetPlanView()->IsInFront());
        });
  for (const auto& report : Reports)
    OnCommand(
        report.command, [this, report] { ShowResultFrame(report.file); },
        [this, report](CCmdUI& ui) { ui.Enable(results_.IsAvailable(report.file)); });
  OnCommand(
      MembrixCommand::Run, [this] { OnRun(); }, [this](CCmdUI& ui) { ui.Enable(CanRunConcept(content_)); });
  OnCommand(
      ConceptCommand::ElevationView, [this] { ShowElevationView(); },
      [this](CCmdUI& ui) {
        ui.Enable(GetElevationView() || !content_.plan.gridlines.IsEmpty());
        ui.SetRadio(GetElevationView() && GetElevationView()->IsInFront());
      });
  OnCommand(
      ConceptCommand::Tile, [this] { TilePlanAndElevation(); },
      [this](CCmdUI& ui) { ui.Enable(GetElevationView() != nullptr); });
  OnCommand(ConceptCommand::Levels, [this] {
    if (CommitInput()) WSLevelsDlg(*this).DoModal();
  });
  OnCommand(
      ConceptCommand::DesignGroups,
      [this] {
        if (CommitInput()) WSGroupsDialog(*this).DoModal();
      },
      [this](CCmdUI& ui) { ui.Enable(editor_.GetGroupToEdit() != NoSlot); });
  OnCommand(ConceptCommand::ViewOptions, [] { WSApp::Get().EditSettings(SettingsPage::View); });
  OnCommand(MembrixCommand::BeamMode, [this] { TransferTo(DocumentKind::Beam); });
  OnCommand(MembrixCommand::ColumnMode, [this] { TransferTo(DocumentKind::Column); });
  OnCommand(ConceptCommand::SwitchModes, &WSConceptDoc::SwitchModes);
}

// --- The window with the elevation along a gridline ---

// Asks the user to select a gridline first, if none is selected. Returns false if the section can be shown now.
bool WSConceptDoc::AskToChooseGridline() {
  if (editor_.GetSelectedGridline() != NoSlot) return false;
  const int question = editor_.GetMode() == PlanEditMode::Grid ? PlanText::AskSelectGridline : PlanText::AskGoToGrid;
  const Answer answer = AskUser({LoadText(question), Severity::Question, Buttons::YesNoCancel});
  if (answer == Answer::Yes) SetEditMode(PlanEditMode::Grid);
  return answer != Answer::No;
}

void WSConceptDoc::ShowElevationView() {
  if (!CommitInput()) return;
  const WSElevationView* view = GetElevationView();
  if (view && view->GetCurrentGridline() != NoSlot) {
    view->GetParentFrame()->ActivateFrame();
  } else if (view) {
    SetEditMode(PlanEditMode::Grid);
    TellUser(LoadText(PlanText::GridlineGone));
  } else if (!AskToChooseGridline()) {
    WSConceptFrame::LoadElevationFrame(*this);
  }
}

// Tiles the plan and the elevation. Reports are closed, since they would take up some of
// the room; their commands open them again.
void WSConceptDoc::TilePlanAndElevation() {
  if (GetElevationView()->IsInFront()) SetEditMode(PlanEditMode::Grid);
  CloseResultFrames();
  WSApp::Get().GetMainFrame().MDITile(/*horizontally=*/true);
}

// --- The context menu of the plan and of the elevation ---

void WSConceptDoc::ShowContextMenu(CPoint screenPoint, bool withTextOption) {
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  std::vector<MenuEntry> entries;
  const auto add = [&](int command, int text) {
    entries.push_back({command, LoadText(text), main.QueryCommand(command).enabled});
  };
  const bool plan = GetPlanView()->IsInFront(), elevation = GetElevationView() && GetElevationView()->IsInFront();
  add(ID_FILE_SAVE, AppText::Save);
  add(ID_FILE_PRINT, AppText::Print);
  add(ID_FILE_PRINT_PREVIEW, AppText::PrintPreview);
  entries.emplace_back();
  if (!plan || editor_.GetMode() != PlanEditMode::Reactions)
    add(ConceptCommand::ReactionsAtBase, PlanText::ReactionsAtBase);
  for (const auto& report : Reports)
    if (FindResultFrame(report.file) != main.MDIGetActive()) add(report.command, report.text);
  if (withTextOption) add(MembrixCommand::OpenAsTextFile, AppText::OpenAsTextFile);
  if (plan || elevation) {
    entries.emplace_back();
    add(ConceptCommand::Tile, plan ? PlanText::TileWithElevation : PlanText::TileWithPlan);
    add(ConceptCommand::ViewOptions, PlanText::ViewOptions);
    entries.emplace_back();
  }
  if (plan) {
    add(ConceptCommand::LevelUp, PlanText::LevelUp);
    add(ConceptCommand::LevelDown, PlanText::LevelDown);
  } else if (elevation) {
    add(ConceptCommand::NextGridline, PlanText::NextGridline);
    add(ConceptCommand::PreviousGridline, PlanText::PreviousGridline);
    add(ConceptCommand::FirstNorthSouth, PlanText::FirstNorthSouth);
    add(ConceptCommand::FirstEastWest, PlanText::FirstEastWest);
  }
  if (const int command = TrackPopupMenu(entries, screenPoint)) main.SendCommand(command);
}
