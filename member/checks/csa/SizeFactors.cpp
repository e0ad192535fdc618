#include "member/checks/csa/SizeFactors.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Inch = 25.4f, Foot = 304.8f;

struct Step {
  float size, factor;
};
constexpr Step LaminationSteps[] = {{38, 1.7f},  {89, 1.7f},  {114, 1.5f}, {140, 1.4f}, {184, 1.2f},
                                    {191, 1.2f}, {235, 1.1f}, {241, 1.1f}, {286, 1.0f}, {292, 1.0f},
                                    {337, 0.9f}, {343, 0.9f}, {387, 0.8f}};
constexpr Step TensionSteps[] = {{89, 1.5f},  {114, 1.4f}, {140, 1.3f}, {191, 1.2f},
                                 {241, 1.1f}, {292, 1.0f}, {343, 0.9f}};

float Power(float base, float exponent) {
  return base > 0 ? std::pow(base, exponent) : 1;
}

}  // namespace

float CSALaminationSizeFactor(float depth) {
  const Step* const first = std::begin(LaminationSteps);
  const Step* const next =
      std::find_if(first, std::end(LaminationSteps), [=](const Step& s) { return s.size >= depth; });
  if (next == first) return first->factor;
  if (next == std::end(LaminationSteps)) return next[-1].factor;
  const Step &a = next[-1], &b = next[0];
  return a.factor + (b.factor - a.factor) * (depth - a.size) / (b.size - a.size);
}

float CSACompositeLumberSizeFactor(ProductCode product, float depth, float referenceDepth, float exponent) {
  if (!(depth > 0)) return 1;
  const float inches = depth / Inch;
  switch (product) {
    case ProductCode::LVL14: return inches < 1.75f ? 1.47f : Power(12 / inches, 0.2f);
    case ProductCode::SCL15: return Power(12 / inches, 0.18f);
    case ProductCode::SCL18: return referenceDepth > 0 ? std::min(1.0f, Power(referenceDepth / depth, 0.25f)) : 1;
    case ProductCode::PernholmSCL: return Power(12 / std::max(inches, 3.5f), exponent);
    case ProductCode::SCL24: return Power(12 / inches, exponent);
    default: return Power(305 / depth, 1.0f / 9);
  }
}

float CSAGlulamBendingFactor(float width, float depth, float length, int edition) {
  if (edition >= 2014) return std::min(1.3f, Power(130 / width * 610 / depth * 9100 / length, 0.1f));
  return std::min(1.0f, 1.03f * Power(width / 1000 * length / 1000, -0.18f));
}

float CSAGlulamDepthFactor(float depth) {
  return Power(Foot / depth, 1.0f / 9);
}

float CSALumberCompressionFactor(float dimension, float length) {
  return std::min(1.3f, 6.3f * Power(dimension * length, -0.13f));
}

float CSAGlulamCompressionFactor(float volume) {
  return std::min(1.0f, 0.68f * Power(volume, -0.13f));
}

float CSALumberTensionFactor(float dimension) {
  for (const Step& step : TensionSteps)
    if (dimension <= step.size + 0.5f) return step.factor;
  return 0.8f;
}

float CSACompositeLumberTensionFactor(ProductCode product, float length, const DBGrade& grade) {
  if (!(length > 0)) return 1;
  switch (product) {
    case ProductCode::SCL15: return length < 4 * Foot ? 1.17f : Power(20 * Foot / length, 0.1f);
    case ProductCode::PernholmSCL: return length > 20 * Foot ? Power(20 * Foot / length, 0.075f) : 1;
    case ProductCode::SCL18:
      return grade.referenceLength > 0 && grade.lengthExponent > 0
                 ? Power(grade.referenceLength / length, 1 / grade.lengthExponent)
                 : 1;
    default: return 1;
  }
}

float CSABearingSizeFactor(float width, float depth) {
  return depth > 0 ? 1 + 0.15f * std::clamp(width / depth - 1, 0.0f, 1.0f) : 1;
}
