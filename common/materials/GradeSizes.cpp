#include "common/materials/GradeSizes.h"

#include <algorithm>

#include "common/materials/GradeNames.h"
#include "common/materials/WLMaterialData.h"
#include "platform/core/Text.h"

namespace {

// Tolerances in inches and in mm. Lumber of 38 mm is 38.1 mm thick if its size was entered in inches.
constexpr float NearInches = 0.001f, NearMillimetres = 0.15f;

bool Exceeds(float size, GradeFit fit, bool metric) {
  return size > GetLimitOfGrade(fit, metric) + (metric ? NearMillimetres : NearInches);
}

}  // namespace

float GetLimitOfGrade(GradeFit fit, bool metric) {
  switch (fit) {
    case GradeFit::TooThickForMachineGrades: return metric ? 38 : 2;
    case GradeFit::TooWideForLightFraming: return metric ? 89 : 4;
    default: return metric ? 114 : 4;
  }
}

int CountAsTimber(float b, float d, bool metric) {
  if (!(b > 0 && d > 0)) return 0;
  return IsLargeSection(b, d, 1, metric) ? 1 : -1;
}

bool IsLightFraming(std::string_view grade) {
  return StartsWithNoCase(grade, "Const") || StartsWithNoCase(grade, "Stand") || StartsWithNoCase(grade, "Std");
}

bool IsRedwoodOrCypress(std::string_view species) {
  const std::string plain = GetPlainName(species);
  return plain.starts_with("redwood") || plain.starts_with("baldcypress");
}

GradeFit CompareWithGrade(const GradedPiece& piece, bool metric) {
  const auto [thickness, width] = std::minmax({piece.b, piece.d});
  if (piece.type == MaterialType::MSR)
    return Exceeds(thickness, GradeFit::TooThickForMachineGrades, metric) ? GradeFit::TooThickForMachineGrades
                                                                          : GradeFit::Fits;
  if (piece.type != MaterialType::Sawn) return GradeFit::Fits;
  if (const bool large = IsLargeSection(piece.b, piece.d, 1, metric); large != piece.ofTimbers)
    return large ? GradeFit::TooThickForLumber : GradeFit::TooThinForTimbers;
  const bool isNarrow = IsLightFraming(piece.grade) || StartsWithNoCase(piece.grade, "Utility");
  const bool tooWide = !piece.ofTimbers && isNarrow && Exceeds(width, GradeFit::TooWideForLightFraming, metric);
  return tooWide ? GradeFit::TooWideForLightFraming : GradeFit::Fits;
}
