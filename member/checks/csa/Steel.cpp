#include "member/checks/csa/Steel.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Text.h"

namespace {

constexpr float phi = 0.9f;
constexpr float ShearModulus = 77000;
constexpr float Pi = 3.1415927f;
constexpr float Nothing = 0.001f;

int ClassOf(float ratio, const std::array<float, 3>& limits) {
  return 1 + static_cast<int>(std::ranges::count_if(limits, [=](float limit) { return ratio > limit; }));
}

}  // namespace

bool IsSteelOfClassH(const DBSpecies& species) {
  const std::string name = ToUpper(species.name);
  const size_t afterGrade = name.find_first_not_of("0123456789AQRTW");  // the grade is 350W, 350WT, 350AT ...
  return afterGrade != std::string::npos && name[0] >= '1' && name[0] <= '9' && name.substr(afterGrade) == " CLASS H";
}

SteelTube::SteelTube(const Candidate& candidate)
    : section_(candidate.section),
      shape_(static_cast<SteelShape>(candidate.grade.gradeKind)),
      Fy_(candidate.grade.steelFy),
      columnCurve_(IsSteelOfClassH(candidate.species) ? ClassHColumnCurve : BasicColumnCurve) {}

float SteelTube::FlatWall(float outside) const {
  return std::max(0.0f, outside - 4 * section_.wallT);
}

int SteelTube::AxialClass() const {
  const float t = section_.wallT;
  if (shape_ == SteelShape::Round) return section_.d / t > 23000 / Fy_ ? 4 : 1;
  return FlatWall(std::max(section_.b, section_.d)) / t > 670 / std::sqrt(Fy_) ? 4 : 1;
}

int SteelTube::SectionClass(SectionAxis axis, float compression) const {
  const float t = section_.wallT;
  if (shape_ == SteelShape::Round) return ClassOf(section_.d / t, {13000 / Fy_, 18000 / Fy_, 66000 / Fy_});
  const bool weak = axis == SectionAxis::Weak;
  const float flange = FlatWall(weak ? section_.d : section_.b) / t, web = FlatWall(weak ? section_.b : section_.d) / t;
  const float root = std::sqrt(Fy_), part = std::max(0.0f, compression) / (phi * section_.A * Fy_);
  return std::max(ClassOf(flange, {420 / root, 525 / root, 670 / root}),
                  ClassOf(web, {1100 / root * (1 - 0.39f * part), 1700 / root * (1 - 0.61f * part),
                                1900 / root * (1 - 0.65f * part)}));
}

float SteelTube::SquashLoad() const {
  float area = section_.A;
  if (shape_ != SteelShape::Round && AxialClass() == 4) {
    const float effective = 670 * section_.wallT / std::sqrt(Fy_);
    for (const float outside : {section_.b, section_.d})
      area -= 2 * section_.wallT * std::max(0.0f, FlatWall(outside) - effective);
  }
  return phi * area * Fy_;
}

float SteelTube::ResistCompression(float slenderness) const {
  const float lambda = slenderness / Pi * std::sqrt(Fy_ / SteelModulus);
  return SquashLoad() * std::pow(1 + std::pow(lambda, 2 * columnCurve_), -1 / columnCurve_);
}

float SteelTube::ResistTension() const {
  return phi * section_.A * Fy_;
}

float SteelTube::ResistShear(SectionAxis axis) const {
  if (shape_ == SteelShape::Round) return section_.A / 2 * 0.594f * Fy_;
  const float h = FlatWall(axis == SectionAxis::Weak ? section_.b : section_.d), t = section_.wallT;
  const float ratio = h / t, root = std::sqrt(Fy_);
  const float stress = ratio <= 1014 / root   ? 0.66f * Fy_
                       : ratio <= 1435 / root ? 670 * root / ratio
                                              : 961200 / (ratio * ratio);
  return phi * 2 * h * t * stress;
}

float SteelTube::Modulus(SectionAxis axis, int sectionClass) const {
  if (axis == SectionAxis::Weak) return sectionClass <= 2 ? section_.Zy : section_.Sy;
  return sectionClass <= 2 ? section_.Zx : section_.Sx;
}

float SteelTube::ResistMoment(SectionAxis axis) const {
  return axis == SectionAxis::Weak ? section_.Mry : section_.Mrx;
}

bool SteelTube::CanTurnOver(SectionAxis axis) const {
  constexpr float rounding = 1.001f;  // tolerance for the rounding of listed values
  return shape_ == SteelShape::Rectangular && axis == SectionAxis::Strong && section_.I > rounding * section_.Iy;
}

float SteelTube::ResistMoment(SectionAxis axis, float compression, float unsupported) const {
  const float whole = ResistMoment(axis);
  if (!CanTurnOver(axis) || unsupported <= Nothing) return whole;
  const float buckling = Pi / unsupported * std::sqrt(SteelModulus * section_.Iy * ShearModulus * section_.J);
  const float yield = Modulus(axis, SectionClass(axis, compression)) * Fy_;
  if (buckling <= 0.67f * yield) return std::min(whole, phi * buckling);
  return std::min(whole, phi * std::min(yield, 1.15f * yield * (1 - 0.28f * yield / buckling)));
}

float ResistMomentOfSteelBeam(const DBSection& section, float unsupported) {
  constexpr float step = 500;
  constexpr float rounding = 0.00001f;
  if (unsupported <= section.luMin + rounding) return section.Mr;
  const auto& listed = section.mrAtLu;
  // The section lists its moment resistance for unsupported lengths in steps of 500 mm. `above` counts from 1: the
  // first listed length that isn't shorter than `unsupported`.
  const int above = static_cast<int>(std::ceil(unsupported / step - rounding));
  if (above > std::ssize(listed) || !(listed[above - 1] > 0)) return 0;
  const float to = step * static_cast<float>(above), from = std::max(to - step, section.luMin);
  const bool followsEntry = from > section.luMin && above > 1, isListed = followsEntry && listed[above - 2] > 0;
  if (followsEntry && !isListed) return listed[above - 1];  // no resistance is listed for the next shorter length
  const float before = isListed ? listed[above - 2] : section.Mr;
  const float start = isListed ? from : section.luMin;
  return before + (listed[above - 1] - before) * (unsupported - start) / (to - start);
}

float ResistMomentOfSteelBeam(const DBSection& section, float unsupported, float effective) {
  constexpr float step = 500;
  const auto& listed = section.mrAtLu;
  const auto last = std::ranges::find_if(listed.rbegin(), listed.rend(), [](float moment) { return moment > 0; });
  const float longest = step * static_cast<float>(listed.rend() - last);
  if (effective <= longest || unsupported > longest) return ResistMomentOfSteelBeam(section, effective);
  return *last * (longest / effective) * (longest / effective);
}
