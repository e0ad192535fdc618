#pragma once
// Takes the vertical loads of a building down to its foundation: through joists, beams, columns and walls, each of
// which hands its reactions to those that carry it. Loads are unfactored, by type.
#include <functional>
#include <map>
#include <memory>

#include "analysis/CarriedLoads.h"
#include "building/structure/SupportSearch.h"

// A force that nothing takes, or a load that cannot be handed on.
struct LostLoad {
  std::string name;
  FramingPart where;  // position -1: of a shear line that has no wall there
  WMemberLoadType type = WMemberLoadType::Dead;
  double force = 0;
};

struct FramingLoads {
  std::shared_ptr<const WStructure> structure;  // as it was; the members below are its own
  // What stands on each beam, column and joist beside the loads that were entered on it: along it, in plan. On columns
  // forces only. Likewise on lintels and on the short studs above them.
  std::map<const WMember*, CarriedLoads> carried;
  std::map<int, CarriedLoads> walls;  // all that stands on a wall, by its position; what lies over openings as forces
  std::map<int, CarriedLoads> ontoWalls;             // of these, what came from other members: as it arrived
  std::map<FramingPart, ForcesByType> onFoundation;  // of columns and walls
  // What wind and earthquakes do at the ends of shear walls: the greatest force down and up at each place. They are
  // in none of the others.
  std::map<FramingPart, CarriedLoads> fromShearWalls;
  std::vector<LostLoad> lost;

  const CarriedLoads& GetCarried(const WMember& member) const;  // none where there are none
};

// What other members have handed to a beam, column or wall; to the joists of an area nothing in all.
const CarriedLoads& GetLoadsFromAbove(const FramingLoads& loads, FramingPart part);

// The weight per length of the section that a member needs under its loads, which are all that it carries. Of a joist
// area only the joist with the greatest load is asked for.
using WeighMember = std::function<float(const WMember& member, const CarriedLoads& carried)>;

// The structure must be framed: see UpdateFraming.
FramingLoads TakeLoadsDown(std::shared_ptr<const WStructure> structure, const WeighMember& weigh);

// Forces on walls alone, by the position of the wall: no weights, and nothing that was entered.
FramingLoads TakeForcesDown(std::shared_ptr<const WStructure> structure, const std::map<int, CarriedLoads>& onWalls);

// What a stud takes of the loads of its wall: those nearer to it than to other studs. For studs as high as the wall,
// and those below lintels.
std::optional<PlanRange> GetStudRange(const WShearWall& wall, const WMember& stud);  // from the wall's low end
ForcesByType GetStudForces(const FramingLoads& loads, int wall, const WMember& stud);
