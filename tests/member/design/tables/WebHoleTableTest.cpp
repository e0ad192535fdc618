#include <cmath>

#include "member/design/tables/WebHoleTable.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "tests/member/Country.h"

namespace {

TEST(WebHoleTable, LargerHolesStayFurtherFromSupports) {
  const Country us(REGION::USA);
  WJoist joist;
  ASSERT_TRUE(joist.SetMaterial("I-joists PRI"));
  ASSERT_TRUE(joist.SetSpecies(joist.GetMaterial()->GetSpecies().front().name));
  ASSERT_TRUE(joist.SetGrade(joist.GetSpecies()->grades.front().name));
  joist.ClearWidth();
  joist.data.width = joist.data.depth = {};
  joist.BuildSupportList({0, 180}, 1, Cantilevers::None);
  joist.CreateSupportingMembers();
  WLoad* load = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(WMemberLoadType::Live);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(5);
  ASSERT_TRUE(GenerateWebHoleTable(joist, DesignSettings(), {.ducts = true}));
  EXPECT_EQ(joist.data.loads.GetSize(), 1);
  for (const WProduct& product : joist.results.candidates) {
    const SectionEntry& section = *product.GetSection();
    const MemberDesignData& design = *product.GetDesignResults(WDesignResults::Governing);
    const std::vector<WDesign::WebHole>& round = product.designs[0].webHoles[0];
    const std::vector<float> sizes = GetWebHoleSizes(joist, true);
    const float halfBearing = design.bearing.supports[0].length / 2;
    for (size_t i = 0; i < sizes.size(); ++i) {
      SCOPED_TRACE(sizes[i]);
      const float distance = round[i].distance;
      if (sizes[i] > section.d - 3.25f) {
        EXPECT_EQ(distance, -1) << "the flanges stay whole";
        continue;
      }
      // A web of depth d with a hole of diameter D keeps 1 - D / d of its shear resistance. The hole may begin where
      // the shear is no more than this remaining resistance, at a distance s from the far support. The shear there is 5
      // s² / 360 from live load, which acts only between this place and the far support, plus g (s - 90) from the
      // self-weight g. There is no hole in the 6 in next to a support.
      const float left = section.Vr * (1 - sizes[i] / section.d), g = section.weightPerLength, a = 5 / 360.0f;
      const float s = (std::sqrt(g * g + 4 * a * (left + 90 * g)) - g) / (2 * a);
      const float byShear = 180 - s + sizes[i] / 2 - halfBearing;
      const float closest = std::max(byShear, sizes[i] / 2 + 6);
      EXPECT_GT(distance, closest - 0.1f);
      EXPECT_LT(distance, closest + 1.1f);
    }
  }
}

// Point loads of 1200 lb, one down at 50 in from the end and one up at 90 in, cause a shear of 1000
// lb between them and 200 lb elsewhere. A web with a hole of 5 in resists 1420 (1 - 5 / 11.875) = 822
// lb, so the hole must begin beyond 90 in.
TEST(WebHoleTable, HolesKeepAwayFromHighShearBetweenSupports) {
  const Country us(REGION::USA);
  WJoist joist;
  ASSERT_TRUE(joist.SetMaterial("I-joists PRI") && joist.SetSpecies("Perf. rated") && joist.SetGrade("PRI-40"));
  ASSERT_TRUE(joist.SetWidth(2.5f, SizeForm::Actual) && joist.SetDepth(11.875f, SizeForm::Actual));
  joist.data.width = {2.5f, 2.5f};
  joist.data.depth = {11.875f, 11.875f};
  joist.BuildSupportList({0, 240}, 1, Cantilevers::None);
  joist.CreateSupportingMembers();
  for (const auto& support : joist.data.supportingMembers) support->SetBearingLength(4);
  for (const auto& [force, place] : {std::pair(1200.0f, 50.0f), {-1200.0f, 90.0f}}) {
    WLoad* load = joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Dead);
    load->SetDistribution(WDistribution::Point);
    load->SetMagnitudes(force);
    load->SetStart(place);
  }
  ASSERT_TRUE(GenerateWebHoleTable(joist, DesignSettings(), {}));
  constexpr int fiveInches = 3;
  EXPECT_NEAR(joist.results.candidates.at(0).designs[0].webHoles[0][fiveInches].distance, 90 - 4 + 2.5f + 0.5f, 0.6f);
}

}  // namespace
