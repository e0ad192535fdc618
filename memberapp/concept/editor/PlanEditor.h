#pragma once
// Translates mouse events and commands of the plan view into changes of the plan. Keeps the selection and unfinished
// drawings. Doesn't depend on a window: messages and questions go through AskUser.
#include <functional>
#include <map>

#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/editor/PlanPicking.h"

struct WPreferencesSettings;

// What the user has chosen for the next load that is drawn in the plan.
struct PlanLoadInput {
  WMemberLoadType type = WMemberLoadType::Dead;
  WDistribution distribution = WDistribution::Line;
  std::string magnitude;  // as typed; this number stays if the user chooses another distribution
};

// What a click at this place would select or create. The view highlights it.
struct PlanTarget {
  std::optional<GRIDPOINT> gridpoint;
  // The gridlines or items that a click would select, depending on the mode.
  std::vector<int> slots;
  // The gridlines that a click would create. While gridlines are dragged, their new positions.
  std::vector<GRIDLINE> newGridlines;
};

class PlanEditor {
 public:
  // `changed` is called after every change of the plan.
  PlanEditor(ConceptContent& content, const WPreferencesSettings& preferences, std::function<void()> changed);

  ConceptContent& GetContent() const { return content_; }
  const ConceptPlan& GetPlan() const { return content_.plan; }
  PlanEditMode GetMode() const { return content_.view.editMode; }
  std::optional<PlanItemKind> GetKind() const { return GetPlanMode(GetMode()).kind; }
  int GetLevel() const { return content_.view.currentLevel; }
  void SetMode(PlanEditMode mode);
  void SetLevel(int level);  // shows this level, or the nearest one that exists
  std::string GetPrompt() const;

  // --- the selection: gridlines in Grid mode, else items of the mode's kind ---
  const std::vector<int>& GetSelection() const { return selection_; }
  std::vector<PlanItem> GetSelectedItems() const;
  int GetSelectedGridline() const;  // returns NoSlot unless exactly one gridline is selected
  std::optional<GRIDPOINT> GetSelectedGridpoint() const;
  const std::vector<int>& GetNearLoads() const { return nearLoads_; }  // loads near the last click
  void Select(std::vector<int> slots);
  void ClearSelection();
  bool HasSelectableOnAnyLevel() const;
  void SelectAll();
  void DeleteSelection();
  void GenerateGrid();

  // --- values for new members and loads ---
  std::vector<int> GetGroupChoices() const;  // design groups to choose from in the present mode
  int GetCurrentGroup() const;               // returns NoSlot if the present mode has no design groups
  // Returns the group that the user most likely wants to edit. After a run, until the user chooses a mode, and in modes
  // without design groups, this is one that failed. Otherwise it is the current group, or else the first one that has
  // members.
  int GetGroupToEdit() const;
  void NoteRun() { isAfterRun_ = true; }
  void SetCurrentGroup(int group);
  PlanLoadInput loadInput;

  // --- the mouse (PlanEditorMouse.cpp) ---
  void Press(const PlanPointer& pointer);
  void Release(const PlanPointer& pointer);
  void DoubleClick(const PlanPointer& pointer);
  void Move(const PlanPointer& pointer, bool buttonHeld);
  bool AbortPendingCreation();  // returns false if the user wasn't drawing or dragging anything
  PlanTarget GetTarget(const PlanPointer& pointer) const;
  // Returns the corners so far, or the start of a wall, beam or line load.
  const std::vector<GRIDPOINT>& GetPendingCorners() const { return outline_.corners; }
  bool IsDragging() const { return !dragged_.empty(); }

  bool Take(const PlanEdit& edit);  // reports the change of the plan, or tells the user why it was refused
  void PlanChanged() const { changed_(); }

 private:
  std::vector<int> GetSelectable() const;
  void Toggle(int slot);
  void Pick(const PlanPointer& pointer);
  std::vector<int> FindAt(const PlanPointer& pointer) const;
  bool ConfirmDeletion(const std::vector<std::string>& inUse, int count) const;
  void PreferGroupOfLevel();

  bool DrawsBands() const;
  std::vector<GRIDLINE> FindNewGridlines(const PlanPointer& pointer) const;
  void PressForGrid(const PlanPointer& pointer);
  void CreateGridlinesAt(const PlanPointer& pointer);
  void DragSelectedGridlines(const WPoint& position);
  void ClickForColumn(const PlanPointer& pointer);
  void PressForLoad(const PlanPointer& pointer);
  void DoubleClickForLoad(const PlanPointer& pointer, bool hadSelection);
  void AddCorner(const PlanPointer& pointer);
  void FinishBand(GRIDPOINT from, GRIDPOINT to);
  void PlaceColumn(GRIDPOINT point);
  void PlacePointLoad(GRIDPOINT point);
  std::optional<int> RequireGroup() const;
  std::optional<PlanLoadValue> RequireLoadValue() const;

  ConceptContent& content_;
  const WPreferencesSettings& preferences_;
  std::function<void()> changed_;

  std::vector<int> selection_, nearLoads_;
  std::map<PlanItemKind, int> groups_;
  PlanOutline outline_;
  std::optional<WPoint> pressed_;  // where the mouse button was pressed; empty while it is up
  WPoint grabbed_;                 // where dragging began, moved exactly onto the pressed gridlines
  std::map<int, float> dragged_;   // new positions of the dragged gridlines, by slot
  bool placedByLastPress_ = false;
  // True if the press was on one of several selected gridlines. They stay selected if dragging follows. Otherwise
  // releasing the button selects only the pressed one.
  bool picksOnRelease_ = false;
  PlanLoadInput inputBeforePress_;
  bool isAfterRun_ = false;  // true until the user chooses another mode
  int notice_ = 0;           // number of a text that replaces the prompt until the next click; 0: none
};
