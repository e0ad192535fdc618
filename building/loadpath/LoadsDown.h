#pragma once
// Takes the vertical loads of a building down to its foundation. Joists, beams, columns and walls hand their reactions
// to the members that carry them. Loads have no load factors, and each type of load stays separate.
#include <functional>
#include <map>
#include <memory>

#include "analysis/CarriedLoads.h"
#include "building/structure/SupportSearch.h"

// A load that no member carries, or that can't be handed on.
struct LostLoad {
  std::string name;
  FramingPart where;  // part on which the load acts; `position` -1: no wall is below the load of a shear line
  WMemberLoadType type = WMemberLoadType::Dead;
  double force = 0;
};

struct FramingLoads {
  std::shared_ptr<const WStructure> structure;  // the framed building; members and indices in this struct refer to it
  // The loads on each beam, column, joist and lintel, and on the short studs above lintels, without
  // those that the user entered on a beam or column. Their positions are measured along the member in
  // plan. Columns and studs only have forces.
  std::map<const WMember*, CarriedLoads> carried;
  std::map<int, CarriedLoads> walls;  // all loads on a wall, by its index; loads over openings are replaced by forces
  std::map<int, CarriedLoads> ontoWalls;  // loads on a wall from other members; loads above openings stay there
  std::map<FramingPart, ForcesByType> onFoundation;  // forces that columns and walls bring to the foundation
  // The forces of wind and earthquakes at the ends of shear walls: the greatest downward and upward force at each
  // place. None of the other lists include them.
  std::map<FramingPart, CarriedLoads> fromShearWalls;
  std::vector<LostLoad> lost;

  const CarriedLoads& GetCarried(const WMember& member) const;  // returns the loads in `carried`, or none
};

// Returns the loads that a beam, column or wall gets from other members. Returns none for a joist area.
const CarriedLoads& GetLoadsFromAbove(const FramingLoads& loads, FramingPart part);

// Returns the weight per length of the section that a member needs under `carried`, all the loads that it carries. Of a
// joist area, only the joist with the greatest load is weighed.
using WeighMember = std::function<float(const WMember& member, const CarriedLoads& carried)>;

// Takes all vertical loads down to the foundation. The structure has to be framed first, see UpdateFraming.
FramingLoads TakeLoadsDown(std::shared_ptr<const WStructure> structure, const WeighMember& weigh);

// Takes down only the given forces, by index of the wall that they act on: no own
// weight, and no loads that the user entered.
FramingLoads TakeForcesDown(std::shared_ptr<const WStructure> structure, const std::map<int, CarriedLoads>& onWalls);

// GetStudRange returns the range of a wall whose loads a stud carries: all places nearer to this stud than to others.
// GetStudForces returns the forces on the stud. Both are for studs as high as the wall and for those below lintels.
std::optional<PlanRange> GetStudRange(const WShearWall& wall, const WMember& stud);  // measured from the wall's low end
ForcesByType GetStudForces(const FramingLoads& loads, int wall, const WMember& stud);
