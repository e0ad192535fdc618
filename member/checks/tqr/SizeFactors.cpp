#include "member/checks/tqr/SizeFactors.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "platform/core/Text.h"

namespace {

constexpr float Near = 0.01f;  // between nominal sizes

// Names compare without blanks and punctuation: "No. 1" is "No.1".
std::string Plain(std::string_view name) {
  std::string plain;
  for (char c : ToLower(name))
    if (std::string_view(" .,-/()").find(c) == std::string_view::npos) plain += c;
  return plain;
}

struct LumberRow {
  float upTo;                  // nominal width
  TQRSizeFactors thin, thick;  // thickness of 2 and 3 in, of 4 in
};
constexpr LumberRow LumberRows[] = {
    {4, {1.5f, 1.5f, 1.15f}, {1.5f, 1.5f, 1.15f}},   {5, {1.4f, 1.4f, 1.1f}, {1.4f, 1.4f, 1.1f}},
    {6, {1.3f, 1.3f, 1.1f}, {1.3f, 1.3f, 1.1f}},     {8, {1.2f, 1.2f, 1.05f}, {1.3f, 1.2f, 1.05f}},
    {10, {1.1f, 1.1f, 1}, {1.2f, 1.1f, 1}},          {12, {1, 1, 1}, {1.1f, 1, 1}},
    {INFINITY, {0.9f, 0.9f, 0.9f}, {1, 0.9f, 0.9f}},
};

// By grade and nominal width up to 4, 6, 8, 10 and 12 in.
using PineRow = std::array<TQRSizeFactors, 5>;
constexpr PineRow PineRows[] = {
    // 0 Dense Select Structural
    {{{1.5f, 1.52f, 1.17143f},
      {1.33333f, 1.32f, 1.08571f},
      {1.22222f, 1.24f, 1.05714f},
      {1.08333f, 1.04f, 1.02857f},
      {}}},
    // 1 Select Structural
    {{{1.46875f, 1.5f, 1.151515f},
      {1.3125f, 1.31818f, 1.09091f},
      {1.21875f, 1.22727f, 1.0303f},
      {1.0625f, 1.04545f, 1},
      {}}},
    // 2 Non-Dense Select Structural
    {{{1.46429f, 1.48718f, 1.16129f},
      {1.32143f, 1.33333f, 1.09677f},
      {1.21429f, 1.23077f, 1.06452f},
      {1.07143f, 1.07692f, 1.03226f},
      {}}},
    // 3 No.1 Dense
    {{{1.5f, 1.46667f, 1.16667f},
      {1.36364f, 1.33333f, 1.1f},
      {1.22727f, 1.2f, 1.06667f},
      {1.09091f, 1.06667f, 1.03333f},
      {}}},
    // 4 No.1
    {{{1.5f, 1.53846f, 1.17857f},
      {1.35f, 1.34615f, 1.10714f},
      {1.25f, 1.23077f, 1.07143f},
      {1.05f, 1.07692f, 1.03571f},
      {}}},
    // 5 No.1 Non-Dense
    {{{1.44444f, 1.52174f, 1.14815f},
      {1.33333f, 1.34783f, 1.07407f},
      {1.22222f, 1.21739f, 1.03704f},
      {1.05556f, 1.08696f, 1.03704f},
      {}}},
    // 6 No.2 Dense
    {{{1.5f, 1.5f, 1.15385f}, {1.3125f, 1.3f, 1.11538f}, {1.21875f, 1.2f, 1.07692f}, {1.0625f, 1.05f, 1.03846f}, {}}},
    // 7 No.2
    {{{1.46667f, 1.5f, 1.16f},
      {1.33333f, 1.33333f, 1.12f},
      {1.23333f, 1.22222f, 1.08f},
      {1.06667f, 1.05556f, 1.04f},
      {}}},
    // 8 No.2 Non-Dense
    {{{1.5f, 1.5f, 1.16f}, {1.35714f, 1.3125f, 1.08f}, {1.25f, 1.25f, 1.04f}, {1.07143f, 1.0625f, 1}, {}}},
    // 9 No.3 and Stud
    {{{1.44444f, 1.6f, 1.17241f},
      {1.27778f, 1.4f, 1.10345f},
      {1.16667f, 1.3f, 1.06897f},
      {1.05556f, 1.1f, 1.03448f},
      {}}},
    // 10 to 13: Mixed Southern Pine, Select Structural and Stud, No.1, No.2, No.3
    {{{2.10256f, 2.08696f, 1.28571f},
      {1.89744f, 1.91304f, 1.22429f},
      {1.79487f, 1.73913f, 1.14286f},
      {1.53846f, 1.52174f, 1.14286f},
      {1.4359f, 1.43478f, 1.10714f}}},
    {{{1.48718f, 1.52174f, 1.17857f},
      {1.33333f, 1.30435f, 1.10714f},
      {1.23077f, 1.21739f, 1.03571f},
      {1.07692f, 1.04348f, 1.03571f},
      {}}},
    {{{1.46667f, 1.5f, 1.16f},
      {1.33333f, 1.33333f, 1.12f},
      {1.23333f, 1.22222f, 1.08f},
      {1.06667f, 1.05556f, 1.04f},
      {}}},
    {{{1.44444f, 1.6f, 1.17241f},
      {1.27778f, 1.4f, 1.06897f},
      {1.16667f, 1.3f, 1.10345f},
      {1.05556f, 1.1f, 1.03448f},
      {}}},
};

struct GradeStart {
  std::string_view start;
  int row;
};
// The first start that fits decides, so longer ones stand first.
constexpr GradeStart PineGrades[] = {
    {"densess", 0},   {"denseselect", 0}, {"nondenss", 2},  {"nondensess", 2}, {"nondenseselect", 2},
    {"ss", 1},        {"select", 1},      {"no1nonden", 5}, {"no1den", 3},     {"no1", 4},
    {"no2nonden", 8}, {"no2den", 6},      {"no2", 7},       {"no3", 9},        {"stud", 9},
};
constexpr GradeStart MixedPineGrades[] = {
    {"ss", 10}, {"select", 10}, {"stud", 10}, {"no1", 11}, {"no2", 12}, {"no3", 13},
};

template <size_t N>
const PineRow* FindPineRow(const GradeStart (&grades)[N], const std::string& grade) {
  for (const GradeStart& each : grades)
    if (grade.starts_with(each.start)) return &PineRows[each.row];
  return nullptr;
}

}  // namespace

TQRSizeFactors TQRDimensionLumberSizeFactors(std::string_view grade, float b, float d) {
  if (StartsWithNoCase(grade, "Construction") || StartsWithNoCase(grade, "Standard")) return {};
  if (StartsWithNoCase(grade, "Stud")) return d < 4 + Near ? TQRSizeFactors{1.1f, 1.1f, 1.05f} : TQRSizeFactors{};
  if (StartsWithNoCase(grade, "Utility")) return d < 3 + Near ? TQRSizeFactors{0.4f, 0.4f, 0.6f} : TQRSizeFactors{};
  const LumberRow* row = LumberRows;
  while (d >= row->upTo + Near) ++row;
  return b < 3 + Near ? row->thin : row->thick;
}

TQRSizeFactors TQRSouthernPineWidthRatios(std::string_view species, std::string_view grade, float d) {
  const bool mixed = StartsWithNoCase(species, "Mixed");
  const PineRow* row = mixed ? FindPineRow(MixedPineGrades, Plain(grade)) : FindPineRow(PineGrades, Plain(grade));
  if (row == nullptr || d > 12 + Near) return {};
  return (*row)[d < 4 + Near ? 0 : d < 6 + Near ? 1 : d < 8 + Near ? 2 : d < 10 + Near ? 3 : 4];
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
  std::string plain = Plain(grade);
  if (plain.starts_with("dense")) plain.erase(0, 5);
  if (plain == "ss" || plain.starts_with("select")) return {0.86f, 1};
  if (plain.starts_with("no1")) return {0.74f, 0.9f};
  return {};
}

bool IsRedwoodOrCypress(std::string_view species) {
  const std::string plain = Plain(species);
  return plain == "redwood" || plain == "redwoodog" || plain == "baldcypress";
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
