#pragma once
// Lengths along a span that the checks of both standards ask for.
#include "member/checks/DesignRun.h"

// Between the lateral supports around a place of a span: of the edge in compression under a moment of that sign, of
// columns across the plane in which they bend. With the setting for it, points of zero moment count as supports.
float GetUnbracedLength(const DesignRun& run, int entry, int span, float x, bool positiveMoment);

// Between the points of zero moment around a place of a span.
float GetBracingIntervalLength(const DesignRun& run, int entry, int span, float x);

// From a span's end to the section where shear is checked: the depth of the member from the face of the support.
float GetShearSectionDistance(const DesignRun& run, const Candidate& candidate, const MemberDesignData& results,
                              int span, bool atEnd);
