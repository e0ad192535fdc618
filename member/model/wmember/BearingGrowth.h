#pragma once

class WMember;

// How far the interior bearings before a place between clear spans have grown, by design, since the place was typed.
float GetGrowthBefore(const WMember& member, float place);
