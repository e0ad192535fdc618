#pragma once
// Turns the mouse and the commands of the plan view into operations on the plan, and keeps what is selected and what is
// half drawn. It knows no window; refusals and questions go through AskUser.
#include <functional>
#include <map>

#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/concept/editor/PlanModes.h"
#include "memberapp/concept/editor/PlanPicking.h"

struct WPreferencesSettings;

// What the data bar holds for the next load.
struct PlanLoadInput {
  WMemberLoadType type = WMemberLoadType::Dead;
  WDistribution distribution = WDistribution::Line;
  std::string magnitude;  // as typed: the number stays when the distribution changes
};

// What a click would hit or make, for the view to show.
struct PlanTarget {
  std::optional<GRIDPOINT> gridpoint;
  std::vector<int> slots;              // of the gridlines, or of what the mode edits
  std::vector<GRIDLINE> newGridlines;  // also the dragged ones, where they would land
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
  void SetLevel(int level);  // or the nearest that there is
  std::string GetPrompt() const;

  // --- the selection: gridlines in Grid mode, else items of the mode's kind ---
  const std::vector<int>& GetSelection() const { return selection_; }
  std::vector<PlanItem> GetSelectedItems() const;
  int GetSelectedGridline() const;  // NoSlot unless it is exactly one
  std::optional<GRIDPOINT> GetSelectedGridpoint() const;
  const std::vector<int>& GetNearLoads() const { return nearLoads_; }  // of the last pick
  void Select(std::vector<int> slots);
  void ClearSelection();
  bool HasSelectableOnAnyLevel() const;
  void SelectAll();
  void DeleteSelection();
  void GenerateGrid();

  // --- what new members and loads get ---
  std::vector<int> GetGroupChoices() const;  // of the mode
  int GetCurrentGroup() const;               // NoSlot where the mode has none
  void SetCurrentGroup(int group);
  PlanLoadInput loadInput;

  // --- the mouse (PlanEditorMouse.cpp) ---
  void Press(const PlanPointer& pointer);
  void Release(const PlanPointer& pointer);
  void DoubleClick(const PlanPointer& pointer);
  void Move(const PlanPointer& pointer, bool buttonHeld);
  bool AbortPendingCreation();  // false when nothing was being drawn or dragged
  PlanTarget GetTarget(const PlanPointer& pointer) const;
  const std::vector<GRIDPOINT>& GetPendingCorners() const { return outline_.corners; }  // also the start of a band
  bool IsDragging() const { return !dragged_.empty(); }

  bool Take(const PlanEdit& edit);  // tells the refusal, or that the plan has changed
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
  std::optional<WPoint> pressed_;  // while the button is down
  WPoint grabbed_;                 // the same place, but on the gridlines that were pressed
  std::map<int, float> dragged_;   // new positions of gridlines
  bool placedByLastPress_ = false;
  bool picksOnRelease_ = false;  // the press was on one of several selected gridlines, which may be dragged together
  PlanLoadInput inputBeforePress_;
  int notice_ = 0;  // a text that replaces the prompt until the next click
};
