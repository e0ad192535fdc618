#pragma once
// The building as it is seen in a vertical section along a gridline. A point's x runs along the section, y is its
// elevation; stored lengths.
#include "memberapp/concept/ConceptPlan.h"

// In the order of painting. Negative: south of an east-west section, east of a north-south one.
enum class SectionPlace { Negative, Positive, Cut, InPlane };
enum class SectionForm {
  Bar,    // two points
  EndOn,  // one point: a level beam across the section
  Face,   // the corners of a wall, or of a joist area that is not seen as a line
};

struct SectionShape {
  PlanItem item;
  SectionPlace place;
  SectionForm form;
  std::vector<WPoint> points;
};
std::vector<SectionShape> CutSection(const ConceptPlan& plan, int gridline);

// Each gives NoSlot where there is none.
int FindFirstGridline(const ConceptPlan& plan, GridAxis axis);
int FindNeighbourGridline(const ConceptPlan& plan, int gridline, int steps);

WPoint GetSectionExtent(const ConceptPlan& plan, GridAxis axis);  // to the last gridline and the highest gridpoint
