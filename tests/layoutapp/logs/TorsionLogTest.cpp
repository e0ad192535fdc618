// Tests what the torsion log states about buildings that rotate.
#include <gtest/gtest.h>

#include "building/structure/WStructure.h"
#include "common/units/RegionScope.h"
#include "layoutapp/logs/TorsionalSensitivityLog.h"
#include "tests/building/SmallBuilding.h"

namespace {

// Returns the log for drifts of the outermost lines that are set by hand: they
// differ for N-S forces, but not for E-W forces.
std::string Write(REGION region, float high, float low, int nbcEdition = -1) {
  const RegionScope scope(region);
  LayoutResults results;
  const auto design = std::make_shared<BuildingDesignResults>();
  const WStructure structure = SmallBuilding().structure;
  design->storeys.resize(1);
  for (const size_t direction : {0u, 1u})
    for (const DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
      for (const bool positive : {true, false}) {
        TorsionCase each{.row = row, .positive = positive};
        each.high = {.line = 1, .force = 1000, .drift = direction == 0 ? high : 1};
        each.low = {.line = 0, .force = 1000, .drift = direction == 0 ? low : 1};
        each.average = (each.high.drift + each.low.drift) / 2;
        each.ratio = std::max(each.high.drift, each.low.drift) / each.average;
        StoreyResults::Torsion& torsion = design->storeys[0].torsion[direction];
        torsion.designedIrregular = IsUSA() && direction == 0;
        (torsion.designedIrregular ? torsion.designedCases : torsion.foundCases).push_back(each);
      }
  results.design = design;
  LayoutSettings settings;
  if (nbcEdition > 0) settings.design.nbcEdition = nbcEdition;
  return WriteTorsionalSensitivity({results, structure, settings});
}

bool Has(const std::string& log, const char* text) {
  return log.find(text) != std::string::npos;
}

TEST(TorsionalSensitivity, IsReportedWithItsConsequences) {
  const std::string us = Write(REGION::USA, 3, 1);  // the greater drift, 3, is 1.5 times the average of 2
  EXPECT_TRUE(Has(us, "S-N")) << us;
  EXPECT_TRUE(Has(us, "3.000 1.000 2.000  1.50")) << us;
  EXPECT_TRUE(Has(us, "W-E")) << us;
  EXPECT_TRUE(Has(us, "Amplification Factor Ax (ASCE 7 12.8.4.3)")) << us;

  const std::string regular = Write(REGION::Canada, 17, 3, 2015);  // the greater drift, 17, is 1.7 times the average
  EXPECT_TRUE(Has(regular, "= 1.700.")) << regular;
  EXPECT_TRUE(Has(regular, "B < 1.7,  so the structure is torsionally regular")) << regular;
  const std::string sensitive = Write(REGION::Canada, 18, 2, 2015);
  EXPECT_TRUE(Has(sensitive, "Type 7 - Torsional Sensitivity irregularity")) << sensitive;
  EXPECT_TRUE(Has(sensitive, "Dynamic Analysis required")) << sensitive;
}

}  // namespace
