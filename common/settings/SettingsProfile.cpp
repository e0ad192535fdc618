#include "common/settings/SettingsProfile.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/settings/SettingsArchive.h"
#include "common/units/QuantityText.h"
#include "common/units/StoredLimits.h"
#include "common/units/UnitConversion.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int RefusedInProfileText = 19990, RefusedInDocumentText = 19991;

// Returns the units in which profiles store values: those of the country, even if the display uses others.
UnitScales GetScales(Quantity kind) {
  if (kind == Quantity::Length || kind == Quantity::ShortLength) return {1, 1};
  return IsMetricBasis() ? UnitScales{Scale::Kilonewton, Scale::Metre} : UnitScales{Scale::Pound, Scale::Foot};
}

}  // namespace

std::string ProfileWriter::WriteQuantity(Quantity kind, float value) {
  const auto [force, length] = GetScales(kind);
  return Format("%.6g %s", FromInternal(kind, value, StoredUnitSystem, force, length),
                GetUnitLabel(kind, StoredUnitSystem, force, length));
}

std::string ProfileReader::Find(const ProfileKey& key) const {
  if (!key.applies) return {};
  std::optional<std::string> text = profile_.Find(key.section, key.key);
  if (!text && key.oldSection) text = profile_.Find(key.oldSection, key.oldKey ? key.oldKey : key.key);
  return Trim(text.value_or(""));
}

std::string ProfileKey::FindFaultOfField(double number) const {
  if (!getField) return {};
  StoredLimits limits;
  // If users can't type 0 in the field, the setting may still be 0: older files have this value, and it does no harm.
  const bool takesZero = getField().above.has_value();
  limits.Check(Format("The setting \"%s\"", key).c_str(), static_cast<float>(number), getField,
               takesZero ? StoredLimits::Zero : StoredLimits::Never);
  return limits.GetFault();
}

void ProfileReader::TellRefused(const ProfileKey& key, const std::string& text) const {
  TellUser(Format(LoadText(RefusedInProfileText), key.key, text, profile_.GetPath()));
  profile_.Refuse(key.section, key.key);
}

std::optional<double> ProfileReader::ReadNumber(const ProfileKey& key) const {
  const std::string text = Find(key);
  double number = 0;
  bool read = ParseNumber(text, number);
  if (key.quantity && !text.empty()) {
    const SetRevert display(DisplayUnitSystem, StoredUnitSystem);
    const auto [force, length] = GetScales(*key.quantity);
    const ParsedNumber parsed = *key.quantity == Quantity::Length ? ParseLength(text, length)
                                                                  : ParseQuantity(*key.quantity, text, force, length);
    number = parsed.value, read = static_cast<bool>(parsed);
  }
  if (read && key.Admits(number) && key.FindFaultOfField(number).empty()) return number;
  if (!text.empty()) TellRefused(key, text);
  return std::nullopt;
}

std::optional<int> ProfileReader::ReadChoice(const ProfileKey& key, ProfileChoices choices) const {
  const std::string text = Find(key);
  for (const ProfileChoice& choice : choices)
    if (EqualNoCase(text, choice.text)) return choice.value;
  if (!text.empty()) TellRefused(key, text);
  return std::nullopt;
}

void StoredSettingCheck::Require(const ProfileKey& key, bool possible) {
  if (key.applies && !possible)
    throw ArchiveError(ArchiveError::Cause::BadValue, Format(LoadText(RefusedInDocumentText), key.key));
}

std::optional<float> StoredSettingCheck::FindReplacement(const ProfileKey& key, double value) const {
  if (!key.applies) return {};
  if (!key.Admits(value))
    throw ArchiveError(ArchiveError::Cause::BadValue,
                       Format("%s The value is %.4g, but must be from %.4g to %.4g.",
                              Format(LoadText(RefusedInDocumentText), key.key), value, key.least, key.most));
  const std::string fault = key.FindFaultOfField(value);
  if (fault.empty()) return {};
  // Without ConversionNotes, no message could report that the value was changed. So the document is refused.
  if (!archive_.context.Borrow<ConversionNotes>()) throw ArchiveError(ArchiveError::Cause::BadValue, fault);
  QuantityField field = key.getField();
  field.style.label = true;
  const auto stored = static_cast<float>(value);
  const float nearest = std::min(std::max(stored, field.atLeast.value_or(stored)), field.atMost.value_or(stored));
  const float taken = key.usual.value_or(nearest);
  NoteConversion(archive_, Format("%s It has been changed to %s.", fault, field.Write(taken)));
  return taken;
}
