#pragma once
// The data bar of concept mode shows and changes the selected gridlines, members or loads of the plan, or the values
// for the next one that is drawn. Describes its controls, and applies the user's entries. The user has to confirm
// changes of the plan: if the answer is no, the refusal is an empty text.
#include "common/text/FieldState.h"

class PlanEditor;
struct LOAD;

namespace ConceptBarForm {
enum : int {
  Form = 106,
  Level = 1430,
  Name = 1077,
  Position = 1080,
  Elevation = 1439,
  Group = 1067,
  Direction = 1078,
  Loads = 1081,
  LoadType = 1069,
  Distribution = 1438,
  Magnitude = 1072,
  Importance = 1183,
  LiveStorage = 1444,
};
}

FieldStates DescribeConceptBar(const PlanEditor& editor);
Refusal ApplyConceptBar(PlanEditor& editor, const FieldEntry& entry);

std::string GetLoadLabel(const LOAD& load);  // returns a text like Load1: Dead 15 psf
FieldStates DescribePlanLoads(const PlanEditor& editor);
Refusal ApplyPlanLoads(PlanEditor& editor, const FieldEntry& entry);

Refusal RenameSelected(PlanEditor& editor, const FieldEntry& entry);
bool ConfirmPlanChange(const std::string& question);  // asks the user; true for OK, false for Cancel
inline const Refusal DeclinedByUser{std::string()};
