#pragma once
// US: boards are at most 10-3/4 in wide (TQR 5.3.6), so each lamination of wider glulam consists of several boards side
// by side. These are glued edge to edge only if that was ordered.

class WMember;

// True if the laminations consist of several boards.
bool HasPiecedLaminations(const WMember& member);
// Returns the width up to which glulam counts as glued edge to edge. While the width is
// still searched, that is the widest board.
float GetBondedWidth(const WMember& member);
// US: if the laminations consist of several boards, assumes that these aren't glued edge to edge. Call this after the
// size or the width of the boards has changed.
void ResetEdgeBonding(WMember& member);
