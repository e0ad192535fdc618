// Tests the fire resistance of framed assemblies by NBC Appendix D-2.3.
#include "common/settings/GravityDesignSettings.h"
#include "member/model/Membrane.h"
#include "member/texts/FireChoices.h"
#include "tests/member/Country.h"

namespace {

class Membrane : public testing::Test {
  const Country canada_{REGION::Canada};
};

WFireDesign Board(int thickness, int plies, int insulation = 1) {
  WFireDesign membrane;
  membrane.membrane = FireMembrane::GypsumBoard;
  membrane.membraneThickness = static_cast<MembraneThickness>(thickness);
  membrane.membranePlies = plies;
  membrane.insulation = static_cast<CavityInsulation>(insulation);
  return membrane;
}

WFireDesign Plaster(int lath, int thickness, int finish) {
  WFireDesign membrane;
  membrane.membrane = FireMembrane::Plaster;
  membrane.lath = static_cast<MembraneLath>(lath);
  membrane.membraneThickness = static_cast<MembraneThickness>(thickness);
  membrane.plasterFinish = static_cast<PlasterFinish>(finish);
  return membrane;
}

Framing Wall(float spacing, bool bearsLoad = false) {
  return {FramedAssembly::Wall, 38, 140, spacing, bearsLoad};
}
Framing Floor(float spacing) {
  return {FramedAssembly::Floor, 38, 235, spacing};
}
Framing Roof(float spacing) {
  return {FramedAssembly::Roof, 38, 235, spacing};
}

TEST_F(Membrane, RatingsAddTheTimesOfTheComponents) {
  WFireDesign channels = Board(0, 1);
  channels.channelSpacing = ResilientChannels::At400;
  WFireDesign reinforced = Plaster(1, 3, 2);
  reinforced.wireMesh = reinforced.metalLathStrips = true;
  struct Case {
    Framing framing;
    WFireDesign membrane;
    float minutes;
  };
  for (const Case& c :
       {Case{Wall(400), Board(0, 1), 45}, Case{Wall(406.4f), Board(0, 1), 45}, Case{Wall(400, true), channels, 35},
        Case{Wall(400), Board(0, 2, 4), 90}, Case{Wall(600, true), Board(0, 2), 65}, Case{Floor(400), Board(0, 2), 60},
        Case{Floor(600), Board(0, 2), 55}, Case{Roof(400), Board(1, 1), 50}, Case{Floor(400), Plaster(2, 6, 0), 35},
        Case{Floor(300), reinforced, 90}})
    EXPECT_FLOAT_EQ(GetRating(c.framing, c.membrane).value_or(-1), c.minutes) << DescribeMembrane(c.membrane, false);
}

TEST_F(Membrane, HasNoRatingBeyondTheLimitsOfTheMethod) {
  const Framing narrow{FramedAssembly::Floor, 38, 140, 400};
  EXPECT_EQ(CheckLimits(narrow, Board(0, 2)), FramingLimit::FloorJoistSize);
  EXPECT_EQ(CheckLimits(narrow, Board(0, 1)), FramingLimit::None);
  EXPECT_EQ(CheckLimits(Wall(620), Board(0, 1)), FramingLimit::StudSpacing);
  EXPECT_FALSE(GetRating(narrow, Board(0, 2)));
  EXPECT_FALSE(SelectMembrane(Wall(620), Board(0, 1)).minutes);
}

TEST_F(Membrane, OpenChoicesGetTheLightestSufficientMembrane) {
  WFireDesign open = Board(-1, 0);
  open.requiredMinutes = 60;
  SelectedMembrane found = SelectMembrane(Wall(400), open);
  EXPECT_EQ(found.membrane.membraneThickness, MembraneThickness::ThickBoard);
  EXPECT_EQ(found.membrane.membranePlies, 1);
  open.requiredMinutes = 75;
  found = SelectMembrane(Wall(400), open);
  EXPECT_EQ(found.membrane.membraneThickness, MembraneThickness::ThinBoard);
  EXPECT_EQ(found.membrane.membranePlies, 2);
  EXPECT_FLOAT_EQ(found.minutes.value(), 90);

  open = Board(0, 1, 0);
  open.requiredMinutes = 120;
  EXPECT_FLOAT_EQ(SelectMembrane(Floor(400), open).minutes.value(), 40) << "the best there is, and too little";
}

// No form offers an empty cavity, cellulose or a second board for an exterior wall.
TEST_F(Membrane, ExteriorWallsGetOnlyWhatTheirFormOffers) {
  WFireDesign open = Board(0, 0, 0);
  open.exteriorWall = true;
  open.requiredMinutes = 45;
  EXPECT_EQ(SelectMembrane(Wall(400), open).membrane.insulation, CavityInsulation::GlassFibre);
  open.requiredMinutes = 90;
  const SelectedMembrane found = SelectMembrane(Wall(400), open);
  EXPECT_EQ(found.membrane.insulation, CavityInsulation::RockFibre);
  EXPECT_EQ(found.membrane.membranePlies, 1);
  EXPECT_FLOAT_EQ(found.minutes.value(), 60);
}

// No form offers channels at 600 mm for a single board on a ceiling, or for two boards on a wall.
TEST_F(Membrane, WideChannelSpacingLimitsTheNumberOfBoards) {
  WFireDesign open = Board(-1, 0);
  open.channelSpacing = ResilientChannels::At600;
  open.requiredMinutes = 45;
  EXPECT_EQ(SelectMembrane(Floor(400), open).membrane.membranePlies, 2) << "a single thick board would last 50 minutes";
  open.requiredMinutes = 75;
  const SelectedMembrane found = SelectMembrane(Wall(400), open);
  EXPECT_EQ(found.membrane.membranePlies, 1);
  EXPECT_FLOAT_EQ(found.minutes.value(), 60) << "two thin boards would last 90";
}

TEST_F(Membrane, IsDescribedInOneLine) {
  WFireDesign board = Board(0, 1, 2);
  board.channelSpacing = ResilientChannels::At400;
  EXPECT_EQ(
      DescribeMembrane(board, false),
      " 1-ply 12.7 mm Type X gypsum board with resilient metal channels spaced at 400 mm; glass fibre insulation");
  WFireDesign plaster = Plaster(2, 6, 0);
  plaster.insulation = CavityInsulation::RockFibre;
  EXPECT_EQ(DescribeMembrane(plaster, false),
            " 23 mm plaster over metal lath, with cement and sand finish; rock or slag fibre insulation");
}

TEST_F(Membrane, CommonProtectionNeedsTheSameBoardOnAllExposedSides) {
  WFireDesign design;
  EXPECT_EQ(GetCommonProtection(design), BoardProtection::None);
  design.exposedSides = 3;
  design.exposed = {true, false, true, true};
  design.sideProtection = {BoardProtection::OneThin, BoardProtection::OneThick, BoardProtection::OneThin,
                           BoardProtection::OneThin};
  EXPECT_EQ(GetProtectionText(GetCommonProtection(design)), "12.7 mm Type X gypsum board");
  design.sideProtection[3] = BoardProtection::TwoThick;
  EXPECT_EQ(GetProtectionText(GetCommonProtection(design)), "");
}

// In the form, each choice limits the next ones. Tested with wall studs first, then with joists.
TEST_F(Membrane, EachChoiceLimitsTheNextOnes) {
  WWallStud stud;
  WFireDesign& design = stud.data.fireDesign;
  design = Board(1, 2);
  UpdateMembraneChoices(stud);
  EXPECT_EQ(design.membranePlies, 1) << "a wall has one ply of the thick board";
  design.nonLoadBearingWall = true;
  UpdateMembraneChoices(stud);
  EXPECT_EQ(design.membraneThickness, MembraneThickness::ThinBoard) << "the only one that is left";
  EXPECT_EQ(GetThicknessChoices(stud).size(), 1u);

  design = Plaster(1, 3, 0);
  EXPECT_EQ(GetLathChoices(stud).size(), 2u) << "cement does not hold on gypsum lath";
  UpdateMembraneChoices(stud);
  EXPECT_EQ(design.lath, MembraneLath::Unknown);
  EXPECT_EQ(design.membraneThickness, MembraneThickness::Unknown);
  design.exteriorWall = true;
  UpdateMembraneChoices(stud);
  EXPECT_EQ(design.membrane, FireMembrane::None);
  EXPECT_EQ(design.insulation, CavityInsulation::Unknown);
  EXPECT_EQ(GetMembraneControls(stud), MembraneControls());

  WJoist joist;
  joist.data.fireDesign = Plaster(1, 3, 0);
  joist.data.fireDesign.wireMesh = true;
  UpdateMembraneChoices(joist);
  EXPECT_FALSE(joist.data.fireDesign.wireMesh) << "there is no lath that it could hold on";
  joist.data.fireDesign = Board(2, 1);
  joist.SetUsage(Usage::RoofJoist);
  UpdateMembraneChoices(joist);
  EXPECT_EQ(joist.data.fireDesign.membranePlies, 0) << "which roofs are not asked for";
}

TEST_F(Membrane, FloorPanelsBurnOnlyFromBelow) {
  WBeam slab;
  slab.data.usage = Usage::FloorPanel;
  slab.data.fireDesign.exposed = {true, false, true, false};
  const ExposedFaces faces = LimitExposedFaces(slab, {});
  EXPECT_EQ(faces.exposed, (std::array{true, false, false, false}));
  EXPECT_FALSE(faces.selectable[1]) << "a floor burns from below";
}

}  // namespace
