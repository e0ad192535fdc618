#pragma once
// US: the laminations of some grades of glulam may have wane, which is missing wood along their edges.

class WMember;

// True if wane reduces the strength of the member: its grade can contain wane, or the design searches among grades of
// which at least one can.
bool CanHaveWane(const WMember& member);
