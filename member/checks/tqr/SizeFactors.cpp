#include "member/checks/tqr/SizeFactors.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "common/materials/GradeNames.h"
#include "platform/core/Text.h"

namespace {

constexpr float Near = 0.01f;  // tolerance for nominal sizes

}  // namespace

bool IsTooWideForStudGrade(std::string_view grade, float d) {
  return StartsWithNoCase(grade, "Stud") && d > 6 + Near;
}

bool IsNo3Grade(std::string_view grade) {
  return GetPlainName(grade).starts_with("no3");
}

TQRSizeFactors TQRSouthernPineSizeFactors(TQRSizeFactors widthRatios, float b, float d) {
  if (d > 12 + Near) return {0.9f, 0.9f, 0.9f};
  if (b > 3.5f - Near && d > 7.25f - Near) widthRatios.Fb *= 1.1f;
  return widthRatios;
}

float TQRTimberSizeFactor(float depth) {
  return depth > 12 + Near ? std::pow(12 / depth, 1.0f / 9) : 1;
}

TQRWideFaceFactors TQRBeamsAndStringersOnWideFace(std::string_view grade) {
  if (IsSelectStructural(grade)) return {0.86f, 1};
  std::string plain = GetPlainName(grade);
  if (plain.starts_with("dense")) plain.erase(0, 5);
  if (plain.starts_with("no") && !plain.starts_with("no1")) return {};
  return {0.74f, 0.9f};  // for No.1 and better, and for grades that a user has added
}

float TQRGlulamFlatUseFactor(float d) {
  return d > 0 && d < 12 - Near ? std::pow(12 / d, 1.0f / 9) : 1;
}

float TQRLumberFlatUseFactor(float b, float d) {
  if (b < 3 + Near && d > 3 + Near) return d < 5 + Near ? 1.1f : d < 10 - Near ? 1.15f : 1.2f;
  if (b < 4 + Near && d > 4 + Near) return d < 10 - Near ? 1.05f : 1.1f;
  return 1;
}

float TQRWallStudRepetitiveFactor(float d) {
  return d < 4 + Near ? 1.5f : d < 6 + Near ? 1.35f : d < 8 + Near ? 1.25f : d < 10 + Near ? 1.2f : 1.15f;
}

float TQRCompositeLumberDepthFactor(ProductCode product, float depth, float referenceDepth, float exponent) {
  if (!(depth > 0)) return 1;
  switch (product) {
    case ProductCode::LVL14: return depth < 1.75f ? 1.47f : std::pow(12 / depth, 0.2f);
    case ProductCode::SCL15: return std::pow(12 / depth, 0.18f);
    case ProductCode::SCL18: return referenceDepth > 0 ? std::min(1.0f, std::pow(referenceDepth / depth, 0.25f)) : 1;
    case ProductCode::LSL20: return std::pow(12 / depth, 0.143f);
    case ProductCode::LVL21: return std::pow(12 / depth, depth < 12 ? 0.11f : 0.143f);
    case ProductCode::PernholmSCL: return std::pow(12 / std::max(depth, 3.5f), exponent);
    default: return std::pow(12 / depth, exponent);
  }
}

float TQRCompositeLumberLengthFactor(ProductCode product, float length, float referenceLength, float lengthExponent) {
  if (!(length > 0)) return 1;
  switch (product) {
    case ProductCode::SCL15: return length < 4 ? 1.17f : std::pow(20 / length, 0.1f);
    case ProductCode::PernholmSCL: return length > 20 ? std::pow(20 / length, 0.075f) : 1;
    case ProductCode::SCL18:
      return referenceLength > 0 && lengthExponent > 0 ? std::pow(referenceLength / length, 1 / lengthExponent) : 1;
    default: return 1;
  }
}
