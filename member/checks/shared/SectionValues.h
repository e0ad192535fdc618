#pragma once
// Section values of a candidate that depend on the use of the member.
#include "member/checks/DesignRun.h"

// Returns the width of the strip by which panels are designed: one foot or one metre.
float StripWidth();
// Returns the depth of the section, or the width of the strip for glulam panels, whose laminations stand side by side.
float DepthOfStrip(const ServiceConditions& service, const Candidate& candidate);
// Returns the area; for cross-laminated timber that of the layers parallel to the member,
// which must have been set in the candidate.
float GetGrossArea(const ServiceConditions& service, const Candidate& candidate);
float GetAreaBesideNotch(const ServiceConditions& service, const Candidate& candidate, float notchDepth);

// True for cross-laminated timber that bends in the plane of its layers, as a beam. Panels and columns bend flatwise.
bool IsPanelOnEdge(const ServiceConditions& service, const Candidate& candidate);
// True for cross-laminated timber in a column. The width b of its section is the thickness of the panel.
bool IsPanelColumn(const ServiceConditions& service, const Candidate& candidate);
// Returns the breadth that resists bending and lateral buckling; for a panel on edge
// that of the layers parallel to the span.
float GetBendingBreadth(const ServiceConditions& service, const Candidate& candidate);
// True for a cross-laminated panel whose outer layers run across the member: axial forces are then
// carried by inner layers of a lower grade.
bool StandsOnCrossLayers(const ServiceConditions& service, const Candidate& candidate);
bool LiesOnItsSide(const ServiceConditions& service);
// True if the member is turned so far that notches are cut into its wide faces.
bool IsNotchedOnWideFace(const ServiceConditions& service);
// Returns the dimension into which a notch at the top or the bottom is cut.
float GetNotchedDimension(const ServiceConditions& service, const Candidate& candidate);

// Returns the section modulus about an axis, reduced by the depth of a notch.
float GetSectionModulus(const ServiceConditions& service, const Candidate& candidate, SectionAxis axis,
                        float notchDepth = 0);
// Returns the moment of inertia of the gross section about the weak axis.
float GetWeakAxisInertia(const ServiceConditions& service, const Candidate& candidate);

// Glulam: returns the width of the widest piece in a lamination, before any fire.
float GetLaminationWidth(const ServiceConditions& service, const Candidate& candidate);
// Returns the dimension for the size factor of glulam that is designed as lumber: the width of its laminations, or for
// a slab the width of its planks if that is greater.
float GetSizeAsLumber(const ServiceConditions& service, const Candidate& candidate);
