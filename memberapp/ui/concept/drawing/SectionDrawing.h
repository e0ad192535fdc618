#pragma once
// The section along a gridline: what lies in its plane red, what it cuts light red, all else grey.
#include "memberapp/concept/editor/PlanSection.h"
#include "memberapp/ui/concept/drawing/ConceptCanvas.h"

// With the font of the context. Without a gridline only levels and axes.
void DrawSection(CDC& dc, const ModelWindow& window, const ConceptContent& content, int gridline, GridAxis axis,
                 const std::vector<SectionShape>& shapes);
