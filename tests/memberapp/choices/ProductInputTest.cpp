#include "common/edition/EditionTable.h"
#include "member/model/EdgeBonding.h"
#include "member/texts/LoadValues.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/SuggestedSections.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

using Range = WMemberData::Range;
using namespace ProductForm;

class USProduct : public InputTest {};
class USColumnProduct : public InputTest {
 protected:
  USColumnProduct() : InputTest(REGION::USA, DocumentKind::Column) {}
};
class CanadianProduct : public InputTest {
 protected:
  CanadianProduct() : InputTest(REGION::Canada) {}
};
class CanadianColumnProduct : public InputTest {
 protected:
  CanadianColumnProduct() : InputTest(REGION::Canada, DocumentKind::Column) {}
};

TEST_F(USProduct, TheFirstSizeFieldSetsASizeAndTheSecondARange) {
  SetProduct({"Lumber-soft", "D.Fir-L", "No.2", "2", "10"});
  EXPECT_EQ(Data().depth, (Range{9.25f, 9.25f}));
  EXPECT_EQ(Text(DepthUnit), "in. nom.");
  EXPECT_FALSE(Member().IsSectionUnknown());
  Set(WidthTo, "4");
  EXPECT_EQ(Data().width, (Range{1.5f, 3.5f}));
  EXPECT_TRUE(Member().IsSectionUnknown() && !Member().GetSection());
  EXPECT_NE(Refused(DepthTo, "8"), "");
  Set(WidthTo, "2");
  EXPECT_EQ(Member().GetDepthValue(), 9.25f);
  Set(WidthFrom, "(unknown)");
  EXPECT_EQ(Data().width, Range());
}

TEST_F(USProduct, TypedSizesAreKeptWhereTheMaterialIsCutToSize) {
  SetProduct({"Glulam", "Western Species", "24F-1.8E", "5.3", "5"});
  EXPECT_TRUE(Data().customSize);
  EXPECT_EQ(Member().GetSection()->b, 5.3f);
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("4 lamination widths (6.00\")"), std::string::npos);
  for (const char* text : {"0.3", "wide", "-2"}) EXPECT_NE(Refused(WidthFrom, text), "") << text;
  Set(Grade, "20F-1.5E");
  EXPECT_EQ(Data().width.from, 5.3f);

  Set(MemberForm::Type, "Floor Joist");
  Set(Material, "I-joists PRI");
  EXPECT_NE(Data().width.from, 5.3f);
  EXPECT_EQ(Field(DepthFrom).editable, false);
}

// Boards are at most 10-3/4 in wide. Boards side by side are glued together only if that was ordered. Otherwise, glulam
// has only 0.4 to 0.5 of its shear strength about the weak axis.
TEST_F(USProduct, WideGlulamIsEdgeBondedOnlyIfTheUserSaysSo) {
  const auto isUnbonded = [&] { return *Field(GlulamForm::NonEdgeBonded).checked; };
  SetProduct({"Glulam", "Western Species", "24F-1.8E", "8.75", "15"});
  EXPECT_FALSE(isUnbonded());
  Set(WidthFrom, "12.25");
  EXPECT_TRUE(isUnbonded());
  Press(GlulamForm::NonEdgeBonded, false);
  EXPECT_FALSE(Data().nonEdgeBonded);
  Set(WidthFrom, "(unknown)");
  EXPECT_EQ(GetBondedWidth(Member()), 10.75f) << "of all that a search may find";
  Set(WidthFrom, "8.75");
  Set(GlulamForm::LaminationWidth, "4");
  EXPECT_TRUE(isUnbonded());
}

// The field shows 7.2 in as 182.9 mm. If the user enters 182.9 mm, this is 7.2008 in.
TEST_F(USProduct, AnUpperSizeDisplayedLikeTheLowerOneIsNoRange) {
  SetProduct({"Glulam", "Western Species", "24F-1.8E", "5.125", "7.2"});
  const SetRevert display(DisplayUnitSystem, Metric);
  const std::string shown = Text(DepthTo);
  Set(DepthTo, "400");
  EXPECT_TRUE(Member().IsSectionUnknown());
  Set(DepthTo, shown);
  EXPECT_EQ(Data().depth, (Range{7.2f, 7.2f}));
  EXPECT_FALSE(Member().IsSectionUnknown());
}

TEST_F(USProduct, AnotherMaterialKeepsSpeciesGradeAndSizesThatItHas) {
  SetProduct({"Lumber-soft", "D.Fir-L", "No.2", "2", "10"});
  Set(Material, "Built-up");
  EXPECT_EQ((Texts{Text(Species), Text(Grade), Text(WidthFrom), Text(DepthTo)}), (Texts{"D.Fir-L", "No.2", "2", "10"}));
  EXPECT_EQ(Lines(PliesFrom), (Texts{"?", "1", "2", "3", "4", "5"}));
  Set(Material, "Glulam");
  EXPECT_EQ((Texts{Text(Species), Text(Grade), Text(WidthFrom), Text(DepthTo)}), Texts(4, "(unknown)"));
  EXPECT_EQ(Data().builtUpFastener, BuiltUpFastener::NoPlies);
}

// The steel section W10x12 is 10 in deep and weighs 12 lb/ft. It isn't as large as a 10 x 12 in timber.
TEST_F(CanadianProduct, SteelDoesNotKeepTheSizesOfWood) {
  const SetRevert display(DisplayUnitSystem, Imperial);
  SetProduct({"Timber-soft", "D.Fir-L", "No.1", "10", "12"});
  Set(Material, "Steel");
  EXPECT_EQ((Texts{Text(WidthFrom), Text(DepthFrom)}), Texts(2, "(unknown)"));
  Set(WidthFrom, "10");
  Set(DepthFrom, "12");
  Set(Material, "Timber-soft");
  EXPECT_EQ((Texts{Text(WidthFrom), Text(DepthFrom)}), Texts(2, "(unknown)"));
}

TEST_F(USProduct, GlulamIsListedByStressClassOrByCombination) {
  SetProduct({"Glulam", "Western Species", "24F-1.8E"});
  EXPECT_EQ(std::ranges::count(Lines(Grade), "24F-V4"), 0);
  Press(Combination);
  EXPECT_EQ(Field(Grade).caption, "Combination");
  Set(Grade, "24F-V4");
  EXPECT_EQ(std::ranges::count(Lines(Grade), "24F-1.8E"), 0);
}

TEST_F(USProduct, AMaterialThatIsNoLongerInstalledIsKeptAndReported) {
  SetProduct({"Lumber-soft", "D.Fir-L"});
  Member().SetGrade("No.7");
  Set(CriteriaForm::LiveLimit, "480");
  EXPECT_EQ(Text(Grade), "No.7 (not installed)");
  Member().SetMaterial("Bamboo");
  Set(CriteriaForm::LiveLimit, "360");
  EXPECT_EQ(Text(Material), "Bamboo (not installed)");
}

TEST_F(USProduct, LoadSharingAndFastenersByNumberOfPlies) {
  SetProduct({"Built-up", "S-P-F", "No.2", "2", "10"});
  Set(PliesFrom, "2");
  EXPECT_FALSE(Field(Repetitive).enabled || *Field(Repetitive).checked);
  Set(PliesFrom, "3");
  EXPECT_EQ(Data().loadSharing, LoadSharing::Case2);
  EXPECT_EQ(Data().plies, (std::array{3, 3}));
  Press(Repetitive, false);
  Set(PliesFrom, "4");
  EXPECT_EQ(Data().loadSharing, LoadSharing::None) << "the user's choice stays";
  Set(PliesFrom, "3");
  Data().connector = PlyConnector::CommonNails;
  EXPECT_EQ(Refused(PliesTo, "4"),
            "Nails are not permitted for 4-ply built-up members, please select a different connector type.");
}

// The user chooses load sharing, and then a suggested section, which has one ply.
TEST_F(USProduct, TheChoiceOfLoadSharingStaysForABeamOfOnePly) {
  SetProduct({"Lumber-soft", "D.Fir-L", "No.2", "4", "10"});
  Press(Repetitive);
  TakeSuggestedSection(Member(), WProduct(Data().product));
  Set(DepthFrom, "12");
  EXPECT_TRUE(*Field(Repetitive).checked);
}

TEST_F(USProduct, CaliforniaAllowsNoRepetitiveFactorForJoists) {
  Set(MemberForm::Type, "Floor Joist");
  ASSERT_TRUE(*Field(Repetitive).checked);
  content_.settings.gravity.CaliforniaDsaCheck = true;
  MemberInput input = Input();
  input.Changed(MemberChange::Settings);
  FollowChanges(input);
  EXPECT_FALSE(Field(Repetitive).enabled || *Field(Repetitive).checked);
}

TEST_F(USProduct, JoistsShareTheirLoadUpTo24InchesAndTheirLoadsFollowTheSpacing) {
  AddSpans({"12"});
  Set(MemberForm::Type, "Floor Joist");
  content_.settings.analysis.DesignForConcentratedLoad = 1;
  WLoad& concentrated = *AddVibrationPointLoad(content_);
  WLoad& area = AddLoad(WMemberLoadType::Live, WDistribution::Area, 40 / 144.0f);
  WLoad& wall = AddLoad(WMemberLoadType::Dead, WDistribution::Point, 160);
  wall.SetPointUdlMark(true);
  Set(Spacing, "24");
  EXPECT_EQ(Data().loadSharing, LoadSharing::Case2);
  EXPECT_EQ(area.GetTributaryWidth(), 24);
  EXPECT_FLOAT_EQ(wall.GetMagnitude(WLoadEnd::Start), 240);
  EXPECT_FLOAT_EQ(GetConcentratedLoad(Member(), concentrated).force, 2000);

  Press(Repetitive, false);
  Set(Spacing, "16");
  EXPECT_EQ(Data().loadSharing, LoadSharing::None) << "the user's choice stays";
  Press(Repetitive);
  Set(Spacing, "48");
  EXPECT_EQ(Data().loadSharing, LoadSharing::None);
  EXPECT_EQ(notices_.size(), 2u);
  EXPECT_FALSE(Member().HasConcentratedLiveLoad());
  EXPECT_NE(Refused(Spacing, "0"), "");
}

TEST_F(USProduct, LineLoadsOfAJoistAreReportedWhenItsSpacingIncreases) {
  AddSpans({"12"});
  Set(MemberForm::Type, "Floor Joist");
  AddLoad(WMemberLoadType::Live, WDistribution::Area, 40 / 144.0f);
  Set(Spacing, "24");
  EXPECT_EQ(notices_, Texts());
  AddLoad(WMemberLoadType::Dead, WDistribution::Line, 5).SetName("Partition");
  Set(Spacing, "16");
  EXPECT_EQ(notices_, Texts());
  Set(Spacing, "24");
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("have not changed: Partition."), std::string::npos) << notices_[0];
}

// The load-sharing factor is 1.1 for case 1, and 1.4 for lumber in case 2, which is the default.
TEST_F(CanadianProduct, LoadSharingIsNotSwitchedOnAgainByTheSpacing) {
  const SetRevert display(DisplayUnitSystem, Metric);
  Set(MemberForm::Type, "Floor Joist");
  Set(Spacing, "610");
  ASSERT_EQ(Data().loadSharing, LoadSharing::Case2);
  for (const char* chosen : {"Case 1", "None"}) {
    Set(ProductForm::LoadSharing, chosen);
    Set(Spacing, "700");
    EXPECT_EQ(Data().loadSharing, LoadSharing::None);
    Set(Spacing, "400");
    EXPECT_EQ(Data().loadSharing, LoadSharing::None) << "after " << chosen;
  }
}

// The user chooses joists that don't share their load, or a stricter deflection limit,
// and then tries other materials and types.
TEST_F(USProduct, StricterChoicesStayForOtherMaterialsOrTheirLossIsReported) {
  Set(MemberForm::Type, "Floor Joist");
  Set(Material, "MSR");
  EXPECT_TRUE(*Field(Repetitive).checked);
  Press(Repetitive, false);
  for (const char* material : {"Lumber-soft", "I-joists PRI", "MSR"}) {
    Set(Material, material);
    EXPECT_FALSE(*Field(Repetitive).checked) << material;
  }
  Set(MemberForm::Type, "Roof Joist");
  EXPECT_FALSE(*Field(Repetitive).checked);
  EXPECT_EQ(notices_, Texts());

  Set(CriteriaForm::TopBracing, "At supports");
  Set(CriteriaForm::LiveLimit, "600");
  Set(MemberForm::Type, "Floor Joist");
  EXPECT_EQ(Text(CriteriaForm::LiveLimit), "360");
  EXPECT_EQ(notices_.size(), 2u);
  Set(MemberForm::Type, "Floor Beam");
  EXPECT_EQ(notices_, Texts()) << "the limits were the usual ones";
  Set(MemberForm::Type, "Floor Joist");
  EXPECT_TRUE(*Field(Repetitive).checked) << "a beam's choice is none for joists";
}

// If the spacing got smaller, each joist would carry less.
TEST_F(USProduct, AnEnteredSpacingStaysForAnotherTypeOfMember) {
  std::string told;
  const auto choose = [&](const char* type) {
    MemberInput input = Input();
    input.isNewDocument = true;
    EXPECT_EQ(EnterField(input, MakeEntry(Field(MemberForm::Type), type)), Refusal());
    told = input.GetMessage();
    return Text(Spacing);
  };
  EXPECT_EQ(choose("Roof Joist"), "24");
  EXPECT_EQ(choose("Floor Joist"), "16") << "nobody has entered any";
  EXPECT_NE(told.find("The spacing is now"), std::string::npos);
  choose("Roof Joist");
  Set(Spacing, "24");
  EXPECT_EQ(choose("Floor Joist"), "24");
  EXPECT_EQ(told.find("The spacing is now"), std::string::npos);
  choose("Floor Beam");
  EXPECT_EQ(choose("Floor Joist"), "24");
}

TEST_F(USProduct, ARoofBeamMadeFromAFloorBeamKeepsMaterialAndBracing) {
  SetProduct({"Glulam", "Western Species", "24F-1.8E", "5.125", "18"});
  Set(CriteriaForm::TopBracing, "Continuous");
  const IProduct before = Data().product;
  for (const char* type : {"Roof Beam", "Floor Beam"}) {
    Set(MemberForm::Type, type);
    EXPECT_TRUE(Data().product.IsSameSelection(before)) << type;
    EXPECT_EQ(Text(DepthFrom), "18") << type;
    EXPECT_EQ(Member().beam->topLateralSupport, LateralSupport::Continuous) << type;
  }
}

TEST_F(USProduct, AnotherTypeOfMemberKeepsSpansSupportsAndLoads) {
  AddSpans({"12", "4"});
  Set(SpanForm::Cantilevers, "Right");
  AddLoad(WMemberLoadType::Dead, WDistribution::Line, 5);
  for (const char* type : {"Roof Joist", "Floor Panel", "Roof Beam"}) {
    Set(MemberForm::Type, type);
    EXPECT_EQ(Member().GetSpanLength(1), 48) << type;
    EXPECT_EQ(Data().supportingMembers.size(), 2u);
    ASSERT_EQ(Data().loads.GetSize(), 1);
    EXPECT_EQ(Data().loads[0]->GetOwner(), &Member());
    EXPECT_EQ(content_.settings.gravity.TotalDeflectionFactor, Member().IsCLT() ? 2 : 1.5f) << type;
    if (!Member().IsCLT()) continue;
    Set(Grade, "V2");
    Set(DepthFrom, "4-1/8");
    EXPECT_NEAR(Member().GetSection()->d * 25.4f, 105, 0.01f);
  }
  EXPECT_EQ(Data().liveDeflectionLimit, 240);
  EXPECT_EQ(Member().beam->topLateralSupport, LateralSupport::AtSupports);
}

// On a terrace, live load acts only without snow. On a floor, both may act together.
TEST_F(CanadianProduct, LiveLoadOfATerraceBecomesThatOfAFloor) {
  Set(MemberForm::Type, "Roof Joist");
  AddSpans({"4"});
  AddLoad(WMemberLoadType::Live, WDistribution::Area, 1).SetExteriorSurface(true);
  for (const char* type : {"Roof Beam", "Floor Joist"}) {
    Set(MemberForm::Type, type);
    EXPECT_EQ(Data().loads[0]->GetExteriorSurface(), Data().usage == Usage::RoofBeam);
  }
}

TEST_F(USProduct, ANewDocumentGetsDefaultLoadsInAdditionToEnteredOnes) {
  AddSpans({"12"});
  for (const auto& [type, magnitude] : {std::pair{"Floor Beam", 0.3f}, {"Floor Joist", 0.2f}}) {
    if (Text(MemberForm::Type) != type) Set(MemberForm::Type, type);
    Member().ClearLoads();
    AddLoad(WMemberLoadType::Live, WDistribution::Area, magnitude);
    defaults_.TakeDefaultLoads(Member());
  }
  content_ = MemberContent(DocumentKind::Beam, application_, defaults_);
  AddSpans({"12"});
  AddLoad(WMemberLoadType::Dead, WDistribution::Line, 5);
  const auto choose = [&](const char* type) {
    MemberInput input = Input();
    input.isNewDocument = true;
    EXPECT_EQ(EnterField(input, MakeEntry(Field(MemberForm::Type), type)), Refusal());
    std::vector<float> magnitudes;
    for (const WLoad* load : Data().loads) magnitudes.push_back(load->GetMagnitude(WLoadEnd::Start));
    notices_ = input.notices;
    return magnitudes;
  };
  EXPECT_EQ(choose("Floor Joist"), (std::vector<float>{0.2f, 5}));
  EXPECT_TRUE(notices_.empty());
  EXPECT_EQ(choose("Roof Joist"), std::vector<float>{5});
  EXPECT_EQ(notices_.size(), 1u) << "the member would be designed without them";
}

TEST_F(USProduct, ANewJoistGetsTheDefaultLoadsOfItsMaterial) {
  constexpr const char *lumber = "Lumber-soft", *iJoist = "I-joists PRI";
  Set(MemberForm::Type, "Floor Joist");
  AddSpans({"12"});
  for (const auto& [material, magnitude] : {std::pair{lumber, 0.2f}, {iJoist, 0.3f}}) {
    if (Text(Material) != material) Set(Material, material);
    Member().ClearLoads();
    AddLoad(WMemberLoadType::Live, WDistribution::Area, magnitude);
    defaults_.TakeDefaultLoads(Member());
  }
  bool isNew = true;
  const auto choose = [&](int control, const char* text) {
    MemberInput input = Input();
    input.isNewDocument = isNew;
    EXPECT_EQ(EnterField(input, MakeEntry(Field(control), text)), Refusal());
    std::vector<float> magnitudes;
    for (const WLoad* load : Data().loads) magnitudes.push_back(load->GetMagnitude(WLoadEnd::Start));
    return magnitudes;
  };
  const auto begin = [&] {
    content_ = MemberContent(DocumentKind::Beam, application_, defaults_);
    AddSpans({"12"});
    EXPECT_EQ(choose(MemberForm::Type, "Floor Joist"), std::vector{0.2f});
  };
  begin();
  EXPECT_EQ(choose(Material, iJoist), std::vector{0.3f});
  EXPECT_EQ(Data().loads[0]->GetEnd(), 144);
  EXPECT_EQ(choose(Material, lumber), std::vector{0.2f});
  AddLoad(WMemberLoadType::Dead, WDistribution::Line, 5);
  EXPECT_EQ(choose(Material, iJoist), (std::vector{0.2f, 5.0f})) << "the user has entered a load";
  begin();
  Data().loads[0]->SetDefaultMark(false);
  EXPECT_EQ(choose(Material, iJoist), std::vector{0.2f}) << "the user has changed the load";
  begin();
  Member().ClearLoads();
  EXPECT_EQ(choose(Material, iJoist), std::vector<float>()) << "the user has deleted the load";
  begin();
  isNew = false;
  EXPECT_EQ(choose(Material, iJoist), std::vector{0.2f}) << "the member is from a file";
  isNew = true;
  defaults_.GetMember(Usage::FloorJoist, WDefaultMembers::Set::Product)->ClearLoads();
  begin();
  EXPECT_EQ(choose(Material, iJoist), std::vector{0.2f}) << "there are no default loads of I-joists";
}

// 1600 lb on each stud at 24 in are 800 plf. This is 1067 lb on each stud at 16 in, and 800 lb on one foot of a panel.
TEST_F(USColumnProduct, AWallCarriesTheSameLineLoadWithStudsOrPanels) {
  WLoad& load = AddLoad(WMemberLoadType::Dead, WDistribution::Point, 1600);
  load.SetOrientation(WLoadOrientation::Axial);
  Set(ColumnForm::Height, "10");
  const auto getForce = [&] { return Data().loads[0]->GetMagnitude(WLoadEnd::Start); };
  Set(MemberForm::Type, "Wall Stud");
  EXPECT_NEAR(getForce(), 1600, 0.01f);
  ASSERT_EQ(Member().GetSpacing(), 24);
  Set(Spacing, "16");
  EXPECT_NEAR(getForce(), 1066.67f, 0.01f);
  Set(MemberForm::Type, "Wall Panel");
  EXPECT_NEAR(getForce(), 800, 0.01f);
  Set(MemberForm::Type, "Wall Stud");
  EXPECT_NEAR(getForce(), 1066.67f, 0.01f) << "the spacing that was entered";
}

TEST_F(USProduct, ABeamMadeFromAJoistOrPanelGetsTheEnteredLoadWidth) {
  AddSpans({"12"});
  WLoad& floor = AddLoad(WMemberLoadType::Live, WDistribution::Area, 0.3f);
  floor.SetName("Floor");
  floor.SetTributaryWidth(120);
  for (const char* type : {"Floor Joist", "Floor Panel"}) {
    Set(MemberForm::Type, type);
    EXPECT_LT(Data().loads[0]->GetTributaryWidth(), 17) << type;
    Set(MemberForm::Type, "Floor Beam");
    EXPECT_EQ(Data().loads[0]->GetTributaryWidth(), 120) << type;
    EXPECT_TRUE(notices_.empty());
  }
  Set(MemberForm::Type, "Floor Joist");
  AddLoad(WMemberLoadType::Dead, WDistribution::Area, 0.1f).SetName("Ceiling");
  Set(MemberForm::Type, "Floor Beam");
  EXPECT_EQ(notices_.size(), 1u) << "nobody has typed the width of the new load";
}

TEST_F(USProduct, ALineLoadAcrossJoistsIsTheSameOnAPanel) {
  AddSpans({"12"});
  Set(MemberForm::Type, "Floor Joist");
  AddLoad(WMemberLoadType::Dead, WDistribution::Point, 160).SetPointUdlMark(true);
  for (const auto& [type, force] :
       {std::pair{"Floor Panel", 120.0f}, {"Floor Joist", 160.0f}, {"Floor Beam", 160.0f}}) {
    Set(MemberForm::Type, type);
    EXPECT_NEAR(Data().loads[0]->GetMagnitude(WLoadEnd::Start), force, 0.01f) << type;
  }
}

// 10 kN/m are 4 kN on each joist at 400 mm, and 4.064 kN at 16 in.
TEST_F(CanadianProduct, ALineLoadAcrossJoistsIsTheSameInOtherUnits) {
  AddSpans({"4"});
  Set(MemberForm::Type, "Floor Joist");
  AddLoad(WMemberLoadType::Dead, WDistribution::Point, 4000).SetPointUdlMark(true);
  WSSavedSettings settings = content_.settings;
  settings.format.UnitSystem = Imperial;
  ChangeSettings(content_, settings);
  EXPECT_NEAR(Member().GetSpacing(), 406.4f, 0.01f);
  EXPECT_NEAR(Data().loads[0]->GetMagnitude(WLoadEnd::Start), 4064, 0.1f);
}

// Two panels have the same thickness but different layers. A file identifies the second one by its position.
TEST_F(USProduct, ASuggestedSectionIsFoundAgainAmongSectionsOfTheSameSize) {
  SetProduct({"Lumber-soft", "D.Fir-L", "No.2", "2", "10"});
  WidthEntry width = *Member().GetWidthRecord();
  const SectionEntry section = *Member().GetSection();
  width.sections = {section, section};
  width.sections[1].Mr = 1;
  const IProduct second(Member().GetMaterial(), Member().GetSpecies(), &*Member().GetGrade(), &width,
                        &width.sections[1], 1);
  Data().customSize = true;
  TakeSuggestedSection(Member(), WProduct(second));
  EXPECT_EQ(width.FindSectionByNominalDepth(section.nominalD, Data().sectionOccurrence), &width.sections[1]);
  EXPECT_FALSE(Data().customSize);
  Data().sectionOccurrence = 1;  // the second section of this size; the grade No.1 has only one
  Set(Grade, "No.1");
  EXPECT_TRUE(Member().GetSection() && !Data().customSize);
  ReopenSection(Member());
  EXPECT_EQ(Data().sectionOccurrence, 0);
}

TEST_F(USProduct, JoistsOfTheFirmsGlulamHaveTheLimitsOfIJoists) {
  InitEdition(OXRCustomer::Pemrose, REGION::USA);
  AddMadeMaterial("Own", DatabaseType::Joist, "Glulam", DatabaseType::Beam, [](MaterialDatabase&) {});
  Set(MemberForm::Type, "Floor Joist");
  for (const auto& [material, limit] : {std::pair{"Own", 480.0f}, {"Lumber-soft", 360.0f}}) {
    Set(Material, material);
    EXPECT_EQ(Data().liveDeflectionLimit, limit) << material;
  }
}

TEST_F(CanadianProduct, ATypedSizeNearAListedOneIsReplacedAndReported) {
  SetProduct({"Lumber-soft", "S-P-F", "No.1/No.2", "37.2"});
  EXPECT_EQ(Text(WidthFrom), "38");
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("uses the listed size: 38 mm."), std::string::npos) << notices_[0];
  for (const char* text : {"184", "234.7", "200"}) {
    Set(DepthFrom, text);
    EXPECT_EQ(notices_, Texts()) << text;
  }
  Set(DepthFrom, "2350");
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("another unit"), std::string::npos) << notices_[0];
}

TEST_F(USProduct, TheEndsOfATaperedJoistFollowItsSlope) {
  AddSpans({"20"});
  Set(MemberForm::Type, "Floor Joist");
  Data().tapered = true;
  Set(DepthFrom, "9.5");
  Set(TaperForm::Slope, "0.375\"");
  EXPECT_EQ(Data().depth, (Range{9.5f, 17}));
  // On a span of 10 ft, a joist from 9.5 to 17 in deep would have a slope of 3/4 in per foot. This is
  // too steep, so the greater depth is reduced.
  Set(SpanForm::Length, "10");
  Press(SpanForm::Modify);
  EXPECT_NEAR(Data().depth.to, 12, 0.001f);
}

TEST_F(CanadianColumnProduct, TheDepthOfASteelTubeIsItsLongSide) {
  Set(ColumnForm::WidthKe, "1.5");
  SetProduct({"Hollow steel", "350W", "Rectangular", "76.2", "127"});
  EXPECT_EQ(Field(DepthRow).caption, "Depth (d)");
  EXPECT_EQ(Field(ColumnForm::DepthBracing).caption, "Ld");
  EXPECT_FALSE(Field(ColumnForm::DepthKe).enabled);
  Set(ColumnForm::WidthKe, "1");
}

TEST_F(CanadianColumnProduct, ASquareTubeIsChosenByItsWidthAndWallThickness) {
  SetProduct({"Hollow steel", "350W", "Square", "50.8"});
  EXPECT_EQ(Data().depth, Data().width);
  EXPECT_FALSE(Field(DepthFrom).enabled);
  EXPECT_TRUE(Member().IsSectionUnknown());
  Set(Spacing, "4.8");
  ASSERT_TRUE(Member().GetSection());
  EXPECT_FLOAT_EQ(Member().GetSection()->A, 821);
  EXPECT_FALSE(Member().IsSectionUnknown());
}

}  // namespace
