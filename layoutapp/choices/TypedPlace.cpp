#include "layoutapp/choices/TypedPlace.h"

#include <cmath>

#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

SnappedPlace FindSnappedPlace(const LayoutInput& input, const QuantityField& place, float typed) {
  constexpr int placeRounded = 62116;
  const float snapped = RoundToIncrement(typed, input.settings.plan.gridSpacing);
  const float unseen =
      IsMetric() ? ToInternalLength(5, Metric, Scale::Millimetre) : ToInternalLength(0.125f, Imperial, Scale::Inch);
  const auto write = [&](float value) { return place.Write(value) + " " + place.GetUnit(); };
  const bool seen = std::abs(snapped - typed) > unseen;
  return {snapped, seen ? Format(LoadText(placeRounded), write(typed), write(snapped)) : ""};
}

float SnapTypedPlace(const LayoutInput& input, const QuantityField& place, float typed) {
  const SnappedPlace snapped = FindSnappedPlace(input, place, typed);
  if (!snapped.notice.empty()) input.editor.Tell(snapped.notice);
  return snapped.value;
}

Refusal TakeTyped(const FieldEntry& entry, const QuantityField& field, float& value) {
  float typed = value;
  if (Refusal refusal = TakeQuantity(entry, field, typed)) return refusal;
  if (field.Write(typed) != field.Write(value)) value = typed;
  return {};
}

std::optional<Refusal> TakeChange(const FieldEntry& entry, const QuantityField& field, float& value) {
  const float before = value;
  const Refusal refusal = TakeTyped(entry, field, value);
  return refusal || value == before ? std::optional<Refusal>(refusal) : std::nullopt;
}

WPoint TurnEnd(const WPoint& end, const WPoint& fixed, float degrees) {
  const WPoint now = (end - fixed).InPlan();
  const float angle = DegreesToRadians(degrees), length = now.GetPlanLength();
  WPoint way(length * std::cos(angle), length * std::sin(angle));
  if (way.Dot(now) < 0) way = -way;
  return {fixed.x + way.x, fixed.y + way.y, end.z};
}
