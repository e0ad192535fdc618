#pragma once
// Beams that meet on a column share its top. Each of them gets the part of the column's width with which it has the
// same bearing ratio by itself as all of them have together.
#include "memberapp/concept/run/MemberDesigner.h"

struct BearingBeam {
  MemberTask& task;  // its supports already have the sizes of the columns
  // Null if the beam isn't designed, or if no section passes. To share the column's top among its beams, such a beam
  // counts as being as wide and strong as the other beams on the column.
  const IProduct* section;
};
// If several beams rest on one column, they share its top. Shortens the bearing length of each to its part of the
// top. Leaves out columns of unknown size.
void ShareColumnTops(const ConceptPlan& plan, MemberDesigner& designer, const std::vector<BearingBeam>& beams);
