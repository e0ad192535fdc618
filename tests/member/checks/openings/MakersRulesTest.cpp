// Tests each maker's rules for holes just within and just beyond their limits, and the shear resistance next to a hole.
#include <gtest/gtest.h>

#include "common/units/RegionScope.h"
#include "member/checks/openings/HoleStrength.h"
#include "member/checks/openings/WebHoles.h"
#include "platform/core/StringTable.h"

namespace {

using enum HoleRuleSet;
using Hole = DesignedHole;

// Returns a round hole, with its size and position in inches. It is 12 in above the bottom unless `y` says
// otherwise: at mid-depth of a beam 24 in deep.
Hole Round(float size, float x = 100, float y = 12) {
  return {WMemberLoadType::WebHole, WDistribution::RoundOpening, x, size, size, y};
}
Hole Square(float size, float x = 100) {
  return {WMemberLoadType::WebHole, WDistribution::SquareOpening, x, size, size};
}
Hole Rect(float length, float height, float x = 100) {
  return {WMemberLoadType::WebHole, WDistribution::RectangularOpening, x, length, height, 12};
}
Hole Oblong(float length, float height, float x = 100) {
  return {WMemberLoadType::WebHole, WDistribution::OblongOpening, x, length, height};
}
Hole Chase(float length, float x = 100, float height = 8.625f) {
  return {WMemberLoadType::DuctChase, WDistribution::RectangularOpening, x, length, height};
}
Hole Window(float x) {
  return {WMemberLoadType::ReinforcedOpening, WDistribution::RectangularOpening, x, 20, 8.875f};
}

struct Case {
  int text;  // the message of the rule that `refused` breaks; `allowed` breaks none
  Hole allowed, refused;
  std::vector<Hole> others = {};
};

// A joist with a span of 200 in on bearings of 4 in, and a cantilever of 100 in. It
// is 11-7/8 in deep, with a web of 8-7/8 in.
class MakersRules : public testing::Test {
 protected:
  void Expect(HoleRuleSet rules, const std::vector<Case>& cases) {
    site_.rules = rules;
    for (const Case& each : cases) {
      SCOPED_TRACE(LoadText(each.text));
      EXPECT_EQ(CheckWebHole(site_, each.allowed, each.others), 0);
      EXPECT_EQ(CheckWebHole(site_, each.refused, each.others), each.text);
    }
  }
  void UseBeam() { site_.depth = 24, site_.isBeam = true; }

  RegionScope us_{REGION::USA};
  HoleSite site_{None, {{0, -2, 2}, {200, 198, 202}, {300, 300, 300, true}}, -2, 300, 11.875f, 1.5f};
};

TEST_F(MakersRules, Tarnfeld) {
  Expect(Tarnfeld, {{566, Round(8.37f), Round(8.39f)},
                    {566, Rect(4, 7.87f), Rect(4, 7.89f)},
                    {562, Rect(18, 4), Rect(18.1f, 4)},
                    {560, Round(4, 288), Round(4, 288.1f)},
                    {560, Square(4, 286), Square(4, 286.1f)},
                    {560, Rect(6, 4, 273), Rect(6, 4, 273.1f)},
                    {559, Round(4, 16), Round(4, 15.8f)},
                    {559, Rect(6, 4, 171), Rect(6, 4, 171.2f)},
                    {556, Round(2, 111), Round(2, 110.9f), {Round(4)}}});
  site_.depth = 16;
  Expect(Tarnfeld, {{561, Round(12), Round(12.1f)}, {562, Rect(24, 4), Rect(24.1f, 4)}});
}

TEST_F(MakersRules, Drumlett) {
  Expect(Drumlett, {{585, Rect(6, 8.37f), Rect(6, 8.39f)},
                    {580, Rect(6, 4), Rect(6.1f, 4)},
                    {582, Round(4), Round(4, 299)},
                    {515, Round(4, 16), Round(4, 15.8f)},
                    {584, Round(1, 180), Round(1, 250)},
                    {307, Round(4, 114), Round(4, 113.9f), {Round(4)}},
                    {307, Square(2, 123), Square(2, 122.9f), {Round(4)}}});
  site_.depth = 0;
  Expect(Drumlett, {{581, Round(14.5f), Round(14.6f)}});
}

TEST_F(MakersRules, Pemrose) {
  site_.pointLoads = {{150, 100}};
  site_.series = 1;
  Expect(Pemrose, {{606, Round(8.625f), Round(8.7f)},
                   {606, Rect(6.46f, 4), Rect(6.5f, 4)},
                   {606, Rect(4, 6.46f), Rect(4, 6.5f)},
                   {607, Chase(12), Chase(12, 100, 8.7f)},
                   {1345, Chase(20), Chase(20.1f)},
                   {609, Round(1.5f, 250), Round(1.7f, 250)},
                   {1498, Round(1, 299.5f), Round(1, 299.7f)},
                   {599, Round(4, 10), Round(4, 9.8f)},
                   {605, Round(2, 114), Round(2, 113.9f), {Rect(2, 6)}},
                   {598, Round(1, 250), Round(1), {Round(2, 30), Round(2, 50), Round(2, 70)}},
                   {608, Round(4, 140.25f), Round(4, 140.5f)}});
  site_.series = 0;
  Expect(Pemrose, {{1345, Chase(12), Chase(12.1f)}});
  site_.series = 4;
  Expect(Pemrose, {{1345, Chase(24), Chase(24.1f)}});
}

TEST_F(MakersRules, Morvik) {
  Expect(Morvik, {{612, Round(8.37f), Round(8.39f)},
                  {613, Rect(6, 4), Rect(6.1f, 4)},
                  {614, Window(250), Round(1, 250)},
                  {611, Round(4, 16), Round(4, 15.8f)},
                  {611, Window(12), Window(11.8f)},
                  {615, Round(2, 113.9f), Round(2, 113.8f), {Round(2)}},
                  {615, Round(2, 121), Round(2, 120.9f), {Round(8)}},
                  {615, Round(2, 129), Round(2, 128.9f), {Window(100)}}});
}

TEST_F(MakersRules, Zelterra) {
  Expect(Zelterra, {{606, Round(8.625f), Round(8.7f)},
                    {606, Square(6.46f), Square(6.5f)},
                    {607, Chase(12), Chase(12, 100, 8.7f)},
                    {216, Chase(20), Chase(20.1f)},
                    {217, Chase(12, 136), Chase(12, 136.1f)},
                    {609, Round(2), Round(2, 250)},
                    {215, Round(1.5f, 2.75f), Round(1.5f, 2.5f)},
                    {618, Round(1.7f, 8), Round(1.7f, 7.8f)},
                    {618, Round(2, 9), Round(2, 8.8f)},
                    {618, Round(6, 17), Round(6, 16.8f)},
                    {605, Round(2, 111), Round(2, 110.9f), {Round(4)}}});
  for (const int series : {2, 3, 4}) {
    site_.series = series;
    Expect(Zelterra, {series == 4 ? Case{216, Chase(20), Chase(20.1f)} : Case{216, Chase(24), Chase(24.1f)}});
  }
}

TEST_F(MakersRules, Ostrevin) {
  Expect(Ostrevin, {{4652, Round(5.87f), Round(5.9f)},
                    {4652, Rect(2, 5.87f), Rect(2, 5.9f)},
                    {4653, Rect(5.8f, 4), Rect(6.5f, 4)},
                    {4651, Round(4, 9), Round(4, 8.8f)},
                    {4651, Square(4, 11), Square(4, 10.8f)},
                    {4650, Round(3, 111.5f), Round(3, 111.4f), {Round(4)}},
                    {4650, Round(2, 103), Round(2, 102.9f), {Round(4)}}});
}

TEST_F(MakersRules, GlulamJoists) {
  site_.depth = 12;
  site_.pointLoads = {{150, 100}};
  const std::vector<Hole> four{Round(1, 20), Round(1, 40), Round(1, 60), Round(1, 250)};
  Expect(GlulamJoist, {{1218, Round(4), Round(4.1f)},
                       {1219, Oblong(3, 1), Oblong(3.1f, 1)},
                       {1240, Round(2, 19), Round(2, 18.8f)},
                       {1240, Oblong(3, 1, 27.5f), Oblong(3, 1, 27.3f)},
                       {1217, Round(1, 117.5f), Round(1, 117.4f), {Round(2)}},
                       {608, Round(2, 131.25f), Round(2, 131.5f)}});
  EXPECT_EQ(CheckWebHole(site_, Round(1), four), 0) << "the fifth in 25 ft";
  site_.end = 297;
  EXPECT_EQ(CheckWebHole(site_, Round(1), four), 1442);
}

TEST_F(MakersRules, GlulamBeams) {
  UseBeam();
  site_.pointLoads = {{150, 100}};
  Expect(GlulamBeam, {{1569, Round(1.9f, 100, 1), Round(1.9f, 100, 0.9f)},
                      {1463, Round(3, 100, 9.91f), Round(3, 100, 9.8f)},
                      {1463, Round(3, 100, 14.09f), Round(3, 100, 14.2f)},
                      {1464, Rect(9.6f, 3), Rect(9.7f, 3)},
                      {1465, Round(3.59f), Round(3.7f)},
                      {1465, Rect(1, 1.9f), Rect(1, 2)},
                      {1498, Round(1, 299.5f), Round(1, 299.7f)},
                      {1468, Round(1, 0.5f), Round(3, 13.3f)},
                      {1469, Round(3, 23.5f), Round(3, 23.3f)},
                      {1469, Round(3, 174.5f), Round(3, 174.7f)},
                      {1469, Round(3, 274.5f), Round(3, 274.7f)},
                      {1466, Round(1, 62), Round(1, 62.1f), {Round(3)}},
                      {1466, Round(1, 102), Round(1, 101.9f), {Round(1)}},
                      {1467, Round(3, 138), Round(3, 138.2f)}});
}

TEST_F(MakersRules, IndustrialGlulam) {
  UseBeam();
  site_.pointLoads = {{50, 2000}, {150, 2001}};
  Expect(IndustrialGlulam, {{1642, Round(16), Round(16.1f)},
                            {1641, Round(4, 100, 5.61f), Round(4, 100, 5.5f)},
                            {1648, Round(1), Round(1, 250)},
                            {1643, Round(4, 10), Round(4, 9.8f)},
                            {1644, Round(2, 111), Round(2, 110.9f), {Round(4)}},
                            {1645, Round(8), Round(8.1f), {Round(9, 20), Round(9, 70), Round(9, 170)}},
                            {1646, Round(4, 48), Round(4, 48.2f)},
                            {1646, Round(4, 142), Round(4, 142.2f)}});
  EXPECT_EQ(CheckWebHole(site_, Round(1), std::vector(7, Round(1, 20))), 0);
  EXPECT_EQ(CheckWebHole(site_, Round(1), std::vector(8, Round(1, 20))), 1645);
  site_.notches = {{-2, 8}};
  Expect(IndustrialGlulam, {{1647, Round(4, 22), Round(4, 21.8f)}});
  site_.depth = 9, site_.isBeam = false;
  Expect(IndustrialGlulam, {{1641, Round(5), Round(5.1f)}});
  site_.lamination = 1.5f;
  Expect(IndustrialGlulam, {{1641, Round(6), Round(6.1f)}});
}

TEST_F(MakersRules, EachHasItsOwnShearReduction) {
  Candidate joist;
  joist.section.d = 11.875f, joist.section.flangeThickness = 1.5f, joist.section.Vr = 1400;
  joist.grade.name = "40H";
  // `part`: the part of the shear resistance Vr that the hole leaves. Behind the case is the maker's
  // formula for the remaining shear resistance.
  const struct {
    HoleRuleSet rules;
    Hole hole;
    float part;
  } cases[] = {{Tarnfeld, Round(4), 0.5690f},    // leaves Vr (0.88 - 0.69 x 4 / 8.875)
               {Tarnfeld, Rect(9, 4), 0.3288f},  // leaves Vr (0.6 - 0.28 x 4 / 8.875 - 0.29 x 9 / 18)
               {Drumlett, Round(4), 0.7048f},    // leaves Vr + 5.312 x 16 - 124.56 x 4, where Vr is 1400 lb
               {Drumlett, Rect(6, 4), 0.5946f},  // leaves Vr + 8.372 x 16 - 175.38 x 4, where Vr is 1400 lb
               {Pemrose, Round(1.5f), 1},         {Pemrose, Chase(12), 0.1414f},   // leaves Vr (300 - 8.5 x 12) / 1400
               {Zelterra, Round(1.5f), 0.8737f},  {Zelterra, Chase(12), 0.2086f},  // leaves Vr (430 - 11.5 x 12) / 1400
               {Morvik, Rect(6, 4), 0.4947f},     {Ostrevin, Round(2), 1},
               {Ostrevin, Square(3), 0.6049f},                                           // leaves Vr (1 - 4 / 10.125)
               {Ostrevin, Rect(5, 2), 0.7037f},   {GlulamJoist, Oblong(6, 3), 0.5586f},  // leaves Vr (8.875 / 11.875)^2
               {GlulamBeam, Rect(6, 3), 0.7474f}, {IndustrialGlulam, Round(3), 0.5586f}};
  for (const auto& each : cases) {
    site_.rules = each.rules;
    EXPECT_NEAR(GetShearReductionFactor(site_, joist, each.hole).value(), each.part, 1e-4) << int(each.rules);
  }
  site_.rules = Drumlett;
  joist.section.d = 18;
  EXPECT_FALSE(GetShearReductionFactor(site_, joist, Round(4))) << "that series is not listed so deep";
}

}  // namespace
