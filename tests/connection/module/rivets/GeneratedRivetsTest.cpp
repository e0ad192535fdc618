// Tests rules that apply to all riveted hangers, with random joints.
#include <algorithm>
#include <random>

#include "RivetJoints.h"
#include "connection/module/rivets/RivetTables.h"

namespace {

constexpr int JointCount = 120;
constexpr float Slack = 0.6f;  // mm: tolerance of the design, and rounding

struct GeneratedRivets : RivetTest {
  // Designs random hangers, and calls `check` for each one that has a design.
  template <class Check>
  void ForEachDesign(Check check) {
    int adequate = 0;
    for (int number = 0; number < JointCount; ++number) {
      SCOPED_TRACE(number);
      RivetedHanger hanger;
      Generate(hanger, number);
      if (const JointRefusal refusal = hanger.CheckAndDesign()) {
        EXPECT_EQ(refusal->headline, Headline::InvalidMethod) << refusal->detail;
        continue;
      }
      adequate += hanger.IsSelectionAdequate();
      check(hanger);
    }
    EXPECT_GT(adequate, JointCount / 3);
  }

  static void Generate(RivetedHanger& hanger, int seed) {
    std::mt19937 random(seed);
    const auto between = [&](float low, float high) { return std::lerp(low, high, random() % 1000 / 999.0f); };
    const auto member = [&](float shallowest, float deepest) {
      const float breadth = between(64, 220);
      IMember wood = CanadianGlulam(breadth, between(shallowest, deepest));
      if (random() % 3 == 0) wood.materialType = MaterialType::Sawn, wood.speciesGroup = random() % 4;
      if (random() % 3 == 0) wood.serviceCode = random() % 4;
      return wood;
    };
    IBeamToBeamSloped& joint = hanger.GetJoint();
    joint.girder = member(230, 900);
    joint.purlin = member(89, joint.girder.depth);
    const float offset = random() % 2 ? 0 : between(-0.2f, 0.4f) * joint.purlin.depth;
    joint.Place(between(1, 75), offset);
    const float pullout = random() % 2 ? 0 : between(0.5f, 20);
    hanger.Load(between(0.02f, 0.4f) * joint.girder.breadth * joint.girder.depth / 1000, pullout);
  }
};

void ExpectInsidePlate(const IPlate& plate) {
  const FastenerLayout rivets = plate.GetFastenerLayout();
  ASSERT_GE(rivets.centres.size(), 4u);
  for (const PlatePoint& p : rivets.centres)
    ASSERT_GE(std::min({p.x, p.y, plate.GetReach() - p.x, plate.GetHeight() - p.y}), 12 - 0.01f);
}

// Checks the distances of the rivets and of the face plates from the edges of the girder. x is measured from the
// purlin's downhill face, and depths from the girder's lower edge, perpendicular to it.
void ExpectInsideGirder(const PlateHanger& hanger, const RivetSelection& selection) {
  const IBeamToBeamSloped& joint = hanger.joint;
  const FastenerLayout rivets = hanger.face.GetFastenerLayout();
  const float inner = joint.settings.plateClearance / 2 + hanger.side.thickness;
  const auto getDepths = [&](const std::vector<PlatePoint>& points) {
    std::vector<float> depths;
    for (const PlatePoint& point : points)
      for (const float x : {-inner - point.x, joint.purlin.breadth + inner + point.x})
        depths.push_back((joint.depthBelowPurlin + hanger.plateOffset + point.y) * joint.cosine - x * joint.sine);
    return std::ranges::minmax(depths);
  };
  const auto [lowest, highest] = getDepths(rivets.centres);
  EXPECT_GE(lowest, 50 - Slack);
  EXPECT_LE(highest, joint.girder.depth - 25 + Slack);
  EXPECT_NEAR(joint.girder.depth - highest, selection.layout.edgeEndDistance, 0.01f);
  EXPECT_LE(selection.shear->effectiveDepth, highest);
  const auto corners = getDepths({{hanger.face.width, 0}, {hanger.face.width, hanger.face.length}});
  EXPECT_GE(corners.min, -Slack);
  EXPECT_LE(corners.max, joint.girder.depth + Slack);
  EXPECT_LE(rivets.length - hanger.face.thickness - 3.2f, 0.7f * joint.girder.breadth + 0.01f);
}

// Checks that the spacings parallel and perpendicular to the grain are at least those for which the tables are valid.
void ExpectTabulatedSpacings(const PlateHanger& hanger, const IRivetDetails& layout) {
  const std::vector<PlatePoint> rivets = hanger.face.GetFastenerLayout().centres;
  const float inRow = rivets[1].y - rivets[0].y, betweenRows = rivets[layout.perRow].x - rivets[0].x;
  const IBeamToBeamSloped& joint = hanger.joint;
  const bool steep = joint.sine > joint.cosine;
  EXPECT_GE(inRow * std::max(joint.sine, joint.cosine), (steep ? layout.spacingPerp : layout.spacingPar) - 0.02f);
  EXPECT_GE(betweenRows * std::max(joint.sine, joint.cosine), (steep ? layout.spacingPar : layout.spacingPerp) - 0.02f);
}

void ExpectInsidePurlin(const PlateHanger& hanger, int rows) {
  const IMember& purlin = hanger.joint.purlin;
  const FastenerLayout rivets = hanger.side.GetFastenerLayout();
  for (const PlatePoint& centre : rivets.centres) {
    ASSERT_GE(centre.x, GetMinEndDistance(hanger.joint.HasPullout() ? rows : 0));
    ASSERT_GE(std::min(centre.y, purlin.depth - centre.y), 25 - Slack);
  }
  EXPECT_LE(hanger.side.width, purlin.depth + Slack);
  EXPECT_TRUE(!hanger.joint.HasPullout() || rivets.length - hanger.side.thickness - 3.2f <= purlin.breadth / 2);
}

TEST_F(GeneratedRivets, EveryRivetHasItsMinimumDistancesAndIsDrawnAsReported) {
  ForEachDesign([](RivetedHanger& connector) {
    const PlateHanger& hanger = *connector.GetHanger();
    ExpectInsidePlate(hanger.face);
    ExpectInsidePlate(hanger.side);
    ExpectInsideGirder(hanger, connector.Face().GetSelection());
    ExpectInsidePurlin(hanger, connector.Side().GetSelection().layout.rowsPerPlate);

    const std::string report = connector.Report();
    const std::vector<PlatePoint> centres = hanger.face.GetFastenerLayout().centres;
    const auto inFirstRow = std::ranges::count(centres, centres[0].x, &PlatePoint::x);
    EXPECT_TRUE(Holds(report, Format("%d rows of %d rivets", std::ssize(centres) / inFirstRow, inFirstRow)));
    EXPECT_TRUE(Holds(report, Format("within rows: %6.0f mm", centres[1].y - centres[0].y)));
    ExpectTabulatedSpacings(hanger, connector.Face().GetSelection().layout);
    EXPECT_FALSE(Holds(report, "nan") || Holds(report, " inf"));
  });
}

TEST_F(GeneratedRivets, ADesignIsTheSameInOtherUnitsAndWhenItsDetailsAreEntered) {
  ForEachDesign([](RivetedHanger& hanger) {
    if (!hanger.IsSelectionAdequate()) return;
    const std::string found = hanger.Report();
    hanger.SetUnits(Imperial);
    ASSERT_FALSE(hanger.Design());
    hanger.SetUnits(Metric);
    EXPECT_EQ(hanger.Report(), found);

    hanger.TransferResultsToDetails();
    ASSERT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.Face().outcome.checkOnly);
    if (hanger.IsDesignAdequate()) {
      EXPECT_EQ(hanger.Report(), found);
    }
  });
}

TEST_F(GeneratedRivets, MoreLoadNeverNeedsFewerRivetsInARow) {
  ForEachDesign([](RivetedHanger& hanger) {
    if (!hanger.IsSelectionAdequate()) return;
    hanger.TransferResultsToDetails();
    hanger.Face().GetDetails().perRow = 0;
    const float gravity = hanger.GetJoint().GetGravityLoad(), pullout = hanger.GetJoint().GetPulloutLoad();
    int before = 0;
    for (float share = 0.3f; share < 1.5f; share += 0.1f) {
      hanger.Load(share * gravity, pullout);
      if (hanger.Design() || !hanger.Face().outcome.selectionAdequate) break;
      EXPECT_GE(hanger.Face().GetSelection().layout.perRow, before) << share;
      before = hanger.Face().GetSelection().layout.perRow;
    }
  });
}

}  // namespace
