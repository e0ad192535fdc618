#pragma once
// Values of a candidate's cross-section that depend on how the member is used.
#include "member/checks/DesignRun.h"

// Panels are designed by a strip one foot or one metre wide.
float StripWidth();
// The laminations of a glulam panel stand side by side: the strip's width takes the place of the depth.
float DepthOfStrip(const ServiceConditions& service, const Candidate& candidate);
// Cross-laminated: of the layers along the member, as the preparation of the candidate left it.
float GetGrossArea(const ServiceConditions& service, const Candidate& candidate);

// Cross-laminated timber bends flatwise as a panel or a column, else in the plane of its layers.
bool IsPanelOnEdge(const ServiceConditions& service, const Candidate& candidate);
bool IsPanelColumn(const ServiceConditions& service, const Candidate& candidate);  // b is the panel's thickness
// What resists bending and turning: of a panel on edge the layers along the span.
float GetBendingBreadth(const ServiceConditions& service, const Candidate& candidate);
// A cross-laminated panel whose outer layers run across the member: its inner ones, of lesser wood, carry axial forces.
bool StandsOnCrossLayers(const ServiceConditions& service, const Candidate& candidate);
bool LiesOnItsSide(const ServiceConditions& service);
// Turned on its side, a beam has its notches in the faces that are else its sides.
bool IsNotchedOnWideFace(const ServiceConditions& service);
// The dimension that a notch at the top or the bottom is cut into.
float GetNotchedDimension(const ServiceConditions& service, const Candidate& candidate);

// Against bending about an axis; a notch takes its depth off.
float GetSectionModulus(const ServiceConditions& service, const Candidate& candidate, SectionAxis axis,
                        float notchDepth = 0);
// The inertia of the bare section.
float GetWeakAxisInertia(const ServiceConditions& service, const Candidate& candidate);

// Glulam: the widest piece of a lamination, as it was built.
float GetLaminationWidth(const ServiceConditions& service, const Candidate& candidate);
// Glulam that is designed as lumber takes the size factor of this dimension: its laminations' width, and of a slab the
// width of its planks if that is more.
float GetSizeAsLumber(const ServiceConditions& service, const Candidate& candidate);
