#pragma once
// Changes the document of a building. All changes go through this class, so they can be
// undone. One action of the user is one call:
//
//   const Refusal refusal = editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
//     return MoveWall(content.structure, wall, offset);
//   });
//
// If the edit is refused or throws, everything stays as it was. An edit returns Refusal("") if it has changed nothing:
// then there is nothing to undo, and nobody is notified.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "building/structure/LevelSetup.h"
#include "common/text/FieldState.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutHint.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/document/LayoutSelection.h"
#include "layoutapp/document/RoofChoices.h"
#include "layoutapp/editor/CutOpenings.h"

struct FramingModels;

class LayoutEditor {
 public:
  using Edit = std::function<Refusal(LayoutContent&)>;
  static constexpr size_t MostStates = 5;  // states that are kept for undo, and as many for redo

  explicit LayoutEditor(LayoutContent& content);
  ~LayoutEditor();
  LayoutEditor(const LayoutEditor&) = delete;
  LayoutEditor& operator=(const LayoutEditor&) = delete;

  // Called once after each complete change. The messages about this change are passed to `onNotice` afterwards.
  std::function<void(LayoutHint)> onChanged;
  std::function<void(const std::string&)> onNotice;
  // Returns the constructions of new walls, from the library of standard walls.
  std::function<WallModels()> getWallModels;
  // Returns the sections and materials with which new beams, columns and joist areas begin.
  std::function<FramingModels()> getFramingModels;
  // Index of the wall in which the user wants the same hold-downs and end studs next to each opening;
  // -1: none. Files don't store this choice.
  int wallOfLikeOpenings = -1;

  const LayoutContent& GetContent() const { return content_; }
  const WStructure& GetStructure() const { return content_.structure; }
  const LayoutSelection& GetSelection() const { return selection_; }
  const LayoutResults& GetResults() const { return results_; }

  // Makes a change, and keeps the former state for undo. Changes of settings can't be undone, and changes of design
  // settings also clear undo and redo. If the change has taken away the supports of some framing, a message names this
  // framing. `cause`: the words for the change in that message.
  Refusal Change(LayoutHint hint, const Edit& edit, const std::string& cause = "This change");
  // For use in an edit: adds a message about side effects. It is shown when the change is complete.
  void Tell(std::string notice);
  // Tells the user which framing was deleted because it no longer fits the roof. `gone`: names of this framing.
  void TellGoneFraming(const std::string& gone);
  void TellUnfitOpenings(const CutOpenings::Names& openings);
  // Changes the selection. In an edit, this is a part of the change; elsewhere it can't be undone.
  void Select(LayoutSelection selection);
  // Call this in an edit that moves the whole building: its walls and weights then count as unchanged.
  void TellMoved(const WPoint& offset) { movedBy_ = offset; }

  bool CanUndo() const;
  bool CanRedo() const { return !redo_.empty(); }
  bool HasJustDeleted() const;  // true directly after a deletion that can be undone
  void Undo();
  void Redo();

  // Changes what the user edits. The first change from blocks to walls sets up the
  // first level. A refusal says what is missing.
  Refusal SetAction(LayoutAction action);
  void SetLevel(int level);
  // Creates the walls of the next level, copied from the highest level with walls. After
  // the top level the user can go to any level.
  Refusal CopyLevelUp();

  // Changes the wall height of these levels, as a part of another change.
  void SetWallHeight(const LevelRange& levels, float height);

  // Return or change the choices in the roof form. They don't change the drawing, but are undone together with it.
  const RoofChoices& GetRoofChoices() const { return roofChoices_; }
  void SetRoofChoices(const RoofChoices& choices);

  // Changes data that don't belong to the drawing: pictures, and the preferences of
  // the generation form. This can't be undone.
  Refusal ChangeBeside(LayoutHint hint, const Edit& edit);

  void SetResults(LayoutResults results, LayoutHint hint);
  // Returns the number of the drawing's state. Undo restores the number that the state had.
  int GetDrawingState() const { return state_; }
  bool AreResultsCurrent() const;

  // Stores forces without notifying anyone; the caller then shows them.
  void SetForces(std::shared_ptr<const BuildingDesignResults> forces);
  bool AreForcesCurrent() const { return results_.forcesState == state_; }
  // Returns the results that drawings show for the present building: those of its design, or else
  // only the forces; null if there are neither.
  const BuildingDesignResults* GetShownResults() const;
  const FramingLoads* GetShownFramingLoads() const;

  // Forgets the selection, the results and the states for undo. Call this for a new building or after opening a file.
  // `earlierLogs`: logs of earlier runs that generated loads of this building.
  void Reset(std::map<std::string, std::string> earlierLogs = {});

 private:
  struct State {
    LayoutContent content;
    LayoutSelection selection;
    RoofChoices roofChoices;
    int number;
    GenerationResults generation;
    CutOpenings cutOpenings;
  };
  using States = std::vector<State>;
  class SelectedWalls;

  // Returns the present state for undo. It lacks the studs and joists, which Swap creates again.
  State GetState() const;
  // Makes an edit completely, or restores the state `before`.
  Refusal Try(const State& before, const Edit& edit);
  void KeepSelection(const State& before, const SelectedWalls& walls, LayoutHint hint);
  void FollowEdit(const LayoutContent& before, const SelectedWalls& walls);
  void KeepForUndo(State before, LayoutHint hint);
  void KeepState(State before);
  void Swap(States& from, States& to);
  void ForgetStates();
  void FollowWallWeights(const WStructure& former);
  void CompareLoads();
  void SelectBlockToShape();
  void ShowWeights(LayoutAction previous);
  void Announce(LayoutHint hint);

  LayoutContent& content_;
  LayoutSelection selection_;
  RoofChoices roofChoices_;
  CutOpenings cutOpenings_;
  LayoutResults results_;
  States undo_, redo_;
  int state_ = 1, lastState_ = 1;
  bool changing_ = false;
  std::optional<WPoint> movedBy_;
  std::vector<std::string> notices_;
  std::map<LayoutAction, bool> showsDead_;  // whether the plan shows dead loads, for each action as the user left it
};
