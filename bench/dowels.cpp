// Measures the time in ms to design a hanger for which the search chooses every detail.
#include <chrono>
#include <cstdio>

#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "connection/module/host/IConnector.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

struct Case {
  const char* name;
  float breadth, depth, slope;  // size and slope of the girder, in inches and degrees
  float gravity, pullout;       // forces on the hanger, in lb
};
constexpr Case Cases[] = {{"usual", 5.125f, 24, 30, 3000, 0},
                          {"heavy, with pull-out", 5.125f, 24, 30, 9000, 6000},
                          {"a little too heavy", 5.125f, 24, 30, 30000, 6000},
                          {"nothing suffices", 5.125f, 24, 30, 500000, 100000},
                          {"heavy, large girder", 8.75f, 48, 5, 40000, 20000},
                          {"nothing suffices, large girder", 8.75f, 48, 5, 5000000, 100000}};

IMember Glulam(float breadth, float depth) {
  IMember member;
  member.materialType = MaterialType::Glulam;
  member.breadth = breadth * Inch;
  member.depth = depth * Inch;
  member.Fcp = 4.48f;
  member.Fv = 1.83f;
  member.Ft = 7.58f;
  member.E = 12400;
  member.G = 0.5f;
  member.speciesGroup = 1;
  return member;
}

double Measure(JointFastener fastener, const Case& c) {
  IConnector connector(GetConnectorKind(fastener));
  IBeamToBeamSloped& joint = connector.GetJoint();
  joint.girder = Glulam(c.breadth, c.depth);
  joint.purlin = Glulam(3.125f, c.depth / 2);
  joint.Place(c.slope, 0);
  joint.SetLoads(PoundsToKilonewtons(c.gravity), 101, PoundsToKilonewtons(c.pullout), 101);
  double best = 1e9;
  for (int run = 0; run < 7; ++run) {
    const auto start = std::chrono::steady_clock::now();
    connector.Design();
    best = std::min(best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  return best;
}

}  // namespace

int main() {
  const RegionScope region(REGION::USA);
  StoredUnitSystem = Metric;
  StoredForceFactor = 1000;
  std::printf("%-32s %9s %11s %13s\n", "ms", "bolts", "lag screws", "shear plates");
  for (const Case& c : Cases)
    std::printf("%-32s %9.3f %11.3f %13.3f\n", c.name, Measure(JointFastener::Bolt, c),
                Measure(JointFastener::LagScrew, c), Measure(JointFastener::ShearPlate, c));
}
