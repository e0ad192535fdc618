#pragma once
// The modes of the plan view, and the names of levels.
#include <optional>

#include "memberapp/concept/ConceptContent.h"

struct PlanModeRow {
  PlanEditMode mode;
  std::optional<PlanItemKind> kind;  // what it edits
  int command, name, titleView;
  struct {
    int click, doubleClick, one, several;  // the first two without a selection, by the preference
  } prompts;
};
std::span<const PlanModeRow> GetPlanModes();
const PlanModeRow& GetPlanMode(PlanEditMode mode);
bool HasWhatModeNeeds(const ConceptPlan& plan, PlanEditMode mode);  // gridpoints to stand on, supports to rest on

int GetReactionsLegend();  // a text, by country and units

std::string GetLevelName(int index, int count);                            // "Floor 2", "Roof"
std::string LevelLabel(std::string_view elevation, int index, int count);  // for a list: name, tab, elevation
std::string LevelHeading(const ConceptPlan& plan, int index);              // "Floor 2:  20'"
std::string FormatPlanLength(float length, bool label = true);             // also of 0
