#pragma once
// The framing members of a wall: plates, studs, and what frames its openings. All are made of what its stud model says.
#include "building/walls/WShearWall.h"
#include "common/geometry/PlanSegments.h"

// What frames an opening, beside the special kinds that other members have too.
namespace WallRole {
inline constexpr auto Lintel = static_cast<SpecialKind>(5), Sill = static_cast<SpecialKind>(6),
                      JackStud = static_cast<SpecialKind>(7),  // under the end of the lintel
    Cripple = static_cast<SpecialKind>(8),                     // above the lintel or below the sill
    KingStud = static_cast<SpecialKind>(9);                    // beside the jack stud, as high as the wall
}

void FrameWall(WShearWall& wall);  // makes them anew

float GetWallLength(const WShearWall& wall);  // in plan, of skew walls too
// Where loads on it stand across its axis. Those of a skew wall lie along x, beside its middle.
float GetLoadedPlane(const WShearWall& wall);
// Where an opening stands along the wall, from its low end.
PlanRange GetOpeningRange(const WShearWall& wall, const WOpening& opening);
// From the middle of one jack stud to that of the other, along the wall.
PlanRange GetLintelRange(const WShearWall& wall, const WOpening& opening);

// The loads that were entered on a wall, as loads of its shear line. In a program that frames buildings all of them
// press on the wall, so far from its low end: there dead loads count, and winds that lift it.
WLoadArray GetLoadsOnLine(const WShearWall& wall);

const WMember* FindPlate(const WShearWall& wall, SpecialKind plate);  // null while the wall isn't framed
WMember* FindPlate(WShearWall& wall, SpecialKind plate);
