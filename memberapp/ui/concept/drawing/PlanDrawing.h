#pragma once
// Draws the plan of one level, on the screen and on paper.
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

// Draws the plan in the font of `dc`. `mouse`: where the mouse is. The plan then shows what a click there would select
// or create, and the item that is half drawn. Returns false if the plan has no room for all reactions at the base.
bool DrawPlan(CDC& dc, const ModelWindow& window, const PlanEditor& editor, const ConceptResults& results,
              const std::optional<PlanPointer>& mouse);

// Returns a row for each column and wall that stands on the ground, as in "c1 at B.2:  3840 L  2141 D".
std::vector<std::string> ListBaseReactions(const ConceptPlan& plan, const ConceptResults& results);
// Returns a line for each type of load that reaches the ground, as in "1.250 D", and one for the factored
// uplift. For a wall the values are per length.
std::vector<std::string> DescribeBaseReaction(const BaseReaction& reaction, bool wall);
