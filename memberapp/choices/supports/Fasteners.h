#pragma once
class WMember;

// Stores where the fasteners of a connection are in the depth of the member: the distances of the lowest one from the
// bottom, and of the highest one from the top. The member has no fields of its own for them, so they are stored as the
// depth and the length of a notch at this support.
void SetFastenerDistances(WMember& member, int node, float fromBottom, float fromTop);
