#include "layoutapp/editor/LayoutCommands.h"

#include <algorithm>
#include <iterator>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/FramingEdits.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "common/text/Spelling.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/document/ShownForces.h"
#include "layoutapp/editor/DisplaySwitches.h"
#include "layoutapp/editor/FramingTools.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/LevelFields.h"

namespace {

struct Situation {
  const LayoutEditor& editor;
  const LayoutView& view;
  const LayoutFeatures features = GetLayoutFeatures();

  const LayoutContent& Content() const { return editor.GetContent(); }
  const LayoutProgress& Progress() const { return Content().progress; }
  const WStructure& Structure() const { return Content().structure; }
  const BuildingDesignResults* Design() const { return editor.GetResults().design.get(); }
  bool HasSeveralLevels() const { return Structure().GetLevelCount() > 1; }
  bool IsWritten(LayoutTab tab) const { return view.written.contains(tab); }
  bool ShowsBothDiaphragms() const { return Content().settings.design.worstDiaphragm; }
};
using Rule = bool (*)(const Situation&);

bool Always(const Situation&) {
  return true;
}
bool IsFraming(const Situation& now) {
  return now.features.framing && FramesBuilding(now.Structure());
}
bool LacksFloor(const Situation& now) {
  const LayoutContent& content = now.Content();
  const auto isHere = [&](const WDiaphragm& area) { return area.level == content.level; };
  return content.action == LayoutAction::JoistAreas && !now.Structure().joistAreas.FindMatch(isHere);
}
bool HasFramingSelected(const Situation& now) {
  return now.features.framing && !GetSelectedParts(now.editor.GetSelection()).empty();
}
bool HasOnePartSelected(const Situation& now) {
  return IsFraming(now) && GetSelectedParts(now.editor.GetSelection()).size() == 1;
}
bool AreWallsSetUp(const Situation& now) {
  return now.Progress().wallsSetUp;
}
// True if roofs were set up, and no level without walls was added since.
bool AreRoofsSetUp(const Situation& now) {
  return now.Progress().roofsSetUp && HaveAllLevelsWalls(now.Content());
}
bool IsDrawing(const Situation& now) {
  return now.view.IsDrawing();
}
bool IsElevation(const Situation& now) {
  return now.view.tab == LayoutTab::Elevation;
}
template <LayoutAction action>
bool IsAction(const Situation& now) {
  return now.Content().action == action;
}
template <LayoutTab tab>
bool IsInFront(const Situation& now) {
  return now.view.tab == tab;
}
template <LayoutTab tab>
bool IsWritten(const Situation& now) {
  return now.IsWritten(tab);
}

bool CanImport(const Situation& now) {
  return !now.Progress().hasBlocks || now.Content().GetPicture(now.Content().level);
}
bool ShowsPicture(const Situation& now) {
  return IsAction<LayoutAction::Import>(now) || (now.view.pictures && now.Content().GetPicture(now.Content().level));
}
bool CanPlacePicture(const Situation& now) {
  return !IsAction<LayoutAction::Import>(now) && now.Content().GetPicture(now.Content().level);
}
bool CanShapeRoofs(const Situation& now) {
  return HaveAllLevelsWalls(now.Content());
}
bool CanCopyLevel(const Situation& now) {
  return now.HasSeveralLevels() && now.Progress().wallsSetUp && !HaveAllLevelsWalls(now.Content());
}
// True if the walls can be designed now. Braced walls are checked by rules that need no loads.
bool CanDesign(const Situation& now) {
  if (IsForBracedWalls()) return CanShapeRoofs(now);
  return CanShapeRoofs(now) && (!now.Structure().loads.IsEmpty() || now.Progress().loadsReviewed);
}

// True if the user can choose to see the forces with flexible diaphragms only. The choice is missing if the walls are
// designed for the worse of flexible and rigid diaphragms: then the forces of both are always shown.
bool CanShowFlexible(const Situation& now) {
  return now.Design() && now.Structure().flexibleAnalysis && !now.ShowsBothDiaphragms();
}
bool CanShowRigid(const Situation& now) {
  return now.Design() && now.Structure().rigidAnalysis && !now.ShowsBothDiaphragms() &&
         (now.Design()->rigidPossible.wind || now.Design()->rigidPossible.seismic);
}
template <WDiaphragmMode diaphragm>
bool IsShown(const Situation& now) {
  return now.ShowsBothDiaphragms() || GetShownDiaphragm(now.Content()) == diaphragm;
}

struct CommandRule {
  int command;
  Rule enabled, checked = nullptr, shown = nullptr;
};

constexpr CommandRule Rules[] = {
    {LayoutCommand::Import, CanImport, ShowsPicture},
    {LayoutCommand::PlacePicture, CanPlacePicture},
    {LayoutCommand::Blocks, Always, IsAction<LayoutAction::Blocks>},
    {LayoutCommand::Walls, Always, IsAction<LayoutAction::Walls>},
    {LayoutCommand::JoistAreas, IsFraming, IsAction<LayoutAction::JoistAreas>, IsFraming},
    {LayoutCommand::Openings, AreWallsSetUp, IsAction<LayoutAction::Openings>},
    {LayoutCommand::Beams, IsFraming, IsAction<LayoutAction::Beams>, IsFraming},
    {LayoutCommand::Columns, IsFraming, IsAction<LayoutAction::Columns>, IsFraming},
    {LayoutCommand::Roofs, CanShapeRoofs, IsAction<LayoutAction::Roofs>},
    {LayoutCommand::Generation, AreRoofsSetUp, IsAction<LayoutAction::Generation>},
    {LayoutCommand::Loads, AreRoofsSetUp, IsAction<LayoutAction::Loads>},
    {LayoutCommand::CopyLevelUp, CanCopyLevel},
    {LayoutCommand::Site, Always},
    {LayoutCommand::Undo, [](const Situation& now) { return now.editor.CanUndo(); }},
    {LayoutCommand::Redo, [](const Situation& now) { return now.editor.CanRedo(); }},

    {LayoutCommand::PlanView, Always, IsInFront<LayoutTab::Plan>},
    {LayoutCommand::InputForm, IsInFront<LayoutTab::Plan>, [](const Situation& now) { return now.view.inputForm; }},
    {LayoutCommand::ElevationView, Always, IsInFront<LayoutTab::Elevation>},
    {LayoutCommand::ResultsView, IsWritten<LayoutTab::Results>, IsInFront<LayoutTab::Results>},
    {LayoutCommand::GenerationLog, IsWritten<LayoutTab::GenerationLog>, IsInFront<LayoutTab::GenerationLog>,
     [](const Situation& now) { return !now.features.separateLogs; }},
    {LayoutCommand::WindLog, IsWritten<LayoutTab::WindLog>, IsInFront<LayoutTab::WindLog>,
     [](const Situation& now) { return now.features.separateLogs; }},
    {LayoutCommand::SeismicLog, IsWritten<LayoutTab::SeismicLog>, IsInFront<LayoutTab::SeismicLog>,
     [](const Situation& now) { return now.features.separateLogs; }},
    {LayoutCommand::TorsionLog, IsWritten<LayoutTab::TorsionLog>, IsInFront<LayoutTab::TorsionLog>,
     [](const Situation& now) { return now.features.torsionLog; }},
    {LayoutCommand::WallDesignLog, IsWritten<LayoutTab::WallDesignLog>, IsInFront<LayoutTab::WallDesignLog>},
    {LayoutCommand::ZoomIn, IsDrawing},
    {LayoutCommand::ZoomOut, IsDrawing},
    {LayoutCommand::FitToWindow, IsDrawing},
    {LayoutCommand::FollowWindow, IsDrawing},
    {LayoutCommand::PickedWalls, IsElevation, [](const Situation& now) { return now.view.pickedWalls; }, IsElevation},
    {LayoutCommand::WallLine, IsElevation, [](const Situation& now) { return !now.view.pickedWalls; }, IsElevation},
    {LayoutCommand::PictureMenu, IsDrawing, nullptr, IsDrawing},
    {LayoutCommand::LoadMenu, Always, nullptr,
     [](const Situation& now) { return now.view.IsDrawing() || now.view.tab == LayoutTab::Results; }},
    {LayoutCommand::WeightAreas,
     [](const Situation& now) {
       return now.Content().action == LayoutAction::Generation &&
              now.Content().settings.loadDisplay.Shows(LoadDisplay::Plan, LoadOption::Seismic);
     },
     [](const Situation& now) { return now.view.weightAreas; },
     [](const Situation& now) { return now.view.tab == LayoutTab::Plan && !IsForBracedWalls(); }},
    {LayoutCommand::CriticalLoads, IsAction<LayoutAction::Loads>,
     [](const Situation& now) { return now.Content().settings.loadDisplay.criticalOnly; },
     [](const Situation& now) { return now.view.tab == LayoutTab::Plan && !IsForBracedWalls(); }},
    {LayoutCommand::SectionMenu, Always, nullptr, IsInFront<LayoutTab::Results>},
    {LayoutCommand::TargetMenu, Always, nullptr, IsInFront<LayoutTab::Results>},
    {LayoutCommand::LoadTables, Always,
     [](const Situation& now) { return ShowsLoadTables(now.Content().settings.loadDisplay); },
     IsInFront<LayoutTab::Results>},

    {LayoutCommand::Design, CanDesign, nullptr, [](const Situation& now) { return now.features.design; }},
    {LayoutCommand::FlexibleResults, CanShowFlexible, IsShown<WDiaphragmMode::Flexible>},
    {LayoutCommand::RigidResults, CanShowRigid, IsShown<WDiaphragmMode::Rigid>},
    {LayoutCommand::DesignFraming, IsFraming, nullptr, IsFraming},
    {LayoutCommand::FramingResults, IsWritten<LayoutTab::Framing>, IsInFront<LayoutTab::Framing>, IsFraming},
    {LayoutCommand::TakeLoadsDown, IsFraming, nullptr, IsFraming},
    {LayoutCommand::FloorFromWalls, LacksFloor, nullptr, IsFraming},
    {LayoutCommand::CornerPoints, HasOnePartSelected, nullptr, IsFraming},
    {LayoutCommand::AddDeadLoad, HasFramingSelected, nullptr, IsFraming},
    {LayoutCommand::AddLiveLoad, HasFramingSelected, nullptr, IsFraming},
    {LayoutCommand::AddWindLoad, HasFramingSelected, nullptr, IsFraming},
    {LayoutCommand::ApplyDesigns, [](const Situation& now) { return now.editor.AreResultsCurrent(); }},
};

CommandState Apply(const CommandRule& rule, const Situation& now) {
  const bool shown = !rule.shown || rule.shown(now);
  return {.enabled = shown && rule.enabled(now),
          .checked = rule.checked && rule.checked(now),
          .shown = shown,
          .checkable = rule.checked != nullptr};
}

}  // namespace

CommandState GetCommandState(int command, const LayoutEditor& editor, const LayoutView& view,
                             const LayoutOptions& options) {
  if (IsDisplayCommand(command)) {
    const std::optional<DisplaySwitch> found = FindDisplaySwitch(command, view.tab);
    if (!found) return {.enabled = false, .shown = false};
    const LayoutContent& content = editor.GetContent();
    return {.enabled = IsOffered(*found, content, options),
            .checked = IsOn(*found, options, content.settings.loadDisplay),
            .shown = FitsWindMethod(*found, content),
            .caption = SpellForCountry(found->name)};
  }
  const Situation now{editor, view};
  const auto* rule = std::ranges::find(Rules, command, &CommandRule::command);
  return rule == std::end(Rules) ? CommandState() : Apply(*rule, now);
}
