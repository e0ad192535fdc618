// Tests that the first lines of a report name the governing check, and show no ratio if it has none.
#include <set>

#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckTable.h"
#include "tests/memberapp/report/ReportTest.h"

namespace {

class GoverningInReport : public ReportTest {
 protected:
  GoverningInReport() : ReportTest(REGION::USA) {}

  WBeam MakeBeam(float depth = 11.25f, float live = 200) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, depth);
    Span(beam, {0, 144}, 1);
    Line(beam, WMemberLoadType::Dead, 80);
    Line(beam, WMemberLoadType::Live, live);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    return beam;
  }
  std::string Govern(const WMember& member) const {
    return DescribeGoverningCheck(ReportInput(member, settings, RunKind::Check, ReportMedium::Page));
  }
};

// Every new check in the table of MemberChecks.cpp needs a case here.
TEST_F(GoverningInReport, EachFailingCheckIsNamedAsGoverningAndAsFailedAndHasARow) {
  struct Case {
    const char* governing;
    const char* failed;
    void (*fail)(MemberDesignData&);
  };
  const Case cases[] = {
      {"bending, 1.50", "Bending", [](auto& d) { d.bending.passed = false, d.bending.sign[0].ratio = 1.5f; }},
      {"shear, 1.50", "Shear", [](auto& d) { d.shear.passed = false, d.shear.ratio = 1.5f; }},
      {"axial, 1.50", "Axial", [](auto& d) { d.axial.passed = false, d.axial.ratio = 1.5f, d.axial.force = -1; }},
      {"combined, 1.50", "Axial+Bending", [](auto& d) { d.axial.passed = false, d.combined.ratio = 1.5f; }},
      {"notch depth", "Invalid Notch Depth", [](auto& d) { d.notch.accepted = d.notch.depthPassed = false; }},
      {"deflection, 1.50", "Deflection",
       [](auto& d) {
         d.deflection.passed = false;
         d.deflection.ratio = d.deflection.worst[LiveDeflection].ratio = 1.5f;
         d.deflection.interior.kind[LiveDeflection].ratio = 1.5f;
       }},
      {"fire", "Fire", [](auto& d) { d.fire.passed = false; }},
      {"in-plane shear, 1.50", "In-plane Shear",
       [](auto& d) { d.inPlane = {.present = true, .passed = false, .ratio = 1.5f}; }},
      {"in-plane shear", "In-plane Shear", [](auto& d) { d.inPlane.passed = false, d.inPlane.ratio = NoResistance; }},
      {"fasteners of the reinforcement, 1.50", "Fasteners",
       [](auto& d) { d.iJoist.fasteners = {.checked = true, .passed = false, .ratio = 1.5f}; }},
      {"largest point load, 1.50", "Maximum point load",
       [](auto& d) {
         d.pointLoad = {100, 150, true};
       }},
      {"opening", "Web hole Shear", [](auto& d) { d.webHoles.shearPassed = false; }},  // a hole too close to a support
      {"connection of the plies", "Built-up connection",
       [](auto& d) { d.fastening.status = static_cast<FasteningStatus>(static_cast<int>(FasteningStatus::Good) + 1); }},
      {"fire separation", "Fire separation", [](auto& d) { d.fire.separationPassed = false; }},
      {"vibration, 1.50", "Vibration",
       [](auto& d) { d.vibration = {.passed = false, .ratio = 1.5f, .span = 150, .limit = 100}; }},
  };
  WBeam beam = MakeBeam();
  Run(beam);
  MemberDesignData& data = *beam.GetCurrentDesign()->GetResults(WDesignResults::Governing);
  const MemberDesignData passing = data;
  beam.results.passed = false;
  std::set<MemberCheckKind> failed;
  for (const Case& each : cases) {
    data = passing;
    each.fail(data);
    EXPECT_EQ(Govern(beam), Format("Governing: %s.", each.governing));
    const ReportInput input(beam, settings, RunKind::Check, ReportMedium::Page);
    EXPECT_EQ(GetFailedCriteria(input), std::vector<std::string>{each.failed});
    const std::vector<CheckRow> rows = GetCheckRows(input);
    const auto isExceeded = [](const CheckRow& row) { return row.ratio.find("1.50") != std::string::npos; };
    EXPECT_EQ(std::ranges::any_of(rows, isExceeded), std::string_view(each.governing).ends_with("1.50"))
        << each.governing;
    for (const MemberCheck& check : GetMemberChecks(data, nullptr, 0))
      if (!check.passed) failed.insert(check.kind);
  }
  for (const MemberCheck& check : GetMemberChecks(passing, nullptr, 0))
    EXPECT_TRUE(failed.contains(check.kind)) << "no case for " << check.name;
}

// The design makes a bearing exactly as long as necessary, so its ratio says nothing about the member.
TEST_F(GoverningInReport, ABearingWhoseLengthWasFoundGovernsOnlyIfItFails) {
  WBeam beam = MakeBeam();
  StandOn(beam, SupportType::Beam);
  for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(BearingLength::Unknown);
  Run(beam);
  EXPECT_EQ(Govern(beam), "Governing: bending, 0.86.");
  BearingResults& bearing = beam.GetCurrentDesign()->GetResults(WDesignResults::Governing)->bearing;
  bearing.supports[1].ratio = 1.2f;
  bearing.passed = false;
  EXPECT_EQ(Govern(beam), "Governing: bearing at support 2, 1.20.");
  bearing.supports[1].ratio = 0.95f;
  bearing.passed = true;
  beam.GetSupportAt(1)->SetBearingLength(3.5f);
  EXPECT_EQ(Govern(beam), "Governing: bearing at support 2, 0.95.");
}

TEST_F(GoverningInReport, WhatHasNoResistanceHasNoRatio) {
  WBeam notched = MakeBeam();
  notched.SetEndNotches(4, 3.5f, NotchedEnds::First, NotchKind::Bottom);
  EXPECT_TRUE(Reads(Run(notched), {"FAILURE – Invalid Notch Depth", "Governing: notch depth."}));
  WColumn column = Make<WColumn>("Lumber-soft", "S-P-F", "No.2", 1.5f, 3.5f);
  Span(column, {0, 120}, 1);
  Axial(column, WMemberLoadType::Live, 500);
  EXPECT_TRUE(Reads(Run(column), {"FAILURE – Axial due to slenderness ratio", "Governing: axial."}));
  WBeam burnt = MakeBeam();
  burnt.data.fireDesign.exposedSides = 3;
  burnt.data.fireDesign.requiredMinutes = 90;
  EXPECT_TRUE(Reads(Run(burnt), {"FAILURE – ", "Residual fire section. Governing: fire."}));
}

}  // namespace
