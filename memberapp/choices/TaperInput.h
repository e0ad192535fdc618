#pragma once
// What the form and a design request have in common for tapered and pitched joists.

class WMember;

// In the editions that have such products, the material says whether the depth changes.
void TakeShapeOfMaterial(WMember& member);
// The taper slope, or the slope from the ridge to the right end, as far as the depths are given.
void TakeSlopesFromDepths(WMember& member);
