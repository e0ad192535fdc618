#include "common/text/TypedSlope.h"

#include <cmath>
#include <numbers>

#include "common/units/QuantityText.h"
#include "platform/core/Text.h"

FieldEntry InDegrees(FieldEntry entry) {
  const size_t mark = entry.text.find_last_of("/:");
  if (mark == entry.text.npos || Trim(entry.text.substr(mark + 1)) != "12") return entry;
  constexpr double run = 12, degrees = 180 / std::numbers::pi;
  if (const ParsedNumber rise = ParsePlainNumber(entry.text.substr(0, mark)))
    entry.text = Format("%.5f", std::atan(rise.value / run) * degrees);
  return entry;
}
