#pragma once
// Takes the wind and seismic forces at the ends of shear walls down through the framing below them.
#include "building/loadpath/LoadsDown.h"
#include "building/overturning/WallEndForces.h"

// The forces of one wind or earthquake. Reports identify it by its number, and loads
// with different numbers never act together.
struct LateralLoads {
  int number = 0;
  // The forces at the ends of the shear walls. `ends.vertical` is negative if the earthquake reduces the dead load.
  WallEndForces ends;
  std::shared_ptr<const FramingLoads> ordinary, strong;

  std::string Describe() const;  // returns for example: #3 earthquake W->E, rigid diaphragm
};
std::vector<LateralLoads> TakeWallForcesDown(const std::shared_ptr<const WStructure>& structure,
                                             const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings);

// The forces of one wind or earthquake on a single member.
struct MemberLateral {
  int number = 0;
  float vertical = 0;  // vertical seismic force, as a share of the dead load
  CarriedLoads loads;

  bool operator==(const MemberLateral& other) const;  // forces are equal if they differ only by rounding
};
// Return the forces on a member or stud, without cases that are less severe than another one.
std::vector<MemberLateral> FindMemberLateral(const std::vector<LateralLoads>& lateral, const WMember& member);
std::vector<MemberLateral> FindStudLateral(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud);

// Returns the number of studs at the end of a shear wall's segment if this stud is one of them; otherwise nothing.
std::optional<int> CountStudsOfEnd(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud);

// Returns the greatest downward and upward forces at each place, on beams, columns and walls.
std::map<FramingPart, CarriedLoads> FindGreatest(const WStructure& structure, const std::vector<LateralLoads>& lateral);
// Returns the greatest downward and upward forces at the feet of columns, without overstrength. Leaves out walls, since
// their hold-downs are designed for these forces.
std::map<FramingPart, std::array<ForcesByType, 2>> FindGreatestBelowColumns(const std::vector<LateralLoads>& lateral);
