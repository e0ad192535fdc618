// Tests the input of supports, bearing, notches on a slope, hangers, and connectors between plies.
#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/model/DesignCases.h"
#include "memberapp/choices/PanelChoices.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/Run.h"
#include "memberapp/document/SuggestedSections.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "tests/member/FirmJoists.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

using namespace SupportForm;

class Supports : public InputTest {
 protected:
  using InputTest::InputTest;
  WSupportingMemberData& At(int node) { return Member().GetSupportAt(node)->support; }
};
class CanadianSupports : public Supports {
 protected:
  CanadianSupports() : Supports(REGION::Canada) {}
};
class ColumnSupports : public Supports {
 protected:
  ColumnSupports() : Supports(REGION::USA, DocumentKind::Column) {}
};

TEST_F(Supports, AreSelectedByPlace) {
  AddSpans({"2", "10", "12"});
  Set(SpanForm::Cantilevers, Lines(SpanForm::Cantilevers)[1]);
  EXPECT_EQ(Lines(AppliesTo), (Texts{"All supports", "Interior supports", "End supports", "Support at 2'",
                                     "Support at 12'", "Right end"}));
  // Supports less than a metre apart keep different names.
  const SetRevert<UNIT_SYSTEM> metric(DisplayUnitSystem, Metric);
  EXPECT_EQ(Lines(AppliesTo)[3], "Support at 0.61 m");
  EXPECT_EQ(Lines(AppliesTo)[4], "Support at 3.66 m");
}

TEST_F(Supports, ShowTheirCommonValues) {
  AddSpans({"2", "10", "12"});
  Set(SpanForm::Cantilevers, Lines(SpanForm::Cantilevers)[1]);
  Set(AppliesTo, "Right end");
  // The form keeps showing "Right end", as the user chose it, although "End supports" would set the same notch.
  EXPECT_EQ(Text(NotchAppliesTo), "Right end");
  Set(Type, "Column");
  Set(BearingForm::Length, "5.5");
  EXPECT_EQ(At(3).type, SupportType::Column);
  EXPECT_EQ(At(2).type, SupportType::Beam);
  EXPECT_EQ(At(2).bearingLength, BearingLength::Unknown);
  EXPECT_FALSE(Field(AtSupportEnd).enabled);
  EXPECT_FALSE(Field(BearingForm::Exact).enabled);

  Set(AppliesTo, "All supports");
  EXPECT_EQ(Text(Type), "");
  EXPECT_EQ(Text(BearingForm::Length), "");
  EXPECT_TRUE(Field(LaterallySupported).mixed);
  Press(LaterallySupported);
  Press(LaterallySupported, false);
  EXPECT_FALSE(At(2).laterallySupported);
  EXPECT_TRUE(At(3).laterallySupported);

  Set(MemberForm::Type, "Floor Joist");
  EXPECT_EQ(At(3).type, SupportType::OtherNonWood);
}

TEST_F(Supports, KeepTheirGradeInAnotherSpecies) {
  AddSpans({"10"});
  Set(Type, "Wall");
  Set(Material, "Lumber-soft");
  Set(Grade, "No.2");
  Set(Species, "S-P-F");
  EXPECT_EQ(Text(Grade), "No.2");
}

// Which supports brace the member doesn't depend on the order in which spans and cantilevers are entered.
TEST_F(Supports, BracingAtSupportsDoesNotDependOnTheOrderOfEntry) {
  AddSpans({"2", "10"});
  Set(SpanForm::Cantilevers, "Left");
  EXPECT_TRUE(At(1).laterallySupported);  // both supports of a single span have to brace the member
  AddSpans({"12"});
  EXPECT_FALSE(At(1).laterallySupported || At(2).laterallySupported);
  EXPECT_TRUE(At(3).laterallySupported);

  Press(SpanForm::Delete);
  EXPECT_TRUE(At(1).laterallySupported);
  Set(SpanForm::Cantilevers, "None");
  EXPECT_FALSE(At(1).laterallySupported);
  EXPECT_TRUE(At(0).laterallySupported && At(2).laterallySupported);

  Set(AppliesTo, "Interior supports");
  Press(LaterallySupported);
  AddSpans({"9"});
  // A new interior support is braced like the others, since the user chose this for all interior supports.
  EXPECT_TRUE(At(1).laterallySupported && At(2).laterallySupported);
}

// The form for I-joists doesn't ask whether supports brace them.
TEST_F(Supports, EachBracesAnIJoist) {
  AddSpans({"10", "10"});
  EXPECT_FALSE(IsBracedAt(Member(), 1));
  Set(MemberForm::Type, "Floor Joist");
  Set(ProductForm::Material, "I-joists PRI");
  EXPECT_TRUE(IsBracedAt(Member(), 1));
}

// The maker of an I-joist may require web stiffeners for some of its sections.
TEST_F(Supports, WebStiffenersOfOneSectionAreNotKeptForAnother) {
  AddSpans({"10"});
  Set(MemberForm::Type, "Floor Joist");
  SetProduct({"I-joists PRI", "Perf. rated", "PRI-40", "2-1/2", "16"});
  InitEdition(OXRCustomer{3}, REGION::USA);
  Set(SupportForm::WebStiffeners, "None");
  bool& needed = JoistRecords(Member()).section.stiffenersPresent;
  needed = true;
  MemberInput input = Input();
  input.Changed(MemberChange::Size);
  FollowChanges(input);
  EXPECT_EQ(Text(SupportForm::WebStiffeners), "Present");
  needed = false;
  EXPECT_EQ(Text(SupportForm::WebStiffeners), "(unknown)");
  InitEdition(OXRCustomer::Standard, REGION::USA);
}

TEST_F(Supports, AShortBearingIsRaisedToTheMinimumOfEachSupport) {
  content_.settings.gravity.MinBearingLengthExterior = 1.5f;
  content_.settings.gravity.MinBearingLengthInterior = 3;
  AddSpans({"10", "10"});
  Set(BearingForm::Length, "2");
  EXPECT_EQ(notices_.size(), 1u);
  EXPECT_EQ(At(0).bearingLength, 2);
  EXPECT_EQ(At(1).bearingLength, 3);
  for (const char* text : {"0", "wide", "500"}) EXPECT_NE(Refused(BearingForm::Length, text), "") << text;
  EXPECT_EQ(At(0).bearingLength, 2);
}

TEST_F(Supports, AHangerSetsTheBearingLengthAndIsRemovedWhenItNoLongerFits) {
  AddSpans({"10"});
  Set(MemberForm::Type, "Floor Joist");
  SetProduct({"Lumber-soft", "S-P-F", "No.2", "2", "10"});
  Set(Type, "Simpson Hanger");
  Set(Material, "Built-up");
  Set(HangerForm::HeaderSize, "2- 1.5 x 11.25");
  ASSERT_GT(Lines(HangerForm::Model).size(), 1u);
  Set(HangerForm::Model, Lines(HangerForm::Model).back());
  EXPECT_GT(At(1).bearingLength, 1);
  EXPECT_EQ(At(1).hanger.headerPlies, 2);
  EXPECT_NE(Text(HangerForm::Fastener), "");
  EXPECT_NE(Text(HangerForm::Resistance), "Resistance:");

  Set(ProductForm::DepthFrom, "4");
  EXPECT_EQ(Text(HangerForm::Model), "(unknown)");
  EXPECT_EQ(At(1).bearingLength, BearingLength::Unknown);

  content_.settings.gravity.Procedure = DesignProcedure::LRFD;
  MemberInput input = Input();
  input.Changed(MemberChange::Settings);
  FollowChanges(input);
  EXPECT_EQ(Text(Type), "Hanger");
  EXPECT_EQ(input.notices.size(), 1u);
}

TEST_F(Supports, ASpanThatIsAddedToAnOpenedMemberHangsFromTheSameHeader) {
  AddSpans({"10"});
  Set(Type, "Simpson Hanger");
  const std::string header = Text(HangerForm::HeaderSize);
  std::vector<uint8_t> file;
  CArchive saving(file);
  content_.Serialize(saving);
  CArchive opening(std::span<const uint8_t>{file});
  content_.Serialize(opening);
  AddSpans({"10"});
  EXPECT_EQ(Text(HangerForm::HeaderSize), header);
}

TEST_F(Supports, ARemovedHangerIsReported) {
  AddSpans({"10"});
  SetProduct({"Lumber-soft", "S-P-F", "No.2", "2", "10"});
  Set(Type, "Simpson Hanger");
  Set(ProductForm::DepthFrom, "8.3");  // no hanger is listed for this depth
  EXPECT_EQ(Text(Type), "Hanger");
  EXPECT_EQ(notices_.size(), 1u);
  AddSpans({"10"});
  EXPECT_EQ(Text(Type), "Hanger");
  EXPECT_TRUE(notices_.empty());
}

TEST_F(Supports, AConnectionShowsAndKeepsItsCapacitiesWhenSelected) {
  AddSpans({"10"});
  EXPECT_EQ(std::ranges::count(Lines(Type), "Connection"), 0);
  Member().GetSupportAt(0)->SetSupportType(SupportType::Connection);
  Set(AppliesTo, "Left end");
  Press(ConnectionForm::Unfactored);
  Set(ConnectionForm::Capacity, "1200");
  Set(ConnectionForm::FromBottom, "2");
  Set(BearingForm::Length, "0");
  Set(AppliesTo, "Right end");
  EXPECT_FALSE(Field(ConnectionForm::Group).shown);
  Set(AppliesTo, "Left end");
  EXPECT_EQ(Text(ConnectionForm::Capacity), "1200");
  EXPECT_TRUE(At(0).connection.design && !At(0).connection.includesDuration);
  EXPECT_EQ(Member().GetNotchDepthAt(0), 2);

  // The capacity of a connection was entered for allowable loads. Factored loads may be twice as large, so a message
  // asks for the capacity that belongs to them.
  ScriptedUser user;
  WSSavedSettings factored = content_.settings;
  factored.gravity.Procedure = DesignProcedure::LRFD;
  ChangeSettings(content_, factored);
  EXPECT_EQ(user.asked.size(), 1u);

  Set(Type, "Wall");
  EXPECT_FALSE(Member().HasNotches());
}

// In the edition for Pemrose, a run designs I-joists for allowable loads, whatever the settings say. A connection
// capacity that was entered for factored loads is then wrong, so a message asks for another one.
TEST_F(Supports, ARunThatChangesTheMethodAsksForOtherCapacities) {
  AddSpans({"10"});
  Set(MemberForm::Type, "Floor Joist");
  SetProduct({"I-joists PRI"});
  At(0).type = SupportType::Connection;
  At(0).connection = {.design = true, .woodCapacity = 1200};
  content_.settings.gravity.Procedure = DesignProcedure::LRFD;
  ScriptedUser user;
  MErrorArray log;
  UseEditionOf(JoistFirm::Pemrose);
  RunMember(content_, application_, {}, log);
  UseEditionOf(JoistFirm::Standard);
  EXPECT_EQ(content_.settings.gravity.Procedure, DesignProcedure::ASD);
  EXPECT_EQ(user.asked.size(), 1u);
}

TEST_F(Supports, ConnectorsThatDoNotFitThePliesAreRefused) {
  AddSpans({"10"});
  SetProduct({"Built-up", "S-P-F", "No.2", "2", "10"});
  Set(ProductForm::PliesFrom, "4");
  EXPECT_FALSE(Field(BuiltUpForm::Connector).enabled);  // connectors are only designed for one maker's glulam
  Data().connector = PlyConnector::ScrewA;              // a file may contain this connector
  EXPECT_NE(Refused(BuiltUpForm::Connector, "Common nails"), "");
  Set(BuiltUpForm::Connector, "Bolts");
  Set(BuiltUpForm::Size, Lines(BuiltUpForm::Size)[2]);
  EXPECT_EQ(Data().connectorSize, 2);
  Set(ProductForm::PliesFrom, "?");
  EXPECT_EQ(Data().connector, PlyConnector::None);
}

TEST_F(Supports, PanelsAreListedInTheThicknessesInWhichTheyAreMade) {
  EXPECT_EQ(GetPanelThicknesses(0), (std::vector{0, 1, 2, 3, 4, 5, 8}));
  EXPECT_EQ(GetPanelThicknesses(1), (std::vector{2, 3, 4, 5, 8, 9, 10}));
  EXPECT_EQ(GetPanelThicknesses(2, true), (std::vector{-1, 0, 2, 4, 7}));
  EXPECT_EQ(GetPanelThicknesses(3), (std::vector{2, 4, 7, 10}));
  const ChoiceList sheathing = FillPanelThicknessList(0, 5);
  EXPECT_EQ(sheathing.texts.at(sheathing.selected), "3/4");
  EXPECT_EQ(FillPanelThicknessList(3, 5).selected, 0);
}

TEST_F(CanadianSupports, PanelsAreListedInTheThicknessesInWhichTheyAreMade) {
  for (const int plywood : {0, 1}) EXPECT_EQ(GetPanelThicknesses(plywood), (std::vector{1, 3, 5, 6, 8, 9, 10, 11}));
  EXPECT_EQ(GetPanelThicknesses(2), (std::vector{0, 2, 4, 7, 10}));
  EXPECT_TRUE(FillPanelThicknessList(3, 0, true).texts.empty());
}

TEST_F(CanadianSupports, ASubfloorOfTheSpanTablesBecomesTheNextThinnerPanelThatIsMade) {
  AddSpans({"4"});
  Set(MemberForm::Type, "Floor Joist");
  SetProduct({"Lumber-soft"});
  WSSheathing& subfloor = Member().joist->sheathing;
  subfloor.kind = 2;
  subfloor.SetThicknessIndex(5);
  EXPECT_TRUE(Field(FloorPageForm::Summary).GetText().starts_with("18.5 mm OSB, nailed"))
      << Field(FloorPageForm::Summary).GetText();
  MemberInput input = Input();
  FloorDetails.follow(input);
  EXPECT_EQ(subfloor.thicknessIndex, 4);
}

TEST_F(CanadianSupports, AFirmsFormOfAnIJoistHasASwitchForVibrationAndNoNotches) {
  AddSpans({"4"});
  Set(MemberForm::Type, "Floor Joist");
  SetProduct({"I-joist generic"});
  constexpr OXRCustomer drumlett{3};
  InitEdition(drumlett, REGION::Canada);
  Press(FloorPageForm::VibrationDesign);
  EXPECT_FALSE(DescribeJoist(Member(), content_.settings.gravity)->vibrationSwitchedOff);
  Press(FloorPageForm::VibrationDesign, false);
  EXPECT_TRUE(DescribeJoist(Member(), content_.settings.gravity)->vibrationSwitchedOff);
  for (const int control : std::vector<int>{NotchForm::Kind, CriteriaForm::TopBracing, ServiceForm::Treatment})
    EXPECT_FALSE(Field(control).shown) << control;
  MemberInput input = Input();
  for (const int control : {DetailsForm::Thickness, DetailsForm::Connection, DetailsForm::Bracing})
    EXPECT_FALSE(FindField(FloorDetails.describe(input), control)->enabled) << control;
  // The vibration of lumber joists is always checked, and depends on their subfloor.
  SetProduct({"Lumber-soft"});
  for (const int control : {FloorPageForm::VibrationDesign, FloorPageForm::FloorType})
    EXPECT_FALSE(Field(control).shown) << control;
  EXPECT_TRUE(FindField(FloorDetails.describe(input), DetailsForm::Thickness)->enabled);
  InitEdition(OXRCustomer::Standard, REGION::Canada);
  EXPECT_FALSE(DescribeJoist(Member(), content_.settings.gravity)->vibrationSwitchedOff);
}

TEST_F(Supports, AReinforcementThatTheDesignLeavesOutIsNotListed) {
  AddSpans({"1.5", "12"});
  Set(MemberForm::Type, "Floor Joist");
  SetProduct({"I-joists PRI"});
  Set(SpanForm::Cantilevers, "Left");
  Member().iJoist.reinforcement.kind = ReinforcementKind::PanelOneSide;
  EXPECT_EQ(Text(ReinforcementPageForm::Summary), "One side: Plywood sheathing.");
  Member().data.slopeAngle = 45;  // on this slope, the cantilever of 18 in is 25-1/2 in long
  EXPECT_TRUE(Text(ReinforcementPageForm::Summary).starts_with("Available for I-joists with a cantilever from 5 in"));
  Member().data.slopeAngle = 0;
  Set(SpanForm::Cantilevers, "None");
  EXPECT_TRUE(Text(ReinforcementPageForm::Summary).starts_with("Available for I-joists with a cantilever from 5 in"));
  EXPECT_TRUE(Field(ReinforcementPageForm::Edit).enabled);
}

// If no length is entered for a notch at the top, the design, the drawing and the report use the bearing length.
TEST_F(CanadianSupports, ATopNotchWithoutALengthIsAsLongAsItsBearing) {
  AddSpans({"4"});
  Set(NotchForm::Kind, "Top");
  Set(NotchForm::Depth, "20");
  EXPECT_TRUE(Member().HasNotchAt(0));
  EXPECT_TRUE(Member().GetNotchAt(0)->IsAsLongAsBearing());
  Set(NotchForm::Length, "150");
  EXPECT_FALSE(Member().GetNotchAt(0)->IsAsLongAsBearing());
}

TEST_F(CanadianSupports, TheBottomOfANotchOnASlopeIsLevel) {
  AddSpans({"4"});
  Member().data.slopeAngle = 30;
  Set(BearingForm::Length, "100");
  Set(NotchForm::Kind, "Bottom");
  Set(NotchForm::Depth, "20");
  EXPECT_NEAR(Member().GetNotchDepthAt(0), 57.7, 0.05);  // 100 mm bearing x tan 30
  EXPECT_EQ(Member().GetNotchLengthAt(0), 100);

  Member().data.slopeAngle = 45;
  Member().SetDefaultMaterial(DatabaseType::Beam);
  Member().SetDepth(240, SizeForm::Actual);
  Press(NotchForm::LengthIsBearing, false);
  Set(NotchForm::Length, "300");
  EXPECT_NEAR(Member().GetNotchDepthAt(0), 300, 0.05);
  EXPECT_NEAR(Member().GetNotchLengthAt(0), Member().GetDepthValue(), 0.05);
}

TEST_F(CanadianSupports, ANotchOnASlopeIsDeeperForASteeperSlopeAndALongerBearing) {
  application_.preferences.Pitch = false;
  AddSpans({"4"});
  Set(BearingForm::Length, "100");
  Set(NotchForm::Kind, "Bottom");
  Set(NotchForm::Depth, "20");
  EXPECT_EQ(Member().GetNotchDepthAt(0), 20);
  Set(SpanForm::Slope, "30");
  EXPECT_NEAR(Member().GetNotchDepthAt(0), 57.7, 0.05);  // 100 mm bearing x tan 30
  Set(BearingForm::Length, "150");
  EXPECT_NEAR(Member().GetNotchDepthAt(1), 86.6, 0.05);
  EXPECT_EQ(Member().GetNotchLengthAt(1), 150);
}

// Old files may have a notch that TQR 8.4.1 doesn't permit. The design refuses it, so the user has to be able to remove
// it.
TEST_F(Supports, ANotchBetweenTheEndsOfCompositeLumberCanOnlyBeRemoved) {
  AddSpans({"12", "12"});
  SetProduct({"LVL generic"});
  Member().beam->notches.push_back({.kind = NotchKind::Bottom, .length = 1, .depth = 1, .support = 1});
  Set(SupportForm::NotchAppliesTo, "Interior supports");
  EXPECT_EQ(Text(NotchForm::Kind), "Bottom");
  Set(NotchForm::Kind, "None");
  EXPECT_FALSE(Member().HasNotches());
  EXPECT_FALSE(Field(NotchForm::Kind).enabled);
}

// In the US, the length of a notch begins at the face of the bearing.
TEST_F(Supports, TheDepthOfANotchOnASlopeIncludesItsBearingLength) {
  AddSpans({"10"});
  Member().data.slopeAngle = 30;
  Set(BearingForm::Length, "3.5");
  Set(NotchForm::Kind, "Bottom");
  Set(NotchForm::Length, "2");
  EXPECT_NEAR(Member().GetNotchDepthAt(0), 3.175, 0.01);  // (2 in notch + 3.5 in bearing) x tan 30
  Set(BearingForm::Length, "5.5");
  EXPECT_NEAR(Member().GetNotchDepthAt(0), 4.330, 0.01);
  EXPECT_EQ(Member().GetNotchLengthAt(0), 2);
}

TEST_F(CanadianSupports, APanelBearsOnItsWholeWidth) {
  AddSpans({"4"});
  Set(BearingForm::Width, "80");
  Set(BearingForm::PointLoadWidth, "70");
  Set(MemberForm::Type, "Floor Panel");
  for (const int node : {0, 1}) {
    EXPECT_EQ(At(node).bearingWidth, SameWidthAsMember);
    EXPECT_EQ(At(node).pointLoadBearingWidth, SameWidthAsMember);
  }
  EXPECT_EQ(notices_.size(), 1u);
  AddSpans({"4"});
  EXPECT_TRUE(notices_.empty());
}

class CanadianColumnSupports : public Supports {
 protected:
  CanadianColumnSupports() : Supports(REGION::Canada, DocumentKind::Column) {}
};

// The form shows the service conditions and the treatment of the beam below a post. If this beam stands on a column,
// the form also shows the bearing width on the column.
TEST_F(CanadianColumnSupports, ShowServiceConditionsAndWidthsForTheBeamBelowAPost) {
  Set(ColumnForm::Height, "3");
  EXPECT_FALSE(Field(Service).enabled) << "not on wood";
  Set(Type, "Beam");
  EXPECT_EQ(Lines(Service), (Texts{"As the member", "Dry", "Wet", "Dry, preservative", "Wet, preservative"}));
  EXPECT_EQ(Text(Service), "As the member");
  Set(Service, "Wet, preservative");
  EXPECT_EQ(At(0).service, (WSupportService{.dry = false, .incised = true}));
  Set(BearingForm::PointLoadWidth, "140");
  EXPECT_EQ(At(0).pointLoadBearingWidth, 140);
  EXPECT_NE(Refused(Service, "80"), "");
  Set(Service, "0.8");  // the factor of a fire-retardant treatment, which the post doesn't need to have
  EXPECT_EQ(Text(Service), "Wet, fire-retardant (factor 0.80)");

  Set(Type, "Non-wood");
  EXPECT_EQ(At(0).service, std::nullopt);
  EXPECT_EQ(At(0).pointLoadBearingWidth, SameWidthAsMember);
}

TEST_F(CanadianColumnSupports, ThePlateUnderAPanelIsCheckedBetweenItsBearings) {
  Set(ColumnForm::Height, "3");
  Set(MemberForm::Type, "Wall Panel");
  EXPECT_EQ(At(0).pointLoadBearingLength, BearingLength::PointNone);
  Set(BearingForm::Length, "Panel depth");
  EXPECT_EQ(At(0).pointLoadBearingLength, BearingLength::PointContinuous);
  Set(BearingForm::Length, "Panel width");
  EXPECT_EQ(At(0).pointLoadBearingLength, BearingLength::PointNone);
}

TEST_F(CanadianSupports, BearingLengthsAreRoundedInInchesInAllUnits) {
  AddSpans({"4"});
  Press(BearingForm::Rounded);
  Set(BearingForm::Increment, "1/4\"");
  EXPECT_FLOAT_EQ(Data().bearingIncrement, 6.35f);
  EXPECT_EQ(Text(BearingForm::Increment), "1/4\"");
}

TEST_F(ColumnSupports, AStudStandsOnAPlateOfItsOwnWood) {
  Set(ColumnForm::Height, "8");
  EXPECT_EQ(Text(Type), "Non-wood");
  Set(MemberForm::Type, "Wall Stud");
  EXPECT_EQ(Text(Type), "Bottom plate");
  EXPECT_EQ(Text(Species), "Same as wall stud");
  Set(ProductForm::Species, "Hem-Fir");
  EXPECT_EQ(Text(Species), "Hem-Fir");
  EXPECT_FALSE(Field(Species).enabled);
  SetProduct({"Lumber-soft", "Hem-Fir", "No.1", "2", "6"});
  const WProduct found(Data().product);
  ReopenSection(Member());
  EXPECT_EQ(Text(Species), "Same as wall stud");
  TakeSuggestedSection(Member(), found);
  EXPECT_EQ(Text(Grade), "No.1");
  Press(SameAsStud, false);
  EXPECT_TRUE(Member().GetSupportAt(0)->GetGrade());
  Set(Species, "S-P-F");
  EXPECT_EQ(Member().GetSpecies()->name, "Hem-Fir");
}

}  // namespace
