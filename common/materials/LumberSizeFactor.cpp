#include "common/materials/LumberSizeFactor.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Text.h"

namespace {

struct SizeRow {
  float upTo;              // greatest value of the larger dimension, in mm
  float thin, mid, thick;  // factor if the smaller dimension is below 88 mm, below 113 mm, or larger
};
// Size factors of sawn lumber, O86 table 6.4.5.
constexpr SizeRow SizeRows[] = {
    {90, 1.7f, 1.7f, 1},     {115, 1.5f, 1.6f, 1.3f}, {141, 1.4f, 1.5f, 1.3f}, {192, 1.2f, 1.3f, 1.3f},
    {242, 1.1f, 1.2f, 1.2f}, {293, 1, 1.1f, 1.1f},    {344, 0.9f, 1, 1},       {INFINITY, 0.8f, 0.9f, 0.9f},
};

constexpr float Near = 0.01f;  // tolerance for nominal sizes

struct LumberRow {
  float upTo;                  // nominal width up to which the row holds
  TQRSizeFactors thin, thick;  // `thin`: for thicknesses of 2 and 3 in; `thick`: of 4 in
};
constexpr LumberRow LumberRows[] = {
    {4, {1.5f, 1.5f, 1.15f}, {1.5f, 1.5f, 1.15f}},   {5, {1.4f, 1.4f, 1.1f}, {1.4f, 1.4f, 1.1f}},
    {6, {1.3f, 1.3f, 1.1f}, {1.3f, 1.3f, 1.1f}},     {8, {1.2f, 1.2f, 1.05f}, {1.3f, 1.2f, 1.05f}},
    {10, {1.1f, 1.1f, 1}, {1.2f, 1.1f, 1}},          {12, {1, 1, 1}, {1.1f, 1, 1}},
    {INFINITY, {0.9f, 0.9f, 0.9f}, {1, 0.9f, 0.9f}},
};

}  // namespace

TQRSizeFactors TQRDimensionLumberSizeFactors(std::string_view grade, float b, float d) {
  for (const char* lightFraming : {"Construction", "Standard", "Std"})
    if (StartsWithNoCase(grade, lightFraming)) return {};
  if (StartsWithNoCase(grade, "Stud")) return d < 4 + Near ? TQRSizeFactors{1.1f, 1.1f, 1.05f} : TQRSizeFactors{};
  if (StartsWithNoCase(grade, "Utility")) return d < 3 + Near ? TQRSizeFactors{0.4f, 0.4f, 0.6f} : TQRSizeFactors{};
  const LumberRow* row = LumberRows;
  while (d >= row->upTo + Near) ++row;
  return b < 3 + Near ? row->thin : row->thick;
}

float CSALumberSizeFactor(float b, float d) {
  const float small = std::min(b, d), large = std::max(b, d);
  const SizeRow* row = SizeRows;
  while (large > row->upTo) ++row;
  return small < 88 ? row->thin : small < 113 ? row->mid : row->thick;
}
