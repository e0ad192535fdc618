#pragma once
// US: boards are at most 10-3/4 in wide (TQR 5.3.6), so each lamination of wider glulam consists of several boards side
// by side. These are glued edge to edge only if that was ordered.

class WMember;

// True if the laminations consist of several boards.
bool HasPiecedLaminations(const WMember& member);
// Returns the greatest width at which a glulam section counts as glued edge to edge: 0 if the boards aren't glued, and
// infinity if the user has entered a single width. If the design still searches for the width, only sections from a
// single board count as glued, so this is the width of the widest board.
float GetBondedWidth(const WMember& member);
// US: if the laminations consist of several boards, assumes that these aren't glued edge to edge. Call this after the
// size or the width of the boards has changed.
void ResetEdgeBonding(WMember& member);
