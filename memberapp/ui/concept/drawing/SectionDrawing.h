#pragma once
// Draws the section along a gridline. Members in its plane are red, members
// that it cuts light red, and all others grey.
#include "memberapp/concept/editor/PlanSection.h"
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

// Draws the section in the font of `dc`. Without a gridline, draws only levels and axes.
void DrawSection(CDC& dc, const ModelWindow& window, const ConceptContent& content, int gridline, GridAxis axis,
                 const std::vector<SectionShape>& shapes);
