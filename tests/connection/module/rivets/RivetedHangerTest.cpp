// Tests the riveted hanger: hand calculations, refusals, and the choices that the details panel offers.
#include "RivetJoints.h"
#include "connection/module/details/DetailsEditor.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/rivets/IRivetPerp.h"
#include "connection/module/rivets/RivetReport.h"
#include "connection/module/rivets/RivetTables.h"

namespace {

using Rivets = RivetTest;

IRivetDetails FourRowsOfSix(float distance) {
  IRivetDetails details;
  details.rowsPerPlate = 4, details.perRow = 6, details.rivetLength = 65;
  details.spacingPar = details.spacingPerp = 25;
  details.plateThickness = 6.35f, details.edgeEndDistance = distance;
  return details;
}

PurlinJob MakeGlulamJob() {
  PurlinJob job;
  PurlinJob::Choose(job.Girder(), "CA glulam.oxb", "D.Fir-L", "24f-E", 130 / Inch, 608 / Inch);
  PurlinJob::Choose(job.Purlin(), "CA glulam.oxb", "D.Fir-L", "24f-E", 80 / Inch, 304 / Inch);
  job.Load().force2 = 25;
  job.Load().duration1 = job.Load().duration2 = ConnectionDuration::Standard;
  return job;
}

TEST_F(Rivets, TableValuesAreInterpolatedAndExtrapolated) {
  EXPECT_NEAR(GetPerpGroupFactor(3, 5), (0.22 + 0.5 + 0.17 + 0.39) / 4, 1e-9);
  EXPECT_EQ(GetPerpGroupFactor(12, 25), 0.25);
  EXPECT_EQ(GetPerpGroupFactor(2, 1), 0.29);
  EXPECT_NEAR(GetPerpSpacingFactor(15, 40, 3), 1.685, 1e-9);
  EXPECT_EQ(GetPerpSpacingFactor(40, 50, 10), 0.92);
  EXPECT_EQ(GetPerpSpacingFactor(20, 25, 4), 0);
  EXPECT_NEAR(GetParGroupFactor(3, 5, WoodFailure::Tension), 0.62, 1e-9);
  EXPECT_EQ(GetParGroupFactor(16, 26, WoodFailure::Tension), 0.53);
  EXPECT_NEAR(GetParSpacingFactor(15, 25, 3, WoodFailure::Tension), 1.085, 1e-9);
  EXPECT_EQ(GetParSpacingFactor(25, 40, 21, WoodFailure::Shear), 0.35);
  for (const auto& [x, y] : {std::pair(0.05, 0.275), {0.15, 0.354}, {2.2, 0.985}, {3, 1}})
    EXPECT_NEAR(InterpolateEdgeRatio(x), y, 1e-9);
  for (const auto& [rows, a] : {std::pair(0, 50), {1, 75}, {8, 75}, {9, 100}, {16, 175}, {17, 200}, {20, 200}})
    EXPECT_EQ(GetMinEndDistance(rows), a) << rows;
  EXPECT_FLOAT_EQ(GetMinEdgeDistance(20, 40), 76);
}

// Factor JY for the thickness of the steel plate. A plate of 1/8 in counts as 3.2 mm thick.
TEST_F(Rivets, ThinPlatesReduceTheResistance) {
  for (const auto& [thickness, JY] :
       {std::pair(3.0f, 0.0f), {3.175f, 0.8f}, {4.6f, 0.8f}, {4.7f, 0.9f}, {6.2f, 0.9f}, {6.3f, 1}})
    EXPECT_EQ(GetPlateThicknessFactorJY(thickness), JY) << thickness;
}

// In wet service, lumber up to 89 mm thick has 0.96 of its shear strength, and thicker timber all of it. The thickness
// is that of one ply.
TEST_F(Rivets, WetServiceReducesTheShearStrengthOfThinMembers) {
  IMember member = CanadianGlulam(89, 286);
  EXPECT_EQ(GetShearServiceFactor(member), 1);
  member.serviceCode = ServiceCode::CanadaWetService;
  EXPECT_EQ(GetShearServiceFactor(member), 0.87f);
  member.materialType = MaterialType::Sawn;
  EXPECT_EQ(GetShearServiceFactor(member), 0.96f);
  member.breadth = 114;
  EXPECT_EQ(GetShearServiceFactor(member), 1);
  member.plies = 3;  // of 38 mm each
  EXPECT_EQ(GetShearServiceFactor(member), 0.96f);
}

// O86 has strengths for rows along the grain and across it. Vertical rows on a slope are neither. From 30 and from 60
// degrees towards 45 degrees, their strength passes evenly to the lower of these two strengths.
TEST_F(Rivets, TheStrengthOfSlopedRowsHasNoJump) {
  RivetedHanger hanger;
  for (const auto& [rows, perRow] : {std::pair(3, 10), {6, 2}}) {
    IRivetDetails layout = FourRowsOfSix(100);
    layout.rowsPerPlate = rows, layout.perRow = perRow;
    const auto compute = [&](float slope, std::optional<bool> alongGrain = {}) {
      hanger.GetJoint().Place(slope, 0);
      RivetTask task = hanger.Face().MakeGroup()->task;
      if (alongGrain) task.rowsAlongGrain = *alongGrain, task.shareOfOtherDirection = 0;
      return ComputeRivetResistance(task, layout, {layout.edgeEndDistance}).lateral;
    };
    for (const auto& [slope, share] :
         {std::pair(20, 0.0f), {30, 0}, {33, 0.2f}, {45, 1}, {54, 0.4f}, {60, 0}, {70, 0}}) {
      const float usual = compute(slope, slope >= 45), other = compute(slope, slope < 45);
      EXPECT_NEAR(compute(slope), usual - share * std::max(0.0f, usual - other), 0.01f) << rows << " rows, " << slope;
    }
    for (float slope = 20; slope < 70; ++slope)
      EXPECT_NEAR(compute(slope + 1) / compute(slope), 1, 0.07f) << rows << " rows, " << slope;
  }
}

// The calculation is in worked-examples.md of the manual.
TEST_F(Rivets, TheJointOfTheManualCarries30Kilonewtons) {
  IConnector connector(GetConnectorKind(JointFastener::Rivet));
  auto& face = static_cast<RivetMethod&>(connector.GetFaceGroup());
  face.GetDetails() = FourRowsOfSix(100);
  ASSERT_FALSE(connector.Design(MakeGlulamJob()));
  const RivetSelection& selection = face.GetSelection();
  EXPECT_NEAR(selection.resistance.parallel->Py, 189.1, 0.1);
  EXPECT_NEAR(selection.resistance.parallel->Pt, 360.9, 0.1);
  EXPECT_NEAR(selection.resistance.parallel->Pv, 392.6, 0.1);
  EXPECT_NEAR(selection.resistance.perpendicular->Qy, 107.6, 0.1);
  EXPECT_NEAR(selection.resistance.perpendicular->Qw, 40.0, 0.1);
  EXPECT_NEAR(selection.resistance.lateral, 29.9, 0.05);
  EXPECT_NEAR(selection.shear->effectiveDepth, 608 - 216.3, 0.1);
  EXPECT_NEAR(selection.shear->resistance, 0.9 * 2 * 2 / 3 * 130 * 391.7 / 1000, 0.1);
  EXPECT_TRUE(connector.IsSelectionAdequate() && connector.IsDesignAdequate() && face.outcome.checkOnly);
  const std::string report = connector.WriteResults({.additionalData = true, .steelDesign = true});
  for (const char* line :
       {"away from the ends of ", "Uplift:     not designed for", "KD is between 0.65 and 1.00",
        "65 mm rivets: 4 rows of 6 rivets", "Nf =  25.00 kN at 60.0 degrees", "Ep =    100 mm", "Ep =    216 mm",
        "Each Side Plate:\n         40 mm rivets: 4 rows of 2", "Suggested Design Only"})
    EXPECT_TRUE(Holds(report, line));
  connector.SetUnits(Imperial);
  EXPECT_TRUE(Holds(connector.WriteResults({}), "2-9/16\" rivets: 4 rows"));
}

// The gravity load of 25 kN acts in the middle of the seat, 25000 / (0.8 x 7 x 80) / 2 = 27.9 mm from the girder's
// face. The side plates have four rows of rivets, 32 mm apart. The force on the outermost row is the moment of the load
// times 0.3 / 32 mm. The check assumes that each of the four rows gets this force: 4 x 0.3 x 25 x 27.9 / 32 = 26.16 kN.
TEST_F(Rivets, TheSidePlatesResistTheMomentOfTheSeat) {
  IConnector connector(GetConnectorKind(JointFastener::Rivet));
  PurlinJob job = MakeGlulamJob();
  ASSERT_FALSE(connector.Design(job));
  auto& side = static_cast<RivetMethod&>(connector.GetSideGroup());
  side.GetDetails().rowsPerPlate = 4, side.GetDetails().spacingPar = 32;
  ASSERT_FALSE(connector.Design(job));
  EXPECT_NEAR(side.GetSelection().resistance.load, 26.16, 0.02);
  EXPECT_TRUE(connector.IsSelectionAdequate());
  EXPECT_TRUE(
      Holds(connector.WriteResults({}), "The fasteners of the side plates resist the moment from this eccentricity."));
  // Unlike rivets in withdrawal, the rivets of the side plates also resist the moment
  // under permanent loads and in wet service.
  job.Load().duration2 = ConnectionDuration::LongTerm;
  job.Purlin().serviceCode = job.Girder().serviceCode = ServiceCode::CanadaWetService;
  ASSERT_FALSE(connector.Design(job));
  side.GetDetails().rowsPerPlate = 2;
  ASSERT_FALSE(connector.Design(job));
  EXPECT_FALSE(connector.IsSelectionAdequate());
}

// In the side plates, the centre of four rows 40 mm apart is 25 + 60 mm above the seat. The few rivets in the girder
// are lower, so a pull-out load has a moment about the centre.
TEST_F(Rivets, RivetsOfTheSidePlatesResistTheMomentOfAPulloutLoad) {
  RivetedHanger hanger(5, 2);
  IRivetDetails& side = hanger.Side().GetDetails();
  side.rowsPerPlate = 4, side.spacingPar = 40;
  ASSERT_FALSE(hanger.CheckAndDesign());
  const PlateHanger& found = *hanger.GetHanger();
  const std::vector<float> pulled = found.face.GetHeightsNextToWeld();
  const float height = found.plateOffset + (pulled.front() + pulled.back()) / 2;
  ASSERT_LT(height, 70);
  const float moment = 5 * found.bearing.length / 2 + 2 * (85 - height);
  EXPECT_NEAR(hanger.Side().GetSelection().resistance.load, 2 + 6 * moment / (5 * 40), 0.01);
  EXPECT_TRUE(Holds(hanger.Report(), "From the pull-out load:       P = "));
}

// The profile can require a seat as long as the side plates. The length of the side plates depends in turn on the
// rivets that resist the moment of the seat.
TEST_F(Rivets, TheMomentOfAFullLengthSeatCountsInFull) {
  RivetedHanger hanger(10);
  hanger.GetJoint().settings.minBearingPlateLength.reset();
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
  const PlateHanger& found = *hanger.GetHanger();
  const RivetSelection& side = hanger.Side().GetSelection();
  EXPECT_FLOAT_EQ(found.bearing.length, found.side.length);
  const float rows = static_cast<float>(side.layout.rowsPerPlate);
  EXPECT_NEAR(side.resistance.load, 6 * 10 * found.side.length / 2 / ((rows + 1) * side.layout.spacingPar), 0.1);
}

// If the purlin can't have rivets, the rivets of the face plates resist the moment of the seat in withdrawal. O86
// 10.7.3 has no withdrawal strength for permanent loads.
TEST_F(Rivets, RivetsInTheGirderResistTheMomentOfTheSeatExceptForPermanentLoads) {
  RivetedHanger hanger(10);
  hanger.GetJoint().purlin.isBuiltUp = true;
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
  const RivetResistance& rivets = hanger.Face().GetSelection().resistance;
  EXPECT_GT(rivets.withdrawalLoad, 0);
  EXPECT_LE(rivets.GetLateralRatio() + rivets.withdrawalLoad / *rivets.withdrawal, 1);
  for (const char* line :
       {"The fasteners of the face plates resist the moment from this eccentricity.",
        "WARNING - Because of the eccentric seat",
        "PASS only if the top of the hanger is also fastened by other means.",
        "This member cannot have\n         timber rivets: use nails or screws", "fasteners: 4 (nails or short screws)"})
    EXPECT_TRUE(Holds(hanger.Report(), line));

  EXPECT_TRUE(hanger.NeedsFasteningAtTop());
  EXPECT_FALSE(RivetedHanger(10).NeedsFasteningAtTop());

  PurlinJob job = MakeGlulamJob();
  PurlinJob::Choose(job.Purlin(), "CA LVL.oxb", "LVL", "1.9E generic", 1.75f, 11.875f);
  job.Load().duration2 = ConnectionDuration::LongTerm;
  IConnector connector(GetConnectorKind(JointFastener::Rivet));
  EXPECT_TRUE(Holds(connector.Design(job), "the eccentric seat would cause"));
}

// Compares the strengths of layouts with the allowable loads in US tables, in lb, for the same wood and
// rivets 1 in apart: TQR 14.2.2A perpendicular to the grain, and 14.2.1A parallel to it, for members of 3
// in with rivets of 1-1/2 in in both faces.
TEST_F(Rivets, LayoutsHaveTheProportionsOfPublishedTables) {
  struct Pattern {
    int rows, perRow;
    float allowable;
  };
  const RivetedHanger hanger;
  IMember member = CanadianGlulam(130, 608);
  RivetTask task{.settings = hanger.GetJoint().settings, .member = member, .perpendicularLoad = 10};
  IRivetDetails layout = FourRowsOfSix(0);
  const auto compare = [&](std::initializer_list<Pattern> patterns, auto&& getCapacity) {
    float first = 0;
    for (const auto& [rows, perRow, allowable] : patterns) {
      layout.rowsPerPlate = rows, layout.perRow = perRow;
      const float ratio = getCapacity() / allowable;
      if (first == 0) first = ratio;
      EXPECT_NEAR(ratio / first, 1, 0.003) << rows << " x " << perRow;
    }
  };
  compare({{2, 2, 776},
           {10, 2, 1255},
           {4, 3, 806},
           {6, 5, 1013},
           {2, 8, 1173},
           {8, 11, 1663},
           {2, 14, 1924},
           {10, 18, 2645}},
          [&] { return ComputePerpendicularResistance(task, layout, 25.0f * (layout.perRow - 1)).Qw; });

  member.breadth = 76;
  task.perpendicularLoad = 0, task.parallelLoad = 10, task.platedSides = 2;
  layout.rivetLength = 40;
  compare({{2, 2, 2050}, {4, 2, 4900}, {6, 2, 7650}, {8, 2, 10770}, {10, 2, 14100}},
          [&] { return ComputeParallelResistance(task, layout, 75).Pt; });
}

// Hand calculation of a plate on one side, with a penetration p of 55.45 mm, a member thickness c of 260 mm, and an
// end distance a of 75 mm. The wood resists Pt = 1.41 x 20.4 x 75 / (0.71 x 1.36 x 15.0) kN in tension, and the
// rivets yield at Py = 1.09 x 24 x p^0.32 kN.
TEST_F(Rivets, AGroupNearAnEndFailsInShearParallelToGrain) {
  const RivetedHanger hanger;
  IMember member = CanadianGlulam(260, 608);
  const RivetTask task{.settings = hanger.GetJoint().settings, .member = member, .plates = 1, .platedSides = 2};
  const ParallelRivetResistance dry = ComputeParallelResistance(task, FourRowsOfSix(75), 75);
  EXPECT_NEAR(dry.Pt, 148.9, 0.1);
  EXPECT_NEAR(dry.Py, 94.6, 0.1);
  EXPECT_NEAR(dry.Pv, 134.8, 0.1);
  // Glulam of spruce and pine has 17.0 MPa in place of 20.4 MPa. Its species group is 2, or 6 in some databases.
  for (const int group : {2, 6}) {
    member.speciesGroup = group;
    EXPECT_NEAR(ComputeParallelResistance(task, FourRowsOfSix(75), 75).Pt, 124.1, 0.1) << group;
  }

  // The load duration affects only the resistance of the wood. Under a long-term load this is the lower one: 0.6 x
  // 134.8 kN x KD 0.65 x KSF 0.8 x KT 0.9 x H 0.45.
  member.materialType = MaterialType::Sawn, member.speciesGroup = 1, member.treatmentFactor = 0.9f;
  member.serviceCode = ServiceCode::CanadaWetService, member.duration = ConnectionDuration::LongTerm;
  EXPECT_NEAR(ComputeParallelResistance(task, FourRowsOfSix(75), 75).Pr, 17.03, 0.02);
  member.duration = ConnectionDuration::ShortTerm;
  EXPECT_NEAR(ComputeParallelResistance(task, FourRowsOfSix(75), 75).Pr, 0.6 * 94.56 * 0.8 * 0.9 * 0.45, 0.02);
}

// Above 45 degrees two vertical rows of ten rivets count as rows parallel to the grain. For the load perpendicular to
// the grain they count as ten rows of two.
TEST_F(Rivets, RowsAreCountedSeparatelyForEachDirection) {
  const RivetedHanger hanger;
  const IMember member = CanadianGlulam(130, 608);
  RivetTask task{.settings = hanger.GetJoint().settings, .member = member, .parallelLoad = 30, .perpendicularLoad = 30};
  IRivetDetails upright = FourRowsOfSix(100), level = upright;
  upright.rowsPerPlate = 2, upright.perRow = 10;
  level.rowsPerPlate = 10, level.perRow = 2;
  const RivetResistance gentle = ComputeRivetResistance(task, level, {100});
  task.rowsAlongGrain = true;
  const RivetResistance steep = ComputeRivetResistance(task, upright, {100});
  EXPECT_FLOAT_EQ(steep.perpendicular->Qw, gentle.perpendicular->Qw);
  EXPECT_FLOAT_EQ(steep.parallel->Pt, gentle.parallel->Pt);
  EXPECT_FLOAT_EQ(steep.parallel->Pv, gentle.parallel->Pv);
}

// A load of 60 kN at 50 degrees, with the members of the manual's calculation. The rivets resist Pr = 69.4 kN parallel
// to the grain, and Qr = 18.2 kN perpendicular to it, with an edge distance Ep of 152 mm in the uphill plate.
TEST_F(Rivets, ASteepJointAgreesWithAHandCalculation) {
  PurlinJob job = MakeGlulamJob();
  job.Load().force2 = 60;
  job.GirderItem().slopeAngle = 50;
  IConnector connector(GetConnectorKind(JointFastener::Rivet));
  auto& face = static_cast<RivetMethod&>(connector.GetFaceGroup());
  face.GetDetails() = FourRowsOfSix(25);
  face.GetDetails().rowsPerPlate = 2, face.GetDetails().perRow = 10, face.GetDetails().spacingPar = 15;
  ASSERT_FALSE(connector.Design(job));
  EXPECT_NEAR(face.GetSelection().resistance.lateral, 32.1, 0.05);
  EXPECT_FALSE(
      Holds(connector.WriteResults({}), "The component perpendicular to grain exceeds Qr. This is no failure"));
  job.Load().force2 = 31;  // 19.9 of these 31 kN act perpendicular to the grain
  ASSERT_FALSE(connector.Design(job));
  EXPECT_TRUE(connector.IsSelectionAdequate());
  EXPECT_TRUE(Holds(connector.WriteResults({}), "The component perpendicular to grain exceeds Qr. This is no failure"));
}

TEST_F(Rivets, GreenSawnTimberResistsLessWithdrawal) {
  const RivetedHanger hanger;
  IMember member = CanadianGlulam(140, 292);
  member.materialType = MaterialType::Sawn, member.serviceCode = ServiceCode::CanadaWetFabrication;
  IRivetDetails layout = FourRowsOfSix(100);
  layout.perRow = 5, layout.plateThickness = 11.8f;  // leaves 50 mm of the rivets in the wood
  EXPECT_NEAR(ComputeWithdrawalResistance({hanger.GetJoint().settings, member}, layout, 20),
              7 * 0.6 * 50 * 20 * 0.6 / 1000 * 2, 1e-4);
}

// Tries all layouts in the order of the search. Returns the first one that resists the
// load, else the first of the strongest ones.
IRivetDetails TryEveryLayout(const IRivetPerp& group, const IRivetDetails& given) {
  IRivetDetails trial = given, strongest;
  float most = 0;
  for (const float Sq : PerpSpacings)
    for (int rows = 2; rows <= 10; ++rows)
      for (float e = std::floor(group.GetEdgeEndRange(given).most); e > 15; e -= 10)
        for (const float Sp : ParSpacings)
          for (int n = 2; n <= 20; ++n) {
            trial.spacingPerp = Sq, trial.rowsPerPlate = rows, trial.edgeEndDistance = std::max(e, 25.0f);
            trial.spacingPar = Sp, trial.perRow = n;
            if (group.CheckDetails(trial)) break;
            const float Qr = ComputeRivetResistance(group.task, trial, {trial.edgeEndDistance}).lateral;
            if (Qr >= group.task.GetLoad()) return trial;
            if (Qr > most) most = Qr, strongest = trial;
          }
  return strongest;
}

TEST_F(Rivets, TheSearchFindsTheSameLayoutAsTryingAll) {
  const RivetedHanger hanger;
  const IMember beam = CanadianGlulam(130, 456);
  IRivetDetails given;
  given.plateThickness = 5, given.rivetLength = 65;
  for (const float load : {4.0f, 15.0f, 30.0f, 55.0f, 2000.0f}) {
    const IRivetPerp group({.settings = hanger.GetJoint().settings, .member = beam, .perpendicularLoad = load});
    const RivetSelection found = group.SelectFasteners(given);
    EXPECT_EQ(found.adequate, load < 100) << load;
    EXPECT_EQ(found.layout.GetValues(), TryEveryLayout(group, given).GetValues()) << load;
  }
}

TEST_F(Rivets, JointsThatCannotHaveRivetsReportTheReason) {
  using Joint = IBeamToBeamSloped;
  constexpr int LongTerm = ConnectionDuration::LongTerm;
  const std::pair<void (*)(Joint&), const char*> cases[] = {
      {[](Joint& j) { j.girder.isBuiltUp = true; }, "built-up"},
      {[](Joint& j) { j.purlin.materialType = MaterialType::SCL; }, "SCL"},
      {[](Joint& j) { j.girder.materialType = MaterialType::Sawn, j.girder.breadth = 63; }, "at least 64 mm"},
      {[](Joint& j) { j.purlin.materialType = MaterialType::Sawn, j.purlin.breadth = 38; }, "at least 64 mm"},
      {[](Joint& j) { j.girder.breadth = 48; }, "not thick enough"},
      {[](Joint& j) { j.girder.breadth = 49; }, "no refusal"},
      {[](Joint& j) { j.purlin.breadth = 64; }, "not thick enough"},
      {[](Joint& j) { j.girder.speciesGroup = 1; }, "no material factor H"},
      {[](Joint& j) { j.girder.serviceCode = ServiceCode::CanadaWetService; }, "wet service"},
      {[](Joint& j) { j.SetLoads(10, LongTerm, 2, LongTerm); }, "the pullout load is permanent"},
      {[](Joint& j) { j.SetLoads(10, LongTerm, 2, ConnectionDuration::ShortTerm); }, "no refusal"},
      {[](Joint& j) { j.SetLoads(10, LongTerm, 0, LongTerm); }, "no refusal"},
      {[](Joint& j) { j.girder.depth = 190, j.Place(70, 0); }, "long enough connection"},
      {[](Joint& j) { j.girder.depth = 89, j.Place(5, 0); }, "not enough room for even four rivets"}};
  for (const auto& [change, words] : cases) {
    RivetedHanger hanger(10, 2);
    change(hanger.GetJoint());
    EXPECT_TRUE(Holds(hanger.CheckAndDesign(), words));
  }
}

TEST_F(Rivets, DetailsThatCannotBeBuiltAreReportedWithTheReason) {
  using Details = IRivetDetails;
  const std::pair<void (*)(Details & face, Details & side), const char*> cases[] = {
      {[](Details& face, Details&) { face.plateThickness = 3; }, "Face Plates: Plate thickness is less than 3.2"},
      {[](Details& face, Details&) { face.spacingPar = 15, face.spacingPerp = 50; }, "not allowed with spacing"},
      {[](Details& face, Details&) { face.rowsPerPlate = 1; }, "2 to 10 rows of 2 to 20"},
      {[](Details& face, Details&) { face.rivetLength = 50; }, "listed lengths"},
      {[](Details& face, Details&) { face.edgeEndDistance = 20; }, "Ep is less"},
      {[](Details& face, Details&) { face.edgeEndDistance = 500; }, "Ep  too large"},
      {[](Details& face, Details&) { face.perRow = 20, face.spacingPar = 40; }, "will not fit in the member width"},
      {[](Details& face, Details&) { face.rowsPerPlate = 10, face.perRow = 8, face.spacingPerp = 40; },
       "Specified number of rows"},
      {[](Details& face, Details&) { face.perRow = 9, face.spacingPar = 25; }, "no refusal"},
      {[](Details& face, Details&) { face.perRow = 10, face.spacingPar = 25; }, "exceeds 200mm"},
      {[](Details&, Details& side) { side.rivetLength = 65; }, "Side Plates: Specified rivet length exceeds"},
      {[](Details&, Details& side) { side.rowsPerPlate = 9, side.edgeEndDistance = 75; }, "a is less"},
      {[](Details&, Details& side) { side.edgeEndDistance = 280; }, "a is too large"},
      {[](Details&, Details& side) { side.perRow = 10; }, "specified plate length"},
      {[](Details&, Details& side) { side.rowsPerPlate = 8, side.spacingPar = 40; }, "will not fit in member width"}};
  for (const auto& [change, words] : cases) {
    RivetedHanger hanger(10, 2);
    hanger.GetJoint().girder.serviceCode = ServiceCode::CanadaWetFabrication;
    change(hanger.Face().GetDetails(), hanger.Side().GetDetails());
    EXPECT_TRUE(Holds(hanger.CheckAndDesign(), words));
  }
  RivetedHanger hanger;
  hanger.SetO86Edition(2019);
  hanger.Face().GetDetails().edgeEndDistance = 20;
  EXPECT_TRUE(Holds(hanger.CheckAndDesign(), "See CSA O86 Tables 12.7.2.2 and 12.7.3.5B."));
  hanger.GetJoint().girder.materialType = MaterialType::SCL;
  EXPECT_TRUE(Holds(hanger.CheckAndDesign(), "12.7.1.3"));
}

TEST_F(Rivets, EachWeakPartFailsTheJoint) {
  RivetedHanger hanger(40);
  hanger.Face().GetDetails() = FourRowsOfSix(100);
  const auto expectFailure = [&](const char* words) {
    ASSERT_FALSE(hanger.CheckAndDesign());
    EXPECT_FALSE(hanger.IsSelectionAdequate());
    EXPECT_TRUE(Holds(hanger.Report(), words));
  };
  hanger.Load(30.2f);
  expectFailure("Face Plates: Connection capacity exceeded");
  hanger.Face().GetDetails() = FourRowsOfSix(90);
  hanger.Load(10, 5.3f);  // withdrawal resistance Prw = 0.6 x 13 x 55.45 N x 2 rows of 6 rivets
  expectFailure("Prw =   5.19 kN  Ratio: 1.02");
  hanger.Load(10, 3.6f);                                                     // each load alone would pass
  expectFailure("Lateral load and withdrawal together:       Ratio: 1.02");  // load/resistance: 10/30.4 + 3.6/5.19
  hanger.Load(25);
  hanger.GetJoint().girder.Fv = 0.6f;  // needed depth de = 21651 / (0.36 x 130)
  expectFailure("Require de =     463 mm");
  hanger.GetJoint().girder.Fv = 0.4f;
  expectFailure("Largest possible de");
  hanger.GetJoint().girder.Fv = 2;
  hanger.Load(10, 20);
  hanger.Side().GetDetails().rowsPerPlate = hanger.Side().GetDetails().perRow = 2;
  expectFailure("Side Plates: Strongest possible connection failed");
}

// The purlin is 254 mm below the top of a girder at 10 degrees. Each face plate has two rows of 14 rivets, 40.6 mm
// apart, displayed as 41. The rows begin 87 mm below the purlin's bottom and end 142 mm above its top. Only rivets at
// most 25 mm above or below the purlin resist a pull-out load, which are nine in a row. The second row doesn't resist
// it, since the plate bends before the load reaches that row.
TEST_F(Rivets, OnlyRivetsNextToThePurlinResistAPulloutLoad) {
  RivetedHanger hanger(10, 5);
  hanger.GetJoint().girder.depth = 912;
  hanger.GetJoint().Place(10, 254);
  IRivetDetails& details = hanger.Face().GetDetails();
  details = FourRowsOfSix(100);
  details.rowsPerPlate = 2, details.perRow = 14, details.spacingPar = 40;
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_NEAR(*hanger.Face().GetSelection().resistance.withdrawal, 0.6 * 13 * 55.45 * 2 * 9 / 1000, 0.01);
  EXPECT_TRUE(Holds(hanger.Report(), "9 of 28 in each plate"));
  EXPECT_NEAR(hanger.GetHanger()->face.weldLength, 304, 0.1);

  details.perRow = 2, details.edgeEndDistance = 25;
  EXPECT_TRUE(Holds(hanger.CheckAndDesign(), "No rivet is next to the purlin"));
  details.edgeEndDistance = 0;
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_EQ(hanger.Face().GetSelection().resistance.place.pulled, 2);
}

// In bending the face plate resists 0.9 x 300 x 3.175² / (4 x (25 - 1.6)) = 29.1 N for each mm of its weld, so a pull
// of 5.25 kN needs 180 mm. The plate ends 12 mm above its rivets, and up to 25 mm below them. So it needs eleven
// rivets, 16 mm apart (15 / cos 10°, rounded up).
TEST_F(Rivets, MoreRivetsAreUsedToReduceBendingOfAThinPlate) {
  RivetedHanger hanger;
  hanger.GetJoint().purlin = CanadianGlulam(130, 304);
  hanger.GetJoint().Place(10, 0);
  hanger.Load(10, 10.5f);
  hanger.Face().GetDetails().plateThickness = 3.175f;
  hanger.Face().GetDetails().rivetLength = 90;  // ten rivets of this length would resist the load
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate());
  EXPECT_EQ(hanger.Face().GetSelection().layout.perRow, 11);
}

TEST_F(Rivets, TheSearchFindsLayoutsWithRoomForTheWeld) {
  const auto expectFound = [](IMember girder, IMember purlin, float slope, float offset, float gravity, float pullout) {
    RivetedHanger hanger;
    hanger.GetJoint().girder = std::move(girder);
    hanger.GetJoint().purlin = std::move(purlin);
    hanger.GetJoint().Place(slope, offset);
    hanger.Load(gravity, pullout);
    ASSERT_FALSE(hanger.CheckAndDesign());
    EXPECT_TRUE(hanger.IsSelectionAdequate() && hanger.IsDesignAdequate()) << hanger.Report();
  };
  // The search has to choose fewer rows of longer rivets, since narrower plates leave more room for the weld.
  expectFound(CanadianGlulam(215, 456), CanadianGlulam(80, 228), 50, 0, 50, 0);
  // Thin plates would be strong enough, but rivets resist less in them. The search has to choose thicker ones, since
  // such a shallow purlin has room for only a few rivets.
  IMember lumber = CanadianGlulam(89, 89);
  lumber.materialType = MaterialType::Sawn, lumber.speciesGroup = 3;
  expectFound(CanadianGlulam(130, 684), lumber, 3, 35, 0.5f, 7);
}

// The weld of each face plate is 168 mm long, and transfers 10 kN to the side plate. The middle of ten rows 26
// mm apart is 142 mm from the weld. This lever arm causes a pull of 10 x 142 / (2/3 x 168) kN on the side
// plate, at the foot of the weld. If this weld were only 117 mm long, the pull would need a weld at the seat
// that is too large for such thin side plates.
TEST_F(Rivets, WideFacePlatesPullTheSidePlatesOffThePurlin) {
  RivetedHanger hanger(20);
  hanger.GetJoint().Place(10, 0);
  IRivetDetails& details = hanger.Face().GetDetails();
  details = FourRowsOfSix(100);
  details.rowsPerPlate = 10, details.perRow = 3, details.plateThickness = 3.175f;
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_TRUE(Holds(hanger.Report(), "at the foot of the weld, for a force of 12.68 kN."));
  for (const float thickness : {6.35f, 0.0f}) {  // plate thickness in mm; 0: the design chooses one
    details.plateThickness = thickness;
    ASSERT_FALSE(hanger.CheckAndDesign());
    EXPECT_FALSE(Holds(hanger.Report(), "rotate the face plates")) << thickness;
    EXPECT_GT(hanger.GetHanger()->face.thickness, 3.9f);
  }
}

TEST_F(Rivets, WetServiceRequiresGalvanizedPlates) {
  RivetedHanger hanger;
  hanger.GetJoint().girder.serviceCode = ServiceCode::CanadaWetBoth;
  ASSERT_FALSE(hanger.CheckAndDesign());
  EXPECT_TRUE(Holds(hanger.Report(), "Hot-dip galvanized"));
  EXPECT_TRUE(Holds(hanger.Report(), "1.00   0.80   1.00   0.80   1.00   0.87"));
}

TEST_F(Rivets, TheReportOfALevelBeamHasOneDirection) {
  const RivetedHanger hanger;
  const IMember beam = CanadianGlulam(130, 456);
  const IRivetPerp group({.settings = hanger.GetJoint().settings, .member = beam, .perpendicularLoad = 70});
  // The load of 70 kN exceeds the shear resistance Vr, which is at most 67 kN.
  const RivetSelection found = group.SelectFasteners({});
  JointReport report(group.task.settings);
  WriteRivetResults(report, 0, group.task, found);
  WriteRivetWarnings(report, "Face Plates", found);
  EXPECT_FALSE(found.adequate);
  EXPECT_TRUE(Holds(report.GetText(), "Qr =") && Holds(report.GetText(), "Largest possible de"));
  EXPECT_FALSE(Holds(report.GetText(), "to Grain") || Holds(report.GetText(), "Nr ="));
}

// The distance of a row from the girder's upper edge must be at least 25 mm, and at least a tenth of the row's length.
// So 25 mm suffice for up to seven rivets 40 mm apart. The load needs nine, which have to be 32 mm from the edge.
TEST_F(Rivets, ALongRowBelowAShallowPurlinMovesFromTheEdge) {
  RivetedHanger hanger(45);
  hanger.GetJoint().girder.depth = 912, hanger.GetJoint().purlin.depth = 190;
  hanger.GetJoint().Place(10, 0);
  IRivetDetails& details = hanger.Face().GetDetails();
  details.rowsPerPlate = 2, details.spacingPar = 40, details.rivetLength = 65, details.plateThickness = 6.35f;
  ASSERT_FALSE(hanger.CheckAndDesign());
  const IRivetDetails& found = hanger.Face().GetSelection().layout;
  EXPECT_TRUE(hanger.IsSelectionAdequate());
  // The load is 45 kN. Rows of nine rivets resist 0.6 x 2 x 18 x 0.62 x 55.45^0.32 =
  // 48.4 kN, but rows of eight only 43.6 kN.
  EXPECT_EQ(found.perRow, 9);
  EXPECT_NEAR(found.edgeEndDistance, 32, 0.01f);
}

TEST_F(Rivets, ThePanelOffersOnlyValuesThatFitTogether) {
  IConnector connector(GetConnectorKind(JointFastener::Rivet));
  DetailsEditor editor(connector);
  const auto offered = [&](PlateRole role, DetailsField field) {
    std::string texts;
    for (const DetailsLine& line : editor.Describe(role))
      for (size_t i = 1; line.field == field && i < line.choices.size(); ++i) texts += line.choices[i].text + " ";
    return texts;
  };
  EXPECT_EQ(offered(PlateRole::Face, DetailsField::EdgeDistance), "");
  ASSERT_FALSE(connector.CheckInput(MakeGlulamJob()));
  EXPECT_EQ(offered(PlateRole::Face, DetailsField::Rows), "2 4 6 8 10 ");
  EXPECT_EQ(offered(PlateRole::Side, DetailsField::EdgeDistance), "75 267 ");
  for (const PlateRole role : {PlateRole::Face, PlateRole::Side}) editor.Choose(role, DetailsField::SpacingPerp, 4);
  EXPECT_EQ(offered(PlateRole::Face, DetailsField::SpacingPar), "25 32 40 ");
  EXPECT_EQ(offered(PlateRole::Side, DetailsField::SpacingPar), "15 25 32 40 ");

  const auto& details = static_cast<IRivetDetails&>(connector.GetFaceGroup().GetDetails());
  editor.Type(PlateRole::Face, DetailsField::EdgeDistance, "300");
  editor.Type(PlateRole::Face, DetailsField::PerRow, "1");
  EXPECT_EQ(details.edgeEndDistance, 300);
  editor.Type(PlateRole::Face, DetailsField::PerRow, "15");
  EXPECT_EQ(details.edgeEndDistance, 0);
  editor.Type(PlateRole::Face, DetailsField::Rows, "12");
  editor.FitToJoint();
  EXPECT_EQ(details.rowsPerPlate, 0);
  for (const char* nonsense : {"two", "-2", "99999"})
    EXPECT_FALSE(editor.Type(PlateRole::Face, DetailsField::PerRow, nonsense)) << nonsense;
  for (const int nothing : {-1, 99}) editor.Choose(PlateRole::Face, DetailsField::PerRow, nothing);
  EXPECT_EQ(details.perRow, 15);

  // Eight rows need an end distance of 75 mm, and ten rows 100 mm.
  const auto& side = static_cast<IRivetDetails&>(connector.GetSideGroup().GetDetails());
  for (const auto& [rows, distance] : {std::pair(4, 80), {5, 0}}) {
    if (distance != 0) editor.Type(PlateRole::Side, DetailsField::EdgeDistance, "80");
    editor.Choose(PlateRole::Side, DetailsField::Rows, rows);
    EXPECT_EQ(side.edgeEndDistance, distance) << side.rowsPerPlate;
  }
}

}  // namespace
