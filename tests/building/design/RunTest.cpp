#include <gtest/gtest.h>

#include "building/design/DesignBuilding.h"
#include "building/generation/GenerateLoads.h"

namespace {
TEST(BuildingRuns, ABuildingWithoutWallsIsRefused) {
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(WStructure(), DesignInput(), progress);
  EXPECT_EQ(results.outcome, LateralOutcome::Refused);
  EXPECT_FALSE(results.passed);
  EXPECT_TRUE(HasFinding(results.findings, FindingCode::NoWalls));
}

struct Impatient : WProgress {
  bool Advance(float) override { return false; }
};

TEST(BuildingRuns, ACancelledGenerationLeavesNoStructure) {
  Impatient progress;
  const LoadGenerationResult result = GenerateLoads(WStructure(), GenerationInput(), progress);
  EXPECT_EQ(result.outcome, LateralOutcome::Cancelled);
  EXPECT_EQ(result.structure, nullptr);
}
}  // namespace
