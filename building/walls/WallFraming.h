#pragma once
// The framing members of a wall: its plates, its studs and the members around its openings.
// All have the material of its stud model.
#include "building/walls/WShearWall.h"
#include "common/geometry/PlanSegments.h"

// Roles that only members around an opening have. SpecialKind lists those that other members have too.
namespace WallRole {
inline constexpr auto Lintel = static_cast<SpecialKind>(5), Sill = static_cast<SpecialKind>(6),
                      JackStud = static_cast<SpecialKind>(7),  // under the end of the lintel
    Cripple = static_cast<SpecialKind>(8),                     // above the lintel or below the sill
    KingStud = static_cast<SpecialKind>(9);                    // next to the jack stud, as high as the wall
}

void FrameWall(WShearWall& wall);  // replaces all framing members of the wall

float GetWallLength(const WShearWall& wall);  // returns the length in plan, also for skew walls
// Returns the coordinate, perpendicular to the wall, at which its loads are stored. Loads of a skew wall are stored
// along x, at the y coordinate of its middle.
float GetLoadedPlane(const WShearWall& wall);
// Returns the range that an opening takes up along the wall, from the wall's low end.
PlanRange GetOpeningRange(const WShearWall& wall, const WOpening& opening);
// Returns the range of a lintel along the wall: from the middle of one jack stud to the middle of the other.
PlanRange GetLintelRange(const WShearWall& wall, const WOpening& opening);

// Returns the loads that the user entered on a wall as loads of its shear line. In the program that frames buildings,
// these loads are positioned from the low end of the wall, and only dead loads and wind uplift are returned.
WLoadArray GetLoadsOnLine(const WShearWall& wall);

const WMember* FindPlate(const WShearWall& wall, SpecialKind plate);  // null while the wall isn't framed
WMember* FindPlate(WShearWall& wall, SpecialKind plate);
