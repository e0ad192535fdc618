#pragma once
// The plan of one level, on the screen and on paper.
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

// With the font of the context. `mouse`: shows what a click there would hit or make, and what is half drawn.
// False: the plan is too crowded for all its base reactions.
bool DrawPlan(CDC& dc, const ModelWindow& window, const PlanEditor& editor, const ConceptResults& results,
              const std::optional<PlanPointer>& mouse);

// "c1 at B.2:  3840 L  2141 D", a row for each column and wall that stands on the ground.
std::vector<std::string> ListBaseReactions(const ConceptPlan& plan, const ConceptResults& results);
// "1.250 D": a line for each type of load that arrives, and the factored uplift; of a wall per length.
std::vector<std::string> DescribeBaseReaction(const BaseReaction& reaction, bool wall);
