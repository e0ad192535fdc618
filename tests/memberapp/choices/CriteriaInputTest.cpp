#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/Run.h"
#include "platform/core/AskUser.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

class USCriteria : public InputTest {};
class CanadianCriteria : public InputTest {
 protected:
  CanadianCriteria() : InputTest(REGION::Canada) {}
};
class CanadianColumnCriteria : public InputTest {
 protected:
  CanadianColumnCriteria() : InputTest(REGION::Canada, DocumentKind::Column) {}
};
class USColumnCriteria : public InputTest {
 protected:
  USColumnCriteria() : InputTest(REGION::USA, DocumentKind::Column) {}
};

TEST_F(USCriteria, TypingErrorsAreRefused) {
  Press(ServiceForm::FireRetardant);
  Press(ServiceForm::Incising);
  const struct {
    int control;
    const char* good;
    Texts bad;
  } cases[] = {{CriteriaForm::TopBracing, "48", {"", "none", "-5", "4"}},  // 48 in, shown as 4'

               {CriteriaForm::LiveLimit, "480", {"", "0", "L/", "L/0", "H/360"}},
               {ServiceForm::FireRetardantFactor, "0.85", {"", "0.05", "1.2"}},
               {ServiceForm::IncisingStrength, "0.10", {"", "0", "80"}}};
  for (const auto& each : cases) {
    Set(each.control, each.good);
    for (const std::string& text : each.bad) EXPECT_NE(Refused(each.control, text), "") << each.control << ": " << text;
    EXPECT_EQ(Text(each.control), each.good);
  }
  Press(ServiceForm::FireRetardant, false);
  EXPECT_EQ(Data().fireRetardantFactor, 1);
}

// Users may enter 36 for L/360, 2 ft in a field for inches, or the slope of the roof instead of the angle of a purlin.
TEST_F(USCriteria, LikelyTypingErrorsAreReported) {
  Set(MemberForm::Type, "Floor Joist");
  const std::tuple<int, const char*, size_t> cases[] = {{CriteriaForm::TotalLimit, "36", 1},
                                                        {CriteriaForm::TotalLimit, "60", 0},
                                                        {ProductForm::Spacing, "2", 1},
                                                        {ProductForm::Spacing, "2'", 0}};
  for (const auto& [control, typed, notices] : cases) {
    Set(control, typed);
    EXPECT_EQ(notices_.size(), notices) << typed;
  }
  EXPECT_NE(Refused(ProductForm::Spacing, "1.33"), "");
  AddSpans({"20"});
  Set(BearingForm::Length, "89");  // the user means 89 mm
  EXPECT_EQ(notices_.size(), 1u);
  Set(MemberForm::Type, "Roof Beam");
  Set(SpanForm::ObliqueAngle, "6/12");
  EXPECT_NEAR(Data().orientationAngle, 26.565, 0.001);
  const std::tuple<int, const char*, size_t> inRoofs[] = {
      {SpanForm::ObliqueAngle, "6", 1},     {SpanForm::ObliqueAngle, "6/12", 0},
      {SpanForm::ObliqueAngle, "26.6", 0},  {SpanForm::ObliqueAngle, "4.8", 0},
      {CriteriaForm::TopBracing, "10'", 0}, {CriteriaForm::TopBracing, "14", 1},  // "14" may be meant in feet
      {CriteriaForm::TopBracing, "16", 0}};
  for (const auto& [control, typed, notices] : inRoofs) {
    Set(control, typed);
    EXPECT_EQ(notices_.size(), notices) << typed;
  }
}

// A floor braces this column 14 ft above its base.
TEST_F(USColumnCriteria, BracesTypedInFeetAreAskedAbout) {
  Set(ColumnForm::Height, "26");
  for (const char* typed : {"14", "14'", "24"}) {
    Set(ColumnForm::DepthBracing, typed);
    EXPECT_EQ(notices_.size(), typed == std::string("14")) << typed;
  }
}

TEST_F(USCriteria, SomeMakersAllowNoTreatmentOfIJoists) {
  Set(MemberForm::Type, "Floor Joist");
  Set(ProductForm::Material, "I-joists PRI");
  EXPECT_TRUE(Field(ServiceForm::FireRetardant).IsOffered());
  GetCustomer().noTreatedIJoists = 1;
  EXPECT_FALSE(Field(ServiceForm::FireRetardant).IsOffered());
}

// The creep factor of wet wood is 2 instead of 1.5 by TQR 3.5.2, and 1 instead of 0.5 by IBC table 1604.3, note d.
TEST_F(USCriteria, WetWoodCreepsMore) {
  float& creep = content_.settings.gravity.TotalDeflectionFactor;
  Set(ServiceForm::Moisture, "Wet");
  EXPECT_FALSE(Data().dryService[0]);
  EXPECT_EQ(creep, 2);
  Set(ProductForm::Material, "LVL generic");
  EXPECT_TRUE(Data().dryService[0]);
  EXPECT_EQ(creep, 1.5f);

  content_.settings.analysis.IBCDeflection = true;
  Set(ProductForm::Material, "Glulam");
  Set(ServiceForm::Moisture, "Wet");
  EXPECT_EQ(creep, 1);
  Set(ServiceForm::Moisture, "Dry");
  EXPECT_EQ(creep, 0.5f);
  for (const auto& [type, factor] : {std::pair{"Floor Panel", 1.0f}, {"Roof Beam", 0.5f}}) {
    Set(MemberForm::Type, type);
    EXPECT_EQ(creep, factor) << type;
  }
}

TEST_F(USCriteria, ATypedCreepFactorIsRaisedForWetWoodAndPanelsOnly) {
  float& creep = content_.settings.gravity.TotalDeflectionFactor;
  struct Case {
    float typed, wet, dryAgain, panel, beamAgain;
  };
  for (const Case& c :
       {Case{1, 1, 1, 2, 1.5f}, Case{1.7f, 2, 1.7f, 2, 1.7f}, Case{2, 2, 2, 2, 2}, Case{3, 3, 3, 3, 3}}) {
    creep = c.typed;
    Set(ServiceForm::Moisture, "Wet");
    EXPECT_EQ(creep, c.wet);
    Set(ServiceForm::Moisture, "Dry");
    EXPECT_EQ(creep, c.dryAgain);
    Set(MemberForm::Type, "Floor Panel");
    EXPECT_EQ(creep, c.panel);
    Set(MemberForm::Type, "Roof Beam");
    EXPECT_EQ(creep, c.beamAgain);
  }
}

TEST_F(USCriteria, ATypedCreepFactorOfTwoStaysForOtherMembers) {
  float& creep = content_.settings.gravity.TotalDeflectionFactor;
  creep = 2;
  for (const char* type : {"Floor Panel", "Roof Beam"}) {
    Set(MemberForm::Type, type);
    EXPECT_EQ(creep, 2) << type;
  }
}

TEST_F(USCriteria, AHighTemperatureCanBeLoweredForAPanel) {
  Set(ServiceForm::Temperature, "125F<T<=150F");
  Set(MemberForm::Type, "Floor Panel");
  Set(ServiceForm::Temperature, "T<=100F");
  EXPECT_EQ(Data().temperature, ServiceTemperature::UpTo100F);
  EXPECT_FALSE(Field(ServiceForm::Temperature).enabled);
}

TEST_F(USCriteria, RemovedNotchesWetServiceAndIncisingAreReported) {
  AddSpans({"12"});
  Set(NotchForm::Kind, "Bottom");
  Set(ServiceForm::Moisture, "Wet");
  Press(ServiceForm::Incising);
  Set(MemberForm::Type, "Floor Panel");
  EXPECT_EQ(notices_.size(), 3u);
  EXPECT_TRUE(Data().dryService[0] && !Data().incised && Member().beam->notches.empty());

  Set(MemberForm::Type, "Floor Joist");
  Set(CriteriaForm::TopBracing, "At supports");
  Set(ProductForm::Material, "I-joists PRI");  // the design values of I-joists assume continuous bracing
  EXPECT_EQ(Text(CriteriaForm::TopBracing), "Continuous");
  EXPECT_EQ(notices_.size(), 1u);
}

TEST_F(USCriteria, ABeamOfIJoistsIsBracedAtItsSupportsOnly) {
  AddMadeMaterial("Headers", DatabaseType::Beam, "I-joists PRI", DatabaseType::Joist, [](MaterialDatabase&) {});
  Set(ProductForm::Material, "Headers");
  EXPECT_EQ(Text(CriteriaForm::TopBracing), "At supports");
  Set(MemberForm::Type, "Floor Joist");
  Set(ProductForm::Material, "I-joists PRI");
  Set(MemberForm::Type, "Floor Beam");
  Set(ProductForm::Material, "Headers");
  EXPECT_EQ(Text(CriteriaForm::TopBracing), "At supports");
}

TEST_F(USCriteria, NotchesAreOfferedOnlyWhereTheyCanBeDesigned) {
  AddSpans({"12", "12"});
  Set(NotchForm::Kind, "Top");
  Set(NotchForm::Depth, "1.5");
  EXPECT_TRUE(Member().HasNotchAt(0) && !Member().HasNotchAt(1) && Member().HasNotchAt(2));
  selection_.supports.set(1);
  EXPECT_EQ(Text(NotchForm::Kind), "None");
  EXPECT_NE(Refused(NotchForm::Kind, "Top"), "");
  Set(NotchForm::Kind, "Bottom");
  Set(NotchForm::Depth, "1");
  selection_.supports.reset();
  EXPECT_EQ(Text(NotchForm::Kind) + Text(NotchForm::Depth), "");
  Set(ProductForm::Material, "Glulam");
  EXPECT_EQ(Member().beam->notches.size(), 2u);
}

TEST_F(USCriteria, FireDesignThatNoLongerAppliesIsReported) {
  SetProduct({"Built-up", "S-P-F", "No.2", "2", "10"});
  Press(FireForm::Bottom);
  Press(FireForm::Left);
  EXPECT_EQ(Data().fireDesign.exposedSides, 2);
  Set(ProductForm::PliesFrom, "2");
  EXPECT_FALSE(Member().HasFireExposure());
  EXPECT_EQ(notices_.size(), 1u);

  SetProduct({"Timber-soft"});
  Press(FireForm::Bottom);
  Set(MemberForm::Type, "Roof Beam");
  EXPECT_FALSE(Member().HasFireExposure());
  EXPECT_EQ(notices_.size(), 1u);
}

TEST_F(USCriteria, SwitchingFireDesignTellsThatTheSidesHaveToBeChosenAgain) {
  ScriptedUser user;
  const auto change = [&](auto&& edit) {
    WSSavedSettings settings = content_.settings;
    edit(settings.gravity);
    ChangeSettings(content_, settings);
  };
  Press(FireForm::Bottom);
  change([](WGravityDesignSettings& gravity) { gravity.FireRating = 45; });
  EXPECT_TRUE(Member().HasFireExposure() && user.asked.empty());
  change([](WGravityDesignSettings& gravity) { gravity.FireRatingCheck = false; });
  EXPECT_FALSE(Member().HasFireExposure());
  change([](WGravityDesignSettings& gravity) { gravity.FireRatingCheck = true; });
  EXPECT_EQ(user.asked.size(), 1u);
}

TEST_F(USCriteria, FireProtectionOfABeamIsNotUsedForAnotherMember) {
  Press(FireForm::Bottom);
  Set(FireForm::Protection, Lines(FireForm::Protection).back());
  Press(FireForm::Left);
  EXPECT_EQ(Text(FireForm::Protection), Lines(FireForm::Protection).back());
  Set(MemberForm::Type, "Floor Joist");
  Set(MemberForm::Type, Lines(MemberForm::Type).front());
  Press(FireForm::Bottom);
  EXPECT_EQ(Text(FireForm::Protection), Lines(FireForm::Protection).front());
}

// The beam is turned by 90 degrees, so one of its wide sides is at the bottom.
TEST_F(USCriteria, ABeamOnItsSideStillBurnsFromBelow) {
  Press(FireForm::Bottom);
  Set(SpanForm::ObliqueAngle, "90");
  EXPECT_EQ(Data().fireDesign.exposed, (std::array{false, false, true, false}));
  EXPECT_TRUE(Field(FireForm::Bottom).checked.value());
  Press(FireForm::Left);
  EXPECT_EQ(Data().fireDesign.exposed, (std::array{true, false, true, false}));
  Press(FireForm::Right);
  const std::array threeSides = Data().fireDesign.exposed;
  Data().fireDesign.exposed = {};
  Member().UpdateFireSides();
  EXPECT_EQ(Data().fireDesign.exposed, threeSides);
  Set(SpanForm::ObliqueAngle, "0");
  EXPECT_EQ(Data().fireDesign.exposed, (std::array{true, false, true, true}));
}

TEST_F(USColumnCriteria, EndConditionsGiveTheRecommendedFactors) {
  const WColumnData& column = *Member().column;
  EXPECT_FALSE(Field(ColumnForm::FreeTop).enabled);
  Press(ColumnForm::FixedBase);
  EXPECT_EQ(column.widthLengthFactor, 0.8f);
  Press(ColumnForm::FreeTop);
  for (const char* text : {"", "0.21"}) EXPECT_NE(Refused(ColumnForm::DepthKe, text), "") << text;
  EXPECT_EQ(Text(ColumnForm::DepthKe), "2.10");
  Press(ColumnForm::PinnedBase);
  EXPECT_EQ(column.endConditions, EndConditions::Pinned);
  EXPECT_EQ(column.depthLengthFactor, 1);
  EXPECT_EQ(notices_, Texts());
  Set(ColumnForm::DepthKe, "1.5");
  Press(ColumnForm::FixedBase);
  EXPECT_EQ(notices_.size(), 1u);
}

TEST_F(USColumnCriteria, FireOnOneSideOfAWallPanelAndBracingOfAStudBySheathing) {
  Set(MemberForm::Type, "Wall Panel");
  Press(FireForm::Top);
  Press(FireForm::Bottom);
  EXPECT_EQ(Data().fireDesign.exposed, (std::array{true, false, false, false}));

  Set(MemberForm::Type, "Wall Stud");
  EXPECT_EQ(Text(ColumnForm::WidthBracing) + ", " + Text(ColumnForm::DepthBracing), "Continuous, At ends");
  Press(ColumnForm::SheathedWall);
  {
    const SetRevert millimetres(DisplayUnitSystem, Metric);
    Set(ProductForm::Spacing, "610");
    EXPECT_TRUE(Data().sheathedBothSides);
  }
  Set(ProductForm::Spacing, "24.06");
  EXPECT_FALSE(Data().sheathedBothSides);
  Set(MemberForm::Type, "Column");
  EXPECT_EQ(Text(ColumnForm::WidthBracing), "At ends");
}

TEST_F(CanadianCriteria, ABeamMayBeCamberedByTheBuildingCodeOf2020) {
  EXPECT_TRUE(Field(CriteriaForm::Cambered).enabled);
  content_.settings.gravity.NBCversion = 2015;
  EXPECT_FALSE(Field(CriteriaForm::Cambered).enabled);
}

TEST_F(CanadianCriteria, ATypedCreepFactorOfPanelsIsUsedForTheNextPanel) {
  float& creep = content_.settings.gravity.TotalDeflectionFactor;
  Set(MemberForm::Type, "Floor Panel");
  EXPECT_EQ(creep, 2);
  creep = 2.5f;
  for (const auto& [type, factor] : {std::pair("Roof Beam", 1.0f), {"Roof Panel", 2.5f}}) {
    Set(MemberForm::Type, type);
    EXPECT_EQ(creep, factor) << type;
  }
}

TEST_F(CanadianCriteria, TheBuildingCodeAllowsFireOnThreeOrFourSides) {
  content_.settings.gravity.FireMethod = 0;
  Set(ProductForm::Material, "Glulam");
  Press(FireForm::Bottom);
  EXPECT_EQ(Data().fireDesign.exposed, (std::array{true, false, true, true}));
  Set(FireForm::Protection, Lines(FireForm::Protection).at(3));
  EXPECT_EQ(Data().fireDesign.sideProtection[2], BoardProtection::TwoThick);
  Press(FireForm::Bottom, false);
  EXPECT_EQ(Data().fireDesign.exposedSides, 0);

  Press(FireForm::Bottom);
  Set(SpanForm::ObliqueAngle, "90");
  Set(ProductForm::DepthFrom, Lines(ProductForm::DepthFrom).back());
  EXPECT_TRUE(Field(FireForm::Bottom).checked.value() && Field(FireForm::Bottom).enabled);
  EXPECT_FALSE(Field(FireForm::Top).checked.value());
}

TEST_F(CanadianCriteria, LumberIsDesignedByO86WhateverTheSettingsSay) {
  SetProduct({"Lumber-soft"});
  InitEdition(OXRCustomer::Drumlett, REGION::Canada);  // this edition has its own fire method
  content_.settings.gravity.FireMethod = 0;
  MemberInput input = Input();
  input.Changed(MemberChange::Settings);
  FollowChanges(input);
  InitEdition(OXRCustomer::Standard, REGION::Canada);
  EXPECT_EQ(content_.settings.gravity.FireMethod, 1);
}

// The setting is for glulam. If the user changes to composite lumber and back, glulam keeps its method.
TEST_F(CanadianCriteria, CompositeLumberHasO86ButKeepsTheMethodOfGlulam) {
  content_.settings.gravity.FireMethod = 0;
  for (const char* material : {"Glulam", "LVL generic", "Glulam"}) {
    SetProduct({material});
    const bool glulam = std::string(material) == "Glulam";
    EXPECT_EQ(content_.settings.gravity.FireMethod, 0);
    EXPECT_EQ(Field(FireForm::MethodNBC).checked.value(), glulam);
    EXPECT_EQ(Field(FireForm::MethodO86).checked.value(), !glulam);
    Press(FireForm::Bottom);  // D-2.11 is for three or four exposed sides
    EXPECT_EQ(Data().fireDesign.exposedSides, glulam ? 3 : 1) << material;
    Press(FireForm::Bottom, false);
  }
}

TEST_F(CanadianCriteria, FireDesignBeginsWithTheDurationInTheSettings) {
  content_.settings.gravity.FireRating = 120;
  Data().fireDesign.requiredMinutes = 0;  // 0: the member had no fire design so far
  Press(FireForm::Bottom);
  EXPECT_EQ(Data().fireDesign.requiredMinutes, 120);
}

TEST_F(CanadianCriteria, SnowIsPatternedOnRoofsUpTo15Degrees) {
  application_.preferences.Pitch = false;
  AddSpans({"3", "3"});
  Set(MemberForm::Type, "Roof Joist");
  const WLoad& snow = AddLoad(WMemberLoadType::Snow, WDistribution::Line, 1);
  Set(SpanForm::Slope, "15");
  EXPECT_TRUE(snow.GetPatternFlag());
  Set(SpanForm::Slope, "16");
  EXPECT_FALSE(snow.GetPatternFlag());
  Set(MemberForm::Type, "Floor Joist");
  EXPECT_TRUE(snow.GetPatternFlag());
}

TEST_F(CanadianCriteria, SnowGetsPatternsWhenASecondSpanIsAdded) {
  application_.preferences.Pitch = false;
  AddSpans({"3"});
  Set(MemberForm::Type, "Roof Joist");
  Set(SpanForm::Slope, "30");
  const WLoad& snow = AddLoad(WMemberLoadType::Snow, WDistribution::Line, 1);
  Set(SpanForm::Slope, "10");
  AddSpans({"3"});
  EXPECT_TRUE(snow.GetPatternFlag());
}

TEST_F(CanadianCriteria, FireResistanceOfJoistsFollowsFromTheirBoards) {
  Set(MemberForm::Type, "Floor Joist");
  EXPECT_FALSE(Field(FireForm::Bottom).shown || Field(FireForm::Duration).enabled);
  Set(MembraneForm::Sheathing, "Plaster");
  EXPECT_EQ(Lines(FireForm::Duration), (Texts{"45 min", "1 h", "1.5 h"}));
  Set(MembraneForm::Lath, "Gypsum");
  EXPECT_TRUE(Field(MembraneForm::WireMesh).enabled && !Field(MembraneForm::Plies).enabled);
  Set(ProductForm::Material, "LVL generic");
  EXPECT_EQ(Data().fireDesign.membrane, FireMembrane::None);
  EXPECT_EQ(notices_.size(), 1u);

  Set(ProductForm::Material, "Lumber-soft");
  Set(MembraneForm::Sheathing, "Gypsum");
  Set(MemberForm::Type, "Floor Beam");
  EXPECT_EQ(Data().fireDesign.membrane, FireMembrane::None);
  EXPECT_EQ(notices_.size(), 1u);
}

TEST_F(CanadianColumnCriteria, AColumnOfSteelHasNoFixedBase) {
  const WColumnData& column = *Member().column;
  Press(ColumnForm::FixedBase);
  Set(ProductForm::Material, "Hollow steel");
  EXPECT_EQ(column.endConditions, EndConditions::Pinned);
  EXPECT_EQ(column.depthLengthFactor, 1);
  EXPECT_EQ(notices_.size(), 1u);

  Set(ProductForm::Material, "Lumber-soft");
  Set(ColumnForm::DepthKe, "0.65");
  Set(ProductForm::Material, "Hollow steel");
  EXPECT_EQ(column.depthLengthFactor, 1);
  EXPECT_EQ(notices_.size(), 1u);
}

TEST_F(CanadianColumnCriteria, AWallWithoutLoadsCanBeDesignedForFireResistanceOnly) {
  Set(MemberForm::Type, "Wall Stud");
  Set(ColumnForm::Height, "2.7");
  Set(MembraneForm::Sheathing, "Gypsum");
  EXPECT_FALSE(CanRun(content_));
  Press(MembraneForm::NonLoadBearing);
  EXPECT_TRUE(CanRun(content_));
  content_.settings.gravity.FireRatingCheck = false;
  EXPECT_FALSE(CanRun(content_)) << "nothing would be checked";
  content_.settings.gravity.FireRatingCheck = true;
  Set(MembraneForm::Sheathing, "Plaster");
  Press(MembraneForm::ExteriorWall);
  EXPECT_EQ(notices_.size(), 1u) << "no exterior wall is rated with plaster";
  Set(MembraneForm::Sheathing, "Gypsum");
  EXPECT_TRUE(Data().fireDesign.exteriorWall);
}

}  // namespace
