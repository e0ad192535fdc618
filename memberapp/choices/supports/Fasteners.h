#pragma once
class WMember;

// Stores where the fasteners of a connection are in the depth of the member: the distances of the lowest one from the
// bottom, and of the highest one from the top. The record of a notch holds them.
void SetFastenerDistances(WMember& member, int node, float fromBottom, float fromTop);
