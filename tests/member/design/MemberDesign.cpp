// Tests whole members, from the user's input to the section.
#include "member/design/MemberDesign.h"

#include "common/errors/MError.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "platform/core/Archive.h"
#include "tests/member/Country.h"
#include "tests/member/MakersGlulam.h"

namespace {

void AddLineLoad(WMember& member, WMemberLoadType type, float perLength) {
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(perLength);
}

// Leaves only the sizes open.
void OpenSizes(WMember& member) {
  member.ClearWidth();
  member.data.width = member.data.depth = {};
}

// A braced beam of D.Fir-L No.2 has a span of 12 ft, 100 lb/ft of dead load and 300 lb/ft of live load. The lightest
// section that passes is 4 x 14, which weighs 0.918 lb/in:
//   moment: M = 34.251 x 144² / 8 = 88 780; S = 102.4, CF 1.0, Fb' = 900: M' = 92 170
//   shear: V = 34.251 x (72 - 13.25 - 1.75) = 1952; V' = 180 x 3.5 x 13.25 / 1.5 = 5565
//   total deflection = 5 (1.5 x 9.251 + 25) 144^4 / (384 x 1.6e6 x 678.5) = 0.2005 against 0.6
// The lighter sections 4 x 12 and 3 x 16 fail in bending.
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
  ASSERT_EQ(DesignMember(beam, DesignSettings(), log), DesignOutcome::Designed);
  EXPECT_EQ(log.GetSize(), 0);
  const WProduct* lightest = FindLightestProduct(beam.results.candidates);
  EXPECT_FLOAT_EQ(lightest->GetSection()->b, 3.5f);
  EXPECT_FLOAT_EQ(lightest->GetSection()->d, 13.25f);
  const MemberDesignData& found = *lightest->GetDesignResults(WDesignResults::Governing);
  EXPECT_NEAR(found.bending.sign[0].ratio, 88780 / 92170.0f, 0.001f);
  EXPECT_NEAR(found.shear.ratio, 1952 / 5565.0f, 0.001f);
  EXPECT_NEAR(found.deflection.ratio, 0.2005f / 0.6f, 0.001f);
}

std::vector<uint8_t> Store(const WMember& member) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  WBeam copy;
  copy = static_cast<const WBeam&>(member);
  copy.Serialize(archive);
  return bytes;
}

// The user has left species, grade, plies and size open. The search for a section takes shortcuts,
// but may never leave out the lightest one.
TEST(MemberDesign, NothingLighterPasses) {
  const Country us(REGION::USA);
  for (float load : {10.0f, 60.0f}) {
    WBeam beam;
    beam.SetMaterial("Built-up");
    beam.data.product.ResetSpecies();
    beam.data.width = beam.data.depth = {};
    beam.data.builtUpFastener = BuiltUpFastener::Nailed;
    beam.data.plies = {1, 2};
    beam.data.spanType = SpanType::Clear;
    beam.BuildSupportList({0, 120}, 1, Cantilevers::None);
    beam.CreateSupportingMembers();
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    AddLineLoad(beam, WMemberLoadType::Live, load);
    beam.data.product.designKey = 0;  // this key only says that there is a design
    const std::vector<uint8_t> before = Store(beam);
    const WBeam undesigned = beam;
    MErrorArray log;
    ASSERT_EQ(DesignMember(beam, DesignSettings(), log), DesignOutcome::Designed);
    EXPECT_EQ(Store(beam), before) << "a design changes nothing that the user chose";
    const float lightest = FindLightestProduct(beam.results.candidates)->GetWeightPerLength();

    float best = INFINITY;  // weight of the lightest section that passes by itself
    for (int plies = 1; plies <= 2; ++plies)
      for (const SpeciesEntry& species : beam.GetMaterial()->GetSpecies())
        for (const GradeEntry& grade : species.grades)
          for (const WidthEntry& width : grade.GetWidths())
            for (const SectionEntry& section : width.sections) {
              if (grade.name != "SS") continue;  // SS is the strongest grade, and weighs as much as the others
              const WProduct product(IProduct(beam.GetMaterial(), &species, &grade, &width, &section, plies));
              const float weight = product.GetWeightPerLength();
              if (weight >= std::min(best, lightest) || weight < 0.8f * lightest) continue;
              WBeam single = undesigned;
              single.data.product = product;
              single.data.width = {width.actual, width.actual};
              single.data.depth = {section.d, section.d};
              single.data.plies = {plies, plies};
              DesignMember(single, DesignSettings(), log);
              if (single.results.passed) best = weight;
            }
    EXPECT_GE(best, lightest);
  }
}

// The beam carries joists on one face. Bolts join its plies, and some of them are where the moment is greatest.
TEST(MemberDesign, BoltHolesWeakenTheSection) {
  const Country us(REGION::USA);
  const auto bendingRatio = [](PlyConnector connector, int size) {
    WBeam beam;
    EXPECT_TRUE(beam.SetMaterial("Glulam") && beam.SetSpecies("Western Species") && beam.SetGrade("24F-1.7E"));
    const auto maker = MakeMakersGlulam(beam);
    beam.SetWidth(1.5f, SizeForm::Actual);
    beam.SetDepth(11.25f, SizeForm::Actual);
    beam.data.width = {1.5f, 1.5f};
    beam.data.depth = {11.25f, 11.25f};
    beam.data.builtUpFastener = BuiltUpFastener::Bolted;
    beam.data.plies = {3, 3};
    beam.data.connector = connector;
    beam.data.connectorSize = size;
    beam.BuildSupportList({0, 144}, 1, Cantilevers::None);
    beam.CreateSupportingMembers();
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    AddLineLoad(beam, WMemberLoadType::Live, 25);
    beam.data.loads[0]->SetOrientation(WLoadOrientation::Front);
    MErrorArray log;
    EXPECT_EQ(DesignMember(beam, DesignSettings(), log), DesignOutcome::Designed);
    const MemberDesignData& design = *beam.GetDesignResults(WDesignResults::Governing);
    EXPECT_GT(design.fastening.base.rows, 0);
    return design.bending.sign[0].ratio;
  };
  EXPECT_GT(bendingRatio(PlyConnector::Bolts, 3), 1.01f * bendingRatio(PlyConnector::CommonNails, 0));
}

}  // namespace
