// Calculates the capacity of a hanger's shear plates a second time, from their places in the
// drawing (TQR chapter 13). In inches and pounds.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "connection/module/shearplates/IShearPlateBtBSloped.h"
#include "tests/connection/module/dowels/GeneratedJoints.h"

namespace {

struct Place {
  // Position of a shear plate: `along` the grain of the girder, and `depth` from the
  // girder's lower edge, perpendicular to the grain.
  double along, depth;
};

struct Unit {
  double leastSpacing, leastEdge, loadedEdge, unloadedEdge, unloadedFactor, diameter, steelWidth, slip;
  // By species group, for a girder of full thickness: design values in lb parallel (P) and perpendicular (Q) to the
  // grain, and the factor of P for steel plates.
  double P[4], Q[4], Cst[4];
  double fullSpacings[5][2];  // parallel and perpendicular to the grain, for loads at 0, 15, 30, 45 and 60 degrees
};
constexpr Unit Small{3.5,
                     1.5,
                     2.75,
                     1.75,
                     0.88,
                     2.618,
                     3,
                     400000,
                     {3110, 2670, 2220, 2010},
                     {2170, 1860, 1550, 1330},
                     {1, 1, 1, 1},
                     {{6.75, 3.5}, {6, 3.75}, {5.125, 3.875}, {4.25, 4.125}, {3.5, 4.25}}};
constexpr Unit Large{5,
                     2.5,
                     3.75,
                     2.5,
                     0.93,
                     4.02,
                     4.375,
                     500000,
                     {5090, 4360, 3640, 3140},
                     {3540, 3040, 2530, 2200},
                     {1.18, 1.11, 1.05, 1},
                     {{9, 5}, {8, 5.25}, {7, 5.5}, {6, 5.75}, {5, 6}}};

double FactorBetween(double distance, double least, double full, double leastFactor) {
  constexpr double Unseen = 0.0004;  // in inches; smaller differences don't count
  return distance >= full - Unseen ? 1
                                   : leastFactor + (1 - leastFactor) * std::max(0.0, distance - least) / (full - least);
}

double FullSpacing(const Unit& unit, double loadAngle, double direction) {
  const double steps = std::min(loadAngle * 12 / std::numbers::pi, 4.0);
  const int row = std::min(static_cast<int>(steps), 3);
  const auto at = [&](int i) {
    return std::lerp(unit.fullSpacings[row][i], unit.fullSpacings[row + 1][i], steps - row);
  };
  return at(0) * at(1) / std::hypot(at(0) * std::sin(direction), at(1) * std::cos(direction));
}

double GroupAction(double n, double spacing, double wood, double steel, double slip) {
  const double u = 1 + slip * spacing / 2 * (1 / wood + 1 / steel), m = u - std::sqrt(u * u - 1);
  const double REA = std::min(wood / steel, steel / wood), mn = std::pow(m, n);
  return n == 1 ? 1 : m * (1 - mn * mn) / (n * ((1 + REA * mn) * (1 + m) - 1 + mn * mn)) * (1 + REA) / (1 - m);
}

std::vector<Place> GetPlaces(const PlateHanger& hanger) {
  const IBeamToBeamSloped& joint = hanger.joint;
  const double inner = joint.settings.plateClearance / 2 + hanger.side.thickness;
  std::vector<Place> places;
  for (const PlatePoint& p : hanger.face.GetFastenerLayout().centres)
    for (const double x : {-inner - p.x, joint.purlin.breadth + inner + p.x}) {
      const double y = joint.depthBelowPurlin + hanger.plateOffset + p.y;
      places.push_back({(x * joint.cosine + y * joint.sine) / Inch, (y * joint.cosine - x * joint.sine) / Inch});
    }
  return places;
}

double GetGeometryFactor(const Unit& unit, const std::vector<Place>& places, double depth, double loadAngle) {
  double least = 1;
  for (const Place& p : places) {
    least = std::min({least, FactorBetween(p.depth, unit.leastEdge, unit.loadedEdge, 0.83),
                      FactorBetween(depth - p.depth, unit.leastEdge, unit.unloadedEdge, unit.unloadedFactor)});
    for (const Place& q : places) {
      const double x = p.along - q.along, y = p.depth - q.depth;
      if (&p != &q)
        least = std::min(least, FactorBetween(std::hypot(x, y), unit.leastSpacing,
                                              FullSpacing(unit, loadAngle, std::atan2(y, x)), 0.5));
    }
  }
  return least;
}

struct PlacedShearPlates : GeneratedJoints {
  JointFastener GetFastener(int) const override { return JointFastener::ShearPlate; }

  static void GiveSomeDetails(IShearPlateDetails& details, int seed) {
    std::mt19937 random(seed);
    const auto may = [&] { return random() % 2 == 0; };
    const auto inches = [&](float least, float most) {
      return std::lerp(least, most, random() % 1000 / 999.0f) * Inch;
    };
    if (may()) details.plateSize = random() % 3 + 1;
    if (may()) details.rowsPerPlate = random() % 4 + 1;
    if (may()) details.perRow = random() % 8 + 1;
    if (may()) details.spacingPerp = inches(3.5f, 9);
    if (may()) details.spacingPar = inches(3.5f, 9);
    if (may()) details.edgeDistance = inches(1.5f, 12);
  }
};

TEST_F(PlacedShearPlates, CapacityFollowsFromTheirPositions) {
  int designs = 0;
  for (int seed = 0; seed < 2 * JointCount; ++seed) {
    SCOPED_TRACE(seed);
    TestHanger connector(JointFastener::ShearPlate);
    Generate(connector, seed);
    auto& face = static_cast<IShearPlateBtBSloped&>(connector.GetFaceGroup());
    GiveSomeDetails(face.GetDetails(), seed);
    if (connector.Design()) continue;
    ++designs;
    const PlateHanger& hanger = *connector.GetHanger();
    const IMember& girder = hanger.joint.girder;
    const ShearPlateLayout& layout = face.GetSelection().layout;
    const Unit& unit = layout.size == 1 ? Small : Large;
    const double loadAngle = std::numbers::pi / 2 - hanger.joint.slope, breadth = girder.breadth / Inch;

    // The program treats a short outer row as a full one, which is safe.
    const double Cdelta = face.GetSelection().resistance.Cdelta;
    const double byPlace = GetGeometryFactor(unit, GetPlaces(hanger), girder.depth / Inch, loadAngle);
    EXPECT_LT(Cdelta, byPlace + 0.006);
    if (layout.total % layout.rows != 0) continue;
    EXPECT_GT(Cdelta, byPlace - 0.006);

    const int group = girder.speciesGroup, perRow = layout.total / layout.rows;
    const double P = unit.P[group] * unit.Cst[group], Q = unit.Q[group], sine = std::sin(loadAngle);
    const double CM = girder.serviceCode == 100 ? 1 : girder.serviceCode == 104 ? 0.8 : 0.7;
    const double spread = (layout.rows - 1) * layout.rowSpacing / Inch;
    const double woodWidth =
        layout.rows == 1 ? FullSpacing(unit, loadAngle, hanger.joint.slope) : spread + unit.diameter;
    const auto groupAction = [&](double width) {
      return GroupAction(perRow, layout.spacing / Inch, 1.8e6 * breadth * width,
                         29e6 * layout.thickness / Inch * (spread + unit.steelWidth), unit.slip);
    };
    // On slopes above 45 degrees the load is nearer to the grain, and the whole section may take part.
    const bool steep = hanger.joint.slope > 0.7855;
    const double Cg =
        steep ? std::min(groupAction(woodWidth), groupAction(girder.depth / Inch)) : groupAction(woodWidth);
    const double metal = layout.size == 1 ? 2900 : layout.size == 2 ? 4400 : 6000;
    const double wood = P * Q / (P * sine * sine + Q * (1 - sine * sine)) * CM * byPlace * Cg;
    if (layout.size == 1 || breadth > 1.76)
      EXPECT_NEAR(Lb(face.GetSelection().resistance.capacity) / (2 * layout.total * std::min(wood, metal)), 1, 0.008);
  }
  EXPECT_GT(designs, JointCount / 2);
}

// With the first size of the search, or the thinnest plates, these joints have no room for the weld or are too weak.
TEST_F(PlacedShearPlates, OtherSizesAndThicknessesAreTried) {
  for (const int number : {8, 24, 111, 256}) {
    TestHanger hanger(JointFastener::ShearPlate);
    Generate(hanger, number);
    EXPECT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << number;
  }
}

}  // namespace
