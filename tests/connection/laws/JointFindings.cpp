// Tests what the report says about a joint, and when.
#include <gtest/gtest.h>

#include "RandomJoint.h"
#include "common/connections/CLoad.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/plates/PlateWeldCheck.h"

namespace {

constexpr PlateRole Face = PlateRole::Face, Side = PlateRole::Side;
using enum DetailsField;

// Returns a hanger with a glulam girder of 5.125 x 24 in, which slopes by 30
// degrees, and a glulam purlin of 3.125 x 12 in.
RandomJoint Hanger(JointFastener fastener, float gravity, float pullout = 0) {
  RandomJoint joint;
  joint.fastener = fastener;
  joint.girder = {.width = 5.125f, .depth = 24};
  joint.purlin = {.width = 3.125f, .depth = 12};
  joint.gravity = gravity;
  joint.pullout = pullout;
  joint.gravityDuration = ConnectionDuration::TenYears;
  joint.pulloutDuration = ConnectionDuration::TenMinutes;
  return joint;
}

std::string Report(const RandomJoint& joint, const ShownDetails& typed = {}) {
  const DesignedJoint designed(joint, typed);
  return designed.GetRefusal() ? designed.GetRefusal()->detail : designed.GetReport();
}

testing::AssertionResult Says(const std::string& report, const char* words) {
  if (report.find(words) != std::string::npos) return testing::AssertionSuccess() << report;
  return testing::AssertionFailure() << "no \"" << words << "\" in\n" << report;
}

struct JointFindings : testing::Test {
  JointCountry country{REGION::USA};
};

// A load of 13250 lb passes, if the girder is reinforced below the load, which hangs below its mid-depth. One of 13300
// lb exceeds the girder's shear strength by 0.2 %. Both exceed the purlin's shear strength of 11428 lb.
TEST_F(JointFindings, AGirderThatIsTooWeakInShearIsReportedAsTheReason) {
  RandomJoint joint = Hanger(JointFastener::Bolt, 13250);
  joint.purlin.depth = 18;
  joint.slope = 18.43f;
  joint.gravityDuration = ConnectionDuration::TwoMonths;
  EXPECT_TRUE(
      Says(Report(joint),
           "\nPASS only if the girder is reinforced against tension perpendicular to grain and the purlin passes a "
           "separate shear check.\n"));
  joint.gravity = 13300;
  const std::string failed = Report(joint);
  EXPECT_TRUE(Says(failed, "Governing:  ratio 1.002, shear in the member at the fasteners (face plates)"));
  EXPECT_FALSE(Says(failed, "ncrease plate thickness") || Says(failed, "Steel Design Failure"));
}

// A purlin of 3.125 x 6 in has a shear strength of 2/3 x 265 psi x 3.125 x 6 = 3312 lb.
TEST_F(JointFindings, AJointPassesOnlyWithAPurlinThatResistsItsShear) {
  for (const float pounds : {3300.0f, 3400.0f}) {
    RandomJoint joint = Hanger(JointFastener::Bolt, pounds);
    joint.purlin.depth = 6;
    const bool exceeded = pounds > 3312;
    EXPECT_EQ(bool(Says(Report(joint), "shear strength of Purlin is only 3312 lbs")), exceeded);
    EXPECT_TRUE(Says(Report(joint), exceeded ? "\nPASS only if the purlin passes a separate shear check.\n"
                                             : "\nPASS - all checks of this connection are satisfied.\n"));
  }
}

// The load of 3000 lb acts 5.125/2 + 0.75 in from the girder's axis.
TEST_F(JointFindings, TheReportContainsTheTorsionInTheGirder) {
  EXPECT_TRUE(Says(Report(Hanger(JointFastener::Bolt, 3000)), "with a moment of 828 lbs-ft"));
}

TEST_F(JointFindings, ScrewsHaveLeadHolesAndValuesUpToOneInch) {
  EXPECT_TRUE(Says(Report(Hanger(JointFastener::LagScrew, 3000)), "Drill lead holes"));
  EXPECT_FALSE(Says(Report(Hanger(JointFastener::Bolt, 3000)), "Drill lead holes"));
  RandomJoint heavy = Hanger(JointFastener::LagScrew, 14000);
  heavy.girder = {.width = 8.75f, .depth = 36};
  const DesignedJoint designed(heavy);
  EXPECT_TRUE(designed.GetRefusal() || designed.GetHanger().face.GetFastenerLayout().diameter < 25.5f);
  heavy.gravity = 2000;
  for (const auto& [size, warns] : {std::pair("1", false), {"1-1/8", true}}) {
    const std::string report = Report(heavy, {{{Face, Size}, size}});
    EXPECT_TRUE(Says(report, (std::string("diameter: ") + size).c_str()));
    EXPECT_EQ(bool(Says(report, "TQR has lateral design values only up to 1\"")), warns) << size;
  }
}

TEST_F(JointFindings, TheSearchBeginsWithTheLargestScrewIfTheProfileHasALargerOne) {
  const DesignedJoint usual(Hanger(JointFastener::LagScrew, 500));
  usual.GetConnector().GetJoint().settings.lagScrewSize = "1-1/4";
  const JointRefusal refusal = usual.GetConnector().Design();
  EXPECT_FALSE(refusal && refusal->headline == Headline::InternalError);
  EXPECT_TRUE(refusal || usual.GetHanger().face.GetFastenerLayout().diameter < 25.5f);
}

// Both face plates are welded into one hanger, so two single bolts restrain the girder as it dries. This reduces their
// strength of 2155 lb to 0.4 of its value.
TEST_F(JointFindings, SingleBoltsInGreenWoodCountAsAGroup) {
  RandomJoint joint = Hanger(JointFastener::Bolt, 800);
  joint.girder.wetFabrication = true;
  EXPECT_TRUE(Says(Report(joint, {{{Face, Rows}, "1"}, {{Face, PerRow}, "1"}}), "Z' =   862 lbs"));
}

TEST_F(JointFindings, FastenersThatRestrainShrinkingWoodCauseAWarning) {
  RandomJoint deep = Hanger(JointFastener::Bolt, 3000);
  deep.purlin.depth = 24;
  const ShownDetails twoRows{{{Side, Size}, "1/2\""}, {{Side, Rows}, "2"}, {{Side, SpacingPerp}, "11"}};
  EXPECT_FALSE(Says(Report(deep), "cross-grain shrinkage"));
  // The warning about two rows in the side plates doesn't depend on their load: here they have none.
  EXPECT_TRUE(Says(Report(deep, twoRows), "rows in side plate"));
  // The inner shear plates of the two face plates are 8.75 + 2 x 1.75 = 12.3 in apart horizontally. Perpendicular to
  // the grain of a girder at 45 degrees, that is 8.7 in.
  RandomJoint steep = Hanger(JointFastener::ShearPlate, 2000);
  steep.girder = {.material = "timber", .width = 7.5f, .depth = 23.5f};
  steep.purlin = {.width = 8.75f, .depth = 12};
  steep.slope = 45;
  EXPECT_TRUE(Says(Report(steep), "of the two face plates are up to 8-"));

  const JointCountry canada(REGION::Canada);
  RandomJoint riveted = Hanger(JointFastener::Rivet, 20);
  riveted.girder = {.width = 130, .depth = 608};
  riveted.purlin = {.width = 130, .depth = 304};
  riveted.slope = 45;
  riveted.gravityDuration = ConnectionDuration::Standard;
  for (const bool green : {false, true}) {
    riveted.girder.wetFabrication = green;
    EXPECT_EQ(bool(Says(Report(riveted), "green when riveted")), green);
  }
}

TEST_F(JointFindings, AWeldHasToBeFourTimesAsLongAsItsSize) {
  const ModuleSettings settings = ReadModuleSettings("");
  for (const auto& [size, tooShort] : {std::pair(9.0f, false), {11.0f, true}}) {
    const PlateWeldCheck weld = CheckWeldSize(size, 40, Inch / 2, Inch / 2, settings);
    EXPECT_EQ(weld.tooShort, tooShort);
    EXPECT_EQ(weld.ok, !tooShort);
  }
  // The load needs a weld size of 1 mm, for which a length of 15 mm suffices. The thickness of the plates requires a
  // larger size, but the least length doesn't increase with that.
  EXPECT_TRUE(CheckWeldSize(1, 15, Inch / 2, Inch / 2, settings).ok);
}

TEST_F(JointFindings, EnteredDetailsThatFailAreReported) {
  const std::string failed = Report(Hanger(JointFastener::Bolt, 5000), {{{Face, PerRow}, "1"}, {{Face, Rows}, "1"}});
  EXPECT_TRUE(Says(failed, "What to change: set \"Bolts per Row\" of the face plates to \"(unknown)\"") ||
              Says(failed, "What to change: set \"Rows per Plate\" of the face plates to \"(unknown)\""));
  EXPECT_TRUE(Says(Report(Hanger(JointFastener::Bolt, 3000), {{{Face, Thickness}, "1-1/2"}}),
                   "Plate thickness is more than 1-1/4\""));
  const std::string weakSteel =
      Report(Hanger(JointFastener::Bolt, 3000, 5200), {{{Face, Thickness}, "1/4"}, {{Face, PerRow}, "2"}});
  EXPECT_TRUE(Says(weakSteel, "The connection fails in bending of the plates (face plates): ratio 1.9"));
}

// A pull-out load goes from the bolts of the side plates to the fasteners of the face plates. If it acted lower than
// these, it would turn the face plates. Here the purlin hangs at the top, in the middle, and at the bottom of the
// girder.
TEST_F(JointFindings, APulloutLoadActsLevelWithTheFastenersOfTheFacePlates) {
  for (const JointFastener fastener : {JointFastener::Bolt, JointFastener::LagScrew, JointFastener::ShearPlate})
    for (const float offset : {0.0f, 8.0f, 16.5f}) {
      RandomJoint joint = Hanger(fastener, 1000, 3000);
      joint.girder.width = 6.75f;
      joint.purlin.depth = 7.5f;
      joint.slope = 9.46f;
      joint.offset = offset;
      const DesignedJoint designed(joint);
      ASSERT_TRUE(designed.Passes()) << offset;
      const PlateHanger& hanger = designed.GetHanger();
      const std::vector<float> pulled = hanger.face.GetHeightsNextToWeld();
      EXPECT_NEAR(hanger.plateOffset + (pulled.front() + pulled.back()) / 2, hanger.side.GetMiddleHeight(), 4)
          << offset;
    }
}

// The design prefers a few large bolts in a longer plate to many small ones, and leaves room for their washers.
TEST_F(JointFindings, SuggestedDesignsCanBeBuilt) {
  RandomJoint joint = Hanger(JointFastener::Bolt, 3000, 3000);
  const DesignedJoint designed(joint);
  const FastenerLayout bolts = designed.GetHanger().face.GetFastenerLayout();
  EXPECT_TRUE(designed.Passes());
  EXPECT_GE(bolts.diameter, 12.6f);
  EXPECT_FALSE(bolts.backingPlate);
}

}  // namespace
