#include "member/design/Columns.h"

#include <algorithm>

namespace {

constexpr float Nothing = 0.001f;

float EffectiveLength(float spacing, float factor, float length) {
  if (spacing >= 0 && spacing <= Nothing) return 0;
  return factor * (spacing < 0 ? length : std::min(spacing, length));
}

}  // namespace

ColumnLengths GetColumnLengths(const DesignedMember& member, int span) {
  const LateralSupports& lateral = member.lateral;
  const float height = member.spans[span].length;
  return {EffectiveLength(lateral.depth, lateral.depthLengthFactor, height),
          EffectiveLength(lateral.width, lateral.widthLengthFactor, height)};
}

float GetBuiltUpColumnFactor(BuiltUpFastener fastener) {
  switch (fastener) {
    case BuiltUpFastener::Nailed: return 0.6f;
    case BuiltUpFastener::Bolted: return 0.75f;
    case BuiltUpFastener::SplitRing: return 0.8f;
    default: return 1;
  }
}
