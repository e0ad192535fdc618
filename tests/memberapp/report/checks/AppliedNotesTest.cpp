// Tests notes that a report shows only where they apply.
#include "memberapp/report/ReportInput.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

using enum WMemberLoadType;

void LeaveSizeOpen(WMember& member) {
  member.ClearWidth();
  member.data.width = member.data.depth = {};
}

class AppliedNotes : public ReportTest {
 protected:
  AppliedNotes() : ReportTest(REGION::USA) {}
  bool Says(WMember& member, const char* text) {
    return ReplaceAll(Run(member), "\n    ", " ").find(text) != std::string::npos;
  }
};

// With a light load on the eave and a heavy one on the span, the eave rises.
TEST_F(AppliedNotes, ATipThatRisesHasItsOwnNote) {
  const auto make = [&](float onSpan, float onEave) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "SS", 3.5f, 11.25f);
    Span(beam, {0, 36, 228}, 2, Cantilevers::First);
    beam.beam->topLateralSupport = beam.beam->bottomLateralSupport = LateralSupport::Continuous;
    Line(beam, Dead, 5);
    Load(beam, Live, WDistribution::Point, onSpan)->SetStart(132);
    Load(beam, Live, WDistribution::Point, onEave)->SetStart(0);
    return beam;
  };
  WBeam rising = make(2200, 20), sagging = make(100, 1800);
  const std::string text = ReplaceAll(Run(rising), "\n    ", " ");
  EXPECT_TRUE(Reads(text, {"FAILURE", "The tip moves upward", "neither upward nor downward"})) << text;
  EXPECT_FALSE(Says(sagging, "upward"));
}

// Strength alone would need far less depth. But the tension face of LVL may be notched by only a
// tenth of its depth, such as 1.9 in of 19 in.
TEST_F(AppliedNotes, AListOfSectionsStatesWhichDepthANotchNeeds) {
  const auto make = [&](float notch) {
    WBeam beam = Make<WBeam>("LVL generic", "LVL", "1.9E generic", 1.75f, 11.875f);
    Span(beam, {0, 120}, 1);
    Line(beam, Dead, 20);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    beam.SetEndNotches(notch, 3.5f, NotchedEnds::First, NotchKind::Bottom);
    LeaveSizeOpen(beam);
    return beam;
  };
  WBeam deep = make(1.5f), shallow = make(0.1f);
  EXPECT_TRUE(Reads(Run(deep), {"SUGGESTED SECTIONS", "is 1/10 of the member", "1-1/2\", only sections"}));
  EXPECT_FALSE(Says(shallow, "The maximum depth of a notch"));
}

TEST_F(AppliedNotes, AnIncompleteListOfSectionsSaysSo) {
  WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
  Span(beam, {0, 72}, 1);
  Line(beam, Dead, 20);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  LeaveSizeOpen(beam);
  EXPECT_FALSE(Says(beam, "Other sections may also pass"));
  beam.data.product.ResetSpecies();
  EXPECT_TRUE(Says(beam, "Other sections may also pass. Choose a species"));
}

// Live load on 12 ft: 5 w L^4 / 384 EI with EI 664.45e6 lb-in^2 is 0.2 in, half of L/360, under 285 plf.
TEST_F(AppliedNotes, DefaultDeflectionLimitsHaveToBeConfirmedIfHalfOfOneIsUsed) {
  for (const auto& [live, limit, confirm] : {std::tuple(280, 360, false), {290, 360, true}, {290, 480, false}}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 144}, 1);
    Line(beam, Live, static_cast<float>(live));
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    beam.data.liveDeflectionLimit = static_cast<float>(limit);
    const std::string text = Run(beam);
    EXPECT_EQ(text.find("Confirm: deflection limits") != std::string::npos, confirm) << live << " " << limit;
    EXPECT_TRUE(Reads(text, {"verify that the default deflection limits"}));
  }
}

// A beam 3-1/2 in wide bears on beams of D.Fir-L or S-P-F, with 625 or 425 psi and Cb = 3.875 / 3.5 = 1.107. Lengths
// that the program finds are judged as 1-1/2 in long. The species needs no confirmation up to a ratio of 0.65, which is
// 2361 lb on D.Fir-L. Without Cb, S-P-F resists 2231 lb.
TEST_F(AppliedNotes, FoundBearingLengthsAreJudgedAsTheyWillBeBuilt) {
  constexpr float open = BearingLength::Unknown;
  struct Case {
    const char* species;
    float length, reaction;
    bool confirm, relies;
  };
  settings.analysis.ManualSelfWeight = true;
  for (const Case& c : {Case{"D.Fir-L", open, 2300, false, false},
                        {"D.Fir-L", open, 2420, true, false},
                        {"D.Fir-L", 1.25f, 2300, true, false},
                        {"S-P-F", open, 2190, false, false},
                        {"S-P-F", open, 2290, false, true},
                        {"S-P-F", 1.25f, 1990, false, true}}) {
    SCOPED_TRACE(testing::Message() << c.species << " " << c.length << " " << c.reaction);
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "SS", 3.5f, 11.25f);
    Span(beam, {0, 96}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    Load(beam, Live, WDistribution::Point, 2 * c.reaction)->SetStart(48);
    StandOn(beam, SupportType::Beam);
    for (const auto& support : beam.data.supportingMembers) {
      ASSERT_TRUE(support->SetMaterial("Lumber-soft") && support->SetSpecies(c.species) && support->SetGrade("No.2"));
      support->SetBearingLength(c.length);
    }
    const std::string text = ReplaceAll(Run(beam), "\n    ", " ");
    const auto says = [&](const char* part) { return text.find(part) != std::string::npos; };
    EXPECT_EQ(says("species of the supports"), c.confirm) << text;
    EXPECT_EQ(says("the support extends beyond both sides"), c.relies) << text;
    EXPECT_EQ(says("NOTE: A bearing length is less than 1-1/2"), c.length > 0);
    EXPECT_EQ(says("Build at least 1-1/2 in (38 mm)"), c.length == open);
  }
}

// A 2x6 stands on a plate that continues on both sides. Hem-Fir has 405 psi, so this plate resists 405 x 1.25 x 1.5 x
// 5.5 in = 4177 lb. Unless the user entered a species, the plate may be of Hem-Fir, though D.Fir-L was assumed.
TEST_F(AppliedNotes, ThePlateBelowAStudHasToBeConfirmedIfHemFirWouldFail) {
  struct Case {
    float load;
    const char* plate;  // null: the same wood as the stud
    bool confirm;
  };
  for (const Case& c : {Case{4100, nullptr, false},
                        {4250, nullptr, true},
                        {4250, "D.Fir-L", true},
                        {4100, "D.Fir-L", false},
                        {4250, "S-P-F", false}}) {
    WWallStud stud = Make<WWallStud>("Lumber-soft", "D.Fir-L", "No.1", 1.5f, 5.5f);
    Span(stud, {0, 60}, 1);
    stud.column->widthLateralSupport = LateralSupport::Continuous;
    Axial(stud, Live, c.load);
    WSupportingMember& plate = *stud.GetSupportAt(0);
    plate.SetSupportType(SupportType::Wall);
    plate.SetBearingLength(BearingLength::SupportWidth);
    plate.support.sameAsWallStud = !c.plate;
    const char* species = c.plate ? c.plate : "D.Fir-L";
    ASSERT_TRUE(plate.SetMaterial("Lumber-soft") && plate.SetSpecies(species) && plate.SetGrade("No.2"));
    EXPECT_EQ(Says(stud, "species of the plate"), c.confirm) << species << c.load;
    EXPECT_TRUE(stud.results.passed);
  }
}

// In Canada, the row for point loads in the report is for loads over a support, not for one at midspan.
class CanadianAppliedNotes : public ReportTest {
 protected:
  CanadianAppliedNotes() : ReportTest(REGION::Canada) {}
};

TEST_F(CanadianAppliedNotes, TheRowForPointLoadsAppearsOnlyIfOneIsOverASupport) {
  for (const auto& [place, shown] : {std::pair(1800, false), std::pair(3700, true)}) {
    WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-EX", 130, 380);
    Span(girder, {0, 3600, 7200}, 2);
    Line(girder, Dead, 3);
    Load(girder, Live, WDistribution::Point, 5000)->SetStart(float(place));
    EXPECT_EQ(Run(girder).find(" Pt. load |") != std::string::npos, shown) << place;
  }
}

}  // namespace
