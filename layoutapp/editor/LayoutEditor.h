#pragma once
// The one way to change a building's document, with undo. What the user does at one go is one gesture:
//
//   const Refusal refusal = editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
//     return MoveWall(content.structure, wall, offset);
//   });
//
// A gesture that is refused, or throws, leaves everything as it was. The edit answers Refusal("") when it has changed
// nothing: then it is no gesture, and nobody is told.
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
  static constexpr size_t MostStates = 5;  // each way

  explicit LayoutEditor(LayoutContent& content);
  ~LayoutEditor();
  LayoutEditor(const LayoutEditor&) = delete;
  LayoutEditor& operator=(const LayoutEditor&) = delete;

  // Told once for each change, when it is complete; then of its notices.
  std::function<void(LayoutHint)> onChanged;
  std::function<void(const std::string&)> onNotice;
  // What new walls are built like, by the library of standard walls.
  std::function<WallModels()> getWallModels;
  // And new beams, columns and joist areas.
  std::function<FramingModels()> getFramingModels;
  // The wall beside all of whose openings the user wants the same; -1 none. No part of the building.
  int wallOfLikeOpenings = -1;

  const LayoutContent& GetContent() const { return content_; }
  const WStructure& GetStructure() const { return content_.structure; }
  const LayoutSelection& GetSelection() const { return selection_; }
  const LayoutResults& GetResults() const { return results_; }

  // Settings are not undone; new ones for the design also empty undo and redo, whose states would not fit.
  // Framing that loses its supports is named afterwards, with the cause.
  Refusal Change(LayoutHint hint, const Edit& edit, const std::string& cause = "This change");
  // For the edit: a message for the user about what was taken, and a new selection, which belong to the gesture.
  void Tell(std::string notice);
  void TellGoneFraming(const std::string& gone);  // by a change of roofs; `gone` names it
  void TellUnfitOpenings(const CutOpenings::Names& openings);
  void Select(LayoutSelection selection);                      // elsewhere it is no gesture
  void TellMoved(const WPoint& offset) { movedBy_ = offset; }  // the whole building: nothing in it has changed

  bool CanUndo() const;
  bool CanRedo() const { return !redo_.empty(); }
  bool HasJustDeleted() const;  // what comes back with undo, as long as nothing else is worked on
  void Undo();
  void Redo();

  // What the user works on. Leaving the blocks for the walls sets up the first level. A refusal says what is missing.
  Refusal SetAction(LayoutAction action);
  void SetLevel(int level);
  // The walls of the next level, from those of the highest that has any. With the top level all are set up: from then
  // on the user goes from level to level as he likes.
  Refusal CopyLevelUp();

  // Gives the walls of these levels another height, as a part of a gesture.
  void SetWallHeight(const LevelRange& levels, float height);

  // Undone as the drawing is, which they leave as it is.
  const RoofChoices& GetRoofChoices() const { return roofChoices_; }
  void SetRoofChoices(const RoofChoices& choices);

  // What is no part of the drawing: pictures, and what the generation form offers next. Not undone.
  Refusal ChangeBeside(LayoutHint hint, const Edit& edit);

  void SetResults(LayoutResults results, LayoutHint hint);
  // Counts the states of the drawing; undo leads back to the number that the state had.
  int GetDrawingState() const { return state_; }
  bool AreResultsCurrent() const;

  // The forces alone: kept without a word, by whoever is about to show them.
  void SetForces(std::shared_ptr<const BuildingDesignResults> forces);
  bool AreForcesCurrent() const { return results_.forcesState == state_; }
  // Results for the building as it is, which the drawings show: its design, or else the forces. Null without either.
  const BuildingDesignResults* GetShownResults() const;
  const FramingLoads* GetShownFramingLoads() const;

  // After a file was read, with the logs of its loads, or a new building begun.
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

  State GetState() const;                              // to be framed anew
  Refusal Try(const State& before, const Edit& edit);  // done whole, or not at all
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
  std::map<LayoutAction, bool> showsDead_;  // in the plan, as the user left it there
};
