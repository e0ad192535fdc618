// Measures the time in ms to design a riveted hanger for which the search chooses every detail.
#include <chrono>
#include <cstdio>

#include "common/units/RegionScope.h"
#include "connection/module/host/IConnector.h"

namespace {

struct Case {
  const char* name;
  float breadth, depth, slope;  // size and slope of the girder, in mm and degrees
  float gravity, pullout;       // forces on the hanger, in kN
};
constexpr Case Cases[] = {{"usual", 130, 608, 30, 20, 0},
                          {"heavy, with pull-out", 130, 608, 30, 60, 25},
                          {"nothing suffices", 130, 608, 30, 2000, 500},
                          {"heavy, large girder", 215, 1216, 5, 180, 90},
                          {"nothing suffices, large girder", 215, 1216, 5, 20000, 2000}};

double Measure(const Case& c) {
  constexpr int StandardTerm = 1;
  IConnector connector(GetConnectorKind(JointFastener::Rivet));
  IBeamToBeamSloped& joint = connector.GetJoint();
  joint.girder.materialType = MaterialType::Glulam;
  joint.girder.speciesGroup = joint.girder.serviceCode = 0;
  joint.girder.Fcp = 7, joint.girder.Fv = 2;
  joint.girder.breadth = c.breadth, joint.girder.depth = c.depth;
  joint.purlin = joint.girder;
  joint.purlin.depth /= 2;
  joint.Place(c.slope, 0);
  joint.SetLoads(c.gravity, StandardTerm, c.pullout, StandardTerm);
  std::chrono::duration<double, std::milli> best(1e9);
  for (int run = 0; run < 7; ++run) {
    const auto start = std::chrono::steady_clock::now();
    if (connector.Design()) return -1;
    best = std::min<decltype(best)>(best, std::chrono::steady_clock::now() - start);
  }
  return best.count();
}

}  // namespace

int main() {
  const RegionScope region(REGION::Canada);
  StoredUnitSystem = Metric;
  StoredForceFactor = 1000;
  for (const Case& c : Cases) std::printf("%-32s %9.3f ms\n", c.name, Measure(c));
}
