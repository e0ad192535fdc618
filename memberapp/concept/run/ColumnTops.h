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
// Shortens the bearings of beams on columns with other beams. Columns of unknown size are left out.
void ShareColumnTops(const ConceptPlan& plan, MemberDesigner& designer, const std::vector<BearingBeam>& beams);
