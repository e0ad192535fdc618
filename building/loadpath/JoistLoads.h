#pragma once
// Finds what each joist gets from an area load, and what the joists of an area bring to a beam or wall below them.
#include "analysis/CarriedLoads.h"
#include "building/framing/WDiaphragm.h"
#include "common/geometry/PlanSegments.h"

// The strip of floor that is nearer to this joist than to its neighbours.
struct JoistStrip {
  const WMember* joist = nullptr;
  PlanPolygon outline;
  double before = 0, after = 0;  // width of the strip: `before` on the right of the joist, `after` on the left
};
std::vector<JoistStrip> CutIntoStrips(const WDiaphragm& area);

// Adds the joist's part of an area load as vertical forces. Wind acts perpendicular to a slope: its vertical
// force is its pressure on the area in plan.
void AddAreaLoad(const WDiaphragm& area, const JoistStrip& strip, const WLoad& load, CarriedLoads& loads);
// Returns the cosine of the angle by which a joist is turned about its axis because it runs across a slope.
double GetCrossSlopeCosine(const WDiaphragm& area, const WMember& joist);
// Turns vertical wind loads into the loads that bend the joist. If a joist runs across a slope, the surface up to the
// next joist is larger than it is in plan, and wind acts on all of it.
void PressOnSurface(const WDiaphragm& area, const WMember& joist, CarriedLoads& loads);

// The reactions of the joists of one area on one beam or wall, which become line loads.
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
