// Checks that the design of any entered member ends, gives a reason if it finds
// no section, and has only finite results.
#include <cmath>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "tests/member/Country.h"

namespace {

void AddLoad(WMember& member, WDistribution distribution, float magnitude, float at = 0,
             WMemberLoadType type = WMemberLoadType::Live) {
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(distribution);
  load->SetFullLength(distribution == WDistribution::Line);
  load->SetMagnitudes(magnitude);
  load->SetStart(at);
  load->SetEnd(at);
}

bool IsFinite(const MemberDesignData& data) {
  float sum = data.shear.ratio + data.deflection.ratio + data.axial.ratio + data.combined.ratio + data.vibration.ratio +
              data.bending.sign[0].ratio + data.bending.sign[1].ratio + data.shear.resistance +
              data.bending.sign[0].resistance;
  for (const auto& support : data.bearing.supports)
    sum += support.length + support.requiredLength + support.ratio + support.supportRatio;
  return std::isfinite(sum);
}

struct OddMember {
  const char* name;
  void (*change)(WBeam&);
  DesignOutcome outcome;
};

const OddMember oddMembers[] = {
    {"no loads", [](WBeam& beam) { beam.ClearLoads(); }, DesignOutcome::Designed},
    {"no spans", [](WBeam& beam) { beam.BuildSupportList({}, 0, Cantilevers::None); }, DesignOutcome::Refused},
    {"no length",
     [](WBeam& beam) {
       beam.BuildSupportList({0, 0}, 1, Cantilevers::None);
     },
     DesignOutcome::Refused},
    {"two supports in one place",
     [](WBeam& beam) {
       beam.BuildSupportList({0, 100, 100, 200}, 3, Cantilevers::None);
     },
     DesignOutcome::Refused},
    {"free at both ends",
     [](WBeam& beam) {
       beam.BuildSupportList({0, 100}, 1, Cantilevers::Both);
     },
     DesignOutcome::Refused},
    {"no supporting members", [](WBeam& beam) { beam.data.supportingMembers.clear(); }, DesignOutcome::Designed},
    {"huge load", [](WBeam& beam) { AddLoad(beam, WDistribution::Line, 1e30f); }, DesignOutcome::NoSection},
    {"endless load", [](WBeam& beam) { AddLoad(beam, WDistribution::Line, INFINITY); }, DesignOutcome::NoSection},
    {"load beyond the end", [](WBeam& beam) { AddLoad(beam, WDistribution::Point, 100, 1e6f); },
     DesignOutcome::Designed},
    {"uplift alone",
     [](WBeam& beam) {
       beam.ClearLoads();
       AddLoad(beam, WDistribution::Line, -5, 0, WMemberLoadType::Wind);
     },
     DesignOutcome::Designed},
    {"deflection limit 0", [](WBeam& beam) { beam.data.liveDeflectionLimit = beam.data.totalDeflectionLimit = 0; },
     DesignOutcome::Designed},
    {"sizes that nothing has",
     [](WBeam& beam) {
       beam.data.width = {7, 7.2f};
     },
     DesignOutcome::NoSection},
    {"sizes the wrong way round",
     [](WBeam& beam) {
       beam.data.depth = {12, 4};
     },
     DesignOutcome::NoSection},
    {"no plies",
     [](WBeam& beam) {
       beam.data.plies = {0, 0};
     },
     DesignOutcome::Designed},
    {"vertical", [](WBeam& beam) { beam.data.slopeAngle = 90; }, DesignOutcome::NoSection},
    {"unknown material", [](WBeam& beam) { beam.SetMaterial("gone"); }, DesignOutcome::Refused},
    {"unknown grade", [](WBeam& beam) { beam.SetGrade("gone"); }, DesignOutcome::Refused},
};

class OddMembers : public testing::TestWithParam<SpanType> {};

TEST_P(OddMembers, DesignEndsWithAReasonOrFiniteResults) {
  const Country us(REGION::USA);
  for (const OddMember& odd : oddMembers) {
    SCOPED_TRACE(odd.name);
    WBeam beam;
    beam.data.spanType = GetParam();
    beam.ClearWidth();
    beam.data.width = beam.data.depth = {};
    beam.BuildSupportList({0, 120}, 1, Cantilevers::None);
    beam.CreateSupportingMembers();
    AddLoad(beam, WDistribution::Line, 20);
    odd.change(beam);
    MErrorArray log;
    EXPECT_EQ(DesignMember(beam, DesignSettings(), log), odd.outcome);
    for (const WProduct& candidate : beam.results.candidates)
      EXPECT_TRUE(IsFinite(*candidate.GetDesignResults(WDesignResults::Governing)));
    if (odd.outcome == DesignOutcome::Refused) {
      EXPECT_TRUE(log[0]->GetErrorText().starts_with("The member cannot be designed: ")) << log[0]->GetErrorText();
    }
    const std::optional<WProduct>& closest = beam.results.closest;
    const bool told = closest && !closest->GetDesignResults(WDesignResults::Governing)->messages.empty();
    EXPECT_EQ(log.GetSize() > 0, odd.outcome == DesignOutcome::Refused || told ||
                                     (odd.outcome == DesignOutcome::NoSection && !closest) ||
                                     !beam.GetCurrentAnalysis() || beam.GetCurrentAnalysis()->Failed());
  }
}
// A plan only reports bearings that fail. But if they need the whole length of a member, there is no span to design.
TEST(OddMembersOfPlans, NoSectionPassesOnBearingsThatLeaveNoSpan) {
  const Country us(REGION::USA);
  DesignSettings settings;
  settings.conceptMode = true;
  for (const bool open : {true, false}) {
    WBeam beam;
    beam.data.spanType = SpanType::Full;
    if (open) {
      beam.ClearWidth();
      beam.data.width = beam.data.depth = {};
    }
    beam.BuildSupportList({0, 60}, 1, Cantilevers::None);
    beam.CreateSupportingMembers();
    AddLoad(beam, WDistribution::Line, 5);
    AddLoad(beam, WDistribution::Point, 1e6f);
    MErrorArray log;
    EXPECT_EQ(DesignMember(beam, settings, log), DesignOutcome::NoSection) << open;
    EXPECT_FALSE(beam.results.passed) << open;
    EXPECT_GT(log.GetSize(), 0) << open;
  }
}
INSTANTIATE_TEST_SUITE_P(, OddMembers, testing::Values(SpanType::Design, SpanType::Clear, SpanType::Full));

}  // namespace
