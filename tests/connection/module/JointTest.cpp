#include <functional>

#include "common/materials/MaterialDatabase.h"
#include "platform/core/File.h"
#include "tests/Folders.h"
#include "tests/connection/module/PurlinJob.h"

namespace {

struct Joint : USJointTest {
  IConnector bolts{GetConnectorKind(JointFastener::Bolt)};
  const IBeamToBeamSloped& joint = bolts.GetJoint();

  void ReadProfile(const std::string& text) {
    const std::string path = BuildPath("JointTest.ini");
    SaveTextFile(path, text);
    bolts.ReadSettings(path);
  }
};

TEST_F(Joint, MembersComeFromTheDatabase) {
  PurlinJob::Choose(job.Purlin(), "US built-up.oxb", "D.Fir-L", "SS", 1.5f, 9.25f);
  job.Purlin().plies = 3;
  job.PurlinItem().offset = 2 * Inch;
  ASSERT_FALSE(bolts.CheckInput(job));
  EXPECT_FLOAT_EQ(joint.girder.G, 0.5f);
  EXPECT_NEAR(joint.purlin.G, 0.5f, 0.005);
  EXPECT_FLOAT_EQ(joint.purlin.breadth, 4.5f * Inch);
  EXPECT_FALSE(joint.purlin.IsTimber());
  EXPECT_NEAR(joint.purlin.sizeFactor, 1.1f, 0.001);  // size factor of 2x10 lumber for its tension strength
  // The vertical depth of the girder is 24 / cos 30 = 27.713 in. The purlin and its
  // offset take 9.25 + 2 = 11.25 in of this.
  EXPECT_NEAR(joint.depthBelowPurlin / Inch, 27.713 - 11.25, 0.001);

  // Entered sizes and their tension strength. Studs 5 in wide have no size factor, and those 8 in wide count as No.3.
  // Southern Pine 9 in wide has the values of 10 in. Utility grade up to 3 in wide has 0.4 of its value.
  struct TypedSize {
    const char *species, *grade;
    float width, Ft;
  };
  for (const auto& [species, grade, width, Ft] :
       {TypedSize{"D.Fir-L", "Stud", 5, 450}, TypedSize{"D.Fir-L", "Stud", 7.25f, 390},
        TypedSize{"Southern Pine", "No. 1", 9, 700}, TypedSize{"Southern Pine", "No.2", 17, 405},
        TypedSize{"D.Fir-L", "Utility", 2.9f, 70}, TypedSize{"D.Fir-L", "Utility", 3.2f, 175}}) {
    PurlinJob::Choose(job.Purlin(), "US lumber.oxb", species, grade, 1.5f, width);
    ASSERT_FALSE(bolts.CheckInput(job));
    EXPECT_NEAR(MegapascalsToPsi(joint.purlin.Ft * joint.purlin.sizeFactor), Ft, 1) << grade << " " << width;
  }

  // Timbers of grade No.1 have a tension strength of 675 psi as beams, and 825 psi as posts.
  for (const auto& [depth, Ft] : {std::pair(11.5f, 675), std::pair(7.5f, 825)}) {
    PurlinJob::Choose(job.Purlin(), "US timber.oxb", "D.Fir-L", "No.1", 5.5f, depth);
    ASSERT_FALSE(bolts.CheckInput(job));
    EXPECT_NEAR(MegapascalsToPsi(joint.purlin.Ft), Ft, 0.5);
    EXPECT_EQ(joint.purlin.plies, 1);
  }

  PurlinJob::Choose(job.Purlin(), "US LVL.oxb", "LVL", "1.9E generic", 3.5f, 9.25f);
  ASSERT_FALSE(bolts.CheckInput(job));
  EXPECT_FLOAT_EQ(joint.purlin.G, 0.5f);
}

// The purlin rests on its lower edge. Washers and plates compress the side faces of the girder, which have a lower
// strength. The fasteners in these faces are in the wood of the core, which may have a lower specific gravity.
TEST_F(Joint, BearingOnAGirderUsesTheStrengthOfItsFaces) {
  for (const auto& [file, species, grade, face, edge, gravity] :
       {std::tuple("US glulam.oxb", "Western Species", "24F-V4", 560, 650, 0.5f),
        {"US glulam.oxb", "Western Species", "24F-V5", 375, 650, 0.43f},
        {"US LVL.oxb", "LVL", "1.9E generic", 480, 750, 0.5f},
        {"US timber.oxb", "Hem-Fir", "No.1", 405, 405, 0.43f}}) {
    PurlinJob::Choose(job.Girder(), file, species, grade, 5.5f, 21.5f);
    PurlinJob::Choose(job.Purlin(), file, species, grade, 5.5f, 11.5f);
    ASSERT_FALSE(bolts.CheckInput(job)) << grade;
    EXPECT_NEAR(MegapascalsToPsi(joint.girder.Fcp), face, 0.5) << grade;
    EXPECT_NEAR(MegapascalsToPsi(joint.purlin.Fcp), edge, 0.5) << grade;
    EXPECT_NEAR(joint.girder.G, gravity, 0.001) << grade;
  }
}

TEST_F(Joint, TheReportSaysIfTheDatabaseHasNoStrengthOfTheGirdersFaces) {
  MaterialDatabase database = ReadDatabase(job.Girder().GetDatabasePath());
  job.Girder().databaseFolder = BuildPath();
  job.Girder().databaseFile = "own faces.oxb";
  for (const bool lacks : {false, true}) {
    if (lacks)
      for (DatabaseSpecies& species : database.species)
        for (DatabaseGrade& grade : species.grades)
          for (DBGrade& record : grade.records) record.Fcpy = 0;
    WriteDatabase(database, BuildPath("own faces.oxb"));
    ASSERT_TRUE(Holds(bolts.Design(job), "no refusal"));
    EXPECT_EQ(bool(Holds(bolts.WriteResults({}), "has no Fcpy for Girder")), lacks);
    EXPECT_NEAR(MegapascalsToPsi(joint.girder.Fcp), lacks ? 650 : 560, 0.5);
  }
}

TEST_F(Joint, ARefusedDesignReportsTheReasonAndLeavesNoResult) {
  const std::pair<std::function<void(PurlinJob&)>, const char*> cases[] = {
      {[](PurlinJob& j) { j.connections.clear(); }, "Unable to access member data"},
      {[](PurlinJob& j) { j.GirderItem().isMainMember = false; }, "Unable to access member data"},
      {[](PurlinJob& j) { j.Girder().gradeName = "No such"; }, "Girder: Western Species No such is not in the"},
      {[](PurlinJob& j) { j.Purlin().databaseFile = "gone.oxb"; }, "Purlin: the materials database cannot be read"},
      {[](PurlinJob& j) { j.Purlin().depth = 0; }, "Purlin: select"},
      {[](PurlinJob& j) { j.Purlin().gradeName.clear(); }, "Purlin: select"},
      {[](PurlinJob& j) { PurlinJob::Choose(j.Purlin(), "US lumber.oxb", "D.Fir-L", "No.2", 5.5f, 9.5f); },
       "do not apply to this size"},
      {[](PurlinJob& j) { PurlinJob::Choose(j.Purlin(), "US timber.oxb", "D.Fir-L", "No.1", 3.5f, 9.25f); },
       "do not apply to this size"},
      {[](PurlinJob& j) { PurlinJob::Choose(j.Purlin(), "US MSR.oxb", "D.Fir-L", "1200f-1.2E", 3.5f, 9.25f); },
       "do not apply to this size"},
      {[](PurlinJob& j) { j.Girder().width = NAN; }, "width and depth must be between"},
      {[](PurlinJob& j) { j.Girder().serviceCode = 103; }, "moisture condition"},
      {[](PurlinJob& j) {
         PurlinJob::Choose(j.Purlin(), "US LVL.oxb", "LVL", "1.9E generic", 3.5f, 9.25f);
         j.Purlin().serviceCode = ServiceCode::USWetService;
       },
       "for dry service only"},
      {[](PurlinJob& j) { j.Purlin().fireTreatmentFactor = 2.0001f; }, "between 0.1 and 2.0"},
      {[](PurlinJob& j) { j.GetConnection(0)->temperatureClass = 3; }, "temperature"},
      {[](PurlinJob& j) { j.GirderItem().slopeAngle = 0; }, "zero slope angle"},
      {[](PurlinJob& j) { j.GirderItem().slopeAngle = 75.1f; }, "between 1 and 75 degrees"},
      {[](PurlinJob& j) { j.PurlinItem().offset = ConnectionItem::UnknownOffset; }, "Enter the distance from the top"},
      {[](PurlinJob& j) { j.PurlinItem().offset = 22.5f * Inch; }, "is not long enough"},
      {[](PurlinJob& j) { j.PurlinItem().offset = -10.5f * Inch; }, "is not long enough"},
      {[](PurlinJob& j) { j.SetPounds(0, 100); }, "gravity load above 0"},
      {[](PurlinJob& j) { j.SetPounds(100, -100); }, "pullout load must be 0 or more"},
      {[](PurlinJob& j) { j.Load().duration2 = ConnectionDuration::Standard; }, "load duration"},
  };
  for (const auto& [spoil, reason] : cases) {
    ASSERT_FALSE(bolts.Design(job));
    PurlinJob spoilt;
    spoil(spoilt);
    EXPECT_TRUE(Holds(bolts.Design(spoilt), reason));
    EXPECT_FALSE(bolts.IsDesignAdequate() || bolts.IsSelectionAdequate() || bolts.GetHanger()) << reason;
  }
  bolts.GetFaceGroup().GetDetails().plateThickness = Inch / 8;
  EXPECT_TRUE(Holds(bolts.Design(job), "less than 1/4\""));
}

// Users make their databases with Tabwright, which requires only the size factor for bending and accepts any value. So
// the joint has to use the right factor whatever the database contains.
TEST_F(Joint, DeepLumberInAUsersDatabaseGetsItsSizeFactor) {
  const auto makeOwn = [](CMaterial& material, float DBSection::*factor) {
    MaterialDatabase database = ReadDatabase(material.GetDatabasePath());
    database.material.custom = true;
    for (DatabaseSpecies& species : database.species)
      for (DatabaseGrade& grade : species.grades)
        for (DBSection& section : grade.sections) section.CFc = section.*factor = 1;
    WriteDatabase(database, BuildPath("own.oxb"));
    material.databaseFolder = BuildPath();
    material.databaseFile = "own.oxb";
  };
  PurlinJob::Choose(job.Purlin(), "US lumber.oxb", "D.Fir-L", "No.1", 1.5f, 13.25f);
  // The first round sets the size factors for compression and tension to 1, and the second one that for bending. After
  // both rounds the database has no size factors.
  for (float DBSection::*factor : {&DBSection::CFt, &DBSection::CFb}) {
    makeOwn(job.Purlin(), factor);
    for (const float depth : {13.25f, 12.5f}) {  // a listed depth, and one that the user enters
      job.Purlin().depth = depth * Inch;
      ASSERT_TRUE(Holds(bolts.CheckInput(job), "no refusal"));
      EXPECT_FLOAT_EQ(joint.purlin.sizeFactor, 0.9f) << depth;
    }
  }
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "custom materials database: specific gravity 0.50, Fv 180.0 psi"));

  const RegionScope canada(REGION::Canada);
  PurlinJob::Choose(job.Girder(), "CA timber.oxb", "D.Fir-L", "SS", 191 / Inch, 394 / Inch);
  PurlinJob::Choose(job.Purlin(), "CA timber.oxb", "D.Fir-L", "SS", 140 / Inch, 191 / Inch);
  job.Load().duration2 = ConnectionDuration::Standard;
  makeOwn(job.Girder(), &DBSection::CFbCanada);
  IBeamToBeamSloped canadian;
  canadian.settings = ReadModuleSettings("");
  ASSERT_TRUE(Holds(canadian.SetConnection(job), "no refusal"));
  EXPECT_FLOAT_EQ(canadian.girder.shearMultiplier, 0.9f);
}

// TQR table 4A has a size factor for tension, and none for shear. In this user's list all sections have `factor` for
// both.
TEST_F(Joint, OwnSizeFactorsAboveThoseOfTheStandardDoNotCount) {
  job.GirderItem().slopeAngle = 5;
  struct Case {
    const char *file, *grade;
    float width, depth, factor, tension, shear;
  };
  for (const Case& each : {Case{"US lumber.oxb", "Utility", 1.5f, 2.5f, 1, 0.4f, 1},
                           {"US lumber.oxb", "Utility", 1.5f, 3.5f, 1, 1, 1},
                           {"US lumber.oxb", "No.1", 1.5f, 9.25f, 0.8f, 0.8f, 0.8f},
                           {"US lumber.oxb", "No.1", 1.5f, 9.25f, 1.5f, 1.1f, 1},
                           {"US lumber.oxb", "No.1", 1.5f, 9, 1.5f, 1.1f, 1},  // an entered size
                           {"US lumber.oxb", "Stud", 1.5f, 3.5f, 1.5f, 1.1f, 1},
                           {"US timber.oxb", "No.1", 5.5f, 9.5f, 0.8f, 0.8f, 0.8f},
                           {"US timber.oxb", "No.1", 5.5f, 9.5f, 1.5f, 1, 1}}) {
    SCOPED_TRACE(testing::Message() << each.grade << " " << each.depth << " " << each.factor);
    PurlinJob::Choose(job.Purlin(), each.file, "D.Fir-L", each.grade, each.width, each.depth);
    MaterialDatabase database = ReadDatabase(job.Purlin().GetDatabasePath());
    database.material.custom = true;
    for (DatabaseSpecies& species : database.species)
      for (DatabaseGrade& grade : species.grades) {
        DBSection narrow = grade.sections.front();
        narrow.d = 2.5f;
        if (narrow.b < 4) grade.sections.push_back(narrow);
        for (DBSection& section : grade.sections) section.CFt = section.CFb = section.CFv = each.factor;
      }
    WriteDatabase(database, BuildPath("own.oxb"));
    job.Purlin().databaseFolder = BuildPath();
    job.Purlin().databaseFile = "own.oxb";
    ASSERT_TRUE(Holds(bolts.CheckInput(job), "no refusal"));
    EXPECT_FLOAT_EQ(joint.purlin.sizeFactor, each.tension);
    EXPECT_FLOAT_EQ(joint.purlin.shearMultiplier, each.shear);
  }
}

TEST_F(Joint, BoltsAreRefusedInCanada) {
  const RegionScope canada(REGION::Canada);
  IConnector canadian(GetConnectorKind(JointFastener::Bolt));
  EXPECT_TRUE(Holds(canadian.Design(job), "Choose timber rivets."));
}

TEST_F(Joint, CanadianMembersHaveTheirSpeciesGroupAndLoadDuration) {
  const RegionScope canada(REGION::Canada);
  PurlinJob::Choose(job.Girder(), "CA glulam.oxb", "D.Fir-L", "24f-E", 130 / Inch, 608 / Inch);
  PurlinJob::Choose(job.Purlin(), "CA timber.oxb", "S-P-F", "SS", 150 / Inch, 300 / Inch);
  job.Purlin().serviceCode = ServiceCode::CanadaWetService;
  job.Load().duration2 = ConnectionDuration::LongTerm;
  IBeamToBeamSloped canadian;
  canadian.settings = ReadModuleSettings("");
  ASSERT_TRUE(Holds(canadian.SetConnection(job), "no refusal"));
  EXPECT_EQ(canadian.girder.speciesGroup, 0);
  EXPECT_EQ(canadian.purlin.speciesGroup, 2);
  EXPECT_FLOAT_EQ(canadian.purlin.shearMultiplier, 0.8f);  // size factor for shear, for an entered size
  EXPECT_NEAR(GetWoodBearingStrength(canadian.purlin, canadian.purlin.perpendicularDuration, canadian.settings),
              0.8 * 5.3 * 0.65 * 0.67, 0.001);

  // Incising weakens lumber up to 89 mm thick, in dry service more than in wet service.
  job.Purlin().incised = true;
  ASSERT_TRUE(Holds(canadian.SetConnection(job), "no refusal"));
  EXPECT_FLOAT_EQ(canadian.purlin.GetTreatmentFactor(), 1);
  PurlinJob::Choose(job.Purlin(), "CA lumber.oxb", "S-P-F", "SS", 89 / Inch, 286 / Inch);
  job.Purlin().fireTreatmentFactor = 0.8f;
  for (const auto& [service, KT] : {std::pair(ServiceCode::CanadaDry, 0.6f), {ServiceCode::CanadaWetService, 0.68f}}) {
    job.Purlin().serviceCode = service;
    ASSERT_TRUE(Holds(canadian.SetConnection(job), "no refusal"));
    EXPECT_FLOAT_EQ(canadian.purlin.GetTreatmentFactor(), KT);
  }
}

TEST_F(Joint, TheProfileSetsLimitsGravityAndFormats) {
  EXPECT_FLOAT_EQ(joint.settings.minWeldLength, 50.8f);
  ReadProfile(
      "[SteelDesign]\nMinWeldLength=6\nMinBearingPlateLength=side\n[NetArea]\nMaterialRemoved=0.25\n"
      "[SidePlate]\nHeightFactor=1.5\n[Glulam]\n24F-V4=0.43\n[PlateSizeTextOutput]\nFormat=DECIMAL\nImperialPrecision="
      "1\n");
  EXPECT_FLOAT_EQ(joint.settings.materialRemoved, 0.25f);
  EXPECT_FLOAT_EQ(joint.settings.heightFactor, 0.335f);
  EXPECT_EQ(joint.settings.formats.Length(5.125f * Inch, JointQuantity::PlateSize), "5.1\"");
  EXPECT_EQ(joint.settings.formats.Length(5.125f * Inch, JointQuantity::Member), "5-1/8\"");
  // The least spacing of bolts of 3/4 in is 57.15 mm. In whole millimetres it would be too small.
  EXPECT_EQ(joint.settings.formats.In(Metric).Length(2.25f * Inch, JointQuantity::Spacing), "57.2 mm");
  // The thickness of a plate is never rounded down.
  for (const auto& [mm, written] : {std::pair(5.0f, "7/32\""), {6, "1/4\""}, {3.175f, "1/8\""}})
    EXPECT_EQ(joint.settings.formats.Length(mm, JointQuantity::PlateThickness), written);
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FLOAT_EQ(joint.girder.G, 0.43f);
  EXPECT_NEAR(bolts.GetHanger()->sideToFace.weldLength, 6 * Inch, 0.01);
  EXPECT_EQ(bolts.GetHanger()->bearing.length, bolts.GetHanger()->side.length);

  ReadProfile("[Glulam]\n24F-V4=31.2\n");
  EXPECT_TRUE(Holds(bolts.CheckInput(job), "specific gravity is 31.20"));
}

// The form takes factors up to 2, but a joint must not gain strength from them.
TEST(JointMember, TreatmentNeverStrengthensWood) {
  IMember member;
  for (const auto& [entered, used] : {std::pair(0.8f, 0.8f), {1, 1}, {1.01f, 1}, {2, 1}}) {
    member.treatmentFactor = entered;
    EXPECT_EQ(member.GetTreatmentFactor(), used);
  }
}

// In wet service the shear strength of lumber has a factor of 0.97, and that of timber, which is at least 5 in thick by
// its nominal size, a factor of 1 (TQR tables 4A and 4D). Glulam has 0.875.
TEST(JointMember, TimberIsThickerThanFourInches) {
  using enum MaterialType;
  const struct {
    MaterialType type;
    int plies;
    float breadth, depth;
    bool isColumn;
    float factor;
  } cases[] = {{Sawn, 1, 4, 12, false, 0.97f},    {Sawn, 1, 4.5f, 12, false, 1},
               {Sawn, 3, 4.5f, 12, false, 0.97f}, {Sawn, 1, 5.5f, 3.5f, true, 0.97f},
               {Sawn, 1, 5.5f, 5.5f, true, 1},    {Glulam, 1, 5.125f, 12, false, 0.875f}};
  for (const auto& c : cases) {
    IMember member;
    member.materialType = c.type;
    member.plies = c.plies, member.isBuiltUp = c.plies > 1;
    member.breadth = c.breadth * Inch, member.depth = c.depth * Inch;
    member.isColumn = c.isColumn;
    member.serviceCode = ServiceCode::USWetService;
    EXPECT_EQ(member.GetPropertyWetServiceFactor(MemberProperty::Shear), c.factor) << &c - cases;
  }
}

// In wet service, Southern Pine timbers keep their 375 psi perpendicular to grain, since table 4D lists them for it.
// The 565 psi of lumber and the 625 psi of other timbers have the factor 0.67.
TEST_F(Joint, WetSouthernPineTimbersKeepTheirBearingStrength) {
  const struct {
    const char *list, *species, *grade;
    float breadth, depth, strength;
  } cases[] = {{"US timber.oxb", "Southern Pine", "No.1", 5.5f, 11.5f, 375},
               {"US lumber.oxb", "Southern Pine", "No. 1", 3.5f, 11.25f, 0.67f * 565},
               {"US timber.oxb", "D.Fir-L", "No.1", 5.5f, 11.5f, 0.67f * 625}};
  for (const auto& c : cases) {
    PurlinJob::Choose(job.Purlin(), c.list, c.species, c.grade, c.breadth, c.depth);
    job.Purlin().serviceCode = ServiceCode::USWetService;
    bolts.CheckInput(job);
    const float strength = GetWoodBearingStrength(joint.purlin, 101, joint.settings);
    EXPECT_NEAR(strength / joint.settings.woodBearingFactor / 0.0068948f, c.strength, 1) << c.species << c.list;
  }
}

TEST_F(Joint, TheReportDescribesTheJointAndItsSteel) {
  job.SetPounds(3000, 1500);
  job.PurlinItem().offset = Inch;
  job.Girder().fireTreatmentFactor = 0.9f;
  job.Purlin().fireTreatmentFactor = 1.2f;
  job.GetMember(0)->caption = "Rafter 7";
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(bolts.IsDesignAdequate() && bolts.IsSelectionAdequate());
  const std::string full = bolts.WriteResults({.additionalData = true, .steelDesign = true});
  SaveTextFile(BuildPath("bolted hanger.rlt"), full);
  for (const char* words :
       {"24F-V4  dry seasoned 5-1/8 x 24\"", "Sloped 30.0 degrees", "inset 1\" below the top of Rafter 7",
        "   Purlin:\n", "Treatment Factor: 0.90\n", "Treatment Factor: 1.20 - WARNING: no treatment strengthens wood",
        "Gravity:    3000 lbs   ten years duration", "Fy:  35525 psi", "Tension in plate: T =  1500 lbs",
        "Shear in plate:   V =  1500 lbs", "Foot of the plates: C = ", "1 Bearing plate:     1-1/2\" x    3-1/4\"",
        "Bearing capacity:  3047 lbs",  // 1.5 x 3.125 sq in x 650 psi
        "Side to Face Plate:", "Weld the face plates on both sides", "Suggested Design Only", "Cvr"})
    EXPECT_TRUE(Holds(full, words));
  EXPECT_FALSE(Holds(full, "(?)") || Holds(full, "not checked"));
  const std::string brief = bolts.WriteResults({});
  EXPECT_FALSE(Holds(brief, "Tension in plate") || Holds(brief, "Additional Data") || Holds(brief, "incised"));

  const NumberFormats before = Formats;
  bolts.SetUnits(Metric);
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "13.34 kN"));
  EXPECT_EQ(DisplayUnitSystem, Imperial);
  EXPECT_EQ(Formats.ForceScale, before.ForceScale);
}

// The hanger can't be built without its welds, so a report without the steel design still mentions them.
TEST_F(Joint, EveryReportSaysHowToWeldTheHanger) {
  job.SetPounds(3000, 0);
  ASSERT_FALSE(bolts.Design(job));
  ASSERT_TRUE(bolts.IsDesignAdequate() && bolts.IsSelectionAdequate());
  for (const bool steelDesign : {false, true}) {
    const std::string report = bolts.WriteResults({.steelDesign = steelDesign});
    EXPECT_TRUE(Holds(report, "Weld the face plates on both sides, or with full penetration"));
    EXPECT_EQ(static_cast<bool>(Holds(report, "Side to Face Plate:    Weld size:       1/8\"")), steelDesign);
    EXPECT_EQ(static_cast<bool>(Holds(report, "All weld sizes are listed only if")), !steelDesign);
  }
}

// The ratio at the beginning of the report is the greatest one in it.
TEST_F(Joint, TheReportBeginsWithItsVerdict) {
  const auto getHead = [&] {
    const std::string report = bolts.WriteResults({.steelDesign = true});
    return report.substr(0, report.find("Connection Data:"));
  };
  job.SetPounds(3000, 0);
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FALSE(bolts.HasFixedDetails());
  const std::string whole = bolts.WriteResults({.steelDesign = true});
  float greatest = 0;
  for (size_t at = whole.find("Ratio: "); at != std::string::npos; at = whole.find("Ratio: ", at + 1))
    greatest = std::max(greatest, std::stof(whole.substr(at + 7)));
  EXPECT_GT(greatest, 0);
  EXPECT_FALSE(Holds(whole, "timber rivets"));
  for (const std::string& words : {std::string("PASS"), Format("ratio %.2f", greatest), std::string("each face plate"),
                                   std::string("two side plates"), std::string("Confirm:")})
    EXPECT_TRUE(Holds(getHead(), words));

  ASSERT_TRUE(bolts.TransferResultsToDetails());
  EXPECT_TRUE(bolts.HasFixedDetails());
  job.SetPounds(6000, 0);
  ASSERT_FALSE(bolts.Design(job));
  ASSERT_FALSE(bolts.IsSelectionAdequate() && bolts.IsDesignAdequate());
  for (const char* words : {"FAIL", "Governing:  ratio ", "The plates or fasteners that you entered are too weak"})
    EXPECT_TRUE(Holds(getHead(), words));
  EXPECT_FALSE(Holds(getHead(), "PASS"));
}

TEST_F(Joint, TheReportStatesItsAssumptionsAboutLumber) {
  PurlinJob::Choose(job.Purlin(), "US lumber.oxb", "D.Fir-L", "No.2", 3.5f, 11.25f);
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "not to be incised. If it is, enter 0.80 under Fire treatment factor"));
  PurlinJob::Choose(job.Girder(), "US built-up.oxb", "D.Fir-L", "No.2", 1.5f, 11.25f);
  job.Girder().plies = 3;
  job.SetPounds(500, 0);
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "Fasten the plies of Girder together"));
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "assumed to be dry at fabrication.\n   If it is wet"));
  job.Girder().serviceCode = ServiceCode::USWetFabrication;
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FALSE(Holds(bolts.WriteResults({}), "dry at fabrication"));
}

TEST_F(Joint, TheSlopeOfANewConnectionIsReported) {
  for (const float slope : {30.0f, 30.3f}) {
    job.GirderItem().slopeAngle = slope;
    ASSERT_FALSE(bolts.Design(job));
    EXPECT_EQ(static_cast<bool>(Holds(bolts.WriteResults({}), "horizontal, the default.")), slope == 30);
  }
}

// The load without wind may govern although it is smaller, since its duration factor is smaller, too. For example, 45
// lb with a factor of 1.15 need more strength than 48 lb with the factor 1.6 for wind.
TEST_F(Joint, TheReportRequestsACheckWithoutWind) {
  for (const int duration : {ConnectionDuration::TwoMonths, ConnectionDuration::TenMinutes}) {
    job.Load().duration2 = duration;
    ASSERT_FALSE(bolts.Design(job));
    EXPECT_EQ(static_cast<bool>(Holds(bolts.WriteResults({}), "Also check the load without its wind")),
              duration == ConnectionDuration::TenMinutes);
  }
}

TEST_F(Joint, SteelInWetServiceOrNextToTreatedWoodIsGalvanized) {
  for (const int service : {ServiceCode::USDry, ServiceCode::USWetBoth}) {
    job.Girder().serviceCode = service;
    ASSERT_FALSE(bolts.Design(job));
    EXPECT_EQ(static_cast<bool>(Holds(bolts.WriteResults({}), "Hot-dip galvanized")), service != ServiceCode::USDry);
  }
  job.Girder().serviceCode = ServiceCode::USDry;
  job.Purlin().fireTreatmentFactor = 0.9f;
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "Hot-dip galvanized"));
}

TEST_F(Joint, TheReportContainsTheRestrainedDepthOfADeepPurlin) {
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "The hanger restrains the lower 33% of Purlin"));
  job.Purlin().depth = 2 * job.Purlin().width;
  job.SetPounds(1000, 0);
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FALSE(Holds(bolts.WriteResults({}), "The hanger restrains"));
}

TEST_F(Joint, TheReportStatesThatTheGirderMustTransferAPulloutLoad) {
  for (const float pullout : {0, 800}) {
    job.SetPounds(3000, pullout);
    ASSERT_FALSE(bolts.Design(job));
    EXPECT_EQ(static_cast<bool>(Holds(bolts.WriteResults({}), "against rotation and the lateral load")), pullout > 0);
  }
}

TEST_F(Joint, TheDesignFailsIfTheSidePlatesAreShorterThanTheSeat) {
  job.SetPounds(7000, 0);  // needs 7000 / (650 x 3.125) = 3.446 in of bearing
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(bolts.IsDesignAdequate());
  EXPECT_NEAR(bolts.GetHanger()->side.length / Inch, 3 + 15 / 32.0, 0.001);
  EXPECT_NEAR(bolts.GetHanger()->bearingToSide.weldLength / Inch, 3.446, 0.003);

  float& limit = bolts.GetSideGroup().GetDetails().maxPlateLength;
  limit = 3 * Inch;
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FALSE(bolts.IsDesignAdequate());
  for (const char* words :
       {"FAIL - the seat is longer than the side plates may be.",
        "ratio 1.16, length of the seat over \"Max. Plate Length\"", "Max. Plate Length to 3-15/32\"",
        "Steel Design Failure", "set \"Max. Plate Length\" of the side plates to \"3-15/32\""})
    EXPECT_TRUE(Holds(bolts.WriteResults({}), words));
  limit = (3 + 15 / 32.0f) * Inch;
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(bolts.IsDesignAdequate());
}

TEST_F(Joint, LevelBeamsPanelsAndSteelMembersHaveTheirOwnWording) {
  ASSERT_FALSE(bolts.CheckInput(job));
  IBeamToBeamSloped level = joint;
  level.Place(0, -2 * Inch);
  level.purlin.name = "Gusset";
  level.purlin.materialType = MaterialType::Plywood;
  level.purlin.breadth = 0.135f * Inch;
  level.purlin.nominalBreadth = "15/32";
  level.purlin.isDatabaseSection = true;
  JointReport report(level.settings);
  level.ReportTopology(report);
  level.purlin.WriteSteelDescription(report, 2, {}, SideMemberSteel::A36);
  level.purlin.materialName = "Sheet";
  level.purlin.WriteSteelDescription(report, 1, 10, SideMemberSteel::A653);
  for (const char* words :
       {"Western Species  dry seasoned 15/32 x 12\"", "Top of Gusset is offset 2\" above the top of Girder",
        "Gusset (x2):\n      ASTM A36 Grade A Steel   0.1350 x 12.0000\"", "10 Gauge Sheet   0.1350"})
    EXPECT_TRUE(Holds(report.GetText(), words));
  EXPECT_FALSE(Holds(report.GetText(), "Sloped"));
}

TEST_F(Joint, TheReportOfAFailedDesignHasBanners) {
  job.SetPounds(40000, 0);
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FALSE(bolts.IsSelectionAdequate());
  const std::string report = bolts.WriteResults({});
  SaveTextFile(BuildPath("failed hanger.rlt"), report);
  for (const char* words : {"!!!!\n", "WARNING - Face Plates: Strongest possible connection failed", "Best Possible"})
    EXPECT_TRUE(Holds(report, words));
  // The wood is too weak, so the steel of its fasteners isn't judged.
  EXPECT_FALSE(Holds(bolts.WriteResults({.steelDesign = true}), "Steel Design Checks"));
}

}  // namespace
