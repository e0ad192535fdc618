#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <random>

#include "building/deflection/EqualDeflection.h"

namespace {
// A wall segment that deflects by force^exponent / stiffness, and by `jump` more if the force is above `liftsAt`.
struct Piece {
  double stiffness = 1, exponent = 1, liftsAt = 1e9, jump = 0;
  double Move(double force) const { return std::pow(force, exponent) / stiffness + (force > liftsAt ? jump : 0); }
};

EqualDeflection Share(double force, const std::vector<Piece>& pieces, int steps = 101) {
  return ShareByEqualDeflection(
      force, std::vector<double>(pieces.size(), 1), [&](size_t piece, double own) { return pieces[piece].Move(own); },
      steps);
}

TEST(EqualDeflection, GivesStifferSegmentsMoreForce) {
  const EqualDeflection shared = Share(900, {{.stiffness = 2}, {.stiffness = 1}});
  EXPECT_NEAR(shared.forces[0], 600, 1);
  EXPECT_NEAR(shared.forces[1], 300, 1);
  EXPECT_NEAR(shared.movement, 300, 1);
  const EqualDeflection single = Share(900, {{.stiffness = 2}}, 1);  // a single segment resists all
  EXPECT_EQ(single.forces[0], 900);
  EXPECT_EQ(single.movement, 450);
}

// Nails slip with the third power of their load. Here a search that shares the force by the last stiffness, force /
// deflection, would oscillate without end.
TEST(EqualDeflection, IsFoundForSlippingNails) {
  const EqualDeflection shared = Share(900, {{.stiffness = 8, .exponent = 3}, {.stiffness = 1, .exponent = 3}});
  EXPECT_NEAR(shared.forces[0], 600, 1);
  EXPECT_TRUE(shared.found);
}

TEST(EqualDeflection, StopsASegmentWhereItsHolddownBeginsToPull) {
  const Piece held{.stiffness = 1}, lifting{.stiffness = 1, .liftsAt = 100, .jump = 1000};
  const EqualDeflection shared = Share(700, {held, lifting});
  EXPECT_NEAR(shared.forces[0], 600, 1);
  EXPECT_NEAR(shared.forces[1], 100, 1);
}

// A segment with much slack resists nothing. The line deflects as far as the other segment, not as far as that slack.
TEST(EqualDeflection, IsThatOfTheSegmentsThatResist) {
  const EqualDeflection shared = Share(700, {{.stiffness = 1}, {.stiffness = 1, .liftsAt = 0, .jump = 1000}});
  EXPECT_NEAR(shared.forces[0], 700, 0.1);
  EXPECT_NEAR(shared.movement, 700, 1);
}

TEST(EqualDeflection, HoldsForRandomSegments) {
  std::mt19937 random(3);
  std::uniform_real_distribution<double> stiffness(0.5, 5), exponent(1, 3.3), lifts(50, 900), jump(0, 300);
  for (int i = 0; i < 500; ++i) {
    std::vector<Piece> pieces;
    for (int j = 0; j < 2 + i % 4; ++j) {
      Piece& piece = pieces.emplace_back();
      piece.exponent = exponent(random);
      piece.stiffness = stiffness(random) * std::pow(300, piece.exponent - 1);
      piece.liftsAt = lifts(random);
      piece.jump = jump(random);
    }
    const EqualDeflection shared = Share(1000, pieces);
    EXPECT_NEAR(std::accumulate(shared.forces.begin(), shared.forces.end(), 0.0), 1000, 0.01);
    // Checks that all deflections are equal: no segment moves further than another one would under a little more force.
    for (size_t a = 0; a < pieces.size(); ++a)
      for (size_t b = 0; b < pieces.size(); ++b)
        if (shared.forces[a] > 2)
          EXPECT_LE(pieces[a].Move(shared.forces[a] - 2), pieces[b].Move(shared.forces[b] + 2) * 1.01 + 0.5)
              << "case " << i;
  }
}

TEST(EqualDeflection, ReportsThatItDidNotConverge) {
  EXPECT_FALSE(Share(900, {{.stiffness = 8, .exponent = 3}, {.stiffness = 1, .exponent = 3}}, 2).found);
}
}  // namespace
