// Whole members, from what the user enters to the section.
#include "member/design/MemberDesign.h"

#include "common/errors/MError.h"
#include "member/WSupportingMember.h"
#include "tests/member/Country.h"

namespace {

void AddLineLoad(WMember& member, WMemberLoadType type, float perLength) {
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(perLength);
}

// Sizes open, everything else chosen.
void OpenSizes(WMember& member) {
  member.ClearWidth();
  member.data.width = member.data.depth = {};
}

// 12 ft, 100 lb/ft dead and 300 lb/ft live, D.Fir-L No.2, braced: 4 x 14 weighs 0.918 lb/in.
//   M = 34.251 x 144² / 8 = 88 780; S = 102.4, CF 1.0, Fb' = 900: M' = 92 170
//   V = 34.251 x (72 - 13.25 - 1.75) = 1952; V' = 180 x 3.5 x 13.25 / 1.5 = 5565
//   total deflection = 5 (1.5 x 9.251 + 25) 144^4 / (384 x 1.6e6 x 678.5) = 0.2005 against 0.6
// 4 x 12 and 3 x 16 fail in bending.
TEST(MemberDesign, FindsTheLightestFloorBeam) {
  const Country us(REGION::USA);
  WBeam beam;
  beam.SetMaterial("Lumber-soft");
  beam.SetSpecies("D.Fir-L");
  beam.SetGrade("No.2");
  OpenSizes(beam);
  beam.data.builtUpFastener = BuiltUpFastener::Nailed;
  beam.BuildSupportList({0, 144}, 1, Cantilevers::None);
  beam.CreateSupportingMembers();
  for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(3.5f);
  beam.beam->topLateralSupport = LateralSupport::Continuous;
  AddLineLoad(beam, WMemberLoadType::Dead, 100 / 12.0f);
  AddLineLoad(beam, WMemberLoadType::Live, 300 / 12.0f);

  MErrorArray log;
  ASSERT_EQ(DesignMember(beam, {}, log), DesignOutcome::Designed);
  EXPECT_EQ(log.GetSize(), 0);
  const WProduct* lightest = FindLightestProduct(beam.results.candidates);
  EXPECT_FLOAT_EQ(lightest->GetSection()->b, 3.5f);
  EXPECT_FLOAT_EQ(lightest->GetSection()->d, 13.25f);
  const MemberDesignData& found = *lightest->GetDesignResults(WDesignResults::Governing);
  EXPECT_NEAR(found.bending.sign[0].ratio, 88780 / 92170.0f, 0.001f);
  EXPECT_NEAR(found.shear.ratio, 1952 / 5565.0f, 0.001f);
  EXPECT_NEAR(found.deflection.ratio, 0.2005f / 0.6f, 0.001f);
}

}  // namespace
