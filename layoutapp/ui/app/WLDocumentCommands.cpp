// The menu and toolbar commands for a building.
#include "building/structure/FramingEdits.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/ShownForces.h"
#include "layoutapp/editor/DisplaySwitches.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/editor/PictureImport.h"
#include "layoutapp/editor/TakeDesigns.h"
#include "layoutapp/run/FramingDesign.h"
#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/app/WShowOnceMessageBox.h"
#include "layoutapp/ui/input/WLMemberVerticesDlg.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

constexpr size_t LoadsNotice = 0;  // index of this notice in the list of notices that are shown once

}  // namespace

void WLDocument::ShowCommand(CCmdUI& ui) const {
  const CommandState state = GetCommandState(ui.id, editor_, view_, WLApp::Get().GetWorkspace().settings.options);
  ui.Show(state.shown);
  ui.Enable(state.enabled);
  if (state.checkable) ui.SetCheck(state.checked);
  if (!state.caption.empty()) ui.SetText(state.caption);
  if (ui.id == LayoutCommand::ElevationView && !HasLayoutView(LayoutTab::Elevation)) ui.Enable(false);
}

void WLDocument::AddCommand(int command, std::function<void()> action) {
  OnCommand(
      command,
      [action = std::move(action)] {
        if (CommitInput()) action();
      },
      [this](CCmdUI& ui) { ShowCommand(ui); });
}

void WLDocument::AddCommands() {
  using enum LayoutAction;
  const auto addAction = [this](int command, LayoutAction action) {
    AddCommand(command, [this, action] { SetAction(action); });
  };
  addAction(LayoutCommand::Blocks, Blocks);
  addAction(LayoutCommand::Walls, Walls);
  addAction(LayoutCommand::JoistAreas, JoistAreas);
  addAction(LayoutCommand::Openings, Openings);
  addAction(LayoutCommand::Beams, Beams);
  addAction(LayoutCommand::Columns, Columns);
  addAction(LayoutCommand::Roofs, Roofs);
  AddCommand(LayoutCommand::Generation, [this] {
    SetAction(Generation);
    // If there is no form for choosing loads, the stored preferences say which loads are generated.
    if (content_.action == Generation && !HasInputForm(Generation)) GenerateLoads();
  });
  AddCommand(LayoutCommand::Import, [this] { ToggleImport(); });
  AddCommand(LayoutCommand::PlacePicture, [this] { PlacePicture(); });
  AddCommand(LayoutCommand::Loads, [this] {
    const int text = content_.progress.loadsGenerated ? LayoutText::ReviewGeneratedLoads : LayoutText::EnterLoads;
    LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
    bool& toCome = workspace.settings.options.notices[LoadsNotice];
    if (WShowOnceMessageBox(LoadText(text), WLApp::Get().GetMainWnd()).ShowOnce(toCome) >= 0)
      TellFailures([&] { workspace.SaveOptions(); });
    SetAction(Loads);
  });
  AddCommand(LayoutCommand::CopyLevelUp, [this] {
    if (const Refusal refusal = editor_.CopyLevelUp()) TellUser(*refusal);
  });
  AddCommand(LayoutCommand::Undo, [this] { UndoOrRedo(&LayoutEditor::Undo); });
  AddCommand(LayoutCommand::Redo, [this] { UndoOrRedo(&LayoutEditor::Redo); });

  const auto addTab = [this](int command, LayoutTab tab) { AddCommand(command, [this, tab] { ShowTab(tab); }); };
  AddCommand(LayoutCommand::PlanView, [this] {
    ShowTab(LayoutTab::Plan);
    // The plan gets the focus, even if the form next to it had the focus.
    if (WLPlanView* plan = WLPlanView::Find(*this)) plan->SetFocus();
  });
  addTab(LayoutCommand::ElevationView, LayoutTab::Elevation);
  addTab(LayoutCommand::ResultsView, LayoutTab::Results);
  addTab(LayoutCommand::GenerationLog, LayoutTab::GenerationLog);
  addTab(LayoutCommand::WindLog, LayoutTab::WindLog);
  addTab(LayoutCommand::SeismicLog, LayoutTab::SeismicLog);
  addTab(LayoutCommand::TorsionLog, LayoutTab::TorsionLog);
  addTab(LayoutCommand::WallDesignLog, LayoutTab::WallDesignLog);
  AddCommand(LayoutCommand::InputForm, [this] {
    ChangeView([](LayoutView& view) { view.inputForm = !view.inputForm; }, LayoutHint::ActionChanged);
  });
  const auto tile = [this](int command, bool horizontally) {
    AddCommand(command, [this, horizontally] {
      ShowTab(LayoutTab::Elevation);
      WLApp::Get().GetMainFrame().MDITile(horizontally, {FindFrame(LayoutTab::Plan), FindFrame(LayoutTab::Elevation)});
      ShowTab(LayoutTab::Plan);
      // On a small screen the form would take all the room next to the elevation, so it is hidden.
      constexpr double LeastWidth = 300;  // least width of the drawing, in pixels
      WLPlanView* plan = WLPlanView::Find(*this);
      if (!plan || !view_.inputForm) return;
      plan->Post([this, plan] {  // waits until the windows have their new sizes
        if (plan->GetClientRect().Width() < LeastWidth)
          ChangeView([](LayoutView& view) { view.inputForm = false; }, LayoutHint::ActionChanged);
      });
    });
  };
  tile(LayoutCommand::TileVertically, false);
  tile(LayoutCommand::TileHorizontally, true);
  const auto pick = [this](int command, bool pickedWalls) {
    AddCommand(command, [this, pickedWalls] {
      ChangeView([pickedWalls](LayoutView& view) { view.pickedWalls = pickedWalls; });
    });
  };
  pick(LayoutCommand::PickedWalls, true);
  pick(LayoutCommand::WallLine, false);

  AddCommand(LayoutCommand::Design, [this] { Design(); });
  AddCommand(LayoutCommand::CornerPoints, [this] { EditVertices(*this); });
  AddCommand(LayoutCommand::DesignFraming, [this] { DesignFraming(); });
  AddCommand(LayoutCommand::TakeLoadsDown, [this] { TakeLoadsDown(); });
  addTab(LayoutCommand::FramingResults, LayoutTab::Framing);
  AddCommand(LayoutCommand::FloorFromWalls, [this] {
    Change(LayoutHint::ModelChanged, [this](LayoutContent& content) {
      return AddJoistAreasFromWalls(content.structure, content.level, editor_.getFramingModels().joistArea);
    });
  });
  const auto addLoad = [this](int command, WMemberLoadType type) {
    AddCommand(command, [this, type] {
      const std::vector<FramingPart> parts = GetPartsToDesign(content_, editor_.GetSelection());
      Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
        for (const FramingPart& part : parts) AddUsualLoad(content.structure, part, type);
        return {};
      });
    });
  };
  addLoad(LayoutCommand::AddDeadLoad, WMemberLoadType::Dead);
  addLoad(LayoutCommand::AddLiveLoad, WMemberLoadType::Live);
  addLoad(LayoutCommand::AddWindLoad, WMemberLoadType::Wind);
  const auto showDiaphragm = [this](int command, WDiaphragmMode diaphragm) {
    AddCommand(command, [this, diaphragm] {
      editor_.ChangeBeside(LayoutHint::LoadsChanged, [diaphragm](LayoutContent& content) -> Refusal {
        ShowDiaphragm(content, diaphragm);
        return {};
      });
    });
  };
  showDiaphragm(LayoutCommand::FlexibleResults, WDiaphragmMode::Flexible);
  showDiaphragm(LayoutCommand::RigidResults, WDiaphragmMode::Rigid);
  AddCommand(LayoutCommand::ApplyDesigns, [this] { ApplyDesigns(); });

  const auto addSwitches = [this](int first, int last) {
    for (int command = first; command <= last; ++command)
      AddCommand(command, [this, command] { ToggleSwitch(command); });
  };
  for (const int menu :
       {LayoutCommand::PictureMenu, LayoutCommand::LoadMenu, LayoutCommand::SectionMenu, LayoutCommand::TargetMenu})
    AddCommand(menu, [] {});
  addSwitches(LayoutCommand::FirstPicture, LayoutCommand::LastPicture);
  addSwitches(LayoutCommand::FirstLoad, LayoutCommand::LastLoad);
  addSwitches(LayoutCommand::FirstSection, LayoutCommand::LastSection);
  const auto changeLoads = [this](int command, void (*change)(LoadDisplay&)) {
    AddCommand(command, [this, change] {
      editor_.ChangeBeside(LayoutHint::LoadsChanged, [change](LayoutContent& content) -> Refusal {
        change(content.settings.loadDisplay);
        return {};
      });
    });
  };
  changeLoads(LayoutCommand::LoadTables, ToggleLoadTables);
  AddCommand(LayoutCommand::WeightAreas, [this] {
    ChangeView([](LayoutView& view) { view.weightAreas = !view.weightAreas; }, LayoutHint::LoadsChanged);
  });
  changeLoads(LayoutCommand::CriticalLoads, [](LoadDisplay& loads) { loads.criticalOnly = !loads.criticalOnly; });
}

// Starts the import of a picture. If there is a picture already, shows or hides it.
void WLDocument::ToggleImport() {
  if (content_.action == LayoutAction::Import || !content_.progress.pictureImported)
    return SetAction(LayoutAction::Import);
  ChangeView([](LayoutView& view) { view.pictures = !view.pictures; }, LayoutHint::PictureChanged);
}

// Lets the user place a picture again, if a place or distance was mistyped. The picture
// stays as it is until new values are entered.
void WLDocument::PlacePicture() {
  const int level = FindLowestWithPictureOf(content_, content_.level);
  SetAction(LayoutAction::Import);
  if (content_.action != LayoutAction::Import) return;
  WLPlanView::Find(*this)->GetTools().GetPictureImport().Begin(level);
  content_.level = level;
  ChangeView([](LayoutView& view) { view.pictures = true; }, LayoutHint::PictureChanged);
}

void WLDocument::ToggleSwitch(int command) {
  const std::optional<DisplaySwitch> which = FindDisplaySwitch(command, view_.tab);
  if (!which) return;
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  editor_.ChangeBeside(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    LayoutSavedSettings& settings = content.settings;
    Toggle(*which, workspace.settings.options, settings.loadDisplay);
    return {};
  });
  TellFailures([&] { workspace.SaveOptions(); });
  if (which->kind == DisplaySwitch::Kind::Section) UpdateAllViews(nullptr, static_cast<int>(LayoutHint::Designed));
}

// Gives every wall the construction that was designed for it, with the diaphragms that are shown. The designed walls of
// a design group then have a standard wall of their own, which only this building has: the user's standard wall keeps
// its unknown materials for other buildings.
void WLDocument::ApplyDesigns() {
  Change(LayoutHint::ModelChanged, [this](LayoutContent& content) {
    const Refusal refusal = TakeDesigns(content, editor_.GetResults());
    if (!refusal) WLApp::Get().GetWorkspace().MatchStandardWalls(content.structure.walls);
    return refusal;
  });
}
