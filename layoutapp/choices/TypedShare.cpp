#include "layoutapp/choices/TypedShare.h"

#include "common/units/NumberText.h"
#include "platform/core/Text.h"

Refusal RefuseShare(const FieldEntry& entry) {
  const ParsedNumber typed = ParsePlainNumber(entry.text);
  if (!typed || typed.value <= 0 || typed.value >= 1) return {};
  return Format("Enter this value in percent: %g, not %g.", 100 * typed.value, typed.value);
}
