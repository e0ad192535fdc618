#pragma once
// Functions for tapered and pitched joists that the form and design requests share.

class WMember;

// Sets whether the depth changes. In editions with such products, the material tells this.
void TakeShapeOfMaterial(WMember& member);
// Calculates the taper slope, or the slope from the ridge to the right end, if the depths for it are given.
void TakeSlopesFromDepths(WMember& member);
