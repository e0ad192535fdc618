#pragma once
// US: no board is wider than 10-3/4 in (TQR 5.3.6), so that the laminations of wider glulam have pieces side by side.
// They are glued edge to edge only where that was ordered.

class WMember;

bool HasPiecedLaminations(const WMember& member);
// Glulam that is wider counts as not glued at its edges. Nobody has ordered it for a width that is still searched.
float GetBondedWidth(const WMember& member);
// After another size or lamination width.
void ResetEdgeBonding(WMember& member);
