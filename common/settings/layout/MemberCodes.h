#pragma once
// Sets the code editions for the beams, columns and joists of a building to those of its shear walls.
struct LayoutDesignSettings;
struct WGravityDesignSettings;

void FollowBuildingCodes(WGravityDesignSettings& members, const LayoutDesignSettings& building);
