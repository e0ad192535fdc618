#include "common/materials/LumberSizeFactor.h"

#include <algorithm>
#include <cmath>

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

}  // namespace

float CSALumberSizeFactor(float b, float d) {
  const float small = std::min(b, d), large = std::max(b, d);
  const SizeRow* row = SizeRows;
  while (large > row->upTo) ++row;
  return small < 88 ? row->thin : small < 113 ? row->mid : row->thick;
}
