#include "common/units/StoredLimits.h"

#include <cmath>

#include "common/base/SetRevert.h"
#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

// True if a field accepts this value. Small differences are allowed, because a value at the
// limit may have been converted or computed.
bool Takes(const QuantityField& field, float value) {
  const auto slack = [](float limit) { return 1e-4f * std::fabs(limit) + 1e-6f; };
  if (!std::isfinite(value)) return false;
  if (field.above && value <= *field.above) return false;
  if (field.atLeast && value < *field.atLeast - slack(*field.atLeast)) return false;
  return !field.atMost || value <= *field.atMost + slack(*field.atMost);
}

// Returns a text like: The stud width takes a length from 38 mm to 508 mm.
std::string DescribeLimits(const QuantityField& field) {
  constexpr std::string_view noNumber = "?";
  const std::string refusal = field.Read(noNumber).reason;
  return refusal.substr(0, refusal.find(". "));
}

}  // namespace

void StoredLimits::Check(const char* name, float value, const std::function<QuantityField()>& getField, Unset unset) {
  if (!fault_.empty()) return;
  if ((unset != Never && value == 0) || (unset == ZeroOrMinusOne && value == -1)) return;
  QuantityField field = getField();
  if (Takes(field, value)) return;
  {
    const SetRevert otherUnits(DisplayUnitSystem, IsMetric() ? Imperial : Metric);
    if (Takes(getField(), value)) return;
  }
  field.name = name;
  field.style.label = true;
  Add(Format("%s, not %s.", DescribeLimits(field), field.Write(value)));
}

void StoredLimits::CheckCode(const char* name, int code, int first, int last) {
  if (code < first || code > last) Add(Format("%s has the unknown code %d.", name, code));
}

void StoredLimits::Add(const std::string& fault) {
  if (fault_.empty()) fault_ = owner_.empty() ? fault : owner_ + ": " + fault;
}
