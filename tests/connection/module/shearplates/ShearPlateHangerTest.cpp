// Tests the hanger with shear plates: hand calculations, refusals, details, and random joints.
#include <algorithm>

#include "connection/module/details/DetailsEditor.h"
#include "connection/module/shearplates/IShearPlateBtBSloped.h"
#include "platform/core/Text.h"
#include "tests/connection/module/PurlinJob.h"
#include "tests/connection/module/dowels/GeneratedJoints.h"

namespace {

IShearPlateBtBSloped& FaceOf(const IConnector& connector) {
  return static_cast<IShearPlateBtBSloped&>(connector.GetFaceGroup());
}

struct ShearPlateHanger : DowelTest {
  float Capacity() {
    EXPECT_FALSE(hanger.Design());
    return Lb(selection.resistance.capacity);
  }
  void Give(int size, int total, int rows, float rowSpacing, float spacing) {
    details.plateSize = size, details.perRow = total, details.rowsPerPlate = rows;
    details.spacingPerp = rowSpacing * Inch, details.spacingPar = spacing * Inch;
  }
  TestHanger hanger{JointFastener::ShearPlate};
  IBeamToBeamSloped& joint = hanger.GetJoint();
  IShearPlateDetails& details = FaceOf(hanger).GetDetails();
  const ShearPlateSelection& selection = FaceOf(hanger).GetSelection();
};

// Hand calculation of one shear plate of 2-5/8 in in each face plate. At 60 degrees to the grain it resists N = 2670 x
// 1860 / (2670 x 0.75 + 1860 x 0.25) = 2012.6 lb. At the purlin's downhill face, the purlin's bottom is 15.713 in
// above the girder's lower edge. The shear plate of the uphill face plate is 1.5 in higher, and 4.9375 in further
// uphill. So its edge distance Eq is 17.213 cos 30 - 4.9375 sin 30 = 12.44 in, rounded up to 12-15/32 in. The
// effective depth there is Eq + 1.309 = 13.78 in. The seat causes a moment of 1125 lb in, which the bolt resists 1.5
// in above the purlin's bottom. Face plates of 1/4 in just suffice for this, since the end of the seat bears on the
// girder with its whole thickness of 7/16 in.
TEST_F(ShearPlateHanger, OneSmallPlateInEachFacePlateCarries4025Pounds) {
  EXPECT_NEAR(Capacity(), 4025.3f, 0.1f);
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate());
  EXPECT_NEAR(selection.layout.edgeDistance / Inch, 12.469f, 0.001f);
  EXPECT_NEAR(selection.shear->effectiveDepth / Inch, 13.778f, 0.001f);
  EXPECT_NEAR(hanger.GetHanger()->plateOffset, 0, 0.01f);
  EXPECT_FLOAT_EQ(hanger.GetHanger()->face.thickness / Inch, 0.25f);
  EXPECT_FLOAT_EQ(hanger.GetHanger()->bearing.thickness / Inch, 0.4375f);
  for (const char* line : {"2-5/8\" Shear Plates with 3/4\" bolts.", "= 2 shear plates in total", "P' =  5340 lbs",
                           "Q' =  3720 lbs", "N' =  4025 lbs  Ratio: 0.75", "Round Washers", "Shear per bolt"})
    EXPECT_TRUE(Says(hanger.Report(), line));
  EXPECT_FALSE(Says(hanger.Report(), "Arranged") || Says(hanger.Report(), "metal"));
  hanger.SetUnits(Metric);
  EXPECT_TRUE(Says(hanger.Report(), "2-5/8\" Shear plates (66.5 mm) with 3/4\" bolts (19.05 mm.)"));
}

TEST_F(ShearPlateHanger, ServiceConditionsAndSteelLimitTheCapacity) {
  Give(1, 1, 1, 0, 0);
  for (const auto& [code, CM] : {std::pair(102, 0.7f), {104, 0.8f}, {105, 0.7f}, {100, 1}}) {
    joint.girder.serviceCode = code;
    EXPECT_NEAR(Capacity(), 4025.3f * CM, 0.1f) << code;
  }
  joint.SetLoads(Kn(3000), ConnectionDuration::TenMinutes, 0, ConnectionDuration::TenMinutes);
  EXPECT_NEAR(Capacity(), 5800, 0.1f);
  EXPECT_TRUE(Says(hanger.Report(), "metal governs, not that of the wood: 2900 lbs"));
  joint.girder.temperatureClass = 2;
  joint.girder.treatmentFactor = 0.9f;
  EXPECT_NEAR(Capacity(), 4025.3f * 1.6f * 0.7f * 0.9f, 0.1f);
}

// The calculation is in worked-examples.md of the manual.
TEST_F(ShearPlateHanger, SpacingAndGroupActionReduceTwoLargePlatesInARow) {
  Give(2, 2, 1, 0, 5.5f);
  EXPECT_NEAR(Capacity(), 11370, 1);
  EXPECT_NEAR(selection.resistance.Cdelta, 0.860f, 0.001f);
  EXPECT_NEAR(selection.resistance.Cg, 0.9865f, 0.0002f);
  EXPECT_TRUE(Says(hanger.Report(), "4\" Shear Plates with 3/4\" bolts."));
}

// On a girder at 5 degrees, the shear plates of the two face plates differ in depth by 6.75 sin 5 = 0.588 in.
TEST_F(ShearPlateHanger, ASmallDistanceFromEitherEdgeReducesTheCapacity) {
  joint.Place(5, 0);
  Give(1, 1, 1, 0, 0);
  for (const auto& [edge, factor] : {std::pair(2.125f, 0.915f), {10, 1}, {24 - 0.588f - 1.65f, 0.952f}}) {
    details.edgeDistance = edge * Inch;
    Capacity();
    EXPECT_NEAR(selection.resistance.Cdelta, factor, 0.001f) << edge;
  }
}

// Parallel to the grain, under a load perpendicular to it, shear plates of 4 in need only their least spacing of 5 in.
TEST_F(ShearPlateHanger, SpacingDoesNotReduceRowsOnANearlyLevelGirder) {
  for (const float slope : {0.5f, 1.1f}) {
    joint.Place(slope, 0);
    Give(2, 2, 2, 5, 0);
    Capacity();
    EXPECT_EQ(selection.resistance.Cdelta, 1) << slope;
  }
}

TEST_F(ShearPlateHanger, AnIncompleteRowIsDrawnAndCountedAsSuch) {
  Give(1, 3, 2, 5, 5);
  const float capacity = Capacity();
  EXPECT_NEAR(capacity, 4025.3f * (2 * selection.resistance.Cg + 1), 1);
  EXPECT_EQ(hanger.GetHanger()->face.GetFastenerLayout().centres.size(), 3u);
  // The effective depth extends to the rim of the upper shear plate in the inner row, which is full. The centre of this
  // shear plate is 5 in above the single shear plate of the outer row, and 5 in closer to the purlin. So the effective
  // depth is 5 cos 30 + 5 sin 30 + 1.309 in more than the edge distance.
  EXPECT_NEAR((selection.shear->effectiveDepth - selection.layout.edgeDistance) / Inch, 8.139f, 0.001f);
  details.stagger = 1;
  Capacity();
  const std::vector<PlatePoint> centres = hanger.GetHanger()->face.GetFastenerLayout().centres;
  EXPECT_FLOAT_EQ(centres.at(2).y, (centres[0].y + centres[1].y) / 2);
}

TEST_F(ShearPlateHanger, MoreShearPlatesAreChosenIfOtherPartsOfTheHangerNeedThem) {
  const struct {
    float gravity, pullout, edgeDistance, thickness;  // loads in lb; edge distance and plate thickness in inches
  } cases[] = {
      {4000, 0, 2.75f, 0},     // with one shear plate, the effective depth is too small for the shear in the girder
      {2000, 2000, 2.75f, 0},  // a single shear plate would be too far below the purlin for the pull-out load
      {1000, 5000, 0, 0.35f},  // one shear plate doesn't keep the face plate from bending
  };
  for (const auto& c : cases) {
    hanger.Load(c.gravity, c.pullout);
    details.edgeDistance = c.edgeDistance * Inch;
    details.plateThickness = c.thickness * Inch;
    details.perRow = 1;
    Capacity();
    EXPECT_TRUE(selection.resistance.capacity >= Kn(c.gravity));
    EXPECT_FALSE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << c.gravity;
    details.perRow = 0;
    Capacity();
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << c.gravity << hanger.Report();
  }
}

// The side plates usually cover a third of the purlin's depth, and only 2 in of this height are welded to the face
// plates. Here the weld has to be as long as the whole face plate. With one shear plate that is 12.93 in: the shear
// plate is at the girder's mid-depth, 18.87 in above the purlin's bottom, and the corner of the uphill plate is on the
// girder's edge, 7.45 in above the purlin's bottom.
TEST_F(ShearPlateHanger, TheWeldIsExtendedBeforeThePlates) {
  joint.girder = GlulamMember(10.75f, 22.5f);
  joint.purlin = GlulamMember(8.75f, 27);
  joint.Place(20, 0);
  for (const float pounds : {3000.0f, 12000.0f, 19000.0f}) {
    hanger.Load(pounds);
    EXPECT_FALSE(hanger.Design());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
    EXPECT_FLOAT_EQ(hanger.GetHanger()->face.weldLength, hanger.GetHanger()->face.length);
    if (pounds == 3000) {
      EXPECT_NEAR(hanger.GetHanger()->face.weldLength / Inch, 12.93, 0.01);
    }
    EXPECT_FLOAT_EQ(hanger.GetHanger()->face.thickness, Inch / 4);
  }
}

// A pull-out load has no lever arm, since the bolts of the side plates are as high as the shear plates. If no edge
// distance is entered, the shear plate is 12.44 in from the girder's lower edge, and 1.5 in above the purlin's bottom.
// With an entered edge distance of 17 in, it is 1.5 + (17 - 12.44) / cos 30 = 6.76 in above the purlin's bottom.
TEST_F(ShearPlateHanger, APulloutLoadHasNoLeverArm) {
  hanger.Load(1000, 1000);
  Give(1, 1, 1, 0, 0);
  details.edgeDistance = 17 * Inch;
  Capacity();
  const PlateHanger& result = *hanger.GetHanger();
  EXPECT_NEAR((result.plateOffset + result.face.GetHeightsNextToWeld().at(0)) / Inch, 6.76f, 0.02f);
  for (const PlatePoint& bolt : result.side.GetFastenerLayout().centres) EXPECT_NEAR(bolt.y / Inch, 6.76f, 0.02f);
}

TEST_F(ShearPlateHanger, FailuresAreReportedWithTheReason) {
  Give(1, 1, 1, 0, 0);
  details.plateThickness = Inch / 4;
  details.edgeDistance = 2.75f * Inch;  // effective depth 5.75 in, shear strength 2998 lb
  hanger.Load(4000);
  EXPECT_GT(Capacity(), 4000);
  EXPECT_FALSE(hanger.IsSelectionAdequate());
  EXPECT_TRUE(Says(hanger.Report(), "Effective depth de does not provide"));
  EXPECT_TRUE(Says(hanger.Report(), "Design Check Only"));

  details.edgeDistance = 22 * Inch;
  EXPECT_TRUE(Says(hanger.Design(), "face plates do not fit"));
  details.plateThickness = Inch / 8;
  EXPECT_TRUE(Says(hanger.Design(), "less than the minimum allowable plate thickness"));
  details = {};
  hanger.Load(90000);
  Capacity();
  EXPECT_TRUE(Says(hanger.Report(), "Strongest possible connection failed"));
  EXPECT_TRUE(Says(hanger.Report(), "Largest possible de"));
}

TEST_F(ShearPlateHanger, MembersThatCannotHaveShearPlatesAreRefused) {
  const auto refusal = [&](float breadth, float depth, float offset = 0) {
    joint.girder = GlulamMember(breadth, depth);
    joint.Place(30, offset * Inch);
    return FaceOf(hanger).CheckConnection();
  };
  EXPECT_TRUE(Says(refusal(1.4f, 24), "too thin"));
  EXPECT_TRUE(Says(refusal(3, 2.9f), "too narrow"));
  EXPECT_TRUE(Says(refusal(3, 7.25f), "even one 2-5/8\""));
  EXPECT_TRUE(Says(refusal(3, 24, 23), "long enough connection"));
  joint.settings.materialRemoved = 0.1f;
  EXPECT_TRUE(Says(refusal(1.5f, 11.25f), "removal of more than 25% of"));
  EXPECT_FALSE(refusal(1.5f, 24));
  joint.girder.isBuiltUp = true;
  EXPECT_TRUE(Says(FaceOf(hanger).CheckConnection(), "built-up"));

  const RegionScope canada(REGION::Canada);
  IConnector canadian(GetConnectorKind(JointFastener::ShearPlate));
  EXPECT_TRUE(Says(canadian.Design(PurlinJob()), "Choose timber rivets."));
}

struct ShearPlatePanel : USJointTest {
  ShearPlatePanel() { EXPECT_FALSE(connector.CheckInput(job)); }
  DetailsLine Line(DetailsField field) const {
    const std::vector<DetailsLine> lines = editor.Describe(PlateRole::Face);
    return *std::ranges::find(lines, field, &DetailsLine::field);
  }
  std::string Offered(DetailsField field) const {
    std::string texts;
    for (const DetailsChoice& choice : Line(field).choices)
      if (choice.value != 0) texts += (texts.empty() ? "" : " ") + choice.text;
    return texts;
  }
  void Choose(DetailsField field, const std::string& text) {
    const std::vector<DetailsChoice> choices = Line(field).choices;
    editor.Choose(PlateRole::Face, field, std::ranges::find(choices, text, &DetailsChoice::text) - choices.begin());
    EXPECT_EQ(Line(field).shown, text);
  }
  IConnector connector{GetConnectorKind(JointFastener::ShearPlate)};
  DetailsEditor editor{connector};
};

// Three rows of small shear plates cover 10.375 in of the 19.9 in between the least edge distances. So the
// vertical spacing in a row can be up to 11.0 in.
TEST_F(ShearPlatePanel, OffersOnlyValuesThatFit) {
  using enum DetailsField;
  Choose(Size, "2-5/8\"");
  Choose(Rows, "3");
  EXPECT_EQ(Offered(PerRow), "3 5 6 7 8 9 10 11 12");
  Choose(PerRow, "6");
  editor.FitToJoint();
  EXPECT_EQ(Line(PerRow).shown, "6");
  EXPECT_EQ(Offered(Rows), "1 2 3");
  EXPECT_EQ(Offered(SpacingPar), "3-1/2 4-1/32 11");

  editor.Type(PlateRole::Face, SpacingPar, "1");  // less than the least spacing
  EXPECT_EQ(Line(SpacingPar).shown, "(unknown)");
  editor.Type(PlateRole::Face, SpacingPar, "4");
  editor.Type(PlateRole::Face, EdgeDistance, "20");
  editor.FitToJoint();
  EXPECT_EQ(Line(EdgeDistance).shown, "(unknown)");
  EXPECT_EQ(Line(SpacingPar).shown, "4");

  Choose(PerRow, "3");
  EXPECT_FALSE(Line(SpacingPar).enabled);
  job.Girder().depth = 12 * Inch;
  ASSERT_FALSE(connector.CheckInput(job));
  editor.FitToJoint();
  EXPECT_EQ(Line(Rows).shown, "(unknown)");
  EXPECT_EQ(Line(Size).shown, "2-5/8\"");
}

// Five shear plates may form one to five rows. The greatest value that a list offers must be possible with five shear
// plates in some number of rows, and not only with a single shear plate.
TEST_F(ShearPlatePanel, TheGreatestLengthAllowsForAllShearPlates) {
  using enum DetailsField;
  Choose(PerRow, "5");
  for (const DetailsField field : {SpacingPerp, SpacingPar, EdgeDistance}) {
    Choose(field, Line(field).choices.back().text);
    Choose(field, "(unknown)");
  }
}

struct GeneratedShearPlates : GeneratedJoints {
  JointFastener GetFastener(int) const override { return JointFastener::ShearPlate; }
};

TEST_F(GeneratedShearPlates, EachHasItsMinimumDistancesAndIsDrawnAsReported) {
  ForEachDesign([](TestHanger& connector) {
    const PlateHanger& hanger = *connector.GetHanger();
    const FastenerLayout fasteners = hanger.face.GetFastenerLayout();
    const bool large = fasteners.shearPlateDiameter > 3 * Inch;
    const float edge = (large ? 2.5f : 1.5f) * Inch;
    ExpectFacePlatesOnGirder(hanger, edge, edge);
    for (const PlatePoint& p : fasteners.centres) {
      EXPECT_GT(std::min({p.x, p.y, hanger.face.width - p.x, hanger.face.length - p.y}),
                fasteners.shearPlateDiameter / 2);
      for (const PlatePoint& q : fasteners.centres)
        ASSERT_TRUE(&p == &q || std::hypot(p.x - q.x, p.y - q.y) > (large ? 5 : 3.5f) * Inch - 0.01f);
    }
    const ShearPlateLayout& layout = FaceOf(connector).GetSelection().layout;
    for (const float spacing : {layout.spacing, layout.rowSpacing})
      EXPECT_NEAR(std::remainder(32 * spacing / Inch, 1), 0, 0.01) << spacing;  // in steps of 1/32 in
    const std::string report = connector.Report();
    EXPECT_TRUE(Says(report, Format("= %d shear plates in total", 2 * fasteners.centres.size())));
    EXPECT_FALSE(Says(report, "nan") || Says(report, " inf"));
  });
}

TEST_F(GeneratedShearPlates, NeitherDisplayUnitsNorAcceptingTheDetailsChangeADesign) {
  ForEachDesign([](TestHanger& hanger) {
    const std::string found = hanger.Report();
    hanger.SetUnits(Metric);
    ASSERT_FALSE(hanger.Design());
    hanger.SetUnits(Imperial);
    EXPECT_EQ(hanger.Report(), found);
    if (!hanger.IsSelectionAdequate() || !hanger.IsDesignAdequate()) return;
    hanger.TransferResultsToDetails();
    FaceOf(hanger).MakeChoices()->FitToJoint();
    ASSERT_FALSE(hanger.Design());
    EXPECT_TRUE(FaceOf(hanger).outcome.checkOnly);
    EXPECT_EQ(hanger.Report(), found);
  });
}

// More load may need fewer shear plates in two cases: if the girder's shear moves the shear plates up, which this test
// accepts, or if the face plates extend below the purlin, where they have more room.
TEST_F(GeneratedShearPlates, MoreLoadNeverNeedsFewerShearPlatesOfOneSize) {
  ForEachDesign([](TestHanger& hanger) {
    IShearPlateBtBSloped& face = FaceOf(hanger);
    face.GetDetails().plateSize = face.GetSelection().layout.size;
    const float gravity = Lb(hanger.GetJoint().GetGravityLoad());
    int before = 0;
    for (float share = 0.3f; share < 1.5f; share += 0.2f) {
      hanger.Load(share * gravity);
      if (face.SelectFasteners({}) || !face.outcome.selectionAdequate || !face.outcome.steelHolds) break;
      const IBeamToBeamSloped& joint = hanger.GetJoint();
      const float reach = joint.GetFacePlateReach(face.GetPlate().width, face.GetPlate().thickness);
      if (!joint.FitsMinimumLength(reach)) break;  // no plate has room for its weld
      EXPECT_TRUE(face.GetSelection().layout.total >= before || IsLiftedByShear(*face.GetSelection().shear)) << share;
      before = face.GetSelection().layout.total;
    }
  });
}

}  // namespace
