#include "member/checks/floor/FloorComposite.h"

#include <algorithm>

#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/JoistSeries.h"

namespace {

struct JoistStiffness {
  float EI = 0, EA = 0, depth = 0;
};

JoistStiffness StiffnessOfIJoist(const DBSection& section, int plies) {
  return {section.EI, section.EA * static_cast<float>(plies), section.d};
}

JoistStiffness StiffnessOf(const DesignRun& run, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  if (candidate.Is(MaterialType::IJoist)) return StiffnessOfIJoist(section, candidate.plies);
  const DBGrade& grade = candidate.grade;
  float E = grade.E;
  if (candidate.Is(MaterialType::SCL) && run.gravity.SclModulusTrueE && grade.ETrue > 0) E = grade.ETrue;
  float b = section.b, d = section.d;
  if (run.member.service.orientationAngle > 89.999f) {  // the joist lies on its side
    if (grade.E2 > 0 && grade.E > 0) E *= grade.E2 / grade.E;
    std::swap(b, d);
  }
  return {E * b * d * d * d / 12, E * b * d, d};
}

// Returns how many times stiffer the joist is together with its strip of the panel. `floor.share`
// is the part of the increase that counts.
float CalculateGain(const CompositeFloor& floor, const JoistStiffness& joist, float spacing) {
  const float panelEA = floor.panel.EA * spacing;
  if (floor.share <= 0 || joist.EI <= 0 || joist.EA <= 0 || panelEA <= 0) return 1;

  const float apart = (joist.depth + floor.thickness) / 2;
  const float together =
      joist.EI + floor.panel.EI * spacing + apart * apart * joist.EA * panelEA / (joist.EA + panelEA);
  return floor.share * together / joist.EI + 1 - floor.share;
}

// Returns how many times stiffer a joist of 9-1/2, 11-7/8, 14 or 16 in becomes by its panel. If the panel is glued, the
// result is a cubic function of the spacing in inches, which is valid only up to 24 in.
float FindGainByDepth(float depth, float spacing, bool glued) {
  constexpr struct {
    float nailed, a3, a2, a1, a0;
  } rows[] = {{1.012f, 0.00018f, 0.00883f, 0.14864f, 0.325f},
              {1.013f, 0.0001667f, 0.008035f, 0.1352708f, 0.3836667f},
              {1.014f, 0.0001519f, 0.0072743f, 0.122f, 0.452f},
              {1.016f, 0.0001494f, 0.0071635f, 0.1201458f, 0.4566667f}};
  constexpr float widestSpacing = 24, deepest = 16.2f;
  const std::optional<int> index = GetDepthIndex(depth, false);
  if (!index || FromInternalLength(depth, Imperial, Scale::Inch) > deepest) return 1;
  const auto& row = rows[*index];
  const float s = std::min(FromInternalLength(spacing, Imperial, Scale::Inch), widestSpacing);
  return glued ? std::max(1.0f, ((row.a3 * s - row.a2) * s + row.a1) * s + row.a0) : row.nailed;
}

float FindGain(const CompositeFloor& floor, const JoistStiffness& joist, float spacing) {
  return floor.source == CompositeFloor::Source::GainByDepth ? FindGainByDepth(joist.depth, spacing, floor.glued)
                                                             : CalculateGain(floor, joist, spacing);
}

}  // namespace

float GetCompositeGain(const DesignRun& run, const Candidate& candidate) {
  if (!run.member.joist) return 1;
  return FindGain(run.member.joist->composite, StiffnessOf(run, candidate), run.member.service.spacing);
}

float GetCompositeGainOfIJoist(const CompositeFloor& floor, const DBSection& onePly, int plies, float spacing) {
  return FindGain(floor, StiffnessOfIJoist(onePly.ForPlies(plies), plies), spacing);
}
