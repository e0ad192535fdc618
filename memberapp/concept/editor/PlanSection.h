#pragma once
// A vertical section through the building along a gridline. x is the distance along the
// section, and y the elevation, in stored lengths.
#include "memberapp/concept/ConceptPlan.h"

// Where a shape lies, in the order of painting. Negative: south of an east-west section, or east of a north-south one.
enum class SectionPlace { Negative, Positive, Cut, InPlane };
enum class SectionForm {
  Bar,    // two points: the ends of a member that appears as a line
  EndOn,  // one point: a level beam perpendicular to the section
  Face,   // the corners of a wall, or of a joist area that doesn't appear as a line
};

struct SectionShape {
  PlanItem item;
  SectionPlace place;
  SectionForm form;
  std::vector<WPoint> points;
};
std::vector<SectionShape> CutSection(const ConceptPlan& plan, int gridline);

// Return the first gridline of an axis, and the one that lies `steps` gridlines after
// `gridline`. Return NoSlot if there is none.
int FindFirstGridline(const ConceptPlan& plan, GridAxis axis);
int FindNeighbourGridline(const ConceptPlan& plan, int gridline, int steps);

// Returns the position of the last gridline and the elevation of the highest gridpoint.
WPoint GetSectionExtent(const ConceptPlan& plan, GridAxis axis);
