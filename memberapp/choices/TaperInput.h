#pragma once
// Functions that decide whether a joist is tapered or pitched, and that calculate its slopes from its depths. Both the
// form and design requests use them.

class WMember;

// Sets whether the depth of the joist changes along its length. In editions with
// such products, this depends on the material.
void TakeShapeOfMaterial(WMember& member);
// Calculates the taper slope, or the slope from the ridge to the right end, if the depths for it are given.
void TakeSlopesFromDepths(WMember& member);
