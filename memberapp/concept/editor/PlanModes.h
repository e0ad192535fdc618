#pragma once
// The modes of the plan view, and the names of levels.
#include <optional>

#include "memberapp/concept/ConceptContent.h"

struct PlanModeRow {
  PlanEditMode mode;
  std::optional<PlanItemKind> kind;  // the kind of item that the mode edits
  int command, name, titleView;
  struct {
    // Numbers of the prompts: if a click or if a double click adds items, and while one or several items are selected.
    int click, doubleClick, one, several;
  } prompts;
};
std::span<const PlanModeRow> GetPlanModes();
const PlanModeRow& GetPlanMode(PlanEditMode mode);
// True if the plan has what a new member in this mode needs: gridpoints for columns and
// walls, or supports for beams and joists.
bool HasWhatModeNeeds(const ConceptPlan& plan, PlanEditMode mode);

int GetReactionsLegend();  // returns the number of the legend's text for the country and units in use

std::string GetLevelName(int index, int count);                            // returns a name like Floor 2 or Roof
std::string LevelLabel(std::string_view elevation, int index, int count);  // returns name, tab and elevation
std::string LevelHeading(const ConceptPlan& plan, int index);              // returns a text like Floor 2:  20'
// Returns the text for a length in the plan. 0 is written as a number, even if the settings have a word for it.
std::string FormatPlanLength(float length, bool label = true);
