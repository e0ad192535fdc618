#pragma once

class WMember;

// Of plies of this width. WMember::GetDefaultMaxPlies asks for the least width that the member may have.
int GetMostPlies(const WMember& member, float width);
