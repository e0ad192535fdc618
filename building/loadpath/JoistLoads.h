#pragma once
// What an area load gives to each joist, and what the joists of an area give to a beam or wall below them.
#include "analysis/CarriedLoads.h"
#include "building/framing/WDiaphragm.h"
#include "common/geometry/PlanSegments.h"

// The floor that is nearer to this joist than to its neighbours.
struct JoistStrip {
  const WMember* joist = nullptr;
  PlanPolygon outline;
  double before = 0, after = 0;  // its width on either side of the joist; `after` to the left of the joist's direction
};
std::vector<JoistStrip> CutIntoStrips(const WDiaphragm& area);

// As vertical forces: of wind, which presses square to a slope, that is its pressure on the plan.
void AddAreaLoad(const WDiaphragm& area, const JoistStrip& strip, const WLoad& load, CarriedLoads& loads);
// The cosine of the angle by which a joist leans that runs across the slope.
double GetCrossSlopeCosine(const WDiaphragm& area, const WMember& joist);
// Makes these loads those that bend the joist. Where it runs across the slope, more surface lies between it and the
// next one than the plan shows, and wind presses on all of it.
void PressOnSurface(const WDiaphragm& area, const WMember& joist, CarriedLoads& loads);

// The reactions of one area's joists on one beam or wall, which become line loads.
class JoistReactions {
 public:
  void Add(const JoistStrip& strip, const WMember& carrying, const WPoint& at, const ForcesByType& reaction,
           double share);
  CarriedLoads MakeLoads(const std::string& name) const;

 private:
  struct Piece {
    double start, end, at;
    ForcesByType forces;
  };
  std::vector<Piece> pieces_;
};
