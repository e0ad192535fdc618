#pragma once
// The modes of the plan view, and the names of levels.
#include <optional>

#include "memberapp/concept/ConceptContent.h"

struct PlanModeRow {
  PlanEditMode mode;
  std::optional<PlanItemKind> kind;  // the kind of item that the mode edits
  int command, name, titleView;
  struct {
    int click, doubleClick, one, several;  // prompts for a click or double click, one or several selected items
  } prompts;
};
std::span<const PlanModeRow> GetPlanModes();
const PlanModeRow& GetPlanMode(PlanEditMode mode);
// False if the plan lacks gridpoints for columns and walls, or supports for beams and joists.
bool HasWhatModeNeeds(const ConceptPlan& plan, PlanEditMode mode);

int GetReactionsLegend();  // text number of the legend for the country and units in use

std::string GetLevelName(int index, int count);                            // Floor 2 or Roof, for example
std::string LevelLabel(std::string_view elevation, int index, int count);  // for a list: name, tab, elevation
std::string LevelHeading(const ConceptPlan& plan, int index);              // Floor 2:  20' for example
// Writes 0 as a number, even if the settings have a word for it.
std::string FormatPlanLength(float length, bool label = true);
