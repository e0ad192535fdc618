#pragma once
// Beams, columns and joists of a building are designed by the same editions of the codes as its shear walls.
struct LayoutDesignSettings;
struct WGravityDesignSettings;

void FollowBuildingCodes(WGravityDesignSettings& members, const LayoutDesignSettings& building);
