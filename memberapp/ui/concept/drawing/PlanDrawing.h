#pragma once
// The plan of one level, on the screen and on paper.
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

// With the font of the context. `mouse`: shows what a click there would hit or make, and what is half drawn.
void DrawPlan(CDC& dc, const ConceptWindow& window, const PlanEditor& editor, const ConceptResults& results,
              const std::optional<PlanPointer>& mouse);

// "1.250 D": a line for each type of load that arrives, and the factored uplift; of a wall per length.
std::vector<std::string> DescribeBaseReaction(const BaseReaction& reaction, bool wall);
