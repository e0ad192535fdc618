#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/Fire.h"
#include "member/checks/shared/PanelSection.h"

namespace {

// CLT of grade E1 of the product standard, with laminations of 1 3/8 in. The values are for a strip of 1 ft.
class USPanel : public testing::Test {
 protected:
  Candidate Make(int layers) {
    Candidate panel;
    panel.material.materialType = MaterialType::CLT;
    panel.grade.Fb = 1950;
    panel.grade.Fb90 = 500;
    panel.grade.Fs0 = panel.grade.Fs90 = 45;
    panel.grade.E = 1.7e6f;
    panel.grade.ET = 1.2e6f;
    panel.section.cltLayers = layers;
    panel.section.cltLongitudinalT = panel.section.cltTransverseT = 1.375f;
    panel.section.d = 1.375f * static_cast<float>(layers);
    ComputeCLTSectionValues(service_, panel);
    return panel;
  }
  USPanel() {
    service_.usage = Usage::FloorPanel;
    service_.outerLayers = PanelOrientation::AlongSpan;
  }

  RegionScope usa_{REGION::USA};
  ServiceConditions service_;
};

// Values of ANSI/APA PRG 320 table A2 per foot: Mr in lb ft, EI in 10^6 lb in², GA in 10^6 lb, Vs in lb.
TEST_F(USPanel, PublishedValues) {
  struct Case {
    int layers;
    PanelOrientation outer;
    float Mr, EI, GA, Vr;
  };
  for (const Case& c : {
           Case{3, PanelOrientation::AlongSpan, 4525, 115, 0.46f, 1490},
           Case{5, PanelOrientation::AlongSpan, 10400, 440, 0.92f, 2480},
           Case{7, PanelOrientation::AlongSpan, 18375, 1089, 1.4f, 3475},
           Case{5, PanelOrientation::AcrossSpan, 1370, 81, 1.2f, 1490},
       }) {
    service_.outerLayers = c.outer;
    const DBSection section = Make(c.layers).section;
    EXPECT_NEAR(section.Mr / 12 / c.Mr, 1, 0.01f) << c.layers;
    EXPECT_NEAR(section.EI / 1e6f / c.EI, 1, 0.01f) << c.layers;
    EXPECT_NEAR(section.Vr / c.Vr, 1, 0.01f) << c.layers;
    EXPECT_NEAR(section.cltGA / 1e6f / c.GA, 1, 0.03f) << c.layers;
  }
}

// The rolling shear modulus is a tenth of the shear modulus G. Only one maker lists another ratio. Between the centres
// of its outer layers the panel is 5.5 in thick: GA = 5.5² / (1.375 / (12 x 106 250) x 2 + 2.75 / (12 x G90)).
TEST_F(USPanel, RollingShear) {
  const struct {
    ProductCode product;
    float listed, GA;
  } cases[] = {{ProductCode::None, 20, 0.925f}, {ProductCode::CLT28, 0, 0.925f}, {ProductCode::CLT28, 20, 0.478f}};
  for (const auto& each : cases) {
    Candidate panel = Make(5);
    panel.material.productCode = each.product;
    panel.grade.rollingShearRatio = each.listed;
    ComputeCLTSectionValues(service_, panel);
    EXPECT_NEAR(panel.section.cltGA / 1e6f, each.GA, 0.002f) << each.listed;
  }
}

class USPanelInFire : public USPanel {
 protected:
  USPanelInFire() {
    run_.member.service = service_;
    run_.member.fire = {.method = FireMethod::ResidualSection, .minutes = 60, .exposedSides = 1, .sides = {true}};
  }
  DesignRun run_;
};

// Char depths of TQR table 16.2.1C, by the thickness of the laminations.
TEST_F(USPanelInFire, CharDepths) {
  struct Case {
    float lamination, minutes, depth;
  };
  for (const Case& c : {Case{0.625f, 60, 2.2f}, Case{1, 60, 2.0f}, Case{1.375f, 60, 1.9f}, Case{1.5f, 60, 1.8f},
                        Case{1.375f, 90, 2.8f}, Case{1, 120, 4.0f}, Case{1.375f, 120, 3.8f}}) {
    Candidate panel = Make(9);
    panel.section.cltLongitudinalT = panel.section.cltTransverseT = c.lamination;
    run_.member.fire.minutes = c.minutes;
    EXPECT_NEAR(ComputeCharDepths(run_, panel).Of(FireSide::Bottom), c.depth, 0.051f)
        << c.lamination << ' ' << c.minutes;
  }
}

// The fire destroys the lowest of five layers and a part of the next one. The rest of this layer carries
// nothing, so a panel of three layers is left.
TEST_F(USPanelInFire, HasTheStrengthOfTheLayersThatAreLeft) {
  FireResults fire;
  const Candidate charred = MakeCharredCandidate(run_, Make(5), fire);
  const DBSection three = Make(3).section;
  EXPECT_NEAR(charred.section.d, 4.125f, 0.001f);
  EXPECT_NEAR(charred.section.EI / three.EI, 1, 0.01f);
  EXPECT_NEAR(charred.section.Mr / three.Mr, 2.85f, 0.03f);
  EXPECT_NEAR(charred.section.Vr / three.Vr, 2.75f, 0.01f);
  EXPECT_NEAR(fire.centroidOffset, 4.125f / 2, 0.001f);
  EXPECT_TRUE(fire.passed);
  run_.member.fire.minutes = 240;
  EXPECT_EQ(MakeCharredCandidate(run_, Make(3), fire).section.Mr, 0);
  EXPECT_FALSE(fire.passed);
}

}  // namespace
