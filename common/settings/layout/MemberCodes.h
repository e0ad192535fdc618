#pragma once
// Beams, columns and joists of a building are designed by the same code editions as its shear walls.
struct LayoutDesignSettings;
struct WGravityDesignSettings;

void FollowBuildingCodes(WGravityDesignSettings& members, const LayoutDesignSettings& building);
