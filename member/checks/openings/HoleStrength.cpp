#include "member/checks/openings/HoleStrength.h"

#include <cmath>

#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/openings/HoleMeasures.h"
#include "member/checks/openings/WebHoles.h"

namespace {

float Squared(float value) {
  return value * value;
}

// --- duct chases: only the flanges carry the shear, and the longer the chase, the less they carry ---

struct ChaseLine {
  float pounds, perInch;
};
constexpr ChaseLine LightChase{300, 8.5f}, UsualChase{430, 11.5f}, HeavyChase{515, 12};

float ResistanceOf(const ChaseLine& line, const DesignedHole& chase) {
  return ToInternalForce(line.pounds - line.perInch * InInches(chase.length), Imperial, Scale::Pound);
}

// Returns the part of the shear resistance that is left at a chase. The remaining resistance increases with the number
// of plies and with short load duration, like the whole resistance.
float PartBesidePemroseChase(const Candidate& joist, const DesignedHole& chase) {
  constexpr ChaseLine us[] = {LightChase, UsualChase, HeavyChase};
  constexpr ChaseLine canada[] = {{473.3f, 13.4f}, {677.7f, 18.2f}, {812.9f, 18.9f}};
  const int series = joist.species.seriesCode, row = series == 0 ? 0 : series <= 3 ? 1 : 2;
  const ChaseLine line = series < 0 || series > 7 ? UsualChase : IsCanada() ? canada[row] : us[row];
  return ResistanceOf(line, chase) * static_cast<float>(joist.plies) / joist.section.Vr;
}

// Returns the part of the shear resistance that is left at a chase. The remaining resistance doesn't depend on
// the number of plies and on load duration.
float PartBesideChase(const Candidate& joist, const DesignedHole& chase, float listedFactor) {
  constexpr float toFactored = 1.578f;
  const int series = joist.species.seriesCode;
  const float resistance = ResistanceOf(series == 2 || series == 3 ? HeavyChase : UsualChase, chase);
  return resistance * (IsCanada() ? toFactored : 1) / (joist.section.Vr * listedFactor);
}

// --- formulas of makers for the shear resistance that is left at an opening ---

// Returns the part of an I-joist's shear resistance that is left at an opening: at a hole by APA Z725, at
// a duct chase by the length of the chase.
float PartByStandard(HoleRuleSet rules, const Candidate& joist, const DesignedHole& hole, float listedFactor) {
  if (!hole.IsChase()) return 1 - (hole.IsRound() ? 1 : 4.0f / 3) * hole.Longest() / joist.section.d;
  return rules == HoleRuleSet::Pemrose ? PartBesidePemroseChase(joist, hole)
                                       : PartBesideChase(joist, hole, listedFactor);
}

float PartByTarnfeld(float depth, const DesignedHole& hole) {
  const float ofWeb = hole.height / (depth - Inches(3));
  return hole.IsRound() ? 0.88f - 0.69f * ofWeb : 0.6f - 0.28f * ofWeb - 0.29f * hole.length / Inches(18);
}

// A hole of height u reduces the shear resistance by m u^2 + o u: in newtons and millimetres
// in Canada, in pounds and inches in the US.
struct LossCurve {
  float m, o;
};
struct DrumlettJoist {
  bool ofHeavySeries;
  int depth;  // index of the joist's depth, see GetDepthIndex
  LossCurve canadaRound, canadaCorners, usRound, usCorners;
};
constexpr DrumlettJoist DrumlettJoists[] = {
    {false, 0, {-0.066f, -16.433f}, {-0.138f, -15.101f}, {-5.566f, -61.881f}, {-4.294f, -94.323f}},
    {false, 1, {-0.051f, -20.807f}, {0.203f, -52.366f}, {-4.883f, -73.489f}, {23.973f, -216.15f}},
    {false, 2, {-0.078f, -7.739f}, {0.058f, -37.976f}, {-7.254f, -26.522f}, {7.86f, -155.69f}},
    {true, 1, {0.032f, -28.877f}, {0.094f, -45.312f}, {3.149f, -105.56f}, {8.801f, -164.14f}},
    {true, 2, {0.057f, -34.188f}, {0.087f, -48.238f}, {5.312f, -124.56f}, {8.372f, -175.38f}},
    {true, 3, {-0.033f, -17.378f}, {0.071f, -48.021f}, {-2.936f, -64.149f}, {6.636f, -174.72f}},
    {true, 4, {0.039f, -37.362f}, {0.087f, -56.636f}, {3.607f, -135.01f}, {7.992f, -204.49f}},
    {true, 5, {-0.023f, -13.419f}, {0.061f, -47.609f}, {-2.025f, -49.065f}, {5.629f, -171.96f}}};

std::optional<float> PartByDrumlett(const Candidate& joist, const DesignedHole& hole) {
  constexpr int deepest = 5;  // index of the depth of 18 in, which only the heaviest series has
  const JoistSeries series = GetSeriesIndex(joist.grade.name);
  const std::optional<int> depth = GetDepthIndex(joist.section.d, true);
  if (series == JoistSeries::None || (series == JoistSeries::H && depth == deepest)) return {};
  for (const DrumlettJoist& row : DrumlettJoists) {
    if (row.ofHeavySeries != (series != JoistSeries::Plain) || row.depth != depth) continue;
    const LossCurve loss = IsCanada() ? (hole.IsRound() ? row.canadaRound : row.canadaCorners)
                                      : (hole.IsRound() ? row.usRound : row.usCorners);
    return 1 + (loss.m * hole.height + loss.o) * hole.height * static_cast<float>(joist.plies) / joist.section.Vr;
  }
  return {};
}

std::optional<float> PartByRule(HoleRuleSet rules, const Candidate& candidate, const DesignedHole& hole,
                                float listedFactor) {
  const float d = candidate.section.d;
  switch (rules) {
    case HoleRuleSet::Standard:
    case HoleRuleSet::Pemrose:
    case HoleRuleSet::Zelterra: return PartByStandard(rules, candidate, hole, listedFactor);
    case HoleRuleSet::Tarnfeld: return PartByTarnfeld(d, hole);
    case HoleRuleSet::Drumlett: return PartByDrumlett(candidate, hole);
    case HoleRuleSet::Morvik: return 1 - hole.Longest() / d;
    case HoleRuleSet::Ostrevin: return 1 - hole.height / OfShape(hole, OstrevinShares) / (d - Inches(1.75f));
    case HoleRuleSet::GlulamJoist: return Squared(std::max(0.0f, 1 - hole.height / d));
    case HoleRuleSet::GlulamBeam: return 1 - hole.height / d;
    case HoleRuleSet::IndustrialGlulam: return Squared(std::max(0.0f, 1 - hole.Longest() / d));
    case HoleRuleSet::None: break;
  }
  return {};
}

}  // namespace

std::optional<float> GetShearReductionFactor(const HoleSite& site, const Candidate& candidate, const DesignedHole& hole,
                                             float listedFactor) {
  const bool cutsFlanges = hole.height > GetHoleClearDepth(candidate.section) + 0.001f;
  if (!site.IsGlulam() && (cutsFlanges || !(candidate.section.Vr > 0))) return 0;
  if (!site.isBeam && IsSmallHole(site.rules, hole)) return 1;
  const std::optional<float> part = PartByRule(site.rules, candidate, hole, listedFactor);
  return part ? std::optional(std::clamp(*part, 0.0f, 1.0f)) : std::nullopt;
}

float GetHoleSectionModulus(const HoleSite& site, float width, const DesignedHole& hole, bool top) {
  const float upper = site.Above(hole), lower = site.Below(hole);
  if (!(upper > 0) || !(lower > 0)) return 0;
  const float upperCentre = upper / 2, lowerCentre = site.depth - lower / 2;  // distances from the top
  const float axis = (upper * upperCentre + lower * lowerCentre) / (upper + lower);
  const auto inertia = [&](float depth, float centre) {
    return width * depth * (Squared(depth) / 12 + Squared(centre - axis));
  };
  return (inertia(upper, upperCentre) + inertia(lower, lowerCentre)) / (top ? axis : site.depth - axis);
}

HoleTension GetHolePerpendicularTension(const HoleSite& site, float width, const DesignedHole& hole, float shear,
                                        float moment) {
  const float d = site.depth, hd = hole.height;
  const float a = hole.IsRound() ? 0.7f * hd : hd;
  const float hr = std::min(site.Above(hole), site.Below(hole)) + (hole.IsRound() ? 0.15f * hd : 0);
  const float ofShear = std::fabs(shear) * a / (4 * d) * (3 - Squared(a / d));
  const float ofMoment = hr > 0 ? 0.008f * std::fabs(moment) / hr : 0;
  const float lt = (hole.IsRound() ? 0.353f : 0.5f) * hd + 0.5f * d;
  const float kt = std::min(1.0f, std::sqrt(Millimetres(450) / d));
  return {ofShear + ofMoment, hr > 0 ? 0.5f * lt * width * kt : 0};
}
