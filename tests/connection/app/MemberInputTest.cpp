#include "tests/connection/app/ConnectionFixture.h"

namespace {

using namespace MemberInputForm;
using Texts = std::vector<std::string>;

constexpr uint32_t Bits(std::initializer_list<int> bits) {
  uint32_t code = 0;
  for (const int bit : bits) code |= 1u << bit;
  return code;
}

TEST(MemberInput, ReportsWhatIsMissingForTheDesign) {
  ConnectionFixture joint;
  joint.Choose();
  EXPECT_EQ(joint.Field(Name).GetText(), "Girder");
  EXPECT_EQ(joint.Field(Slope).GetText(), "30");
  EXPECT_FALSE(joint.Field(Force2).enabled);
  EXPECT_FALSE(joint.Field(Offset).enabled);
  EXPECT_FALSE(joint.Field(Incised).shown);
  EXPECT_EQ(joint.design.GetMessage().headline, "Main member material/load input is not complete.");

  joint.EnterMember(0, {{Breadth, "4"}, {Depth, "12"}});
  joint.EnterMember(1, {{Breadth, "2"}, {Depth, "8"}, {Force1, "100"}});
  EXPECT_EQ(joint.Field(Name).GetText(), "Purlin");
  EXPECT_FALSE(joint.Field(Slope).shown);
  EXPECT_EQ(joint.Field(Duration2).GetText(), "Ten Years");
  EXPECT_EQ(joint.Field(Duration1).GetText(), "Two Months");
  EXPECT_EQ(joint.design.GetMessage().headline, "Side member material/load input is not complete.");
  EXPECT_EQ(joint.input->FindMissingInput()->control, Force2);
  EXPECT_FALSE(joint.design.UpdateDesign(""));

  joint.Enter(Force2, "500");
  EXPECT_EQ(joint.design.GetState(), DesignState::OutOfDate);
}

TEST(MemberInput, StoresMillimetresKilonewtonsAndTheCountrysCodes) {
  ConnectionFixture joint;
  joint.Choose();
  joint.EnterMember(1, {{Material, "Built-up"},
                        {Plies, "3"},
                        {Breadth, "2"},
                        {Depth, "10"},
                        {Force2, "1000"},
                        {Offset, "-1.5"},
                        {Duration2, "Ten Minutes"},
                        {InService, "Wet"},
                        {Temperature, "125F < T <= 150F"},
                        {FireFactor, "0.9"}});
  const CMaterial& material = joint.Member(1).material;
  EXPECT_NEAR(material.width, 38.1, 0.001);
  EXPECT_NEAR(material.depth, 234.95, 0.001);
  EXPECT_GE(material.sectionIndex, 0);
  EXPECT_EQ(material.plies, 3);
  EXPECT_EQ(material.serviceCode, 102);
  EXPECT_EQ(material.fireTreatmentFactor, 0.9f);
  EXPECT_NEAR(joint.Member(1).GetPointLoad()->force2, 4.4482, 0.0001);
  EXPECT_EQ(joint.Member(1).GetPointLoad()->duration2, 104);
  EXPECT_NEAR(joint.Item(1).offset, -38.1, 0.001);
  EXPECT_EQ(joint.design.GetWorksheet().GetConnection(0)->temperatureClass, 2);

  joint.EnterMember(1, {{Depth, "7 1/2"}, {FireFactor, "[not active]"}});
  EXPECT_NEAR(material.depth, 190.5, 0.001);
  EXPECT_EQ(material.sectionIndex, -1);
  EXPECT_EQ(material.fireTreatmentFactor, -1);

  joint.Enter(Material, "Glulam");
  EXPECT_EQ(joint.Field(Breadth).GetText(), "");
  EXPECT_FALSE(joint.Field(Plies).enabled);
}

TEST(MemberInput, RefusedEntriesChangeNothing) {
  ConnectionFixture joint;
  joint.Choose();
  joint.EnterGlulamHanger();
  const struct {
    int member, control;
    const char *text, *reason;
  } cases[] = {{1, Force2, "-5", "uplift"},    {1, Force1, "-5", "compression"},     {1, Force2, "much", "a force"},
               {1, Breadth, "-2", "above 0"},  {1, Depth, "1e99", "a length"},       {1, Breadth, "89", "up to 36"},
               {1, Depth, "241", "up to 120"}, {1, FireFactor, "3", "0.10 to 2.00"}, {0, Slope, "0.5", "1 to 75"}};
  for (const auto& [member, control, text, reason] : cases) {
    joint.input->SelectMember(member);
    const FieldStates before = joint.input->Describe();
    const std::string told = joint.Enter(control, text);
    EXPECT_NE(told.find(reason), std::string::npos) << text << ": " << told;
    EXPECT_EQ(joint.input->Describe(), before) << text;
  }
  EXPECT_TRUE(joint.user.asked.empty());
  joint.input->SelectMember(1);
  for (const char* text : {"45", "5 kips"}) EXPECT_EQ(joint.Enter(Force2, text), "");
  EXPECT_EQ(joint.user.asked.size(), 1u);  // a question about 45 lbs, which is very little
}

TEST(MemberInput, OtherUnitsChangeTheTextsAndNoValue) {
  ConnectionFixture joint;
  joint.Choose();
  joint.EnterMember(1, {{Breadth, "2"}, {Depth, "7"}, {Force2, "1000"}});
  EXPECT_EQ(joint.Field(Breadth).unit, "in. nom.");  // 2 in is the nominal size of 1.5 in
  EXPECT_EQ(joint.Field(Depth).unit, "in");          // 7 in isn't a listed size, so it is shown as entered
  const CMaterial before = joint.Member(1).material;
  DisplayUnitSystem = Metric;
  joint.input->SaveInput();
  EXPECT_EQ(joint.Field(Breadth).GetText(), "38");
  EXPECT_EQ(joint.Field(Depth).GetText(), "177.8");
  EXPECT_EQ(joint.Field(Force2).GetText(), "4.45");
  EXPECT_EQ(joint.Member(1).material.width, before.width);
  DisplayUnitSystem = Imperial;
  joint.input->SaveInput();
  EXPECT_EQ(joint.Member(1).material.widthText, "2");
  EXPECT_EQ(joint.Member(1).material.depth, before.depth);
  EXPECT_EQ(joint.Field(Force2).GetText(), "1000");
}

TEST(MemberInput, AGradeThatTheDatabaseLacksIsKeptAndRefused) {
  ConnectionFixture joint;
  joint.Choose();
  joint.EnterGlulamHanger();
  joint.Member(0).material.gradeName = "Withdrawn";
  joint.Choose();
  EXPECT_EQ(joint.Field(Grade).GetText(), "Withdrawn");
  joint.design.UpdateDesign("");
  EXPECT_EQ(joint.design.GetState(), DesignState::Refused);
}

TEST(MemberInput, CanadaHasItsOwnListsAndNoWithdrawalFromSCL) {
  ConnectionFixture joint(ConnectionFixture::SlopedGirder, REGION::Canada);
  joint.Choose(ConnectionFixture::LagScrews);
  EXPECT_FALSE(joint.Field(Temperature).shown);
  EXPECT_EQ(joint.Field(Fabrication).choices->texts, (Texts{"Dry", "Green"}));
  joint.EnterMember(1, {{Force1, "5"}, {Fabrication, "Green"}, {Duration1, "Permanent"}});
  EXPECT_EQ(joint.Member(1).material.serviceCode, 2);
  EXPECT_EQ(joint.Member(1).GetPointLoad()->duration1, 0);
  joint.settings.o86Edition = 2009;
  EXPECT_EQ(joint.Field(Fabrication).GetText(), "Unseasoned");

  joint.EnterMember(0, {{Material, "LVL generic"}});
  EXPECT_EQ(joint.Member(1).GetPointLoad()->force1, 0);
  EXPECT_EQ(joint.user.asked.size(), 1u);
  joint.input->SelectMember(1);
  EXPECT_FALSE(joint.Field(Force1).enabled);
}

TEST(MemberLayout, EachFamilyHasItsMembers) {
  const struct {
    uint32_t code;
    Texts names;
    const char* force2;
  } cases[] = {{ConnectionFixture::SlopedGirder, {"Girder", "Purlin"}, "Force Y"},
               {Bits({19, 12, 6, 4}), {"Column", "Beam", "Joist", "Joist"}, "Gravity"},
               {Bits({19, 13, 15}), {"Column"}, "Force X"},
               {Bits({24, 28}), {"Main", "Side"}, "Force"},
               {Bits({24, 25, 27}), {"Main", "Side Plate"}, "Force Y"},
               {Bits({31, 13}), {"Ledger board", "Concrete"}, "Force X"},
               {Bits({24}), {}, ""},
               {Bits({31}), {}, ""}};
  for (const auto& [code, names, force2] : cases) {
    ConnectionFixture joint(code);
    joint.Choose();
    Texts made;
    for (const auto& member : joint.design.GetWorksheet().members) made.push_back(member->caption);
    EXPECT_EQ(made, names) << code;
    EXPECT_EQ(names.empty() ? "" : *joint.Field(Force2).caption, force2) << code;
    EXPECT_EQ(joint.design.GetState(), DesignState::Incomplete);
  }
}

TEST(MemberLayout, AClickSelectsTheMemberOnTop) {
  const BinderoSettings settings;
  const MemberLayout hanger = MemberLayout::BuildLayout({ConnectionFixture::SlopedGirder}, settings);
  EXPECT_EQ(hanger.FindShapeAt({0.1, 0.5}), 0);
  EXPECT_EQ(hanger.FindShapeAt({0.5, 0.9}), 1);
  EXPECT_EQ(hanger.FindShapeAt({0.5, 0.1}), -1);
  const MemberLayout lapped = MemberLayout::BuildLayout({Bits({24, 28})}, settings);
  EXPECT_EQ(lapped.FindShapeAt({0.5, 0.5}), 1);
  EXPECT_EQ(lapped.FindShapeAt({0.5, 0.445}), 0);
}

TEST(MemberInput, SecondaryMembersShareOneInput) {
  ConnectionFixture joint(Bits({12, 6, 4}));
  joint.Choose();
  joint.EnterMember(2, {{Breadth, "2"}, {Force2, "700"}});
  EXPECT_EQ(joint.Member(1).material.widthText, "2");
  EXPECT_EQ(joint.Member(1).GetPointLoad()->force2, joint.Member(2).GetPointLoad()->force2);
  EXPECT_EQ(joint.Member(0).material.width, 0);
}

TEST(MemberInput, ASteelPlateHasGaugesEndTypesAndSignedLoads) {
  ConnectionFixture joint(Bits({24, 25, 27}));
  joint.Choose();
  joint.EnterMember(1, {{EndType, "inset"}, {Offset, "2"}, {Force2, "-100"}});
  EXPECT_FALSE(joint.Field(Material).enabled);
  EXPECT_EQ(joint.Field(Depth).GetText(), "0.1345 (10 ga)");
  EXPECT_NEAR(joint.Item(1).offset, -50.8, 0.001);
  EXPECT_EQ(joint.Field(Offset).GetText(), "2");
  EXPECT_LT(joint.Member(1).GetPointLoad()->force2, 0);
  joint.Enter(EndType, "unknown");
  EXPECT_EQ(joint.Item(1).offset, -10000);
  EXPECT_FALSE(joint.Field(Offset).enabled);
}

TEST(MemberInput, AUsersMaterialIsFoundIfItsNameDiffersOnlyInCapitals) {
  ConnectionFixture joint;
  std::vector<DatabaseListEntry>& beams = joint.settings.databaseLists[DatabaseType::Beam];
  const int own = std::ssize(beams);
  beams.push_back({"", "GLULAM", "US timber.oxb"});
  joint.Choose();
  joint.Enter(Material, "Glulam");
  EXPECT_EQ(joint.Field(Material).GetText(), "Glulam");
  joint.input->Apply({.control = Material, .text = "GLULAM", .index = own});
  EXPECT_EQ(joint.Field(Material).GetText(), "GLULAM");
  EXPECT_EQ(joint.Member(0).material.databaseFile, "US timber.oxb");
}

TEST(MemberInput, ANegativeOverlapBecomesPositive) {
  ConnectionFixture joint(Bits({24, 28}));
  joint.Choose();
  joint.EnterMember(1, {{Offset, "-2"}});
  EXPECT_EQ(joint.Field(Offset).GetText(), "2");
  EXPECT_NEAR(joint.Item(1).offset, 50.8, 0.001);
}

TEST(MemberInput, ALedgerHasAForcePerLength) {
  ConnectionFixture joint(Bits({31, 13}));
  joint.Choose();
  joint.Enter(Force2, "100");
  EXPECT_NEAR(joint.Member(0).GetPointLoad()->force2, 1.4594, 0.0001);  // 100 lb/ft in kN/m
  EXPECT_EQ(joint.Field(LoadsGroup).caption, "Factored Force (plf)");
}

}  // namespace
