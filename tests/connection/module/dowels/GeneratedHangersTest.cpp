// Tests rules that apply to all hangers, with random joints.
#include <algorithm>

#include "GeneratedJoints.h"
#include "platform/core/Text.h"

namespace {

struct GeneratedHangers : GeneratedJoints {
  JointFastener GetFastener(int number) const override {
    return number % 2 ? JointFastener::LagScrew : JointFastener::Bolt;
  }
};

void ExpectInsidePlate(const IPlate& plate) {
  const FastenerLayout fasteners = plate.GetFastenerLayout();
  const float D = fasteners.diameter, edge = 1.25f * D - 0.01f;
  ASSERT_FALSE(fasteners.centres.empty());
  for (const PlatePoint& p : fasteners.centres) {
    EXPECT_GE(std::min({p.x, p.y, plate.GetReach() - p.x, plate.GetHeight() - p.y}), edge);
    for (const PlatePoint& q : fasteners.centres) {
      const float along = plate.role == PlateRole::Face ? q.y - p.y : q.x - p.x;
      if (along > 0.01f) {
        ASSERT_GE(along, 3 * D - 0.01f);
      }
    }
  }
}

void ExpectInsideGirder(const PlateHanger& hanger) {
  const IBeamToBeamSloped& joint = hanger.joint;
  const FastenerLayout fasteners = hanger.face.GetFastenerLayout();
  const float washer = fasteners.washerSize / 2;
  ExpectFacePlatesOnGirder(hanger, 4 * fasteners.diameter, std::max(1.5f * fasteners.diameter, washer));
  if (fasteners.shape != FastenerShape::LagScrew) return;
  const float penetration = fasteners.length - hanger.face.thickness;
  EXPECT_LT(penetration, joint.girder.breadth);
  EXPECT_GE(penetration - fasteners.tipLength, 4 * fasteners.diameter - 0.01f);
}

void ExpectInsidePurlin(const PlateHanger& hanger) {
  const IMember& purlin = hanger.joint.purlin;
  const FastenerLayout bolts = hanger.side.GetFastenerLayout();
  const float end = !hanger.joint.HasPullout() ? 2 : purlin.isHardwood ? 2.5f : 3.5f;
  for (const PlatePoint& centre : bolts.centres) {
    EXPECT_GE(centre.x, end * bolts.diameter - Slack);
    EXPECT_GE(std::min(centre.y, purlin.depth - centre.y), 1.5f * bolts.diameter - Slack);
  }
  EXPECT_LE(hanger.side.width, purlin.depth + Slack);
}

TEST_F(GeneratedHangers, EveryFastenerHasItsMinimumDistancesInPlateAndMember) {
  ForEachDesign([](TestHanger& connector) {
    const PlateHanger& hanger = *connector.GetHanger();
    ExpectInsidePlate(hanger.face);
    ExpectInsidePlate(hanger.side);
    ExpectInsideGirder(hanger);
    ExpectInsidePurlin(hanger);
    // The weld to the face plate needs room, so the fasteners may be further from the purlin's end than the wood needs.
    // The strength has to follow from the real end distance.
    if (hanger.joint.HasPullout()) {
      const PlatePoint first = std::ranges::min(hanger.side.GetFastenerLayout().centres, {}, &PlatePoint::x);
      EXPECT_NEAR(connector.Side().GetSelection().layout.endDistance, first.x, Slack);
    }
  });
}

// The first size of bolts or screws that suffices for the wood fails here, since the plates or welds are too weak at
// any thickness. So the design has to try another size.
TEST_F(GeneratedHangers, AnotherSizeIsTriedWhereTheSteelFails) {
  for (const int number : {5265, 6439}) {
    TestHanger hanger(GetFastener(number));
    Generate(hanger, number);
    EXPECT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << number;
    EXPECT_EQ(hanger.Face().GetDetails().diameter, 0);
  }
}

TEST_F(GeneratedHangers, DrawingAndReportAgree) {
  ForEachDesign([](TestHanger& hanger) {
    const std::string report = hanger.Report();
    const std::vector<PlatePoint> centres = hanger.GetHanger()->face.GetFastenerLayout().centres;
    const auto inFirstRow = std::ranges::count(centres, centres[0].x, &PlatePoint::x);
    const auto rows = std::ssize(centres) / inFirstRow;
    EXPECT_TRUE(Says(report, Format(rows == 1 ? "%d row of %d " : "%d rows of %d ", rows, inFirstRow)));
    EXPECT_TRUE(Says(report, Format("=  %d ", 2 * std::ssize(centres))));
    EXPECT_FALSE(Says(report, "nan") || Says(report, " inf"));
  });
}

TEST_F(GeneratedHangers, ADesignIsTheSameWhenItsDetailsAreEntered) {
  ForEachDesign([](TestHanger& hanger) {
    if (!hanger.IsSelectionAdequate()) return;
    const std::string found = hanger.Report();
    hanger.TransferResultsToDetails();
    ASSERT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.Face().outcome.checkOnly);
    if (hanger.IsDesignAdequate()) {
      EXPECT_EQ(hanger.Report(), found);
    }
  });
}

TEST_F(GeneratedHangers, DisplayUnitsChangeNoResult) {
  ForEachDesign([](TestHanger& hanger) {
    const std::string imperial = hanger.Report();
    hanger.SetUnits(Metric);
    ASSERT_FALSE(hanger.Design());
    hanger.SetUnits(Imperial);
    EXPECT_EQ(hanger.Report(), imperial);
  });
}

// A joint that resists a load also resists every smaller one. So the least sufficient number of fasteners never
// decreases as the load grows, whatever details are left to the design.
TEST_F(GeneratedHangers, AJointThatResistsALoadResistsEverySmallerOne) {
  ForEachDesign([](TestHanger& hanger) {
    if (!hanger.IsSelectionAdequate()) return;
    hanger.TransferResultsToDetails();
    const float gravity = Lb(hanger.GetJoint().GetGravityLoad()), pullout = Lb(hanger.GetJoint().GetPulloutLoad());
    for (const auto& [down, out] : {std::pair{0.9f, 1.0f}, {0.1f, 1.0f}, {1.0f, 0.5f}, {0.5f, 0.5f}}) {
      hanger.Load(down * gravity, out * pullout);
      EXPECT_TRUE(!hanger.Design() && hanger.IsSelectionAdequate()) << down << ' ' << out;
    }
  });
}

// The test enters the rows and the spacing. If the design chose them, more load might need fewer fasteners: the search
// fills a row at close spacing before it increases the spacing or adds a row. The test excepts joints in which the
// girder's shear determines the height of the fasteners: more load moves these up, where fewer may suffice.
TEST_F(GeneratedHangers, MoreLoadNeverNeedsFewerFastenersOfOneSizeAndSpacing) {
  ForEachDesign([](TestHanger& hanger) {
    if (!hanger.IsSelectionAdequate()) return;
    hanger.TransferResultsToDetails();
    IBoltDetails& details = hanger.Face().GetDetails();
    details.perRow = 0;
    details.spacingPar = std::max(details.spacingPar, 3 * details.diameter);
    const float gravity = Lb(hanger.GetJoint().GetGravityLoad()), pullout = Lb(hanger.GetJoint().GetPulloutLoad());
    int before = 0;
    for (float share = 0.3f; share < 1.5f; share += 0.1f) {
      hanger.Load(share * gravity, pullout);
      if (hanger.Design() || !hanger.Face().outcome.selectionAdequate || !hanger.Face().outcome.steelHolds) break;
      const int count = hanger.Face().GetSelection().layout.GetCount();
      const bool isLifted = IsLiftedByShear(*hanger.Face().GetSelection().shear);
      // If no number of fasteners is sufficient, the design keeps the least number.
      EXPECT_TRUE(count >= before || isLifted || !hanger.IsDesignAdequate()) << share;
      before = count;
    }
  });
}

}  // namespace
