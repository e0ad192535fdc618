#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/ijoist/SystemFactor.h"
#include "tests/member/FirmJoists.h"

namespace {

// The system factor of I-joists depends on the wood of their flanges. Joists farther apart than 24 in have none, and
// neither have those that are installed with the program.
TEST(IJoistSystemFactor, DependsOnTheFlanges) {
  for (const REGION country : {REGION::USA, REGION::Canada}) {
    const RegionScope region(country);
    UseEditionOf(JoistFirm::Drumlett);
    ServiceConditions service;
    service.usage = Usage::FloorJoist;
    service.loadSharing = LoadSharing::Case1;
    Candidate joist;
    joist.material.materialType = MaterialType::IJoist;
    joist.material.custom = true;
    const float inch = ToInternalLength(1, Imperial, Scale::Inch), first = country == REGION::USA ? 1.15f : 1.1f;
    for (const auto& [group, factor] :
         {std::pair{-1, 1.0f}, {0, first}, {1, 1.04f}, {2, 1.07f}, {3, 1.0f}, {4, 1.0f}}) {
      joist.species.speciesGroup = group;
      service.spacing = 24 * inch;
      EXPECT_EQ(GetIJoistSystemFactor(service, joist), factor) << group;
      service.spacing = 25 * inch;
      EXPECT_FALSE(GetIJoistSystemFactor(service, joist)) << group;
    }
    service.spacing = 16 * inch;
    joist.material.custom = false;
    for (const Usage usage : {Usage::FloorJoist, Usage::Beam}) {
      service.usage = usage;
      EXPECT_EQ(GetIJoistSystemFactor(service, joist), 1);
    }
  }
}

}  // namespace
